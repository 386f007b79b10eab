// All the chips that the player has.
#include "data/gdUserGeneral.h"
#include "game/Screens.h"
#include "game/skillblocks/chips/ChipFacts.h"
#include "game/skillblocks/chips/UIInChipDetailView.h"
#include "game/skillblocks/chips/UIInChipListBase.h"

struct UIInChipList : UIInChipListBase {
  Ref<Label> _nowHave, _maxHave, _forcusName;

  const Bindings& GetInitialData() const override {
    using Self = UIInChipList;
    static const Bindings all{Bind::get("list_scroll/scrollview/grid", &Self::grid),
                              Bind::below("anchor_top"),
                              Bind::get("block_a/label_num_01", &Self::_nowHave),
                              Bind::get("block_a/label_num_02", &Self::_maxHave),
                              Bind::add("btn_sort_00", &Self::_sortBtn),
                              Bind::get("block_name/1line/label_00", &Self::_forcusName)};
    return all;
  }

  void OnAwake() override {
    UIInChipListBase::OnAwake();
    SetPageGuide(Text::VIEWCOMMENT_InChipList);
    _nowHave->setText(std::to_string(gdUserData::Inchip().QelInchip.size()));
    _maxHave->setText(std::to_string(gdUserData::General().InchipHolderMax()));
  }

  void SetForcus(AuraItem target, bool isForce) override {
    UIInChipListBase::SetForcus(target, isForce);
    const gdInchip* chip = ChipFacts::owned(Forcus());
    _forcusName->setText(chip ? ChipFacts::name(*chip) : "");
  }

  void OnLongTapButton(UIInChipList_Button& btn) override {
    gsSound::PlaySE(SE::SE_OK);
    UIInChipDetailView::SetTarget(btn._data);
    ViewHolder()->ChangeView(View::UIInChipDetailView);
  }
};
PART(UIInChipList);

struct UIInChipListView : UIAuraViewListViewBase {};
PART(UIInChipListView);
