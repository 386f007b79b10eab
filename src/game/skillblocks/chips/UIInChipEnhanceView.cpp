// Feeds the chips in the strip to another one. Until that is chosen, the list is for choosing it.
#include "data/gdUserGeneral.h"
#include "engine/touch/Slider.h"
#include "game/Screens.h"
#include "game/skillblocks/chips/ChipFacts.h"
#include "game/skillblocks/chips/UIInChipPowerupEffect.h"
#include "game/skillblocks/chips/UIInChipViewListBase.h"
#include "game/tutorial/gsTutorial.h"
#include "rules/Growth.h"
#include "tables/ids/eIdTutorial.h"
#include "ui/common/RedIf.h"
#include "ui/list/ValueRows.h"

struct UIInChipEnhance;

// Keeps the chosen chip's number, 0 while there is none, and runs the feeding. The screen holds no
// copy of that number but reads and writes it here through View().
struct UIInChipEnhanceView : UIInChipViewListViewBase {
  std::uint64_t _target = 0;

  void OnStart() override;
  Task<> Connect(Ref<UIInChipEnhance> screen);
};

// ---- what is seen

struct UIInChipEnhance : UIInChipViewListBase {
  struct Target : UIBase {
    Get<Widget> _area{this, "bg"};
    Add<UIInChipList_Slot::Slot> _icon{this, "ic_frame_00"};
    Get<Label> _name{this, "name_value"};
    Get<Slider> _expPer{this, "date/exp_gage"};
    Get<Slider> _expPerAdd{this, "date/exp_gage_y"};
    Get<Label> _expNum{this, "date/exp/value"};

    // Null means that no chip is chosen: the name becomes a prompt, the hint appears and the
    // groups with figures are hidden, so their old values need no clearing.
    void Set(const gdInchip* chip) {
      static const ValueRows<gdInchip> rows{{"label_num_00", ChipFacts::rarity},
                                            {"date/level/before/value", &gdInchip::lv},
                                            {"date/level/before/max_value", ChipFacts::lvMax},
                                            {"date/level/after/max_value", ChipFacts::lvMax},
                                            {"status/senryoku/value", &gdInchip::btl_power},
                                            {"status/aura/value", &gdInchip::need_mop},
                                            {"status/turn/value", ChipFacts::turn, ChipFacts::turnForm}};
      _icon->Set(chip ? chip->inchip_no : 0);
      _name->setText(chip ? ChipFacts::name(*chip) : gdTable::GetString(Text::INCHIP_ENHANCE_TARGETSELECT));
      for (const char* ofChip : {"date", "icon_rare", "label_num_00", "status"})
        object()->find(ofChip)->setActive(chip);
      object()->find("hint")->setActive(!chip);
      if (chip) rows.Show(object(), *chip);
    }

    // What these materials would bring; whether it is the chip's highest level.
    bool SetElements(const gdInchip& chip, const std::vector<std::uint64_t>& materials) {
      using Rows = ValueRows<gdInchip>;
      static const Rows level{{"date/level/after/value", &gdInchip::lv}};
      static const Rows values{
          {"status/senryoku/value_after", &gdInchip::btl_power},
          Rows::Row("status/aura/value_after", &gdInchip::need_mop).reversed(),
          Rows::Row("status/turn/value_after", ChipFacts::turn, ChipFacts::turnForm).reversed()};
      const gdTable& tables = *gdTable::Instance();
      std::uint32_t added = 0;
      // Each number must still belong to an owned chip, as the result of owned() is dereferenced
      // unchecked.
      for (const std::uint64_t no : materials) added += rules::materialExp(tables, *ChipFacts::owned(no));
      // The experience goes to a copy, so the preview leaves the player's own chip as it is.
      gdInchip grown = chip;
      rules::addExp(tables, grown, added);

      _expPer->setValue(chip.ExpPercentage(0));
      _expPerAdd->setValue(chip.ExpPercentage(added));
      _expNum->setText("+" + std::to_string(added));
      level.Show(object(), grown);
      values.ShowPowerup(object(), grown, chip);
      // For a chip at level 28 of 30, materials that bring it to 30 give true, and those that
      // bring it to 29 give false.
      return grown.lv >= ChipFacts::lvMax(chip);
    }
  };

  Add<Target> _target{this, "item"};
  Get<SceneObject> _slotTF{this, "subwin"};
  Get<Label> _useMoney{this, "subwin/label_num_00"};
  Get<SceneObject> _enhanceBtnWarning{this, "anchor_btn_bottom/error"};
  Add<UICommonButton> _enhanceBtn{this, "anchor_btn_bottom/btn00_m"};
  bool _isMaxLevel = false;

  UIInChipEnhance() {
    _slots.bind(this, "subwin/icon_pos");
    _slotArea.bind(this, "subwin/bg_01");
  }

  void OnAwake() override {
    // The handler passes 0 to choose(), which gives the chosen chip up and returns the list to
    // choosing.
    _target->_icon->Init(SlotGestures([this](std::uint64_t) { choose(0); }));
    UIInChipViewListBase::OnAwake();
    SetPageGuide(Text::VIEWCOMMENT_InChipEnhance);
  }

  // Null both when nothing is chosen and when the chosen chip is no longer owned; the methods
  // below take either as the choosing phase.
  const gdInchip* target() const { return ChipFacts::owned(View().as<UIInChipEnhanceView>()->_target); }
  // The chip is taken out of the strip as well, so that it can't be fed to itself.
  void choose(std::uint64_t inchip_no) {
    View().as<UIInChipEnhanceView>()->_target = inchip_no;
    strip().Remove(inchip_no);
    SetScrollPosition(0);  // it is another list from here on
  }

  // While choosing, each chip is listed, even one in a block. Afterwards the base's rule applies,
  // and the chosen chip and those sitting in blocks drop out. Comparing addresses works because
  // target() points at the owned chip itself.
  bool IsListed(const gdInchip& chip) const override {
    return !target() ||
           (UIInChipViewListBase::IsListed(chip) && &chip != target() && !IsUsedIcon(chip.inchip_no));
  }
  // Nothing is black while choosing, so a favourite can be the one that grows but not be fed. Once
  // the materials in the strip reach the highest level, every chip turns black, as more would add
  // nothing.
  bool IsBlack(const gdInchip& chip) const override {
    return target() && (_isMaxLevel || chip.is_favorite || UIInChipViewListBase::IsBlack(chip));
  }
  // Follows the same two phases as Put(): first the frame of the chosen chip, then the strip.
  Ref<Widget> DropArea() const override { return target() ? _slotArea : _target->_area; }
  // The first chip put becomes the chosen one; later ones go into the strip by way of the base.
  bool Put(const gdInchip& chip) override {
    if (target()) return UIInChipViewListBase::Put(chip);
    choose(chip.inchip_no);
    return true;
  }

  // Works out everything that depends on the chosen chip and the strip: preview, price and button.
  // It also sets _isMaxLevel, which IsBlack() reads.
  void OnChangeSlot() override {
    const gdInchip* chip = target();
    const auto materials = strip().GetChips();
    _target->Set(chip);
    _slotTF->setActive(chip);
    _isMaxLevel = chip && _target->SetElements(*chip, materials);

    // Without a chosen chip the price is 0, which can't exceed the player's money, so no warning
    // is shown.
    const std::uint64_t price = chip ? rules::feedingPrice(*gdTable::Instance(), *chip, materials.size()) : 0;
    const bool isTooDear = price > gdUserData::General().Dovin();
    _useMoney->setText(redIf(isTooDear, formatText("{0:#,0}", price)));
    _enhanceBtnWarning->setActive(isTooDear);
    // Asks for the chip's present level, not _isMaxLevel: at 28 of 30 with materials that reach
    // 30, the strip takes no more, yet the button must stay enabled to feed them.
    _enhanceBtn->setEnabled(chip && chip->lv < ChipFacts::lvMax(*chip) && !materials.empty() && !isTooDear);
  }

  DialogReplaceText question() const {
    return {Dialog::INCHIP_ENHANCE_CHECK,
            {_useMoney->text(), WarningText([](int rank) { return rank < 5; })}};
  }
};
PART(UIInChipEnhance);

// ---- what happens

void UIInChipEnhanceView::OnStart() {
  const auto screen = Show<UIInChipEnhance>(Resource::ui_aura_inchip_strengthening);
  screen->_enhanceBtn->SetCallback([=, this] { run(Connect(screen)); });
  gsTutorial::CheckToPlaySceneByTutorialInPass(Table::eIdTutorial::eT_SBInchipPowerUp);
}

// The view runs it, since the show hides the screen.
Task<> UIInChipEnhanceView::Connect(Ref<UIInChipEnhance> screen) {
  // A copy, because feeding changes the owned chip and the result needs the values from before.
  // The pointer isn't null here, as the button is enabled only with a chosen chip.
  const gdInchip before = *screen->target();
  const auto materials = resumeSlotChips.GetChips();
  // Any other answer leaves the chosen chip and the strip as they were.
  if (co_await UIDialogHolder::OpenVariable(screen->question()) != UINormalDialog::Right) co_return;
  const bool hasGrown = co_await UIInChipPowerupEffect::Open(before, materials);
  // Emptied before Refresh(), so that the screen isn't filled from the numbers of chips that have
  // been used up. This happens whether or not the chip has grown.
  resumeSlotChips.RemoveAll();
  screen->Refresh();
  if (hasGrown) UIInChipPowerupEffect::OpenResult(before);
}

PART(UIInChipEnhanceView);
