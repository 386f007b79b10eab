#pragma once
#include "engine/base/Bytes.h"
#include "gvg/Setup.h"

// All that turns can change in a battle, packed for a client that enters or has fallen out of step. What
// never changes, such as names and skills, the client has from the context before the battle.
namespace gvg {

// The image begins with the magic. At byte 12 stands a 32-bit N, and the image has N + 848 bytes.
constexpr std::string_view workImageMagic = "lz4 Yul1";
constexpr std::size_t workImageFrame = 848;

Bytes packWork(const SBattleContext& battle);
// False for a damaged image, which leaves the context alone.
bool expandWork(ByteView image, SBattleContext& battle);

}  // namespace gvg
