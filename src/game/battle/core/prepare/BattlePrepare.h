#pragma once
#include <map>
#include <optional>

#include "app/ClassWide.h"
#include "app/bsSingleton.h"
#include "engine/base/Bytes.h"
#include "engine/data/Result.h"
#include "engine/task/Task.h"
#include "game/battle/core/facade/BattleData.h"
#include "protocol/MissionStart.h"

class UIViewHolder;
struct gdAvatar;
struct gdMissionStart;
struct gdParty;

namespace btl {

struct CMatchingInfo;

// What must be on the device before a battle begins. Some ids stand there twice.
struct CBattleResourceInfo {
  std::vector<std::uint16_t> unit_id, equip_id, spcard_id;

  void add(std::span<const SBattleAvatar> fighters);
  Task<> download() const;  // what is missing, behind a gauge
};

// Makes the next battle ready, and keeps what the last one has left for the result screens.
//
//   BattlePrepare& prepare = BattlePrepare::I();
//   if (!co_await netSeqMissionStart::Ask(request)) co_return;  // with prepare.master_hash()
//   if (co_await prepare.setupSingleMission(request, gdUserData::Mission().MissionStart)) co_return;
//   co_await prepare.getBattleResourceInfo().download();
//   bsSceneManager::Instance()->Request(bsScene::BATTLE);
class BattlePrepare : public bsSingleton<BattlePrepare> {
 public:
  // Nothing when the battle is ready. Otherwise why not, and all is as it was before.
  using Failed = std::optional<std::string>;

  struct SingleBattleResult {
    MissionStartRequestBody singleMissionInfo;
    int singleMissionID = 0;
    std::vector<std::uint32_t> mission_wave_ids;

    std::map<std::int64_t, SAggregate> aggs;  // of those who were there at the end
    ETeamID playerTeam{};
    std::map<ETeamID, std::vector<std::int64_t>> teamAvatarID;
    bool isBattleFinised = false;
    int clearWave = 0, useSpacialCard = 0;
    bool isTimeUp = false;

    const gdParty* GetParty() const;  // both may be null
    const gdAvatar* GetAvatar() const;
  };

  std::vector<SBattleAvatar> avatars;  // the party, then the first enemies
  std::string webSocketServerURL;
  SingleBattleResult singleBattleResult;
  // The state of a battle that is resumed, already checked, until its proxy takes it.
  std::unique_ptr<const SBattleContext> dynamicData;
  std::unique_ptr<const SBattleContext> fixedBattleContext;  // of a guild battle, as it was before its start
  std::shared_ptr<CMatchingInfo> matchingInfo;               // of the arena's match

  static inline auto& pvp_id = ClassWide::ofPlayer<std::uint32_t>();  // the arena last chosen; 0: none yet

  static BattlePrepare& I();

  // A mission that the server has just started. A master is downloaded when the reply names one.
  Task<Failed> setupSingleMission(MissionStartRequestBody request, gdMissionStart missionStart);
  // One that was cut off, from the two parts that the device has kept.
  Failed setupSingleMission(ByteView staticData, ByteView dynamicData);
  // One of which all is at hand. Without `master` or its hash the engine keeps the one that it has.
  struct Master {
    std::string bytes, hash, url;
  };
  Failed setupSingleMission(const MissionStartRequestBody& request, int mission_id,
                            std::vector<std::uint32_t> wave_ids, Master master = {}, int startWave = 0);
  // For a developer who enters the scene directly: party 1, and a master made of the device's tables.
  Failed setupMission_ForDebug(int missionID);

  // From a tap on its button to the guild's battle, or to the dialog or view that tells why not.
  static Task<> coGuildBtlStart(Ref<UIViewHolder> viewHolder);
  // Without a master or a context the last one stays. False when one of them is refused: nothing has changed.
  bool setupGuildMission(std::string battle_url, Master master, std::string_view context,
                         std::string context_hash);
  // The arena, as CMatchingInfo.h shows. The second asks for the scene, or sets `eInternalError` and opens a
  // dialog that leads home.
  static Task<> coPvPMatching(std::shared_ptr<CMatchingInfo> match);
  static Task<> coPvPBtlStart(Ref<UIViewHolder> viewHolder, std::shared_ptr<CMatchingInfo> match);

  static Task<Result<std::string>> download(std::string url);  // it gives up after two minutes

  void Init();  // every preparation begins with it
  bool isInitialized_ForDebug() const { return isInitialized_; }
  void SetSingleBattle(const MissionStartRequestBody& request, int mission_id,
                       std::vector<std::uint32_t> wave_ids);
  int GetSingleMissionID() const { return singleBattleResult.singleMissionID; }
  const CBattleResourceInfo& getBattleResourceInfo() const { return resources_; }

  // The master that the engine holds; every start request names its hash. One that is refused changes
  // nothing.
  bool setMaster(Master master);
  const Master& master() const { return master_; }
  const std::string& master_hash() const { return master_.hash; }
  static std::string getStaticDataMasterHash(ByteView staticData);  // empty when it can't be read

  // Chooses it as the mission screens would have, with its stage and area. False when the tables lack it.
  static bool selectMission(int mission_id, std::uint8_t difficult);

 private:
  bool isInitialized_ = false;
  Master master_;
  std::string context_hash_;
  CBattleResourceInfo resources_;
};

}  // namespace btl
