/*
 * Holds gvg::mostDamage against battles that are really fought. The limit must not lie below the
 * damage dealt, and in one mission it has to stay under four times that.
 */
#include <gmock/gmock.h>

#include "gvg/LoadedMaster.h"
#include "gvg/MostDamage.h"
#include "tools/simulator/Campaign.h"

namespace simulator {
namespace {

int dealtIn(const Plan& plan) {
  int most = 0;
  for (const SAggregate& one : fight(plan).statistics)
    most = std::max(most, one[EAggregateIndex::ePlayerMaxDamage]);
  return most;
}
// The foes of all waves go into one list, since the limit has to hold for the whole plan.
int limitOf(const Plan& plan) {
  Fighters foes;
  for (const Fighters& wave : plan.waves) foes.insert(foes.end(), wave.begin(), wave.end());
  return gvg::mostDamage(*plan.master, plan.mission, plan.party, foes);
}

TEST(MostDamage, IsNeverExceeded) {
  for (std::uint32_t seed = 1; seed <= 300; ++seed) {
    const Plan plan = randomPlan(seed);
    EXPECT_LE(dealtIn(plan), limitOf(plan)) << seed;
  }
}

TEST(MostDamage, IsNotFarFromWhatIsDealt) {
  const Campaign campaign;
  for (const int level : {1, 20, 40}) {
    int dealt = 0;
    for (std::uint32_t seed = 1; seed <= 20; ++seed)
      dealt = std::max(dealt, dealtIn(campaign.plan(10016, 1, campaign.startingParty(level), seed)));
    const int limit = limitOf(campaign.plan(10016, 1, campaign.startingParty(level), 1));
    // Fails as well when nothing was dealt, as no limit is both at least 0 and below 0.
    EXPECT_THAT(limit, testing::AllOf(testing::Ge(dealt), testing::Lt(4 * dealt))) << level;
  }
}

}  // namespace
}  // namespace simulator
