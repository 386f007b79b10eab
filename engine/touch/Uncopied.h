#pragma once

// What a copy of an object starts without: functions that others gave it, and all that is under way.
template <class T>
struct Uncopied : T {
  using T::operator=;
  Uncopied() = default;
  Uncopied(const Uncopied&) : T() {}
  Uncopied(Uncopied&&) = default;
  Uncopied& operator=(const Uncopied&) = delete;
};
