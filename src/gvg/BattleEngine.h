#pragma once
#include <memory>
#include <optional>

#include "gvg/Exchange.h"
#include "gvg/Setup.h"

// One battle in three slots: 0 decides, 1 is shown, 2 is a snapshot. Engines share nothing but their master,
// so any number of them may run on any threads. docs/battle.md has the rules and the order of calls.
//
//   gvg::Engine engine(master);
//   engine.setContext(battle);
//   engine.applyPassives();
//   while (!engine.context(0).isFinished()) {
//     engine.copy(1, 0);
//     engine.executeTurn();
//     engine.applyLogs(1, 0, engine.generateLogs().m_commandLogSize);
//     while (auto command = engine.askAI(1000)) engine.addCommand(*command);
//   }
namespace gvg {

struct Master;

constexpr int bothTeams = -1;

class Engine {
 public:
  explicit Engine(std::shared_ptr<const Master> master = {});
  ~Engine();
  void setMaster(std::shared_ptr<const Master> master);

  const SBattleContext& context(int slot) const;
  // Into slot 0 unless another is named. One that `checkContext` refuses leaves the slot alone.
  bool setContext(const SBattleContext& battle, int slot = 0);
  void copy(int to, int from);
  std::int32_t hash(int slot) const;

  // These change slot 0.
  std::int64_t addFighter(const SBattleAvatar& fighter);  // its id there; see `gvg::addFighter`
  void applyPassives(int team = bothTeams);
  void setAI(std::int64_t avatar_id, bool on);  // for a player who has gone
  void setAutoMode(std::int64_t avatar_id, bool on);
  void countChat(std::int64_t avatar_id);
  bool addCommand(SBattleCommand& command);  // fills in the rest of one that is accepted
  bool addCommand(SBattleContext& battle, SBattleCommand& command) const;  // to a context outside the slots
  // False when the battle is finished. `text` gets the turn's text log, ended by a zero.
  bool executeTurn(std::span<char> text = {});

  // The list stays until the next one is generated. A finished battle has no entries.
  const SBattleCommandLogs& generateLogs(int slot = 1);
  const SBattleCommandLogs& generateContinueLogs(std::int64_t avatar_id);  // for slot 1
  void applyLogs(int slot, int first, int count);
  static void applyLogs(const SBattleCommandLogs& logs, int first, int count, SBattleContext& battle);
  bool canContinue(std::int64_t avatar_id) const;

  // Asking changes nothing. In the answers about slot 1, what slot 0 has accepted counts already.
  // `progress` is how much of the shown turn has passed, in thousandths.
  std::optional<SBattleCommand> askAI(int progress, int team = bothTeams, int slot = 1) const;
  SCommandStack commands(int slot) const;
  int clientInfos(int slot, SBattleClientInfo26& infos) const;  // how many
  bool hasChangeRequest(int slot, std::int64_t front, std::int64_t rear) const;
  std::int64_t avatarOf(std::int64_t user_id) const;  // 0 for none
  int query(int slot, EQueryInfo what, int param = 0) const;

  // Each of these refills its list.
  using Selection = std::vector<SSelectedAvatar>;
  void targetsOf(int slot, const SBattleCommand& wish, Selection& list) const;
  void targetsOfWaiting(std::int64_t avatar_id, Selection& list) const;
  SCommandDisplayInfo commandHint(std::int64_t viewer, int command, Selection& list) const;
  SAvatarDisplayInfo avatarHint(std::int64_t avatar_id, std::int64_t viewer) const;

 private:
  struct Memory;
  std::unique_ptr<Memory> memory_;
  std::shared_ptr<const Master> master_;
};

}  // namespace gvg
