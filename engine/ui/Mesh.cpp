/*
 * Draws a shape of triangles that is given in its object's space. setShape keeps the vertices and
 * measures their bounds; draw places and tints a copy of them and hands it to the canvas with the
 * indices.
 */
#include "engine/ui/Mesh.h"

#include <algorithm>

#include "engine/ui/Looks.h"

const ComponentKind Mesh::kind =
    ComponentKind::of<Mesh>("mesh", &Widget::kind, {property("texture", &Mesh::setTexturePath)});

void Mesh::setShape(std::vector<Vertex> vertices, std::vector<int> indices) {
  vertices_ = std::move(vertices);
  indices_ = std::move(indices);
  extent_ = {};
  // minmax needs at least one vertex; an empty shape keeps the zero extent.
  if (vertices_.empty()) return;
  const auto [left, right] = std::ranges::minmax(vertices_, {}, [](const Vertex& v) { return v.position.x; });
  const auto [low, high] = std::ranges::minmax(vertices_, {}, [](const Vertex& v) { return v.position.y; });
  extent_ = {left.position.x, low.position.y, right.position.x - left.position.x,
             high.position.y - low.position.y};
}

void Mesh::setTexturePath(const std::string& path) {
  setTexture(path.empty() || !Looks::exists() ? nullptr : Looks::get().texture(path));
}

void Mesh::draw(Canvas& canvas, const Affine& place, float alpha) {
  if (indices_.empty()) return;
  const Color shade = color().faded(alpha);
  // The copy lives in a member so that its memory can serve again. vertices_ must stay unplaced,
  // or the transform would add up from draw to draw.
  placed_ = vertices_;
  for (Vertex& vertex : placed_) {
    vertex.position = place(vertex.position);
    vertex.color = vertex.color * shade;
  }
  canvas.triangles(texture_.get(), placed_, indices_);
}
