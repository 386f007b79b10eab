/*
 * Plays sounds by their row in the battle's sound table and voices through the character of an
 * avatar. The random variants gather the ids of all who may speak and hand one of them to
 * PlayVoice.
 */
#include "game/battle/core/scene/BattleSE.h"

#include "assets/sound/gsSound.h"
#include "engine/base/Random.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "tables/gdTable.h"
#include "tables/rows/BattleSETable.h"

namespace btl {
namespace {

void playOneOf(int voiceID, const auto& maySpeak) {
  std::vector<std::int64_t> speakers;
  for (const auto& [id, character] : InGame::CM->Characters()) {
    const CBattleAvatarInfo& avatar = InGame::CM->GetAvatar(id);
    // The character is tested first, since an entry may be null; the caller's own condition comes
    // last.
    if (character && character->HasVoice() && !avatar.isDead() && maySpeak(avatar)) speakers.push_back(id);
  }
  // With nobody to speak there is nothing to draw from. Three speakers give an index from 0 to 2.
  if (!speakers.empty())
    BattleSE::PlayVoice(voiceID, speakers[Random::get().below(static_cast<int>(speakers.size()))]);
}

}  // namespace

void BattleSE::Play(int se) {
  // A sound without a row stays silent.
  if (const auto* row = gdTable::Instance()->BattleSE.Item(se)) gsSound::PlaySE(row->se_id);
}

void BattleSE::PlayVoice(int voiceID, std::int64_t avatarID, float sec) {
  if (const auto character = InGame::CM->GetCharacter(avatarID)) character->PlayVoice(voiceID, sec);
}

void BattleSE::PlayVoiceRandom(int voiceID) {
  playOneOf(voiceID, [](const CBattleAvatarInfo&) { return true; });
}

void BattleSE::PlayVoiceTeamMember(int voiceID, ETeamID teamID, std::int64_t excludeAvatarID) {
  playOneOf(voiceID, [=](const CBattleAvatarInfo& avatar) {
    return avatar.teamID == teamID && avatar.avatarID != excludeAvatarID;
  });
}

}  // namespace btl
