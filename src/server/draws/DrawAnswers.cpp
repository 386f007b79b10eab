/*
 * Lists the draws that are open to a player and carries out the one they buy. offerOf() fits a
 * draw's period to the player, and both answers put its result to isOffered(), so what can be
 * bought follows the same periods as what is listed. A purchase is checked against the player's
 * counter, then paid and counted, and only then are the companions drawn and given.
 */
#include "engine/base/Format.h"
#include "protocol/Account.h"
#include "protocol/Zinda.h"
#include "server/Paying.h"
#include "server/Rewards.h"
#include "server/Texts.h"
#include "server/account/PlayRecord.h"
#include "server/draws/Draws.h"
#include "tables/rows/M_Unit.h"

namespace server {
namespace {

constexpr std::uint8_t singleDraw = 1, multiDraw = 2;  // buy_type

// Kept for each player, with one counter for each pair of draw and buy type, so single and multi
// draws go through their steps apart.
struct DrawsMade {
  static constexpr const char* kind = "draws";
  std::vector<bsNetResCommonUZinda> u_zinda;
  RECORD(DrawsMade, u_zinda)
};

// The draw as this player's list has it, with the period that is theirs.
bsNetResCommonZinda offerOf(const Call& call, const Draw& draw) {
  bsNetResCommonZinda offer = draw;
  offer.webview_url = formatText("webview/zinda/detail/{0}.html", draw.zinda_id);
  offer.weight_url = formatText("webview/zinda/rates/{0}.html", draw.zinda_id);
  offer.banner_id = bannerOf(call.tables, draw);
  // Without an end of its own a draw gets one far off, since isOffered() always compares with it.
  if (offer.ed_date == DateTime()) offer.ed_date = DateTime::of(2099, 12, 31);
  if (!draw.week && !draw.first_days) return offer;

  // An arrival that lies ahead of the clock counts as now, or the draw would stay shut until the
  // clock got there.
  const DateTime begin = draw.week ? call.content<Draws>().beginOf(draw, call.now)
                                   : std::min(call.own<PlayRecord>().arrival, call.now);
  offer.new_effective_dates = draw.week ? 7 : draw.first_days;
  // For a period from 12:00:00 this gives 11:59:59, so isOffered(), which wants the start to be
  // earlier than now, already says yes at 12:00:00.
  offer.op_date = begin - TimeSpan::seconds(1);  // neither end belongs to a period
  offer.ed_date = offer.new_effective_ed_date = begin + TimeSpan::days(offer.new_effective_dates);
  return offer;
}

bool isOffered(const Call& call, const bsNetResCommonZinda& offer) {
  if (offer.zinda_id == Draw::tutorial &&
      call.player.tutorial_init >= PlayerTutorialRequestBody::FirstTutorialLastStep)
    return false;
  if (offer.new_effective_dates && offer.new_effective_ed_date < call.now) return false;
  return offer.op_date < call.now && call.now < offer.ed_date;
}

// A pair not seen before starts at step 1. The reference holds only until another counter is
// added.
bsNetResCommonUZinda& drawCounter(DrawsMade& made, const ZindaResultRequestBody& sent) {
  for (auto& counter : made.u_zinda)
    if (counter.zinda_id == sent.zinda_id && counter.buy_type == sent.buy_type) return counter;
  made.u_zinda.push_back({.zinda_id = sent.zinda_id, .buy_type = sent.buy_type, .step = 1});
  return made.u_zinda.back();
}

// The reply has no list for cards, so what a copy at the awakening limit brings goes into the gift box.
void giveDrawn(Call& call, std::uint16_t unit_id, std::vector<Table::M_UnitReward::Param>& posted) {
  const auto* unit = find(call.player.u_unit, unit_id);
  // A companion that is new or can still awaken is given as such. At the limit the first matching
  // reward is posted instead, and its row goes into `posted` for the reply; without such a row
  // nothing is posted.
  if (!unit || unit->awake_cnt < known(call.tables.Unit, unit_id).awake_max) {
    give(call, {.type = Table::eID_ResourceCategory::eUnit, .value = unit_id, .num = 1});
    return;
  }
  call.brought.awake_list.push_back({unit_id, unit->awake_cnt, true});
  for (const auto& gift : call.tables.UnitReward)
    if (gift.unit_id == unit_id && gift.category == Table::eM_UnitRewardRewardCategory::eAwakeReward)
      return post(call, rewardOf(posted.emplace_back(gift)), gift.box_message);
}

}  // namespace

ANSWER(ZindaList) {
  auto& offers = body.m_zinda.emplace();
  auto& prices = body.m_zinda_price_step.emplace();
  auto& bonusSteps = body.m_zinda_bonus_step.emplace();
  auto& bonuses = body.m_zinda_bonus.emplace();
  // Ids only tie the lists of one reply together, and count from 1 in each.
  const auto nextId = [](const auto& list) { return static_cast<std::uint16_t>(list.size() + 1); };
  for (const Draw& draw : call.content<Draws>().draws) {
    const auto offer = offerOf(call, draw);
    if (!isOffered(call, offer)) continue;
    offers.push_back(offer);
    // The step is a copy, as the ids written into it belong to this reply and not to the content.
    for (std::uint8_t number = 0; DrawStep step : draw.steps) {
      step.zinda_price_step_id = nextId(prices);
      step.zinda_id = draw.zinda_id;
      step.step = ++number;
      prices.push_back(step);
      if (step.bonus.empty()) continue;
      bonusSteps.push_back({nextId(bonusSteps), draw.zinda_id, number});
      for (const auto& reward : step.bonus)
        bonuses.push_back({reward, nextId(bonuses), bonusSteps.back().zinda_bonus_step_id, multiDraw});
    }
  }
  call.everything = true;
}

ANSWER(ZindaResult) {
  DrawsMade& made = call.own<DrawsMade>();
  const Draw* draw = call.content<Draws>().find(sent.zinda_id);
  const bool isMulti = sent.buy_type == multiDraw;
  require(draw && (isMulti ? draw->multi_flag : sent.buy_type == singleDraw && draw->single_flag));
  require(isOffered(call, offerOf(call, *draw)), eStatusCodeTable::SC_ClosedZinda);
  auto& counter = drawCounter(made, sent);
  const std::uint32_t limit = isMulti ? draw->max_buy_cnt_multi : draw->max_buy_cnt;
  // The client has to name the very next purchase: after two it must send 3, and the same request
  // sent again is refused, because 4 is due by then. A limit of 0 means none.
  require(
      sent.buy_cnt == counter.buy_cnt + 1 && sent.step == counter.step && (!limit || counter.buy_cnt < limit),
      eStatusCodeTable::SC_ResetZinda);
  const DrawStep& step = draw->stepAt(counter.step);
  using Kind = Table::eID_ResourceCategory;
  pay(call, {static_cast<std::uint8_t>(draw->costsDiamonds() ? Kind::eDia : Kind::eItem),
             isMulti ? step.price_multi : step.price, draw->item_id});
  ++counter.buy_cnt;
  // The last step repeats: with three steps the purchases go 1, 2, 3, 3 and so on.
  if (counter.step < draw->steps.size()) ++counter.step;

  const auto unit_ids = drawCompanions(call.tables, *draw, step, isMulti, call.world.chance);
  body.m_zinda_direction = directionOf(call.tables, unit_ids, call.world.chance);
  body.unit_list.emplace();
  body.m_unit_reward.emplace();
  // Given one by one, so a second copy in the same draw is judged by what the first one left.
  for (const std::uint16_t unit_id : unit_ids) {
    body.unit_list->push_back({unit_id});
    // The tutorial's draw is played again after a restart.
    if (draw->zinda_id != Draw::tutorial || !find(call.player.u_unit, unit_id))
      giveDrawn(call, unit_id, *body.m_unit_reward);
  }
  // Only multi draws bring the bonus, as the list says with its buy type.
  if (isMulti)
    for (const auto& reward : step.bonus)
      post(call, reward, say(call.tables, Text::GIFTBOX_ZINDU_BONUS, draw->name));
}

}  // namespace server
