#pragma once
#include "app/ClassWide.h"
#include "engine/base/DateTime.h"
#include "engine/scene/Component.h"

class bsApplication;
class bsUrlScheme;

// What the first root offers to everybody. The root itself stands at the top of the house, as `bsRoot`.
struct bs {
  static inline Ref<Component> Instance;
  static inline Ref<bsApplication> App;
  static inline Ref<bsUrlScheme> UrlScheme;
  static inline bool& isInitialized = ClassWide::ofGame(false);
  static inline DateTime StartUpTime;  // of the process, on the device's clock

  // The fixed places of every scene.
  static constexpr const char* sys = "_sys";  // the application's own objects
  static constexpr const char* scn = "_scn";  // the scene's content, switched off before the scene is left
  static constexpr const char* exe = "_exe";  // what runs in the scene, off until its loader has finished
  static constexpr const char* gui2D = "_gui2D";
  static constexpr const char* cam2D = "_cam2D";
  static constexpr const char* fade = "fade_panel/_fade";
};
