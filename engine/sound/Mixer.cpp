/*
 * Turns started cues into one stream of stereo samples. Starting a cue creates a Voice that the
 * mixer owns, while the caller gets a Playback that only watches it and goes dead when the mixer
 * drops it. Each mix first settles how loud new voices are, then adds up all voices and finally
 * drops those that have ended. Stopping or pausing only sets a flag: the voice fades out over the
 * following samples, so it can still be heard for a moment.
 */
#include "engine/sound/Mixer.h"

#include "engine/sound/Vorbis.h"

namespace {

constexpr std::size_t blockFrames = 512;
// A sound that is cut off clicks, so no volume changes faster than this from frame to frame.
constexpr float steepest = 1.f / 256;

}  // namespace

struct Playback::Voice {
  std::shared_ptr<const CueSheet> sheet;
  // Refers into the sheet, which the pointer above keeps alive even after the mixer has removed
  // it.
  const Cue& cue;
  float volume = 1, share = 1;
  bool paused = false, stopped = false;
  // Empty until the voice is first mixed or skipped, which is how begins knows a new one.
  std::optional<float> gain;  // with which the last frame was heard
  std::size_t position = 0;
  std::optional<VorbisReader> reader;
  std::size_t decoded = 0;  // falls behind the position while frames are skipped

  bool isPlaying() const { return !stopped && position < cue.frames; }
  bool begins() const { return !gain && !stopped; }
  bool isQuiet() const { return gain.value_or(0) == 0; }
  // Nothing is to be heard at the moment. A paused voice that has faded out stands but still
  // counts as playing; a stopped one no longer plays but doesn't stand until it has faded.
  bool stands() const { return position >= cue.frames || ((paused || stopped) && isQuiet()); }

  void advance(std::size_t frames) {
    position += frames;
    if (!cue.loops || position < cue.frames) return;
    // A cue of 1000 frames at 900 that advances by 300 goes on at 200. The reader only goes
    // forward, so it is dropped, and decode starts again from the beginning.
    position %= cue.frames;
    reader.reset();
  }

  void decode(float* block, std::size_t frames) {
    if (!reader) {
      reader.emplace(*sheet, cue);
      decoded = 0;
    }
    // Frames that were skipped are decoded and thrown away, with the block as scrap space. From
    // 1000 to 2600 that takes three reads of 512 and one of 64.
    while (decoded < position) {
      const std::size_t missed = std::min(position - decoded, blockFrames);
      reader->read({block, 2 * missed});
      decoded += missed;
    }
    reader->read({block, 2 * frames});
    decoded += frames;
  }

  void addTo(std::span<float> stereo, float categoryVolume) {
    const float wanted = paused || stopped ? 0 : volume * share * categoryVolume;
    float block[2 * blockFrames];
    while (!stereo.empty() && !stands()) {
      // No block crosses the end of the cue, so a loop turns back between two blocks.
      const std::size_t frames = std::min({stereo.size() / 2, blockFrames, cue.frames - position});
      decode(block, frames);
      // A loop begins in the middle of its own last notes; other cues begin in silence.
      float now = gain.value_or(cue.loops ? 0 : wanted);
      float* into = stereo.data();
      for (std::size_t at = 0; at < 2 * frames; at += 2) {
        // The clamp lands exactly on the wanted volume, so a fade ends at a true 0, which isQuiet
        // relies on.
        if (now != wanted) now = std::clamp(wanted, now - steepest, now + steepest);
        into[at] += now * block[at];
        into[at + 1] += now * block[at + 1];
      }
      gain = now;
      stereo = stereo.subspan(2 * frames);
      advance(frames);
    }
  }
};

bool Playback::isPlaying() const {
  const auto voice = voice_.lock();
  return voice && voice->isPlaying();
}

void Playback::stop() const {
  if (const auto voice = voice_.lock()) voice->stopped = true;
}

void Playback::pause(bool paused) const {
  if (const auto voice = voice_.lock()) voice->paused = paused;
}

float Playback::volume() const { return isPlaying() ? voice_.lock()->volume : 0; }

void Playback::setVolume(float volume) const {
  if (const auto voice = voice_.lock()) voice->volume = volume;
}

float Mixer::categoryVolume(std::size_t category) const {
  return category < configuration_.volumes.size() ? configuration_.volumes[category] : 1;
}

void Mixer::setCategoryVolume(std::size_t category, float volume) {
  // Categories passed over by the growth get 1, the same volume they had while they were not in
  // the list.
  if (category >= configuration_.volumes.size()) configuration_.volumes.resize(category + 1, 1);
  configuration_.volumes[category] = volume;
}

void Mixer::addSheet(const std::string& name, std::shared_ptr<const CueSheet> sheet) {
  sheets_[name] = std::move(sheet);
}

template <class Key>
Playback Mixer::start(const std::string& sheet, Key key) {
  const auto found = sheets_.find(sheet);
  const Cue* cue = found == sheets_.end() ? nullptr : found->second->find(key);
  if (!cue) return {};

  const auto isTheSame = [&](const auto& voice) { return &voice->cue == cue && voice->isPlaying(); };
  // Voices stand in the order they were started, so the first match is the oldest. At least one is
  // allowed even if the configuration says 0.
  if (std::ranges::count_if(voices_, isTheSame) >= std::max<int>(configuration_.atOnce, 1)) {
    Voice& oldest = **std::ranges::find_if(voices_, isTheSame);
    // For a cue of 1000 frames, an oldest voice at 499 means refusal, and one at 500 is stopped.
    // It no longer counts as playing from then on, though it fades while the new one begins.
    if (oldest.position < cue->frames / 2) return {};
    oldest.stopped = true;
  }
  Playback playback;
  playback.voice_ = voices_.emplace_back(new Voice{found->second, *cue});
  return playback;
}

Playback Mixer::play(const std::string& sheet, std::string_view cueName) { return start(sheet, cueName); }
Playback Mixer::play(const std::string& sheet, int cueNumber) { return start(sheet, cueNumber); }

std::vector<std::string> Mixer::sounding() const {
  std::vector<std::string> names;
  for (const auto& voice : voices_)
    if (voice->isPlaying()) names.push_back(voice->cue.name);
  return names;
}

// One blow may make six people cry out at once.
void Mixer::quietCrowds() {
  for (const auto& voice : voices_) {
    // The share is settled once, when a voice begins, so those already sounding don't change.
    if (!voice->begins()) continue;
    int twins = 0, speakers = 1;
    for (const auto& other : voices_) {
      twins += other->begins() && &other->cue == &voice->cue;
      speakers +=
          other->isPlaying() && other->sheet != voice->sheet && other->cue.category == voice->cue.category;
    }
    // Twins include the voice itself. A cue started twice before one mix gets 1/2 each; six voices
    // from six sheets in one category get 1/6 each, while two keep their full volume.
    voice->share = 1.f / static_cast<float>(std::max(twins, speakers > 2 ? speakers : 1));
  }
}

void Mixer::mix(std::span<float> stereo) {
  // Must come before the voices are mixed, since that gives them a gain and they no longer count
  // as beginning.
  quietCrowds();
  std::ranges::fill(stereo, 0.f);
  // An odd last float belongs to no whole frame and stays silent.
  for (const auto& voice : voices_)
    voice->addTo(stereo.first(stereo.size() / 2 * 2), categoryVolume(voice->cue.category));
  forgetEnded();
}

void Mixer::skip(std::size_t frames) {
  for (const auto& voice : voices_) {
    // Whatever is heard next fades in from silence instead of clicking. It also makes paused and
    // stopped voices stand, so they don't advance.
    voice->gain = 0;
    if (!voice->stands()) voice->advance(frames);
  }
  forgetEnded();
}

void Mixer::forgetEnded() {
  // Both conditions are needed: the first keeps paused voices, the second lets stopped ones finish
  // their fade.
  std::erase_if(voices_, [](const auto& voice) { return !voice->isPlaying() && voice->stands(); });
}
