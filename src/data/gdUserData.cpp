/*
 * Owns the player's stores and opens them through static functions that go to the single instance.
 * The STORES list is expanded twice, into the members of Stores and into their accessors. The
 * suspend functions pass their calls on to the local store. A player reply first clears what
 * belonged to another player, then fills the stores, and at the end saves the user's name and id
 * on the device.
 */
#include "data/gdUserData.h"

#include "app/ClassWide.h"
#include "data/Received.h"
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
#include "protocol/Session.h"

// STORE is defined anew before each expansion. A new store needs an entry here, its header above
// and an accessor of the same name in gdUserData.h.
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

// Defined here, where the types of the stores are complete. The members are built in the order of
// the list and destroyed in reverse.
struct gdUserData::Stores {
#define STORE(type, name) type name;
  STORES
#undef STORE
};

// For PvP this gives `gdUserDataPvP& gdUserData::PvP() { return Instance()->stores_->PvP; }`.
#define STORE(type, name) \
  type& gdUserData::name() { return Instance()->stores_->name; }
STORES
#undef STORE

gdUserDataEquipment& gdUserData::Equipment() { return Belongings().Equipment; }
// Like Equipment, this is a part of Belongings, so assigning to Belongings replaces it too.
gdUserDataInchip& gdUserData::Inchip() { return Belongings().Inchip; }
gdUserDataSkillBlock& gdUserData::SkillBlock() { return Belongings().SkillBlock; }
gdUserDataAuraMemory& gdUserData::AuraMemory() { return Belongings().AuraMemory; }

gdUserData::gdUserData() : stores_(std::make_unique<Stores>()) {}
// Has to be here, because deleting the stores needs the complete type.
gdUserData::~gdUserData() = default;
// A deep copy: each object then has stores of its own. The singleton base is built afresh.
gdUserData::gdUserData(const gdUserData& other)
    : bsSingleton(), stores_(std::make_unique<Stores>(*other.stores_)) {}
// Copies into the existing stores, so references to them stay valid and show the new values.
gdUserData& gdUserData::operator=(const gdUserData& other) {
  *stores_ = *other.stores_;
  return *this;
}

// This and the getters below may have to read the files and wait for queued writes, if something
// was saved since the last question.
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

// All that the player has.
RECEIVED(Player, UpdateBasePlayer) {
  using Data = gdUserData;
  const auto& body = reply.body;
  gdUserGeneral& general = Data::General();
  if (general.PublicID != body.public_id) {  // another player
    // A PublicID of 0 stands for no player yet: the stores below are still cleared, but there is
    // no class-wide state of another player to reset.
    if (general.PublicID != 0) ClassWide::resetPlayer();
    gdOutGame::Instance()->Temp = {};
    Data::Home() = {};  // its gift box may look the same by its hash
    Data::News() = {};
    Data::Local().IsAutoMode = false;
    general.ResetTutorial();
    Data::Guild().SetNonPosition();
    Data::Guild().Notice.clear();
    Data::Guild().NoticeGuild.clear();
  }
  // Must follow the reset above, which would otherwise wipe the progress that the reply brings.
  general.UpdateTutorial(body.tutorial_init, body.tutorial_scene, body.tutorial_step);
  general.PublicID = body.public_id;
  general.TransferCode = body.transfer_code;
  general.SetPlayerName(body.player_name);
  // Without a guild in the reply an empty record is set, so that the old guild doesn't remain.
  Data::Guild().SetGuild(body.mg_gvg_guild.value_or(bsNetResCommonGuild()));
  general.UpdateStatus(body.u_status);

  refill(Data::Equipment().Equipment, body.u_equip, "equip_no");
  refill(Data::SpCard().SpCards, body.u_spcard, "spcard_id");
  refill(Data::Inchip().QelInchip, body.u_inchip, "inchip_no");
  Data::SkillBlock().Reset(body.u_skill_block);
  refill(Data::Item().Item, body.u_item, "item_id");
  refill(Data::Code().Code, body.u_code, "code_id");
  Data::Avatar().Reset(body.u_avatar);
  // Emptied first, so that nothing of the earlier memory is left when the avatars are taken in.
  Data::AuraMemory() = {};
  Data::AuraMemory().Update(body.u_avatar);
  refill(Data::Unit().Character, body.u_unit, "unit_id");
  refill(Data::Party().PartyList, body.u_party, "party_id");
  // 0 stands for no active party.
  Data::Party().ActivePartyId = body.u_active_party ? body.u_active_party->party_id : 0;
  if (body.u_party_gvg) Data::Guild().PartyGvG = {*body.u_party_gvg};
  Data::Mission() = {};
  refill(Data::Mission().Mission, body.u_mission, "mission_id");
  // Emptied as a whole, since refill() covers only the list and the last reward would stay.
  Data::Request() = {};
  refill(Data::Request().Request, body.u_request, "request_id");
  // SetTotals() changes nothing without records, so the old totals have to go here.
  Data::PvP() = {};
  refill(Data::PvP().UPvP, body.u_pvp, "pvp_id");
  Data::PvP().SetTotals(body.u_pvp);

  // Both must be set before SaveUserData(), or it would save the name and id of the player before.
  Data::Local().UserDataInfo.PlayerName = general.PlayerName();
  Data::Local().UserDataInfo.PublicID = general.PublicID;
  Data::Local().SaveUserData();
  // Comes last, when the guild is set and the notices of another player are cleared.
  Data::Local().LoadNotices(Data::Guild());
}
