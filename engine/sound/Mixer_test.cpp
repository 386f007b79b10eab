/*
 * Plays tones of known height and length through the mixer and measures the samples that come out.
 * The fixture writes a sheet of three cues to disk and opens it again, so encoder, sheet and
 * decoder take part as well. Sound time moves on as a test takes or skips frames, so lengths can
 * be checked to the frame, while loudness gets a tolerance, since the encoding is lossy.
 */
#include "engine/sound/Mixer.h"

#include <gmock/gmock.h>

#include <random>
#include <thread>

#include "engine/base/Log.h"
#include "engine/sound/Speaker.h"
#include "engine/sound/Tones_test.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Mixing : testing::Test, TestSounds {
  static constexpr std::uint32_t tenth = soundRate / 10;
  // The steepest that a tone is, with a margin for what the encoding changes.
  static constexpr float smooth = 2 * height * 2 * std::numbers::pi_v<float> / period;
  // Built after the folder of TestSounds and destroyed before that is removed. The helpers hear()
  // and level() go through Mixer::get(), so a mixer has to exist while they run.
  Mixer mixer;

  // The song holds 50 whole periods, so its last sample leads into its first without a step.
  Mixing() {
    write("town", {{.name = "bell", .number = 7, .category = 1, .frames = tenth},
                   {.name = "horn", .number = 8, .category = 1, .frames = 5 * tenth},
                   {.name = "song", .category = 2, .frames = 50 * period, .loops = true, .streamed = true}});
    mixer.addSheet("town", *open());
  }
  Result<std::shared_ptr<const CueSheet>> open() const {
    return CueSheet::open(folder / "town.acb", folder / "town.awb");
  }
};

TEST_F(Mixing, ACueIsHeardForItsLength) {
  const Playback bell = mixer.play("town", 7);
  EXPECT_NEAR(peak(hear(tenth - 1)), height, 0.02);
  EXPECT_TRUE(bell.isPlaying());
  hear(1);
  EXPECT_FALSE(bell.isPlaying());
  EXPECT_EQ(peak(hear(tenth)), 0);

  for (const Playback& none : {mixer.play("town", 9), mixer.play("town", "drum"), mixer.play("wood", 7)})
    EXPECT_FALSE(none.isPlaying());
}

TEST_F(Mixing, VolumesMultiplyAndCuesAddUp) {
  // Category 1 takes 0.5 off the horn and its own volume another 0.5, which leaves 0.25; the song
  // stays at 1. Both begin in the same frame, so their peaks coincide and add up.
  mixer.configure({.volumes = {1, 0.5f}});
  mixer.play("town", "horn").setVolume(0.5f);
  mixer.play("town", "song");
  EXPECT_NEAR(level(), 0.25 + 1, 0.06);
  mixer.setCategoryVolume(2, 0);
  EXPECT_NEAR(level(), 0.25, 0.02);
}

TEST_F(Mixing, ALoopHasNoGap) {
  const Playback song = mixer.play("town", "song");
  hear(tenth / 2);
  const auto heard = hear(soundRate);
  EXPECT_TRUE(song.isPlaying());
  EXPECT_LT(largestStep(heard), smooth);
  // With two samples a frame each window covers one period, so a dip in loudness shows even where
  // the steps stay small.
  for (std::size_t at = 0; at < heard.size(); at += 2 * period)
    ASSERT_NEAR(peak(std::span(heard).subspan(at, 2 * period)), height, 0.03) << at;
}

TEST_F(Mixing, PausingAndStoppingDontClick) {
  const Playback horn = mixer.play("town", "horn");
  std::vector<float> heard;
  // Each change comes at the top of a wave.
  const auto listen = [&](std::size_t frames) { std::ranges::copy(hear(frames), back_inserter(heard)); };
  // 125 frames end a quarter into the second wave, where the tone stands at 0.25. A sudden cut
  // there would be a step of 0.25, about eight times what smooth allows (0.031).
  listen(period * 5 / 4);
  horn.pause(true);
  listen(soundRate);
  EXPECT_TRUE(horn.isPlaying());
  EXPECT_EQ(level(), 0);
  horn.pause(false);
  listen(tenth);
  EXPECT_GT(peak(std::span(heard).last(2 * period)), 0.9 * height);
  horn.stop();
  EXPECT_FALSE(horn.isPlaying());
  listen(tenth);
  EXPECT_EQ(level(), 0);
  EXPECT_LT(largestStep(heard), smooth);
}

TEST_F(Mixing, ACueSoundsAtMostTwiceAtOnce) {
  const Playback first = mixer.play("town", "horn");
  // One whole period apart the two horns are in phase, so their peaks add up.
  hear(period);
  const Playback second = mixer.play("town", "horn");
  EXPECT_FALSE(mixer.play("town", "horn").isPlaying());
  EXPECT_NEAR(level(), 2, 0.1);

  // The first horn is then 3 tenths and 600 frames into its 5 tenths. It hasn't run out by itself:
  // the new one takes its place.
  mixer.skip(3 * tenth);
  EXPECT_TRUE(mixer.play("town", "horn").isPlaying());
  EXPECT_FALSE(first.isPlaying());
  EXPECT_TRUE(second.isPlaying());
}

TEST_F(Mixing, ACrowdIsAsLoudAsOneSpeaker) {
  for (const char* speaker : {"village", "wood"}) mixer.addSheet(speaker, *open());
  const auto begin = [&](const std::vector<std::string>& sheets) {
    mixer.skip(soundRate);
    for (const std::string& sheet : sheets) mixer.play(sheet, "horn");
    return level();
  };
  EXPECT_NEAR(begin({"town", "village"}), 2, 0.1);
  EXPECT_NEAR(begin({"town", "village", "wood"}), 1, 0.06);
  EXPECT_NEAR(begin({"town", "town"}), 1, 0.06);
}

TEST_F(Mixing, ACuePlaysOutWhenItsSheetAndFilesAreGone) {
  mixer.play("town", "horn");
  mixer.removeSheet("town");
  removeFile(folder / "town.acb");
  EXPECT_NEAR(level(), 1, 0.06);
  EXPECT_FALSE(mixer.play("town", "bell").isPlaying());
}

TEST_F(Mixing, WhatIsSkippedIsNotHeardLater) {
  const Playback horn = mixer.play("town", "horn");
  const auto whole = hear(2 * tenth);
  horn.stop();
  // The comparison below is exact, so nothing of the stopped horn may be left in the mix.
  mixer.skip(1);

  mixer.play("town", "horn");
  mixer.skip(1234);
  EXPECT_EQ(hear(2 * tenth - 1234).back(), whole.back());
}

TEST_F(Mixing, WithoutADeviceSoundsEndAfterTheirLengthInFrames) {
  std::vector<std::string> lines;
  Log::setSink([&](auto, std::string_view line) { lines.emplace_back(line); });
  ::setenv("SDL_AUDIODRIVER", "none-of-them", 1);
  Speaker speaker(true);
  mixer.play("town", "horn");
  // 14 frames of 1/30 s come to 0.467 s, just short of the horn's 0.5 s; the 15th reaches it.
  for (int frame = 0; frame < 14; ++frame) speaker.feed(mixer, 1.f / 30);
  EXPECT_THAT(mixer.sounding(), ElementsAre("horn"));
  speaker.feed(mixer, 1.f / 30);
  EXPECT_THAT(mixer.sounding(), IsEmpty());
  EXPECT_THAT(lines, ElementsAre(testing::HasSubstr("silent")));
  Log::setSink({});
}

TEST_F(Mixing, TheDeviceGetsTheMix) {
  const auto written = folder / "device.raw";
  ::setenv("SDL_AUDIODRIVER", "disk", 1);
  ::setenv("SDL_DISKAUDIOFILE", written.c_str(), 1);
  {
    // The inner block closes the device before the file is read.
    Speaker speaker(true);
    // The bell has left the queue by the time that the longer horn has entered it.
    mixer.play("town", "bell");
    const Playback horn = mixer.play("town", "horn");
    horn.setVolume(0);
    while (horn.isPlaying()) {
      // A length of 0 keeps feed() from skipping, so the horn moves on only by what is mixed for
      // the device.
      speaker.feed(mixer, 0);
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
  }
  const Bytes bytes = *readBytes(written);
  const std::span samples(reinterpret_cast<const float*>(bytes.data()), bytes.size() / sizeof(float));
  EXPECT_NEAR(peak(samples), height, 0.02);
  EXPECT_NEAR(std::ranges::count_if(samples, [](float sample) { return sample != 0; }), 2 * tenth, 10);
}

TEST_F(Mixing, GarbledSheetsAreRefusedOrPlayToAnEnd) {
  const Bytes whole = *readBytes(folder / "town.acb");
  const std::size_t list = textOf(whole).find('\n');
  std::mt19937 chance(11);
  int refused = 0, played = 0;
  for (int round = 0; round < 240; ++round) {
    // Each round damages a fresh copy, so the damage doesn't pile up.
    Bytes file = whole;
    if (round % 4 == 0) file.resize(chance() % file.size());
    // The mask is 1 to 255, never 0, so the byte does change.
    if (round % 4 == 1) file[chance() % file.size()] ^= static_cast<std::uint8_t>(1 + chance() % 255);
    if (round % 4 == 2) file[chance() % list] = static_cast<std::uint8_t>(chance());
    if (round % 4 == 3) {  // leaves the list readable, with another number in it
      // Up to five equal digits go in front of one that is there: three times 4 before a 7 makes
      // 4447.
      const std::size_t digit = textOf(file).find_first_of("0123456789", chance() % list);
      file.insert(file.begin() + static_cast<long>(digit), chance() % 6,
                  static_cast<std::uint8_t>('1' + chance() % 9));
    }
    writeFile(folder / "town.acb", file);
    const auto sheet = open();
    refused += !sheet;
    if (!sheet) continue;
    mixer.addSheet("town", *sheet);
    for (const Cue& cue : (*sheet)->cues()) {
      const Playback playback = mixer.play("town", cue.name);
      EXPECT_LT(peak(hear(tenth / 2)), 1) << round;
      // A loop has no end of its own and would fail the check for silence below.
      if (cue.loops) playback.stop();
      mixer.skip(600 * soundRate);
      ++played;
    }
    ASSERT_THAT(mixer.sounding(), IsEmpty()) << round;
  }
  // Each kind of damage has 60 rounds, so one kind alone can't account for the refusals.
  EXPECT_GT(refused, 60);
  EXPECT_GT(played, 180);
}

}  // namespace
