/*
 * Loads a web page once its window has opened, and reports a single time how the window was
 * closed.
 */
#include "ui/dialog/UIWebViewDialogBase.h"

#include "net/bsNetUtil.h"
#include "tables/gdTable.h"
#include "tables/rows/WebViewTable.h"

UIWebPage::UIWebPage(int webViewId) {
  // An unknown id leaves address and title empty.
  if (const auto* row = gdTable::Instance()->WebView.Item(webViewId)) {
    address = gdTable::GetWebViewURL(*row);
    title = gdTable::GetString(row->title_id);
  } else {
    Log::warning("there is no web page " + std::to_string(webViewId));
  }
}

void UIWebViewDialogBase::Show(const UIWebPage& page, OnTap tap) {
  tap_ = std::move(tap);
  labelTitle_->setText(page.title);
  btnClose_->SetCallback([this] { Close(false); });
  // The address is copied, as page may be gone when the animation ends. By then the player may
  // have closed the window, hence the check before loading.
  run([this, address = page.address]() -> Task<> {
    co_await tm_->end(OpenAnim);
    if (!IsClosing()) web_->load(bsNetUtil::EnvUrl(address));
  });
}

void UIWebViewDialogBase::Close(bool isSubmit) {
  if (IsClosing()) return;
  question_.answer(isSubmit);
  web_->hide();
  UIModalBase::Close();
  if (const auto tap = std::exchange(tap_, {})) tap(isSubmit);
}
