#pragma once
#include "game/battle/Duel_test.h"
#include "game/battle/core/facade/CommandLock.h"

// The fullest stage there is, for measuring: a guild battle of 13 a side. Ten stand in front with a mark
// each, and all 26 have a command that won't come due.
//
//   Crowd game;
//   for (int i = 0; i < 300; ++i) game.keepCasting(), game.frames();
struct Crowd : Duel {
  Crowd() : Duel(13, 13) {
    constexpr int cast = 102;  // a skill block
    for (btl::SBattleAvatar& one : fighters) {
      one.param.bs.hp = one.param.bs_max.hp = 99'999;
      one.param.attackCmd.turn = 9'000, one.param.addCmdCount = 2;
      one.param.config.resset_id = static_cast<int>(one.id() % 10);
    }
    teach(2, cast, {TEAM(Both_AliveOnly), {}, 1, {gvg::effect(EFFECT(AddStatus_Hyposthenia), 10)}});
    for (Id companion = firstCaster; companion <= lastCaster; ++companion)
      teach(
          companion, cast,
          {TEAM(Enemy_AliveOnly), {{FILTER(Attack_HP1), 5}}, 1, {gvg::effect(EFFECT(HPDamage_Fixed), 128)}});
    begin(btl::EBattleMode::eGuildBattle);
    for (const btl::SBattleAvatar& one : fighters)
      btl::InGame::battle()->addBattleCommand(one.id(), Command::eNormalAttack, 0);
    play(2, Command::eSkill1);
    frames(150);
  }

  // Before each frame: one companion after the other shows its picture, and hits five.
  void keepCasting() {
    btl::BattleData::TimerSpeed = 1000;
    if (btl::CommandLock::LockNum() != 0 || seen().skills < asked_) return;
    const Id caster = firstCaster + asked_ % (lastCaster - firstCaster + 1);
    if (btl::InGame::battle()->addBattleCommand(caster, Command::eSkill1, 0)) asked_ = seen().skills + 1;
  }

 private:
  static constexpr Id firstCaster = 3, lastCaster = 9;
  int asked_ = 0;  // how many skills there have been when the last one that was asked for has begun
};
