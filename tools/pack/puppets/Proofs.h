#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "engine/draw/Image.h"

namespace pack::puppets {

// Sheets for artists, straight from the sources; docs/art.md has the commands. Mistakes are thrown.
Image proof(const std::filesystem::path& content, const std::string& command,
            const std::vector<std::string>& names);

}  // namespace pack::puppets
