/*
 * Holds the guild side of the protocol: guilds, their players and roles, invitations, board posts,
 * rankings and battle results. Guild and ranking records derive from the avatar icon, so a picture
 * can be drawn from them without a further lookup. Invitations extend the player or the guild
 * record with a date, according to which side is described. Many small codes are kept as plain
 * eight-bit numbers, so unknown values survive reading and must be handled by the reader.
 */
#pragma once
#include "protocol/Reply.h"
#include "protocol/common/OwnedRecords.h"

// The icon's looks and equipment are inherited members, so they sit beside the guild's own fields
// instead of in a nested record.
struct bsNetResCommonGuild : bsNetResCommonAvatarIcon {
  std::uint64_t guild_id = 0;
  std::uint16_t gvg_class_id = 0;
  std::string name;
  std::uint8_t player_num = 0;
  // Three separate counts; the number of battles is not stored and would be their sum, for example
  // 5 + 3 + 1 = 9.
  std::uint16_t win_cnt = 0, lose_cnt = 0, draw_cnt = 0;
  std::uint32_t guild_pt = 0;
  std::uint8_t time_grp = 0, policy = 0;
  bool auto_auth_flg = false;
  std::string comment;
  DateTime last_btl_date;
  std::uint32_t guild_btl_power = 0;
  std::uint64_t class_rank = 0;
  std::uint8_t prediction = 0;
  std::uint16_t formed_days = 0;
  RECORD_EXTENDS(bsNetResCommonGuild, bsNetResCommonAvatarIcon, guild_id, gvg_class_id, name, player_num,
                 win_cnt, lose_cnt, draw_cnt, guild_pt, time_grp, policy, auto_auth_flg, comment,
                 last_btl_date, guild_btl_power, class_rank, prediction, formed_days)
};

// Describes another player as seen through the guild, with a flattened avatar instead of the full
// bsNetResCommonAvatar. There are three names at different places: player_name, name and
// avatar_info.name, so take care which one is read.
struct bsNetResCommonGuildPlayer {
  struct Skillblock {
    std::uint16_t skillblock_id = 0;
    std::string name, name_kana;
    RECORD(Skillblock, skillblock_id, name, name_kana)
  };
  // A reduced avatar: it has final values such as hp and btl_power but no growth points or bought
  // increases.
  struct AvatarInfo {
    std::string name;
    std::uint8_t voice = 0, body = 0, face = 0, hair = 0, hair_color = 0, eyes_color = 0;
    // These are 16 bits wide, the width of equip_id in bsNetResCommonEquipment. The members equip1
    // to equip5 of bsNetResCommonAvatar are 64-bit numbers of owned pieces, so the two must not be
    // exchanged. The etc ones begin at 2 and end at 4, since the first and last place have none.
    std::uint16_t equip_id1 = 0, equip_id2 = 0, equip_id3 = 0, equip_id4 = 0, equip_id5 = 0,
                  etc_equip_id2 = 0, etc_equip_id3 = 0, etc_equip_id4 = 0, lv = 0;
    std::string avatar_icon;
    std::uint32_t btl_power = 0, hp = 0, mop = 0;
    // A plain vector, so an avatar without skill blocks and one whose blocks were not given look
    // the same.
    std::vector<Skillblock> skillblock;
    RECORD(AvatarInfo, name, voice, body, face, hair, hair_color, eyes_color, equip_id1, equip_id2, equip_id3,
           equip_id4, equip_id5, etc_equip_id2, etc_equip_id3, etc_equip_id4, lv, avatar_icon, btl_power, hp,
           mop, skillblock)
  };
  std::uint64_t player_id = 0;
  std::string player_name;
  std::uint64_t public_id = 0;
  std::uint8_t open_range = 0;
  // The default 0 lies outside the listed values, so a test for one of them fails on a record that
  // was not filled.
  std::uint8_t leader_role_type = 0;  // 1 leader, 2 sub-leader, 3 general
  std::uint64_t role_no = 0;
  // Kept apart from position, so what a player hopes for and what is set can differ.
  std::uint8_t hope_position = 0;
  std::uint8_t position = 0;  // 1 front, 2 rear
  std::uint32_t player_rank = 0;
  std::uint16_t spcard_id = 0;
  std::string name;
  DateTime last_login_date;
  std::uint32_t join_days = 0;
  // Held by value, so it always exists, with zeros and empty texts until it is filled.
  AvatarInfo avatar_info;
  RECORD(bsNetResCommonGuildPlayer, player_id, player_name, public_id, open_range, leader_role_type, role_no,
         hope_position, position, player_rank, spcard_id, name, last_login_date, join_days, avatar_info)
};

// Describes the player's side of an invitation; the guild's side is
// bsNetResCommonGuildTheInvitation.
struct bsNetResCommonGuildInvitation : bsNetResCommonGuildPlayer {
  DateTime in_date;
  RECORD_EXTENDS(bsNetResCommonGuildInvitation, bsNetResCommonGuildPlayer, in_date)
};

// Describes the guild's side and so inherits the whole guild record, icon included.
struct bsNetResCommonGuildTheInvitation : bsNetResCommonGuild {
  DateTime in_date;
  RECORD_EXTENDS(bsNetResCommonGuildTheInvitation, bsNetResCommonGuild, in_date)
};

struct bsNetResCommonUGuildRequest {
  std::uint64_t guild_id = 0;
  RECORD(bsNetResCommonUGuildRequest, guild_id)
};

// Ties a role_no to a gvg_role_id. The player record has a role_no of the same width but no
// gvg_role_id, so the role is found through this pair.
struct bsNetResCommonGuildRole {
  std::uint64_t role_no = 0;
  std::uint8_t gvg_role_id = 0;
  RECORD(bsNetResCommonGuildRole, role_no, gvg_role_id)
};

// One post on the guild's board, with the writer's name stored beside the id, so it can be shown
// without looking the player up.
struct bsNetResCommonGuildBBSLog {
  enum PostType : std::uint8_t { PostTypeGuildHome = 1, PostTypeInBattle = 2 };
  // StatReflect is the one value that is not named as a deletion, so a test for deleted posts has
  // to cover the other four.
  enum Stat : std::uint8_t {
    StatReflect = 1,
    StatUserDelete = 2,
    StatNGWordDelete = 3,
    StatOperatDelete = 4,
    StatLeaderDelete = 5
  };
  std::uint64_t posting_no = 0;
  DateTime in_date;
  std::uint64_t player_id = 0;
  std::string player_name;
  // Holds a PostType as a plain number. The enum is unscoped, so the two compare without a cast;
  // the default 0 matches neither value.
  std::uint8_t post_type = 0;
  std::uint8_t message_type = 0;  // 2 text, 3 fixed phrase, 4 stamp
  // How this is to be read depends on message_type, so check that first.
  std::string post_message;
  // Holds a Stat as a plain number; 0 is not among its values.
  std::uint8_t status = 0;
  RECORD(bsNetResCommonGuildBBSLog, posting_no, in_date, player_id, player_name, post_type, message_type,
         post_message, status)
};

// A shorter guild record for ranking lists, not derived from bsNetResCommonGuild although several
// members have the same names.
struct bsNetResCommonRankingInfo : bsNetResCommonAvatarIcon {
  std::uint64_t guild_id = 0, class_rank = 0;
  std::uint32_t guild_pt = 0;
  std::string name;
  std::uint8_t player_num = 0;
  std::uint32_t guild_btl_power = 0;
  RECORD_EXTENDS(bsNetResCommonRankingInfo, bsNetResCommonAvatarIcon, guild_id, class_rank, guild_pt, name,
                 player_num, guild_btl_power)
};

// Adds the class, so that entries of different classes can be told apart in one list.
struct bsNetResCommonClassRankingInfo : bsNetResCommonRankingInfo {
  std::uint16_t gvg_class_id = 0;
  RECORD_EXTENDS(bsNetResCommonClassRankingInfo, bsNetResCommonRankingInfo, gvg_class_id)
};

// One battle's result. The damage and gauge members come in pairs, one plain and one for the
// target; the four nested parts hold the score, goals, awards and ranks.
struct bsNetResCommonBtlResult {
  struct Score {
    // The total is a member like the others and is not summed up here, so it need not equal the
    // sum of the parts.
    std::uint32_t total_score = 0, defeat_score = 0, damage_score = 0, heal_score = 0, support_score = 0,
                  defense_score = 0, command_score = 0, spcard_score = 0, contrib_guild_pt = 0,
                  rovar_coin = 0, card_ticket = 0;
    RECORD(Score, total_score, defeat_score, damage_score, heal_score, support_score, defense_score,
           command_score, spcard_score, contrib_guild_pt, rovar_coin, card_ticket)
  };
  struct Goal {
    std::string goal;
    // Reaching a goal is not stored as a flag; it has to be judged by comparing the two counts,
    // such as 3 of 5.
    std::uint16_t goal_cnt = 0, clear_cnt = 0;
    RECORD(Goal, goal, goal_cnt, clear_cnt)
  };
  // An award is identified by text and a rank by number, which is why the two have separate types
  // despite their common members.
  struct Award {
    std::string award;
    std::uint8_t seq = 0;
    std::uint64_t guild_id = 0, player_id = 0;
    std::string name;
    std::uint32_t get_guild_pt = 0, award_score = 0;
    RECORD(Award, award, seq, guild_id, player_id, name, get_guild_pt, award_score)
  };
  // Rank and seq are separate, so entries of equal rank can still be told apart.
  struct Rank {
    std::uint8_t rank = 0, seq = 0;
    std::uint64_t guild_id = 0, player_id = 0;
    std::string name;
    std::uint32_t get_guild_pt = 0;
    RECORD(Rank, rank, seq, guild_id, player_id, name, get_guild_pt)
  };
  DateTime btl_op_date, btl_ed_date;
  std::uint32_t damage = 0, gauge = 0, target_damage = 0, target_gauge = 0, get_guild_pt = 0;
  bool first_cmd_flag = false;
  // Present even when nothing was filled in, with every score at 0, while the three lists after it
  // are then empty.
  Score mg_gvg_btl_result_score;
  std::vector<Goal> mg_gvg_btl_result_goal;
  std::vector<Award> mg_gvg_btl_result_award;
  std::vector<Rank> mg_gvg_btl_result_rank;
  RECORD(bsNetResCommonBtlResult, btl_op_date, btl_ed_date, damage, gauge, target_damage, target_gauge,
         get_guild_pt, first_cmd_flag, mg_gvg_btl_result_score, mg_gvg_btl_result_goal,
         mg_gvg_btl_result_award, mg_gvg_btl_result_rank)
};
