/*
 * Supplies the tables and the starting content from which a test builds its server. ServerTest
 * passes `fill` to the World constructor, which runs it on the tables and then checks the
 * equipment that `content` names against them. The rows refer to each other by number, across
 * tables and from `content`, so an id can't be changed in one place alone. Prices, experience and
 * rewards are small round numbers that a test can add up by hand.
 */
#pragma once
#include <functional>
#include <stdexcept>

#include "server/ServerContent.h"
#include "tables/AnyTable.h"
#include "tables/gdTable.h"

// A small world for tests. A new player has the companions 1 to 4, two skill blocks, five of item 101, 1000
// Dovin and 30 points of stamina; mission 12 opens when 11 is cleared. Every strike takes 90 HP.
struct TestWorld {
  static void fill(gdTable& tables) {
    // Bare members without braces, to be joined into a row. The span lies around the clock of
    // ServerTest, which starts on 2026-01-10.
    constexpr const char* always =
        R"("disp_op_date":"2020-01-01 00:00:00","disp_ed_date":"2099-01-01 00:00:00")";
    // Takes one or more rows separated by commas and puts the brackets around them. A table that
    // refuses its rows stops the test with the table's name and the reason.
    auto add = [&](const char* property, const std::string& rows) {
      const std::string reason = tables.Find(property)->AddParams("[" + rows + "]");
      if (!reason.empty()) throw std::invalid_argument(property + (": " + reason));
    };
    add("String", R"({"key":668,"strA":"アバター{0}"})");
    add("DialogInput", R"({"key":1,"char_limit":8},{"key":2,"char_limit":8},{"key":3,"char_limit":8})");
    // The one link from a server name to a table: `World::publish` can change Item as "m_item",
    // while other names only reach `update`.
    add("MasterInfo", R"({"key":28,"server_name":"m_item","field_name":"Item"})");
    add("StaminaRecovery", R"({"key":1,"type":0,"recovery_time":180})");
    // The two waves of mission 11 carry 60 player experience each, 120 together, which is 20 more
    // than the total for rank 2.
    add("Rank", R"({"rank_id":1,"rank":1,"stamina_max":30,"p_skillblock_max":1},
                   {"rank_id":2,"rank":2,"need_exp":100,"total_exp":100,"stamina_max":32})");
    // `total_exp` is the running sum of `need_exp` within a type: for type 1 it is 100, then 100 +
    // 200 = 300. Change both together.
    add("Lv", R"({"lv_id":1,"lv_type":0,"lv":1},{"lv_id":2,"lv_type":0,"lv":2,"need_exp":40,"total_exp":40},
                 {"lv_id":11,"lv_type":1,"lv":1},{"lv_id":12,"lv_type":1,"lv":2,"need_exp":100,"total_exp":100},
                 {"lv_id":13,"lv_type":1,"lv":3,"need_exp":200,"total_exp":300})");
    add("LvParam", R"({"lv_param_id":1,"lv_param_type":0,"lv_lower":1,"lv_upper":9,"inc_hp":20,"pt_basic":6,
                       "pt_qel":2},
                      {"lv_param_id":2,"lv_param_type":1,"lv_lower":1,"lv_upper":9,"inc_hp":10,"inc_pow":2})");
    // The ranges of type 0 meet without a gap: 1 to 2 needs 1 point, 3 to 999 needs 5.
    add("LvAlcPt", R"({"lv_alc_pt_id":1,"alc_pt_type":0,"val_lower":1,"val_upper":2,"need_pt3":1},
                      {"lv_alc_pt_id":2,"alc_pt_type":0,"val_lower":3,"val_upper":999,"need_pt3":5},
                      {"lv_alc_pt_id":3,"alc_pt_type":1,"val_lower":1,"val_upper":99,"need_pt1":2,"need_pt5":9})");
    add("AvatarQelType",
        R"({"avatar_qel_type_id":1,"hp":900,"lv_max":99,"base_alc_pt_type":0,"qel_alc_pt_type":1,
                             "init_base_alc_pt":10,"init_qel_alc_pt":10,"qel_enha_sp":1,"qel_emit_sp":5})");
    // Numbers 2 and 6 are the `avatar_equips` of the content; without them here the World
    // constructor throws. Number 9 is the piece that `sparePiece` gives, worth 70.
    add("Equip",
        R"({"equip_id":2,"type":0,"atk":28,"sell_price":50},{"equip_id":6,"type":2,"def":10,"sell_price":30},
                    {"equip_id":9,"type":3,"inc_hp":5,"sell_price":70})");
    // Slot type 2 of chip 102 matches only `slot3` of skill block 101 below; the other slots there
    // are of type 1.
    add("Inchip",
        R"({"inchip_id":101,"sell_price":15,"slot_type":1,"rarity":2,"lv_type":1,"lv_max":3,"unique_exp":100},
                     {"inchip_id":102,"slot_type":2})");
    add("SkillBlock",
        R"({"skillblock_id":101,"type":1,"lv_max":10,"awake_max":1,"inc_lv_awake":5,"lv_type":9,
                          "slot1":1,"slot2":1,"slot3":2,"slot3_release":1},
                         {"skillblock_id":102,"type":1,"slot1":1,"lv_max":10,"lv_type":9})");
    // Two of item 101 sell for 2 * 50 = 100, which takes a new player from 1000 to 1100 Dovin.
    // Item 102 has no price and is marked as not for sale.
    add("Item", R"({"item_id":101,"category":3,"growth_type":0,"param":100,"sell_price":50},
                   {"item_id":102,"category":4,"sale_not_flag":1})");
    add("SpCard", R"({"spcard_id":1,"sell_price":100},{"spcard_id":2,"sell_price":100})");
    add("EffectContent", R"({"id":1,"effect_type":9,"param1":90})");
    add("SkillSet", R"({"id":1,"skillset_id":1,"atk_cnt":1,"effect_id1":1})");
    // Units 1 to 4 are the companions that the content gives; 5 is the enemy of mission 11. The id
    // comes last in the row, so that only the brace has to follow it.
    for (const std::string id : {"1", "2", "3", "4", "5"})
      add("Unit",
          R"({"lv_type":1,"lv_param_type":1,"lv_max":3,"awake_max":1,"inc_lv_awake":5,"friendly_max":20,"hp":100,
                      "skillset_id":1,"cost":3,"rarity":2,"unit_id":)" +
              id + "}");
    add("UnitReward", R"({"unit_reward_id":1,"unit_id":1,"category":1,"type":9,"num":10},
                         {"unit_reward_id":2,"unit_id":1,"category":2,"type":4,"value":2,"num":1})");
    add("AwakeGetSkillBlock",
        R"({"aw_get_skillblock_id":1,"unit_id":2,"skillblock_id":102,"get_rate":1000})");
    add("LoginBonus", R"({"loginbonus_id":1,"num":1},{"loginbonus_id":2,"num":3})");
    // This period does depend on the clock: the start of ServerTest, 2026-01-10, lies inside it,
    // and a test that moves `now` past 2026-02-01 leaves it.
    add("LoginBonusSP",
        R"({"sp_loginbonus_id":1,"op_date":"2026-01-01 00:00:00","ed_date":"2026-02-01 00:00:00"})");
    // The amounts differ by day, 7 and then 8, so a test can tell which day was paid.
    add("LoginBonusSPReward",
        R"({"sp_loginbonus_reward_id":1,"sp_loginbonus_id":1,"login_cnt":1,"type":8,"num":7},
                                 {"sp_loginbonus_reward_id":2,"sp_loginbonus_id":1,"login_cnt":2,"type":8,"num":8})");
    add("LoginBonusCB", R"({"cb_loginbonus_id":1})");
    for (const std::string day : {"1", "2", "3"})
      add("LoginBonusCBReward",
          R"({"cb_loginbonus_id":1,"type":8,"num":5,"cb_loginbonus_reward_id":)" + day + "}");
    add("MissionArea", std::string(R"({"mission_area_id":11,)") + always + "}");
    add("MissionStage",
        std::string(R"({"mission_stage_id":11,"mission_area_id":11,"stage_num":1,)") + always + "}");
    add("Mission", std::string(R"({"mission_id":11,"mission_stage_id":11,"mission_num":1,"add_stamina":1,)") +
                       always +
                       R"(},{"mission_id":12,"mission_stage_id":11,"mission_num":2,"last_mission_flag":1,)" +
                       always + "}");
    // The waves of mission 11 carry 101 and 100 Dovin, 201 together, and twice 50 unit experience,
    // the 100 that level 2 of type 1 needs. Only the first wave names an enemy set, 7, and a
    // reward group, 104; both are defined below.
    add("MissionWave",
        R"({"mission_wave_id":111,"mission_id":11,"difficulty":1,"wave_num":1,"enemy_set_id":7,"get_player_exp":60,
                           "get_unit_exp":50,"get_dovin":101,"get_friendly":10,"result_reward_grp_id_s":104},
                          {"mission_wave_id":112,"mission_id":11,"difficulty":1,"wave_num":2,"get_player_exp":60,
                           "get_unit_exp":50,"get_dovin":100,"get_friendly":10},
                          {"mission_wave_id":121,"mission_id":12,"difficulty":1,"wave_num":1})");
    add("MissionEnemy", R"({"mission_enemy_id":1,"enemy_grp_id":7,"unit_id":5},
                           {"mission_enemy_id":2,"enemy_grp_id":7,"unit_id":5})");
    // The only treasure of group 104, so its weight has no rival: two of item 101.
    add("MissionTreasure",
        R"({"mission_treasure_id":9,"result_reward_grp_id":104,"weight":1,"type":6,"value":101,"num":2})");
    add("MissionClearReward",
        R"({"mission_clear_reward_id":1,"mission_id":11,"difficulty":1,"assessment_rank":4,"type":9,"num":1},
                                 {"mission_clear_reward_id":2,"mission_id":11,"difficulty":1,"assessment_rank":5,"type":9,"num":5},
                                 {"mission_clear_reward_id":3,"mission_id":11,"difficulty":1,"clear_cnt":2,"type":11,"num":1})");
  }

  static server::Content content() {
    // The party consists of units 1 to 4, which `rewards` must therefore give as well. The first
    // avatar wears 2 and 6, the same pieces as in `avatar_equips`. With room for only 5 pieces of
    // equipment and 5 chips, a test reaches the limits quickly.
    return server::Content(R"({
      "ng_words": ["運営"],
      "u_status": {"equip_max": 5, "inchip_max": 5},
      "rewards": [{"type": 1, "value": 1, "num": 1}, {"type": 1, "value": 2, "num": 1},
                  {"type": 1, "value": 3, "num": 1}, {"type": 1, "value": 4, "num": 1},
                  {"type": 2, "value": 101, "num": 1}, {"type": 4, "value": 1, "num": 1},
                  {"type": 6, "value": 101, "num": 5}, {"type": 6, "value": 102, "num": 1},
                  {"type": 8, "num": 1000}],
      "u_party": [{"party_id": 1, "avatar_no": 1, "unit_id1": 1, "unit_id2": 2, "unit_id3": 3, "unit_id4": 4}],
      "avatar_equips": [2, 6],
      "first_avatar": {"avatar_no": 1, "avatar_qel_type_id": 1, "equip_id1": 2, "equip_id3": 6}})");
  }
};
