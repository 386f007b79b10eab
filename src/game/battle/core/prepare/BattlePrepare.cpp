/*
 * Gathers what a battle needs before it starts: the fighters, the resources to download, the
 * rules' master and, for a saved battle, its state. A start from the server, a saved battle and
 * the debug start all lead into one setupSingleMission, which builds and checks everything before
 * it replaces the old preparation. Failures come back as text and an empty result means success.
 * dynamicData is emptied at the start of a setup and filled only for a saved battle, so it also
 * tells a resumed battle from a new one.
 */
#include "game/battle/core/prepare/BattlePrepare.h"

#include "data/gdOutGame.h"
#include "data/gdParty.h"
#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataLocal.h"
#include "engine/data/Json.h"
#include "entities/CMissionManager.h"
#include "game/battle/core/prepare/CBattleSaveStatic.h"
#include "game/download/gsDownload.h"
#include "gvg/CGvG.h"
#include "gvg/formats/MasterFile.h"
#include "net/Http.h"
#include "net/bsNetworkManager.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Mission.h"
#include "tables/rows/M_MissionStage.h"
#include "ui/common/cmnNetworkIndicator.h"

namespace btl {
namespace {

// By sideOf this makes the enemies red and the players blue.
constexpr int enemyTeam = 0, playersTeam = 1;

EBattleMode modeOf(int mission_id) {
  switch (mission_id) {
    case 2:
      return EBattleMode::eTutorialSingleBattle;
    case 3:
      return EBattleMode::eTutorialGuildBattle;
    case arenaMission:
      return EBattleMode::ePvPBattle;
    default:
      return EBattleMode::eSingleBattle;
  }
}

// Null stands both for an unknown mission and for one whose stage isn't in the table.
const Table::M_MissionStageRow* stageOf(int mission_id) {
  const auto* mission = gdTable::Instance()->Mission.Item(mission_id);
  return mission ? gdTable::Instance()->MissionStage.Item(mission->mission_stage_id) : nullptr;
}

// The fighters are the party and the starting wave, but the resources are those of the party and
// of every wave.
struct Lineup {
  std::vector<SBattleAvatar> fighters;
  CBattleResourceInfo resources;
};

// Every wave is built once, so that none can fail in the middle of the battle.
Result<Lineup> lineUp(int party_id, std::span<const std::uint32_t> wave_ids, int startWave) {
  // This also turns away an empty list of waves, since 0 is not below its size.
  if (startWave < 0 || startWave >= std::ssize(wave_ids)) return Failure{"the mission has no such wave"};
  auto party = CMissionManager::createSingleBattleAvatas(gdUserData::Party().GetParty(party_id), playersTeam);
  if (!party) return Failure{party.error()};
  Lineup lineup{*std::move(party)};
  lineup.resources.add(lineup.fighters);
  for (int wave = 0; wave < std::ssize(wave_ids); ++wave) {
    const auto enemies = CMissionManager::createMisionEnemyListFromMissionWaveID(*gdTable::Instance(),
                                                                                 wave_ids[wave], enemyTeam);
    if (!enemies) return Failure{enemies.error()};
    lineup.resources.add(*enemies);
    // With three waves and startWave 1, all three are built and add their resources, but only the
    // second one's enemies join the party.
    if (wave == startWave) lineup.fighters.insert(lineup.fighters.end(), enemies->begin(), enemies->end());
  }
  return lineup;
}

Task<Result<std::string>> downloadMaster(std::string url) {
  // The indicator stays up for as long as this token lives, which is until the download has ended
  // either way.
  const Token busy = cmnNetworkIndicator::Display();
  co_await seconds(3);
  co_return co_await BattlePrepare::download(std::move(url));
}

}  // namespace

Task<Result<std::string>> BattlePrepare::download(std::string url) {
  constexpr double patience = 120;
  const auto transfer = bsNetworkManager::Instance()->http->start({std::move(url)});
  const double end = Clock::get().gameTime() + patience;
  HttpReply* reply = nullptr;
  // The transfer is polled before the clock is read, so a reply that arrives just as the time runs
  // out still counts.
  co_await until([&] { return (reply = transfer->poll()) || Clock::get().gameTime() > end; });
  // The wait ends without a reply only when the time is up.
  if (!reply) co_return Failure{"request timeout"};
  if (!reply->error.empty()) co_return Failure{reply->error};
  if (reply->status != 200) co_return Failure{"HTTP " + std::to_string(reply->status)};
  co_return std::move(reply->body);
}

void CBattleResourceInfo::add(std::span<const SBattleAvatar> fighters) {
  // Ids of zero or less stand for nothing and are skipped. An id that several fighters share is
  // noted once for each.
  const auto note = [](std::vector<std::uint16_t>& ids, std::int64_t id) {
    if (id > 0) ids.push_back(static_cast<std::uint16_t>(id));
  };
  for (const SBattleAvatar& fighter : fighters) {
    const SBattleParam& p = fighter.param;
    note(unit_id, p.config.resset_id);
    // Equipment is noted only for a fighter whose resset_id is 0. The three id lists are read side
    // by side with one index.
    for (std::size_t i = 0; p.config.resset_id == 0 && i < p.equip_id.size(); ++i)
      for (const auto id : {p.equip_id[i], p.sub_equip_id[i], p.app_equip_id[i]}) note(equip_id, id);
    note(spcard_id, p.specialCardCmd.cmd_id);
  }
}

// This is no coroutine itself: the lists are read during the call, and the task returned works on
// the gathered copy.
Task<> CBattleResourceInfo::download() const {
  gsDownload::Gather gather;
  for (const auto id : unit_id) gather.AddUnit(id);
  for (const auto id : equip_id) gather.AddEquip(id);
  for (const auto id : spcard_id) gather.AddSpcard(id);
  return gsDownload::CheckAndDownload(std::move(gather));
}

const gdParty* BattlePrepare::SingleBattleResult::GetParty() const {
  return gdUserData::Party().GetParty(singleMissionInfo.party_id);
}

// Null if the party can't be found, so callers must check before they use it.
const gdAvatar* BattlePrepare::SingleBattleResult::GetAvatar() const {
  return GetParty() ? gdUserData::Avatar().GetAvatar(GetParty()->avatar_no) : nullptr;
}

BattlePrepare& BattlePrepare::I() {
  CreateInstance();
  return *Instance();
}

// The master and the resources are left alone. setupSingleMission relies on that, for it sets the
// master before it calls this.
void BattlePrepare::Init() {
  avatars.clear();
  webSocketServerURL.clear();
  dynamicData = nullptr;
  BattleData::Init();
  isInitialized_ = true;
}

void BattlePrepare::SetSingleBattle(const MissionStartRequestBody& request, int mission_id,
                                    std::vector<std::uint32_t> wave_ids) {
  singleBattleResult.singleMissionInfo = request;
  singleBattleResult.singleMissionID = mission_id;
  singleBattleResult.mission_wave_ids = std::move(wave_ids);
  BattleData::BattleMode = modeOf(mission_id);
}

bool BattlePrepare::setMaster(Master master) {
  // The engine has to accept the bytes first; if it refuses, the master held so far and its
  // address stay as they are.
  if (!CGvG::setupMasterTable(bytesOf(master.bytes))) return false;
  // A master that comes without an address takes over the previous one, which must be read before
  // master_ is replaced.
  if (master.url.empty()) master.url = master_.url;
  master_ = std::move(master);
  gdUserData::Local().MasterURL = master_.url;
  return true;
}

// A save that can't be read gives an empty hash.
std::string BattlePrepare::getStaticDataMasterHash(ByteView staticData) {
  const auto saved = fromJson<CBattleSaveStatic>(textOf(staticData));
  return saved ? saved->hash : "";
}

// An unknown mission changes nothing in the choice made before.
bool BattlePrepare::selectMission(int mission_id, std::uint8_t difficult) {
  const auto* stage = stageOf(mission_id);
  if (!stage) return false;
  gdOutGameTemp& chosen = gdOutGame::Instance()->Temp;
  chosen.area = stage->mission_area_id, chosen.stage = stage->mission_stage_id;
  chosen.mission = static_cast<std::uint16_t>(mission_id), chosen.difficult = difficult;
  return true;
}

auto BattlePrepare::setupSingleMission(const MissionStartRequestBody& request, int mission_id,
                                       std::vector<std::uint32_t> wave_ids, Master master, int startWave)
    -> Failed {
  // Emptied before the first check, so that even a failed setup leaves no old saved state behind.
  dynamicData = nullptr;
  const auto mission = CMissionManager::createMissionInfo(*gdTable::Instance(), mission_id, wave_ids);
  if (!mission) return mission.error();
  // The arena's fighters come from its server.
  auto lineup =
      mission_id == arenaMission ? Lineup{{}, resources_} : lineUp(request.party_id, wave_ids, startWave);
  if (!lineup) return lineup.error();
  // Without bytes or without a hash there is nothing new to set, and the master held from before
  // serves on. The check after this one fails only if there is none either.
  if (!master.bytes.empty() && !master.hash.empty() && !setMaster(std::move(master)))
    return "the battle master is refused";
  if (master_.bytes.empty()) return "there is no battle master";

  // The lineup is complete by now. Init empties the fighters, so it has to come before they are
  // stored.
  Init();
  SetSingleBattle(request, mission_id, std::move(wave_ids));
  avatars = std::move(lineup->fighters);
  resources_ = std::move(lineup->resources);
  return {};
}

// The arguments are taken by value because the coroutine still needs them after its waits, when
// the caller's own may be gone.
auto BattlePrepare::setupSingleMission(MissionStartRequestBody request, gdMissionStart missionStart)
    -> Task<Failed> {
  dynamicData = nullptr;
  Master master{"", missionStart.master_hash, missionStart.master_url};
  // Without an address nothing is fetched. The bytes stay empty, and the setup falls back on the
  // master already held.
  if (!master.url.empty()) {
    auto file = co_await downloadMaster(master.url);
    // An empty file counts as a failure here, as the setup would otherwise quietly use the old
    // master.
    if (!file || file->empty()) {
      co_await seconds(0.5);
      co_return file ? "the battle master is empty" : file.error();
    }
    master.bytes = *std::move(file);
  }
  co_return setupSingleMission(request, missionStart.mission_id, missionStart.wave_list, std::move(master));
}

auto BattlePrepare::setupSingleMission(ByteView staticData, ByteView image) -> Failed {
  dynamicData = nullptr;
  auto saved = fromJson<CBattleSaveStatic>(textOf(staticData));
  if (!saved) return saved.error();
  auto state = gvg::readImage(image);
  if (!state) return state.error();
  // The state must be of the same mission, and its wave must lie within the saved list: with three
  // waves, 0 to 2 pass and 3 is refused.
  if ((*state)->mis != saved->mission_id || (*state)->battle >= std::ssize(saved->mission_wave_ids))
    return "the saved state is that of another battle";
  // Checked before anything is replaced, because the result of selectMission further down is not
  // looked at.
  if (!stageOf(saved->mission_id)) return "the mission is in no stage";
  if (auto failed = setupSingleMission(saved->missionStartRequest, saved->mission_id, saved->mission_wave_ids,
                                       {std::move(saved->master), saved->hash, saved->url}, saved->startWave))
    return failed;

  // This has to follow the setup, which empties dynamicData at its start. The values kept in
  // BattleData also wait until now, since the setup runs BattleData::Init.
  dynamicData = *std::move(state);
  selectMission(saved->mission_id, saved->difficult);
  gdOutGame::Instance()->IsNormalMission = saved->IsNormalMission;
  BattleData::IsAutoMode() = saved->isAutoMode;
  BattleData::ExitBattleNextViewId() = saved->ExitBattleNextViewId;
  return {};
}

// No server has a master of this hash, so the next start fetches the real one.
auto BattlePrepare::setupMission_ForDebug(int missionID) -> Failed {
  constexpr std::uint32_t developersWave = 17;
  // The master is written from the tables on this device, with no address, so setMaster keeps the
  // previous one.
  return setupSingleMission({.party_id = 1}, missionID, {developersWave},
                            {gvg::writeMaster(*gdTable::Instance()), "device"});
}

}  // namespace btl
