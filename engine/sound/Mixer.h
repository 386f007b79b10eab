#pragma once
#include <map>
#include <memory>
#include <span>
#include <vector>

#include "engine/base/Manager.h"
#include "engine/sound/CueSheet.h"

// Plays cues, any number at once:
//
//   Mixer::get().addSheet("town", *CueSheet::open("town.acb"));
//   const Playback bell = Mixer::get().play("town", "bell");
//   co_await until([=] { return !bell.isPlaying(); });
//
// The speaker moves it on, frame by frame. A test may do so itself: `mix` gives what would be heard.

// A cue that was started. Once that has ended, or when it was refused, these do nothing.
class Playback {
 public:
  bool isPlaying() const;  // also while it is paused
  void stop() const;
  void pause(bool paused) const;
  float volume() const;  // 1 at first, 0 after its end
  void setVolume(float volume) const;

 private:
  friend class Mixer;
  struct Voice;
  std::weak_ptr<Voice> voice_;
};

// What holds for all sheets.
struct SoundConfiguration {
  std::vector<float> volumes;  // of the categories, by their numbers; any other has 1
  std::uint8_t atOnce = 2;     // how often one cue may sound
  RECORD(SoundConfiguration, volumes, atOnce)
};

class Mixer : public Manager<Mixer> {
 public:
  void configure(SoundConfiguration configuration) { configuration_ = std::move(configuration); }
  float categoryVolume(std::size_t category) const;
  void setCategoryVolume(std::size_t category, float volume);

  // A sheet takes the place of an earlier one of its name. What sounds of a removed sheet plays out.
  void addSheet(const std::string& name, std::shared_ptr<const CueSheet> sheet);
  bool hasSheet(const std::string& name) const { return sheets_.contains(name); }
  void removeSheet(const std::string& name) { sheets_.erase(name); }

  // Where the cue already sounds as often as it may, the oldest gives way if it is past its middle, and else
  // the new one is refused. So quick blows are all heard, and a cue started in every frame doesn't stutter.
  // What begins twice at once is as loud as once, and so are more than two sheets that sound together in a
  // category: a crowd is no louder than a speaker.
  Playback play(const std::string& sheet, std::string_view cueName);
  Playback play(const std::string& sheet, int cueNumber);
  std::vector<std::string> sounding() const;  // the names of the cues, the oldest first

  void mix(std::span<float> stereo);  // the next frames, left and right in turn
  void skip(std::size_t frames);      // lets them pass unheard, which costs nothing

 private:
  using Voice = Playback::Voice;
  template <class Key>
  Playback start(const std::string& sheet, Key key);
  void quietCrowds();
  void forgetEnded();

  SoundConfiguration configuration_;
  std::map<std::string, std::shared_ptr<const CueSheet>> sheets_;
  std::vector<std::shared_ptr<Voice>> voices_;
};
