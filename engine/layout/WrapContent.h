#pragma once
#include <optional>

#include "engine/base/Event.h"
#include "engine/scene/ComponentKind.h"

class UIScrollViewEx;

// Makes few children look like many: one that leaves the window of the scroll view around it on one side
// comes back on the other. They stand in a row, `itemSize` apart; those that come after its start belong to
// it from the next `refill` on.
//
// Without a range they follow each other in a circle. With one, each place shows an item of its own, the
// first of number 0 on this object; children go round only if somebody fills them.
class WrapContent : public Component {
 public:
  using Inert = WrapContent;
  static const ComponentKind kind;

  float itemSize = 100;
  void setRange(int first, int last);  // both included
  Event<Ref<SceneObject>, int> fill;   // from now on this child shows that item

  void refill();  // every child anew; those without an item are hidden

  void start() override;
  std::unique_ptr<Component> copy() const override { return std::make_unique<WrapContent>(*this); }

 protected:
  void enabled() override { limit(); }
  void disabled() override;

 private:
  struct Range {
    int first, last;
    bool has(int item) const { return item >= first && item <= last; }
  };
  Ref<UIScrollViewEx> view() const;
  void limit();  // the scroll view to the range
  void wrap(bool all);
  int itemFor(int now, float off, int count) const;

  std::optional<Range> range_;
  std::vector<Ref<SceneObject>> items_;
};
