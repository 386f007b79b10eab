#pragma once
#include "engine/ui/Label.h"
#include "game/missions/tree/MissionTree.h"
#include "ui/UIBase.h"

// What a stage's campaign brings, in texts that take turns. Its layout is UI/parts/conditions_text.
//
//   Add<UIMissionCondition> _condition{this, "conditions_text"};
//   block->setActive(_condition->SetData(gdOutGameMissionDifficult::Chosen()));
class UIMissionCondition : public UIBase {
 public:
  using Inert = UIMissionCondition;
  UIMissionCondition();

  // Several that are given the same seconds go in step. Without them it counts its own.
  void Init(std::function<double()> timer) { _timer = std::move(timer); }
  bool SetData(gdOutGameMissionDifficult data);  // whether there is anything to tell

  void OnAwake() override;
  void OnUpdate() override;

 private:
  Get<Label> _limitContinue, _limitSpCard, _moneyUp, _tresureUp, _friendlyUp, _expUp, _costCut;
  std::vector<Ref<Label>> _texts;
  std::function<double()> _timer;
  double ownTime_ = 0;
};
