#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/skillblocks/UIAuraViewListBase.h"
#include "ui/widgets/UICommonButton_CheckMark.h"

// A chip in any of their lists.
class UIInChipList_Button : public UIAuraViewListButtonBase {
 public:
  UIInChipList_Button();
  void SetData(AuraItem inchip_no) override;

 private:
  Get<SceneObject> _favorite, _levelTF;
  Get<Label> _level;
  Get<Picture> _iconTex;
};

// What these lists share: their cells and their order. Each binds `grid` and the two below.
class UIInChipListBase : public UIAuraViewListBase<UIInChipList_Button> {
 public:
  void OnAwake() override;

 protected:
  std::uint32_t ResId() const override;
  std::uint32_t FocusResId() const override;
  Items CreateDataList() override;
  void OnTapButton(UIInChipList_Button& btn) override;  // moves the focus
  void OnChangeButton(UIInChipList_Button& btn, AuraItem inchip_no) override;
  virtual bool IsUsedIcon(AuraItem inchip_no) const;  // it sits in a block

  Add<UICommonButton_CheckMark> _sortBtn;
};
