#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

// Numbers with names, which the code and the rows in content/tables share:
//   IDS(eM_CodeGeneType, std::uint8_t, Item = 1, Equip = 2);   makes   eM_CodeGeneType::Equip
#define IDS(Set, Type, ...)                       \
  struct Set {                                    \
    static constexpr Type __VA_ARGS__;            \
    static constexpr char names[] = #__VA_ARGS__; \
  }

// The same as a namespace, for a set whose names say enough by themselves.
#define OPEN_IDS(Set, Type, ...)                \
  namespace Set {                               \
  enum : Type { __VA_ARGS__ };                  \
  inline constexpr char names[] = #__VA_ARGS__; \
  }

namespace Table {

// The number that has this name in a set: valueOf(eM_CodeGeneType::names, "Equip").
std::optional<std::int64_t> valueOf(std::string_view names, std::string_view name);

}  // namespace Table
