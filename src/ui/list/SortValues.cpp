/*
 * Decides which things a list shows and how names are ordered. The filter part looks at the saved
 * switches, but counts only those whose row is offered at present. The name part turns each letter
 * into the heading it has in a dictionary and compares the headings first, then the names
 * themselves.
 */
#include "ui/list/SortValues.h"

#include <iconv.h>

#include "engine/base/Text.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Filter.h"
#include "ui/common/cmnUtilities.h"

namespace {

const Table::M_FilterRow* offered(std::uint16_t id) {
  const auto* row = gdTable::Instance()->Filter.Item(id);
  return row && cmnUtilities::IsHoldingPeriodDate(row->op_date, row->ed_date) ? row : nullptr;
}

// The Japanese standard has most kanji by their reading, Unicode by their shape.
char32_t byReading(char32_t kanji) {
  static const iconv_t toStandard = iconv_open("EUC-JP", "UTF-32LE");
  unsigned char place[3];
  char *from = reinterpret_cast<char*>(&kanji), *to = reinterpret_cast<char*>(place);
  std::size_t left = sizeof kanji, room = sizeof place;
  // One of three bytes left means that exactly two were written: 亜 gives B0 A1 and so 0xB0A1. Any
  // other kanji is put above 0xFFFF, behind all of these.
  const bool isKnown = iconv(toStandard, &from, &left, &to, &room) == 0 && room == 1;
  return isKnown ? place[0] << 8 | place[1] : kanji + 0x10000;
}

// The letter under which a dictionary has this one: small, voiced and angular kana are with the plain ones.
char32_t headingOf(char32_t letter) {
  constexpr std::u32string_view kana =
      U"ああいいううええおおかかききくくけけここささししすすせせそそたたちちつつつててととなにぬねの"
      U"はははひひひふふふへへへほほほまみむめもややゆゆよよらりるれろわわゐゑをんうかけ";
  // The order matters, as each step feeds the next: Ａ becomes A, then a; ガ becomes が, and the
  // table makes it か.
  if (U'！' <= letter && letter <= U'～') letter -= U'！' - U'!';
  if (U'A' <= letter && letter <= U'Z') letter += U'a' - U'A';
  if (U'ァ' <= letter && letter <= U'ヶ') letter -= U'ァ' - U'ぁ';
  if (U'一' <= letter && letter <= U'龥') return byReading(letter);
  return U'ぁ' <= letter && letter <= U'ゖ' ? kana[letter - U'ぁ'] : letter;
}

char32_t vowelOf(char32_t kana) {
  constexpr std::u32string_view rows =
      U"あいうえおかきくけこさしすせそたちつてとなにぬねのはひふへほまみむめもや　ゆ　よらりるれろわゐ　ゑを";
  // Each row has five places, with blanks for missing kana, so the remainder is the column: こ is
  // at 9, 9 % 5 = 4, which is お.
  return rows[rows.find(kana) % 5];
}

}  // namespace

std::vector<SortValues::Switch> SortValues::Switches(int type) const {
  std::vector<Switch> all;
  for (const auto& [id, isOn] : values)
    if (const auto* row = offered(id); row && row->type == type) all.push_back({row->filter, isOn});
  return all;
}

bool SortValues::CheckFilter(int type, std::uint32_t value) const {
  const auto all = Switches(type);
  const auto rejects = [&](const Switch& one) { return !one.isOn && one.filter == value; };
  // With 1 on and 2 off, a thing with 2 is rejected; one with 3, for which there is no switch,
  // still passes.
  return std::ranges::none_of(all, &Switch::isOn) || std::ranges::none_of(all, rejects);
}

bool SortValues::IsFiltered() const {
  return std::ranges::any_of(values, [](const auto& one) { return one.second && offered(one.first); });
}

bool SortValues::Before::operator()(const std::string& a, const std::string& b) const {
  const auto entry = [](const std::string& name) {
    std::u32string headings = charactersOf(name);
    // A long sound is its vowel: コーヒー stands where こおひい would.
    for (char32_t before = 0; char32_t& letter : headings)
      before = letter = letter == U'ー' ? vowelOf(before) : headingOf(letter);
    return std::pair(headings, std::string_view(name));
  };
  // Names with equal headings, such as はは and ハハ, are told apart by their bytes, so only identical
  // names count as equal.
  return entry(a) < entry(b);
}
