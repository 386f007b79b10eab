#pragma once
#include "engine/ui/Label.h"
#include "ui/dialog/Answer.h"
#include "ui/dialog/UIModalBase.h"
#include "ui/web/WebView.h"
#include "ui/widgets/UICommonButton.h"

// A page of the web: a row of WebViewTable by its id, or an address, which may be relative to the game
// server.
struct UIWebPage {
  UIWebPage(int webViewId);
  UIWebPage(std::string where, std::string name = {}) : address(std::move(where)), title(std::move(name)) {}

  std::string address, title;
};

// A window with a page of the web. The page comes when the window has opened.
class UIWebViewDialogBase : public UIModalBase {
 public:
  // Called with whether the player agreed, in the frame in which it begins to close.
  using OnTap = std::function<void(bool isSubmit)>;
  void Show(const UIWebPage& page, OnTap tap);
  Answer<bool> answer() const { return question_.answer(); }
  void Close(bool isSubmit);

 protected:
  void OnBack() override { Close(false); }

  Get<Label> labelTitle_;
  Add<WebView> web_;
  Add<UICommonButton> btnClose_;

 private:
  OnTap tap_;
  Question<bool> question_;
};
