#pragma once
#include <map>

#include "app/bsSingleton.h"
#include "engine/base/Token.h"
#include "engine/content/Resources.h"

class bsTouchData;

// Plays short effects over the screens, by their keys in EffUiTable: one shows where a finger came down.
class bsEffectUiManager : public bsSingleton<bsEffectUiManager> {
 public:
  void Create();  // needs the tables

  // On an object, in front of all that its camera shows; nothing when there is no such effect.
  Ref<SceneObject> Play(int key, Ref<SceneObject> parent);

 private:
  struct Effect {
    std::uint32_t resID;
    float scale;
    Template layout{};  // once it has been played
  };
  void touched(const bsTouchData& finger);

  std::map<int, Effect> effects_;
  Token touches_;
};
