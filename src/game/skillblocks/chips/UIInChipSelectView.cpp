// Sets chips into the ten slots of a skill block.
#include "entities/gdSkillBlock.h"
#include "game/Screens.h"
#include "game/skillblocks/aura/UIAuraMemoryEditView.h"
#include "game/skillblocks/blocks/UISkillBlockDetailView.h"
#include "game/skillblocks/chips/ChipFacts.h"
#include "game/skillblocks/chips/UIInChipList_Sort.h"
#include "game/skillblocks/chips/UIInChipViewListBase.h"
#include "game/skillblocks/shape/UISkillBlockMesh.h"
#include "protocol/Avatar.h"
#include "ui/list/ValueRows.h"

namespace {

// ---- the rules

rules::ChipStrip storedStrip(const gdSkillBlock& block) {
  // The block's table row and its awakenings give the strip its layout; the chips are then laid in
  // by `Idx`, not by the order in which the slots are listed.
  auto strip = rules::ChipStrip::of(*block.Master(), block.awake_cnt);
  for (const auto& slot : block.Inchips(gdUserData::Belongings()))
    strip.slots[slot.Idx].inchip_no = slot.inchip_no;
  return strip;
}

// Works on its own copy, so the player's stored block stays as it is. The preview of the values
// and the save request are both made from such a copy.
gdSkillBlock withChips(gdSkillBlock block, const rules::ChipStrip& strip) {
  for (std::size_t i = 0; i < strip.slots.size(); ++i)
    block.*gdSkillBlock::slot[i] = strip.slots[i].inchip_no;
  // Place `i` of the strip has gone to the member that `gdSkillBlock::slot[i]` points to, so the
  // strip may not be longer than that array.
  return block;
}

}  // namespace

struct UIInChipSelectView : UIInChipViewListViewBase {
  // Read once, when the view is made. The view keeps the number and not a pointer, and `block()`
  // looks the block up again at each call.
  const std::uint16_t target = UISkillBlockDetailView::target();

  // Null unless the player has it and the tables know it.
  const gdSkillBlock* block() const {
    const gdSkillBlock* owned = gdUserData::SkillBlock().SkillBlockList().find(target);
    return owned && owned->Master() ? owned : nullptr;
  }
  // Nothing records that an edit took place; the strip is compared with one built afresh from the
  // stored block. A chip that is put in and taken out again therefore counts as no change. Without
  // a block there is nothing to lose and the answer is false.
  bool IsChange() const { return block() && resumeSlotChips != storedStrip(*block()); }

  void OnStart() override;
  void OnChangeViewPreProcess(int nextView, bool isBack, std::function<void()> changeViewProcess) override;
};

// ---- what is seen

struct UIInChipSelect : UIInChipViewListBase {
  Get<SceneObject> _slotType{this, "equip/grid"};
  Add<UICommonButton> _okBtn{this, "anchor_btn_bottom/btn00_s_00"};
  Add<UICommonButton> _autoBtn{this, "anchor_btn_bottom/btn00_s_01"};
  Get<SceneObject> _chipStatus{this, "chip_data"};
  Get<SceneObject> _blockStatus{this, "block_data"};

  UIInChipSelect() {
    _slots.bind(this, "equip/icon_pos");
    _slotArea.bind(this, "equip/subwin");
  }

  // Dereferences without a test. This relies on `OnStart`, which shows this panel only when the
  // view has found its block.
  const gdSkillBlock& block() const { return *View().as<UIInChipSelectView>()->block(); }

  void OnAwake() override {
    // The base fills the strip's slots and calls `OnChangeSlot`, so the block's values are already
    // on show when this returns.
    UIInChipViewListBase::OnAwake();
    SetPageGuide(Text::VIEWCOMMENT_InChipSelect);
    const auto mesh = UISkillBlockMesh::Create(_blockStatus->find("icon_block/icon/block_00"), 21);
    mesh->InitBlock_Small(block());
    mesh->FillSlot({92, 92});
    for (const auto& slot : block().Inchips(gdUserData::Belongings())) {
      const auto mark = _slotType->find(formatText("none_{0:D2}", slot.Idx));
      mark->setActive(!slot.isVoid());
      // A void slot has its mark hidden. One that is neither void nor open keeps the sprite it
      // has, and an open one gets that of its type: slot 4 of type 3 turns "none_04" into
      // "aura_inchip_empty_03".
      if (slot.isOpen())
        mark->get<Sprite>()->setSpriteName(formatText("aura_inchip_empty_{0:D2}", slot.slot_type));
    }
    // Number 0 stands for no chip, so the screen begins with the values of the block.
    SetForcus(0, true);
    _autoBtn->SetCallback([this] { fill(); });
    _okBtn->SetCallback([this] { run(ConnectSaveSlots()); });
  }

  void SetForcus(AuraItem target, bool isForce) override {
    static const ValueRows<gdInchip> ChipStatus{{"label_num_00", ChipFacts::rarity},
                                                {"label_00", ChipFacts::name},
                                                {"label_01", ChipFacts::description},
                                                {"data/label_num_00", &gdInchip::lv},
                                                {"data/label_num_02", ChipFacts::lvMax},
                                                {"data/label_num_03", &gdInchip::btl_power},
                                                {"data/label_num_04", ChipFacts::turn, ChipFacts::turnForm},
                                                {"data/label_num_05", &gdInchip::need_mop}};
    // The base comes first, because `Forcus()` below reads the focus that it sets.
    UIInChipViewListBase::SetForcus(target, isForce);
    const gdInchip* chip = ChipFacts::owned(Forcus());
    // Just one of the two panels is visible: the chip's if the focus is on an owned chip, the
    // block's otherwise.
    _blockStatus->setActive(!chip);
    _chipStatus->setActive(chip);
    if (!chip) return;
    ChipStatus.Show(_chipStatus, *chip);
    ChipFacts::showRank(_chipStatus, *chip);
    ShowPicture(_chipStatus->find("icon_block/icon/ic")->get<Picture>(), chip->Master()->icon);
  }

  void OnChangeSlot() override {
    using Block = const gdSkillBlock&;
    // The turn value is kept in hundredths. Dividing by 100.0 and not by 100 keeps the fraction,
    // so 1250 becomes 12.5 and not 12.
    static const ValueRows<gdSkillBlock> BlockStatus{
        {"label_num_00", [](Block one) { return int{one.Master()->rarity}; }},
        {"label_00", &gdSkillBlock::name},
        {"data/label_num_00", &gdSkillBlock::lv},
        {"data/label_num_02", &gdSkillBlock::lv_max},
        {"data/label_num_03", [](Block one) { return one.Power(gdUserData::Belongings()); }},
        {"data/label_num_04", [](Block one) { return one.NeedMop(gdUserData::Belongings()); }},
        {"data/label_num_05", [](Block one) { return one.Turn(gdUserData::Belongings()) / 100.0; },
         ChipFacts::turnForm}};
    // Shows the stored block as it would be with the strip's chips, so the player sees the effect
    // of an edit before saving it.
    BlockStatus.Show(_blockStatus, withChips(block(), strip()));
  }

  // ---- what happens

  bool IsKept(const gdInchip&) const override { return true; }

  // Only another block counts; it loses the chip when this one is saved.
  bool IsUsedIcon(AuraItem inchip_no) const override {
    // The lookup goes by what is stored, not by the strip. A chip of this block thus stays
    // unmarked even after the player has taken it out, and can be put back freely.
    const auto slot = gdUserData::SkillBlock().SlotOf(inchip_no, gdUserData::Belongings());
    return slot && slot->skillblock_id != block().skillblock_id;
  }

  // Offers the chips in the order of the sorted list, so the player's sorting decides which come
  // first. The result of `Put` isn't needed: a refused chip stays in the list and the next is
  // tried. Chips of other blocks are passed over, so this button doesn't take from them.
  void fill() {
    for (const std::uint64_t no : UIInChipList_Sort::Result())
      if (!IsUsedIcon(no)) Put(*ChipFacts::owned(no));
    Refresh();
    ReloadList();
  }

  Task<> ConnectSaveSlots() {
    // The numbers are taken before the question is asked, so the request holds the strip as it was
    // when the button was pressed.
    const auto no = withChips(block(), strip()).chips();
    const SkillblockEditRequestBody request{
        block().skillblock_id, no[0], no[1], no[2], no[3], no[4], no[5], no[6], no[7], no[8], no[9]};
    const bool takesFromOthers = std::ranges::any_of(no, [this](auto one) { return IsUsedIcon(one); });
    // The line break is part of the warning, so that the question has no blank line when no chip
    // comes from another block.
    const std::string warning = takesFromOthers ? "\n" + gdTable::GetString(Text::INCHIP_WARNING_EQUIP) : "";
    const DialogReplaceText question{Dialog::INCHIP_EQUIP_SAVECHECK, {warning}};
    if (co_await UIDialogHolder::Open(question) != UINormalDialog::Right) co_return;
    // The view is left only after a successful reply. A failed request leaves the player here with
    // the edit still in the strip.
    if (co_await netSeqSkillblockEdit::Ask(request)) ViewHolder()->BackView();
  }
};
PART(UIInChipSelect);

// It is only ever left saved or given up, so it always begins with what is stored.
void UIInChipSelectView::OnStart() {
  if (!block()) return Holder()->BackViewSoon();
  // Has to precede `Show`, since the panel draws the strip as soon as it awakes.
  resumeSlotChips = storedStrip(*block());
  Show<UIInChipSelect>(Resource::ui_aura_inchip_equip);
}

// An edit of a board that waits behind this view is given up with it, unless the way leads back there.
void UIInChipSelectView::OnChangeViewPreProcess(int nextView, bool, std::function<void()> changeViewProcess) {
  Ref<UIAuraMemoryEditView> board;
  // On the way back to the board, `board` stays null, so its edit is neither asked about nor
  // discarded. On other ways it is looked for among the views behind this one.
  if (nextView != View::UIAuraMemoryEditView) board = Holder()->PeekBackStackHistory<UIAuraMemoryEditView>();
  if (!IsChange() && !(board && board->IsChange())) return changeViewProcess();
  // Captures by value, as the answer comes after this function has returned. `changeViewProcess`
  // is what really changes the view, so with any other answer the player stays and both edits are
  // kept.
  const auto giveUp = [=] {
    if (board) board->Discard();
    changeViewProcess();
  };
  UIDialogHolder::Open(Dialog::AURAMEMORY_EDIT_CHANGEVIEW, {.right = giveUp});
}

PART(UIInChipSelectView);
