/*
 * Keeps a count and a mark, and shows one of them on a badge that is made only when it is first
 * needed.
 */
#include "ui/widgets/UINoticeButton.h"

#include <algorithm>

#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "ui/common/cmnUIUtility.h"

void UINoticeButton::SetNoticeCount(int count) {
  count_ = count;
  isMarked_ = false;
  show();
}

void UINoticeButton::SetNoticeExclamationMark(bool on) {
  // The count is kept, so taking the mark away shows it again.
  isMarked_ = on;
  show();
}

// Makes the badge if there is none yet, but leaves it hidden.
int UINoticeButton::NoticeDepth() { return badge()->get<Panel>()->depth(); }
void UINoticeButton::SetNoticeDepth(int depth) { badge()->get<Panel>()->setDepth(depth); }

void UINoticeButton::show() {
  const bool isShown = isMarked_ || count_ > 0;
  if (!badge_ && !isShown) return;
  badge()->setActive(isShown);
  badge_->find("bagge")->setActive(isMarked_);
  badge_->find("bagge_number")->setActive(!isMarked_);
  // With the limit at 999, a count of 999 has no plus, and 1000 reads 999 with one.
  badge_->find("bagge_number/bagge_plus")->setActive(count_ > MaxNumber);
  badge_->find("bagge_number/Label_number")
      ->get<Label>()
      ->setText(std::to_string(std::min(count_, MaxNumber)));
}

Ref<SceneObject> UINoticeButton::badge() {
  if (!badge_) {
    badge_ = cmnUIUtility::CreatePrefab(badgeId(), object()->find("pos_bagge"));
    badge_->setActive(false);
  }
  return badge_;
}
