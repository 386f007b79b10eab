#pragma once
#include "game/battle/online/CMatchingInfo.h"
#include "tests/tools/Fighting.h"

// A player in the server's guild battles and arena matches, taken there without the screens before them:
//
//   Online game;
//   game.enterGuildBattle();  // until the first turn has begun
//   game.tap("btn_attack");
//   game.hurryUntil([] { return BattleData::Turn == 3; });
class Online : public Fighting {
 public:
  explicit Online(const Prepare& player = Veteran) : Fighting(player) {}

  void pairGuild();         // the server's first answer; nothing when there is a battle already
  void askGuildBattle();    // as its button does
  void enterGuildBattle();  // both, and on to the next turn

  std::shared_ptr<btl::CMatchingInfo> askMatch();  // with party 1; a success goes on to the battle
  void enterArena();                               // on to the first turn

  // Few frames to the second, for the server's turns take their time. `eachFrame` is for other clients.
  void hurryUntil(const std::function<bool()>& condition, int seconds = 700,
                  std::source_location where = std::source_location::current());
  int rate = 3;
  std::function<void()> eachFrame;

  static bool isPlaying() { return btl::InGame::mode == btl::InGame::GameMode::Play; }
  static bool isLeaving();
  void untilServerIsEmpty();  // of links and battles
};
