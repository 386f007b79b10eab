/*
 * Joins a row of tabs to a grid of icons, and gathers the player's card files for download before
 * the view itself loads.
 */
#include "game/items/UIIconTabs.h"

#include "game/Screens.h"
#include "game/download/gsDownload.h"

UIIconTabs::UIIconTabs() {
  icons.bind(this, "list_win/scrollview/grid");
  tabRow_.bind(this, "sort_grid");
}

void UIIconTabs::Init(int guideText, std::function<void(int)> chosen, int first) {
  SetPageGuide(guideText);
  std::vector<UITabs::Tab> all;
  // A tab's number is its place among the children.
  for (const auto& child : tabRow_->children()) all.push_back({child->getOrAdd<UICommonButton>()});
  tabs.Set(std::move(all), std::move(chosen), first);
}

Task<> UIIconTabsView::Load() {
  gsDownload::Gather gather;
  gsDownload::UtilGatherAddUserDataSpCard(gather);
  co_await gsDownload::CheckAndDownload(gather);
  co_await UIView::Load();
}
