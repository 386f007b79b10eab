#pragma once
#include <string>

#include "engine/sound/Mixer.h"

// A channel: it plays one cue at a time, and moves its volume over time. Times are in seconds.
class bsAudioObject {
 public:
  // These cut off what it played. False when the cue is refused.
  bool Play(const std::string& sheet, const std::string& cueName, int soundID);
  bool Play(const std::string& sheet, int cueID);
  void Stop(float fade);  // a fade that runs keeps its time
  void Pause(bool pause) { playback_.pause(pause); }
  void SetVolume(float volume, float time);  // not while it fades out
  void Update(float seconds);

  bool IsPlaying() const { return playback_.isPlaying(); }
  bool IsFadeOut() const { return isFadeOut_; }
  float GetVolume() const { return playback_.volume(); }
  int SoundID() const { return soundID_; }  // 0 when it was stopped

 private:
  bool took(Playback playback, int soundID);
  void StopComplete();

  Playback playback_;
  float volumeTarget_ = 0, volumeRemainingTime_ = 0;
  bool isFadeOut_ = false;
  int soundID_ = 0;
};
