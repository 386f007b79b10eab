/*
 * Plays missions through the server's requests, with a clock and tables that a test can change. A
 * typical test enters as a new player, starts mission 11 and sends a result, then looks at the
 * reply or at the stored player. The change calls put a player into a state that would take long
 * to reach, or into one that an older server left behind. What is checked most is that stamina,
 * pay and counts happen once, also when requests are repeated or the tables change in between.
 */
#include "server/missions/MissionAnswers.h"
#include "gvg/LoadedMaster.h"
#include "gvg/formats/MasterFile.h"
#include "protocol/Account.h"
#include "protocol/Unit.h"
#include "server/Server_test.h"
#include "server/account/PlayRecord.h"
#include "server/items/GiftBoxAnswers.h"

using namespace eStatusCodeTable;
using namespace testing;
using server::Call;
using server::Reply;

namespace {

constexpr const char* firstMission = R"({"mission_id":11,"difficulty":1,"party_id":1,"consume_type":1})";

// Gives both waves of mission 11 the rank of the whole, in the order in which the start draws
// them, since a result with other waves is refused. Rank 5 is the best, and 1 is a loss.
MissionResultRequestBody resultOf(std::uint8_t rank) {
  return {.mission_id = 11,
          .difficulty = 1,
          .assessment_rank = rank,
          .wave_assessment_list = {{111, rank}, {112, rank}}};
}

}  // namespace

TEST_F(ServerTest, TheBattleMasterFollowsTheTablesThatArePublished) {
  // A copy, because hash() returns a reference and the value from before the change is needed.
  const std::string hash = world->battle.hash();
  // Ties the name in the published data to the Mission table, so that the new row ends up there.
  world->tables.Find("MasterInfo")
      ->AddParams(R"([{"key":1,"server_name":"m_mission","field_name":"Mission"}])");
  world->publish(DateTime::of(2026, 2, 1), R"({"m_mission":[{"mission_id":11,"turn":12}]})");
  EXPECT_NE(world->battle.hash(), hash);
  // Reads the file back, to show that the new turn limit is in the file and not only that the hash
  // differs.
  EXPECT_EQ((*gvg::readMaster(world->battle.file()))->missions[11].turns, 12);
}

// Follows one player through a win, a repeated request, a second win at a higher price, a lack of
// stamina and the next mission. The steps build on each other, so the sums carry on from step to
// step.
TEST_F(ServerTest, MissionsCostStaminaAndPay) {
  enter("A");
  MissionStartRequestBody mission{.mission_id = 11, .difficulty = 1, .party_id = 1, .consume_type = 1};
  auto begin = [&] { return send<MissionStartResultProtocol>("mission/start", mission); };
  auto end = [&](std::uint8_t rank) {
    return send<MissionResultResultProtocol>("mission/result", resultOf(rank));
  };
  const auto started = begin();
  EXPECT_EQ(started.u_status->stamina, 30u - 13);
  // One point comes back in three minutes, so the 13 points that were spent take 39.
  EXPECT_EQ(started.u_status->stamina_recovery_date, now + TimeSpan::minutes(3 * 13));
  ASSERT_EQ(started.wave_list->size(), 2u);
  // The first start named no hash, so the reply has the address. The hash is sent from then on,
  // and the second start gets an empty one.
  EXPECT_EQ(started.master_url, world->address + server::BattleMaster::path);
  mission.master_hash = started.master_hash;

  // Both waves are won, but 6 is above the best rank. The refusal leaves the mission under way,
  // which is why the proper result below is still accepted.
  const MissionResultRequestBody boast{
      .mission_id = 11, .difficulty = 1, .assessment_rank = 6, .wave_assessment_list = {{111, 5}, {112, 5}}};
  EXPECT_EQ(post("mission/result", toJson(boast)).status, SC_CheatedMission);

  const auto won = end(5);
  EXPECT_EQ(won.u_status->player_rank, 2u);
  EXPECT_EQ(won.u_status->dovin, 1000u + 201);
  EXPECT_EQ(won.u_status->free_dia, 1u + 5 + 10) << "for the ranks A and S, and a new friend";
  EXPECT_EQ(won.u_avatar->at(0).lv, 2);
  EXPECT_EQ(won.u_avatar->at(0).pt_qel, 10u + 2);
  EXPECT_EQ(won.u_unit->at(0).lv, 2);
  EXPECT_EQ(won.u_unit->at(0).friendly, 20u);
  ASSERT_EQ(won.m_mission_treasure->size(), 1u);
  EXPECT_EQ(won.u_item->at(0).num, 5u + 2);
  EXPECT_THAT(*won.get_skillblock_list, ElementsAre(Field(&bsNetResCommonGetSkillBlock::skillblock_id, 102)));
  EXPECT_EQ(won.u_mission->at(0).max_clear_rank, 5u);

  // again() stands for a device that lost the reply: it gets the same treasures, and the dovin
  // stay at 1201. The same result as a new request is refused instead.
  const auto lost = *fromJson<MissionResultResultProtocol::BODY>(again().body);
  EXPECT_EQ(toJson(lost.m_mission_treasure), toJson(won.m_mission_treasure));
  EXPECT_EQ(lost.u_status->dovin, 1201u);
  EXPECT_EQ(post("mission/result", toJson(resultOf(5))).status, SC_CheatedMission) << "nothing was started";

  // More stamina, better pay; a rank is rewarded once, the second time that it was cleared too.
  mission.consume_type = 2;
  const auto second = begin();
  EXPECT_EQ(second.master_url, "") << "the client has it";
  const auto paid = end(5);
  EXPECT_EQ(paid.m_mission_treasure->size(), 2u);
  EXPECT_EQ(paid.u_status->dovin, 1201u + 301);
  // Rank 5 was already reached, so no rank reward is due; what remains is the one for the second
  // clear.
  EXPECT_THAT(*paid.m_mission_clear_reward,
              ElementsAre(Field(&Table::M_MissionClearReward::Param::clear_cnt, 2)));

  const Reply tired = post("mission/start", toJson(mission));
  EXPECT_EQ(tired.status, SC_StaminaShortage);
  // A refused start still tells the stamina, and it is the same as before.
  EXPECT_EQ(fromJson<MissionStartResultProtocol::BODY>(tired.body)->u_status->stamina,
            paid.u_status->stamina);
  // At three minutes a point, four hours are worth 80 points, so stamina is no longer what could
  // stop the start.
  now = now + TimeSpan::hours(4);
  EXPECT_EQ(post("mission/start", toJson(mission)).status, SC_OK);

  now = now + TimeSpan::hours(1);
  mission = {.mission_id = 12, .difficulty = 1, .party_id = 1, .consume_type = 1};
  EXPECT_EQ(begin().wave_list->size(), 1u) << "open by now";
}

// Changes the party between two equal starts. The repeat takes the new party with its card but
// keeps the waves, the payment and the single play.
TEST_F(ServerTest, AStartThatIsTriedAnewCountsOnce) {
  enter("A");
  MissionStartRequestBody mission{.mission_id = 11, .difficulty = 1, .party_id = 1, .consume_type = 1};
  const auto first = send<MissionStartResultProtocol>("mission/start", mission);
  mission.master_hash = first.master_hash;
  send<UnitPartyResultProtocol>("unit/party", UnitPartyRequestBody{1, {{1, 1, 1, 2, 3, 4, 1}}});
  const auto again = send<MissionStartResultProtocol>("mission/start", mission);
  // The waves are drawn by chance, so equal lists show that the second start didn't draw again.
  EXPECT_EQ(toJson(*again.wave_list), toJson(*first.wave_list));
  EXPECT_EQ(post("mission/spcard", toJson(MissionSpcardRequestBody{1})).status, SC_OK)
      << "it sets out with the party of now";

  const auto won = send<MissionResultResultProtocol>("mission/result", resultOf(5));
  EXPECT_EQ(won.u_mission->at(0).play_cnt, 1u);
  // Points beyond the full bar are kept apart in stamina_over, so only the sum shows what a start
  // has cost.
  const auto total = [](const auto& reply) { return reply.u_status->stamina + reply.u_status->stamina_over; };
  EXPECT_EQ(total(send<MissionStartResultProtocol>("mission/start", mission)), total(won) - 13)
      << "after its result the same start is a new one";
}

TEST_F(ServerTest, ADearerPartyPaysTheRestOfAStartThatIsTriedAnew) {
  // With a cost of 10, this unit makes the party cost 20 instead of 13.
  world->tables.Find("Unit")->AddParams(R"([{"unit_id":5,"lv_type":1,"lv_param_type":1,"lv_max":3,
                                             "skillset_id":1,"cost":10,"rarity":2}])");
  enter("A");
  change([](Call& call) { give(call, {.type = 1, .value = 5, .num = 1}); });
  const auto startWith = [&](std::uint16_t unit_id) {
    send<UnitPartyResultProtocol>("unit/party", UnitPartyRequestBody{1, {{1, 1, unit_id, 2, 3, 4}}});
    return post("mission/start", firstMission).status;
  };
  // The second number is the stamina spent so far. The dearer party adds 7 to the 13, going back
  // to the cheaper one returns nothing, and the dearer one is then paid for already.
  for (const auto& [unit_id, paid] : {std::pair(1, 13u), {5, 20u}, {1, 20u}, {5, 20u}}) {
    EXPECT_EQ(startWith(static_cast<std::uint16_t>(unit_id)), SC_OK);
    EXPECT_EQ(player().u_status->stamina, 30 - paid) << unit_id;
  }

  const auto full = [&] {
    DateTime date;
    change([&](Call& call) { date = call.player.u_status.stamina_recovery_date; });
    return date;
  };
  const DateTime before = full();
  // Half a second is less than one point takes. A start that spends nothing must not move the time
  // at which the stamina is full.
  now = now + TimeSpan::seconds(0.5);
  EXPECT_EQ(startWith(5), SC_OK);
  EXPECT_EQ(full(), before) << "repeating it brings nothing back sooner";
}

// Spends stamina while the clock is 30 days ahead and then sets it back. The date of recovery then
// lies far in the future, but the player must not have to wait for it.
TEST_F(ServerTest, StaminaOutlivesAWrongClock) {
  enter("A");
  now = now + TimeSpan::days(30);
  post("base/date");
  EXPECT_EQ(post("mission/start", firstMission).status, SC_OK);
  now = now - TimeSpan::days(30);
  post("base/date");
  EXPECT_EQ(player().u_status->stamina, 30u - 13);
  // The 13 missing points take 39 minutes, so after an hour the bar is full.
  now = now + TimeSpan::hours(1);
  EXPECT_EQ(player().u_status->stamina, 30u);
}

TEST_F(ServerTest, MissionsGoIntoThePlayRecord) {
  const DateTime registered = now;
  enter("A");
  now = now + TimeSpan::hours(1);
  // Starts 5 below the largest 32-bit number, so the first 6 already pass it. The count has to
  // stay at the top instead of beginning again from 0.
  change([](Call& call) { call.own<server::PlayRecord>().u_play_main.mission_extra = 0xffff'fffa; });
  // A best win, a loss and a lesser win. The loss has the highest damage, so the 90 below shows
  // that lost missions count for it as well.
  for (const auto& [rank, damage] : {std::pair<std::uint8_t, std::uint32_t>{5, 70}, {1, 90}, {3, 80}}) {
    MissionResultRequestBody result = resultOf(rank);
    result.mission_max_dmg = damage;
    result.mission_skill_finish = 1, result.mission_atk = 2, result.mission_heal = 3;
    result.mission_support = 4, result.mission_cmd = 5, result.mission_extra = 6;
    ASSERT_EQ(post("mission/start", firstMission).status, SC_OK);
    send<MissionResultResultProtocol>("mission/result", result);
    // A repeated request gets its reply but must not be counted a second time.
    EXPECT_EQ(again().status, SC_OK);
  }
  // A start that is refused must not raise mission_play, which stays at 3 below.
  EXPECT_EQ(post("mission/start", R"({"mission_id":12})").status, SC_BadRequest);
  const auto r = *send<PlayerPlayResultProtocol>("player/play", PlayerPlayRequestBody{}).u_play_main;
  EXPECT_EQ(r.in_date, registered);
  // Three starts, two wins among the ranks 5, 1 and 3, one best rank, and the highest damage
  // instead of a sum.
  EXPECT_THAT((std::vector{r.mission_play, r.mission_clear, r.mission_s_comp, r.mission_max_dmg}),
              ElementsAre(3, 2, 1, 90));
  // Three results with 1, 2, 3, 4 and 5 deeds make 3, 6, 9, 12 and 15; a lost mission counts here
  // too.
  EXPECT_THAT((std::vector{r.mission_skill_finish, r.mission_atk, r.mission_heal, r.mission_support,
                           r.mission_cmd, r.mission_extra}),
              ElementsAre(3, 6, 9, 12, 15, 0xffff'ffff));
}

TEST_F(ServerTest, OnlyAStartedMissionIsResumedOrTakesACard) {
  enter("A");
  const std::string hash = world->battle.hash();
  const auto resumes = [&](const std::string& with) {
    return send<MissionRestartResultProtocol>("mission/restart", MissionRestartRequestBody{with}).is_match;
  };
  const auto play = [&](std::uint16_t card) {
    return post("mission/spcard", toJson(MissionSpcardRequestBody{card})).status;
  };
  // The first party has no card, and the second one has card 1.
  send<UnitPartyResultProtocol>("unit/party",
                                UnitPartyRequestBody{1, {{1, 1, 1, 2, 3, 4, 0}, {2, 1, 1, 2, 3, 4, 1}}});
  EXPECT_FALSE(resumes(hash));
  EXPECT_EQ(play(1), SC_CheatedMission);

  post("mission/start", firstMission);
  // Card 0 equals the empty slot of the first party and still has to be refused.
  EXPECT_EQ(play(0), SC_CheatedMission);
  EXPECT_EQ(play(1), SC_CheatedMission) << "the other party has it";
  // A version of the hash alone lacks the engine's number, so it differs from the present one
  // although the tables are the same.
  const auto byOlderEngine = [&](Call& call) { call.own<server::Missions>().battle_version = hash; };
  change(byOlderEngine);
  post("mission/start", R"({"mission_id":11,"difficulty":1,"party_id":2,"consume_type":1})");
  // The former 13 came back before the new 13 were taken; without that, 4 would be left.
  EXPECT_EQ(player().u_status->stamina, 30u - 13) << "the former one couldn't go on, and costs nothing";
  // The mission has to outlast a restart of the server, as it is kept with the player.
  restart();
  post("base/auth");
  EXPECT_TRUE(resumes(hash));
  EXPECT_FALSE(resumes("older"));
  EXPECT_EQ(play(2), SC_CheatedMission);
  EXPECT_EQ(play(1), SC_OK);
  // Asking twice is fine, because the card stays in the party until a result says that it was
  // played.
  EXPECT_EQ(play(1), SC_OK);
  EXPECT_EQ(player().u_party->at(1).spcard_id, 1);

  MissionResultRequestBody result = resultOf(5);
  result.spcard_flag = 1;
  EXPECT_EQ(send<MissionResultResultProtocol>("mission/result", result).u_party->at(0).spcard_id, 0);
  EXPECT_FALSE(resumes(hash));

  EXPECT_EQ(post("mission/start", firstMission).status, SC_OK);
  change(byOlderEngine);
  EXPECT_FALSE(resumes(hash));
}

TEST_F(ServerTest, AMissionThatCannotGoOnWithNewerTablesCostsNothing) {
  enter("A");
  world->tables.Find("MasterInfo")
      ->AddParams(R"([{"key":1,"server_name":"m_mission","field_name":"Mission"}])");
  const auto stamina = [&] { return player().u_status->stamina + player().u_status->stamina_over; };
  // The second round takes away what an older server didn't store, so the stamina that comes back
  // has to be reckoned from the mission and the party.
  for (const bool isFromOlderServer : {false, true}) {
    const std::string hash = world->battle.hash();
    EXPECT_EQ(post("mission/start", firstMission).status, SC_OK);
    EXPECT_LT(stamina(), 30);
    if (isFromOlderServer)
      change([](Call& call) {
        call.own<server::Missions>().stamina.reset();
        call.own<server::Missions>().battle_version.clear();
      });
    // Another number in each round, so that the hash changes both times. Mission 99 isn't the one
    // under way: a change anywhere in the battle tables ends it.
    const std::string turns = isFromOlderServer ? "2" : "1";
    world->publish(DateTime::of(2026, 2, 1), R"({"m_mission":[{"mission_id":99,"turn":)" + turns + "}]}");
    post("base/auth");
    // The first request gives the stamina back and ends the mission; the second must not give it
    // again.
    for (int repeat = 0; repeat < 2; ++repeat) {
      EXPECT_FALSE(
          send<MissionRestartResultProtocol>("mission/restart", MissionRestartRequestBody{hash}).is_match);
      EXPECT_EQ(stamina(), 30);
    }
    EXPECT_EQ(post("mission/result", toJson(resultOf(5))).status, SC_CheatedMission);
  }
}

TEST_F(ServerTest, ChestsHoldNoSkillBlockThatIsAwakenedToTheEnd) {
  enter("A");
  // The weight is so large that this row is practically always drawn while it is in the chest.
  world->tables.Find("MissionTreasure")
      ->AddParams(R"([{"mission_treasure_id":99,"result_reward_grp_id":104,"type":2,"value":101,"num":1,"weight":1000000}])");
  std::vector<std::uint8_t> awakened;
  for (int mission = 0; mission < 4; ++mission) {
    change([](Call& call) { call.player.u_status.stamina = 30; });
    post("mission/start", firstMission);
    const auto won = send<MissionResultResultProtocol>("mission/result", resultOf(5));
    ASSERT_EQ(won.m_mission_treasure->size(), 1u);
    awakened.push_back(won.m_mission_treasure->at(0).mission_treasure_id == 99);
  }
  // The first win awakens block 101 to its end. From then on the row is taken out before the draw,
  // and another treasure comes instead.
  EXPECT_THAT(awakened, ElementsAre(1, 0, 0, 0));
  EXPECT_EQ(player().u_skill_block->at(0).lv_max, 15);
}

TEST_F(ServerTest, OnAnIsleThatDriftsOnOnlyWinsFindChests) {
  enter("A");
  // Gives the first wave the same group for the ranks C and S, so a chest is there for a loss and
  // for a win.
  world->tables.Find("MissionWave")
      ->AddParams(R"([{"mission_wave_id":111,"mission_id":11,"difficulty":1,"wave_num":1,
                       "result_reward_grp_id_c":104,"result_reward_grp_id_s":104}])");
  const auto chestsAfter = [&](std::uint8_t last) {
    change([](Call& call) { call.player.u_status.stamina = 30; });
    post("mission/start", firstMission);
    MissionResultRequestBody result = resultOf(last);
    // The first wave is always won and only the last one varies, which is how a player leaves a
    // mission halfway.
    result.wave_assessment_list[0].assessment_rank = 5;
    return send<MissionResultResultProtocol>("mission/result", result).m_mission_treasure->size();
  };
  constexpr std::uint8_t left = 1, won = 5;
  EXPECT_EQ(chestsAfter(left), 1u);
  // This condition is what makes driftsOn true for the mission's area. Before it, a loss still
  // brought the chest of the wave that was won.
  world->tables.Find("MissionAreaCondition")
      ->AddParams(R"([{"mission_area_condition_id":1,"mission_area_id":11,"condition_identification":2,
                       "condition_type":5,"condition_value":5}])");
  EXPECT_EQ(chestsAfter(left), 0u);
  EXPECT_EQ(chestsAfter(won), 1u);
}

TEST_F(ServerTest, CompanionsTeachNoSkillBlockThatIsAwakenedToTheEnd) {
  enter("A");
  world->tables.Find("AwakeGetSkillBlock")
      ->AddParams(R"([{"aw_get_skillblock_id":2,"unit_id":2,"skillblock_id":101,"get_rate":1000}])");
  // Block 102 is the one that a win teaches in the test of stamina and pay. Given beforehand, it
  // has nothing more to bring, so it is passed over and 101 is taught.
  change([](Call& call) { give(call, {.type = 2, .value = 102, .num = 1}); });
  post("mission/start", firstMission);
  const auto won = send<MissionResultResultProtocol>("mission/result", resultOf(5));
  EXPECT_THAT(*won.get_skillblock_list, ElementsAre(Field(&bsNetResCommonGetSkillBlock::skillblock_id, 101)));
}

TEST_F(ServerTest, AResultThatDoesNotFitThePlayerIsRefused) {
  // In turn: no record of the mission, an avatar type that the tables don't have, and a unit with
  // an unknown id in place of one that set out.
  const std::function<void(Call&)> flaws[] = {
      [](Call& call) { call.own<server::Missions>().u_mission.clear(); },
      [](Call& call) { call.player.u_avatar.at(0).avatar_qel_type_id = 77; },
      [](Call& call) { call.player.u_party.at(0).unit_id4 = call.player.u_unit.at(3).unit_id = 77; }};
  std::string device;
  for (const auto& flaw : flaws) {
    // The name grows to A, AA and AAA, so each flaw meets a new player.
    enter(device += "A");
    post("mission/start", firstMission);
    change(flaw);
    EXPECT_THAT(post("mission/result", toJson(resultOf(5))).status, AnyOf(SC_CheatedMission, SC_BadRequest));
    // The refusal has to leave the player unpaid, whichever check it comes from.
    EXPECT_EQ(player().u_status->dovin, 1000u);
  }
}

TEST_F(ServerTest, DovinOfAMissionThatPassTheLimitWaitInTheBox) {
  enter("A");
  // The mission pays 201, one more than there is room for. Nothing is split: the balance stays as
  // it was, and the whole sum goes into the box.
  const std::uint32_t nearly = server::Limits().dovin_max - 200;
  change([&](Call& call) { call.player.u_status.dovin = nearly; });
  post("mission/start", firstMission);
  EXPECT_EQ(send<MissionResultResultProtocol>("mission/result", resultOf(5)).u_status->dovin, nearly);
  change([](Call& call) {
    const auto& gift = call.own<server::GiftBox>().u_box.back();
    EXPECT_EQ(std::pair(int{gift.type}, gift.num), std::pair(8, 201u));
  });
}
