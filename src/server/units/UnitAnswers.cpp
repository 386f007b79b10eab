/*
 * Answers two requests about companions: feeding items to one for experience, and storing the
 * parties that a player has arranged. Feeding spends the items and the dovin, then adds experience
 * scaled by a drawn success.
 */
#include "protocol/Unit.h"
#include "rules/Growth.h"
#include "rules/Limits.h"
#include "rules/Prices.h"
#include "server/Feeding.h"
#include "server/Rewards.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_Item.h"
#include "tables/rows/M_Unit.h"

// Companions and parties.
namespace server {
namespace {

using namespace eStatusCodeTable;

}  // namespace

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
    // An item listed twice is spent twice, the second time from what is left.
    spend(owned(call.player.u_item, item_id).num, num);
    exp += rules::materialExp(item, num, row);
    count += num;
  }
  // The price follows the level before feeding and the number of items altogether, not of kinds.
  spend(call.player.u_status.dovin, rules::feedingPrice(row, unit.lv, count));

  const Success success = drawSuccess(call);
  body.success_degree = success.success_degree;
  rules::addExp(call.tables, unit, exp * success.percent / 100);
}

// Special cards leave the pile when a party takes them.
ANSWER(UnitParty) {
  Player& player = call.player;
  using Party = bsNetResCommonUParty;
  // All old cards return before one is taken, so a player's only copy can move from party 1 to
  // party 2 in one request: the pile goes from 0 to 1 and back.
  for (const Party& party : sent.u_party)
    if (const Party* before = find(player.u_party, party.party_id); before && before->spcard_id)
      addTo(player.u_spcard, before->spcard_id, 1);

  for (const Party& party : sent.u_party) {
    require(party.party_id >= 1 && party.party_id <= rules::mostParties);
    require(std::ranges::count(sent.u_party, party.party_id, &Party::party_id) == 1);  // or cards multiply
    owned(player.u_avatar, party.avatar_no);
    for (const auto slot : Party::unit_id) {
      // An empty slot passes, except in the party that is to be active.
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
  // The active party may be one stored earlier, but it must exist.
  owned(player.u_party, sent.party_id);
  player.u_active_party.party_id = sent.party_id;
}

}  // namespace server
