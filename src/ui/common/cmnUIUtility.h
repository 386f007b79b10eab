#pragma once
#include "engine/scene/SceneObject.h"

class Grid;
class Label;

namespace cmnUIUtility {

// A copy of the template with this id in M_Resource, at its parent's origin; nothing when there is no such
// template.
Ref<SceneObject> CreatePrefab(std::uint32_t res_id, Ref<SceneObject> parent = {});

// Raises the panels of an object until they lie over all others on its layer, and take their touches.
// Whatever opens over a screen does so: the newest is in front.
void BringToFront(Ref<SceneObject> object);

void ClearGrid(Ref<Grid> grid);  // destroys its items at once

void SetStatusLabelCol(Ref<Label> label, int val);  // by what a value has changed: better is green, worse red

}  // namespace cmnUIUtility
