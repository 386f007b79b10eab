#pragma once
#include <cstdint>
#include <map>

#include "assets/sound/bsAudioObject.h"

// Channels for all that is short: effects, voices and jingles. Each play has a handle, which means nothing
// any more once it has ended. A cue that is refused has one too, and has ended at once.
class bsAudioSEController {
 public:
  using Handle = std::uint32_t;
  static constexpr Handle HANDLE_NULL = 0;

  Handle Play(int seID);  // HANDLE_NULL when SoundSETable has no such row
  Handle Play(const std::string& sheet, int cueID);
  Handle Play(const std::string& sheet, const std::string& cueName, int soundID);
  void Stop(Handle handle, float fade);
  void StopAll(float fade);
  bool IsPlaying(Handle handle) const;
  void Update(float seconds);

 private:
  bsAudioObject& nextChannel();

  Handle handleCurrent_ = HANDLE_NULL;
  std::map<Handle, bsAudioObject> playing_;
};
