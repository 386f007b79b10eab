#pragma once
#include "game/shop/UIShopUtility.h"
#include "ui/dialog/Answer.h"

// The windows of a purchase. Each answers once it has gone, and with nothing when the player has backed out:
//
//   const auto count = co_await UIShopDetailDialog::Open(shop, entry);
//   if (!count || !co_await UIShopConfirmDialog::Open(shop, entry._item, *count)) co_return;

// How many.
namespace UIShopDetailDialog {
Answer<std::uint32_t> Open(const UIShopUtility::Shop& shop, const UIShopUtility::CItemInf& entry);
}

// What it comes to, and what will be left.
namespace UIShopConfirmDialog {
Answer<std::uint32_t> Open(const UIShopUtility::Shop& shop, const gdMShopItem& offer, std::uint32_t count);
}

// That it is done.
namespace UIShopBuyDialog {
Answer<std::uint32_t> Open(const UIShopUtility::Shop& shop, std::uint64_t before, std::uint64_t after);
}
