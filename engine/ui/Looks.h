#pragma once
#include <string_view>

#include "engine/base/Manager.h"
#include "engine/draw/Font.h"
#include "engine/ui/Atlas.h"

namespace puppet {
struct Model;
}

// Where widgets get what they show when it is called by name, as layout files do. An empty name is the usual
// atlas or font. What doesn't exist is nothing.
class Looks : public Manager<Looks> {
 public:
  virtual ~Looks() = default;

  virtual AtlasPtr atlas(std::string_view name) = 0;
  virtual TexturePtr texture(std::string_view path) = 0;
  virtual FontPtr font(std::string_view name) = 0;
  virtual std::shared_ptr<const puppet::Model> model(std::string_view) { return nullptr; }

 protected:
  Looks() = default;
};
