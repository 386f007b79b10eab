/*
 * Builds the battle file when first asked and derives the rest from it: the hash is taken over its
 * text and the rules are read back from it, so the server's engine works with what a device
 * downloads. Once made, the results are kept.
 */
#include "server/missions/BattleMaster.h"

#include "engine/data/Cipher.h"
#include "gvg/formats/MasterFile.h"
#include "server/Call.h"
#include "server/Site.h"

namespace server {

const std::string& BattleMaster::file() {
  if (file_.empty()) file_ = gvg::writeMaster(*tables_);
  return file_;
}

const std::string& BattleMaster::hash() {
  if (hash_.empty()) hash_ = toHex(sha1(bytesOf(file())));
  return hash_;
}

const std::shared_ptr<const gvg::Master>& BattleMaster::rules() {
  if (rules_) return rules_;
  auto result = gvg::readMaster(file());
  if (!result) throw std::runtime_error(result.error());
  return rules_ = *result;
}

void BattleMaster::tell(const std::string& server, const std::string& its_hash, std::string& master_hash,
                        std::string& master_url) {
  master_hash = hash();
  // With equal hashes master_url stays as the caller left it.
  if (its_hash != master_hash) master_url = server + path;
}

SERVES(BattleMaster::path) {
  if (!visit.rest.empty()) return {};
  Page page{.type = "application/json"};
  visit.enter([&](Call& call) { page.body = call.world.battle.file(); });
  return page;
}

}  // namespace server
