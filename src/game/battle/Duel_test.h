#pragma once
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "gvg/Battle_test.h"
#include "tests/tools/Watching.h"

// The rules' small battle on the stage. Nobody acts unasked, and no turn ends until one is played:
//
//   Duel game(2, 3);  // blue has the ids from 1 on, red from 21 on
//   game.fighter(1).equip_id[0] = bow;
//   game.begin();
//   game.play(1, EBattleCommandID::eNormalAttack, 21);
struct Duel : Watching {
  using Id = std::int64_t;
  using Command = btl::EBattleCommandID;

  gvg::TestBattle rules;
  std::vector<btl::SBattleAvatar> fighters;

  Duel(int blue, int red) : rules(blue, red) {
    fighters.assign(rules.live().fighters().begin(), rules.live().fighters().end());
  }

  btl::SBattleParam& fighter(Id id) {
    return std::ranges::find(fighters, id, &btl::SBattleAvatar::id)->param;
  }
  // Its skill is shown as this block, and does so to its targets.
  void teach(Id id, int skillblock_id, gvg::Master::Line line) {
    fighter(id).skillCmds[0].cmd_id = skillblock_id;
    rules.master->skillSets.rows[fighter(id).skillCmds[0].efficacy_id[0]] = {std::move(line)};
  }

  void begin(btl::EBattleMode mode = btl::EBattleMode::eSingleBattle) {
    startWith(rules.master, fighters, mode);
    btl::BattleData::TimerSpeed = 0;
    untilAtRest();
  }

  // Gives the command, and goes on until the turn in which it is due has begun.
  void play(Id id, Command command, Id target = 0) {
    if (!btl::InGame::battle()->addBattleCommand(id, command, target)) fail("the command is refused");
    nextTurn();
  }
  void nextTurn() {
    btl::BattleData::TimerSpeed = 1000;
    watch([turn = btl::BattleData::Turn] { return btl::BattleData::Turn != turn; });
    btl::BattleData::TimerSpeed = 0;
  }

  static Ref<btl::BattleCharacter> character(Id id) { return btl::InGame::CM->GetCharacter(id); }
};
