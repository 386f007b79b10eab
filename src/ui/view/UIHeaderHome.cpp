/*
 * Registers UIHeaderHome as a part that can be attached by name.
 */
#include "ui/view/UIHeaderHome.h"

#include "engine/content/Parts.h"

PART(UIHeaderHome);
