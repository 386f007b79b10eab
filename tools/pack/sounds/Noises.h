#pragma once
#include "tools/pack/sounds/Recording.h"
#include "tools/pack/sounds/SourceLine.h"

namespace pack {

struct Noise {
  SourceLine head;
  float loudness = 1;  // beside the loudest effects
  Recording recording;
};

// The effects that a list of recipes makes. docs/art.md tells how they are written.
std::vector<Noise> makeNoises(const std::vector<SourceLine>& recipes);

}  // namespace pack
