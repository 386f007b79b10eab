// Achievements in three tabs: those of the day, those for good and those of the week's event.
#include "data/gdAchievement.h"
#include "engine/touch/Slider.h"
#include "game/Screens.h"
#include "game/tutorial/gsTutorial.h"
#include "protocol/Achievement.h"
#include "protocol/StatusCode.h"
#include "tables/ids/eIdTutorial.h"
#include "ui/common/RewardCategory.h"
#include "ui/list/UIListBase.h"
#include "ui/list/UITabs.h"
#include "ui/widgets/UINoticeButton.h"

namespace {

// ---- the rules

enum AchievementTab { CategoryAchievementDaily, CategoryAchievementMain, CategoryAchievementEvent };

// A copy of the achievement's common part with the key to ask for its reward. Being a copy, it
// stays valid when the store is filled anew.
struct AchievementRow : gdAchievementBase {
  bsNetReqAchievementGet key;
  bool IsReady() const { return comp_flag && !get_flag; }
};
using AchievementRows = std::vector<AchievementRow>;

// Each group is followed by its items; those whose group isn't there come last.
template <class Groups, class Items>
AchievementRows inGroups(const Groups& groups, std::uint8_t groupType, auto idOfGroup, const Items& items,
                         std::uint8_t itemType, auto idOfItem, auto groupOfItem) {
  AchievementRows rows;
  for (const auto& group : groups) {
    rows.push_back({group, {groupType, group.*idOfGroup}});
    // Goes through all items for each group, so within a group they keep the order of the store.
    for (const auto& item : items)
      if (item.*groupOfItem == group.*idOfGroup) rows.push_back({item, {itemType, item.*idOfItem}});
  }
  // What counts is the group an item names, not its own id: item 1 of a missing group 9 lands here
  // even if there is a group 1.
  for (const auto& item : items)
    if (!groups.find(item.*groupOfItem)) rows.push_back({item, {itemType, item.*idOfItem}});
  return rows;
}

// Built from the store at each call. Groups are rows of their own, with a reward and a key type
// that differs from their items'.
AchievementRows achievementsOn(int tab) {
  using Get = bsNetReqAchievementGet;
  const gdUserDataAchievement& store = gdUserData::Achievement();
  if (tab == CategoryAchievementDaily)
    return inGroups(store.DailyGrp, Get::TypeDailyGrp, &gdAchievementDailyGrp::achievement_daily_grp_id,
                    store.Daily, Get::TypeDaily, &gdAchievementDaily::achievement_daily_id,
                    &gdAchievementDaily::achievement_daily_grp_id);
  if (tab == CategoryAchievementEvent)
    return inGroups(store.LimitGrp, Get::TypeLimitGrp, &gdAchievementLimitGrp::achievement_limit_grp_id,
                    store.Limit, Get::TypeLimit, &gdAchievementLimit::achievement_limit_id,
                    &gdAchievementLimit::achievement_limit_grp_id);
  AchievementRows rows;
  for (const auto& main : store.Main) rows.push_back({main, {Get::TypeMain, main.achievement_main_id}});
  // Received ones sink to the end; stable, so that both halves keep the order of the store.
  std::ranges::stable_partition(rows, [](const AchievementRow& row) { return !row.get_flag; });
  return rows;
}

// ---- what is seen

struct UIAchievementList00 : UIBase {
  Add<UICommonButton> menuBtn_{this, "menu_btn_parts00/menu_btn"};
  Add<UICommonButton> buttonGet_{menuBtn_, "btn_list_00"};
  Get<Label> buttonName_{menuBtn_, "btn_list_00/label_get"};
  Get<Picture> icon_{menuBtn_, "icon/ic"};
  Get<Label> itemNum_{menuBtn_, "label_num"};
  Get<Label> itemText_{menuBtn_, "label_00"};
  Get<Slider> progress_{menuBtn_, "subwin_bg/exp_gage"};
  Get<Label> goal_{menuBtn_, "subwin_bg/label_num_01"};
  Get<Label> now_{menuBtn_, "subwin_bg/label_num_02"};
  Get<SceneObject> black_{menuBtn_, "bg_black"};
  Get<SceneObject> groupMark_{menuBtn_, "group_frame"};

  // Sets every part that depends on the row, for both states, so nothing is left over if the same
  // button is filled again for another row.
  void SetListButton(const AchievementRow& row, const UICommonButton::OnTap& collect) {
    using Get = bsNetReqAchievementGet;
    // The text stops at the goal: a progress of 12 towards 10 reads 10 / 10.
    const std::uint32_t progress = std::min(row.progress, row.judge_value);
    ShowPicture(icon_, RewardCategory::GetIconResourceId(row.type, row.value));
    itemNum_->setText(std::to_string(row.num));
    itemText_->setText(row.description);
    now_->setText(std::to_string(progress));
    goal_->setText(std::to_string(row.judge_value));
    // The divisor is at least 1, so a goal of 0 doesn't divide by zero; 12 of 10 would give 1.2
    // and is cut to 1.
    progress_->setValue(std::min(1.f, static_cast<float>(row.progress) / std::max(row.judge_value, 1u)));
    buttonName_->setText(
        gdTable::GetString(row.get_flag ? Text::ACHIEVEMENT_Received : Text::ACHIEVEMENT_Get));
    buttonGet_->setEnabled(row.IsReady());
    buttonGet_->SetCallback(collect);
    // A tap anywhere on a ready row collects, not just one on its small button. Otherwise the
    // callback is taken away, so the row does nothing.
    menuBtn_->SetCallback(row.IsReady() ? collect : nullptr);
    black_->setActive(row.get_flag);
    groupMark_->setActive(row.key.type == Get::TypeDailyGrp || row.key.type == Get::TypeLimitGrp);
  }
};

// The page with its tabs, counters and list. It holds the rows of the chosen tab and hands a
// tapped one to onCollect, which the view must set before anything can be tapped.
struct UIAchievementMain : UIListBase {
  Get<Label> labelAchievementNum{this, "stock/label_num_00"};
  Get<Label> labelDailyNum{this, "am/num_daily_01"};
  Get<Label> labelDailyMax{this, "am/num_daily_02"};
  Get<Label> labelMainNum{this, "am/num_main_01"};
  Get<Label> labelMainMax{this, "am/num_main_02"};
  Get<Label> labelEventNum{this, "am/num_event_01"};
  Get<Label> labelEventMax{this, "am/num_event_02"};
  Get<SceneObject> eventEmpty_{this, "empty"};
  Add<UINoticeNormalButton> buttonCategoryDaily{this, "anchor_btn_top/tab/btn01_m_toggle"};
  Add<UINoticeNormalButton> buttonCategoryMain{this, "anchor_btn_top/tab/btn02_m_toggle"};
  Add<UINoticeNormalButton> buttonCategoryEvent{this, "anchor_btn_top/tab/btn03_m_toggle"};
  UITabs tabs;
  AchievementRows rows;
  std::function<void(const AchievementRow&)> onCollect;

  UIAchievementMain() { grid.bind(this, "list_scroll/scrollview/grid"); }

  void OnAwake() override {
    SetPageGuide(Text::VIEWCOMMENT_Achievement);
    AddRow<UIAchievementList00>(
        Resource::ui_list_21, "achievement_list_{0:D3}", [this](auto& row, int index) {
          // The tap carries a copy of the row as it was shown. With the index alone, a refill of
          // rows in between could make it collect a different achievement.
          row.SetListButton(rows[index], [this, shown = rows[index]] { onCollect(shown); });
        });
    // Lets a tap on the tab already chosen run the callback too, which brings its list back to the
    // top.
    tabs.ChoosesAgain = true;
    tabs.Set({{buttonCategoryDaily}, {buttonCategoryMain}, {buttonCategoryEvent}}, [this](int) {
      RefreshAchievementList();
      InitListData(std::ssize(rows));
    });
  }

  // The list stays where it is scrolled to.
  void RefreshAchievementList() {
    // rows is replaced before the list is told its new length, since the list reads rows by index.
    rows = achievementsOn(tabs.Selected());
    UpdateListData(std::ssize(rows));
    eventEmpty_->setActive(tabs.Selected() == CategoryAchievementEvent && rows.empty());
    // All three tabs are counted, whichever is open, so that the notices on the other tabs and the
    // total stay right after a reward.
    const int ready =
        showCounts(CategoryAchievementDaily, buttonCategoryDaily, labelDailyNum, labelDailyMax) +
        showCounts(CategoryAchievementMain, buttonCategoryMain, labelMainNum, labelMainMax) +
        showCounts(CategoryAchievementEvent, buttonCategoryEvent, labelEventNum, labelEventMax);
    labelAchievementNum->setText(std::to_string(ready));
  }

  // Gives how many of the tab's wait to be collected.
  static int showCounts(AchievementTab tab, Ref<UINoticeButton> button, Ref<Label> completed,
                        Ref<Label> all) {
    const AchievementRows counted = achievementsOn(tab);
    // Completed includes those already received; the notice below counts just those still to be
    // collected. Both include the group rows.
    completed->setText(std::to_string(std::ranges::count_if(counted, &AchievementRow::comp_flag)));
    all->setText(std::to_string(counted.size()));
    button->SetNoticeCount(static_cast<int>(std::ranges::count_if(counted, &AchievementRow::IsReady)));
    return button->NoticeCount();
  }
};
PART(UIAchievementMain);

// ---- what happens

class UIAchievementView : public UIView {
 public:
  bool IsTrans() const { return isBusy(); }  // a reward has been asked for

 private:
  Ref<UIAchievementMain> uiAchievementMain;

  void OnStart() override {
    uiAchievementMain = Show<UIAchievementMain>(Resource::ui_achievement);
    // Set right after the page is shown. A reward is asked for through runAlone, and IsTrans tells
    // others that the view is busy.
    uiAchievementMain->onCollect = [this](const AchievementRow& row) { runAlone(SeqAchievementGet(row)); };
    gsSound::PlaySE(SE::SE_UI_OPEN);
    run(SeqAchievementList());
  }

  // Asks for the lists and redraws. Without a reply the page stays as it is and no tutorial is
  // looked for. It also ends each collection that may have changed something, so the tutorial
  // check runs then too.
  Task<> SeqAchievementList() {
    if (!co_await netSeqAchievementList::Ask()) co_return;
    uiAchievementMain->RefreshAchievementList();
    gsTutorial::CheckToPlaySceneByTutorialInPass(Table::eIdTutorial::eT_SBAchevement);
  }

  // Takes the row by value: the coroutine lives on over its waits, when the caller's reference may
  // be gone.
  Task<> SeqAchievementGet(AchievementRow row) {
    const auto reply = co_await netSeqAchievementGet::Ask(row.key);
    if (reply) {
      const std::string name = RewardCategory::GetName(row.type, row.value, 0);
      co_await UIDialogHolder::Open({Dialog::ACHIEVEMENT_GET_SUCCESS, {name, row.num}});
    } else if (reply.StatusCode() == eStatusCodeTable::SC_Conflict) {
      // A conflict means that what is shown no longer fits the server's state, so after the dialog
      // the lists are asked for again, as after a success.
      co_await UIDialogHolder::Open(Dialog::ACHIEVEMENT_API409ERROR);
    } else {
      if (reply.StatusCode() == eStatusCodeTable::SC_ExceedBoxLimit)
        UIDialogHolder::Open(Dialog::ACHIEVEMENT_GIFTBOX_FULL);
      // A full gift box or another failure ends here without a new list: the row stays ready and
      // can be tapped again once there is room.
      co_return;
    }
    co_await SeqAchievementList();
  }
};
PART(UIAchievementView);

}  // namespace
