#include "engine/sound/Speaker.h"

#include <SDL.h>

#include "engine/base/Log.h"
#include "engine/sound/Mixer.h"

namespace {

// So much is mixed ahead: enough to bridge a frame that is late by two, and a tap still sounds at once.
constexpr std::size_t framesAhead = soundRate * 12 / 100;
constexpr std::size_t frameBytes = 2 * sizeof(float);
constexpr float patience = 0.5f;  // seconds

}  // namespace

Speaker::Speaker(bool wantsDevice) {
  if (!wantsDevice) return;
  const SDL_AudioSpec format{.freq = soundRate, .format = AUDIO_F32SYS, .channels = 2, .samples = 512};
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) device_ = SDL_OpenAudioDevice(nullptr, 0, &format, nullptr, 0);
  if (device_ != 0) {
    SDL_PauseAudioDevice(device_, 0);
    return;
  }
  Log::warning(std::string("the game is silent, since no sound device opens: ") + SDL_GetError());
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

Speaker::~Speaker() {
  if (device_ == 0) return;
  SDL_CloseAudioDevice(device_);
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void Speaker::feed(Mixer& mixer, float seconds) {
  const std::size_t queued = device_ == 0 ? framesAhead : SDL_GetQueuedAudioSize(device_) / frameBytes;
  if (queued >= framesAhead) {
    // A device that hangs must not hold up those who wait for a sound to end.
    waited_ += seconds;
    if (device_ == 0 || waited_ > patience)
      mixer.skip(static_cast<std::size_t>(std::lround(seconds * soundRate)));
    return;
  }
  waited_ = 0;
  mixed_.resize(2 * (framesAhead - queued));
  mixer.mix(mixed_);
  for (float& sample : mixed_) sample = std::clamp(sample, -1.f, 1.f);
  SDL_QueueAudio(device_, mixed_.data(), static_cast<Uint32>(mixed_.size() * sizeof(float)));
}
