/*
 * Takes a table of statuses through the manager and checks for each the dialog, the scene left
 * for, the result of the sequence and the address opened. Each case enters its behavior and scene,
 * sends one request, lets frames pass, answers the dialog if there is one and compares. All cases
 * share one fixture, so what one leaves behind has to be cleared before the next.
 */
#include "data/gdUserGeneral.h"
#include "net/Net_test.h"
#include "protocol/Achievement.h"
#include "protocol/Mission.h"
#include "protocol/News.h"

using namespace eStatusCodeTable;
using enum eStatusCodeTableBehaviorType;

using ReactionTest = NetTest;

TEST_F(ReactionTest, EachStatusHasItsReaction) {
  // Each string shows its own id, so an expected dialog such as "#794|#795\nID 77|#587" tells
  // which string was used in which place.
  for (int id : {227, 587, 794, 795, 797, 799, 800, 801})
    gdTable::Instance()->String.AddParam({id, 0, "#" + std::to_string(id)});
  gdTable::Instance()->String.AddParam({798, 0, "ID {0}"});
  gdUserData::General().PublicID = 77;
  gdUserData::UrlStore() = "https://store";
  std::string browsed;
  device.openAddress = [&](const std::string& address) { browsed = address; };

  // Three kinds of request, since the reaction also depends on the request's flags: 1006 at home
  // ends this one but offers a retry for the mission result, and 409 opens a dialog here but none
  // for the achievement.
  const auto usual = [] { return netSequence(netSeqNewsList(nullptr)); };
  const auto result = [] { return netSequence(netSeqMissionResult(MissionResultRequestBody(), nullptr)); };
  const auto claim = [] { return netSequence(netSeqAchievementGet({1, 1}, nullptr)); };
  // A piece of the body that starts with a comma and breaks off before the action's number, so
  // that each case can append its own: message + "2" leads home.
  const std::string message = R"(,"dialog_message":{"header":"h","body":"closed {0}"},"action_type":)";
  struct {
    std::function<netSequence()> make;
    int status;
    eStatusCodeTableBehaviorType behavior;
    bsScene::ID scene;
    std::string more;  // of the body
    // Caption, text and button with bars between them; empty when none may open.
    std::string dialog;
    bsScene::ID left;
    netSequence::RESULT result;  // NONE: it is sent again
  } const cases[] = {
      {usual, 499, NULL_, bsScene::HOME, "", "#794|#795\nID 77|#587", bsScene::TITLE, netSequence::TITLE},
      {usual, 500, GO_BACK, bsScene::HOME, "", "#794|message 500 {1}\n#797\nID 77|#587", bsScene::NULL_,
       netSequence::ERROR},
      {usual, 432, TO_STORE, bsScene::HOME, "", "#800|message 432 {1}\n#797\nID 77|#801", bsScene::TITLE,
       netSequence::SUCCESS},
      {usual, 530, DISP_MAINTE_DIALOG, bsScene::HOME, message + "0", "#227|closed {0}|#587", bsScene::TITLE,
       netSequence::TITLE},
      {usual, 530, DISP_MAINTE_DIALOG, bsScene::HOME, "", "#227|message 530 {1}\n#797|#587", bsScene::TITLE,
       netSequence::TITLE},
      // The server says where to go.
      {usual, 6000, NULL_, bsScene::HOME, message + "1", "#227|closed {0}|#587", bsScene::TITLE,
       netSequence::TITLE},
      {usual, 6001, NULL_, bsScene::HOME, message + "1", "#227|closed {0}|#587", bsScene::TITLE,
       netSequence::TITLE},
      {usual, 6000, NULL_, bsScene::HOME, message + "2", "#227|closed {0}|#587", bsScene::HOME,
       netSequence::ERROR},
      {usual, 6000, NULL_, bsScene::HOME, message + "3", "#227|closed {0}|#587", bsScene::NULL_,
       netSequence::ERROR},
      {usual, 6000, NULL_, bsScene::HOME, "", "#227|message 6000 {1}\n#797|#587", bsScene::NULL_,
       netSequence::ERROR},
      // A battle's result isn't given up.
      {usual, 1006, APP_EXIT, bsScene::HOME, "", "#794|message 1006 {1}\n#797\nID 77|#587", bsScene::TITLE,
       netSequence::TITLE},
      {result, 1006, APP_EXIT, bsScene::HOME, "", "#794|message 1006 {1}\n#797\nID 77|#799", bsScene::NULL_,
       netSequence::NONE},
      {usual, 1006, APP_EXIT, bsScene::BATTLE, "", "#794|message 1006 {1}\n#797\nID 77|#799", bsScene::NULL_,
       netSequence::NONE},
      // Some screens tell themselves.
      {claim, 409, APP_RESTART, bsScene::HOME, "", "", bsScene::NULL_, netSequence::ERROR},
      {usual, 409, APP_RESTART, bsScene::HOME, "", "#794|message 409 {1}\n#797\nID 77|#587", bsScene::TITLE,
       netSequence::TITLE},
      {usual, 433, TO_PLAYER_REGIST, bsScene::TITLE, "", "", bsScene::NULL_, netSequence::SUCCESS},
      {usual, 433, TO_PLAYER_REGIST, bsScene::HOME, "", "#794|message 433 {1}\n#797\nID 77|#587",
       bsScene::TITLE, netSequence::TITLE},
  };
  // A closed server that sends no message gets its text from this entry.
  setBehavior(SC_ServiceUnavailablePartially, NULL_);
  for (auto& one : cases) {
    // 499 stays out of the table to stand for a status that the game doesn't know.
    if (one.status != 499) setBehavior(one.status, one.behavior);
    bsSceneManager::Instance()->Current = one.scene;
    server.answer = [&](auto&) {
      // 0 counts as no status, so the 6001 in the header has to decide.
      const int inBody = one.status == 6001 ? 0 : one.status;  // the header alone will do
      return ScriptedHttp::json("{\"status_code\":" + std::to_string(inBody) + one.more + "}", one.status);
    };
    const netSequence sequence = one.make();
    frames(5);
    std::string dialog;
    if (!screen.dialogs.empty()) {
      const auto& open = screen.dialogs.front();
      dialog = open.caption + "|" + open.text + "|" + open.button;
      // Changed before the dialog is closed, so that a request sent again succeeds instead of
      // opening the next dialog.
      server.answer = [](auto&) { return ScriptedHttp::json("{}"); };
      screen.close();
    }
    EXPECT_EQ(dialog, one.dialog);
    // No scene left for is compared as NULL_.
    EXPECT_EQ(screen.left.empty() ? bsScene::NULL_ : screen.left.front(), one.left) << dialog;
    // Read before another frame runs, while a request to be sent again still stands at RETRY.
    EXPECT_EQ(sequence.Result(), one.result == netSequence::NONE ? netSequence::RETRY : one.result) << dialog;
    // Lets a repeated request finish within its own case, while its sequence is still alive.
    frames(5);
    EXPECT_EQ(browsed, one.behavior == TO_STORE ? "https://store" : "");
    screen.left.clear();
    browsed.clear();
  }
}
