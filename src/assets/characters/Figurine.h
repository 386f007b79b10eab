#pragma once
#include "engine/puppet/Puppet.h"

// A puppet that stands in no scene. It moves only when it is told to, and is only seen in the textures that
// it is drawn into.
class Figurine {
 public:
  Figurine();
  Puppet* operator->() const { return puppet_; }

  bool play(const std::string& label, int count = 1);  // a clip that it lacks is a line in the log
  // `origin` is where the feet stand, in pixels from the middle of the texture, y up.
  void drawInto(Texture& target, Vec2 zoom, Vec2 origin) const;

 private:
  std::unique_ptr<SceneObject> stand_;
  Puppet* puppet_;
};
