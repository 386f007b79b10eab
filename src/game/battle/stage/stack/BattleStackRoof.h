#pragma once
#include "engine/content/Resources.h"
#include "engine/scene/SceneObject.h"

class Label;
class Sprite;

namespace btl {

// The bracket over the icons of one turn. It stands on the first of them and says in how many turns they act.
class BattleStackRoof : public Component {
 public:
  static Ref<BattleStackRoof> create(const Template& prefab, Ref<SceneObject> firstIcon);

  void SetTurn(int turns);
  void SetTailTransform(Ref<SceneObject> lastIcon) { tailTransform = lastIcon; }
  void SetSooner(Ref<BattleStackRoof> roof) { sooner_ = roof; }  // the one to its right

  void update() override;

 private:
  bool hasRoomForNumber() const;

  Ref<Label> turnLabel;
  Ref<Sprite> sprite_bg1, plate_;
  Ref<SceneObject> tailTransform;
  Ref<BattleStackRoof> sooner_;
  float offsetWidth = 0;  // that of the bar over a single icon
};

}  // namespace btl
