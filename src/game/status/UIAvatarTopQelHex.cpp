/*
 * Turns six levels into a filled mesh: a corner on each spoke, further out the higher its level,
 * and six triangles that join the corners to the centre; one hidden level empties the whole shape.
 */
#include "game/status/UIAvatarTopQelHex.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

// It grows in steps of five levels, from a tenth of the spoke.
float radiusOf(int level) {
  // The integer division makes the steps: levels 1 to 5 give 14, about 11 long, and 96 to 99 give
  // 100, which the cap holds at 80.
  const int value = level > 99 ? 100 : static_cast<int>((level + 4) / 5 * 4.5 + 10);
  return std::min(value / 99.f * 80, 80.f);
}

}  // namespace

void UIAvatarTopQelHex::UpdateInfoHex(const QelStatus& levels) {
  const Color color{132 / 255.f, 141 / 255.f, 34 / 255.f, 1};
  const int clockwise[] = {levels.Enhance, levels.Transmute,  levels.Conjure,
                           levels.Special, levels.Manipulate, levels.Emit};
  const auto mesh = object()->getOrAdd<Mesh>();
  if (std::ranges::max(clockwise) >= Hidden) return mesh->setShape({}, {});

  constexpr int centre = 6;
  std::vector<Vertex> vertices;
  std::vector<int> indices;
  for (int spoke = 0; spoke < 6; ++spoke) {
    const float angle = spoke * std::numbers::pi_v<float> / 3, radius = radiusOf(clockwise[spoke]);
    vertices.push_back({{std::sin(angle) * radius, std::cos(angle) * radius}, {}, color});
    indices.insert(indices.end(), {spoke, (spoke + 1) % 6, centre});
  }
  vertices.push_back({{}, {}, color});
  mesh->setShape(std::move(vertices), std::move(indices));
}
