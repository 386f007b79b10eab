/*
 * Declares the way to the player's data: static functions that return references into one
 * instance, so callers read and change the stores in place. The stores sit behind a pointer to a
 * type that is defined elsewhere, and a change in one of them doesn't touch the code that includes
 * only this header.
 */
#pragma once
#include "app/bsSingleton.h"
#include "engine/base/Bytes.h"

// Declarations are enough for the references below.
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

// All that the game knows of the player: a store for each kind of thing, which every successful reply of the
// server brings up to date. `gdUserData::Unit().GetUnit(unit_id)` takes "data/gdUserDataUnit.h".
class gdUserData : public bsSingleton<gdUserData> {
 public:
  gdUserData();
  // The copy gets its own stores with the same contents.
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
  // The four accessors after this one lead to parts of it.
  static gdBelongings& Belongings();
  static gdUserDataEquipment& Equipment();
  static gdUserDataInchip& Inchip();
  static gdUserDataSkillBlock& SkillBlock();
  static gdUserDataAuraMemory& AuraMemory();

  // The battle that was cut off
  static bool HasSuspendData();
  // Never true together with HasSuspendData().
  static bool HasInvalidSuspendData();
  // Null unless the battle has no state yet; when it is set, the static and dynamic data are
  // empty.
  static const gdSuspendPreStaticData* GetSuspendPreStaticData();
  // The reference holds until the next save or clearing.
  static const Bytes& GetSuspendStaticData();
  static const Bytes& GetSuspendDynamicData();
  // Must come before the first state. Empty data changes nothing.
  static void SaveSuspendStaticData(const Bytes& data);
  static void SaveSuspendDynamicData(Bytes data);
  static void ClearSuspendData();

 private:
  // Incomplete here, so the constructors, the assignment and the destructor can't be defined in
  // this header.
  struct Stores;
  std::unique_ptr<Stores> stores_;
};
