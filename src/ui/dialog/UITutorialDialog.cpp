/*
 * Shows a row of pictures, one page at a time, and lets the player out once he has reached the
 * last. Show clones a page for each entry and opens the first. The arrows only scroll: it is the
 * chosen event of coc_ that calls turnTo, which keeps currentPage_, the arrows, the number and the
 * title in step, after a swipe as after an arrow.
 */
#include "ui/dialog/UITutorialDialog.h"

#include <algorithm>

#include "assets/sound/gsSound.h"
#include "engine/base/Format.h"
#include "tables/gdTable.h"
#include "ui/widgets/ShowPicture.h"

namespace {

constexpr int most = 10;  // pages that are counted

}  // namespace

UITutorialDialog::Pages::Pages(DT_INFO first, DT_INFO second, DT_INFO third, DT_INFO fourth, DT_INFO fifth)
    : all{first, second, third, fourth, fifth} {
  // Drops the pages left at their default, so {a, b} gives two pages and not five.
  std::erase_if(all, [](const DT_INFO& page) { return page.resId == 0; });
}

UITutorialDialog::UITutorialDialog() {
  labelTitle_.bind(this, "cap_header/Label_title");
  btnClose_.bind(this, "btn_close_anchor/btn_close");
  arrows_.bind(this, "arrow_panel");
  arrowL_.bind(this, "arrow_panel/btn_arrow_l");
  arrowR_.bind(this, "arrow_panel/btn_arrow_r");
  grid_.bind(this, "tutorial_page_list/scroll_view/page_sort");
  coc_.bind(this, "tutorial_page_list/scroll_view/page_sort");
  basePage_.bind(this, "tutorial_page_list/scroll_view/page_sort/tutorial_gazou");
  pageLabel_.bind(this, "page_label");
  pageNow_.bind(this, "page_label/Label_page_01");
  pageMax_.bind(this, "page_label/Label_page_02");
}

void UITutorialDialog::OnAwake() {
  btnClose_->SetActive(false);
  btnClose_->SetCallback([this] { OnBack(); });
  arrowL_->SetCallback([this] { centerOn(currentPage_ - 1); });
  arrowR_->SetCallback([this] { centerOn(currentPage_ + 1); });
  coc_->chosen.subscribe(this, [this](Ref<SceneObject> page) { turnTo(page->siblingIndex()); });
}

int UITutorialDialog::pageCount() const { return std::min<int>(most, static_cast<int>(info_.size())); }

void UITutorialDialog::Show(std::vector<DT_INFO> pages, std::function<void()> tap) {
  info_ = std::move(pages);
  tap_ = std::move(tap);
  for (std::size_t i = 0; i < info_.size(); ++i) {
    const auto page = basePage_->object()->clone(grid_->object(), true);
    page->setName(formatText("page_tex{0:D2}", i));
    ShowPicture(page->get<Picture>(), info_[i].resId);
  }
  // The template lies in the grid itself. It has to be gone before the grid is laid out and before
  // a page is looked up, or each index would be one too high. Show can therefore run only once.
  basePage_->object()->destroyAtOnce();
  grid_->reposition();
  const bool isBook = pageCount() > 1;
  arrows_->setActive(isBook);
  pageLabel_->setActive(isBook);
  pageMax_->setText(std::to_string(pageCount()));
  turnTo(0);
}

void UITutorialDialog::centerOn(int page) { coc_->centerOn(grid_->object()->child(page)); }

void UITutorialDialog::turnTo(int page) {
  currentPage_ = page;
  // With an empty list 0 + 1 >= 0 holds, so the dialog can be closed at once.
  const bool isLast = page + 1 >= pageCount();
  arrowL_->SetActive(page > 0);
  arrowR_->SetActive(!isLast);
  if (isLast) btnClose_->SetActive(true);  // and it stays
  pageNow_->setText(std::to_string(page + 1));
  if (page < std::ssize(info_))
    labelTitle_->setText(gdTable::GetString(info_[static_cast<std::size_t>(page)].titleId));
}

void UITutorialDialog::OnBack() {
  // The back key comes here too, and the hidden button is what holds it off before the last page.
  if (!btnClose_->object()->isActive()) return;
  gsSound::PlaySE(Table::eSoundSETable::SE_LOG_OPEN);
  question_.answer(true);
  Close();
  if (const auto tap = std::move(tap_)) tap();
}
