#include "server/missions/BattleMaster.h"

#include "engine/data/Cipher.h"
#include "gvg/formats/MasterFile.h"
#include "server/Call.h"
#include "server/Site.h"

namespace server {

BattleMaster BattleMaster::of(const gdTable& tables) {
  const std::string master = gvg::writeMaster(tables);
  return {master, toHex(sha1(bytesOf(master)))};
}

SERVES(BattleMaster::path) {
  if (!visit.rest.empty()) return {};
  Page page{.type = "application/json"};
  visit.enter([&](Call& call) { page.body = call.world.battle.master; });
  return page;
}

}  // namespace server
