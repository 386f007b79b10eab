#pragma once
#include <optional>

#include "engine/content/Resources.h"
#include "game/battle/hud/BattleUI.h"
#include "ui/UIComponentBase.h"

class UITweenManager;

namespace btl {

// A window over the battle. While it is there it holds the backdrop, the back key and a state of the HUD; a
// tap beside it, the back key and its "btn_close" close it. It comes with its tweens of group 0.
//
//   class Roster : public BattleWindow { … void OnAwake() override { fill(); } };
//   roster = BattleWindow::Open<Roster>({InGame::Variables->guildinfo[0]});
class BattleWindow : public UIComponentBase {
 public:
  enum Layer { OverHud, OverAll };  // behind the latter all is blurred
  struct Kind {
    Template layout;
    std::optional<BattleUI::UIState> state = BattleUI::UIState::Dialog;  // nothing: the HUD keeps its own
    Layer layer = OverHud;
    bool goesWithTween = true;
  };

  // What whoever stands in front holds. Of each, the newest holder counts.
  struct Hold {
    Token backdrop, blur, state, back;
    static Hold take(Ref<SceneObject> window, const Kind& kind, std::function<void()> close);
  };

  // Nothing when the layout is missing, and from a wave's end until the battle goes on.
  template <class Window>
  static Ref<Window> Open(const Kind& kind) {
    const auto object = create(kind);
    if (!object) return {};
    const auto window = object->template add<Window>();
    window->show(kind);
    return window;
  }
  static bool IsOpen(Ref<BattleWindow> window) { return window && !window->isClosing_; }
  static void CloseAll();

  void Close();  // once

 protected:
  virtual void OnClosing() {}
  virtual void OnClosed() {}  // it has given back all that it held, and may open the next window

  void OnTap(std::string_view button, std::function<void()> action);
  void PreviewCost(int aura);

 private:
  static Ref<SceneObject> create(const Kind& kind);
  void show(const Kind& kind);
  void vanish();

  Hold hold_;
  Token cost_;
  Ref<UITweenManager> tm;
  bool goesWithTween_ = true, isClosing_ = false;
};

}  // namespace btl
