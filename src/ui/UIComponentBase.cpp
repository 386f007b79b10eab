/*
 * Binds the members first, because OnAwake may already use them.
 */
#include "ui/UIComponentBase.h"

void UIComponentBase::wake() {
  bindAll();
  OnAwake();
}
