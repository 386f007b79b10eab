#pragma once
#include <memory>
#include <string>

class gdTable;
namespace gvg {
struct Master;
}

namespace server {

// The tables that the rules of a battle need, in one file with its hash. It is written for the first battle.
class BattleMaster {
 public:
  static constexpr const char* path = "battle/master.json";
  explicit BattleMaster(const gdTable& tables) : tables_(&tables) {}

  const std::string& file();
  const std::string& hash();
  const std::shared_ptr<const gvg::Master>& rules();  // for the server's own engines
  // Fills in a reply; the address only for a device that has another master.
  void tell(const std::string& server, const std::string& its_hash, std::string& master_hash,
            std::string& master_url);

 private:
  const gdTable* tables_;
  std::string file_, hash_;
  std::shared_ptr<const gvg::Master> rules_;
};

}  // namespace server
