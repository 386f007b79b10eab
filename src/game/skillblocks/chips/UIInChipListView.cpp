// All the chips that the player has.
#include "data/gdUserGeneral.h"
#include "game/Screens.h"
#include "game/skillblocks/chips/ChipFacts.h"
#include "game/skillblocks/chips/UIInChipDetailView.h"
#include "game/skillblocks/chips/UIInChipListBase.h"

// Adds to the shared list a count of chips held against the most that can be held, and the name of
// the chip in focus.
struct UIInChipList : UIInChipListBase {
  Get<Label> _nowHave{this, "anchor_top/block_a/label_num_01"};
  Get<Label> _maxHave{this, "anchor_top/block_a/label_num_02"};
  Get<Label> _forcusName{this, "anchor_top/block_name/1line/label_00"};

  UIInChipList() {
    grid.bind(this, "list_scroll/scrollview/grid");
    _sortBtn.bind(this, "anchor_top/btn_sort_00");
  }

  void OnAwake() override {
    UIInChipListBase::OnAwake();
    SetPageGuide(Text::VIEWCOMMENT_InChipList);
    // Both counts are read once, when the screen awakes; reloading the list after a sort doesn't
    // touch them.
    _nowHave->setText(std::to_string(gdUserData::Inchip().QelInchip.size()));
    _maxHave->setText(std::to_string(gdUserData::General().InchipHolderMax()));
  }

  void SetForcus(AuraItem target, bool isForce) override {
    UIInChipListBase::SetForcus(target, isForce);
    // Looked up from Forcus() after the base has run, not from `target`, so the name belongs to
    // the focus as the base has left it.
    const gdInchip* chip = ChipFacts::owned(Forcus());
    _forcusName->setText(chip ? ChipFacts::name(*chip) : "");
  }

  void OnLongTapButton(UIInChipList_Button& btn) override {
    gsSound::PlaySE(SE::SE_OK);
    // Must come before ChangeView(), since the detail view copies the number when it is
    // constructed.
    UIInChipDetailView::SetTarget(btn._data);
    ViewHolder()->ChangeView(View::UIInChipDetailView);
  }
};
PART(UIInChipList);

struct UIInChipListView : UIAuraViewListViewBase {};
PART(UIInChipListView);
