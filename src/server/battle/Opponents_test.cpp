/*
 * Checks that teamsOf() makes an even fight when one strong player meets one, two and then three
 * weaker ones. The players join two guilds of townspeople, and after each weak one joins the
 * battle is built with both guilds in either colour, so that neither side is favoured by its
 * place. Battle power is then summed by team and row, and the rows may differ by a twentieth.
 */
#include "server/battle/Opponents.h"

#include "rules/Growth.h"
#include "server/battle/Battles_test.h"

namespace {

using server::Call;
using server::Guild;

struct Opponents : BattleTest {
  Id playerWith(std::uint32_t exp) {
    // The number of devices goes into the name, to tell the players apart.
    newcomer("ナギ" + std::to_string(devices.size()));
    change([&](Call& call) { rules::addExp(call.tables, call.player.u_avatar[0], exp); });
    return player_id;
  }
};

TEST_F(Opponents, SeveralPlayersAndAStrongerOneAreEven) {
  const Id strong = playerWith(200'000);
  const std::vector<Id> weak{playerWith(20'000), playerWith(20'000), playerWith(20'000)};
  game->change(0, [&](Call& call) {
    const std::vector<Id> town = server::townGuildIds(call, Guild::firstClass);
    Guild &one = *findGuild(call, town[4]), &other = *findGuild(call, town[5]);
    moveMember(call, strong, &one);
    for (const Id id : weak) {
      moveMember(call, id, &other);
      for (const auto& [red, blue] : {std::pair(&one, &other), {&other, &one}}) {
        const auto battle = contextOf(call, teamsOf(call, *red, *blue));
        int power[2][2]{};  // by team and row
        for (const auto& fighter : battle->fighters())
          power[fighter.team()][fighter.param.position] += fighter.param.btl_pow;
        for (const int row : {0, 1})
          EXPECT_NEAR(power[0][row], power[1][row], power[1][row] / 20) << other.members.size();
      }
    }
  });
}

}  // namespace
