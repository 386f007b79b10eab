/*
 * Stages a battle's opening, the passage between its waves and its ending, as coroutines that are
 * awaited step by step. BattleStart0 finds out whether a boss comes and whether there is only one
 * wave, and the later steps choose their announcements by that. Wave1 leaves its effect in
 * waveEff, which Wave2 uses as a curtain over the change of foes. Adv fits a story in between and
 * hides the HUD while it plays.
 */
#include "game/battle/stage/staging/BattleWave.h"

#include "assets/sound/gsSound.h"
#include "engine/ui/Camera.h"
#include "game/battle/core/prepare/BattlePrepare.h"
#include "game/battle/core/scene/BattleSE.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/effects/BattleEffect.h"
#include "game/battle/stage/staging/BattleTutorial.h"
#include "game/story/gsAdv.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_MissionWave.h"
#include "ui/view/bsFadeManager.h"

namespace btl {
namespace {

using Voice = Table::eID_UnitVoice;

constexpr int startJingle = 14, winJingle = 16, loseJingle = 17;
// The parts of the first tutorial that lie before and after its lesson.
constexpr int storyBeforeLesson = 25, storyAfterLesson = 27;

ETeamID party() { return BattleData::UserTeamID; }
ETeamID foes() { return BattleData::OppositTeamID(); }
bool isMission() { return BattleData::IsSingle() && !BattleData::IsPvP(); }
BattlePrepare::SingleBattleResult& result() { return BattlePrepare::I().singleBattleResult; }

void playMusic() { gsSound::PlayBGM(InGame::getProxy()->getBGM()); }
// Switches without a fade. Immediately() takes the opposite flag: cover(true) passes false.
void cover(bool on) { bsFadeManager::Instance()->Immediately(!on); }
// Waits only for voices that have already begun, so it belongs after the call that starts one.
auto silence() {
  return until([] { return !InGame::CM->IsVoicePlaying(); });
}

// ---- what a team does

void Appear_CharacterWait(ETeamID team) {
  for (const auto& character : InGame::CM->GetFrontCharacters(team)) {
    character->MotionWait();
    character->UpdateGaugeVisible(true);
    // Follows MotionWait(), so that a dead fighter ends up lying and not waiting.
    if (character->Avatar().isDead()) character->showFallen();
  }
}

// The third fighter gets a delay of 0.2 and is also called two frames after the first. The dead
// count in the delay too. It returns without waiting for the motions, so the caller has to leave
// time for them.
Task<> Appear_CharacterWarp(ETeamID team) {
  for (float delay = 0; const auto& character : InGame::CM->GetFrontCharacters(team)) {
    character->Avatar().isDead() ? character->MotionAppearDead() : character->MotionAppearWarp(delay);
    delay += 0.1f;
    co_await nextFrame();
  }
}

void Appear_CharacterStepIn1(ETeamID team) {
  for (const auto& character : InGame::CM->GetFrontCharacters(team)) character->MotionAppearStepIn1();
}

// Here all are called in the same frame and the delay alone spreads them: 0, 0.14, 0.28 and so on.
void Appear_CharacterStepIn2(ETeamID team) {
  for (float delay = 0; const auto& character : InGame::CM->GetFrontCharacters(team)) {
    character->MotionAppearStepIn2(delay);
    delay += 0.14f;
  }
}

void poseAfterWinOf(ETeamID winners) {
  for (const std::int64_t id : InGame::CM->GetFrontAvatarIDs(winners))
    InGame::CM->GetCharacter(id)->MotionWin();
  for (const auto& loser : InGame::CM->GetFrontCharacters(winners == party() ? foes() : party()))
    loser->MotionWeak();
}

// ---- stories

void showHUD(bool on) {
  const BattleVariables& scene = *InGame::Variables;
  for (const auto& node : {scene.gaugeParent, scene.btlCmn, scene.charaCollisionParent, scene.speedButton})
    node->setActive(on);
}

// Whoever has asked for the story uncovers the screen.
void backFromStory() {
  cover(true);
  showHUD(true);
  InGame::Variables->spriteAnimCamera->setEnabled(true);
}

// Gives 0 for no story: when the number lies outside the list, the table lacks the wave, or its
// row holds 0. With three waves, 0 to 2 are looked up and 3 gives 0.
std::uint32_t scriptOf(int battle_no, bool isStart) {
  const auto& waves = result().mission_wave_ids;
  if (battle_no < 0 || battle_no >= std::ssize(waves)) return 0;
  const auto* wave = gdTable::Instance()->MissionWave.Item(waves[battle_no]);
  return !wave ? 0 : isStart ? wave->start_script : wave->end_script;
}

Task<> playTutorial(int tutorialId) {
  // Shared with the callback, which can then still write to it if this coroutine has been dropped
  // in the meantime.
  const auto isOver = std::make_shared<bool>(false);
  gsTutorial::CheckToPlayFirstTutorialInPass(tutorialId, [isOver] { *isOver = true; });
  co_await until([&] { return *isOver; });
}

}  // namespace

// The story after the lesson goes before the wave's own script, and only one of them is played per
// call. hasEndADV is true afterwards only if the stage was left for the story.
Task<> BattleWave::Adv(bool isStart, int battle_no) {
  if (BattleData::IsGvG()) co_return;
  hasEndADV = false;
  if (gsTutorial::CheckStartUpFirstTutorial(storyAfterLesson)) {
    co_await leaveTheStage();
    showHUD(false);
    InGame::Variables->spriteAnimCamera->setEnabled(true);  // the story uncovers it behind its pages
    co_await playTutorial(storyAfterLesson);
    co_await InGame::IEFade(false);
    backFromStory();
  } else if (const std::uint32_t script = scriptOf(battle_no, isStart)) {
    // Only a story at a wave's end fades the battle out first.
    if (!isStart) co_await leaveTheStage();
    showHUD(false);
    gsAdv story;
    story.Initialize(script);
    playMusic();
    co_await story.Play();
    backFromStory();
  }
  // Asked after the wave's script has been played, so this part of the tutorial counts as done
  // only when its story is over.
  if (gsTutorial::CheckStartUpFirstTutorial(storyBeforeLesson))
    gsTutorial::UpdateFirstTutorialStep(storyBeforeLesson);
}

Task<> BattleWave::leaveTheStage() {
  hasEndADV = true;
  // The camera goes off only after the fade and a pause, so that the stage doesn't vanish in plain
  // sight.
  co_await InGame::IEFade(false);
  co_await seconds(0.5);
  InGame::Variables->spriteAnimCamera->setEnabled(false);
}

// ---- openings

Task<> BattleWave::BattleStart0(bool fResumeStart) {
  const auto& waves = BattleData::MissionInfo.info;
  // Looks at the last wave alone, so hasBoss is true from the first wave on. The test for an empty
  // list has to precede back().
  hasBoss = BattleData::IsSingle() && !waves.empty() &&
            waves.back().last_wave_type == SBattleInfo::ELastWaveType::eLastBoss;
  isOnlyWave_ = InGame::battle()->getTeamInfo(party()).battle_max == 1;

  if (!fResumeStart) co_await Adv(true, 0);
  playMusic();
  if (!BattleData::IsSingle()) co_return;
  Appear_CharacterWait(foes());
  // When resuming, the party stands there at once. Otherwise it is left out here, because
  // BattleStart1 lets it warp in.
  if (fResumeStart)
    Appear_CharacterWait(party());
  else if (hasBoss && isOnlyWave_)
    co_await InGame::Effect->PlayBossWarning();
}

Task<> BattleWave::BattleStart1() {
  co_await Appear_CharacterWarp(party());
  if (!BattleData::IsSingle()) co_await Appear_CharacterWarp(foes());
  co_await seconds(1.5);
  BattleSE::PlayVoiceRandom(Voice::BattleStart);
  co_await InGame::UI->Init2();
  co_await seconds(0.75);

  // A mission whose only wave is the boss's gets neither jingle nor title here, as BattleStart0
  // has shown the warning for it.
  if (!isMission() || !isOnlyWave_) {
    gsSound::PlayJingle(startJingle);
    co_await InGame::Effect->PlayBattleStart();
  } else if (!hasBoss) {
    gsSound::PlayJingle(startJingle);
    co_await InGame::Effect->PlayWave2(true);
  }
  InGame::UI->InitTargetCursol();
}

Task<> BattleWave::ResumeStart() {
  Appear_CharacterWait(party());
  Appear_CharacterWait(foes());
  co_await InGame::UI->Init2();
  co_await seconds(0.75);
  InGame::UI->InitTargetCursol();
}

// ---- from wave to wave

Task<> BattleWave::Wave1() {
  BattleSE::PlayVoiceTeamMember(Voice::Move, party());
  co_await seconds(2);
  co_await silence();
  // The effects stay hidden beyond this method, until Wave2 shows them again behind its curtain's
  // end.
  BattleUI::SetEffectVisible(false);
  waveEff = InGame::Effect->PlayWave1();
  co_await BattleUIEffect::End(waveEff);
}

Task<> BattleWave::Wave2(CBattleTeamInfo teamInfo) {
  // Waves count from 0: with a battle_max of 3, wave 2 is the last, as 2 + 1 == 3.
  const bool isLastWave = teamInfo.battle + 1 == teamInfo.battle_max, bossComes = isLastWave && hasBoss;
  const auto curtain = waveEff ? waveEff->object() : nullptr;
  if (bossComes) co_await InGame::Effect->PlayBossWarning();

  Appear_CharacterStepIn1(party());
  cover(true);
  curtain->setActive(false);
  co_await Adv(true, teamInfo.battle);
  playMusic();  // a ruler's wave has its own
  // The curtain is back before the screen is uncovered, so the change of foes below happens behind
  // it.
  curtain->setActive(true);
  cover(false);

  Appear_CharacterWait(foes());
  if (waveEff) {
    waveEff->Play(BattleUIEffect::PlaybackSub);
    waveEff->SetEraseTime(1);
  }
  // The party's second step waits for the curtain to be gone, so that it can be seen.
  co_await BattleUIEffect::End(waveEff);
  Appear_CharacterStepIn2(party());
  co_await seconds(2);

  BattleUI::SetEffectVisible(true);
  if (!bossComes) {
    gsSound::PlayJingle(startJingle);
    co_await InGame::Effect->PlayWave2(isLastWave);
  }
  InGame::UI->InitTargetCursol();
  InGame::Tutorial->RunWave2Script();
}

// ---- endings

Task<> BattleWave::MissionWin(CBattleTeamInfo teamInfo) {
  isMission() ? InGame::Effect->PlayMissionClear() : InGame::Effect->PlayWin();
  gsSound::PlayJingle(winJingle);
  result().isBattleFinised = true;
  co_await seconds(1.3);

  poseAfterWinOf(party());
  BattleUI::SetEffectVisible(false);
  if (BattleData::IsSingle())
    BattleSE::PlayVoiceTeamMember(Voice::MissionClear, party());
  else
    BattleSE::PlayVoice(Voice::GvGVictory, BattleData::UserAvatarID);
  co_await seconds(2);
  // The victory voice is heard out before the closing story begins.
  co_await silence();
  co_await Adv(false, teamInfo.battle);
}

Task<> BattleWave::MissionFailed(bool isEscape) {
  gsSound::PlayJingle(loseJingle);
  isMission() ? InGame::Effect->PlayMissionFailed() : InGame::Effect->PlayLose();
  co_await seconds(1);

  if (!isMission()) poseAfterWinOf(foes());
  if (BattleData::IsSingle()) {
    // The last ally to fall speaks. After an escape, or when no ally's death was noted, a member
    // of the party does.
    if (!isEscape && lastDeadAvatarID)
      BattleSE::PlayVoice(Voice::MissionFail, lastDeadAvatarID);
    else
      BattleSE::PlayVoiceTeamMember(Voice::MissionFail, party());
  }
  co_await silence();
  co_await seconds(1);
  result().isBattleFinised = !isEscape;  // the result screen tells leaving from losing by it
  co_await seconds(2);
}

// Each further ally overwrites the one before, while a foe's death leaves the noted id as it is.
void BattleWave::SetLastDaedAvatarID(std::int64_t avatarID) {
  if (InGame::CM->GetAvatar(avatarID).isAlly()) lastDeadAvatarID = avatarID;
}

}  // namespace btl
