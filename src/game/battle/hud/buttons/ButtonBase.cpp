/*
 * Wires a command button to its widgets and keeps its look true to the battle. A derived class
 * calls SetStart before the first update, which uses what SetStart finds. Each update turns
 * IsUsable and the tutorial's word into the state of the button, its overlay and its dark look,
 * then runs OnUpdate.
 */
#include "game/battle/hud/buttons/ButtonBase.h"

#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/stage/staging/BattleTutorial.h"
#include "game/tutorial/gsTutorial.h"

namespace btl {
namespace {

enum Group { Light = 0, Refusal = 13 };

// The engine is a turn ahead of the stage, and refuses everything once it knows who has won.
bool isDecided() { return InGame::battle()->isBattleFinished(0) && !InGame::battle()->isTurnOver(0); }

}  // namespace

void ButtonBase::SetStart(const std::string& control, const std::string& looks) {
  tw = object()->add<UITweenManager>();
  tw->InitFromObject(object());
  disable_eff = object()->find(looks + "/disable_eff");

  btnEx = object()->find(control)->getOrAdd<UICommonButton>();
  btnEx->button()->LongTapThreshold = BattleVariables::LONGTAPTIME;
  // Its look is that of the frame before, and another finger may have been quicker.
  btnEx->SetCallback([this] {
    if (IsUsable()) OnShortClick();
  });
  btnEx->SetCallbackLongTap([this] { OnLongClick(); });
  // Off until the first update has asked IsUsable.
  btnEx->setEnabled(false);

  if (const auto overlay = object()->find("btn_info")) {
    btnInfo = overlay->getOrAdd<UICommonButton>();
    btnInfo->SetButtonSe(-1);
    btnInfo->SetCallbackLongTap([this] { OnLongClick(); });
  }
}

// Without a marker nothing is forbidden, in the first tutorial too.
bool ButtonBase::IsScriptButtonEnabled() const {
  const auto marker =
      gsTutorial::IsFirstTutorial() ? object()->getInChildren<BattleTutorialButton>() : nullptr;
  return !marker || marker->IsScriptEnabled;
}

void ButtonBase::update() {
  const bool isUsable = IsUsable() && IsScriptButtonEnabled();
  btnEx->setEnabled(isUsable);
  if (btnInfo) btnInfo->setEnabled(!isUsable);
  SetEnabledDark(!isUsable);
  // Comes last, so that a derived class can read the new state through IsEnabled and replace the
  // dark look.
  OnUpdate();
}

void ButtonBase::SetLightOn(bool on) { keepPlaying(tw, Light, on); }
void ButtonBase::ShowRefusal(bool on) { keepPlaying(tw, Refusal, on && !IsEnabled() && !isDecided()); }

// With no reason the refusal rests, but the label keeps its last text.
void ButtonBase::ShowReason(Ref<Label> label, const CBattleAvatarInfo& avatar, EBattleCommandID command) {
  const std::string_view reason = reasonAgainst(avatar, command);
  if (!reason.empty() && label->text() != reason) label->setText(std::string(reason));
  ShowRefusal(!reason.empty());
}

// The first match wins: a fighter who lacks both aura and uses is told of the aura.
std::string_view reasonAgainst(const CBattleAvatarInfo& avatar, EBattleCommandID command) {
  if (avatar.isTurnOverCommand(command)) return "コマンドオーバー";
  if (avatar.isBadStatus(command)) return "状態異常";
  if (avatar.isShortageAura(command)) return "オーラ不足";
  return avatar.isShortage(command) ? "使用回数不足" : "";
}

// The turn and the target are read before the HUD moves on, as they belong to this fighter's
// command.
void giveCommand(std::int64_t avatarID, EBattleCommandID command) {
  InGame::getProxy()->addBattleCommand(avatarID, BattleData::Turn, command, BattleData::TargetAvatarID);
  InGame::UI->charaTouch->ChangeNextOperationCharacter(true);
}

}  // namespace btl
