#pragma once
#include <optional>

#include "engine/base/Event.h"
#include "engine/layout/ScrollBar.h"
#include "engine/motion/Motion.h"
#include "engine/touch/Touch.h"
#include "engine/ui/Panel.h"

enum class ScrollMovement { Horizontal, Vertical, Free };
std::span<const std::string_view> namesOf(ScrollMovement);

// Scrolls what stands below it behind the window of its object's panel: the object moves one way, the panel's
// clip offset the other. Code may set both itself, as long as they stay together.
//
// The whole window takes drags, behind all buttons of the panel. Switched off, it takes none and lets go of
// the one that it has; code can still move it.
class UIScrollViewEx : public Motion, public TouchListener {
 public:
  using Inert = UIScrollViewEx;
  static const ComponentKind kind;

  ScrollMovement movement = ScrollMovement::Vertical;
  Link<ScrollBar> horizontalBar, verticalBar;

  bool isDragging() const { return finger_ >= 0; }
  bool isIgnoreCallbacks() const { return gliding_ && byCode_; }  // while code moves it

  void resetPosition();   // to its top left end
  void updatePosition();  // after a change of its content: back between its ends, and the bars up to date
  // How far it is scrolled: 0 0 at the top left end, 1 1 at the bottom right.
  Vec2 dragAmount();
  void setDragAmount(float x, float y, bool updateBars = true);

  // ---- for what decides where it comes to rest
  Event<Vec2> released;  // let go with this speed; a handler may let it glide
  Event<> moved;
  void moveBy(Vec2 way);  // its content, at once
  void glideBy(Vec2 way, std::function<void()> done = {});
  bool endless = false;              // it has no ends
  std::optional<Rect> wholeContent;  // in its object's space; nothing: what the widgets below it cover
  Rect content();
  Rect window() const { return object()->get<Panel>()->window(); }
  Vec2 along(Vec2 way) const;  // what of it the movement allows

  void wake() override;
  void start() override { updateBars(); }

  bool claims(const Press& press) override;
  void dragged(const Press& press) override;
  void dropped(const Press& press) override;
  void scrolled(Vec2 steps) override;
  bool refuses() const override { return true; }  // presses; so any button in front of or behind it gets them

  UIScrollViewEx() = default;
  UIScrollViewEx(const UIScrollViewEx& other);
  std::unique_ptr<Component> copy() const override { return std::make_unique<UIScrollViewEx>(*this); }

 protected:
  void disabled() override;
  bool advance() override;

 private:
  Vec2 wayBack();  // between its ends
  void updateBars();
  void halt();
  void letGo();
  bool glide();
  bool slide();
  bool caught() const;

  int finger_ = -1;
  Vec2 speed_;  // of the finger, then of the content
  bool gliding_ = false, byCode_ = false;
  Vec2 left_;  // of the way to glide
  std::function<void()> done_;
  Rect covered_;        // by the widgets below it
  int coveredIn_ = -1;  // the frame in which that was so
};
