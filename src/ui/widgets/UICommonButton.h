#pragma once
#include "engine/touch/UIButtonEx.h"
#include "ui/UIBase.h"

// A button of a screen, on the object of the toolkit's button; an object without one gets it. One press gives
// one of tap, long tap and drag start.
class UICommonButton : public UIBase {
 public:
  using Inert = UICommonButton;
  using OnTap = std::function<void()>;

  void SetCallback(OnTap tap) { tap_ = std::move(tap); }
  void SetCallbackLongTap(OnTap tap);                                        // nothing: no long tap
  void SetCallbackTutorialTap(OnTap tap) { tutorialTap_ = std::move(tap); }  // called after the other
  void SetButtonSe(int se) { button()->SoundSEID = se; }

  // Whether it takes touches.
  void setEnabled(bool on) override { button()->setEnabled(on); }
  bool isEnabled() const;

  Ref<UIButtonEx> button() const { return object()->getOrAdd<UIButtonEx>(); }

  virtual void OnTapButton();
  virtual void OnLongTapButton();

  void wake() override;

 protected:
  void tutorialTap() const;

 private:
  OnTap tap_, longTap_, tutorialTap_;
  Token longTaps_;
};
