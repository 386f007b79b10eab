#pragma once
#include <filesystem>
#include <map>

#include "server/Player.h"

namespace server {

// All players, each in a file of its own.
class Players {
 public:
  // Throws std::runtime_error when a file can't be read: nobody's things are lost for that.
  explicit Players(std::filesystem::path folder);

  const Player* find(std::uint64_t player_id) const;
  const Player* find(std::string Player::*field,
                     std::string_view value) const;  // null for an empty value too
  const std::map<std::uint64_t, Player>& all() const { return players_; }

  std::uint64_t nextId() const { return players_.empty() ? 1 : players_.rbegin()->first + 1; }
  void save(const Player& player);

 private:
  const std::filesystem::path folder_;
  std::map<std::uint64_t, Player> players_;
};

}  // namespace server
