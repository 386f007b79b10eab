/*
 * Turns tunes written in ABC into samples. All lines go to abc2midi in one file, which yields a
 * MIDI file for each tune, and what the converter complains of is traced back to the source line.
 * A Band then plays these files through one FluidSynth synthesiser that it keeps from tune to
 * tune. Both ways of playing share the same recording step and differ in how they cut its end.
 */
#include "tools/pack/sounds/Band.h"

#include <fluidsynth.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <fstream>

namespace pack {

namespace {

constexpr char soundFont[] = "/usr/share/sounds/sf2/TimGM6mb.sf2";
constexpr int ticksPerQuarter = 480;  // in what the converter writes
constexpr std::size_t blockFrames = 512;
// The numbers of MIDI controllers. 37 is the fine half of the glide time, and 65 switches gliding
// on and off.
enum Control { Vibrato = 1, GlideMilliseconds = 37, Glide = 65, Echo = 91 };

template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

// The converter ends well whatever happened, and says "Error in line-char 12-3 : …" instead.
void refuseComplaints(const std::string& output, const std::vector<SourceLine>& abc) {
  for (const std::string& complaint : split(output, "\n")) {
    if (!complaint.starts_with("Error") && !complaint.starts_with("Warning")) continue;
    // Stays 1 if the complaint names no line, since sscanf then leaves it alone. "Error in
    // line-char 12-3 : …" refuses abc[11] with the words after the colon; the clamp keeps a line
    // beyond the end within the list.
    std::size_t line = 1;
    std::sscanf(complaint.c_str(), "%*s in line-char %zu", &line);
    const std::size_t colon = complaint.find(" : ");
    abc[std::clamp<std::size_t>(line, 1, abc.size()) - 1].refuse(
        colon == complaint.npos ? complaint : complaint.substr(colon + 3));
  }
}

}  // namespace

std::vector<Tune> readTunes(Job& job, const std::vector<SourceLine>& abc) {
  std::vector<Tune> tunes;
  std::string text;
  for (const SourceLine& line : abc) {
    // Each source line becomes exactly one line of the file, which is what lets a complaint's line
    // number serve as an index into abc.
    text += line.text + '\n';
    if (line.text.starts_with("X:")) {
      const int number = line.parse(trim(line.text.substr(2)), 0, 9999);
      // The number is part of the name of the MIDI file, so two tunes with the same one would end
      // up in the same file.
      if (std::ranges::count(tunes, number, &Tune::number) != 0) line.refuse("this number stands twice");
      tunes.push_back({line, "", number, job.scratch() / ("tune" + std::to_string(number) + ".mid")});
    }
    if (line.text.starts_with("T:") && !tunes.empty() && tunes.back().name.empty())
      tunes.back().name = trim(line.text.substr(2));
  }
  if (tunes.empty()) return {};

  // The stream is a temporary, so it is written out and closed at the end of this statement,
  // before the converter reads the file.
  std::ofstream(job.scratch() / "tune.abc") << text;
  const Job::Ran ran = job.run({"abc2midi", "tune.abc"});
  refuseComplaints(ran.output + ran.errors, abc);
  for (const Tune& tune : tunes) {
    if (tune.name.empty()) tune.head.refuse("this tune has no T: with the name of its cue");
    if (!exists(tune.midi)) tune.head.refuse("abc2midi made nothing of this tune: " + ran.errors);
  }
  return tunes;
}

// The synthesiser uses the settings for as long as it lives. Members are destroyed in reverse
// order, so settings has to stay declared before synth.
struct Band::Synthesiser {
  Owned<fluid_settings_t> settings{new_fluid_settings(), delete_fluid_settings};
  Owned<fluid_synth_t> synth{nullptr, delete_fluid_synth};
};

Band::Band(Stage stage) : stage_(stage), synthesiser_(std::make_unique<Synthesiser>()) {
  fluid_settings_t* settings = synthesiser_->settings.get();
  fluid_settings_setnum(settings, "synth.sample-rate", soundRate);
  fluid_settings_setint(settings, "synth.lock-memory", 0);
  fluid_settings_setint(settings, "synth.chorus.active", 0);
  fluid_settings_setint(settings, "synth.reverb.active", stage == Hall);
  fluid_settings_setnum(settings, "synth.reverb.room-size", 0.6);
  fluid_settings_setnum(settings, "synth.reverb.damp", 0.4);
  fluid_settings_setnum(settings, "synth.reverb.level", 0.7);
  // The player leaves resetting to record(), which does it before it sets the controllers.
  fluid_settings_setint(settings, "player.reset-synth", 0);
  synthesiser_->synth.reset(new_fluid_synth(settings));
  if (fluid_synth_sfload(synthesiser_->synth.get(), soundFont, 1) == FLUID_FAILED)
    throw Mistake{"sounds", 0, std::string("the instruments are missing: ") + soundFont};
}

Band::~Band() = default;

Band::Take Band::record(const Tune& tune) {
  fluid_synth_t* synth = synthesiser_->synth.get();
  // The order counts: the reset clears what the last tune left behind, the controllers come after
  // it because it would undo them, and the player starts last.
  fluid_synth_system_reset(synth);
  float block[2 * blockFrames];
  // Left and right go into the same block, from places 0 and 1 in steps of 2, so they alternate.
  const auto render = [&] { fluid_synth_write_float(synth, blockFrames, block, 0, 2, block, 1, 2); };
  render();  // the end of the tune before
  for (int channel = 0; channel < 16; ++channel) {
    fluid_synth_cc(synth, channel, Echo, 56);
    // The hall needs no more than its echo. The rest is for singing, where -2400 timecents make
    // the release 2^(-2400/1200) = 1/4 as long.
    if (stage_ == Hall) continue;
    fluid_synth_set_portamento_mode(synth, channel, FLUID_CHANNEL_PORTAMENTO_MODE_EACH_NOTE);
    fluid_synth_cc(synth, channel, Glide, 127);
    fluid_synth_cc(synth, channel, GlideMilliseconds, 45);
    fluid_synth_cc(synth, channel, Vibrato, 45);
    // A singer has one note at a time, so each dies four times as fast as on its instrument.
    fluid_synth_set_gen(synth, channel, GEN_VOLENVRELEASE, -2400);
  }
  const Owned<fluid_player_t> player(new_fluid_player(synth), delete_fluid_player);
  fluid_player_add(player.get(), tune.midi.c_str());
  fluid_player_play(player.get());

  Take take{{.name = tune.name, .number = tune.number, .channels = stage_ == Hall ? 2u : 1u}};
  std::vector<float>& samples = take.recording.samples;
  // The hall keeps both channels; otherwise left and right are added into one, which gives 512
  // samples a block.
  const auto addBlock = [&] {
    render();
    if (stage_ == Hall) return void(samples.insert(samples.end(), block, std::end(block)));
    for (std::size_t at = 0; at < std::size(block); at += 2) samples.push_back(block[at] + block[at + 1]);
  };

  // The player reads its file when the first block is asked for. The file ends a few ticks after its last
  // bar.
  addBlock();
  const int end = fluid_player_get_total_ticks(player.get());
  // Rounding to whole eighths drops the few ticks too many: 1925 ticks are 8.02 eighths, so 8, or
  // 4 quarters. At 500000 microseconds a quarter that makes 2 seconds.
  const double eighths = std::round(2. * end / ticksPerQuarter);
  while (fluid_player_get_status(player.get()) == FLUID_PLAYER_PLAYING &&
         fluid_player_get_current_tick(player.get()) < end)
    addBlock();
  take.bars = framesIn(eighths / 2 * fluid_player_get_midi_tempo(player.get()) / 1e6);

  // Time for the echo or the last note to fade, rounded up to whole blocks. It isn't counted in
  // take.bars.
  const std::size_t tail = framesIn(stage_ == Hall ? 2 : 0.15);
  for (std::size_t frames = 0; frames < tail; frames += blockFrames) addBlock();
  return take;
}

Recording Band::play(const Tune& tune) {
  Recording recording = record(tune).recording;
  recording.trim();
  return recording;
}

Recording Band::loop(const Tune& tune) {
  auto [recording, bars] = record(tune);
  // A tune of no length rounds to 0 eighths, and there would be nothing to close into a loop.
  if (bars == 0) tune.head.refuse("this tune has no notes");
  recording.trim();
  recording.closeLoop(bars);
  return recording;
}

}  // namespace pack
