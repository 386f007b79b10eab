#include "server/missions/BattleMaster.h"

#include "engine/data/Cipher.h"
#include "engine/data/Json.h"
#include "server/Call.h"
#include "server/Site.h"
#include "tables/rows/M_Effect.h"
#include "tables/rows/M_EffectContent.h"
#include "tables/rows/M_MissionAIJudge.h"
#include "tables/rows/M_MissionAISet.h"
#include "tables/rows/M_SkillSet.h"
#include "tables/rows/M_SkillTarget.h"
#include "tables/rows/M_SkillTargetEffect.h"
#include "tables/rows/M_SkillTargetFilter.h"
#include "tables/rows/M_TargetFilter.h"
#include "tables/rows/M_TeamTarget.h"

namespace server {
namespace {

template <class Rows>
std::string rowsOf(const Rows& table) {
  std::vector<typename Rows::Param> rows;
  for (const auto& row : table) rows.push_back(row);
  return toJson(rows);
}

std::string battleMaster(const gdTable& tables) {
  std::string text;
#define ADD(property) \
  text += (text.empty() ? "{\"" : ",\"") + std::string(#property "\":") + rowsOf(tables.property)
  ADD(SkillSet), ADD(SkillTarget), ADD(SkillTargetEffect), ADD(SkillTargetFilter), ADD(TargetFilter);
  ADD(TeamTarget), ADD(Effect), ADD(EffectContent), ADD(MissionAIJudge), ADD(MissionAISet);
#undef ADD
  return text + "}";
}

}  // namespace

BattleMaster BattleMaster::of(const gdTable& tables) {
  const std::string master = battleMaster(tables);
  return {master, toHex(sha1(bytesOf(master)))};
}

SERVES(BattleMaster::path) {
  if (!visit.rest.empty()) return {};
  Page page{.type = "application/json"};
  visit.enter([&](Call& call) { page.body = call.world.battle.master; });
  return page;
}

}  // namespace server
