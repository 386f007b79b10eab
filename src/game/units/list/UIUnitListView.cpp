// The list of companions. What lies behind it in the history says what it is for: to look at them, to fill
// one slot or all four of the party that is edited, or to choose whom to power up.
#include "data/gdParty.h"
#include "data/gdRequest.h"
#include "data/gdUserGeneral.h"
#include "game/Screens.h"
#include "game/header/UIHeaderTitle.h"
#include "game/tutorial/gsTutorial.h"
#include "game/units/enhance/UIUnitEnhanceView.h"
#include "game/units/list/UnitGrid.h"
#include "game/units/party/PartyEdit.h"
#include "tables/ids/Values.h"
#include "ui/widgets/bsExclusiveOnClickMan.h"

namespace {

using Slots = decltype(gdParty::unit_id);

// The first slot with this id; -1 when there is none.
int slotOf(const Slots& slots, std::uint16_t unit_id) {
  const auto found = std::ranges::find(slots, unit_id);
  return found == slots.end() ? -1 : static_cast<int>(found - slots.begin());
}

// ---- what is seen

struct UIUnitList : UnitGrid {
  Add<UICommonButton> _enterBtn{this, "anchor_bottom/btn00_s_01"};
  Get<SceneObject> _costTF{this, "anchor_top/total_cost"};
  Get<Label> _totalCost{this, "anchor_top/total_cost/label_basecost_point"};

  void UpdateEnterButton(const Slots& slots, bool isEnabled) {
    std::uint32_t total = 0;
    for (const std::uint16_t id : slots)
      total += column(gdTable::Instance()->Unit.Item(id), &Table::M_UnitRow::cost);
    _costTF->setActive(true);
    _totalCost->setText(std::to_string(total));
    _totalCost->setColor(
        cmnUtilities::ToColorRGB(total > gdUserData::General().StaminaMax() ? 0xee3f3f : 0xffffff));
    _enterBtn->SetActive(true);
    _enterBtn->setEnabled(isEnabled);
  }
};
PART(UIUnitList);

// ---- what happens

class UIUnitListView : public UIPartyEditView {
  static constexpr int selectUnitTutorial = 39;

  Ref<UIUnitList> list_;
  // Both are still there after a look at a companion's status.
  Slots _slots{};
  float scrolled_ = 0;
  PartyEdit opened_;  // a copy: on the way home the edit is gone while the list still fades out

  void OnAwake() override { gsTutorial::InvalidTapInFirstTutorial(); }

  Task<> Load() override {
    co_await UnitGrid::Download();
    co_await UIView::Load();
  }

  void OnStart() override {
    list_ = Show<UIUnitList>(Resource::ui_unit_list);
    const auto opener = Holder()->PeekViewHistory();
    if (opener && opener->ViewId() == View::UIUnitEnhanceView)
      list_->Open({Text::VIEWCOMMENT_UnitEnhance, UnitGrid::MarkPartiesAndGreyAway, enhance});
    else if (edit())
      beginEdit();
    else
      list_->Open({Text::VIEWCOMMENT_UnitList, UnitGrid::MarkParties,
                   [](const gdUnit& unit) { UnitGrid::OpenStatus(unit, true); }, true});
    list_->SetScrollPosition(scrolled_);
    gsTutorial::CheckToPlayFirstTutorialInPass(selectUnitTutorial);
  }

  void OnViewChange(int) override {
    if (list_) scrolled_ = list_->ScrollPosition();
  }

  static void enhance(const gdUnit& unit) {
    if (gdUserData::Request().IsAway(unit.unit_id)) return;
    if (UIUnitEnhanceView::Open(unit.unit_id)) gsSound::PlaySE(SE::SE_OK);
  }

  bool isAllSlot() { return opened_.FocusSlotIdx == PartyEdit::WholeParty; }

  void beginEdit() {
    // What was chosen here goes with the party's changes, if those were dropped meanwhile.
    const PartyEdit before = std::exchange(opened_, *edit());
    if (gdParty(before.party).unit_id != gdParty(opened_.party).unit_id)
      _slots = isAllSlot() ? Slots{} : gdParty(opened_.party).unit_id;
    if (const auto header = UIHeaderTitle::GetUIHeaderTitle(Holder()))
      header->SetTitle(gdTable::GetString(isAllSlot() ? Text::VIEWTITLE_UnitList_EditAll
                                                      : Text::VIEWTITLE_UnitList_EditOne));
    list_->Open({isAllSlot() ? Text::VIEWCOMMENT_UnitListEditAll : Text::VIEWCOMMENT_UnitListEdit,
                 [this](auto& icon, const gdUnit& unit) { markSlot(icon, unit.unit_id); },
                 [this](const gdUnit& unit) { TapUnit(unit.unit_id); }});
    list_->_enterBtn->SetCallback([this] { enter(); });
    showSlots();
  }

  void markSlot(UIIconTemplete00Base& icon, std::uint16_t unit_id) {
    const int slot = slotOf(_slots, unit_id), focus = opened_.FocusSlotIdx;
    icon.IsUseParty(!isAllSlot() && slotOf(gdParty(opened_.party).unit_id, unit_id) >= 0);
    if (slot < 0) return;
    icon.IsActive(slot == focus);
    icon.IsDeactive(slot != focus);
    if (isAllSlot()) icon.EquipCount(slot + 1);
  }

  void TapUnit(std::uint16_t unit_id) {
    bsExclusiveOnClickMan::Reset();  // four are picked quickly
    const int held = slotOf(_slots, unit_id), free = isAllSlot() ? slotOf(_slots, 0) : opened_.FocusSlotIdx;
    if (held >= 0 && isAllSlot())
      _slots[held] = 0;
    else if (held < 0 && free >= 0)
      _slots[free] = unit_id;
    else
      return;
    gsSound::PlaySE(SE::SE_SELECT);
    list_->ResetListData();
    showSlots();
  }

  void showSlots() {
    list_->UpdateEnterButton(_slots, isAllSlot() ? slotOf(_slots, 0) < 0 : _slots[opened_.FocusSlotIdx] != 0);
  }

  void enter() {
    if (!edit() || !Holder()->BackView()) return;
    for (int slot = 0; const std::uint16_t unit_id : _slots) edit()->unit(slot++) = unit_id;
    gsSound::PlayPartyEditVoice(edit()->party, Table::eID_UnitVoice::Decided, edit()->FocusSlotIdx);
  }
};
PART(UIUnitListView);

}  // namespace
