/*
 * Sends requests about companions, avatars, equipment, parties and the box to the server, and
 * compares replies, status codes and the stored player. `change` edits the player's record without
 * a request, while new `tables` with a restart and a login show what other tables do to a player
 * who already exists. Within a test the steps build on one another, so their order matters.
 */
#include "protocol/Avatar.h"
#include "protocol/Box.h"
#include "protocol/Equip.h"
#include "protocol/Unit.h"
#include "rules/Growth.h"
#include "server/Server_test.h"

using namespace eStatusCodeTable;
using namespace testing;
using server::Call;

TEST_F(ServerTest, MaterialsRaiseCompanions) {
  enter("A");
  const auto grown = send<UnitGrowthResultProtocol>("unit/growth", UnitGrowthRequestBody{1, {{101, 3}}});
  EXPECT_EQ(grown.success_degree, GrowthResult::NormalSuccess);
  ASSERT_EQ(grown.u_unit->size(), 1u) << "only what has changed";
  const auto& unit = grown.u_unit->at(0);
  EXPECT_EQ(unit.lv, 3);
  EXPECT_EQ(unit.exp, 300u) << "of 360: the rest is lost at the highest level";
  EXPECT_EQ(unit.hp, 120u);
  EXPECT_EQ(grown.u_item->at(0).num, 2u);
  // All three items are paid for, 945 together, although part of the third one's experience is
  // lost.
  EXPECT_EQ(grown.u_status->dovin, 1000u - 3 * 315);
}

TEST_F(ServerTest, PointsRaiseAvatars) {
  enter("A");
  const std::uint32_t power = player().u_avatar->at(0).btl_power;
  const auto grown =
      send<AvatarStatusgrowthResultProtocol>("avatar/statusgrowth", AvatarStatusgrowthRequestBody{1, 3});
  EXPECT_EQ(grown.u_avatar->at(0).inc_pow, 3u);
  // The first two points cost 1 each and the third 5, so 3 of 10 stay.
  EXPECT_EQ(grown.u_avatar->at(0).pt_basic, 10u - 1 - 1 - 5);
  EXPECT_EQ(grown.u_avatar->at(0).btl_power, power + 3);
}

TEST_F(ServerTest, WhatStatsCostLessByNowComesBack) {
  enter("A");
  change([](Call& call) { rules::addExp(call.tables, call.player.u_avatar[0], 60); });  // 6 points more
  post("avatar/statusgrowth", R"({"avatar_no":1,"inc_pow":3})");
  const auto leftAtPrice = [&](const std::string& price) {
    // `price` is copied, as the function is still held by `tables` after this helper has returned.
    tables = [price](gdTable& all) {
      TestWorld::fill(all);
      all.Find("LvAlcPt")->AddParams(R"([{"lv_alc_pt_id":2,"val_lower":3,"val_upper":999,"need_pt3":)" +
                                     price + "}]");
      // Its experience would lead further by now. That pays with the next mission, and not twice.
      all.Find("Lv")->AddParams(R"([{"lv_id":3,"lv_type":0,"lv":3,"total_exp":50}])");
    };
    restart();
    logIn("A");
    return player().u_avatar->at(0).pt_basic;
  };
  // The third point now costs 2 instead of 5, so 3 come back and the 9 left become 12. The second
  // restart begins with these 12 and leaves them.
  EXPECT_EQ(leftAtPrice("2"), 16u - 1 - 1 - 2);
  EXPECT_EQ(leftAtPrice("8"), 16u - 1 - 1 - 2) << "what costs more by now was paid all the same";
}

TEST_F(ServerTest, CompanionsKeepTheirLevelsWhenTheseCostMore) {
  enter("A");
  send<UnitGrowthResultProtocol>("unit/growth", UnitGrowthRequestBody{1, {{101, 1}}});
  const auto afterAPriceOf = [&](const std::string& price) {
    tables = [price](gdTable& all) {
      TestWorld::fill(all);
      all.Find("Lv")->AddParams(R"([{"lv_id":12,"lv_type":1,"lv":2,"total_exp":)" + price + "}]");
    };
    restart();
    logIn("A");
    const auto unit = player().u_unit->at(0);
    return std::pair(int{unit.lv}, unit.exp);
  };
  // One item gave 120. A level 2 that costs 110 changes nothing, while one at 250 lifts the
  // experience to 250 and leaves the level.
  EXPECT_EQ(afterAPriceOf("110"), std::pair(2, 120u)) << "what it has beyond its level stays";
  EXPECT_EQ(afterAPriceOf("250"), std::pair(2, 250u)) << "as far from the next level as anybody";
}

TEST_F(ServerTest, OnlyOwnPiecesBecomeFavourites) {
  enter("A");
  const std::uint64_t no = player().u_equip->at(0).equip_no;
  // Sending the same mark twice succeeds and leaves it set, so it is no toggle. The refused
  // requests after it don't change it either.
  for (int time = 0; time < 2; ++time)
    EXPECT_EQ(post("equip/favorite", toJson(EquipFavoriteRequestBody{no, 1})).status, 200);
  EXPECT_EQ(post("equip/favorite", toJson(EquipFavoriteRequestBody{no, 2})).status, SC_BadRequest);
  EXPECT_EQ(post("equip/favorite", toJson(EquipFavoriteRequestBody{9999, 0})).status, SC_BadRequest);
  EXPECT_TRUE(player().u_equip->at(0).is_favorite);
}

TEST_F(ServerTest, APieceIsWornOnce) {
  enter("A");
  const auto avatar = player().u_avatar->at(0);
  // Division 2 stands for the second set: the piece leaves equip1 and turns up as sub_equip1, so
  // that it isn't in both.
  AvatarEquipRequestBody sub{.avatar_no = 1, .division = 2, .equip1 = avatar.equip1};
  const auto moved = send<AvatarEquipResultProtocol>("avatar/equip", sub).u_avatar->at(0);
  EXPECT_EQ(moved.equip1, 0u);
  EXPECT_EQ(moved.sub_equip1, avatar.equip1);

  post("avatar/create", R"({"avatar_no":2,"avatar_qel_type_id":1,"equip_id1":2,"equip_id3":6})");
  sub.avatar_no = 2;
  EXPECT_EQ(post("avatar/equip", toJson(sub)).status, SC_BadRequest) << "the first avatar wears it";
  EXPECT_EQ(post("equip/sale", toJson(EquipSaleRequestBody{{avatar.equip1}})).status, SC_BadRequest);

  EXPECT_EQ(post("avatar/delete", R"({"avatar_no":1})").status, SC_ForbiddenDeleteAvatar)
      << "it leads a party";
  const std::size_t pieces = player().u_equip->size();
  // Deleting leaves the pieces in the bag and creating takes them up again; otherwise each round
  // would add to the count.
  for (int again = 0; again < 2; ++again) {
    EXPECT_EQ(post("avatar/delete", R"({"avatar_no":2})").status, SC_OK);
    post("avatar/create", R"({"avatar_no":2,"avatar_qel_type_id":1,"equip_id1":2,"equip_id3":6})");
  }
  EXPECT_EQ(player().u_equip->size(), pieces) << "it takes what the last one left";
  EXPECT_EQ(post("avatar/delete", R"({"avatar_no":2})").status, SC_OK);
  // With the second avatar gone nobody wears the last piece, so it can be sold.
  const std::uint64_t left = player().u_equip->back().equip_no;
  const auto sold = send<EquipSaleResultProtocol>("equip/sale", EquipSaleRequestBody{{left}});
  EXPECT_THAT(*sold.delete_list, ElementsAre(left));
  EXPECT_EQ(sold.u_status->dovin, 1030u);
}

TEST_F(ServerTest, PartiesTakeTheirCardsAlong) {
  enter("A");
  auto party = [&](std::uint8_t id, std::uint16_t card) {
    return bsNetResCommonUParty{id, 1, 1, 2, 3, 4, card};
  };
  auto cards = [&](std::vector<bsNetResCommonUParty> parties) {
    return send<UnitPartyResultProtocol>("unit/party", UnitPartyRequestBody{1, std::move(parties)})
        .u_spcard->at(0)
        .num;
  };
  // There is one card, so using it leaves 0, and a second party can't have it until the first lets
  // go. One request may do both, as the third one here does.
  EXPECT_EQ(cards({party(1, 1)}), 0u);
  EXPECT_EQ(post("unit/party", toJson(UnitPartyRequestBody{1, {party(2, 1)}})).status, SC_BadRequest);
  send<UnitPartyResultProtocol>("unit/party", UnitPartyRequestBody{1, {party(1, 0), party(2, 1)}});
  EXPECT_EQ(post("unit/party", toJson(UnitPartyRequestBody{1, {party(2, 0), party(2, 0)}})).status,
            SC_BadRequest)
      << "that would give the card back twice";
  EXPECT_EQ(cards({party(2, 0)}), 1u);
}

TEST_F(ServerTest, WhatHasNoRoomStaysInTheBox) {
  enter("A");
  change([](Call& call) {
    // Qualified, as inside a test the plain name finds the fixture's own `post`.
    for (int time = 0; time < 2; ++time) server::post(call, {.type = 5, .value = 9, .num = 2}, "equipment");
    for (int time = 0; time < 2; ++time) server::post(call, {.type = 1, .value = 1, .num = 2}, "companions");
  });
  const auto box = *send<BoxListResultProtocol>("box/list", BoxListRequestBody{}).u_box;
  ASSERT_EQ(box.size(), 4u);

  // There is room for the first pair of pieces only, so the second entry stays, yet the companions
  // after it are still handed out. With the fourth entry, which wasn't asked for, 2 remain.
  const auto got = send<BoxGetResultProtocol>(
      "box/get", BoxGetRequestBody{0, {box[0].box_no, box[1].box_no, box[2].box_no}});
  EXPECT_THAT(*got.get_box_no_list, ElementsAre(box[0].box_no, box[2].box_no));
  EXPECT_EQ(got.u_equip->size(), 2u);
  // The first time a companion awakens, the second time it brings its reward.
  ASSERT_EQ(got.awake_list->size(), 2u);
  EXPECT_FALSE(got.awake_list->at(0).is_limit);
  EXPECT_TRUE(got.awake_list->at(1).is_limit);
  EXPECT_EQ(got.u_unit->at(0).lv_max, 8);
  EXPECT_EQ(got.u_spcard->at(0).spcard_id, 2);
  EXPECT_EQ(got.box_count, 2);
}

TEST_F(ServerTest, AnAvatarThatFightsForTheGuildStays) {
  enter("A");
  post("avatar/create", R"({"avatar_no":2,"avatar_qel_type_id":1,"equip_id1":2,"equip_id3":6})");
  // This number alone forbids the deletion: the same avatar can be deleted in APieceIsWornOnce,
  // where it isn't set.
  change([](Call& call) { call.player.u_party_gvg.avatar_no = 2; });
  EXPECT_EQ(post("avatar/delete", R"({"avatar_no":2})").status, SC_ForbiddenDeleteAvatar);
  EXPECT_EQ(player().u_avatar->size(), 2u);
}

TEST_F(ServerTest, AnAvatarIsMadeOfWhatCanBeChosenAndCarried) {
  using Sent = AvatarCreateRequestBody;
  enter("A");
  // The fields that are raised below stand at their highest allowed values here, so one more is
  // refused. None of those requests makes an avatar, and number 2 stays free.
  const Sent last{2, 1, 7, 1, 15, 7, 7, 3, 2, 6};
  for (const auto field :
       {&Sent::voice, &Sent::body, &Sent::face, &Sent::hair, &Sent::hair_color, &Sent::eyes_color}) {
    Sent beyond = last;
    ++(beyond.*field);
    EXPECT_EQ(post("avatar/create", toJson(beyond)).status, SC_BadRequest) << toJson(beyond);
  }

  const std::size_t pieces = player().u_equip->size();
  // The outfit takes two new pieces: with room for one the request is refused and nothing is
  // added, with room for two it goes through.
  change([&](Call& call) { call.player.u_status.equip_max = pieces + 1; });
  EXPECT_EQ(post("avatar/create", toJson(last)).status, SC_ExceedEquipLimit);
  EXPECT_EQ(player().u_equip->size(), pieces);
  change([&](Call& call) { call.player.u_status.equip_max = pieces + 2; });
  EXPECT_EQ(post("avatar/create", toJson(last)).status, SC_OK);
  EXPECT_EQ(post("avatar/delete", R"({"avatar_no":2})").status, SC_OK);
  EXPECT_EQ(post("avatar/create", toJson(last)).status, SC_OK) << "the bag is full, but its pieces are in it";
}
