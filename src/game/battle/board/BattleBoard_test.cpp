/*
 * Plays guild battles in which a Relay stands in for the proxy, so that the tests decide what the
 * server says and when. Chatting feeds lines and turns through the proxy's events, taps through
 * the windows, and reads back rows, sprites and balloons by their object names. Requests and
 * messages going out end in the Relay's lists, where they are compared in order. The first two
 * tests check the log's sentences and its store without a battle.
 */
#include <gmock/gmock.h>

#include "app/bsServerTime.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "game/battle/Hud_test.h"
#include "game/battle/TurnLogs_test.h"
#include "game/battle/board/BBS.h"
#include "game/battle/core/proxy/CBattleProxy_Single.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/hud/windows/BattleDialog.h"
#include "tables/gdTable.h"
#include "tables/rows/M_SpCard.h"
#include "ui/list/UIListBase.h"

using namespace btl;
using namespace testing;
using enum CBattleProxy::EChatKind;
using State = BattleUI::UIState;

namespace {

// It notes what the board asks for, and the test answers.
struct Relay : CBattleProxy_Single {
  std::vector<int> chatAsked, logAsked;
  std::vector<std::pair<EChatKind, std::string>> said;

  void chat(std::int64_t, EChatKind kind, const std::string& say) override { said.emplace_back(kind, say); }
  void getChatLog(int oldest) override { chatAsked.push_back(oldest); }
  void getBattleLog(int oldest) override { logAsked.push_back(oldest); }
};

// The player is 1. Of each team two stand in the rear: 6 and 7, 26 and 27.
struct Chatting : Hud {
  Chatting() : Hud(7, 7) {
    constexpr const char* names[] = {"ナギ", "ほしぞらのパンやさん", "[ff0000]あか", "ソラ", "こはる"};
    // Ids five apart share a name: 1, 6, 21 and 26 are all ナギ. Fighter 3 has a colour code in the
    // name, which must show as plain text.
    for (SBattleAvatar& one : fighters) one.param.config.name = names[(one.id() - 1) % 5];
    // This must be set before begin(), so that the battle gets a Relay; proxy() casts to one
    // without a check.
    CBattleProxyFactory::standIn = [] { return std::make_unique<Relay>(); };
    begin(EBattleMode::eGuildBattle);
  }

  static Relay& proxy() { return static_cast<Relay&>(*InGame::getProxy()); }
  static CBattleProxy::CChatLog line(int number, Id source, CBattleProxy::EChatKind kind, std::string say,
                                     double secondsAgo = 0) {
    const DateTime date = bsServerTime::get().GetDataTimeNow() - TimeSpan::seconds(secondsAgo);
    return {date.text("yyyy-MM-dd HH:mm:ss.fff"), number, source, 0, kind, std::move(say)};
  }
  void hear(Id source, CBattleProxy::EChatKind kind, std::string say, double secondsAgo = 0) {
    // The number is one above the highest stored, so the line counts as new. A line that was
    // dropped on arrival leaves its number free for the next.
    proxy().onChat(
        line(InGame::UI->board->Chat().GetChatNum() + 1, source, kind, std::move(say), secondsAgo));
    frames(2);
  }
  // A last number below the first, as in answerChat(1, 0), gives an empty answer, which still
  // tells the board that the server has replied.
  void answerChat(int first, int last) {
    std::vector<CBattleProxy::CChatLog> lines;
    for (int number = first; number <= last; ++number)
      lines.push_back(line(number, 2, eText, "その" + std::to_string(number), 60));
    proxy().onGetChatLog(lines);
    rest();
  }
  void answerLog(int first, int last) {
    std::vector<CBattleProxy::CBattleLog> turns;
    for (int turn = first; turn <= last; ++turn) turns.push_back({turn, turnLog(turn)});
    proxy().onGetBattleLog(turns);
    rest();
  }

  void openBoard() {
    tapAndRest("btn_menu");
    tapAndRest("btn_chat"), rest();
  }
  std::string row(int index) { return text(formatText("guild_chat_list_{0:D6}", index)); }
  std::vector<::Ref<SceneObject>> balloons() const {
    std::vector<::Ref<SceneObject>> shown;
    for (const auto& child : InGame::Variables->guiCamera->object()->children())
      if (child->name().starts_with("quick_chat") && child->isActive()) shown.push_back(*child);
    return shown;
  }
  // Waits by the server's clock rather than by a count of frames, as the lines are dated by that
  // clock too.
  void wait(double seconds) {
    until([end = bsServerTime::get().GetDataTimeNow() + TimeSpan::seconds(seconds)] {
      return bsServerTime::get().GetDataTimeNow() >= end;
    });
  }
};

}  // namespace

TEST(BattleLog, ItsSentencesAreFilledInOnePass) {
  Playing game(Newcomer);
  const auto& card = *gdTable::Instance()->SpCard.Item(2);
  // Placeholders inside inserted values must survive, as "%tgt%" does in the first case. In the
  // second, the unknown 60000 and the empty message add no sentence, 65536 + 5 isn't cut down to
  // 5, and a missing n1 reads as -1. An unknown card leaves its brackets empty.
  const std::pair<LogData::BattleLog_P, std::string> cases[] = {
      {{.src = "%tgt%", .msg = {{.mid = 6, .tgt = "x", .s1 = "%n1%"}}}, "%tgt%の「%n1%」！"},
      {{.src = "ナギ",
        .msg = {{.mid = 5}, {.mid = 60000}, {.mid = 65536 + 5}, {}, {.mid = 24, .tgt = "%src%"}}},
       "ナギの攻撃！\n%src%に-1のダメージ。"},
      {{.src = "ナギ", .msg = {{.mid = 7, .sp_card = 2}}},
       "ナギが「" + std::string(card.name) + std::string(card.name2) + "」をつかった！"},
      {{.src = "ナギ", .msg = {{.mid = 7, .sp_card = 9999}}}, "ナギが「」をつかった！"}};
  for (const auto& [entry, text] : cases) EXPECT_EQ(LogData::GetText(entry), text);
}

TEST(BattleLog, KeepsOnlyTurnsThatABattleCanHave) {
  LogData log;
  // 999 and -1 are dropped, and the broken JSON between them and turn 2 doesn't keep turn 2 out.
  // With 4 added and 5000 refused, the log has 1, 2 and 4, so the range from 1 to 4 has a gap at
  // 3.
  log.AddJSONs({turnLog(1), turnLog(999), turnLog(-1), "{\"turn\":", turnLog(2)});
  log.AddJSON(turnLog(4));
  log.AddJSON(turnLog(5000));
  EXPECT_EQ(log.MaxTurn(), 4);
  EXPECT_TRUE(log.CheckLogData(1, 2));
  EXPECT_FALSE(log.CheckLogData(1, 4));
  EXPECT_THAT(log.GetLogData(1, 4), SizeIs(3));
}

TEST(BattleBoard, ShowsWhatWasSaidAndSendsWhatThePlayerSays) {
  Chatting game;
  game.openBoard();
  // An empty chat has 0 as its lowest number, and that is what the first request carries.
  EXPECT_THAT(game.proxy().chatAsked, ElementsAre(0));
  EXPECT_FALSE(game.reaches("input_00")) << "not before the server has answered";
  game.proxy().onGetChatLog({game.line(1, 7, eSystemInfomation, "こはるがやってきました。", 60),
                             game.line(2, 2, eStamp, "106", 60), game.line(3, 2, eFixedPhrase, "4000", 60)});
  game.rest();
  EXPECT_THAT(game.row(0), HasSubstr("おしらせ"));
  EXPECT_THAT(game.row(1), HasSubstr("ほしぞらのパンやさん"));
  EXPECT_FALSE(game.find("guild_chat_list_000002")) << "a phrase that the table lacks";

  game.tap("input_00");
  game.type("[ff0000]いくよ");
  game.tapAndRest("right/btn00_mini_00");
  game.tapAndRest("right/btn_stamp");
  game.tapAndRest("gift_stamp_list_002/btn_stamp");
  game.tapAndRest("anchor_btn_bottom/btn00_mini_00");
  ASSERT_THAT(game.proxy().said,
              ElementsAre(Pair(eText, AllOf(EndsWith("いくよ"), Not(HasSubstr("[")))), Pair(eStamp, "103")));
  EXPECT_FALSE(game.find("guild_chat_list_000002")) << "not before it has come back";

  // The phrase that was dropped left 2 as the highest number, so this line becomes 3 and stands in
  // row 2.
  game.hear(3, eText, "[ff0000]つぎのターンに、みんなでいっせいに前のくまさんをねらいましょう！");
  game.hear(1, eFixedPhrase, "11");
  game.look("battle/board_chat");
  EXPECT_FALSE(game.find("guild_chat_list_000002/label_01")->get<Label>()->markup());
  EXPECT_THAT(game.row(3), HasSubstr("いっせいに攻撃！"));
  EXPECT_GT(game.find("guild_chat_list_000003/icon")->position().x, 0) << "the player's own stands right";

  game.proxy().onChat({"きのう", 6, 99, 0, eFixedPhrase, "3"});
  game.hear(1, eStamp, "103");
  game.look("battle/board_chat_stamp");
  EXPECT_EQ(game.row(4), "ありがとう！") << "neither date nor name";
}

TEST(BattleBoard, AnErasedPostLeavesANotice) {
  Chatting game;
  game.openBoard();
  game.answerChat(1, 3);
  const auto eraser = game.find("guild_chat_list_000001/btn_eraser");
  EXPECT_FALSE(eraser->isActive());
  // The button is hidden on this line, so the test turns it on itself to reach the erasing behind
  // it.
  eraser->setActive(true);
  game.tapAndRest("guild_chat_list_000001/btn_eraser");
  game.answer(Dialog::GUILD_BULLENTIN_BOARD_MESSAGE_DELETE_CONFIRM, Playing::Yes);
  game.rest();
  EXPECT_THAT(game.row(1), HasSubstr("消されました"));
  // The notice takes the place of the erased line, so the line after it doesn't move up.
  EXPECT_THAT(game.row(2), HasSubstr("その3"));
}

TEST(BattleBoard, FetchesEarlierLinesPageByPage) {
  Chatting game;
  game.openBoard();
  game.answerChat(26, 45);
  EXPECT_THAT(game.row(19), HasSubstr("その45"));
  // Twenty lines are known and two full pages need 40, so the board asks for what lies before 26,
  // its lowest number.
  game.tapAndRest("tab_bbs/page/btn_page_01");
  game.answerChat(6, 25);
  EXPECT_THAT(game.row(19), HasSubstr("その25"));
  game.tapAndRest("tab_bbs/page/btn_page_01");
  game.answerChat(1, 6);
  EXPECT_THAT(game.row(0), HasSubstr("その1"));
  EXPECT_THAT(game.row(4), HasSubstr("その5"));
  EXPECT_FALSE(game.reaches("tab_bbs/page/btn_page_01"));
  game.tapAndRest("tab_bbs/page/btn_page_00");
  EXPECT_THAT(game.proxy().chatAsked, ElementsAre(0, 26, 6)) << "a full page isn't asked for again";
}

TEST(BattleBoard, PagesThroughTheLogOfALatecomer) {
  Chatting game;
  const auto page = [&] {
    return game.text("tab_log/page/value") + "/" + game.text("tab_log/page/max_value");
  };
  const auto turnPasses = [&](int turn) { game.proxy().onBattleLog({turn, turnLog(turn)}), game.rest(); };
  // The one known turn is 29, which at ten turns a page already makes three pages, though nearly
  // all of them are still unknown.
  turnPasses(29);
  game.openBoard();
  game.tapAndRest("btn_log");
  EXPECT_EQ(page(), "1/3");
  game.answerLog(1, 10);
  game.look("battle/board_log");
  EXPECT_THAT(game.text("log_entry_001"),
              AllOf(StartsWith("ミナトの攻撃！\n[ff0000]あか"), HasSubstr("101")));
  EXPECT_FALSE(game.find("log_entry_001/text_value")->get<Label>()->markup());
  std::vector<std::string> colours;
  // The first two entries are actions and the last two belong to the turn's end. Within each pair
  // side 1 comes first, with the picture ending in 00, and then side 0 with 01.
  for (const int row : {1, 2, 3, 4}) colours.push_back(game.sprite(formatText("log_entry_{0:D3}/bg", row)));
  EXPECT_THAT(colours, ElementsAre("btl_log_actionbg_00", "btl_log_actionbg_01", "btl_log_systembg_00",
                                   "btl_log_systembg_01"));

  game.tapAndRest("tab_log/page/btn_page_03");
  EXPECT_EQ(page(), "3/3");
  // Turn 20 belongs to the page before, so this page starts at 21.
  game.answerLog(20, 29);
  EXPECT_EQ(game.text("log_turn_000/text_value"), "21");
  turnPasses(30);
  // Ten turns with a heading and four entries each make 50 rows.
  EXPECT_EQ(game.find("tab_log")->get<UIListBase>()->ListMax, 50);
  turnPasses(31);
  EXPECT_EQ(page(), "3/4");
  game.tapAndRest("tab_log/page/btn_page_05");
  EXPECT_EQ(game.text("log_turn_000/text_value"), "31");
  game.tapAndRest("tab_log/page/btn_page_04");
  EXPECT_EQ(page(), "1/4");
  // Each request names the turn after the last one wanted: 11 for turns 1 to 10, and 30 for those
  // up to 29. Going to page 4 and back to page 1 asks for nothing, as their turns are known.
  EXPECT_THAT(game.proxy().logAsked, ElementsAre(11, 30));
}

TEST(BattleBoard, ItsWindowsHoldTheHudAndGoWithTheBackKeyOrTheBattle) {
  Chatting game;
  const auto isOpen = [&](const char* window) { return bool(game.find(window)); };
  // The player's own words don't appear in the ticker, while those of fighter 3 do.
  game.hear(1, eText, "じぶん");
  EXPECT_FALSE(game.reaches("guild_bbs/bg"));
  game.hear(3, eText, "[ff0000]やあ");
  EXPECT_EQ(game.text("guild_bbs"), "[ff0000]やあ");
  {
    // The ticker is out of reach while the token holds this state, and can be tapped again once
    // the block ends and releases it.
    const Token menu = InGame::UI->HoldState(State::SkillMenu);
    game.frames(2);
    EXPECT_FALSE(game.reaches("guild_bbs/bg"));
  }
  game.tapAndRest("guild_bbs/bg");
  EXPECT_EQ(InGame::UI->State(), State::Dialog);
  game.answerChat(1, 0);

  game.tapAndRest("right/btn_com");
  EXPECT_FALSE(game.reaches("btn_log"));
  // The back key closes one window at a time, first the one with the phrases and then the board.
  game.back(), game.rest();
  EXPECT_FALSE(isOpen("ui_ingame_bbs_subwin"));
  EXPECT_TRUE(game.reaches("btn_log"));
  game.back(), game.rest();
  EXPECT_EQ(InGame::UI->State(), State::Normal);
  game.wait(4);
  EXPECT_FALSE(game.reaches("guild_bbs/bg")) << "it has faded";

  game.openBoard();
  game.answerChat(1, 0);
  game.tapAndRest("right/btn_stamp");
  // Both windows are open at this point, and the battle's end must take them down together.
  InGame::UI->BattleEndProc(), game.rest();
  EXPECT_FALSE(isOpen("ui_ingame_bbs") || isOpen("ui_ingame_bbs_subwin"));
  EXPECT_THAT(game.proxy().said, IsEmpty());
}

TEST(BattleBoard, TheChatButtonOpensThePageThatWasUsedLast) {
  Chatting game;
  const std::string send = "anchor_btn_bottom/btn00_mini_00";
  game.tapAndRest("gvg_chat_btn/chat_btn");
  EXPECT_FALSE(game.reaches(send));
  game.tapAndRest("gift_fixed_phrase_list_004/btn_btn03_b_00");
  game.look("battle/board_phrases");
  game.tapAndRest(send);
  EXPECT_THAT(game.proxy().said, ElementsAre(Pair(eFixedPhrase, "5")));

  game.tapAndRest("gvg_chat_btn/chat_btn");
  game.tapAndRest("gift_fixed_phrase_list_000/btn_btn03_b_00");
  // Changing the page is enough to set BBS::IsFixed, so the next opening shows the stamps although
  // none was sent.
  game.tapAndRest("anchor_btn_bottom/btn_stamp");
  EXPECT_FALSE(game.reaches(send)) << "the phrase is no longer chosen";
  game.press({8, 8}), game.rest();
  game.tapAndRest("gvg_chat_btn/chat_btn");
  EXPECT_EQ(game.text("ui_ingame_bbs_subwin/title/label"), "スタンプ");
  game.tapAndRest("gift_stamp_list_002/btn_stamp");
  game.look("battle/board_stamps");
  EXPECT_THAT(game.proxy().said, SizeIs(1));
}

TEST(Balloons, StandOverWhoeverSendsAPhraseOrAStampForFiveSeconds) {
  Chatting game;
  // None of these gets a balloon: the first is a text, the second is already five seconds old, and
  // the third comes from somebody who isn't in the battle.
  game.hear(2, eText, "ことば"), game.hear(2, eFixedPhrase, "1", 5), game.hear(99, eStamp, "101");
  EXPECT_THAT(game.balloons(), IsEmpty());

  const auto manySpeak = [&] {
    game.hear(2, eFixedPhrase, "1"), game.hear(1, eStamp, "109"), game.hear(24, eFixedPhrase, "11");
    game.hear(6, eFixedPhrase, "10"), game.hear(26, eStamp, "116"), game.hear(3, eFixedPhrase, "2");
    game.rest();
  };
  manySpeak();
  std::filesystem::create_directories("build/tour/battle");
  game.save("build/tour/battle/ticker.png");  // a look would wait until it has faded
  const auto shown = game.balloons();
  ASSERT_THAT(shown, SizeIs(6));
  EXPECT_GT(shown[0]->get<Panel>()->depth(), shown[1]->get<Panel>()->depth());

  game.wait(3);
  // Fighter 2 speaks again after three seconds. The balloon is used again, so the count stays at
  // six, and its five seconds start anew.
  game.hear(2, eFixedPhrase, "3");
  EXPECT_THAT(game.balloons(), SizeIs(6));
  game.hear(4, eFixedPhrase, "9");
  // Fighter 4 has just spoken, but moving to the rear takes the balloon away early. After 2.5
  // seconds the other old ones have run out too, and the renewed one is left.
  InGame::CM->ExchangeFrontBack(4, 7);
  game.wait(2.5);
  ASSERT_THAT(game.balloons(), ElementsAre(shown[0]));
  EXPECT_EQ(shown[0]->find("fukidasi_01/Label")->get<Label>()->text(), "ありがとう！");
  // Together with the 2.5 seconds before, this passes the five seconds of the renewed balloon.
  game.wait(2.6);
  EXPECT_THAT(game.balloons(), IsEmpty());

  manySpeak();
  game.look("battle/balloons");
}

TEST(Balloons, OfTheRearRowsLeaveTheNoticesFree) {
  Chatting game;
  game.hear(6, eFixedPhrase, "1"), game.hear(26, eFixedPhrase, "1");  // the longest
  game.rest();
  const auto span = [](::Ref<SceneObject> object) {
    const float middle = object->worldPosition().x, half = object->get<Widget>()->width() / 2;
    return std::pair(middle - half, middle + half);
  };
  ASSERT_THAT(game.balloons(), SizeIs(2));
  for (const char* notice : {"top_anchor/state_back", "top_anchor/trade_notice/mark"}) {
    const auto [left, right] = span(InGame::Variables->btlGvG->find(notice));
    // The balloon of 6 must end to the left of each notice and that of 26 must begin to its right,
    // so the space between them stays free.
    EXPECT_LE(span(game.balloons()[0]->find("fukidasi_01/Sprite")).second, left) << notice;
    EXPECT_GE(span(game.balloons()[1]->find("fukidasi_01/Sprite")).first, right) << notice;
  }
}
