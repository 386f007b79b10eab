#pragma once
#include "engine/scene/SceneObject.h"

struct gdSkillBlock;

// The shape of a skill block. It can't be drawn yet: there is none, and screens keep the block's icon.
struct UISkillBlockMesh : Component {
  static Ref<UISkillBlockMesh> Create(Ref<SceneObject> /*parent*/, int /*depth*/) { return {}; }
  void InitBlock_Large(const gdSkillBlock&) {}
};
