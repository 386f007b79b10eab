#pragma once
#include <random>

#include "engine/base/DateTime.h"
#include "server/Database.h"
#include "server/ServerContent.h"
#include "server/StoredPlayer.h"
#include "server/missions/BattleMaster.h"
#include "tables/gdTable.h"

namespace server {

class Hall;

// All that the server knows.
struct World {
  World(const std::filesystem::path& folder, const std::function<void(gdTable&)>& fill, Content what,
        std::uint64_t seed);
  ~World();

  gdTable tables;
  const Content content;
  Database database;
  std::mt19937_64 chance;
  std::string address;  // of the server, with a "/" at the end
  BattleMaster battle{tables};
  std::map<std::uint64_t, Player> townspeople;  // those who were needed so far (guild/Townspeople.h)
  std::unique_ptr<Hall> hall;  // the battles that run, under a lock of their own (battle/Hall.h)
  std::function<bool(std::uint64_t player_id)> isLoggedIn;

  // Newer master data: the changed tables and what was removed, as the master's reply has them.
  struct Update {
    DateTime date = DateTime::of(2000, 1, 1);
    std::map<std::string, std::string> members;
  } update;
  void publish(DateTime date, std::string_view changes);

  static std::string code(int length);  // letters and digits that nobody guesses
};

// `pick(rows, weight, chance)`: one of them, the more often the more it weighs; null when there is none.
template <class Rows, class Weight>
auto pick(const Rows& rows, Weight weight, std::mt19937_64& chance) -> decltype(&*rows.begin()) {
  std::uint64_t all = 0;
  for (const auto& row : rows) all += std::invoke(weight, row);
  if (!all) return nullptr;
  std::uint64_t at = std::uniform_int_distribution<std::uint64_t>(0, all - 1)(chance);
  for (const auto& row : rows) {
    const std::uint64_t own = std::invoke(weight, row);
    if (at < own) return &row;
    at -= own;
  }
  return nullptr;
}

}  // namespace server
