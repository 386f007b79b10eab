#pragma once
#include <vector>

#include "rules/Recipes.h"

// A plan as the player is about to use it: what it takes, and which of their pieces they have put in.
//
//   Recipe recipe(*code.Master());
//   recipe.Choose(0, equip_no);
//   if (recipe.IsReady()) co_await UIEquipmentMakingEffect::Open(recipe);
class Recipe {
 public:
  explicit Recipe(const Table::M_CodeRow& plan) : plan_(plan), materials_(rules::materialsOf(plan)) {}
  static constexpr int slots = 6;

  const Table::M_CodeRow& Plan() const { return plan_; }
  const rules::Material& operator[](int slot) const { return materials_[slot]; }
  bool IsUsed(int slot) const { return materials_[slot].isItem() || materials_[slot].isPiece(); }
  std::uint32_t Owned(int slot) const;
  std::uint32_t PictureOf(int slot) const;
  std::string NameOf(int slot) const;

  // Neither worn, nor a favourite, nor in another slot.
  bool Takes(int slot, std::uint64_t equip_no) const;
  void Choose(int slot, std::uint64_t equip_no) { chosen_[slot] = equip_no; }
  std::uint64_t Chosen(int slot) const { return chosen_[slot]; }
  void DropWhatIsKept();                      // after a piece has become a favourite
  std::vector<std::uint64_t> Pieces() const;  // in the order of their slots

  bool IsLacking(int slot) const;  // also when the other slots of its kind leave nothing for it
  bool IsOK(int slot) const;
  bool IsTooDear() const;
  bool IsReady() const;
  bool HasRoom() const;  // for what it makes, in place of the pieces that it uses up

 private:
  Table::M_CodeRow plan_;
  std::array<rules::Material, slots> materials_;
  std::array<std::uint64_t, slots> chosen_{};
};
