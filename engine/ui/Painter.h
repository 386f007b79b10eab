#pragma once
#include <span>
#include <vector>

#include "engine/base/Manager.h"
#include "engine/ui/Blur.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Widget.h"

class Canvas;

// Draws what the cameras see. It knows all cameras, panels and widgets that are active, each in its order,
// and sorts anew only what has changed.
class Painter : public Manager<Painter> {
 public:
  Painter();

  // All cameras in their order, once a frame, between the canvas' `begin` with black (the bars) and `end`.
  void draw();
  // One camera now, whether it is switched on or not.
  void drawNow(const Camera& camera);
  // An object and all below it now into a clear texture, whatever its layer and wherever it stands, also when
  // it is hidden itself: its origin in the middle, moved by `shift` texture pixels.
  void drawNow(const SceneObject& object, Texture& target, float zoom = 1, Vec2 shift = {});

  // ---- for touches
  std::span<const Ref<Camera>> cameras();           // active ones, the last to be drawn at the end
  std::span<const Ref<Panel>> panels();             // the same; each knows its widgets
  Ref<Camera> cameraOf(const SceneObject& object);  // the front-most that shows its layer on the screen
  Ref<Panel> panelOf(const SceneObject& object);    // that a widget on this object belongs to

  int widgetsDrawn() const { return widgetsDrawn_; }  // in the last frame
  const TexturePtr& softDot();                        // the picture of a particle that has none

 private:
  friend class Camera;
  friend class Fading;
  friend class Panel;
  friend class Widget;

  void enter(Camera& camera);
  void enter(Panel& panel);
  void drawCamera(const Camera& camera, Vec2 origin);
  void drawWidget(Canvas& canvas, Widget& widget, const Affine& view, const Rect& clip);
  void sortFront();

  Panel base_;  // for widgets without one
  std::vector<Ref<Camera>> cameras_;
  std::vector<Ref<Panel>> panels_;
  std::vector<Panel::Shown> front_;  // widgets that lie above all panels
  bool panelsSorted_ = true;
  bool frontSorted_ = true;
  std::uint64_t serials_ = 0;
  int widgetsDrawn_ = 0;
  TexturePtr dot_;
  Blur blur_;
};
