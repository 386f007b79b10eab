#pragma once
#include <string_view>
#include <variant>
#include <vector>

#include "tests/tools/Playing.h"

// A script of a test's own, in the place of one of the game's or beside them:
//
//   writeScript(game, Resource::dokidoki_quiz_bbq, {{"SetFade", {1}}, {"TapWait"}});
//   story.Initialize(writeScript(game, firstUnusedResource, {{"AdvInitialize", {0}}}));

struct StoryStep {
  std::string_view command;
  std::vector<std::variant<int, std::string_view>> arguments;
};
using StorySteps = std::vector<StoryStep>;

constexpr std::uint32_t firstUnusedResource = 900'000'000;

// Each step is a line, and what the last one gives is the script's result. The id comes back.
std::uint32_t writeScript(Playing& game, std::uint32_t resourceId, const StorySteps& steps,
                          const StorySteps& startUp = {});
