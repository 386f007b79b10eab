#pragma once
#include <unistd.h>

#include <numbers>

#include "engine/base/Files.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Vorbis.h"

// For tests: sheets of plain tones in a folder that goes with this, and ways to measure what is heard.
class TestSounds {
 public:
  static constexpr float height = 0.25f;  // of every tone
  static constexpr int period = 100;      // frames

  const std::filesystem::path folder =
      std::filesystem::temp_directory_path() / ("sounds-" + std::to_string(::getpid()));

  TestSounds() { createFolders(folder); }
  ~TestSounds() { std::filesystem::remove_all(folder); }

  // Writes NAME.acb and NAME.awb.
  void write(const std::string& name, const std::vector<Cue>& cues) const {
    CueSheetWriter writer;
    for (const Cue& cue : cues) {
      std::vector<float> tone(cue.frames);
      for (std::size_t at = 0; at < tone.size(); ++at)
        tone[at] =
            height * std::sin(2 * std::numbers::pi_v<float> * static_cast<float>(at % period) / period);
      writer.add(cue, encodeVorbis(tone, 1));
    }
    createFolders((folder / name).parent_path());
    writeFile(folder / (name + ".acb"), writer.sheet());
    writeFile(folder / (name + ".awb"), writer.stream());
  }

  static std::vector<float> hear(std::size_t frames) {
    std::vector<float> stereo(2 * frames);
    Mixer::get().mix(stereo);
    return stereo;
  }
  static float peak(std::span<const float> samples) {
    float most = 0;
    // Without calls, since tests aren't optimised and all the game's sounds pass through here.
    for (const float *at = samples.data(), *end = at + samples.size(); at != end; ++at)
      if (const float size = __builtin_fabsf(*at); size > most) most = size;
    return most;
  }
  // The largest step of one side from a frame to the next.
  static float largestStep(std::span<const float> stereo) {
    float most = 0;
    for (std::size_t at = 2; at < stereo.size(); ++at)
      most = std::max(most, std::abs(stereo[at] - stereo[at - 2]));
    return most;
  }
  // How many tones at full volume are heard in the next moment, once volumes have settled.
  static float level() {
    hear(3 * period);
    return peak(hear(2 * period)) / height;
  }
};
