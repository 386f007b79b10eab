/*
 * Reads the text of one table into rows of cells and gives a row back as JSON. Lines are taken in
 * order: one whose first cell is the name of the key column sets the names for the rows below it,
 * until the next such line. Cells are filled from left to right, and a formula or a name in braces
 * can use only what is filled already. A cell's line is 0 until it is filled, and much of the code
 * goes by that. A Failure ends just its own line and is kept with the line's number.
 */
#include "tools/pack/tables/RowFile.h"

#include <limits>

#include "engine/base/DateTime.h"
#include "engine/base/Format.h"
#include "engine/base/Pattern.h"
#include "engine/base/Text.h"
#include "engine/data/Json.h"
#include "tables/LangText.h"
#include "tables/TableFile.h"
#include "tools/pack/tables/Columns.h"
#include "tools/pack/tables/Formula.h"

using records::Field;
using records::Kind;
using TableFile::isText;

namespace {

// The trimmed cells between the bars, with "\n", "\|" and "\\" as what they mean.
std::vector<std::string> cellsOf(std::string_view line) {
  // There is one cell from the start, so the callers can rely on cells[0]. The first pass only
  // splits and keeps a backslash together with the character after it; the second trims and then
  // resolves the escapes, so a "\n" at the edge of a cell survives the trimming. "a\|b | c" gives
  // "a|b" and "c".
  std::vector<std::string> cells(1);
  for (std::size_t i = 0; i < line.size(); ++i) {
    if (line[i] == '|')
      cells.emplace_back();
    else
      cells.back() += line[i];
    if (line[i] == '\\' && i + 1 < line.size()) cells.back() += line[++i];
  }
  for (std::string& cell : cells) {
    const std::string written = trim(cell);
    cell.clear();
    for (std::size_t i = 0; i < written.size(); ++i) {
      const bool escaped = written[i] == '\\' && i + 1 < written.size();
      if (escaped) ++i;
      cell += escaped && written[i] == 'n' ? '\n' : written[i];
    }
  }
  return cells;
}

// "1..99" and "cmd_c00100_0..cmd_c00900_0 step 100" are all from the first to the last.
std::vector<std::string> keysOf(const std::string& text) {
  const std::size_t dots = text.find(".."), step = text.find(" step ");
  if (dots == std::string::npos) return {text};
  // Without a step the length is far too large, and substr cuts it at the end of the text.
  const std::string first = text.substr(0, dots), last = text.substr(dots + 2, step - dots - 2);
  const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
  // The number in which they differ.
  auto [begin, lastBegin] = std::mismatch(first.begin(), first.end(), last.begin(), last.end());
  while (begin != first.begin() && isDigit(begin[-1])) --begin, --lastBegin;
  // For the range of cmd_c00100_0 to cmd_c00900_0 the first difference is 1 against 9. Going back
  // over the digits gives 00100 and 00900, and "_0" is the ending that both must share. With step
  // 100 that makes nine keys.
  const auto end = std::find_if_not(begin, first.end(), isDigit);
  const auto lastEnd = std::find_if_not(lastBegin, last.end(), isDigit);

  const auto from = parseNumber<int>(std::string(begin, end));
  const auto to = parseNumber<int>(std::string(lastBegin, lastEnd));
  const auto by = step == std::string::npos ? 1 : parseNumber<int>(text.substr(step + 6));
  if (!from || !to || !by || *by < 1 || *to < *from || *to - *from > 100'000 ||
      std::string(end, first.end()) != std::string(lastEnd, last.end()))
    throw Failure{text + " is no range"};
  std::vector<std::string> keys;
  // The counter has 64 bits so that adding a large step can't overflow.
  for (std::int64_t i = *from; i <= *to; i += *by) {
    std::string number = printNumber(i);
    const auto width = static_cast<std::size_t>(end - begin);
    // Zeros fill up to the width of the first number: "08..12" gives 08, 09, 10, 11 and 12, while
    // "1..99" gets none.
    number.insert(0, width - std::min(width, number.size()), '0');
    keys.push_back(std::string(first.begin(), begin) + number + std::string(end, first.end()));
  }
  return keys;
}

void checkText(const Field& column, const std::string& text) {
  const bool isAddress = text.find("://") != std::string::npos;
  // Addresses and LangText may hold commas, but even there none may stand inside braces.
  const bool takesCommas = isAddress || column.type == &records::typeOf<Table::LangText>;
  bool inPlaceholder = false;
  for (const char c : text) {
    if (c == '{' || c == '}') inPlaceholder = c == '{';
    if (c == ',' && (inPlaceholder || !takesCommas))
      throw Failure{std::string(column.name()) + ": no comma can stand here"};
  }
  // withColumns has already put in what it could, so a letter after the brace means that the
  // column is unknown or still empty.
  for (std::size_t at = text.find('{'); at != std::string::npos; at = text.find('{', at + 1))
    if (std::isalpha(static_cast<unsigned char>(text[at + 1])))  // the code's own have numbers
      throw Failure{std::string(column.name()) + ": nothing stands to the left for " +
                    text.substr(at, text.find('}', at) - at) + "}"};
  if (column.type->kind == Kind::Written && !DateTime::parse(text))
    throw Failure{std::string(column.name()) + ": " + text + " is no date"};
}

// The name sound_ac0010_acb stands for sound/ac0010.acb.
std::string asPath(std::string name) {
  // Only the first and the last underscore change: sound_bgm_ac01_acb becomes sound/bgm_ac01.acb.
  // With fewer than two the name stays as it is.
  if (std::ranges::count(name, '_') < 2) return name;
  name[name.rfind('_')] = '.';
  name[name.find('_')] = '/';
  return name;
}

void checkWidth(const Field& column, double value) {
  const Kind kind = column.type->kind;
  if (kind == Kind::Float || kind == Kind::Double) return;
  records::withNumber(kind, [&](auto zero) {
    using Limits = std::numeric_limits<decltype(zero)>;
    // Written as a negation so that NaN, for which every comparison is false, is refused too.
    if (!(value >= static_cast<double>(Limits::min()) && value <= static_cast<double>(Limits::max())))
      throw Failure{std::string(column.name()) + ": " + printNumber(value) + " is not from " +
                    printNumber(Limits::min()) + " to " + printNumber(Limits::max())};
  });
}

}  // namespace

RowFile::RowFile(std::string name, const records::Record& columnList, std::string_view text)
    : table(std::move(name)), columns(columnList) {
  if (text.starts_with("\uFEFF")) text.remove_prefix(3);  // with which some editors begin every file
  for (const std::string& line : split(text, "\n")) {
    ++line_;
    try {
      readLine(trim(line));
    } catch (const Failure& mistake) {
      mistakes_.push_back({line_, mistake.text});
    }
  }
}

void RowFile::readLine(std::string_view line) {
  if (line.empty() || line.front() == '#') return;
  if (charactersOf(line).find(U'\uFFFD') != std::u32string::npos) throw Failure{"this is not UTF-8"};
  std::vector<std::string> cells = cellsOf(line);
  // A "+" before a line of names means that the rows below add cells to rows that already exist.
  const bool more = cells[0].starts_with('+');
  if (more) cells[0] = trim(cells[0].substr(1));
  if (cells[0] != columns.begin()->name()) return readRows(cells);
  goesOn_ = more;
  readNames(cells);
}

void RowFile::readNames(const std::vector<std::string>& cells) {
  names_.clear();
  // While this is set, readRows skips its rows, so one wrong name is reported once and not again
  // for each row below.
  areNamesWrong_ = true;  // until all are read
  for (const std::string& cell : cells) {
    const std::size_t equals = cell.find('=');
    const std::string name = trim(cell.substr(0, equals));
    const auto* column =
        std::find_if(columns.begin(), columns.end(), [&](auto& c) { return c.name() == name; });
    if (column == columns.end()) throw Failure{"there is no column " + name};
    names_.push_back({static_cast<std::size_t>(column - columns.begin()),
                      equals == std::string::npos ? "" : trim(cell.substr(equals + 1))});
  }
  areNamesWrong_ = false;
}

void RowFile::readRows(const std::vector<std::string>& cells) {
  if (areNamesWrong_) return;
  if (names_.empty()) {
    areNamesWrong_ = true;
    throw Failure{"above it has to stand a line of names, which begins with " +
                  std::string(columns.begin()->name())};
  }
  // A name with "= text" gives all rows that text and takes no cell. Under "item_id | category =
  // Item | price" the row "7 | 100" has its two cells, and 100 goes to price. Missing cells at the
  // end count as empty.
  const auto written = std::count_if(names_.begin(), names_.end(), [](auto& n) { return n.common.empty(); });
  if (static_cast<std::ptrdiff_t>(cells.size()) > written)
    throw Failure{"there are " + printNumber(cells.size()) + " cells for " + printNumber(written) + " names"};

  // The row of the key before, within this line only. For the keys 1..3 the formula
  // "last.total_exp + 10" in total_exp gives 10, 20 and 30, as the first key has no last row and
  // reads 0. It is a copy, so it doesn't depend on where rows_ keeps its rows.
  std::optional<Row> last;
  for (const std::string& key : keysFor(cells[0])) {
    Row& row = rowFor(key);
    std::size_t next = 1;
    for (std::size_t i = 1; i < names_.size(); ++i) {
      const bool own = names_[i].common.empty();
      const std::string text = !own ? names_[i].common : next < cells.size() ? cells[next] : "";
      if (own) ++next;
      if (!text.empty()) fill(row, names_[i].column, text, last ? &*last : nullptr);
    }
    last = row;
  }
}

// A key with "*" stands for all names that fit and have no row yet.
std::vector<std::string> RowFile::keysFor(const std::string& text) const {
  // Rows of their own have to stand above a line with "*", which then leaves them out; below it
  // they would stand twice.
  if (text.find('*') == std::string::npos) return keysOf(text);
  std::vector<std::string> keys;
  for (const std::string& member : split(namesIn(table + '.' + std::string(columns.begin()->name())), ", ")) {
    const std::string name = member.substr(0, member.find(" = "));
    if (fits(name, text) && !places_.contains(evaluated({}, 0, name, nullptr))) keys.push_back(name);
  }
  if (keys.empty()) throw Failure{"no name fits " + text};
  return keys;
}

RowFile::Row& RowFile::rowFor(const std::string& key) {
  // Rows are found by number, so a name and its number are the same key.
  const double number = evaluated({}, 0, key, nullptr);
  const std::string name = std::string(columns.begin()->name()) + " " + key;
  const auto found = places_.find(number);
  if (goesOn_) {
    if (found == places_.end()) throw Failure{name + " doesn't stand above"};
    return rows_[found->second];
  }
  if (found != places_.end()) throw Failure{name + " stands twice"};
  places_[number] = rows_.size();
  rows_.emplace_back(columns.count);
  fill(rows_.back(), 0, key, nullptr);
  return rows_.back();
}

void RowFile::fill(Row& row, std::size_t column, const std::string& text, const Row* last) {
  const Field& field = columns.fields[column];
  Cell& cell = row[column];
  // This also catches a "+" row that would overwrite a cell filled earlier.
  if (cell.line != 0) throw Failure{std::string(field.name()) + " stands twice"};
  if (isText(field)) {
    cell.text = withColumns(row, text);
    checkText(field, cell.text);
  } else {
    cell.number = evaluated(row, column, text, last);
    // A formula is kept as its result, but a plain name stays as written, for messages and for
    // names in braces.
    const bool isFormula = text.find_first_of(" ()+-*/^") != std::string::npos;
    cell.text = isFormula ? printNumber(cell.number) : text;
    checkWidth(field, cell.number);
  }
  // Set last, so while its own formula is worked out the cell still counts as empty.
  cell.line = line_;
}

double RowFile::evaluated(const Row& row, std::size_t column, const std::string& text,
                          const Row* last) const {
  const Field& field = columns.fields[column];
  const auto valueOf = [&](std::string_view name) -> std::optional<double> {
    const bool ofLast = name.starts_with("last.");
    bool isEmpty = false;
    for (std::size_t i = 0; i < row.size(); ++i) {
      // A filled column of the row wins over a name from numberOf. An empty one is remembered and
      // reported only if numberOf doesn't know the name either.
      if (columns.fields[i].name() != name.substr(ofLast ? 5 : 0) || isText(columns.fields[i])) continue;
      if (ofLast) return last ? (*last)[i].number : 0;
      if (row[i].line != 0) return row[i].number;
      isEmpty = true;
    }
    if (const auto value = numberOf(table + '.' + std::string(field.name()), name)) return *value;
    if (isEmpty) throw Failure{std::string(name) + " is empty, or doesn't stand to the left"};
    return {};
  };
  const Result<double> value = evaluate(text, valueOf);
  if (!value) throw Failure{std::string(field.name()) + ": " + value.error()};
  // Halves are rounded away from zero: 2.5 becomes 3.
  return field.type->kind == Kind::Float ? *value : std::round(*value);
}

// A column's name in braces is what stands in it.
std::string RowFile::withColumns(const Row& row, std::string text) const {
  for (std::size_t i = 0; i < row.size(); ++i) {
    if (row[i].line == 0 || text.find('{') == text.npos) continue;
    const std::string name(columns.fields[i].name());
    text =
        replace(replace(text, "{" + name + "}", row[i].text), "{" + name + " as path}", asPath(row[i].text));
  }
  return text;
}

double RowFile::number(const Row& row, std::string_view column) const {
  for (std::size_t i = 0; i < row.size(); ++i)
    if (columns.fields[i].name() == column) return row[i].number;
  // A column that the table lacks gives 0 as well, which matters for conditions such as that of
  // "*.value".
  return 0;
}

std::string RowFile::json(const Row& row) const {
  std::string text;
  for (std::size_t i = 0; i < row.size(); ++i) {
    const Field& field = columns.fields[i];
    const Cell& cell = row[i];
    // Empty cells are left out, not written as 0.
    if (cell.line == 0) continue;
    text += (text.empty() ? "{" : ",") + json::quoted(field.name()) + ":";
    if (isText(field))
      text += json::quoted(cell.text);
    else if (field.type->kind == Kind::Float)
      text += printNumber(static_cast<float>(cell.number));
    else
      text += printNumber(static_cast<std::int64_t>(cell.number));
  }
  return text + "}";
}
