/*
 * Sends requests through the fixture and checks the status, the reply and what is stored
 * afterwards. A refusal must leave no trace, and a repeated request must be answered from what was
 * kept of it instead of being done twice. The fixture's headers, its clock `now` and the request
 * in `asked` carry over from one call to the next, so the order within a test matters. The last
 * test does without the fixture and starts worlds from faulty content.
 */
#include "protocol/Account.h"
#include "protocol/Avatar.h"
#include "protocol/Equip.h"
#include "protocol/Guild.h"
#include "protocol/Inventory.h"
#include "protocol/Master.h"
#include "server/Server_test.h"

using namespace eStatusCodeTable;
using namespace testing;
using server::Reply;

// The rows share one server and build on each other: base/auth wants a registration until one has
// succeeded, base/player is unauthorized until the login, and avatar 1 conflicts once it has been
// created. A row put in between can change the status of those after it.
TEST_F(ServerTest, ChecksWhatItIsAsked) {
  headers["x-uuid"] = "A";
  const struct {
    const char *path, *sent;
    int status;
  } cases[] = {
      {"base/auth", "{}", SC_RequiredPlayerInfo},
      {"player/regist", R"({"player_name":""})", SC_BadRequest},
      {"player/regist", R"({"player_name":" "})", SC_ContainedNgwordPlayerName},
      {"player/regist", R"({"player_name":"　 "})", SC_ContainedNgwordPlayerName},
      {"player/regist", R"({"player_name":"\u200b\ufe0f"})", SC_ContainedNgwordPlayerName},
      {"player/regist", R"({"player_name":"ナ\nギ"})", SC_BadRequest},
      {"player/regist", R"({"player_name":"長すぎる名前です。"})", SC_BadRequest},
      {"player/regist", R"({"player_name":"運営です"})", SC_ContainedNgwordPlayerName},
      {"player/regist", R"({"player_name":"ナギ"})", SC_OK},
      {"player/regist", R"({"player_name":"ソラ"})", SC_Conflict},
      {"base/player", "{}", SC_Unauthorized},
      {"base/auth", "{}", SC_OK},
      {"base/player", "{}", SC_OK},
      {"guild/home", "{}", SC_OK},
      {"base/nowhere", "{}", SC_BadRequest},
      {"player/name", "no JSON", SC_BadRequest},
      {"player/status", R"({"time_grp":4})", SC_BadRequest},

      {"avatar/create", R"({"avatar_no":4,"avatar_qel_type_id":1,"equip_id1":2,"equip_id3":6})",
       SC_BadRequest},
      {"avatar/create", R"({"avatar_no":1,"avatar_qel_type_id":1,"equip_id1":9,"equip_id3":6})",
       SC_BadRequest},
      {"avatar/create", R"({"avatar_no":1,"avatar_qel_type_id":1,"equip_id1":2,"equip_id3":6})", SC_OK},
      {"avatar/create", R"({"avatar_no":1,"avatar_qel_type_id":1,"face":1})", SC_Conflict},
      {"avatar/delete", R"({"avatar_no":1})", SC_ForbiddenDeleteAvatar},
      {"avatar/name", R"({"avatar_no":2,"name":"x"})", SC_BadRequest},
      {"avatar/statusgrowth", R"({"avatar_no":1,"inc_pow":4294967295})", SC_BadRequest},
      {"avatar/qellvgrowth", R"({"avatar_no":1,"inc_qel_spec_lv":1})", SC_BadRequest},  // no talent at all
      {"avatar/qellvgrowth", R"({"avatar_no":1,"inc_qel_emit_lv":2})", SC_BadRequest},  // 18 points of 10

      {"unit/party",
       R"({"party_id":1,"u_party":[{"party_id":1,"avatar_no":1,"unit_id1":1,"unit_id2":2,"unit_id3":3,"unit_id4":3}]})",
       SC_BadRequest},
      {"unit/party",
       R"({"party_id":1,"u_party":[{"party_id":1,"avatar_no":1,"unit_id1":1,"unit_id2":2,"unit_id3":3,"unit_id4":5}]})",
       SC_BadRequest},
      {"unit/party", R"({"party_id":2,"u_party":[]})", SC_BadRequest},
      {"unit/growth", R"({"unit_id":5,"material_list":[{"item_id":101,"num":1}]})", SC_BadRequest},
      {"unit/growth", R"({"unit_id":1,"material_list":[{"item_id":101,"num":6}]})", SC_BadRequest},
      {"unit/growth", R"({"unit_id":1,"material_list":[{"item_id":101,"num":4}]})",
       SC_BadRequest},  // 1200 Dovin
      {"item/sale", R"({"item_id":101,"num":6})", SC_BadRequest},
      {"item/sale", R"({"item_id":102,"num":1})", SC_BadRequest},
      {"equip/sale", R"({"equip_no_list":[99]})", SC_BadRequest},

      {"mission/start", R"({"mission_id":12,"difficulty":1,"party_id":1,"consume_type":1})",
       SC_NotSatisfyAreaConditions},
      {"mission/start", R"({"mission_id":11,"difficulty":2,"party_id":1,"consume_type":1})",
       SC_NotSatisfyAreaConditions},
      {"mission/start", R"({"mission_id":11,"difficulty":1,"party_id":1,"consume_type":2})", SC_BadRequest},
      {"mission/start",
       R"({"mission_id":11,"difficulty":1,"party_id":1,"consume_type":1,"mission_stage_campaign_id":7})",
       SC_ClosedCampaign},
      {"mission/result", "{}", SC_CheatedMission},
      {"mission/result", R"({"mission_id":11,"difficulty":1,"assessment_rank":5})", SC_CheatedMission},
  };
  for (const auto& one : cases) {
    const Reply reply = post(one.path, one.sent);
    EXPECT_EQ(reply.status, one.status) << one.path << " " << one.sent;
    EXPECT_EQ(fromJson<BaseResultProtocol::CommonBody>(reply.body)->status_code, one.status);
  }
  // The player began with 1000, so a refused sale or growth that had already earned or paid
  // something would show here.
  EXPECT_EQ(player().u_status->dovin, 1000u) << "what is refused changes nothing";
}

// Piece 99 is refused on its own in the table above. Behind a piece that can be sold, it shows
// that no half of a sale remains: the transaction is dropped without a commit.
TEST_F(ServerTest, ARefusalUndoesWhatWentBeforeIt) {
  enter("A");
  const std::uint64_t spare = sparePiece();
  const std::string before = toJson(player());
  const Reply refused = post("equip/sale", toJson(EquipSaleRequestBody{{spare, 99}}));
  EXPECT_EQ(refused.status, SC_BadRequest);
  // Dispatcher::run tells a refused player how things stand from a new transaction, so this is the
  // stored 1000 and not 1070.
  EXPECT_EQ(fromJson<EquipSaleResultProtocol::BODY>(refused.body)->u_status->dovin, 1000u);
  EXPECT_EQ(toJson(player()), before);
}

TEST_F(ServerTest, WhatWasAskedOnceIsDoneOnce) {
  enter("A");
  const auto dovin = [](const Reply& reply) {
    EXPECT_EQ(reply.status, SC_OK) << reply.body;
    return fromJson<EquipSaleResultProtocol::BODY>(reply.body)->u_status->dovin;
  };
  const std::uint64_t piece = sparePiece();
  const std::string sale = toJson(EquipSaleRequestBody{{piece}});
  const Reply first = post("equip/sale", sale);
  EXPECT_EQ(dovin(first), 1070u);
  // A copy, since the requests that follow put themselves into `asked`.
  const server::Request lost = asked;

  // Neither what reads, nor another day, nor another run of the server comes between them.
  player();
  // A change replaces the one kept before it. If reading counted as a change, the sale would be
  // forgotten here.
  post("base/interval");
  // The comma puts the lost request back before again() sends it. The clock hasn't moved, so even
  // the date in the body is equal.
  EXPECT_EQ((asked = lost, again()).body, first.body);
  now = now + TimeSpan::days(1);
  // A new sale would get SC_NewDate by now, but Dispatcher::answer looks for a repeat before it
  // compares the days.
  const Reply late = again();
  EXPECT_EQ(dovin(late), 1070u);
  EXPECT_EQ(fromJson<EquipSaleResultProtocol::BODY>(late.body)->date, now)
      << "the device sets its clock by it";
  // Sessions live in memory and end with the run, while the last change is a record in the
  // database. So the repeat needs a login first, and then finds the sale again.
  restart();
  EXPECT_EQ((asked = lost, again()).status, SC_Unauthorized);
  logIn("A");
  const Reply last = (asked = lost, again());
  EXPECT_EQ(dovin(last), 1070u);
  EXPECT_THAT(*fromJson<EquipSaleResultProtocol::BODY>(last.body)->delete_list, ElementsAre(piece));

  asked.path = "api/inchip/sale.json";
  EXPECT_EQ(again().status, SC_BadRequest) << "the same id at another address";
  EXPECT_EQ(post("equip/sale", sale).status, SC_BadRequest) << "a new request is a new wish";
  // The ids tell requests apart, not their text: the same sale sent twice as new requests counts
  // twice.
  for (int time = 0; time < 2; ++time) post("item/sale", R"({"item_id":101,"num":1})");
  EXPECT_EQ(player().u_status->dovin, 1070u + 2 * 50);
}

// Lists are otherwise told as the entries that the request changed. A repeat changes nothing, so
// u_avatar would be missing if Dispatcher::repeat didn't set call.everything, which has lists told
// whole.
TEST_F(ServerTest, ARepeatBringsAllThatTheLostReplyHad) {
  enter("A");
  const std::uint64_t sword = player().u_avatar->at(0).equip1;
  post("avatar/equip", toJson(AvatarEquipRequestBody{.avatar_no = 1, .division = 2, .equip1 = sword}));
  const auto told = fromJson<AvatarEquipResultProtocol::BODY>(again().body)->u_avatar;
  ASSERT_TRUE(told);
  EXPECT_EQ(told->at(0).sub_equip1, sword);
}

// The code must come back in a repeat, so it can't simply be left out of the reply, but the kept
// record mustn't contain it.
TEST_F(ServerTest, NoSecretIsKeptForARepeat) {
  enter("A");
  const auto code = [](const Reply& reply) {
    return fromJson<TransferPublishResultProtocol::BODY>(reply.body)->transfer_code;
  };
  const std::string first = code(post("transfer/publish"));
  EXPECT_EQ(code(again()), first);
  const auto kept = world->database.run("SELECT json FROM records WHERE kind = 'last change'");
  ASSERT_EQ(kept.size(), 1u);
  // The path proves that this is the record of the right request. Without it, the missing code
  // would prove nothing.
  EXPECT_THAT(kept[0][0], AllOf(HasSubstr("transfer/publish"), Not(HasSubstr(first))));
}

TEST_F(ServerTest, HandsOutNewerMasterData) {
  enter("A");
  const DateTime date = DateTime::of(2026, 2, 1);
  EXPECT_EQ(send<MasterResultProtocol>("base/master", MasterRequestBody{}).master_max_update,
            DateTime::of(2000, 1, 1));
  world->publish(date, R"({"m_item":[{"item_id":101,"sell_price":70}]})");
  EXPECT_EQ(player().master_max_update, date);
  EXPECT_EQ(json::members(post("base/master").body)->at("m_item"), R"([{"item_id":101,"sell_price":70}])");
  headers["x-master-max-update"] = date.text();
  // The date sent equals that of the change, which already counts as having it.
  EXPECT_FALSE(json::members(post("base/master").body)->contains("m_item"));
  // The server reckons with the new price, too: 1000 + 2 * 70, where the old price of 50 would
  // give 1100.
  EXPECT_EQ(send<ItemSaleResultProtocol>("item/sale", ItemSaleRequestBody{101, 2}).u_status->dovin, 1140u);
}

TEST(ServerContent, SaysWhatIsWrongWithIt) {
  // Returns a function, not a world, because ThrowsMessage has to make the call itself to catch
  // what it throws.
  const auto start = [](const char* changes) {
    return [changes] {
      server::Content content = TestWorld::content();
      content.set(changes);
      server::World({}, TestWorld::fill, content, 1);
    };
  };
  // A key that no feature reads, a value that its unsigned field can't hold and an id without
  // equipment must each keep the world from starting, with a message that names the culprit.
  EXPECT_THAT(start(R"({"ng_word":[]})"),
              ThrowsMessage<std::runtime_error>(HasSubstr("ng_word: no feature")));
  EXPECT_THAT(start(R"({"growth":[{"weight":-1}]})"), ThrowsMessage<std::runtime_error>(HasSubstr("weight")));
  EXPECT_THAT(start(R"({"avatar_equips":[77]})"),
              ThrowsMessage<std::runtime_error>(HasSubstr("equipment 77")));
}
