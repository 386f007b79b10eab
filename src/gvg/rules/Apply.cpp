/*
 * Turns log entries into changes of the battle's state. `apply` deals with entries on the battle,
 * the teams, new effects and commands, and passes the rest to `applyToFighter` when `m_avatarID`
 * names a fighter. Pools, counters and turns are set to the values in the entry, not moved by a
 * difference. Where a lookup fails, the part that needs it is skipped. Any change to a sort key of
 * a command must be followed by `sortCommands`, as other code relies on the queue's order.
 */
#include <bit>

#include "gvg/rules/Play.h"

// Play.cpp writes what is read here.
namespace gvg {
namespace {

using enum ELogType;
using Entry = SBattleCommandLog;

// Entries name a fighter by its index where a 64-bit id has no room. An index outside the list,
// such as -1, gives 0, which stands for nobody.
std::int64_t idAt(const SBattleContext& battle, int index) {
  return index >= 0 && index < battle.avatars.avatarSize ? battle.fighters()[index].id() : 0;
}

SBattleCommand* commandOf(SBattleContext& battle, int id) {
  const auto found = std::ranges::find(battle.commands(), id, &SBattleCommand::id);
  return found == battle.commands().end() ? nullptr : &*found;
}

void withdrawRequests(SBattleContext& battle, std::int64_t asker) {
  for (Fighter& fighter : battle.fighters()) {
    SChangeRequestList& list = fighter.chngReq;
    // Requests from A, B, A with A as asker become B and two blanks, with a size of 1.
    const auto gone =
        std::ranges::remove(std::span(list.reqs).first(list.reqSize), asker, &SChangeRequest::avatar_id);
    std::ranges::fill(gone, SChangeRequest{});
    list.reqSize -= static_cast<int>(gone.size());
  }
}

void applyToFighter(const Entry& e, SBattleContext& battle, Fighter& fighter) {
  SBattleParam& p = fighter.param;
  switch (e.m_type) {
    case eLogType_HP_Aura:
      p.bs.hp = e.m_param0, p.bs.op = e.m_param1, p.bs_max.hp = e.m_param2, p.bs_max.op = e.m_param3;
      p.work[ExtraHP] = e.m_param4, p.work[ExtraAura] = e.m_param5;
      // The team sums are built from the HP values just set, so they are renewed at once.
      return sumTeams(battle);
    case eLogType_DeadAvatar:
      p.isStatusDown = 1, p.deadTurn = e.m_param0;
      battle.res.work[SomebodyFell] = 1;
      // Takes back what the fallen fighter asked of others; requests made to it stay in its own
      // list.
      return withdrawRequests(battle, fighter.id());
    case eLogType_Revive:
      p.isStatusDown = 0;
      return;
    case eLogType_TargetPoint:
      p.tgt_pts = e.m_param0;
      return;
    case eLogType_RecoverAvatarSkill:
      for (int i = 0; int uses : {e.m_param0, e.m_param1, e.m_param2, e.m_param3})
        p.skillCmds[i++].remain = uses;
      p.specialCardCmd.remain = e.m_param4;
      return;
    case eLogType_ContinueAvatar:
      p.isAutoMode = e.m_param0, p.isOnline = e.m_param1, p.work[ReadyAt] = e.m_param2;
      p.aggregate[EAggregateIndex::ePlayerChat] = e.m_param3;
      return;
    case eLogType_FirstCommand:
      battle.res.isFirstCmd = 1, battle.res.firstCmdTeam = static_cast<std::int16_t>(fighter.team());
      return;
    case eLogType_ChangePosition:
      if (Fighter* rear = battle.find(e.m_targetavatarID)) {
        p.position = 1, rear->param.position = 0;
        fighter.chngReq = {};
        withdrawRequests(battle, rear->id());
      }
      return;
    case eLogType_ResetChangePosition:
      fighter.chngReq = {};
      // The askers are bits by fighter index, so 5 means fighters 0 and 2. The test of `reqSize`
      // stops at a full list.
      for (int i = 0; i < maxFighters && fighter.chngReq.reqSize < maxTeamSize; ++i)
        if (e.m_param0 >> i & 1)
          fighter.chngReq.reqs[fighter.chngReq.reqSize++] = {idAt(battle, i), e.m_param1};
      return;
    case eLogType_AvatarEffectCleanUp: {
      const int places[] = {e.m_param0, e.m_param1, e.m_param2, e.m_param3, e.m_param4};
      // Five words map 160 places: bit 3 of the second word is place 32 + 3 = 35. `bits &= bits -
      // 1` drops the lowest set bit, so the loop runs once for each place cleared. Other effects
      // keep their places.
      for (int word = 0; word < 5; ++word)
        for (unsigned bits = places[word]; bits; bits &= bits - 1)
          p.effects.m_effects[32 * word + std::countr_zero(bits)] = {};
      p.effects.m_nSize = e.m_param5;
      return;
    }
    case eLogType_Agg: {
      const int pairs[][2] = {{e.m_param0, e.m_param1}, {e.m_param2, e.m_param3}, {e.m_param4, e.m_param5}};
      // `m_param6` tells how many of the three pairs are filled, so it must lie between 0 and 3. A
      // party figure is written to the fighter's whole team.
      for (const auto [index, value] : std::span(pairs).first(e.m_param6))
        for (Fighter& other : battle.fighters())
          if (&other == &fighter || (isPartyFigure(EAggregateIndex{index}) && !areFoes(other, fighter)))
            other.param.aggregate.sample[index] = value;
      return;
    }
    default:
      return;
  }
}

void changeCommand(const Entry& e, SBattleContext& battle, SBattleCommand& command) {
  // Four signed bytes travel in one integer in the machine's byte order, so the writer must pack
  // them the same way.
  const auto status = std::bit_cast<std::array<std::int8_t, 4>>(e.m_param4);
  command.trgTurn = e.m_param2, command.srt = static_cast<std::int16_t>(e.m_param3);
  command.status0 = status[0], command.status1 = status[1];
  command.status2 = status[2], command.status3 = status[3];
  // Comes last because `command` may refer to another entry after the sort.
  sortCommands(battle.commands());
}

// `command` must lie in the queue itself. Later entries move up by one and the freed last place is
// blanked: taking the second of four leaves three in their old order, so no sort is needed.
void removeCommand(const Entry& e, SBattleContext& battle, SBattleCommand& command) {
  if (Fighter* owner = battle.find(e.m_avatarID)) owner->param.work[ReadyAt] = e.m_param1;
  *std::move(&command + 1, battle.cmds.cmds.data() + battle.cmds.cmdSize, &command) = {};
  --battle.cmds.cmdSize;
}

// One half of a swap.
void putCommand(SBattleContext& battle, int id, std::int64_t owner, int packed, int given) {
  // Owner, target and kind are replaced, but `id`, `trgTurn`, `srt` and the status bytes stay with
  // the place, so the queue remains sorted. A `packed` of 0x00030205 means target index 2, type 2
  // and command 5; with 0 in the upper half the index is -1 and there is no target.
  SBattleCommand* place = commandOf(battle, id);
  if (!place || !battle.find(owner)) return;
  place->avatar_id = owner, place->tgt = idAt(battle, (packed >> 16) - 1), place->create_turn = given;
  place->cmd_id = static_cast<EBattleCommandID>(packed & 0xFF), place->cmd_type = packed >> 8 & 0xFF;
}

}  // namespace

void apply(const Entry& e, SBattleContext& battle) {
  SBattleResult& result = battle.res;
  switch (e.m_type) {
    case eLogType_AvatarAction:
    case eLogType_PlaySE:
      return;
    case eLogType_Random:
      battle.rSeed = e.m_param0;
      return;
    case eLogType_TurnProgress:
      battle.turn = e.m_param0;
      return;
    case eLogType_BattleWaveFinished:
      result.mres = 1;
      result.winTeam = static_cast<std::int16_t>(e.m_param0), result.isTurnOver = e.m_param1 != 0;
      return;
    case eLogType_ContinueBattle:
      battle.turn = e.m_param0, result.work[TurnsSetBack] = e.m_param1, result.cont = e.m_param2;
      // Clears the marks of a finished wave, but `winTeam` keeps its value.
      result.mres = result.isTurnOver = 0;
      return;
    case eLogType_TeamCombo_Set: {
      STeamInfo& team = battle.team[e.m_param0];
      team.cmdAvatarID = {idAt(battle, e.m_param1), idAt(battle, e.m_param2), idAt(battle, e.m_param3)};
      team.team_combo = e.m_param4, team.max_team_combo = e.m_param5;
      return;
    }
    case eLogType_CreateAvatarEffect:
      if (Fighter* bearer = battle.find(e.m_targetavatarID)) {
        const auto [place, size, attribute, category] =
            std::bit_cast<std::array<std::uint8_t, 4>>(e.m_param0);
        bearer->param.effects.m_nSize = size;
        bearer->param.effects.m_effects[place] = {
            e.m_avatarID, e.m_param1, e.m_param2,
            attribute,    category,   {e.m_param3, e.m_param4, e.m_param5, e.m_param6}};
      }
      return;
    case eLogType_ChangeCommand:
      if (SBattleCommand* command = commandOf(battle, e.m_param0)) changeCommand(e, battle, *command);
      return;
    case eLogType_RemoveCommand:
      if (SBattleCommand* command = commandOf(battle, e.m_param0)) removeCommand(e, battle, *command);
      return;
    case eLogType_SwapCommand:
      // Each half brings all it writes in the entry, so the second doesn't depend on what the
      // first has overwritten.
      putCommand(battle, e.m_param1, e.m_avatarID, e.m_param2, e.m_param3);
      return putCommand(battle, e.m_param0, e.m_targetavatarID, e.m_param4, e.m_param5);
    default:
      if (Fighter* fighter = battle.find(e.m_avatarID)) applyToFighter(e, battle, *fighter);
  }
}

void sumTeams(SBattleContext& battle) {
  for (STeamInfo& team : battle.team) team.btl_pow = team.btl_pow_max = 0;
  for (const Fighter& fighter : battle.fighters())
    if (!fighter.isSupport()) {
      battle.team[fighter.team()].btl_pow += fighter.param.bs.hp;
      battle.team[fighter.team()].btl_pow_max += fighter.param.bs_max.hp;
    }
}

void sortCommands(std::span<SBattleCommand> commands) {
  // The soonest turn goes first, then the higher `srt`, then the lower id. Waiting commands have
  // different ids, so there are no ties and the result is the same each time, though the sort
  // isn't stable.
  std::ranges::sort(commands, {},
                    [](const SBattleCommand& c) { return std::tuple(c.trgTurn, -c.srt, c.id); });
}

}  // namespace gvg
