/*
 * Reads and writes JSON along descriptions of types, which tell where a value's fields lie in
 * memory, so no structure needs code of its own. For reading, simdjson first parses the whole
 * text, then Reader walks its tree and the description side by side and stores through untyped
 * pointers. Writing follows the description alone and appends to one string. Errors travel up as
 * false, and the path to the faulty value is put together on the way. members() does without a
 * description and splits an object into texts.
 */
#include "engine/data/Json.h"

#include <simdjson.h>
#include <charconv>
#include <cmath>
#include <limits>
#include <utility>

#include "engine/base/Format.h"
#include "engine/base/Text.h"

using simdjson::dom::element;
using namespace records;

namespace {

// Deeper nesting is refused by the parser, which also bounds how deep Reader calls itself.
constexpr std::size_t deepest = 100;

class Reader {
 public:
  bool read(element json, const Type& type, void* out) {
    // A null leaves the target as it was, so defaults set beforehand survive and an optional isn't
    // given a value.
    if (json.is_null()) return true;
    switch (type.kind) {
      case Kind::Bool:
        return readBool(json, *static_cast<bool*>(out));
      case Kind::Float:
        return readReal(json, *static_cast<float*>(out));
      case Kind::Double:
        return readReal(json, *static_cast<double*>(out));
      case Kind::Text:
      case Kind::Written:
        return readText(json, type, out);
      case Kind::Record:
        return readRecord(json, type.record(), out);
      case Kind::List:
        return readList(json, type, out);
      case Kind::Optional:
        return read(json, *type.element, type.renew(out, 1));
      default:
        // What remains are the whole numbers; `zero` serves only to carry the type that belongs to
        // the kind.
        return withNumber(type.kind,
                          [&](auto zero) { return readWhole(json, *static_cast<decltype(zero)*>(out)); });
    }
  }

  std::string reason() const { return place_.empty() ? reason_ : place_ + ": " + reason_; }

 private:
  bool fail(std::string reason) {
    reason_ = std::move(reason);
    return false;
  }
  // Called from the inside out, each level putting its own part in front. "name", then "[2]", then
  // "items" gives "items[2].name"; no dot goes before a bracket.
  bool failIn(std::string_view outer) {
    place_ = std::string(outer) + (place_.empty() || place_[0] == '[' ? "" : ".") + place_;
    return false;
  }

  // Nearly all members of a reply are whole numbers that fit their field with or without a sign. This takes
  // them without a call, and leaves all else to read().
  static bool takeSmall(element json, const Type& type, void* out) {
    // Relies on the whole-number kinds standing together in the enumeration, from Int8 to UInt64.
    if (type.kind < Kind::Int8 || type.kind > Kind::UInt64 || !json.is_int64()) return false;
    const auto number = static_cast<std::uint64_t>(json.get_int64().value_unsafe());
    // Any bit from the sign bit upwards sends the number to read(). For one byte 127 >> 7 is 0 and
    // passes, 128 doesn't, and a negative number has its top bits set. An unsigned 200 takes the
    // slower way too.
    if (number >> (8 * type.size - 1)) return false;
    withNumber(type.kind, [=]<class T>(T) { *static_cast<T*>(out) = static_cast<T>(number); });
    return true;
  }

  template <class T>
  bool readWhole(element json, T& out) {
    // in_range compares by value, so -1 doesn't turn into a large unsigned number. A number with a
    // fraction or exponent is neither case and fails, even 3.0.
    if (json.is_int64() && std::in_range<T>(json.get_int64().value_unsafe())) {
      out = static_cast<T>(json.get_int64().value_unsafe());
    } else if (json.is_uint64() && std::in_range<T>(json.get_uint64().value_unsafe())) {
      out = static_cast<T>(json.get_uint64().value_unsafe());
    } else {
      using Limits = std::numeric_limits<T>;
      return fail("expected a whole number from " + std::to_string(Limits::min()) + " to " +
                  std::to_string(Limits::max()));
    }
    return true;
  }

  template <class T>
  bool readReal(element json, T& out) {
    double number;
    // Whole numbers are accepted as well. The range is checked first because converting a double
    // that doesn't fit a float is undefined: 1e39 is refused for a float.
    if (json.get_double().get(number) || std::abs(number) > std::numeric_limits<T>::max())
      return fail("expected a number");
    out = static_cast<T>(number);
    return true;
  }

  bool readBool(element json, bool& out) {
    double number;
    // get() returns an error code, so "not" means success. Numbers are taken too, anything but 0
    // being true.
    if (!json.get_bool().get(out)) return true;
    if (json.get_double().get(number)) return fail("expected true, false or a number");
    out = number != 0;
    return true;
  }

  bool readText(element json, const Type& type, void* out) {
    std::string_view text;
    if (json.get_string().get(text)) return fail("expected a text");
    if (type.kind == Kind::Text)
      *static_cast<std::string*>(out) = text;
    else if (!type.parse(out, text))
      return fail("can't read \"" + std::string(text.substr(0, 40)) + "\"");
    return true;
  }

  bool readList(element json, const Type& type, void* out) {
    simdjson::dom::array array;
    if (json.get_array().get(array)) return fail("expected an array");
    // Nulls among records are left out, so two records around a null make a list of two. In other
    // lists a null keeps its place: [1, null, 3] gives three elements, the middle one as renew()
    // made it.
    const auto isAbsent = [&](element each) { return type.element->kind == Kind::Record && each.is_null(); };
    std::size_t count = 0;
    for (element each : array) count += !isAbsent(each);
    // The list gets its final size before anything is read into it, hence the counting above. No
    // pointer for a count above 0 means that so many don't fit.
    auto* item = static_cast<char*>(type.renew(out, count));
    if (!item && count > 0) return fail("too many elements");
    std::size_t index = 0;
    for (element each : array) {
      if (isAbsent(each)) continue;
      if (!read(each, *type.element, item)) return failIn("[" + std::to_string(index) + "]");
      item += type.element->size;
      ++index;
    }
    return true;
  }

  bool readRecord(element json, const Record& record, void* out) {
    simdjson::dom::object object;
    if (json.get_object().get(object)) return fail("expected an object");
    const Field* next = record.begin();
    // Members without a field are skipped, and fields without a member keep their value. If a name
    // comes twice, the later one is read over the earlier.
    for (auto [name, value] : object) {
      const Field* field = find(record, name, next);
      if (!field) continue;
      void* const to = field->of(out);
      if (!takeSmall(value, *field->type, to) && !read(value, *field->type, to)) return failIn(name);
      // This may be the end of the record, which find() still looks at. So the fields must be
      // followed by an entry without text.
      next = field + 1;
    }
    return true;
  }

  // Members mostly come in the order of the fields, so the likely one is tried first.
  static const Field* find(const Record& record, std::string_view name, const Field* likely) {
    if (likely->text && likely->name() == name) return likely;
    // The record's own fields go first and then those of its bases, so a field hides one of the
    // same name further down.
    for (const Record* part = &record; part; part = part->base ? &part->base() : nullptr)
      for (const Field& field : *part)
        if (field.name() == name) return &field;
    return nullptr;
  }

  std::string place_, reason_;
};

void escape(std::string& out, unsigned unit) {
  constexpr char digits[] = "0123456789ABCDEF";
  out += "\\u";
  for (int shift = 12; shift >= 0; shift -= 4) out += digits[unit >> shift & 15];
}

void writeText(std::string& out, std::string_view text, bool ascii) {
  // The two strings belong together by position: a line break is third in one, its letter n third
  // in the other.
  constexpr std::string_view plain = "\"\\\n\r\t\f\b", letters = "\"\\nrtfb";
  // Bytes of characters beyond ASCII are caught whether char is signed, where they are below ' ',
  // or unsigned, where they are above '~'.
  const auto needsCare = [](char c) { return c < ' ' || c > '~' || c == '"' || c == '\\'; };
  out += '"';
  for (;;) {
    const auto easy = static_cast<std::size_t>(std::ranges::find_if(text, needsCare) - text.begin());
    out += text.substr(0, easy);
    text.remove_prefix(easy);
    if (text.empty()) break;
    const char32_t c = takeCharacter(text);
    // Without the check the cast would cut off high bits, and U+0122 would pass for a quotation
    // mark.
    const auto special = c < 0x80 ? plain.find(static_cast<char>(c)) : std::string_view::npos;
    if (special != std::string_view::npos) {
      (out += '\\') += letters[special];
    } else if (c >= 0x20 && (c < 0x7F || !ascii)) {
      addCharacter(out, c);
    } else if (c <= 0xFFFF) {
      escape(out, c);
    } else {
      // Characters beyond 16 bits need two units: 0x1F600 gives 0xD800 + 0x3D = D83D and 0xDC00 +
      // 0x200 = DE00.
      escape(out, 0xD800 + ((c - 0x10000) >> 10));
      escape(out, 0xDC00 + (c & 0x3FF));
    }
  }
  out += '"';
}

// With a point or an exponent, so that nobody takes it for a whole number.
void writeReal(std::string& out, double value, bool single) {
  // JSON has no infinity or NaN. The null is skipped when read back, so the field keeps its
  // default.
  if (!std::isfinite(value)) {
    out += "null";
    return;
  }
  // 15 digits keep 0.1 short and are enough for any float. A double that doesn't come back the
  // same gets 17, which always identify it.
  std::string text = printNumber(value, 15);
  if (!single && parseNumber<double>(text) != value) text = printNumber(value, 17);
  if (text.find_first_of(".E") == std::string::npos) text += ".0";
  out += text;
}

void writeValue(std::string& out, const Type& type, const void* value);

void writeFields(std::string& out, const Record& record, const void* value) {
  if (record.base) writeFields(out, record.base(), value);
  for (const Field& field : record) {
    // Only right after the opening does the text end in a brace like this, so the comma is also
    // right between the fields of a base and those that follow, and when a base has none.
    if (out.back() != '{') out += ',';
    ((out += '"') += field.name()) += "\":";
    writeValue(out, *field.type, field.of(value));
  }
}

void writeList(std::string& out, const Type& type, const void* value) {
  const Elements elements = type.elements(value);
  out += '[';
  for (std::size_t i = 0; i < elements.count; ++i) {
    if (i > 0) out += ',';
    writeValue(out, *type.element, static_cast<const char*>(elements.first) + i * type.element->size);
  }
  out += ']';
}

void writeValue(std::string& out, const Type& type, const void* value) {
  switch (type.kind) {
    case Kind::Bool:
      out += *static_cast<const bool*>(value) ? "true" : "false";
      break;
    case Kind::Float:
      writeReal(out, *static_cast<const float*>(value), true);
      break;
    case Kind::Double:
      writeReal(out, *static_cast<const double*>(value), false);
      break;
    case Kind::Text:
      writeText(out, *static_cast<const std::string*>(value), true);
      break;
    case Kind::Written:
      writeText(out, type.text(value), true);
      break;
    case Kind::List:
      writeList(out, type, value);
      break;
    case Kind::Optional:
      if (const void* held = type.elements(value).first)
        writeValue(out, *type.element, held);
      else
        out += "null";
      break;
    case Kind::Record:
      out += '{';
      writeFields(out, type.record(), value);
      out += '}';
      break;
    default:
      withNumber(type.kind, [&]<class T>(T) {
        // The longest 64-bit numbers take 20 characters, and to_chars adds no zero at the end.
        char room[24];
        out.append(room, std::to_chars(room, std::end(room), *static_cast<const T*>(value)).ptr);
      });
  }
}

// Calls the function with the text's outermost value.
std::string parse(std::string_view text, auto function) {
  // The tree lives in the parser and ends with this call, so the function must copy whatever it
  // keeps.
  simdjson::dom::parser parser;
  element root;
  auto error = parser.allocate(text.size(), deepest);
  if (!error) error = parser.parse(text.data(), text.size()).get(root);
  // The result is a reason for failing; empty text means success.
  return error ? simdjson::error_message(error) : function(root);
}

}  // namespace

namespace json {

std::string write(const Type& type, const void* value) {
  std::string out;
  writeValue(out, type, value);
  return out;
}

// On failure the value keeps what was read up to that point, so use it only if the result is
// empty.
std::string read(std::string_view text, const Type& type, void* value) {
  return parse(text, [&](element root) {
    Reader reader;
    return reader.read(root, type, value) ? std::string() : reader.reason();
  });
}

std::string quoted(std::string_view text) {
  std::string out;
  // Characters beyond ASCII stay as they are here, whereas write() escapes them.
  writeText(out, text, false);
  return out;
}

Result<Members> members(std::string_view text) {
  Members all;
  std::string reason = parse(text, [&](element root) -> std::string {
    simdjson::dom::object object;
    if (root.get_object().get(object)) return "expected an object";
    // Each value stays JSON without needless white space, so a text keeps its quotation marks and
    // can be parsed again on its own.
    for (auto [name, value] : object) all[std::string(name)] = simdjson::minify(value);
    return {};
  });
  if (!reason.empty()) return Failure{std::move(reason)};
  return all;
}

}  // namespace json
