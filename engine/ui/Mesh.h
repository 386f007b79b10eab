#pragma once
#include <vector>

#include "engine/draw/Canvas.h"
#include "engine/ui/Widget.h"

// A shape of one's own: triangles with a texture, in its object's space. Their colours are multiplied by the
// widget's.
class Mesh : public Widget {
 public:
  using Inert = Mesh;
  static const ComponentKind kind;

  void setShape(std::vector<Vertex> vertices, std::vector<int> indices);
  const std::vector<Vertex>& vertices() const { return vertices_; }

  const TexturePtr& texture() const { return texture_; }
  void setTexture(TexturePtr texture) { texture_ = std::move(texture); }  // nothing: plain colours
  void setTexturePath(const std::string& path);

  void draw(Canvas& canvas, const Affine& place, float alpha) override;
  Rect extent() const override { return extent_; }
  const Texture* mainTexture() const override { return texture_.get(); }
  std::unique_ptr<Component> copy() const override { return std::make_unique<Mesh>(*this); }

 private:
  TexturePtr texture_;
  std::vector<Vertex> vertices_, placed_;
  std::vector<int> indices_;
  Rect extent_;
};
