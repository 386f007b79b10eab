#pragma once
#include <source_location>
#include <stdexcept>

#include "protocol/StatusCode.h"
#include "protocol/common/RewardRecords.h"
#include "server/Answering.h"
#include "server/ServerWorld.h"
#include "server/StoredPlayer.h"
#include "server/Transaction.h"
#include "tables/Date.h"

// What the answers of all features are written with. A feature is a file, and no other names it:
//
//   struct Diary {  // what it keeps of each player
//     static constexpr const char* kind = "diary";
//     std::vector<std::string> pages;
//     RECORD(Diary, pages)
//   };
//   ANSWER(DiaryWrite) {
//     require(sent.text.size() <= call.content<DiaryRules>().longest);
//     call.own<Diary>().pages.push_back(sent.text);
//   }
namespace server {

using Where = std::source_location;

// Ends an answer: the player gets this status, and everything stays as it was.
struct Refusal : std::runtime_error {
  Refusal(int with, Where where);
  int status;
};
inline void require(bool right, int status = eStatusCodeTable::SC_BadRequest,
                    Where where = Where::current()) {
  if (!right) throw Refusal(status, where);
}
// The status that an attempt on behalf of others is refused with, or 0. It is no concern of the player who
// happens to ask.
int statusOfAttempt(const auto& attempt) try {
  attempt();
  return 0;
} catch (const Refusal& refusal) {
  return refusal.status;
}

// What a device says of itself.
struct Caller {
  std::string uuid, backup_id, master_date;
};

// One request while it is answered.
struct Call {
  // With id 0 it has a blank player, as before the login.
  Call(World& in, Transaction& with, DateTime at, std::uint64_t player_id, Caller from = {});
  // The same moment for somebody else: `Call other = call.as(id); post(other, reward, message);`
  Call as(std::uint64_t player_id) const { return {world, store, now, player_id}; }

  // What a feature keeps of this player. Members of a reply that have the name of one of its fields are
  // filled from it; of a list they get the entries that have changed.
  template <class T>
  T& own() const {
    static_cast<void>(answering::told<T>);
    return store.get<T>(player.player_id);
  }
  template <class T>
  const T& content() const {
    return world.content.of<T>();
  }

  World& world;
  const gdTable& tables;
  Transaction& store;
  const DateTime now;
  const Caller caller;
  Player& player;            // with the points that have come back by now
  bool hasNewDates = false;  // when they are all back, as the clock was set back

  // A reply that gets lost is told once more, if the answer has changed a record. `Always` is for one that
  // has changed something else; `Never`, as the answer is given anew, for one whose reply leads into a
  // battle, which may have ended by then.
  enum class Retold { AfterAChange, Always, Never } retold = Retold::AfterAChange;
  // What comes into the reply beside what the answer writes there.
  bool everything = false;  // of the lists, and not only what has changed
  struct Brought {
    std::vector<bsNetResCommonAwakeUnit> awake_list;
    std::vector<bsNetResCommonAwakeSkillBlock> awake_skillblock_list;
    RECORD(Brought, awake_list, awake_skillblock_list)
  } brought;
  std::map<std::string, std::string> members;  // by name, as JSON
};

// By what the entries of the player's lists are told apart. A feature names those of its own lists itself.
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

// What the game lets all its features go by.
struct Limits {
  std::vector<std::string> ng_words;  // that no name may have
  std::uint32_t dovin_max = 999'999'999;
  RECORD(Limits, ng_words, dovin_max)
};

// Refuses texts that are too long for their input dialog, and rude ones with this status.
void checkInput(const Call& call, const std::string& text, int dialog_input, int rude);
// Refuses names that are too long for their input dialog, blank or rude.
void checkName(const Call& call, const std::string& name, int dialog_input);

}  // namespace server
