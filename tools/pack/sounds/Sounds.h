#pragma once
#include "tools/pack/Job.h"

namespace pack {

// Makes the cue sheets from content/sounds. docs/art.md tells how their sources are written.
void listSounds(Maker& maker);

}  // namespace pack
