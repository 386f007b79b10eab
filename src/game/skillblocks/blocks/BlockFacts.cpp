/*
 * Answers the questions that several skill block screens share: which block a number means, what
 * kind it is, what it needs and which avatar is meant. Most answers come from the block's master
 * row and the player's current data.
 */
#include "game/skillblocks/blocks/BlockFacts.h"

#include "data/gdUserDataAvatar.h"
#include "game/Screens.h"
#include "game/avatars/home/UIAvatarView.h"
#include "game/skillblocks/blocks/UISkillBlockDetailView.h"
#include "rules/Growth.h"
#include "ui/common/RedIf.h"

namespace BlockFacts {

using Row = Table::M_SkillBlockRow;

const gdSkillBlock* Owned(std::uint64_t skillblock_id) {
  return gdUserData::SkillBlock().SkillBlockList().find(static_cast<std::uint16_t>(skillblock_id));
}

gdSkillBlock Fresh(const Row& row) { return {rules::newSkillBlock(*gdTable::Instance(), row.skillblock_id)}; }

// Whatever is neither of the two system types, nor active, nor passive, counts as Unit.
Kind KindOf(const gdSkillBlock& block) {
  using Type = Table::eM_SkillBlockBlockType;
  const int type = column(block.Master(), &Row::type);
  if (type == Type::eBlockType_SystemFrameExp || type == Type::eBlockType_SystemFunc) return System;
  return type == Type::eBlockType_Active ? Active : type == Type::eBlockType_Passive ? Passive : Unit;
}

int Rarity(const gdSkillBlock& block) { return column(block.Master(), &Row::rarity); }
int CommandType(const gdSkillBlock& block) { return column(block.Master(), &Row::cmd_type); }

// The turn is compared in hundredths and divided only for the text: 250 reads "2.50".
std::string TurnText(std::int64_t turn) {
  return redIf(turn <= gdSkillBlock::MaxTurnL, formatText("{0:F2}", static_cast<double>(turn) / 100));
}

QelStatus Need(const gdSkillBlock& block) {
  const Row* row = block.Master();
  if (!row) return {};
  return {.Enhance = clamped(row->qel_enha_need_lv),
          .Transmute = clamped(row->qel_trans_need_lv),
          .Emit = clamped(row->qel_emit_need_lv),
          .Conjure = clamped(row->qel_conj_need_lv),
          .Manipulate = clamped(row->qel_mani_need_lv),
          .Special = clamped(row->qel_spec_need_lv)};
}

void SetInchipEditButton(Ref<UICommonButton> button, const gdSkillBlock& block) {
  const auto slots = block.Inchips(gdUserData::Belongings());
  // One chip of the player's whose type equals that of an open slot is enough. The result is
  // worked out now and kept in the callback, so the button must be set again when chips or slots
  // change.
  const bool editable = std::ranges::any_of(gdUserData::Inchip().QelInchip, [&](const gdInchip& chip) {
    const int type = column(chip.Master(), &Table::M_InchipRow::slot_type);
    return std::ranges::any_of(slots, [&](auto& slot) { return slot.isOpen() && slot.slot_type == type; });
  });
  // An open slot alone enables the button. Without a fitting chip the tap then explains itself
  // with a dialog instead of leading to an empty choice.
  button->setEnabled(std::ranges::any_of(slots, &gdSkillBlockInchipSlot::isOpen));
  button->SetCallback([editable, id = block.skillblock_id] {
    if (editable) {
      UISkillBlockDetailView::SetTarget(id);
      UIBase::ViewHolder()->ChangeView(View::UIInChipSelectView);
    } else {
      UIDialogHolder::Open(Dialog::SKILLBLOCK_INCHIP_EDIT_WARNING);
    }
  });
}

int ActiveAvatar() {
  const auto& avatars = gdUserData::Avatar().Character;
  const auto view = UIBase::ViewHolder()->PeekBackStackHistory<UIAvatarView>();
  // The slot seen on the avatar screen counts only while the player has that avatar; otherwise the
  // first one stands in.
  if (view && avatars.contains(view->GetAvatarActiveSlot())) return view->GetAvatarActiveSlot();
  return avatars.empty() ? 0 : avatars[0].avatar_no;
}

}  // namespace BlockFacts
