#pragma once
#include <map>

#include "engine/data/Record.h"
#include "engine/data/Result.h"

// JSON texts of records, of vectors of them and of single values.
//
// Reading: members that the record lacks are skipped; fields that the text lacks, or has as null, keep their
// defaults. Bools take numbers too, and any other than 0 is true. A value that doesn't fit its field fails
// the whole text, with its place: "units[3].level: expected a whole number from 0 to 255".
//
// Writing: without blanks, and with nothing but ASCII.

namespace json {

std::string write(const records::Type& type, const void* value);
// The reason why not, or nothing.
std::string read(std::string_view text, const records::Type& type, void* value);

// The text between quotation marks, escaped where JSON asks for it.
std::string quoted(std::string_view text);

// The members of an object, each with its value as a JSON text, for those who choose by name what to read.
using Members = std::map<std::string, std::string, std::less<>>;
Result<Members> members(std::string_view text);

}  // namespace json

template <class T>
std::string toJson(const T& value) {
  return json::write(records::typeOf<T>, &value);
}

template <class T>
Result<T> fromJson(std::string_view text) {
  T value{};
  std::string reason = json::read(text, records::typeOf<T>, &value);
  if (!reason.empty()) return Failure{std::move(reason)};
  return value;
}
