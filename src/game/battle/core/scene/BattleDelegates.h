#pragma once
#include "engine/scene/Component.h"
#include "game/battle/core/facade/CAction.h"
#include "game/battle/core/facade/CBattle.h"

namespace btl {

// Tells the stage, the HUD and the board what happens in the battle. An event about somebody who has no
// character shows nothing.
class BattleDelegates : public Component {
 public:
  enum EDamageValue { eNormal, eGood, ePoor };
  static EDamageValue getDamageValue(int bits) {
    return (bits & 3) == 3 ? eNormal : static_cast<EDamageValue>(bits & 3);
  }

  void RegisterDelegates_for_Avatar();
  void RegisterDelegates_for_Command();  // once the characters stand

 private:
  using Action = CBattle::AvatarAction;

  void OnAvatarAction(const Action& action);
  void actionEtc(const Action& action);
  void actionNormalAttack(const Action& action);
  static void actionEffect(const Action& action);

  CAction act;  // the attack whose targets are being named
};

}  // namespace btl
