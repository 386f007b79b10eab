/*
 * Compares the text of a form with the exact JSON expected, and reads back through the mapper what
 * it wrote. Each call on the form adds to one text, so members appear in the order of the calls,
 * and PopForm closes it.
 */
#include "app/bsJsonForm.h"

#include <gtest/gtest.h>

#include <cstdint>
#include <limits>

namespace {

struct Position {
  std::uint8_t x = 0;
  std::int32_t y = 0;
  RECORD(Position, x, y)
};

TEST(bsJsonForm, WritesTheFieldsInTheOrderOfTheCalls) {
  bsJsonForm form;
  form.AddParam("");
  form.AddField("player_name", "「\"\\\n\x01");
  // The greatest 64-bit number must keep all its digits; on the way through a double it would be
  // rounded.
  form.AddField("id", std::numeric_limits<std::uint64_t>::max());
  form.AddField("gap", -5);
  // A byte has to come out as the number 7, not as a character.
  form.AddField("kind", std::uint8_t{7});
  form.AddField("rate", 0.1f);
  form.AddField("five", 5.0f);
  form.AddField("on", true);
  form.AddField("ids", std::vector<std::uint64_t>{1, 2});
  form.AddField("none", std::optional<std::vector<Position>>());
  form.AddField("places", std::vector<Position>{{1, -1}});
  form.AddParam("");
  // Two members in one text go in unchanged, behind a single comma.
  form.AddParam(R"("version":"1.0","debug":1)");
  EXPECT_EQ(form.PopForm(),
            "{\"player_name\":\"「\\\"\\\\\\n\\u0001\",\"id\":18446744073709551615,\"gap\":-5,\"kind\":7,"
            "\"rate\":0.1,\"five\":5,\"on\":true,\"ids\":[1,2],\"none\":[],\"places\":[{\"x\":1,\"y\":-1}],"
            "\"version\":\"1.0\",\"debug\":1}");
}

TEST(bsJsonForm, WithoutFieldsIsAnEmptyObject) { EXPECT_EQ(bsJsonForm().PopForm(), "{}"); }

TEST(bsJsonMapper, ReadsWhatItWrote) {
  const std::string json = bsJsonMapper::ToJson(Position{1, -5});
  EXPECT_EQ(bsJsonMapper::ToObject<Position>(json)->y, -5);
  EXPECT_EQ(bsJsonMapper::toObject(json)->at("y"), "-5");
  // Without its opening brace the text is no object, so the result is a failure.
  EXPECT_FALSE(bsJsonMapper::ToObject<Position>(json.substr(1)));
}

}  // namespace
