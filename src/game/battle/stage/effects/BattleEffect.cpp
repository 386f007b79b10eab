/*
 * Turns calls from the battle into clones of effect templates under one of the scene's effect
 * parents. Table rows go through Play, which splits a row into a stage particle, a sound and a GUI
 * part, and hands the last back so that numbers and banners can fill it in. State kept between
 * calls is the queue of rows for each fighter, the combo banner of each side, the damage layouts
 * and the swaps lately shown. BuffUpdate has to run each frame, or queued rows stay unseen.
 */
#include "game/battle/stage/effects/BattleEffect.h"

#include <algorithm>

#include "assets/sound/gsSound.h"
#include "engine/base/Format.h"
#include "engine/puppet/Puppet.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Label.h"
#include "game/battle/core/facade/CommandLock.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/core/scene/BattleSE.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/stage/effects/BattleUICameraShake.h"
#include "game/battle/stage/effects/DamageNumber.h"
#include "game/battle/stage/effects/EffectTable.h"
#include "game/battle/stage/effects/TraceTarget.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/ids/ShortNames.h"

namespace btl {
namespace {

using Object = Ref<SceneObject>;
using eSE = BattleSE::eSE;

BattleVariables& scene() { return *InGame::Variables; }

Object make(std::uint32_t res_id, Template prefab, Object parent) {
  // A given template wins over the id. The result is null if neither yields one, so callers test
  // it.
  if (!prefab) prefab = BattleResource::LoadTemplate(res_id);
  if (!prefab) return {};
  const Object made = prefab->clone(parent);
  made->setLayerOfTree(parent->layer());
  return made;
}

void showNumber(Ref<BattleUIEffect> effect, int value) {
  if (!effect) return;
  // Labels of any other name keep their text.
  for (const auto& label : effect->object()->getAllInChildren<Label>())
    if (label->object()->name() == "Label") label->setText(printNumber(value));
}

// A team's banner has a part for each side, NAME_l and NAME_r.
void keepSideOf(ETeamID team, Ref<BattleUIEffect> banner, const std::string& name) {
  if (banner) banner->object()->find(name + (BattleData::IsRightTeam(team) ? "_l" : "_r"))->setActive(false);
}

Object bringToFront(Object effect, Object parent) {
  if (!effect) return {};
  // The world position is noted before the change of parent: with the local values kept, the
  // effect would otherwise jump to the same offset from its new parent.
  const Vec3 place = effect->worldPosition();
  effect->setParent(parent, Keep::LocalValues);
  effect->setWorldPosition(place);
  effect->setLayerOfTree(scene().sspFrontEffectParent->layer());
  return effect;
}

}  // namespace

// ---- any resource

Ref<BattleUIEffect> BattleEffect::PlayGUIEffect(std::uint32_t res_id, Vec3 pos, float eraseSecond,
                                                Object target, Template prefab) {
  const Object made = make(res_id, prefab, scene().guiEffectParent);
  if (!made) return {};
  made->setWorldPosition(stageToGUI(pos));
  if (target) made->add<TraceTarget>()->SetTrace(target, pos, TraceTarget::GUI);
  const auto effect = made->add<BattleUIEffect>();
  effect->Play(BattleUIEffect::Playback);
  effect->SetEraseTime(eraseSecond);
  return effect;
}

Object BattleEffect::PlayParticle(std::uint32_t res_id, Vec3 pos, Object target, Template prefab) {
  const Object made = make(res_id, prefab, scene().sspEffectParent);
  if (!made) return {};
  made->setWorldPosition(pos);
  if (target) made->add<TraceTarget>()->SetTrace(target, pos, TraceTarget::Normal);
  made->add<BattleUIParticleAutoErase>();
  return made;
}

void BattleEffect::PlayHit(std::uint32_t res_id, Vec3 pos, bool isBig, Template prefab) {
  PlayParticle(res_id, pos + Vec3{0, isBig ? 20.f : 0}, {}, std::move(prefab));
}

Object BattleEffect::PlayParticleForGUI(std::uint32_t res_id, Vec3 guiPos, Object follows) {
  // The particle starts under the stage's parent and then moves to the GUI's, but on the front
  // layer. guiToFront converts its place beforehand, and a missing resource passes through as
  // null.
  const Object made = bringToFront(PlayParticle(res_id, guiToFront(guiPos)), scene().guiEffectParent);
  if (made && follows) made->add<TraceGUIObject>()->SetTraceTarget(follows);
  return made;
}

Task<> BattleEffect::PlaySpriteAnimEffectIE(std::uint32_t res_id, Vec3 pos, Template prefab,
                                            bool useFrontCamera) {
  const Object made =
      make(res_id, prefab, useFrontCamera ? scene().sspFrontEffectParent : scene().sspEffectParent);
  if (!made) co_return;
  made->setPosition(pos);
  const auto puppet = Puppet::of(made);
  if (puppet) puppet->play(0);
  // A null puppet ends the wait, be it that the resource has none or that the object was destroyed
  // while it played; hence also the test before the destroy.
  co_await until([puppet] { return !puppet || !puppet->playing(); });
  if (made) made->destroy();
}

Running BattleEffect::PlaySpriteAnimEffect(std::uint32_t res_id, Vec3 pos, Template prefab,
                                           bool useFrontCamera) {
  return run(PlaySpriteAnimEffectIE(res_id, pos, std::move(prefab), useFrontCamera));
}

// ---- rows of the table

Ref<BattleUIEffect> BattleEffect::Play(std::uint32_t id, Vec3 pos, Object target) {
  const EffectRow* row = effectRow(id);
  if (!row) return {};
  if (row->particle) PlayParticle(row->particle, pos + row->offset, target);
  if (row->sound) BattleSE::Play(row->sound);
  // The result stands for the GUI part alone. Null doesn't mean that nothing was played, as the
  // particle and the sound don't show in it.
  return row->gui ? PlayGUIEffect(row->gui, pos + row->offset, row->erase, target) : nullptr;
}

void BattleEffect::CreateEffect(int id, EEffectCreateTypeReason reason, Object fighter) {
  const Vec3 place = fighter->worldPosition();
  const bool isNew = reason == EEffectCreateTypeReason::eCreate;
  // The first fall and the bomb are handled before the table. A bomb for another reason than
  // eCreate or eMiss goes on to the lookup like other ids.
  if (EEffectCreateType{id} == EEffectCreateType::eFirstDown) return PlayFirstDown(place);
  if (EEffectCreateType{id} == EEffectCreateType::eBomb &&
      (isNew || reason == EEffectCreateTypeReason::eMiss))
    return Bomb3(place);

  const EffectRow* row = effectRow(static_cast<std::uint32_t>(id));
  if (!row) return;
  if (row->cue == gvg::Cue::Always || (row->cue == gvg::Cue::OnNew && isNew)) Play(row->id(), place);
  // Queued rows follow the fighter, while those played above stay where it stood.
  if (row->cue == gvg::Cue::Queued && isNew) BuffPlay(row->id(), fighter);
}

void BattleEffect::Hit(Vec3 pos) {
  Play(eHit, pos);
  gsSound::PlaySE(SE::SE_DAMAGE_GRAPPLE);
}

void BattleEffect::PlayCritical(Vec3 pos) {
  Play(Resource::critical, pos);
  if (InGame::UI && InGame::UI->cameraShake) InGame::UI->cameraShake->CriticalShake();
}

void BattleEffect::PlayFirstDown(Vec3 pos) {
  if (BattleData::IsGvG()) Play(Resource::first_down, pos);
}

void BattleEffect::PlayStatusUp(Vec3 pos) { Play(Resource::status_up, pos); }

void BattleEffect::BuffPlay(std::uint32_t id, Object fighter) {
  const auto queue = std::ranges::find(effQueue_, fighter, &BuffQueue::fighter);
  (queue == effQueue_.end() ? effQueue_.emplace_back(fighter) : *queue).ids.push_back(id);
}

void BattleEffect::BuffUpdate() {
  constexpr float apart = 0.5f;
  // Rows of a fighter that is gone are dropped first: with a null target, Play would take the
  // empty offset for a place on the stage.
  std::erase_if(effQueue_, [](const BuffQueue& queue) { return !queue.fighter; });
  for (BuffQueue& queue : effQueue_) {
    if (queue.timer > 0) {
      // An emptied queue stays and its timer runs on, so a row added 0.2 seconds after the last
      // one still waits for about another 0.3.
      queue.timer -= Clock::get().frameTime();
    } else if (!queue.ids.empty()) {
      Play(queue.ids.front(), {}, queue.fighter);
      queue.ids.pop_front();
      queue.timer = apart;
    }
  }
}

// ---- numbers

void BattleEffect::PlayDamageNumber(Vec3 pos, int damage, int damageType) {
  struct Look {
    const char* layout;
    float spacing;
  };
  constexpr Look looks[] = {{"UI/damage", 28}, {"UI/damage_good", 33}, {"UI/damage_poor", 20}};
  // Types other than 0 and 1 get the poor look.
  const std::size_t type = damageType == 0 ? 0 : damageType == 1 ? 1 : 2;
  // Each layout is fetched at its first use and kept. If it is missing, make falls back on
  // Resource::damage.
  if (!damages_[type]) damages_[type] = Resources::get().layout(looks[type].layout);
  const Object number = make(Resource::damage, damages_[type], scene().guiEffectParent);
  if (!number) return;
  number->setWorldPosition(stageToGUI(pos + Vec3{0, 75}));
  number->add<Damage>()->PlayDamage(damage, looks[type].spacing);
}

void BattleEffect::PlayAuraDamageNumber(Vec3 pos, int value) {
  showNumber(Play(Resource::aura_damage, pos), value);
}

void BattleEffect::RecoverHPNumber(Object target, int value) {
  showNumber(Play(Resource::hp_recovery, {}, target), value);
}

void BattleEffect::RecoverAuraNumber(Object target, int value) {
  showNumber(Play(Resource::aura_recovery, {}, target), value);
}

// ---- the stack

Object BattleEffect::StackTailGenerate(ETeamID teamID) {
  const bool isBlue = teamID == ETeamID::eBlue;
  BattleSE::Play(isBlue ? eSE::COMMAND_START1 : eSE::COMMAND_START2);
  // The parent is already the right one; bringToFront is needed for the layer. Unlike the icon's
  // effect, which PlayParticle makes, this one gets nothing that erases it.
  return bringToFront(make(isBlue ? 7010032 : 7010030, {}, scene().stackEffectParent),
                      scene().stackEffectParent);
}

Object BattleEffect::StackIconGenerate(Vec3 pos, ETeamID teamID) {
  BattleSE::Play(eSE::COMMAND_GENERATE);
  // The place is used unconverted, unlike the GUI places that PlayParticleForGUI takes.
  return bringToFront(PlayParticle(teamID == ETeamID::eBlue ? 7010035 : 7010034, pos),
                      scene().stackEffectParent);
}

void BattleEffect::PlayStackErase(Vec3 guiPos) { PlayParticleForGUI(7010038, guiPos); }

void BattleEffect::PlayStackWaste(Vec3 guiPos) { PlayParticleForGUI(7010039, guiPos); }

void BattleEffect::PlayStackSwap(Object icon, int id) {
  const double now = Clock::get().gameTime();
  // The second counts from the last swap shown, whatever its id. With id 1 at 0, id 2 at 0.6 and
  // id 1 again at 1.2, just 0.6 has passed, so the third is skipped. Skipped ones don't restart
  // the count.
  if (now - swapEffectTimer_ > 1) swapEffectIds_.clear();
  if (!icon || std::ranges::count(swapEffectIds_, id) > 0) return;
  swapEffectIds_.push_back(id);
  swapEffectTimer_ = now;
  PlayParticleForGUI(7010036, icon->worldPosition(), icon);
}

void BattleEffect::PlayStackShuffle() {
  PlayParticleForGUI(7010037, scene().stackIconGrid->transform()({-230, 0}));
}

// ---- banners

// In the middle of the screen, wherever a zoom has taken the stage.
Ref<BattleUIEffect> BattleEffect::banner(std::uint32_t id) {
  const auto effect = Play(id, {});
  // This local position replaces the one Play worked out through stageToGUI. A non-null effect
  // means that the row exists, so the lookup needs no test.
  if (effect) effect->object()->setPosition(effectRow(id)->offset);
  return effect;
}

void BattleEffect::PlayFirstCommand(ETeamID teamID) {
  keepSideOf(teamID, banner(Resource::first_command), "first_command");
}

void BattleEffect::PlayTeamCombo(ETeamID teamID, int comboNum, int recoverValue) {
  Object& shown = combo_[BattleData::GetTeamIdx(teamID)];
  // A new count replaces the banner of the same side and leaves the other side's alone.
  if (shown) shown->destroy();
  const auto combo = banner(Resource::team_combo);
  showNumber(combo, comboNum);
  keepSideOf(teamID, combo, "team_combo");
  if (combo) shown = combo->object();
  showNumber(banner(Resource::team_aura_recovery), recoverValue);
}

Task<> BattleEffect::PlayBattleStart() {
  co_await BattleUIEffect::End(banner(Resource::battle_start));
  BattleSE::Play(eSE::STAGE_START);
}

Ref<BattleUIEffect> BattleEffect::PlayWave1() {
  const auto curtain = banner(Resource::battle_wave);
  // Without an erase time the curtain outlasts its closing animation.
  if (curtain) curtain->SetEraseTime(std::nullopt);
  return curtain;
}

Task<> BattleEffect::PlayWave2(bool isLast) {
  co_await BattleUIEffect::End(banner(isLast ? Resource::battle_wave_last : Resource::battle_wave_next));
}

Task<> BattleEffect::PlayBossWarning() {
  constexpr int jingle = 15;
  // The empty handler stands in for the back key's usual one until the token goes at the end of
  // the task.
  const Token noBackKey = InGame::PushApplicationBack([] {});
  BattleSE::Play(eSE::BOSS_WARNING);
  gsSound::PlayJingle(jingle);
  co_await PlaySpriteAnimEffect(Resource::boss_warning, {}, {}, true);
}

void BattleEffect::ending(std::uint32_t id) {
  // The captures of a coroutine lambda live in the lambda, not in the coroutine's frame, so run
  // gets the lambda itself and not the task of a temporary. The banner is made before run is
  // called; the lock is taken inside and released when the wait ends.
  run([effect = banner(id)]() -> Task<> {
    const Token lock = CommandLock::GetLock("WaitEffectEnd");
    co_await BattleUIEffect::End(effect);
  });
}

void BattleEffect::PlayTimeUp() { ending(Resource::time_up); }
void BattleEffect::PlayDraw() { ending(Resource::draw); }
void BattleEffect::PlayWin() { ending(Resource::win); }
void BattleEffect::PlayLose() { ending(Resource::lose); }

void BattleEffect::PlayMissionClear() {
  gsSound::StopBGM(0);
  ending(Resource::mission_clear);
  gsTutorial::BattleWait_MissionClear();
}

void BattleEffect::PlayMissionFailed() {
  gsSound::StopBGM(0);
  ending(Resource::mission_failed);
}

}  // namespace btl
