/*
 * Checks which links become a web address, which come back empty, and what counts as the same
 * host.
 */
#include "net/Address.h"

#include <gtest/gtest.h>

TEST(Address, LinksLeadWhereABrowserWouldGo) {
  const std::pair<std::string, std::string> cases[] = {
      {"b.html", "http://game:81/web/help/b.html"},
      {"../b.html#end", "http://game:81/web/b.html#end"},
      {"../../../../b.html", "http://game:81/b.html"},
      {"/b?to=http://x", "http://game:81/b?to=http://x"},
      {"", "http://game:81/web/help/a.html?n=1"},
      {"#end", "http://game:81/web/help/a.html?n=1#end"},
      {"//other/b", "http://other/b"},
      {"https://other/b", "https://other/b"},
      {"file:///etc/passwd", ""},
      {"mailto:somebody@other", ""},
      {"app://game?view=home", ""},
  };
  // The page has both a query and a fragment: an empty link keeps "?n=1" but loses "#top".
  for (const auto& [link, whole] : cases)
    EXPECT_EQ(resolveAddress("http://game:81/web/help/a.html?n=1#top", link), whole) << link;
}

TEST(Address, AHostIsItsSchemeNameAndPort) {
  EXPECT_TRUE(isSameHost("http://game/a", "http://GAME:80/b"));
  for (const char* other :
       {"https://game/", "http://game:81/", "http://game.other/", "http://game@other/", "game"})
    EXPECT_FALSE(isSameHost("http://game/", other)) << other;
}
