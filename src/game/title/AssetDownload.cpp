// The download after the login, and the change from the built-in sounds to the downloaded ones.
#include "assets/bundles/Download.h"
#include "assets/bundles/bsAssetBundle.h"
#include "assets/bundles/gdResource.h"
#include "assets/sound/bsAudioManager.h"
#include "data/gdDownloadFileInfo.h"
#include "data/gdParty.h"
#include "data/gdUserDataLocal.h"
#include "game/Screens.h"
#include "game/download/UIDownloadIndicator.h"
#include "game/title/WayIn.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/ids/eSoundBGMTable.h"
#include "tables/rows/M_Assetbundle.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/M_UnitResSet.h"

namespace {

// Home shows one of them at once.
Download::Ids illustrationsOfLeaders() {
  const gdTable& tables = *gdTable::Instance();
  Download::Ids ids;
  // Slot 0 is the leader's, and an id of 0 there means an empty slot, which is skipped. Parties
  // with the same leader give the same id more than once.
  for (const gdParty& party : gdUserData::Party().PartyList)
    if (const auto* unit = party.unit_id[0] ? tables.Unit.Item(party.unit_id[0]) : nullptr)
      if (const auto* set = tables.UnitResSet.Item(unit->unit_res_id)) ids.push_back(set->illust);
  return ids;
}

// The stop is only a request, so the wait keeps change() from running while music is still
// playing. The player's options are set anew after the change.
Task<> changeSounds(void (*change)()) {
  gsSound::StopBGM(0);
  co_await until([] { return !gsSound::IsPlayingBgm(); });
  change();
  gsSound::ResetOption(gdUserData::Local().OptionInfo);
}

}  // namespace

Task<> title::AssetDownload() {
  // The files that are being played may be about to be replaced.
  if (bsAudioManager::AcfState() == bsAudioManager::ACFState_AB)
    co_await changeSounds(bsAudioManager::ResetACF);
  // Stays false on each way out before the check at the end, such as when the server has no files,
  // and the built-in sounds remain in use.
  bsAssetBundle::ValidData = false;
  if (gdUserData::DownloadFileInfo().size == 0) co_return;

  while (!co_await Download::manifest()) co_await UIDialogHolder::OpenVariable(Dialog::SYSTEM_DOWNLOAD_RETRY);
  using Attr = Table::eM_AssetbundleAttr;
  // During the first tutorial the second part is left for later, but the leaders' illustrations
  // are passed by id so that they come anyway.
  co_await AssetBundleDownload(
      Attr::FIRST_DOWNLOAD | (gsTutorial::IsFirstTutorial() ? 0 : Attr::SECOND_DOWNLOAD),
      illustrationsOfLeaders());

  bsAssetBundle::ValidData = gdResource::Exist(Resource::sound_acf);
  if (bsAssetBundle::ValidData) co_await changeSounds(bsAudioManager::ReloadACF);
}

// Each pass works out anew what is missing, so a retry after a failure fetches just the rest. With
// nothing missing it returns without a dialog.
Task<> title::AssetBundleDownload(std::uint8_t attr, std::vector<std::uint32_t> allow) {
  for (bool hasArrived = false; !hasArrived;) {
    const Download download = Download::missing(attr, allow);
    if (download.empty()) co_return;
    if (!gsSound::IsPlayingBgm()) gsSound::PlayBGM(Table::eSoundBGMTable::BGM001_MAINTHEME);
    // An amount of 0 is announced, and needs room, as 1.
    const int megabytes = std::max(1, download.megabytes());
    co_await UIDialogHolder::OpenVariable({Dialog::SYSTEM_FIRST_DOWNLOAD, {megabytes}});
    while (!download.hasRoom(megabytes))
      co_await UIDialogHolder::OpenVariable(Dialog::SYSTEM_DOWNLOAD_STOREGE_EMPTY);

    const auto indicator = UIDownloadIndicator::Open();
    hasArrived = co_await download.run([=](int now, int max) { indicator->SetCount(now, max); });
    if (!hasArrived) co_await UIDialogHolder::OpenVariable(Dialog::SYSTEM_DOWNLOAD_RETRY);
    indicator->Close();
    // The indicator must be gone before the next pass opens its dialog.
    co_await until([&] { return !indicator; });
  }
}
