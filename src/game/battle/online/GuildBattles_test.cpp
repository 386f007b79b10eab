/*
 * Plays guild battles through the client's own screens against a server inside the test, and
 * checks that both sides hold the same battle. AtWar founds a guild for a newcomer and has the
 * steps that the tests share: they enter a battle, let turns pass with playTurn, and compare the
 * client's context hash with that of the server's newest room. Faults for requests and for link
 * packets are set before the step that is to meet them. Other tests bring further linked players,
 * hand messages straight to a proxy, or stop at the preparation of a battle.
 */
#include <gmock/gmock.h>

#include <atomic>

#include "app/scene/bsSceneManager.h"
#include "data/gdUserData.h"
#include "data/gdUserDataGuild.h"
#include "engine/ui/Sprite.h"
#include "game/battle/core/facade/CommandLock.h"
#include "game/battle/hud/gauges/UIAvatarGauge.h"
#include "game/battle/online/CBattleProxy_Guild.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "gvg/CGvG.h"
#include "net/netSeq.h"
#include "server/battle/LinkedClient_test.h"
#include "server/guild_battle/GuildRooms.h"
#include "tests/tools/Online.h"
#include "tests/tools/Watching.h"
#include "ui/view/UIViewHolder.h"

using namespace btl;
using namespace testing;
using server::LinkFault;
using EResult = CBattleProxy::EResult;

namespace {

struct AtWar : Online {
  // Alone in a new guild, which guests fill up to seven.
  AtWar() : Online(Newcomer) {
    if (!finish(netSeqGuildCreate::Ask({"ナギ団", true, 1, 1}))) fail("the guild can't be founded");
  }

  std::int64_t own() const { return static_cast<std::int64_t>(playerId()); }
  // Takes the newest room, so a test that has begun several battles compares with its last. The
  // hash is copied out because the hall is held just inside the call.
  std::int32_t serversHash() {
    std::int32_t hash = 0;
    server().change(0, [&](server::Call& call) {
      hash = server::HeldHall(call)->rooms<server::GuildBattle>().back()->hash();  // also after its end
    });
    return hash;
  }
  // Gives a copy that can be read after the call has ended, or nullopt while nothing is stored for
  // the guild.
  std::optional<server::GuildBattleRecord> saved() {
    std::optional<server::GuildBattleRecord> record;
    server().change(0, [&](server::Call& call) {
      if (const auto* found = call.store.find<server::GuildBattleRecord>(guild_id())) record = *found;
    });
    return record;
  }
  static std::uint64_t guild_id() { return gdUserData::Guild().GuildId(); }

  void wait(double seconds) {
    // The end is fixed when the lambda is made. Computed inside it, the end would move along with
    // the clock and not be reached.
    hurryUntil([end = Clock::get().realTime() + seconds] { return Clock::get().realTime() > end; });
  }
  // Returns at the first change of the turn, whether it rose by one or leapt over several, and
  // also when the battle stops playing. Callers that care about the size of the step compare Turn
  // themselves.
  void nextTurn() {
    hurryUntil([turn = BattleData::Turn] { return BattleData::Turn != turn || !isPlaying(); }, 25);
  }
  void checkTurn() {
    SCOPED_TRACE("turn " + std::to_string(BattleData::Turn));
    // Slot 0 is one turn ahead of the stage: while turn 4 is shown, it holds turn 5.
    EXPECT_EQ(slot(0).turn, BattleData::Turn + 1);
    if (watchesStage) checkStage();
    // The two sides needn't close a turn in the same instant, so equal hashes are awaited for a
    // short while and not expected at once.
    hurryUntil([&] { return CGvG::battleGetBattleContextHash(0) == serversHash(); }, 1);
  }
  // A crowded turn ends just before the next, so the stage gets four seconds for each of the server's ten.
  void checkStage() {
    // The capture stores the old rate and sets 12 in one step. When the token goes out of scope,
    // the rate and the time scale are put back, so the next turn runs at its usual pace.
    const Token usual([this, before = std::exchange(rate, 12)] {
      rate = before;
      Clock::get().setTimeScale(1);
    });
    // Counts checks at rest in a row, and one restless check sets it back to 0. Rest, rest, motion
    // gives 1, 2, 0, and three more calm checks are needed. A short gap between two motions
    // therefore doesn't pass for the end.
    int calm = 0;
    const auto rests = [&] {
      Clock::get().setTimeScale(4);  // the battle sets its own at every action
      return (calm = Watching::isStageAtRest() ? calm + 1 : 0) == 3;
    };
    hurryUntil(rests, 10);
    EXPECT_THAT(Watching::disagreements(), IsEmpty());
  }
  // Off, checkTurn compares just the turn number and the hashes. On, it also waits for the stage
  // to come to rest and compares what is shown, which takes time out of each turn.
  bool watchesStage = false;
  void serverPlaysTheRest() {
    // The whole rest of the battle is played inside one call, each round moving the hall to the
    // moment at which the battle is next due. The loop relies on a running battle having such a
    // moment.
    server().change(0, [&](server::Call& call) {
      const server::HeldHall hall(call);
      const auto& battle = *server::roomOfGuild<server::GuildBattle>(*hall, guild_id());
      while (battle.isRunning()) hall->advance(*battle.due());
    });
  }
  void playTurn() { nextTurn(), checkTurn(); }
  void playUntil(const std::function<bool()>& done) {
    // The condition is asked before each turn, so no turn is played if it already holds. After
    // twelve turns without success fail is called, and it must not return, or the loop would call
    // it again without end.
    for (int turns = 0; !done(); ++turns) turns < 12 ? playTurn() : fail("it doesn't come about");
  }
  bool may(EBattleCommandID command) { return InGame::battle()->getCommandInputEnabled(own(), command); }
  // Looks in slot 0, the turn that is still open, so it has to be asked before that turn closes.
  bool hasGiven(EBattleCommandID command) {
    return std::ranges::any_of(slot(0).commands(),
                               [&](auto& one) { return one.avatar_id == own() && one.cmd_id == command; });
  }
  // Frames pass on both sides of the tap, so calls can follow one another even when a tap brings
  // up what the next one needs, as with the menu and its dialog.
  void tapAndRest(std::string_view path) { frames(7), tap(path), frames(12); }
  void untilAt(int id) {
    hurryUntil([&] { return view() == id; }, 30);
    settle();
  }
  void changeRows(std::string_view whom) {
    playUntil([&] { return may(EBattleCommandID::ePositionChange); });
    // The row is read before the taps, as the change is later recognised by its difference from
    // this value.
    const bool wasInFront = slot(1).find(own())->isInFront();
    tapAndRest("btn_change");
    tapAndRest(whom);
    // A failed ASSERT returns from this helper alone, and the calling test goes on.
    ASSERT_TRUE(hasGiven(EBattleCommandID::ePositionChange));
    // The command takes effect when a turn is played, not when it is given. The fighter is looked
    // up anew each time, since the slots move on with the turns.
    playUntil([&] { return slot(1).find(own())->isInFront() != wasInFront; });
    EXPECT_EQ(InGame::CM->IsFrontAvatar(own(), BattleData::UserTeamID), !wasInFront);
  }
};

// Builds a header of 16 bytes, 12 of text and 4 for the packed length, and then cuts it or fills
// it with zeros to the wanted size. The count of 4 is given explicitly because the number may
// contain zero bytes, at which a plain C string would end.
std::string imageOfLength(std::uint32_t packed, std::size_t length) {
  std::string image = "lz4 Yul1...." + std::string(reinterpret_cast<const char*>(&packed), 4);
  image.resize(length);
  return image;
}

}  // namespace

// One battle from the countdown to the stored record. The order matters: the stage is watched
// while the player acts, the player then leaves and returns, and what is heard after the return is
// compared with the server's log.
TEST(GuildBattles, ThePlayerFightsChangesRowsLeavesAndComesBackForTheEnd) {
  AtWar game;
  game.open(View::UIGuildHomeView);
  game.pairGuild();
  game.tapAndRest("anchor_btn_01/btn04_m");
  game.until([&] { return bool(game.find("Label_time")); });
  game.look("battle/guild_countdown");
  EXPECT_EQ(Fighting::slot(0).turn, 0);
  game.hurryUntil(Online::isPlaying, 30);
  ASSERT_EQ(BattleData::UserAvatarID, game.own());

  game.watchesStage = true;
  // Each call moves the player to the other row, so after both the player is back where they
  // began, and either button has been used once.
  game.changeRows("btn_auto_send");
  game.changeRows("btn_all_send");
  game.playUntil([&] { return game.may(EBattleCommandID::eNormalAttack); });
  game.tapAndRest("btn_attack");
  EXPECT_TRUE(game.hasGiven(EBattleCommandID::eNormalAttack));

  game.nextTurn();
  game.tapAndRest("btn_menu");
  game.tapAndRest("menu_btn/option/escape/btn_escape");
  game.tapAndRest("escape_dialog_gvg/accept");
  game.untilAt(View::UIGuildHomeView);
  EXPECT_THAT(game.asked(endpoints::GuildBtlExit), SizeIs(1));
  // Slot 0 is ahead of the stage, so leaving while turn 5 is shown gives 6 here. The battle went
  // on without the player, and the return has to show turn 6 or later.
  const int left = Fighting::slot(0).turn;

  game.tapAndRest("anchor_btn_01/btn04_m");
  game.hurryUntil(Online::isPlaying, 30);
  EXPECT_GE(BattleData::Turn, left);
  for (const auto& [id, one] : InGame::CM->Characters())
    EXPECT_THAT(one->gauge->object()->find("characlass/turn_progress/class_fg")->get<Sprite>()->fillAmount,
                AnyOf(1, Lt(0.1f)))
        << "who waits begins to fill";
  // Declared before the token, so the list outlives the subscription that writes to it.
  std::vector<std::string> logs;
  const Token listening =
      InGame::getProxy()->onBattleLog.subscribe([&](const CBattleLog& log) { logs.push_back(log.log); });
  game.frames(30);
  game.tapAndRest("btn_auto");
  EXPECT_TRUE(Fighting::slot(0).find(game.own())->param.isAutoMode);
  game.playTurn();

  // Of the turns that are closed at once only the last is shown.
  const int shown = BattleData::Turn;
  game.serverPlaysTheRest();
  game.nextTurn();
  // One nextTurn covers all the turns closed on the server, so the number must have leapt by more
  // than one.
  EXPECT_GT(BattleData::Turn, shown + 1);
  EXPECT_TRUE(Fighting::slot(0).isFinished());
  EXPECT_EQ(CGvG::battleGetBattleContextHash(0), game.serversHash());
  game.checkStage();
  game.hurryUntil(Online::isLeaving, 30);
  EXPECT_EQ(UIViewHolder::defaultView, View::UIGvGResultView);

  const auto record = game.saved();
  ASSERT_TRUE(record && !logs.empty());
  EXPECT_EQ(record->win_team, Fighting::slot(1).res.winTeam);
  // Listening began after the return, so the lines heard are compared with the tail of the record.
  // With 3 heard and 10 stored, index 0 meets 7 and index 2 meets 9. If more were heard than
  // stored, the unsigned index would wrap and at() would throw.
  for (std::size_t i = 0; i < logs.size(); ++i)
    EXPECT_EQ(logs[i], record->logs.at(record->logs.size() - logs.size() + i).log);
}

TEST(GuildBattles, CrowdedTurnsAreShownWholeAndTheTimerKeepsTheServersTime) {
  Online game;  // the veteran's guild fills both rows, and has many skills
  game.enterGuildBattle();
  game.rate = 15;
  double mostSeconds = 0;
  for (int turn = BattleData::Turn; turn <= 7; ++turn) {
    SCOPED_TRACE("turn " + std::to_string(turn));
    const double began = Clock::get().gameTime();
    double timerEnds = 0;
    bool isActing = false;
    // The change of turn is tested first, so isActing and timerEnds keep what they were in the
    // last frame of the old turn. A turn that was skipped returns at the first call and leaves
    // timerEnds at 0, which the comparison below is there to catch.
    game.hurryUntil([&] {
      if (BattleData::Turn != turn) return true;
      isActing = CommandLock::IsLocked();
      if (const float left = InGame::Game->GetUntilNextTurnSecond(); left > 0)
        timerEnds = Clock::get().realTime() + left;
      // Each reading predicts the end: 2.5 seconds left at 100 gives 102.5. Readings of 0 are
      // passed over, so a timer that runs out early keeps its last prediction and is measured
      // against the true end.
      return false;
    });
    EXPECT_FALSE(isActing);
    EXPECT_NEAR(timerEnds, Clock::get().realTime(), 0.6);
    // Game time runs faster than real time when the battle speeds itself up. The longest turn
    // proves at the end that a crowded one was among them; without it the checks above would show
    // little.
    mostSeconds = std::max(mostSeconds, Clock::get().gameTime() - began);
  }
  EXPECT_GT(mostSeconds, 20) << "no turn had more to show than its time allows";
}

TEST(GuildBattles, AMateAndALateRivalSeeTheSameBattle) {
  AtWar game;
  LinkedPlayer mate(game.server().address(), "ソラ"), rival(game.server().address(), "リク");
  rival.foundGuild();
  game.change(
      [&](server::Call& call) { server::moveMember(call, mate.id, server::guildOf(call, game.playerId())); });
  // The server has moved the mate, but the linked player keeps its own copy of the guild id, which
  // must follow before it enters the battle.
  mate.guild_id = game.guild_id();
  game.pairGuild();

  std::vector<std::unique_ptr<LinkedClient>> others;
  // The guests' links move on with the game's frames. The lambda refers to the list itself, so the
  // rival, who is added later, is served as well.
  game.eachFrame = [&] {
    for (const auto& other : others) other->link->update();
  };
  others.push_back(mate.enterBattle());
  game.enterGuildBattle();
  game.playTurn();
  // Dereferences the fighter without a check, so the assertion below has to come before the first
  // call. The rival is already among the fighters, but not online until it enters.
  const auto rivalIsHere = [&] {
    return Fighting::slot(0).find(static_cast<std::int64_t>(rival.id))->param.isOnline;
  };
  ASSERT_TRUE(Fighting::slot(0).find(static_cast<std::int64_t>(rival.id)));
  EXPECT_FALSE(rivalIsHere());
  others.push_back(rival.enterBattle());
  game.hurryUntil(rivalIsHere, 5);

  std::vector<CChatLog> lines;
  const Token listening =
      InGame::getProxy()->onChat.subscribe([&](const CChatLog& line) { lines.push_back(line); });
  // Index 1 is the rival, because the mate was added first.
  others[1]->send(CPacket_c2s_chat{others[1]->id, EChatKind::eText, "おまたせ"});
  InGame::getProxy()->chat(game.own(), EChatKind::eText, "どうぞ");
  for (int turn = 0; turn < 4; ++turn) {
    // Commands count for one turn, so the guests give theirs again before each.
    for (const auto& other : others) other->command(other->id, EBattleCommandID::eNormalAttack);
    game.playTurn();
  }
  EXPECT_THAT(lines,
              Contains(AllOf(Field(&CChatLog::say, "おまたせ"), Field(&CChatLog::user_id, others[1]->id))));
  EXPECT_THAT(lines, Contains(Field(&CChatLog::say, "どうぞ")));
  for (const auto& other : others) {
    // Each guest runs an engine of its own, which has to arrive at the client's hash. That no
    // image was counted shows that the match didn't come from one.
    game.hurryUntil([&] { return other->engine.hash(0) == CGvG::battleGetBattleContextHash(0); }, 2);
    EXPECT_GT(Fighting::slot(0).find(other->id)->param.aggregate[EAggregateIndex::ePlayerGotCommand], 0);
    EXPECT_EQ(other->count("image"), 0u);
  }
}

TEST(GuildBattles, TheStageWaitsForTheServerAndCatchesUpWithIt) {
  AtWar game;
  game.enterGuildBattle();
  game.nextTurn();
  int recoveries = 0;
  const Token listening = InGame::getProxy()->onRecover.subscribe([&] { ++recoveries; });

  // A turn's end that is lost leaves the client a turn behind, until the server has noticed.
  const auto loses = std::make_shared<std::atomic<bool>>(true);
  // Exactly one packet is lost: exchange gives true once and false from then on. The type is
  // tested first, so other packets don't use up the loss. The flag is shared with the server's
  // copy of the lambda, and atomic in case that runs on another thread.
  game.server().setLinkFaults([loses](const std::string& type) {
    return type == CPacket_s2c_syncAction::type && loses->exchange(false) ? LinkFault::Lose : LinkFault::None;
  });
  const int turn = BattleData::Turn;
  // Longer than the server's ten seconds for a turn, so the end is overdue: the timer stands at 0,
  // and the stage stays where it is and doesn't guess the outcome.
  game.wait(12);
  EXPECT_EQ(InGame::Game->GetUntilNextTurnSecond(), 0);
  EXPECT_EQ(BattleData::Turn, turn);
  game.nextTurn();
  EXPECT_NE(CGvG::battleGetBattleContextHash(0), game.serversHash());
  game.watchesStage = true;
  game.playTurn();
  // If the loss met turn 4, the stage went on to 5 while the server was further, and then leapt to
  // 7 with a single recovery.
  EXPECT_EQ(BattleData::Turn, turn + 3);
  EXPECT_EQ(recoveries, 1);
}

TEST(GuildBattles, AnUnknownPacketEndsNothingButAPauseDoes) {
  AtWar game;
  game.enterGuildBattle();
  // Handed to the proxy as if it had come over the link, which itself stays open; the turn played
  // afterwards proves that.
  static_cast<CBattleProxy_Net&>(*InGame::getProxy()).hear(R"({"type":"s2c:news"})");
  game.answer(Dialog::BATTLE_NET_ERROR_UNKNOWN);
  game.playTurn();

  game.pass(TimeSpan::seconds(5));
  game.wait(20);
  // The closed link alone doesn't take the player away. The battle view stays until the dialog is
  // answered.
  ASSERT_TRUE(Online::isPlaying());
  EXPECT_THAT(game.dialog(), HasSubstr("最小化"));
  EXPECT_THAT(game.warnings, Contains(HasSubstr("closed! Code: 1000 Message: by the game")));
  game.answer(Dialog::BATTLE_NET_ERROR_UNKNOWN);
  game.untilAt(View::UIGuildHomeView);
}

namespace {

struct GuildMishap {
  std::string type;  // of the packet that meets it; empty: the handshake is refused
  LinkFault fault{};
  // Found by GoogleTest through the argument's type. It names the packet in the test's output,
  // where the raw bytes of the struct would otherwise appear.
  friend void PrintTo(const GuildMishap& mishap, std::ostream* out) { *out << mishap.type; }
};
// Each parameter is a list that is gone through in one game, so a mishap also has to leave the
// client fit for the next battle.
struct GuildMishaps : TestWithParam<std::vector<GuildMishap>> {};

}  // namespace

TEST_P(GuildMishaps, EndInOneDialogThatLeadsToTheGuildHome) {
  AtWar game;
  for (const auto& [type, fault] : GetParam()) {
    SCOPED_TRACE(type + ", fault " + std::to_string(static_cast<int>(fault)));
    // Both kinds of fault are set anew in each round and replace those of the last one. The values
    // are captured by copy, as the server keeps the functions beyond this statement.
    game.server().setFaults([refuses = type.empty()](const std::string& path) {
      return GameServer::Fault{.status = refuses && path.starts_with("link/") ? 500 : 0};
    });
    game.server().setLinkFaults(
        [=](const std::string& packet) { return packet == type ? fault : LinkFault::None; });
    game.pairGuild();
    game.askGuildBattle();
    game.hurryUntil([&] { return !game.dialog().empty(); }, 90);
    if (type.empty()) game.look("battle/guild_no_link");
    game.answer(Dialog::BATTLE_NET_ERROR_UNKNOWN);
    game.untilAt(View::UIGuildHomeView);
    EXPECT_EQ(game.dialog(), "");
  }
  // After all the failed entries, the battles they left on the server have to come to an end by
  // themselves.
  game.pass(TimeSpan::seconds(15 * 60));
  game.untilServerIsEmpty();
}

INSTANTIATE_TEST_SUITE_P(
    , GuildMishaps,
    Values(std::vector<GuildMishap>{{}, {"s2c:prepare", LinkFault::Stall}, {"c2s:enter", LinkFault::Drop}},
           std::vector<GuildMishap>{{"s2c:enter", LinkFault::Cut},
                                    {"s2c:enter", LinkFault::Oversized},
                                    {"c2s:enter", LinkFault::Oversized}},
           std::vector<GuildMishap>{{"s2c:syncAction", LinkFault::Garbage},
                                    {"c2s:syncAction", LinkFault::Stall}}));

TEST(GuildBattles, AServerThatHasStoppedLetsThePlayerOut) {
  AtWar game;
  game.enterGuildBattle();
  // Requests and link packets are both dropped, so the client can learn of it from nothing but the
  // missing answers.
  game.server().setFaults(
      [](const std::string&) { return GameServer::Fault{.reply = GameServer::Fault::Drop}; });
  game.server().setLinkFaults([](const std::string&) { return LinkFault::Drop; });
  game.hurryUntil([&] { return !game.dialog().empty(); }, 30);
  game.answer(Dialog::BATTLE_NET_ERROR_UNKNOWN);

  // The farewell is a request like any other, and fails like one.
  const auto isAt = [](bsScene::ID scene) { return bsSceneManager::Instance()->Current == scene; };
  game.until([&] { return isAt(bsScene::HOME) && !game.dialog().empty(); });
  game.look("battle/guild_no_server");
  game.answer();
  game.until([&] { return isAt(bsScene::TITLE); });
}

TEST(GuildBattles, PacketsThatCantBeTrueAreReportedAndOnlySomeEndTheLink) {
  using enum EResult;
  // An empty `reported` demands silence, not just any result. For the images, the cases fit a size
  // of 848 plus the packed number: 0 with 848 bytes passes, 1 would need 849, and 15 bytes don't
  // even hold the header.
  const struct {
    std::string message;
    std::optional<EResult> reported;
    bool ends = false;
  } cases[] = {
      {R"({"type":"s2c:wrongCommand"})"},
      {R"({"type":"s2c:syncAction","turn":0})"},  // before there is a battle
      {R"({"type":"s2c:syncAction","turn":-1})", eError_DataError_ArgumentOutOfRangeException},
      {R"({"type":"s2c:functionCall","source":1,"value":32})", eError_DataError_ArgumentOutOfRangeException},
      {R"({"type":"s2c:notifyCommand"})", eError_DataError_JSON},
      {R"({"type":"s2c:matching"})", eError_DataError_Unknown},
      {R"({"seq":"s"})", eError_DataError_JSON, true},
      {R"({"type":"s2c:preStart","until_start_milli_seconds":"soon"})", eError_client_Internal, true},
      {R"({"type":"s2c:battleEnd"})", eError_battleEnd, true},
      {R"({"type":"s2c:userDuplicate"})", eError_userDuplicate, true},
      {imageOfLength(0, 15), eError_client_Internal, true},
      {imageOfLength(0, 848)},
      {imageOfLength(1, 848), eError_client_Internal, true},
      {imageOfLength(0u - 832, 16), eError_client_Internal, true},  // its length would wrap to 16
  };
  for (const auto& [message, reported, ends] : cases) {
    SCOPED_TRACE(message.substr(0, 70));
    // A new proxy for each message, since one whose link has ended would carry its error into the
    // next case.
    CBattleProxy_Guild proxy;
    std::optional<EResult> heard;
    const Token listening = proxy.onError.subscribe([&](EResult result, auto&) { heard = result; });
    proxy.hear(message);
    EXPECT_EQ(heard, reported);
    EXPECT_EQ(proxy.isNetError(), ends);
  }
}

TEST(GuildBattles, NobodyIsTakenToOneFromTheTitle) {
  AtWar game;
  game.open(View::UIGuildHomeView);
  game.pairGuild();
  const std::size_t before = game.asked(endpoints::GuildBtlStart).size();
  game.frames(7), game.tap("anchor_btn_01/btn04_m");
  // Waits until the new request has been answered, so the change to the title falls between the
  // answer and the entry into the battle. The count taken before keeps an earlier request from
  // being mistaken for it.
  game.until(
      [&] { return game.asked(endpoints::GuildBtlStart).size() > before && game.asked().back().status; });
  bsSceneManager::Instance()->Request(bsScene::TITLE);  // as after an error
  game.frames(200);
  EXPECT_EQ(bsSceneManager::Instance()->Current, bsScene::TITLE);
}

TEST(GuildBattles, AStartThatFailsSaysWhyAndChangesNothing) {
  AtWar game;
  game.open(View::UIGuildHomeView);
  game.pairGuild();
  BattlePrepare& prepare = BattlePrepare::I();
  using Fault = GameServer::Fault;
  for (const auto& [folder, fault, text] :
       {std::tuple{"battle/context/", Fault{.reply = Fault::Garbage}, "result_code:300"},
        {"battle/master", Fault{.reply = Fault::Garbage}, "result_code:300"},
        {"battle/context/", Fault{.status = 404}, "404"}}) {
    SCOPED_TRACE(folder);
    game.server().setFaults(
        [=](const std::string& path) { return path.starts_with(folder) ? fault : Fault{}; });
    const std::size_t before = game.asked(endpoints::GuildBtlStart).size();
    // The second call comes while the first is under way and must not send another request, as the
    // count below confirms.
    game.askGuildBattle(), game.askGuildBattle();
    game.until([&] { return !game.dialog().empty(); });
    EXPECT_THAT(game.dialog(), HasSubstr(text));
    game.settle(), game.answer(Dialog::GUILD_GUILD_BATTLE__ERROR), game.settle();
    game.errors.clear();
    EXPECT_THAT(game.asked(endpoints::GuildBtlStart), SizeIs(before + 1));
    // Neither half of a failed preparation may stay behind, whichever of the two downloads broke.
    EXPECT_EQ(prepare.master_hash(), "");
    EXPECT_FALSE(prepare.fixedBattleContext);
  }

  game.server().setFaults([](const std::string&) { return Fault{}; });
  game.askGuildBattle();
  game.until([&] { return prepare.fixedBattleContext != nullptr; });
  const std::string url = prepare.webSocketServerURL;
  const auto context = std::make_unique<SBattleContext>(*prepare.fixedBattleContext);
  // One more than the limit, in an otherwise valid context, so the refusal can have no other
  // cause. The address must then still be the old one, which shows that nothing is stored before
  // the check.
  context->avatars.avatars[0].param.effects.m_nSize = maxEffects + 1;
  EXPECT_FALSE(prepare.setupGuildMission("ws://elsewhere", {}, toJson(*context), ""));
  EXPECT_EQ(prepare.webSocketServerURL, url);
}
