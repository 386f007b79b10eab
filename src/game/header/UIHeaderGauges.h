#pragma once
#include "data/gdUserGeneral.h"
#include "engine/touch/Slider.h"
#include "engine/ui/Label.h"
#include "ui/UIBase.h"
#include "ui/widgets/UITweenManager.h"

// Points that come back with time, as the player's data reckon them. Until they are full, their count and the
// time to the next one take turns.
class UIHeaderGauge : public UIBase {
 public:
  void OnAwake() override;
  void OnUpdate() override;

 protected:
  using Points = gdUserGeneral::Points;

  explicit UIHeaderGauge(int firstGroup) : firstGroup_(firstGroup) {}
  virtual Points points() const = 0;
  virtual void show(const Points& points) = 0;

  Get<Label> labelNum_, limitTime_;

 private:
  enum Anim { fadeIn02, fadeOut02, fadeOut01, fadeIn01 };  // 01 is the count, 02 the time

  void switchDisplay();

  const int firstGroup_;
  Ref<UITweenManager> tm_;
  std::optional<Points> shown_;  // to the second
  double timer = 0;              // of the next switch
  bool normalMode = true;        // the count is shown
};

class UIHeaderStamina : public UIHeaderGauge {
 public:
  UIHeaderStamina();

 private:
  Points points() const override;
  void show(const Points& points) override;

  Get<Slider> sliderGauge_;
};

class UIHeaderBP : public UIHeaderGauge {
 public:
  UIHeaderBP();

 private:
  Points points() const override;
  void show(const Points& points) override;

  Get<SceneObject, 9> fgList;
};
