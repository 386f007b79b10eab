/*
 * Runs achievements through whole requests against a test server: goals are met, listed, collected
 * and, when a day or a week ends, posted to the gift box. Achieving holds the requests and reads
 * the box and the play record. Achievements gives it a small content of its own whose coin amounts
 * tell who paid, while DailyRound plays the shipped tables and content. The clock, the store and
 * the last request carry over from step to step, so what was won, collected or posted earlier in a
 * test decides what it expects next.
 */
#include "server/achievements/AchievementAnswers.h"

#include "app/Folders.h"
#include "engine/base/Files.h"
#include "protocol/Account.h"
#include "protocol/Box.h"
#include "protocol/Home.h"
#include "protocol/Request.h"
#include "protocol/Unit.h"
#include "server/Server_test.h"
#include "server/account/PlayRecord.h"
#include "server/items/GiftBoxAnswers.h"
#include "server/missions/MissionAnswers.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_MissionEnemy.h"
#include "tables/rows/M_MissionWave.h"

using namespace eStatusCodeTable;
using namespace testing;
using server::Call;
using server::Play;

namespace {

using Get = AchievementGetRequestBody;
using Kind = Table::eID_ResourceCategory;

struct Achieving : ServerTest {
  auto list() {
    return send<AchievementListResultProtocol>("achievement/list", AchievementListRequestBody{});
  }
  // Gives just the status, so that refusals can be tested; a test that needs the answer's body
  // sends the request itself.
  int get(std::uint8_t type, std::uint16_t id) {
    return post("achievement/get", toJson(Get{type, id})).status;
  }
  auto poll() { return send<BaseIntervalResultProtocol>("base/interval", BaseIntervalRequestBody{}); }
  Play record() {
    return *send<PlayerPlayResultProtocol>("player/play", PlayerPlayRequestBody{}).u_play_main;
  }
  // Copies the box out of the store within a call, so the list doesn't change with later gifts.
  std::vector<bsNetResCommonGiftBox> gifts() {
    std::vector<bsNetResCommonGiftBox> all;
    change([&](Call& call) { all = call.own<server::GiftBox>().u_box; });
    return all;
  }
};

// Each pays as many coins as tell it from the others. The test begins on a Saturday.
struct Achievements : Achieving {
  // Builds the content as text: two main goals, one daily group and two weekly ones. A group pays
  // its base amount and its items 1 and 2 more, so group(1, 10) pays 10, 11 and 12 coins. The
  // content is set before the restart, and the player enters after it.
  Achievements() {
    const auto goal = [](int id, int target, int coins, const std::string& more) {
      return R"({"description":"…","type":10,"id":)" + std::to_string(id) + R"(,"judge_value":)" +
             std::to_string(target) + R"(,"num":)" + std::to_string(coins) + "," + more + "}";
    };
    const std::string wins = R"("judge_column":"pvp_win")";
    // Item ids are 2 * id - 1 and 2 * id, which keeps them apart between groups: 1 and 2 in the
    // first, 3 and 4 in the second. The items ask for 1 and 2 wins, and the group's own goal of 2
    // is reached when both are complete.
    const auto group = [&](int id, int coins) {
      return goal(id, 2, coins,
                  R"("items":[)" + goal(2 * id - 1, 1, coins + 1, wins) + "," +
                      goal(2 * id, 2, coins + 2, wins) + "]");
    };
    // The second main goal names the first as its condition, so it isn't listed until the first is
    // collected.
    content.set(R"({"main_achievements":[)" + goal(1, 1, 1, wins) + "," +
                goal(2, 2, 2, wins + R"(,"disp_cond_id":1)") + R"(],"daily_achievements":[)" + group(1, 10) +
                R"(],"weekly_achievements":[)" + group(1, 20) + "," + group(2, 20) + "]}");
    restart();
    enter("A");
  }
  // Raises the counter directly; no match is fought.
  void win() {
    change([](Call& call) { count(call, &Play::pvp_win); });
  }
  // Keeps the order of posting, which the tests compare, and skips gifts of other kinds.
  std::vector<int> coinsInTheBox() {
    std::vector<int> coins;
    for (const auto& gift : gifts())
      if (gift.type == Kind::eRovarCoin) coins.push_back(gift.num);
    return coins;
  }
};

// The game's own tables and content.
struct DailyRound : Achieving {
  // The reader of the packed files is set before the tables, and the content and the clock before
  // the restart. Beginning on a Monday makes fourteen days exactly two weeks.
  DailyRound() {
    gdTable::BuiltIn = [](const std::string& path) { return readBytes(Folders::packed() / path); };
    tables = [](gdTable& all) { all.CreateRegident(); };
    content = server::Content::shipped();
    content.set(R"({"skip_tutorial":true})");
    now = DateTime::of(2026, 1, 5, 8);  // a Monday
    restart();
    headers["x-uuid"] = "A";
    post("player/regist", R"({"player_name":"ナギ"})");
    logIn("A");
  }

  // Plays a mission to its end with rank 2 for the whole and for each wave. The kills are the rows
  // of MissionEnemy that belong to the enemy sets of these waves, so the result agrees with the
  // tables.
  void winMission(std::uint16_t id, std::uint8_t difficulty = 1) {
    now = now + TimeSpan::hours(1);
    const MissionStartRequestBody start{
        .mission_id = id, .difficulty = difficulty, .party_id = 1, .consume_type = 1};
    MissionResultRequestBody result{.mission_id = id, .difficulty = difficulty, .assessment_rank = 2};
    const auto started = send<MissionStartResultProtocol>("mission/start", start);
    for (const auto& [wave] : *started.wave_list) {
      result.wave_assessment_list.push_back({wave, 2});
      for (const auto& enemy : world->tables.MissionEnemy)
        result.mission_enemy_kill += enemy.enemy_grp_id == world->tables.MissionWave.Item(wave)->enemy_set_id;
    }
    send<MissionResultResultProtocol>("mission/result", result);
  }

  // What is paid for all that is ready of these kinds: of items by their id, of currencies by minus their
  // kind.
  std::map<int, int> paid;
  // Works on a list fetched earlier; id is the member that holds the id in this kind of record.
  // The reward is read from the last gift in the box, as a collected one is appended there.
  void collect(std::uint8_t type, const auto& records, auto id) {
    for (const auto& one : *records)
      if (one.comp_flag && !one.get_flag && get(type, one.*id) == SC_OK) {
        const auto gift = gifts().back();
        paid[gift.type == Kind::eItem ? gift.value : -gift.type] += gift.num;
      }
  }
};

}  // namespace

TEST_F(Achievements, AreCollectedOnceWhenListedAndComplete) {
  EXPECT_EQ(get(Get::TypeMain, 1), SC_Conflict) << "not complete";
  win();
  win();
  // Two wins complete main goal 1, the daily group with both items, and the weekly group whose
  // turn it is with both of its items. Main goal 2 is reached too but isn't counted while it isn't
  // listed.
  EXPECT_EQ(poll().achievement_count, 1 + 3 + 3);
  EXPECT_EQ(list().m_achievement_main->size(), 1u);
  EXPECT_EQ(get(Get::TypeMain, 2), SC_Conflict) << "not listed";
  EXPECT_EQ(get(9, 1), SC_Conflict);

  send<AchievementGetResultProtocol>("achievement/get", Get{Get::TypeMain, 1});
  // Repeating the request brings the same answer and no second gift: the box still holds one. The
  // second main goal is listed now.
  for (int time = 0; time < 2; ++time) {
    const auto got = *fromJson<AchievementGetResultProtocol::BODY>(again().body);
    EXPECT_EQ(got.box_count, 1);
    ASSERT_EQ(got.m_achievement_main->size(), 2u);
    EXPECT_TRUE(got.m_achievement_main->at(0).get_flag);
    EXPECT_FALSE(got.m_achievement_daily->at(0).get_flag) << "of another kind, with the same id";
    EXPECT_EQ(got.m_achievement_limit->size(), 2u);
  }
  // A group can be had before its items, since it asks whether they are complete and not whether
  // they were collected.
  EXPECT_EQ(get(Get::TypeDailyGrp, 1), SC_OK);
  EXPECT_EQ(get(Get::TypeMain, 1), SC_Conflict) << "collected";
  EXPECT_THAT(coinsInTheBox(), ElementsAre(1, 10));

  // Fills the box to 199, so the next reward makes it 200 and the one after that is refused. The
  // refused one must stay uncollected, or its reward would be lost.
  change([](Call& call) {
    while (call.own<server::GiftBox>().u_box.size() < 199) server::post(call, {Kind::eDovin, 0, 1}, "");
  });
  EXPECT_EQ(get(Get::TypeDaily, 1), SC_OK);
  EXPECT_EQ(get(Get::TypeDaily, 2), SC_ExceedBoxLimit);
  EXPECT_FALSE(list().m_achievement_daily->at(1).get_flag);
}

TEST_F(Achievements, BeginAnewWithTheirDayOrWeekAndPostWhatWasLeft) {
  win();
  win();
  ASSERT_EQ(get(Get::TypeDaily, 1), SC_OK);
  // Kept to see on Monday that another weekly group has taken its turn.
  const auto firstWeek = list().m_achievement_limit_grp->at(0);
  ASSERT_EQ(get(Get::TypeLimitGrp, firstWeek.achievement_limit_grp_id), SC_OK);

  // Sunday. The group (10) and the second item (12) of the day before were complete and left, so
  // they follow the collected 11 and 20. The week goes on, so its 21 and 22 aren't posted yet.
  // Main goal 1 is complete as well, but it has no end that would post its coin.
  now = now + TimeSpan::days(1);
  EXPECT_EQ(send<BaseDateResultProtocol>("base/date", BaseDateRequestBody{}).box_count, 4);
  EXPECT_THAT(coinsInTheBox(), ElementsAre(11, 20, 10, 12));
  // This win is the first of the day and the third of the week.
  win();
  EXPECT_EQ(list().m_achievement_daily->at(0).progress, 1u);
  EXPECT_EQ(list().m_achievement_limit->at(0).progress, 3u);
  EXPECT_EQ(get(Get::TypeDaily, 1), SC_OK);

  // Monday. Sunday's one win completed just the item that was collected, so that day posts
  // nothing, while the week posts its 21 and 22. The new weekly group begins at 0, and the main
  // goal keeps its 3.
  now = now + TimeSpan::days(1);
  logIn("A");
  const auto monday = list();
  EXPECT_THAT(coinsInTheBox(), ElementsAre(11, 20, 10, 12, 11, 21, 22));
  EXPECT_NE(monday.m_achievement_limit_grp->at(0).achievement_limit_grp_id,
            firstWeek.achievement_limit_grp_id);
  EXPECT_EQ(monday.m_achievement_limit->at(0).progress, 0u);
  EXPECT_EQ(monday.m_achievement_main->at(0).progress, 3u);
}

TEST_F(Achievements, AreCheckedLikeTheTables) {
  // One mistake in each, in this order: a column the play record doesn't have, a goal of 0, a
  // reward that isn't in the tables, and a condition that names the achievement itself.
  for (const char* wrong : {R"("judge_column":"pvp_wins","judge_value":1,"type":9)",
                            R"("judge_column":"pvp_win","judge_value":0,"type":9)",
                            R"("judge_column":"pvp_win","judge_value":1,"type":6,"value":999)",
                            R"("judge_column":"pvp_win","judge_value":1,"type":9,"disp_cond_id":1)"}) {
    content.set(R"({"main_achievements":[{"id":1,"num":1,"description":"…",)" + std::string(wrong) + "}]}");
    EXPECT_ANY_THROW(content.check(world->tables)) << wrong;
  }
}

TEST_F(Achievements, CountWhatReachesThePlayersHands) {
  const auto add = [&](const char* table, const char* rows) {
    ASSERT_EQ(world->tables.Find(table)->AddParams(rows), "");
  };
  // With these rows block 201 counts as a p_block, and code 1 creates equip 20, whose rarity of 3
  // leads to equip_create3.
  add("SkillBlock", R"([{"skillblock_id":201,"type":2}])");
  add("Equip", R"([{"equip_id":20,"rarity":3}])");
  add("Code", R"([{"code_id":1,"gene_type":2,"gene_id":20}])");
  change([](Call& call) {
    for (const bsNetResCommonReward& reward :
         {bsNetResCommonReward{Kind::eUnit, 5, 3},  // new, awake, full
          {Kind::eSkillBlock, 101, 2},
          {Kind::eSkillBlock, 102, 1},
          {Kind::eSkillBlock, 201, 2},
          {Kind::eCode, 1, 1},
          {.type = Kind::eInchip, .value = 101, .num = 2, .param_rank = 5},
          {Kind::eInchip, 101, 1},
          {Kind::eInchip, 101, 9},  // finds no room
          {Kind::eSpCard, 2, 4},
          {Kind::eDia, 0, 6},
          {Kind::eRovarCoin, 0, 7},
          {Kind::eCardTicket, 0, 8}})
      server::post(call, reward, "");
  });
  // A reward that is still in the box isn't counted; it counts when it is taken.
  EXPECT_EQ(record().get_dia, 0u);
  BoxGetRequestBody all;
  for (const auto& gift : gifts()) all.box_no_list.push_back(gift.box_no);
  // The second time these gifts are gone, so nothing may be counted again.
  for (int time = 0; time < 2; ++time) post("box/get", toJson(all));
  for (const std::uint16_t card : {1, 2})  // the first one comes back from the party
    post("unit/party", toJson(UnitPartyRequestBody{1, {{1, 1, 1, 2, 3, 4, card}}}));
  for (int time = 0; time < 2; ++time) post("equip/create", R"({"code_id":1})");  // there is one plan
  post("item/sale", R"({"item_id":101,"num":2})");
  post("item/sale", R"({"item_id":101,"num":9})");
  post("mission/start", R"({"mission_id":11,"difficulty":1,"party_id":1,"consume_type":1})");
  post("mission/result", toJson(MissionResultRequestBody{.mission_id = 11,
                                                         .difficulty = 1,
                                                         .spcard_flag = 1,
                                                         .assessment_rank = 3,
                                                         .mission_enemy_kill = 2,
                                                         .wave_assessment_list = {{111, 3}, {112, 3}}}));

  // Two of block 101 make one a_block_get and one a_block_awake, and 102 is the second
  // a_block_get. The inchips are 2 + 1 without the 9 that find no room, and the 2 of param_rank 5
  // are the inchip_s_get. The card that comes back from the party isn't counted as a new one.
  const std::map<std::string, std::uint32_t> expected{
      {"unit_total_get", 5},     {"unit_get2", 5},       {"unit_awake2", 1},
      {"a_block_get", 2},        {"a_block_awake", 1},   {"p_block_get", 1},
      {"equip_create3", 1},      {"inchip_get", 3},      {"inchip_s_get", 2},
      {"spcard_get1", 1 + 4},    {"spcard_use", 1},      {"get_dia", 6 + 10},
      {"get_rovar_coin", 7},     {"get_card_ticket", 8}, {"get_dovin", 1000 + 100 + 201},
      {"mission_play", 1},       {"mission_clear", 1},   {"mission_normal_clear", 1},
      {"mission_enemy_kill", 2}, {"player_rank", 2},     {"unit_max_lv", 2},
      {"unit_max_friendly", 20}, {"avatar_max_lv", 2},   {"equip_max_lv", 1},
      {"a_block_max_lv", 1},     {"inchip_max_lv", 1}};
  // Holds whatever isn't 0, so the comparison also fails if a counter moved that isn't expected
  // to. The date is left out as it is no count.
  std::map<std::string, std::uint32_t> moved;
  const auto columns = json::members(toJson(record()));
  for (const auto& [name, value] : *columns)
    if (name != "in_date" && value != "0") moved[name] = std::stoul(value);
  EXPECT_THAT(moved, ContainerEq(expected));
}

TEST_F(DailyRound, EarnsThePace) {
  for (int day = 0; day < 14; ++day) {
    post("base/date");
    ASSERT_EQ(post("request/start", R"({"request_id":1,"unit_id":1})").status, SC_OK);
    now = now + TimeSpan::minutes(3);
    ASSERT_EQ(post("request/result", R"({"request_id":1})").status, SC_OK);
    for (int mission = 0; mission < 3; ++mission) winMission(10011);
    // One list serves the four kinds, since collecting an item doesn't change whether its group is
    // complete.
    const auto all = list();
    collect(Get::TypeDaily, all.m_achievement_daily, &bsNetResCommonAchievementDaily::achievement_daily_id);
    collect(Get::TypeDailyGrp, all.m_achievement_daily_grp,
            &bsNetResCommonAchievementDailyGrp::achievement_daily_grp_id);
    collect(Get::TypeLimit, all.m_achievement_limit, &bsNetResCommonAchievementLimit::achievement_limit_id);
    collect(Get::TypeLimitGrp, all.m_achievement_limit_grp,
            &bsNetResCommonAchievementLimitGrp::achievement_limit_grp_id);
    // Emptied so that the gifts of fourteen days don't reach the limit of the box; their sums are
    // in paid already.
    change([](Call& call) { call.own<server::GiftBox>().u_box.clear(); });
    // 24 + 8 hours from the start of this day are 8 hours into the next, however far the missions
    // have moved the clock.
    now = server::startOf(server::Period::Daily, now) + TimeSpan::hours(24 + 8);
  }
  // What a day pays comes 14 times and what a week pays twice: 126 + 50 = 176 dia, 420 + 200 = 620
  // coins and 28 + 10 = 38 card tickets.
  EXPECT_THAT(paid, UnorderedElementsAre(Pair(-Kind::eDia, 14 * 9 + 2 * 25),
                                         Pair(-Kind::eRovarCoin, 14 * 30 + 2 * 100),
                                         Pair(-Kind::eCardTicket, 14 * 2 + 2 * 5), Pair(5, 14), Pair(7, 2)));
}

TEST_F(DailyRound, TheFirstIslandPaysForAMultiDraw) {
  for (std::uint16_t mission = 10011; mission <= 10016; ++mission) winMission(mission);
  // Collecting an achievement can bring the one that waited for it into the list, so the list is
  // fetched anew in each round.
  for (int link = 0; link < 4; ++link)
    collect(Get::TypeMain, list().m_achievement_main, &bsNetResCommonAchievementMain::achievement_main_id);
  EXPECT_GE(paid[-Kind::eDia], 50);
}

TEST_F(DailyRound, AHardMissionCountsApart) {
  for (std::uint16_t mission = 10011; mission <= 10016; ++mission) winMission(mission);
  winMission(10011, 2);
  const Play play = record();
  EXPECT_THAT((std::vector{play.mission_clear, play.mission_normal_clear, play.mission_hard_clear}),
              ElementsAre(7, 6, 1));
}
