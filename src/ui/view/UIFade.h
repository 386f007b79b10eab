#pragma once
#include "ui/UIBase.h"

// Covers what lies behind its widget, and takes the touches meant for it, until nothing of the cover is left.
// In real time, so that a frozen game still fades.
class UIFade : public UIBase {
 public:
  using Inert = UIFade;
  static constexpr float usual = 0.5f;  // seconds

  void Play(bool fadeIn, float seconds = usual);  // in: what lies behind comes back
  void Immediately(bool fadeIn);
  bool IsFinish() const { return !fading_; }
  bool IsCovered() const;

  void OnAwake() override;

 private:
  bool fading_ = false;
};
