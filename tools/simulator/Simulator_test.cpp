#include <gmock/gmock.h>

#include <set>
#include <thread>

#include "gvg/rules/Strike.h"
#include "tools/simulator/Campaign.h"

namespace simulator {
namespace {

TEST(Simulator, RandomBattlesKeepTheInvariants) {
  std::set<int> types, actions, sights;
  int continues = 0, laterWaves = 0, fullLogs = 0, doubles = 0;
  for (std::uint32_t seed = 1; seed <= 150; ++seed) {
    Plan plan = randomPlan(seed);
    plan.checks = true;
    plan.onTurn = [&](const gvg::Engine& engine, auto entries) {
      laterWaves += engine.context(0).battle > 0, fullLogs += entries.size() > 500;
      for (const SBattleCommandLog& entry : entries) {
        types.insert(static_cast<int>(entry.m_type)), actions.insert(static_cast<int>(entry.action()));
        if (entry.action() == EAvatarAction::eCreateEffect) sights.insert(entry.m_param1);
        doubles += entry.action() == EAvatarAction::eAttackBeginFlag && entry.m_param1 == 2;
      }
    };
    const Outcome outcome = fight(plan);
    ASSERT_EQ(outcome.fault, "") << "simulate --random 1 --seed " << seed;
    continues += outcome.continues;
  }
  // The invariants say little about what never happened.
  using gvg::Sight;
  EXPECT_THAT(types, testing::IsSupersetOf({5, 18, 19, 25, 28, 29, 30, 31, 33, 100, 102}));
  EXPECT_THAT(actions, testing::IsSupersetOf(
                           {14, 15, 16, 17, 18, 19, 100, 101, 102, 103, 104, 105, 106, 107, 108, 150}));
  EXPECT_THAT(sights,
              testing::IsSupersetOf<std::vector<int>>({Sight::Blast, Sight::FirstDown, Sight::Cover,
                                                       Sight::Parry, Sight::Barrier, Sight::Counter}));
  EXPECT_THAT((std::array{continues, laterWaves, fullLogs, doubles}), testing::Each(testing::Gt(0)));
}

TEST(Simulator, EnginesOnSeveralThreadsFightAsTheyDoAlone) {
  const Campaign campaign;
  const Campaign::Trial trial = campaign.trials().back();
  const Plan plan = campaign.plan(trial.mission_id, trial.difficulty, campaign.startingParty(trial.level), 7);
  std::array<int, 3> hashes{};
  {
    std::vector<std::jthread> threads;
    for (int& hash : hashes) threads.emplace_back([&] { hash = fight(plan).hash; });
  }
  EXPECT_THAT(hashes, testing::Each(fight(plan).hash));
  Plan other = plan;
  ++other.seed;
  EXPECT_NE(fight(other).hash, hashes[0]);
}

}  // namespace
}  // namespace simulator
