#pragma once
#include "game/battle/core/scene/InGame.h"

namespace btl {

// The icons of the commands that wait. None is shown yet.
class BattleStackManager : public Component {
 public:
  void Init() {}
  void BattleInit() {}

  void OnAddCommand(const ICmd&, bool /*useEffect*/) {}
  void OnRemoveCommand(const ICmd&, ECommandRemoveReason) {}  // only its owner and id are filled in
  void OnCommandChange(const ICmd&, ECommandChangeReason) {}
  void OnSwapCommand(int /*id1*/, int /*id2*/, ECommandChangeReason) {}
  void OnUpdateTurn() {}
  void OnUpdateCommand() {}
  void SetChoiceMark() {}
  void SetTurnRoofMarker(int, int, int) {}
  void EmptyStack_Add() {}
  void EmptyStack_ForceRemove() {}
  void CreateFaceTextureOne(std::int64_t /*avatarID*/) {}  // its character has its body by then

  int GetStackCount() const { return InGame::battle()->getBattleCmds().cmdSize; }
  bool ThereIsCommand(std::int64_t avatarID) const {
    const SCommandStack stack = InGame::battle()->getBattleCmds();
    return std::ranges::count(std::span(stack.cmds).first(stack.cmdSize), avatarID,
                              &SBattleCommand::avatar_id) > 0;
  }
};

}  // namespace btl
