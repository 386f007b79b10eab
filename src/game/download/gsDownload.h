#pragma once
#include "app/bsSingleton.h"
#include "engine/task/Turns.h"

struct bsNetResCommonAvatarIcon;
struct gdAvatar;
struct gdGuildPlayer;

// Has what a screen will show downloaded before it does:
//
//   Task<> Load() override {
//     gsDownload::Gather gather;
//     gsDownload::UtilGatherAddUserDataParty(gather);
//     co_await gsDownload::CheckAndDownload(gather);
//     co_await UIView::Load();
//   }
class gsDownload : public bsSingleton<gsDownload> {
 public:
  // Resource ids, some of them twice. An id of 0, or one without a row, adds nothing.
  struct Gather {
    std::vector<std::uint32_t> resource_ids;

    void AddResourceId(std::uint32_t resource_id);
    void AddUnit(std::uint16_t unit_id);    // its pictures, models and voice
    void AddEquip(std::uint16_t equip_id);  // its look and its motions
    void AddSpcard(std::uint16_t spcard_id);
  };

  // Ends when all is on the device: at once when nothing is missing, else behind a gauge, and after as many
  // tries as it takes. Several of them take turns.
  static Task<> CheckAndDownload(Gather gather, std::function<void()> callback = {});

  // All that the player has of a kind.
  static void UtilGatherAddUserDataParty(Gather& gather);
  static void UtilGatherAddUserDataUnit(Gather& gather);
  static void UtilGatherAddUserDataAvatar(Gather& gather);
  static void UtilGatherAddUserDataEquipment(Gather& gather);
  static void UtilGatherAddUserDataSpCard(Gather& gather);
  static void UtilGatherAddUserDataGuild(Gather& gather);   // members, invitations and requests
  static void UtilGatherAddShopDataSpCard(Gather& gather);  // what the card packs on sale may hold

  static void UtilGatherAddUnit(Gather& gather, std::uint16_t unit_id);  // with the cards that it earns
  static void UtilGatherAddAvatar(Gather& gather, const gdAvatar* avatar);
  static void UtilGatherAddGuildPlayer(Gather& gather, const gdGuildPlayer* player);
  static void UtilGatherAddAvatarIcon(Gather& gather, const bsNetResCommonAvatarIcon* icon);

  // The files of the bundles that are fetched on demand: how many the device has, and how many were deleted.
  static int GetRemoveOndemandDLFiles();
  static int RemoveOndemandDLFiles();

 private:
  Turns turns_;
};
