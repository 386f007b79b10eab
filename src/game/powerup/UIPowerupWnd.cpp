/*
 * Opens the window with the names and the levels before and after, and closes it by either of two
 * buttons. Open returns the window at once, and the caller then names its tabs with SetTabs and
 * fills the pages.
 */
#include "game/powerup/UIPowerupWnd.h"

#include "game/Screens.h"
#include "ui/list/ValueRows.h"

Ref<UIPowerupWnd> UIPowerupWnd::Open(const std::string& name1, const std::string& name2, PowerupLevel before,
                                     PowerupLevel after) {
  static const ValueRows<PowerupLevel> was{{"value_01", &PowerupLevel::lv},
                                           {"max_value_01", &PowerupLevel::lv_max}};
  // The new level has a table apart from the cap, because ShowPowerup is also given the old values
  // and Show is not.
  static const ValueRows<PowerupLevel> level{{"value_02", &PowerupLevel::lv}};
  static const ValueRows<PowerupLevel> cap{{"max_value_02", &PowerupLevel::lv_max}};

  const auto window = Create<UIPowerupWnd>(Resource::ui_equipment_making_dialog_02);
  const auto explain = window->object()->find("explain");
  // With an empty name2 the single label is seen, otherwise the pair below "unit_name". name1 is
  // written to both places.
  explain->find("label_00")->setActive(name2.empty());
  explain->find("label_00")->get<Label>()->setText(name1);
  explain->find("unit_name")->setActive(!name2.empty());
  explain->find("unit_name/label_00")->get<Label>()->setText(name1);
  explain->find("unit_name/label_01")->get<Label>()->setText(name2);
  was.Show(explain, before);
  level.ShowPowerup(explain, after, before);
  cap.Show(explain, after);
  return window;
}

void UIPowerupWnd::SetTabs(std::initializer_list<std::pair<const char*, const char*>> buttonsAndPages) {
  std::vector<UITabs::Tab> tabs;
  for (const auto& [name, page] : buttonsAndPages) {
    // Buttons are looked up below "tab", pages from the window's root. A button that isn't named
    // here keeps the state it has in the layout.
    const auto button = object()->find("tab")->find(name);
    button->setActive(true);
    tabs.push_back({button->add<UICommonButton>(), object()->find(page)});
  }
  _tabs.Set(std::move(tabs));
}

UIPowerupWnd::UIPowerupWnd() {
  _btn_close.bind(this, "btn_close_anchor/btn_close");
  _btn00.bind(this, "btn00");
}

void UIPowerupWnd::OnAwake() {
  for (const auto& button : {_btn_close, _btn00}) button->SetCallback([this] { Close(); });
}
