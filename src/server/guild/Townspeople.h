#pragma once
#include "server/guild/Guilds.h"

// The people of the town and their guilds, whom the computer leads. They follow from their ids and
// content/server/guilds.json, have no login, and aren't stored: `call.as` doesn't know them.
//
//   const Player& somebody = playerOf(call, member.player_id);  // real or not
namespace server {

bool isTownsperson(std::uint64_t player_id);
bool isTownGuild(std::uint64_t guild_id);
bool hasPlayers(const Guild& guild);
constexpr std::uint64_t corpsId = 1'900'000'000;

// In the ranking. Without players a guild of the town has those of a whole term.
std::uint32_t pointsOf(const Call& call, const Guild& guild);

// A real player or one of the townspeople; null when there is nobody, and from the second 481.
const Player* findPlayer(const Call& call, std::uint64_t player_id);
const Player& playerOf(const Call& call, std::uint64_t player_id);
// One of the townspeople as they would be with an avatar of another level, for the arena.
Player townspersonAt(const Call& call, std::uint64_t player_id, int lv);

// The rest is for this folder: how the town is before anything has happened.
std::vector<std::uint64_t> townspeopleIds(const Call& call);
Player sketchOf(const Call& call, std::uint64_t player_id);  // without belongings, and quick
std::uint64_t firstGuildOf(std::uint64_t player_id);         // 0 for none
std::vector<std::uint64_t> townGuildIds(const Call& call, std::uint16_t gvg_class_id = 0);
Guild makeTownGuild(const Call& call, std::uint64_t guild_id);

// Chance that is the same each time for one id.
class Lot {
 public:
  explicit Lot(std::uint64_t seed) : state_(seed) {}
  std::uint64_t below(std::uint64_t end);
  template <class T>
  const T& oneOf(const std::vector<T>& all) {
    return all.at(below(all.size()));
  }

 private:
  std::uint64_t state_;
};

}  // namespace server
