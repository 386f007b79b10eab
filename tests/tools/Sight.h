#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

// What a player sees of the running game, and what a finger can reach.
namespace sight {

std::string pathOf(const SceneObject& object);
// Of all labels that are shown on and below it, with a blank between them.
std::string textOf(const SceneObject& object);
Ref<SceneObject> frontDialog();  // nothing when none is open

struct Target {
  Ref<SceneObject> object;
  Vec2 point;  // of the screen, where a finger presses it
};
std::vector<Target> targets();  // all that takes touches now

// What is wrong on the screen, a line for each: labels that are cut, leave their box or show a "{0}", buttons
// that no finger reaches, sprites that nobody has a picture for.
std::vector<std::string> flaws();

}  // namespace sight
