#pragma once
#include "app/ClassWide.h"
#include "ui/view/UIView.h"

struct UIUnitEnhance;

// Where a companion is fed growth items. Whoever opens it has seen to it that the companion isn't away.
//
//   UIUnitEnhanceView::Target = unit_id;
//   Holder()->ChangeView(View::UIUnitEnhanceView);
class UIUnitEnhanceView : public UIView {
 public:
  // Taken by the next start. Without one the player is asked to choose.
  static inline std::uint16_t& Target = ClassWide::ofPlayer<std::uint16_t>();

 private:
  void OnAwake() override;
  Task<> Load() override;
  void OnStart() override;
  Task<> OnButtonDecide();

  std::uint16_t _target = 0;
  Ref<UIUnitEnhance> _panel;
};
