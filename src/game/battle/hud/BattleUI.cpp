#include "game/battle/hud/BattleUI.h"

#include "engine/ui/Camera.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/windows/BattleDialog.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/effects/BattleEffect.h"
#include "game/battle/stage/effects/BattleUICameraShake.h"
#include "game/battle/stage/stack/BattleStackManager.h"
#include "game/battle/stage/stack/UIStackCount.h"

namespace btl {
namespace {

void showStack(bool visible) {
  InGame::Variables->stackEffectParent->setActive(visible);
  InGame::Variables->stackIconGrid->setActive(visible);
}

}  // namespace

void BattleUI::Init() {
  const BattleVariables& scene = *InGame::Variables;
  ApplySpeed(BattleData::IsLocalSingle() ? BattleData::SavedSpeedMode : BattleData::NORMAL);
  BattleData::UserTeamID = InGame::battle()->getAvatarTeam(InGame::battle()->getUserAvatarID());
  scene.btlSingle->setActive(BattleData::IsSingle());
  scene.btlGvG->setActive(BattleData::IsGvG());
  scene.stackCount->add<UIStackCount>();
  cameraShake = scene.spriteAnimCamera->object()->add<BattleUICameraShake>();
  InGame::Dialog->Init();
  showStack(false);
}

Task<> BattleUI::Init2() {
  OnActiveAvatarChange(BattleData::UserAvatarID, true);
  InGame::CM->UpdateVoiceCharacterNumber();
  ApplyAutoMode();
  co_return;
}

void BattleUI::GamePlayStarted() {
  SetStateNormal();
  if (BattleData::IsGvG()) InGame::StackManager->EmptyStack_Add();
  showStack(true);
}

void BattleUI::Update() { InGame::Effect->BuffUpdate(); }

void BattleUI::OnUpdateTurn() {
  InGame::StackManager->OnUpdateTurn();
  InGame::CM->OnUpdateTurn();
}

void BattleUI::OnUpdateCommand() { InGame::StackManager->OnUpdateCommand(); }

void BattleUI::OnActiveAvatarChange(std::int64_t newActiveAvatarID, bool /*afterCommandInput*/) {
  BattleData::ActiveAvatarID = newActiveAvatarID;
  InGame::CM->OnActiveAvatarChange();
  InGame::StackManager->SetChoiceMark();
  InGame::StackManager->SetTurnRoofMarker(-1, -1, -1);
}

void BattleUI::BattleEndProc() {
  isPlaying_ = false;
  CloseAllWindows();
}

void BattleUI::CloseAllWindows() {
  InGame::Dialog->ClearBeforeDialog();
  InGame::Dialog->CloseAllWindows();
  InGame::Dialog->CloseMenu();
}

void BattleUI::SetEffectVisible(bool visible) { InGame::Variables->sspEffectParent->setActive(visible); }

void BattleUI::ApplySpeed(BattleData::eSpeedMode mode) {
  constexpr struct { float timer, animation; } speeds[] = {{0.5f, 1}, {1, 1.2f}, {2, 1.5f}};
  BattleData::SpeedMode = mode;
  if (mode == BattleData::STOP) return;
  BattleData::TimerSpeed = speeds[mode].timer;
  BattleData::AnimSpeed = speeds[mode].animation;
}

void BattleUI::ApplyAutoMode() {
  const auto steered = BattleData::IsSingle() ? InGame::CM->GetFrontAvatarIDs(BattleData::UserTeamID)
                                              : std::vector{BattleData::ActiveAvatarID};
  for (const std::int64_t id : steered) InGame::getProxy()->setAutoMode(id, BattleData::IsAutoMode());
}

}  // namespace btl
