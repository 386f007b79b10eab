/*
 * Prints one turn for a reader: first the fighters with their values, effects and commands as the
 * turn found them, then a line for each entry of its log.
 */
#include <ostream>

#include "tools/simulator/Simulator.h"

namespace simulator {

void printTurn(std::ostream& out, const gvg::Engine& engine, std::span<const SBattleCommandLog> entries) {
  // Slot 1 holds the state before the turn, so the HP shown are those from which the entries below
  // start.
  const SBattleContext& battle = engine.context(1);
  out << "\n==== wave " << battle.battle + 1 << ", turn " << battle.turn << '\n';
  for (const SBattleAvatar& fighter : battle.fighters()) {
    const SBattleParam& p = fighter.param;
    out << (fighter.team() ? "blue " : "red  ") << (fighter.isInFront() ? "front " : "rear  ") << fighter.id()
        << ' ' << p.config.name.view() << "  HP " << p.bs.hp << '/' << p.bs_max.hp << "  aura " << p.bs.op;
    for (const SEffect& effect : fighter.effects())
      if (effect.m_eEffectID) out << "  [" << effect.m_eEffectID << ": " << effect.amount() << ']';
    // The battle keeps the commands of all fighters in one list, so each fighter picks out its own
    // by id.
    for (const SBattleCommand& command : battle.commands())
      if (command.avatar_id == fighter.id())
        out << "  #" << command.id << " (" << static_cast<int>(command.cmd_id) << ") in turn "
            << command.trgTurn;
    out << '\n';
  }
  for (const SBattleCommandLog& e : entries) {
    // With an action, m_param0 stands behind the type, as in 5/100. Without one it leads the plain
    // numbers after the tab, so it is printed once either way.
    const bool isShown = e.action() != EAvatarAction::eNull;
    out << "  " << static_cast<int>(e.m_type) << (isShown ? "/" + std::to_string(e.m_param0) : "") << '\t'
        << e.m_avatarID << " > " << e.m_targetavatarID << '\t' << (isShown ? "" : std::to_string(e.m_param0));
    for (const int param : {e.m_param1, e.m_param2, e.m_param3, e.m_param4, e.m_param5, e.m_param6})
      out << ' ' << param;
    out << '\n';
  }
}

}  // namespace simulator
