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
  if (!IsFadeOut()) fadeLeft_ = fade;
}

void bsAudioObject::StopComplete() {
  playback_.stop();
  *this = {};
}

void bsAudioObject::Update(float seconds) {
  if (!IsFadeOut()) return;
  if (seconds >= fadeLeft_) return StopComplete();
  playback_.setVolume(playback_.volume() * (1 - seconds / fadeLeft_));
  fadeLeft_ -= seconds;
}
