#pragma once
#include <map>

#include "data/gdGuild.h"
#include "engine/base/Event.h"
#include "entities/gdAvatar.h"

struct GuildHomeResultProtocol;
struct GuildDetailResultProtocol;
struct GuildAvatarDetailResultProtocol;
struct GuildEditRequestBody;

// What has happened: to the player, and in the guild.
struct gdGuildNotice {
  std::uint64_t notice_no = 0;
  std::uint8_t notice_type = 0;  // EGuildPlayerNotice
  std::string name;              // of whom it is about
  RECORD(gdGuildNotice, notice_no, notice_type, name)
};
struct gdGuildNoticeGuild {
  std::uint64_t notice_no = 0;
  std::uint8_t notice_type = 0;  // EGuildGuildNotice
  std::string player_name;
  RECORD(gdGuildNoticeGuild, notice_no, notice_type, player_name)
};

// With whom the player goes into guild battles.
struct gdGuildPartyGvG : bsNetResCommonUPartyGvG {};

// Another player's avatar with all that belongs to it.
struct gdGuildAvatarDetail {
  gdAvatar Avatar;
  const gdEquipment* GetEquipment(std::uint64_t equip_no) const {
    return Avatar.things().Equipment.GetEquipment(equip_no);
  }
};

struct gdGuildBtlStart {
  std::uint8_t result_code = 0;  // GuildBtlStartResultProtocol::ResultCode
  bool cpu_flag = false;
  gdGuild MatchGuild;
  gdRecords<gdGuildPlayer, &gdGuildPlayer::player_id> MatchPlayers;
};

struct gdGuildBtlResult {
  std::uint8_t status = 0, result_status = 0;
  bool cpu_flag = false;
  gdGuild MatchGuild;
  gdRecords<gdGuildPlayer, &gdGuildPlayer::player_id> MatchPlayers;
  std::optional<bsNetResCommonBtlResult> btl_result;
};

// The player's own guild, and what the player has seen of others.
class gdUserDataGuild : public gdGuildDetail {
 public:
  std::uint64_t GuildId() const { return Guild.guild_id; }  // 0 without a guild
  const std::string& Name() const { return Guild.name; }
  Event<> onNameChanged;

  bool IsGuildAffiliation() const { return GuildId() != 0 && !IsEclecticCorps(); }
  bool IsThisGuildAffiliation(std::uint64_t guild_id) const { return GuildId() == guild_id; }
  std::size_t GetGuildVanGuardNum() const;
  void ResetPlayerRoleNo(std::uint64_t role_no);  // nobody holds that post any more

  // Notices and posts, by their numbers. A notice stays, also over a restart, until the screen that has shown
  // it erases it.
  gdRecords<gdGuildNotice, &gdGuildNotice::notice_no> Notice;
  gdRecords<gdGuildNoticeGuild, &gdGuildNoticeGuild::notice_no> NoticeGuild;
  void EraseNotice(std::uint64_t notice_no);
  gdRecords<gdGuildBBSLog, &gdGuildBBSLog::posting_no> BBSLogs;
  DateTime BBSLatestUpdate = DateTime::of(2000, 1, 1);
  std::vector<std::uint64_t> BBSPostNoList() const;  // those to show, the oldest first
  const gdGuildBBSLog* GetLastGuildBBSLog() const;

  // Who was invited, who asks to join, who has invited the player, and whom the player asks.
  std::vector<gdGuildInvitation> Invitation, Request;
  std::vector<gdGuildTheInvitation> TheInvitation;
  std::uint64_t UserRequest = 0;
  bool ExistsInvitationByPlayer(std::uint64_t player_id) const;
  bool ExistsTheInvitationByGuild(std::uint64_t guild_id) const;

  // The last searches: all ids, and those records that were asked for so far.
  gdRecords<gdGuild, &gdGuild::guild_id> SearchGuild;
  std::vector<std::uint64_t> SearchGuildIds;
  const gdGuild* GetSearchGuild(std::uint64_t guild_id) const { return SearchGuild.find(guild_id); }
  gdRecords<gdGuildPlayer, &gdGuildPlayer::player_id> SearchPlayer;
  std::vector<std::uint64_t> SearchPlayerIds;
  const gdGuildPlayer* GetSearchPlayer(std::uint64_t player_id) const;

  // Details that were looked at lately. They are shared, so that a screen can keep the one that it shows.
  std::shared_ptr<const gdGuildDetail> GetCachedGuildDetail(std::uint64_t guild_id) const;
  std::shared_ptr<const gdGuildAvatarDetail> GetCachedAvatarDetail(std::uint64_t player_id) const;
  void ClearCachedGuildDetail() { guilds_.clear(); }
  void ClearCachedAvatarDetail() { avatars_.clear(); }

  // Guild battles.
  gdGuildPartyGvG PartyGvG;
  gdGuildBtlStart BtlStart;
  gdGuildBtlResult BtlResult;
  std::map<std::uint16_t, std::string> BtlLog;  // JSON texts by turn
  std::uint16_t BtlLogTotalTurn = 0;
  std::uint64_t BtlLogTeam0GuildId = 0, BtlLogTeam1GuildId = 0;
  std::vector<gdGuildClassRankingInfo> Ranking;

  static const std::string& GetStringIDGuildAffiliation(int affiliation);
  static const std::string& GetStringIDGuildRank(int rank_grp);
  static const std::string& GetStringIDRewardInitialPromotion(int gvg_class_id);

  // What gdUserData's updates are made of.
  void SetNonPosition();                            // no guild
  void SetGuild(const bsNetResCommonGuild& guild);  // nothing is left of another guild
  void SetHome(const GuildHomeResultProtocol& reply);
  void UpdateEdit(const GuildEditRequestBody& sent, const OptionalList<bsNetResCommonGuildPlayer>& members);
  void UpdateAvatar(const gdAvatar& avatar);  // as the others see it
  void AddGuildPlayer(const OptionalList<bsNetResCommonGuildPlayer>& members);
  void RemoveGuildPlayer(std::uint64_t player_id);
  void Appoint(std::uint64_t player_id, std::uint8_t leader_role_type);  // in the place of the former one
  void AddCachedGuildDetail(std::uint64_t guild_id, const GuildDetailResultProtocol& reply);
  void AddCachedAvatarDetail(std::uint64_t player_id, const GuildAvatarDetailResultProtocol& reply);
  // Changes a member of the own guild.
  template <class Change>
  void EditPlayer(std::uint64_t guild_id, std::uint64_t player_id, Change change) {
    if (guild_id == GuildId() && GetPlayer(player_id)) change(*Players.find(player_id));
  }

 private:
  void reset();
  void tellName(const std::string& former);

  std::map<std::uint64_t, std::shared_ptr<const gdGuildDetail>> guilds_;
  std::map<std::uint64_t, std::shared_ptr<const gdGuildAvatarDetail>> avatars_;
};
