#pragma once
#include <functional>
#include <vector>

#include "engine/touch/Touch.h"

class Camera;
class TouchArea;

// Turns the frame's raw touches into events of the objects they touch. The camera drawn last comes first,
// then the panel that lies in front, then the widget; what a panel cuts off and what is faded out can't be
// touched.
//
// One press gives one of tap, long tap or drag. Handlers may destroy or hide whatever they like.
class TouchRouter : public Manager<TouchRouter> {
 public:
  void dispatch();  // once a frame, after the updates

  Ref<SceneObject> objectAt(Vec2 screenPoint) const;  // that a finger there would press

  // Gets what is typed. A press chooses what it pressed.
  Ref<SceneObject> selected() const { return selected_; }
  void select(Ref<SceneObject> object);

  // For the pressed object, also in the updates before it is told of the press. It gives no tap any more:
  void useUp(int finger);
  // and stays there: nobody above is asked whether he wants the drag.
  void keep(int finger);

  // For who has scrolled by the mouse wheel: those above it are not told.
  void takeWheel() { wheelTaken_ = true; }

  std::function<void(int sound)> onTapSe;  // plays a button's sound when it is pressed

 private:
  friend class TouchArea;
  struct Hold {
    Press press;
    Ref<Component> claimer;
    bool claimed = false;
    bool kept = false;
    bool refused = false;  // by a disabled button: only the drag goes on, to those above
  };

  void begin(const Touch& touch);
  void move(Hold& hold, const Touch& touch);
  void offer(Hold& hold);
  void lift(Hold& hold, bool cancelled);
  void refreshHovers();
  void turnWheel();
  void type();
  Hold* holdOf(int finger);
  Ref<SceneObject> frontMost(const Camera& camera, Vec2 screenPoint) const;

  std::vector<Hold> holds_;
  std::vector<int> usedUp_;            // fingers whose press is still to come
  std::vector<Ref<TouchArea>> areas_;  // active ones
  std::vector<Ref<SceneObject>> hovers_, nextHovers_;
  Ref<SceneObject> selected_;
  bool wheelTaken_ = false;
};

// Where a point of the screen lies in an object's space, through the camera that shows it.
Vec2 pointIn(const SceneObject& object, Vec2 screenPoint);
