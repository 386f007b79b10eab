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

const std::shared_ptr<const gvg::Master>& BattleMaster::rules() {
  if (read) return read;
  auto result = gvg::readMaster(master);
  if (!result) throw std::runtime_error(result.error());
  return read = *result;
}

void BattleMaster::tell(const std::string& server, const std::string& its_hash, std::string& master_hash,
                        std::string& master_url) const {
  master_hash = hash;
  if (its_hash != hash) master_url = server + path;
}

SERVES(BattleMaster::path) {
  if (!visit.rest.empty()) return {};
  Page page{.type = "application/json"};
  visit.enter([&](Call& call) { page.body = call.world.battle.master; });
  return page;
}

}  // namespace server
