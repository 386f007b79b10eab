#pragma once
#include "engine/scene/SceneObject.h"

namespace btl {

// Shakes the stage and its background: `InGame::UI->cameraShake->CriticalShake();`
class BattleUICameraShake : public Component {
 public:
  void CriticalShake() { Shake(7, 0.25f); }
  void CutinShake() { Shake(7.5f, 0.5f); }
  void SkillShake() { Shake(4, 0.15f); }
  void Shake(float size, float sec);  // in place of one that is under way

  void update() override;

 private:
  // Holds an object beside its place. When somebody else has moved it, as a zoom does, that is its place.
  struct Pushed {
    Vec3 home;
    std::optional<Vec3> left;  // where the last push has put it
    void push(Ref<SceneObject> object, Vec2 offset);
  };

  float size_ = 0, term_ = 0;
  int shakeNum_ = 0;
  Vec2 beforeOfs_;
  Pushed view_, background_;
};

}  // namespace btl
