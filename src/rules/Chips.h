#pragma once
#include <array>
#include <vector>

#include "protocol/common/OwnedRecords.h"

class gdTable;
namespace Table {
struct M_SkillBlockRow;
}

// What chips are worth as materials, and where they can sit.
//
//   auto strip = rules::ChipStrip::of(*block.Master(), block.awake_cnt);
//   if (strip.Set(chip.inchip_no, chip.Master()->slot_type)) show(strip.GetChips());
namespace rules {

inline constexpr std::size_t mostChipMaterials = 10;  // of one feeding

std::uint32_t materialExp(const gdTable& tables, const bsNetResCommonInchip& material);
std::uint64_t feedingPrice(const gdTable& tables, const bsNetResCommonInchip& target, std::size_t materials);

// A row of places for chips: those of a skill block, or those of what is about to be sold or fed.
struct ChipStrip {
  static constexpr int AnyType = -1;
  struct Slot {
    int slot_type = AnyType;  // 0: a block has no slot here
    bool IsEnable = true;
    std::uint64_t inchip_no = 0;  // 0: empty

    bool takes(int chipType) const {
      return IsEnable && !inchip_no && (slot_type == AnyType || slot_type == chipType);
    }
    bool operator==(const Slot&) const = default;
  };
  std::vector<Slot> slots;

  // The ten of a block, empty. Those that it hasn't, or hasn't opened yet, take nothing.
  static ChipStrip of(const Table::M_SkillBlockRow& block, int awake_cnt);

  bool takes(int chipType) const;
  bool holds(std::uint64_t inchip_no) const;
  std::vector<std::uint64_t> GetChips() const;  // in their order, without the gaps

  // Into the first slot that takes it. False when there is none, or the chip is here already.
  bool Set(std::uint64_t inchip_no, int chipType);
  // Chips in later slots move forward into the gaps of their type.
  void Remove(std::uint64_t inchip_no);
  void RemoveAll();

  bool operator==(const ChipStrip&) const = default;
};

}  // namespace rules
