#pragma once
#include "app/ClassWide.h"
#include "ui/view/UIView.h"

struct UIInChipDetail;

// All about one chip.
//
//   UIInChipDetailView::SetMaster(row.inchip_id);
//   ViewHolder()->ChangeView(View::UIInChipDetailView);
class UIInChipDetailView : public UIView {
 public:
  static void SetTarget(std::uint64_t inchip_no) { target = inchip_no, master = 0; }  // the player's own
  static void SetMaster(std::uint16_t inchip_id) { target = 0, master = inchip_id; }  // as the table has it

  void OnStart() override;
  void OnChangeViewPreProcess(int nextView, bool isBack, std::function<void()> changeViewProcess) override;

 private:
  Task<> leave();

  static inline auto& target = ClassWide::ofPlayer<std::uint64_t>();
  static inline auto& master = ClassWide::ofPlayer<std::uint16_t>();
  Ref<UIInChipDetail> panel_;
  std::function<void()> goOn_;  // to where the player has asked last
};
