/*
 * Keeps the turns of a battle by number and makes sentences of their entries with the help of the
 * tables. Both ways of adding go through store and then move minTurn and maxTurn. These are only
 * the outer bounds of what is known; turns between them may be missing, which CheckLogData finds
 * out.
 */
#include "game/battle/board/LogData.h"

#include <algorithm>
#include <utility>

#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "tables/gdTable.h"
#include "tables/rows/M_GVGBtlLogTxt.h"
#include "tables/rows/M_SpCard.h"

namespace btl {
namespace {

template <class Rows>
const typename Rows::Param* loggedRow(const Rows& rows, std::int32_t id) {
  // Without the range check a cast would wrap, and 65537 would pass for row 1. The default of -1
  // finds no row either.
  return std::in_range<std::uint16_t>(id) ? rows.Item(static_cast<std::uint16_t>(id)) : nullptr;
}

std::string loggedCardName(std::int32_t id) {
  const auto* card = id ? loggedRow(gdTable::Instance()->SpCard, id) : nullptr;
  return card ? std::string(card->name) + std::string(card->name2) : "";
}

// In one pass, since a player may well be called "%n1%".
std::string fillSentence(std::string_view rest, const std::string& src,
                         const LogData::BattleLog_Msg& message) {
  const std::pair<std::string_view, std::string> gaps[] = {{"%tgt%", message.tgt},
                                                           {"%src%", src},
                                                           {"%s1%", message.s1},
                                                           {"%n1%", std::to_string(message.n1)},
                                                           {"%sp_card%", loggedCardName(message.sp_card)}};
  std::string text;
  while (!rest.empty()) {
    // What begins no gap is copied byte by byte, so an unknown placeholder stays in the text as it
    // is.
    const auto gap = std::ranges::find_if(gaps, [&](auto& one) { return rest.starts_with(one.first); });
    const bool isGap = gap != std::end(gaps);
    text += isGap ? gap->second : rest.substr(0, 1);
    rest.remove_prefix(isGap ? gap->first.size() : 1);
  }
  return text;
}

}  // namespace

// Turns 0 to 998 are accepted, and one that is already there is replaced.
std::optional<int> LogData::store(std::string_view json) {
  auto log = fromJson<BattleLog_Top>(json);
  if (!log || log->turn < 0 || log->turn >= MAXLOG) {
    Log::warning("a turn of the battle's log is dropped");
    return {};
  }
  const int turn = log->turn;
  logDatas[turn] = std::move(*log);
  return turn;
}

// maxTurn takes the number as it comes, without a comparison, so only the newest turn may be
// passed here. A minTurn of 0 means that none is known yet.
void LogData::AddJSON(std::string_view json) {
  const auto turn = store(json);
  if (!turn) return;
  if (minTurn == 0) minTurn = *turn;
  maxTurn = *turn;
}

void LogData::AddJSONs(const std::vector<std::string>& jsons) {
  for (const std::string& json : jsons)
    if (const auto turn = store(json)) {
      // Otherwise the next new turn would pass for the first one, and hide these.
      minTurn = minTurn == 0 ? *turn : std::min(minTurn, *turn);
      maxTurn = std::max(maxTurn, *turn);
    }
}

// The map has one entry for each turn, so as many entries as turns means no gap. For 11 and 10 it
// needs maxTurn to be at least 20 and ten entries from 11 up to, but not including, 21.
bool LogData::CheckLogData(int turnStart, int turnNum) const {
  const int end = turnStart + turnNum;
  return turnStart <= maxTurn && end - 1 <= maxTurn &&
         std::distance(logDatas.lower_bound(turnStart), logDatas.lower_bound(std::max(turnStart, end))) >=
             turnNum;
}

// If turn 5 is the first known, a window of 1 and 10 moves to 5 and reaches up to 14, while one of
// 1 and 3 stays and finds nothing. The pointers lead into the map and stay valid as other turns
// are added.
std::vector<const LogData::BattleLog_Top*> LogData::GetLogData(int turnStart, int turnNum) const {
  if (turnStart + turnNum >= minTurn) turnStart = std::max(turnStart, minTurn);
  std::vector<const BattleLog_Top*> turns;
  for (int turn = turnStart; turn < turnStart + turnNum && turn <= maxTurn; ++turn)
    if (const auto known = logDatas.find(turn); known != logDatas.end()) turns.push_back(&known->second);
  return turns;
}

std::string LogData::GetText(const BattleLog_P& entry) {
  std::string text;
  for (const BattleLog_Msg& message : entry.msg)
    if (const auto* sentence = loggedRow(gdTable::Instance()->GVGBtlLogTxt, message.mid))
      text += (text.empty() ? "" : "\n") + fillSentence(std::string(sentence->text), entry.src, message);
  return text;
}

}  // namespace btl
