/*
 * Turns the battle's events into what is seen and heard: characters, stack icons, effects, voices
 * and sounds. The two Register methods subscribe to the battle, one for avatars and turns, the
 * other for commands. Every avatar action runs through three handlers in turn, and each picks out
 * its own action numbers and ignores the rest. An attack arrives as several actions, so its parts
 * gather in `act` until the beginning of the attack hands them to the character manager.
 */
#include "game/battle/core/scene/BattleDelegates.h"

#include "assets/sound/gsSound.h"
#include "game/battle/board/BBS.h"
#include "game/battle/core/facade/CommandLock.h"
#include "game/battle/core/scene/BattleSE.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/hud/touch/CharacterTouch.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/effects/BattleEffect.h"
#include "game/battle/stage/stack/BattleStackManager.h"
#include "game/battle/stage/staging/BattleWave.h"
#include "gvg/Statuses.h"
#include "tables/ids/ShortNames.h"

namespace btl {
namespace {

using enum EAvatarAction;
using Voice = Table::eID_UnitVoice;

Ref<BattleCharacter> characterOf(std::int64_t avatarID) { return InGame::CM->GetCharacter(avatarID); }
Vec3 placeOf(Ref<BattleCharacter> character) { return character->object()->worldPosition(); }
Vec3 raised(Vec3 place, float height) { return {place.x, place.y + height, place.z}; }

// ---- what a blow does

void showDamage(Ref<BattleCharacter> source, Ref<BattleCharacter> target, int value, bool isCritical,
                BattleDelegates::EDamageValue kind) {
  BattleSE::PlayVoice(Voice::Damage1, target->avatarID);
  // The motion shows the first hit of each blow itself.
  const bool isFollowUp = source && target->hitEffecter.CheckComboFrame(source->avatarID);
  // For a follow-up hit the source's hit effect tells the place; otherwise, or without a source,
  // it is where the target stands.
  const Vec3 place = isFollowUp ? source->PlayHitEffect(0, target, false) : placeOf(target);
  // A blow of 0 still shows its number and is voiced, but the target makes no damage motion.
  if (value > 0) target->MotionDamage();
  // The critical mark goes 80 above the place and the number 30, which leaves 50 between them.
  if (isCritical) InGame::Effect->PlayCritical(raised(place, 80));
  InGame::Effect->PlayDamageNumber(raised(place, 30), value, kind);
}

// An effect with neither a bad nor a change icon shows nothing. Both of these play the status
// effect, but only an ailment adds the damage motion and the voice.
void showStatus(Ref<BattleCharacter> target, int effect) {
  const bool isAilment = CAvatarBuffer::convertEBuffIDtoEStatusIcon_Bad(effect).has_value();
  if (!isAilment && !CAvatarBuffer::convertEBuffIDtoEStatusIcon_Change(effect)) return;
  InGame::Effect->Play(gvg::statusOf(gvg::effectKind(effect))->id, placeOf(target));
  if (!isAilment) return;
  target->MotionDamage();
  BattleSE::PlayVoice(Voice::AbnormalCondition, target->avatarID);
}

}  // namespace

void BattleDelegates::RegisterDelegates_for_Avatar() {
  CBattle& battle = *InGame::battle();
  battle.onAvatarListRegisterPost.subscribe(
      this, [](std::int64_t id, const SBattleAvatar& avatar) { InGame::CM->CreateNewCharacter(id, avatar); });
  battle.onAvatarListUnregisterPre.subscribe(
      this, [](std::int64_t id, const SBattleAvatar&) { InGame::CM->RemoveCharacter(id); });
  // This one needs the object itself, because the parts of an attack are kept in `act` from one
  // action to the next.
  battle.onAvatarAction.subscribe(this, [this](const Action& action) { OnAvatarAction(action); });
  battle.onProgressTurn.subscribe(this, [] { InGame::Game->SetTurnUpdateFlag(); });
  battle.onPlaySE.subscribe(this, gsSound::PlaySE);
  battle.onPlayBGM.subscribe(this, gsSound::PlayBGM);
}

void BattleDelegates::RegisterDelegates_for_Command() {
  CBattle& battle = *InGame::battle();
  battle.onCommandRegisterPost.subscribe(this, [](const ICmd& command, ECommandRemoveReason) {
    InGame::StackManager->OnAddCommand(command, true);
    InGame::CM->OnAddCommand(command);
    InGame::UI->charaTouch->OnAddCommand(command);
  });
  // The touch areas hear of added commands but not of removed ones, unlike the stack and the
  // characters.
  battle.onCommandUnregisterPre.subscribe(this, [](const ICmd& command, ECommandRemoveReason reason) {
    InGame::StackManager->OnRemoveCommand(command, reason);
    InGame::CM->OnRemoveCommand(command);
  });
  // Changes, swaps and the removal of all commands concern the stack alone.
  battle.onCommandChangePost.subscribe(this, [](const ICmd& command, ECommandChangeReason reason) {
    InGame::StackManager->OnCommandChange(command, reason);
  });
  battle.onSwapCommandPre.subscribe(this, [](int id1, int id2, ECommandChangeReason reason) {
    InGame::StackManager->OnSwapCommand(id1, id2, reason);
  });
  battle.onRemoveAllCommands.subscribe(this, [] { InGame::StackManager->EmptyStack_ForceRemove(); });
  battle.onPlayVoice.subscribe(
      this, [](std::int64_t id, int voice, float sec) { BattleSE::PlayVoice(voice, id, sec); });

  // The board is given the proxy, not the battle that the other subscriptions use.
  InGame::UI->board->Listen(*InGame::getProxy());
}

void BattleDelegates::OnAvatarAction(const Action& action) {
  actionEtc(action);
  actionNormalAttack(action);
  actionEffect(action);
}

void BattleDelegates::actionEtc(const Action& action) {
  const auto& [source, target, actionNo, params, avatars] = action;
  const auto character = characterOf(source);
  // All the cases below need the source's character, even the team combo, which otherwise uses
  // just its team.
  if (!character) return;
  switch (actionNo) {
    case eRevive:
      character->MotionRevive();
      break;
    case eDown:
    case eSlip_Down:
      character->MotionDead();
      InGame::UI->charaTouch->DeadCharacter(source);
      InGame::Wave->SetLastDaedAvatarID(source);
      break;
    case eChangePosition: {
      // params[0] tells who comes to the front. With source 5 and target 8, a value of 1 makes 8
      // leave and 5 enter; 0 makes 5 leave and 8 enter.
      const auto [leaves, enters] = params[0] ? std::pair(target, source) : std::pair(source, target);
      InGame::CM->ExchangeFrontBack(leaves, enters);
      InGame::UI->OnExchangeFrontBack(enters);
      gsSound::PlaySE(SE::SE_POSITION_CHANGE);
      break;
    }
    case eFirstCommand:
      BattleSE::PlayVoice(Voice::Preemptive, source);
      InGame::Effect->PlayFirstCommand(ETeamID{params[0]});
      break;
    case eTeamCombo:
      // The division is one of whole numbers: 125 is passed on as 12.
      InGame::Effect->PlayTeamCombo(InGame::CM->GetAvatar(source).teamID, params[0], params[1] / 10);
      break;
    default:
      break;
  }
}

// The order of the actions matters: the flag starts a new `act`, the motion targets are added to
// it, and eAttackBegin fills in the rest and passes it on. Motion targets that came before the
// flag would be lost.
void BattleDelegates::actionNormalAttack(const Action& action) {
  const auto& [source, target, actionNo, params, avatars] = action;
  const auto character = characterOf(source);
  switch (actionNo) {
    case eAttackBeginFlag:
      // Replaces the whole of `act`, so that no motion targets of the attack before are left. Only
      // the two lowest bits count: 7 becomes 3.
      act = {CAction::EDoubleFlag{params[0] & 3}};
      break;
    case eMotionTarget: {
      // The 64-bit id comes in two halves, params[5] the high one and params[4] the low one. The
      // low half is made unsigned first, or its sign would spread over the high half: with 0 and
      // -1 the id is 4294967295, not -1.
      const std::int64_t cover = std::int64_t{params[5]} << 32 | static_cast<std::uint32_t>(params[4]);
      act.motionTargets.push_back({source, target, cover, params[0], params[1], params[2], params[3]});
      break;
    }
    case eAttackBegin:
      act.source = source, act.target = target, act.targets.assign(avatars.begin(), avatars.end());
      act.param1 = params[0], act.param2 = params[1];
      act.battleCommandID = static_cast<EBattleCommandID>(params[2]);
      // `act` is filled in even if the source has no character; it just isn't played then.
      if (character) InGame::CM->AttackBegin(act);
      break;
    case eAttackEnd:
      // Doesn't ask for a character, so the unlocking happens even when the attacker has none.
      CommandLock::UnlockUntilAttackEnd(false);
      break;
    case eCreateEffect:
      if (character)
        InGame::Effect->CreateEffect(params[0], EEffectCreateTypeReason{params[1]}, character->object());
      break;
    default:
      break;
  }
}

// The target must have a character, while the source may lack one and then just its own number is
// left out. params[0] is the amount, or the effect's id when a status is added.
void BattleDelegates::actionEffect(const Action& action) {
  const auto source = characterOf(action.source), target = characterOf(action.target);
  if (!target) return;
  BattleEffect& effect = *InGame::Effect;
  const int value = action.params[0];
  // Both low bits set mean normal: 3 gives eNormal, while 6 keeps the bits of 2 and gives ePoor.
  const EDamageValue kind = getDamageValue(action.params[2]);
  switch (action.actionNo) {
    case eEffect_HPDamage:
      showDamage(source, target, value, action.params[1] != 0, kind);
      break;
    case eEffect_HPDamage_Absorption:
      // Absorbed and slip damage show the number at the target's place, without the motion, voice
      // and critical mark of a blow.
      effect.PlayDamageNumber(placeOf(target), value, kind);
      if (source) effect.RecoverHPNumber(source->object(), value);
      break;
    case eEffect_HPDamage_Slip:
      effect.PlayDamageNumber(placeOf(target), value, eNormal);
      break;
    // The source's gain is shown here, then the case below shows the target's loss.
    case eEffect_AuraDamage_Absorption:
      if (source) effect.RecoverAuraNumber(source->object(), value);
      [[fallthrough]];
    case eEffect_AuraDamage:
    case eEffect_AuraDamage_Slip:
      effect.PlayAuraDamageNumber(placeOf(target), value);
      break;
    case eEffect_HPRecover:
    case eEffect_HPRecover_Distribute:
      effect.RecoverHPNumber(target->object(), value);
      effect.RecoverHP(target->object());
      BattleSE::PlayVoice(Voice::Recovery, action.target);
      break;
    // The other way round from absorption: the source pays, and the case below shows what the
    // target receives.
    case eEffect_AuraRecover_Distribute:
      if (source) effect.PlayAuraDamageNumber(placeOf(source), value);
      [[fallthrough]];
    case eEffect_AuraRecover:
      effect.RecoverAuraNumber(target->object(), value);
      effect.RecoverAura(target->object());
      break;
    case eAvatarAction_Effect_Status_Add:
      if (action.params[1] == 1) showStatus(target, value);
      break;
    default:
      break;
  }
}

}  // namespace btl
