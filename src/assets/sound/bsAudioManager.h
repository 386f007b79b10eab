#pragma once
#include "app/bsSingleton.h"
#include "assets/sound/bsAudioBGMController.h"
#include "assets/sound/bsAudioSEController.h"

// Gives the mixer its configuration and the cue sheets of M_Sound, and owns the channels. Screens play
// through gsSound; they come here for a sheet of their own:
//
//   bsAudioManager::AddCueSheet(bsAudioManager::SOUND_QUIZ);
//
// Files are those that come with the game until bsAssetBundle::ValidData is set, then the downloaded ones.
class bsAudioManager : public bsSingleton<bsAudioManager> {
 public:
  // Where the configuration came from: nowhere, with the game, or by ReloadACF.
  enum ACFState { ACFState_None, ACFState_SA, ACFState_AB };
  // The sheets that aren't somebody's voice: music and interface, battles, the quiz.
  static constexpr std::uint16_t SOUND_SYS = 1, SOUND_COM = 2, SOUND_QUIZ = 3;

  bsAudioBGMController BGM;
  bsAudioSEController SE;

  void Create();  // with the configuration and SOUND_SYS that come with the game; it needs no tables yet
  void Update();
  void StopAll(float fade);
  void SetCategoryVolume(int category, float volume);
  float GetCategoryVolume(int category) const;

  // These remove all sheets and undo the volumes, so gsSound::ResetOption must follow.
  static void ReleaseACF();
  static void ResetACF();   // then takes the configuration and SOUND_SYS that came with the game
  static void ReloadACF();  // then takes the downloaded ones
  static ACFState AcfState() { return Instance() ? Instance()->acfState_ : ACFState_None; }

  // Null when its row or its files are missing or broken. Sheets aren't counted: one removal is for
  // everybody.
  static std::shared_ptr<const CueSheet> AddCueSheet(std::uint16_t sheet_id);
  static void RemoveCueSheet(std::uint16_t sheet_id);

  // A table may name a file with the ending ".bytes", which it hasn't on the disk.
  static std::string RemoveBytes(std::string path);

 private:
  void load(ACFState state, bool downloaded);

  ACFState acfState_ = ACFState_None;
};
