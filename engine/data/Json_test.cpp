/*
 * Pins the JSON reader and writer to exact texts and exact reasons, through toJson, fromJson and
 * json::members. The records below nest and inherit, so one Unit takes a text through numbers, an
 * enum, a DateTime, lists and optionals. Round trips are judged by writing the value that was read
 * once more, since the records have no comparison of their own. Later tests feed in texts that are
 * incomplete, repetitive, out of range or malformed.
 */
#include "engine/data/Json.h"

#include <gtest/gtest.h>

#include <cstdint>
#include <limits>

#include "engine/base/DateTime.h"

namespace {

enum class Colour : std::uint8_t { Red, Blue };

// Can hold a list of itself because its Type keeps a pointer to record() and not the finished
// table.
struct Skill {
  std::uint16_t id = 0;
  std::vector<Skill> next;
  RECORD(Skill, id, next)
};

// small and class_ start with values other than zero or empty, so that a kept default can be told
// from a cleared field.
struct Thing {
  std::int8_t small = 1;
  std::uint64_t large = 0;
  std::int64_t owner = 0;
  float weight = 0;
  double exact = 0;
  bool open = false;
  Colour colour = Colour::Red;
  std::string class_ = "none";
  DateTime since;
  std::array<std::int32_t, 3> slots{};
  RECORD(Thing, small, large, owner, weight, exact, open, colour, class_, since, slots)
};

struct Unit : Thing {
  std::vector<Skill> skills;
  std::optional<std::vector<std::string>> notes;
  std::optional<Skill> best;
  RECORD_EXTENDS(Unit, Thing, skills, notes, best)
};

template <class T>
std::string errorOf(std::string_view text) {
  return fromJson<T>(text).error();
}

TEST(Json, RecordsComeBackWhole) {
  Unit unit;
  unit.small = -128;
  unit.large = std::numeric_limits<std::uint64_t>::max();
  unit.owner = std::numeric_limits<std::int64_t>::min();
  unit.weight = 0.1f;
  unit.exact = 0.1 + 0.2;
  unit.open = true;
  unit.colour = Colour::Blue;
  // After quote, backslash and newline come DEL, U+7121 in three UTF-8 bytes and U+1F600 in four;
  // the last lies above U+FFFF and so is written as the pair D83D DE00.
  unit.class_ = "a\"\\\n\x7F\xE7\x84\xA1\xF0\x9F\x98\x80";
  unit.since = DateTime::of(2026, 2, 3, 4, 5, 6);
  unit.slots = {1, 2, 3};
  unit.skills = {{1, {}}, {2, {{3, {}}}}};
  unit.notes.emplace();

  const std::string text = toJson(unit);
  EXPECT_EQ(text,
            R"({"small":-128,"large":18446744073709551615,"owner":-9223372036854775808,)"
            R"("weight":0.100000001490116,"exact":0.30000000000000004,"open":true,"colour":1,)"
            R"("class":"a\"\\\n\u007F\u7121\uD83D\uDE00","since":"2026-02-03 04:05:06","slots":[1,2,3],)"
            R"("skills":[{"id":1,"next":[]},{"id":2,"next":[{"id":3,"next":[]}]}],"notes":[],"best":null})");
  auto back = fromJson<Unit>(text);
  ASSERT_TRUE(back) << back.error();
  EXPECT_EQ(back->class_, unit.class_);
  EXPECT_EQ(toJson(*back), text);
}

TEST(Json, NumbersAreWrittenWithAPointOrAnExponent) {
  // As a float 1e20 is really 100000002004087734272, here rounded to 15 digits; infinity has no
  // JSON number and becomes null.
  EXPECT_EQ(toJson(std::vector{5.0f, 1e20f, -0.5f, std::numeric_limits<float>::infinity()}),
            "[5.0,1.00000002004088E+20,-0.5,null]");
}

TEST(Json, WhatATextLacksKeepsItsDefault) {
  auto unit = fromJson<Unit>(R"( {"new_member":{"a":[1,{}]}, "small":null, "best":null, "skills":null} )");
  ASSERT_TRUE(unit) << unit.error();
  EXPECT_EQ(toJson(*unit), toJson(Unit()));
  EXPECT_FALSE(unit->notes);
  EXPECT_TRUE(fromJson<Unit>(R"({"notes":[]})")->notes);
}

TEST(Json, MembersComeInAnyOrderAndTheLastOfANameCounts) {
  // The second skills replaces the first list instead of adding to it, and its {} starts from a
  // fresh Skill, so id is 0 and not 7.
  auto unit = fromJson<Unit>(R"({"skills":[{"id":7},{"id":8}],"weight":2,"open":2,"skills":[{}],"small":3})");
  ASSERT_TRUE(unit) << unit.error();
  EXPECT_EQ(unit->skills.size(), 1u);
  EXPECT_EQ(unit->skills[0].id, 0);
  EXPECT_EQ(unit->small, 3);
  EXPECT_EQ(unit->weight, 2);
  EXPECT_TRUE(unit->open);
}

TEST(Json, AnErrorNamesItsPlace) {
  struct {
    // 128 and 65536 are one past the range of their fields; 1.0 is refused for owner because of
    // its form, though its value is whole.
    const char *text, *error;
  } const cases[] = {
      {R"({"small":128})", "small: expected a whole number from -128 to 127"},
      {R"({"large":-1})", "large: expected a whole number from 0 to 18446744073709551615"},
      {R"({"owner":1.0})", "owner: expected a whole number from -9223372036854775808 to 9223372036854775807"},
      {R"({"weight":1e300})", "weight: expected a number"},
      {R"({"open":"yes"})", "open: expected true, false or a number"},
      {R"({"class":5})", "class: expected a text"},
      {R"({"since":"2026-02-30 00:00:00"})", "since: can't read \"2026-02-30 00:00:00\""},
      {R"({"slots":[1,2,3,4]})", "slots: too many elements"},
      {R"({"skills":{}})", "skills: expected an array"},
      {R"({"skills":[{},{"next":[{"id":65536}]}]})",
       "skills[1].next[0].id: expected a whole number from 0 to 65535"},
      {"[]", "expected an object"},
  };
  for (auto& each : cases) EXPECT_EQ(errorOf<Unit>(each.text), each.error) << each.text;
}

TEST(Json, MalformedTextsAreRefused) {
  const std::string deep = "{\"skills\":" + std::string(100000, '[');
  for (std::string text : {"", " ", "{", "{\"small\":1", "{\"small\":1}}", "{\"small\":01}", "{'small':1}",
                           "\"\xFF\"", "{\"large\":18446744073709551616}", deep.c_str()})
    EXPECT_NE(errorOf<Unit>(text), "") << text.substr(0, 50);
  std::string nested = "{}";
  // Each pass wraps an object and an array around the last text, 120 levels in the end. The text
  // is well formed and fits Skill, so only its depth can get it refused.
  for (int i = 0; i < 60; ++i) nested = "{\"next\":[" + nested + "]}";
  EXPECT_NE(errorOf<Skill>(nested), "");
}

TEST(Json, MembersAreChosenByName) {
  auto members = json::members(R"({"a": [1, {"b": "x\n"}], "c": null})");
  ASSERT_TRUE(members) << members.error();
  // Values are written anew without blanks, and a null member is kept as the text null.
  EXPECT_EQ(*members, (json::Members{{"a", R"([1,{"b":"x\n"}])"}, {"c", "null"}}));
  EXPECT_FALSE(json::members("[1]"));
}

}  // namespace
