#pragma once
#include "engine/content/Resources.h"
#include "engine/scene/SceneObject.h"

namespace btl {

// A fighter on the stage. Nothing of it is shown yet.
class BattleCharacter : public Component {
 public:
  struct HitEffecter {
    // Counts a hit by this one. True when it follows another of the same blow.
    bool CheckComboFrame(std::int64_t /*srcAvatarID*/) { return false; }
  };

  std::int64_t avatarID = 0;
  HitEffecter hitEffecter;

  bool HasVoice() const { return false; }
  void PlayVoice(int /*unitvoice_id*/, float /*sec*/) {}
  bool IsPlayingWaitAnim() const { return true; }

  void RunAct(Task<> task, int /*index*/) { run(std::move(task)); }
  Task<> MotionDamageIE() { co_return; }
  Task<> MotionDead() { co_return; }
  Task<> MotionRevive() { co_return; }
  // Returns where it is played.
  Vec3 PlayHitEffect(std::uint32_t /*res_id*/, Ref<BattleCharacter> target, bool /*isMotionCall*/,
                     Template /*dbgPrefab*/ = {}) {
    return target->object()->worldPosition();
  }
};

}  // namespace btl
