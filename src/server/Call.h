#pragma once
#include <algorithm>
#include <map>

#include "net/records/StatusCode.h"
#include "server/World.h"
#include "tables/gdTable.h"

namespace server {

// Ends an answer: the player gets this status, and everything stays as it was.
struct Refusal {
  int status;
};
inline void require(bool right, int status = eStatusCodeTable::SC_BadRequest) {
  if (!right) throw Refusal{status};
}

// One request while it is answered.
struct Call {
  World& world;
  const gdTable& tables;
  DateTime now;
  std::string uuid, backup_id, master_date;  // what the device says of itself
  Player player;                             // kept as the answer leaves it

  // What comes into the reply beside what the answer writes there. Of the player's lists it tells what has
  // changed, or all that there is.
  bool everything = false;
  struct Brought {
    std::vector<bsNetResCommonAwakeUnit> awake_list;
    std::vector<bsNetResCommonAwakeSkillBlock> awake_skillblock_list;
    RECORD(Brought, awake_list, awake_skillblock_list)
  } brought;
  std::map<std::string, std::string> members;  // by name, as JSON
};

// `owned(player.u_unit, &bsNetResCommonUnit::unit_id, id)`: the entry of a list; without one the call ends.
template <class List, class Key>
auto& owned(List& list, Key List::value_type::*key, std::type_identity_t<Key> value) {
  const auto at = std::ranges::find(list, value, key);
  require(at != list.end());
  return *at;
}
// Null when there is none.
template <class List, class Key>
auto* find(List& list, Key List::value_type::*key, std::type_identity_t<Key> value) {
  const auto at = std::ranges::find(list, value, key);
  return at == list.end() ? nullptr : &*at;
}
// `known(tables.Item, id)`: the row of a table.
template <class Rows>
const typename Rows::Param& known(const Rows& rows, std::int64_t id) {
  const auto* row = rows.Item(id);
  require(id != 0 && row);
  return *row;
}

// Whether a window of a table is open; one without dates always is.
inline bool isOn(const Table::Date& from, const Table::Date& to, DateTime now) {
  return (!from.time() || *from.time() < now) && (!to.time() || now < *to.time());
}

inline std::int64_t dayOf(DateTime time) { return time.ticks / TimeSpan::days(1).ticks; }

// Takes from a pile of which there is enough.
template <class Number>
void spend(Number& pile, std::uint64_t amount) {
  require(amount <= pile);
  pile -= static_cast<Number>(amount);
}

// Out on a request.
inline bool isAway(const Player& player, std::uint16_t unit_id) {
  return std::ranges::count(player.u_request, unit_id, &bsNetResCommonRequest::unit_id) != 0;
}

// Refuses names that are empty, too long for the input dialog, or rude.
void checkName(const Call& call, const std::string& name, int dialog_input);

// A function of the game: ANSWER(PlayerName) { call.player.player_name = sent.player_name; }
// `sent` is its XRequestBody, `body` that of its XResultProtocol.
#define ANSWER(name)                                                                       \
  void answer([[maybe_unused]] Call& call, [[maybe_unused]] const name##RequestBody& sent, \
              [[maybe_unused]] name##ResultProtocol::BODY& body)

}  // namespace server
