#pragma once
#include <string>
#include <string_view>

#include "engine/content/Sketch.h"

// How one made picture is to look.
struct Look {
  Color color{0.4f, 0.5f, 0.8f, 1};
  std::string symbol;  // what it shows, if it shows something
  std::string text;    // capital letters and digits on it
  float turn = 0;      // of the symbol, in degrees
  int number = 0;      // of the thing: neighbours look different
};

// Draws one kind of picture over the whole sheet, whose units are virtual pixels.
using Drawing = void (*)(Sketch&, const Look&);

// The drawings that a game brings.
struct Drawings {
  Drawing (*find)(std::string_view name) = nullptr;  // or nothing
  bool (*isSymbol)(std::string_view name) = nullptr;
};

// A colour that differs clearly from those of the neighbouring numbers.
inline Color colorOf(int number) {
  return hue(std::fmod(static_cast<float>(number) * 137.508f, 360.f), 0.55f, 0.85f);
}
