/*
 * Registers three UI components under their names, so that they can be attached by name.
 */
#include "ui/parts.h"

#include "engine/content/Parts.h"
#include "ui/UIHeaderHome.h"
#include "ui/UIHeaderTitle.h"
#include "ui/UIViewHolder.h"

void addUIParts() {
  Parts& parts = Parts::get();
  parts.add<UIViewHolder>("UIViewHolder");
  parts.add<UIHeaderHome>("UIHeaderHome");
  parts.add<UIHeaderTitle>("UIHeaderTitle");
}
