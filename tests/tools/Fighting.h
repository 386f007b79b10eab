#pragma once
#include "game/battle/core/prepare/BattlePrepare.h"
#include "game/battle/core/scene/InGame.h"
#include "tests/tools/Playing.h"

// A player in a mission's battle, taken there without the screens before it:
//
//   Fighting game(Veteran);
//   game.start(Fighting::missionOf(3));
//   game.setAuto(true);
//   game.untilLeft();
//   EXPECT_EQ(Fighting::result().clearWave, 3);
//
// The battle never rests, so steps don't wait for that.
class Fighting : public Playing {
 public:
  explicit Fighting(const Prepare& player = Newcomer);

  // The easiest mission of so many waves, or the easiest of those that end with a boss.
  static int missionOf(int waves, bool withBoss = false);
  static Prepare withCard(int spcard_id, Prepare player = Newcomer);  // in party 1

  // Both of the next two, and on until the first turn has begun.
  void start(int mission_id, int difficulty = 1);
  // The server starts it with party 1, whatever was cleared before. `BattlePrepare::I().avatars` may then be
  // changed, and `BattleData::BattleMode`.
  btl::BattlePrepare::Failed prepare(int mission_id, int difficulty = 1);
  MissionStartRequestBody startOnServer(int mission_id, int difficulty = 1);  // its first half
  void enter();                                                               // only asks for the scene

  void setAuto(bool on);  // for the player's whole team

  static constexpr int longest = 60'000;  // frames
  void untilPlaying();
  void untilNextTurn();
  void untilLeft();  // it ends just before HOME is loaded; `UIViewHolder::defaultView` is what would be shown

  static const btl::SBattleContext& slot(int number);
  static std::vector<std::int64_t> team(btl::ETeamID side);
  static btl::BattlePrepare::SingleBattleResult& result() {
    return btl::BattlePrepare::I().singleBattleResult;
  }

  // Runs a task of the game to its end.
  template <class T>
  T finish(Task<T> task) {
    const auto value = std::make_shared<std::optional<T>>();
    Tasks::get().run(
        [](Task<T> work, auto into) -> Task<> { into->emplace(co_await work); }(std::move(task), value));
    until([&] { return value->has_value(); }, longest);
    return **value;
  }
};
