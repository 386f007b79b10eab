#pragma once
#include "engine/base/Token.h"
#include "engine/scene/SceneObject.h"

// What the shows that take the whole screen have in common. Each lasts as long as its token:
//
//   const Token hidden = UIEquipmentEffectBase::DisableGameObject();
//   const FullScreen effect(Resource::ui_kyouka);
namespace UIEquipmentEffectBase {

// Hides what is shown of the interface, and brings back just that. The network indicator is left alone.
Token DisableGameObject();

}  // namespace UIEquipmentEffectBase

// A layout in front of the screen and its headers.
class FullScreen {
 public:
  explicit FullScreen(std::uint32_t res_id);

  Ref<SceneObject> object() const { return object_; }
  Ref<SceneObject> find(std::string_view path) const { return object_->find(path); }

 private:
  Ref<SceneObject> object_;
  Token gone_;
};
