/*
 * Tells what the player can do at this moment. The checks compare the player's current values with
 * their limits, or the server's clock with the dates in the tables, and work this out anew on each
 * call, so an answer can change from one call to the next.
 */
#include "data/gdOutGame.h"

#include "app/bsServerTime.h"
#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "entities/gdEquipment.h"
#include "entities/gdInchip.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_MissionArea.h"
#include "tables/rows/M_PVP.h"

bool gdOutGame::StaminaCheck(std::int64_t cost) { return cost <= gdUserData::General().StaminaNow().now; }
bool gdOutGame::CheckBp() { return gdUserData::General().BpNow().now > 0; }

bool gdOutGame::IsEquipOver() {
  // Being full already counts: with 100 places, 100 pieces give true and 99 give false.
  return gdUserData::Equipment().Equipment.size() >= gdUserData::General().EquipmentHolderMax();
}
bool gdOutGame::IsInChipOver() {
  return gdUserData::Inchip().QelInchip.size() >= gdUserData::General().InchipHolderMax();
}

std::vector<std::uint32_t> gdOutGame::OpenArenas() {
  std::vector<std::uint32_t> open;
  // A row with the id 0 is passed over.
  for (const auto& row : gdTable::Instance()->PVP)
    if (row.pvp_id != 0 && CheckArenaOpen(row.pvp_id)) open.push_back(row.pvp_id);
  return open;
}

bool gdOutGame::CheckArenaOpen(std::uint32_t pvp_id) {
  const auto* row = gdTable::Instance()->PVP.Item(pvp_id);
  return row && Table::isBetween(row->op_date, row->ed_date, bsServerTime::get().GetDataTimeNow());
}

bool gdOutGame::IsEventInSession() {
  const DateTime now = bsServerTime::get().GetDataTimeNow();
  for (const auto& area : gdTable::Instance()->MissionArea) {
    const auto &from = area.disp_op_date.time(), &to = area.disp_ed_date.time();
    // Both ends belong to the session, and an area that lacks either date doesn't count.
    if (area.type == Table::eM_MissionAreaMissionType::eEvent && from && to && *from <= now && now <= *to)
      return true;
  }
  return false;
}
