/*
 * Gives each play a new channel in a map, under a handle that counts up. Stopping leaves the
 * channel in the map; Update moves the fades and then drops whatever no longer plays, so it has to
 * be called regularly.
 */
#include "assets/sound/bsAudioSEController.h"

#include "app/Debug.h"
#include "tables/gdTable.h"
#include "tables/rows/SoundSETable.h"

using Handle = bsAudioSEController::Handle;

bsAudioObject& bsAudioSEController::nextChannel() {
  // After the largest number the handle wraps to 0, which is HANDLE_NULL, and is counted on to 1.
  if (++handleCurrent_ == HANDLE_NULL) ++handleCurrent_;
  return playing_[handleCurrent_];
}

Handle bsAudioSEController::Play(int seID) {
  if (seID == 0) return HANDLE_NULL;
  if (const auto* row = gdTable::Instance()->SoundSE.Item(seID)) return Play(row->sheet, row->name, seID);
  Debug::LogWarning("Play failed. seID:" + std::to_string(seID));
  return HANDLE_NULL;
}

Handle bsAudioSEController::Play(const std::string& sheet, int cueID) {
  // The result is ignored: a refused cue leaves a silent channel, which the next Update drops.
  nextChannel().Play(sheet, cueID);
  return handleCurrent_;
}

Handle bsAudioSEController::Play(const std::string& sheet, const std::string& cueName, int soundID) {
  nextChannel().Play(sheet, cueName, soundID);
  return handleCurrent_;
}

void bsAudioSEController::Stop(Handle handle, float fade) {
  if (const auto found = playing_.find(handle); found != playing_.end()) found->second.Stop(fade);
}

void bsAudioSEController::StopAll(float fade) {
  for (auto& [handle, channel] : playing_) channel.Stop(fade);
}

bool bsAudioSEController::IsPlaying(Handle handle) const {
  const auto found = playing_.find(handle);
  return found != playing_.end() && found->second.IsPlaying();
}

void bsAudioSEController::Update(float seconds) {
  for (auto& [handle, channel] : playing_) channel.Update(seconds);
  // Comes after the fades, so channels that have just finished theirs go too.
  std::erase_if(playing_, [](const auto& entry) { return !entry.second.IsPlaying(); });
}
