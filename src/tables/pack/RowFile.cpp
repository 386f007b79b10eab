/*
 * Reads the text of one table into rows of cells and writes a row out as a JSON object. A line of
 * names chooses the columns, and the lines below it give keys and values; formulas and
 * placeholders can use cells of the row that are already filled. names_ and goesOn_ carry over
 * from line to line, so the order of lines matters. A failure ends only its own line and is kept
 * with that line's number.
 */
#include "tables/pack/RowFile.h"

#include <limits>

#include "engine/base/DateTime.h"
#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/data/Json.h"
#include "tables/LangText.h"
#include "tables/pack/Columns.h"
#include "tables/pack/Formula.h"

using records::Field;
using records::Kind;

namespace {

bool isText(const Field& column) {
  return column.type->kind == Kind::Text || column.type->kind == Kind::Written;
}

// The trimmed cells between the bars, with "\n", "\|" and "\\" as what they mean.
std::vector<std::string> cellsOf(std::string_view line) {
  // Splits first and resolves escapes later. Here a backslash is kept together with the character
  // after it, so "a \| b | c" becomes the cells "a \| b" and "c".
  std::vector<std::string> cells(1);
  for (std::size_t i = 0; i < line.size(); ++i) {
    if (line[i] == '|')
      cells.emplace_back();
    else
      cells.back() += line[i];
    if (line[i] == '\\' && i + 1 < line.size()) cells.back() += line[++i];
  }
  for (std::string& cell : cells) {
    // Trimming comes before "\n" turns into a line break, so a break written at the end of a cell
    // survives.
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

// "icon_i00001..icon_i00031" and "1..99" are all from the first to the last.
std::vector<std::string> keysOf(const std::string& text) {
  // For "icon_i00001..icon_i00031" the name is "icon_i", the numbers run from 1 to 31 and the
  // width is 5, taken from the first end. Longer numbers are not cut: "8..11" gives 8, 9, 10, 11,
  // and "08..11" gives 08, 09, 10, 11.
  const std::vector<std::string> ends = split(text, "..");
  if (ends.size() != 2) return {text};
  const auto digits = [](const std::string& end) { return end.find_last_not_of("0123456789") + 1; };
  const std::string name = ends[0].substr(0, digits(ends[0]));
  const auto first = parseNumber<int>(ends[0].substr(name.size()));
  const auto last = parseNumber<int>(ends[1].substr(digits(ends[1])));
  if (!first || !last || *last < *first || *last - *first > 100'000 || !ends[1].starts_with(name))
    throw Failure{text + " is no range"};
  std::vector<std::string> keys;
  for (int i = *first; i <= *last; ++i) {
    const std::string number = printNumber(i);
    const std::size_t width = ends[0].size() - name.size();
    keys.push_back(name + std::string(width - std::min(width, number.size()), '0') + number);
  }
  return keys;
}

void checkText(const Field& column, const std::string& text) {
  const bool forPlayers = column.type == &records::typeOf<Table::LangText>;
  bool inPlaceholder = false;
  for (const char c : text) {
    if (c == '{' || c == '}') inPlaceholder = c == '{';
    // Texts of type LangText may hold commas outside braces, other texts nowhere; a text with
    // "://" is exempt.
    if (c == ',' && (inPlaceholder || !forPlayers) && text.find("://") == std::string::npos)
      throw Failure{std::string(column.name()) + ": no comma can stand here"};
  }
  if (column.type->kind == Kind::Written && !DateTime::parse(text))
    throw Failure{std::string(column.name()) + ": " + text + " is no date"};
}

void checkWidth(const Field& column, double value) {
  const Kind kind = column.type->kind;
  if (kind == Kind::Float || kind == Kind::Double) return;
  records::withNumber(kind, [&](auto zero) {
    using Limits = std::numeric_limits<decltype(zero)>;
    // Written as a negated test so that NaN, which fails both comparisons, is refused too. For an
    // 8-bit signed column 127 passes and 128 fails.
    if (!(value >= static_cast<double>(Limits::min()) && value <= static_cast<double>(Limits::max())))
      throw Failure{std::string(column.name()) + ": " + printNumber(value) + " is not from " +
                    printNumber(Limits::min()) + " to " + printNumber(Limits::max())};
  });
}

}  // namespace

RowFile::RowFile(std::string name, const records::Record& columnList, std::string_view text)
    : table(std::move(name)), columns(columnList) {
  for (const std::string& line : split(text, "\n")) {
    // Counts empty lines and remarks too, so the number fits the file.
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
  std::vector<std::string> cells = cellsOf(line);
  const bool more = cells[0].starts_with("+ ");
  if (more) cells[0] = trim(cells[0].substr(2));
  if (cells[0] != columns.begin()->name()) return readRows(cells);
  // "+" before a line of names makes the rows below it add columns to rows that already exist,
  // instead of starting new ones.
  goesOn_ = more;
  readNames(cells);
}

void RowFile::readNames(const std::vector<std::string>& cells) {
  names_.clear();
  for (const std::string& cell : cells) {
    const std::size_t equals = cell.find('=');
    const std::string name = trim(cell.substr(0, equals));
    const auto* column =
        std::find_if(columns.begin(), columns.end(), [&](auto& c) { return c.name() == name; });
    if (column == columns.end()) {
      // Without this, the rows below would be read against half a list; now each of them fails for
      // want of names.
      names_.clear();
      throw Failure{"there is no column " + name};
    }
    names_.push_back({static_cast<std::size_t>(column - columns.begin()),
                      equals == std::string::npos ? "" : trim(cell.substr(equals + 1))});
  }
}

void RowFile::readRows(const std::vector<std::string>& cells) {
  if (names_.empty()) throw Failure{"the line of names is missing"};
  // A name with a common value, as in "id | a = 5 | b", takes no cell of its own. Two names are
  // left here, so the row "1 | 7" sets a to 5 and b to 7. Missing cells at the end count as empty
  // and are not filled.
  const auto written = std::count_if(names_.begin(), names_.end(), [](auto& n) { return n.common.empty(); });
  if (static_cast<std::ptrdiff_t>(cells.size()) > written)
    throw Failure{"there are " + printNumber(cells.size()) + " cells for " + printNumber(written) + " names"};

  std::optional<Row> last;
  for (const std::string& key : keysOf(cells[0])) {
    Row& row = rowFor(key);
    std::size_t next = 1;
    for (std::size_t i = 1; i < names_.size(); ++i) {
      const bool own = names_[i].common.empty();
      const std::string text = !own ? names_[i].common : next < cells.size() ? cells[next] : "";
      if (own) ++next;
      if (!text.empty()) fill(row, names_[i].column, text, last ? &*last : nullptr);
    }
    // A copy, because adding the next row may move the ones already stored.
    last = row;
  }
}

RowFile::Row& RowFile::rowFor(const std::string& key) {
  const double number = evaluated({}, 0, key, nullptr);
  const std::string name = std::string(columns.begin()->name()) + " " + key;
  const auto found = places_.find(number);
  if (goesOn_) {
    if (found == places_.end()) throw Failure{name + " doesn't stand above"};
    return rows_[found->second];
  }
  if (found != places_.end()) throw Failure{name + " stands twice"};
  // The index of the row that is pushed next, so this has to come before push_back.
  places_[number] = rows_.size();
  rows_.push_back({line_, std::vector<Cell>(columns.count)});
  fill(rows_.back(), 0, key, nullptr);
  return rows_.back();
}

void RowFile::fill(Row& row, std::size_t column, const std::string& text, const Row* last) {
  const Field& field = columns.fields[column];
  Cell& cell = row.cells[column];
  if (cell.given) throw Failure{std::string(field.name()) + " stands twice"};
  if (isText(field)) {
    // Only columns filled before this one can be put in, so the order of names counts.
    cell.text = withColumns(row, text);
    checkText(field, cell.text);
  } else {
    // The written text is kept beside the number, for messages and for placeholders.
    cell.text = text;
    cell.number = evaluated(row, column, text, last);
    checkWidth(field, cell.number);
  }
  cell.given = true;
}

double RowFile::evaluated(const Row& row, std::size_t column, const std::string& text,
                          const Row* last) const {
  const Field& field = columns.fields[column];
  const auto valueOf = [&](std::string_view name) -> std::optional<double> {
    // "last." reads the row before in the same range of keys and is 0 in its first row. After that
    // the column's own names win over the row's other columns, and a name found nowhere makes the
    // formula fail.
    if (name.starts_with("last.")) return last ? number(*last, name.substr(5)) : 0;
    if (const auto value = numberOf(table + '.' + std::string(field.name()), name))
      return static_cast<double>(*value);
    for (std::size_t i = 0; i < row.cells.size(); ++i)
      if (row.cells[i].given && columns.fields[i].name() == name) return row.cells[i].number;
    return {};
  };
  const Result<double> value = evaluate(text, valueOf);
  if (!value) throw Failure{std::string(field.name()) + ": " + value.error()};
  // Halves round away from zero: 2.5 becomes 3 and -2.5 becomes -3.
  return field.type->kind == Kind::Float ? *value : std::round(*value);
}

// A column's name in braces is what stands in it.
std::string RowFile::withColumns(const Row& row, std::string text) const {
  // Braces around anything but a filled column stay as they are. A number goes in as it was
  // written, so the key "007" keeps its zeros.
  for (std::size_t i = 0; i < row.cells.size(); ++i)
    if (row.cells[i].given)
      text = replace(text, "{" + std::string(columns.fields[i].name()) + "}", row.cells[i].text);
  return text;
}

double RowFile::number(const Row& row, std::string_view column) const {
  for (std::size_t i = 0; i < row.cells.size(); ++i)
    if (columns.fields[i].name() == column) return row.cells[i].number;
  return 0;
}

std::string RowFile::json(const Row& row) const {
  std::string text;
  for (std::size_t i = 0; i < row.cells.size(); ++i) {
    const Field& field = columns.fields[i];
    const Cell& cell = row.cells[i];
    if (!cell.given) continue;
    // The brace opens with the first given cell; columns that were not given are left out.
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
