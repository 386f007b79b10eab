#pragma once
#include "engine/ui/Sprite.h"
#include "ui/list/UIListBase.h"
#include "ui/view/UIView.h"
#include "ui/widgets/UICommonButton_DragStart.h"
#include "ui/widgets/UISkillBlockDragging.h"

// What the lists of skill blocks and of chips share: a focus with its marker, three gestures on each cell,
// and the place that the player finds again when he comes back. The layout's grid says how many stand in a
// line, and its child "empty" is shown when there is nothing to list.
//
//   struct UISkillBlockList : UIAuraViewListBase<UISkillBlockList_Button> {
//     // binds `grid`; an OnAwake of its own calls the frame's, which fills the list
//     std::uint32_t ResId() const override { return Resource::ui_list_06; }
//     Items CreateDataList() override { return UISkillBlockList_Sort::Result(); }
//     void OnTapButton(UISkillBlockList_Button& btn) override { SetForcus(btn._data, false); }
//   };

using AuraItem = std::uint64_t;  // the id of a block or the number of a chip; 0 is none

// The view of such a list.
class UIAuraViewListViewBase : public UIView {
 public:
  float resumeScrollPosition = 0;
};

// A cell.
class UIAuraViewListButtonBase : public UIBase {
 public:
  UIAuraViewListButtonBase();

  AuraItem _data = 0;
  Add<UICommonButton_DragStart> _btn;
  Get<SceneObject> _forcusTF, _usedIcon;
  Get<SceneObject> _deactive;  // each kind of cell binds its own

  virtual void SetData(AuraItem data) { _data = data; }

  void IsUsed(bool on) { _usedIcon->setActive(on); }
  void IsBlack(bool on) { _deactive->setActive(on); }  // it can't be chosen
  bool IsBlack() const { return _deactive->isActiveInTree(); }

  void OnAwake() override;
};

// All that doesn't depend on the kind of cell.
class UIAuraViewListFrame : public UIListBase {
 public:
  using Items = std::vector<AuraItem>;

  const Items& DataList() const { return _dataList; }
  void ReloadList();          // gathers them anew, and shows them from the top
  void ReloadListFixedPos();  // the same where it is

  AuraItem Forcus() const { return _forcus; }
  // Unless it is forced, the one that has the focus loses it.
  virtual void SetForcus(AuraItem target, bool isForce);

  void OnAwake() override;
  void update() override;

 protected:
  virtual std::uint32_t ResId() const = 0;                // of a cell
  virtual std::uint32_t FocusResId() const { return 0; }  // of the marker; asked at each change of the focus
  virtual Items CreateDataList() = 0;
  void ShowForcus(UIAuraViewListButtonBase& btn);

  Ref<UIAuraViewListViewBase> _parentView;

 private:
  Items _dataList;
  AuraItem _forcus = 0;
  Ref<SceneObject> _forcusObj;
};

// Its cells are named after what they show: "button_101".
template <class Button>
class UIAuraViewListBase : public UIAuraViewListFrame {
 public:
  void OnAwake() override {
    AddRow<Button>(ResId(), "button", [this](Button& btn, int index) {
      const AuraItem data = DataList()[static_cast<std::size_t>(index)];
      btn.object()->setName("button_" + std::to_string(data));
      btn._btn->SetCallback([this, &btn] { OnTapButton(btn); });
      btn._btn->SetCallbackLongTap([this, &btn] { OnLongTapButton(btn); });
      btn._btn->SetCallbackDragStart([this, &btn](Vec2 delta) { return OnDragStartButton(btn, delta); });
      OnChangeButton(btn, data);
    });
    UIAuraViewListFrame::OnAwake();
  }

 protected:
  virtual void OnTapButton(Button&) {}
  virtual void OnLongTapButton(Button&) {}
  virtual bool OnDragStartButton(Button&, Vec2 /*delta*/) { return false; }  // whether it takes the finger
  virtual void OnChangeButton(Button& btn, AuraItem data) {
    btn.SetData(data);
    ShowForcus(btn);
  }
};
