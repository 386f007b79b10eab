/*
 * Turns pages that lie side by side, and draws the marks and arrows that go with them. Both
 * buttons and code lead to GoTo, which asks the centring component for a page; its chosen event
 * then comes back to chosen, where page_, the marks and OnPage are brought up to date. JumpTo
 * moves the view by itself first and makes the next choice silent.
 */
#include "ui/list/UIPager.h"

#include <algorithm>

#include "assets/sound/gsSound.h"
#include "engine/base/Format.h"
#include "engine/layout/UIScrollViewEx.h"
#include "engine/ui/Sprite.h"
#include "tables/ids/eSoundSETable.h"
#include "ui/widgets/bsExclusiveOnClickMan.h"

namespace {

// Shows as many children as are wanted. Those that are missing are made like the first, and named after it.
void setChildren(SceneObject& around, int count) {
  const auto first = around.child(0);
  if (!first) return;
  // The clone is counted before it is named, so the second child of a "page" becomes "page_01".
  // Surplus children are hidden, not destroyed, and serve again when the count grows.
  while (around.childCount() < count)
    first->clone(around)->setName(formatText("{0}_{1:D2}", first->name(), around.childCount() - 1));
  for (int i = 0; i < around.childCount(); ++i) around.child(i)->setActive(i < count);
  around.get<Grid>()->reposition();
}

}  // namespace

void PageMarks::Show(int page, int count) const {
  if (marks) {
    setChildren(*marks, count);
    for (int i = 0; i < count; ++i) {
      // The mark of the current page has the focus even if that page is empty.
      const std::string state = i == page ? "focus" : isEmpty && isEmpty(i) ? "off" : "on";
      marks->child(i)->get<Sprite>()->setSpriteName("avatar_pagecontrol_" + state);
    }
  }
  left->SetActive(page > 0);
  right->SetActive(page < count - 1);
}

void UIPager::wake() {
  UIBase::wake();
  object()->get<Grid>()->reposition();  // so that one can jump to a page at once
  coc_->chosen.subscribe(this, [this](Ref<SceneObject> page) { chosen(page); });
  coc_->finished.subscribe(this, [this] {
    // Calls a copy, so the handler may replace OnStand while it runs.
    if (const auto tell = OnStand) tell(page_);
  });
}

int UIPager::PageCount() const {
  // Hidden children are left over from a larger count and are no pages.
  return static_cast<int>(std::ranges::count_if(object()->children(), &SceneObject::isActive));
}

void UIPager::SetMarks(PageMarks marks) {
  marks_ = marks;
  const auto turn = [this](int step) {
    bsExclusiveOnClickMan::Reset();  // one can leaf quickly
    GoTo(page_ + step);
  };
  marks_.left->SetCallback([turn] { turn(-1); });
  marks_.right->SetCallback([turn] { turn(1); });
  marks_.Show(page_, PageCount());
}

void UIPager::SetPages(int count) {
  setChildren(*object(), count);
  JumpTo(0);
}

void UIPager::GoTo(int page) {
  // A step beyond either end does nothing, so the arrows needn't check. page_ is left to chosen.
  if (page >= 0 && page < PageCount()) coc_->centerOn(PageObject(page));
}

void UIPager::JumpTo(int page) {
  // chosen will find page_ unchanged; this flag lets it tell OnPage all the same, and without the
  // sound.
  isSilent_ = true;
  page_ = page;
  // With no pages there is nothing to centre; Show(0, 0) hides both arrows.
  if (page >= PageCount()) return marks_.Show(page, PageCount());
  const auto view = object()->getInParents<UIScrollViewEx>();
  Vec2 place;
  // Adds up the positions from the page to the scroll view, which gives the page's place in the
  // view's space. A page at x = 1600 with the window's centre at 0 moves the view by -1600.
  for (auto at = PageObject(page); at && at != view->object(); at = at->parent())
    place = place + at->position().xy();
  view->moveBy(view->window().center() - place);
  GoTo(page);
}

void UIPager::chosen(Ref<SceneObject> page) {
  // page_ is set before OnPage is called, so a handler that asks Page() gets the new one.
  const int now = page->siblingIndex(), before = std::exchange(page_, now);
  const bool isSilent = std::exchange(isSilent_, false);
  if (now == before && !isSilent) return;
  if (!isSilent) gsSound::PlaySE(Table::eSoundSETable::SE_PAGE_EJECTION);
  marks_.Show(now, PageCount());
  if (const auto tell = OnPage) tell(now);
}
