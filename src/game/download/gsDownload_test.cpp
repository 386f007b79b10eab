/*
 * Fetches bundles from the game's server and checks what reaches the device, what the player sees
 * meanwhile and how often the host is asked. Playing runs the game frame by frame, so a test lets
 * frames pass until a download is finished. TestHost counts the requests since its count was last
 * read and can spoil a file. The last test turns to the gatherers, which collect the resource ids
 * that such a download starts from.
 */
#include "game/download/gsDownload.h"

#include <gmock/gmock.h>

#include "app/device/Device.h"
#include "assets/bundles/Download.h"
#include "assets/sound/bsAudioManager.h"
#include "data/gdShop.h"
#include "data/gdUserDataGuild.h"
#include "game/Screens.h"
#include "game/download/Host_test.h"
#include "game/download/UIDownloadIndicator.h"
#include "net/bsNetworkManager.h"
#include "protocol/Master.h"
#include "tables/ResourceId.h"
#include "tables/rows/M_Assetbundle.h"
#include "tables/rows/M_CardPackList.h"
#include "tables/rows/M_MissionClearReward.h"
#include "tables/rows/M_MissionTreasure.h"
#include "tables/rows/M_Resource.h"
#include "tables/rows/M_SpCard.h"
#include "tables/rows/M_UnitReward.h"
#include "tests/tools/Playing.h"

namespace {

using Attr = Table::eM_AssetbundleAttr;
using Table::resourceId;
using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::IsSupersetOf,
    testing::Not;

// CheckAndDownload takes the gather by value, so the coroutine holds its own copy and can go on
// after this function's local is gone. The caller gets a Running at once and can start several
// downloads side by side.
Running fetchUnit(std::uint16_t unit_id) {
  gsDownload::Gather gather;
  gather.AddUnit(unit_id);
  return Tasks::get().run(gsDownload::CheckAndDownload(gather));
}

// What the title does after the login.
Task<> fetchAhead(std::uint8_t attr) {
  // These are EXPECTs since a coroutine can't contain an ASSERT, whose plain return isn't allowed
  // there. After a failed step the rest still runs, so read the first failure.
  EXPECT_TRUE(co_await netSeqMaster::Ask());
  EXPECT_TRUE(co_await Download::manifest());
  EXPECT_TRUE(co_await Download::missing(attr).run());
  bsAssetBundle::ValidData = true;
  bsAudioManager::ReloadACF();
}

void await(Playing& game, const Running& running) {
  game.until([&] { return running.finished(); });
}

TEST(Downloads, FillAnEmptyDeviceOnceAndBringACompanionOnDemand) {
  Playing game;
  TestHost host(game);
  await(game, Tasks::get().run(fetchAhead(Attr::FIRST_DOWNLOAD)));
  // There is one request more than there are files: the container is asked for too but isn't
  // counted among the files on the device.
  const std::size_t first = host.filesOnDevice();
  EXPECT_EQ(host.fetched(), 1 + first);
  EXPECT_TRUE(cmnUtilities::CreateResource(resourceId("parts_00002")));
  // Both kinds are asked for, but what the first pass brought is no longer missing. The new count
  // is therefore the container plus the files added since.
  await(game, Tasks::get().run(fetchAhead(Attr::FIRST_DOWNLOAD | Attr::SECOND_DOWNLOAD)));
  EXPECT_EQ(host.fetched(), 1 + host.filesOnDevice() - first);
  EXPECT_TRUE(cmnUtilities::CreateResource(resourceId("icon_c00500")));
  EXPECT_FALSE(gdResource::Exist(resourceId("illust_c00500")));

  await(game, fetchUnit(5));
  const Image drawn = cmnUtilities::CreateResource(resourceId("illust_c00500"))->read();
  EXPECT_TRUE(std::ranges::count(drawn.pixels, 255) > 10'000);
  gsSound::AddVoiceCueSheetFromUnitId(5);
  EXPECT_TRUE(gsSound::IsPlayingVoice(gsSound::PlayUnitVoice(5, Table::eID_UnitVoice::YORO, false)));

  game.restart();
  // Read only to start the count again, so that the fetch of unit 5 isn't added to the one request
  // expected below.
  host.fetched();
  await(game, Tasks::get().run(fetchAhead(Attr::FIRST_DOWNLOAD | Attr::SECOND_DOWNLOAD)));
  // Finished without a frame in between: with nothing missing, CheckAndDownload neither takes a
  // turn nor opens the gauge.
  EXPECT_TRUE(fetchUnit(5).finished());
  EXPECT_EQ(host.fetched(), 1u) << "the container";
}

// Else the reward page would hold up new players with a gauge.
TEST(Downloads, BringAheadWhatTheFirstTwoIslandsGive) {
  Playing game(Newcomer);
  const gdTable& tables = *gdTable::Instance();
  gsDownload::Gather gather;
  const auto add = [&](const auto& reward) {
    if (reward.type == RewardKind::eUnit) gsDownload::UtilGatherAddUnit(gather, reward.value);
    if (reward.type == RewardKind::eEquip) gather.AddEquip(reward.value);
    if (reward.type == RewardKind::eSpCard) gather.AddSpcard(reward.value);
  };
  for (const auto& row : tables.MissionClearReward)
    if (row.mission_id <= 10022 && row.difficulty == EMissionDifficult::eNormal) add(row);
  for (const auto& row : tables.MissionTreasure) {
    // The group id holds both parts: 114 is island 11 with rank 4 and is added, while 115 is left
    // out for its rank.
    const auto island = row.result_reward_grp_id / 10, rank = row.result_reward_grp_id % 10;
    if ((island == 11 || island == 12) && rank <= 4) add(row);
  }
  // With no ids gathered, the loop below would pass without having checked anything.
  EXPECT_GT(gather.resource_ids.size(), 50u);
  for (const std::uint32_t id : gather.resource_ids)
    if (const auto* bundle = gdResource::BundleOf(id)) EXPECT_NE(bundle->attr, 0) << bundle->url;
}

TEST(Downloads, AreUnloadedWithTheirScene) {
  Playing game(Newcomer, View::UIDownloadView);
  EXPECT_TRUE(cmnUtilities::CreateResource(resourceId("illust_c00500")));
  EXPECT_TRUE(bsAssetBundle::Instance()->IsLoaded("illust_005"));
  game.leave();
  EXPECT_FALSE(bsAssetBundle::Instance()->IsLoaded("illust_005"));
}

TEST(Downloads, FindNothingElseOnTheHost) {
  Playing game;
  for (const char* path : {"", "android/", "android/0123", "android/..%2Fhost.json", "ios/host.json"}) {
    const auto transfer =
        bsNetworkManager::Instance()->http->start({game.server().address() + "assets/asset/" + path});
    game.until([&] { return transfer->poll(); });
    EXPECT_EQ(transfer->poll()->status, 404) << path;
  }
}

TEST(OnDemand, TriesAgainAfterAFailureWhileTheNextWaitsItsTurn) {
  Playing game(Newcomer, View::UIDownloadView, Packed::Bundles::OfTheTwoDownloads);
  TestHost host(game);
  host.spoil("illust_005", {.reply = GameServer::Fault::Cut});
  // All three start at once, but the first holds the turn through its gauge, the failure and the
  // dialog. That is why the picture of unit 7 is still missing when the button to try again
  // appears.
  const Running first = fetchUnit(5), second = fetchUnit(7), again = fetchUnit(5);
  game.look("download/on_demand");
  // The gauge has an empty OnBack(), so the back key must leave it open.
  game.back();
  EXPECT_THAT(game.dialog(), HasSubstr(gdTable::GetString(Text::OPTION_DL_Downloading)));
  game.until([&] { return game.reaches("DialogHolder/…/btn_dialog_c"); });
  EXPECT_FALSE(first.finished() || gdResource::Exist(resourceId("illust_c00700")));

  game.look("download/again");
  const std::size_t before = host.filesOnDevice();
  host.fetched();
  game.answer(Dialog::SYSTEM_DOWNLOAD_RETRY);
  game.until([&] { return first.finished() && second.finished() && again.finished(); });
  // Unit 5 was asked for twice, yet no file is fetched twice: each waiter works out again what is
  // missing once its turn has come, and the third then finds nothing.
  EXPECT_EQ(host.fetched(), host.filesOnDevice() - before);
  EXPECT_TRUE(gdResource::Exist(resourceId("illust_c00500")) &&
              gdResource::Exist(resourceId("illust_c00700")));
  EXPECT_EQ(game.dialog(), "");
}

TEST(OnDemand, WaitsUntilThereIsRoom) {
  Playing game(Newcomer, View::UIDownloadView, Packed::Bundles::OfTheTwoDownloads);
  int freeMegabytes = 127;
  Device::get().freeMegabytes = [&] { return freeMegabytes; };
  game.tap("dl_btn");
  game.tap("next_btn/btn_dialog_c");
  game.look("download/no_room");
  game.answer(Dialog::SYSTEM_DOWNLOAD_STOREGE_EMPTY);

  const Running running = fetchUnit(5);
  game.settle();
  // There is still too little room, so hasRoom() fails again and the same dialog returns. Room is
  // made while that second dialog is open; its answer then ends the loop and the download runs.
  game.answer(Dialog::SYSTEM_DOWNLOAD_STOREGE_EMPTY);
  freeMegabytes = 128 + Download::missing().megabytes();
  game.answer(Dialog::SYSTEM_DOWNLOAD_STOREGE_EMPTY);
  await(game, running);
}

TEST(DownloadIndicator, HasFourPagesToRead) {
  Playing game(Newcomer, View::UIDownloadView);
  const auto indicator = UIDownloadIndicator::Open();
  // 99.9 percent is cut to 99 and not rounded, so the gauge doesn't claim 100 before the last file
  // is there.
  indicator->SetCount(999, 1000);
  EXPECT_EQ(game.text("bg_fooot"), "999 / 1000 99 %");
  indicator->SetCount(23, 61);
  for (int page = 0; page < 4; ++page) {
    game.look(formatText("download/indicator_{0}", page + 1));
    const std::string shown = formatText("Scroll View/grid/page_{0}", page + 1);
    EXPECT_TRUE(game.reaches(shown));
    EXPECT_EQ(game.text(shown), gdTable::GetString(Text::DOWNLOAD_MESSAGE_1 + page));
    EXPECT_EQ(game.reaches("infometion/btn_arrow_l"), page > 0);
    ASSERT_EQ(game.reaches("infometion/btn_arrow_r"), page < 3);
    if (page < 3) game.tap("infometion/btn_arrow_r");
  }
  indicator->Close();
  game.until([&] { return !indicator; });
}

std::vector<std::uint32_t> gathered(const std::function<void(gsDownload::Gather&)>& gatherer) {
  gsDownload::Gather gather;
  gatherer(gather);
  return gather.resource_ids;
}

TEST(Gatherers, FindWhatThePlayersThingsAreShownWith) {
  Playing game(Newcomer);
  gdTable& tables = *gdTable::Instance();
  const auto& card = *tables.SpCard.GetList().back();
  // Two rewards of unit 1 lead to the same card. The unit gatherer must still name it once, and
  // the party gatherer must leave such cards out.
  for (const std::uint16_t id : {9001, 9002})
    tables.UnitReward.AddParam(
        {.unit_reward_id = id, .unit_id = 1, .type = RewardKind::eSpCard, .value = card.spcard_id});

  EXPECT_THAT(gathered(gsDownload::UtilGatherAddUserDataUnit), Contains(card.card_res).Times(1));
  const auto party = gathered(gsDownload::UtilGatherAddUserDataParty);
  EXPECT_THAT(party, Not(Contains(card.card_res)));
  EXPECT_THAT(party, Not(Contains(0)));
  EXPECT_THAT(party, IsSupersetOf({resourceId("illust_c00100"), resourceId("model_c00100_2"),
                                   resourceId("sound_ac0010_acb")}));
  const auto worn = gathered(gsDownload::UtilGatherAddUserDataAvatar);
  EXPECT_THAT(party, IsSupersetOf(worn));
  EXPECT_THAT(gathered(gsDownload::UtilGatherAddUserDataEquipment), IsSupersetOf(worn));

  EXPECT_THAT(gathered(gsDownload::UtilGatherAddUserDataGuild), IsEmpty());
  // One slot is filled in an invitation and one in a request, and the empty slots must add
  // nothing. The expected order shows that requests are gathered before invitations.
  gdUserData::Guild().TheInvitation.emplace_back().equip_id3 = 301;
  gdUserData::Guild().Request.emplace_back().avatar_info.etc_equip_id2 = 201;
  EXPECT_THAT(gathered(gsDownload::UtilGatherAddUserDataGuild),
              ElementsAre(resourceId("icon_e00201"), resourceId("parts_00201"), resourceId("icon_e00301"),
                          resourceId("parts_00301")));

  tables.CardPackList.AddParam({.card_list_id = 9001, .card_pack_grp_id = 900, .spcard_id = card.spcard_id});
  gdMShopItem offer;
  offer.card_pack_grp_id = 900;
  // Two offers sell the same pack, yet its card may come only once.
  for (offer.shop_item_id = 1; offer.shop_item_id <= 2; ++offer.shop_item_id)
    gdUserData::Shop().ItemCard.MShopItem.set(offer);
  EXPECT_THAT(gathered(gsDownload::UtilGatherAddShopDataSpCard), ElementsAre(card.icon, card.card_res));
}

}  // namespace
