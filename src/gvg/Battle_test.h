#pragma once
#include <gmock/gmock.h>

#include "gvg/BattleEngine.h"
#include "gvg/rules/Strike.h"
#include "tables/ids/Skills.h"

#define EFFECT(name) \
  int { Table::eM_EffectEEffectID::eEffectID_##name }
#define FILTER(name) \
  int { Table::eM_TargetFilterESkillTarget::eSkillTarget_##name }
#define TEAM(name) \
  int { Table::eM_TeamTargetESkillTargetTeam::eSkillTargetTeam_##name }

namespace gvg {

// An effect without an attribute, met by defence and toughness.
inline Effect effect(int kind, int amount = 0, int turns = 0, int uses = 0) {
  return {kind, Nothing, 0, 1, amount, turns, 0, uses};
}

// A small battle for the rules' tests: blue has the ids from 1 on, red from 21 on. Everybody has 600 of 1,000
// HP, 50 of 100 aura that doesn't charge, a battle power of 400, and 50 in all else: a blow of 100 percent
// is 100² / 300 = 33. The attack takes 10 HP, and all commands come in the next turn.
struct TestBattle {
  using Id = std::int64_t;
  static constexpr int mission = 1, attackSet = 1, card = 1, place = 190'001;

  explicit TestBattle(int blue = 2, int red = 2) {
    master->missions.rows[mission] = {.background = place};
    master->skillSets.rows[attackSet] = {
        {TEAM(Enemy_AliveOnly), {{FILTER(Attack_HP1)}}, 1, {effect(EFFECT(HPDamage_Fixed), 10)}}};
    const auto battle = std::make_unique<SBattleContext>();
    initialize(*battle, mission);
    for (int i = 0; i < blue; ++i) addFighter(*battle, plain(1 + i, 1));
    for (int i = 0; i < red; ++i) addFighter(*battle, plain(21 + i, 0));
    engine.setContext(*battle);
    engine.copy(1, 0);
  }

  static SBattleAvatar plain(int id, int team) {
    SBattleAvatar fighter;
    SBattleParam& p = fighter.param;
    p.avatar_id = p.user_id = p.level = id, p.team_id = team;
    p.config.name = "名" + std::to_string(id);
    p.bs_max = {1000, 100, {50, 50, 50, 50, 50, 50}}, p.bs = {600, 50, p.bs_max.st};
    p.equipAttack = p.equipDefence = 50, p.equipAdjust2 = 1000, p.btl_pow = 400, p.attackAttr = Nothing;
    p.addCmdCount = p.isOnline = p.btl_type = p.skillCmdSize = 1, p.dmgCalcType = SBasicStatus::Power;
    p.attackCmd = {
        .cmd_id = 1, .cmd_type = 1, .turn = 1, .remain = -1, .efficacy_id = {attackSet}, .enabled = 1};
    p.skillCmds[0] = p.specialCardCmd = p.attackCmd;
    p.skillCmds[0].cmd_type = 2, p.skillCmds[0].efficacy_id = {100 + id};
    p.specialCardCmd.cmd_type = 7, p.specialCardCmd.usage_count = p.specialCardCmd.remain = 1;
    return fighter;
  }

  const SBattleContext& live() const { return engine.context(0); }
  const SBattleParam& of(Id id) const { return live().find(id)->param; }
  SBattleClientInfo info(Id id, int slot = 0) const {
    SBattleClientInfo26 all;
    engine.clientInfos(slot, all);
    return *std::ranges::find(all, id, &SBattleClientInfo::avatar_id);
  }
  // The owners of the waiting commands, each with the turn in which it is due.
  std::vector<std::pair<Id, int>> waiting() const {
    std::vector<std::pair<Id, int>> all;
    for (const SBattleCommand& command : live().commands())
      all.emplace_back(command.avatar_id, command.trgTurn);
    return all;
  }
  // Those of the last turn's entries that show this.
  std::vector<SBattleCommandLog> shown(EAvatarAction action) const {
    std::vector<SBattleCommandLog> some;
    std::ranges::copy_if(log, std::back_inserter(some),
                         [&](auto& entry) { return entry.action() == action; });
    return some;
  }
  bool showed(int status) const {
    return std::ranges::count(shown(EAvatarAction::eCreateEffect), status, &SBattleCommandLog::m_param1);
  }

  void edit(const std::function<void(SBattleContext&)>& change) {
    const auto battle = std::make_unique<SBattleContext>(live());
    change(*battle);
    ASSERT_TRUE(engine.setContext(*battle)) << checkContext(*battle);
    engine.copy(1, 0);
  }
  void edit(Id id, const std::function<void(SBattleParam&)>& change) {
    edit([&](SBattleContext& battle) { change(battle.find(id)->param); });
  }
  bool give(Id id, EBattleCommandID kind = EBattleCommandID::eNormalAttack, Id target = 0) {
    SBattleCommand command{id, target, kind};
    return engine.addCommand(command);
  }

  // Executes a turn, and shows nothing of it yet.
  void beginTurn() {
    engine.copy(1, 0);
    engine.executeTurn();
    const auto entries = engine.generateLogs().entries();
    log.assign(entries.begin(), entries.end());
  }
  void showTurn() { engine.applyLogs(1, 0, maxLogEntries); }
  // A whole turn, with the first of a few seeds that has no miss and no critical strike, if one has none.
  void turn() {
    engine.copy(2, 0);
    for (int seed = 1; seed <= 6; ++seed) {
      engine.copy(0, 2);
      edit([&](SBattleContext& battle) { battle.rSeed += seed; });
      beginTurn();
      if (!showed(Status::Miss) &&
          !std::ranges::count(shown(EAvatarAction::eEffect_HPDamage), 1, &SBattleCommandLog::m_param2))
        break;
    }
    showTurn();
  }

  // A line at one fighter, whoever it is.
  static Master::Line at(Id target, std::vector<Effect> effects, int strikes = 1) {
    return {TEAM(Both_Supprot), {{FILTER(Level), static_cast<int>(target)}}, strikes, std::move(effects)};
  }
  // The fighter's skill becomes these lines, and is given.
  void prepare(Id id, Master::SkillSet lines) {
    master->skillSets.rows[100 + static_cast<int>(id)] = std::move(lines);
    ASSERT_TRUE(give(id, EBattleCommandID::eSkill1)) << info(id).skillCommand[0].Reason;
  }
  void cast(Id id, Id target, std::vector<Effect> effects) {
    prepare(id, {at(target, std::move(effects))});
    turn();
  }

  const std::shared_ptr<Master> master = std::make_shared<Master>();
  Engine engine{master};
  std::vector<SBattleCommandLog> log;
};

}  // namespace gvg
