#pragma once
#include "engine/scene/Component.h"

namespace btl {

// The pictures that announce skills and cards. None is shown yet.
class BattleCutin : public Component {};

}  // namespace btl
