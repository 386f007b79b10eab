#pragma once
#include "engine/data/Json.h"

// The door through which the game's records become JSON texts and come back.
struct bsJsonMapper {
  template <class T>
  static std::string ToJson(const T& object) {
    return toJson(object);
  }
  template <class T>
  static Result<T> ToObject(std::string_view json) {
    return fromJson<T>(json);
  }
  // For a text whose members aren't known beforehand: each value is again a text to read.
  static Result<json::Members> toObject(std::string_view json) { return json::members(json); }
};
