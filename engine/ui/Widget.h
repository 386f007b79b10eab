#pragma once
#include "engine/ui/Fading.h"

class Canvas;
class Panel;
class Texture;

// Something flat that is drawn by the panel it stands under: the higher depth over the lower, and of one
// depth the smaller z over the greater. Where both are the same, texts lie over pictures, and those that
// share a texture are drawn together.
class Widget : public Fading {
 public:
  static const ComponentKind kind;

  Vec2 size() const {
    if (unsettled_) const_cast<Widget*>(this)->settle();
    return size_;
  }
  float width() const { return size().x; }
  float height() const { return size().y; }
  virtual void setSize(Vec2 size) { size_ = size; }
  void setWidth(float width) { setSize({width, size_.y}); }
  void setHeight(float height) { setSize({size_.x, height}); }

  // Which point of it lies on the object: 0 0 bottom left, 1 1 top right.
  Vec2 pivot() const { return pivot_; }
  void setPivot(Vec2 pivot) { pivot_ = pivot; }
  Rect localArea() const {
    const Vec2 now = size();
    return {-pivot_.x * now.x, -pivot_.y * now.y, now.x, now.y};
  }

  int depth() const { return depth_; }
  void setDepth(int depth);

  // 0: it lies among the panel's widgets by its depth. Below 3010: just above all of them. From 3010 on:
  // above all that its camera shows, cut off by no panel. The higher number lies in front.
  int queue() const { return queue_; }
  void setQueue(int queue);

  Color color() const { return color_; }
  virtual void setColor(Color color) { color_ = color; }

  Ref<Panel> panel() const;  // that draws it, or would if it were shown

  // `alpha` is that of everything above it and its own; `place` maps its object's space to the canvas' space
  // in use.
  virtual void draw(Canvas& canvas, const Affine& place, float alpha) = 0;
  // What its drawing may cover, in its object's space.
  virtual Rect extent() const { return localArea(); }
  // Widgets of one depth are grouped by it. Texts have none.
  virtual const Texture* mainTexture() const { return nullptr; }

 protected:
  Widget() = default;
  Widget(const Widget& other);

  void disabled() override;
  void link() override;
  void restack();           // its place among the panel's widgets has to be found anew
  virtual void settle() {}  // brings the size up to date; asked for by setting `unsettled_`

  bool unsettled_ = false;

 private:
  friend class Panel;
  Vec2 size_{100, 100};
  Vec2 pivot_{0.5f, 0.5f};
  int depth_ = 0;
  int queue_ = 0;
  Color color_;
  Ref<Panel> shownBy_;
};
