/*
 * Shows one indicator for all who wait. The first call creates it, each further one adds a holder,
 * and dropping the last token takes it away. Holders who want touches are counted apart from the
 * rest, and this count switches the touch area.
 */
#include "ui/common/cmnNetworkIndicator.h"

#include <algorithm>

#include "app/bs.h"
#include "app/bsApplication.h"
#include "engine/motion/TweenGroups.h"
#include "engine/scene/World.h"
#include "engine/touch/TouchArea.h"
#include "engine/ui/Painter.h"
#include "tables/ids/eM_Resource.h"
#include "ui/common/cmnUIUtility.h"

namespace {

constexpr double briefly = 1;  // seconds; if it was shown no longer, it goes without ado

class cmnUINetIndicator : public Component {
 public:
  static inline Ref<cmnUINetIndicator> shown;

  void wake() override {
    // An empty handler on top swallows the back key until the token is dropped, even if nobody
    // takes touches.
    if (bs::App) back_ = bs::App->PushApplicationBack({});
    tweens_ = object()->add<TweenGroups>();
    tweens_->collect(object());
    tweens_->play(open);
  }

  Token hold(bool takesTouches) {
    count(1, takesTouches);
    // The token asks whether its indicator is still there: after ForceClose it must neither reach
    // a destroyed one nor count down the next.
    return Token([self = Ref(this), takesTouches] {
      if (self) self->count(-1, takesTouches);
    });
  }

 private:
  enum Animation { open, close };

  void count(int more, bool takesTouches) {
    holders_ += more;
    if (takesTouches) touchTakers_ += more;
    if (holders_ == 0) return leave();
    object()->get<TouchArea>()->setEnabled(touchTakers_ > 0);
  }

  void leave() {
    // Forgotten before the closing animation, so that a call during it creates a new indicator
    // instead of holding one that is about to go.
    shown = nullptr;
    back_.drop();
    // Measured in real time, so a frozen game doesn't lengthen it.
    if (Clock::get().realTime() - since_ < briefly) return object()->destroy();
    run([this]() -> Task<> {
      tweens_->play(close);
      co_await tweens_->end(close);
      object()->destroy();
    });
  }

  Ref<TweenGroups> tweens_;
  Token back_;
  int holders_ = 0, touchTakers_ = 0;
  double since_ = Clock::get().realTime();
};

// Whatever opens there has a panel; the sparks of a touch have none.
bool isPanelOn(int layer) {
  return std::ranges::any_of(Painter::get().panels(), [=](auto& panel) {
    // `layers` is a mask with one bit for each layer.
    return panel && panel->object() && (panel->layers() >> layer & 1u) != 0;
  });
}

// Over the screens, or over the dialogs if any are open: no higher than needed then, since others may follow.
Ref<cmnUINetIndicator> show() {
  const auto object =
      cmnUIUtility::CreatePrefab(Table::eM_Resource::connecting, World::get().find("_gui2D/_cam2D"));
  if (!object) return {};
  const int screens = World::get().layer("Gui2D"), dialogs = World::get().layer("Gui2DDialog");
  const bool isOverDialogs = isPanelOn(dialogs);
  object->setLayerOfTree(isOverDialogs ? dialogs : screens);
  // Starts from the lowest depth, and is then raised just as far as the open panels ask for.
  if (isOverDialogs) object->get<Panel>()->setDepth(0);
  cmnUIUtility::BringToFront(object);
  return object->add<cmnUINetIndicator>();
}

}  // namespace

Token cmnNetworkIndicator::Display(bool takesTouches) {
  if (!cmnUINetIndicator::shown) cmnUINetIndicator::shown = show();
  return cmnUINetIndicator::shown ? cmnUINetIndicator::shown->hold(takesTouches) : Token();
}

void cmnNetworkIndicator::ForceClose() {
  if (cmnUINetIndicator::shown) cmnUINetIndicator::shown->object()->destroy();
}

bool cmnNetworkIndicator::Is(const SceneObject& object) { return bool(object.get<cmnUINetIndicator>()); }
