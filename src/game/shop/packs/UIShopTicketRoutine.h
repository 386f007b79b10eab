#pragma once
#include "game/shop/ShopDialogs.h"

inline const UIShopUtility::Shop& packShop() { return Of(UIShopUtility::CARD); }

namespace UIShopTicketRoutine {

// Buys one pack. An empty receipt when the player can't pay, or doesn't want to.
inline Task<UIShopUtility::Shop::Receipt> StartBuy(gdMShopItem pack) {
  using Receipt = UIShopUtility::Shop::Receipt;
  if (!packShop().CanPay(pack, 1)) co_return Receipt();
  if (!co_await UIShopConfirmDialog::Open(packShop(), pack, 1)) co_return Receipt();
  co_return co_await packShop().Buy(pack, 1);
}

}  // namespace UIShopTicketRoutine
