#pragma once
#include "engine/ui/Label.h"

// Sets what may be absent.
namespace cmnWidgetUtilities {

// Of the first one on an object or below it.
inline void SetLabelObject(Ref<SceneObject> obj, std::string text) {
  obj->getInChildren<Label>(false)->setText(std::move(text));
}

}  // namespace cmnWidgetUtilities
