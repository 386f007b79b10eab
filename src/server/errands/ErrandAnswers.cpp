// Errands: a companion is sent away for a time, and comes back with the pay.
#include "server/errands/ErrandAnswers.h"

#include <span>

#include "protocol/Home.h"
#include "protocol/Request.h"
#include "protocol/Session.h"
#include "rules/Errands.h"
#include "rules/Growth.h"
#include "server/Rewards.h"
#include "server/account/PlayRecord.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_RequestReward.h"
#include "tables/rows/M_RequestSuccess.h"
#include "tables/rows/M_Unit.h"

namespace server {

// The field by which find and remove below pick out a running errand.
NUMBER(bsNetResCommonRequest, request_id)

namespace {

// What a kind of condition looks at. A companion can be several things, such as an animal and a spirit.
std::vector<std::uint32_t> traitsOf(int kind, const Table::M_UnitRow& row, const bsNetResCommonUnit& unit) {
  if (kind == Table::eM_RequestSuccessSuccessType::eSuccess_CharaAttr) {
    std::vector<std::uint32_t> kinds{row.attr1, row.attr2, row.attr3};
    // A 0 marks an unused slot. Left in, it would meet any condition of the kind "at most".
    std::erase(kinds, 0);
    return kinds;
  }
  // In the order of the kinds.
  const std::uint32_t traits[] = {unit.unit_id, row.rarity,   row.qel_type, row.same_chara_identifier,
                                  row.atk_attr, row.btl_type, unit.lv,      unit.hp,
                                  unit.mop,     unit.pow,     unit.tou,     unit.spd,
                                  unit.tec,     unit.sen,     unit.men};
  // The kind is the index into the array, so its order mustn't change: kind 1 reads the rarity and
  // kind 6 the level. A kind beyond the end has no traits, and its condition is never met.
  if (kind >= std::ssize(traits)) return {};
  return {traits[kind]};
}

// A judge type other than these three is never met, so its condition adds no weight.
bool meets(std::uint32_t trait, const Table::M_RequestSuccessRow& condition) {
  using Judge = Table::eM_RequestSuccessJudgeType;
  switch (condition.request_condition_judge_type) {
    case Judge::eEqual:
      return trait == condition.value;
    case Judge::eGreaterEqual:
      return trait >= condition.value;
    case Judge::eLessEqual:
      return trait <= condition.value;
    default:
      return false;
  }
}

}  // namespace

// Starts from the errand's own weight and adds that of each condition in its group that the
// companion meets. From 10, with conditions of 20 and 30 both met, it comes to 60. A condition
// counts once, even if several attributes meet it.
std::uint64_t greatSuccessWeight(const gdTable& tables, const Table::M_RequestRow& errand,
                                 const bsNetResCommonUnit& unit) {
  const auto& row = known(tables.Unit, unit.unit_id);
  std::uint64_t weight = errand.great_success_weight;
  for (const auto& condition : tables.RequestSuccess)
    if (condition.great_success_condition_grp_id == errand.great_success_condition_grp_id &&
        std::ranges::any_of(traitsOf(condition.condition_type, row, unit),
                            [&](std::uint32_t trait) { return meets(trait, condition); }))
      weight += condition.add_weight;
  return weight;
}

ANSWER(RequestStart) {
  const auto& errand = known(call.tables.Request, sent.request_id);
  // Called only for its check that the companion is the player's, so the result isn't used.
  owned(call.player.u_unit, sent.unit_id);
  // The end and the beginning are checked apart, because an errand that is over is answered with
  // another code than one that hasn't begun.
  require(isOn({}, errand.ed_date, call.now), eStatusCodeTable::SC_ClosedRequest);
  require(isOn(errand.op_date, {}, call.now) && !find(call.player.u_request, sent.request_id) &&
              !isAway(call.player, sent.unit_id),
          eStatusCodeTable::SC_NotOpenRequest);
  // The time of return is stored, not that of departure. Cancelling, collecting and counting all
  // compare it with now.
  call.player.u_request.push_back(
      {sent.request_id, sent.unit_id, call.now + TimeSpan::seconds(errand.need_second)});
}

// Whoever is back already has brought their pay.
ANSWER(RequestCancel) {
  const auto* running = find(call.player.u_request, sent.request_id);
  // At the very moment of return the errand already counts as over, here as in RequestResult, so
  // it can never be both cancelled and collected. An errand that isn't running passes this check.
  require(!running || running->ed_datetime > call.now, eStatusCodeTable::SC_ClosedRequest);
  remove(call.player.u_request, sent.request_id);
}

ANSWER(RequestResult) {
  using Outcome = Table::eM_RequestRewardSuccessType;
  const auto* running = find(call.player.u_request, sent.request_id);
  require(running && running->ed_datetime <= call.now, eStatusCodeTable::SC_NotOverRequest);
  const auto& errand = known(call.tables.Request, sent.request_id);
  // The companion is looked up before the errand is removed, because running points into the list
  // that remove changes.
  auto& unit = owned(call.player.u_unit, running->unit_id);
  remove(call.player.u_request, sent.request_id);

  const std::uint64_t weights[] = {errand.success_weight, greatSuccessWeight(call.tables, errand, unit)};
  // pick gives back a pointer to the weight it chose, so comparing addresses tells the outcomes
  // apart even when both weights are equal.
  const bool isGreat = pick(std::span(weights), std::identity(), call.world.chance) == &weights[1];
  body.success_degree = isGreat ? Outcome::eGreatSuccess : Outcome::eSuccess;
  rules::addExp(call.tables, unit, errand.get_exp);
  count(call, &Play::mission_request_clear);
  // isGreat is the amount to add, 1 or 0.
  count(call, &Play::mission_request_great_success, isGreat);

  auto& paid = body.m_request_reward.emplace();
  for (const auto& row : call.tables.RequestReward) {
    // Only rows of the very outcome are paid, so a great success gets its own rows and not the
    // usual ones on top.
    if (row.reward_grp_id != errand.reward_grp_id || row.success_type != body.success_degree) continue;
    // Every paid row is listed in the reply, also one whose reward goes by post.
    paid.push_back({row.request_reward_id});
    // The reply can tell of items only.
    (row.type == Table::eID_ResourceCategory::eItem ? giveOrPost : post)(call, rewardOf(row),
                                                                         row.box_message);
  }
}

// shortenErrands gets the player's own list, so an end time that it changes holds for the later
// checks too.
BEFORE(BaseDate) { rules::shortenErrands(call.player.u_request, call.tables, call.now); }
BEFORE(Player) { rules::shortenErrands(call.player.u_request, call.tables, call.now); }

// Counts the errands that are over but not yet collected, by the same comparison that lets
// RequestResult pay.
ALSO(BaseInterval) {
  body.request_count = static_cast<std::uint16_t>(std::ranges::count_if(
      call.player.u_request, [&](const auto& running) { return running.ed_datetime <= call.now; }));
}

}  // namespace server
