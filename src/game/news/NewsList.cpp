/*
 * Lists the player's news under the tabs for all, notices and events. A tab sets CurrentListKind,
 * the filtered items are counted, and each row then looks up its own item by index when it is
 * filled. Beside that a loop fetches the news whenever the schedule is due and leaves the reaction
 * to OnFetched. The news can therefore change between counting and filling, so rows check their
 * index and taps work on a copy.
 */
#include "game/news/NewsList.h"

#include "game/Screens.h"
#include "protocol/News.h"

namespace {

enum eUserDataNews_DispType : std::uint8_t { eString = 1, eBanner };

std::string labelOf(const gdNews& item) {
  // The icon is an index into this list: 4 gives NEWS_Event, while 6 or more falls back to the
  // first entry.
  constexpr int byIcon[] = {Text::NEWS_News,       Text::NEWS_Exclamation, Text::NEWS_News,
                            Text::NEWS_Management, Text::NEWS_Event,       Text::NEWS_Update};
  return gdTable::GetString(byIcon[item.icon < std::size(byIcon) ? item.icon : 0]);
}

struct UINewsList01 : UIBase {
  Add<UICommonButton> buttonDetail_{this, "menu_btn_parts00/menu_btn"};
  Get<Label> year_{buttonDetail_, "label_00"};
  Get<Label> month_{buttonDetail_, "label_01"};
  Get<Label> day_{buttonDetail_, "label_03"};
  Get<Label> hour_{buttonDetail_, "label_04"};
  Get<Label> minutes_{buttonDetail_, "label_06"};
  Get<Label> categoryName_{buttonDetail_, "label_cate"};
  Get<Sprite> categoryColor_{buttonDetail_, "category"};
  Get<Picture> banner_{buttonDetail_, "banner_00/background"};
  Get<SceneObject> new_{buttonDetail_, "label_new"};
  Get<Label> text_{buttonDetail_, "label_text"};

  // Sets each part both on and off, because a row is filled again with a different item when the
  // tab changes. Text and banner exclude each other.
  void InitListButton(const gdNews& item) {
    year_->setText(item.op_date.text("yyyy"));
    month_->setText(item.op_date.text("MM"));
    day_->setText(item.op_date.text("dd"));
    hour_->setText(item.op_date.text("HH"));
    minutes_->setText(item.op_date.text("mm"));
    categoryName_->setText(labelOf(item));
    categoryColor_->setSpriteName(item.category == eEvent ? "news_cate_01" : "news_cate_00");
    new_->setActive(item.is_new);
    text_->setText(item.summary);
    text_->object()->setActive(item.disp_type == eString);
    ShowPicture(banner_, item.disp_type == eBanner ? item.banner_res : 0);
  }
};

}  // namespace

NewsList::NewsList() {
  grid.bind(this, "list_scroll/scrollview/grid");
  buttonCategoryAll.bind(this, "anchor_btn_top/tab/btn01_m_toggle");
  buttonCategoryNotice.bind(this, "anchor_btn_top/tab/btn02_m_toggle");
  buttonCategoryEvent.bind(this, "anchor_btn_top/tab/btn03_m_toggle");
}

void NewsList::OnAwake() {
  SetPageGuide(Text::VIEWCOMMENT_Notice);
  AddRow<UINewsList01>(Resource::ui_list_01, "gift_news_list_{0:D3}", [this](auto& row, int index) {
    // The news may have become fewer since the rows were counted.
    const auto items = listed();
    // Must come before the access below: an index past the end would read outside the list, so
    // such a row loses its button and is left as it was.
    row.buttonDetail_->SetActive(index < std::ssize(items));
    if (index >= std::ssize(items)) return;
    row.InitListButton(*items[index]);
    // The item is copied into the callback, since the pointer leads into the list of news, which
    // may have changed by the time of the tap.
    row.buttonDetail_->SetCallback([this, item = *items[index]] { OnClickDetailButton(item); });
  });
  for (const auto& tab : {buttonCategoryAll, buttonCategoryNotice, buttonCategoryEvent})
    tab->SetNoticeDepth(52);
  // Tapping the chosen tab runs the callback, too, which counts the rows anew and scrolls to the
  // top.
  tabs.ChoosesAgain = true;
  tabs.Set({{buttonCategoryAll}, {buttonCategoryNotice}, {buttonCategoryEvent}}, [this](int category) {
    // The position of a tab is its category. OnTabLeft gets the old one, and the new one is
    // already set for the count that follows.
    OnTabLeft(std::exchange(CurrentListKind, category));
    RefreshNewsList();
    SetScrollPosition(0);
  });
  AddBadges();
  run(UpdateNewsList());
}

Task<> NewsList::UpdateNewsList() {
  for (;;) {
    co_await until([this] { return schedule.IsDue(); });
    // After a failure OnFetched is skipped, and the loop waits until the schedule is due again.
    if (co_await schedule.Fetch(netSeqNewsList::Ask())) OnFetched();
  }
}

// The pointers lead into the user's news and hold only until that list changes, so callers use
// them at once.
std::vector<const gdNews*> NewsList::listed() const {
  std::vector<const gdNews*> items;
  for (const gdNews& item : gdUserData::News().News)
    if (CurrentListKind == eAll || item.category == CurrentListKind) items.push_back(&item);
  return items;
}

void NewsList::RefreshNewsList() { UpdateListData(std::ssize(listed())); }

void NewsList::AddBadges() {
  // Marks are only added here, to the tab of all and to the item's own; none is taken away.
  for (const gdNews& item : gdUserData::News().News)
    if (item.is_new)
      for (const int category : {int{eAll}, int{item.category}}) UpdateBaggeDisp(category, true);
}

void NewsList::UpdateBaggeDisp(int category, bool flag) {
  const std::array buttons{buttonCategoryAll, buttonCategoryNotice, buttonCategoryEvent};
  // An item of a category without a tab, such as 3, is still listed under all but marks no tab of
  // its own.
  if (category < std::ssize(buttons)) buttons[category]->SetNoticeExclamationMark(flag);
}
