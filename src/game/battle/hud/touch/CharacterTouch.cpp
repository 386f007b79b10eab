/*
 * Turns touches on fighters into a target or a detail dialog, and picks the next fighter to
 * operate. The two choices live in BattleData as TargetAvatarID and ActiveAvatarID, where commands
 * read them. Load has to run first, since it makes the cursors that the other methods use. After
 * that Update keeps things true from frame to frame: it switches colliders, replaces a target that
 * can no longer be aimed at, and redraws the sights if they were marked stale.
 */
#include "game/battle/hud/touch/CharacterTouch.h"

#include "engine/touch/TouchArea.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/hud/touch/TargetCursors.h"
#include "game/battle/hud/windows/BattleDialog.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/stack/BattleStackManager.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/ids/ShortNames.h"
#include "ui/widgets/UICommonButton.h"

namespace btl {
namespace {

// Places in one team's row. Front numbers run over both rows, so the remainder by this is the
// place within a row: front number 7 is place 2.
constexpr int teamPlaces = 5;

// The first of a team's places that fits, from this one on and round again; -1 when none does.
int findPlace(ETeamID team, int from, std::predicate<const BattleCharacter&> auto fits) {
  // Callers pass the place after the current one, which makes the current one the last to be
  // tried: from place 2 the order is 3, 4, 0, 1, 2. A start of 5 wraps round to 0.
  for (int step = 0; step < teamPlaces; ++step) {
    const int place = (from + step) % teamPlaces;
    const auto character = InGame::CM->GetCharacter(InGame::CM->GetAvatarIDFromPlaceIdx(place, team));
    if (character && fits(*character)) return place;
  }
  return -1;
}

int placeAfterTheOperated() {
  if (BattleData::ActiveAvatarID <= 0) return 0;
  return InGame::CM->GetFrontPlaceIdx(BattleData::ActiveAvatarID, BattleData::UserTeamID) + 1;
}

// Of those who can be operated, the one whose command is due first.
std::int64_t soonestFree() {
  std::int64_t choice = 0;
  int soonest = 0;
  for (const std::int64_t id : InGame::CM->GetFrontAvatarIDs(BattleData::UserTeamID)) {
    if (InGame::CM->GetCharacter(id)->isSupport()) continue;
    const int turn = InGame::StackManager->GetTriggerTurn(id);
    // Strictly less, so of equals the first in the row wins: turns 6, 4, 4 choose the second
    // fighter.
    if (soonest == 0 || turn < soonest) choice = id, soonest = turn;
  }
  return choice;
}

// No command for a foe reaches a supporter.
bool canBeAimedAt(const CBattleAvatarInfo& foe) {
  return !foe.isDead() && foe.isForward() && !foe.isSupport();
}
bool takesTouches() { return InGame::IsPlayMode() && InGame::UI->IsNormalState(); }

// The battle may also name targets who are not in front. They are dropped here because showLockons
// uses the front number as an index.
CBattle::Selection targetsInFront(std::int64_t avatarID) {
  CBattle::Selection targets;
  InGame::battle()->battleGetTargetList_Command(targets, avatarID);
  std::erase_if(targets,
                [](const SSelectedAvatar& one) { return InGame::CM->GetFrontNo(one.avatar_id) < 0; });
  return targets;
}

// Each call makes a new sight. The caller either keeps and hides it, or plays PlayFirstSelectAnim,
// after which it destroys itself.
Ref<UILockonCursol> makeLockon(Ref<SceneObject> parent) {
  return InGame::Variables->target_select->clone(parent)->add<UILockonCursol>();
}

}  // namespace

void CharacterTouch::Load() {
  const BattleVariables& scene = *InGame::Variables;
  blackSSP = BattleResource::LoadPrefab(Resource::bg_black_in_Control, true, scene.spriteAnimView);
  blackSSP->setLayerOfTree(scene.spriteAnimView->layer());
  blackSSP->setPosition({0, 0, -1});
  blackSSP->setScale(2);
  blackSSP->getInChildren<TweenAlpha>()->to = 0.6f;  // less than behind a cut-in: the friends are still seen
  blackSSP->setActive(false);

  scene.chara_select_target->setParent(scene.gaugeParent);
  charaSelectTarget = scene.chara_select_target->add<UICharaSelectTarget>();
  for (auto& cursor : lockonCursol) {
    cursor = makeLockon(scene.gaugeParent);
    cursor->Hide();
  }
}

void CharacterTouch::BlackBack(bool start) {
  blackSSP->setActive(start);
  // Restarted each time, so that the stage darkens anew and does not appear dimmed at once.
  if (start) blackSSP->getInChildren<Tween>()->restart();
}

// ---- touches

void CharacterTouch::CreateCharacterCollision() {
  const Template collider = Resources::get().layout("UI/chara_collision");
  for (int n = 0; n < places; ++n) {
    const auto character = InGame::CM->GetCharacter(InGame::CM->GetAvatarIDFromPlaceIdx(n));
    if (!character || collisionObj[n]) continue;
    const auto made = collisionObj[n] = collider->clone(InGame::Variables->charaCollisionParent);
    made->setName("chara_collision" + std::to_string(n));

    // It grows with a fighter who is larger than most, and lies over those who stand farther back.
    const Vec3 feet = placeAbove(*character, 0), top = placeAbove(*character);
    const auto area = made->get<Sprite>();
    // A fighter 300 high on an area of 200 makes it 1.5 times as large both ways. It is never made
    // smaller, so small fighters stay easy to hit.
    area->setSize(area->size() * std::max((top.y - feet.y) / area->height(), 1.0f));
    // Feet lower on the screen mean nearer: at y -120 the depth is 120, which lies over 40 for one
    // at y -40.
    area->setDepth(-static_cast<int>(feet.y));
    // Half the height is read after the resize; before it, the area of a large fighter would hang
    // too low.
    made->setWorldPosition(feet + Vec3{0, area->height() / 2, 0});

    const auto button = made->add<UICommonButton>();
    // Bound to the place and not to the fighter, so whoever stands there at the moment of the
    // touch is the one meant.
    button->SetCallback([this, n] { OnTouch(n); });
    button->SetCallbackLongTap([this, n] { OnLongTouch(n); });
  }
}

// Leaves TargetAvatarID at 0; the next Update then looks for a foe who can be aimed at.
void CharacterTouch::BattleInit() {
  for (const auto& collider : collisionObj) collider->destroy();
  for (const auto& cursor : lockonCursol) cursor->Hide();
  HideTargetCursol();
}

void CharacterTouch::OnTouch(int frontNo) {
  const CBattleAvatarInfo& touched = InGame::CM->GetAvatar(InGame::CM->GetAvatarIDFromPlaceIdx(frontNo));
  if (takesTouches() && touched.isEnemy() && canBeAimedAt(touched)) aimAt(frontNo % teamPlaces);
}

// Unlike a tap this takes friends, supporters and the fallen too; only an empty place is ignored.
void CharacterTouch::OnLongTouch(int frontNo) {
  const std::int64_t id = InGame::CM->GetAvatarIDFromPlaceIdx(frontNo);
  if (!takesTouches() || id <= 0) return;
  InGame::Dialog->ClearBeforeDialog();
  InGame::Dialog->OpenUnitDetail(id);
}

// ---- the target

void CharacterTouch::Update() {
  // Who has fallen and left the stage takes no touch from those behind.
  for (const auto& one : InGame::CM->GetFrontCharacters(ETeamID::eUnknown))
    collisionObj[InGame::CM->GetFrontNo(one->avatarID)]->setActive(one->IsSeen());

  // Once a whole row has fallen there is no target until the next comes forward.
  if (!canBeAimedAt(InGame::CM->GetAvatar(BattleData::TargetAvatarID))) ChangeNextTarget();
  // The flag is taken down as it is read, so any number of PlaySelectAnim_Command calls since the
  // last update cost one redraw.
  if (std::exchange(areLockonsStale_, false)) showLockons();
}

// The blow that decides a wave comes after the last update. A foe who is up stays the target, for a continue.
void CharacterTouch::BattleEndProc() {
  // Update must come before the hiding, because it may itself show sights that were still marked
  // stale.
  Update();
  for (const auto& cursor : lockonCursol) cursor->Hide();
}

// Takes a place in the opposing row, 0 to 4. An empty place leaves the old target standing.
// Whether the foe can be aimed at is not asked here: OnTouch and ChangeNextTarget ask beforehand,
// and after Init3 the next Update corrects the choice.
void CharacterTouch::aimAt(int place) {
  const std::int64_t id = InGame::CM->GetAvatarIDFromPlaceIdx(place, BattleData::OppositTeamID());
  if (id <= 0) return;
  BattleData::TargetAvatarID = id;
  targetPlace_ = place;
  charaSelectTarget->PlaySelectAnim(InGame::CM->GetCharacter(id));
  gsTutorial::BattleWait_SelectTarget(id);
}

// Goes on from the last place aimed at, which is kept even while there is no target. That place
// itself is tried last, as somebody new may have stepped into it.
void CharacterTouch::ChangeNextTarget() {
  const int place = findPlace(BattleData::OppositTeamID(), targetPlace_ + 1,
                              [](const BattleCharacter& foe) { return canBeAimedAt(foe.Avatar()); });
  place < 0 ? HideTargetCursol() : aimAt(place);
}

void CharacterTouch::HideTargetCursol() {
  BattleData::TargetAvatarID = 0;
  charaSelectTarget->object()->setActive(false);
}

// ---- the operated fighter

void CharacterTouch::ChangeNextOperationCharacter(bool afterCommandInput) {
  if (BattleData::IsGvG()) return;
  const int place =
      findPlace(BattleData::UserTeamID, placeAfterTheOperated(), [](const BattleCharacter& one) {
        return one.avatarID != BattleData::ActiveAvatarID && !one.isSupport() &&
               InGame::battle()->getCommandInputEnabled(one.avatarID, EBattleCommandID::eNull);
      });
  const std::int64_t next =
      place < 0 ? soonestFree() : InGame::CM->GetAvatarIDFromPlaceIdx(place, BattleData::UserTeamID);
  if (next > 0) InGame::UI->OnActiveAvatarChange(next, afterCommandInput);
}

// Asks only that a fighter is not dead, so unlike the method above it also stops at supporters and
// at those whose command is still waiting.
void CharacterTouch::ChangeNextCharacter_Button() {
  const int place = findPlace(BattleData::UserTeamID, placeAfterTheOperated(),
                              [](const BattleCharacter& one) { return !one.Avatar().isDead(); });
  if (place >= 0) ChangeNextCharacter_PlaceIdx(place, BattleData::UserTeamID);
}

void CharacterTouch::ChangeNextCharacter_PlaceIdx(int placeIdx, ETeamID teamID) {
  InGame::UI->OnActiveAvatarChange(InGame::CM->GetAvatarIDFromPlaceIdx(placeIdx, teamID), false);
}

// Only the fall of the operated fighter matters here. The menu is closed even if nobody could take
// over.
void CharacterTouch::DeadCharacter(std::int64_t avatarID) {
  if (avatarID != BattleData::ActiveAvatarID) return;
  ChangeNextOperationCharacter(false);
  InGame::Dialog->CloseMenu();
}

// ---- whom commands will reach

void CharacterTouch::showLockons() {
  // Sights that are still needed are updated in place, and only those left unmarked are hidden
  // afterwards.
  std::array<bool, places> isReached{};
  for (const SSelectedAvatar& target : targetsInFront(BattleData::ActiveAvatarID)) {
    const int n = InGame::CM->GetFrontNo(target.avatar_id);
    isReached[n] = true;
    lockonCursol[n]->PlaySelectedAnim(target);
  }
  for (int n = 0; n < places; ++n)
    if (!isReached[n]) lockonCursol[n]->Hide();
}

// These sights are separate from lockonCursol and remove themselves, so several commands can show
// theirs at once without disturbing the lasting ones.
void CharacterTouch::OnAddCommand(const ICmd& command) {
  if (!InGame::CM->GetAvatar(command.avatarID).isAlly()) return;
  for (const SSelectedAvatar& target : targetsInFront(command.avatarID))
    makeLockon(InGame::Variables->guiEffectParent)->PlayFirstSelectAnim(target);
}

}  // namespace btl
