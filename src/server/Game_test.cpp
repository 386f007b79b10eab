/*
 * Plays a client against the game server in-process: JSON requests go through Game::answer, and
 * the status and decoded body of the reply are checked. The fixture keeps the device's headers, a
 * clock that tests move by hand, and a world stored in the device's data folder. A player has to
 * be registered, authorised and given an avatar before most requests make sense, which enter()
 * does in that order. Within a test the state builds up from one request to the next, so the
 * expected numbers depend on what was sent before. Two tests also reach into the world directly,
 * to fill a box and to publish master data.
 */
#include "server/Game.h"

#include <gmock/gmock.h>

#include "engine/data/Json.h"
#include "protocol/Account.h"
#include "protocol/Avatar.h"
#include "protocol/Box.h"
#include "protocol/Equip.h"
#include "protocol/Home.h"
#include "protocol/Inventory.h"
#include "protocol/Master.h"
#include "protocol/StatusCode.h"
#include "protocol/Unit.h"
#include "tests/TestDevice.h"
#include "tests/TestWorld.h"

using namespace eStatusCodeTable;
using namespace testing;
using server::Reply;

// A device that talks to the game, with a player of its own once it has registered.
struct GameTest : Test {
  // Takes the path without "api/" and ".json", which are added here. Any status is handed back
  // unchecked, so this is the way to test refusals.
  Reply post(const std::string& path, const std::string& sent = "{}") {
    Reply reply = game->answer({"api/" + path + ".json", headers, sent});
    // The session lives in this cookie. A reply without one leaves the last cookie in place, so
    // later requests stay in the same session until a new one is given.
    if (!reply.cookie.empty()) headers["cookie"] = reply.cookie;
    return reply;
  }
  // Sends the fields of a request and gives the body of its reply.
  template <class Result, class Sent>
  typename Result::BODY send(const std::string& path, const Sent& sent) {
    const Reply reply = post(path, toJson(sent));
    // Records a failure but doesn't stop: the body is still decoded below, so a refused request
    // also shows up as odd values in the caller's own checks.
    EXPECT_EQ(reply.status, SC_OK) << path << " " << reply.body;
    return *fromJson<typename Result::BODY>(reply.body);
  }
  PlayerResultProtocol::BODY player() {
    return send<PlayerResultProtocol>("base/player", PlayerRequestBody{});
  }

  // Leaves the x-backup-id header alone, so a test that wants the player tied to a backup sets it
  // beforehand.
  void enter(const std::string& uuid) {
    headers["x-uuid"] = uuid;
    // The reply isn't checked here; a failed registration shows in the base/auth that follows,
    // which answers SC_RequiredPlayerInfo for a device without a player.
    post("player/regist", R"({"player_name":"ナギ"})");
    EXPECT_EQ(post("base/auth").status, SC_OK);
    EXPECT_EQ(
        post("avatar/create", R"({"avatar_no":1,"avatar_qel_type_id":1,"equip_id1":2,"equip_id3":6})").status,
        SC_OK);
  }
  // Starts the server anew on the same data folder. The headers survive, so the device goes on
  // sending its old cookie.
  void restart() {
    // The game holds a reference to the world and has to go first. Both are gone before a new
    // world opens the same folder.
    game.reset();
    world.reset();
    world = std::make_unique<server::World>(device.dataFolder, TestWorld::fill, TestWorld::content(), 1);
    // The clock is read through this whenever the game asks, so assigning to now takes effect
    // without a restart.
    game = std::make_unique<server::Game>(*world, [this] { return now; });
  }

  // Runs after the members below are initialised, so the folder and the clock are ready for it.
  GameTest() { restart(); }
  // Declared before world and game, and therefore destroyed after them: the folder outlasts those
  // who use it.
  TestDevice device;
  // Noon leaves room to move on by some hours, as the mission test does by five, without reaching
  // another calendar date.
  DateTime now = DateTime::of(2026, 1, 10, 12);
  std::map<std::string, std::string, std::less<>> headers;
  std::unique_ptr<server::World> world;
  std::unique_ptr<server::Game> game;
};

// The rows run in order on one player and can't be shuffled: base/auth is refused before
// player/regist and accepted after it, and the same registration or avatar is SC_OK once and
// SC_Conflict the next time. Amounts sit just past what a new player has: 6 of item 101 where
// there are 5, companion 5 where there are 4. The inc_pow of 4294967295 is the largest 32-bit
// number, where a careless sum would wrap round to something affordable.
TEST_F(GameTest, ChecksWhatItIsAsked) {
  headers["x-uuid"] = "A";
  const struct {
    const char *path, *sent;
    int status;
  } cases[] = {
      {"base/auth", "{}", SC_RequiredPlayerInfo},
      {"player/regist", R"({"player_name":" "})", SC_BadRequest},
      {"player/regist", R"({"player_name":"　"})", SC_BadRequest},
      {"player/regist", R"({"player_name":"ナ\nギ"})", SC_BadRequest},
      {"player/regist", R"({"player_name":"長すぎる名前です。"})", SC_BadRequest},
      {"player/regist", R"({"player_name":"運営です"})", SC_ContainedNgwordPlayerName},
      {"player/regist", R"({"player_name":"ナギ"})", SC_OK},
      {"player/regist", R"({"player_name":"ナギ"})", SC_Conflict},
      {"base/player", "{}", SC_Unauthorized},
      {"base/auth", "{}", SC_OK},
      {"base/player", "{}", SC_OK},
      {"base/nowhere", "{}", SC_BadRequest},
      {"player/name", "no JSON", SC_BadRequest},
      {"player/status", R"({"time_grp":4})", SC_BadRequest},

      {"avatar/create", R"({"avatar_no":4,"avatar_qel_type_id":1,"equip_id1":2,"equip_id3":6})",
       SC_BadRequest},
      {"avatar/create", R"({"avatar_no":1,"avatar_qel_type_id":1,"equip_id1":9,"equip_id3":6})",
       SC_BadRequest},
      {"avatar/create", R"({"avatar_no":1,"avatar_qel_type_id":1,"equip_id1":2,"equip_id3":6})", SC_OK},
      {"avatar/create", R"({"avatar_no":1,"avatar_qel_type_id":1,"equip_id1":2,"equip_id3":6})", SC_Conflict},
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
    // The status is told twice, with the reply and inside its body, and both have to agree.
    EXPECT_EQ(fromJson<BaseResultProtocol::CommonBody>(reply.body)->status_code, one.status);
  }
  EXPECT_EQ(player().u_status->dovin, 1000u) << "what is refused changes nothing";
}

TEST_F(GameTest, KeepsPlayersInFiles) {
  enter("A");
  const auto before = player();
  EXPECT_EQ(before.player_name, "ナギ");
  EXPECT_EQ(before.u_unit->size(), 4u);
  EXPECT_EQ(before.u_avatar->at(0).name, "アバター1");
  restart();
  // Sessions aren't kept in the files: the cookie from before the restart is unknown to the new
  // game, while the player itself is still there after base/auth.
  EXPECT_EQ(post("base/player").status, SC_Unauthorized);
  post("base/auth");
  // Comparing the whole body as JSON catches any field that gets lost on the way to the file and
  // back.
  EXPECT_EQ(toJson(player()), toJson(before));

  headers["x-uuid"] = "B";
  enter("B");
  EXPECT_NE(player().public_id, before.public_id);
}

TEST_F(GameTest, MaterialsRaiseCompanions) {
  enter("A");
  // Feeds three of item 101 to companion 1. They would give 360 experience, 120 apiece, but level
  // 3 ends at 300.
  const auto grown = send<UnitGrowthResultProtocol>("unit/growth", UnitGrowthRequestBody{1, {{101, 3}}});
  EXPECT_EQ(grown.success_degree, GrowthResult::NormalSuccess);
  ASSERT_EQ(grown.u_unit->size(), 1u) << "only what has changed";
  const auto& unit = grown.u_unit->at(0);
  EXPECT_EQ(unit.lv, 3);
  EXPECT_EQ(unit.exp, 300u) << "of 360: the rest is lost at the highest level";
  EXPECT_EQ(unit.hp, 120u);
  EXPECT_EQ(grown.u_item->at(0).num, 2u);
  // Each piece costs 315 here, 945 in all, which leaves 55. The full price is due though part of
  // the experience is lost.
  EXPECT_EQ(grown.u_status->dovin, 1000u - 3 * 315);
}

TEST_F(GameTest, PointsRaiseAvatars) {
  enter("A");
  const auto grown =
      send<AvatarStatusgrowthResultProtocol>("avatar/statusgrowth", AvatarStatusgrowthRequestBody{1, 3});
  EXPECT_EQ(grown.u_avatar->at(0).inc_pow, 3u);
  // The three raises cost 1, 1 and 5 points, so 3 of the 10 are left.
  EXPECT_EQ(grown.u_avatar->at(0).pt_basic, 10u - 1 - 1 - 5);
}

TEST_F(GameTest, APieceIsWornOnce) {
  enter("A");
  const auto avatar = player().u_avatar->at(0);
  // Division 2 is the second set of the same avatar. The piece named here is already worn in its
  // first set.
  AvatarEquipRequestBody sub{.avatar_no = 1, .division = 2, .equip1 = avatar.equip1};
  const auto moved = send<AvatarEquipResultProtocol>("avatar/equip", sub).u_avatar->at(0);
  // Wearing it in the second set takes it off the first, where 0 stands for an empty slot.
  EXPECT_EQ(moved.equip1, 0u);
  EXPECT_EQ(moved.sub_equip1, avatar.equip1);

  post("avatar/create", R"({"avatar_no":2,"avatar_qel_type_id":1,"equip_id1":2,"equip_id3":6})");
  sub.avatar_no = 2;
  EXPECT_EQ(post("avatar/equip", toJson(sub)).status, SC_BadRequest) << "the first avatar wears it";
  // A piece that is worn can't be sold either.
  EXPECT_EQ(post("equip/sale", toJson(EquipSaleRequestBody{{avatar.equip1}})).status, SC_BadRequest);

  EXPECT_EQ(post("avatar/delete", R"({"avatar_no":1})").status, SC_ForbiddenDeleteAvatar)
      << "it leads a party";
  // Counted while avatar 2 exists. Deleting it leaves its pieces with the player, and creating it
  // again picks those up, so the number must not grow over the two rounds.
  const std::size_t pieces = player().u_equip->size();
  for (int again = 0; again < 2; ++again) {
    EXPECT_EQ(post("avatar/delete", R"({"avatar_no":2})").status, SC_OK);
    post("avatar/create", R"({"avatar_no":2,"avatar_qel_type_id":1,"equip_id1":2,"equip_id3":6})");
  }
  EXPECT_EQ(player().u_equip->size(), pieces) << "it takes what the last one left";
  EXPECT_EQ(post("avatar/delete", R"({"avatar_no":2})").status, SC_OK);
  // With avatar 2 deleted its pieces are free, and the last one in the list can be sold, for 30.
  const std::uint64_t left = player().u_equip->back().equip_no;
  const auto sold = send<EquipSaleResultProtocol>("equip/sale", EquipSaleRequestBody{{left}});
  EXPECT_THAT(*sold.delete_list, ElementsAre(left));
  EXPECT_EQ(sold.u_status->dovin, 1030u);
}

TEST_F(GameTest, PartiesTakeTheirCardsAlong) {
  enter("A");
  // Party id, avatar 1, companions 1 to 4, then the card, where 0 means none.
  auto party = [&](std::uint8_t id, std::uint16_t card) {
    return bsNetResCommonUParty{id, 1, 1, 2, 3, 4, card};
  };
  // Gives how many of the card are still free after the change. It reads the first entry of
  // u_spcard, so it suits only requests that change that number.
  auto cards = [&](std::vector<bsNetResCommonUParty> parties) {
    return send<UnitPartyResultProtocol>("unit/party", UnitPartyRequestBody{1, std::move(parties)})
        .u_spcard->at(0)
        .num;
  };
  // The player has one such card; party 1 takes it and none is left.
  EXPECT_EQ(cards({party(1, 1)}), 0u);
  // Party 2 can't have the card while party 1 holds it.
  EXPECT_EQ(post("unit/party", toJson(UnitPartyRequestBody{1, {party(2, 1)}})).status, SC_BadRequest);
  // In one request the card may change hands: what party 1 gives back is there for party 2,
  // whatever the count was before.
  send<UnitPartyResultProtocol>("unit/party", UnitPartyRequestBody{1, {party(1, 0), party(2, 1)}});
  EXPECT_EQ(post("unit/party", toJson(UnitPartyRequestBody{1, {party(2, 0), party(2, 0)}})).status,
            SC_BadRequest)
      << "that would give the card back twice";
  // The refused request left the card with party 2, so it comes back exactly once.
  EXPECT_EQ(cards({party(2, 0)}), 1u);
}

TEST_F(GameTest, MissionsCostStaminaAndPay) {
  enter("A");
  MissionStartRequestBody mission{.mission_id = 11, .difficulty = 1, .party_id = 1, .consume_type = 1};
  auto begin = [&] { return send<MissionStartResultProtocol>("mission/start", mission); };
  // Reports the same rank for the mission and for both its waves, 111 and 112.
  auto end = [&](std::uint8_t rank) {
    return send<MissionResultResultProtocol>(
        "mission/result", MissionResultRequestBody{.mission_id = 11,
                                                   .difficulty = 1,
                                                   .assessment_rank = rank,
                                                   .wave_assessment_list = {{111, rank}, {112, rank}}});
  };
  const auto started = begin();
  EXPECT_EQ(started.u_status->stamina, 30u - 13);
  // A point takes three minutes to come back, so the 13 spent are restored after 39 minutes.
  EXPECT_EQ(started.u_status->stamina_recovery_date, now + TimeSpan::minutes(3 * 13));
  ASSERT_EQ(started.wave_list->size(), 2u);
  EXPECT_EQ(started.master_url, world->address + server::World::Battle::path);
  // Asked without post(), since this path is used as it stands, without "api/" and ".json".
  EXPECT_EQ(game->answer({server::World::Battle::path, {}, {}}).body, world->battle.master);
  // Sent with later starts, this tells the server which battle data the client holds already.
  mission.master_hash = started.master_hash;

  const MissionResultRequestBody boast{
      .mission_id = 11, .difficulty = 1, .assessment_rank = 6, .wave_assessment_list = {{111, 5}, {112, 5}}};
  // A mission rank of 6 doesn't fit waves of rank 5. The refusal leaves the mission open, so the
  // honest result below still counts.
  EXPECT_EQ(post("mission/result", toJson(boast)).status, SC_CheatedMission);

  const auto won = end(5);
  EXPECT_EQ(won.u_status->player_rank, 2u);
  EXPECT_EQ(won.u_status->dovin, 1000u + 201);
  EXPECT_EQ(won.u_status->free_dia, 1u + 5 + 10) << "for the ranks A and S, and a new friend";
  EXPECT_EQ(won.u_avatar->at(0).lv, 2);
  EXPECT_EQ(won.u_unit->at(0).lv, 2);
  EXPECT_EQ(won.u_unit->at(0).friendly, 20u);
  ASSERT_EQ(won.m_mission_treasure->size(), 1u);
  EXPECT_EQ(won.u_item->at(0).num, 5u + 2);
  EXPECT_THAT(*won.get_skillblock_list, ElementsAre(Field(&bsNetResCommonGetSkillBlock::skillblock_id, 102)));
  EXPECT_EQ(won.u_mission->at(0).max_clear_rank, 5u);

  // The reply got lost on its way.
  const auto again = end(5);
  // Sending the same result again repeats the reply but pays nothing more: the Dovin stay at 1201.
  EXPECT_EQ(toJson(again.m_mission_treasure), toJson(won.m_mission_treasure));
  EXPECT_EQ(again.u_status->dovin, 1201u);

  // More stamina, better pay; a rank is rewarded once, the second time that it was cleared too.
  mission.consume_type = 2;
  const auto second = begin();
  EXPECT_EQ(second.master_url, "") << "the client has it";
  const auto paid = end(4);
  EXPECT_EQ(paid.u_status->dovin, 1201u + 301);
  // Rank 4 is below the 5 reached before, so only the reward for the second clear is left to give.
  EXPECT_THAT(*paid.m_mission_clear_reward,
              ElementsAre(Field(&Table::M_MissionClearReward::Param::clear_cnt, 2)));

  const Reply tired = post("mission/start", toJson(mission));
  EXPECT_EQ(tired.status, SC_StaminaShortage);
  // Even a refusal carries the player's status, and the failed start has taken no stamina.
  EXPECT_EQ(fromJson<MissionStartResultProtocol::BODY>(tired.body)->u_status->stamina,
            paid.u_status->stamina);
  // Four hours bring back up to 80 points at three minutes each.
  now = now + TimeSpan::hours(4);
  EXPECT_EQ(post("mission/start", toJson(mission)).status, SC_OK);

  now = now + TimeSpan::hours(1);
  // Assigning a whole new body drops consume_type 2 and the master hash as well. The mission
  // started above has no result yet, which doesn't prevent another start. A new player is refused
  // mission 12 with SC_NotSatisfyAreaConditions.
  mission = {.mission_id = 12, .difficulty = 1, .party_id = 1, .consume_type = 1};
  EXPECT_EQ(begin().wave_list->size(), 1u) << "open by now";
}

TEST_F(GameTest, EachDayBringsGifts) {
  enter("A");
  auto day = [&] { return send<BaseDateResultProtocol>("base/date", BaseDateRequestBody{}); };
  EXPECT_FALSE(day().login_flag) << "nobody is told during the first tutorial";
  post("player/tutorial", R"({"tutorial_init":30})");
  auto first = day();
  EXPECT_TRUE(first.login_flag);
  EXPECT_EQ(first.loginbonus_id, 1);
  EXPECT_TRUE(first.u_loginbonus_sp->at(0).login_flag);
  EXPECT_EQ(first.box_count, 2);
  const auto second = day();
  EXPECT_FALSE(second.login_flag || second.u_loginbonus_sp->at(0).login_flag) << "only once a day";
  // An unchanged hash shows that the second call put nothing more in the box.
  EXPECT_EQ(second.box_hash, first.box_hash);

  now = now + TimeSpan::days(1);
  // Once the date has changed, other requests are turned away until base/date has been called,
  // which day() does in the next line.
  EXPECT_EQ(post("news/list").status, SC_NewDate);
  EXPECT_EQ(day().loginbonus_id, 2);
  EXPECT_EQ(post("news/list").status, SC_OK);
  now = now + TimeSpan::days(1);
  EXPECT_FALSE(day().u_loginbonus_sp->at(0).login_flag) << "it had two days";
}

TEST_F(GameTest, WhatHasNoRoomStaysInTheBox) {
  enter("A");
  // The first player registered in an empty folder has the id 1. This is a copy, which takes
  // effect only when it is saved below.
  server::Player full = *world->players.find(1);
  full.u_box = {};
  for (std::uint64_t no : {1, 2, 3, 4}) {
    full.u_box.push_back({});
    full.u_box.back().box_no = no;
    full.u_box.back().num = 2;
    full.u_box.back().type = no < 3 ? 5 : 1;  // two pieces of equipment each, companions
    full.u_box.back().value = no < 3 ? 9 : 1;
  }
  world->players.save(full);
  EXPECT_EQ(send<BoxListResultProtocol>("box/list", BoxListRequestBody{}).u_box->size(), 4u);

  // Entry 4 isn't asked for. Entry 1 fills the room for equipment with its two pieces, so entry 2
  // stays; entry 3 is still handed out, as companions don't need that room.
  const auto got = send<BoxGetResultProtocol>("box/get", BoxGetRequestBody{0, {1, 2, 3}});
  EXPECT_THAT(*got.get_box_no_list, ElementsAre(1, 3));
  EXPECT_EQ(got.u_equip->size(), 2u);
  // The first time a companion awakens, the second time it brings its reward.
  ASSERT_EQ(got.awake_list->size(), 2u);
  EXPECT_FALSE(got.awake_list->at(0).is_limit);
  EXPECT_TRUE(got.awake_list->at(1).is_limit);
  EXPECT_EQ(got.u_unit->at(0).lv_max, 8);
  EXPECT_EQ(got.u_spcard->at(0).spcard_id, 2);
  // Entries 2 and 4 remain.
  EXPECT_EQ(got.box_count, 2);
}

TEST_F(GameTest, PlayersMoveBetweenDevices) {
  // Set before enter(), so that the player is registered under this backup id too.
  headers["x-backup-id"] = "mine";
  enter("old");
  const std::uint64_t old = player().public_id;

  // A new device with the same backups: begin anew, or go on?
  headers["x-uuid"] = "new";
  const Reply choice = post("base/auth");
  EXPECT_EQ(choice.status, SC_DataSelectedNewOrBackupID);
  EXPECT_EQ(fromJson<AuthResultProtocol::BODY>(choice.body)->savedata_backupid->player_name, "ナギ");
  // Type 2 takes the player of the backup. The choice only settles which player it is; base/auth
  // has to be called again for a session.
  post("savedata/continueselect", R"({"savedata_type":2})");
  EXPECT_EQ(post("base/auth").status, SC_OK);
  EXPECT_EQ(player().public_id, old);

  // Both have a player.
  headers["x-backup-id"] = "";
  enter("third");
  const std::uint64_t third = player().public_id;
  headers["x-backup-id"] = "mine";
  // The uuid now leads to the third player and the backup id to the old one, so the server asks
  // instead of picking one.
  EXPECT_EQ(post("base/auth").status, SC_DataSelectedUuidOrBackupID);
  // Type 1 keeps the player of this device.
  post("savedata/playerselect", R"({"savedata_type":1})");
  EXPECT_EQ(post("base/auth").status, SC_OK);
  EXPECT_EQ(player().public_id, third);
  headers["x-backup-id"] = "other";
  EXPECT_EQ(post("base/auth").status, SC_BackupIDChanged);
  // Accepts the new backup id for the same player; until then base/auth keeps refusing.
  post("savedata/change");
  EXPECT_EQ(post("base/auth").status, SC_OK);

  // With a code to any device.
  const auto code =
      send<TransferPublishResultProtocol>("transfer/publish", TransferPublishRequestBody{}).transfer_code;
  TransferConfirmRequestBody ask{third, code};
  // The device that published the code still has this player, so it can't take it over from
  // itself.
  EXPECT_EQ(post("transfer/confirm", toJson(ask)).status, SC_DeniedSelfTransferCode);
  headers["x-uuid"] = "fourth";
  headers["x-backup-id"] = "";
  const auto found = send<TransferConfirmResultProtocol>("transfer/confirm", ask);
  EXPECT_EQ(found.savedata_transfer_code->player_name, "ナギ");
  // The token comes only from transfer/confirm. A wrong one is refused without using up the code,
  // which works right after with the true token.
  TransferInputRequestBody take{third, code, "guessed"};
  EXPECT_EQ(post("transfer/input", toJson(take)).status, SC_BadRequest);
  take.token = found.token;
  EXPECT_EQ(post("transfer/input", toJson(take)).status, SC_OK);
  EXPECT_EQ(post("transfer/input", toJson(take)).status, SC_NoDataTransferCode) << "the code is used up";
  EXPECT_EQ(post("base/auth").status, SC_OK);
  EXPECT_EQ(player().public_id, third);
}

TEST_F(GameTest, TellsOnceMoreWhatMayNotHaveArrived) {
  enter("A");
  const std::uint64_t sword = player().u_avatar->at(0).equip1;
  const AvatarEquipRequestBody sub{.avatar_no = 1, .division = 2, .equip1 = sword};
  // Only the first round changes anything. Replies otherwise hold just what has changed, but a
  // client that missed the first one still has to learn the outcome, so the avatar must be in all
  // three.
  for (int time = 0; time < 3; ++time) {
    const auto told = send<AvatarEquipResultProtocol>("avatar/equip", sub).u_avatar;
    ASSERT_TRUE(told) << time;
    EXPECT_EQ(told->at(0).sub_equip1, sword);
  }
}

TEST_F(GameTest, StaminaOutlivesAWrongClock) {
  enter("A");
  // The mission is started with the clock 30 days ahead, so the recovery date it leaves lies far
  // in the future once the clock is right again.
  now = now + TimeSpan::days(30);
  post("base/date");
  EXPECT_EQ(post("mission/start", R"({"mission_id":11,"difficulty":1,"party_id":1,"consume_type":1})").status,
            SC_OK);
  now = now - TimeSpan::days(30);
  post("base/date");
  // Setting the clock back neither refills the stamina nor takes more of it.
  EXPECT_EQ(player().u_status->stamina, 30u - 13);
  // An hour is enough for the 13 missing points, which need 39 minutes; the recovery must not wait
  // for the 30 days to pass.
  now = now + TimeSpan::hours(1);
  EXPECT_EQ(player().u_status->stamina, 30u);
}

TEST_F(GameTest, HandsOutNewerMasterData) {
  enter("A");
  const DateTime date = DateTime::of(2026, 2, 1);
  EXPECT_EQ(send<MasterResultProtocol>("base/master", MasterRequestBody{}).master_max_update,
            DateTime::of(2000, 1, 1));
  world->publish(date, R"({"m_item":[{"item_id":101,"sell_price":70}]})");
  // Other replies mention the date of the newest master data, which is how a client finds out that
  // it should ask for it.
  EXPECT_EQ(player().master_max_update, date);
  EXPECT_EQ(json::members(post("base/master").body)->at("m_item"), R"([{"item_id":101,"sell_price":70}])");
  // Says that the client has the data of this date, so the table isn't sent again.
  headers["x-master-max-update"] = date.text();
  EXPECT_FALSE(json::members(post("base/master").body)->contains("m_item"));
  // The server reckons with the published price as well: two at 70 make 140.
  EXPECT_EQ(send<ItemSaleResultProtocol>("item/sale", ItemSaleRequestBody{101, 2}).u_status->dovin, 1140u);
}
