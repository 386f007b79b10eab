#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "ui/dialog/Answer.h"
#include "ui/dialog/UIModalBase.h"
#include "ui/widgets/UICommonButton.h"

// A page of the web: a row of WebViewTable by its id, or an address.
struct UIWebPage {
  UIWebPage(int webViewId);
  UIWebPage(std::string where, std::string name = {}) : address(std::move(where)), title(std::move(name)) {}

  std::string address, title;
};

// A window with a page of the web. The page comes when the window has opened.
class UIWebViewDialogBase : public UIModalBase {
 public:
  // Shows a page over this sprite. Whoever can do that sets it; the page goes with the sprite's object.
  static inline std::function<void(Ref<Sprite> place, const std::string& address)> ShowPage;

  // Called with whether the player agreed, in the frame of the tap.
  using OnTap = std::function<void(bool isSubmit)>;
  void Show(const UIWebPage& page, OnTap tap);
  Answer<bool> answer() const { return question_.answer(); }

 protected:
  void OnBack() override { tap(false); }
  void tap(bool isSubmit);

  Ref<Label> labelTitle_;
  Ref<Sprite> sprDummy_;  // that the page covers
  Ref<UICommonButton> btnClose_;

 private:
  OnTap tap_;
  Question<bool> question_;
};
