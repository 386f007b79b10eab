#pragma once
#include "app/ClassWide.h"
#include "ui/view/UIView.h"

struct UIUnitEnhance;

// Where a companion is fed growth items. Whoever opens it has seen to it that the companion isn't away.
//
//   UIUnitEnhanceView::Open(unit_id);
class UIUnitEnhanceView : public UIView {
 public:
  // Taken by the next start. Without one the player is asked to choose.
  static inline std::uint16_t& Target = ClassWide::ofPlayer<std::uint16_t>();

  static bool Open(std::uint16_t unit_id);  // false, with nothing handed over, when the change is refused

 private:
  void OnAwake() override;
  Task<> Load() override;
  void OnStart() override;
  Task<> OnButtonDecide();

  std::uint16_t _target = 0;
  Ref<UIUnitEnhance> _panel;
};
