/*
 * Builds the start request from the chosen mission, sends it, and prepares the battle from the
 * reply before it asks for the scene. A refusal comes back as the reply's status, for the caller
 * to explain.
 */
#include "game/units/mission/WayIntoBattle.h"

#include "app/scene/bsSceneManager.h"
#include "data/gdOutGame.h"
#include "data/gdSuspendPreStaticData.h"
#include "game/Screens.h"
#include "game/battle/core/prepare/BattlePrepare.h"
#include "game/missions/tree/MissionTree.h"
#include "rules/SameStart.h"

using btl::BattlePrepare;

MissionStartRequestBody WayIntoBattle::Request(std::uint8_t party_id, std::uint8_t consume_type) {
  const gdOutGameTemp& chosen = gdOutGame::Instance()->Temp;
  const auto* campaign = gdOutGameMissionStage{chosen.stage}.Campaign();
  return {.mission_area_id = chosen.area,
          .mission_stage_id = chosen.stage,
          .mission_id = chosen.mission,
          .difficulty = chosen.difficult,
          .party_id = party_id,
          .mission_stage_campaign_id = campaign ? campaign->mission_stage_campaign_id : std::uint16_t{0},
          .consume_type = consume_type,
          .master_hash = BattlePrepare::I().master_hash()};
}

// False as well when no start has been kept.
bool WayIntoBattle::IsPaid(const MissionStartRequestBody& request) {
  const auto* cutOff = gdUserData::GetSuspendPreStaticData();
  return cutOff && rules::isSameStart(cutOff->request, request);
}

Task<int> WayIntoBattle::MissionStart(MissionStartRequestBody request) {
  constexpr int ok = 200;
  const auto reply = co_await netSeqMissionStart::Ask(request);
  if (!reply) co_return reply.StatusCode();

  BattlePrepare& prepare = BattlePrepare::I();
  if (const auto failed = co_await prepare.setupSingleMission(request, gdUserData::Mission().MissionStart)) {
    Debug::LogWarning("The battle could not be prepared: " + *failed);
    co_await UIDialogHolder::Open(Dialog::BATTLE_NET_ERROR_UNKNOWN);
    // The server did accept the start, so this isn't reported as a refusal; the dialog has already
    // told the player.
    co_return ok;
  }
  co_await prepare.getBattleResourceInfo().download();
  bsSceneManager::Instance()->Request(bsScene::BATTLE);
  // Holds the caller busy until the scene change ends the task. Returning here would look like a
  // failure.
  co_await until([] { return false; });
  co_return ok;
}
