#pragma once
#include "engine/layout/CenterOnChild.h"
#include "engine/touch/EventTrigger.h"
#include "engine/ui/Sprite.h"
#include "game/menus/Destinations.h"
#include "ui/widgets/UITweenManager.h"

// The menu behind the right header's button. While it comes or goes it can be neither opened nor closed.
class UIHeaderMenu : public UIBase {
 public:
  using Inert = UIHeaderMenu;
  UIHeaderMenu();

  void Open();
  void Close();
  Event<bool> onOpenOrClose;  // when it begins to; true: it opens
  Event<> onExecute;          // when it has gone

  void OnAwake() override;

 private:
  enum Anim { OpenAnim, CloseAnim };

  Task<> come();
  Task<> go();
  Task<> watchEvents();

  Add<UITweenManager> tm_;
  Get<CenterOnChild> cocObject_;
  Get<Sprite> sprPage1_, sprPage2_;
  Add<UICommonButton> btnMenu_;
  Get<EventTrigger> btnBG_;
  Destinations icons_;
  Token blur_, back_;  // while it is open
};
