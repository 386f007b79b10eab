/*
 * Tests how skill blocks are laid on aura memories, how a memory is chosen and how a block is
 * renamed. The fixture replaces the usual test world with one whose tables hold blocks made for
 * these cases, and gives them to player A. One test sends what is allowed and reads the stored
 * places back; the other sends what must be refused and expects an unchanged player.
 */
#include "protocol/Avatar.h"
#include "server/Server_test.h"

using namespace eStatusCodeTable;

namespace {

// 111 to 113 are active Ls of 2 x 2, 114 and 115 passive dots, 116 is a companion's, 117 has too large a
// shape, 118 has none, and 119 is not the player's.
void fillWithBlocks(gdTable& tables) {
  TestWorld::fill(tables);
  // Key 6 limits a name to four letters and key 7 its reading to six; the refused names below are
  // one letter longer.
  tables.Find("DialogInput")->AddParams(R"([{"key":6,"char_limit":4},{"key":7,"char_limit":6}])");
  tables.Find("SkillBlockShape")->AddParams(R"([
    {"skill_block_shape_id":1,"width":2,"height":2,"shape_line_1":24,"shape_line_2":16},
    {"skill_block_shape_id":2,"width":1,"height":1,"shape_line_1":16},
    {"skill_block_shape_id":3,"width":6,"height":1,"shape_line_1":16}])");
  // Each pair is a type and a shape, for ids from 111 upwards. The eighth, 118, names shape 9,
  // which has no row.
  for (int id = 111; const auto& [type, shape] :
                     {std::pair{1, 1}, {1, 1}, {1, 1}, {2, 2}, {2, 2}, {3, 2}, {1, 3}, {1, 9}, {1, 2}})
    tables.Find("SkillBlock")
        ->AddParams("[{\"skillblock_id\":" + std::to_string(id++) + ",\"type\":" + std::to_string(type) +
                    ",\"skill_block_shape_id\":" + std::to_string(shape) + "}]");
}

// The board is 7 wide and 3 high, and takes two active blocks and a passive one.
struct BlockServer : ServerTest {
  BlockServer() {
    // The game refers to the world, so the old one stops before its world is replaced, and the new
    // one is made after it.
    stop();
    world.emplace(device.dataFolder, fillWithBlocks, content, 1);
    game.emplace(*world, [this] { return now; });
    enter("A");
    change([](server::Call& call) {
      // Stops before 119, which the tables know but the player doesn't own.
      for (std::uint16_t id = 111; id <= 118; ++id)
        call.player.u_skill_block.push_back({.skillblock_id = id});
      auto& status = call.player.u_status;
      status.am_width = 7, status.am_length = 3, status.a_skillblock_max = 2, status.p_skillblock_max = 1;
    });
  }
};

std::string onMemory(std::vector<AmEditRequestBody::Position> positions, std::uint8_t am_no = 1,
                     std::uint8_t avatar_no = 1) {
  return toJson(AmEditRequestBody{avatar_no, am_no, std::move(positions)});
}

}  // namespace

TEST_F(BlockServer, KeepsEachMemoryInTheOrderSent) {
  // The third request replaces what the first laid on memory 1 and leaves memory 3 alone. The dot
  // at 6, 2 lies within the 2 x 2 box of the L at 5, 1 and fits only because it fills the corner
  // that the L leaves open.
  for (const std::string& sent : {onMemory({{113, 0, 0}}), onMemory({{111, 0, 0}}, 3),
                                  onMemory({{114, 6, 2}, {112, 5, 1}, {111, 0, 0}})})
    EXPECT_EQ(post("am/edit", sent).status, SC_OK) << sent;
  EXPECT_EQ(post("am/set", R"({"avatar_no":1,"type":2,"am_no":3})").status, SC_OK);
  EXPECT_EQ(post("skillblock/name", R"({"skillblock_id":111,"name":"  ","name_kana":""})").status, SC_OK);

  const auto avatar = player().u_avatar->at(0);
  // Memory 3 comes first, since the places of memory 1 were erased and then added again at the
  // end.
  const std::vector<bsNetResCommonSkillBlockPosition> places{
      {3, 111, 0, 0}, {1, 114, 6, 2}, {1, 112, 5, 1}, {1, 111, 0, 0}};
  EXPECT_EQ(toJson(avatar.u_skillblock_position), toJson(places));
  // The plus signs turn small integers into int. Type 2 sets only the second number, so the first
  // is still 1.
  EXPECT_EQ(std::pair(+avatar.am_no_single, +avatar.am_no_gvg), std::pair(1, 3));
}

TEST_F(BlockServer, RefusesWhatNoScreenSends) {
  // Gives memory 1 something to lose: an edit erases the memory before it checks the new places,
  // and a refusal must bring them back.
  ASSERT_EQ(post("am/edit", onMemory({{113, 2, 0}})).status, SC_OK);
  const std::string before = toJson(player());
  // Most cases break a single rule. An L at column 6 sticks out of 7 columns, one at row 2 out of
  // 3 rows; block 111 sent twice would fit and stay within two active blocks, so only the
  // repetition is wrong.
  const struct {
    const char* path;
    std::string sent;
    int status = SC_BadRequest;
  } cases[] = {
      {"am/edit", onMemory({}, 0)},
      {"am/edit", onMemory({}, 4)},
      {"am/edit", onMemory({}, 1, 2)},
      {"am/edit", onMemory({{111, 6, 0}})},
      {"am/edit", onMemory({{111, 0, 2}})},
      {"am/edit", onMemory({{111, 0, 0}, {112, 1, 0}})},
      {"am/edit", onMemory({{111, 0, 0}, {111, 2, 0}})},
      {"am/edit", onMemory({{111, 0, 0}, {112, 2, 0}, {113, 4, 0}})},
      {"am/edit", onMemory({{114, 0, 0}, {115, 1, 0}})},
      {"am/edit", onMemory({{116, 0, 0}})},
      {"am/edit", onMemory({{117, 0, 0}})},
      {"am/edit", onMemory({{118, 0, 0}})},
      {"am/edit", onMemory({{119, 0, 0}})},
      {"am/set", R"({"avatar_no":1,"type":3,"am_no":2})"},
      {"am/set", R"({"avatar_no":1,"type":1,"am_no":4})"},
      {"am/set", R"({"avatar_no":2,"type":1,"am_no":2})"},
      {"skillblock/name", R"({"skillblock_id":119,"name":"あ"})"},
      {"skillblock/name", R"({"skillblock_id":111,"name":""})"},
      {"skillblock/name", R"({"skillblock_id":111,"name":"あいうえお"})"},
      {"skillblock/name", R"({"skillblock_id":111,"name":"あ","name_kana":"あいうえおかき"})"},
      {"skillblock/name", R"({"skillblock_id":111,"name":"運営だ"})", SC_ContainedNgwordSkillblockName},
      {"skillblock/name", R"({"skillblock_id":111,"name":"あ","name_kana":"運営"})",
       SC_ContainedNgwordNameKana},
  };
  for (const auto& [path, sent, status] : cases) EXPECT_EQ(post(path, sent).status, status) << sent;
  EXPECT_EQ(toJson(player()), before);
}
