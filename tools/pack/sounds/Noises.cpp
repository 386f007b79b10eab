/*
 * Computes sound effects from recipes in text. A head line names an effect, and the indented lines
 * below it are layers, each a tone or filtered noise struck once or several times. All strokes are
 * added into the same samples, and an optional room puts echoes over the sum. Each effect starts
 * its own sequence of random numbers, which its strokes draw from in turn, so it comes out the
 * same whatever stands before it, but a change to one layer can alter the noise of those after it.
 */
#include "tools/pack/sounds/Noises.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <map>
#include <numbers>
#include <random>
#include <sstream>

namespace pack {

namespace {

constexpr double pi = std::numbers::pi;

// A tone is a sum of sines: each has a multiple of the pitch, a height, and dies so much faster than the
// whole.
struct Partial {
  // The damping counts over the length of the stroke and not in seconds: with 12, a partial has
  // fallen to exp(-6) of its height halfway through, however long the layer is.
  double ratio, height, damping = 0;
};
const std::map<std::string, std::vector<Partial>> tones = {
    {"sine", {{1, 1}}},
    {"wood", {{1, 1}, {3.9, 0.3, 12}, {9.2, 0.08, 30}}},
    {"bell", {{1, 1}, {2, 0.35, 2}, {3.01, 0.18, 4}, {4.2, 0.1, 7}}},
    {"metal", {{1, 0.7}, {1.51, 0.5, 1}, {2.76, 0.45, 2}, {3.47, 0.3, 3}, {5.4, 0.2, 5}}},
    {"reed", {{1, 0.9}, {3, 0.28}, {5, 0.13}, {7, 0.06}}},
    {"saw",
     {{1, 0.7}, {2, 0.35}, {3, 0.23}, {4, 0.17}, {5, 0.13}, {6, 0.1}, {7, 0.08}, {8, 0.06}, {9, 0.04}}},
};

struct Layer {
  std::string wave;
  std::vector<std::vector<double>> pitches;  // for each stroke in turn, those that it glides through
  double seconds = 0;
  double at = 0, gain = 1, rise = 0.002, hold = 0, narrow = 1, wobble = 0, flutter = 0;
  // Even the count of strokes is a double, so that Option can reach every setting through one type
  // of pointer to member.
  double times = 1, every = 0.1, step = 1, scatter = 0;
};

struct Option {
  double Layer::*field;
  double least, most;
};
// The least values also guard the arithmetic: rise and narrow are divisors later on and must not
// be 0.
const std::map<std::string, Option> options = {
    {"at", {&Layer::at, 0, 10}},
    {"gain", {&Layer::gain, 0, 10}},
    {"rise", {&Layer::rise, 0.0001, 10}},
    {"hold", {&Layer::hold, 0, 10}},
    {"narrow", {&Layer::narrow, 0.5, 50}},
    {"wobble", {&Layer::wobble, 0, 100}},
    {"flutter", {&Layer::flutter, 0, 500}},
    {"times", {&Layer::times, 1, 200}},
    {"every", {&Layer::every, 0, 2}},
    {"step", {&Layer::step, 0.25, 4}},
    {"scatter", {&Layer::scatter, 0, 1}},
};

std::vector<std::string> wordsOf(const SourceLine& line) {
  std::istringstream text(line.text);
  return {std::istream_iterator<std::string>(text), {}};
}

Layer readLayer(const SourceLine& line) {
  const auto words = wordsOf(line);
  if (words.size() < 3 || words.size() % 2 == 0)
    line.refuse("a layer is a wave, a pitch, seconds, and options with a number each");
  Layer layer{.wave = words[0], .seconds = line.parse(words[2], 0.005, 10.)};
  // The two noises have no entry in tones, and that is how addStroke tells them from the tones.
  if (!tones.contains(layer.wave) && layer.wave != "hiss" && layer.wave != "rumble")
    line.refuse("there is no wave " + layer.wave);
  // "220>440,330" makes the first stroke glide from 220 to 440 and the second stay at 330; a third
  // begins again with the glide.
  for (const std::string& stroke : split(words[1], ",")) {
    auto& glide = layer.pitches.emplace_back();
    for (const std::string& pitch : split(stroke, ">")) glide.push_back(line.parse(pitch, 20., 16000.));
  }
  for (std::size_t at = 3; at < words.size(); at += 2) {
    const auto found = options.find(words[at]);
    if (found == options.end()) line.refuse("there is no option " + words[at]);
    layer.*found->second.field = line.parse(words[at + 1], found->second.least, found->second.most);
  }
  // heightAt divides by the time that is left after rise and hold, so it has to be more than 0.
  if (layer.rise + layer.hold >= layer.seconds) line.refuse("it has no time left to die away");
  return layer;
}

// Unlike the library's distributions, this is the same everywhere.
struct Chance {
  // The standard fixes both the starting value and the sequence of this generator, so a recipe
  // always gives the same numbers.
  std::minstd_rand numbers;
  double operator()() {
    return 2. * static_cast<double>(numbers()) / std::minstd_rand::max() - 1;
  }  // -1 to 1
};

// Glides by equal ratios, as the ear hears pitch: halfway from 220 to 880 is 440. With several
// pitches the progress has to stay below 1, or glide[from + 1] would lie past the end.
double pitchAt(const std::vector<double>& glide, double progress) {
  if (glide.size() == 1) return glide[0];
  const double place = progress * static_cast<double>(glide.size() - 1);
  const auto from = static_cast<std::size_t>(place);
  return glide[from] * std::pow(glide[from + 1] / glide[from], place - static_cast<double>(from));
}

// Rises along a square, holds, then falls. The factor 1 - dying brings the fall to 0 at the end,
// where the exponential alone would break off with a click. A flutter of 0 makes the last factor
// 1; otherwise it swings between 0.3 and 1.
double heightAt(const Layer& layer, double time) {
  const double dying =
      std::max(time - layer.rise - layer.hold, 0.) / (layer.seconds - layer.rise - layer.hold);
  const double rising = std::min(time / layer.rise, 1.);
  return rising * rising * std::exp(-2.5 * dying) * (1 - dying) *
         (0.65 + 0.35 * std::cos(2 * pi * layer.flutter * time));
}

// A state-variable filter, which stays stable while its pitch moves.
class Filter {
 public:
  // Scaled so that noise comes out about as loud as a tone, however little of it passes.
  double pass(double sample, double pitch, double narrow, bool onlyBand) {
    const double g = std::tan(pi * pitch / soundRate);
    // Works out both outputs from the state that the last sample left, so a stroke needs a filter
    // of its own and has to pass its samples in order. A larger narrow lets a slimmer band
    // through.
    const double band = (band_ + g * (sample - low_)) / (1 + g * (g + 1 / narrow)), low = low_ + g * band;
    band_ = 2 * band - band_;
    low_ = 2 * low - low_;
    return (onlyBand ? band : low) * 0.8 / std::sqrt(narrow * std::min(g, 0.5));
  }

 private:
  double band_ = 0, low_ = 0;
};

void addStroke(std::vector<float>& samples, const Layer& layer, int stroke, Chance& chance) {
  // The first stroke stays exactly at its time. Later ones move by at most half of every, so even
  // with a scatter of 1 the second can't come before the first.
  const double start = layer.at + layer.every * (stroke + (stroke > 0 ? layer.scatter * chance() / 2 : 0));
  // A step of 2 puts the fourth stroke at 2^3 = 8 times the pitch, and scatter shifts it by up to
  // an octave either way. The gain below can't turn negative, since its two deductions stay under
  // 0.7 and 0.3.
  const double transposed = std::pow(layer.step, stroke) * std::exp2(layer.scatter * chance());
  // Scattered strokes die down, like things that come to rest.
  const double gain = layer.gain * (1 - layer.scatter * (0.7 * stroke / layer.times + 0.15 * (1 + chance())));
  const auto& glide = layer.pitches[static_cast<std::size_t>(stroke) % layer.pitches.size()];
  const auto tone = tones.find(layer.wave);
  const bool isHiss = layer.wave == "hiss";

  const std::size_t first = framesIn(start), length = framesIn(layer.seconds);
  // Only ever grows, because strokes and layers overlap and add to what is already there.
  samples.resize(std::max(samples.size(), first + length));
  Filter filter;
  double phase = 0;
  for (std::size_t frame = 0; frame < length; ++frame) {
    const double time = static_cast<double>(frame) / soundRate, progress = time / layer.seconds;
    const double pitch = std::min(
        pitchAt(glide, progress) * transposed * (1 + 0.025 * std::sin(2 * pi * layer.wobble * time)), 16000.);
    double sample = 0;
    if (tone == tones.end()) {
      sample = filter.pass(chance(), pitch, layer.narrow, isHiss);
    } else {
      // The phase is summed up step by step, so a moving pitch never makes the wave jump. Partials
      // at 16000 and above are left out: wood at 2000 loses the one at 9.2 * 2000 = 18400.
      phase += 2 * pi * pitch / soundRate;
      for (const auto [ratio, height, damping] : tone->second)
        if (pitch * ratio < 16000) sample += height * std::exp(-damping * progress) * std::sin(phase * ratio);
    }
    samples[first + frame] += static_cast<float>(sample * gain * heightAt(layer, time));
  }
}

// Echoes that come round again and again, a little duller each time, and are then smeared.
void addRoom(std::vector<float>& samples, float share) {
  // Room for the echoes to ring on after the last stroke.
  samples.resize(samples.size() + framesIn(0.8));
  std::vector<float> wet(samples.size());
  // The delays differ so that the echoes don't fall on top of each other. Going upwards matters:
  // echo[at - delay] already holds its own echo, which is how each one comes round again at 0.74
  // of its strength.
  for (const std::size_t delay : {1109u, 1283u, 1447u, 1613u, 1789u}) {
    std::vector<float> echo = samples;
    float dull = 0;
    for (std::size_t at = delay; at < echo.size(); ++at) {
      dull += 0.6f * (echo[at - delay] - dull);
      echo[at] += 0.74f * dull;
      wet[at] += 0.3f * dull;
    }
  }
  for (const std::size_t delay : {557u, 223u}) {
    // The formula needs the old values as well as the new ones, and the loop overwrites wet as it
    // goes.
    const std::vector<float> before = wet;
    for (std::size_t at = delay; at < wet.size(); ++at)
      wet[at] = before[at - delay] + 0.6f * (wet[at - delay] - before[at]);
  }
  for (std::size_t at = 0; at < samples.size(); ++at) samples[at] += share * wet[at];
}

bool isLayer(const SourceLine& line) { return line.text.starts_with(' '); }

}  // namespace

std::vector<Noise> makeNoises(const std::vector<SourceLine>& recipes) {
  std::vector<Noise> noises;
  for (auto line = recipes.begin(); line != recipes.end();) {
    const SourceLine& head = *line++;
    const auto words = wordsOf(head);
    // A layer can turn up here only as the very first line, since the loop below uses up all those
    // that follow a head.
    if (isLayer(head) || (words.size() != 2 && (words.size() != 4 || words[2] != "room")))
      head.refuse("an effect begins with its name and its loudness, and perhaps its room");
    Noise noise{head,
                head.parse(words[1], 0.01f, 1.f),
                {.name = words[0], .number = static_cast<int>(noises.size())}};

    Chance chance;
    for (; line != recipes.end() && isLayer(*line); ++line) {
      const Layer layer = readLayer(*line);
      for (int stroke = 0; stroke < layer.times; ++stroke)
        addStroke(noise.recording.samples, layer, stroke, chance);
    }
    // The room comes after the last layer, because it works on the finished sum and makes it
    // longer.
    if (words.size() == 4) addRoom(noise.recording.samples, head.parse(words[3], 0.f, 1.f));
    noises.push_back(std::move(noise));
  }
  return noises;
}

}  // namespace pack
