#pragma once
#include <memory>
#include <string>

class gdTable;
namespace gvg {
struct Master;
}

namespace server {

// The tables that the rules of a battle need, in one file with its hash.
struct BattleMaster {
  static constexpr const char* path = "battle/master.json";
  static BattleMaster of(const gdTable& tables);
  std::string master, hash;
  std::shared_ptr<const gvg::Master> read{};

  const std::shared_ptr<const gvg::Master>& rules();  // for the server's own engines
  // Fills in a reply; the address only for a device that has another master.
  void tell(const std::string& server, const std::string& its_hash, std::string& master_hash,
            std::string& master_url) const;
};

}  // namespace server
