/*
 * Shapes a recording in place: closeLoop and trim settle where it ends, and level sets its
 * loudness and holds down its peaks. Level comes last, because an overlaid or faded end changes
 * the samples that loudnessOf measures.
 */
#include "tools/pack/sounds/Recording.h"

#include <algorithm>
#include <cmath>

namespace pack {

namespace {

// The ear hears little of deep tones, so what lies below some 140 Hz counts less.
double loudnessOf(const Recording& recording, std::size_t window) {
  // energy[n] sums the squares before frame n, so a window's energy is one subtraction. A
  // recording shorter than the window is still divided by the whole window and counts as quieter.
  std::vector<double> energy(recording.frames() + 1), deep(recording.channels);
  const float* sample = recording.samples.data();
  for (std::size_t frame = 0; frame < recording.frames(); ++frame) {
    energy[frame + 1] = energy[frame];
    for (double& low : deep) {
      const double heard = *sample++ - low;
      low += 0.02 * heard;
      energy[frame + 1] += heard * heard;
    }
  }
  double most = 0;
  for (std::size_t frame = 0; frame < energy.size(); ++frame)
    most = std::max(most, energy[frame] - energy[frame - std::min(frame, window)]);
  return std::sqrt(most / static_cast<double>(window * recording.channels));
}

}  // namespace

void Recording::closeLoop(std::size_t length) {
  const std::size_t end = length * channels;
  for (std::size_t at = end; at < samples.size(); ++at) samples[at % end] += samples[at];
  samples.resize(end);
}

void Recording::trim() {
  float peak = 0;
  for (const float sample : samples) peak = std::max(peak, std::abs(sample));
  while (!samples.empty() && std::abs(samples.back()) < peak / 200) samples.pop_back();
  // The last frame may have lost only some of its channels; the rest of it goes too.
  samples.resize(frames() * channels);

  const std::size_t fade = std::min(framesIn(0.03), frames() / 4) * channels;
  for (std::size_t left = 0; left < fade; ++left)
    samples[samples.size() - 1 - left] *= static_cast<float>(left) / static_cast<float>(fade);
}

bool Recording::level(float loudness, double seconds, float ceiling) {
  const double now = loudnessOf(*this, framesIn(seconds));
  if (!(now > 1e-5)) return false;
  const auto full = static_cast<float>(loudness / now);

  // With a full gain of 0.5 and a ceiling of 0.36, a sample of 0.9 would reach 0.45, so its frame
  // gets 0.36 / 0.9 = 0.4, for all channels alike.
  std::vector<float> gains(frames(), full);
  for (std::size_t at = 0; at < samples.size(); ++at)
    if (std::abs(samples[at]) * gains[at / channels] > ceiling)
      gains[at / channels] = ceiling / std::abs(samples[at]);
  // The gain dips just before a peak and recovers slowly after it, also across the end of a loop.
  const auto smooth = [&](auto first, auto last, double time) {
    const float pace = 1.f / static_cast<float>(framesIn(time));
    float gain = full;
    // The second round starts with the gain that the first one ended on, which joins the loop's
    // ends. Gains are only lowered here, so the ceiling still holds.
    for (int round = 0; round < 2; ++round)
      for (auto at = first; at != last; ++at) *at = gain = std::min(*at, gain + (full - gain) * pace);
  };
  smooth(gains.rbegin(), gains.rend(), 0.002);
  smooth(gains.begin(), gains.end(), 0.03);
  for (std::size_t at = 0; at < samples.size(); ++at) samples[at] *= gains[at / channels];
  return true;
}

}  // namespace pack
