#pragma once
#include "data/gdUserDataUnit.h"
#include "entities/gdRecords.h"
#include "protocol/common/ZindaRecords.h"
#include "tables/rows/M_UnitReward.h"

// Prize draws as the server defines them, and what the player did with them.
struct gdZinda : bsNetResCommonZinda {};
struct gdZindaPriceStep : bsNetResCommonZindaPriceStep {};
struct gdZindaBonusStep : bsNetResCommonZindaBonusStep {};
struct gdZindaBonus : bsNetResCommonZindaBonus {};
struct gdZindaDirection : bsNetResCommonZindaDirection {};  // how the last draw is shown
struct gdUZinda : bsNetResCommonUZinda {
  static constexpr std::uint8_t Single = 1, Multi = 2;  // buy_type
  static std::uint32_t Key(const bsNetResCommonUZinda& u) { return u.zinda_id * 256u + u.buy_type; }
};

struct gdUserDataZinda {
  gdRecords<gdZinda, &gdZinda::zinda_id> Zinda;
  gdRecords<gdZindaPriceStep, &gdZindaPriceStep::zinda_price_step_id> PriceStep;
  gdRecords<gdZindaBonusStep, &gdZindaBonusStep::zinda_bonus_step_id> BonusStep;
  gdRecords<gdZindaBonus, &gdZindaBonus::zinda_bonus_id> Bonus;
  gdRecords<gdUZinda, &gdUZinda::Key> UZinda;

  // Of the last draw.
  std::optional<gdZindaDirection> Direction;
  std::vector<std::uint16_t> UnitList;
  std::vector<gdAwakeUnit> AwakeList;
  std::vector<Table::M_UnitReward::Param> UnitReward;

  // How often the player drew, and at which step of the price: the first when never.
  gdUZinda Counter(std::uint16_t zinda_id, std::uint8_t buy_type) const;
  const gdZindaPriceStep* Price(std::uint16_t zinda_id, std::uint8_t buy_type) const;
};
