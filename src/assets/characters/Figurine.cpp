/*
 * Builds a puppet below a stand of its own, plays clips on it by label and draws the stand at once
 * into a given texture.
 */
#include "assets/characters/Figurine.h"

#include "engine/ui/Painter.h"

// stand_ has to be declared before puppet_, which is made from it.
Figurine::Figurine()
    : stand_(SceneObject::makeTemplate("figurine")),
      puppet_(stand_->adopt(SceneObject::makeTemplate("root"))->add<Puppet>().get()) {}

bool Figurine::play(const std::string& label, int count) {
  if (puppet_->play(label, {.count = count})) return true;
  Log::error("a character has no clip \"" + label + "\"");
  return false;
}

void Figurine::drawInto(Texture& target, Vec2 zoom, Vec2 origin) const {
  puppet_->object()->setScale(zoom);
  Painter::get().drawNow(*stand_, target, 1, origin);
}
