#pragma once
#include "engine/data/Json.h"

// The door through which the game's records become JSON texts.
struct bsJsonMapper {
  template <class T>
  static std::string ToJson(const T& object) {
    return toJson(object);
  }
};
