#pragma once
#include <array>

#include "engine/base/Geometry.h"
#include "entities/gdInchip.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_SkillBlockShape.h"

struct gdAvatar;
struct gdBelongings;

// A place for a chip in a skill block.
struct gdSkillBlockInchipSlot {
  std::uint16_t skillblock_id = 0;
  int Idx = 0;
  std::uint8_t slot_type = 0, release_awake_cnt = 0;
  std::uint16_t awake_cnt = 0;  // the block's
  std::uint64_t inchip_no = 0;  // 0 also when the chip is gone

  bool isVoid() const { return slot_type == 0; }  // the block has no slot here
  bool isOpen() const { return !isVoid() && awake_cnt >= release_awake_cnt; }
  bool isUsed() const { return inchip_no != 0; }
  // Null for an empty slot.
  const gdInchip* Inchip(const gdBelongings& of) const;
};

// A skill block. What its chips add is asked of those to whom it belongs.
struct gdSkillBlock : bsNetResCommonSkillBlock {
  static constexpr int MaxTurnL = 0;  // from this turn down it is shown in red

  const Table::M_SkillBlockRow* Master() const;
  const Table::M_SkillBlockShapeRow* Shape() const;

  std::array<gdSkillBlockInchipSlot, 10> Inchips(const gdBelongings& of) const;
  std::array<std::uint64_t, 10> chips() const;  // their numbers, also of some that may be gone
  std::int64_t Power(const gdBelongings& of) const;
  std::int64_t Turn(const gdBelongings& of) const;  // in hundredths
  std::int64_t NeedMop(const gdBelongings& of) const;
  std::int64_t UseCnt() const { return use_cnt; }
  std::string Description(const gdBelongings& of) const;
  float ExpPercentage(std::uint32_t add) const;
  bool IsEnable(const gdAvatar& avatar) const;  // its Qel is strong enough
  static bool IsEnable(const gdAvatar& avatar, const Table::M_SkillBlockRow* master);

  // What a command of this rarity does to the aim of the enemies.
  static int TargetPoint(int rarity);
  static Color CommandTypeColor(int cmd_type);
  static const std::string& CommandTypeString(int cmd_type);
};

struct gdAwakeSkillBlock : bsNetResCommonAwakeSkillBlock {};
struct gdGetSkillBlock : bsNetResCommonGetSkillBlock {};

class gdUserDataSkillBlock {
 public:
  using List = gdRecords<gdSkillBlock, &gdSkillBlock::skillblock_id>;

  const List& SkillBlockList() const { return blocks_; }
  const gdSkillBlock* GetSkillBlock(std::uint16_t skillblock_id) const;
  // The slot of the first block that holds the chip.
  std::optional<gdSkillBlockInchipSlot> SlotOf(std::uint64_t inchip_no, const gdBelongings& of) const;

  void Reset(const std::optional<std::vector<bsNetResCommonSkillBlock>>& records);
  void Add(const std::optional<std::vector<bsNetResCommonSkillBlock>>& records);
  void SetName(std::uint16_t skillblock_id, const std::string& name, const std::string& name_kana);
  // Each chip leaves the slot where it was.
  void SetChips(std::uint16_t skillblock_id, const std::array<std::uint64_t, 10>& inchip_nos);

  // Of the last reply that brought such a list.
  std::vector<gdAwakeSkillBlock> AwakeList;
  std::vector<gdGetSkillBlock> GetList;

 private:
  struct Place {
    std::uint16_t skillblock_id;
    int Idx;
  };
  const Place* placeOf(std::uint64_t inchip_no) const;

  List blocks_;
  mutable std::optional<std::unordered_map<std::uint64_t, Place>> places_;  // of the chips, until a change
};
