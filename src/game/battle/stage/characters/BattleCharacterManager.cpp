/*
 * Keeps the battle's fighters by avatar id, with the doubles that wait for a second action, and
 * turns battle events into their motions. The formation holds who stands in front and where, while
 * rows and life are read from the battle itself. A command first marks its fighter as standing by;
 * AttackBegin then hands the act to the cut-in or to strike, which runs the blow and disposes of
 * the double used. Command locks tie this together: loading and blows hold them, and sync waits
 * until none is left.
 */
#include "game/battle/stage/characters/BattleCharacterManager.h"

#include "engine/base/Format.h"
#include "game/battle/core/facade/CommandLock.h"
#include "game/battle/core/scene/BattleSE.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/stage/stack/BattleStackManager.h"
#include "game/battle/stage/staging/BattleCutin.h"
#include "tables/ids/Values.h"

namespace btl {
namespace {

using Voice = Table::eID_UnitVoice;
using DoubleFlag = CAction::EDoubleFlag;

// Places run on from one side to the next: side 1 begins right after the FRONT_MEMBER places of
// side 0. An unknown team stands for both sides, from place 0.
int firstPlaceOf(ETeamID team) {
  return team == ETeamID::eUnknown ? 0 : Formation::FRONT_MEMBER * BattleData::GetTeamIdx(team);
}

int placesOf(ETeamID team) { return team == ETeamID::eUnknown ? Formation::places : Formation::FRONT_MEMBER; }

// The lock is never read; as a parameter it lives as long as the coroutine, so commands wait until
// body and face are there.
Task<> prepare(Ref<BattleCharacter> character, [[maybe_unused]] Token lock) {
  co_await character->LoadSspBody();
  InGame::StackManager->CreateFaceTextureOne(character->avatarID);
}

}  // namespace

// ---- who is there

void BattleCharacterManager::Init() { formation_.takeMarks(InGame::Variables->spriteAnimView); }

Ref<BattleCharacter> BattleCharacterManager::makeCharacter(Ref<SceneObject> parent, std::string name) const {
  const Template charaPosPrefab = Resources::get().layout("UI/chara_pos");
  // Without the layout an empty object carries the fighter, so callers get one either way.
  const auto holder = charaPosPrefab ? charaPosPrefab->clone(parent) : SceneObject::create("", parent);
  holder->setName(std::move(name));
  holder->setLayerOfTree(parent->layer());
  return holder->add<BattleCharacter>();
}

void BattleCharacterManager::CreateNewCharacter(std::int64_t avatarID, const SBattleAvatar& avatar) {
  BattleData::UserAvatarID = InGame::battle()->getUserAvatarID();
  BattleData::UserTeamID = GetAvatar(BattleData::UserAvatarID).teamID;
  // The user's team is put on the left: a red user has blue on the right, any other has red.
  BattleData::RightTeamID = BattleData::UserTeamID == ETeamID::eRed ? ETeamID::eBlue : ETeamID::eRed;

  // An earlier fighter of this id goes first, which frees its place and keeps it out of the count
  // that names the new one.
  RemoveCharacter(avatarID);
  const CBattleAvatarInfo& info = GetAvatar(avatarID);
  const int side = BattleData::GetTeamIdx(info.teamID);
  const auto character = characters[avatarID] =
      makeCharacter(InGame::Variables->spriteAnimView->find("characters" + std::to_string(side)),
                    "chara" + std::to_string(getTeam(info.teamID).size()));
  character->SetAvatarID(info);
  // Only a forward avatar asks for a place. If it gets none, it is set up as one of the rear.
  character->IsFront = info.isForward() && formation_.enter(avatarID, side) >= 0;
  character->SetHome(character->IsFront ? GetFrontPosition(avatarID) : GetBackPosition(info.teamID));
  if (info.isDead()) character->waitMotion = BattleCharacter::WaitMotion::Dead;
  // One more in front may change how the opponents are spread, so those already there are moved
  // too.
  adjustAvatarPosition();

  character->run(
      prepare(character, CommandLock::GetLock(formatText("キャラクター生成：{0} avatarID={1}",
                                                         avatar.param.config.name.text(), avatarID))));
}

// Only the opponents of a single battle are spread by their number. The spreading must come before
// the homes are set, as GetFrontPosition reads its result.
void BattleCharacterManager::adjustAvatarPosition() {
  if (!BattleData::IsSingle()) return;
  const ETeamID team = BattleData::OppositTeamID();
  const auto foes = GetFrontCharacters(team);
  formation_.spread(BattleData::GetTeamIdx(team), static_cast<int>(foes.size()));
  for (const auto& foe : foes) foe->SetHome(GetFrontPosition(foe->avatarID));
}

// Clears the fighter, its waiting double and its place. An id that is in neither map is no error.
void BattleCharacterManager::RemoveCharacter(std::int64_t avatarID) {
  for (Fighters* all : {&characters, &Doubles})
    if (const auto gone = all->extract(avatarID); gone && gone.mapped()) gone.mapped()->object()->destroy();
  formation_.leave(avatarID);
}

// Looks up without inserting. An unknown id must not leave an empty entry, since loops such as
// OnUpdateTurn use every entry unchecked.
Ref<BattleCharacter> BattleCharacterManager::GetCharacter(std::int64_t avatarID) const {
  const auto found = characters.find(avatarID);
  return found == characters.end() ? nullptr : found->second;
}

std::vector<Ref<BattleCharacter>> BattleCharacterManager::getTeam(ETeamID team) const {
  std::vector<Ref<BattleCharacter>> members;
  for (const auto& [id, character] : characters)
    if (character && character->teamID == team) members.push_back(character);
  return members;
}

const CBattleAvatarInfo& BattleCharacterManager::GetAvatar(std::int64_t avatarID) const {
  return InGame::battle()->getAvatar(avatarID);
}

// ---- who stands where

int BattleCharacterManager::GetFrontPlaceIdx(std::int64_t avatarID, ETeamID team) const {
  const int place = GetFrontNo(avatarID);
  // For a fighter of the other side this falls outside the team's places, below 0 or from
  // FRONT_MEMBER on, and IsFrontAvatar relies on that to refuse it.
  return place < 0 ? -1 : place - firstPlaceOf(team);
}

bool BattleCharacterManager::IsFrontAvatar(std::int64_t avatarID, ETeamID team) const {
  const int place = GetFrontPlaceIdx(avatarID, team);
  return place >= 0 && place < placesOf(team);
}

std::int64_t BattleCharacterManager::GetAvatarIDFromPlaceIdx(int placeIdx, ETeamID team) const {
  return formation_.at(firstPlaceOf(team) + placeIdx);
}

std::vector<std::int64_t> BattleCharacterManager::GetFrontAvatarIDs(ETeamID team) const {
  std::vector<std::int64_t> ids;
  // Ids of 0 or less are taken as empty places and passed over.
  for (int place = 0; place < placesOf(team); ++place)
    if (const std::int64_t id = GetAvatarIDFromPlaceIdx(place, team); id > 0) ids.push_back(id);
  return ids;
}

std::vector<Ref<BattleCharacter>> BattleCharacterManager::GetFrontCharacters(ETeamID team) const {
  std::vector<Ref<BattleCharacter>> front;
  for (int place = 0; place < placesOf(team); ++place) {
    // For one side the list ends at the first place without a fighter. For both sides such a place
    // is skipped, as the other side's places may still follow.
    if (const auto character = GetCharacter(GetAvatarIDFromPlaceIdx(place, team)))
      front.push_back(character);
    else if (team != ETeamID::eUnknown)
      break;
  }
  return front;
}

Vec3 BattleCharacterManager::GetFrontPosition(std::int64_t avatarID) const {
  // One without a place in front gets its own home, and an id without a fighter gets place 0, so
  // there is always an answer.
  if (const int place = GetFrontNo(avatarID); place >= 0) return formation_.position(place);
  const auto character = GetCharacter(avatarID);
  return character ? character->originalPos : formation_.position(0);
}

int BattleCharacterManager::SetFrontPlaceIdx(std::int64_t avatarID) {
  const auto character = GetCharacter(avatarID);
  return character ? formation_.enter(avatarID, character->GetTeamIdx()) : -1;
}

// ---- what happens

void BattleCharacterManager::OnAddCommand(const ICmd& command) {
  if (const auto character = GetCharacter(command.avatarID)) {
    character->IsStandby = true;
    character->PlayVoice(Voice::AttackStance);
  }
}

void BattleCharacterManager::OnRemoveCommand(const ICmd& command) {
  // It goes on standing by while the stack still holds another command of its.
  if (const auto character = GetCharacter(command.avatarID))
    character->IsStandby = InGame::StackManager->ThereIsCommand(command.avatarID);
}

// Missions and the arena stop for a skill or a card; guild battles and second actions only name it.
void BattleCharacterManager::AttackBegin(const CAction& act) {
  const auto source = GetCharacter(act.source), target = GetCharacter(act.getMotionTargetAvatarID(0));
  if (!source || !target) return;
  source->IsStandby = false;
  // A second action has no cut-in of its own, even in a single battle.
  const bool hasCutIn = BattleData::IsSingle() && act.eDoubleFlag != DoubleFlag::eDouble2;
  if (!act.isNormalAttack() && !act.isSkill()) {
    if (act.isSpecialCard()) hasCutIn ? InGame::CutIn->Play(act) : InGame::CutIn->LabelPlay(act);
    return;
  }
  // The double is made with the first action, before any blow starts, and waits in Doubles until
  // strike takes it for a later one.
  if (act.eDoubleFlag == DoubleFlag::eDouble1) CreateDouble(source);
  if (act.isSkill() && hasCutIn)
    InGame::CutIn->Play2(act);
  else if (act.isSkill() || act.eDoubleFlag != DoubleFlag::eDouble3)
    run(strike(act, source, target));
}

// A second action is the double's last, and the fighter's own where it has none.
Task<> BattleCharacterManager::strike(CAction act, Ref<BattleCharacter> source, Ref<BattleCharacter> target) {
  Ref<BattleCharacter> twin;
  // Relies on the order of the flags: eDouble2 and those after it use the double. Taking it out of
  // the map keeps DeleteDoubles from destroying it in the middle of its blow, so from here on
  // strike must do that.
  if (act.eDoubleFlag >= DoubleFlag::eDouble2)
    if (const auto waiting = Doubles.extract(act.source)) twin = waiting.mapped();
  const auto actor = twin ? twin : source;

  if (act.isNormalAttack()) {
    co_await actor->MotionAttack(act, target);
  } else {
    // Bridges the step forward until MotionSkill has taken its own lock, which it does in the
    // call. Dropped any earlier, it would leave a gap in which sync could begin.
    Token lock = CommandLock::GetLock("AttackBegin");
    co_await source->IfBackToFront(false);
    InGame::CutIn->LabelPlay(act);
    const Running skill = actor->MotionSkill(act, target);
    lock.drop();
    co_await skill;
    // When the double struck, the fighter itself only stepped out and must be sent back; its own
    // blow would have ended with that. It may be gone by now, hence the check.
    if (twin && source) source->IfBackToBack();
  }
  if (twin) twin->object()->destroy();
}

void BattleCharacterManager::CreateDouble(Ref<BattleCharacter> original) {
  Ref<BattleCharacter>& twin = Doubles[original->avatarID];
  // A double that is still waiting is kept as it is.
  if (twin) return;
  twin = makeCharacter(InGame::Variables->sspDoubleParent, original->object()->name());
  twin->BecomeDoubleOf(*original);
}

void BattleCharacterManager::DeleteDoubles() {
  // The map is emptied before the doubles are destroyed. Those already striking aren't in it and
  // live on until their blow ends.
  for (const auto& [id, twin] : std::exchange(Doubles, {}))
    if (twin) twin->object()->destroy();
}

void BattleCharacterManager::ExchangeFrontBack(std::int64_t toBack, std::int64_t toFront) {
  const auto leaves = GetCharacter(toBack), enters = GetCharacter(toFront);
  if (!leaves || !enters) return;
  leaves->MotionFrontToBack();
  enters->MotionBackToFront();
}

void BattleCharacterManager::OnUpdateTurn() {
  DeleteDoubles();
  for (const auto& [id, character] : characters) character->OnUpdateTurn();
  // Equality makes it speak on one turn only: with 30 turns at most, on turn 20.
  if (InGame::battle()->getMaxTurn() == BattleData::Turn + 10)
    BattleSE::PlayVoiceTeamMember(Voice::FewRemainderTurns, BattleData::UserTeamID);
}

void BattleCharacterManager::OnActiveAvatarChange() {
  for (const auto& [id, character] : characters) character->SetOperate(id == BattleData::ActiveAvatarID);
}

void BattleCharacterManager::AllThreatBlinkOff() {
  for (const auto& [id, character] : characters) character->ThreatBlink(false);
}

// Those of the rear first, since they free the places that the others need.
void BattleCharacterManager::sync() {
  run([this]() -> Task<> {
    // Rows and life are read after this wait, so they are those of the battle once the blows have
    // landed.
    co_await until([] { return !CommandLock::IsLocked(); });
    for (const bool rear : {true, false})
      for (const auto& [id, character] : characters)
        if (GetAvatar(id).isRear() == rear) character->sync();
  });
}

Task<> BattleCharacterManager::WaitCharactersMotionEnd() {
  // Waiting doubles would remain children of the parent watched below, and the wait would never
  // end. One that is striking removes itself through strike.
  DeleteDoubles();
  co_await until([this] {
    return InGame::Variables->sspDoubleParent->childCount() == 0 &&
           std::ranges::none_of(characters, [](const auto& one) { return one.second->isActionLock(); });
  });
}

// ---- voices

void BattleCharacterManager::UpdateVoiceCharacterNumber() {
  // Counts both sides' front as it is now; later deaths or changes of row don't show until the
  // next call.
  voiceUnitNumber =
      static_cast<int>(std::ranges::count_if(GetFrontCharacters(ETeamID::eUnknown), [](const auto& one) {
        return one->IsUnit() && one->HasVoice() && !one->Avatar().isDead();
      }));
}

bool BattleCharacterManager::IsVoicePlaying() const {
  return std::ranges::any_of(characters, [](const auto& one) { return one.second->IsVoicePlaying(); });
}

}  // namespace btl
