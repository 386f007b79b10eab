#pragma once
#include "game/battle/hud/BattleUI.h"
#include "ui/widgets/UITweenManager.h"

namespace btl {

// A menu that slides out of a command button. From `Open` to `Close` it holds the HUD's state and the back
// key. Its entries are added to their objects before it, because it hides them all.
class SlidingMenu : public Component {
 public:
  // The group of tweens after `openingGroup` closes it.
  static Ref<SlidingMenu> on(Ref<SceneObject> object, BattleUI::UIState holds, int openingGroup);

  Event<> onClose;  // as it begins to leave

  void Open();
  void Close();  // one that is open or still coming
  bool IsOpen() const { return state == State::Open; }
  bool IsClosed() const { return state == State::Closed; }
  bool IsHolding() const { return IsOpen() || state == State::Opening; }

 private:
  enum class State { Closed, Opening, Open, Closing };

  void slide(int group, int instead, std::function<void()> done);

  State state = State::Closed;
  BattleUI::UIState holds_{};
  int opening_ = 0;
  Ref<UITweenManager> tm;
  Token hudState_, backKey_;
};

}  // namespace btl
