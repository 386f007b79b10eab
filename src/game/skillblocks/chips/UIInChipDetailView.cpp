#include "game/skillblocks/chips/UIInChipDetailView.h"

#include "engine/touch/Slider.h"
#include "entities/gdSkillBlock.h"
#include "game/Screens.h"
#include "game/skillblocks/blocks/UISkillBlockDetailView.h"
#include "game/skillblocks/chips/ChipFacts.h"
#include "ui/list/ValueRows.h"

// ---- what is seen

struct UIInChipDetail : UIBase {
  Ref<Label> _detail;
  Ref<Picture> _iconTex;
  Ref<Slider> _exp;
  Ref<SceneObject> _top, _rarity, _effectType, _rank, _rankHeading, _block;
  Ref<Toggle> _favoriteAlone, _favoriteInBlock, _favoriteBtn;  // the last is the one that is shown
  Ref<UICommonButton> _blockBtn;
  std::uint64_t target = 0;

  const Bindings& GetInitialData() const override {
    using Self = UIInChipDetail;
    static const Bindings all{Bind::get("subwin_01/scrollview/label_00", &Self::_detail),
                              Bind::get("anchor_btn_top", &Self::_top),
                              Bind::below("anchor_btn_top"),
                              Bind::get("pos_inchip", &Self::_iconTex),
                              Bind::get("subwin_00/exp", &Self::_exp),
                              Bind::get("subwin_00/rarity", &Self::_rarity),
                              Bind::get("subwin_00/type", &Self::_effectType),
                              Bind::get("subwin_00/win_rank", &Self::_rank),
                              Bind::get("subwin_00/heading", &Self::_rankHeading),
                              Bind::get("btn_fav", &Self::_favoriteAlone),
                              Bind::get("btn_block", &Self::_block),
                              Bind::get("btn_block/btn_fav", &Self::_favoriteInBlock),
                              Bind::add("btn_block/btn00_mini", &Self::_blockBtn)};
    return all;
  }

  void Init(const gdInchip& chip) {
    static const ValueRows<gdInchip> rows{
        {"sell/label_num_00", &gdInchip::SellPrice, "{0:#,0}"},
        {"subwin_00/Label_00", ChipFacts::name},
        {"subwin_00/label_num_00", &gdInchip::lv},
        {"subwin_00/label_num_02", ChipFacts::lvMax},
        {"subwin_00/data/label_num_00", &gdInchip::btl_power},
        {"subwin_00/data/label_num_01", &gdInchip::need_mop},
        {"subwin_00/data/label_num_02", ChipFacts::turn, ChipFacts::turnForm}};
    target = chip.inchip_no;
    rows.Show(_top, chip);
    SetPageGuide(Text::VIEWCOMMENT_InChipDetail);
    _detail->setText(ChipFacts::description(chip));
    _exp->setValue(target ? chip.ExpPercentage(0) : 0);
    ShowPicture(_iconTex, chip.Master()->icon);
    for (int i = 0; i < _rarity->childCount(); ++i) _rarity->child(i)->setActive(i < ChipFacts::rarity(chip));
    ChipFacts::showType(_effectType, chip);
    ChipFacts::showRank(_rank, chip);
    for (const auto& ofOwned : {_rank, _rankHeading}) ofOwned->setActive(target != 0);

    const auto slot = chip.EquipSlot();
    _block->setActive(slot.has_value());
    _favoriteAlone->object()->setActive(target && !slot);
    _favoriteBtn = slot ? _favoriteInBlock : _favoriteAlone;
    ChipFacts::showFavorite(_favoriteBtn, chip);
    _blockBtn->SetCallback([slot] {
      UISkillBlockDetailView::SetTarget(slot->skillblock_id);
      ViewHolder()->ChangeView(View::UISkillBlockDetailView);
    });
  }
};
PART(UIInChipDetail);

// ---- what happens

void UIInChipDetailView::OnStart() {
  const gdInchip* chip = ChipFacts::owned(target);
  const auto* row = master ? gdTable::Instance()->Inchip.Item(master) : nullptr;
  if (!chip && !row) return Holder()->BackViewSoon();
  panel_ = Show<UIInChipDetail>(Resource::ui_aura_inchip_data);
  panel_->Init(chip ? *chip : ChipFacts::ofMaster(*row));
}

void UIInChipDetailView::OnChangeViewPreProcess(int, bool, std::function<void()> changeViewProcess) {
  goOn_ = std::move(changeViewProcess);
  if (leaving_.finished()) leaving_ = run(leave());
}

Task<> UIInChipDetailView::leave() {
  if (panel_)
    if (!co_await ChipFacts::SaveFavorite(panel_->_favoriteBtn, panel_->target)) co_return;
  goOn_();
}

PART(UIInChipDetailView);
