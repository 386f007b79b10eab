#pragma once
#include <string>

#include "engine/base/Format.h"

// A parameter of a DialogReplaceText that keeps its markup. It is for the game's own texts only, never for
// what a player or the server has written.
//
//   UIDialogHolder::Open({GENERIC_OK, {WithMarkup{"[FFC852FF]12[-]"}}});
struct WithMarkup {
  std::string text;
  operator FormatArgument() const { return std::string_view(text); }
};
