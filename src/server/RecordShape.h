#pragma once
#include "engine/data/Record.h"

namespace server {

// What code that doesn't know a record's C++ type needs to make, copy, read and write one: `shapeOf<T>`.
struct Shape {
  const records::Type& type;
  std::shared_ptr<void> (*make)();
  std::shared_ptr<void> (*copy)(const void* value);
};

template <class T>
inline constexpr Shape shapeOf{records::typeOf<T>,
                               []() -> std::shared_ptr<void> { return std::make_shared<T>(); },
                               [](const void* value) -> std::shared_ptr<void> {
                                 return std::make_shared<T>(*static_cast<const T*>(value));
                               }};

}  // namespace server
