/*
 * Keeps the prize draws of the server and the outcome of the last draw in the player's data. A
 * list reply replaces everything; a result reply replaces the last draw, then passes units, status
 * and items on to their own records and updates the draw counters. Price() reads those counters,
 * so the next price follows from the last result.
 */
#include "data/gdZinda.h"

#include "data/Received.h"
#include "data/TakeOver.h"
#include "data/gdHome.h"
#include "protocol/Zinda.h"

gdUZinda gdUserDataZinda::Counter(std::uint16_t zinda_id, std::uint8_t buy_type) const {
  gdUZinda none;
  none.zinda_id = zinda_id;
  none.buy_type = buy_type;
  none.step = 1;
  // The key joins both numbers: draw 3 with buy type 2 is looked up as 3 * 256 + 2 = 770.
  const gdUZinda* counter = UZinda.find(gdUZinda::Key(none));
  return counter ? *counter : none;
}

const gdZindaPriceStep* gdUserDataZinda::Price(std::uint16_t zinda_id, std::uint8_t buy_type) const {
  const std::uint8_t step = Counter(zinda_id, buy_type).step;
  // The buy type matters only through the step of its counter. The pointer leads into PriceStep,
  // so don't keep it past the next list reply.
  for (const auto& price : PriceStep)
    if (price.zinda_id == zinda_id && price.step == step) return &price;
  return nullptr;
}

RECEIVED(ZindaList, UpdateZindaList) {
  const auto& body = reply.body;
  // This drops the last draw too, and an incomplete reply leaves it all empty.
  gdUserDataZinda& zinda = gdUserData::Zinda() = {};
  if (!body.m_zinda || !body.m_zinda_price_step || !body.m_zinda_bonus_step || !body.m_zinda_bonus ||
      !body.u_zinda)
    return;
  refill(zinda.Zinda, body.m_zinda, "zinda_id");
  refill(zinda.PriceStep, body.m_zinda_price_step, "zinda_price_step_id");
  refill(zinda.BonusStep, body.m_zinda_bonus_step, "zinda_bonus_step_id");
  refill(zinda.Bonus, body.m_zinda_bonus, "zinda_bonus_id");
  refill(zinda.UZinda, body.u_zinda, "u_zinda");
}

static void forgetDraw() {
  gdUserDataZinda& zinda = gdUserData::Zinda();
  zinda.Direction.reset();
  zinda.UnitList.clear();
  zinda.UnitReward.clear();
}

FORGET(ZindaResult) {
  forgetAwakened();
  forgetDraw();
}
RECEIVED(ZindaResult, UpdateZindaResult) {
  const auto& body = reply.body;
  gdUserDataZinda& zinda = gdUserData::Zinda();
  gdUserData::Home().UpdateBox(body.box_hash, body.box_count);
  // Done before the check, so a reply without a full draw doesn't leave the previous one on show.
  forgetDraw();
  if (body.m_zinda_direction && body.unit_list && body.m_unit_reward) {
    zinda.Direction = gdZindaDirection{*body.m_zinda_direction};
    for (const auto& unit : *body.unit_list) zinda.UnitList.push_back(unit.unit_id);
    zinda.UnitReward = *body.m_unit_reward;
  }
  refill(gdUserData::Unit().AwakeList, body.awake_list);
  zinda.AwakeList = gdUserData::Unit().AwakeList;  // the next gift empties that one
  gdUserData::SkillBlock().AwakeList.clear();
  update(gdUserData::Unit().Character, body.u_unit);
  gdUserData::General().UpdateStatus(body.u_status);
  update(gdUserData::Item().Item, body.u_item);
  update(zinda.UZinda, body.u_zinda);
}
