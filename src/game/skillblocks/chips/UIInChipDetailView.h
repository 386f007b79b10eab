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
  static void SetTarget(std::uint64_t inchip_no) { next = {inchip_no, 0}; }  // the player's own
  static void SetMaster(std::uint16_t inchip_id) { next = {0, inchip_id}; }  // as the table has it

  void OnStart() override;
  void OnChangeViewPreProcess(int nextView, bool isBack, std::function<void()> changeViewProcess) override;

 private:
  Task<> leave();

  static inline auto& next = ClassWide::ofPlayer<std::pair<std::uint64_t, std::uint16_t>>();
  const std::pair<std::uint64_t, std::uint16_t> shown_ = next;  // also when the player comes back to it
  Ref<UIInChipDetail> panel_;
  std::function<void()> goOn_;  // to where the player has asked last
};
