#pragma once
#include "data/gdHome.h"
#include "engine/ui/Label.h"
#include "ui/common/TimedFetch.h"
#include "ui/list/UIListBase.h"
#include "ui/list/UITabs.h"
#include "ui/widgets/UINoticeButton.h"

enum eUserDataNews_Category : std::uint8_t { eAll, eNotice, eEvent };

// The news under three tabs, fetched anew as long as they are shown. The news view and the maintenance scene
// each say what follows a fetch and a tap.
class NewsList : public UIListBase {
 public:
  NewsList();
  void OnAwake() override;

 protected:
  virtual void OnFetched() = 0;
  virtual void OnClickDetailButton(const gdNews& item) = 0;
  virtual void OnTabLeft(int /*category*/) {}

  void RefreshNewsList();  // counts the chosen tab's items, and shows them
  void AddBadges();        // to the tabs that have something unread
  void UpdateBaggeDisp(int category, bool flag);

 private:
  std::vector<const gdNews*> listed() const;
  Task<> UpdateNewsList();

  Add<UINoticeNormalButton> buttonCategoryAll, buttonCategoryNotice, buttonCategoryEvent;
  UITabs tabs;
  int CurrentListKind = eAll;
  TimedFetch schedule;
};
