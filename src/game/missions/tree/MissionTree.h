#pragma once
#include <array>
#include <vector>

#include "data/gdMission.h"
#include "tables/rows/M_Mission.h"
#include "tables/rows/M_MissionArea.h"
#include "tables/rows/M_MissionJoinConditions.h"
#include "tables/rows/M_MissionStage.h"
#include "tables/rows/M_MissionStageCampaign.h"
#include "tables/rows/M_MissionWave.h"

// Areas hold stages, stages missions, and a mission is played at one of two difficulties. A node is only an
// id: it asks the tables, the player's progress and the server's clock each time, so it is never out of date.
//
//   const auto chosen = gdOutGameMissionDifficult::Chosen();
//   if (chosen.IsClear()) offerTripleStamina();
//   if (!chosen.Parent().Parent().FailedJoinCondition(party).empty()) return;  // the player has been told
//
// One whose id has no row has no `Master`, and is neither open nor cleared. `IsOpen` looks at the node itself
// only: a mission can be open in a stage that is not.

struct bsNetResCommonUParty;
struct gdOutGameMissionArea;
struct gdOutGameMissionStage;
struct gdOutGameMissionSet;

struct gdOutGameMissionDifficult {
  std::uint16_t id = 0;  // of the mission
  std::uint8_t difficult = EMissionDifficult::eNormal;

  static gdOutGameMissionDifficult Chosen();  // as gdOutGame::Temp says

  const Table::M_MissionRow* Master() const;
  gdOutGameMissionSet Parent() const;
  const gdMission* data() const;  // null when it was never played
  std::vector<const Table::M_MissionWaveRow*> Waves() const;

  bool IsOpen() const;
  bool IsNew() const;
  bool IsClear() const;
  std::uint32_t ClearCnt() const;
  std::uint32_t PlayCnt() const;
  std::uint32_t MaxClearRank() const;  // an EMissionClearRank
};

struct gdOutGameMissionSet {
  std::uint16_t id = 0;

  const Table::M_MissionRow* Master() const;
  gdOutGameMissionStage Parent() const;
  gdOutGameMissionDifficult at(std::uint8_t difficult) const { return {id, difficult}; }
  std::array<gdOutGameMissionDifficult, 2> list() const;

  bool IsOpen() const;
  bool IsNew() const;
  bool IsClear() const;
  bool IsComplete() const;  // rank S at both difficulties
  std::uint32_t PlayCnt() const;
};

struct gdOutGameMissionStage {
  using JoinConditions = std::vector<const Table::M_MissionJoinConditionsRow*>;

  std::uint16_t id = 0;

  const Table::M_MissionStageRow* Master() const;
  gdOutGameMissionArea Parent() const;
  std::vector<gdOutGameMissionSet> missions() const;

  bool IsOpen() const;
  bool IsNew() const;
  bool IsClear() const;
  bool IsComplete() const;
  bool IsInSeason() const;  // its display window holds, and so does that of its area

  const Table::M_MissionStageCampaignRow* Campaign() const;  // that runs now, or null
  JoinConditions Joins() const;                              // that apply now
  // Those that the party breaks. If there are any, a dialog has been opened that says so.
  JoinConditions FailedJoinCondition(const bsNetResCommonUParty& party) const;
};

struct gdOutGameMissionArea {
  std::uint16_t id = 0;

  static std::vector<gdOutGameMissionArea> OfMode();  // the normal ones or the events, by their sort_no

  const Table::M_MissionAreaRow* Master() const;
  std::vector<gdOutGameMissionStage> stages() const;

  bool IsOpen() const;
  bool IsNew() const;
  bool IsClear() const;
  bool IsComplete() const;
};

// As lists show them: the open ones, the newest first.
template <class Node>
std::vector<Node> openNewestFirst(std::vector<Node> nodes) {
  std::erase_if(nodes, [](Node node) { return !node.IsOpen(); });
  return {nodes.rbegin(), nodes.rend()};
}
