#pragma once
#include "engine/scene/SceneObject.h"
#include "game/battle/core/facade/CAction.h"

namespace btl {

// Announces a skill or a card: the stage darkens, the fighter gathers strength, pictures and name are shown.
// The replay waits from the call on.
//
//   act.isSkill() ? InGame::CutIn->Play2(act) : InGame::CutIn->Play(act);
class BattleCutin : public Component {
 public:
  // Where the foes of the skill that runs stand, and whether they are several.
  float TargetX = 0, TargetY = 0;
  bool isMultiTarget = false;

  // These two start the motion of a skill themselves.
  void Play(const CAction& act);   // a card, or a skill that is worth it: with the screen to itself
  void Play2(const CAction& act);  // a skill
  // Either, without stopping the battle for it. The caller starts a skill's motion right afterwards.
  void LabelPlay(const CAction& act);

 private:
  struct Scene;

  Task<> PlayCutIn(Scene scene);
  Task<> PlayCutIn2(Scene scene);
  Task<> LabelPlayIE(Scene scene);
  void CalcPositionFromTargets(const Scene& scene);
  Ref<SceneObject> PlaySkillNameLabel(const Scene& scene);

  Ref<SceneObject> lastSkillNamePrefab;
};

}  // namespace btl
