#pragma once
#include "engine/draw/Image.h"
#include "tools/pack/puppets/Order.h"

namespace pack::puppets {

// What a `picture` or `sprite` line shows: poses of figures, with a ground and a frame.
Image portrait(const Script& script, const Order& order, Sources& sources);

}  // namespace pack::puppets
