#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/data/Result.h"

// Works out a formula such as "40 * (lv - 1) ^ 2.2 + last.total_exp": + - * / ^ ( ), numbers (also as bits:
// 0b10110), the functions min, max, floor, round and sqrt, and names, for which it asks.
using Names = std::function<std::optional<double>(std::string_view name)>;
Result<double> evaluate(std::string_view formula, const Names& names);
