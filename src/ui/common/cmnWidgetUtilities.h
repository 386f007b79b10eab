#pragma once
#include "engine/touch/Slider.h"
#include "engine/ui/Label.h"

// Sets what may be absent.
namespace cmnWidgetUtilities {

inline void SetLabel(Ref<Label> label, std::string text) { label->setText(std::move(text)); }
inline void SetSlider(Ref<Slider> slider, float value) { slider->setValue(value); }

// Of the first one on an object or below it.
inline void SetLabelObject(Ref<SceneObject> obj, std::string text) {
  SetLabel(obj->getInChildren<Label>(false), std::move(text));
}
inline void SetSliderObject(Ref<SceneObject> obj, float value) {
  SetSlider(obj->getInChildren<Slider>(false), value);
}

}  // namespace cmnWidgetUtilities
