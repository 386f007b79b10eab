/*
 * Answers the requests that feed companions, arrange parties and sell belongings. Each answer
 * finds the player's things with owned() and their table rows with known(), checks the request
 * with require() and changes the player in place. In the loops checks and changes alternate, so a
 * later entry is checked against what the earlier ones left. All sales end in earn(), which keeps
 * the limit on dovin.
 */
#include "protocol/Equip.h"
#include "protocol/Inchip.h"
#include "protocol/Inventory.h"
#include "protocol/Unit.h"
#include "rules/Growth.h"
#include "rules/Prices.h"
#include "server/Rewards.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_Code.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_Inchip.h"
#include "tables/rows/M_Item.h"
#include "tables/rows/M_SpCard.h"
#include "tables/rows/M_Unit.h"

// Companions, parties, and what is sold.
namespace server {
namespace {

using namespace eStatusCodeTable;

void earn(Call& call, std::uint64_t price) {
  auto& dovin = call.player.u_status.dovin;
  // Added in 64 bits, so the sum can't wrap before it is compared. A sale beyond the limit is
  // refused, not cut down: with 900 held and a limit of 1000, a price of 100 passes and 101 fails.
  require(dovin + price <= call.world.content.dovin_max, SC_ExceedDovinLimit);
  dovin += static_cast<std::uint32_t>(price);
}

void sell(Call& call, std::uint32_t& held, std::uint32_t num, std::uint32_t sell_price) {
  require(num > 0);
  spend(held, num);
  // Widened before multiplying: 3,000,000 pieces at 2,000 make 6,000,000,000, too much for 32
  // bits.
  earn(call, std::uint64_t{sell_price} * num);
}

bool isSeated(const Player& player, std::uint64_t inchip_no) {
  return std::ranges::any_of(player.u_skill_block, [&](const auto& block) {
    return std::ranges::any_of(bsNetResCommonSkillBlock::slot,
                               [&](auto slot) { return block.*slot == inchip_no; });
  });
}

template <class T>
void sellPiece(Call& call, std::vector<T>& list, std::uint64_t no, std::int64_t sell_price) {
  // A negative price in the table counts as nothing. The caller's reference to the piece must not
  // be used after the removal.
  earn(call, static_cast<std::uint64_t>(std::max<std::int64_t>(sell_price, 0)));
  remove(list, no);
}

}  // namespace

bool isWorn(const Player& player, std::uint64_t equip_no) {
  using Avatar = bsNetResCommonAvatar;
  return std::ranges::any_of(player.u_avatar, [&](const Avatar& avatar) {
    // A place can be null, and is skipped before it is used to reach into the avatar.
    auto holds = [&](Avatar::Piece place) { return place && avatar.*place == equip_no; };
    return std::ranges::any_of(Avatar::equip, holds) || std::ranges::any_of(Avatar::sub_equip, holds) ||
           std::ranges::any_of(Avatar::etc_equip, holds);
  });
}

ANSWER(UnitGrowth) {
  auto& unit = owned(call.player.u_unit, sent.unit_id);
  const auto& row = known(call.tables.Unit, sent.unit_id);
  require(unit.lv < unit.lv_max && !sent.material_list.empty());
  require(!isAway(call.player, sent.unit_id), SC_ContainedRequestingUnit);

  std::uint64_t exp = 0;
  std::uint32_t count = 0;
  for (const auto& [item_id, num] : sent.material_list) {
    const auto& item = known(call.tables.Item, item_id);
    require(num > 0 && item.category == Table::eM_ItemCategory::eCat03);
    spend(owned(call.player.u_item, item_id).num, num);
    exp += rules::materialExp(item, num, row);
    count += num;
  }
  // Priced by the level before feeding, so this has to come before addExp().
  spend(call.player.u_status.dovin, rules::feedingPrice(row, unit.lv, count));

  const Content::Growth usual;
  const auto* growth = pick(call.world.content.growth, &Content::Growth::weight, call.world.chance);
  if (!growth) growth = &usual;
  body.success_degree = growth->success_degree;
  // Multiplied first: 250 at 150 percent gives 375, while 150 / 100 in whole numbers would be 1.
  rules::addExp(call.tables, unit, exp * growth->percent / 100);
}

// Special cards leave the pile when a party takes them.
ANSWER(UnitParty) {
  Player& player = call.player;
  using Party = bsNetResCommonUParty;
  // All old cards go back before the loop below takes any, so two parties can swap cards in one
  // request even when the pile holds none.
  for (const Party& party : sent.u_party)
    if (const Party* before = find(player.u_party, party.party_id); before && before->spcard_id)
      give(call, {.type = Table::eID_ResourceCategory::eSpCard, .value = before->spcard_id, .num = 1});

  for (const Party& party : sent.u_party) {
    require(party.party_id >= 1 && party.party_id <= 5);
    // A party that holds a card and is sent twice without one would have got it back twice above.
    require(std::ranges::count(sent.u_party, party.party_id, &Party::party_id) == 1);  // or cards multiply
    owned(player.u_avatar, party.avatar_no);
    for (const auto slot : Party::unit_id) {
      // Other parties may have empty places, but the one that becomes active may not: its empty
      // place goes on to owned(). A unit may stand only once in a party.
      if (!(party.*slot) && party.party_id != sent.party_id) continue;
      owned(player.u_unit, party.*slot);
      require(std::ranges::count_if(Party::unit_id,
                                    [&](auto other) { return party.*other == party.*slot; }) == 1);
    }
    if (party.spcard_id) spend(owned(player.u_spcard, party.spcard_id).num, 1);

    if (Party* before = find(player.u_party, party.party_id))
      *before = party;
    else
      player.u_party.push_back(party);
  }
  // Checked after the loop, so the active party may be one just sent or one the player had before.
  owned(player.u_party, sent.party_id);
  player.u_active_party.party_id = sent.party_id;
}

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
  auto& pieces = call.player.u_equip;
  for (const std::uint64_t no : sent.equip_no_list) {
    // Looked up anew for each number, so one that is sent twice is no longer there the second
    // time.
    const auto& piece = owned(pieces, no);
    require(!piece.is_favorite && !isWorn(call.player, no));
    sellPiece(call, pieces, no, known(call.tables.Equip, piece.equip_id).sell_price);
  }
  body.delete_list = sent.equip_no_list;
}

ANSWER(InchipSale) {
  auto& chips = call.player.u_inchip;
  for (const std::uint64_t no : sent.inchip_no_list) {
    const auto& chip = owned(chips, no);
    // A chip that sits in a skill block can't be sold, or the block would refer to a chip that is
    // gone.
    require(!chip.is_favorite && !isSeated(call.player, no));
    sellPiece(call, chips, no, known(call.tables.Inchip, chip.inchip_id).sell_price);
  }
  body.delete_list = sent.inchip_no_list;
}

}  // namespace server
