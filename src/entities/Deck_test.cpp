/*
 * Sends decks through deckOf and fightersOf: a full team of 13 must come back with its values, and
 * six unfit decks must be refused.
 */
#include "entities/Deck.h"

#include <gmock/gmock.h>

namespace {

using namespace btl;

TEST(Deck, IsRefusedWithCountsThatTheEngineCantTake) {
  SBattleAvatar sound;
  sound.param.avatar_id = 7, sound.param.bs.hp = sound.param.bs_max.hp = 100;
  const auto read = fightersOf(deckOf(std::vector(13, sound)));
  ASSERT_TRUE(read) << read.error();
  EXPECT_EQ(read->back().param.bs.hp, 100);

  SBattleAvatar effects = sound, skills = sound;
  // Both counts are out of range, one above and one below.
  effects.param.effects.m_nSize = 161, skills.param.skillCmdSize = -1;
  for (const CDeck& deck : {deckOf({}), deckOf(std::vector(14, sound)), deckOf(std::vector{sound, effects}),
                            deckOf(std::vector{skills}), CDeck{R"({"avatars":[{"pad":"x"}]})"}, CDeck{}})
    EXPECT_FALSE(fightersOf(deck)) << deck.data.substr(0, 40);
}

}  // namespace
