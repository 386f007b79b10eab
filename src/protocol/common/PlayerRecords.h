/*
 * Holds the records that describe a player: present standing with its currencies and recoveries,
 * play counts, login bonuses and pvp results. They are plain data; each struct gives its numbers
 * and flags a starting value and then names its members in RECORD or RECORD_EXTENDS. Those lists
 * follow the order of declaration, and a member left out of them is unknown to whatever the macros
 * build, so a new one goes into both places. The one inheritance here lets code that needs just
 * the shared counters take a PlayCounts.
 */
#pragma once
#include "engine/base/DateTime.h"
#include "engine/data/Record.h"

// Zero is the starting value of each number, so a fresh status can't be told from one that was
// filled with zeros.
struct bsNetResCommonStatus {
  std::uint64_t player_exp = 0;
  std::uint32_t player_rank = 0;
  // Each of these holds 0 to 255. They become int in arithmetic, but a standard stream writes a
  // std::uint8_t as a character unless it is converted first.
  std::uint8_t am_length = 0, am_width = 0, a_skillblock_max = 0, p_skillblock_max = 0;
  std::uint16_t equip_max = 0, inchip_max = 0;
  // Testing a high bit needs a 64-bit one to shift: std::uint64_t{1} << 40 picks bit 40, while 1
  // << 40 overflows a 32-bit int.
  std::uint64_t system_release = 0;  // a bit for each part of the game that is open
  std::uint32_t dovin = 0, rovar_coin = 0, card_ticket = 0;
  std::uint8_t time_grp = 0, open_range = 0;
  std::uint32_t free_dia = 0, total_free_dia = 0;
  // Narrower than the other dia amounts: it ends at 65535, and assigning 65536 from one of the
  // 32-bit members would leave 0.
  std::uint16_t dia = 0;
  // Unsigned, so taking 5 from a stamina of 3 gives 4294967294 and not -2; compare before
  // subtracting. The times in this group are bare numbers whose type shows no unit, unlike the
  // DateTime below.
  std::uint32_t total_dia = 0, total_price_dia = 0, stamina_recovery_time = 0, max_stamina = 0, stamina = 0,
                stamina_next_recovery_time = 0;
  std::uint16_t stamina_over = 0;
  DateTime stamina_recovery_date;
  // Mirrors the stamina members with two differences: there is no bp_recovery_time, and
  // bp_recovery_step_grp_id has no partner on the stamina side.
  std::uint32_t max_bp = 0, bp = 0, bp_next_recovery_time = 0;
  std::uint16_t bp_over = 0;
  DateTime bp_recovery_date;
  std::uint16_t bp_recovery_step_grp_id = 0;
  RECORD(bsNetResCommonStatus, player_exp, player_rank, am_length, am_width, a_skillblock_max,
         p_skillblock_max, equip_max, inchip_max, system_release, dovin, rovar_coin, card_ticket, time_grp,
         open_range, free_dia, total_free_dia, dia, total_dia, total_price_dia, stamina_recovery_time,
         max_stamina, stamina, stamina_next_recovery_time, stamina_over, stamina_recovery_date, max_bp, bp,
         bp_next_recovery_time, bp_over, bp_recovery_date, bp_recovery_step_grp_id)
};

// How often the player did what, and the best results.
struct PlayCounts {
  // Counts and maxima stand side by side. Adding two of these records member by member suits the
  // counts but would spoil maxima such as mission_max_dmg, where the larger value has to win.
  std::uint32_t mission_s_comp = 0, mission_clear = 0, mission_atk_combo = 0, mission_team_combo = 0,
                mission_skill_finish = 0, mission_max_dmg = 0, mission_atk = 0, mission_heal = 0,
                mission_support = 0, mission_cmd = 0, mission_extra = 0, gvg_skill_finish = 0,
                gvg_max_dmg = 0, gvg_atk = 0, gvg_heal = 0, gvg_support = 0, gvg_cmd = 0, gvg_extra = 0,
                pvp_play = 0, pvp_win = 0, daily_achievement_comp = 0, main_achievement_clear = 0,
                get_dovin = 0, get_dia = 0, get_rovar_coin = 0, get_card_ticket = 0, create_avatar = 0,
                avatar_max_lv = 0, avatar_max_btl_power = 0, player_rank = 0;
  RECORD(PlayCounts, mission_s_comp, mission_clear, mission_atk_combo, mission_team_combo,
         mission_skill_finish, mission_max_dmg, mission_atk, mission_heal, mission_support, mission_cmd,
         mission_extra, gvg_skill_finish, gvg_max_dmg, gvg_atk, gvg_heal, gvg_support, gvg_cmd, gvg_extra,
         pvp_play, pvp_win, daily_achievement_comp, main_achievement_clear, get_dovin, get_dia,
         get_rovar_coin, get_card_ticket, create_avatar, avatar_max_lv, avatar_max_btl_power, player_rank)
};
// A function that takes a PlayCounts& works on this record too. Copying it into a PlayCounts by
// value keeps the shared counters and drops the rest.
struct bsNetResCommonUPlayMain : PlayCounts {
  // The numbered members are separate fields and not an array, so code that picks one at run time
  // needs a switch or a list of member pointers.
  std::uint32_t unit_get1 = 0, unit_get2 = 0, unit_get3 = 0, unit_get4 = 0, unit_get5 = 0, unit_get6 = 0,
                unit_get7 = 0, unit_get8 = 0, unit_get9 = 0, unit_get10 = 0, unit_total_get = 0,
                unit_awake1 = 0, unit_awake2 = 0, unit_awake3 = 0, unit_awake4 = 0, unit_awake5 = 0,
                unit_awake6 = 0, unit_awake7 = 0, unit_awake8 = 0, unit_awake9 = 0, unit_awake10 = 0,
                unit_max_friendly = 0, unit_max_lv = 0, mission_play = 0, mission_normal_clear = 0,
                mission_hard_clear = 0, mission_enemy_kill = 0, mission_request_play = 0,
                mission_request_clear = 0, mission_request_great_success = 0, gvg_btl_play = 0,
                gvg_rank_1 = 0, gvg_rank_2 = 0, gvg_rank_3 = 0, gvg_rank_4 = 0, gvg_rank_5 = 0,
                gvg_best_finisher = 0, gvg_best_attacker = 0, gvg_best_healer = 0, gvg_best_supporter = 0,
                gvg_best_blocker = 0, gvg_best_challenger = 0, equip_create1 = 0, equip_create2 = 0,
                equip_create3 = 0, equip_create4 = 0, equip_create5 = 0, equip_create6 = 0, equip_create7 = 0,
                equip_create8 = 0, equip_create9 = 0, equip_create10 = 0, equip_max_lv = 0,
                a_block_max_set = 0, p_block_max_set = 0, a_block_get = 0, p_block_get = 0,
                a_block_max_lv = 0, a_block_awake = 0, inchip_get = 0, inchip_s_get = 0, inchip_max_lv = 0,
                spcard_use = 0, spcard_get1 = 0, spcard_get2 = 0, spcard_get3 = 0, spcard_get4 = 0,
                spcard_get5 = 0, spcard_get6 = 0, spcard_get7 = 0, spcard_get8 = 0, spcard_get9 = 0,
                spcard_get10 = 0;
  DateTime in_date;
  // Names the base because the list has only the members added here; those of PlayCounts stand in
  // its own RECORD.
  RECORD_EXTENDS(bsNetResCommonUPlayMain, PlayCounts, unit_get1, unit_get2, unit_get3, unit_get4, unit_get5,
                 unit_get6, unit_get7, unit_get8, unit_get9, unit_get10, unit_total_get, unit_awake1,
                 unit_awake2, unit_awake3, unit_awake4, unit_awake5, unit_awake6, unit_awake7, unit_awake8,
                 unit_awake9, unit_awake10, unit_max_friendly, unit_max_lv, mission_play,
                 mission_normal_clear, mission_hard_clear, mission_enemy_kill, mission_request_play,
                 mission_request_clear, mission_request_great_success, gvg_btl_play, gvg_rank_1, gvg_rank_2,
                 gvg_rank_3, gvg_rank_4, gvg_rank_5, gvg_best_finisher, gvg_best_attacker, gvg_best_healer,
                 gvg_best_supporter, gvg_best_blocker, gvg_best_challenger, equip_create1, equip_create2,
                 equip_create3, equip_create4, equip_create5, equip_create6, equip_create7, equip_create8,
                 equip_create9, equip_create10, equip_max_lv, a_block_max_set, p_block_max_set, a_block_get,
                 p_block_get, a_block_max_lv, a_block_awake, inchip_get, inchip_s_get, inchip_max_lv,
                 spcard_use, spcard_get1, spcard_get2, spcard_get3, spcard_get4, spcard_get5, spcard_get6,
                 spcard_get7, spcard_get8, spcard_get9, spcard_get10, in_date)
};

// The count and the flag belong to the bonus named by sp_loginbonus_id, so two bonuses take two
// records.
struct bsNetResCommonULoginbonusSP {
  std::uint16_t sp_loginbonus_id = 0, login_cnt = 0;
  bool login_flag = false;
  RECORD(bsNetResCommonULoginbonusSP, sp_loginbonus_id, login_cnt, login_flag)
};

// Same shape as the SP record but a type of its own, which keeps the two kinds of id from being
// mixed up.
struct bsNetResCommonULoginbonusCB {
  std::uint16_t cb_loginbonus_id = 0, login_cnt = 0;
  bool login_flag = false;
  RECORD(bsNetResCommonULoginbonusCB, cb_loginbonus_id, login_cnt, login_flag)
};

// Results are kept by pvp_id. No total is stored; it has to be summed, so 3 won, 2 lost and 1
// drawn make 6.
struct bsNetResCommonUPvP {
  std::uint32_t pvp_id = 0, win = 0, lose = 0, draw = 0;
  RECORD(bsNetResCommonUPvP, pvp_id, win, lose, draw)
};
