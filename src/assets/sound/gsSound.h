#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "app/bsSingleton.h"

class CueSheet;
struct bsNetResCommonUParty;

// Plays music, effects and voices by their ids:
//
//   gsSound::PlayBGM(Table::eSoundBGMTable::BGM002_HOME);
//   const auto greeting = gsSound::PlayUnitVoice(unit_id, Table::eID_UnitVoice::YORO, false);
//   co_await until([=] { return !gsSound::IsPlayingVoice(greeting); });
//
// Fades are in seconds. Until it is created, as in most tests, nothing is played.
class gsSound : public bsSingleton<gsSound> {
 public:
  using Handle = std::uint32_t;  // of something that was started; 0 when there is no such sound

  void Create();

  static void PlayBGM(int bgmID);  // the same music goes on where it is
  static void StopBGM(float fade);
  static void PauseBGM(bool pause);
  static bool IsPlayingBgm();
  static int BgmId();  // 0 after a stop

  static Handle PlaySE(int seID);
  static void StopSE(Handle handle, float fade);
  static bool IsPlayingSE(Handle handle);

  static Handle PlayJingle(int bgm_id);
  static void StopJingle(Handle handle, float fade) { StopSE(handle, fade); }

  // ---- Voices. A cue is an eID_UnitVoice, and the voice set of an avatar an EVoiceSet.

  static Handle PlayVoice(const std::string& sheet, int cue);  // of a sheet that has been added
  static Handle PlayQuizVoice(int sndquiz_id);
  // These add the speaker's sheet. With `orAvatar`, the avatar of party 1 says what the unit can't.
  static Handle PlayUnitVoice(std::uint16_t unit_id, int cue, bool orAvatar);
  static Handle PlayAvatarVoice(int voice_set, int cue);
  static Handle PlayPartyEditVoice(const bsNetResCommonUParty& party, int cue, int slot);  // -1: the avatar
  static void StopVoice(Handle handle, float fade) { StopSE(handle, fade); }
  static bool IsPlayingVoice(Handle handle) { return IsPlayingSE(handle); }

  // Sheets aren't counted: one removal undoes any number of additions. Every change of view removes them all.
  static void AddVoiceCueSheetFromUnitId(std::uint16_t unit_id);
  static void AddVoiceCueSheetFromAvatarVoiceId(int voice_set);
  static void RemoveVoiceCueSheetFromUnitId(std::uint16_t unit_id);
  static void RemoveVoiceCueSheetFromAvatarVoiceId(int voice_set);
  static void RemoveAllVoiceCueSheet();
  // Whether the sheet has been added and has that cue.
  static bool CheckSheetExistsFromUnitId(std::uint16_t unit_id, int cue);
  static bool CheckSheetExistsFromAvatarVoiceId(int voice_set, int cue);

  // A speaker's row of M_Sound; no name and 0 for who has no voice.
  struct SheetName {
    std::string name;
    std::uint16_t id = 0;
  };
  static SheetName GetSheetNameFromUnitId(std::uint16_t unit_id);
  static SheetName GetSheetNameFromAvatarVoiceId(int voice_set);

  // ---- Volumes, from 0 to 1, and the player's switches. What is switched off still plays, unheard.

  static void SetVolumeBGM(float volume);  // and of jingles
  static void SetVolumeSE(float volume);
  static void SetVolumeVoice(float volume);
  static void SetOptionBGM(bool on);  // these three save it
  static void SetOptionSE(bool on);
  static void SetOptionVoice(bool on);
  static bool IsOptionBGM();
  static bool IsOptionSE();
  static bool IsOptionVoice();
  // Applies those of a gdUserDataLocal::Option without saving.
  static void ResetOption(const auto& option) {
    SetVolumeSE(option.se);
    SetVolumeVoice(option.voice);
    SetVolumeBGM(option.bgm);
  }

 private:
  static void AddVoiceCueSheet(std::uint16_t sheet_id);
  static void RemoveVoiceCueSheet(std::uint16_t sheet_id);
  static bool CheckSheetExists(std::uint16_t sheet_id, int cue);
  static Handle playOfAvatar(int avatar_no, int cue);

  std::map<std::uint16_t, std::shared_ptr<const CueSheet>> voiceSheetList_;
};
