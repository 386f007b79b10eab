/*
 * Turns items, cards, codes, equipment and chips into dovin. Counted goods go through sell, which
 * lowers the held number, while equipment and chips are taken one by one by their own numbers.
 * Both ways end in earn, which keeps the balance within its limit and adds to the play record.
 */
#include "protocol/Equip.h"
#include "protocol/Inchip.h"
#include "protocol/Inventory.h"
#include "server/account/PlayRecord.h"
#include "server/avatars/AvatarAnswers.h"
#include "server/skillblocks/ChipAnswers.h"
#include "tables/rows/M_Code.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_Inchip.h"
#include "tables/rows/M_Item.h"
#include "tables/rows/M_SpCard.h"

namespace server {
namespace {

using namespace eStatusCodeTable;

void earn(Call& call, std::uint64_t price) {
  auto& dovin = call.player.u_status.dovin;
  // The sum is made in 64 bits, so it can't wrap round before it is compared with the limit.
  require(dovin + price <= call.content<Limits>().dovin_max, SC_ExceedDovinLimit);
  dovin += static_cast<std::uint32_t>(price);
  count(call, &Play::get_dovin, price);
}

void sell(Call& call, std::uint32_t& held, std::uint32_t num, std::uint32_t sell_price) {
  require(num > 0);
  spend(held, num);
  // Widened before the product: 70000 pieces at 70000 make 4900000000, which 32 bits can't hold.
  earn(call, std::uint64_t{sell_price} * num);
}

void earnFor(Call& call, const auto& row) {
  // A negative price counts as 0; cast as it is, it would become a huge unsigned number.
  earn(call, static_cast<std::uint64_t>(std::max<std::int64_t>(row.sell_price, 0)));
}

}  // namespace

ANSWER(ItemSale) {
  const auto& row = known(call.tables.Item, sent.item_id);
  require(!row.sale_not_flag);
  sell(call, owned(call.player.u_item, sent.item_id).num, sent.num, row.sell_price);
}

ANSWER(SpcardSale) {
  const auto& row = known(call.tables.SpCard, sent.spcard_id);
  sell(call, owned(call.player.u_spcard, sent.spcard_id).num, sent.num, row.sell_price);
}

ANSWER(CodeSale) {
  const auto& row = known(call.tables.Code, sent.code_id);
  require(!row.sale_not_flag);
  sell(call, owned(call.player.u_code, sent.code_id).num, sent.num, row.sell_price);
}

ANSWER(EquipSale) {
  require(!sent.equip_no_list.empty());
  auto& pieces = call.player.u_equip;
  for (const std::uint64_t no : sent.equip_no_list) {
    const auto& piece = owned(pieces, no);
    require(!piece.is_favorite && !isWorn(call.player, no));
    // The price is read before the piece goes, since piece refers into the vector.
    earnFor(call, known(call.tables.Equip, piece.equip_id));
    remove(pieces, no);
  }
  body.delete_list = sent.equip_no_list;
}

ANSWER(InchipSale) {
  constexpr std::size_t slotsOfASale = 20;
  require(!sent.inchip_no_list.empty() && sent.inchip_no_list.size() <= slotsOfASale);
  for (const std::uint64_t no : sent.inchip_no_list)
    earnFor(call, known(call.tables.Inchip, takeSpareChip(call.player, no).inchip_id));
  body.delete_list = sent.inchip_no_list;
}

}  // namespace server
