/*
 * Prepares the player for a request and checks the texts that players type. The constructor brings
 * stamina and battle points up to `now` before a feature sees them, so whatever it spends comes
 * from the current counts. The text checks end the answer through `require`, with a status that
 * tells bad input from rude words.
 */
#include "server/Call.h"

#include "app/StringExtensions.h"
#include "engine/base/Text.h"
#include "server/BattlePoints.h"
#include "server/Stamina.h"
#include "tables/rows/DialogInputTable.h"

namespace server {

using namespace eStatusCodeTable;

Refusal::Refusal(int with, Where where)
    : runtime_error(std::string(where.file_name()) + ":" + std::to_string(where.line()) + " refuses with " +
                    std::to_string(with)),
      status(with) {}

Call::Call(World& in, Transaction& with, DateTime at, std::uint64_t player_id, Caller from)
    : world(in),
      tables(in.tables),
      store(with),
      now(at),
      caller(std::move(from)),
      player(with.get<Player>(player_id)) {
  if (player.player_id != player_id)
    throw std::runtime_error("there is no player " + std::to_string(player_id));
  auto& status = own<Player>().u_status;
  const auto datesOf = [&] { return std::pair(status.stamina_recovery_date, status.bp_recovery_date); };
  // A copy of the dates from before both recoveries, which may move them; taken any later, it
  // would hide the change.
  const auto dates = datesOf();
  recover(status, now);
  recoverBp(*this);
  hasNewDates = datesOf() != dates;
}

void checkInput(const Call& call, const std::string& text, int dialog_input, int rude) {
  const auto& dialog = known(call.tables.DialogInput, dialog_input);
  // Length counts UTF-16 units, so a character beyond U+FFFF takes two: a limit of 10 lets five of
  // them through.
  require(std::ranges::none_of(charactersOf(text), [](char32_t c) { return c < U' '; }) &&
          utf16Length(text) <= static_cast<std::size_t>(dialog.char_limit));
  for (const std::string& word : call.content<Limits>().ng_words) require(text.find(word) == text.npos, rude);
}

void checkName(const Call& call, const std::string& name, int dialog_input) {
  require(!name.empty());
  checkInput(call, name, dialog_input, SC_ContainedNgwordPlayerName);
  // The dialog lets blanks through, and after this status the player may try another name.
  require(!StringExtensions::IsBlank(name), SC_ContainedNgwordPlayerName);
}

}  // namespace server
