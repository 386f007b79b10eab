#pragma once
#include "game/battle/hud/windows/BattleWindow.h"

namespace btl {

// The option menu: sounds, help or chat, and the way out. A mission stands still behind it.
class UIMenu : public UIComponentBase {
 public:
  void OpenClose() { isOpen_ ? Close() : Open(); }
  void Open();  // only while the HUD is in its normal state
  void Close(std::function<void()> then = {});

  void OnAwake() override;

 private:
  void OnEscapeEvent();

  Ref<UITweenManager> tw;
  BattleWindow::Hold hold_;
  Token pause_;
  bool isOpen_ = false;
};

}  // namespace btl
