/*
 * Counts players' deeds in three sets of the same columns: since the registration, for the day and
 * for the week. count first calls currentRecord, which closes a day or week that is over, and then
 * feeds all three sets through a Counter. The Counter finds its column by member or by name, and
 * the name decides whether values add up or the highest stays. currentRecord also keeps the
 * arrival date in step when the clock leaps.
 */
#include "server/account/PlayRecord.h"

#include <cmath>
#include <limits>

#include "protocol/Account.h"
#include "server/achievements/AchievementAnswers.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_SkillBlock.h"

namespace server {
namespace {

// Only 32-bit unsigned fields are accepted, which is what allows Counter to read and write through
// a uint32_t pointer. The name serves the error text alone.
const records::Field& playColumn(auto&& isIt, std::string_view name = {}) {
  for (const records::Record* part : {&Play::record(), &PlayCounts::record()})
    for (const records::Field& field : *part)
      if (field.type->kind == records::Kind::UInt32 && isIt(field)) return field;
  throw std::invalid_argument("there is no counter " + std::string(name));
}

// An id without a row is not active, so countBests puts it with the other kind.
bool isActiveBlock(const Call& call, std::uint16_t skillblock_id) {
  const auto* row = call.tables.SkillBlock.Item(skillblock_id);
  return row && row->type == Table::eM_SkillBlockBlockType::eBlockType_Active;
}

// A clock that leaps by weeks takes the arrival along, so a wrong one costs a newcomer none of the days that
// are left, and a veteran stays one.
void keepArrival(PlayRecord& record, TimeSpan passed, DateTime now) {
  // Up to 21 days either way is a normal absence and moves nothing. After a leap of 30 days, an
  // arrival 5 days before the last counted day moves by 30 as well, and so still lies 5 days back.
  if (std::abs(passed.totalDays()) <= 21) passed = {};
  if (record.arrival != DateTime()) {
    record.arrival = record.arrival + passed;
    return;
  }
  // Players from before it was kept have only their registration, if that fits the clock of then or of now.
  static const DateTime firstDay = DateTime::of(2020, 1, 1);
  const DateTime registration = record.u_play_main.in_date;
  const auto fits = [&](DateTime clock) { return firstDay < registration && registration < clock; };
  // A registration before the old clock leaps along, one that fits only the present clock stays as
  // it is, and otherwise the arrival is now.
  record.arrival = fits(now - passed) ? registration + passed : fits(now) ? registration : now;
}

}  // namespace

Counter::Counter(std::uint32_t Play::*column) {
  static const Play any;
  // Compares addresses within one sample object: the right field is the one stored where the
  // member pointer points.
  field_ = &playColumn([&](const records::Field& field) { return field.of(&any) == &(any.*column); });
}

Counter::Counter(std::string_view name)
    : field_(&playColumn([&](const records::Field& field) { return field.name() == name; }, name)) {}

std::uint32_t Counter::of(const Play& play) const {
  return *static_cast<const std::uint32_t*>(field_->of(&play));
}

void Counter::feed(Play& play, std::uint64_t amount) const {
  constexpr std::uint64_t full = std::numeric_limits<std::uint32_t>::max();
  const std::string_view name = field_->name();
  const bool keepsHighest = name == "player_rank" || name.find("max") != name.npos;
  // Two values of at most 32 bits are added in 64, so the sum cannot wrap: 4294967290 plus 10
  // stops at 4294967295.
  const std::uint64_t before = of(play), more = std::min(amount, full);
  *static_cast<std::uint32_t*>(field_->of(&play)) =
      static_cast<std::uint32_t>(keepsHighest ? std::max(before, more) : std::min(before + more, full));
}

PlayRecord& currentRecord(Call& call) {
  PlayRecord& record = call.own<PlayRecord>();
  for (const Period period : {Period::Daily, Period::Weekly}) {
    // Tests for a different turn, not a later one, so a clock set back ends the period too.
    if (turnOf(period, record.day) == turnOf(period, call.now)) continue;
    // Needs the old counts and the old record.day, so it comes before both are replaced.
    closeAchievements(call, period, record);
    (period == Period::Daily ? record.of_day : record.of_week) = {};
  }
  const DateTime today = startOf(Period::Daily, call.now);
  // Measures the leap from the old day, which the next line overwrites.
  keepArrival(record, today - record.day, call.now);
  record.day = today;
  return record;
}

void count(Call& call, Counter counter, std::uint64_t amount) {
  PlayRecord& record = currentRecord(call);
  for (Play* play : {&record.u_play_main, &record.of_day, &record.of_week}) counter.feed(*play, amount);
}

void countBests(Call& call) {
  const auto best = [&](Counter counter, const auto& things, auto value) {
    // An empty list gives 0, which changes nothing, since the columns fed here keep their highest
    // value.
    std::uint64_t highest = 0;
    for (const auto& thing : things) highest = std::max<std::uint64_t>(highest, std::invoke(value, thing));
    count(call, counter, highest);
  };
  // The most blocks of a kind that lie on one of an avatar's memories.
  const auto mostSet = [&](bool active) {
    // Counts per am_no: blocks on 1, 1 and 2 give 2. active is captured by value because the
    // returned lambda outlives this call.
    return [&call, active](const bsNetResCommonAvatar& avatar) {
      std::map<int, int> set;
      int most = 0;
      for (const auto& position : avatar.u_skillblock_position)
        if (isActiveBlock(call, position.skillblock_id) == active)
          most = std::max(most, ++set[position.am_no]);
      return most;
    };
  };
  const Player& player = call.player;
  count(call, &Play::player_rank, player.u_status.player_rank);
  best(&Play::avatar_max_lv, player.u_avatar, &bsNetResCommonAvatar::lv);
  best(&Play::avatar_max_btl_power, player.u_avatar, &bsNetResCommonAvatar::btl_power);
  best(&Play::a_block_max_set, player.u_avatar, mostSet(true));
  best(&Play::p_block_max_set, player.u_avatar, mostSet(false));
  best(&Play::unit_max_lv, player.u_unit, &bsNetResCommonUnit::lv);
  best(&Play::unit_max_friendly, player.u_unit, &bsNetResCommonUnit::friendly);
  best(&Play::equip_max_lv, player.u_equip, &bsNetResCommonEquipment::lv);
  best(&Play::inchip_max_lv, player.u_inchip, &bsNetResCommonInchip::lv);
  // Blocks that are not active enter as 0 and so cannot raise the highest level.
  best(&Play::a_block_max_lv, player.u_skill_block,
       [&](const auto& block) { return isActiveBlock(call, block.skillblock_id) ? block.lv : 0; });
}

// What everybody starts with is no deed of the first day or week.
ON_NEW_PLAYER {
  PlayRecord& record = currentRecord(call);
  record.arrival = record.u_play_main.in_date = call.now;
  record.of_day = record.of_week = {};
}

ANSWER(PlayerPlay) {
  // The total does not depend on day or week, so no period has to be closed first.
  body.u_play_main = call.own<PlayRecord>().u_play_main;
  // The clock may have been ahead at the registration.
  body.u_play_main->in_date = std::min(body.u_play_main->in_date, call.now);
}

}  // namespace server
