#pragma once
#include "app/bsSingleton.h"

// The sound that a button makes when it is pressed.
class bsButtonSE : public bsSingleton<bsButtonSE> {
 public:
  void Create();
};
