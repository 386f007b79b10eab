#pragma once
#include "app/CCountController.h"
#include "engine/touch/Slider.h"
#include "engine/ui/Label.h"
#include "ui/UIBase.h"
#include "ui/widgets/UITweenManager.h"

// A level, and a bar that shows how much of the next one is reached. What is gained is counted up, through as
// many levels as it is enough for.
//
//   gauge_->Show(unit.lv, unit.expInLevel, needs);
//   gauge_->StartCountUp(result.exp, 2);
class UILevelGauge : public UIBase {
 public:
  using Inert = UILevelGauge;
  UILevelGauge();

  enum Anim { FullCharge = 3, LevelUp = 5 };  // groups of tweens: when the bar fills, and in the end

  // `needs` is what this level and those after it take; past its end, none can be reached. A 0 at its
  // end stands for the highest level, whose bar is full.
  void Show(int level, std::uint64_t exp, std::vector<std::uint64_t> needs);
  void StartCountUp(std::uint64_t gain, float seconds);
  void SetFinalForm();  // at once
  void StartLvUp();     // celebrates, if there is a reason
  bool IsCountUp() const { return isCountUp_; }
  bool LvWasUp() const { return lvWasUp_; }
  int Lv() const { return level_; }

  void OnAwake() override;
  void OnUpdate() override;

 protected:
  Get<Label> lv_;
  Get<Slider> gage_;
  Ref<UITweenManager> tm_;

 private:
  void showCount();
  void show(std::uint64_t exp, std::uint64_t need);

  CCountController counter_;
  std::vector<std::uint64_t> needs_;
  std::uint64_t exp_ = 0;
  int level_ = 0;
  bool isCountUp_ = false, lvWasUp_ = false;
};
