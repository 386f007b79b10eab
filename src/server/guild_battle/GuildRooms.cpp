/*
 * Runs a guild battle as a room of the hall, from the first player's entry to the settled record.
 * Packets come in through onPacket, which passes them to enter, command or take; time comes in
 * through step, called for by nextStep, which closes turns or lets the computer play. closeTurn
 * has the engine carry out a turn and keeps its log and check sum, and finish hands the record
 * over for settling. start_ stays empty until somebody enters, and untilStart and finish rely on
 * it.
 */
#include "server/guild_battle/GuildRooms.h"

#include "engine/base/Format.h"
#include "gvg/formats/WorkImage.h"
#include "server/Rewards.h"

namespace server {

using namespace btl;

namespace {

// The last ones before a number, of entries that are numbered from 1. Before 0 stand all.
template <class T>
std::vector<T> pageBefore(const std::vector<T>& all, std::int64_t number, std::int64_t count) {
  // Of 45 lines in pages of 20, number 0 gives 26 to 45, then 26 gives 6 to 25, and 6 gives 1 to
  // 5. Number 1 gives none, and one past the end counts as the end.
  const std::int64_t end =
      number == 0 ? std::ssize(all) : std::clamp<std::int64_t>(number - 1, 0, std::ssize(all));
  return {all.begin() + std::max<std::int64_t>(0, end - count), all.begin() + end};
}

}  // namespace

std::optional<int> Pairing::teamOf(std::uint64_t guild_id) const {
  for (const int team : {0, 1})
    if (guild_ids[team] == guild_id) return team;
  return {};
}

// `opening` is a copy, since the context changes with each turn while tickets go on offering the
// state the battle began with.
GuildBattle::GuildBattle(Hall& hall, FightRules rules, const SBattleContext& battle, GuildBattleRecord record)
    : FightRoom(hall, std::move(rules), battle),
      opening(std::make_shared<SBattleContext>(context())),
      record_(std::move(record)),
      patience_(in(waits().lapse)) {
  for (const int team : {0, 1}) record_.sides[team].btl_pow_max = context().team[team].btl_pow;
}

// Names no team once the battle is over, though the room lingers on for a while.
std::optional<int> GuildBattle::teamOf(std::uint64_t guild_id) const {
  for (const int team : {0, 1})
    if (isRunning() && record_.sides[team].guild.guild_id == guild_id) return team;
  return {};
}

bool GuildBattle::fightsFor(int team, PlayerId player_id) const {
  const SBattleAvatar* avatar = avatarOf(player_id);
  return avatar && avatar->team() == team;
}

// ---- coming and going

void GuildBattle::onOpen(PlayerId player_id) {
  say(player_id, isRunning() ? PacketType::prepare : PacketType::battleEnd);
}

// onGone takes the player out of present_, without which onPacket would refuse the enter packet of
// the new connection.
void GuildBattle::onReplaced(PlayerId player_id) {
  say(player_id, PacketType::userDuplicate);
  onGone(player_id);
}

void GuildBattle::enter(PlayerId player_id) {
  if (!isRunning()) return say(player_id, PacketType::battleEnd);
  // Only the first to enter starts the countdown. Both times are set to its end, so the next step
  // is the closing of turn 0.
  if (!start_) thought_ = turnEnd_ = start_.emplace(in(waits().countdown));
  bool isFirst = false;
  // `entered` stays in the record, so one who comes back isn't greeted again. The avatar must
  // exist, which holds as tellBattle gives tickets only to those who fight here.
  for (auto& fighter : record_.sides[avatarOf(player_id)->team()].fighters)
    if (fighter.player.player_id == player_id) isFirst = !std::exchange(fighter.entered, true);

  sayBytes(player_id, CPacket_s2c_enter::type, image() + textOf(CPacket_s2c_enter{untilStart()}));
  for (const SBattleAvatar& fighter : context().fighters()) {
    // The value is 1 for somebody who is away, as in tellPresence. The one entering is left out,
    // being announced as here just below.
    if (!fighter.param.isOnline && &fighter != avatarOf(player_id))
      say(player_id, CPacket_s2c_notifyOnlineStatus{fighter.id(), 1});
    if (fighter.param.isAutoMode) say(player_id, CPacket_s2c_notifySetAutoMode{fighter.id(), 1});
  }
  present_.insert(player_id);
  tellPresence(player_id, true);
  if (isFirst) greet(player_id);
}

void GuildBattle::onGone(PlayerId player_id) {
  outOfStep_.erase(player_id);
  // Leaving can be reported twice, by the exit request and by the connection. The second time
  // nothing is erased, and neither the wait nor the chat line is repeated.
  if (!present_.erase(player_id) || !isRunning()) return;
  patience_ = in(waits().absence);
  tellPresence(player_id, false);
}

void GuildBattle::tellPresence(PlayerId player_id, bool here) {
  const SBattleAvatar& avatar = *avatarOf(player_id);
  // The computer takes over an avatar as soon as its player is away, and gives it back on return.
  engine_.setAI(avatar.id(), !here);
  sayToAll(CPacket_s2c_notifyOnlineStatus{avatar.id(), !here});
  const BattleContent::Talk& talk = hall_.content.battle_talk;
  addLine(0, EChatKind::eSystemInfomation,
          formatText(here ? talk.came : talk.went, std::string(avatar.param.config.name.view())));
}

std::int32_t GuildBattle::untilStart() const {
  // In milliseconds, and 0 once the start has passed. start_ must be set.
  return static_cast<std::int32_t>(std::max(0., (*start_ - now()).totalSeconds() * 1000));
}

std::string GuildBattle::image() const { return std::string(::textOf(gvg::packWork(context()))); }

// ---- packets

void GuildBattle::onPacket(PlayerId player_id, std::string_view type, std::string_view text) {
  // A second enter from somebody present falls through to take, which doesn't know it, and is
  // answered as invalid.
  if (type == CPacket_c2s_enter::type && !present_.contains(player_id)) return enter(player_id);
  // Comes before the test for presence because command has its own refusal, wrongCommand.
  if (type == CPacket_c2s_addCommand::type) return command(player_id, text);
  if (!present_.contains(player_id) || !take(player_id, type, text))
    say(player_id, PacketType::invalidMessage);
}

bool GuildBattle::take(PlayerId player_id, std::string_view type, std::string_view text) {
  constexpr int linesOfAPage = 20, turnsOfAPage = 10;
  if (type == CPacket_c2s_chat::type) return takeChat(player_id, text);
  if (type == CPacket_c2s_probe::type) {
    // After turn 0 a probe is still valid but gets no answer.
    if (context().turn == 0) say(player_id, CPacket_s2c_preStart{untilStart()});
    return true;
  }
  if (type == CPacket_c2s_setAutoMode::type) {
    const auto packet = fromJson<CPacket_c2s_setAutoMode>(text);
    return packet && setAutoMode(player_id, *packet);
  }
  if (type == CPacket_c2s_syncAction::type) {
    const auto packet = fromJson<CPacket_c2s_syncAction>(text);
    return packet && checkSum(player_id, *packet);
  }
  if (type == CPacket_c2s_getChatLog::type) {
    const auto packet = fromJson<CPacket_c2s_getChatLog>(text);
    if (packet)
      say(player_id, CPacket_s2c_returnChatLog{pageBefore(lines_, packet->oldest_chat_no, linesOfAPage)});
    return bool(packet);
  }
  if (type == CPacket_c2s_getBattleLog::type) {
    const auto packet = fromJson<CPacket_c2s_getBattleLog>(text);
    if (packet)
      say(player_id,
          CPacket_s2c_returnBattleLog{pageBefore(record_.logs, packet->oldest_turn, turnsOfAPage)});
    return bool(packet);
  }
  return false;
}

void GuildBattle::command(PlayerId player_id, std::string_view text) {
  const auto given = present_.contains(player_id) ? takeCommand(player_id, text) : std::nullopt;
  if (!given) return say(player_id, PacketType::wrongCommand);
  if (meaningOf(given->cmd_id).kind != CommandMeaning::eSpecialCard) return;
  // The work takes along only the player's id, and finds the card in the party of that player when
  // it is run.
  hall_.leave(*this, [player_id](Call& call) {
    Call own = call.as(player_id);
    playCard(own, own.player.u_party_gvg.spcard_id);
  });
}

bool GuildBattle::setAutoMode(PlayerId player_id, const CPacket_c2s_setAutoMode& packet) {
  if (!fighterOf(player_id, packet.source) || (packet.value != 0 && packet.value != 1)) return false;
  engine_.setAutoMode(packet.source, packet.value);
  sayToAll(CPacket_s2c_notifySetAutoMode{packet.source, packet.value == 1});
  return true;
}

bool GuildBattle::checkSum(PlayerId player_id, const CPacket_c2s_syncAction& packet) {
  // closeTurn adds one sum for each turn, so the turn is the index, and a turn that isn't closed
  // yet has none.
  if (packet.turn < 0 || packet.turn >= std::ssize(sums_)) return false;
  // A wrong sum isn't refused: the player is noted, and closeTurn sends them the whole state.
  if (packet.check_sum != sums_[packet.turn]) outOfStep_.insert(player_id);
  return true;
}

// ---- time

DateTime GuildBattle::nextStep() const {
  // Before the start and after the end only patience counts, and when it runs out step closes the
  // room.
  if (!start_ || !isRunning()) return patience_;
  const DateTime next = std::min(turnEnd_, thought_);
  return present_.empty() ? std::min(next, patience_) : next;
}

void GuildBattle::step() {
  if (!start_ || !isRunning()) return hall_.close(*this);
  // When nobody has come back in time, the remaining turns are played at once, and the last
  // closeTurn calls finish.
  if (present_.empty() && patience_ <= now()) {
    while (isRunning()) closeTurn();
  } else if (turnEnd_ <= now()) {
    closeTurn();
  } else {
    letComputerPlay(gvg::bothTeams);
  }
  // The floor of 0.1 seconds keeps a wait of 0 from calling step without pause.
  thought_ = in(std::max(waits().thought, 0.1));
}

// The computer plays for all. A battle that nobody has entered leaves nothing.
void GuildBattle::onStop() {
  // Goes through a copy, because onGone erases from present_ meanwhile.
  for (const PlayerId player_id : std::set(present_)) onGone(player_id);
  while (start_ && isRunning()) closeTurn();
}

void GuildBattle::closeTurn() {
  const int turn = context().turn;
  // Turn 0 is the countdown and takes no orders. Later the computer is asked once more here, as
  // turns played in a row leave it no other time to think.
  if (turn > 0) letComputerPlay(gvg::bothTeams);
  // The state goes out before the turn is carried out, so that these players begin it from the
  // same point as the others. The exchange empties the list for the next turn.
  for (const PlayerId player_id : std::exchange(outOfStep_, {}))
    sayBytes(player_id, Hall::imageType, image());

  std::array<char, 4096> log;
  engine_.executeTurn(log);
  sums_.push_back(hash());
  // Logs are numbered from 1, as pageBefore expects: turn 0 is stored as 1.
  record_.logs.push_back({turn + 1, log.data()});
  // The engine gives milliseconds, so 30000 becomes 30 seconds.
  turnEnd_ = in(engine_.query(0, EQueryInfo::eTurnTime) / 1000.);
  sayToAll(CPacket_s2c_syncAction{turn});
  isRunning() ? chatter() : finish();
}

void GuildBattle::finish() {
  record_.close(context());
  // A battle stopped during the countdown has a start still to come, and the earlier time keeps it
  // from starting after its end.
  record_.start_date = std::min(*start_, now()), record_.end_date = now();
  // The record is copied into the work, which then doesn't depend on the room.
  hall_.leave(*this, [record = record_](Call& call) { settleBattle(call, record); });
  sayToAll(PacketType::battleEnd);
  patience_ = in(waits().linger);
}

}  // namespace server
