#pragma once
#include <cstdint>

#include "app/bsSingleton.h"

// Plays music, sound effects and voices by their ids. It makes no sound yet: it keeps the volumes and the
// music, and the log's lowest level tells what would be heard. Without an instance, as in most tests, it does
// nothing.
//
// Whoever plays a sound gets its handle: 0 when there is no such sound.
class gsSound : public bsSingleton<gsSound> {
 public:
  gsSound();  // from here on counts tick

  // The player's switches, from the record that holds them.
  static void ResetOption(const auto& opt) {
    SetVolumeSE(opt.se ? 1 : 0);
    SetVolumeVoice(opt.voice ? 1 : 0);
    SetVolumeBGM(opt.bgm ? 1 : 0);
  }
  static void SetVolumeBGM(float volume) { set(&gsSound::volumeBGM_, volume); }
  static void SetVolumeSE(float volume) { set(&gsSound::volumeSE_, volume); }
  static void SetVolumeVoice(float volume) { set(&gsSound::volumeVoice_, volume); }

  static void PlayBGM(int bgmID);                                     // the same music goes on where it is
  static void StopBGM(float /*fade*/) { set(&gsSound::bgmId_, 0); }   // in so many seconds
  static int BgmId() { return Instance() ? Instance()->bgmId_ : 0; }  // 0: none

  static std::uint32_t PlaySE(int seID);
  static std::uint32_t PlayJingle(int bgm_id);
  static std::uint32_t PlayQuizVoice(int sndquiz_id);

 private:
  template <class T>
  static void set(T gsSound::*field, T value) {
    if (Instance()) Instance()->*field = value;
  }
  template <class Row>
  std::uint32_t play(const Row* row, float volume);

  float volumeBGM_ = 1, volumeSE_ = 1, volumeVoice_ = 1;
  int bgmId_ = 0;
  std::uint32_t lastHandle_ = 0;
};
