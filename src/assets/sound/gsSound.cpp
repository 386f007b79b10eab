/*
 * Turns ids of the game into sheets and cues, and hands them to the manager's music channel or its
 * effect channels. Voices take a longer way: a unit or a voice set leads to a row of M_Sound, its
 * sheet is added if needed, and the cue is played by number. The singleton holds the list of voice
 * sheets it has added, so that they can all be removed together. Volumes go to the mixer by
 * category, while the player's switches are kept in the local user data.
 */
#include "assets/sound/gsSound.h"

#include "app/CCountUp.h"
#include "app/Debug.h"
#include "assets/sound/SoundCategory.h"
#include "assets/sound/bsAudioManager.h"
#include "data/gdParty.h"
#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataLocal.h"
#include "tables/gdTable.h"
#include "tables/ids/eSoundSETable.h"
#include "tables/rows/M_Sound.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/M_UnitResSet.h"
#include "tables/rows/SoundBGMTable.h"
#include "tables/rows/SoundQuizTable.h"

namespace {

constexpr float c_editor_volume_bgm = 0.15f, c_editor_volume_se = 0.6f, c_editor_volume_voice = 1;
// The rows of M_Sound for the avatars' voices, with the voice set as the index: set 2 is 9020.
constexpr std::uint16_t AvatarVoiceSet[] = {9000, 9010, 9020, 9030, 9040, 9050, 9060, 9070};

bsAudioManager* manager() { return bsAudioManager::Instance(); }

gsSound::SheetName sheetOf(std::uint16_t sound_id) {
  const auto* row = gdTable::Instance()->Sound.Item(sound_id);
  return row ? gsSound::SheetName{row->sheet, sound_id} : gsSound::SheetName{};
}

void setVolumes(std::initializer_list<SoundCategory> categories, float volume) {
  // Without a manager the volume is dropped, but the SetOption methods still store the switch.
  if (!manager()) return;
  for (const SoundCategory category : categories) manager()->SetCategoryVolume(category, volume);
}

gdUserDataLocal::Option& options() { return gdUserData::Local().OptionInfo; }

void store(bool& option, bool on) {
  option = on;
  gdUserData::Local().SaveOption();
}

}  // namespace

void gsSound::Create() {
  Debug::Assert(manager(), "bsAudioManagerが無い");
  // The counter calls this hook for its ticks.
  CCountUp::playTick = [] { PlaySE(Table::eSoundSETable::SE_GAGE_COUNT_UP); };
}

// ---- music and effects

void gsSound::PlayBGM(int bgmID) {
  if (manager()) manager()->BGM.LoadPlay(bgmID);
}

void gsSound::StopBGM(float fade) {
  if (manager()) manager()->BGM.Stop(fade);
}

void gsSound::PauseBGM(bool pause) {
  if (manager()) manager()->BGM.Pause(pause);
}

bool gsSound::IsPlayingBgm() { return manager() && manager()->BGM.IsPlaying(); }
int gsSound::BgmId() { return manager() ? manager()->BGM.BgmId() : 0; }

gsSound::Handle gsSound::PlaySE(int seID) { return manager() ? manager()->SE.Play(seID) : 0; }
bool gsSound::IsPlayingSE(Handle handle) { return manager() && manager()->SE.IsPlaying(handle); }

void gsSound::StopSE(Handle handle, float fade) {
  if (manager()) manager()->SE.Stop(handle, fade);
}

gsSound::Handle gsSound::PlayJingle(int bgm_id) {
  // Jingles have their rows in the music table but play on an effect channel, so they don't cut
  // off the music and have a handle of their own.
  const auto* row = manager() ? gdTable::Instance()->SoundBGM.Item(bgm_id) : nullptr;
  return row ? manager()->SE.Play(row->sheet, row->name, bgm_id) : 0;
}

// ---- voices

gsSound::Handle gsSound::PlayVoice(const std::string& sheet, int cue) {
  // The sheet isn't added here. If the mixer refuses the cue, the handle is still not 0, but it
  // has already ended.
  return manager() ? manager()->SE.Play(sheet, cue) : 0;
}

gsSound::Handle gsSound::PlayQuizVoice(int sndquiz_id) {
  const auto* row = sndquiz_id != 0 ? gdTable::Instance()->SoundQuiz.Item(sndquiz_id) : nullptr;
  return row ? PlayVoice(row->sheet, row->cue_id) : 0;
}

gsSound::Handle gsSound::PlayUnitVoice(std::uint16_t unit_id, int cue, bool orAvatar) {
  const auto [name, id] = GetSheetNameFromUnitId(unit_id);
  // A unit without a row in M_Sound stays silent, even with `orAvatar`: the avatar only steps in
  // for a sheet or a cue that is missing.
  if (id == 0) return 0;
  AddVoiceCueSheet(id);
  // Asked before playing, because PlayVoice would return a handle for a missing cue as well, and
  // the avatar would never get its turn.
  if (CheckSheetExists(id, cue)) return PlayVoice(name, cue);
  const gdParty* party = orAvatar ? gdUserData::Party().GetParty(1) : nullptr;
  return party ? playOfAvatar(party->avatar_no, cue) : 0;
}

gsSound::Handle gsSound::PlayAvatarVoice(int voice_set, int cue) {
  const auto [name, id] = GetSheetNameFromAvatarVoiceId(voice_set);
  if (id == 0) return 0;
  AddVoiceCueSheet(id);
  return PlayVoice(name, cue);
}

gsSound::Handle gsSound::PlayPartyEditVoice(const bsNetResCommonUParty& party, int cue, int slot) {
  if (slot == -1) return playOfAvatar(party.avatar_no, cue);
  const std::uint16_t units[] = {party.unit_id1, party.unit_id2, party.unit_id3, party.unit_id4};
  // Slots count from 0, so slot 2 is unit_id3. Anything outside 0 to 3, other than the -1 handled
  // above, gives 0.
  return slot >= 0 && slot < std::ssize(units) ? PlayUnitVoice(units[slot], cue, false) : 0;
}

gsSound::Handle gsSound::playOfAvatar(int avatar_no, int cue) {
  const gdAvatar* avatar = gdUserData::Avatar().GetAvatar(avatar_no);
  return avatar ? PlayAvatarVoice(avatar->avatar_config.voice_set, cue) : 0;
}

// ---- their sheets

gsSound::SheetName gsSound::GetSheetNameFromUnitId(std::uint16_t unit_id) {
  // The unit names its set of resources, and the set names the row of its voice. A gap anywhere on
  // the way gives the empty SheetName, whose id is 0.
  const auto* unit = gdTable::Instance()->Unit.Item(unit_id);
  const auto* set = unit ? gdTable::Instance()->UnitResSet.Item(unit->unit_res_id) : nullptr;
  return set ? sheetOf(set->voice) : SheetName{};
}

gsSound::SheetName gsSound::GetSheetNameFromAvatarVoiceId(int voice_set) {
  // A set of -1 or 8 is outside the array and has no sheet.
  return voice_set >= 0 && voice_set < std::ssize(AvatarVoiceSet) ? sheetOf(AvatarVoiceSet[voice_set])
                                                                  : SheetName{};
}

void gsSound::AddVoiceCueSheet(std::uint16_t sheet_id) {
  // A new configuration removes sheets from the mixer behind the list's back.
  if (!Instance() ||
      (Instance()->voiceSheetList_.contains(sheet_id) && Mixer::get().hasSheet(sheetOf(sheet_id).name)))
    return;
  // A sheet that can't be opened isn't listed, so the next call tries again.
  if (auto sheet = bsAudioManager::AddCueSheet(sheet_id))
    Instance()->voiceSheetList_[sheet_id] = std::move(sheet);
}

void gsSound::RemoveVoiceCueSheet(std::uint16_t sheet_id) {
  // Only a sheet from this list is taken out of the mixer, so an id that was never added here, or
  // was already removed, changes nothing.
  if (Instance() && Instance()->voiceSheetList_.erase(sheet_id) != 0)
    bsAudioManager::RemoveCueSheet(sheet_id);
}

void gsSound::RemoveAllVoiceCueSheet() {
  if (!Instance()) return;
  // The exchange empties the member at once, and the loop goes over the old list, which lives
  // until the loop ends.
  for (const auto& [id, sheet] : std::exchange(Instance()->voiceSheetList_, {}))
    bsAudioManager::RemoveCueSheet(id);
}

bool gsSound::CheckSheetExists(std::uint16_t sheet_id, int cue) {
  if (!Instance()) return false;
  const auto found = Instance()->voiceSheetList_.find(sheet_id);
  // The list is asked, not the mixer, so a sheet added in another way doesn't count.
  return found != Instance()->voiceSheetList_.end() && found->second->find(cue);
}

void gsSound::AddVoiceCueSheetFromUnitId(std::uint16_t unit_id) {
  AddVoiceCueSheet(GetSheetNameFromUnitId(unit_id).id);
}

void gsSound::AddVoiceCueSheetFromAvatarVoiceId(int voice_set) {
  AddVoiceCueSheet(GetSheetNameFromAvatarVoiceId(voice_set).id);
}

void gsSound::RemoveVoiceCueSheetFromUnitId(std::uint16_t unit_id) {
  RemoveVoiceCueSheet(GetSheetNameFromUnitId(unit_id).id);
}

void gsSound::RemoveVoiceCueSheetFromAvatarVoiceId(int voice_set) {
  RemoveVoiceCueSheet(GetSheetNameFromAvatarVoiceId(voice_set).id);
}

bool gsSound::CheckSheetExistsFromUnitId(std::uint16_t unit_id, int cue) {
  return CheckSheetExists(GetSheetNameFromUnitId(unit_id).id, cue);
}

bool gsSound::CheckSheetExistsFromAvatarVoiceId(int voice_set, int cue) {
  return CheckSheetExists(GetSheetNameFromAvatarVoiceId(voice_set).id, cue);
}

// ---- volumes

void gsSound::SetVolumeBGM(float volume) {
  // The factor sets music against effects and voices: a volume of 1 reaches the mixer as 0.15, and
  // 0.5 as 0.075.
  setVolumes({CATEGORY_BGM, CATEGORY_JINGLE}, volume * c_editor_volume_bgm);
}
void gsSound::SetVolumeSE(float volume) {
  setVolumes({CATEGORY_SYSTEM_SE, CATEGORY_BATTLE_SE}, volume * c_editor_volume_se);
}
void gsSound::SetVolumeVoice(float volume) { setVolumes({CATEGORY_VOICE}, volume * c_editor_volume_voice); }

void gsSound::SetOptionBGM(bool on) {
  // The switch becomes a volume of 1 or 0, so music gets 0.15 or silence. It is heard at once,
  // before the option is saved.
  SetVolumeBGM(on);
  store(options().bgm, on);
}

void gsSound::SetOptionSE(bool on) {
  SetVolumeSE(on);
  store(options().se, on);
}

void gsSound::SetOptionVoice(bool on) {
  SetVolumeVoice(on);
  store(options().voice, on);
}

// These read the stored switches, so a volume set directly by SetVolumeBGM and its like doesn't
// show here.
bool gsSound::IsOptionBGM() { return options().bgm; }
bool gsSound::IsOptionSE() { return options().se; }
bool gsSound::IsOptionVoice() { return options().voice; }
