#pragma once
#include "app/bsSingleton.h"
#include "engine/base/Bytes.h"

class gdUserGeneral;
class gdUserDataLocal;
struct gdUserDataHome;
struct gdUserDataNews;
struct gdUserDataAvatar;
struct gdUserDataUnit;
struct gdUserDataParty;
struct gdUserDataSpCard;
struct gdUserDataItem;
struct gdUserDataCode;
struct gdUserDataMission;
struct gdUserDataPvP;
struct gdUserDataRequest;
struct gdUserDataZinda;
struct gdUserDataGiftBox;
struct gdUserDataAchievement;
struct gdUserDataShop;
class gdUserDataGuild;
struct gdUserDataDownloadFileInfo;
struct gdBelongings;
struct gdUserDataEquipment;
struct gdUserDataInchip;
class gdUserDataSkillBlock;
class gdUserDataAuraMemory;
struct gdSuspendPreStaticData;

// What the updates below take: requests and replies, by the names of their endpoints.
#define ENDPOINT(name, ...) \
  struct name##RequestBody; \
  struct name##ResultProtocol;
#include "protocol/Endpoints.inc"
#undef ENDPOINT

// All that the game knows of the player: a store for each kind of thing, which every successful reply of the
// server brings up to date. `gdUserData::Unit().GetUnit(unit_id)`, with "entities/gdUnit.h" for the store.
class gdUserData : public bsSingleton<gdUserData> {
 public:
  gdUserData();
  gdUserData(const gdUserData&);
  gdUserData& operator=(const gdUserData&);
  ~gdUserData();
  void Create();  // reads what the device keeps

  static gdUserGeneral& General();
  static gdUserDataLocal& Local();
  static gdUserDataHome& Home();
  static gdUserDataNews& News();
  static gdUserDataAvatar& Avatar();
  static gdUserDataUnit& Unit();
  static gdUserDataParty& Party();
  static gdUserDataSpCard& SpCard();
  static gdUserDataItem& Item();
  static gdUserDataCode& Code();
  static gdUserDataMission& Mission();
  static gdUserDataPvP& PvP();
  static gdUserDataRequest& Request();
  static gdUserDataZinda& Zinda();
  static gdUserDataGiftBox& GiftBox();
  static gdUserDataAchievement& Achievement();
  static gdUserDataShop& Shop();
  static gdUserDataGuild& Guild();
  static gdUserDataDownloadFileInfo& DownloadFileInfo();
  static std::string& UrlStore();
  static std::string& UrlReview();
  static std::string& UrlSupport();
  static gdBelongings& Belongings();
  static gdUserDataEquipment& Equipment();
  static gdUserDataInchip& Inchip();
  static gdUserDataSkillBlock& SkillBlock();
  static gdUserDataAuraMemory& AuraMemory();

  // What successful replies change, in the order of the game's day. Values beside the reply are those that
  // were sent.

  // The account
  static void UpdateURL(const std::string& url_store, const std::string& url_review,
                        const std::string& url_support);
  static void UpdateURLSore(const std::string& url_store);
  static void UpdateBasePlayer(const PlayerResultProtocol& reply);
  static void UpdateBaseDate(const BaseDateResultProtocol& reply);
  static void UpdateHomeInterval(const BaseIntervalResultProtocol& reply);
  static void UpdatePlayerName(const std::string& player_name);
  static void UpdatePlayerPlay(const PlayerPlayResultProtocol& reply);
  static void UpdatePlayerStatus(std::uint8_t time_grp, std::uint8_t open_range);
  static void UpdatePlayerTutorial(std::uint8_t tutorial_init, std::uint64_t tutorial_scene,
                                   std::uint8_t tutorial_step);
  static void UpdateGiftTransferPublish(const TransferPublishResultProtocol& reply);
  static void UpdateNewsList(const NewsListResultProtocol& reply);
  static void UpdateNewsDetail(std::uint16_t news_id);
  static void UpdateNewsRead(std::uint16_t news_id);

  // Avatars and what they use
  static void UpdateAvatarCreate(const AvatarCreateResultProtocol& reply);
  static void UpdateAvatarEquip(const AvatarEquipResultProtocol& reply);
  static void UpdateAvatarQellvgrowth(const AvatarQellvgrowthResultProtocol& reply);
  static void UpdateAvatarStatusgrowth(const AvatarStatusgrowthResultProtocol& reply);
  static void UpdateEquipCreate(const EquipCreateResultProtocol& reply);
  static void UpdateEquipGrowth(const EquipGrowthResultProtocol& reply);
  static void UpdateEquipSale(const EquipSaleResultProtocol& reply);
  static void UpdateEquipFavorite(std::uint64_t equip_no, std::uint8_t is_favorite);
  static void UpdateInchipGrowth(const InchipGrowthResultProtocol& reply);
  static void UpdateInchipSale(const InchipSaleResultProtocol& reply);
  static void UpdateInchiFavorite(std::uint64_t inchip_no, std::uint8_t is_favorite);

  // Units, parties and other belongings
  static void UpdateUnitGrowth(const UnitGrowthResultProtocol& reply);
  static void UpdateUnitParty(const UnitPartyRequestBody& sent, const UnitPartyResultProtocol& reply);
  static void UpdateItemSale(const ItemSaleResultProtocol& reply);
  static void UpdateItemUse(const ItemUseResultProtocol& reply);
  static void UpdateSpcardSale(const SpcardSaleResultProtocol& reply);
  static void UpdateCodeSale(const CodeSaleResultProtocol& reply);
  static void UpdateLibraryList(const LibraryListResultProtocol& reply);

  // Missions, arena and requests
  static void UpdateMissionStart(std::uint16_t mission_id, const MissionStartResultProtocol& reply);
  static void UpdateMissionStartStaminaShortage(const MissionStartResultProtocol& reply);
  static void UpdateMissionResult(const MissionResultResultProtocol& reply);
  static void UpdateEventMissionStart(std::uint16_t mission_id, const EventMissionStartResultProtocol& reply);
  static void UpdateEventMissionResult(const EventMissionResultResultProtocol& reply);
  static void UpdatePvPStart(const PvPStartResultProtocol& reply);
  static void UpdatePvPResult(const PvPResultResultProtocol& reply);
  static void UpdateRequestStart(const RequestStartResultProtocol& reply);
  static void UpdateRequestCancel(std::uint16_t request_id);
  static void UpdateRequestResult(std::uint16_t request_id, const RequestResultResultProtocol& reply);

  // Prize draws, gifts, achievements and the shop
  static void UpdateZindaList(const ZindaListResultProtocol& reply);
  static void UpdateZindaResult(const ZindaResultResultProtocol& reply);
  static void UpdateGiftBox(const BoxListResultProtocol& reply);
  static void UpdateGiftBoxHistory(const BoxHistoryResultProtocol& reply);
  static void UpdateBoxGet(const BoxGetResultProtocol& reply);
  static void UpdateAchievementList(const AchievementListResultProtocol& reply);
  static void UpdateAchievementGet(std::uint8_t type, std::uint16_t id,
                                   const AchievementGetResultProtocol& reply);
  static void UpdateShopList(const ShopListResultProtocol& reply);
  static void UpdateShopDia(std::uint16_t shop_item_dia_id, std::uint32_t buy_cnt,
                            const ShopDiaResultProtocol& reply);
  static void UpdateShopCoin(std::uint16_t shop_item_coin_id, std::uint32_t buy_cnt,
                             const ShopCoinResultProtocol& reply);
  static void UpdateShopCard(std::uint16_t shop_card_id, const ShopCardResultProtocol& reply);

  // Guilds
  static void UpdateGuildCreate(const GuildCreateRequestBody& sent, const GuildCreateResultProtocol& reply);
  static void UpdateGuildDetail(std::uint64_t guild_id, const GuildDetailResultProtocol& reply);
  static void UpdateGuildEdit(const GuildEditRequestBody& sent, const GuildEditResultProtocol& reply);
  static void UpdateGuildExit();
  static void UpdateGuildHome(const GuildHomeResultProtocol& reply);
  static void UpdateGuildSearch(const GuildSearchResultProtocol& reply);
  static void UpdateGuildPaging(const GuildPagingResultProtocol& reply);
  static void UpdateGuildRanking(const GuildRankingResultProtocol& reply);
  static void UpdateGuildAdmin(std::uint64_t guild_id, std::uint64_t target_player_id,
                               std::uint8_t leader_role_type);
  static void UpdateGuildRole(const GuildRoleRequestBody& sent);
  static void UpdateGuildPosition(const GuildPositionRequestBody& sent);
  static void UpdateGuildHopePosition(std::uint64_t guild_id, std::uint8_t hope_position);
  static void UpdateGuildRemove(std::uint64_t guild_id, std::uint64_t target_player_id);
  static void UpdateGuildAvatarDetail(std::uint64_t target_player_id,
                                      const GuildAvatarDetailResultProtocol& reply);
  static void UpdateGuildAvatar(std::uint8_t avatar_no);
  static void UpdateGuildSpcard(std::uint16_t spcard_id, const GuildSpcardResultProtocol& reply);
  static void UpdateGuildBtlStart(const GuildBtlStartResultProtocol& reply);
  static void UpdateGuildBtlResult(const GuildBtlResultProtocol& reply);
  static void UpdateGuildBtlExit(const GuildBtlExitResultProtocol& reply);
  static void UpdateGuildBtlLog(const GuildBtlLogResultProtocol& reply);
  static void UpdateGuildInvite(std::uint64_t guild_id, std::uint64_t target_player_id,
                                const GuildInviteResultProtocol& reply);
  static void UpdateGuildInviteCancel(std::uint64_t guild_id, std::uint64_t target_player_id);
  static void UpdateGuildInviteAccept(std::uint64_t guild_id);
  static void UpdateGuildInviteDeny(std::uint64_t guild_id);
  static void UpdateGuildInvitelist(const GuildInvitelistResultProtocol& reply);
  static void UpdateGuildTheInvitelist(const GuildTheInvitelistResultProtocol& reply);
  static void UpdateGuildRequest(std::uint64_t guild_id, const GuildRequestResultProtocol& reply);
  static void UpdateGuildRequestlist(const GuildRequestlistResultProtocol& reply);
  static void UpdateGuildRequestAccept(std::uint64_t guild_id, std::uint64_t target_player_id,
                                       const GuildRequestAcceptResultProtocol& reply);
  static void UpdateGuildRequestDeny(std::uint64_t guild_id, std::uint64_t target_player_id);
  static void UpdateGuildSearchPlayer(const GuildSearchPlayerResultProtocol& reply);
  static void UpdateGuildPagingPlayer(const GuildPagingPlayerResultProtocol& reply);
  static void UpdateGuildBBS(const GuildBBSResultProtocol& reply);
  static void UpdateGuildBBSPost(const GuildBBSPostResultProtocol& reply);
  static void UpdateGuildBBSDelete(const GuildBBSDeleteResultProtocol& reply);

  // The battle that was cut off
  static bool HasSuspendData();
  static bool HasInvalidSuspendData();
  static const gdSuspendPreStaticData* GetSuspendPreStaticData();
  static const Bytes& GetSuspendStaticData();
  static const Bytes& GetSuspendDynamicData();
  static void SaveSuspendStaticData(const Bytes& data);
  static void SaveSuspendDynamicData(Bytes data);
  static void ClearSuspendData();

 private:
  struct Stores;
  std::unique_ptr<Stores> stores_;
};
