#pragma once
#include <cstdint>
#include <string>

#include "engine/base/Format.h"

// The screen that a link asked for, until the home scene and that screen have taken it up.
struct SceneTransitionInformation {
  int ViewId = 0;  // 0: none
  std::string Option1, Option2;

  void SetInformation(int view, std::string option1, std::string option2) {
    *this = {view, std::move(option1), std::move(option2)};
  }
  bool IsSceneTransition() const { return ViewId != 0 || !Option1.empty() || !Option2.empty(); }
  int GetViewId() const { return ViewId; }
  std::uint64_t GetOption1_ULong() const { return parseNumber<std::uint64_t>(Option1).value_or(0); }
  std::uint64_t GetOption2_ULong() const { return parseNumber<std::uint64_t>(Option2).value_or(0); }
  void ClearViewInfo() { ViewId = 0; }
  void ClearOptionInfo() { Option1 = Option2 = ""; }
};
