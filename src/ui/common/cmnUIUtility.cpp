/*
 * Clones objects from templates, raises panels over others, empties grids and shades labels. The
 * functions keep nothing between calls. They work on the scene they are given, and BringToFront
 * also on the panels that the painter lists.
 */
#include "ui/common/cmnUIUtility.h"

#include <algorithm>

#include "engine/layout/Grid.h"
#include "engine/ui/Label.h"
#include "engine/ui/Painter.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Resource.h"
#include "ui/common/cmnUtilities.h"

Ref<SceneObject> cmnUIUtility::CreatePrefab(std::uint32_t res_id, Ref<SceneObject> parent) {
  const Template prefab = cmnUtilities::CreateResource<const SceneObject>(res_id);
  const auto object = prefab ? prefab->clone(parent) : nullptr;
  if (parent) cmnUtilities::InitGameObject(object, parent);
  return object;
}

void cmnUIUtility::BringToFront(Ref<SceneObject> object) {
  const auto own = object->getAllInChildren<Panel>();
  if (own.empty()) return;
  const auto byDepth = [](const Ref<Panel>& a, const Ref<Panel>& b) { return a->depth() < b->depth(); };
  // The lowest own panel decides: at depth 3 against a foreign panel at 10, raise becomes 10 + 1 -
  // 3 = 8 and it ends at 11.
  const int lowest = (*std::ranges::min_element(own, byDepth))->depth();
  // From 0 it can only grow, so an object that is already in front stays as it is.
  int raise = 0;
  for (const auto& panel : Painter::get().panels())
    if (panel && (panel->layers() >> object->layer() & 1u) != 0 && std::ranges::find(own, panel) == own.end())
      raise = std::max(raise, panel->depth() + 1 - lowest);
  // One amount for all keeps the order among the object's own panels.
  for (const auto& panel : own) panel->setDepth(panel->depth() + raise);
}

void cmnUIUtility::ClearGrid(Ref<Grid> grid) {
  // The loop ends only because destroyAtOnce takes a child out of the count immediately; a
  // deferred destroy would repeat for ever.
  const auto object = grid->object();
  while (object && object->childCount() > 0) object->child(object->childCount() - 1)->destroyAtOnce();
}

void cmnUIUtility::SetStatusLabelCol(Ref<Label> label, int val) {
  struct Shades {
    Color top, bottom, effect;
  };
  static constexpr Shades worse{Color::bytes(255, 109, 109), Color::bytes(255, 0, 0), Color::bytes(45, 0, 0)};
  static constexpr Shades same{Color::bytes(255, 255, 255), Color::bytes(201, 189, 161),
                               Color::bytes(0, 0, 0)};
  static constexpr Shades better{Color::bytes(88, 226, 56), Color::bytes(0, 153, 68),
                                 Color::bytes(0, 46, 20)};
  const Shades& shades = val < 0 ? worse : val > 0 ? better : same;
  label->gradient = true;
  label->gradientTop = shades.top;
  label->gradientBottom = shades.bottom;
  label->effectColor = shades.effect;
}
