#pragma once
#include <array>

#include "engine/scene/SceneObject.h"

namespace btl {

struct CAvatarBuffer;

// The marks that stay on a fighter: one for each ailment, and the count of its bomb. They follow from what
// the battle says of it, so those that a cut-in has cleared away come back by themselves.
//
//   buff.Setup(avatarID);
//   buff.Update();  // each frame
//   if (buff.GetMotion() == Buff::Motion::Sleep) …
class Buff {
 public:
  enum class Motion { Normal, Weak, Sleep };

  Buff() = default;
  Buff(const Buff&) = delete;
  Buff& operator=(const Buff&) = delete;
  ~Buff() { RemoveAll(); }

  void Setup(std::int64_t avatarID);
  void Update();
  void Show(const CAvatarBuffer& buffer, Vec3 place, bool isSeen);  // what `Update` does for its fighter
  Motion GetMotion() const { return motion_; }
  Ref<SceneObject> BombCounter() const { return effects_.back(); }  // may be absent
  void RemoveAll();

 private:
  void showAilments(const CAvatarBuffer& buffer);
  void showBomb(const CAvatarBuffer& buffer);

  std::int64_t avatarID_ = 0;
  Motion motion_ = Motion::Normal;
  std::array<Ref<SceneObject>, 11> effects_;  // by `EStatusIcon_Bad`; the last is the bomb
};

}  // namespace btl
