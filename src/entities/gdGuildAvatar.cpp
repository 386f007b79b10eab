/*
 * Turns the reply about another player's avatar into the summary that guild members see. avatarOf
 * builds the avatar together with a private set of belongings, so its numbers are looked up among
 * that player's things; infoOf then reads looks, worn pieces, strength and skill blocks from it.
 * Block rows come from the tables passed in.
 */
#include "entities/gdGuildAvatar.h"

#include "tables/gdTable.h"

gdAvatar avatarOf(const GuildAvatarDetailResultProtocol::BODY& detail) {
  auto things = std::make_shared<gdBelongings>();
  refill(things->Equipment.Equipment, detail.u_equip, "equip_no");
  refill(things->Inchip.QelInchip, detail.u_inchip, "inchip_no");
  things->SkillBlock.Reset(detail.u_skill_block);
  things->AuraMemory.Update(detail.u_avatar);
  gdAvatar avatar;
  if (detail.u_avatar && !detail.u_avatar->empty()) avatar = detail.u_avatar->front();
  // Must follow the assignment above, which replaces the whole avatar and would leave it without
  // belongings.
  avatar.belongings = std::move(things);
  return avatar;
}

bsNetResCommonGuildPlayer::AvatarInfo infoOf(const gdTable& tables, const gdAvatar& avatar) {
  const AvatarConfig& look = avatar.avatar_config;
  bsNetResCommonGuildPlayer::AvatarInfo info;
  info.name = look.name, info.voice = look.voice_set;
  info.body = look.body_type, info.face = look.face_id, info.hair = look.hair_id;
  info.hair_color = look.hair_color_id, info.eyes_color = look.eyes_color_id;

  const auto worn = avatar.equipment(), shown = avatar.appearance_equipment();
  // An empty place gives kind 0.
  auto kind = [](const gdEquipment* piece) { return column(piece, &gdEquipment::equip_id); };
  info.equip_id1 = kind(worn[0]), info.equip_id2 = kind(worn[1]), info.equip_id3 = kind(worn[2]);
  info.equip_id4 = kind(worn[3]), info.equip_id5 = kind(worn[4]);
  info.etc_equip_id2 = kind(shown[1]), info.etc_equip_id3 = kind(shown[2]),
  info.etc_equip_id4 = kind(shown[3]);

  info.lv = avatar.lv;
  info.hp = avatar.getAdjusted_HP();
  info.mop = avatar.getAdjusted_MOP();
  // The avatar would ask the client's tables about its blocks, so they are added here.
  info.btl_power = avatar.getAdjusted_battle_power(nullptr);
  const gdAuraMemory* memory = avatar.getAuraMemory(false);
  // Without a memory for guild battles the power stays that of avatar and equipment, and no blocks
  // are listed.
  if (!memory) return info;
  using Type = Table::eM_SkillBlockBlockType;
  for (const auto& position : memory->contents) {
    const gdSkillBlock* block = position.skillblock(avatar.things());
    if (!block) continue;
    // Listed even when the avatar can't use it; the condition below decides just about the power.
    info.skillblock.push_back({block->skillblock_id, block->name, block->name_kana});
    const auto* row = tables.SkillBlock.Item(block->skillblock_id);
    // IsEnable is false for a null row, so it has to stand before the reads of row->type.
    if (gdSkillBlock::IsEnable(avatar, row) &&
        (row->type == Type::eBlockType_Active || row->type == Type::eBlockType_Passive))
      info.btl_power += static_cast<std::uint32_t>(block->Power(avatar.things()));
  }
  // A player's card shows the first three, and of these only the active ones.
  std::ranges::stable_partition(info.skillblock, [&](const auto& block) {
    // Being stable, the partition keeps the order of the memory within both groups. A block
    // without a row goes behind the active ones.
    const auto* row = tables.SkillBlock.Item(block.skillblock_id);
    return row && row->type == Type::eBlockType_Active;
  });
  return info;
}
