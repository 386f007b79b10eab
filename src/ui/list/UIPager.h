#pragma once
#include "engine/layout/CenterOnChild.h"
#include "engine/layout/Grid.h"
#include "ui/widgets/UICommonButton.h"

// Shows which of some pages one looks at: a mark for each, and arrows to the neighbours that there are.
struct PageMarks {
  Ref<SceneObject> marks;  // around them; there are as many as pages, made like the first
  Ref<UICommonButton> left, right;
  std::function<bool(int page)> isEmpty;  // the mark of such a page is off

  void Show(int page, int count) const;
};

// Pages side by side, one of which stands in the middle. It stands with the toolkit's `center-on-child`,
// whose children are the pages.
//
//   Add<UIPager> pager_{this, "party_chara_list/scroll_view/partylist_sort"};
//
//   pager_->SetMarks({marks_, left_, right_});
//   pager_->SetPages(parties_.size());
//   pager_->OnPage = [this](int page) { show(parties_[page]); };
class UIPager : public UIBase {
 public:
  using Inert = UIPager;

  void SetMarks(PageMarks marks);
  void SetPages(int count);  // as many, made like the first; back to that
  int PageCount() const;     // those that are shown
  Ref<SceneObject> PageObject(int page) const { return object()->child(page); }

  int Page() const { return page_; }
  void GoTo(int page);                    // glides there
  void JumpTo(int page);                  // is there
  std::function<void(int page)> OnPage;   // one was chosen; the first, too
  std::function<void(int page)> OnStand;  // it has come to rest there

  void wake() override;

 private:
  void chosen(Ref<SceneObject> page);

  Get<CenterOnChild> coc_{this, ""};
  PageMarks marks_;
  int page_ = 0;
  bool isSilent_ = true;  // the next choice is not the player's
};
