#pragma once
#include "engine/task/Task.h"
#include "engine/touch/Toggle.h"
#include "engine/ui/Picture.h"
#include "entities/gdInchip.h"

// What all screens show of a chip. One of the tables alone is shown as a new one without a number.
//
//   static const ValueRows<gdInchip> rows{{"name", ChipFacts::name}, {"rarity", ChipFacts::rarity}};
//   rows.Show(object(), ChipFacts::ofMaster(row));
namespace ChipFacts {

const gdInchip* owned(std::uint64_t inchip_no);  // null unless the player has it and the tables know it
gdInchip ofMaster(const Table::M_InchipRow& master);

inline std::string name(const gdInchip& chip) { return chip.Master()->name; }
inline std::string description(const gdInchip& chip) { return chip.Master()->description; }
inline int rarity(const gdInchip& chip) { return chip.Master()->rarity; }
inline int lvMax(const gdInchip& chip) { return chip.Master()->lv_max; }
inline int type(const gdInchip& chip) { return chip.Master()->slot_type; }
inline double turn(const gdInchip& chip) { return chip.turn / 100.0; }
inline constexpr const char* turnForm = "{0:F2}";

void showIcon(Ref<Picture> into, std::uint64_t inchip_no);     // none unless the player has it
void showType(Ref<SceneObject> plate, const gdInchip& chip);   // a UI/chip_type
void showRank(Ref<SceneObject> around, const gdInchip& chip);  // on its "icon_rank" and "icon_waku"

// The toggle of a favourite is on for a chip that is none.
inline void showFavorite(Ref<Toggle> toggle, const gdInchip& chip) { toggle->setValue(!chip.is_favorite); }
bool isFavoriteChanged(Ref<Toggle> toggle, std::uint64_t inchip_no);
Task<bool> SaveFavorite(Ref<Toggle> toggle, std::uint64_t inchip_no);  // false: a change wasn't saved

}  // namespace ChipFacts
