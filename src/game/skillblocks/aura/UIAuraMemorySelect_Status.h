#pragma once
#include "engine/ui/Label.h"
#include "ui/UIBase.h"

struct gdAuraMemory;

// How many active and passive blocks lie on a memory, and how strong they are.
class UIAuraMemorySelect_Status : public UIBase {
 public:
  UIAuraMemorySelect_Status();
  void SetData(const gdAuraMemory& memory);

 protected:
  Get<Label> _powerSum;
  Get<SceneObject> _valueA, _valueP;
};
