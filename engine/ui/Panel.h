#pragma once
#include <optional>
#include <span>
#include <vector>

#include "engine/ui/Fading.h"

class Texture;
class Widget;

// Draws the widgets below it that belong to no nearer panel, and cuts them off at its window if it clips. The
// higher depth lies over the lower.
class Panel : public Fading {
 public:
  using Inert = Panel;
  static const ComponentKind kind;

  int depth() const { return depth_; }
  void setDepth(int depth);

  bool clips() const { return clips_; }
  void setClips(bool on) { clips_ = on; }
  void setClipSize(Vec2 size) { clipSize_ = size; }
  void setClipCenter(Vec2 center) { clipCenter_ = center; }
  // Moved by scrolling: the content goes one way, this the other.
  Vec2 clipOffset() const { return clipOffset_; }
  void setClipOffset(Vec2 offset) { clipOffset_ = offset; }

  Rect window() const;  // in its object's space: centre + offset, size
  // Where its widgets can be seen, in the world's space: its window and those of the panels above it. Nothing
  // when none of them clips.
  std::optional<Rect> worldWindow() const;

  std::unique_ptr<Component> copy() const override { return std::make_unique<Panel>(*this); }

  // One of its widgets with what its place in the order depends on.
  struct Shown {
    Ref<Widget> widget;
    std::uint64_t serial;
    int queue, depth;
    float z;
    std::uint32_t layer;  // one bit
    int group;            // widgets that share a texture
  };
  std::span<const Shown> shown();  // from the back to the front
  std::uint32_t layers();          // all those of its widgets

  Panel() = default;
  Panel(const Panel& other);

 protected:
  void enabled() override;
  void disabled() override;
  Panel* asPanel() override { return this; }

 private:
  friend class Widget;
  void enter(Widget& widget);
  void unsort();  // something has come, gone or changed its place
  void sort();
  void groupByTexture();

  int depth_ = 0;
  bool clips_ = false;
  Vec2 clipSize_{300, 200}, clipCenter_, clipOffset_;
  std::vector<Shown> shown_;
  std::vector<const Texture*> textures_;  // while it sorts
  std::uint32_t layers_ = 0;
  bool sorted_ = true;
};
