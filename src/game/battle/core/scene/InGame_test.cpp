#include <gmock/gmock.h>

#include "tests/Fighting.h"
#include "ui/view/UIViewHolder.h"

using namespace btl;

TEST(InGame, AMissionIsFoughtToItsEnd) {
  Fighting game(Veteran);
  game.start(Fighting::missionOf(3));
  game.setAuto(true);
  game.untilLeft();
  EXPECT_EQ(Fighting::result().clearWave, 3);
}
