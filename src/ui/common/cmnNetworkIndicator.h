#pragma once
#include "engine/base/Token.h"

class SceneObject;

// Covers the screen while the game waits for a server: nothing below it can be touched, and the back key does
// nothing. A dialog that opens later lies over it.
class cmnNetworkIndicator {
 public:
  // It is shown as long as somebody holds it: `const Token busy = cmnNetworkIndicator::Display();`
  // Touches go through it while none of its holders takes them.
  static Token Display(bool takesTouches = true);
  static void ForceClose();  // whoever holds it
  static bool Is(const SceneObject& object);
};
