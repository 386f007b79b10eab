#pragma once
#include <cstdint>
#include <string_view>

namespace Table {

// The id of a resource by its name, such as "ui_home" or "icon_c00100"; 0 when there is none.
std::uint32_t resourceId(std::string_view name);
// Most are numbered: resourceId("icon_c#####", 100) is "icon_c00100", and where the name ends with a digit of
// its own, resourceId("model_c#####_#", 100, 2) is "model_c00100_2".
std::uint32_t resourceId(std::string_view pattern, std::uint32_t number, std::uint32_t part = 0);

}  // namespace Table
