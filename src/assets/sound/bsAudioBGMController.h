#pragma once
#include "assets/sound/bsAudioObject.h"

// The one channel for music.
class bsAudioBGMController {
 public:
  // What plays goes on where it is if it is the same, unless it is fading out, and also if there is no such
  // row of SoundBGMTable.
  void LoadPlay(int bgmID);
  void Stop(float fade);
  void Pause(bool pause) { soundObj_.Pause(pause); }
  void Update(float seconds) { soundObj_.Update(seconds); }

  bool IsPlaying() const { return soundObj_.IsPlaying(); }
  int BgmId() const { return bgmID_; }

 private:
  bsAudioObject soundObj_;
  int bgmID_ = 0;
};
