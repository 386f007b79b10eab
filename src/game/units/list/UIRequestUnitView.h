#pragma once
#include "app/ClassWide.h"
#include "ui/list/UIListBase.h"
#include "ui/view/UIView.h"

// The player chooses who goes on a request:
//
//   UIRequestUnitView::SetReq(request_id);
//   ViewHolder()->ChangeView(View::UIRequestUnitView);
class UIRequestUnitView : public UIView {
 public:
  static void SetReq(std::uint16_t request_id) { _req_inf = request_id; }

  void OnAwake() override { request_id_ = std::exchange(_req_inf, 0); }
  Task<> Load() override;
  void OnStart() override;
  void OnViewChange(int) override;

 private:
  static inline auto& _req_inf = ClassWide::ofPlayer<std::uint16_t>();

  Task<> OnButtonSelect(std::uint16_t unit_id);

  std::uint16_t request_id_ = 0;
  Ref<UIListBase> list_;
  float scrolled_ = 0;  // still there after a look at a companion's status
};
