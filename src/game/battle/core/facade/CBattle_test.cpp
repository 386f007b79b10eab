/*
 * Tests the battle facade together with the real engine, and also the sorting of effect icons and
 * the command locks. The engine is shared, so each battle test first gives it a master and a
 * context of its own. A turn is played in a fixed order: slot 0 is copied to slot 1, the engine
 * runs the turn, and its log entries are generated and replayed one by one, which sends the
 * events. After that, update refreshes what getAvatar and its like answer. The first test plays
 * random battles and holds what an event listener has gathered against the engine's own state.
 */
#include "game/battle/core/facade/CBattle.h"

#include "engine/base/Format.h"
#include "game/battle/core/facade/CommandLock.h"
#include "gvg/Battle_test.h"
#include "gvg/CGvG.h"
#include "tables/gdTable.h"
#include "tables/rows/M_SkillBlock.h"
#include "tests/tools/Fighting.h"
#include "tools/simulator/Simulator.h"

using namespace btl;
using namespace testing;
using enum EBattleCommandID;

namespace {

const SMissionInfo mission{.mission_id = gvg::TestBattle::mission,
                           .mission_type = EMissionType::eMissionType_Single};

// The small battle of the rules' tests, in the client's engine.
struct SmallBattle : CBattle {
  // The master goes in before the context, and the copy at the end lets both slots start out
  // equal.
  explicit SmallBattle(const gvg::TestBattle& made, const SMissionInfo& info = ::mission) : CBattle(info) {
    CGvG::engine().setMaster(made.master);
    CGvG::battleSetBattleContext(made.live());
    CGvG::battleCopy(1, 0);
  }
};

// Keeps the stack as the stage does: from nothing but the events.
struct Audience : Living {
  // What a listener must know of a waiting command: its fighter, trigger turn, sort value and
  // first status. The target is left out, so icons can also be compared after a restore, which
  // announces commands without one.
  struct Icon {
    std::int64_t owner;
    int due, sort, stun;
    bool operator==(const Icon&) const = default;
  };
  std::map<int, Icon> icons;
  std::vector<std::int64_t> named;
  int attacks = 0, changes = 0, swaps = 0, turnEnds = 0;

  explicit Audience(CBattle& battle) {
    // One handler serves both new and changed commands, as either event carries the whole command
    // and simply replaces the icon. The side in the event must agree with the team that the battle
    // gives for the fighter.
    const auto put = [this, &battle](const ICmd& c, auto) {
      EXPECT_EQ(c.eTeamID, sideOf(battle.getTeam(c.avatarID)));
      icons[c.nID] = {c.avatarID, c.nTurnTrigger, c.nSort, c.nStatus0};
    };
    battle.onCommandRegisterPost.subscribe(this, put);
    battle.onCommandChangePost.subscribe(this, put);
    battle.onCommandChangePost.subscribe(this, [this](auto&&...) { ++changes; });
    // Erasing must remove exactly one icon, so a command that was never announced, or is taken
    // away twice, fails here.
    battle.onCommandUnregisterPre.subscribe(
        this, [this](const ICmd& c, auto) { EXPECT_EQ(icons.erase(c.nID), 1u); });
    battle.onSwapCommandPre.subscribe(this, [this](int a, int b, auto) {
      // A swap exchanges the owners and stuns, while due and sort stay with the command id. If
      // icon 5 is fighter 1's for turn 3 and icon 6 is fighter 2's for turn 4, then 5 becomes
      // fighter 2's for turn 3 and 6 fighter 1's for turn 4.
      std::swap(icons.at(a).owner, icons.at(b).owner), std::swap(icons.at(a).stun, icons.at(b).stun);
      ++swaps;
    });
    battle.onProgressTurn.subscribe(this, [this] { ++turnEnds; });
    battle.onAvatarAction.subscribe(this, [this](const CBattle::AvatarAction& action) {
      // An attack is told in steps: the begin flag empties the list, each motion target adds a
      // name, and eAttackBegin must then list the same fighters in any order.
      if (action.actionNo == EAvatarAction::eAttackBeginFlag) named.clear();
      if (action.actionNo == EAvatarAction::eMotionTarget) named.push_back(action.target);
      if (action.actionNo != EAvatarAction::eAttackBegin) return;
      EXPECT_THAT(std::vector(action.avatars.begin(), action.avatars.end()),
                  UnorderedElementsAreArray(named));
      ++attacks;
    });
  }
};

}  // namespace

TEST(CBattle, ItsEventsTellAllThatHappensToTheStackAndItsAnswersFollowTheTurn) {
  int attacks = 0, changes = 0, swaps = 0;
  for (std::uint32_t seed = 1; seed <= 25; ++seed) {
    // A failure inside the loop is reported with its seed, which is enough to play the same battle
    // again.
    SCOPED_TRACE(seed);
    const simulator::Plan plan = simulator::randomPlan(seed);
    CGvG::engine().setMaster(plan.master);
    CBattle battle(mission);
    const auto first = std::make_unique<SBattleContext>();
    CGvG::initializeBattleContext(*first, plan.mission);
    // Each fighter is taken by value because isAutoMode is changed before it joins. Both sides
    // play by themselves, as the loop below takes its commands from executeAI alone.
    for (const auto& team : {plan.party, plan.waves.front()})
      for (SBattleAvatar fighter : team) fighter.param.isAutoMode = 1, CGvG::addBattleAvatar(*first, fighter);
    CGvG::battleSetBattleContext(*first);

    Audience audience(battle);
    for (int turn = 1; turn <= 15 && !battle.isBattleFinished(0); ++turn) {
      // Slot 1 must hold the state from before the turn when the replay begins, so the copy comes
      // before the engine moves on.
      CGvG::battleCopy(1, 0);
      CGvG::battleExecuteLog();
      for (int i = 0, count = battle.generateBattleCommandLogs(); i < count; ++i)
        battle.executeBattleCommandLog(i);
      battle.update();
      // The replay has to announce the end of a turn once per turn, no more and no less.
      ASSERT_EQ(audience.turnEnds, turn);

      // The expected icons are built from the commands in slot 0 and must match those gathered
      // from events alone.
      std::map<int, Audience::Icon> waiting;
      for (const auto& c : battle.getBattleContext(0).commands())
        waiting[c.id] = {c.avatar_id, c.trgTurn, c.srt, c.status0};
      ASSERT_TRUE(audience.icons == waiting) << "in turn " << turn;
      for (const SBattleAvatar& fighter : battle.getBattleContext(0).fighters()) {
        const CBattleAvatarInfo& shown = battle.getAvatar(fighter.id());
        ASSERT_EQ(std::tuple(shown.hp, shown.aura, shown.isForward()),
                  std::tuple(fighter.param.bs.hp, fighter.param.bs.op, fighter.isInFront()));
      }
      // The AI is asked until it has no more wishes, and each wish must be one that the battle
      // accepts.
      while (const auto wish = battle.executeAI(1000))
        ASSERT_TRUE(battle.addBattleCommand(wish->avatar_id, wish->cmd_id, 0));
    }
    // The gathered icons are set aside and the audience starts empty, so the restore alone has to
    // rebuild the same set.
    const auto followed = std::exchange(audience.icons, {});
    battle.restoreBattle_Command();
    EXPECT_TRUE(audience.icons == followed);
    attacks += audience.attacks, changes += audience.changes, swaps += audience.swaps;
  }
  // Without this the test could pass on battles in which no attack, change or swap ever happened.
  EXPECT_THAT((std::array{attacks, changes, swaps}), Each(Gt(0)));
}

TEST(CBattle, TellsOfAChangeBeforeAndAfterIt) {
  const gvg::TestBattle made;
  SmallBattle battle(made);
  std::vector<int> waiting;
  // The count is read from slot 1, the one that the replay brings forward, and not from the
  // engine's finished turn.
  const auto count = [&](auto&&...) { waiting.push_back(battle.getBattleContext(1).cmds.cmdSize); };
  const Token before = battle.onCommandUnregisterPre.subscribe(count),
              after = battle.onCommandUnregisterPost.subscribe(count);
  battle.addBattleCommand(1, eNormalAttack, 21);
  for (int turn = 0; turn < 3; ++turn) {
    CGvG::battleCopy(1, 0);
    CGvG::battleExecuteLog();
    for (int i = 0, entries = battle.generateBattleCommandLogs(); i < entries; ++i)
      battle.executeBattleCommandLog(i);
  }
  // The only command still counts when the first event is sent and is gone at the second, hence 1
  // and then 0.
  EXPECT_THAT(waiting, ElementsAre(1, 0));

  std::string story;
  const Token comes = battle.onAvatarListRegisterPre.subscribe(
                  [&](auto id, auto&) { story += formatText("<{0}", id); }),
              isThere = battle.onAvatarListRegisterPost.subscribe(
                  [&](auto id, auto&) { story += formatText("{0}>", id); });
  battle.restoreBattle(made.live());
  // Each fighter's two events come together before the next fighter's: fighter 1 writes <1 and 1>,
  // which reads <11>, and fighter 21 gives <2121>.
  EXPECT_EQ(story, "<11><22><2121><2222>");
  // Three turns have been played by now, so this holds only if the restore has really put the turn
  // back.
  EXPECT_EQ(battle.getTurn(0), made.live().turn);
}

TEST(CBattle, WhatIsShownIsReadOnceAFrame) {
  SmallBattle battle{gvg::TestBattle()};
  EXPECT_TRUE(battle.getCommandInputEnabled(1, eNull));
  EXPECT_TRUE(battle.addBattleCommand(1, eNormalAttack, 21));
  // The engine knows of the first order at once and refuses a second, while the next line still
  // gets yes from what was read before the update.
  EXPECT_FALSE(battle.addBattleCommand(1, eSkill1, 21));
  EXPECT_TRUE(battle.getCommandInputEnabled(1, eAI_NormalAttack));

  battle.update();
  EXPECT_FALSE(battle.getCommandInputEnabled(1, eNull));
  EXPECT_TRUE(battle.getAvatar(1).isOverCommand(eAI_Skill1));
  EXPECT_TRUE(battle.getCommandInputEnabled(2, eSkill1));
  EXPECT_FALSE(battle.getCommandInputEnabled(2, eSkill4));
  EXPECT_EQ(battle.getAvatar(2).getRemain(ePositionChange), -1);

  // A fighter who doesn't exist gets empty answers and no failure.
  EXPECT_EQ(battle.getAvatar(77).avatarID, 0);
  EXPECT_EQ(battle.getAvatarTeam(77), ETeamID::eUnknown);
  EXPECT_THAT(battle.getSkillCommandInfo(77), IsEmpty());
  EXPECT_THAT(battle.getChangeRequestInfo(77).requests, IsEmpty());
}

TEST(CBattle, LessonsSetPointsWithinTheMaximumAndGiveUsesBack) {
  gvg::TestBattle made;
  made.edit(1, [](SBattleParam& p) { p.skillCmds[0].usage_count = p.skillCmds[0].remain = 3; });
  SmallBattle battle(made);
  // Each pair is what is asked for and what must come of it, with a maximum of 1000: below zero
  // fills up, zero stays and too much is cut.
  for (const auto& [asked, hp] : {std::pair{7, 7}, {-1, 1000}, {0, 0}, {99999, 1000}}) {
    battle.setAvatarHP(2, asked);
    battle.update();
    EXPECT_EQ(battle.getAvatar(2).hp, hp);
  }
  battle.setAvatarAura(2, -1);
  // Slot 1 is read without an update or a copy in the test, because the setter has made that copy
  // itself.
  EXPECT_EQ(battle.getBattleContext(1).find(2)->param.bs.op, 100);

  const auto uses = [&] { return battle.getBattleContext(0).find(1)->param.skillCmds[0].remain; };
  ASSERT_TRUE(battle.addBattleCommand(1, eSkill1, 21));
  // An accepted order takes its use at once, so 3 becomes 2 before any turn is run, and the reset
  // gives it back.
  EXPECT_EQ(uses(), 2);
  battle.setAvatarResetSkillCount(1);
  EXPECT_EQ(uses(), 3);
}

TEST(CBattle, TheFrontSeesWhoInTheRearHasAskedToChange) {
  using enum CChangeAvatarInfos::CChangeAvatarInfo::EIconType;
  SmallBattle battle{gvg::TestBattle(8, 6)};
  // The map sorts by avatar id, so the expectations below don't depend on the order of the
  // requests.
  const auto icons = [&](std::int64_t viewer) {
    std::map<std::int64_t, CChangeAvatarInfos::CChangeAvatarInfo::EIconType> all;
    for (const auto& other : battle.getChangeRequestInfo(viewer).requests)
      all[other.avatarID] = other.eIconType;
    return all;
  };
  battle.changeRequest(6, 1);
  for (int turn = 0; turn < 2; ++turn) CGvG::battleExecuteLog();
  battle.setAvatarAutoMode(7, true);
  battle.setAvatarAI(8, true);
  CGvG::battleCopy(1, 0);
  battle.update();

  // Fighter 6 has asked fighter 1, who therefore sees the request; fighter 2 in the next check
  // sees the same fighter as merely online.
  EXPECT_THAT(icons(1), ElementsAre(Pair(6, eRequest_Online), Pair(7, eOnlineAndAuto), Pair(8, eNPC)));
  EXPECT_THAT(icons(2), Contains(Pair(6, eOnline)));
  // Seen from the rear, the list holds the five in front, with ids up to 5.
  EXPECT_THAT(icons(6), AllOf(SizeIs(5), Each(Pair(Le(5), eOnline))));
  EXPECT_EQ(battle.getChangeRequestInfo(6).eWindowMode, CChangeAvatarInfos::EWindowMode::eRearToForward);
}

TEST(CBattle, OnlyTheKeptSkillListOffersTheFallen) {
  Fighting game;
  const auto& block = *gdTable::Instance()->SkillBlock.begin();
  // The first skill block is changed in the table itself, so that its skill picks a single friend
  // and has targets to list.
  const_cast<Table::M_SkillBlockRow&>(block).any_tgt_type = CSkillInfo::Target::eTarget_Ally_Any_Single;
  gvg::TestBattle made(4, 1);
  const auto context = std::make_unique<SBattleContext>(made.live());
  context->find(1)->param.skillCmds[0].cmd_id = block.skillblock_id;
  context->find(1)->param.skillCmds[0].name1 = "てあて";
  context->find(4)->param.btl_type = 2;
  // The changed context goes back into the test's engine, for made.live() is what SmallBattle
  // starts from.
  made.engine.setContext(*context);

  SmallBattle battle(made);
  std::vector<CSkillInfo> own;
  battle.getSkillCommandInfo(1, own);
  battle.setAvatarHP(2, 0);
  battle.update();
  battle.getSkillCommandInfo(1, own);
  // Fighter 2 has fallen and is missing from the caller's own list, yet the list that the battle
  // returns still has him. Fighter 4, with btl_type 2, is in neither.
  EXPECT_THAT(own.at(0).targetAvatar, ElementsAre(1, 3));
  EXPECT_THAT(battle.getSkillCommandInfo(1).at(0).targetAvatar, ElementsAre(1, 2, 3));
  EXPECT_EQ(battle.getSkillInfo(1, eAI_Skill1).name1, "てあて");
  EXPECT_EQ(battle.getSkillInfo(1, eSkill2).commandID, 0);
}

TEST(CAvatarBuffer, SortsEffectsByHowTheyAreShown) {
  using enum CAvatarBuffer::EStatusIcon_Change;
  Fighting game;
  CAvatarBuffer buffer;
  // The effects are added in another order than they are shown in, so the checks below prove the
  // sorting too.
  for (const int id : {EFFECT(CountDown_AddBomb), EFFECT(AddStatus_ForcedVosk), EFFECT(AddStatus_Double_All),
                       EFFECT(AddStatus_Double_Attack), EFFECT(AddCaution_Barrier_HPDamage),
                       EFFECT(AddCaution_Avoid_HPDamage), EFFECT(AddStatus_Sleep), EFFECT(AddTolerance_All),
                       EFFECT(HPRecover_Regenerate_Qel_Percentage)})
    buffer.addEffect(id, 3);
  buffer.setup();

  std::vector<std::pair<CAvatarBuffer::EStatusIcon_Change, bool>> marks;
  for (const auto& mark : buffer.change) marks.emplace_back(mark.icon, mark.isCount());
  // Five of the nine effects end up here. The two doubles share one mark, the two cautions keep
  // one each, and the bomb, though added first, comes last and is the only one with a count.
  EXPECT_THAT(marks, ElementsAre(Pair(eCaution, false), Pair(eCaution, false), Pair(eDouble, false),
                                 Pair(eBomb, true)));
  ASSERT_THAT(buffer.status, SizeIs(2));
  EXPECT_THAT(buffer.status[0].label(), HasSubstr("眠り"));
  EXPECT_THAT(buffer.status[1].label(), HasSubstr("封じ"));
  ASSERT_THAT(buffer.updowns, SizeIs(2));
  EXPECT_THAT(buffer.updowns[1].description(), HasSubstr("HP"));
  EXPECT_TRUE(buffer.isStatusUp && !buffer.isStatusDown);
}

TEST(CommandLock, ALockFromAnEarlierWaveReleasesNothing) {
  CommandLock::Init();
  Token old = CommandLock::GetLock("old");
  // The old lock is still held here; it is the switch that lets the replay go on.
  CommandLock::UnlockUntilAttackEnd(true);
  EXPECT_FALSE(CommandLock::IsLocked());

  CommandLock::BattleInit();
  Token held = CommandLock::GetLock("new");
  // BattleInit has dropped this lock already and its key is not used again, so the token finds
  // nothing to erase and the new lock stays.
  old.drop();
  EXPECT_TRUE(CommandLock::IsLocked());
  EXPECT_THAT(CommandLock::Holders(), ElementsAre("new"));
  held.drop();
  EXPECT_FALSE(CommandLock::IsLocked());
}
