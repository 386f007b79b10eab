#include "data/gdUserData.h"

#include "app/ClassWide.h"
#include "data/gdAchievement.h"
#include "data/gdDownloadFileInfo.h"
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
#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataGuild.h"
#include "data/gdUserDataLocal.h"
#include "data/gdUserDataUnit.h"
#include "data/gdUserGeneral.h"
#include "data/gdZinda.h"
#include "entities/gdAuraMemory.h"
#include "entities/gdBelongings.h"
#include "entities/gdEquipment.h"
#include "entities/gdInchip.h"
#include "entities/gdSkillBlock.h"
#include "protocol/Account.h"
#include "protocol/Achievement.h"
#include "protocol/Avatar.h"
#include "protocol/Box.h"
#include "protocol/Equip.h"
#include "protocol/Home.h"
#include "protocol/Inchip.h"
#include "protocol/Inventory.h"
#include "protocol/Mission.h"
#include "protocol/PvP.h"
#include "protocol/Request.h"
#include "protocol/Shop.h"
#include "protocol/Unit.h"
#include "protocol/Zinda.h"

#define STORES                                        \
  STORE(gdUserGeneral, General)                       \
  STORE(gdUserDataLocal, Local)                       \
  STORE(gdUserDataHome, Home)                         \
  STORE(gdUserDataNews, News)                         \
  STORE(gdUserDataAvatar, Avatar)                     \
  STORE(gdUserDataUnit, Unit)                         \
  STORE(gdUserDataParty, Party)                       \
  STORE(gdUserDataSpCard, SpCard)                     \
  STORE(gdUserDataItem, Item)                         \
  STORE(gdUserDataCode, Code)                         \
  STORE(gdUserDataMission, Mission)                   \
  STORE(gdUserDataPvP, PvP)                           \
  STORE(gdUserDataRequest, Request)                   \
  STORE(gdUserDataZinda, Zinda)                       \
  STORE(gdUserDataGiftBox, GiftBox)                   \
  STORE(gdUserDataAchievement, Achievement)           \
  STORE(gdUserDataShop, Shop)                         \
  STORE(gdUserDataGuild, Guild)                       \
  STORE(gdUserDataDownloadFileInfo, DownloadFileInfo) \
  STORE(std::string, UrlStore)                        \
  STORE(std::string, UrlReview)                       \
  STORE(std::string, UrlSupport)                      \
  STORE(gdBelongings, Belongings)

struct gdUserData::Stores {
#define STORE(type, name) type name;
  STORES
#undef STORE
};

#define STORE(type, name) \
  type& gdUserData::name() { return Instance()->stores_->name; }
STORES
#undef STORE

gdUserDataEquipment& gdUserData::Equipment() { return Belongings().Equipment; }
gdUserDataInchip& gdUserData::Inchip() { return Belongings().Inchip; }
gdUserDataSkillBlock& gdUserData::SkillBlock() { return Belongings().SkillBlock; }
gdUserDataAuraMemory& gdUserData::AuraMemory() { return Belongings().AuraMemory; }

gdUserData::gdUserData() : stores_(std::make_unique<Stores>()) {}
gdUserData::~gdUserData() = default;
gdUserData::gdUserData(const gdUserData& other)
    : bsSingleton(), stores_(std::make_unique<Stores>(*other.stores_)) {}
gdUserData& gdUserData::operator=(const gdUserData& other) {
  *stores_ = *other.stores_;
  return *this;
}

void gdUserData::UpdateURLSore(const std::string& url_store) { UrlStore() = url_store; }

bool gdUserData::HasSuspendData() { return Local().Suspend.HasData(); }
bool gdUserData::HasInvalidSuspendData() { return Local().Suspend.HasInvalidData(); }
const gdSuspendPreStaticData* gdUserData::GetSuspendPreStaticData() {
  return Local().Suspend.GetPreStaticData();
}
const Bytes& gdUserData::GetSuspendStaticData() { return Local().Suspend.GetStaticData(); }
const Bytes& gdUserData::GetSuspendDynamicData() { return Local().Suspend.GetDynamicData(); }
void gdUserData::SaveSuspendStaticData(const Bytes& data) { Local().Suspend.SaveStaticData(data); }
void gdUserData::SaveSuspendDynamicData(Bytes data) { Local().Suspend.SaveDynamicData(std::move(data)); }
void gdUserData::ClearSuspendData() { Local().Suspend.Clear(); }

void gdUserData::Create() {
  Local().Load();
  gdOutGame::CreateInstance();
}

namespace {

using Data = gdUserData;

// What a reply brings of the player's things, whichever of these arrays it has.
template <class Body>
void receive(const Body& body) {
#define IF_IT_HAS(member) if constexpr (requires { body.member; })
  IF_IT_HAS(u_status) Data::General().UpdateStatus(body.u_status);
  IF_IT_HAS(u_avatar) {
    Data::Avatar().Update(body.u_avatar);
    Data::AuraMemory().Update(body.u_avatar);
  }
  IF_IT_HAS(u_equip) update(Data::Equipment().Equipment, body.u_equip);
  IF_IT_HAS(u_unit) update(Data::Unit().Character, body.u_unit);
  IF_IT_HAS(u_spcard) update(Data::SpCard().SpCards, body.u_spcard);
  IF_IT_HAS(u_inchip) update(Data::Inchip().QelInchip, body.u_inchip);
  IF_IT_HAS(u_skill_block) Data::SkillBlock().Add(body.u_skill_block);
  IF_IT_HAS(u_item) update(Data::Item().Item, body.u_item);
  IF_IT_HAS(u_code) update(Data::Code().Code, body.u_code);
  IF_IT_HAS(u_mission) update(Data::Mission().Mission, body.u_mission);
  IF_IT_HAS(u_party) update(Data::Party().PartyList, body.u_party);
  IF_IT_HAS(u_request) update(Data::Request().Request, body.u_request);
  IF_IT_HAS(u_pvp) {
    update(Data::PvP().UPvP, body.u_pvp);
    Data::PvP().SetTotals(body.u_pvp);
  }
#undef IF_IT_HAS
}

void setAwakeLists(const auto& body) {
  refill(Data::Unit().AwakeList, body.awake_list);
  refill(Data::SkillBlock().AwakeList, body.awake_skillblock_list);
}

}  // namespace

// ---- the account

void gdUserData::UpdateURL(const std::string& url_store, const std::string& url_review,
                           const std::string& url_support) {
  UrlStore() = url_store;
  UrlReview() = url_review;
  UrlSupport() = url_support;
}

void gdUserData::UpdateBasePlayer(const PlayerResultProtocol& reply) {
  const auto& body = reply.body;
  gdUserGeneral& general = General();
  if (general.PublicID != body.public_id) {  // another player
    if (general.PublicID != 0) ClassWide::resetPlayer();
    general.ResetTutorial();
    Guild().SetNonPosition();
    Guild().Notice.clear();
    Guild().NoticeGuild.clear();
  }
  general.UpdateTutorial(body.tutorial_init, body.tutorial_scene, body.tutorial_step);
  general.PublicID = body.public_id;
  general.TransferCode = body.transfer_code;
  general.SetPlayerName(body.player_name);
  Guild().SetGuild(body.mg_gvg_guild.value_or(bsNetResCommonGuild()));
  general.UpdateStatus(body.u_status);

  refill(Equipment().Equipment, body.u_equip, "equip_no");
  refill(SpCard().SpCards, body.u_spcard, "spcard_id");
  refill(Inchip().QelInchip, body.u_inchip, "inchip_no");
  SkillBlock().Reset(body.u_skill_block);
  refill(Item().Item, body.u_item, "item_id");
  refill(Code().Code, body.u_code, "code_id");
  Avatar().Reset(body.u_avatar);
  AuraMemory() = {};
  AuraMemory().Update(body.u_avatar);
  refill(Unit().Character, body.u_unit, "unit_id");
  refill(Party().PartyList, body.u_party, "party_id");
  Party().ActivePartyId = body.u_active_party ? body.u_active_party->party_id : 0;
  if (body.u_party_gvg) Guild().PartyGvG = {*body.u_party_gvg};
  Mission() = {};
  refill(Mission().Mission, body.u_mission, "mission_id");
  Request() = {};
  refill(Request().Request, body.u_request, "request_id");
  PvP() = {};
  refill(PvP().UPvP, body.u_pvp, "pvp_id");
  PvP().SetTotals(body.u_pvp);

  Local().UserDataInfo.PlayerName = general.PlayerName();
  Local().UserDataInfo.PublicID = general.PublicID;
  Local().SaveUserData();
}

void gdUserData::UpdateBaseDate(const BaseDateResultProtocol& reply) {
  Home().UpdateBox(reply.body.box_hash, reply.body.box_count);
  General().UpdateLoin(reply);
  gdOutGame& state = *gdOutGame::Instance();
  state.NormalLogin = state.SpecialLogin = state.ComebackLogin = false;
  General().UpdateStatus(reply.body.u_status);
}

void gdUserData::UpdateHomeInterval(const BaseIntervalResultProtocol& reply) { Home().Update(reply); }
void gdUserData::UpdatePlayerName(const std::string& player_name) { General().SetPlayerName(player_name); }

void gdUserData::UpdatePlayerPlay(const PlayerPlayResultProtocol& reply) {
  if (reply.body.u_play_main) General().PlayMain = *reply.body.u_play_main;
}

void gdUserData::UpdatePlayerStatus(std::uint8_t time_grp, std::uint8_t open_range) {
  General().SetTimeGroup(time_grp);
  General().SetAvatarRange(open_range);
}

void gdUserData::UpdatePlayerTutorial(std::uint8_t tutorial_init, std::uint64_t tutorial_scene,
                                      std::uint8_t tutorial_step) {
  General().UpdateTutorial(tutorial_init, tutorial_scene, tutorial_step);
}

void gdUserData::UpdateGiftTransferPublish(const TransferPublishResultProtocol& reply) {
  General().TransferCode = reply.body.transfer_code;
}

void gdUserData::UpdateNewsList(const NewsListResultProtocol& reply) {
  refill(News().News, reply.body.m_news);
}
void gdUserData::UpdateNewsDetail(std::uint16_t news_id) { News().SetAlreadyRead(news_id); }
void gdUserData::UpdateNewsRead(std::uint16_t news_id) {
  // A banner may lead to an item of a list that was never fetched; the next poll then brings the count.
  if (News().SetAlreadyRead(news_id)) Home().NewsCount = News().CountNew();
}

// ---- avatars and what they use

void gdUserData::UpdateAvatarCreate(const AvatarCreateResultProtocol& reply) {
  update(Equipment().Equipment, reply.body.u_equip);
  Avatar().Add(reply.body.u_avatar);
  AuraMemory().Update(reply.body.u_avatar);
}
void gdUserData::UpdateAvatarEquip(const AvatarEquipResultProtocol& reply) { receive(reply.body); }
void gdUserData::UpdateAvatarQellvgrowth(const AvatarQellvgrowthResultProtocol& reply) {
  receive(reply.body);
}
void gdUserData::UpdateAvatarStatusgrowth(const AvatarStatusgrowthResultProtocol& reply) {
  receive(reply.body);
}

void gdUserData::UpdateEquipCreate(const EquipCreateResultProtocol& reply) {
  receive(reply.body);
  removeAll(Equipment().Equipment, reply.body.delete_list);
}
void gdUserData::UpdateEquipGrowth(const EquipGrowthResultProtocol& reply) { receive(reply.body); }
void gdUserData::UpdateEquipSale(const EquipSaleResultProtocol& reply) {
  receive(reply.body);
  removeAll(Equipment().Equipment, reply.body.delete_list);
}
void gdUserData::UpdateEquipFavorite(std::uint64_t equip_no, std::uint8_t is_favorite) {
  if (gdEquipment* piece = Equipment().Equipment.find(equip_no)) piece->is_favorite = is_favorite != 0;
}

void gdUserData::UpdateInchipGrowth(const InchipGrowthResultProtocol& reply) {
  receive(reply.body);
  removeAll(Inchip().QelInchip, reply.body.delete_list);
}
void gdUserData::UpdateInchipSale(const InchipSaleResultProtocol& reply) {
  receive(reply.body);
  removeAll(Inchip().QelInchip, reply.body.delete_list);
}
void gdUserData::UpdateInchiFavorite(std::uint64_t inchip_no, std::uint8_t is_favorite) {
  if (gdInchip* chip = Inchip().QelInchip.find(inchip_no)) chip->is_favorite = is_favorite != 0;
}

// ---- units, parties and other belongings

void gdUserData::UpdateUnitGrowth(const UnitGrowthResultProtocol& reply) { receive(reply.body); }
void gdUserData::UpdateUnitParty(const UnitPartyRequestBody& sent, const UnitPartyResultProtocol& reply) {
  update(Party().PartyList, std::optional(sent.u_party));
  Party().UpdateActiveParty(sent.party_id);
  receive(reply.body);
}
void gdUserData::UpdateItemSale(const ItemSaleResultProtocol& reply) { receive(reply.body); }
void gdUserData::UpdateItemUse(const ItemUseResultProtocol& reply) { receive(reply.body); }
void gdUserData::UpdateSpcardSale(const SpcardSaleResultProtocol& reply) { receive(reply.body); }
void gdUserData::UpdateCodeSale(const CodeSaleResultProtocol& reply) { receive(reply.body); }

void gdUserData::UpdateLibraryList(const LibraryListResultProtocol& reply) {
  auto take = [](std::vector<std::uint16_t>& list, const auto& records, auto id) {
    if (!records) return;
    list.clear();
    for (const auto& record : *records) list.push_back(record.*id);
  };
  take(Equipment().LibraryList, reply.body.u_equip_library, &bsNetResCommonUEquipLibrary::equip_id);
  take(Inchip().LibraryList, reply.body.u_inchip_library, &bsNetResCommonUInchipLibrary::inchip_id);
}

// ---- missions, arena and requests

namespace {

void startMission(std::uint16_t mission_id, const MissionStartResultProtocol::BODY& body) {
  receive(body);
  Data::Mission().UpdateStart(mission_id, body.wave_list, body.master_url, body.master_hash);
}

void endMission(const MissionResultResultProtocol::BODY& body) {
  Data::Home().UpdateBox(body.box_hash, body.box_count);
  setAwakeLists(body);
  refill(Data::SkillBlock().GetList, body.get_skillblock_list);
  Data::Mission().UpdateResult(body.m_mission_treasure, body.m_mission_clear_reward, body.m_unit_reward);
  receive(body);
}

}  // namespace

void gdUserData::UpdateMissionStart(std::uint16_t mission_id, const MissionStartResultProtocol& reply) {
  startMission(mission_id, reply.body);
}
void gdUserData::UpdateMissionStartStaminaShortage(const MissionStartResultProtocol& reply) {
  General().UpdateStatus(reply.body.u_status);
}
void gdUserData::UpdateMissionResult(const MissionResultResultProtocol& reply) { endMission(reply.body); }
void gdUserData::UpdateEventMissionStart(std::uint16_t mission_id,
                                         const EventMissionStartResultProtocol& reply) {
  startMission(mission_id, reply.body);
}
void gdUserData::UpdateEventMissionResult(const EventMissionResultResultProtocol& reply) {
  endMission(reply.body);
}

void gdUserData::UpdatePvPStart(const PvPStartResultProtocol& reply) {
  PvP().PvPStart = {reply.body.master_url, reply.body.master_hash, reply.body.lobby_url};
}
void gdUserData::UpdatePvPResult(const PvPResultResultProtocol& reply) {
  PvP().PvPResult.battle_result = reply.body.battle_result;
  receive(reply.body);
}

void gdUserData::UpdateRequestStart(const RequestStartResultProtocol& reply) { receive(reply.body); }
void gdUserData::UpdateRequestCancel(std::uint16_t request_id) { Request().Request.erase(request_id); }
void gdUserData::UpdateRequestResult(std::uint16_t request_id, const RequestResultResultProtocol& reply) {
  Request().Reward.Setup(request_id, reply);
  Request().Request.erase(request_id);
  Home().RequestCount = Request().CountComplete();
  Home().IsBoxChangedFlag = true;  // most of the pay goes there, and the reply doesn't say so
  receive(reply.body);
}

// ---- prize draws, gifts, achievements and the shop

void gdUserData::UpdateZindaList(const ZindaListResultProtocol& reply) { Zinda().Reset(reply); }
void gdUserData::UpdateZindaResult(const ZindaResultResultProtocol& reply) {
  const auto& body = reply.body;
  Home().UpdateBox(body.box_hash, body.box_count);
  Zinda().SetResult(reply);
  refill(Unit().AwakeList, body.awake_list);
  SkillBlock().AwakeList.clear();
  update(Unit().Character, body.u_unit);
  General().UpdateStatus(body.u_status);
  update(Item().Item, body.u_item);
  update(Zinda().UZinda, body.u_zinda);
}

void gdUserData::UpdateGiftBox(const BoxListResultProtocol& reply) {
  GiftBox().SetBox(reply.body.u_box);
  Home().IsBoxChangedFlag = false;
  Home().BoxCount = static_cast<std::uint16_t>(GiftBox().Box.size());
}
void gdUserData::UpdateGiftBoxHistory(const BoxHistoryResultProtocol& reply) {
  refill(GiftBox().BoxHistory, reply.body.u_box_history);
}
void gdUserData::UpdateBoxGet(const BoxGetResultProtocol& reply) {
  const auto& body = reply.body;
  Home().UpdateBox(body.box_hash, body.box_count);
  for (const std::uint64_t box_no : body.get_box_no_list.value_or(std::vector<std::uint64_t>()))
    GiftBox().DeleteBox(box_no);
  setAwakeLists(body);
  receive(body);
}

void gdUserData::UpdateAchievementList(const AchievementListResultProtocol& reply) {
  Achievement().Reset(reply);
}
void gdUserData::UpdateAchievementGet(std::uint8_t type, std::uint16_t id,
                                      const AchievementGetResultProtocol& reply) {
  Home().UpdateBox(reply.body.box_hash, reply.body.box_count);
  Achievement().Update(reply);
  if (gdAchievementBase* got = Achievement().GetAchievement(type, id)) got->get_flag = true;
  Home().AchievementCount = Achievement().CountReady();
}

void gdUserData::UpdateShopList(const ShopListResultProtocol& reply) { Shop().Reset(reply); }
void gdUserData::UpdateShopDia(std::uint16_t shop_item_dia_id, std::uint32_t buy_cnt,
                               const ShopDiaResultProtocol& reply) {
  Shop().ItemDia.AddBuyCnt(shop_item_dia_id, buy_cnt);
  setAwakeLists(reply.body);
  receive(reply.body);
}
void gdUserData::UpdateShopCoin(std::uint16_t shop_item_coin_id, std::uint32_t buy_cnt,
                                const ShopCoinResultProtocol& reply) {
  Shop().ItemCoin.AddBuyCnt(shop_item_coin_id, buy_cnt);
  setAwakeLists(reply.body);
  receive(reply.body);
}
void gdUserData::UpdateShopCard(std::uint16_t shop_card_id, const ShopCardResultProtocol& reply) {
  Shop().ItemCard.AddBuyCnt(shop_card_id, 1);
  Shop().ResultSpcardIdList = reply.body.result_spcard_id_list.value_or(std::vector<std::uint16_t>());
  receive(reply.body);
}
