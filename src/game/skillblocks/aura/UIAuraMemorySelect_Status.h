#pragma once
#include "engine/ui/Label.h"
#include "ui/UIBase.h"

struct gdAuraMemory;

// How many active and passive blocks lie on a memory, and how strong they are.
class UIAuraMemorySelect_Status : public UIBase {
 public:
  void SetData(const gdAuraMemory& memory);

  const Bindings& GetInitialData() const override;

 protected:
  Ref<Label> _powerSum;
  Ref<SceneObject> _valueA, _valueP;
};
