// A battle that was cut off goes on, if the player wants it and the game is still the same.
#include "data/gdOutGame.h"
#include "data/gdSuspendPreStaticData.h"
#include "data/gdUserDataLocal.h"
#include "game/Screens.h"
#include "game/battle/core/prepare/BattlePrepare.h"
#include "game/download/gsDownload.h"
#include "game/shell/title/WayIn.h"
#include "gvg/CGvG.h"
#include "protocol/StatusCode.h"
#include "tables/rows/M_Mission.h"
#include "tables/rows/M_MissionStage.h"
#include "tables/rows/StatusCodeTable.h"

using btl::BattlePrepare;

namespace {

// Such an error says nothing about the battle, which may go on another time.
bool isFatal(std::int32_t status) {
  using Behavior = eStatusCodeTableBehaviorType;
  const auto* row = gdTable::Instance()->StatusCode.Item(status);
  // A status without a row can't be judged, so it counts as fatal and the saved battle is left
  // alone.
  if (!row) return true;
  const Behavior behavior{row->behaviorType};
  return behavior == Behavior::NULL_ || behavior == Behavior::APP_EXIT || behavior == Behavior::APP_RESTART ||
         behavior == Behavior::DISP_MAINTE_DIALOG;
}

std::string masterUrlOf(const gdSuspendPreStaticData& start) {
  // The address in the server's answer goes first, then the one saved beside it. Both may be
  // empty, which NextSceneSuspendBattle takes as unusable.
  return start.response.body.master_url.empty() ? start.MasterURL : start.response.body.master_url;
}

// No turn was saved: all is set as it was when the mission had just been started.
Task<bool> beginAgain(gdSuspendPreStaticData start) {
  const auto* mission = gdTable::Instance()->Mission.Item(start.request.mission_id);
  const auto* stage = mission ? gdTable::Instance()->MissionStage.Item(mission->mission_stage_id) : nullptr;
  // Leaves before anything is changed if the tables no longer have the mission or its stage.
  if (!stage) co_return false;
  gdOutGame& outGame = *gdOutGame::Instance();
  outGame.IsNormalMission = start.IsNormalMission;
  outGame.Temp = {stage->mission_area_id, stage->mission_stage_id, mission->mission_id,
                  start.request.difficulty};
  gdUserData::Local().IsAutoMode = start.IsAutoMode;
  gdUserData::Local().ExitBattleNextViewId = start.ExitBattleNextViewId;
  // Has to come before the set-up below, which is given MissionStart from the same object.
  gdUserData::Mission().UpdateStart(start.request.mission_id, start.response.body.wave_list,
                                    masterUrlOf(start), start.response.body.master_hash);
  co_return co_await BattlePrepare::I().setupSingleMission(start.request, gdUserData::Mission().MissionStart);
}

Task<> downloadWhatItShows() {
  // Asked for after the preparation has succeeded, since the ids to download come from the battle
  // that it set up.
  const btl::CBattleResourceInfo& shown = BattlePrepare::I().getBattleResourceInfo();
  gsDownload::Gather gather;
  for (const auto id : shown.unit_id) gather.AddUnit(id);
  for (const auto id : shown.equip_id) gather.AddEquip(id);
  for (const auto id : shown.spcard_id) gather.AddSpcard(id);
  return gsDownload::CheckAndDownload(gather);
}

Task<title::Resumed> discard(int reason) {
  co_await UIDialogHolder::OpenVariable(reason);
  // Cleared after the dialog has closed: if the game ends while the reason is still shown, the
  // saved battle is still there.
  gdUserData::ClearSuspendData();
  co_return title::Resumed{bsScene::TITLE};
}

}  // namespace

// Asks in turn the player, the saved files, the server and the preparation, and goes to the battle
// only if none of them objects. Declining clears the save and leads home. Damaged or outdated data
// is cleared with a message and leads to the title, while a fatal status or a failed preparation
// leads there with the files kept.
Task<title::Resumed> title::NextSceneSuspendBattle() {
  // Only the left button gives the battle up; however else the dialog ends, the resume goes on.
  if (co_await UIDialogHolder::OpenVariable(Dialog::SYSTEM_BTL_RESUME_CONFIRM) == UINormalDialog::Left) {
    gdUserData::ClearSuspendData();
    co_return Resumed{bsScene::HOME};
  }
  if (gdUserData::HasInvalidSuspendData()) co_return co_await discard(Dialog::SYSTEM_BTL_RESUME_BROKEN_ERROR);

  // Filled only if the battle was saved before its first turn, and this decides between the two
  // ways below. It is a copy, so it holds across the waits whatever becomes of the saved data.
  std::optional<gdSuspendPreStaticData> start;
  if (const auto* saved = gdUserData::GetSuspendPreStaticData()) start = *saved;
  const Bytes staticData = gdUserData::GetSuspendStaticData(), state = gdUserData::GetSuspendDynamicData();

  // The server compares the hash of the master data the battle began with. It comes from the saved
  // start, or else from the static data.
  const auto restart = co_await netSeqMissionRestart::Ask(
      {start ? start->response.body.master_hash : BattlePrepare::getStaticDataMasterHash(staticData)});
  if (!restart && isFatal(restart.StatusCode())) co_return Resumed{bsScene::TITLE};
  // A start needs an address for its master data. A saved turn needs the very engine version that
  // wrote it, for an older state may not fit the present engine.
  const bool isUsable = start ? !masterUrlOf(*start).empty()
                              : btl::CGvG::getSaveDataBattleEngineVersion(state) ==
                                    btl::CGvG::battleGetBattleEngineVersion_cs();
  if (!restart->body.is_match || !isUsable)
    co_return co_await discard(Dialog::SYSTEM_BTL_RESUME_VERSION_ERROR);

  auto preparation = start ? beginAgain(*start) : BattlePrepare::I().setupSingleMission(staticData, state);
  if (!co_await preparation) {
    // The files stay: it may have been the connection.
    co_await UIDialogHolder::OpenVariable(Dialog::SYSTEM_BTL_RESUME_BROKEN_ERROR);
    co_return Resumed{bsScene::TITLE};
  }
  co_await downloadWhatItShows();
  // The second value is true when no turn had been saved, so that the battle begins anew.
  co_return Resumed{bsScene::BATTLE, start.has_value()};
}
