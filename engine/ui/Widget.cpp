/*
 * Ties a widget to the panel that draws it. link() chooses the panel and keeps it in shownBy_;
 * later changes of depth or queue reach that panel through restack(), which does nothing while
 * there is none.
 */
#include "engine/ui/Widget.h"

#include "engine/ui/Painter.h"

const ComponentKind Widget::kind = ComponentKind::of<Widget>(
    "", &Fading::kind,
    {property("size", &Widget::setSize), property("width", &Widget::setWidth),
     property("height", &Widget::setHeight), property("pivot", &Widget::setPivot),
     within(-1'000'000, 1'000'000, property("depth", &Widget::setDepth)),
     within(0, 1'000'000, property("queue", &Widget::setQueue)), property("color", &Widget::setColor)});

// shownBy_ is left out on purpose: the copy belongs to no panel until its own link() enters it.
Widget::Widget(const Widget& other)
    : Fading(other),
      unsettled_(other.unsettled_),
      size_(other.size_),
      pivot_(other.pivot_),
      depth_(other.depth_),
      queue_(other.queue_),
      color_(other.color_) {}

void Widget::setDepth(int depth) {
  if (depth_ == depth) return;
  depth_ = depth;
  restack();
}

void Widget::setQueue(int queue) {
  if (queue_ == queue) return;
  queue_ = queue;
  restack();
}

// While the widget is hidden the painter looks the panel up from the object; without object or
// painter the last known one is given, which may be null.
Ref<Panel> Widget::panel() const {
  if (isActiveAndEnabled() || !object() || !Painter::exists()) return shownBy_;
  return Painter::get().panelOf(*object());
}

void Widget::restack() {
  if (Panel* panel = shownBy_.get()) panel->unsort();
}

void Widget::disabled() {
  restack();
  Fading::disabled();
}

void Widget::link() {
  Fading::link();
  if (!Painter::exists()) return;
  restack();  // the panel that it may leave
  shownBy_ = panelAbove() ? panelAbove() : Ref<Panel>(Painter::get().base_);
  shownBy_->enter(*this);
}
