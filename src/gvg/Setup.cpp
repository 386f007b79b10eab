/*
 * Starts an empty battle, adds fighters to it and judges whether a context that comes from outside
 * can be used. `initialize` goes first, then `addFighter` once for each fighter. Both `addFighter`
 * and `checkContext` rely on `checkFighter`, so a fighter meets the same limits on either way in.
 * The assertions at the top stop the build when a record's layout moves.
 */
#include "gvg/Setup.h"

#include "gvg/Exchange.h"
#include "gvg/rules/Commands.h"
#include "gvg/rules/Play.h"

namespace gvg {
namespace {

// Saved battles and peers rely on these.
template <class Record>
constexpr bool hasSize(std::size_t size) {
  // The trait is false for a record with hidden padding, whose bytes could differ between equal
  // values. This is why the records name their `pad` fields.
  return sizeof(Record) == size && std::has_unique_object_representations_v<Record>;
}
static_assert(hasSize<SBattleContext>(242'520) && hasSize<STeamInfo>(88) && hasSize<SBattleAvatar>(9'232) &&
              hasSize<SBattleParam>(8'848) && hasSize<SCommandInfo>(256) && hasSize<SEffect>(40) &&
              hasSize<SBattleCommand>(40) && hasSize<SBattleResult>(144) && hasSize<SBattleCommandLog>(48) &&
              hasSize<SBattleCommandLogs>(24'584) && hasSize<SBattleClientInfo>(1'736) &&
              hasSize<SSelectedAvatar>(16) && hasSize<SAvatarDisplayInfo>(24) &&
              hasSize<SCommandDisplayInfo>(40));
// Each offset follows from the sizes before it: `avatars` is at 32 + 2 * 88 = 208, and `cmds` at
// 208 + 8 + 26 * 9'232 = 240'248.
static_assert(offsetof(SBattleContext, team) == 32 && offsetof(SBattleContext, avatars) == 208 &&
              offsetof(SBattleContext, cmds) == 240'248 && offsetof(SBattleContext, res) == 242'336 &&
              offsetof(SBattleContext, errInfo) == 242'480 && offsetof(STeamInfo, cmdAvatarID) == 56);
static_assert(offsetof(SBattleAvatar, guild) == 8'976 && offsetof(SBattleAvatar, chngReq) == 9'000 &&
              offsetof(SBattleParam, equip_id) == 104 && offsetof(SBattleParam, bs_max) == 248 &&
              offsetof(SBattleParam, isStatusDown) == 336 && offsetof(SBattleParam, effects) == 392 &&
              offsetof(SBattleParam, aggregate) == 6'968 && offsetof(SBattleParam, attackCmd) == 7'272 &&
              offsetof(SBattleParam, skillCmds) == 7'792 && offsetof(SCommandInfo, qel_inchip_id) == 156 &&
              offsetof(SBattleCommand, trgTurn) == 20 && offsetof(SBattleResult, winTeam) == 12);

constexpr int mostTurns = 1'000'000;

bool within(Wide number, Wide least, Wide most) { return number >= least && number <= most; }

// The gap that an ended effect leaves has to pass: id 0 skips the look at its kind, and its other
// zeros are within the limits.
bool isSound(const SEffect& e) {
  return (!e.m_eEffectID || kindOf(e).lasts()) && within(e.m_eAttribute, 0, Disadvantage) &&
         within(e.m_eCategory, 0, 1) && within(e.amount(), 0, mostPoints) && e.end() >= 0;
}

const char* checkFighter(const Fighter& fighter) {
  const SBattleParam& p = fighter.param;
  // The counts come first because `effects()` below makes a span of `m_nSize` entries, which must
  // not reach past the array.
  if (!within(p.effects.m_nSize, 0, maxEffects) || !within(p.skillCmdSize, 0, 4) ||
      !within(fighter.chngReq.reqSize, 0, maxTeamSize))
    return "a fighter's counts are outside its lists";
  if (p.avatar_id <= 0 || !within(p.team_id, 0, 1) || !within(p.position, 0, 1))
    return "a fighter has no place";
  // HP may be 0, for a fighter who is down, but its maximum may not.
  if (!within(p.bs_max.hp, 1, mostPoints) || !within(p.bs.hp, 0, p.bs_max.hp) ||
      !within(p.bs_max.op, 0, mostPoints) || !within(p.bs.op, 0, p.bs_max.op) ||
      !within(p.work[ExtraHP], -mostPoints, mostPoints) ||
      !within(p.work[ExtraAura], -mostPoints, mostPoints))
    return "a fighter's HP or aura is beyond its limits";
  return std::ranges::all_of(fighter.effects(), isSound) ? nullptr
                                                         : "an effect is unknown or beyond its limits";
}

int teamSize(const SBattleContext& battle, int team) {
  return static_cast<int>(std::ranges::count(battle.fighters(), team, &Fighter::team));
}

}  // namespace

void initialize(SBattleContext& battle, int mission_id) {
  // What isn't named here returns to its default, so earlier fighters, commands and results are
  // gone. Both seeds are the same for every battle.
  battle = {.ver = engineVersion, .rSeed = 20'200'101, .mis = mission_id, .rSeedAI = 19'991'231};
}

std::int64_t addFighter(SBattleContext& battle, const SBattleAvatar& fighter) {
  const int members = teamSize(battle, fighter.team());
  // Two teams of fewer than 13 leave a free place among the 26, so the index below needs no check
  // of its own. The limit on the id leaves room for the steps that make it unique.
  if (checkFighter(fighter) || members >= maxTeamSize || fighter.id() > INT64_MAX - maxFighters) return 0;
  // The fighter is written behind the counted ones and counted only at the end. Were it counted
  // now, `find` would meet the fighter itself and the search for a free id would never stop. With
  // 5 and 6 taken, another 5 becomes 7.
  Fighter& added = battle.avatars.avatars[battle.avatars.avatarSize] = fighter;
  SBattleParam& p = added.param;
  while (battle.find(p.avatar_id)) ++p.avatar_id;
  // The first five of a team stand in front and the sixth goes to the rear, whatever position was
  // passed in.
  p.position = members >= frontRowSize;
  p.work[ReadyAt] = p.aiParam[6];
  // A newcomer takes over the figures that its party shares from the first member. Without members
  // there is nobody to find, hence the condition.
  if (const auto all = battle.fighters(); members)
    for (EAggregateIndex i{}; i < EAggregateIndex::eAggregateIndex_Max; i = i + 1)
      if (isPartyFigure(i))
        p.aggregate[i] = std::ranges::find(all, p.team_id, &Fighter::team)->param.aggregate[i];
  ++battle.avatars.avatarSize;
  sumTeams(battle);
  // This may differ from the id that was passed in, so callers have to go on with this one; 0
  // means refused.
  return p.avatar_id;
}

const char* checkContext(const SBattleContext& battle) {
  if (battle.ver != engineVersion) return "it is of another version";
  // `fighters()` and `commands()` trust these counts, so this has to stand before their first use.
  if (!within(battle.avatars.avatarSize, 0, maxFighters) || !within(battle.cmds.cmdSize, 0, maxCommands))
    return "its counts are outside its lists";
  if (!within(battle.battle, 0, 255) || !within(battle.turn, 0, mostTurns) ||
      !within(battle.res.work[TurnsSetBack], 0, mostTurns) || battle.genUID < 0)
    return "its wave or turn is beyond the limits";
  for (const Fighter& fighter : battle.fighters()) {
    if (const char* reason = checkFighter(fighter)) return reason;
    // `find` returns the first fighter with an id, so the second of two equals gets a pointer to
    // the other.
    if (battle.find(fighter.id()) != &fighter) return "two fighters have one id";
    if (teamSize(battle, fighter.team()) > maxTeamSize) return "a team is too large";
  }
  for (const SBattleCommand& command : battle.commands()) {
    const Fighter* owner = battle.find(command.avatar_id);
    if (!owner || !infoOf(*owner, command.cmd_id)) return "a command is nobody's";
    // The command itself is counted once, so only a second one with its id is too many. It may
    // come due later than the last turn allowed, hence the doubled limit.
    if (!within(command.id, 1, 9'999) ||
        std::ranges::count(battle.commands(), command.id, &SBattleCommand::id) > 1 ||
        !within(command.trgTurn, 0, 2 * mostTurns) || !within(command.cmd_type, 0, 7) || command.status0 < 0)
      return "a command is beyond its limits";
  }
  return nullptr;
}

}  // namespace gvg
