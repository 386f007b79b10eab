#pragma once
#include "engine/data/Json.h"
#include "engine/data/Record.h"

namespace server {

// What code that doesn't know a record's C++ type needs to make, copy, read and write one: `shapeOf<T>`.
struct Shape {
  const records::Type& type;
  std::shared_ptr<void> (*make)();
  std::shared_ptr<void> (*copy)(const void* value);
  // What a search looks at, as JSON, for records with a `face()`; else null.
  std::string (*face)(const void* value) = nullptr;
};

template <class T>
constexpr auto faceOf() -> std::string (*)(const void*) {
  if constexpr (requires(const T& record) { record.face(); })
    return [](const void* value) { return toJson(static_cast<const T*>(value)->face()); };
  else
    return nullptr;
}

template <class T>
inline constexpr Shape shapeOf{records::typeOf<T>,
                               []() -> std::shared_ptr<void> { return std::make_shared<T>(); },
                               [](const void* value) -> std::shared_ptr<void> {
                                 return std::make_shared<T>(*static_cast<const T*>(value));
                               },
                               faceOf<T>()};

}  // namespace server
