#pragma once
#include "data/gdShop.h"
#include "engine/task/Task.h"

// The three shops, each with its currency:
//
//   const Shop& shop = UIShopUtility::Of(UIShopUtility::COIN);
//   if (shop.CanPay(offer, 4) && co_await UIShopConfirmDialog::Open(shop, offer, 4))
//     if (const Shop::Receipt receipt = co_await shop.Buy(offer, 4)) …
namespace UIShopUtility {

enum eType { DIA, COIN, CARD };

// An offer as a list shows it.
struct CItemInf {
  gdMShopItem _item;
  std::uint32_t _buy_cnt = 0;

  std::optional<std::int64_t> rest() const;  // how many more may be bought; nothing: any number
};

struct Shop {
  eType type;
  const char* sprite;
  int name, unit, guide;  // texts
  int lack;               // the dialog for too little
  gdShopItem gdUserDataShop::*catalogue;
  std::uint64_t (*balance)();
  Task<int> (*request)(std::uint16_t shop_item_id, std::uint32_t count);  // gives the status

  std::vector<CItemInf> Entries() const;  // in the server's order, without what is sold out

  // Of the next one; nothing when its step has no price.
  std::optional<std::uint32_t> GetPrice(const gdMShopItem& offer) const;
  std::uint64_t GetPriceAll(const gdMShopItem& offer, std::uint32_t count) const;
  bool CanPay(const gdMShopItem& offer, std::uint32_t count) const;  // tells the player when not

  struct Receipt {
    int status = 0;
    std::uint64_t before = 0, after = 0;  // the balance
    std::vector<std::uint16_t> cards;     // of a pack
    explicit operator bool() const;
    bool wasOutOfDate() const;
  };
  // By its end the player has been told of any error, and offers that were out of date have been fetched.
  Task<Receipt> Buy(gdMShopItem offer, std::uint32_t count) const;
};

const Shop& Of(eType type);

}  // namespace UIShopUtility
