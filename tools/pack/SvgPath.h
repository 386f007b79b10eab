#pragma once

namespace pack {

// Whether the `d` of an SVG path can be read to its end. The drawing library draws a path up to its first
// mistake and says nothing.
bool isSoundPath(const char* at);

}  // namespace pack
