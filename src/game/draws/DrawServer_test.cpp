// The draws of the shipped content, as another device finds them.
#include <gmock/gmock.h>

#include <cmath>
#include <regex>

#include "engine/base/Format.h"
#include "protocol/Home.h"
#include "protocol/Session.h"
#include "protocol/Zinda.h"
#include "protocol/common/GiftRecords.h"
#include "server/Rewards.h"
#include "server/Site.h"
#include "server/draws/Draws.h"
#include "server/items/GiftBoxAnswers.h"
#include "tables/rows/M_Unit.h"
#include "tests/tools/Peer.h"
#include "tests/tools/Playing.h"

namespace {

using namespace testing;
using server::Call;

// Asks the server directly as a second player, while the first one's game keeps the server and its
// clock running. The players and gift boxes that the tests compare are copies of the server's own
// records, taken through change().
struct DrawServer : Test {
  DrawServer() {
    id = game.server().addPlayer("other", "ソラ");
    peer.ask<netSeqAuth>();
  }
  void change(const Prepare& how) { game.server().change(id, how); }
  server::Player player() {
    server::Player now;
    change([&](Call& call) { now = call.player; });
    return now;
  }
  std::vector<bsNetResCommonGiftBox> gifts() {
    std::vector<bsNetResCommonGiftBox> all;
    change([&](Call& call) { all = call.own<server::GiftBox>().u_box; });
    return all;
  }
  ZindaResultResultProtocol::BODY draw(ZindaResultRequestBody sent, int status = 200) {
    return peer.ask<netSeqZindaResult>(sent, status).body;
  }
  std::vector<int> listed() {
    std::vector<int> ids;
    const auto reply = peer.ask<netSeqZindaList>();
    for (const auto& offer : *reply.body.m_zinda) ids.push_back(offer.zinda_id);
    return ids;
  }
  void pass(TimeSpan time) {
    game.pass(time);
    peer.ask<netSeqAuth>();
    peer.ask<netSeqBaseDate>();
  }

  // Declared before the peer, which takes the server's address from it and is destroyed before the
  // server.
  Playing game{Newcomer};
  Peer peer{game.server().address(), "other"};
  std::uint64_t id = 0;
};

// The chances that a rates page tells of the places with at least this rarity, by name or "★n".
std::map<std::string, double> toldOn(const std::string& page, int leastRarity) {
  // A table is found by the least rarity in its id. Without one the map is empty, and whatever was
  // drawn then fails in expectAsTold().
  const auto begin = page.find(formatText("id=from{0}>", leastRarity));
  if (begin == std::string::npos) return {};
  const std::string table = page.substr(begin, page.find("</table>", begin) - begin);
  static const std::regex row("<td>([^<]+)<td>.*<td class=rate>([0-9.]+)%");
  std::map<std::string, double> told;
  // Percentages become fractions: 2.5% is stored as 0.025. The pattern's dot doesn't match a line
  // break, so a name is paired with the rate on its own line.
  for (std::sregex_iterator at(table.begin(), table.end(), row), end; at != end; ++at)
    told[(*at)[1]] = std::stod((*at)[2]) / 100;
  return told;
}

void expectAsTold(const gdTable& tables, const std::map<std::uint16_t, int>& came,
                  std::map<std::string, double> told) {
  std::map<std::string, int> counts;
  double all = 0;
  for (const auto& [unit_id, count] : came) {
    const auto& unit = *tables.Unit.Item(unit_id);
    counts[unit.name1] += count;
    counts[formatText("★{0}", unit.rarity)] += count;
    all += count;
  }
  // What came without being told gets the chance 0. Its tolerance is then 0 as well, so a single
  // one fails.
  for (const auto& [name, count] : counts) told.try_emplace(name, 0);
  // Allows five standard deviations of a binomial count. Of 200,000 places at a chance of 0.05,
  // 10,000 are expected with a deviation of about 97, so some 487 more or fewer still pass.
  for (const auto& [name, chance] : told)
    EXPECT_NEAR(counts[name], all * chance, 5 * std::sqrt(all * chance * (1 - chance))) << name;
}

TEST_F(DrawServer, WhatIsToldIsTrue) {
  change([](Call& call) {
    const auto rarityOf = [&](std::uint16_t unit_id) { return int{call.tables.Unit.Item(unit_id)->rarity}; };
    // The fixed seed gives the same draws on each run, so a failure can be repeated.
    std::mt19937_64 chance(23);
    for (const server::Draw& draw : call.content<server::Draws>().draws) {
      const std::string page = server::pageOf({formatText("webview/zinda/rates/{0}.html", draw.zinda_id),
                                               {},
                                               call.world.content,
                                               call.world.address,
                                               [&](const auto& inside) { inside(call); }})
                                   ->body;
      for (const server::DrawStep& step : draw.steps) {
        SCOPED_TRACE(formatText("{0} for {1}", draw.name, step.price_multi));
        std::map<std::uint16_t, int> usual, promised;
        int wrongClips = 0;
        for (int round = 0; round < 20'000; ++round) {
          const auto units = drawCompanions(call.tables, draw, step, draw.multi_flag, chance);
          int best = 0;
          for (std::size_t place = 0; place < units.size(); ++place) {
            // The last fixed_num of the ten places are counted apart, as they have chances of
            // their own. With 1, place 9 is promised (9 + 1 >= 10) and 0 to 8 are usual; with 0,
            // none is promised.
            ++(place + step.fixed_num >= 10 ? promised : usual)[units[place]];
            best = std::max(best, rarityOf(units[place]));
          }
          const auto clips = server::directionOf(call.tables, units, chance);
          const int boldest = std::max({clips.direction1, clips.direction2, clips.direction3});
          // The fourth clip must match the best rarity, or be 0 when that is below 3. A bold
          // variant is a promise: 2 needs at least rarity 4 and 3 needs 5, while 1 may precede
          // anything.
          wrongClips += clips.direction4 != (best < 3 ? 0 : best) || (boldest > 1 && best < boldest + 2);
        }
        EXPECT_EQ(wrongClips, 0);
        expectAsTold(call.tables, usual, toldOn(page, 1));
        if (step.fixed_num) expectAsTold(call.tables, promised, toldOn(page, step.fixed_rarity));
        for (const auto& [unit_id, count] : promised) EXPECT_GE(rarityOf(unit_id), step.fixed_rarity);
      }
      // So far page and draw only had to agree with each other; this fixes the figures themselves
      // for one draw.
      if (draw.zinda_id == 3)
        EXPECT_THAT(toldOn(page, 1),
                    IsSupersetOf({Pair("★5", 0.05), Pair("ノーチェ", 0.025), Pair("ブランカ", 0.00625)}));
    }
  });
}

TEST_F(DrawServer, RefusalsCostNothing) {
  const auto open = listed();
  const std::uint16_t notThisWeek = std::ranges::count(open, 3) ? 4 : 3;
  const std::string before = toJson(player());
  // A request holds the draw, the kind of purchase, the number of this purchase and the step. 400
  // answers a purchase that isn't possible, 468 a draw that isn't open, and 469 a number or step
  // that doesn't fit the counters: {2, 1, 2, 1} claims a second purchase before a first.
  const std::pair<ZindaResultRequestBody, int> cases[] = {
      {{99, 1, 1, 1}, 400}, {{7, 1, 1, 1}, 400},           {{2, 3, 1, 1}, 400}, {{9, 1, 1, 1}, 400},
      {{1, 1, 1, 1}, 468},  {{notThisWeek, 1, 1, 1}, 468}, {{2, 1, 2, 1}, 469}, {{7, 2, 1, 2}, 469}};
  for (const auto& [sent, status] : cases) draw(sent, status);
  EXPECT_EQ(toJson(player()), before);
}

TEST_F(DrawServer, TheStepDrawSellsThree) {
  change([](Call& call) { call.player.u_status.free_dia = 200; });
  const auto giftsBefore = gifts().size();
  draw({7, 2, 1, 1});
  draw({7, 2, 2, 2});
  const auto last = draw({7, 2, 3, 3});
  ASSERT_THAT(last.awake_list, Optional(Not(IsEmpty())));
  const std::string after = toJson(player());
  const auto box = gifts();
  EXPECT_EQ(player().u_status.free_dia, 200u - 25 - 40 - 50);
  EXPECT_GE(box.size(), giftsBefore + 3);
  EXPECT_EQ(std::ranges::count(box, 7u, &bsNetResCommonGiftBox::value), 1) << "the golden ticket";

  // After the last step neither the used number 3 nor the next number 4 buys again, and the
  // refusals change nothing.
  draw({7, 2, 3, 3}, 469);
  draw({7, 2, 4, 3}, 469);
  EXPECT_EQ(toJson(player()), after);
  EXPECT_EQ(gifts().size(), box.size());
}

TEST_F(DrawServer, WeeksTakeTurnsAndNewcomersHaveSevenDays) {
  std::vector<int> weekly;
  // The week passes in the loop's step. Over the four rounds each of the draws 3 to 6 has to be
  // collected once, in whatever order.
  for (int week = 0; week < 4; ++week, pass(TimeSpan::days(7))) {
    const auto open = listed();
    EXPECT_EQ(std::ranges::count(open, 8), week == 0);
    std::ranges::copy_if(open, std::back_inserter(weekly), [](int draw) { return draw >= 3 && draw <= 6; });
  }
  EXPECT_THAT(weekly, UnorderedElementsAre(3, 4, 5, 6));
  draw({8, 1, 1, 1}, 468);
}

TEST(DrawCountdown, ClosesADrawWhosePeriodGoesOn) {
  Playing game(R"({"draws":[{"zinda_id":2,"tab_type":1,"banner":"zinda_banner_0002","single_flag":true,
    "consume_type":1,"pickup_unit_id_list":[6],"steps":[{"price":1}],
    "new_effective_dates":1,"new_effective_ed_date":"2026-01-01 13:00:00"}]})");
  game.server().addPlayer("other", "ソラ");
  Peer peer{game.server().address(), "other"};
  peer.ask<netSeqAuth>();
  peer.ask<netSeqZindaResult>({2, 1, 1, 1}, 200);
  game.pass(TimeSpan::hours(2));
  peer.ask<netSeqAuth>();
  // The request carries the correct next number, 2, so the refusal comes from the time that has
  // run out; a wrong number would give 469.
  peer.ask<netSeqZindaResult>({2, 1, 2, 1}, 468);
}

TEST_F(DrawServer, TheTutorialsDrawGivesOneCompanion) {
  // In this state draw 1 is open, while a player outside it gets 468.
  change([](Call& call) { call.player.tutorial_init = 17; });
  for (std::uint16_t count = 1; count <= 3; ++count)
    EXPECT_EQ(draw({1, 1, count, 1}).unit_list->at(0).unit_id, 6);
  auto now = player();
  // Three draws gave the same companion, yet no copy is counted and nothing is paid.
  EXPECT_EQ(server::owned(now.u_unit, 6).awake_cnt, 0);
  EXPECT_EQ(now.u_status.free_dia, 50u);
}

TEST_F(DrawServer, ACopyAtTheLimitSendsItsRewardToTheGiftBox) {
  change([](Call& call) {
    for (const auto& unit : call.tables.Unit)
      if (!unit.library_exclusion_flag && !server::find(call.player.u_unit, unit.unit_id))
        give(call, {.type = RewardKind::eUnit, .value = unit.unit_id, .num = 1});
    // Comes after the giving, so that the new companions are at their limit too and each of the
    // ten drawn is a copy beyond it.
    for (auto& unit : call.player.u_unit) unit.awake_cnt = call.tables.Unit.Item(unit.unit_id)->awake_max;
  });
  const auto before = player();
  const auto giftsBefore = gifts().size();
  const auto result = draw({2, 2, 1, 1});
  EXPECT_EQ(std::ranges::count(*result.awake_list, true, &bsNetResCommonAwakeUnit::is_limit), 10);
  EXPECT_EQ(result.box_count, giftsBefore + 10);
  EXPECT_EQ(toJson(player().u_spcard), toJson(before.u_spcard));
}

}  // namespace
