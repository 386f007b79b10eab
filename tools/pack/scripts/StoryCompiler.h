#pragma once
#include <cstdint>
#include <variant>

#include "tools/pack/Job.h"

// Turns a story into a compiled script. docs/stories.md teaches the language.
//
//   Bytes script = pack::compileStory(job, "stories/main_001.txt", [](const std::string& name) { … });
namespace pack {

// What a name that the story doesn't define stands for. It may refuse the name with a Mistake, which is given
// its file and line.
using StoryConstant = std::variant<std::int32_t, std::string>;
using StoryNames = std::function<std::optional<StoryConstant>(const std::string& name)>;

// Throws the first Mistake.
Bytes compileStory(Sources& sources, const std::string& file, const StoryNames& names);

}  // namespace pack
