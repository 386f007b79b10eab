/*
 * Plays whole battles through the scene, from the preparation to the way home, and checks results,
 * saved state, dialogs and the view that comes next. Fighting does the playing: prepare() sets up
 * a mission, enter() opens the scene, and the until functions let frames pass until something
 * holds. Guild and arena battles run on Remote, which is the single-player proxy made to behave as
 * if a server led it. Tests change the fake server or hold back its answers to reach refusals and
 * delays.
 */
#include <gmock/gmock.h>

#include "app/bs.h"
#include "app/bsApplication.h"
#include "app/bsServerTime.h"
#include "app/scene/bsSceneManager.h"
#include "data/gdUserData.h"
#include "engine/sound/Mixer.h"
#include "engine/ui/Widget.h"
#include "game/battle/core/facade/CommandLock.h"
#include "game/battle/core/proxy/CBattleProxy_Single.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "gvg/BattleEngine.h"
#include "gvg/CGvG.h"
#include "protocol/GuildBattle.h"
#include "protocol/Mission.h"
#include "protocol/StatusCode.h"
#include "server/Call.h"
#include "server/missions/MissionAnswers.h"
#include "tests/tools/Fighting.h"
#include "ui/view/UIViewHolder.h"
#include "ui/widgets/bsExclusiveOnClickMan.h"

using namespace btl;
using namespace testing;
using enum EBattleCommandID;
using Mode = InGame::GameMode;
using EResult = CBattleProxy::EResult;

namespace {

std::vector<std::int64_t> party() { return Fighting::team(ETeamID::eBlue); }
std::vector<std::int64_t> enemies() { return Fighting::team(ETeamID::eRed); }
bool isLeaving() { return bsSceneManager::Instance()->Next == bsScene::HOME; }

// Everybody who can attacks, and the turns are short.
void fightUntil(Fighting& game, const std::function<bool()>& condition) {
  game.until(
      [&] {
        if (condition()) return true;
        // TurnTimer() multiplies each frame's time by this, so a turn of 4.8 s is over in about
        // 0.24 s.
        BattleData::TimerSpeed = 20;
        // Between waves and while a wave ends the mode is another one, and no commands are given.
        if (InGame::mode == Mode::Play)
          for (const std::int64_t id : party())
            if (InGame::battle()->getCommandInputEnabled(id, eNormalAttack))
              InGame::getProxy()->addBattleCommand(id, BattleData::Turn, eNormalAttack, 0);
        // The commands are given while the condition is being asked; false only means that the
        // fight goes on.
        return false;
      },
      Fighting::longest);
}

// Only the avatar is there, and falls at the first blow.
void startDoomed(Fighting& game) {
  ASSERT_EQ(game.prepare(Fighting::missionOf(3)), std::nullopt);
  auto& fighters = BattlePrepare::I().avatars;
  // The avatar is the one of team 1 whose resset_id is 0, so it stays while its companions go. The
  // enemies are not touched.
  std::erase_if(fighters,
                [](const SBattleAvatar& one) { return one.team() == 1 && one.param.config.resset_id; });
  // Relies on the avatar standing first once the others of its team are gone.
  fighters.front().param.bs.hp = 1;
  game.enter();
  game.untilPlaying();
  BattleData::IsAutoMode() = true;  // the turns don't wait, but nobody plays for the avatar
}

void answerContinue(Fighting& game, Playing::Reply reply) {
  game.until([&] { return !game.dialog().empty(); }, Fighting::longest);
  game.frames(20);
  // Neither a press beside the dialog nor the back key may answer it, so it must still be open for
  // answer() below.
  game.press({480, 60});  // beside it
  game.back();
  game.frames(20);  // whoever turns away hasn't given up
  // The name is the one that wantsToContinue() reads from the table for the card and puts into the
  // text.
  game.answer({Dialog::BATTLE_CONTINUE, {"朝のパン"}}, reply);
}

// A handler that a battle has left behind would take the key first, and arrives would stay false.
bool isBackKeyFree(Fighting& game) {
  bool arrives = false;
  bs::App->PushViewMoveBack([&] { arrives = true; });  // it lies below every handler
  game.back();
  game.frames(2);
  bs::App->PopViewMoveBack();
  return arrives;
}

// Battles as a server would lead them.
struct Remote : CBattleProxy_Single {
  int delay = 0, probes = 0, ends = 0;
  // letsGo is the answer to an error: true makes onError() leave the battle, false lets it go on.
  // isOver finishes the battle and also ends the wait for a guild battle's server.
  bool letsGo = true, isOver = false;

  static Remote& begin(Fighting& game, EBattleMode mode, int delay = 0) {
    EXPECT_EQ(game.prepare(Fighting::missionOf(2)), std::nullopt);
    BattleData::BattleMode = mode;
    // Must be set before enter(), since the scene creates its proxy in Init() and the cast below
    // relies on its being a Remote.
    CBattleProxyFactory::standIn = [] { return std::make_unique<Remote>(); };
    game.enter();
    game.until([] { return bool(InGame::battle()); });
    auto& remote = static_cast<Remote&>(*InGame::getProxy());
    // Waiting() reads the time only after Setup(), so it is early enough here. With 0 there is no
    // countdown at all.
    remote.tell(delay);
    return remote;
  }
  void tell(int milliseconds) { until_start_milli_seconds = milliseconds; }
  bool isLocal() const override { return false; }
  // While this is true, syncTurn() doesn't end a turn when the timer runs out, but only by
  // onSyncAction() or an escape.
  bool waitsForServer() const override { return BattleData::IsGvG() && !isOver; }
  bool isBattleFinished() const override { return isOver; }
  void sendProbe() override { ++probes; }
  bool userErrorResponse() override { return letsGo; }
  // Exit() stays in this wait for two seconds, long enough for a test to raise another error
  // meanwhile.
  Task<> syncBattleEnd(bool) override {
    ++ends;
    co_await seconds(2);
  }
};

}  // namespace

TEST(InGame, AMissionOfThreeWavesIsWonByCommandsThroughTheProxy) {
  Fighting game(Fighting::withCard(2, Veteran));
  game.start(Fighting::missionOf(3));
  const std::vector<std::int64_t> members = party();
  EXPECT_EQ(BattleData::UserAvatarID, static_cast<std::int64_t>(game.playerId()));
  ASSERT_TRUE(InGame::getProxy()->addBattleCommand(members[0], BattleData::Turn, eSpecialCard, 0));
  // The same card in the same turn is refused once the first command has been taken.
  EXPECT_FALSE(InGame::getProxy()->addBattleCommand(members[0], BattleData::Turn, eSpecialCard, 0));

  std::set<std::int64_t> met, announced;
  // Subscribed when the first wave already stands, so it hears only of those who come later.
  const Token listening = InGame::battle()->onAvatarListRegisterPost.subscribe([&](std::int64_t id, auto&) {
    EXPECT_GT(InGame::battle()->getAvatar(id).hp, 0) << "whoever builds its character must see it alive";
    announced.insert(id);
  });
  fightUntil(game, [&] {
    for (const std::int64_t id : enemies())
      if (Fighting::slot(0).battle > 0) met.insert(id);
    return isLeaving();
  });
  // One set holds the enemies seen after the first wave, the other those the battle announced.
  // Equal sets mean that each newcomer was announced and nobody else was.
  EXPECT_THAT(announced, AllOf(Not(IsEmpty()), Eq(met)));

  EXPECT_EQ(UIViewHolder::defaultView, View::UISingleResultView);
  const auto& result = Fighting::result();
  EXPECT_EQ(result.clearWave, 3);
  EXPECT_EQ(result.playerTeam, ETeamID::eBlue);
  EXPECT_EQ(result.teamAvatarID.at(ETeamID::eBlue), members);
  EXPECT_EQ(result.useSpacialCard, 1);
  EXPECT_FALSE(result.isTimeUp);
  for (const std::int64_t id : members) EXPECT_GT(result.aggs.at(id)[EAggregateIndex::ePlayerGotCommand], 0);
  // One request only, though the card was tried twice.
  EXPECT_THAT(game.asked(endpoints::MissionSpcard), ElementsAre(R"({"spcard_id":2})"));
}

TEST(InGame, ABattleThatWasKilledInItsSecondWaveGoesOnFromTheTitle) {
  Fighting game;
  game.start(Fighting::missionOf(3));
  fightUntil(game, [] { return Fighting::slot(0).battle == 1 && InGame::mode == Mode::Play; });
  // The turn is captured once, when the second wave is in play. The kill comes more than two turns
  // later and with commands still waiting, so that the save has something of each to bring back.
  fightUntil(game, [from = BattleData::Turn] {
    return BattleData::Turn > from + 2 && Fighting::slot(1).cmds.cmdSize > 0;
  });
  const Bytes saved = gdUserData::GetSuspendDynamicData();
  // The saved bytes are read in place as the engine's own context, so they have to begin with that
  // struct.
  const auto& state = *reinterpret_cast<const SBattleContext*>(saved.data());
  ASSERT_EQ(std::tuple(state.battle, state.turn), std::tuple(1, BattleData::Turn));
  ASSERT_GT(state.cmds.cmdSize, 0);

  // Switched on before the restart, to see below that auto mode outlives it.
  game.tap("btn_auto");
  game.restart();
  game.tap("btn_title01");
  game.answer(Dialog::SYSTEM_BTL_RESUME_CONFIRM);
  // The comparison has to be made in this mode, since the first turn after it would change the
  // slot.
  game.until([] { return InGame::mode == Mode::FadeIn; }, Fighting::longest);
  EXPECT_TRUE(InGame::getProxy()->isResumeStart());
  EXPECT_TRUE(std::ranges::equal(gvg::imageOf(Fighting::slot(1)), saved));
  EXPECT_TRUE(BattleData::IsAutoMode());

  // Whoever gives up now keeps the wave that was won before.
  game.untilPlaying();
  // BattleEndProc() writes clearWave only for a wave that was won, so giving up leaves the 1 as it
  // is.
  InGame::Game->SetEscape();
  game.untilLeft();
  EXPECT_EQ(Fighting::result().clearWave, 1);
}

TEST(InGame, AMissionThatWasKilledBeforeItsBattleBeginsFromTheTitle) {
  Fighting game;
  // Another mission than the one the server is told to start, so a preparation left over from here
  // would show in slot(0).mis.
  ASSERT_EQ(game.prepare(Fighting::missionOf(2)), std::nullopt);
  const int mission = Fighting::missionOf(3);
  game.startOnServer(mission);  // this reply names no master, for the engine had it
  game.restart();
  game.tap("btn_title01");
  game.answer(Dialog::SYSTEM_BTL_RESUME_CONFIRM);
  game.untilPlaying();
  EXPECT_EQ(Fighting::slot(0).mis, mission);
  EXPECT_FALSE(InGame::getProxy()->isResumeStart());
}

TEST(InGame, TheProxyTellsOfAutoModeAndOfItsEnd) {
  Fighting game;
  game.start(Fighting::missionOf(2));
  CBattleProxy& proxy = *InGame::getProxy();
  std::vector<std::int64_t> onAuto;
  bool hasEnded = false;
  const Token switched = proxy.onSetAutoMode.subscribe([&](std::int64_t id, bool) { onAuto.push_back(id); }),
              ended = proxy.onDisconnect.subscribe([&] { hasEnded = true; });
  const std::int64_t own = party()[0];
  proxy.setAutoMode(own, true);
  proxy.setAvatarAI(own, true);
  EXPECT_THAT(onAuto, Contains(own));
  // An avatar that is handed to the AI counts as not online.
  EXPECT_FALSE(Fighting::slot(0).find(own)->param.isOnline);
  proxy.disconnect();
  EXPECT_TRUE(hasEnded);
}

TEST(InGame, TheSceneIsCoveredUntilItIsBuilt) {
  Fighting game;
  ASSERT_EQ(game.prepare(Fighting::missionOf(2)), std::nullopt);
  game.enter();
  game.until([&] { return bool(game.find("camera_ssp_stage")); });
  const auto cover = [&] { return game.find(bs::fade)->get<Widget>()->alpha(); };
  // Stops at the first frame in which the cover gives way at all. By then the characters must
  // stand and no lock may be held.
  game.until([&] { return cover() < 1; });
  EXPECT_TRUE(InGame::CM && InGame::CM->GetCharacter(enemies()[0]) && !CommandLock::IsLocked());
  game.untilPlaying();
  EXPECT_EQ(cover(), 0);
}

TEST(InGame, ABattleThatCannotBeginSaysSoAndGoesHome) {
  Fighting game;
  ASSERT_EQ(game.prepare(Fighting::missionOf(2)), std::nullopt);
  // Without wave ids the battle can't be set up, and the error that follows has no text of its
  // own.
  Fighting::result().mission_wave_ids.clear();
  game.enter();
  game.answer(Dialog::BATTLE_NET_ERROR_UNKNOWN);
  game.untilLeft();
  EXPECT_THAT(Fighting::result().aggs, IsEmpty());
}

TEST(InGame, ALostBattleIsContinuedOnceWithTheCard) {
  Fighting game(Fighting::withCard(1));
  startDoomed(game);
  answerContinue(game, Playing::Yes);
  game.untilPlaying();
  const SBattleParam& avatar = Fighting::slot(1).find(party()[0])->param;
  // The avatar came in with 1 hp, so full hp shows that the log of the continuation was applied.
  EXPECT_EQ(avatar.bs.hp, avatar.bs_max.hp);
  EXPECT_THAT(game.asked(endpoints::MissionSpcard), ElementsAre(R"({"spcard_id":1})"));

  // Nobody answers a dialog from here on: the second defeat has to lead home without the question
  // being asked again.
  game.untilLeft();
  EXPECT_EQ(Fighting::slot(0).res.cont, 1);
  EXPECT_EQ(Fighting::result().useSpacialCard, 1);
  EXPECT_EQ(Fighting::result().clearWave, 0);
}

TEST(InGame, WithoutTheServersYesOrThePlayersTheBattleStaysLost) {
  for (const Playing::Reply reply : {Playing::Yes, Playing::No}) {
    Fighting game(Fighting::withCard(1));
    startDoomed(game);
    // The card is taken away on the server when the battle has already begun. The player is still
    // asked, and the refusal comes from the server alone.
    game.server().change(game.playerId(),
                         [](server::Call& call) { call.own<server::Missions>().party->spcard_id = 0; });
    answerContinue(game, reply);
    if (reply == Playing::Yes) {
      // The refusal opens a dialog of its own, which has to be closed before the battle can end as
      // lost.
      game.until([&] { return game.dialog().find("記録できません") != std::string::npos; });
      game.answer();
    }
    game.until([] { return bsSceneManager::Instance()->Next != bsScene::NULL_; });
    // The bool serves as the expected count: 1 request after Yes and 0 after No, because
    // Continue() turns to the server only when the player has agreed.
    EXPECT_THAT(game.asked(endpoints::MissionSpcard), SizeIs(reply == Playing::Yes));
    EXPECT_FALSE(Fighting::slot(0).find(party()[0])->isAlive());
  }
}

TEST(InGame, TimeRunsOut) {
  Fighting game;
  game.start(Fighting::missionOf(2));
  // This stops ExecuteAI() for both sides, so nobody wins before the last turn is over.
  InGame::Game->IsEnemyAIEnabled = false;
  BattleData::IsAutoMode() = true;
  game.untilLeft();
  EXPECT_EQ(Fighting::slot(1).turn, BattleData::MissionInfo.max_turn);
  EXPECT_TRUE(Fighting::result().isTimeUp && Fighting::result().isBattleFinised);
}

TEST(InGame, ATurnLastsItsTimeAtTheChosenSpeedAndWaitsForPausesAndLocks) {
  Fighting game;
  game.start(Fighting::missionOf(2));
  InGame::Game->IsEnemyAIEnabled = false;
  // Waits for a new turn first, so that a whole one is measured. Real time is used, which also
  // runs during a pause.
  const auto lengthOfATurn = [&](const std::function<void()>& meanwhile) {
    game.untilNextTurn();
    const double start = Clock::get().realTime();
    meanwhile();
    game.untilNextTurn();
    return Clock::get().realTime() - start;
  };
  // Skipped turns leave no timers behind that would shorten the next ones.
  BattleData::IsAutoMode() = true;
  for (int turn = 0; turn < 3; ++turn) game.untilNextTurn();
  BattleData::IsAutoMode() = false;
  BattleData::TimerSpeed = 2;
  // A turn of 4.8 s at twice the speed takes 2.4 s.
  EXPECT_NEAR(lengthOfATurn([] {}), 2.4, 0.15);
  EXPECT_NEAR(lengthOfATurn([&] {
                InGame::Game->SetPause(true, false);
                // At 30 frames a second this pause lasts 2 s, and the timer skips the paused
                // frames: 2.4 + 2 = 4.4.
                game.frames(60);
                InGame::Game->SetPause(false);
              }),
              4.4, 0.15);

  BattleData::IsAutoMode() = true;
  Token lock = CommandLock::GetLock("test");
  // Lets a turn that was just ending pass before the number is read.
  game.frames(5);
  const int held = BattleData::Turn;
  // Five seconds, in which turns on auto would otherwise follow each other without waiting.
  game.frames(150);
  EXPECT_EQ(BattleData::Turn, held);
  lock.drop();
  game.untilNextTurn();
}

TEST(InGame, NoTurnPassesUntilTheServerHasAnsweredForACard) {
  for (const bool onAuto : {false, true}) {
    Fighting game(Fighting::withCard(2));
    game.start(Fighting::missionOf(2));
    // The server's answer is kept back until this token is dropped.
    Token held = game.hold(endpoints::MissionSpcard);
    ASSERT_TRUE(InGame::getProxy()->addBattleCommand(party()[0], BattleData::Turn, eSpecialCard, 0));
    BattleData::IsAutoMode() = onAuto;
    const auto clock = [] { return std::pair(BattleData::Turn, InGame::Game->GetUntilNextTurnSecond()); };
    const auto before = clock();
    // Six seconds are longer than a turn of 4.8 s. Both the turn and its remaining time can be
    // unchanged only if the timer itself stood still.
    game.frames(6 * 30);
    EXPECT_EQ(clock(), before);
    held.drop();
    game.untilNextTurn();
  }
}

// So what the simulators measure is what players get.
TEST(InGame, AMissionOnAutoGoesAsTheEngineAlonePlaysIt) {
  for (const int mission_id : {10016, 10022}) {  // with a ruler each
    Fighting game(Veteran);
    game.start(mission_id);
    std::shared_ptr<const gvg::Master> master;
    // Both sides must count with the same rules, so the lone engine borrows those of the server
    // the scene plays against.
    game.server().change(game.playerId(), [&](server::Call& call) { master = call.world.battle.rules(); });
    gvg::Engine alone(master);
    // Starts from the scene's own battle, so both have the same fighters and values.
    alone.setContext(Fighting::slot(0));
    for (const SBattleAvatar& fighter : Fighting::slot(0).fighters()) alone.setAutoMode(fighter.id(), true);
    // Each turn the AI is asked until it wants nothing more, with 1000 as the progress, which is
    // also what syncTurn() passes for a turn that was skipped.
    while (!alone.context(0).isFinished()) {
      while (auto wish = alone.askAI(1000, gvg::bothTeams, 0)) ASSERT_TRUE(alone.addCommand(*wish));
      alone.executeTurn();
    }

    game.setAuto(true);
    game.until([] { return Fighting::slot(0).isFinished(); }, Fighting::longest);
    const auto outcomeOf = [](const SBattleContext& battle) {
      return std::tuple(battle.turn, battle.team[0].btl_pow, battle.team[1].btl_pow);
    };
    EXPECT_EQ(outcomeOf(Fighting::slot(0)), outcomeOf(alone.context(0))) << mission_id;
  }
}

TEST(InGame, OnAutoEverybodyActsThoughTheTurnsTakeNoTime) {
  Fighting game;
  game.start(Fighting::missionOf(2));
  game.setAuto(true);
  // A skipped turn leaves the timer no chance to ask the AI. That each member has a command after
  // this one shows that syncTurn() has caught up on it.
  game.untilNextTurn();
  for (const std::int64_t id : party())
    EXPECT_GT(Fighting::slot(0).find(id)->param.aggregate[EAggregateIndex::ePlayerGotCommand], 0) << id;
}

TEST(InGame, ANewPlayersLessonIsNotSaved) {
  Fighting game([](server::Call& call) { Newcomer(call), call.player.tutorial_init = 29; });
  game.start(Fighting::missionOf(2));
  // Save() does nothing while IsFirstTutorial() holds, so there is nothing to resume.
  EXPECT_THAT(gdUserData::GetSuspendDynamicData(), IsEmpty());
}

TEST(InGame, ChatComesBackWithTheServersTime) {
  Fighting game;
  game.start(Fighting::missionOf(2));
  // A fixed time, so that the date in the line can be compared as text.
  bsServerTime::get().SetServerTime(DateTime::of(2031, 5, 6, 7));
  std::vector<CBattleProxy::CChatLog> lines;
  const Token listening =
      InGame::getProxy()->onChat.subscribe([&](const auto& line) { lines.push_back(line); });
  InGame::getProxy()->chat(party()[0], CBattleProxy::EChatKind::eText, "いくよ");
  InGame::getProxy()->chat(party()[0], CBattleProxy::EChatKind::eStamp, "3");
  ASSERT_THAT(lines, SizeIs(2));
  EXPECT_EQ(std::tie(lines[1].say_date, lines[1].chat_no), std::tuple("2031-05-06 07:00:00.000", 2));
  // Two lines were sent and the value is 1, so it is not a plain count of them.
  EXPECT_EQ(Fighting::slot(0).find(party()[0])->param.aggregate[EAggregateIndex::ePlayerChat], 1);
}

TEST(InGame, TheSceneCanBeLeftAtAnyFrame) {
  Fighting game(Veteran);
  const auto begin = [&] {
    ASSERT_EQ(game.prepare(Fighting::missionOf(2)), std::nullopt);
    BattleData::IsAutoMode() = true;
    // Both the party's auto mode and its strong attack shorten the battle, and with it the number
    // of frames to try below.
    for (SBattleAvatar& fighter : BattlePrepare::I().avatars)
      if (fighter.team() == 1) fighter.param.isAutoMode = 1, fighter.param.equipAttack = 50'000;
    game.enter();
  };
  begin();
  // One undisturbed run is measured first, as its length is the limit for the loop.
  const int start = Clock::get().frameCount();
  game.untilLeft();
  // If this were 1200, the loop would try frames 1 to 12 and then 112, 212 and so on, in steps of
  // 1200 / 12 = 100.
  const int length = Clock::get().frameCount() - start;
  ASSERT_TRUE(Mixer::get().hasSheet("com"));
  game.leave();

  // Every one of the first frames, in which most is under way, and then in strides.
  for (int frame = 1; frame < length; frame += frame < 12 ? 1 : length / 12) {
    SCOPED_TRACE(frame);
    begin();
    for (int i = 0; i < frame && !isLeaving(); ++i) game.frames();
    // In the earliest frames the scene has no InGame yet, and there is nothing to lock or pause.
    const Token lock = InGame::Game ? CommandLock::GetLock("test") : Token();
    // Stops the clock as well, so that leaving has to set it going again.
    if (InGame::Game) InGame::Game->SetPause(true, true);
    game.leave();

    EXPECT_FALSE(InGame::IsInBattle() || InGame::CM || InGame::battle());
    // The token is still held at this point, so 0 means that the scene has cleared the locks by
    // itself.
    EXPECT_EQ(CommandLock::LockNum(), 0);
    EXPECT_EQ(Clock::get().timeScale(), 1);
    EXPECT_EQ(bsExclusiveOnClickMan::OnClickExclusiveTime, 0);
    EXPECT_FALSE(Mixer::get().hasSheet("com"));
    EXPECT_TRUE(isBackKeyFree(game));
  }
}

TEST(InGame, ErrorsOpenOneDialogAndLeaveOnce) {
  Fighting game;
  Remote& remote = Remote::begin(game, EBattleMode::ePvPBattle);
  game.untilPlaying();
  remote.letsGo = false;
  remote.onError(EResult::eError_connectionTimeout, "");
  // Comes while the first dialog is open, so it is only logged. No second dialog may follow when
  // the first is answered.
  remote.onError(EResult::eError_sendingData, "");
  game.answer(Dialog::BATTLE_NET_ERROR_CONNECTION_TIMEOUT);
  game.frames(20);
  EXPECT_EQ(game.dialog(), "");
  // With letsGo false the battle has gone on, and Exit() has not been reached.
  EXPECT_EQ(remote.ends, 0);

  remote.letsGo = true;
  // Time stands still when the error comes, so Exit() has to set it going again by itself.
  InGame::Game->SetPause(true, true);
  // The second error arrives while Exit() waits in syncBattleEnd(). It still gets its dialog, but
  // isLeaving_ keeps it from starting another way out, so ends stays at 1.
  for (int twice = 0; twice < 2; ++twice) {
    remote.onError(EResult::eError_turnError, "");
    game.answer(Dialog::BATTLE_NET_ERROR_UNKNOWN);
    game.until([&] { return game.dialog().empty(); });
    game.frames(2);
  }
  game.untilLeft();
  EXPECT_EQ(remote.ends, 1);
  EXPECT_EQ(UIViewHolder::defaultView, View::UIArenaResultView);
  EXPECT_FALSE(Fighting::result().isBattleFinised);
}

TEST(InGame, AGuildBattleWaitsForItsStartAndFollowsItsServer) {
  Fighting game;
  Remote& remote = Remote::begin(game, EBattleMode::eGuildBattle, 10'000);
  game.until([] { return InGame::mode == Mode::FadeIn; });
  game.frames(5 * 30);
  // Of the 10 s about 5 have passed, so the time left rises from about 5000 to 12000 ms.
  remote.tell(12'000);
  game.frames(12 * 30);
  EXPECT_EQ(InGame::mode, Mode::FadeIn);
  // The countdown has run for 17 s in all, which holds one probe interval of 15 s.
  EXPECT_EQ(remote.probes, 1);
  game.untilPlaying();

  // A server that ends the turn doesn't wait for the stage, and one that is silent is asked once.
  Token lock = CommandLock::GetLock("test");
  game.frames(10);
  const int turn = BattleData::Turn;
  remote.onSyncAction(turn);
  game.frames(3);
  // The lock is still held: isSynced_ alone ends the wait in OneTurn(), and the rest of the log is
  // executed at once.
  EXPECT_EQ(BattleData::Turn, turn + 1);
  lock.drop();
  game.frames(25 * 30);
  // The silence has lasted longer than twice a turn's time, at which syncTurn() sends a single
  // probe. The other one is from the countdown.
  EXPECT_EQ(remote.probes, 2);

  // Nobody has won.
  remote.isOver = true;
  // With isOver set, this sync ends the turn and Loop() goes on to BattleEndProc().
  remote.onSyncAction(turn + 1);
  // Held back to show that the way home doesn't wait for this answer.
  const Token held = game.hold(endpoints::GuildBtlExit);
  game.untilLeft();
  // Without a winner the outcome is a draw, which sets this flag and leads to the result view,
  // unlike a battle that was abandoned.
  EXPECT_TRUE(Fighting::result().isBattleFinised);
  EXPECT_EQ(UIViewHolder::defaultView, View::UIGvGResultView);
}

TEST(InGame, ACountdownThatIsCutOffGivesTheBackKeyBack) {
  Fighting game;
  Remote::begin(game, EBattleMode::eGuildBattle, 60'000);
  game.until([] { return InGame::mode == Mode::FadeIn; });
  // Waiting() is cut off here and doesn't return, so its back handler can go only with the token
  // in the destroyed coroutine.
  game.leave();
  EXPECT_TRUE(isBackKeyFree(game));
}

TEST(InGame, TheBackKeyLeavesAGuildBattleBeforeItsStart) {
  Fighting game;
  Remote::begin(game, EBattleMode::eGuildBattle, 60'000);
  game.until([] { return InGame::mode == Mode::FadeIn; });
  const Token held = game.hold(endpoints::GuildBtlExit);
  // The key reaches SetEscape(). Waiting() then returns, BattleStart() is passed over and Loop()
  // ends before a first turn.
  game.back();
  game.untilLeft();
  EXPECT_EQ(Fighting::slot(0).turn, 0);
  EXPECT_EQ(UIViewHolder::defaultView, View::UIGuildHomeView);
  game.leave();
  // The scene has gone while the answer was held, and still the request must reach the server
  // exactly once.
  game.until([&] { return game.asked(endpoints::GuildBtlExit).size() == 1; });
}
