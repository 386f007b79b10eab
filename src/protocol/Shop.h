/*
 * Describes the shop list and the three ways to buy from it. The list reply brings the goods,
 * their price steps and the u_ records as separate arrays; a purchase then sends back the 16-bit
 * id of the chosen entry. The purchase replies carry the owned records by type, so one reply can
 * update several lists of the player's state. The coin reply is built on the dia reply and grows
 * with it.
 */
#pragma once
#include "protocol/Endpoint.h"
#include "protocol/Reply.h"
#include "protocol/common/OwnedRecords.h"
#include "protocol/common/PlayerRecords.h"
#include "protocol/common/ShopRecords.h"

struct ShopListRequestBody : NoFields {};
struct ShopListResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    // Goods and price steps arrive in separate arrays for dia, coin and card. Each array can be
    // absent independently, so one kind being there says nothing about the others.
    OptionalList<bsNetResCommonShopItemList> m_shop_item_list;
    OptionalList<bsNetResCommonShopItemDia> m_shop_item_dia;
    OptionalList<bsNetResCommonPriceStepDia> m_price_step_dia;
    OptionalList<bsNetResCommonShopItemCoin> m_shop_item_coin;
    OptionalList<bsNetResCommonPriceStepCoin> m_price_step_coin;
    OptionalList<bsNetResCommonShopCard> m_shop_card;
    OptionalList<bsNetResCommonPriceStepCard> m_price_step_card;
    OptionalList<bsNetResCommonUShopItemDia> u_shop_item_dia;
    OptionalList<bsNetResCommonUShopItemCoin> u_shop_item_coin;
    OptionalList<bsNetResCommonUShopCard> u_shop_card;
    RECORD_EXTENDS(BODY, CommonBody, m_shop_item_list, m_shop_item_dia, m_price_step_dia, m_shop_item_coin,
                   m_price_step_coin, m_shop_card, m_price_step_card, u_shop_item_dia, u_shop_item_coin,
                   u_shop_card)
  };
  BODY body;
};
ENDPOINT(ShopList, "api/shop/list.json")

struct ShopDiaRequestBody {
  std::uint16_t shop_item_dia_id = 0;
  // Starts at 0 and is not checked here, so the sender has to set it. It is 32 bits wide, while
  // buy_cnt of ZindaResultRequestBody has 16.
  std::uint32_t buy_cnt = 0;
  RECORD(ShopDiaRequestBody, shop_item_dia_id, buy_cnt)
};
struct ShopDiaResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    // Units and skill blocks whose awake_cnt is reported apart from their full records in u_unit
    // and u_skill_block.
    OptionalList<bsNetResCommonAwakeUnit> awake_list;
    OptionalList<bsNetResCommonAwakeSkillBlock> awake_skillblock_list;
    std::optional<bsNetResCommonStatus> u_status;
    OptionalList<bsNetResCommonEquipment> u_equip;
    OptionalList<bsNetResCommonUnit> u_unit;
    OptionalList<bsNetResCommonSkillBlock> u_skill_block;
    OptionalList<bsNetResCommonInchip> u_inchip;
    OptionalList<bsNetResCommonItem> u_item;
    OptionalList<bsNetResCommonCode> u_code;
    RECORD_EXTENDS(BODY, CommonBody, awake_list, awake_skillblock_list, u_status, u_equip, u_unit,
                   u_skill_block, u_inchip, u_item, u_code)
  };
  BODY body;
};
ENDPOINT(ShopDia, "api/shop/dia.json")

struct ShopCoinRequestBody {
  std::uint16_t shop_item_coin_id = 0;
  std::uint32_t buy_cnt = 0;
  RECORD(ShopCoinRequestBody, shop_item_coin_id, buy_cnt)
};
struct ShopCoinResultProtocol : BaseResultProtocol {
  // Inherits every member of the dia body and adds one list, so a change to that body changes this
  // reply too. The base is written out in full because plain BODY means this struct itself.
  struct BODY : ShopDiaResultProtocol::BODY {
    OptionalList<bsNetResCommonSpcard> u_spcard;
    RECORD_EXTENDS(BODY, ShopDiaResultProtocol::BODY, u_spcard)
  };
  BODY body;
};
ENDPOINT(ShopCoin, "api/shop/coin.json")

struct ShopCardRequestBody {
  // There is no count beside it, unlike the dia and coin requests.
  std::uint16_t shop_card_id = 0;
  RECORD(ShopCardRequestBody, shop_card_id)
};
struct ShopCardResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    // Bare ids instead of records. A vector keeps both order and repeats, so the same card can
    // stand in it twice.
    OptionalList<std::uint16_t> result_spcard_id_list;  // in the order in which they are shown
    std::optional<bsNetResCommonStatus> u_status;
    // The num of each entry is a total: if the player had 4 and the entry says 5, the new count is
    // 5, not 9.
    OptionalList<bsNetResCommonSpcard> u_spcard;
    RECORD_EXTENDS(BODY, CommonBody, result_spcard_id_list, u_status, u_spcard)
  };
  BODY body;
};
ENDPOINT(ShopCard, "api/shop/card.json")
