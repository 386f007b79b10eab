#include "ui/dialog/UIWebViewDialogBase.h"

#include "tables/gdTable.h"
#include "tables/rows/WebViewTable.h"

UIWebPage::UIWebPage(int webViewId) {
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
  btnClose_->SetCallback([this] { this->tap(false); });
  run([this, address = page.address]() -> Task<> {
    co_await tm_->end(OpenAnim);
    if (ShowPage && !IsClosing()) ShowPage(sprDummy_, address);
  });
}

void UIWebViewDialogBase::tap(bool isSubmit) {
  question_.answer(isSubmit);
  Close();
  if (const auto tap = std::move(tap_)) tap(isSubmit);
}
