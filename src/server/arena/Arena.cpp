/*
 * Runs the arena on the server: visits are paired in the lobby, and a match then advances in step
 * with its clients. A LobbyVisit that is entered finds a waiting visitor or waits itself, and
 * opens an ArenaMatch with that visitor or with the rival. The match waits until both sides have
 * reported, answers both, and runs the same turn on its own engine, whose hash the next reports
 * must repeat. A departure before the count voids it; later, finish fills the record and leaves
 * the settling to the hall. The deadline in patience_ moves either room on when packets don't
 * come.
 */
#include "server/arena/Arena.h"

#include "entities/Deck.h"
#include "gvg/MissionInfo.h"

namespace server {

using namespace btl;

namespace {

// Shifting a 64-bit seed by 33 leaves 31 bits, which fit the result.
std::int32_t seedOf(const FightRules& rules) { return static_cast<std::int32_t>(rules.seed >> 33); }

// As both clients build it from the decks and the seed.
std::unique_ptr<SBattleContext> arenaContextOf(const Entrant& red, const Entrant& blue, std::int32_t seed) {
  auto battle = std::make_unique<SBattleContext>();
  gvg::initialize(*battle, arenaMission);
  battle->rSeed = seed;
  // Red goes in first, each party in the form made for its side. A fighter that can't be added
  // stops the whole match, as its teams would no longer be those of the decks.
  for (const auto* party : {&red.fighters[0], &blue.fighters[1]})
    for (const SBattleAvatar& fighter : *party)
      if (!gvg::addFighter(*battle, fighter)) throw std::runtime_error("a fighter of the arena is unsound");
  return battle;
}

}  // namespace

// ---- the lobby

LobbyVisit::LobbyVisit(Hall& hall, FightRules rules, std::uint32_t pvp_id, Entrant player, Entrant rival,
                       bool isFirst)
    : Room(hall),
      rules_(std::move(rules)),
      pvp_id_(pvp_id),
      player_(std::move(player)),
      rival_(std::move(rival)),
      isFirst_(isFirst),
      patience_(in(waits().ticket)) {}

void LobbyVisit::onOpen(PlayerId) { patience_ = in(waits().absence); }

// Of those who may meet nobody waits while another does, so whoever is found came first.
void LobbyVisit::onPacket(PlayerId, std::string_view type, std::string_view) {
  // A second entry is ignored, so a visit isn't matched twice.
  if (type != CPacket_pvp_c2s_entry::type || phase_ != Coming) return;
  for (LobbyVisit* other : hall_.rooms<LobbyVisit>())
    if (other->phase_ == Waiting && other->pvp_id_ == pvp_id_ && !other->isFirst_ && !isFirst_)
      return match(other);
  phase_ = Waiting;
  patience_ = in(waits().lobby);
}

void LobbyVisit::onGone(PlayerId player_id) {
  if (player_id == player_.id()) hall_.close(*this);
}

// For a visit that waits the time for other players is up, and the rival comes. In the other
// phases the player hasn't entered in time, or the visit has lingered long enough after its match
// was made.
void LobbyVisit::onDue() { phase_ == Waiting ? match(nullptr) : hall_.close(*this); }

// Whoever waited is red, and so is the rival; this visit's player is blue. Each visitor gets an
// address of their own, as a ticket is issued for one player.
void LobbyVisit::match(LobbyVisit* red) {
  const Entrant& opponent = red ? red->player_ : rival_;
  Room& round = hall_.open<ArenaMatch>(rules_, pvp_id_, opponent, player_);
  for (LobbyVisit* visit : {red, this}) {
    if (!visit) continue;
    const PlayerId id = visit->player_.id();
    visit->say(id, CPacket_pvp_s2c_matching{opponent.user, player_.user,
                                            hall_.addressOf(hall_.issue(round, id, "round"))});
    visit->phase_ = Matched;
    visit->patience_ = in(waits().linger);
  }
}

// ---- a match

ArenaMatch::ArenaMatch(Hall& hall, const FightRules& rules, std::uint32_t pvp_id, const Entrant& red,
                       const Entrant& blue)
    : FightRoom(hall, rules, *arenaContextOf(red, blue, seedOf(rules))),
      start_{deckOf(red.fighters[0]), deckOf(blue.fighters[1]), seedOf(rules)},
      record_{World::code(32), pvp_id, {{{red.id()}, {blue.id()}}}},
      patience_(in(waits().absence)) {}

// Empty for anyone who is on neither side. onPacket relies on its sender being on one.
std::optional<int> ArenaMatch::teamOf(PlayerId player_id) const {
  for (const int team : {0, 1})
    if (record_.sides[team].player_id == player_id) return team;
  return {};
}

// Before the count a departure voids the match, and after it the price is settled, so there is a
// stake just in between.
std::uint32_t ArenaMatch::stakeOf(PlayerId player_id) const {
  return phase_ == Counting && teamOf(player_id) ? record_.pvp_id : 0;
}

std::vector<PlayerId> ArenaMatch::audience() const {
  return {record_.sides[0].player_id, record_.sides[1].player_id};
}

void ArenaMatch::onOpen(PlayerId player_id) {
  if (phase_ == Void) say(player_id, PacketType::nobody);
}

void ArenaMatch::onPacket(PlayerId player_id, std::string_view type, std::string_view text) {
  const int team = *teamOf(player_id);
  if (type == CPacket_pvp_c2s_ready::type) {
    // The packet's own deck isn't read: start_ holds the decks the server has stored, and goes out
    // once, when the second side is ready.
    if (phase_ != Gathering || !report(team)) return;
    phase_ = Syncing;
    sayToAll(std::exchange(start_, {}));
  } else if (type == CPacket_pvp_c2s_turn::type) {
    if (const auto packet = fromJson<CPacket_pvp_c2s_turn>(text)) takeTurn(team, *packet);
  } else if (type == CPacket_c2s_addCommand::type) {
    if (phase_ == Counting) takeCommand(player_id, text);  // a card is refused as there is none in the decks
  } else if (type == CPacket_c2s_chat::type) {
    if (phase_ == Counting || phase_ == Counted) takeChat(player_id, text);
  } else if (type == CPacket_pvp_c2s_end::type) {
    // The result that the client claims isn't read. During the count this packet means giving up;
    // once the match is counted giveUp does nothing, and the pairkey is the answer.
    giveUp({team == 0, team == 1});
    phase_ == Counted ? say(player_id, CPacket_pvp_s2c_end{record_.pairkey})
                      : hall_.dismiss(*this, player_id);
  }
}

void ArenaMatch::onGone(PlayerId player_id) {
  const auto team = teamOf(player_id);
  if (!team) return;
  giveUp({team == 0, team == 1});
  sides_[*team].left = true;
  // Otherwise the room stays, as the other side may still come or read how the match ended.
  if (sides_[1 - *team].left || isComputer(1 - *team)) hall_.close(*this);
}

// The deadline has passed, so whoever hasn't reported has given up. That may be both.
void ArenaMatch::step() {
  if (phase_ == Counted || phase_ == Void) return hall_.close(*this);
  giveUp({isAwaited(0), isAwaited(1)});
}

// The computer isn't waited for, so a player who fights it completes the exchange alone.
bool ArenaMatch::report(int team) {
  sides_[team].reported = true;
  if (isAwaited(1 - team)) return false;
  for (Side& side : sides_) side.reported = false;
  patience_ = in(waits().absence);
  return true;
}

// The exchanges are countDownStart, battleStart and then the turns of the engine. The first begins
// the count, the second executes nothing, and each later one executes a turn. A packet for another
// exchange is dropped, and a wrong check sum during the count loses the match.
void ArenaMatch::takeTurn(int team, const CPacket_pvp_c2s_turn& packet) {
  if ((phase_ != Syncing && phase_ != Counting) || packet.turn != exchange_) return;
  if (phase_ == Counting && packet.check_sum != sum_) return giveUp({team == 0, team == 1});
  if (!report(team)) return;
  sayToAll(CPacket_pvp_s2c_turn{exchange_, sum_, exchange_, sum_});

  if (exchange_ == packet.countDownStart) {
    phase_ = Counting;
    exchange_ = packet.battleStart;
    return greet(record_.sides[team].player_id);
  }
  if (exchange_ != packet.battleStart) {
    // With owed_ at 2, and 4 of blue and 3 of red idle, it becomes 3. If 5 of red are idle after
    // the turn, the computer gives 5 - 3 = 2 commands.
    owed_ = std::max(0, owed_ + idle(1) - idle(0));
    engine_.executeTurn();
    sum_ = hash();
    if (context().isFinished()) return finish(winner());
    // It commands one at least, or whoever gives no commands would bring the match to a stand.
    if (isComputer(0)) letComputerPlay(0, std::max(1, idle(0) - owed_));
    chatter();
  }
  exchange_ = context().turn;
}

void ArenaMatch::giveUp(std::array<bool, 2> gone) {
  if (phase_ == Counted || phase_ == Void) return;
  if (phase_ != Counting) {
    phase_ = Void;
    patience_ = in(waits().linger);
    return sayToAll(PacketType::nobody);
  }
  for (const int team : {0, 1}) {
    record_.sides[team].escaped = gone[team];
    say(record_.sides[team].player_id, gone[team] ? PacketType::escapeLose : PacketType::escapeWin);
  }
  // If one side is gone, gone[0] is the number of the winner: 1 when red has gone, 0 when blue
  // has.
  finish(gone[0] == gone[1] ? noTeam : gone[0]);
}

void ArenaMatch::finish(int winner) {
  for (const int team : {0, 1}) {
    ArenaRecord::Side& side = record_.sides[team];
    // Without a winner, a side that escaped has lost: two silent sides both lose, while a battle
    // that ends undecided is a draw.
    side.outcome = team == winner                      ? ArenaRecord::Won
                   : winner == noTeam && !side.escaped ? ArenaRecord::Drawn
                                                       : ArenaRecord::Lost;
  }
  record_.turns = context().turn;
  record_.end_date = now();
  // The deed takes a copy of the record, so the record must be complete by now, and the settling
  // doesn't need the room. The phase Counted then keeps a later departure from counting again.
  hall_.leave(*this, [record = record_](Call& call) { settleBattle(call, record); });
  phase_ = Counted;
  patience_ = in(waits().linger);
}

void leaveArena(Call& call) {
  // The hall is held just while the rooms are dismissed. The deeds that come of it, such as
  // settling a match that was left, run after it is released.
  const auto deeds = [&] {
    const HeldHall hall(call);
    return hall->deedsOf([&] {
      for (Room* visit : hall->rooms<LobbyVisit>()) hall->dismiss(*visit, call.player.player_id);
      for (Room* match : hall->rooms<ArenaMatch>()) hall->dismiss(*match, call.player.player_id);
    });
  }();
  for (const Hall::Deed& deed : deeds) deed(call);
}

}  // namespace server
