/*
 * Feeds items to a piece of equipment for experience, and turns a plan with its materials and
 * money into a new piece. Both answers spend while they are still checking, so they rely on a
 * refused request leaving the player as they were.
 */
#include "protocol/Equip.h"
#include "rules/Growth.h"
#include "rules/Prices.h"
#include "rules/Recipes.h"
#include "server/Feeding.h"
#include "server/Rewards.h"
#include "server/account/PlayRecord.h"
#include "server/avatars/AvatarAnswers.h"
#include "tables/rows/M_Equip.h"

// Strengthening equipment, and making it from plans.
namespace server {

ANSWER(EquipGrowth) {
  auto& piece = owned(call.player.u_equip, sent.equip_no);
  const auto& row = known(call.tables.Equip, piece.equip_id);
  require(piece.lv < row.lv_max && !sent.item_id_list.empty());

  std::uint64_t exp = 0;
  for (const auto& [item_id, num] : sent.item_id_list) {
    const auto& item = known(call.tables.Item, item_id);
    require(num >= 1 && num <= 99 && item.category == Table::eM_ItemCategory::eCat10);
    // An item sent in two entries could otherwise get past the limit of 99.
    require(std::ranges::count(sent.item_id_list, item_id, &EquipGrowthRequestBody::Item::item_id) == 1);
    spend(owned(call.player.u_item, item_id).num, num);
    // The level rises only in addExp at the end, so every item is priced at the level before the
    // growth.
    spend(call.player.u_status.dovin, rules::feedingPrice(row, piece.lv, num));
    exp += rules::materialExp(item, num, row);
  }
  const Success success = drawSuccess(call);
  body.success_degree = success.success_degree;
  // The percentage applies to the sum and is rounded down: 170 at 110 percent gives 187.
  rules::addExp(call.tables, piece, exp * success.percent / 100);
}

ANSWER(EquipCreate) {
  Player& player = call.player;
  const auto& plan = known(call.tables.Code, sent.code_id);
  require(plan.gene_type == Table::eM_CodeGeneType::Equip);
  spend(owned(player.u_code, sent.code_id).num, 1);
  spend(player.u_status.dovin, plan.cost);

  const auto materials = rules::materialsOf(plan);
  // With equal counts, the iterator below can't run past the end of the list.
  require(std::ranges::count_if(materials, &rules::Material::isPiece) == std::ssize(sent.equip_no_list));
  for (auto no = sent.equip_no_list.begin(); const rules::Material& material : materials) {
    if (material.isItem()) spend(owned(player.u_item, material.id).num, material.num);
    if (!material.isPiece()) continue;
    const auto& piece = owned(player.u_equip, *no);
    require(piece.equip_id == material.id && !piece.is_favorite && !isWorn(player, *no));
    // The iterator moves on for pieces only, so the list follows the plan's piece materials in
    // order. As the piece goes at once, a number sent twice is no longer owned the second time.
    remove(player.u_equip, *no++);
  }
  // Given after the materials are gone, so their places are free.
  require(give(call, {.type = Table::eID_ResourceCategory::eEquip, .value = plan.gene_id, .num = 1}),
          eStatusCodeTable::SC_ExceedEquipLimit);
  count(call, {"equip_create", known(call.tables.Equip, plan.gene_id).rarity});
  body.delete_list = sent.equip_no_list;
}

}  // namespace server
