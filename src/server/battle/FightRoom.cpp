/*
 * The common part of fights: it checks what players send, lets the engine decide on commands, and
 * tells the audience what was accepted. Commands of players and of the computer both pass through
 * relay, and all chat ends in addLine. Lines of the townspeople are first put into planned_ and
 * spoken later by onDue, which shares the room's one due time with the steps of the derived class.
 * What is needed from the game is copied into FightRules beforehand.
 */
#include "server/battle/FightRoom.h"

#include "app/StringExtensions.h"
#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "server/battle/BattleRecords.h"
#include "tables/rows/M_FixedMessage.h"

namespace server {

using namespace btl;

FightRules::FightRules(const Call& call)
    : master(call.world.battle.rules()),
      ng_words(call.content<Limits>().ng_words),
      seed(call.world.chance()) {
  // Keyed by the id as decimal text, the form in which a chat packet names a phrase or stamp.
  for (const auto& row : call.tables.FixedMessage)
    codes[std::to_string(row.fixed_message_id)] = EChatKind{row.message_type};
}

// The members' order matters: engine_ takes the master before the rules are moved, and lot_ reads
// the seed from rules_ afterwards.
FightRoom::FightRoom(Hall& hall, FightRules rules, const SBattleContext& battle)
    : Room(hall), engine_(rules.master), rules_(std::move(rules)), lot_(rules_.seed) {
  // The passives need an accepted context. A refused one throws, so no room comes into being.
  if (!engine_.setContext(battle)) throw std::runtime_error(gvg::checkContext(battle));
  engine_.applyPassives();
}

// The front is the earliest line, since all are planned with the same wait.
std::optional<DateTime> FightRoom::due() const {
  return planned_.empty() ? nextStep() : std::min(nextStep(), planned_.front().date);
}

// Does one thing per call. If a line and a step are due at the same time, the line is said first
// and the hall calls again for the step.
void FightRoom::onDue() {
  if (planned_.empty() || planned_.front().date > now()) return step();
  Planned line = std::move(planned_.front());
  planned_.pop_front();
  addLine(line.source, line.kind, std::move(line.say));
}

// Null for an unknown source as well as for somebody else's fighter.
const SBattleAvatar* FightRoom::fighterOf(PlayerId player_id, std::int64_t source) const {
  const SBattleAvatar* fighter = context().find(source);
  return fighter && std::cmp_equal(fighter->param.user_id, player_id) ? fighter : nullptr;
}

const SBattleAvatar* FightRoom::avatarOf(PlayerId player_id) const {
  return context().find(engine_.avatarOf(static_cast<std::int64_t>(player_id)));
}

int FightRoom::winner() const { return context().res.winTeam < 2 ? context().res.winTeam : noTeam; }

// ---- commands

bool FightRoom::relay(SBattleCommand command) {
  // Told only after the engine has accepted it, so clients never see a refused command.
  if (!engine_.addCommand(command)) return false;
  sayToAll(CPacket_s2c_notifyCommand{
      context().turn - 1, CPacketCommand{command.avatar_id, command.tgt, static_cast<int>(command.cmd_id)}});
  return true;
}

std::optional<SBattleCommand> FightRoom::takeCommand(PlayerId player_id, std::string_view text) {
  const auto packet = fromJson<CPacket_c2s_addCommand>(text);
  // Before the first turn nothing is accepted; relay would announce such a command for turn -1.
  if (!packet || context().turn == 0) return {};
  const auto [source, target, id] = packet->battle_command;
  // The packet names its source twice and both must agree. The id has to fit 16 bits before it is
  // cast.
  if (packet->source != source || !fighterOf(player_id, source) || !std::in_range<std::int16_t>(id))
    return {};
  const SBattleCommand command{source, target, static_cast<EBattleCommandID>(id)};
  return relay(command) ? std::optional(command) : std::nullopt;
}

int FightRoom::idle(int team) const {
  SBattleClientInfo26 infos;
  // Only the first `size` entries have been filled in.
  const int size = engine_.clientInfos(0, infos);
  return static_cast<int>(std::ranges::count_if(std::span(infos).first(size), [&](const auto& fighter) {
    return fighter.team_id == team && fighter.attackCommand.Enable;
  }));
}

void FightRoom::letComputerPlay(int team, int mostCommands) {
  for (; mostCommands > 0; --mostCommands) {
    const auto wish = engine_.askAI(1000, team, 0);
    // A refusal ends the loop too. With the default of INT_MAX, a wish that keeps being refused
    // could otherwise hold up the hall.
    if (!wish || !relay(*wish)) return;
  }
}

// ---- chat

std::optional<std::string> FightRoom::cleanLine(const CPacket_c2s_chat& packet) const {
  constexpr std::size_t longest = 40;
  // Phrases and stamps must be known codes of the very kind the packet claims; other kinds are
  // refused.
  if (packet.kind != EChatKind::eText) {
    const auto code = rules_.codes.find(packet.say);
    const bool isFixed = packet.kind == EChatKind::eFixedPhrase || packet.kind == EChatKind::eStamp;
    return isFixed && code != rules_.codes.end() && code->second == packet.kind ? std::optional(packet.say)
                                                                                : std::nullopt;
  }
  // Counted in UTF-16 units on the raw text, before any markup is taken care of.
  if (utf16Length(packet.say) > longest) return {};
  std::string text = StringExtensions::SanitizeBBCode(packet.say, true);
  // Compared as unsigned, so that the bytes of Japanese text do not count as control characters.
  // Line breaks and tabs are refused.
  if (StringExtensions::IsBlank(text) || std::ranges::any_of(text, [](unsigned char c) { return c < ' '; }))
    return {};
  // One star for each character, not each byte: a word of two kana, six bytes in UTF-8, becomes
  // "**", and the search goes on two bytes further. An empty word would match everywhere and is
  // passed over.
  for (const std::string& word : rules_.ng_words) {
    const std::string stars(charactersOf(word).size(), '*');
    for (std::size_t at = 0; !word.empty() && (at = text.find(word, at)) != text.npos; at += stars.size())
      text.replace(at, word.size(), stars);
  }
  return text;
}

bool FightRoom::takeChat(PlayerId player_id, std::string_view text) {
  const auto packet = fromJson<CPacket_c2s_chat>(text);
  const auto say = packet && fighterOf(player_id, packet->source) ? cleanLine(*packet) : std::nullopt;
  if (!say) return false;
  addLine(packet->source, packet->kind, *say);

  const BattleContent::Talk& talk = hall_.content.battle_talk;
  const bool greets =
      packet->kind == EChatKind::eText
          ? std::ranges::any_of(talk.greeting_words, [&](auto& word) { return say->find(word) != say->npos; })
          : std::ranges::any_of(talk.greeting_codes, [&](int code) { return std::to_string(code) == *say; });
  // Only planned here, so the answer follows the player's own line after the reply wait.
  if (greets) planText(*avatarOf(player_id), talk.answers);
  return true;
}

void FightRoom::addLine(std::int64_t source, EChatKind kind, std::string say) {
  const SBattleAvatar* speaker = context().find(source);
  // Lines are numbered from 1 in the order they are said. A source that is not in the battle gets
  // user id 0.
  lines_.push_back({now().text("yyyy-MM-dd HH:mm:ss.fff"), static_cast<std::int32_t>(lines_.size() + 1),
                    source, speaker ? speaker->param.user_id : 0, kind, std::move(say)});
  if (kind == EChatKind::eText) engine_.countChat(source);
  sayToAll(CPacket_s2c_chat{lines_.back()});
}

void FightRoom::planLine(int team, EChatKind kind, std::string say) {
  constexpr std::size_t mostAtOnce = 2;
  std::array<std::vector<std::int64_t>, 2> people;
  for (const SBattleAvatar& fighter : context().fighters())
    if (isTownsperson(fighter.param.user_id) && !fighter.param.config.resset_id)
      people[fighter.team()].push_back(fighter.id());
  // Falls back to the other team. Without any townspeople, or with two lines already waiting, the
  // new one is dropped.
  const auto& near = people[people[team].empty() ? 1 - team : team];
  if (!near.empty() && planned_.size() < mostAtOnce)
    planned_.push_back({in(waits().reply), lot_.oneOf(near), kind, std::move(say)});
}

void FightRoom::planText(const SBattleAvatar& to, const std::vector<std::string>& texts) {
  if (!texts.empty())
    planLine(to.team(), EChatKind::eText,
             formatText(lot_.oneOf(texts), std::string(to.param.config.name.view())));
}

// The player must have an avatar in this battle, as the pointer is not checked.
void FightRoom::greet(PlayerId player_id) {
  planText(*avatarOf(player_id), hall_.content.battle_talk.greetings);
}

void FightRoom::chatter() {
  const BattleContent::Talk& talk = hall_.content.battle_talk;
  // With turns_for_a_stamp at 5, one turn in five gets past the draw on average. Zero turns stamps
  // off and must be caught before the draw.
  if (talk.stamps.empty() || !talk.turns_for_a_stamp || lot_.below(talk.turns_for_a_stamp)) return;
  const int team = static_cast<int>(lot_.below(2));
  planLine(team, EChatKind::eStamp, std::to_string(lot_.oneOf(talk.stamps)));
}

}  // namespace server
