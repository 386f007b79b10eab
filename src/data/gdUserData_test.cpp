/*
 * Feeds replies to the game's exchanges and checks what becomes of the player's data. For the
 * large table of cases, body() writes a reply with all known lists, state() puts the data into
 * named lines of text, and difference() tells which lines have changed; the data is put back after
 * each step, so that the cases do not depend on each other. The tests after it look at single
 * matters: boards, login bonuses, a change of player, badges, and the files on the device.
 */
#include <gmock/gmock.h>

#include "app/ClassWide.h"
#include "data/Data_test.h"
#include "data/gdAchievement.h"
#include "data/gdGiftBox.h"
#include "data/gdHome.h"
#include "data/gdItem.h"
#include "data/gdMission.h"
#include "data/gdOutGame.h"
#include "data/gdParty.h"
#include "data/gdPvP.h"
#include "data/gdRequest.h"
#include "data/gdShop.h"
#include "data/gdSpCard.h"
#include "data/gdSuspendPreStaticData.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataGuild.h"
#include "data/gdUserDataLocal.h"
#include "data/gdUserDataUnit.h"
#include "data/gdUserGeneral.h"
#include "data/gdZinda.h"
#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "entities/gdAuraMemory.h"
#include "entities/gdEquipment.h"
#include "entities/gdInchip.h"
#include "entities/gdSkillBlock.h"
#include "protocol/Account.h"
#include "protocol/Achievement.h"
#include "protocol/Avatar.h"
#include "protocol/Box.h"
#include "protocol/Equip.h"
#include "protocol/Guild.h"
#include "protocol/GuildBBS.h"
#include "protocol/GuildBattle.h"
#include "protocol/GuildInvitation.h"
#include "protocol/GuildRoster.h"
#include "protocol/Home.h"
#include "protocol/Inchip.h"
#include "protocol/Inventory.h"
#include "protocol/Mission.h"
#include "protocol/MissionStart.h"
#include "protocol/News.h"
#include "protocol/PvP.h"
#include "protocol/Request.h"
#include "protocol/Session.h"
#include "protocol/Shop.h"
#include "protocol/StatusCode.h"
#include "protocol/Unit.h"
#include "protocol/Zinda.h"

namespace {

using testing::ElementsAre;
using Data = gdUserData;

// ---- replies

struct Array {
  // The key of a list in the reply, the field that tells its records apart, and a field whose
  // value shows whether a record was replaced.
  const char *name, *number, *value;
};
// Each list goes into the replies of all endpoints in the table, so one that takes a list it has
// nothing to do with is noticed.
constexpr Array arrays[] = {
    {"u_avatar", "avatar_no", "lv"},
    {"u_equip", "equip_no", "lv"},
    {"u_unit", "unit_id", "lv"},
    {"u_spcard", "spcard_id", "num"},
    {"u_inchip", "inchip_no", "lv"},
    {"u_skill_block", "skillblock_id", "lv"},
    {"u_item", "item_id", "num"},
    {"u_code", "code_id", "num"},
    {"u_mission", "mission_id", "play_cnt"},
    {"u_party", "party_id", "spcard_id"},
    {"u_request", "request_id", "unit_id"},
    {"u_pvp", "pvp_id", "win"},
    {"awake_list", "unit_id", "awake_cnt"},
    {"awake_skillblock_list", "skillblock_id", "awake_cnt"},
    {"get_skillblock_list", "skillblock_id", "unit_id"},
    {"m_mission_treasure", "mission_treasure_id", "num"},
    {"m_mission_clear_reward", "mission_clear_reward_id", "num"},
    {"m_unit_reward", "unit_reward_id", "num"},
    {"m_request_reward", "request_reward_id", "num"},
    {"u_equip_library", "equip_id", "num"},
    {"u_inchip_library", "inchip_id", "num"},
    {"m_news", "news_id", "category"},
    {"m_banner", "banner_id", "sort_no"},
    {"m_home_message", "home_message_id", "priority"},
    {"m_zinda", "zinda_id", "sort_no"},
    {"m_zinda_price_step", "zinda_price_step_id", "price"},
    {"m_zinda_bonus_step", "zinda_bonus_step_id", "step"},
    {"m_zinda_bonus", "zinda_bonus_id", "num"},
    {"u_zinda", "zinda_id", "buy_cnt"},
    {"unit_list", "unit_id", "num"},
    {"u_box", "box_no", "num"},
    {"u_box_history", "box_no", "num"},
    {"m_achievement_main", "achievement_main_id", "progress"},
    {"m_achievement_limit_grp", "achievement_limit_grp_id", "progress"},
    {"m_achievement_limit", "achievement_limit_id", "progress"},
    {"m_achievement_daily_grp", "achievement_daily_grp_id", "progress"},
    {"m_achievement_daily", "achievement_daily_id", "progress"},
    {"m_shop_item_list", "shop_item_grp_id", "num"},
    {"m_shop_item_dia", "shop_item_dia_id", "sort_no"},
    {"m_shop_item_coin", "shop_item_coin_id", "sort_no"},
    {"m_shop_card", "shop_card_id", "sort_no"},
    {"m_price_step_dia", "shop_item_dia_id", "need_num"},
    {"m_price_step_coin", "shop_item_coin_id", "need_num"},
    {"m_price_step_card", "shop_card_id", "need_num"},
    {"u_shop_item_dia", "shop_item_dia_id", "buy_cnt"},
    {"u_shop_item_coin", "shop_item_coin_id", "buy_cnt"},
    {"u_shop_card", "shop_card_id", "buy_cnt"},
    {"mg_gvg_guild_player", "player_id", "player_rank"},
    {"mg_gvg_guild_role", "role_no", "gvg_role_id"},
    {"mg_gvg_bbs_log", "posting_no", "message_type"},
    {"u_gvg_notice", "notice_no", "notice_type"},
    {"mg_gvg_notice_guild", "notice_no", "notice_type"},
    {"mg_gvg_guild_invitation", "player_id", "player_rank"},
    {"mg_gvg_guild_the_request", "player_id", "player_rank"},
    {"u_gvg_guild_the_invitation", "guild_id", "player_num"},
    {"ranking_list", "guild_id", "player_num"},
    {"mg_gvg_btl_log", "turn", "size"},
};

using Numbers = std::vector<std::pair<int, int>>;
const Numbers before{{1, 1}, {2, 1}};       // all that the player has
// The double 9 tells two ways of taking records apart: a refill keeps the first, 9:6, an update
// ends with the last, 9:7.
const Numbers now{{1, 5}, {9, 6}, {9, 7}};  // one that is held, and a new one twice

// Writes the JSON text of a reply with the same numbers in each list. The other fields come first
// and must not be empty, since a comma follows them.
std::string body(const Numbers& records, const std::string& others) {
  std::string text = "{" + others;
  for (const Array& array : arrays) {
    text += ",\"" + std::string(array.name) + "\":[";
    // A comma goes before each record but the first, which is known by the bracket just written.
    // For u_avatar the pair 1, 5 becomes {"avatar_no":1,"lv":5}.
    for (const auto& [number, value] : records)
      text += (text.back() == '[' ? "" : ",") +
              formatText(R"({{"{0}":{1},"{2}":{3}}})", array.number, number, array.value, value);
    text += "]";
  }
  return text + "}";
}

// Made when the program starts, from the lists above it: objects of one source file are
// initialised in their order, so this has to stay below them.
const std::string first =
    body(before, R"("u_status":{"player_rank":1},"mg_gvg_guild":{"guild_id":3,"name":"a"},
    "u_gvg_guild_request":{"guild_id":1},"u_active_party":{"party_id":1},"guild_id_list":[1],"player_id_list":[1])");
// Single values are 5 or "b" where the first reply has 1, "a" or nothing, so that taking them over
// shows. The lists of deletions name a held record, an unknown one and the held one again: neither
// 77 nor the second 2 may do harm. The guild keeps number 3, so it counts as the same guild with a
// new name.
const std::string full = body(now, R"("u_status":{"player_rank":5},"mg_gvg_guild":{"guild_id":3,"name":"b"},
    "u_gvg_guild_request":{"guild_id":5},"u_active_party":{"party_id":5},"u_party_gvg":{"avatar_no":5},
    "delete_list":[2,77,2],"guild_id_list":[5],"player_id_list":[5],"get_box_no_list":[2,77,2],"box_hash":"b",
    "box_count":5,"lobby_url":"b","m_zinda_direction":{"direction1":5},"result_spcard_id_list":[5],"guild_id":5,
    "u_play_main":{"mission_play":5},"btl_result":{"damage":5},"wave_list":[{"mission_wave_id":5}],"status":2,
    "transfer_code":"b","news_count":5,"total_turn":5,"latest_up_date":"2005-05-05 05:05:05")");

// Some endpoints have another kind of value under a name that others use.
std::string fullFor(std::string_view endpoint) {
  // The board's endpoints list deletions as records with a posting number, not as plain numbers.
  if (endpoint.starts_with("GuildBBS"))
    return ::replace(full, "\"delete_list\":[2,77,2]",
                     R"("delete_list":[{"posting_no":2},{"posting_no":77}])");
  // Here the guild's key holds a list of guilds instead of one. The text to be replaced has to be
  // exactly as it stands in full.
  if (endpoint == "GuildSearch" || endpoint == "GuildPaging")
    return ::replace(
        full, R"({"guild_id":3,"name":"b"})",
        R"([{"guild_id":1,"player_num":5},{"guild_id":9,"player_num":6},{"guild_id":9,"player_num":7}])");
  return full;
}

// ---- what has changed

std::string text(const auto& records, auto number, auto value) {
  // Joins the records as "number:value" with spaces between, in the order in which they are held,
  // so a changed order shows as well.
  std::string all;
  for (const auto& record : records)
    all += (all.empty() ? "" : " ") + std::to_string(record.*number) + ":" + std::to_string(record.*value);
  return all;
}

// Gives the usual outcomes a word, to keep the table of cases readable; any other text comes back
// as it is, such as "5" for a status.
std::string words(const std::string& numbers) {
  // What becomes of 1:1 2:1 when 1:5 9:6 9:7 arrives. An update changes 1, keeps 2 and adds 9 with
  // its last value; without the right to add, 9 is missing. A refill drops 2 and keeps the first
  // 9, while a plain list keeps both. Where the deletions are followed too, 2 is gone, and if
  // nothing else is taken only 1:1 is left.
  static const std::map<std::string, std::string> known{{"", "emptied"},
                                                        {"1:5 2:1 9:7", "updated"},
                                                        {"1:5 2:1", "updated if held"},
                                                        {"1:5 9:7", "updated, 2 gone"},
                                                        {"1:1", "only 1 left"},
                                                        {"1:5 9:6", "refilled"},
                                                        {"1:5 9:6 9:7", "listed"}};
  const auto word = known.find(numbers);
  return word == known.end() ? numbers : word->second;
}

using State = std::vector<std::pair<std::string, std::string>>;

// The rows must come in the same order at each call, since difference() compares them by their
// place. That is also the order of the words in the cases.
State state() {
  const gdUserDataGuild& guild = Data::Guild();
  const gdUserGeneral& general = Data::General();
  auto number = [](auto value) { return std::to_string(value); };
  // Some rows put several numbers side by side. In "favourites" the first digit is for equipment
  // 1, the second for chip 1; in "rank, post and place of 2" the three digits are in the order of
  // the name; in "details" the first tells of a cached guild 4, the second of a cached player 4. A
  // record that is missing counts as 0 there, so an emptied list does not change these rows. The
  // mark "!" stands for the flag that the box has changed.
  return {
      {"status", number(general.PlayerRank())},
      {"name", general.PlayerName()},
      {"code", general.TransferCode},
      {"plays", number(general.PlayMain.mission_play)},
      {"settings", number(general.TimeGroup()) + number(general.AvatarRange())},
      {"tutorial",
       number(general.TutorialInit()) + number(general.TutorialScene()) + number(general.TutorialStep())},
      {"avatars", text(Data::Avatar().Character, &gdAvatar::avatar_no, &gdAvatar::lv)},
      {"equipment", text(Data::Equipment().Equipment, &gdEquipment::equip_no, &gdEquipment::lv)},
      {"units", text(Data::Unit().Character, &gdUnit::unit_id, &gdUnit::lv)},
      {"cards", text(Data::SpCard().SpCards, &gdSpCard::spcard_id, &gdSpCard::num)},
      {"favourites", number(column(Data::Equipment().Equipment.find(1), &gdEquipment::is_favorite)) +
                         number(column(Data::Inchip().QelInchip.find(1), &gdInchip::is_favorite))},
      {"chips", text(Data::Inchip().QelInchip, &gdInchip::inchip_no, &gdInchip::lv)},
      {"blocks", text(Data::SkillBlock().SkillBlockList(), &gdSkillBlock::skillblock_id, &gdSkillBlock::lv)},
      {"items", text(Data::Item().Item, &gdItem::item_id, &gdItem::num)},
      {"codes", text(Data::Code().Code, &gdCode::code_id, &gdCode::num)},
      {"missions", text(Data::Mission().Mission, &gdMission::mission_id, &gdMission::play_cnt)},
      {"mission start", number(Data::Mission().MissionStart.mission_id)},
      {"mission rewards", number(Data::Mission().MissionResult.m_mission_treasure.size())},
      {"parties", text(Data::Party().PartyList, &gdParty::party_id, &gdParty::spcard_id)},
      {"active party", number(Data::Party().ActivePartyId)},
      {"requests", text(Data::Request().Request, &gdRequest::request_id, &gdRequest::unit_id)},
      {"request rewards", number(Data::Request().Reward.request_reward_id.size())},
      {"arenas", text(Data::PvP().UPvP, &gdUPvP::pvp_id, &gdUPvP::win)},
      {"arena wins", number(Data::PvP().win)},
      {"lobby", Data::PvP().PvPStart.lobby_url},
      {"awake units", text(Data::Unit().AwakeList, &gdAwakeUnit::unit_id, &gdAwakeUnit::awake_cnt)},
      {"awake blocks",
       text(Data::SkillBlock().AwakeList, &gdAwakeSkillBlock::skillblock_id, &gdAwakeSkillBlock::awake_cnt)},
      {"got blocks",
       text(Data::SkillBlock().GetList, &gdGetSkillBlock::skillblock_id, &gdGetSkillBlock::unit_id)},
      {"ever had",
       number(Data::Equipment().LibraryList.size()) + "+" + number(Data::Inchip().LibraryList.size())},
      {"box",
       Data::Home().BoxHash + number(Data::Home().BoxCount) + (Data::Home().IsBoxChangedFlag ? "!" : "")},
      {"counts", number(Data::Home().NewsCount) + "," + number(Data::Home().AchievementCount) + "," +
                     number(Data::Home().RequestCount)},
      {"banners", text(Data::Home().Banner, &gdHomeBanner::banner_id, &gdHomeBanner::sort_no)},
      {"messages", text(Data::Home().HomeMessage, &gdHomeMessage::home_message_id, &gdHomeMessage::priority)},
      {"news", text(Data::News().News, &gdNews::news_id, &gdNews::category)},
      {"draws", text(Data::Zinda().Zinda, &gdZinda::zinda_id, &gdZinda::sort_no)},
      {"draw prices",
       text(Data::Zinda().PriceStep, &gdZindaPriceStep::zinda_price_step_id, &gdZindaPriceStep::price)},
      {"draw counts", text(Data::Zinda().UZinda, &gdUZinda::zinda_id, &gdUZinda::buy_cnt)},
      {"drawn", number(Data::Zinda().UnitList.size())},
      {"gifts", text(Data::GiftBox().Box, &gdGiftBox::box_no, &gdGiftBox::num)},
      {"old gifts", text(Data::GiftBox().BoxHistory, &gdGiftBoxHistory::box_no, &gdGiftBoxHistory::num)},
      {"achievements",
       text(Data::Achievement().Main, &gdAchievementMain::achievement_main_id, &gdAchievementMain::progress)},
      {"daily", text(Data::Achievement().Daily, &gdAchievementDaily::achievement_daily_id,
                     &gdAchievementDaily::progress)},
      {"dia shop", text(Data::Shop().ItemDia.MShopItem, &gdMShopItem::shop_item_id, &gdMShopItem::sort_no)},
      {"dia bought", text(Data::Shop().ItemDia.UShopItem, &gdUShopItem::shop_item_id, &gdUShopItem::buy_cnt)},
      {"coin bought",
       text(Data::Shop().ItemCoin.UShopItem, &gdUShopItem::shop_item_id, &gdUShopItem::buy_cnt)},
      {"packs bought",
       text(Data::Shop().ItemCard.UShopItem, &gdUShopItem::shop_item_id, &gdUShopItem::buy_cnt)},
      {"pack", number(Data::Shop().ResultSpcardIdList.size())},
      {"guild", number(guild.GuildId()) + guild.Name()},
      {"members", text(guild.Players, &gdGuildPlayer::player_id, &gdGuildPlayer::player_rank)},
      {"rank, post and place of 2", number(column(guild.Players.find(2), &gdGuildPlayer::leader_role_type)) +
                                        number(column(guild.Players.find(2), &gdGuildPlayer::role_no)) +
                                        number(column(guild.Players.find(2), &gdGuildPlayer::position))},
      {"own wish", number(column(guild.Players.find(1), &gdGuildPlayer::hope_position))},
      {"posts", text(guild.Roles, &gdGuildRole::role_no, &gdGuildRole::gvg_role_id)},
      {"notices", text(guild.Notice, &gdGuildNotice::notice_no, &gdGuildNotice::notice_type)},
      {"board", text(guild.BBSLogs, &gdGuildBBSLog::posting_no, &gdGuildBBSLog::message_type)},
      {"invited", text(guild.Invitation, &gdGuildInvitation::player_id, &gdGuildInvitation::player_rank)},
      {"asking", text(guild.Request, &gdGuildInvitation::player_id, &gdGuildInvitation::player_rank)},
      {"invited by",
       text(guild.TheInvitation, &gdGuildTheInvitation::guild_id, &gdGuildTheInvitation::player_num)},
      {"asked", number(guild.UserRequest)},
      {"found guilds", text(guild.SearchGuild, &gdGuild::guild_id, &gdGuild::player_num)},
      {"found players", text(guild.SearchPlayer, &gdGuildPlayer::player_id, &gdGuildPlayer::player_rank)},
      {"found ids",
       testing::PrintToString(guild.SearchGuildIds) + testing::PrintToString(guild.SearchPlayerIds)},
      {"ranking",
       text(guild.Ranking, &gdGuildClassRankingInfo::guild_id, &gdGuildClassRankingInfo::player_num)},
      {"guild party", number(guild.PartyGvG.avatar_no) + "," + number(guild.PartyGvG.spcard_id)},
      {"opponents",
       text(guild.BtlStart.MatchPlayers, &gdGuildPlayer::player_id, &gdGuildPlayer::player_rank)},
      {"result", text(guild.BtlResult.MatchPlayers, &gdGuildPlayer::player_id, &gdGuildPlayer::player_rank)},
      {"battle log", number(guild.BtlLog.size())},
      {"details", number(!!guild.GetCachedGuildDetail(4)) + number(!!guild.GetCachedAvatarDetail(4))},
  };
}

// Names each row that is not as before, with its new content. Rows that stay the same are left
// out, so an empty text means that nothing has changed.
std::string difference(const State& from, const State& to) {
  std::string all;
  for (std::size_t i = 0; i < from.size(); ++i)
    if (to[i].second != from[i].second)
      all += (all.empty() ? "" : "; ") + to[i].first + " " + words(to[i].second);
  return all;
}

struct UserData : testing::Test {
  UserData() {
    // Number 1 is also a member in the guild's list, so the player's own record can be found
    // there.
    Data::General().PlayerId = 1;
    received<PlayerExchange>(first);
    received<BaseIntervalExchange>(first);
    received<NewsListExchange>(first);
    received<ZindaListExchange>(first);
    received<BoxListExchange>(first);
    received<BoxHistoryExchange>(first);
    received<AchievementListExchange>(first);
    received<ShopListExchange>(first);
    // Has to come before the replies below: taking in the home empties invitations, requests,
    // searches and the ranking.
    received<GuildHomeExchange>(first);
    received<GuildInvitelistExchange>(first);
    received<GuildTheInvitelistExchange>(first);
    received<GuildRequestlistExchange>(first);
    received<GuildSearchPlayerExchange>(first);
    // The search expects a list of guilds, where the common reply has a single one, so it gets a
    // text of its own. Its ids 1 and 2 differ from the single 1 of the player search.
    received<GuildSearchExchange>(R"({"mg_gvg_guild":[{"guild_id":1,"player_num":1},
        {"guild_id":2,"player_num":1}],"guild_id_list":[1,2]})");
    received<GuildRankingExchange>(first);
  }
  TestData data;
};

struct Case {
  const char* name;
  // A plain function pointer is enough, since the lambdas in the table capture nothing.
  void (*update)(const std::string& body);
  const char* whenFull;
  // The same text serves for both when the outcome depends on what was sent and not on the lists.
  // An empty text means that nothing may change.
  const char* whenEmpty = whenFull;
};
// Makes the first two fields of a case: the endpoint's name as text, which fullFor() also goes by,
// and a function that plays a reply to it. What follows the name becomes the request that was
// sent, in the order of its fields.
#define REPLY(name, ...) #name, [](const std::string& body) { received<name##Exchange>(body, {__VA_ARGS__}); }

// In the order of the rows in state(), whatever the order of the updates. Avatars are not among
// them and are named apart where they change.
#define ALL_THINGS                                                                                        \
  "equipment updated; units updated; cards updated; chips updated; blocks updated; items updated; codes " \
  "updated"
// The two pairs of braces are the printed lists of found guild ids and player ids, both empty.
#define NOTHING_FOUND "found guilds emptied; found players emptied; found ids {}{}; ranking emptied"
// What follows the posts when a guild is left or replaced. The home reply with full lists cannot
// use it whole, because there the board is refilled and a request is known.
#define NOTHING_ELSE                                                           \
  "board emptied; invited emptied; asking emptied; invited by emptied; asked " \
  "0; " NOTHING_FOUND
#define NO_MEMBERS "members emptied; posts emptied; " NOTHING_ELSE

// Plays a start that the server refuses for lack of stamina. The body is read as usual, but goes
// to failed() instead of received(): the player's status is still taken over, while the missions
// and the started mission stay as they were.
void refuseMissionStart(const std::string& body) {
  MissionStartResultProtocol reply;
  MissionStartExchange::receiver.read(body, reply);
  reply.SetErrorStatus(eStatusCodeTable::SC_StaminaShortage);
  MissionStartExchange::receiver.failed(reply);
}

// Several outcomes come from the request. Item 1 of the dia shop was bought once, and 4 more make
// 1:5, which words() calls "updated if held"; coin item 9 had no count yet and gets 9:4. Guild 3
// is the player's own, so the same request with guild 4 must change nothing, and neither may a
// favourite mark for record 7, which is not held. A new guild gets its name from the request and
// its number from the reply.
const Case cases[] = {
    {REPLY(Player),
     "status 5; code b; avatars refilled; equipment refilled; units refilled; cards refilled; chips "
     "refilled; blocks refilled; items refilled; codes refilled; missions refilled; parties refilled; active "
     "party 5; requests refilled; arenas refilled; arena wins 7; guild 3b; guild party 5,0",
     "avatars emptied; equipment emptied; units emptied; cards emptied; chips emptied; blocks emptied; items "
     "emptied; codes emptied; missions emptied; parties emptied; active party 0; requests emptied; arenas "
     "emptied; arena wins 0; guild 0; " NO_MEMBERS},
    {REPLY(BaseDate), "status 5; box b5!", "box 0"},
    {REPLY(BaseInterval), "box b5!; counts 5,0,0; banners updated; messages updated", "box 0"},
    {REPLY(PlayerName, "[b]"), "name ［b］"},
    {REPLY(PlayerPlay), "plays 5", ""},
    {REPLY(PlayerStatus, 2, 3), "settings 23"},
    {REPLY(PlayerTutorial, 4, 5, 6), "tutorial 456"},
    {REPLY(TransferPublish), "code b", ""},
    {REPLY(NewsList), "news listed", "news emptied"},
    {REPLY(AvatarCreate), "avatars updated; equipment updated", ""},
    {REPLY(AvatarEquip), "avatars updated if held", ""},
    {REPLY(AvatarQellvgrowth), "avatars updated if held", ""},
    {REPLY(AvatarStatusgrowth), "avatars updated if held", ""},
    {REPLY(EquipCreate), "status 5; equipment updated, 2 gone; items updated; codes updated", ""},
    {REPLY(EquipGrowth), "status 5; equipment updated; items updated", ""},
    {REPLY(EquipSale), "status 5; equipment only 1 left", ""},
    {REPLY(EquipFavorite, 1, 1), "favourites 10"},
    {REPLY(EquipFavorite, 7, 1), ""},
    {REPLY(InchipGrowth), "status 5; chips updated, 2 gone", ""},
    {REPLY(InchipSale), "status 5; chips only 1 left", ""},
    {REPLY(InchiFavorite, 1, 1), "favourites 01"},
    {REPLY(InchiFavorite, 7, 1), ""},
    {REPLY(UnitGrowth), "status 5; units updated; items updated", ""},
    {REPLY(UnitParty, 5, {{1, 0, 0, 0, 0, 0, 5}, {9, 0, 0, 0, 0, 0, 7}}),
     "cards updated; parties updated; active party 5", "parties updated; active party 5"},
    {REPLY(ItemSale), "status 5; items updated", ""},
    {REPLY(ItemUse), "status 5; items updated", ""},
    {REPLY(SpcardSale), "status 5; cards updated", ""},
    {REPLY(CodeSale), "status 5; codes updated", ""},
    {REPLY(LibraryList), "ever had 3+3", ""},
    {REPLY(MissionStart, .mission_id = 5), "status 5; missions updated; mission start 5", ""},
    {"MissionStart refused", refuseMissionStart, "status 5", ""},
    {REPLY(MissionResult),
     "status 5; avatars updated if held; " ALL_THINGS
     "; missions updated; mission rewards 3; parties updated; awake units listed; awake blocks listed; got "
     "blocks listed; box b5!",
     "box 0"},
    {REPLY(EventMissionStart, {.mission_id = 5}), "status 5; missions updated; mission start 5", ""},
    {REPLY(EventMissionResult),
     "status 5; avatars updated if held; " ALL_THINGS
     "; missions updated; mission rewards 3; parties updated; awake units listed; awake blocks listed; got "
     "blocks listed; box b5!",
     "box 0"},
    {REPLY(PvPStart), "lobby b", ""},
    {REPLY(PvPResult), "status 5; arenas updated; arena wins 7", ""},
    {REPLY(RequestStart), "requests updated", ""},
    {REPLY(RequestCancel, 2), "requests only 1 left"},
    {REPLY(RequestResult, 2),
     "units updated; items updated; requests only 1 left; request rewards 3; box 2!; counts 0,0,1",
     "requests only 1 left; box 2!; counts 0,0,1"},
    {REPLY(ZindaList), "draws refilled; draw prices refilled; draw counts refilled",
     "draws emptied; draw prices emptied; draw counts emptied"},
    {REPLY(ZindaResult),
     "status 5; units updated; items updated; awake units listed; box b5!; draw counts updated; drawn 3",
     "box 0"},
    {REPLY(BoxList), "box 3; gifts listed", "box 0; gifts emptied"},
    {REPLY(BoxHistory), "old gifts listed", "old gifts emptied"},
    {REPLY(BoxGet),
     "status 5; " ALL_THINGS "; awake units listed; awake blocks listed; box b5!; gifts only 1 left",
     "box 0"},
    {REPLY(AchievementList), "achievements refilled; daily refilled", "achievements emptied; daily emptied"},
    {REPLY(AchievementGet, 1, 9), "box b5!; achievements updated; daily updated", "box 0"},
    {REPLY(ShopList), "dia shop refilled; dia bought refilled; coin bought refilled; packs bought refilled",
     "dia shop emptied; dia bought emptied; coin bought emptied; packs bought emptied"},
    {REPLY(ShopDia, 1, 4),
     "status 5; equipment updated; units updated; chips updated; blocks updated; items updated; codes "
     "updated; awake units listed; awake blocks listed; dia bought updated if held",
     "dia bought updated if held"},
    {REPLY(ShopCoin, 9, 4),
     "status 5; " ALL_THINGS "; awake units listed; awake blocks listed; coin bought 1:1 2:1 9:4",
     "coin bought 1:1 2:1 9:4"},
    {REPLY(ShopCard, 1), "status 5; cards updated; packs bought 1:2 2:1; pack 1", "packs bought 1:2 2:1"},
    {REPLY(GuildCreate, "c", 1, 2, 3), "guild 5c; " NO_MEMBERS, "guild 0c; " NO_MEMBERS},
    {REPLY(GuildDetail, 4), "details 10", ""},
    {REPLY(GuildEdit, 3, "c", 1, 2, 3, "d"), "guild 3c; members updated", ""},
    {REPLY(GuildExit), "guild 0; " NO_MEMBERS, "guild 0; " NO_MEMBERS},
    {REPLY(GuildHome),
     "guild 3b; members refilled; posts refilled; notices 1:1 2:1 9:6; board refilled; invited emptied; "
     "asking "
     "emptied; invited by emptied; asked 5; " NOTHING_FOUND,
     "guild 0; members only 1 left; posts only 1 left; " NOTHING_ELSE},
    {REPLY(GuildSearch), "found guilds updated, 2 gone; found ids { 5 }{ 1 }",
     "found guilds emptied; found ids {}{ 1 }"},
    {REPLY(GuildPaging), "found guilds updated", ""},
    {REPLY(GuildRanking), "ranking listed", ""},
    {REPLY(GuildAdmin, 3, 2, 1), "rank, post and place of 2 100"},
    {REPLY(GuildAdmin, 4, 2, 1), ""},
    {REPLY(GuildRole, 3, {{2, 5}, {7, 5}}), "rank, post and place of 2 050"},
    {REPLY(GuildPosition, 3, {{7, 1}, {2, 1}}), "rank, post and place of 2 001"},
    {REPLY(GuildHopePosition, 3, 2), "own wish 2"},
    {REPLY(GuildRemove, 3, 2), "members only 1 left"},
    {REPLY(GuildRemove, 4, 2), ""},
    {REPLY(GuildAvatarDetail, 4), "details 01", ""},
    {REPLY(GuildAvatar, 2), "guild party 2,0"},
    {REPLY(GuildSpcard, 2), "cards updated; guild party 0,2", "guild party 0,2"},
    {REPLY(GuildBtlStart), "opponents refilled", ""},
    {REPLY(GuildBtl), "box 2!; result refilled", "box 2!"},
    {REPLY(GuildBtlExit), "status 5; cards updated; guild party 5,0", ""},
    {REPLY(GuildBtlLog), "battle log 2", ""},
    {REPLY(GuildInvite, 3, 9), "members updated", ""},
    {REPLY(GuildInvite, 4, 9), ""},
    {REPLY(GuildInviteCancel, 3, 2), "invited only 1 left"},
    {REPLY(GuildInviteAccept, 2), "invited by only 1 left"},
    {REPLY(GuildInviteDeny, 2), "invited by only 1 left"},
    {REPLY(GuildInvitelist), "invited listed", ""},
    {REPLY(GuildTheInvitelist), "invited by listed", ""},
    {REPLY(GuildRequest, 9), "asked 5", ""},
    {REPLY(GuildRequestlist), "asking listed", ""},
    {REPLY(GuildRequestAccept, 3, 2), "members updated; asking only 1 left", "asking only 1 left"},
    {REPLY(GuildRequestAccept, 4, 2), ""},
    {REPLY(GuildRequestDeny, 3, 2), "asking only 1 left"},
    {REPLY(GuildSearchPlayer), "found players updated, 2 gone; found ids { 1, 2 }{ 5 }",
     "found players emptied; found ids { 1, 2 }{}"},
    {REPLY(GuildPagingPlayer), "found players updated", ""},
    {REPLY(GuildBBS), "board refilled", ""},
    {REPLY(GuildBBSPost), "board 1:1 9:6", ""},
    {REPLY(GuildBBSDelete), "board 1:1 9:6", ""},
};

}  // namespace

TEST_F(UserData, EveryReplyChangesWhatItIsAbout) {
  // A copy of all the data, put back after each reply. Without it the second half of a case would
  // start from what the first half left.
  const gdUserData start = *Data::Instance();
  // Needed only once, since each reply meets the same start.
  const State from = state();
  for (const Case& c : cases) {
    c.update(fullFor(c.name));
    // A failure does not end the loop, so one run shows all the cases that differ, by name.
    EXPECT_EQ(difference(from, state()), c.whenFull) << c.name << ", all arrays";
    *Data::Instance() = start;
    // With no lists at all, a reply that refills must leave its lists empty, and one that updates
    // must leave them alone.
    c.update("{}");
    EXPECT_EQ(difference(from, state()), c.whenEmpty) << c.name << ", no arrays";
    *Data::Instance() = start;
  }
}

TEST_F(UserData, BoardsAndLoginBonusesAreTakenOver) {
  // Block 7 lies on memory 3 of avatar 2, so it has to be found there and not on another memory.
  received<PlayerExchange>(R"({"public_id":1,"u_avatar":[{"avatar_no":2,
      "u_skillblock_position":[{"am_no":3,"skillblock_id":7,"pos_x":4,"pos_y":1}]}]})");
  const auto& board = Data::AuraMemory().Find(2, 3)->contents;
  ASSERT_EQ(board.size(), 1u);
  EXPECT_EQ(std::tuple(board[0].skillblock_id, board[0].pos_x, board[0].pos_y), std::tuple(7, 4, 1));
  // Memory 1 can be looked up although the reply puts nothing on it.
  EXPECT_TRUE(Data::AuraMemory().Find(2, 1)->contents.empty());

  received<BaseDateExchange>(R"({"loginbonus_id":1,"login_cnt":2,"login_flag":true,
      "u_loginbonus_sp":[{"sp_loginbonus_id":3,"login_cnt":4}],"u_loginbonus_cb":[{"cb_loginbonus_id":5,"login_cnt":6}]})");
  const auto day = [](const gdUserGeneral::LoginInfo& info) {
    // Taken apart and put into a tuple of plain types, which can be compared and printed in one
    // go.
    const auto& [id, count, isNew] = info;
    return std::tuple<int, int, bool>(id, count, isNew);
  };
  EXPECT_EQ(day(Data::General().Login), std::tuple(1, 2, true));
  // Only the daily bonus came with login_flag, so the entries of the other two lists are not new.
  EXPECT_EQ(day(Data::General().LoginSPLog.at(0)), std::tuple(3, 4, false));
  EXPECT_EQ(day(Data::General().LoginCBLog.at(0)), std::tuple(5, 6, false));
}

TEST_F(UserData, AnotherPlayerFindsNothingOfTheLastOne) {
  // Stands for a value that some class keeps for the player. It starts at 1 and must go back to 1
  // when another player comes. Being static, it can be used in the lambda without a capture.
  static int& remembered = ClassWide::ofPlayer(1);
  // Plays a login and returns the value found after it, leaving 2 behind. The next call then tells
  // whether the value was kept, 2, or set back, 1.
  const auto load = [](std::string id) {
    received<PlayerExchange>(R"({"public_id":)" + id + "}");
    return std::exchange(remembered, 2);
  };
  load("7");
  // The new hash marks the box as changed, and loading the box list takes the mark away again.
  received<BaseDateExchange>(R"({"box_hash":"3 changes"})");
  received<BoxListExchange>("{}");
  received<NewsListExchange>(R"({"m_news":[{"news_id":1,"is_new":true}]})");
  gdOutGame::Instance()->Temp.difficult = EMissionDifficult::eHard;
  Data::Local().IsAutoMode = true;
  // The same player has logged in again, so nothing may be forgotten: not the value, nor the
  // looked-at box, nor the chosen difficulty.
  EXPECT_EQ(load("7"), 2);
  EXPECT_FALSE(Data::Home().IsBoxChangedFlag);
  EXPECT_EQ(gdOutGame::Instance()->Temp.difficult, EMissionDifficult::eHard);

  EXPECT_EQ(load("8"), 1);
  // The same hash as before, but for player 8 it is the first, so it must count as a change. It
  // would not if the last player's hash were still there.
  received<BaseDateExchange>(R"({"box_hash":"3 changes"})");
  EXPECT_TRUE(Data::Home().IsBoxChangedFlag);
  EXPECT_TRUE(Data::News().News.empty());
  EXPECT_EQ(gdOutGame::Instance()->Temp.difficult, EMissionDifficult::eNormal);
  EXPECT_FALSE(Data::Local().IsAutoMode);
}

TEST_F(UserData, BadgesCountWhatWaitsForThePlayer) {
  // Number 1 is there twice. Reading it must settle both entries, which leaves only number 2; if
  // just the first were marked, the count would be 2.
  received<NewsListExchange>(
      R"({"m_news":[{"news_id":1,"is_new":true},{"news_id":2,"is_new":true},{"news_id":1,"is_new":true}]})");
  received<NewsReadExchange>("{}", {1});
  EXPECT_EQ(Data::Home().NewsCount, 1);

  // Three achievements are complete, and the request takes the reward of one, kind 4 number 7, so
  // two still wait. Number 7 is in two lists, so the kind has to tell them apart.
  received<AchievementGetExchange>(R"({"m_achievement_limit_grp":[],
      "m_achievement_main":[{"achievement_main_id":7,"comp_flag":true},{"achievement_main_id":8}],
      "m_achievement_limit":[{"achievement_limit_id":1,"comp_flag":true}],"m_achievement_daily":[],
      "m_achievement_daily_grp":[{"achievement_daily_grp_id":7,"comp_flag":true}]})",
                                   {4, 7});
  EXPECT_EQ(Data::Home().AchievementCount, 2);
  EXPECT_TRUE(Data::Achievement().GetAchievement(4, 7)->get_flag);
  // The kind counts as well as the number: 7 is known, but not under kind 6.
  EXPECT_EQ(Data::Achievement().GetAchievement(6, 7), nullptr);

  received<RequestStartExchange>(R"({"u_request":[{"request_id":1,"ed_datetime":"2026-01-01 12:00:00"},
          {"request_id":2,"ed_datetime":"2026-01-01 12:00:01"}]})");
  // Request 5 is not held, so nothing is removed; the reply only makes the badge count again. An
  // end that is exactly now counts as reached.
  received<RequestResultExchange>("{}", {5});
  EXPECT_EQ(Data::Home().RequestCount, 1) << "one ends now, the other in a second";

  // Gifts 1 and 3 came at the same time and keep the order of the reply behind the newer 2. The
  // reply has no num, hence the zeros.
  received<BoxListExchange>(
      R"({"u_box":[{"box_no":1,"in_date":"2026-01-01 00:00:00"},{"box_no":2,"in_date":"2026-01-02 00:00:00"},
          {"box_no":3,"in_date":"2026-01-01 00:00:00"}]})");
  EXPECT_EQ(text(Data::GiftBox().Box, &gdGiftBox::box_no, &gdGiftBox::num), "2:0 1:0 3:0")
      << "the newest first";
  EXPECT_FALSE(Data::Home().IsBoxChangedFlag);
}

TEST_F(UserData, TheDeviceKeepsItsPart) {
  // The test never calls SaveUserData(): the login itself has to write name and id.
  received<PlayerExchange>(R"({"player_name":"月","public_id":123})");
  Data::Local().OptionInfo.voice = false;
  Data::Local().SaveOption();
  Data::Local().MasterUpdateInfo.update = DateTime::of(2026, 5, 6);
  Data::Local().SaveMasterUpdate();
  Data::Local().SaveSuspendPreStaticData({.mission_id = 4}, {});

  // A second object has only its defaults until Load(), so what it shows afterwards comes from the
  // files.
  gdUserDataLocal next;
  next.Load();
  EXPECT_EQ(next.UserDataInfo.PlayerName, "月");
  EXPECT_EQ(next.UserDataInfo.PublicID, 123u);
  EXPECT_FALSE(next.OptionInfo.voice);
  // An option that nobody touched comes back with its default, next to the changed one.
  EXPECT_TRUE(next.OptionInfo.bgm);
  EXPECT_EQ(next.MasterUpdateInfo.update, DateTime::of(2026, 5, 6));
  EXPECT_EQ(next.MasterUpdateInfo.getdate, DateTime::of(2000, 1, 1));
  // Load() does not deal with Suspend, which has to find the record of the started mission on its
  // own.
  EXPECT_EQ(next.Suspend.GetPreStaticData()->request.mission_id, 4);

  // Loading again after the clearing shows that the files are gone too, and not only the values in
  // memory: otherwise voice would be off again.
  next.CacheClear();
  next.Load();
  EXPECT_TRUE(next.OptionInfo.voice);
  EXPECT_FALSE(next.Suspend.HasData());
}

TEST_F(UserData, AFileThatCannotBeReplacedKeepsNobodyFromPlaying) {
  gdUserDataLocal local;
  // Takes away the files that the fixture's login may have left, so that folders can be made under
  // their names.
  local.CacheClear();
  // A folder in the place of each file makes it impossible to read or write it as a file. The
  // names have no server mark, so the test counts on an empty one.
  for (const char* name : {"UserData", "Option", "MasterUpdate"})
    std::filesystem::create_directories(Device::get().dataFolder / ("System/" + std::string(name) + ".dat"));
  // Without a change SaveOption() would return before it touches the file, and there would be no
  // error to see.
  local.OptionInfo.bgm = false;
  std::string said;
  // Collects the logged lines. The sink refers to said, so it has to be taken off before said goes
  // out of scope.
  Log::setSink([&](Log::Level, std::string_view line) { said += line; });
  local.SaveUserData();
  local.SaveMasterUpdate();
  local.SaveOption();
  // Neither the saving above nor the loading here may throw; reaching the checks is part of the
  // test.
  local.Load();
  for (const char* name : {"UserData.dat", "Option.dat", "MasterUpdate.dat"})
    EXPECT_THAT(said, testing::HasSubstr(name));
  // Emptied, so that the names found below can only come from the clearing, which has to log each
  // file that it cannot delete and still go on to the next.
  said.clear();
  local.CacheClear();
  Log::setSink(nullptr);
  for (const char* name : {"UserData.dat", "Option.dat", "MasterUpdate.dat"})
    EXPECT_THAT(said, testing::HasSubstr(name));
}
