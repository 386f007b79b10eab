/*
 * Fills a page about one chip, either an owned one or one made from its table row. OnStart() picks
 * the chip and hands it to UIInChipDetail::Init(), which fills the labels, chooses the favourite
 * toggle and links to the block that holds the chip. The favourite mark is saved only on the way
 * out: leave() holds the change of view back until SaveFavorite() has answered.
 */
#include "game/skillblocks/chips/UIInChipDetailView.h"

#include "engine/touch/Slider.h"
#include "entities/gdSkillBlock.h"
#include "game/Screens.h"
#include "game/skillblocks/blocks/UISkillBlockDetailView.h"
#include "game/skillblocks/chips/ChipFacts.h"
#include "ui/list/ValueRows.h"

// ---- what is seen

struct UIInChipDetail : UIBase {
  Get<Label> _detail{this, "subwin_01/scrollview/label_00"};
  Get<SceneObject> _top{this, "anchor_btn_top"};
  Get<Picture> _iconTex{_top, "pos_inchip"};
  Get<Slider> _exp{_top, "subwin_00/exp"};
  Get<SceneObject> _rarity{_top, "subwin_00/rarity"};
  Get<SceneObject> _effectType{_top, "subwin_00/type"};
  Get<SceneObject> _rank{_top, "subwin_00/win_rank"};
  Get<SceneObject> _rankHeading{_top, "subwin_00/heading"};
  Get<Toggle> _favoriteAlone{_top, "btn_fav"};
  Get<SceneObject> _block{_top, "btn_block"};
  Get<Toggle> _favoriteInBlock{_top, "btn_block/btn_fav"};
  Add<UICommonButton> _blockBtn{_top, "btn_block/btn00_mini"};
  Ref<Toggle> _favoriteBtn;  // the one of the two that is shown
  std::uint64_t target = 0;

  void Init(const gdInchip& chip) {
    static const ValueRows<gdInchip> rows{
        {"sell/label_num_00", &gdInchip::SellPrice, "{0:#,0}"},
        {"subwin_00/Label_00", ChipFacts::name},
        {"subwin_00/label_num_00", &gdInchip::lv},
        {"subwin_00/label_num_02", ChipFacts::lvMax},
        {"subwin_00/data/label_num_00", &gdInchip::btl_power},
        {"subwin_00/data/label_num_01", &gdInchip::need_mop},
        {"subwin_00/data/label_num_02", ChipFacts::turn, ChipFacts::turnForm}};
    // 0 stands for a chip that is not owned: its experience then reads 0, and its rank, the
    // heading and the lone favourite button are hidden.
    target = chip.inchip_no;
    rows.Show(_top, chip);
    SetPageGuide(Text::VIEWCOMMENT_InChipDetail);
    _detail->setText(ChipFacts::description(chip));
    _exp->setValue(target ? chip.ExpPercentage(0) : 0);
    ShowPicture(_iconTex, chip.Master()->icon);
    // With rarity 3, children 0, 1 and 2 are on and the rest are off.
    for (int i = 0; i < _rarity->childCount(); ++i) _rarity->child(i)->setActive(i < ChipFacts::rarity(chip));
    ChipFacts::showType(_effectType, chip);
    ChipFacts::showRank(_rank, chip);
    for (const auto& ofOwned : {_rank, _rankHeading}) ofOwned->setActive(target != 0);

    const auto slot = chip.EquipSlot(gdUserData::Belongings());
    _block->setActive(slot.has_value());
    _favoriteAlone->object()->setActive(target && !slot);
    _favoriteBtn = slot ? _favoriteInBlock : _favoriteAlone;
    ChipFacts::showFavorite(_favoriteBtn, chip);
    // The callback keeps its own copy of the slot and may dereference it, since the button is
    // shown only when there is one.
    _blockBtn->SetCallback([slot] {
      UISkillBlockDetailView::SetTarget(slot->skillblock_id);
      ViewHolder()->ChangeView(View::UISkillBlockDetailView);
    });
  }
};
PART(UIInChipDetail);

// ---- what happens

void UIInChipDetailView::OnStart() {
  const auto [target, master] = shown_;
  const gdInchip* chip = ChipFacts::owned(target);
  const auto* row = master ? gdTable::Instance()->Inchip.Item(master) : nullptr;
  // Without chip or row no panel is made; panel_ stays null, and leave() then goes on without
  // saving.
  if (!chip && !row) return Holder()->BackViewSoon();
  panel_ = Show<UIInChipDetail>(Resource::ui_aura_inchip_data);
  panel_->Init(chip ? *chip : ChipFacts::ofMaster(*row));
}

void UIInChipDetailView::OnChangeViewPreProcess(int, bool, std::function<void()> changeViewProcess) {
  // Stored before leave() starts, because leave() calls it at once when there is no panel.
  goOn_ = std::move(changeViewProcess);
  runAlone(leave());
}

Task<> UIInChipDetailView::leave() {
  // A false answer ends here without goOn_, so the player stays on this page.
  if (panel_)
    if (!co_await ChipFacts::SaveFavorite(panel_->_favoriteBtn, panel_->target)) co_return;
  goOn_();
}

PART(UIInChipDetailView);
