#pragma once
#include "engine/scene/ComponentKind.h"

enum class Arrangement { Horizontal, Vertical };  // how a line of its items runs
std::span<const std::string_view> namesOf(Arrangement);

// Puts its object's children into lines of equal cells, when it first appears and when it is told to.
class Grid : public Component {
 public:
  using Inert = Grid;
  static const ComponentKind kind;

  Arrangement arrangement = Arrangement::Horizontal;
  float cellWidth = 200, cellHeight = 200;
  int maxPerLine = 0;        // 0: one line
  bool hideInactive = true;  // hidden children take no cell
  bool sortsByName = false;  // else in the children's order
  Vec2 pivot{0, 1};  // which point of the whole lies on the object: 0 1 is the middle of the first cell

  void reposition();
  std::vector<Ref<SceneObject>> items() const;  // the children that it places, in their order

  void wake() override;
  void start() override;
  std::unique_ptr<Component> copy() const override { return std::make_unique<Grid>(*this); }

 private:
  void place();
  bool settled_ = false;  // its children may have been moved since it placed them
};
