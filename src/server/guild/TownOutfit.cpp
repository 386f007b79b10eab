/*
 * Makes up one avatar for a player of a given level, with clothes, skill blocks, chips and a card
 * drawn by lot from the tables. Items go straight into the player's lists, while the avatar is
 * built apart, holds their numbers and joins the player last. Growing comes first, because it
 * replaces the whole avatar and the choice of blocks looks at the grown one.
 */
#include "server/guild/TownOutfit.h"

#include "entities/gdAvatar.h"
#include "rules/Growth.h"
#include "rules/Prices.h"
#include "tables/rows/M_AvatarQelType.h"
#include "tables/rows/M_Rank.h"
#include "tables/rows/M_SpCard.h"

namespace server {
namespace {

struct Outfitter {
  using Avatar = bsNetResCommonAvatar;
  using Place = Table::eM_EquipEquipType;
  using Block = Table::eM_SkillBlockBlockType;

  const gdTable& tables;
  Player& player;
  const int lv;
  Lot lot;
  Avatar avatar{};

  // One of the rows that fit and that somebody of this level would have come by; null when there is none.
  template <class Rows>
  const typename Rows::Param* choose(const Rows& rows, auto fits) {
    std::vector<const typename Rows::Param*> all;
    // Integer division moves the limit in steps: rarity 2 below level 18, 3 from 18, 4 from 36.
    for (const auto& row : rows)
      if (row.rarity <= 2 + lv / 18 && fits(row)) all.push_back(&row);
    return all.empty() ? nullptr : lot.oneOf(all);
  }

  std::uint64_t expOf(int lv_type, int level) const {
    return column(rules::levelRow(tables, lv_type, level), &Table::M_LvRow::total_exp);
  }

  // Draws a value anew for each step and ends at the first one that can't be paid, so points may
  // be left over even if another value were cheaper. The list must not be empty.
  template <class Points>
  void spendOn(std::vector<std::pair<std::uint32_t Avatar::*, int>> values, Points& points, int alc_pt_type) {
    for (;;) {
      const auto [value, grade] = lot.oneOf(values);
      const auto price = rules::pointPrice(tables, alc_pt_type, static_cast<int>(avatar.*value + 1), grade);
      // Tested before subtracting, so the points can't drop below zero. A price of 0 has to end
      // the loop too, as free steps would never use the points up.
      if (price == 0 || price > points) return;
      points -= price;
      rules::addStep(avatar, value);
    }
  }

  void grow() {
    using Grade = Table::eM_AvatarQelTypePointType;
    const auto& type = known(tables.AvatarQelType, 1 + lot.below(Table::eID_QelType::Specialist_Co));
    avatar = rules::newAvatar(tables, type.avatar_qel_type_id);
    avatar.avatar_no = 1;
    rules::addExp(tables, avatar, expOf(type.lv_type, std::min<int>(lv, type.lv_max)));

    std::vector<std::pair<std::uint32_t Avatar::*, int>> values;
    for (const auto value : {&Avatar::inc_pow, &Avatar::inc_tou, &Avatar::inc_spd, &Avatar::inc_tec,
                             &Avatar::inc_sen, &Avatar::inc_men})
      values.emplace_back(value, Grade::eNormal);
    spendOn(values, avatar.pt_basic, type.base_alc_pt_type);
    values = {{&Avatar::inc_qel_enha_lv, type.qel_enha_sp},   {&Avatar::inc_qel_emit_lv, type.qel_emit_sp},
              {&Avatar::inc_qel_trans_lv, type.qel_trans_sp}, {&Avatar::inc_qel_mani_lv, type.qel_mani_sp},
              {&Avatar::inc_qel_conj_lv, type.qel_conj_sp},   {&Avatar::inc_qel_spec_lv, type.qel_spec_sp}};
    // This can leave nothing to draw from, hence the test before spending.
    std::erase_if(values, [](auto& v) { return v.second != Grade::eVeryGood && v.second != Grade::eGood; });
    if (!values.empty()) spendOn(values, avatar.pt_qel, type.qel_alc_pt_type);
  }

  const Table::M_EquipRow* wear(Avatar::Piece where, std::uint8_t place) {
    // What stands for wearing nothing is in no library. Neighbours bring different hands, and hats.
    const auto* row = choose(tables.Equip, [&](auto& r) {
      // Weapons are divided by attribute and hats by id. Player 7 gets kinds that leave 1 when
      // divided by 3, player 8 those that leave 2, and player 10 the same as 7.
      const auto kind = place == Place::eWeapon ? r.atk_attr : r.equip_id;
      return r.type == place && !r.library_exclusion_flag &&
             (place > Place::eHead || kind % 3 == player.player_id % 3);
    });
    if (!row) return nullptr;
    // Clothes as good as the weapons would draw out the battles.
    const int grown = place == Place::eWeapon ? lv / 2 : lv * 2 / 5;
    // At level 50 a weapon gets level 25 and clothes 20. At level 1 both come to 0 and are raised
    // to 1.
    auto& piece = player.u_equip.emplace_back(
        rules::newEquipment(tables, row->equip_id, std::clamp<int>(grown, 1, row->lv_max)));
    // Equipment and chips are numbered from the same counter, so no two of them share a number.
    avatar.*where = piece.equip_no = ++player.last_no;
    return row;
  }

  void dress() {
    wear(&Avatar::equip1, Place::eWeapon);
    const bool female = column(wear(&Avatar::equip3, Place::eBody), &Table::M_EquipRow::sex) == 1;
    if (lv > 4 && lot.below(2)) wear(&Avatar::equip2, Place::eHead);
    if (lv > 10) wear(&Avatar::equip4, Place::eAccessory);
    // Drawn from the same rows as the first accessory, so it may be the same item under another
    // number.
    if (lv > 30) wear(&Avatar::equip5, Place::eAccessory);
    if (lv > 45 && lot.below(3) == 0) wear(&Avatar::etc_equip4, Place::eAura);

    const auto any = [&](std::uint8_t end) { return static_cast<std::uint8_t>(lot.below(end)); };
    // Three of the four draws are not 0, so thin is the more common.
    avatar.body = any(4) ? EBodyType::eThin : EBodyType::eFat;
    avatar.face = any(EFaceType::MAX);
    avatar.hair = any(EHairType::MAX);
    avatar.hair_color = any(EHairColor::MAX);
    avatar.eyes_color = any(EEyesColor::MAX);
    avatar.voice = (female ? EVoiceSet::eF1 : EVoiceSet::eM1) + any(4);
  }

  void own(const Table::M_SkillBlockRow& row) {
    auto& block = player.u_skill_block.emplace_back(rules::newSkillBlock(tables, row.skillblock_id));
    rules::addExp(tables, block, expOf(row.lv_type, 1 + lv / 8));
    if (!row.slot1 || row.slot1_release) return;
    // Below level 20 the slot is opened but stays empty.
    block.release_slot = 1;
    if (lv < 20) return;
    if (const auto* chip = choose(tables.Inchip, [&](auto& r) { return r.slot_type == row.slot1; }))
      block.slot1 = player.u_inchip.emplace_back(rules::newInchip(tables, chip->inchip_id)).inchip_no =
          ++player.last_no;
  }

  // The blocks lie side by side, in rows as high as their highest.
  void layBoard() {
    const auto& rank = known(tables.Rank, player.u_status.player_rank);
    const gdAvatar bare(avatar, std::make_shared<gdBelongings>());
    int x = 0, y = 0, bottom = 0;
    const auto lay = [&](std::uint8_t type) {
      const auto* row = choose(tables.SkillBlock, [&](auto& r) {
        return r.type == type && gdSkillBlock::IsEnable(bare, &r) &&
               !find(player.u_skill_block, r.skillblock_id);
      });
      if (!row) return;
      const auto& shape = known(tables.SkillBlockShape, row->skill_block_shape_id);
      // On a board 6 wide, a block 3 wide at x 4 would reach 7, so it starts a new row at the
      // bottom of the highest block so far.
      if (x + shape.width > rank.am_width) x = 0, y = bottom;
      // Left before the block is owned, so every block owned here also has a place. The try is
      // used up.
      if (y + shape.height > rank.am_length) return;
      own(*row);
      avatar.u_skillblock_position.push_back(
          {avatar.am_no_gvg, row->skillblock_id, static_cast<std::uint8_t>(x), static_cast<std::uint8_t>(y)});
      x += shape.width;
      bottom = std::max(bottom, y + shape.height);
    };
    // These are tries, not promised blocks: level 40 gives 4 active and then 2 passive, if the
    // rank allows as many.
    for (int i = 0; i < std::min<int>(2 + lv / 20, rank.a_skillblock_max); ++i) lay(Block::eBlockType_Active);
    for (int i = 0; i < std::min<int>(lv / 15, rank.p_skillblock_max); ++i) lay(Block::eBlockType_Passive);
  }
};

}  // namespace

// The player's id and rank must be set beforehand, since hats, weapons and the board depend on
// them.
void fitOut(const gdTable& tables, Player& player, int lv, Lot lot) {
  Outfitter outfitter{tables, player, lv, lot};
  outfitter.grow();
  outfitter.dress();
  outfitter.layBoard();
  const auto* card = outfitter.choose(tables.SpCard, [](auto&) { return true; });
  player.u_party_gvg = {outfitter.avatar.avatar_no, column(card, &Table::M_SpCardRow::spcard_id)};
  player.u_avatar.push_back(std::move(outfitter.avatar));
}

}  // namespace server
