#pragma once
#include "ui/UIBase.h"
#include "ui/widgets/UITweenManager.h"

// A header that the views share. It comes and goes with its tweens, and is hidden once it has gone.
class UIHeader : public UIBase {
 public:
  void Open();
  void Close();
  bool IsOpen() const { return isOpen_; }
  virtual void SetTitle(const std::string&) {}

  void OnAwake() override;

 protected:
  UIHeader(int open, int close) : open_(open), close_(close) {}  // groups of tweens
  virtual void opened() {}                                       // it has come
  virtual void closing() {}

  Ref<UITweenManager> tm_;

 private:
  const int open_, close_;
  bool isOpen_ = false;
};
