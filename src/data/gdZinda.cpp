#include "data/gdZinda.h"

#include "protocol/Zinda.h"

gdUZinda gdUserDataZinda::Counter(std::uint16_t zinda_id, std::uint8_t buy_type) const {
  gdUZinda none;
  none.zinda_id = zinda_id;
  none.buy_type = buy_type;
  none.step = 1;
  const gdUZinda* counter = UZinda.find(gdUZinda::Key(none));
  return counter ? *counter : none;
}

const gdZindaPriceStep* gdUserDataZinda::Price(std::uint16_t zinda_id, std::uint8_t buy_type) const {
  const std::uint8_t step = Counter(zinda_id, buy_type).step;
  for (const auto& price : PriceStep)
    if (price.zinda_id == zinda_id && price.step == step) return &price;
  return nullptr;
}

void gdUserDataZinda::Reset(const ZindaListResultProtocol& reply) {
  const auto& body = reply.body;
  *this = {};
  if (!body.m_zinda || !body.m_zinda_price_step || !body.m_zinda_bonus_step || !body.m_zinda_bonus ||
      !body.u_zinda)
    return;
  refill(Zinda, body.m_zinda, "zinda_id");
  refill(PriceStep, body.m_zinda_price_step, "zinda_price_step_id");
  refill(BonusStep, body.m_zinda_bonus_step, "zinda_bonus_step_id");
  refill(Bonus, body.m_zinda_bonus, "zinda_bonus_id");
  refill(UZinda, body.u_zinda, "u_zinda");
}

void gdUserDataZinda::SetResult(const ZindaResultResultProtocol& reply) {
  const auto& body = reply.body;
  Direction.reset();
  UnitList.clear();
  UnitReward.clear();
  if (!body.m_zinda_direction || !body.unit_list || !body.m_unit_reward) return;
  Direction = gdZindaDirection{*body.m_zinda_direction};
  for (const auto& unit : *body.unit_list) UnitList.push_back(unit.unit_id);
  UnitReward = *body.m_unit_reward;
}
