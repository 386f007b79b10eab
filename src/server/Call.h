#pragma once
#include <algorithm>
#include <map>
#include <source_location>

#include "protocol/StatusCode.h"
#include "server/World.h"
#include "tables/Date.h"
#include "tables/gdTable.h"

namespace server {

using Where = std::source_location;

// Ends an answer: the player gets this status, and everything stays as it was.
struct Refusal {
  int status;
  Where where;  // for the log
};
inline void require(bool right, int status = eStatusCodeTable::SC_BadRequest,
                    Where where = Where::current()) {
  if (!right) throw Refusal{status, where};
}

// One request while it is answered.
struct Call {
  World& world;
  const gdTable& tables;
  DateTime now;
  std::string uuid, backup_id, master_date;  // what the device says of itself
  Player player;                             // kept as the answer leaves it
  const Player* known = nullptr;             // as the device knows it, if it does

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

// By what the entries of the player's lists are told apart.
template <class T>
inline constexpr auto number = nullptr;
#define NUMBER(Record, field) \
  template <>                 \
  inline constexpr auto number<Record> = &Record::field;
NUMBER(bsNetResCommonAvatar, avatar_no)
NUMBER(bsNetResCommonEquipment, equip_no)
NUMBER(bsNetResCommonUnit, unit_id)
NUMBER(bsNetResCommonUParty, party_id)
NUMBER(bsNetResCommonSpcard, spcard_id)
NUMBER(bsNetResCommonSkillBlock, skillblock_id)
NUMBER(bsNetResCommonInchip, inchip_no)
NUMBER(bsNetResCommonItem, item_id)
NUMBER(bsNetResCommonCode, code_id)
NUMBER(bsNetResCommonGiftBox, box_no)
NUMBER(bsNetResCommonULoginbonusSP, sp_loginbonus_id)
NUMBER(bsNetResCommonULoginbonusCB, cb_loginbonus_id)
#undef NUMBER

// `find(player.u_unit, unit_id)`: the entry of a list, or null.
template <class T>
T* find(std::vector<T>& list, std::uint64_t no) {
  const auto at = std::ranges::find(list, no, number<T>);
  return at == list.end() ? nullptr : &*at;
}
// The same, but what the player doesn't have ends the answer.
template <class T>
T& owned(std::vector<T>& list, std::uint64_t no, Where where = Where::current()) {
  T* entry = find(list, no);
  require(entry, eStatusCodeTable::SC_BadRequest, where);
  return *entry;
}
template <class T>
void remove(std::vector<T>& list, std::uint64_t no) {
  std::erase_if(list, [&](const T& entry) { return entry.*number<T> == no; });
}
// `known(tables.Item, item_id)`: the row of a table, which the request has to name rightly.
template <class Rows>
const typename Rows::Param& known(const Rows& rows, std::int64_t id, Where where = Where::current()) {
  const auto* row = rows.Item(id);
  require(id != 0 && row, eStatusCodeTable::SC_BadRequest, where);
  return *row;
}

// Whether a window of a table is open; one without dates always is.
inline bool isOn(const Table::Date& from, const Table::Date& to, DateTime now) {
  return (!from.time() || *from.time() < now) && (!to.time() || now < *to.time());
}

inline std::int64_t dayOf(DateTime time) { return time.ticks / TimeSpan::days(1).ticks; }

// Takes from a pile of which there is enough.
template <class Number>
void spend(Number& pile, std::uint64_t amount, Where where = Where::current()) {
  require(amount <= pile, eStatusCodeTable::SC_BadRequest, where);
  pile -= static_cast<Number>(amount);
}

// Out on a request.
inline bool isAway(const Player& player, std::uint16_t unit_id) {
  return std::ranges::count(player.u_request, unit_id, &bsNetResCommonRequest::unit_id) != 0;
}

// In one of the sets of any avatar.
bool isWorn(const Player& player, std::uint64_t equip_no);

// Refuses names that are empty, too long for the input dialog, or rude.
void checkName(const Call& call, const std::string& name, int dialog_input);

// A function of the game: ANSWER(PlayerName) { call.player.player_name = sent.player_name; }
// `sent` is its XRequestBody, `body` that of its XResultProtocol.
#define ANSWER(name)                                                                       \
  void answer([[maybe_unused]] Call& call, [[maybe_unused]] const name##RequestBody& sent, \
              [[maybe_unused]] name##ResultProtocol::BODY& body)

}  // namespace server
