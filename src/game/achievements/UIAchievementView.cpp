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
    for (const auto& item : items)
      if (item.*groupOfItem == group.*idOfGroup) rows.push_back({item, {itemType, item.*idOfItem}});
  }
  for (const auto& item : items)
    if (!groups.find(item.*groupOfItem)) rows.push_back({item, {itemType, item.*idOfItem}});
  return rows;
}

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
  std::ranges::stable_partition(rows, [](const AchievementRow& row) { return !row.get_flag; });
  return rows;
}

// ---- what is seen

struct UIAchievementList00 : UIBase {
  Ref<Picture> icon_;
  Ref<Label> itemNum_, itemText_, buttonName_, goal_, now_;
  Ref<UICommonButton> buttonGet_, menuBtn_;
  Ref<Slider> progress_;
  Ref<SceneObject> black_, groupMark_;

  const Bindings& GetInitialData() const override {
    using Self = UIAchievementList00;
    static const Bindings all{
        Bind::below("menu_btn_parts00/menu_btn"),
        Bind::add("", &Self::menuBtn_),
        Bind::add("btn_list_00", &Self::buttonGet_),
        Bind::get("btn_list_00/label_get", &Self::buttonName_),
        Bind::get("icon/ic", &Self::icon_),
        Bind::get("label_num", &Self::itemNum_),
        Bind::get("label_00", &Self::itemText_),
        Bind::get("subwin_bg/exp_gage", &Self::progress_),
        Bind::get("subwin_bg/label_num_01", &Self::goal_),
        Bind::get("subwin_bg/label_num_02", &Self::now_),
        Bind::get("bg_black", &Self::black_),
        Bind::get("group_frame", &Self::groupMark_),
    };
    return all;
  }

  void SetListButton(const AchievementRow& row, const UICommonButton::OnTap& collect) {
    using Get = bsNetReqAchievementGet;
    const std::uint32_t progress = std::min(row.progress, row.judge_value);
    ShowPicture(icon_, RewardCategory::GetIconResourceId(row.type, row.value));
    itemNum_->setText(std::to_string(row.num));
    itemText_->setText(row.description);
    now_->setText(std::to_string(progress));
    goal_->setText(std::to_string(row.judge_value));
    progress_->setValue(std::min(1.f, static_cast<float>(row.progress) / std::max(row.judge_value, 1u)));
    buttonName_->setText(
        gdTable::GetString(row.get_flag ? Text::ACHIEVEMENT_Received : Text::ACHIEVEMENT_Get));
    buttonGet_->setEnabled(row.IsReady());
    buttonGet_->SetCallback(collect);
    menuBtn_->SetCallback(row.IsReady() ? collect : nullptr);
    black_->setActive(row.get_flag);
    groupMark_->setActive(row.key.type == Get::TypeDailyGrp || row.key.type == Get::TypeLimitGrp);
  }
};

struct UIAchievementMain : UIListBase {
  Ref<UINoticeNormalButton> buttonCategoryDaily, buttonCategoryMain, buttonCategoryEvent;
  Ref<Label> labelAchievementNum, labelDailyNum, labelDailyMax, labelMainNum, labelMainMax, labelEventNum,
      labelEventMax;
  Ref<SceneObject> eventEmpty_;
  UITabs tabs;
  AchievementRows rows;
  std::function<void(const AchievementRow&)> onCollect;

  const Bindings& GetInitialData() const override {
    using Self = UIAchievementMain;
    static const Bindings all{
        Bind::get("list_scroll/scrollview/grid", &Self::grid),
        Bind::get("stock/label_num_00", &Self::labelAchievementNum),
        Bind::get("am/num_daily_01", &Self::labelDailyNum),
        Bind::get("am/num_daily_02", &Self::labelDailyMax),
        Bind::get("am/num_main_01", &Self::labelMainNum),
        Bind::get("am/num_main_02", &Self::labelMainMax),
        Bind::get("am/num_event_01", &Self::labelEventNum),
        Bind::get("am/num_event_02", &Self::labelEventMax),
        Bind::get("empty", &Self::eventEmpty_),
        Bind::below("anchor_btn_top/tab"),
        Bind::add("btn01_m_toggle", &Self::buttonCategoryDaily),
        Bind::add("btn02_m_toggle", &Self::buttonCategoryMain),
        Bind::add("btn03_m_toggle", &Self::buttonCategoryEvent),
    };
    return all;
  }

  void OnAwake() override {
    SetPageGuide(Text::VIEWCOMMENT_Achievement);
    AddRow<UIAchievementList00>(
        Resource::ui_list_21, "achievement_list_{0:D3}", [this](auto& row, int index) {
          row.SetListButton(rows[index], [this, shown = rows[index]] { onCollect(shown); });
        });
    tabs.ChoosesAgain = true;
    tabs.Set({{buttonCategoryDaily}, {buttonCategoryMain}, {buttonCategoryEvent}}, [this](int) {
      RefreshAchievementList();
      InitListData(std::ssize(rows));
    });
  }

  // The list stays where it is scrolled to.
  void RefreshAchievementList() {
    rows = achievementsOn(tabs.Selected());
    UpdateListData(std::ssize(rows));
    ResetListData();
    eventEmpty_->setActive(tabs.Selected() == CategoryAchievementEvent && rows.empty());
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
    completed->setText(std::to_string(std::ranges::count_if(counted, &AchievementRow::comp_flag)));
    all->setText(std::to_string(counted.size()));
    button->SetNoticeCount(static_cast<int>(std::ranges::count_if(counted, &AchievementRow::IsReady)));
    return button->NoticeCount();
  }
};
PART(UIAchievementMain);

// ---- what happens

class UIAchievementView : public UIView {
  Ref<UIAchievementMain> uiAchievementMain;
  bool IsTrans = false;  // a reward has been asked for

  void OnStart() override {
    IsTrans = false;
    uiAchievementMain = Show<UIAchievementMain>(Resource::ui_achievement);
    uiAchievementMain->onCollect = [this](const AchievementRow& row) { run(SeqAchievementGet(row)); };
    gsSound::PlaySE(SE::SE_UI_OPEN);
    run(SeqAchievementList());
  }

  Task<> SeqAchievementList() {
    if (!co_await netSeqAchievementList::Ask()) co_return;
    uiAchievementMain->RefreshAchievementList();
    gsTutorial::CheckToPlaySceneByTutorialInPass(Table::eIdTutorial::eT_SBAchevement);
  }

  Task<> SeqAchievementGet(AchievementRow row) {
    if (std::exchange(IsTrans, true)) co_return;
    const auto reply = co_await netSeqAchievementGet::Ask(row.key);
    IsTrans = false;
    if (reply) {
      const std::string name = RewardCategory::GetName(row.type, row.value, 0);
      co_await UIDialogHolder::Open({Dialog::ACHIEVEMENT_GET_SUCCESS, {name, row.num}});
    } else if (reply.StatusCode() == eStatusCodeTable::SC_Conflict) {
      co_await UIDialogHolder::Open(Dialog::ACHIEVEMENT_API409ERROR);
    } else {
      if (reply.StatusCode() == eStatusCodeTable::SC_ExceedBoxLimit)
        UIDialogHolder::Open(Dialog::ACHIEVEMENT_GIFTBOX_FULL);
      co_return;
    }
    co_await SeqAchievementList();
  }
};
PART(UIAchievementView);

}  // namespace
