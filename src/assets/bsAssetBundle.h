#pragma once
#include "app/bsSingleton.h"

// Downloads assets and keeps them. There are none to download yet.
class bsAssetBundle : public bsSingleton<bsAssetBundle> {
 public:
  void Update() {}
};
