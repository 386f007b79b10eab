#pragma once
#include "app/ClassWide.h"
#include "engine/ui/Label.h"
#include "ui/common/TimedFetch.h"
#include "ui/widgets/UINoticeButton.h"

class UIHeaderBP;
class UIHeaderGvG;
class UIHeaderMenu;
class UIHeaderStamina;

// The header's right end, over every view: money, points and the menu's button. It also polls the server for
// what waits there (gdUserDataHome).
//
//   UIHeaderRight::GetUIHeaderRight()->SetButtonActive(false);
//   UIHeaderRight::onPolled.subscribe(this, [this] { showBadges(); });
class UIHeaderRight : public UIBase {
 public:
  using Inert = UIHeaderRight;
  UIHeaderRight();

  static Ref<UIHeaderRight> GetUIHeaderRight(Ref<UIViewHolder> holder = ViewHolder());  // or nothing

  void SetButtonActive(bool active);
  void SetButtonEnable(bool enable);

  static inline Event<>& onPolled = ClassWide::ofGame<Event<>>();  // with success
  static Task<> WaitForFreshPoll();  // ends at once after a recent one; else has one sent, until it succeeds
  void SetIntervaStop(bool stop);    // no poll is sent meanwhile, and one at once afterwards

  void OnStart() override;
  void OnUpdate() override;

 private:
  void showMoney();
  Task<> onTapMenu();
  void UpdateMenuButtonExclamation();
  static Task<bool> poll(Ref<UIHeaderRight> header);

  static inline TimedFetch& schedule_ = ClassWide::ofPlayer<TimedFetch>();

  Get<Label> labelStone_, labelDovin_;
  Add<UINoticeNormalButton> btnMenu_;
  Add<UIHeaderStamina> stamina_normal_;
  Add<UIHeaderBP> bp_normal_;
  Add<UIHeaderGvG> gvg_normal_;
  Ref<UIHeaderMenu> menu_;
  double badgeUpdateTime = 0, requestTime = 0;  // the latter: of the last reply
  bool isIntervalStop = false;
};
