/*
 * Plays replies about guilds into the user data and checks what the player's guild looks like
 * afterwards. The fixture makes a player with one avatar, most tests then load the same home
 * reply, and further exchanges change it step by step. The order of the replies matters, since
 * each builds on what the last one left.
 */
#include "data/gdUserDataGuild.h"

#include <gmock/gmock.h>

#include "data/Data_test.h"
#include "data/gdUserGeneral.h"
#include "entities/gdSkillBlock.h"
#include "protocol/Avatar.h"
#include "protocol/Guild.h"
#include "protocol/GuildBattle.h"
#include "protocol/GuildInvitation.h"
#include "protocol/GuildRoster.h"
#include "protocol/Session.h"

namespace {

using testing::ElementsAre;
using Data = gdUserData;

// The player is number 2 and has one avatar, in slot 3. It wears equipment number 1, which is of
// kind 8, and has skill block 4 on memory 1, the one chosen for guild battles.
struct Guild : testing::Test {
  Guild() {
    Data::General().PlayerId = 2;
    received<AvatarCreateExchange>(
        R"({"u_avatar":[{"avatar_no":3,"name":"月","lv":5,"etc_equip3":1,"am_no_gvg":1,
            "u_skillblock_position":[{"am_no":1,"skillblock_id":4}]}],"u_equip":[{"equip_no":1,"equip_id":8}]})");
    Data::SkillBlock().Add(std::vector<bsNetResCommonSkillBlock>{{.skillblock_id = 4, .name = "渦"}});
  }
  TestData data;
  const gdUserDataGuild& guild = Data::Guild();
};

// Player 3 leads, and 1 and 4 tie in rank and days. Post 2 has a status that is not shown, and the
// notices come in the wrong order of their types, 6 before 4.
constexpr const char* home = R"({"mg_gvg_guild":{"guild_id":7,"name":"海"},
  "mg_gvg_guild_player":[{"player_id":1,"leader_role_type":3,"join_days":5},{"player_id":2,"leader_role_type":3,
    "join_days":9},{"player_id":3,"leader_role_type":1},{"player_id":4,"leader_role_type":3,"join_days":5}],
  "mg_gvg_bbs_log":[{"posting_no":1,"status":1,"in_date":"2026-01-03 00:00:00"},
    {"posting_no":2,"status":2,"in_date":"2026-01-09 00:00:00"},
    {"posting_no":3,"status":1,"in_date":"2026-01-01 00:00:00"}],
  "u_gvg_notice":[{"notice_no":1,"notice_type":6},{"notice_no":2,"notice_type":4}],"mg_gvg_notice_guild":[],
  "mg_gvg_guild_role":[{"role_no":5}],"u_gvg_guild_request":{}})";

}  // namespace

TEST_F(Guild, MembersStandByRankAndThenByTheirTimeThere) {
  received<GuildHomeExchange>(home);
  // The leader comes first, then 2 with nine days; 1 and 4 have five each and stay as they came.
  EXPECT_THAT(guild.PlayerIdList(), ElementsAre(3, 2, 1, 4));
  EXPECT_EQ(guild.GetLeader()->player_id, 3u);
  EXPECT_THAT(guild.BBSPostNoList(), ElementsAre(3, 1));
  EXPECT_EQ(guild.GetLastGuildBBSLog()->posting_no, 1u);
  EXPECT_EQ(guild.Notice[0].notice_no, 2u);
  received<GuildRemoveExchange>("{}", {7, 2});
  EXPECT_THAT(guild.PlayerIdList(), ElementsAre(3, 1, 4));
}

TEST_F(Guild, HasOneLeaderAndCountsItsMembers) {
  received<GuildHomeExchange>(home);
  // Player 4 gets the second rank and loses it to 1; then 2 takes the lead from 3. Number 99 is no
  // member, so the last request must not cost 2 the lead. Players 1 to 4 end with 2, 1, 3, 3.
  received<GuildAdminExchange>("{}", {7, 4, EGuildLeaderRoleType::eSubLeader});
  received<GuildAdminExchange>("{}", {7, 1, EGuildLeaderRoleType::eSubLeader});
  received<GuildAdminExchange>("{}", {7, 2, EGuildLeaderRoleType::eLeader});
  received<GuildAdminExchange>("{}", {7, 99, EGuildLeaderRoleType::eLeader});
  std::string ranks;
  for (const std::uint64_t id : {1, 2, 3, 4}) ranks += std::to_string(guild.GetPlayer(id)->leader_role_type);
  EXPECT_EQ(ranks, "2133");

  received<GuildRequestAcceptExchange>(R"({"mg_gvg_guild_player":[{"player_id":5}]})", {7, 5});
  EXPECT_EQ(guild.Guild.player_num, 5);
  received<GuildRemoveExchange>("{}", {7, 1});
  EXPECT_EQ(guild.Guild.player_num, 4);
}

TEST_F(Guild, KeepsANoticeUntilItIsShownOrAnotherPlayerComes) {
  received<GuildHomeExchange>(home);
  // Notice 1 stays and must outlive both the exit and the next home reply. Its type 6 puts it
  // behind the new notice 3 of type 1.
  Data::Guild().Notice.erase(2);
  received<GuildExitExchange>("{}");
  received<GuildHomeExchange>(
      R"({"mg_gvg_guild":{},"mg_gvg_guild_player":[],"mg_gvg_bbs_log":[],"mg_gvg_guild_role":[],"u_gvg_guild_request":{},
          "u_gvg_notice":[{"notice_no":3,"notice_type":1}],"mg_gvg_notice_guild":[{"notice_no":4,"notice_type":1}]})");
  ASSERT_EQ(guild.Notice.size(), 2u);
  EXPECT_EQ(guild.Notice[1].notice_no, 1u);
  received<PlayerExchange>(R"({"public_id":9})");
  EXPECT_TRUE(guild.Notice.empty() && guild.NoticeGuild.empty());
}

TEST_F(Guild, ThePlayerIsThereWithoutOne) {
  received<GuildHomeExchange>(home);
  received<GuildExitExchange>("{}");
  EXPECT_EQ(guild.Players.size(), 0u);
  EXPECT_FALSE(guild.IsGuildAffiliation());
  // Not a whole home reply, so the player is listed alone, with a post that can be looked up.
  received<GuildHomeExchange>(R"({"mg_gvg_guild":{},"mg_gvg_guild_player":[]})");
  ASSERT_THAT(guild.PlayerIdList(), ElementsAre(2));
  EXPECT_EQ(guild.GetRole(guild.GetPlayer(2)->role_no)->role_no, 1u);
  EXPECT_EQ(guild.GetPlayer(2)->avatar_info.name, "月");
  received<PlayerExchange>(R"({"public_id":9})");
  EXPECT_EQ(guild.Players.size(), 0u) << "another player has come";
}

TEST_F(Guild, TheOthersSeeTheAvatarForBattles) {
  received<GuildHomeExchange>(home);
  received<GuildAvatarExchange>("{}", {3});
  const auto& shown = guild.GetPlayer(2)->avatar_info;
  EXPECT_EQ(guild.PartyGvG.avatar_no, 3);
  EXPECT_EQ(shown.lv, 5);
  // The avatar names its equipment by number 1; the others are shown its kind, 8.
  EXPECT_EQ(shown.etc_equip_id3, 8);
  ASSERT_EQ(shown.skillblock.size(), 1u);
  EXPECT_EQ(shown.skillblock[0].name, "渦");
}

TEST_F(Guild, ANewNameIsToldOnce) {
  int told = 0;
  const Token token = Data::Guild().onNameChanged.subscribe([&] { ++told; });
  received<GuildHomeExchange>(home);
  // Loading the same home again empties the name and sets it anew, but the comparison is made at
  // the end, so nobody is told.
  received<GuildHomeExchange>(home);
  EXPECT_EQ(told, 1);
  received<GuildEditExchange>(R"({"mg_gvg_guild_player":[]})", {7, "空"});
  EXPECT_EQ(told, 2);
  received<GuildExitExchange>("{}");
  EXPECT_EQ(told, 3);
}
