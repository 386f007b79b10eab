/*
 * Keeps the player's own guild and what was seen of other guilds and players. When the guild
 * changes or its home is loaded, reset() drops everything but the notices, the battle party, the
 * last battle's start and result, and the cached details. Changes of the name compare it before
 * and after, and tell listeners at the end. Smaller updates edit members and fields in place.
 */
#include "data/gdUserDataGuild.h"

#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataLocal.h"
#include "data/gdUserGeneral.h"
#include "entities/gdGuildAvatar.h"
#include "protocol/Guild.h"
#include "protocol/GuildRoster.h"
#include "tables/gdTable.h"
#include "tables/ids/eStringTable.h"

using Ids = Table::eStringTable;

std::size_t gdUserDataGuild::GetGuildVanGuardNum() const {
  return std::count_if(Players.begin(), Players.end(), [](auto& player) { return player.IsGuildVanGuard(); });
}

void gdUserDataGuild::ResetPlayerRoleNo(std::uint64_t role_no) {
  for (gdGuildPlayer& player : Players)
    if (player.role_no == role_no) player.role_no = 0;
}

// ---- the board

std::vector<std::uint64_t> gdUserDataGuild::BBSPostNoList() const {
  std::vector<const gdGuildBBSLog*> shown;
  for (const gdGuildBBSLog& post : BBSLogs)
    if (post.status == post.StatReflect) shown.push_back(&post);
  // Only pointers are sorted, so the store keeps its own order, and posts of the same date stay in
  // that order. Post 1 of 3 January and post 3 of 1 January give 3, 1.
  std::stable_sort(shown.begin(), shown.end(), [](auto* a, auto* b) { return a->in_date < b->in_date; });
  std::vector<std::uint64_t> numbers;
  for (const gdGuildBBSLog* post : shown) numbers.push_back(post->posting_no);
  return numbers;
}

// The newest by date of the posts to show, not the one with the highest number; null when there is
// none to show.
const gdGuildBBSLog* gdUserDataGuild::GetLastGuildBBSLog() const {
  const auto numbers = BBSPostNoList();
  return numbers.empty() ? nullptr : BBSLogs.find(numbers.back());
}

// ---- who wants to come and go

bool gdUserDataGuild::ExistsInvitationByPlayer(std::uint64_t player_id) const {
  return std::any_of(Invitation.begin(), Invitation.end(), [&](auto& i) { return i.player_id == player_id; });
}
bool gdUserDataGuild::ExistsTheInvitationByGuild(std::uint64_t guild_id) const {
  return std::any_of(TheInvitation.begin(), TheInvitation.end(),
                     [&](auto& i) { return i.guild_id == guild_id; });
}
const gdGuildPlayer* gdUserDataGuild::GetSearchPlayer(std::uint64_t player_id) const {
  return lookUp(SearchPlayer, player_id, "プレイヤーID不正");
}

// ---- other guilds and players

namespace {

constexpr std::size_t CacheMax = 10;

template <class T>
void keep(std::map<std::uint64_t, std::shared_ptr<const T>>& cache, std::uint64_t id, T detail) {
  // Looks at the size before it adds: an eleventh entry still goes in, and the next call finds
  // eleven, drops them all and starts again with one. A detail that a screen holds lives on
  // through its shared pointer.
  if (cache.size() > CacheMax) cache.clear();
  cache[id] = std::make_shared<const T>(std::move(detail));
}

auto cached(const auto& cache, std::uint64_t id) {
  const auto detail = cache.find(id);
  return detail == cache.end() ? nullptr : detail->second;
}

}  // namespace

std::shared_ptr<const gdGuildDetail> gdUserDataGuild::GetCachedGuildDetail(std::uint64_t guild_id) const {
  return cached(guilds_, guild_id);
}
std::shared_ptr<const gdGuildAvatarDetail> gdUserDataGuild::GetCachedAvatarDetail(
    std::uint64_t player_id) const {
  return cached(avatars_, player_id);
}

void gdUserDataGuild::AddCachedGuildDetail(std::uint64_t guild_id, const GuildDetailResultProtocol& reply) {
  const auto& body = reply.body;
  // An id of 0, or a reply that lacks one of these parts, leaves the cache as it was.
  if (!guild_id || !body.mg_gvg_guild || !body.mg_gvg_guild_player || !body.mg_gvg_guild_role) return;
  gdGuildDetail detail;
  detail.Set(*body.mg_gvg_guild, body.mg_gvg_guild_player, body.mg_gvg_guild_role);
  keep(guilds_, guild_id, std::move(detail));
}

void gdUserDataGuild::AddCachedAvatarDetail(std::uint64_t player_id,
                                            const GuildAvatarDetailResultProtocol& reply) {
  const auto& body = reply.body;
  if (!player_id || !body.u_avatar || !body.u_equip || !body.u_skill_block || !body.u_inchip) return;
  keep(avatars_, player_id, gdGuildAvatarDetail{avatarOf(body)});
}

// ---- the own guild

void gdUserDataGuild::reset() {
  // Starts from an empty guild and takes over only what is to outlive a change of guild. Callers
  // that need the old name must copy it first.
  gdUserDataGuild next;
  next.PartyGvG = PartyGvG;
  next.Notice = std::move(Notice);  // the server tells each only once
  next.NoticeGuild = std::move(NoticeGuild);
  next.BtlStart = std::move(BtlStart);
  next.BtlResult = std::move(BtlResult);
  next.guilds_ = std::move(guilds_);
  next.avatars_ = std::move(avatars_);
  *this = std::move(next);
}

void gdUserDataGuild::tellName(const std::string& former) {
  if (Name() != former) onNameChanged();
}

void gdUserDataGuild::EraseNotice(std::uint64_t notice_no) {
  // The number is erased from both lists, and the rest is saved at once, or the notice would come
  // back with the next LoadNotices.
  Notice.erase(notice_no), NoticeGuild.erase(notice_no);
  gdUserData::Local().SaveNotices(*this);
}

void gdUserDataGuild::SetNonPosition() {
  const std::string former = Name();
  reset();
  tellName(former);
}

void gdUserDataGuild::SetGuild(const bsNetResCommonGuild& guild) {
  const std::string former = Name();
  // The same guild keeps its members, posts and board and gets only a new record; with another
  // number everything of the former one goes first.
  if (guild.guild_id != GuildId()) reset();
  Guild = {guild};
  tellName(former);
}

namespace {

// The player as a member of no guild.
gdGuildPlayer ownRecord() {
  const gdUserGeneral& general = gdUserData::General();
  gdGuildPlayer player;
  player.player_id = general.PlayerId;
  player.player_name = general.PlayerName();
  player.public_id = general.PublicID;
  player.open_range = general.AvatarRange();
  player.player_rank = general.PlayerRank();
  player.role_no = 1;
  player.spcard_id = gdUserData::Guild().PartyGvG.spcard_id;
  // settle() sorts the avatars by slot, so the first is the one in the lowest slot. Without
  // avatars avatar_info keeps its defaults.
  if (const auto& avatars = gdUserData::Avatar().Character; !avatars.empty())
    player.avatar_info = infoOf(*gdTable::Instance(), avatars[0]);
  return player;
}

}  // namespace

void gdUserDataGuild::SetHome(const GuildHomeResultProtocol& reply) {
  const auto& body = reply.body;
  const std::string former = Name();
  reset();
  // All seven parts or none: a reply that lacks one counts as no guild, and the player then stands
  // alone in the list below.
  const bool whole = body.mg_gvg_guild && body.mg_gvg_guild_player && body.mg_gvg_bbs_log &&
                     body.u_gvg_notice && body.mg_gvg_notice_guild && body.mg_gvg_guild_role &&
                     body.u_gvg_guild_request;
  if (whole) {
    Set(*body.mg_gvg_guild, body.mg_gvg_guild_player, body.mg_gvg_guild_role);
    refill(BBSLogs, body.mg_gvg_bbs_log, "posting_no");
    for (const auto& n : *body.u_gvg_notice) Notice.add({n.notice_no, n.notice_type, n.name});
    for (const auto& n : *body.mg_gvg_notice_guild)
      NoticeGuild.add({n.notice_no, n.notice_type, n.player_name});
    auto byType = [](auto& a, auto& b) { return a.notice_type < b.notice_type; };
    Notice.sort(byType);
    NoticeGuild.sort(byType);
    UserRequest = body.u_gvg_guild_request->guild_id;
  }
  if (GuildId() == 0) {  // the screens show the player all the same
    // Also reached by a whole reply whose guild has number 0. The one post gets number 1, the same
    // that ownRecord() gives the player, so that GetRole finds it.
    Players.clear();
    Players.add(ownRecord());
    Roles.clear();
    gdGuildRole post;
    post.role_no = post.gvg_role_id = 1;
    Roles.add(post);
  }
  tellName(former);
}

void gdUserDataGuild::UpdateEdit(const GuildEditRequestBody& sent,
                                 const OptionalList<bsNetResCommonGuildPlayer>& members) {
  // The fields below are taken from what was sent, so it must have been meant for the present
  // guild. An empty member list will do, a missing one will not.
  if (sent.guild_id != GuildId() || !members) return;
  const std::string former = Name();
  Guild.name = sent.name;
  Guild.auto_auth_flg = sent.auto_auth_flg != 0;
  Guild.time_grp = sent.time_grp;
  Guild.policy = sent.policy;
  Guild.comment = sent.comment;
  AddGuildPlayer(members);
  tellName(former);
}

void gdUserDataGuild::AddGuildPlayer(const OptionalList<bsNetResCommonGuildPlayer>& members) {
  update(Players, members);
  // Counted anew from the list, also when the reply brought no members. The count has to fit into
  // 8 bits.
  Guild.player_num = static_cast<std::uint8_t>(Players.size());
}

void gdUserDataGuild::RemoveGuildPlayer(std::uint64_t player_id) {
  Players.erase(player_id);
  Guild.player_num = static_cast<std::uint8_t>(Players.size());
}

void gdUserDataGuild::Appoint(std::uint64_t player_id, std::uint8_t leader_role_type) {
  // Without this an unknown id would take the rank from its holder and give it to nobody. With a
  // known one, say rank 1 for player 2 while player 3 has it, 2 gets the rank and 3 falls back to
  // eGeneral.
  if (!GetPlayer(player_id)) return;
  for (gdGuildPlayer& player : Players)
    if (player.player_id == player_id)
      player.leader_role_type = leader_role_type;
    else if (player.leader_role_type == leader_role_type)
      player.leader_role_type = EGuildLeaderRoleType::eGeneral;
}

void gdUserDataGuild::UpdateAvatar(const gdAvatar& avatar) {
  if (gdGuildPlayer* own = Players.find(gdUserData::General().PlayerId))
    own->avatar_info = infoOf(*gdTable::Instance(), avatar);
}

// ---- texts

const std::string& gdUserDataGuild::GetStringIDGuildAffiliation(int affiliation) {
  if (affiliation == EGuildAffiliation::eNotAffiliation) return gdTable::GetString(Ids::GUILD_NotAffiliation);
  return gdTable::GetString(affiliation == EGuildAffiliation::eAffiliation ? Ids::GUILD_Affiliation
                                                                           : Ids::GUILD_Option_Unspecified);
}

const std::string& gdUserDataGuild::GetStringIDGuildRank(int rank_grp) {
  if (rank_grp == 0) return gdTable::GetString(Ids::GUILD_Option_Unspecified);
  // The five texts have consecutive ids: rank 1 gives the first, rank 5 the first plus 4, and any
  // other rank gives id 0.
  return gdTable::GetString(1 <= rank_grp && rank_grp <= 5 ? Ids::GUILD_Option_PlayerRank1 + rank_grp - 1
                                                           : 0);
}

const std::string& gdUserDataGuild::GetStringIDRewardInitialPromotion(int gvg_class_id) {
  const bool promotes = 2 <= gvg_class_id && gvg_class_id <= 6;  // the lowest class first
  // These ids run downwards as the class rises: class 2 gives the named id itself, class 6 that id
  // minus 4.
  return gdTable::GetString(promotes ? Ids::GUILD_Ranking_PromotionRewardEClass - (gvg_class_id - 2) : 0);
}
