/*
 * Turns the battle's news about commands into a row of icons. A new command is entered in the map
 * at once, flies to a place reserved for it and only then becomes a child of the grid, so lookups
 * by id or owner already find it in flight. Most changes only mark the row or the marks as stale,
 * and update() works them out once per frame. Empty icons are derived from the turns of the real
 * ones and are renewed whenever those change. Init() has to run first, since it fetches the grid
 * that the rest uses.
 */
#include "game/battle/stage/stack/BattleStackManager.h"

#include <ranges>
#include <set>

#include "engine/base/Log.h"
#include "engine/ui/Camera.h"
#include "game/battle/core/facade/CommandLock.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/core/scene/BattleSE.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/characters/FaceCamera.h"
#include "game/battle/stage/characters/OvalMove.h"
#include "game/battle/stage/effects/BattleEffect.h"
#include "game/battle/stage/effects/TraceTarget.h"
#include "game/battle/stage/stack/BattleStackRoof.h"
#include "game/battle/stage/stack/BattleUIGrid.h"
#include "game/battle/stage/stack/UIStackIcon.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/gdTable.h"
#include "tables/rows/M_UnitResSet.h"

namespace btl {
namespace {

constexpr int horizon = 13;  // turns; free ones from there on get no empty icon

// 0 means that the command is due now, below 0 that its turn has passed.
int turnsUntil(const UIStackIcon& icon) { return icon.Cmd.nTurnTrigger - BattleData::Turn; }

// The first in this order stands furthest to the right. Within a turn the higher nSort goes first,
// and the id settles a tie, so that equal commands don't change places from one sorting to the
// next.
bool SortFunction(const SceneObject& a, const SceneObject& b) {
  const auto rank = [](const SceneObject& icon) {
    const ICmd& cmd = icon.get<UIStackIcon>()->Cmd;
    return std::tuple(cmd.nTurnTrigger, -cmd.nSort, cmd.nID);
  };
  return rank(a) < rank(b);
}

TexturePtr plainFace() { return Resources::get().texture("icon_avatar_none"); }

// A trail of light from the fighter to a place of the HUD. Returns the flash that it ends in.
Task<Ref<SceneObject>> fly(const BattleCharacter& from, ETeamID team, Vec3 guiPlace) {
  const BattleVariables& scene = *InGame::Variables;
  const Vec3 chest{from.object()->worldPosition().xy() + Vec2{0, 100}, 0}, goal = guiToFront(guiPlace);
  const auto tail = InGame::Effect->StackTailGenerate(team);
  if (tail) {
    // The fighter is seen by the sprite camera but the trail is drawn by the front one, so its
    // start has to be converted between the two.
    tail->setWorldPosition(scene.spriteAnimCamera->toOtherCamera(chest, *scene.camera_ssp_front));
    tail->add<OvalMove>()->StartMove(goal.xy());
  }
  // Waits just as long as the trail moves, so that the flash appears where and when it arrives.
  co_await seconds(OvalMove::TERM);
  tail->destroy();
  co_return InGame::Effect->StackIconGenerate(goal, team);
}

}  // namespace

void BattleStackManager::Init() {
  grid = InGame::Variables->stackIconGrid->getOrAdd<BattleUIGrid>();
  grid->onCustomSort = SortFunction;
}

// ---- commands come, change and go

void BattleStackManager::OnAddCommand(const ICmd& cmd, bool useEffect) {
  // sync() relies on this: it offers every record of the battle, and those that already have an
  // icon must not get a second one.
  if (stacks.contains(cmd.nID)) return;
  const Icon icon = stacks[cmd.nID] = UIStackIcon::create(cmd, InGame::Variables->tmpGUIPlace);
  // Has to come after the entry in the map, because the gauge's turn is looked up there.
  tellGauge(cmd.avatarID);
  run(AddCommandIE(icon, useEffect && InGame::mode != InGame::GameMode::Initialize));
}

// At each wait the command may be removed, and its icon with it.
Task<> BattleStackManager::AddCommandIE(Icon icon, bool useEffect) {
  // Copied before the first wait, because the icon may be gone when the id is needed again.
  const std::int64_t avatarID = icon->Cmd.avatarID;
  const auto character = icon->character();
  // The place is asked for before it is reserved, as reservations count too. With one icon at -56
  // this command gets -101, and the next one to arrive is sent to -146.
  const Vec3 place{static_cast<float>(grid->CalcNextPosition()), 0};
  Token reserved = grid->AddReserve();
  ++arriving_;

  Ref<SceneObject> flash;
  // After the flight the icon waits until CreateFaceTextureOne has entered its fighter's face. A
  // command whose fighter isn't known neither flies nor waits, and gets the plain face below.
  if (useEffect && character)
    flash = co_await fly(*character, icon->Cmd.eTeamID, {grid->object()->transform()(place.xy()), 0});
  while (icon && character && !faces_.contains(avatarID)) co_await nextFrame();
  // Given back before the icon becomes a child, or its place would count twice. It is also given
  // back if the icon was removed on the way.
  reserved.drop();

  if (icon) {
    icon->Setup(faces_.contains(avatarID) ? GetFaceTexture(avatarID) : plainFace());
    icon->object()->setPosition(place);
    grid->AddChild(icon->object());
    if (flash) flash->add<TraceGUIObject>()->SetTraceTarget(icon->object());
    SetChoiceMark();
    isRowStale_ = areMarksStale_ = true;
    // The icon may be removed during this wait too, so what follows uses only the manager's own
    // state and the copied id.
    co_await seconds(0.5);
    rearrange();
    gsTutorial::BattleWait_CommandLine(avatarID);
  }
  // Reached on both paths, also for a removed icon; otherwise IsResting() would stay false for
  // good.
  --arriving_;
  if (character) character->UpdateThreat();
}

void BattleStackManager::OnRemoveCommand(const ICmd& cmd, ECommandRemoveReason reason) {
  using enum ECommandRemoveReason;
  // The place is read from the icon, and before RemoveCommand destroys it. Reasons other than the
  // three below remove it without an effect.
  if (const Icon icon = find(cmd.nID); icon && icon->object()->isActive()) {
    const Vec3 place = icon->object()->worldPosition();
    if (reason == eDead || reason == eCommand) InGame::Effect->PlayStackErase(place);
    if (reason == eWaste) InGame::Effect->PlayStackWaste(place);
  }
  gsTutorial::BattleWait_CommandDone(cmd.avatarID);
  RemoveCommand(cmd.nID);
  rearrange();
}

void BattleStackManager::RemoveCommand(int id) {
  const Icon icon = find(id);
  // Erased before the gauge is told, so that tellGauge no longer finds this command and reports
  // the fighter's next one, or 0. The local reference still reaches the icon. An id that isn't in
  // the map changes nothing, but the sound is played all the same.
  stacks.erase(id);
  if (icon) {
    tellGauge(icon->Cmd.avatarID);
    icon->object()->destroy();
    isRowStale_ = true;
  }
  BattleSE::Play(BattleSE::eSE::COMMAND_REMOVE);
}

// Online a fighter has its next command before its last action has been shown.
void BattleStackManager::tellGauge(std::int64_t avatarID) const {
  // Looked up afresh instead of being passed in, so that the end of an old command doesn't reset
  // the gauge of a newer one.
  const Icon icon = iconOf(avatarID);
  if (const auto character = InGame::CM->GetCharacter(avatarID))
    character->SetCommandProgressTurn(icon ? icon->Cmd.nTurnTrigger : 0);
}

void BattleStackManager::removeWhere(const std::function<bool(const UIStackIcon&)>& isGone) {
  // Runs over a copy of the map, since RemoveCommand erases from the original and would invalidate
  // the iterator.
  for (const auto& [id, icon] : std::map(stacks))
    if (isGone(*icon)) RemoveCommand(id);
}

void BattleStackManager::OnCommandChange(const ICmd& cmd, ECommandChangeReason) {
  const Icon icon = find(cmd.nID);
  if (!icon) return;
  // The news of a change doesn't name the target, which an icon in flight has yet to show.
  const std::int64_t target = std::exchange(icon->Cmd, cmd).targetAvatarID;
  icon->Cmd.targetAvatarID = target;
  tellGauge(cmd.avatarID);
  rearrange();
}

// As in the engine the two places keep their id, turn, sort key and stun. They are exchanged at once, because
// the log's next entry may already name them.
void BattleStackManager::OnSwapCommand(int id1, int id2, ECommandChangeReason reason) {
  using enum ECommandChangeReason;
  const Icon first = find(id1), second = find(id2);
  // Other reasons, such as eDelay, leave both icons as they are.
  if (!first || (reason != eSwap && reason != eShuffle)) return;
  if (reason == eShuffle) InGame::Effect->PlayStackShuffle();
  if (!second) return;

  // The map's entries and then the fields are exchanged, so that an icon's nID matches its key
  // again. With ids 5 and 9, the icon from 9 is now found under 5 and also carries nID 5, with the
  // turn and sort key that belonged to 5.
  std::swap(stacks[id1], stacks[id2]);
  for (const auto field : {&ICmd::nID, &ICmd::nTurnTrigger, &ICmd::nSort})
    std::swap(first->Cmd.*field, second->Cmd.*field);
  std::swap(first->Cmd.nStatus0, second->Cmd.nStatus0);
  for (const Icon& icon : {first, second}) tellGauge(icon->Cmd.avatarID);
  // The same turns stay taken, so the empty icons needn't be renewed; only the order has changed.
  isRowStale_ = true;
  run(SwapIconCmd(first, second));
}

// The lock comes late, so that all swaps of a shuffle have begun by then.
Task<> BattleStackManager::SwapIconCmd(Icon first, Icon second) {
  co_await seconds(0.5);
  // Either icon may have been removed during the half second.
  for (const Icon& icon : {first, second})
    if (icon && icon->object()->isActive()) InGame::Effect->PlayStackSwap(icon->object(), icon->Cmd.nID);
  const Token lock = CommandLock::GetLock("SwapIconCmd");
  co_await seconds(3);
}

void BattleStackManager::OnUpdateTurn() {
  // Real commands stay at 0 turns, as the one that is due has yet to act; only the placeholders
  // give way.
  removeWhere([](const UIStackIcon& icon) { return icon.IsEmptyIcon() && turnsUntil(icon) <= 0; });
  GridReposition();
  BattleSE::Play(BattleSE::eSE::COMMAND_MOVE);
}

void BattleStackManager::sync() {
  // The span below points into this local copy, which therefore has to live to the end of the
  // method. Only the first cmdSize entries are used.
  const SCommandStack stack = InGame::battle()->getBattleCmds();
  const auto records = std::span(stack.cmds).first(stack.cmdSize);
  // The icon whose turn it is may still be acting. One that has missed a swap wears another's face.
  removeWhere([&](const UIStackIcon& icon) {
    const auto record = std::ranges::find(records, icon.Cmd.nID, &SBattleCommand::id);
    if (record == records.end()) return !icon.IsEmptyIcon() && !icon.IsNextIcon();
    // Such an icon is removed here and made anew by the loop below, under the same id.
    return record->avatar_id != icon.Cmd.avatarID || record->cmd_id != icon.Cmd.eCommandID;
  });
  // Both calls are made for each record: the change does nothing for an id without an icon, and
  // the addition does nothing for one that has it.
  for (const SBattleCommand& record : records) {
    const ICmd cmd = ICmd::create(*InGame::battle(), record);
    OnCommandChange(cmd, ECommandChangeReason::eChange);
    OnAddCommand(cmd, true);
  }
  rearrange();
  areMarksStale_ = true;
  OnUpdateTurn();
}

// ---- turns in which nothing is due

void BattleStackManager::EmptyStack_Add() {
  if (InGame::mode != InGame::GameMode::Play) return;
  // The 0 keeps the set from being empty, so that rbegin() is valid; with no commands the loop
  // then doesn't run.
  std::set<int> taken{0};
  for (const Icon& icon : std::views::values(stacks)) taken.insert(turnsUntil(*icon));
  // With commands in 2 and 5 turns, empty icons go to 1, 3 and 4. A single command in 20 turns
  // gets them for 1 to 12. Turns that already have an empty icon are in the set as well and don't
  // get another.
  for (int turns = 1; turns < std::min(*taken.rbegin(), horizon); ++turns)
    if (!taken.contains(turns)) addEmptyIcon(BattleData::Turn + turns);
}

void BattleStackManager::addEmptyIcon(int turn) {
  // One id per turn, 10007 for turn 7, so a turn has at most one empty icon. Commands' own ids
  // have to stay clear of this range.
  const int id = START_EMPTY_NID + turn;
  const Icon icon = stacks[id] = UIStackIcon::create({.nTurnTrigger = turn, .nID = id}, grid->object());
  icon->SetupEmpty();
  isRowStale_ = true;
}

void BattleStackManager::Debug_AddEmptyIcon() {
  const int next = BattleData::Turn + 1;
  const auto isDue = [&](const Icon& icon) { return icon->Cmd.nTurnTrigger == next; };
  if (std::ranges::none_of(std::views::values(stacks), isDue)) addEmptyIcon(next);
}

void BattleStackManager::EmptyStack_Remove() {
  // With no real command left the last turn is -1, and so the empty icons all go. With commands in
  // turns 12 and 15, those of 13 and 14 stay while those of 12 and 16 are removed.
  std::set<int> due{-1};
  for (const Icon& icon : std::views::values(stacks))
    if (!icon->IsEmptyIcon()) due.insert(icon->Cmd.nTurnTrigger);
  removeWhere([&](const UIStackIcon& icon) {
    return icon.IsEmptyIcon() &&
           (icon.Cmd.nTurnTrigger > *due.rbegin() || due.contains(icon.Cmd.nTurnTrigger));
  });
}

void BattleStackManager::EmptyStack_ForceRemove() { removeWhere(&UIStackIcon::IsEmptyIcon); }

void BattleStackManager::rearrange() {
  // Removal comes first: an empty icon behind the last command would otherwise count as taken, and
  // the gaps would be filled up to it.
  EmptyStack_Remove();
  EmptyStack_Add();
  isRowStale_ = true;
}

// ---- the row

void BattleStackManager::update() {
  if (isRowStale_) GridReposition();
  // Reading the flag also clears it, so however many calls have set it, threats and stuns are
  // worked out once.
  if (!std::exchange(areMarksStale_, false) || !InGame::battle()) return;
  for (const Icon& icon : std::views::values(stacks)) {
    if (icon->IsEmptyIcon() || !icon->object()->isActive()) continue;
    icon->UpdateThreat();
    icon->UpdateStunIcon();
  }
}

void BattleStackManager::GridReposition() {
  isRowStale_ = false;
  std::vector<Icon> row;
  // Only the grid's children are taken, so icons in flight get neither a roof nor a marker yet.
  for (const auto& child : grid->GetChildList()) row.push_back(child->get<UIStackIcon>());
  // Must be set before Reposition(), because the first icon's place depends on it: about 0 when a
  // command is due now, -56 when none is.
  grid->SetNextIsEmpty(std::ranges::none_of(row, [](const Icon& icon) { return turnsUntil(*icon) == 0; }));
  grid->Reposition();
  UpdateIconState(row);
  for (Marker& marker : turn_roof_marker) UpdateTurnRoofMarkerPosition(marker, row);
}

void BattleStackManager::UpdateIconState(const std::vector<Icon>& row) {
  Ref<BattleStackRoof> roof;
  // Needs the row sorted by turn. For icons in 0, 2, 2 and 5 turns the second gets a roof saying
  // 2, the third only extends it, and the fourth gets one saying 5. The turn before is exchanged
  // for icons without a roof too, or the next comparison would be with the wrong one.
  for (int before = 0; const Icon& icon : row) {
    const int turns = turnsUntil(*icon);
    const bool isRoofed = turns > 0 && turns < MAX_ROOF_TURN;
    icon->SetIconNext(icon == row.front() && turns == 0);
    if (const auto own = icon->SetRoof(std::exchange(before, turns) != turns && isRoofed)) {
      own->SetTurn(turns);
      // Hands the new roof the one before it, or nothing for the first, and remembers the new one
      // for the icons that follow.
      own->SetSooner(std::exchange(roof, own));
    }
    if (isRoofed) roof->SetTailTransform(icon->object());
  }
}

void BattleStackManager::SetTurnRoofMarker(int t0, int t1, int t2) {
  // Only the numbers are stored here; the marker objects are made, moved or taken away by the next
  // GridReposition().
  for (auto marker = turn_roof_marker.begin(); const int turns : {t0, t1, t2}) marker++->turns = turns;
  isRowStale_ = true;
}

// It points behind the last icon of its turn, or else behind the whole row.
void BattleStackManager::UpdateTurnRoofMarkerPosition(Marker& marker, const std::vector<Icon>& row) {
  if (marker.turns < 0 || row.empty()) return marker.object->destroy();
  Icon host = row.back();
  for (const Icon& icon : row)
    if (turnsUntil(*icon) == marker.turns) host = icon;
  // Cloned the first time only; after that the same object is moved from host to host.
  if (!marker.object) marker.object = InGame::Variables->turn_roof_marker->clone(host->object());
  marker.object->setParent(host->object());
  marker.object->setLayerOfTree(host->object()->layer());
  marker.object->setPosition({host == row.back() ? -36.0f : -28.0f, 70});
}

void BattleStackManager::OnUpdateActiveAvatar() {
  SetChoiceMark();
  // The markers show where the former fighter's skills would land, so they don't hold for the new
  // one.
  SetTurnRoofMarker(-1, -1, -1);
}

void BattleStackManager::SetChoiceMark() {
  // While nobody is operated the last fighter keeps its mark.
  if (BattleData::ActiveAvatarID > 0) lastActiveUserID = BattleData::ActiveAvatarID;
  for (const Icon& icon : std::views::values(stacks))
    icon->SetChoiceMark(icon->Cmd.avatarID == lastActiveUserID);
  areMarksStale_ = true;
}

// ---- faces

void BattleStackManager::CreateFaceTextureOne(std::int64_t avatarID) {
  const auto character = InGame::CM->GetCharacter(avatarID);
  Faces faces;
  // Avatars have their picture taken, others get one from the table, where the small icon depends
  // on the side they stand on.
  if (character && character->IsAvatar()) {
    const FaceCamera camera = FaceCamera::CreateTextureOne(*character);
    faces = {camera.small, camera.large};
  } else if (const auto* set =
                 character ? gdTable::Instance()->UnitResSet.Item(character->ressetId) : nullptr) {
    faces = {BattleResource::LoadTexture2D(character->IsRightTeam() ? set->cmd_icon_r : set->cmd_icon_l),
             BattleResource::LoadTexture2D(set->icon)};
  }
  if (!faces.small || !faces.large) Log::warning("fighter " + std::to_string(avatarID) + " has no face");
  // An entry is made even when no picture was found, since AddCommandIE waits for one and the
  // fighter's icons would otherwise never reach the row.
  faces_[avatarID] = {faces.small ? faces.small : plainFace(), faces.large ? faces.large : plainFace()};
}

BattleStackManager::Faces BattleStackManager::facesOf(std::int64_t avatarID) const {
  const auto found = faces_.find(avatarID);
  return found != faces_.end() ? found->second : Faces{};
}

// ---- questions

BattleStackManager::Icon BattleStackManager::find(int id) const {
  const auto found = stacks.find(id);
  return found != stacks.end() ? found->second : nullptr;
}

BattleStackManager::Icon BattleStackManager::iconOf(std::int64_t avatarID) const {
  // Goes by id, so of two commands of a fighter the one with the lower id is returned, wherever it
  // stands in the row.
  for (const Icon& icon : std::views::values(stacks))
    if (!icon->IsEmptyIcon() && icon->Cmd.avatarID == avatarID) return icon;
  return nullptr;
}

int BattleStackManager::GetStackCount() const {
  return static_cast<int>(std::ranges::count_if(std::views::values(stacks),
                                                [](const Icon& icon) { return !icon->IsEmptyIcon(); }));
}

bool BattleStackManager::CheckAvatarStack(std::int64_t avatarID) {
  // Stops at the first hit, and goes by id and not by place in the row; icons with higher ids keep
  // their marks.
  return std::ranges::any_of(std::views::values(stacks), [&](const Icon& icon) {
    icon->SetChoiceMark(false);
    return icon->Cmd.avatarID == avatarID;
  });
}

int BattleStackManager::GetTriggerTurn(std::int64_t avatarID) const {
  if (const Icon icon = iconOf(avatarID)) return icon->Cmd.nTurnTrigger;
  if (avatarID == BattleData::ActiveAvatarID) return 1000;
  return InGame::CM->GetAvatar(avatarID).isDead() ? 10000 : -1;
}

}  // namespace btl
