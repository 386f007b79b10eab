#include <gmock/gmock.h>

#include "tests/Playing.h"

TEST(GuildLists, Show) {
  Playing game(Veteran, View::UIGuildMemberView);
  game.look("guild/members");
  game.open(View::UIGuildSearchView);
  game.look("guild/search");
  game.tap("btn00_m");
  game.look("guild/found");
}
