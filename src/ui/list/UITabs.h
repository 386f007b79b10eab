#pragma once
#include "ui/widgets/UICommonButton.h"

// Buttons of which one is chosen, from the start on, and what each of them shows. The chosen one has its
// "checkmark".
//
//   tabs_.Set({{btnStatus_, status_}, {btnSkill_, skill_}});
//   tabs_.Set({{btnAll_}, {btnItem_}}, [this](int tab) { list_->InitListData(count(tab)); });
class UITabs {
 public:
  struct Tab {
    Ref<UICommonButton> button;
    Ref<SceneObject> page = {};
  };

  UITabs() = default;
  UITabs(const UITabs&) = delete;  // its buttons know where it is

  void Set(std::vector<Tab> tabs, std::function<void(int tab)> chosen = {}, int first = 0);
  void Select(int tab);  // nothing new when it is the chosen one
  int Selected() const { return selected_; }

  bool ChoosesAgain = false;  // on: `chosen` also hears of the one that is chosen already

 private:
  std::vector<Tab> tabs_;
  std::function<void(int tab)> chosen_;
  int selected_ = -1;
};
