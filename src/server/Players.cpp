/*
 * Keeps players in a map, backed by one JSON file each, named by the player's number. The
 * constructor loads the folder once; from then on `find` reads the map alone, and `save` brings
 * file and map up to date.
 */
#include "server/Players.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Files.h"
#include "engine/data/Json.h"

namespace server {
namespace {

std::string nameOf(const Player& player) { return std::to_string(player.player_id) + ".json"; }

}  // namespace

Players::Players(std::filesystem::path folder) : folder_(std::move(folder)) {
  createFolders(folder_);
  for (const std::string& name : listFolder(folder_)) {
    if (!name.ends_with(".json")) continue;
    auto player = fromJson<Player>(readText(folder_ / name).value_or(""));
    if (!player) throw std::runtime_error((folder_ / name).string() + ": " + player.error());
    // A "7 copy.json" holds player 7, whose own file is "7.json", so it is passed over, though
    // only after it could be parsed.
    if (name != nameOf(*player)) continue;  // a copy that somebody made
    players_.emplace(player->player_id, *std::move(player));
  }
}

const Player* Players::find(std::uint64_t player_id) const {
  const auto at = players_.find(player_id);
  return at == players_.end() ? nullptr : &at->second;
}

const Player* Players::find(std::string Player::*field, std::string_view value) const {
  const auto at =
      std::ranges::find_if(players_, [&](const auto& entry) { return entry.second.*field == value; });
  // An empty value would otherwise match the first player whose field was never set.
  return value.empty() || at == players_.end() ? nullptr : &at->second;
}

void Players::save(const Player& player) {
  std::string text = toJson(player);
  const Player* before = find(player.player_id);
  if (before && text == toJson(*before)) return;
  // The file goes first: should writing throw, the map still has the old state, and the next
  // `save` sees a difference and writes again.
  writeFile(folder_ / nameOf(player), text);
  players_.insert_or_assign(player.player_id, player);
}

}  // namespace server
