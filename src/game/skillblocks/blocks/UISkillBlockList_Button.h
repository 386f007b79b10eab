#pragma once
#include "engine/ui/Label.h"
#include "game/skillblocks/UIAuraViewListBase.h"
#include "game/skillblocks/shape/UISkillBlockMesh.h"

// One of the player's skill blocks in a list.
class UISkillBlockList_Button : public UIAuraViewListButtonBase {
 public:
  UISkillBlockList_Button();

  // Why it can't go onto the board: there are as many of its kind as are allowed, the avatar's Qel is too
  // weak, it is too large.
  enum WarningMode { None, Waku, Qel, Size };

  void SetData(AuraItem data) override;
  void Warning(WarningMode mode);
  void SetErrorColor(const gdAvatar& avatar);  // shows the kinds of Qel of which he has too little

  void OnAwake() override;

 private:
  Get<SceneObject> _blockTF, _errorQel, _errorWaku, _errorSize;
  Get<Label> _name;
  Ref<UISkillBlockMesh> _mesh;
};
