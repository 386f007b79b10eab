#pragma once
#include "engine/scene/SceneObject.h"

namespace btl {

// A number whose digits spring up one by one, from the last. It removes its object when it has faded.
class Damage : public Component {
 public:
  void PlayDamage(int damage, float spacing) { run(PlayDamageIE(damage, spacing)); }

 private:
  Task<> PlayDamageIE(int damage, float spacing);
};

}  // namespace btl
