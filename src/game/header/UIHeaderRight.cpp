/*
 * Shows the player's money and the menu's button, and keeps the poll going. OnUpdate() starts
 * poll() when the schedule is due; its result goes back to the schedule, and a success raises
 * onPolled, on which this header and other screens renew their badges. Schedule and event belong
 * to the class, not to one header, so a poll can outlive the header that began it. The header
 * lends it the stop flag and keeps the time of the last reply.
 */
#include "game/header/UIHeaderRight.h"

#include "app/bs.h"
#include "app/bsApplication.h"
#include "data/gdUserGeneral.h"
#include "engine/scene/World.h"
#include "game/Screens.h"
#include "game/header/UIHeaderGauges.h"
#include "game/header/UIHeaderGvG.h"
#include "game/header/UIHeaderMenu.h"
#include "game/tutorial/gsTutorial.h"
#include "protocol/Home.h"

namespace {
constexpr double badgeInterval = 10, homeRetryInterval = 720, resumeInterval = 30;  // seconds
}

Ref<UIHeaderRight> UIHeaderRight::GetUIHeaderRight(Ref<UIViewHolder> holder) {
  return holder ? holder->Resident(Resource::ui_header_right)->get<UIHeaderRight>() : nullptr;
}

UIHeaderRight::UIHeaderRight() {
  labelStone_.bind(this, "anchor/daia/label_number");
  labelDovin_.bind(this, "anchor/dyovin/label_number");
  btnMenu_.bind(this, "anchor/btn_menu");
  stamina_normal_.bind(this, "anchor/s_pt");
  bp_normal_.bind(this, "anchor/e_pt");
  gvg_normal_.bind(this, "anchor");
}

void UIHeaderRight::OnStart() {
  gdUserGeneral& player = gdUserData::General();
  for (Event<>* changed :
       {&player.onStoneFreeChanged, &player.onStonePurchaseChanged, &player.onDovinChanged})
    changed->subscribe(this, [this] { showMoney(); });
  showMoney();

  menu_ = ViewHolder()->Resident(Resource::ui_header_menu)->get<UIHeaderMenu>();
  menu_->onOpenOrClose.subscribe(this, [this](bool opens) {  // the button stays above the blur
    btnMenu_->object()->setLayerOfTree(World::get().layer(opens ? "Gui2DDialog" : "Gui2D"));
  });
  btnMenu_->SetNoticeDepth(btnMenu_->object()->get<Panel>()->depth() + 1);
  btnMenu_->SetCallback([this] { runAlone(onTapMenu()); });
  UpdateMenuButtonExclamation();

  onPolled.subscribe(this, [this] { UpdateMenuButtonExclamation(); });
  bs::App->evResume.subscribe(this, [this] {
    if (Clock::get().realTime() - requestTime > resumeInterval) schedule_.MakeDue();
  });
}

void UIHeaderRight::OnUpdate() {
  // The schedule has to hear of the reply also when the header has gone by then.
  if (schedule_.IsDue())
    Tasks::get().run([self = Ref(this)]() -> Task<> { co_await schedule_.Fetch(poll(self)); });
  if (Clock::get().realTime() > badgeUpdateTime) UpdateMenuButtonExclamation();
}

// ---- what is seen

void UIHeaderRight::showMoney() {
  const gdUserGeneral& player = gdUserData::General();
  labelStone_->setText(formatText("{0:#,0}", player.PurchaseDia() + player.FreeDia()));
  labelDovin_->setText(formatText("{0:#,0}", player.Dovin()));
}

void UIHeaderRight::SetButtonActive(bool active) {
  // Hidden whichever way the menu's button goes.
  gvg_normal_->SetActiveGvGButton(false);
  btnMenu_->SetActive(active);
}

void UIHeaderRight::SetButtonEnable(bool enable) {
  gvg_normal_->SetEnableGvGButton(enable);
  btnMenu_->setEnabled(enable);
}

void UIHeaderRight::UpdateMenuButtonExclamation() {
  badgeUpdateTime = Clock::get().realTime() + badgeInterval;
  btnMenu_->SetNoticeExclamationMark(Destinations::IsAnythingWaiting());
}

// Its button stays in reach, so a second tap must not take the first one back.
Task<> UIHeaderRight::onTapMenu() {
  if (gsTutorial::IsFirstTutorial() || ViewHolder()->IsDisableChange()) co_return;
  menu_->object()->isActive() ? menu_->Close() : menu_->Open();
  // The wait keeps the task alive, and with it the hold on the button: a second tap 11 frames
  // after the first does nothing.
  co_await frames(15);
}

// ---- the poll

// False: it has failed, and is to be tried again soon.
Task<bool> UIHeaderRight::poll(Ref<UIHeaderRight> header) {
  co_await realSeconds(1);
  // True although nothing was asked, so that the schedule doesn't take the stop for a failure and
  // try again soon. onPolled stays silent, and whoever waits for a poll waits on.
  if (header && header->isIntervalStop) co_return true;
  const bool succeeded(co_await netSeqBaseInterval::Ask());
  if (header) header->requestTime = Clock::get().realTime();
  if (succeeded) onPolled();
  co_return succeeded;
}

Task<> UIHeaderRight::WaitForFreshPoll() {
  // With a quarter of an hour between polls, 720 seconds left means that the last success is at
  // most 180 seconds old. After a failure less is left, so a new poll is sent.
  if (schedule_.SecondsLeft() >= homeRetryInterval) co_return;
  schedule_.MakeDue();
  bool hasCome = false;
  const Token listening = onPolled.subscribe([&] { hasCome = true; });
  co_await until([&] { return hasCome; });
}

void UIHeaderRight::SetIntervaStop(bool stop) {
  isIntervalStop = stop;
  // Due in both cases: on a stop the poll ends at the flag without a request, on a release it goes
  // out after its one second.
  schedule_.MakeDue();
}

PART(UIHeaderRight);
