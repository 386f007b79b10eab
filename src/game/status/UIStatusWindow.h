#pragma once
#include "game/status/UIAvatarTopQelHex.h"
#include "ui/list/UIPager.h"
#include "ui/list/UITabs.h"

class Label;

// The window with five tabs in which companions and avatars are shown. Its pages know neither of them: they
// are filled from plain values. The fifth page, and the tab's name, are the screen's own.
//
//   struct UIUnitStatus : UIStatusWindow {
//     UIUnitStatus() {
//       _btnLast.bind(this, "main_window/tab/btn_get_item");
//       _last.bind(this, "main_window/tab_get_item");
//     }
//     void Init(const gdUnit& unit) {
//       _status->Show({.hp = std::to_string(unit.hp), …});
//       _last->Show<RewardCell>(Resource::ui_list_26, "list_reward_{0:D2}", 3, count, fill);
//       SelectFirstTab();

// Texts, so that a value can be kept secret.
struct UIStatus_Status : UIBase {
  struct Values {
    std::string hp, mop, charge, type, power, toughness, speed, technique, sense, mental;
  };
  void Show(const Values& values);
};

class UIStatus_Qel : public UIBase {
 public:
  UIStatus_Qel();
  void Show(const QelStatus& levels);
  void ShowInstead(const std::string& text);  // of each level, and no chart

 private:
  Ref<Label> label(int index) const;

  Add<UIAvatarTopQelHex> _hex;
};

class UIStatus_Skill : public UIBase {
 public:
  UIStatus_Skill();

  struct Skill {
    std::string name, ruby, cost;
    int turn = 0;  // in hundredths
    std::uint32_t icon = 0;
    bool isLocked = false;
    UICommonButton::OnTap tap = {};
  };
  void Show(std::vector<Skill> skills);  // the first three; an empty cell for none

 private:
  Get<Grid> _grid;
};

// Cells on pages side by side.
class UIStatus_Paged : public UIBase {
 public:
  UIStatus_Paged();

  template <class Cell>
  void Show(std::uint32_t res_id, const char* name, int perPage, int count,
            const std::function<void(Cell& cell, int index)>& fill) {
    for (int index = 0; const auto& cell : makeCells(res_id, name, perPage, count))
      fill(*cell->template add<Cell>(), index++);
  }
  void ResetPosition() { pager_->JumpTo(0); }

 private:
  std::vector<Ref<SceneObject>> makeCells(std::uint32_t res_id, const char* name, int perPage, int count);

  Add<UIPager> pager_;
  Add<UICommonButton> _leftBtn, _rightBtn;
  Get<SceneObject> _pageMarkerGrid;
};

struct UIStatus_Special : UIStatus_Paged {
  struct SkillSet {
    enum Kind { Skill, Equip, Locked, Empty };
    std::string description;
    Kind kind;
    UICommonButton::OnTap tap = {};
  };
  static constexpr int longest = 18;      // of a description; what is beyond is cut
  void Show(std::vector<SkillSet> sets);  // an empty cell for none
};

class UIStatusWindow : public UIBase {
 public:
  UIStatusWindow();

 protected:
  void SelectFirstTab();                           // once the pages are filled
  void Refill(const std::function<void()>& fill);  // later, on whatever tab; the window must be shown

  Add<UIStatus_Status> _status;
  Add<UIStatus_Qel> _qel;
  Add<UIStatus_Skill> _skill;
  Add<UIStatus_Special> _special;
  Add<UICommonButton> _btnLast;
  Add<UIStatus_Paged> _last;

 private:
  Add<UICommonButton> _btnStatus, _btnQel, _btnSkill, _btnSpecial;
  UITabs tabs_;
};
