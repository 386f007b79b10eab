/*
 * Builds missions, enemies and parties through CMissionManager from small tables and one reply of
 * the server, and compares the fields of the fighters with values worked out from those rows. The
 * fixture loads the tables and a player with two avatars, and each test then changes little before
 * it calls a builder. Most failures come from ids that have no row, such as unit 99 or wave 72.
 * The last test fills the shared tables too, because createSingleBattleAvatas takes none as an
 * argument.
 */
#include "entities/CMissionManager.h"

#include <gmock/gmock.h>

#include "data/Data_test.h"
#include "data/gdParty.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataUnit.h"
#include "data/gdUserGeneral.h"
#include "protocol/Session.h"
#include "tables/AnyTable.h"

namespace btl {
namespace {

using testing::ElementsAre;
using Builder = CMissionManager;

// It is a function of its own because ASSERT_EQ returns from the function around it, which a
// constructor doesn't allow.
void fill(gdTable& tables) {
  const std::pair<const char*, const char*> rows[] = {
      {"Mission", R"([{"mission_id":1,"mission_stage_id":1,"wave":1},
                      {"mission_id":7,"mission_stage_id":5,"wave":2,"turn":30,"background":190003,"name":"森"}])"},
      {"MissionWave", R"([{"mission_wave_id":71,"enemy_set_id":4},{"mission_wave_id":80,"enemy_set_id":8},
                          {"mission_wave_id":1000,"enemy_set_id":3,"last_wave_type":2,"param_hp":50,"param_mem":4,"param_atk":3}])"},
      {"MissionEnemy",
       R"([{"mission_enemy_id":1,"enemy_grp_id":3,"unit_id":5,"lv":4,"ai_id":11,"wait_time":600,"cmd_input_num":2,
                            "cmd_basic_value":60,"cmd_basic_value_non":10},
                           {"mission_enemy_id":2,"enemy_grp_id":4,"unit_id":99},{"mission_enemy_id":3,"enemy_grp_id":3,"unit_id":5}])"},
      {"LvParam", R"([{"lv_param_id":1,"lv_lower":1,"lv_upper":1,"inc_hp":10,"inc_tec":1},
                      {"lv_param_id":2,"lv_lower":3,"lv_upper":9,"inc_hp":100}])"},
      {"Unit",
       R"([{"unit_id":5,"name1":"きのこ","hp":200,"tec":1,"tou":2,"pow":3,"spd":4,"sen":5,"men":6,"atk":30,"cost":8,"turn":3,
                    "qel_mani_lv":7,"skillset_id":1,"skillblock_id2":1,"init_skillset_id":40,"aw_skillset_id1":41,
                    "aw_skillset_id2":42,"aw_skillset_id4":44}])"},
      {"Equip", R"([{"equip_id":1,"atk":16,"def":8,"turn":200,"param_effect":900,"skillset_id":1},
                    {"equip_id":2,"rarity":4,"turn":250,"atk_attr":2,"ref_param":3,"param_effect":1100,"skillset_id":2},
                    {"equip_id":3,"skillset_id":45}])"},
      {"SkillBlock",
       R"([{"skillblock_id":1,"type":1,"cmd_type":2,"turn":350,"need_mop":45,"limit_use_cnt":5,"skillset_id":101},
                         {"skillblock_id":2,"type":1,"qel_enha_need_lv":1},{"skillblock_id":3,"type":1},{"skillblock_id":4,"type":1},
                         {"skillblock_id":5,"type":2,"skillset_id":105}])"},
      {"Inchip", R"([{"inchip_id":6,"effect_id":306}])"},
      {"SpCard", R"([{"spcard_id":2,"cmd_type":7,"turn":2,"skillset_id":202,"use_limit_id":9}])"}};
  // AddParams answers with the text of an error, so anything but an empty text ends the filling.
  // Within the fixture's constructor such a fatal failure also makes gtest skip the body of the
  // test.
  for (const auto& [table, json] : rows) ASSERT_EQ(tables.Find(table)->AddParams(json), "");
}

struct Builders : testing::Test {
  Builders() {
    fill(tables);
    received<PlayerExchange>(R"({
      "u_avatar":[{"avatar_no":1,"lv":3,"btl_power":100,"hp":900,"pow":10,"equip1":11,"sub_equip2":12,"etc_equip4":12,"am_no_single":1,
        "u_skillblock_position":[{"am_no":1,"skillblock_id":1},{"am_no":1,"skillblock_id":2},{"am_no":1,"skillblock_id":3},
                                 {"am_no":1,"skillblock_id":4},{"am_no":1,"skillblock_id":5}]},{"avatar_no":2,"hp":1}],
      "u_equip":[{"equip_no":11,"equip_id":2,"atk":40,"charge_mop":20,"inc_pow":5},{"equip_no":12,"equip_id":3,"def":9}],
      "u_skill_block":[{"skillblock_id":1,"name":"わざ","btl_power":7,"turn":260,"need_mop":30,"use_cnt":6,"slot2":21},
                       {"skillblock_id":2,"btl_power":1000}],
      "u_inchip":[{"inchip_no":21,"inchip_id":6,"turn":50,"need_mop":3}],
      "u_unit":[{"unit_id":5,"lv":9,"hp":333,"awake_cnt":1}]})");
    gdUserData::General().PlayerId = 77;
    gdUserData::General().SetPlayerName("たびびと");
    // The 0 is an empty place among the units: only unit 5 joins the avatar, so this party makes 2
    // fighters.
    party.avatar_no = 1, party.unit_id = {0, 5}, party.spcard_id = 2;
  }
  TestData data;
  gdTable tables;  // not the client's, which stay empty
  gdParty party;
};

TEST_F(Builders, MakeAMissionOnlyWithAllItsWaves) {
  // Mission 7 has two waves, so the third id is left over. 72 has no MissionWave row, which does
  // no harm at the end of the list.
  const std::uint32_t waves[] = {71, 1000, 72};
  const auto mission = Builder::createMissionInfo(tables, 7, waves);
  ASSERT_EQ(mission->info.size(), 2u);
  EXPECT_EQ(std::tuple(mission->mission_type, mission->max_turn, mission->info[1].background,
                       mission->info[1].last_wave_type),
            std::tuple(EMissionType::eMissionType_Single, 30, 190003, SBattleInfo::ELastWaveType::eLastBoss));
  EXPECT_EQ(Builder::createMissionInfo(tables, 1, {})->mission_type, EMissionType::eMissionType_GuildBattle);
  EXPECT_FALSE(Builder::createMissionInfo(tables, 7, std::span(waves).first(1)));
  // Now the ids are 1000 and 72, and the one without a row is needed.
  EXPECT_FALSE(Builder::createMissionInfo(tables, 7, std::span(waves).last(2)));
  EXPECT_FALSE(Builder::createMissionInfo(tables, 8, waves));
}

TEST_F(Builders, MakeEnemiesOfTheirLevelWithTheWavesBonuses) {
  const auto enemies = Builder::createMisionEnemyListFromMissionWaveID(tables, 1000, 0, 4);
  ASSERT_EQ(enemies->size(), 2u);
  const SBattleParam& p = enemies->at(0).param;
  EXPECT_EQ(std::pair(p.avatar_id, enemies->at(1).id()), std::pair(99'026'000L, 99'026'001L));
  // Unit 5 has 200 hp. On the way to level 4 the rows for levels 1 and 3 add 10 and 100, and the
  // wave's param_hp adds 50, which makes 360. The attack is 30 and the wave's param_atk of 3.
  EXPECT_EQ(std::tuple(p.bs.hp, p.bs_max.hp, p.bs.op, p.equipAttack), std::tuple(360, 360, 0, 33))
      << "level 2 has no row";
  // The row for level 1 raises tec from 1 to 2, and the wave's param_mem raises men from 6 to 10.
  // The other four are the unit's own.
  EXPECT_THAT(p.bs.st, ElementsAre(2, 2, 3, 4, 5, 10));
  EXPECT_THAT(p.aiParam, ElementsAre(600, 60, 0, 0, 0, 10, 4600, 0));
  // An enemy gets the skill sets of its awakenings without having awakened; compare the player's
  // unit in the next test.
  EXPECT_THAT(p.equip_efficacy_id, ElementsAre(0, 40, 41, 42, 0, 0, 44, 0, 0, 0));
  // The unit names its block in skillblock_id2, yet it becomes the first command. Its turn of 350
  // is in hundredths and is cut to 3.
  EXPECT_EQ(std::tuple(p.skillCmdSize, p.skillCmds[0].turn, p.skillCmds[0].remain, p.addCmdCount),
            std::tuple(1, 3, 5, 2));
  EXPECT_THAT(Builder::createMisionEnemyListFromMissionWaveID(tables, 71, 0).error(),
              testing::HasSubstr("99 is missing"));
  EXPECT_FALSE(Builder::createMisionEnemyListFromMissionWaveID(tables, 80, 0))
      << "it would be won for nothing";
}

TEST_F(Builders, MakeAnybodysPartyFromTheTablesThatTheyAreGiven) {
  const gdAvatar* avatar = gdUserData::Avatar().GetAvatar(1);
  const auto fighters = Builder::createBattleAvatars(
      tables,
      {5'000'000'000, "だれか", avatar, avatar->getAuraMemory(true), {gdUserData::Unit().GetUnit(5)}, 2}, 1);
  ASSERT_EQ(fighters->size(), 2u);
  const SBattleParam &own = fighters->at(0).param, &unit = fighters->at(1).param;
  EXPECT_EQ(std::tuple(own.avatar_id, own.config.name.view(), own.config.aura_index),
            std::tuple(5'000'000'000, "だれか", 3));
  // The power is the avatar's 100 and 7 for block 1; block 2 with its 1000 can't be used and adds
  // nothing. Equipment 12 is worn as sub_equip2 and shown as etc_equip4, but its defence of 9
  // counts once.
  EXPECT_EQ(std::tuple(own.btl_pow, own.bs.st[SBasicStatus::Power], own.equipAttack, own.equipDefence),
            std::tuple(107, 15, 40, 9));
  EXPECT_EQ(std::tuple(own.attackAttr, own.dmgCalcType, own.attackCmd.turn, own.attackCmd.inc_tgt_pts),
            std::tuple(2, 3, 2, 50));
  EXPECT_EQ(std::pair(own.equip_efficacy_id[6], own.skill_block_efficacy_id[0]), std::pair(45, 105));
  EXPECT_EQ(std::pair(own.specialCardCmd.remain, own.specialCardCmd.limit_category_id), std::pair(1, 9));

  const SCommandInfo& skill = own.skillCmds[0];
  // Four of the five blocks are active, but only three become commands. Block 2 keeps its place
  // and is disabled, since its row asks for a Qel level that the avatar lacks.
  EXPECT_EQ(std::tuple(own.skillCmdSize, skill.enabled, own.skillCmds[1].enabled), std::tuple(3, 1, 0));
  // The inchip adds to the player's own block: 260 + 50 = 310 gives 3 turns, and 30 + 3 gives 33.
  // The 6 uses are the block's too, not the 5 of its row.
  EXPECT_EQ(std::tuple(skill.name1.view(), skill.turn, skill.need_op, skill.remain),
            std::tuple("わざ", 3, 33, 6));
  // The inchip lies in slot 2, so its effect comes at index 2, behind the block's own skill set,
  // while its id comes at index 1 in the next check.
  EXPECT_THAT(std::span(skill.efficacy_id).first(3), ElementsAre(101, 0, 306));
  EXPECT_THAT(std::span(skill.qel_inchip_id).first(3), ElementsAre(-1, 6, -1));

  // The hp are those of the reply, not the 200 of the row; 8 and 7 are the row's cost and
  // qel_mani_lv.
  EXPECT_EQ(std::tuple(unit.avatar_id, unit.user_id, unit.bs.hp, unit.btl_pow, unit.qel.m_params[0]),
            std::tuple(90'000'025, 5'000'000'000, 333, 8, 7));
  EXPECT_THAT(unit.equip_efficacy_id, ElementsAre(0, 40, 41, 0, 0, 0, 0, 0, 0, 0)) << "it has awakened once";
}

TEST_F(Builders, MakeThePlayersOwnPartyOrFailWhole) {
  fill(*gdTable::Instance());
  party.avatar_no = 2, party.spcard_id = 0;
  const auto fighters = Builder::createSingleBattleAvatas(&party, 1);
  ASSERT_EQ(fighters->size(), 2u);
  const SBattleParam& bare = fighters->at(0).param;
  EXPECT_EQ(std::tuple(bare.avatar_id, bare.config.name.view()), std::tuple(77, "たびびと"));
  // Avatar 2 wears nothing, so the values of equipment row 1 stand in for a weapon.
  EXPECT_EQ(std::tuple(bare.equip_id[0], bare.equipAttack, bare.equipDefence, bare.equipAdjust2),
            std::tuple(1, 16, 8, 900));
  EXPECT_EQ(std::pair(bare.specialCardCmd.cmd_type, bare.specialCardCmd.enabled), std::pair(7, 0));

  EXPECT_FALSE(Builder::createSingleBattleAvatas(nullptr, 1));
  // Each change names something that the player or the tables lack: avatar 3, unit 6 or card 3.
  // One of them is enough to fail the whole party.
  for (const auto& spoil : std::initializer_list<void (*)(gdParty&)>{[](gdParty& p) { p.avatar_no = 3; },
                                                                     [](gdParty& p) { p.unit_id[3] = 6; },
                                                                     [](gdParty& p) { p.spcard_id = 3; }}) {
    gdParty spoilt = party;
    spoil(spoilt);
    EXPECT_FALSE(Builder::createSingleBattleAvatas(&spoilt, 1));
  }
}

}  // namespace
}  // namespace btl
