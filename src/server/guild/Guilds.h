#pragma once
#include "entities/gdValues.h"
#include "server/Call.h"

// Guilds and who is in them. Change what a pointer leads to, and it is stored with the answer:
//
//   Guild& own = ownGuild(call);
//   own.guild_pt += 100;
//   for (const Guild::Member& member : own.members)
//     notify(call, member.player_id, EGuildPlayerNotice::ePromotion, own.name);
//
// GuildReplies.h has what replies tell of them, GuildRights.cpp who may ask for what.
namespace server {

struct Guild {
  static constexpr const char* kind = "guild";
  static constexpr std::size_t mostMembers = 13, mostInFront = 5, posts = 6;
  static constexpr std::uint16_t corpsClass = 1, firstClass = 2;

  struct Member {
    std::uint64_t player_id = 0;
    std::uint8_t leader_role_type = EGuildLeaderRoleType::eGeneral;
    std::uint64_t role_no = 0;  // 1 to 6, 0 without a post
    std::uint8_t position = EGuildPosition::eRear, hope_position = 0;
    DateTime in_date;
    RECORD(Member, player_id, leader_role_type, role_no, position, hope_position, in_date)

    bool isLeader() const { return leader_role_type == EGuildLeaderRoleType::eLeader; }
    bool isOfficer() const { return leader_role_type != EGuildLeaderRoleType::eGeneral; }
    bool isInFront() const { return position == EGuildPosition::eForward; }
  };
  struct Waiting {
    std::uint64_t player_id = 0;
    DateTime in_date;
    RECORD(Waiting, player_id, in_date)
  };

  std::uint64_t guild_id = 0;
  std::string name, comment;
  bool auto_auth_flg = false;
  std::uint8_t time_grp = 0, policy = 0;
  std::uint16_t gvg_class_id = firstClass, win_cnt = 0, lose_cnt = 0, draw_cnt = 0;
  std::uint32_t guild_pt = 0;
  DateTime in_date, last_btl_date;
  std::vector<Member> members;  // the longest-standing first; only `moveMember` adds and removes
  std::vector<Waiting> requests, invitations;
  RECORD(Guild, guild_id, name, comment, auto_auth_flg, time_grp, policy, gvg_class_id, win_cnt, lose_cnt,
         draw_cnt, guild_pt, in_date, last_btl_date, members, requests, invitations)

  bool isCorps() const { return gvg_class_id == corpsClass; }  // the eclectic corps, which has no leader
  bool hasRoom() const { return members.size() < mostMembers; }
  std::size_t inFront() const { return std::ranges::count_if(members, &Member::isInFront); }
  const Member* leader() const;  // or null
  // The row of M_GVGRole of a post; 1 without one.
  static std::uint8_t roleOf(std::uint64_t role_no) { return static_cast<std::uint8_t>((role_no + 3) / 2); }
};
// `find(guild.members, player_id)`
NUMBER(Guild::Member, player_id)
NUMBER(Guild::Waiting, player_id)

// Null when there is none. The corps is a guild like any other here.
Guild* findGuild(const Call& call, std::uint64_t guild_id);
Guild* guildOf(const Call& call, std::uint64_t player_id);
Guild* guildAskedBy(const Call& call, std::uint64_t player_id);
std::vector<Guild*> guildsInviting(const Call& call, std::uint64_t player_id);
// Who has been answered, or asks no longer, is no news for that guild, either. False when they didn't ask.
bool endRequest(const Call& call, std::uint64_t player_id);
// The same, but refused with 480 and 470.
Guild& knownGuild(const Call& call, std::uint64_t guild_id);
Guild& ownGuild(const Call& call);
// Those of a class, or with 0 all.
std::vector<Guild*> allGuilds(const Call& call, std::uint16_t gvg_class_id = 0);
// The ids of the townspeople who are in none.
std::vector<std::uint64_t> freeTownspeople(const Call& call);

// Every change of members: the player leaves their guild, if any, for this one, or with null for none. The
// first one in a guild leads it. It refuses before it changes anything, with 490 when there is no room,
// with 475 while either is in a battle that it has entered. A guild that ends by this is blank afterwards.
void moveMember(const Call& call, std::uint64_t player_id, Guild* to);
// As leader or sub-leader, in the place of the former one.
void appoint(const Call& call, Guild& guild, Guild::Member& member, std::uint8_t leader_role_type);

// For the player's next guild home (EGuildPlayerNotice). Townspeople get none.
void notify(const Call& call, std::uint64_t player_id, std::uint8_t notice_type,
            const std::string& guild_name);

// What a player has to do with guilds outside them: `call.store.get<GuildMail>(player_id)`
struct GuildMail {
  static constexpr const char* kind = "guild mail";
  struct Notice {
    std::uint64_t notice_no = 0;
    std::uint8_t notice_type = 0;
    std::string name;
    std::uint64_t player_id = 0;  // whom one for a guild is about
    RECORD(Notice, notice_no, notice_type, name, player_id)
  };
  std::vector<Notice> personal, of_guild;  // that weren't sent yet
  std::uint64_t last_no = 0;
  DateTime left_date;  // when they last lost a guild
  RECORD(GuildMail, personal, of_guild, last_no, left_date)

  void add(std::vector<Notice>& to, std::uint8_t notice_type, const std::string& name,
           std::uint64_t player_id = 0);
};

// A text as it is kept. One that is too long, rude or wrongly blank is refused with `status`.
enum class Blank { Refused, Allowed };
std::string cleanText(const Call& call, const std::string& text, Blank blank, std::size_t most, int status);

}  // namespace server
