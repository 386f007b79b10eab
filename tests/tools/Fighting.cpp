/*
 * Puts a player into a mission's battle by calling what the screens before it lead to.
 * startOnServer() opens the missions in the server's record and asks for the start, prepare() sets
 * the battle up from the answer, and enter() requests the scene; they have to run in this order.
 * The rest steers the battle, waits for a state of it or reads its fighters.
 */
#include "tests/tools/Fighting.h"

#include "app/scene/bsSceneManager.h"
#include "data/gdMission.h"
#include "data/gdOutGame.h"
#include "data/gdUserData.h"
#include "gvg/CGvG.h"
#include "net/netSeq.h"
#include "server/Call.h"
#include "server/Rewards.h"
#include "server/missions/MissionAnswers.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Mission.h"
#include "tables/rows/M_MissionStage.h"
#include "tables/rows/M_MissionWave.h"

using namespace btl;

namespace {

// Drops the old record first, so no mission is listed twice. Only difficulties 1 and 2 get a row.
void openAllMissions(server::Call& call) {
  auto& played = call.own<server::Missions>().u_mission;
  played.clear();
  for (const auto& mission : call.tables.Mission)
    for (const std::uint8_t difficulty : {1, 2})
      played.push_back(
          {.mission_id = mission.mission_id, .difficulty = difficulty, .clear_status = 2, .clear_cnt = 1});
  call.player.u_status.stamina = 999;
}

}  // namespace

Fighting::Fighting(const Prepare& player) : Playing(player) { settles = false; }

// Rows with a play_index of 0 are passed over: of 0, 7 and 4 among the missions that fit, 4 wins.
// On a tie the earlier row stays.
int Fighting::missionOf(int waves, bool withBoss) {
  const gdTable& tables = *gdTable::Instance();
  const auto hasBoss = [&](const auto& mission) {
    for (const auto& wave : tables.MissionWave)
      if (wave.mission_id == mission.mission_id &&
          SBattleInfo::ELastWaveType{wave.last_wave_type} == SBattleInfo::ELastWaveType::eLastBoss)
        return true;
    return false;
  };
  const Table::M_MissionRow* easiest = nullptr;
  for (const auto& mission : tables.Mission)
    if (mission.play_index && mission.wave == waves && (!withBoss || hasBoss(mission)) &&
        (!easiest || mission.play_index < easiest->play_index))
      easiest = &mission;
  if (!easiest) throw std::runtime_error("there is no such mission");
  return easiest->mission_id;
}

// The card comes after the given preparation, so that this can't undo it, and front() needs a
// party by then. The id is cut to 16 bits: 65537 would become 1.
Prepare Fighting::withCard(int spcard_id, Prepare player) {
  return [=, id = static_cast<std::uint16_t>(spcard_id)](server::Call& call) {
    player(call);
    give(call, {.type = RewardKind::eSpCard, .value = id, .num = 1});
    call.player.u_party.front().spcard_id = id;
  };
}

void Fighting::start(int mission_id, int difficulty) {
  if (const auto failed = prepare(mission_id, difficulty)) fail("the battle can't be prepared: " + *failed);
  enter();
  untilPlaying();
}

// Only the server learns of the opened missions, as the player isn't loaded again. selectMission()
// comes before the request, which takes its area, stage and mission from Temp.
MissionStartRequestBody Fighting::startOnServer(int mission_id, int difficulty) {
  server().change(playerId(), openAllMissions);
  const auto level = static_cast<std::uint8_t>(difficulty);
  if (!BattlePrepare::selectMission(mission_id, level)) fail("there is no such mission");
  const gdOutGameTemp& chosen = gdOutGame::Instance()->Temp;
  const MissionStartRequestBody request{
      chosen.area, chosen.stage, chosen.mission, level, 1, 0, 1, BattlePrepare::I().master_hash()};
  if (!finish(netSeqMissionStart::Ask(request))) fail("the server doesn't start the mission");
  return request;
}

// A returned value means failure and holds the reason. MissionStart is read only once the server
// has answered.
BattlePrepare::Failed Fighting::prepare(int mission_id, int difficulty) {
  const MissionStartRequestBody request = startOnServer(mission_id, difficulty);
  return finish(BattlePrepare::I().setupSingleMission(request, gdUserData::Mission().MissionStart));
}

void Fighting::enter() { bsSceneManager::Instance()->Request(bsScene::BATTLE); }

void Fighting::setAuto(bool on) {
  BattleData::IsAutoMode() = on;
  for (const std::int64_t id : team(BattleData::UserTeamID)) InGame::getProxy()->setAutoMode(id, on);
}

void Fighting::untilPlaying() {
  until([] { return InGame::mode == InGame::GameMode::Play; }, longest);
}

// The turn is noted at the call, and any other number ends the wait.
void Fighting::untilNextTurn() {
  until([turn = BattleData::Turn] { return BattleData::Turn != turn; }, longest);
}

void Fighting::untilLeft() {
  until([] { return bsSceneManager::Instance()->Next == bsScene::HOME; }, longest);
}

const SBattleContext& Fighting::slot(int number) { return CGvG::battleGetBattleContext(number); }

std::vector<std::int64_t> Fighting::team(ETeamID side) {
  std::vector<std::int64_t> ids;
  for (const SBattleAvatar& fighter : slot(0).fighters())
    if (sideOf(fighter.team()) == side) ids.push_back(fighter.id());
  return ids;
}
