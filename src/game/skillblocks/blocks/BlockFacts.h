#pragma once
#include "engine/base/Ref.h"
#include "entities/BasicStatus.h"
#include "entities/gdSkillBlock.h"

class UICommonButton;

// What popup, pages, panels and lists tell of a skill block. A row of the table is shown as the block that it
// would be when new.
namespace BlockFacts {

const gdSkillBlock* Owned(std::uint64_t skillblock_id);  // null when the player hasn't got it
gdSkillBlock Fresh(const Table::M_SkillBlockRow& row);

enum Kind { Active = 1, Passive, Unit, System };
Kind KindOf(const gdSkillBlock& block);
int Rarity(const gdSkillBlock& block);
int CommandType(const gdSkillBlock& block);
std::string TurnText(std::int64_t turn);  // of hundredths; red at its lowest

QelStatus Need(const gdSkillBlock& block);
// The order of the icons "aura_icon_qel_01" to "06", and of the filter's values.
constexpr std::int32_t QelStatus::*QelKinds[] = {&QelStatus::Enhance,    &QelStatus::Transmute,
                                                 &QelStatus::Emit,       &QelStatus::Conjure,
                                                 &QelStatus::Manipulate, &QelStatus::Special};

// Makes the button lead to the screen that sets this block's chips, if the player has any that fit.
void SetInchipEditButton(Ref<UICommonButton> button, const gdSkillBlock& block);

// The number of the avatar who stands in front on the avatar screen, or else of the first; 0 without any.
int ActiveAvatar();

}  // namespace BlockFacts
