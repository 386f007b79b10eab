#pragma once
#include "assets/bundles/Packed.h"
#include "engine/run/Driver.h"
#include "protocol/Endpoint.h"
#include "server/GameServer.h"
#include "tables/ids/ShortNames.h"
#include "tests/tools/PreparedPlayers.h"
#include "ui/dialog/DialogReplaceText.h"

// The real game with its own content against the real server, logged in without the title:
//
//   Playing game(Veteran, View::UIGiftBoxView);
//   game.look("items/gift_box");
//   game.tap("btn_allget");
//   game.answer(Dialog::GIFT_BOX_ALL_RECEIVED_CONFIRM);
//   game.answer({Dialog::GIFT_BOX_RECEIVED_SUCCESS_MULTIPLE, {12}});
//   EXPECT_EQ(game.text("stock"), "0 / 200");
//   game.checkStore();
//
// After each step the game has come to rest: requests are answered, views and dialogs have come or gone. What
// goes wrong ends the test with an exception, as with the Driver, whose paths these are.
class Playing : public Driver {
 public:
  // At the title, on a device without any data. The members of this JSON object take the place of those in
  // the server's content.
  explicit Playing(std::string_view serverContent = "{}");
  // Without a view nothing is shown until one is opened. The device has these bundles without a download.
  explicit Playing(const Prepare& player, int view = 0, Packed::Bundles bundles = Packed::Bundles::All);
  ~Playing() override;

  // ---- the screen
  void open(int view);  // as a link does it
  void leave();         // to a scene with nothing in it
  int view() const;     // 0 while none is shown
  static std::vector<int> builtViews();
  std::string text(std::string_view path);  // of the labels that are shown on and below it
  bool isOn(std::string_view button) const;

  // The dialog in front has to be this one; a gap of its text that is left open stands for anything.
  enum Reply { Yes, No };  // yes: the right button, or the only one
  void answer(const DialogReplaceText& dialog, Reply reply = Yes);
  void answer(Reply reply = Yes);  // whatever it says
  void answerWith(const std::string& text,
                  const char* button = "btn_dialog_r");  // in place of what its field holds
  std::string dialog() const;  // all that the one in front says; empty when none is open

  // Fails on what Sight.h calls a flaw, and on a text that the tables lack. The picture becomes
  // build/tour/NAME.png.
  void look(const std::string& name);

  // Off: missions are played without their scenes, which would wait for a reader.
  bool showsScenes = false;
  bool settles = true;  // off: steps return at once
  void settle();

  // ---- the player
  void change(const Prepare& how);  // on the server; the game then loads the player anew
  void checkStore();                // fails when the store differs from a fresh load
  std::uint64_t playerId() const;

  // ---- the server. Its clock goes with the game's, which begins on 2026-01-01 at 12:00.
  GameServer& server();
  void pass(TimeSpan time);  // for both, while the game is paused
  void failNext(const Endpoint& endpoint, GameServer::Fault fault);
  Token hold(const Endpoint& endpoint);  // its replies don't arrive until the token is dropped

  struct Asked {
    std::string path, body;
    int status = 0;  // 0: no reply, or none yet
  };
  const std::vector<Asked>& asked() const;                         // all so far
  std::vector<std::string> asked(const Endpoint& endpoint) const;  // their bodies

  // ---- devices. One runs at a time; a Peer (Peer.h) talks to the server meanwhile.
  // Ends the game and starts it at the title: on the same device, or on that of this name, which is empty at
  // first. The first one is "first".
  void restart(const std::string& device = "");
  std::filesystem::path dataFolder() const;
  void restartLoggedIn(int view = 0);

 private:
  struct Stage;
  explicit Playing(std::unique_ptr<Stage> stage);
  void start(bool atTitle);
  void logIn(int view);
  void beforeFrame(DateTime itsTime) override;
  void acted() override;
  template <class Sequence>
  void send();

  const std::unique_ptr<Stage> stage_;
};
