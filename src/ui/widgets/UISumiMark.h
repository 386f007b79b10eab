#pragma once
#include "ui/UIBase.h"

// An ink stamp on a day of a calendar.
class UISumiMark : public UIBase {
 public:
  void InitSumiMark();   // not stamped yet
  void StartSumiMark();  // comes down on its place
};
