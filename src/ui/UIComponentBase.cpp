#include "ui/UIComponentBase.h"

const Bindings& UIComponentBase::GetInitialData() const {
  static const Bindings none;
  return none;
}

void UIComponentBase::wake() {
  bindAll(*this, GetInitialData());
  OnAwake();
}
