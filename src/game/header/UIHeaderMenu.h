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

  void Open();
  void Close();
  Event<bool> onOpenOrClose;  // when it begins to; true: it opens

  const Bindings& GetInitialData() const override;
  void OnAwake() override;

 private:
  enum Anim { OpenAnim, CloseAnim };

  Task<> watchEvents();

  Ref<UITweenManager> tm_;
  Ref<CenterOnChild> cocObject_;
  Ref<Sprite> sprPage1_, sprPage2_;
  Ref<UICommonButton> btnMenu_;
  Ref<EventTrigger> btnBG_;
  Destinations icons_;
  Token blur_, back_;  // while it is open
  bool isAnim = false;
};
