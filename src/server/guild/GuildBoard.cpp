/*
 * Keeps a message board for each guild and tells devices what has changed on it. Every post or
 * removal gets a later up_date than the one before; a device sends back the latest it knows, and
 * logsSince() picks what came after, from the entries and from the list of those gone. Posts by
 * players, greetings and small talk by townspeople all end in GuildBoard::add(). Other code
 * reaches a board through storedBoard(), which fills that of a town guild at the first look.
 */
#include "server/guild/GuildBoard.h"

#include "app/StringExtensions.h"
#include "engine/base/Format.h"
#include "protocol/GuildBBS.h"
#include "server/guild/Townspeople.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_FixedMessage.h"

namespace server {
namespace {

using namespace eStatusCodeTable;
using BoardLog = bsNetResCommonGuildBBSLog;
using MessageType = Table::eM_FixedMessageType;

// Either list may be empty; then nothing is said where it would be used.
struct BoardTalk {
  std::vector<std::string> board_lines, greetings;  // a greeting has the newcomer's name as {0}
  RECORD(BoardTalk, board_lines, greetings)
};

// Stored under the guild's id. Entries stand in the order they came, and those removed live on in
// gone as a number and a status, so that devices can be told to drop them.
struct GuildBoard {
  static constexpr const char* kind = "guild board";
  static constexpr std::size_t mostEntries = 100;
  // A device gets the whole board twice a minute, so it never needs to be told of more that went.
  static constexpr std::size_t mostGone = 2 * mostEntries;

  struct Entry {
    BoardLog log;
    DateTime up_date;  // the board's when it came, or when it went
    RECORD(Entry, log, up_date)
  };
  std::vector<Entry> entries, gone;
  // Counts on after removals, so a number isn't used twice. 0 means that nothing was ever written,
  // which storedBoard() relies on.
  std::uint64_t last_no = 0;
  DateTime latest_up_date;
  RECORD(GuildBoard, entries, gone, last_no, latest_up_date)

  // Dates are told in seconds, and no two changes may have the same.
  DateTime change(DateTime now) {
    // Two posts at 10:00:00 get 10:00:00 and 10:00:01, so a device that knows the first is still
    // told of the second. If the clock goes back, the dates go on rising from the latest.
    return latest_up_date = std::max(now, latest_up_date + TimeSpan::seconds(1));
  }

  void add(const Player& writer, DateTime date, std::uint8_t message_type, const std::string& post_message) {
    entries.push_back(
        {{++last_no, date, writer.player_id, StringExtensions::SanitizeBBCode(writer.player_name, true),
          BoardLog::PostTypeGuildHome, message_type, post_message, BoardLog::StatReflect},
         change(date)});
    // The 101st entry pushes out the oldest. This comes after change() above, as erase() stamps
    // the removal with latest_up_date.
    if (entries.size() > mostEntries) erase(entries.begin(), BoardLog::StatOperatDelete);
  }
  // Doesn't move latest_up_date itself: the caller has to call change() first, or devices that are
  // up to date would miss the removal.
  void erase(std::vector<Entry>::iterator entry, std::uint8_t status) {
    gone.push_back({{.posting_no = entry->log.posting_no, .status = status}, latest_up_date});
    if (gone.size() > mostGone) gone.erase(gone.begin());
    entries.erase(entry);
  }
};

// The date itself is left out, since the device has that change already. An empty date gives the
// whole board, as change() starts a second after it.
std::vector<BoardLog> logsSince(const std::vector<GuildBoard::Entry>& entries, DateTime date) {
  std::vector<BoardLog> logs;
  for (const auto& entry : entries)
    if (entry.up_date > date) logs.push_back(entry.log);
  return logs;
}

std::vector<std::uint64_t> townspeopleIn(const Guild& guild) {
  std::vector<std::uint64_t> ids;
  for (const Guild::Member& member : guild.members)
    if (isTownsperson(member.player_id)) ids.push_back(member.player_id);
  return ids;
}

// Those of the town's guilds are written when somebody first looks.
GuildBoard& storedBoard(const Call& call, const Guild& guild) {
  auto& board = call.store.get<GuildBoard>(guild.guild_id);
  if (board.last_no == 0 && isTownGuild(guild.guild_id)) addSmallTalk(call, guild);
  return board;
}

void tellBoard(const GuildBoard& board, DateTime since, GuildBBSPostResultProtocol::BODY& body) {
  body.latest_up_date = board.latest_up_date;
  body.mg_gvg_bbs_log = logsSince(board.entries, since);
  body.delete_list = logsSince(board.gone, since);
}

}  // namespace

std::vector<BoardLog> boardOf(const Call& call, const Guild& guild) {
  return logsSince(storedBoard(call, guild).entries, {});
}

void writeOnBoard(const Call& call, const Guild& guild, std::uint64_t player_id, std::uint8_t message_type,
                  const std::string& post_message) {
  // Through storedBoard(), so that a town guild's small talk comes before this post. Afterwards
  // last_no is no longer 0 and it would never be written.
  storedBoard(call, guild).add(playerOf(call, player_id), call.now, message_type, post_message);
}

void eraseBoard(const Call& call, const Guild& guild) { call.store.erase<GuildBoard>(guild.guild_id); }

void greet(const Call& call, const Guild& guild, std::uint64_t newcomer) {
  const auto people = townspeopleIn(guild);
  const auto& greetings = call.content<BoardTalk>().greetings;
  if (people.empty() || greetings.empty()) return;
  // Seeded by guild and newcomer, so the same pair draws the same greeting and the same speaker.
  Lot lot(guild.guild_id + newcomer);
  const std::string name = StringExtensions::SanitizeBBCode(playerOf(call, newcomer).player_name, true);
  const std::string text = formatText(lot.oneOf(greetings), name);
  writeOnBoard(call, guild, lot.oneOf(people), MessageType::eText, text);
}

void addSmallTalk(const Call& call, const Guild& guild) {
  constexpr int entries = 45, minutesApart = 150;
  const auto people = townspeopleIn(guild);
  const auto& lines = call.content<BoardTalk>().board_lines;
  const auto fixed = call.tables.FixedMessage.GetList();
  if (people.empty() || lines.empty() || fixed.empty()) return;

  // Taken straight from the store: storedBoard() would call back here, as last_no is still 0.
  auto& board = call.store.get<GuildBoard>(guild.guild_id);
  Lot lot(guild.guild_id);
  std::size_t line = lot.below(lines.size());
  for (int left = entries; left > 0; --left) {
    const Player writer = sketchOf(call, lot.oneOf(people));
    // The shift of up to 119 minutes is less than the 150 between entries, so the dates rise. The
    // first lies at most 6750 minutes back, the last at least 31, and none is in the future.
    const DateTime date =
        call.now - TimeSpan::minutes(static_cast<double>(left * minutesApart - lot.below(120)));
    // Of the 45 entries every third, 15 in all, is a phrase or stamp. The texts go on from a drawn
    // line and start over at the end of the list, so none repeats before all have been used.
    if (left % 3 != 0) {
      board.add(writer, date, MessageType::eText, lines[line++ % lines.size()]);
    } else {
      const auto* row = lot.oneOf(fixed);
      board.add(writer, date, row->message_type, std::to_string(row->fixed_message_id));
    }
  }
}

ANSWER(GuildBBS) {
  const GuildBoard& board = storedBoard(call, ownGuild(call));
  body.latest_up_date = board.latest_up_date;
  body.mg_gvg_bbs_log = logsSince(board.entries, {});
}

ANSWER(GuildBBSPost) {
  constexpr std::size_t longest = 40;
  const bool text = sent.message_type == MessageType::eText;
  // The device names both a type and a row, and they have to agree. A text has no row to look up.
  require(text || known(call.tables.FixedMessage, sent.fixed_message_id).message_type == sent.message_type);
  GuildBoard& board = storedBoard(call, ownGuild(call));
  board.add(call.player, call.now, sent.message_type,
            text ? cleanText(call, sent.post_message, Blank::Refused, longest, SC_ContainedNgwordPostMessage)
                 : std::to_string(sent.fixed_message_id));
  // Counted from the date the device sent, so it gets its own post along with what others have
  // changed since.
  tellBoard(board, sent.latest_up_date, body);
}

ANSWER(GuildBBSDelete) {
  Guild& guild = ownGuild(call);
  GuildBoard& board = storedBoard(call, guild);
  const auto entry =
      std::ranges::find(board.entries, sent.posting_no, [](auto& e) { return e.log.posting_no; });
  // Also the case for an entry that newer ones have pushed out.
  require(entry != board.entries.end(), SC_AlreadyDeletedBbsPost);
  const bool own = entry->log.player_id == call.player.player_id;
  require(own || find(guild.members, call.player.player_id)->isOfficer(), SC_ForbiddenGuildOperation);
  // Has to come before erase(), which takes over this date.
  board.change(call.now);
  board.erase(entry, own ? BoardLog::StatUserDelete : BoardLog::StatLeaderDelete);
  tellBoard(board, sent.latest_up_date, body);
}

}  // namespace server
