#pragma once
#include "engine/scene/SceneObject.h"
#include "game/battle/hud/touch/CharacterTouch.h"

namespace btl {

class BBS;
class LogBoardBase;
class Tweet;

// The battle's buttons, headers and gauges. None is shown yet.
class BattleUI : public Component {
 public:
  enum class UIState { Normal, SelectTarget, SkillMenu, ChangeMenu, Option, Dialog, Disable };

  Ref<CharacterTouch> charaTouch;
  Ref<BBS> board;  // these three may be absent
  Ref<Tweet> tweet;
  Ref<LogBoardBase> LogBoard;

  void wake() override { charaTouch = object()->add<CharacterTouch>(); }

  void PlayLoadingIcon() {}
  void StopLoadingIcon() {}
  void Init() {}
  void BattleInit() {}
  void GamePlayStarted() {}
  void Update() {}  // each frame while the battle is played or paused
  void OnUpdateTurn() {}
  void OnUpdateCommand() {}
  void OnExchangeFrontBack(std::int64_t /*frontAvatarID*/, std::int64_t /*backAvatarID*/) {}
  void BattleEndProc() {}
  void SetState(UIState) {}
};

}  // namespace btl
