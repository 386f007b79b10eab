#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// What the numbers in a column stand for. Columns are written with their table: "M_Item.category".

// Their names, as IDS has them: "Item = 1, Equip = 2".
std::string_view namesIn(std::string_view column);
// The number that a name has there. Resources have more names than those.
std::optional<std::int64_t> numberOf(std::string_view column, std::string_view name);

// All its numbers other than 0 have to stand in the target, a column of another table, too: in the first
// whose other column of the same row, if it names one, has that number. An empty target allows all.
struct Reference {
  std::string_view target;
  std::string when = {};
  int is = 0;
};
std::vector<Reference> referencesOf(std::string_view column);
