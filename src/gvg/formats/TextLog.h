#pragma once
#include <span>

namespace gvg {

struct Story;

// A turn as the log board reads it, ended by a zero. Entries that don't fit are left out whole.
//
//   {"p":[{"src":"ミナト","team":1,"type":0,"msg":[{"mid":5},{"mid":24,"n1":83,"tgt":"キノボウ"}]}],"turn":1}
void writeTextLog(const Story& story, int turn, std::span<char> text);

}  // namespace gvg
