#pragma once
#include <climits>

#include "gvg/BattleEngine.h"
#include "server/battle/Hall.h"
#include "server/guild/Townspeople.h"

namespace server {

// What a fight needs of the game, taken when it is set up: it runs without the game's lock.
struct FightRules {
  explicit FightRules(const Call& call);  // draws the seed

  std::shared_ptr<const gvg::Master> master;
  std::map<std::string, btl::EChatKind, std::less<>> codes;  // of phrases and stamps
  std::vector<std::string> ng_words;
  std::uint64_t seed;
};

// What guild battles and arena matches have in common: an engine that has the last word, and a chat.
class FightRoom : public Room {
 public:
  const btl::SBattleContext& context() const { return engine_.context(0); }
  std::int32_t hash() const { return engine_.hash(0); }

  std::optional<DateTime> due() const final;
  void onDue() final;

 protected:
  // The passives are applied here.
  FightRoom(Hall& hall, FightRules rules, const btl::SBattleContext& battle);

  virtual std::vector<PlayerId> audience() const = 0;
  virtual DateTime nextStep() const = 0;
  virtual void step() = 0;

  template <class Packet>
  void sayToAll(const Packet& packet) {
    for (const PlayerId player_id : audience()) say(player_id, packet);
  }
  const btl::SBattleAvatar* fighterOf(PlayerId player_id, std::int64_t source) const;  // null: not theirs
  const btl::SBattleAvatar* avatarOf(PlayerId player_id) const;
  int winner() const;

  // What the engine accepts is told to all. Nothing, or false, for what is refused.
  std::optional<btl::SBattleCommand> takeCommand(PlayerId player_id, std::string_view text);
  bool takeChat(PlayerId player_id, std::string_view text);
  int idle(int team) const;  // how many could be given a command
  void letComputerPlay(int team, int mostCommands = INT_MAX);

  void addLine(std::int64_t source, btl::EChatKind kind, std::string say);
  void greet(PlayerId player_id);
  void chatter();  // once a turn

  gvg::Engine engine_;
  std::vector<btl::CChatLog> lines_;

 private:
  bool relay(btl::SBattleCommand command);
  std::optional<std::string> cleanLine(const btl::CPacket_c2s_chat& packet) const;
  // One of the townspeople, if there are any; from this team, if it has one.
  void planLine(int team, btl::EChatKind kind, std::string say);
  void planText(const btl::SBattleAvatar& to, const std::vector<std::string>& texts);

  const FightRules rules_;
  Lot lot_;
  struct Planned {
    DateTime date;
    std::int64_t source;
    btl::EChatKind kind;
    std::string say;
  };
  std::deque<Planned> planned_;
};

}  // namespace server
