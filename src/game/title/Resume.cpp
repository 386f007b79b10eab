// A battle that was cut off goes on, if the player wants it and the game is still the same.
#include "data/gdOutGame.h"
#include "data/gdSuspendPreStaticData.h"
#include "data/gdUserDataLocal.h"
#include "game/Screens.h"
#include "game/battle/core/prepare/BattlePrepare.h"
#include "game/title/WayIn.h"
#include "gvg/CGvG.h"
#include "protocol/Mission.h"
#include "protocol/StatusCode.h"
#include "tables/rows/StatusCodeTable.h"

using btl::BattlePrepare;

namespace {

// Such an error says nothing about the battle, which may go on another time.
bool isFatal(std::int32_t status) {
  using Behavior = eStatusCodeTableBehaviorType;
  // A status without a row counts as fatal, which keeps the battle. One whose row has another
  // behaviour isn't fatal: NextSceneSuspendBattle() then goes on to is_match, and a refusal such
  // as SC_StaminaShortage ends in discard().
  const auto* row = gdTable::Instance()->StatusCode.Item(status);
  if (!row) return true;
  const Behavior behavior{row->behaviorType};
  return behavior == Behavior::NULL_ || behavior == Behavior::APP_EXIT || behavior == Behavior::APP_RESTART ||
         behavior == Behavior::DISP_MAINTE_DIALOG;
}

// The address in the reply goes first, and the one noted beside it is the fallback. If both are
// empty the battle can't be resumed.
std::string masterUrlOf(const gdSuspendPreStaticData& start) {
  return start.response.body.master_url.empty() ? start.MasterURL : start.response.body.master_url;
}

// No turn was saved: all is set as it was when the mission had just been started.
Task<BattlePrepare::Failed> beginAgain(gdSuspendPreStaticData start) {
  gdOutGame::Instance()->IsNormalMission = start.IsNormalMission;
  // The string returned here makes Failed true for the caller.
  if (!BattlePrepare::selectMission(start.request.mission_id, start.request.difficulty))
    co_return "the tables lack the mission";
  gdUserData::Local().IsAutoMode = start.IsAutoMode;
  gdUserData::Local().ExitBattleNextViewId = start.ExitBattleNextViewId;
  gdUserData::Mission().UpdateStart(start.request.mission_id, start.response.body.wave_list,
                                    masterUrlOf(start), start.response.body.master_hash);
  co_return co_await BattlePrepare::I().setupSingleMission(start.request, gdUserData::Mission().MissionStart);
}

Task<title::Resumed> discard(int reason) {
  co_await UIDialogHolder::OpenVariable(reason);
  gdUserData::ClearSuspendData();
  co_return title::Resumed{bsScene::TITLE};
}

}  // namespace

// A battle is resumed from one of two forms: the start record alone, or the static data with the
// state after a turn. The record, if there is one, decides each choice below, and its presence
// goes into the result.
Task<title::Resumed> title::NextSceneSuspendBattle() {
  // Only the left button gives the battle up; any other outcome goes on with the resume.
  if (co_await UIDialogHolder::OpenVariable(Dialog::SYSTEM_BTL_RESUME_CONFIRM) == UINormalDialog::Left) {
    gdUserData::ClearSuspendData();
    co_return Resumed{bsScene::HOME};
  }
  if (gdUserData::HasInvalidSuspendData()) co_return co_await discard(Dialog::SYSTEM_BTL_RESUME_BROKEN_ERROR);

  std::optional<gdSuspendPreStaticData> start;
  if (const auto* saved = gdUserData::GetSuspendPreStaticData()) start = *saved;
  const Bytes staticData = gdUserData::GetSuspendStaticData(), state = gdUserData::GetSuspendDynamicData();

  const auto restart = co_await netSeqMissionRestart::Ask(
      {start ? start->response.body.master_hash : BattlePrepare::getStaticDataMasterHash(staticData)});
  if (!restart && isFatal(restart.StatusCode())) co_return Resumed{bsScene::TITLE};
  // The start record needs just an address for the tables, since the battle is set up anew. A
  // saved state must come from the same engine version.
  const bool isUsable = start ? !masterUrlOf(*start).empty()
                              : btl::CGvG::getSaveDataBattleEngineVersion(state) ==
                                    btl::CGvG::battleGetBattleEngineVersion_cs();
  if (!restart->body.is_match || !isUsable)
    co_return co_await discard(Dialog::SYSTEM_BTL_RESUME_VERSION_ERROR);

  BattlePrepare& prepare = BattlePrepare::I();
  // Both ways return a reason on failure, so true means failed.
  if (start ? co_await beginAgain(*start) : prepare.setupSingleMission(staticData, state)) {
    // The files stay: it may have been the connection.
    co_await UIDialogHolder::OpenVariable(Dialog::SYSTEM_BTL_RESUME_BROKEN_ERROR);
    co_return Resumed{bsScene::TITLE};
  }
  co_await prepare.getBattleResourceInfo().download();
  co_return Resumed{bsScene::BATTLE, start.has_value()};
}
