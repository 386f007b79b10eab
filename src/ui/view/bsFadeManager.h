#pragma once
#include "app/bsSingleton.h"
#include "ui/view/UIFade.h"

// Covers the whole screen. Each scene has one of its own, from the start of its facade to its end.
class bsFadeManager : public bsSingleton<bsFadeManager> {
 public:
  void Create();  // takes the scene's cover
  void Destroy() { fade_ = nullptr; }

  // In: the screen is shown again. Colours: 0 black, 1 white. A deep fade covers open dialogs, too.
  void Play(bool fadeIn, float seconds = UIFade::usual, int colorIndex = 0, bool isDeepLayer = false);
  static Task<> Fade(bool fadeIn);  // the usual one, to its end
  void Immediately(bool fadeIn) { fade_->Immediately(fadeIn); }
  bool IsFinish() const { return !fade_ || fade_->IsFinish(); }
  Ref<UIFade> Cover() const { return fade_; }

 private:
  Ref<UIFade> fade_;
};
