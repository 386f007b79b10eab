#pragma once
#include "app/bsSingleton.h"

// Developers' switches, all off unless a developers' scene sets them.
class gsDebug : public bsSingleton<gsDebug> {
 public:
  bool UseLocalMaster = false;  // keeps the tables that came with the game
  bool UseLocalResource = false;
  bool UseTestLocalNotify = false;  // a notice ten seconds after every pause
  bool UseForceOndemandDL = false;  // fetches assets that are there already
};
