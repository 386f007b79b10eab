/*
 * Wraps one playback of the mixer and moves its volume a step per Update. A fade-out is such a
 * move to 0, at whose end Update stops the playback and resets the object.
 */
#include "assets/sound/bsAudioObject.h"

#include "app/Debug.h"

bool bsAudioObject::Play(const std::string& sheet, const std::string& cueName, int soundID) {
  StopComplete();
  return took(Mixer::get().play(sheet, cueName), soundID);
}

bool bsAudioObject::Play(const std::string& sheet, int cueID) {
  StopComplete();
  return took(Mixer::get().play(sheet, cueID), cueID);
}

bool bsAudioObject::took(Playback playback, int soundID) {
  playback_ = std::move(playback);
  if (IsPlaying())
    soundID_ = soundID;
  else
    Debug::LogError("サウンド指定エラー:" + std::to_string(soundID));
  return IsPlaying();
}

void bsAudioObject::Stop(float fade) {
  if (fade <= 0.0001f) return StopComplete();
  // The flag comes after this call, since SetVolume does nothing once it is set.
  SetVolume(0, fade);
  isFadeOut_ = true;
}

void bsAudioObject::StopComplete() {
  playback_.stop();
  *this = {};
}

void bsAudioObject::SetVolume(float volume, float time) {
  if (isFadeOut_) return;
  volumeTarget_ = volume;
  volumeRemainingTime_ = time;
  if (time <= 0) playback_.setVolume(volume);
}

void bsAudioObject::Update(float seconds) {
  if (volumeRemainingTime_ <= 0) return;
  // Taking the share of the remaining time makes the move even: from 1 to 0 in one second, steps
  // of 0.25 seconds give 0.75, then 0.5.
  playback_.setVolume(std::lerp(GetVolume(), volumeTarget_, std::min(seconds / volumeRemainingTime_, 1.f)));
  volumeRemainingTime_ -= seconds;
  if (isFadeOut_ && volumeRemainingTime_ <= 0) StopComplete();
}
