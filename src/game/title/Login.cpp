// From knowing nothing to having the player's data: tables, who the player is, what he has, and the day.
#include "app/bs.h"
#include "app/device/bsAppPlugins.h"
#include "app/device/bsplugin.h"
#include "app/device/gsAttribution.h"
#include "app/gsDebug.h"
#include "data/gdUserDataLocal.h"
#include "game/Screens.h"
#include "game/title/WayIn.h"
#include "net/RefreshMaster.h"
#include "net/bsNetworkManager.h"
#include "protocol/Account.h"
#include "protocol/Home.h"
#include "protocol/Master.h"
#include "protocol/Session.h"
#include "protocol/StatusCode.h"
#include "tables/ids/eDialogInputTable.h"
#include "tables/ids/eWebViewTable.h"
#include "ui/common/cmnNetworkIndicator.h"

using namespace eStatusCodeTable;

namespace {

// Whether the player has agreed to both terms and has settled on a name.
Task<bool> askNewPlayer() {
  // Anything but true ends it, so the second terms appear only after a yes to the first.
  for (const int terms : {Table::eWebViewTable::MENU_SERVICE, Table::eWebViewTable::MENU_BBS_SERVICE})
    if (co_await UIDialogHolder::OpenKiyaku(terms) != true) co_return false;
  const auto written = co_await UIDialogHolder::OpenInput(Table::eDialogInputTable::NEWPLAYERNAME);
  // Stored before it is confirmed, because the registration reads it from there. A cancelled input
  // stores an empty name, which then counts as a refusal.
  const std::string name = gdUserData::Local().UserDataInfo.PlayerName = written.value_or("");
  if (name.empty()) co_return false;
  co_return co_await UIDialogHolder::Open({Dialog::SYSTEM_INPUT_NAME_COMFIRM, {name}}) ==
      UINormalDialog::Right;
}

// The installation and the device's backup id lead to different players. Whatever comes of the choice, the
// next authentication tells.
Task<> chooseSaveData(Replied<AuthResultProtocol> auth) {
  enum SaveDataType : std::uint8_t { New, OfUuid, OfBackupId };
  // A reply may carry just one of the two; the empty default keeps the lines below from reading
  // what isn't there.
  const auto own = auth->body.savedata_uuid.value_or(AuthResultProtocol::SaveData{});
  const auto kept = auth->body.savedata_backupid.value_or(AuthResultProtocol::SaveData{});
  const std::string ownDay = own.last_login_date.text("yyyy/MM/dd"),
                    keptDay = kept.last_login_date.text("yyyy/MM/dd");

  if (auth.StatusCode() == SC_DataSelectedUuidOrBackupID) {
    // The left button stands for this installation's player, whose data is also listed first. A
    // dialog left without a choice sends nothing, and the caller authenticates again.
    const auto tapped = co_await UIDialogHolder::OpenVariable(
        {Dialog::SYSTEM_SAVEDATA_PLAYER_SELECT,
         {own.player_name, own.player_rank, ownDay, kept.player_name, kept.player_rank, keptDay}});
    if (tapped)
      co_await netSeqSaveDataPlayerSelect::Ask({tapped == UINormalDialog::Left ? OfUuid : OfBackupId});
  } else if (auth.StatusCode() == SC_DataSelectedNewOrBackupID) {
    const auto tapped = co_await UIDialogHolder::OpenVariable(
        {Dialog::SYSTEM_SAVEDATA_CONTINUE_SELECT, {kept.player_name, kept.player_rank, keptDay}});
    if (tapped)
      co_await netSeqSaveDataContinueSelect::Ask({tapped == UINormalDialog::Left ? New : OfBackupId});
  } else if (co_await UIDialogHolder::OpenVariable(Dialog::SYSTEM_SAVEDATA_CHANGE)) {
    co_await netSeqSaveDataChange::Ask();
  }
}

}  // namespace

Task<> title::sendBackupId() {
  const auto text = [](int id) { return gdTable::GetString(id); };
  // Without a SIM the permission is set to refused and nobody is asked. checkPhonePermission()
  // gives true if the player is being asked, and his answer is waited for; with false there is
  // nothing to wait for and the permission is set to given.
  if (!bsplugin::HasDeviceSim())
    bsplugin::SetAndroidPhonePermission(false);
  else if (bsplugin::checkPhonePermission(
               text(Text::PHONE_PERMISSION_DIALOG_TITLE), text(Text::PHONE_PERMISSION_DIALOG_MESSAGE1),
               text(Text::PHONE_PERMISSION_DIALOG_MESSAGE2), text(Text::PHONE_PERMISSION_DIALOG_MESSAGE3)))
    co_await until([] { return !bsplugin::IsAndroidPhonePermissionSelecting(); });
  else
    bsplugin::SetAndroidPhonePermission(true);
  bsNetworkManager::Instance()->SetBackupId(bsplugin::GetBackupId());
}

Task<bool> title::NetworkProgEnum() {
  co_await sendBackupId();
  if (!gsDebug::Instance()->UseLocalMaster) LoadRefreshedTables();
  // The indicator shows for as long as the token is held, so it is dropped while a new player
  // reads and types.
  Token connecting = cmnNetworkIndicator::Display();
  if (!co_await netSeqMaster::Ask()) co_return false;

  // Asks again after each handled status until the server accepts. Choosing New, for example,
  // makes the next reply SC_RequiredPlayerInfo, which leads through the terms and the name to
  // netSeqRegist, and the authentication after that can succeed. A status without a case of its
  // own ends the login.
  for (auto auth = co_await netSeqAuth::Ask(); !auth; auth = co_await netSeqAuth::Ask()) {
    switch (auth.StatusCode()) {
      case SC_RequiredPlayerInfo:
        connecting.drop();
        if (!co_await askNewPlayer()) co_return false;
        connecting = cmnNetworkIndicator::Display();
        if (!co_await netSeqRegist::Ask({gdUserData::Local().UserDataInfo.PlayerName, bs::StartUpTime}))
          co_return false;
        break;
      case SC_DataSelectedUuidOrBackupID:
      case SC_DataSelectedNewOrBackupID:
      case SC_BackupIDChanged:
        co_await chooseSaveData(auth);
        break;
      default:
        co_return false;
    }
  }

  gsAttribution::Instance()->Start();
  // Read before netSeqPlayer replaces it. 0 means that no player was known here, so there is
  // nothing to compare.
  const std::uint64_t former = gdUserData::Local().UserDataInfo.PublicID;
  if (!co_await netSeqPlayer::Ask()) co_return false;
  // A choice of save data, or a transfer whose reply got lost, has brought a player whose battle it isn't.
  if (former != 0 && former != gdUserData::Local().UserDataInfo.PublicID) gdUserData::ClearSuspendData();
  // The battle has to be cleared before this can fail: on the next try former would already be the
  // new id, and the change would go unseen.
  if (!co_await netSeqBaseDate::Ask()) co_return false;
  gdUserData::Local().SaveUserData();
  bsAppPlugins::Instance()->ClearLocalNotification();  // those from when the game was closed
  co_return true;
}
