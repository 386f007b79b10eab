/*
 * Registers the kind "gui2d", which has no properties of its own.
 */
#include "engine/ui/Gui2d.h"

const ComponentKind Gui2d::kind = ComponentKind::of<Gui2d>("gui2d", nullptr, {});
