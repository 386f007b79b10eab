#pragma once
#include "assets/sound/bsAudioObject.h"

namespace Table {
struct SoundBGMTableRow;
}

// The one channel for music.
class bsAudioBGMController {
 public:
  void Load(int bgmID);  // the row of SoundBGMTable that is to be played
  // What plays goes on where it is if it is the same, unless it is fading out, and also if there is no such
  // row.
  void Play();
  void LoadPlay(int bgmID) {
    Load(bgmID);
    Play();
  }
  void Remove();  // stops it, and forgets the row
  void Stop(float fade);
  void Pause(bool pause) { soundObj_.Pause(pause); }
  void Update(float seconds) { soundObj_.Update(seconds); }

  bool IsPlaying() const { return soundObj_.IsPlaying(); }
  int BgmId() const { return bgmID_; }

 private:
  bsAudioObject soundObj_;
  const Table::SoundBGMTableRow* row_ = nullptr;
  int bgmID_ = 0;
};
