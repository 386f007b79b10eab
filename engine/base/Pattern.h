#pragma once
#include <string_view>

// "#" stands for a digit, "*" for anything.
bool fits(std::string_view name, std::string_view pattern);
