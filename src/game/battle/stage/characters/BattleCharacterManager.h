#pragma once
#include <map>

#include "game/battle/stage/characters/BattleCharacter.h"
#include "game/battle/stage/characters/Formation.h"

namespace btl {

// Has a character for every fighter, the player's side on the left, and starts what they do.
//
//   for (const auto& character : InGame::CM->GetFrontCharacters(BattleData::UserTeamID))
//   character->MotionWin();
class BattleCharacterManager : public Component {
 public:
  using Fighters = std::map<std::int64_t, Ref<BattleCharacter>>;

  void Init();
  void BattleInit() { DeleteDoubles(); }  // before a next wave

  // ---- who is there. A new one is hidden, and holds the replay until its body and face are made.
  void CreateNewCharacter(std::int64_t avatarID, const SBattleAvatar& avatar);
  void RemoveCharacter(std::int64_t avatarID);
  const Fighters& Characters() const { return characters; }
  Ref<BattleCharacter> GetCharacter(std::int64_t avatarID) const;
  std::vector<Ref<BattleCharacter>> getTeam(ETeamID team) const;
  const CBattleAvatarInfo& GetAvatar(std::int64_t avatarID) const;

  // ---- who stands where. Without a team the places count from 0 to 9, with one from 0 to 4; -1 is none.
  int GetFrontNo(std::int64_t avatarID) const { return formation_.placeOf(avatarID); }
  int GetFrontPlaceIdx(std::int64_t avatarID, ETeamID team) const;
  bool IsFrontAvatar(std::int64_t avatarID, ETeamID team) const;
  std::int64_t GetAvatarIDFromPlaceIdx(int placeIdx, ETeamID team = ETeamID::eUnknown) const;
  std::vector<std::int64_t> GetFrontAvatarIDs(ETeamID team) const;
  std::vector<Ref<BattleCharacter>> GetFrontCharacters(
      ETeamID team) const;  // of one team: up to the first gap
  Vec3 GetFrontPosition(std::int64_t avatarID) const;
  Vec3 GetBackPosition(ETeamID team) const { return formation_.backPosition(BattleData::GetTeamIdx(team)); }
  int SetFrontPlaceIdx(std::int64_t avatarID);
  void RemoveFrontPlaceIdx(std::int64_t avatarID) { formation_.leave(avatarID); }

  // ---- what happens
  void OnAddCommand(const ICmd& command);
  void OnRemoveCommand(const ICmd& command);
  void AttackBegin(const CAction& act);
  void ExchangeFrontBack(std::int64_t toBack, std::int64_t toFront);
  void OnUpdateTurn();
  void OnActiveAvatarChange();
  void AllThreatBlinkOff();
  void sync();  // brings a stage that is out of step back to what the battle shows
  Task<> WaitCharactersMotionEnd();

  // ---- voices
  void UpdateVoiceCharacterNumber();
  int GetVoiceUnitNumber() const { return voiceUnitNumber; }
  bool IsVoicePlaying() const;

 private:
  Ref<BattleCharacter> makeCharacter(Ref<SceneObject> parent, std::string name) const;
  void adjustAvatarPosition();
  void CreateDouble(Ref<BattleCharacter> original);
  void DeleteDoubles();
  Task<> strike(CAction act, Ref<BattleCharacter> source, Ref<BattleCharacter> target);

  Formation formation_;
  Fighters characters;
  Fighters Doubles;  // that wait for their action
  int voiceUnitNumber = 0;
};

}  // namespace btl
