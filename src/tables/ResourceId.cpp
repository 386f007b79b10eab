/*
 * Finds ids in two ways. A name in eM_Resource has a number of its own, which is looked up first;
 * other names are compared with the patterns of a list, and the id is calculated from the digits
 * in them. The lookup by name only takes the digits out and leaves the calculation to the lookup
 * by pattern, so the formula and the ranges are applied in one place. Both give 0 when nothing
 * fits.
 */
#include "tables/ResourceId.h"

#include "tables/Ids.h"
#include "tables/ids/eM_Resource.h"

namespace Table {

namespace {

// The numbers of a pattern from the first to the last, with the id that 0 would have and the step to the
// next.
struct Family {
  // Each # stands for exactly one digit, so leading zeros are part of the name.
  std::string_view pattern;
  // Both ends belong to the range. A pattern may stand in several lines with different ranges.
  std::uint32_t first, last;
  // Needn't be an id in use: where the numbers start at 19 and the first id is 70416, this is
  // 70416 - 19.
  std::uint32_t zero;
  std::uint32_t step;
};
// The first line that fits wins, so a narrow range must stand above a wider one with the same
// pattern. Number 10063 of "icon_e#####" is 142000 + 2 * 10063 = 162126, while 10064 falls through
// to the wide range and is 2000000 + 10 * 10064 = 2100640. Steps of 10 leave room for related
// resources and for parts: "model_c00100_2" is 1000004 + 10 * 100 + 2 = 1001006.
constexpr Family families[] = {
    // Characters.
    {"icon_c#####", 0, 99999, 1000000, 10},
    {"illust_c#####", 0, 99999, 1000001, 10},
    {"cmd_c#####_#", 0, 99999, 1000002, 10},
    {"model_c#####_#", 0, 99999, 1000004, 10},
    {"adv_stand_####", 0, 9999, 8100000, 1},
    {"bare_##_s#", 0, 99, 150000, 100},
    {"bare_##_l#", 0, 99, 150010, 100},
    // Equipment: the first series is packed more closely.
    {"icon_e#####", 10000, 10063, 142000, 2},
    {"icon_e#####", 30000, 30002, 107000, 2},
    {"icon_e#####", 40000, 40048, 2400000, 1},
    {"icon_e#####", 0, 29999, 2000000, 10},
    {"parts_#####", 10000, 10063, 142001, 2},
    {"parts_#####", 30000, 30002, 107001, 2},
    {"parts_#####", 80000, 80063, 100000, 1},
    {"parts_#####", 0, 29999, 2000001, 10},
    // Items and cards.
    {"icon_i#####", 0, 999, 140000, 1},
    {"icon_i#####", 10000, 10999, 131000, 1},
    {"icon_i#####", 20000, 20999, 122000, 1},
    {"icon_i#####", 30000, 30999, 113000, 1},
    {"icon_i#####", 40000, 40999, 104000, 1},
    {"icon_s####", 0, 9999, 5110000, 1},
    {"card_s####", 0, 9999, 5120000, 1},
    // Small pictures.
    {"icon_b##", 0, 99, 100000, 1},
    {"icon_p###", 0, 999, 101000, 1},
    {"icon_t##", 0, 99, 110000, 1},
    {"icon_w##", 0, 49, 115000, 1},
    {"icon_k##", 0, 99, 115050, 1},
    {"icon_r##", 0, 99, 130000, 1},
    {"stamp_##", 0, 99, 135000, 1},
    // Places and banners.
    {"bg_map_###", 0, 999, 190000, 1},
    {"single_result_bg###", 0, 999, 41000, 1},
    {"reqbg_###", 0, 999, 42000, 1},
    {"adv_bg_###", 0, 999, 8110000, 1},
    {"banner_####", 0, 99, 50002, 1},
    {"zinda_banner_####", 0, 99, 54000, 1},
    {"tutorial_dialog_###", 0, 999, 55000, 1},
    // Stories, effects and sounds.
    {"tuto_###_bbq", 1, 2, 1000, 1},
    {"main_###_bbq", 0, 99, 1002, 1},
    {"ev001_###_bbq", 0, 99, 2000, 1},
    {"ef_ch####", 0, 9999, 7000000, 1},
    {"ef_ch2##0_word", 19, 24, 70416 - 19, 1},
    {"ef_ch30#0_word", 0, 5, 70422, 1},
    {"ef_iu####", 0, 9999, 7010000, 1},
    {"sound_ac####_acb", 0, 9999, 8000000, 10},
    {"sound_ac####_awb", 0, 9999, 8000001, 10},
};

bool isDigit(char c) { return c >= '0' && c <= '9'; }

// Reads the digits of a name where the pattern has places for them.
bool matches(std::string_view name, std::string_view pattern, std::uint32_t& number, std::uint32_t& part) {
  // With equal lengths one index serves both texts below.
  if (name.size() != pattern.size()) return false;
  number = part = 0;
  std::uint32_t* filled = &number;
  for (std::size_t i = 0; i < name.size(); ++i) {
    if (pattern[i] != '#') {
      if (name[i] != pattern[i]) return false;
      // The first run of digits has ended, so digits that follow belong to the part:
      // "model_c00100_2" gives 100 and 2. Without a second run the part stays 0.
      if (i > 0 && pattern[i - 1] == '#') filled = &part;
    } else if (isDigit(name[i])) {
      *filled = *filled * 10 + static_cast<std::uint32_t>(name[i] - '0');
    } else {
      return false;
    }
  }
  return true;
}

}  // namespace

std::uint32_t resourceId(std::string_view pattern, std::uint32_t number, std::uint32_t part) {
  // A number outside the range doesn't end the search, as a later line may have the same pattern:
  // 500 for "icon_e#####" passes three lines before it gets 2005000.
  for (const Family& family : families)
    if (family.pattern == pattern && family.first <= number && number <= family.last)
      return family.zero + family.step * number + part;
  return 0;
}

std::uint32_t resourceId(std::string_view name) {
  if (const auto own = valueOf(eM_Resource::names, name)) return static_cast<std::uint32_t>(*own);
  std::uint32_t number, part;
  // The line that matches needn't be the one with the right range, since only the digits' places
  // are compared here. The call inside goes through all lines with this pattern and picks the
  // range.
  for (const Family& family : families)
    if (matches(name, family.pattern, number, part))
      if (const std::uint32_t id = resourceId(family.pattern, number, part)) return id;
  return 0;
}

}  // namespace Table
