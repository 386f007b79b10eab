#pragma once
#include <memory>

#include "tools/pack/sounds/Recording.h"
#include "tools/pack/sounds/SourceLine.h"

namespace pack {

// A piece of ABC, as a file of MIDI.
struct Tune {
  SourceLine head;
  std::string name;  // its first T
  int number = 0;    // its X
  std::filesystem::path midi;
};

// Whatever the converter complains of, even a bar that is too short, is a mistake in that line.
std::vector<Tune> readTunes(Job& job, const std::vector<SourceLine>& abc);

// Plays tunes on the instruments of General MIDI.
class Band {
 public:
  enum Stage {
    Hall,  // two channels, with an echo
    Close  // one dry channel, and notes that glide into each other as sung ones do
  };
  explicit Band(Stage stage);
  ~Band();

  Recording play(const Tune& tune);  // until it has died away
  Recording loop(const Tune& tune);  // exactly as long as its bars

 private:
  struct Synthesiser;
  struct Take {
    Recording recording;
    std::size_t bars = 0;  // in frames
  };
  Take record(const Tune& tune);

  Stage stage_;
  std::unique_ptr<Synthesiser> synthesiser_;
};

}  // namespace pack
