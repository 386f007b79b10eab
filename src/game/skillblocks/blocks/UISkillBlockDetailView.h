#pragma once
#include "app/ClassWide.h"
#include "ui/view/UIView.h"

// All about one skill block.
//
//   UISkillBlockDetailView::SetTarget(block.skillblock_id);
//   ViewHolder()->ChangeView(View::UISkillBlockDetailView);
class UISkillBlockDetailView : public UIView {
 public:
  // The player's own, or one as the table has it.
  static void SetTarget(std::uint16_t skillblock_id) { next = {skillblock_id, true}; }
  static void SetMaster(std::uint16_t skillblock_id) { next = {skillblock_id, false}; }
  // The player's block, or 0. The screen that sets chips reads it, too.
  static std::uint16_t target() { return next.second ? next.first : 0; }

  void OnStart() override;

 private:
  static inline auto& next = ClassWide::ofPlayer<std::pair<std::uint16_t, bool>>();
  const std::pair<std::uint16_t, bool> shown_ = next;  // also when the player comes back to it
};
