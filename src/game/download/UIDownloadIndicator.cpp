/*
 * Binds the widgets of the download indicator, fills its pages with texts and shows the count.
 * Open creates it, OnCreate plays the opening animation, OnAwake prepares the pages, and from then
 * on the caller reports progress through SetCount.
 */
#include "game/download/UIDownloadIndicator.h"

#include "engine/motion/TweenKinds.h"
#include "game/Screens.h"

UIDownloadIndicator::UIDownloadIndicator() {
  marks_.bind(this, "bg_page/grid");
  foot_.bind(this, "bg_fooot");
  left_.bind(this, "infometion/btn_arrow_l");
  right_.bind(this, "infometion/btn_arrow_r");
  pager_.bind(this, "infometion/Scroll View/grid");
}

Ref<UIDownloadIndicator> UIDownloadIndicator::Open() {
  return Create<UIDownloadIndicator>(Resource::loading);
}

// Without a sound, and the back key stays with the screen behind it.
void UIDownloadIndicator::OnCreate() {
  Push();
  tm_->InitFromObject(object(), false);
  tm_->playOnce(OpenAnim);
}

void UIDownloadIndicator::OnAwake() {
  // Stands in until the first real count arrives.
  SetCount(0, 999);
  // Page n shows the text with the id DOWNLOAD_MESSAGE_1 + n, so these ids must follow each other
  // without a gap, one for each page.
  for (int page = 0; page < pager_->PageCount(); ++page)
    pager_->PageObject(page)->getInChildren<Label>()->setText(
        gdTable::GetString(Text::DOWNLOAD_MESSAGE_1 + page));
  // A page fades in anew whenever it is turned to. Once one stands, the others are set back, so
  // that they can fade again later.
  pager_->OnPage = [this](int page) { pager_->PageObject(page)->get<TweenAlpha>()->restart(); };
  pager_->OnStand = [this](int shown) {
    for (int page = 0; page < pager_->PageCount(); ++page)
      if (page != shown) pager_->PageObject(page)->get<TweenAlpha>()->reset();
  };
  pager_->SetMarks({marks_, left_, right_});
  pager_->JumpTo(0);
}

void UIDownloadIndicator::SetCount(int now, int max) {
  foot_->Show(gdTable::GetString(Text::DOWNLOAD_INDICATE_COUNTER), now, max);
}
