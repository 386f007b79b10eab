/*
 * Shows one tab's page and checkmark at a time; Set wires the buttons to Select, which moves both
 * and then tells the callback.
 */
#include "ui/list/UITabs.h"

#include "ui/widgets/bsExclusiveOnClickMan.h"

void UITabs::Set(std::vector<Tab> tabs, std::function<void(int)> chosen, int first) {
  tabs_ = std::move(tabs);
  chosen_ = std::move(chosen);
  // So that Select(first) below isn't taken for a repeat.
  selected_ = -1;
  for (int i = 0; i < std::ssize(tabs_); ++i)
    tabs_[static_cast<std::size_t>(i)].button->SetCallback([this, i] {
      bsExclusiveOnClickMan::Reset();
      Select(i);
    });
  Select(first);
}

void UITabs::Select(int tab) {
  if (std::exchange(selected_, tab) == tab && !ChoosesAgain) return;
  for (int i = 0; i < std::ssize(tabs_); ++i) {
    const auto& [button, page] = tabs_[static_cast<std::size_t>(i)];
    button->object()->find("checkmark")->setActive(i == tab);
    page->setActive(i == tab);
  }
  // Calls a copy, which stays valid even if the callback calls Set and replaces chosen_.
  if (const auto tell = chosen_) tell(tab);
}
