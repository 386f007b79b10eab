#pragma once
#include "app/bsSingleton.h"

// What gsSound plays on. It makes no sound yet.
class bsAudioManager : public bsSingleton<bsAudioManager> {
 public:
  void Update() {}
};
