// Follows good players who play on auto for an hour a day, and tells when they have done what.
//   economy [PLAYERS [DAYS]]
// They take what is new before they repeat anything, but for every third mission, which is the festival's,
// and spend all they can. In the arena every other match is booked as won. A guild battle only takes its
// time.
#include <cmath>
#include <cstdio>
#include <future>
#include <iostream>
#include <set>

#include "engine/base/Format.h"
#include "protocol/Achievement.h"
#include "protocol/Inventory.h"
#include "protocol/Request.h"
#include "protocol/Shop.h"
#include "protocol/Zinda.h"
#include "server/battle/BattleRecords.h"
#include "server/draws/Draws.h"
#include "server/errands/ErrandAnswers.h"
#include "server/guild/Townspeople.h"
#include "server/items/GiftBoxAnswers.h"
#include "server/shop/ShopOffers.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_Item.h"
#include "tables/rows/M_MissionClearReward.h"
#include "tables/rows/M_PVP.h"
#include "tables/rows/M_Unit.h"
#include "tools/simulator/GoodPlayer.h"
#include "tools/simulator/Traveller.h"

namespace {

using server::Call;
using Goods = Table::eID_ResourceCategory;
using Kind = Table::eM_ItemCategory;
using Party = bsNetResCommonUParty;

// On auto a mission takes 170 seconds with its results, a match twice as long, and a guild battle 7 minutes.
constexpr int battlesADay = 16, matchesADay = 3;
// By the figures above, 13 missions, 3 matches and the guild battle take 2210 + 1020 + 420 = 3650
// seconds. Sixteen even steps of 225 make 3600, the hour a day, and the 23 hours that live() waits
// afterwards complete the day.
const TimeSpan battle = TimeSpan::seconds(225);

// One player from the first day to the last. What is decided here is read from player_, a copy
// that look() renews, while the real state changes through traveller_. So after anything that asks
// or changes the server, player_ is stale until the next look(). What is altered in the copy
// counts for nothing until it is written back, as chooseParty() does with the party and spend()
// with the whole player.
class Life {
 public:
  std::map<std::string, std::vector<double>> figures;  // by what they tell; several are by week

  // Seeds 1 to 4 begin on the 12th, 19th, 26th and 5th of January, and then it starts over. All
  // four are Mondays at 19 o'clock, so the weeks of the figures are weeks of the calendar, but the
  // month ends at another point of each life.
  Life(const simulator::Campaign& campaign, std::uint32_t seed)
      : campaign_(campaign), traveller_(campaign, seed, DateTime::of(2026, 1, 5 + 7 * (seed % 4), 19)) {
    traveller_.change(
        [](Call& call) { call.player.u_status.equip_max = call.player.u_status.inchip_max = 9'999; });
  }

  // left_ counts the battles of the day down from 16, this one included. From 16 to 4 they are
  // missions, from 3 to 1 matches. Spending comes before the battles at 12 and 6 and once more
  // when the hour is over. The errands come after that, as they take companions away who could
  // have fought.
  void live(int days) {
    for (day_ = 1; day_ <= days; ++day_, traveller_.wait(TimeSpan::hours(23))) {
      // A mission that was lost twice is left alone until the next day.
      losses_.clear();
      for (left_ = battlesADay; left_; --left_, traveller_.wait(battle)) {
        if (left_ % 6 == 0) spend();
        if (left_ > matchesADay)
          playMission();
        else
          fightInArena();
      }
      spend(), runErrands(), takeNotes();
    }
  }

 private:
  // Days 1 to 7 give one entry, day 8 gives the second, as (8 + 6) / 7 = 2. Weeks in which nothing
  // was told are filled up with 0 as soon as a later one is. Callers add to the entry for a sum,
  // or assign to it for the week's last state.
  double& thisWeek(const std::string& what) {
    std::vector<double>& weeks = figures[what];
    weeks.resize((day_ + 6) / 7);
    return weeks.back();
  }
  // Takes what came by gift, too.
  void look() {
    // The loop walks over a copy of the gift box, so that receive() may change the box itself
    // meanwhile. The player is copied last and has the gifts already.
    traveller_.change([&](Call& call) {
      for (const auto& gift : std::vector(call.own<server::GiftBox>().u_box)) receive(call, gift.box_no);
      player_ = call.player;
    });
  }
  bool knows(std::uint32_t unit_id) { return server::find(player_.u_unit, unit_id); }
  std::uint32_t held(std::uint32_t item_id) {
    const auto* item = server::find(player_.u_item, item_id);
    return item ? item->num : 0;
  }

  // A mission that can be played. The least comes first.
  struct Task {
    // The order of these is the order of preference, as it is compared first.
    enum Reason { Festival, New, NewAndHard, Due, Old } reason;
    std::uint32_t wins, level, mission_id;
    std::uint8_t difficulty;
    // Compares the members in the order of their declaration: reason, wins, level, mission,
    // difficulty. Moving one of them changes what is played. Of two that are Due, the one with 2
    // wins comes before that with 3, whatever their levels. New ones all have 0 wins, so there the
    // level decides.
    auto operator<=>(const Task&) const = default;

    bool isNew() const { return reason == New || reason == NewAndHard; }
  };

  // The first that a party may join. Of what was won before, the festival and the islands are due by turns,
  // and each begins with what was won least.
  void playMission() {
    look();
    // Every mission that is open gives up to two tasks, one for each difficulty, and the set sorts
    // them.
    const rules::MissionMap open = traveller_.map();
    std::set<Task> tasks;
    for (const auto& mission : tables_.Mission) {
      const auto& stage = *tables_.MissionStage.Item(mission.mission_stage_id);
      const auto& area = *tables_.MissionArea.Item(stage.mission_area_id);
      if (area.type == Table::eM_MissionAreaMissionType::eTutorial || !open.isOpen(area) ||
          !open.isOpen(stage) || !open.isOpen(mission))
        continue;
      const bool isEvent = area.type == Table::eM_MissionAreaMissionType::eEvent;
      for (const std::uint8_t difficulty : {1, 2}) {
        if (!open.isOpen(mission, difficulty) || losses_[{mission.mission_id, difficulty}] >= 2) continue;
        const bool isHard = difficulty == 2;
        // Taken as new at first. As NewAndHard is behind New, nothing is tried on hard while
        // something new on normal can still be played.
        Task task{isHard ? Task::NewAndHard : Task::New, 0,
                  isHard ? mission.play_index_hard : mission.play_index, mission.mission_id, difficulty};
        if (open.isClear(mission, difficulty)) {
          task.wins = open.played(mission.mission_id, difficulty)->clear_cnt;
          // Only what is clear already gets here, so a new mission of the festival stays New. At
          // 15, 12, 9 and 6 battles left, the festival's come before even the new ones. Otherwise
          // an even number makes the festival's Due and the islands' Old, as with 14, and an odd
          // one the reverse, as with 13.
          task.reason = isEvent && left_ % 3 == 0     ? Task::Festival
                        : isEvent == (left_ % 2 == 0) ? Task::Due
                                                      : Task::Old;
        }
        tasks.insert(task);
      }
    }
    // Goes on to the next task only if no party can be found. A task for which the stamina is too
    // low ends the search as well, and this battle's time passes without a mission.
    for (const Task& task : tasks)
      if (chooseParty(task.mission_id)) return play(task);
  }

  // The strongest fighters and one who supports them, unless the mission wants others. Dear ones take too
  // much stamina.
  bool chooseParty(int mission_id) {
    // Sorts a copy, and the player's own list keeps its order.
    auto units = player_.u_unit;
    std::ranges::sort(units, std::greater(), [](const auto& unit) {
      return unit.hp / 10 + unit.pow + unit.tou + unit.spd + unit.tec + unit.sen + unit.men;
    });
    std::vector<int> fighters, supporters;
    // Those who are away on errands are left out along with the dear ones, and both lists stay
    // sorted by strength.
    for (const auto& unit : units)
      if (const auto& row = *tables_.Unit.Item(unit.unit_id); row.cost <= 6 && !isAway(player_, row.unit_id))
        (row.btl_type == Table::eM_UnitBattleType::eBT_SupportChara ? supporters : fighters)
            .push_back(row.unit_id);
    fighters.resize(std::min<std::size_t>(fighters.size(), 12));
    // The best supporter goes first, if there is one, then up to 12 fighters, then the second
    // supporter. Adding the negated empty() to begin() takes one element or none.
    std::vector<int> ids(supporters.begin(), supporters.begin() + !supporters.empty());
    ids.insert(ids.end(), fighters.begin(), fighters.end());
    if (supporters.size() > 1) ids.push_back(supporters[1]);
    const auto party = campaign_.companionsFor(mission_id, ids, player_.u_avatar.front().btl_power);
    // With an empty party nothing is replaced here, and the result tells playMission() to try
    // another task.
    for (std::size_t i = 0; i < party.size(); ++i) player_.u_party.front().*Party::unit_id[i] = party[i];
    traveller_.change([&](Call& call) { call.player.u_party = player_.u_party; });
    return !party.empty();
  }

  // Needs the party that chooseParty() has just put into player_, as the cost is summed up from
  // its slots.
  void play(const Task& task) {
    const auto& mission = *tables_.Mission.Item(task.mission_id);
    std::uint32_t cost = mission.add_stamina;
    for (const auto slot : Party::unit_id) cost += tables_.Unit.Item(player_.u_party.front().*slot)->cost;
    // Both kinds of stamina pay. What there is gets shared among the battles left, this one too:
    // 200 stamina, 10 battles and a cost of 10 give 200 / 100 = 2 times the stake. It stays
    // between 1 and 3, and something new is always played for 1. left_ is at least 4 here, so the
    // division has no zero from it.
    const std::uint32_t stamina = player_.u_status.stamina + player_.u_status.stamina_over;
    cost = rules::staminaCost(cost, 1, traveller_.map().campaign(mission.mission_stage_id));
    if (stamina < cost) {
      ++thisWeek("battles without stamina");
      return;
    }
    // What was won before pays more for more stamina, if that lasts for the hour then.
    const auto times = task.isNew() ? 1 : std::clamp(stamina / (left_ * cost), 1u, 3u);
    const bool isWon =
        traveller_.play({mission.mission_id, task.difficulty, std::uint8_t(times)}, traveller_.party())
            .has_value();
    losses_[{mission.mission_id, task.difficulty}] += !isWon;
    // Repeated missions end here, so that the tries until a first win are about new ones only.
    if (!task.isNew()) return;
    ++tries_, wins_ += isWon;
    // player_ is still as it was before the battle. That is why knows() can tell whether the
    // companion had been drawn earlier than the mission brought her; a look() in between would
    // spoil this. Whoever belongs to everybody from the start isn't counted.
    for (const auto& row : tables_.MissionClearReward)
      if (isWon && row.mission_id == mission.mission_id && row.difficulty == task.difficulty &&
          row.type == Goods::eUnit && row.clear_cnt == 1 &&
          !std::ranges::count(first_, row.value, &bsNetResCommonUnit::unit_id))
        ++thisWeek("companions met"), thisWeek("known before they were met") += knows(row.value);
  }

  void fightInArena() {
    using Match = server::ArenaRecord;
    // The first match is won, the second lost, and so on across the days. No battle is calculated;
    // a finished record is made up and settled.
    const bool isWon = ++matches_ % 2;
    traveller_.change([&](Call& call) {
      Match match{.pvp_id = (*tables_.PVP.begin()).pvp_id, .end_date = call.now};
      match.sides = {{{server::townspeopleIds(call).front(), isWon ? Match::Lost : Match::Won},
                      {call.player.player_id, isWon ? Match::Won : Match::Lost}}};
      settleBattle(call, match);
    });
  }

  // Collects first and spends afterwards, with a new look wherever the next step has to see what
  // the last one brought.
  void spend() {
    look();
    // Errands sent out in the evening are over by the next day, but are fetched here only after
    // its first four battles.
    for (const auto& errand : player_.u_request)
      if (errand.ed_datetime <= traveller_.time()) traveller_.ask<RequestResultExchange>({errand.request_id});
    collectGoals(), draw(), shop();
    look();
    // Uses up each item of this category one by one, and stops with the first that is refused.
    for (const auto& item : player_.u_item)
      if (tables_.Item.Item(item.item_id)->category == Kind::eCat05)
        for (std::uint32_t i = 0; i < item.num && traveller_.ask<ItemUseExchange>({item.item_id}); ++i) {
        }
    look();
    // Taken before and after prepared(), so that the difference is what the forging used up. With
    // 50 materials before and 20 after, 30 were forged.
    const auto count = [&](const server::Player& player) {
      double materials = 0, plans = 0;
      for (const auto& item : player.u_item)
        if (tables_.Item.Item(item.item_id)->category == Kind::eCat01) materials += item.num;
      for (const auto& code : player.u_code) plans += code.num;
      return std::pair(materials, plans);
    };
    const auto [materials, plans] = count(player_);
    // Changes the copy alone. Nothing may change the server's player between the look() above and
    // the line that writes the copy back, or that change would be lost.
    player_ = simulator::prepared(tables_, player_);
    const auto [rest, unused] = count(player_);
    thisWeek("pieces forged") += plans - unused, thisWeek("materials forged") += materials - rest;
    // Assigned and not added, so the week shows what was left the last time.
    thisWeek("materials left") = rest;
    traveller_.change([&](Call& call) { call.player = player_; });
  }

  // Until the next day, each to whom it suits best.
  void runErrands() {
    // The longest come first and have the first choice of companions. Only those of less than 23
    // hours are taken, to be over when the next day begins.
    std::multimap<std::uint32_t, const Table::M_RequestRow*, std::greater<>> errands;
    for (const auto& row : tables_.Request)
      if (TimeSpan::seconds(row.need_second) < TimeSpan::hours(23)) errands.emplace(row.need_second, &row);
    for (const auto& [seconds, errand] : errands) {
      // Needed for each errand, as the one who was just sent has to count as away.
      look();
      // Sorted by how well each suits the errand, with the best at the end. Of several with the
      // same weight, the last one in the list is kept.
      std::map<std::uint64_t, std::uint16_t> free;
      for (const auto& unit : player_.u_unit)
        if (!isAway(player_, unit.unit_id))
          free[server::greatSuccessWeight(tables_, *errand, unit)] = unit.unit_id;
      if (!free.empty()) traveller_.ask<RequestStartExchange>({errand->request_id, free.rbegin()->second});
    }
  }

  void collectGoals() {
    using Sent = AchievementGetRequestBody;
    bool any = true;
    const auto take = [&](const auto& goals, std::uint8_t type, auto id) {
      for (const auto& goal : *goals)
        if (goal.comp_flag && !goal.get_flag && traveller_.ask<AchievementGetExchange>({type, goal.*id}))
          any = true,
          thisWeek("goals of the arena") += goal.description.find("アリーナ") != std::string::npos;
    };
    // Asks for the lists again until a whole round brings nothing, since one goal that is taken
    // may complete another. exchange() resets the flag before the round begins.
    while (std::exchange(any, false)) {
      const auto list = *traveller_.ask<AchievementListExchange>({});
      take(list.m_achievement_main, Sent::TypeMain, &bsNetResCommonAchievementMain::achievement_main_id);
      take(list.m_achievement_limit, Sent::TypeLimit, &bsNetResCommonAchievementLimit::achievement_limit_id);
      take(list.m_achievement_limit_grp, Sent::TypeLimitGrp,
           &bsNetResCommonAchievementLimitGrp::achievement_limit_grp_id);
      take(list.m_achievement_daily, Sent::TypeDaily, &bsNetResCommonAchievementDaily::achievement_daily_id);
      take(list.m_achievement_daily_grp, Sent::TypeDailyGrp,
           &bsNetResCommonAchievementDailyGrp::achievement_daily_grp_id);
    }
  }

  // Tickets at once, and diamonds for whatever has most for its price; for that they save.
  void draw() {
    // The pointer is fetched within a call but used after it, so the draws have to outlive the
    // call.
    const server::Draws* draws = nullptr;
    traveller_.change([&](Call& call) { draws = &call.content<server::Draws>(); });
    // Each round makes the best draw and then weighs everything anew, as the chances for somebody
    // new, the price and the purse may have changed.
    for (bool isPaid = true; isPaid;) {
      look();
      std::map<double, std::pair<ZindaResultRequestBody, bool>> choices;
      const auto list = *traveller_.ask<ZindaListExchange>({});
      for (const auto& offer : *list.m_zinda)
        for (const int places : {1, server::Draw::multi}) {
          const server::Draw& draw = *draws->find(offer.zinda_id);
          const bool isMulti = places > 1, isDear = draw.costsDiamonds();
          // A first draw has count and step 1. If this kind was drawn before, the loop below puts
          // in the next count and the step that was reached.
          ZindaResultRequestBody sent{offer.zinda_id, std::uint8_t(isMulti ? 2 : 1), 1, 1};
          for (const auto& made : *list.u_zinda)
            if (made.zinda_id == sent.zinda_id && made.buy_type == sent.buy_type)
              sent.buy_cnt = made.buy_cnt + 1, sent.step = made.step;
          // A limit of 0 means none.
          const std::uint32_t limit = isMulti ? offer.max_buy_cnt_multi : offer.max_buy_cnt;
          if (!(isMulti ? offer.multi_flag : offer.single_flag) || (limit && sent.buy_cnt > limit)) continue;
          const server::DrawStep& step = draw.stepAt(sent.step);
          const std::uint32_t price = isMulti ? step.price_multi : step.price;
          const bool canPay = price <= (isDear ? player_.u_status.free_dia : held(draw.item_id));
          // To this come the chances of all whom the player lacks. If they are 0.3 together, hope
          // is 0.5, and 10 places for 250 diamonds are worth 0.5 * 10 / 250 = 0.02.
          double hope = 0.2;  // a copy is worth something, too
          for (const auto& one : chancesOf(tables_, draw)) hope += knows(one.unit_id) ? 0 : one.chance;
          // Tickets get in only if there are enough of them, at a flat 100. Diamonds get in even
          // if they don't suffice: if such a draw is the best, canPay is false and the loop ends,
          // which is how they save for it instead of buying something worse.
          if (isDear || canPay) choices[isDear ? hope * places / std::max(price, 1u) : 100] = {sent, canPay};
        }
      if (choices.empty()) return;
      const auto& [best, canPay] = choices.rbegin()->second;
      isPaid = canPay && traveller_.ask<ZindaResultExchange>(best);
    }
  }

  // All of which there is only so much, and plans that they lack.
  void shop() {
    traveller_.ask<ShopListExchange>({});  // begins the day's and the week's offers
    std::vector<server::ShopOffer> offers;
    traveller_.change([&](Call& call) { offers = call.content<server::ShopOffers>().shop_coin; });
    for (const auto& offer : offers) {
      // Only the first of an offer's goods tells whether it is a plan.
      const auto& goods = offer.goods.front();
      const bool isNew = goods.type == Goods::eCode && !server::find(player_.u_code, goods.value);
      // An offer without a limit has 0 here and is passed over, unless it is a plan they lack,
      // which is bought once. With a limit of 5 they buy up to five times, until the shop refuses.
      for (std::uint32_t i = 0; i < std::max<std::uint32_t>(offer.max_buy_cnt, isNew); ++i)
        if (!traveller_.ask<ShopCoinExchange>({offer.id, 1})) break;
    }
  }

  void takeNotes() {
    look();
    const rules::MissionMap now = traveller_.map();
    // Keeps the first day on which it holds, and later days change nothing.
    const auto note = [&](const std::string& what, bool isDone) {
      if (isDone && !figures.contains(what)) figures[what] = {double(day_)};
    };
    if (day_ == 1) figures["companions after day 1"] = {double(player_.u_unit.size())};
    std::size_t companions = 0;
    for (const auto& row : tables_.Unit) companions += !row.library_exclusion_flag;
    note("day with all companions", player_.u_unit.size() == companions);
    bool isHardOver = true;
    for (int number = 0; const auto& island : campaign_.islands()) {
      const auto isClear = [&](int difficulty) {
        return std::ranges::all_of(
            island, [&](int id) { return now.isClear(*tables_.Mission.Item(id), difficulty); });
      };
      note("day with island " + std::to_string(++number), isClear(1));
      isHardOver &= isClear(2);
    }
    note("day with all islands on hard", isHardOver);
    thisWeek("level") = player_.u_avatar.front().lv;
    thisWeek("plans found") = player_.u_code.size();
    // Replaced every day by the ratio so far: 12 tries with 10 wins give 1.2. The maximum keeps it
    // from dividing by zero before the first win.
    figures["tries until a first win"] = {1. * tries_ / std::max(1, wins_)};
  }

  // The campaign must outlive the life, and main() makes it first. The order of these members
  // matters, too: tables_ is taken from campaign_, and first_ from traveller_ before the player
  // has done anything.
  const simulator::Campaign& campaign_;
  const gdTable& tables_ = campaign_.tables();
  simulator::Traveller traveller_;
  const std::vector<bsNetResCommonUnit> first_ = traveller_.now().u_unit;  // whom everybody has
  server::Player player_;                                                  // at the last look
  std::map<std::pair<std::uint32_t, std::uint32_t>, int> losses_;          // today, by mission and difficulty
  int day_ = 0, left_ = 0, matches_ = 0, tries_ = 0, wins_ = 0;
};

}  // namespace

int main(int count, char** words) try {
  // What isn't a number becomes 0, which the check below turns away with the usage.
  const auto word = [&](int place, int usual) {
    return count > place ? parseNumber<int>(words[place]).value_or(0) : usual;
  };
  const int players = word(1, 4), days = word(2, 30);
  if (count > 3 || players < 1 || days < 1) {
    std::cerr << "economy [PLAYERS [DAYS]]\n";
    return 2;
  }
  const simulator::Campaign campaign;
  // All lives exist before the first thread begins, as each thread holds a reference into this
  // vector.
  std::vector<std::unique_ptr<Life>> lives;
  for (int seed = 1; seed <= players; ++seed) lives.push_back(std::make_unique<Life>(campaign, seed));
  std::vector<std::future<void>> ends;
  for (auto& life : lives) ends.push_back(std::async(std::launch::async, [&] { life->live(days); }));
  // Waits for the thread, and throws here what was thrown in it.
  for (auto& end : ends) end.get();
  std::map<std::string, std::string> lines;
  for (std::size_t i = 0; i < lives.size(); ++i)
    for (const auto& [what, values] : lives[i]->figures) {
      std::string& line = lines[what];
      // Fills up to the column of this player, 24 characters for each one before. A longer line
      // isn't cut; it moves the rest to the right.
      line.resize(std::max(line.size(), 24 * i), ' ');
      for (const double value : values) line += printNumber(std::round(10 * value) / 10) + " ";
    }
  std::printf("%-30s", "each week of player");
  for (int i = 1; i <= players; ++i) std::printf(" %-23d", i);
  std::puts("");
  for (const auto& [what, line] : lines) std::printf("%-30s %s\n", what.c_str(), line.c_str());
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
