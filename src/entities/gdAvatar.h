#pragma once
#include <memory>

#include "entities/gdBelongings.h"
#include "tables/ids/Values.h"

using EVoiceSet = Table::eU_AvatarVoiceSet;
using EBodyType = Table::eU_AvatarBodyType;
using EFaceType = Table::eU_AvatarFaceType;
using EHairType = Table::eU_AvatarHairType;
using EHairColor = Table::eU_AvatarHairColor;
using EEyesColor = Table::eU_AvatarEyesColor;

// How an avatar looks and sounds.
struct AvatarConfig {
  std::string name;
  std::uint8_t voice_set = EVoiceSet::eM1, body_type = EBodyType::eThin, face_id = 0, hair_id = 0,
               hair_color_id = 0, eyes_color_id = 0;
};

struct gdAvatar;

// A passive skill of an avatar: of a block, or of a piece of equipment.
struct gdAvatarSkillSet {
  const gdSkillBlock* block = nullptr;
  const gdEquipment* equip = nullptr;
  bool isSkillBlock() const { return block; }
  std::string description() const;
};

struct gdAvatar {
  // Numbers of pieces by gdEquipIndex, 0 for none. To dress an avatar, change these.
  using Set = std::array<std::uint64_t, gdEquipIndex::MAX>;
  // The pieces themselves, looked up now; null for none.
  using Pieces = std::array<const gdEquipment*, gdEquipIndex::MAX>;

  gdAvatar() = default;  // a new avatar of level 1
  gdAvatar(const bsNetResCommonAvatar& record, std::shared_ptr<const gdBelongings> belongings = {});

  int avatar_no = 0;  // its slot, 1 to 3
  std::uint16_t avatar_qel_type_id = 1;
  AvatarConfig avatar_config;
  std::uint16_t lv = 1;
  std::uint32_t exp = 0;
  Set equipment_id{}, sub_equipment_id{}, appearance_equipment_id{};
  std::uint64_t pt_basic = 0;  // points to spend
  std::uint32_t pt_qel = 0;
  BasicStatus basic_status, inc_basic_status;  // the second was grown with points
  QelStatus inc_qel_status_lv;
  std::uint32_t btl_power = 0;  // without equipment and blocks
  std::uint8_t am_no_single = 1, am_no_gvg = 1;
  std::shared_ptr<const gdBelongings> belongings;  // null for none

  const gdBelongings& things() const;
  Pieces equipment() const { return pieces(equipment_id); }
  Pieces sub_equipment() const { return pieces(sub_equipment_id); }
  Pieces appearance_equipment() const { return pieces(appearance_equipment_id); }

  const gdAuraMemory* AuraMemory(int am_no) const { return things().AuraMemory.Find(avatar_no, am_no); }
  const gdAuraMemory* getAuraMemory(bool isSingleMemory) const {
    return AuraMemory(isSingleMemory ? am_no_single : am_no_gvg);
  }
  void SetAmNo(int type, std::uint8_t am_no) { (type == 1 ? am_no_single : am_no_gvg) = am_no; }

  std::uint64_t btl_avatar_id() const;  // that of who plays here, so only the game has it

  // With what its equipment adds; that of the looks adds nothing.
  BasicStatus getAdjusted() const;
  QelStatus getAdjusted_Qel() const;
  int getAdjusted_HP() const { return getAdjusted().HP; }
  int getAdjusted_MOP() const { return getAdjusted().MOP; }
  std::uint32_t getAtk() const;  // of its equipment
  std::uint32_t getDef() const;
  std::uint32_t getTurn() const;  // of its weapon
  std::uint32_t getAdjusted_charge_mop() const;
  int getAdjusted_AtkAttr() const;  // eM_UnitAtkAttr
  int getAdjusted_battle_power(bool isSingleMemory) const {
    return getAdjusted_battle_power(getAuraMemory(isSingleMemory));
  }
  int getAdjusted_battle_power(const gdAuraMemory* memory) const;  // or without one

  std::vector<gdAvatarSkillSet> getPassiveSkillList(const gdAuraMemory* memory) const;
  float ExpPercentage(std::uint32_t add) const;

 private:
  Pieces pieces(const Set& numbers) const;
  std::vector<const gdEquipment*> strengthening() const;  // those that count
};

// What icons show of an avatar: its looks, and what it is seen to wear. Empty without one.
bsNetResCommonAvatarIcon iconOf(const gdAvatar* avatar);

struct gdQelType {
  static const std::string& GetAvatarQelTypeName(int id);
};
