#pragma once
#include <filesystem>

// Where the game's own files lie: `readText(Folders::content() / "settings.txt")`
namespace Folders {
std::filesystem::path content();  // as authors write them
std::filesystem::path packed();   // what the build has made of them
}  // namespace Folders
