#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string_view>

// What the numbers in a column stand for. Columns are written with their table: "M_Item.category".

// Their names, as IDS has them: "Item = 1, Equip = 2".
std::string_view namesIn(std::string_view column);
// The number that a name has there. Resources have more names than those.
std::optional<std::int64_t> numberOf(std::string_view column, std::string_view name);

// The column in which all its numbers other than 0 have to be found; empty when they may be any. It can
// depend on another number of the row, for which this asks by the column's own name.
std::string_view targetOf(std::string_view column,
                          const std::function<double(std::string_view column)>& numberIn);
