#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// The field list of a record. JSON texts, table files and save files are read and written by it.
//
//   struct Player {
//     std::uint64_t player_id = 0;
//     std::vector<Unit> units;                    // a missing array is an empty one
//     std::optional<std::vector<Unit>> invited;   // a missing array is no array
//     std::optional<Message> message;             // a record or none
//     std::int32_t class_ = 0;                    // "class" outside: the underscore is only for the compiler
//     RECORD(Player, player_id, units, invited, message, class_)
//   };
//   struct Friend : Player {                      // has the fields of Player first
//     DateTime since;
//     RECORD_EXTENDS(Friend, Player, since)
//   };
//
// A field is a number, bool, enum, text or record, or a vector, std::array or optional of these. A type with
// `static std::optional<T> parse(std::string_view)` and `std::string text() const`, such as DateTime, is a
// text outside. The list has all fields of the struct in their order; otherwise it doesn't compile.

namespace records {

enum class Kind : std::uint8_t {
  Bool,
  Int8,
  Int16,
  Int32,
  Int64,
  UInt8,
  UInt16,
  UInt32,
  UInt64,
  Float,
  Double,
  Text,     // std::string, or derived from it
  Written,  // as a text, by its own parse() and text()
  Record,
  List,
  Optional,
};

struct Record;
struct Elements {
  const void* first;
  std::size_t count;
};

// What one piece of compiled code has to know of a C++ type to read and write it.
struct Type {
  Kind kind;
  std::uint32_t size, alignment;
  // Of a Record.
  const Record& (*record)() = nullptr;
  // Of a Written.
  bool (*parse)(void* value, std::string_view text) = nullptr;
  std::string (*text)(const void* value) = nullptr;
  // Of a List or Optional. To renew it gives it so many new elements, or null when it has no room for them.
  const Type* element = nullptr;
  Elements (*elements)(const void* value) = nullptr;
  void* (*renew)(void* value, std::size_t count) = nullptr;
};

struct Field {
  const char* text;
  std::uint32_t length, offset;
  const Type* type;

  std::string_view name() const { return {text, text[length - 1] == '_' ? length - 1 : length}; }
  const void* of(const void* record) const { return static_cast<const char*>(record) + offset; }
  void* of(void* record) const { return static_cast<char*>(record) + offset; }
};

struct Record {
  const char* name;
  const Record& (*base)();  // null without one
  const Field* fields;      // after the last stands an empty one
  std::size_t count;

  const Field* begin() const { return fields; }
  const Field* end() const { return fields + count; }
};

template <class T>
constexpr Kind numberKind() {
  if constexpr (std::is_same_v<T, bool>) return Kind::Bool;
  if constexpr (std::is_floating_point_v<T>) return sizeof(T) == 4 ? Kind::Float : Kind::Double;
  constexpr int width = sizeof(T) == 1 ? 0 : sizeof(T) == 2 ? 1 : sizeof(T) == 4 ? 2 : 3;
  return static_cast<Kind>(static_cast<int>(std::is_signed_v<T> ? Kind::Int8 : Kind::UInt8) + width);
}

template <class T>
struct Describe {
  static constexpr Type type() {
    Type t{Kind::Text, sizeof(T), alignof(T)};
    if constexpr (std::is_enum_v<T>) {
      t.kind = numberKind<std::underlying_type_t<T>>();
    } else if constexpr (std::is_arithmetic_v<T>) {
      t.kind = numberKind<T>();
    } else if constexpr (requires { T::record(); }) {
      t.kind = Kind::Record;
      t.record = &T::record;
    } else if constexpr (!std::is_base_of_v<std::string, T>) {
      t.kind = Kind::Written;
      t.parse = [](void* value, std::string_view text) {
        auto parsed = T::parse(text);
        if (parsed) *static_cast<T*>(value) = *std::move(parsed);
        return parsed.has_value();
      };
      t.text = [](const void* value) { return static_cast<const T*>(value)->text(); };
    }
    return t;
  }
};

template <class T>
inline constexpr Type typeOf = Describe<T>::type();

template <class List, class Element>
constexpr Type listType(Kind kind, void* (*renew)(void*, std::size_t)) {
  Type t{kind, sizeof(List), alignof(List)};
  t.element = &typeOf<Element>;
  t.elements = [](const void* value) -> Elements {
    auto& list = *static_cast<const List*>(value);
    if constexpr (requires { list.data(); })
      return {list.data(), list.size()};
    else
      return {list ? &*list : nullptr, list.has_value()};
  };
  t.renew = renew;
  return t;
}

template <class T>
struct Describe<std::vector<T>> {
  static constexpr Type type() {
    return listType<std::vector<T>, T>(Kind::List, [](void* value, std::size_t count) -> void* {
      auto& list = *static_cast<std::vector<T>*>(value);
      std::vector<T>(count).swap(list);
      return list.data();
    });
  }
};
template <class T, std::size_t N>
struct Describe<std::array<T, N>> {
  static constexpr Type type() {
    return listType<std::array<T, N>, T>(Kind::List, [](void* value, std::size_t count) -> void* {
      auto& list = *static_cast<std::array<T, N>*>(value);
      list = {};
      return count <= N ? list.data() : nullptr;
    });
  }
};
template <class T>
struct Describe<std::optional<T>> {
  static constexpr Type type() {
    return listType<std::optional<T>, T>(Kind::Optional, [](void* value, std::size_t) -> void* {
      return &static_cast<std::optional<T>*>(value)->emplace(T{});
    });
  }
};

// Whether each field begins where the one before it ends, but for the gaps that alignment needs.
constexpr bool complete(const Field* field, const Field* end, std::size_t at, std::size_t size,
                        std::size_t alignment) {
  auto aligned = [&](std::size_t to) { return (at + to - 1) / to * to; };
  for (; field != end; ++field) {
    if (aligned(field->type->alignment) < field->offset) return false;
    at = field->offset + field->type->size;
  }
  return aligned(alignment) == size || size == 1;
}

// Calls the function with a zero of the C++ type that a kind of whole number has.
template <class Function>
auto withNumber(Kind kind, Function function) {
  switch (kind) {
    case Kind::Int8:
      return function(std::int8_t{});
    case Kind::Int16:
      return function(std::int16_t{});
    case Kind::Int32:
      return function(std::int32_t{});
    case Kind::UInt8:
      return function(std::uint8_t{});
    case Kind::UInt16:
      return function(std::uint16_t{});
    case Kind::UInt32:
      return function(std::uint32_t{});
    case Kind::UInt64:
      return function(std::uint64_t{});
    default:
      return function(std::int64_t{});
  }
}

}  // namespace records

#define RECORD(T, ...) RECORD_TABLE(T, nullptr, 0, __VA_ARGS__)
#define RECORD_EXTENDS(T, Base, ...) RECORD_TABLE(T, &Base::record, sizeof(Base), __VA_ARGS__)

// clang-format off
#define RECORD_TABLE(T, base, start, ...)                                                                 \
  static const records::Record& record() {                                                                \
    _Pragma("GCC diagnostic push")                                                                        \
    _Pragma("GCC diagnostic ignored \"-Winvalid-offsetof\"") /* sound where no base is virtual */         \
    static constexpr records::Field fields[] = {__VA_OPT__(RECORD_SCAN(RECORD_1(T, __VA_ARGS__))) {}};    \
    _Pragma("GCC diagnostic pop")                                                                         \
    constexpr std::size_t count = sizeof(fields) / sizeof(records::Field) - 1;                            \
    static_assert(records::complete(fields, fields + count, start, sizeof(T), alignof(T)),                \
                  "the list lacks a field of the struct, or has them in another order");                  \
    static constexpr records::Record info{#T, base, fields, count};                                       \
    return info;                                                                                          \
  }
// clang-format on
#define RECORD_FIELD(T, f) {#f, sizeof(#f) - 1, offsetof(T, f), &records::typeOf<decltype(T::f)>},
// Four fields a step; then the scan finds the next step.
#define RECORD_1(T, f, ...) RECORD_FIELD(T, f) __VA_OPT__(RECORD_2(T, __VA_ARGS__))
#define RECORD_2(T, f, ...) RECORD_FIELD(T, f) __VA_OPT__(RECORD_3(T, __VA_ARGS__))
#define RECORD_3(T, f, ...) RECORD_FIELD(T, f) __VA_OPT__(RECORD_4(T, __VA_ARGS__))
#define RECORD_4(T, f, ...) RECORD_FIELD(T, f) __VA_OPT__(RECORD_NEXT RECORD_NOTHING(T, __VA_ARGS__))
#define RECORD_NEXT() RECORD_1
#define RECORD_NOTHING ()
#define RECORD_SCAN(...) RECORD_SCAN_2(RECORD_SCAN_2(RECORD_SCAN_2(RECORD_SCAN_2(__VA_ARGS__))))
#define RECORD_SCAN_2(...) RECORD_SCAN_3(RECORD_SCAN_3(RECORD_SCAN_3(RECORD_SCAN_3(__VA_ARGS__))))
#define RECORD_SCAN_3(...) __VA_ARGS__
