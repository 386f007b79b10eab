#pragma once
#include <string_view>

#include "engine/draw/Font.h"
#include "engine/ui/Atlas.h"

// Where widgets get what they show when it is called by name, as layout files do. An empty name is the usual
// atlas or font. What doesn't exist is nothing.
class Looks {
 public:
  static Looks& get() { return *current_; }
  static bool exists() { return current_ != nullptr; }

  Looks(const Looks&) = delete;
  Looks& operator=(const Looks&) = delete;
  virtual ~Looks() {
    if (current_ == this) current_ = nullptr;
  }

  virtual AtlasPtr atlas(std::string_view name) = 0;
  virtual TexturePtr texture(std::string_view path) = 0;
  virtual FontPtr font(std::string_view name) = 0;

 protected:
  Looks() { current_ = this; }

 private:
  static inline Looks* current_ = nullptr;
};
