/*
 * Names the component kind and the one property it exposes.
 */
#include "engine/layout/ScrollHandle.h"

const ComponentKind ScrollHandle::kind =
    ComponentKind::of<ScrollHandle>("scroll-handle", nullptr, {property("view", &ScrollHandle::view)});
