#pragma once
#include <string_view>

#include "engine/content/Shape.h"

// Small outlines of things, each in a square of 100 x 100.
Shape symbol(std::string_view name);  // an unknown one is a plain gem
bool isSymbol(std::string_view name);

// Capital letters, digits and a few signs with round strokes, `height` high, centred on a point.
Shape lettering(std::string_view text, Vec2 center, float height, float stroke);
float letteringWidth(std::string_view text, float height);
