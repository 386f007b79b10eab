/*
 * Lets the player spend an avatar's points in a window with two tabs, one for stats and one for
 * Qel levels. Each tab owns a GrowthPlan. The buttons of its rows change that plan, and the tab
 * then redraws all rows from it, so the widgets count nothing themselves. OK sends the tab's plan,
 * and OnGrown tells the window's owner when the server has taken it. UpdateTop2Powerup makes both
 * plans and has to run before anything can be planned.
 */
#include "game/avatars/growth/UIAvatarPowerup.h"

#include "data/gdUserDataAvatar.h"
#include "engine/touch/Slider.h"
#include "game/Screens.h"
#include "game/avatars/growth/GrowthPlan.h"
#include "game/header/UIHeaderTitle.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/ids/eIdTutorial.h"
#include "ui/widgets/UICommonButton_Repeat.h"
#include "ui/widgets/bsExclusiveOnClickMan.h"

// One row of a plan.
struct UIAvatarPowerupPoint : UIBase {
  Add<UICommonButton_Repeat> _buttonPlus{this, "btn_plus"};
  Add<UICommonButton_Repeat> _buttonMinus{this, "btn_minus"};
  // Two looks of the same number, of which one is shown: this one while steps are planned, the
  // other at 0.
  Get<SceneObject> _input_on{this, "input_on"};
  Get<Label> plannedOn_{this, "input_on/num"};
  Get<SceneObject> _input_off{this, "input_off"};
  Get<Label> plannedOff_{this, "input_off/num"};
  Get<Label> value_{this, "label_num"};
  Get<Label> price_{this, "more_pt/num"};
  Get<Sprite> speciality_{this, "speciality"};

  // Sets everything from the plan and remembers nothing, so it can be called after any change. All
  // rows need it then, as a step in one leaves fewer points for the others.
  void Show(const GrowthPlan& plan, int number) {
    // By grade; the normal one has no mark.
    constexpr const char* icons[] = {"avatar_specialty04", "avatar_specialty00", "avatar_specialty01", "",
                                     "avatar_specialty02", "avatar_specialty03"};
    const GrowthPlan::Row& row = plan[number];
    // The grade comes from a table and is checked against the list, so a higher one than the six
    // known here shows no mark.
    speciality_->setSpriteName(row.grade < std::ssize(icons) ? icons[row.grade] : "");
    value_->setText(plan.hasAvatar() ? std::to_string(row.value()) : "-");
    price_->setText(std::to_string(plan.nextPrice(number)));
    for (const auto& label : {plannedOn_, plannedOff_})
      label->setText(row.grows() ? std::to_string(row.planned) : "-");
    _input_on->setActive(row.planned > 0);
    _input_off->setActive(row.planned == 0);
    _buttonMinus->SetActive(row.planned > 0);
    // Hidden for each reason that canRaise knows: no growth, the cap, or too few points.
    _buttonPlus->SetActive(plan.canRaise(number));
  }
};

// A plan with its rows and buttons: the same for stats and for Qel levels.
class UIAvatarPowerupTab : public UIBase {
 public:
  // Set from outside by the window. OnReset has to follow, or the rows go on showing the old plan.
  GrowthPlan plan;
  Add<UICommonButton> _buttonOK{this, "btn_ok"};

  void OnAwake() override {
    _buttonReset->SetCallback([this] { OnReset(); });
    for (int row = 0; row < GrowthPlan::RowCount; ++row) {
      // The row is captured by value, as the loop's variable is gone when the button is pressed.
      _listPointUI[row]->_buttonPlus->SetCallback([this, row] { step(row, true); });
      _listPointUI[row]->_buttonMinus->SetCallback([this, row] { step(row, false); });
    }
  }

  void OnReset() {
    plan.reset();
    // The list is emptied first. Numbers that have already floated away destroyed themselves, and
    // their references test as false.
    for (const auto& number : std::exchange(floating_, {}))
      if (number) number->destroy();
    UpdateInfo();
  }

 private:
  void UpdateInfo() {
    for (int row = 0; row < GrowthPlan::RowCount; ++row) _listPointUI[row]->Show(plan, row);
    rest_->setText(plan.hasAvatar() ? std::to_string(plan.pointsLeft()) : "-");
    // With nothing planned there is nothing to send or to take back.
    for (const auto& button : {_buttonOK, _buttonReset}) button->setEnabled(!plan.isEmpty());
  }

  void step(int row, bool isPlus) {
    bsExclusiveOnClickMan::Reset();  // one can tap quickly
    // The price is read off the points: 3 before and 2 after make 1. For a step taken back the
    // difference is positive, hence the abs below.
    const std::int64_t before = plan.pointsLeft();
    // A refused step leaves the plan as it was, so there is nothing to redraw and no price to
    // show.
    if (!(isPlus ? plan.raise(row) : plan.lower(row))) return;
    UpdateInfo();
    StartEffect(isPlus ? _rest_gain : _rest_lose, isPlus ? 4 : 3, std::abs(plan.pointsLeft() - before));
  }

  // The price floats away from the points that are left.
  void StartEffect(Ref<SceneObject> model, int group, std::int64_t price) {
    // A copy for each step, so that several can float at once when a button is held. The model
    // stays as it is for the next.
    const auto number = model->clone(model->parent());
    number->setActive(true);
    number->get<Label>()->setText(std::to_string(price));
    const auto tween = number->add<UITweenManager>();
    tween->InitFromObject(number);
    // Each number removes itself at the end; OnReset removes those still on their way.
    tween->playOnce(group, [number] { number->destroy(); });
    // Forgets the numbers that have gone, or the list would grow with each step until the next
    // reset.
    std::erase_if(floating_, [](const auto& one) { return !one; });
    floating_.push_back(number);
  }

  Add<UIAvatarPowerupPoint, GrowthPlan::RowCount> _listPointUI{this, "status{0:D2}"};
  Add<UICommonButton> _buttonReset{this, "btn_reset"};
  Get<Label> rest_{this, "rest/Label_rest_num"};
  Get<SceneObject> _rest_gain{this, "rest/Label_rest_gain"};
  Get<SceneObject> _rest_lose{this, "rest/Label_rest_lose"};
  std::vector<Ref<SceneObject>> floating_;
};

// The parts get their paths here, where UIAvatarPowerupTab is a complete type; the header only
// declares it.
UIAvatarPowerup::UIAvatarPowerup() {
  _main_window.bind(this, "main_window");
  _wnd_status.bind(this, "main_window/tab_status");
  _wnd_qel.bind(this, "main_window/tab_qel");
  _buttonStatus.bind(this, "main_window/tab/btn_status");
  _buttonQel.bind(this, "main_window/tab/btn_qelkeitou");
  _name.bind(this, "main_window/label_avater_name");
  _level.bind(this, "main_window/label_lv/label_num_00");
  _exp.bind(this, "main_window/exp");
}

// Each OK button sends the plan of its own tab. Choosing tab 0, the stats, resets the Qel plan,
// and choosing tab 1 resets the stats, so a change of tab throws away what was planned.
void UIAvatarPowerup::OnAwake() {
  for (const auto& tab : {_wnd_status, _wnd_qel})
    tab->_buttonOK->SetCallback([this, tab] { run(OnOK(tab)); });
  // Only the tab that is shown holds a plan.
  tabs_.Set({{_buttonStatus, _wnd_status->object()}, {_buttonQel, _wnd_qel->object()}},
            [this](int tab) { (tab == 0 ? _wnd_qel : _wnd_status)->OnReset(); });
}

void UIAvatarPowerup::UpdateTop2Powerup(int avatar_no) {
  const gdAvatar* avatar = gdUserData::Avatar().GetAvatar(avatar_no);
  _main_window->ReverseIn();
  _name->setText(avatar ? avatar->avatar_config.name : "-");
  _level->setText(avatar ? std::to_string(avatar->lv) : "-");
  _exp->setValue(avatar ? avatar->ExpPercentage(0) : 0);
  // Made from the avatar as it is now, so steps bought earlier are part of the start values. An
  // empty slot gets a plan in which nothing grows, shown as dashes.
  _wnd_status->plan = avatar ? GrowthPlan(GrowthPlan::Stats, *avatar) : GrowthPlan();
  _wnd_qel->plan = avatar ? GrowthPlan(GrowthPlan::Qel, *avatar) : GrowthPlan();
  // Comes after the new plans: it clears what still floats from last time and draws the rows.
  for (const auto& tab : {_wnd_status, _wnd_qel}) tab->OnReset();

  // A view may have no header, and then the title is left alone.
  if (const auto header = UIHeaderTitle::GetUIHeaderTitle(ViewHolder()))
    header->SetTitle(gdTable::GetString(Text::VIEWTITLE_AvatarPowerup));
  gsTutorial::CheckToPlaySceneByTutorialInPass(Table::eIdTutorial::eT_SBAvatarPowerUp);
}

Task<> UIAvatarPowerup::UpdatePowerup2Top() { return _main_window->FadeOut(); }

Task<> UIAvatarPowerup::OnOK(Ref<UIAvatarPowerupTab> tab) {
  // After a refusal nothing happens here: the plan stays and can be sent again. After a success it
  // stays, too, so OnGrown must close the window. It must have been set, since calling an empty
  // std::function throws.
  if (co_await tab->plan.commit()) OnGrown();
}

PART(UIAvatarPowerup);
