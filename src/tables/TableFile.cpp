/*
 * Reads and writes the files of all tables by the description of their columns, so no table needs
 * code of its own. read() checks the size, the hash and then, in partsOf(), whether the parts fit
 * together; only after that are rows made, which readRow() fills one after the other. Numbers,
 * texts for players and other texts lie in separate parts, and each is read from front to back.
 * write() splits the columns in the same way and order, so a change to one side needs the same
 * change to the other.
 */
#include "tables/TableFile.h"

#include <bit>
#include <cstring>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "tables/LangText.h"

using records::Field;
using records::Kind;
using TableFile::isText;

namespace {

static_assert(std::endian::native == std::endian::little, "numbers are copied as they are");

// Copied to and from the file as it is, so the order and the types of the members are the format.
struct Header {
  // Fills all 32 bytes, with no null at the end.
  char hash[32];
  std::int32_t count;
  // Written as zeros and not looked at when reading.
  std::uint8_t version[4];
  std::int32_t texts, langTexts;  // where they begin; 0 or less when there are none
};
static_assert(sizeof(Header) == 48);

// Compares the descriptions by address, because the kind alone doesn't tell these texts from other
// strings.
bool isLangText(const Field& column) { return column.type == &records::typeOf<Table::LangText>; }
bool isOtherText(const Field& column) { return isText(column) && !isLangText(column); }

// Texts joined by commas, taken off one by one.
struct Texts {
  std::string_view rest;

  // Texts have one comma less than their number: two rows with three such columns need six texts,
  // hence at least five commas. More are accepted.
  bool enough(std::size_t rows, const records::Record& columns, bool (*among)(const Field&)) const {
    const auto each = std::count_if(columns.begin(), columns.end(), among);
    return static_cast<std::size_t>(std::count(rest.begin(), rest.end(), ',')) + 1 >=
           rows * static_cast<std::size_t>(each);
  }
  std::string_view next() {
    const std::string_view text = rest.substr(0, rest.find(','));
    // Takes the comma along, which the last text doesn't have. After that the rest is empty, and
    // so is every further text.
    rest.remove_prefix(std::min(text.size() + 1, rest.size()));
    return text;
  }
};

// One comma more would shift all later texts, so something else takes its place: in addresses and paths,
// which are all that players don't read, what means the same there.
std::string withoutComma(std::string text, bool isRead) {
  if (text.find(',') == std::string::npos) return text;
  // Reading doesn't turn this back. A text for players gets the wide comma unless it starts with
  // "http"; any other text gets "%2C".
  return replace(text, ",", isRead && !text.starts_with("http") ? "，" : "%2C");
}

struct Parts {
  std::size_t count;
  const std::uint8_t* numbers;
  Texts texts, langTexts;
};

// Nothing when the file can't hold what its header promises.
std::optional<Parts> partsOf(ByteView file, const Header& header, const records::Record& columns) {
  // A negative count is taken as no rows.
  const std::size_t count = header.count > 0 ? static_cast<std::size_t>(header.count) : 0;
  const std::size_t rowsEnd = sizeof header + count * static_cast<std::size_t>(TableFile::width(columns));
  // A part without a place begins where the next one does, or at the end of the file, and so is
  // empty. Two rows of 12 bytes without texts make 48 + 24 = 72 bytes, and both places become 72.
  const std::size_t langTexts =
      header.langTexts > 0 ? static_cast<std::size_t>(header.langTexts) : file.size();
  const std::size_t texts = header.texts > 0 ? static_cast<std::size_t>(header.texts) : langTexts;
  // The numbers must end exactly where the texts begin, so a wrong count or width is noticed here.
  // The other two comparisons keep the parts below within the file.
  if (texts != rowsEnd || langTexts < texts || file.size() < langTexts) return {};

  const Parts parts{count,
                    file.data() + sizeof header,
                    {textOf(file.subspan(texts, langTexts - texts))},
                    {textOf(file.subspan(langTexts))}};
  if (!parts.texts.enough(count, columns, isOtherText)) return {};
  if (!parts.langTexts.enough(count, columns, isLangText)) return {};
  return parts;
}

// Moves the places in the parts on, so rows have to be read in the order of the file, each column
// once.
void readRow(Parts& from, const records::Record& columns, void* row) {
  for (const Field& column : columns) {
    const records::Type& type = *column.type;
    void* value = column.of(row);
    switch (type.kind) {
      case Kind::Text:
        *static_cast<std::string*>(value) = isLangText(column) ? from.langTexts.next() : from.texts.next();
        continue;
      case Kind::Written:
        // Held in memory as a type of its own but stored as text, always among the texts that
        // players don't read.
        type.parse(value, from.texts.next());
        continue;
      default:
        break;
    }
    switch (type.size) {  // a copy whose size the compiler knows takes no time
      case 1:
        std::memcpy(value, from.numbers, 1);
        break;
      case 2:
        std::memcpy(value, from.numbers, 2);
        break;
      case 4:
        std::memcpy(value, from.numbers, 4);
        break;
      // Whatever is left is taken to have 8 bytes; a number of another size would need a case of
      // its own.
      default:
        std::memcpy(value, from.numbers, 8);
    }
    from.numbers += type.size;
  }
}

}  // namespace

namespace TableFile {

// Has to add up the same sizes that readRow() steps over and write() appends, since partsOf()
// finds the end of the rows with it.
int width(const records::Record& columns) {
  int sum = 0;
  for (const Field& column : columns)
    if (!isText(column)) sum += static_cast<int>(column.type->size);
  return sum;
}

Reading read(ByteView file, std::string_view hash, const records::Type& vector, void* rows) {
  Header header;
  if (file.size() < sizeof header) return Reading::Broken;
  std::memcpy(&header, file.data(), sizeof header);
  // The length is given because the hash in the file has no null at its end.
  if (const std::string found(header.hash, sizeof header.hash); found != hash) {
    Log::error("ハッシュ値が違います " + std::string(hash) + " != " + found);
    return Reading::OtherColumns;
  }
  const records::Record& columns = vector.element->record();
  std::optional<Parts> parts = partsOf(file, header, columns);
  if (!parts) return Reading::Broken;
  // Nothing has touched the rows until here, so a file that is turned down leaves them as they
  // were.
  auto* row = static_cast<char*>(vector.renew(rows, parts->count));
  // The type of the rows isn't known here, so the next one is found by its size in bytes.
  for (std::size_t i = 0; i < parts->count; ++i) readRow(*parts, columns, row + i * vector.element->size);
  return Reading::Done;
}

Bytes write(std::string_view hash, const records::Record& columns, const std::vector<const void*>& rows) {
  Header header{};
  std::string numbers, texts, langTexts;
  for (const void* row : rows) {
    // Not counted either, so the header tells how many rows the file really holds.
    if (!row) continue;
    ++header.count;
    for (const Field& column : columns) {
      const records::Type& type = *column.type;
      const void* value = column.of(row);
      if (!isText(column)) {
        numbers.append(static_cast<const char*>(value), type.size);
      } else {
        std::string text =
            type.kind == Kind::Written ? type.text(value) : *static_cast<const std::string*>(value);
        const bool isRead = isLangText(column);
        (isRead ? langTexts : texts) += withoutComma(std::move(text), isRead) + ',';
      }
    }
  }
  // Every text got a comma behind it; without the last one, the commas only separate. A table
  // without such columns has nothing to take away.
  for (std::string* joined : {&texts, &langTexts})
    if (!joined->empty()) joined->pop_back();

  hash.copy(header.hash, sizeof header.hash);
  // Both places count from the start of the file and are set even when there are no texts. With 24
  // bytes of numbers and the texts "a,b" they are 72 and 75.
  header.texts = static_cast<std::int32_t>(sizeof header + numbers.size());
  header.langTexts = header.texts + static_cast<std::int32_t>(texts.size());
  std::string file(reinterpret_cast<const char*>(&header), sizeof header);
  file += numbers + texts + langTexts;
  return {file.begin(), file.end()};
}

}  // namespace TableFile
