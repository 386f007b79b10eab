#pragma once
#include "engine/base/Bytes.h"
#include "gvg/BattleEngine.h"
#include "gvg/MissionInfo.h"
#include "gvg/formats/SavedImage.h"

// The client's one engine, for the game's thread. BattleEngine.h says what the operations do.
//
//   SBattleCommand command{.avatar_id = id, .cmd_id = EBattleCommandID::eNormalAttack};
//   if (CGvG::battleAddCommand(command)) announce(command);
namespace btl {
namespace imp {

struct CGvG {
  using EQueryInfo = btl::EQueryInfo;
  using Selection = gvg::Engine::Selection;

  static gvg::Engine& engine();

  static std::int64_t battleGetBattleEngineVersion_cs() { return gvg::engineVersion; }
  static std::int64_t getSaveDataBattleEngineVersion(ByteView image) { return gvg::versionOfImage(image); }
  // False when the master is refused; the one before it stays.
  static bool setupMasterTable(ByteView master);

  // Contexts
  static void initializeBattleContext(const SMissionInfo& mission);  // all three slots
  static void initializeBattleContext(SBattleContext& battle, int id) { gvg::initialize(battle, id); }
  static bool battleSetBattleContext(const SBattleContext& battle) { return engine().setContext(battle); }
  // The slot itself: copy it before you edit it, or keep it while the engine goes on.
  static const SBattleContext& battleGetBattleContext(int slot) { return engine().context(slot); }
  static void battleCopy(int to, int from) { engine().copy(to, from); }
  static bool getBattleContextWorkDecompressBinary_cs2(int slot, ByteView image);
  static std::int32_t battleGetBattleContextHash(int slot) { return engine().hash(slot); }

  // Teams and fighters
  static std::int64_t addBattleAvatar(SBattleContext& battle, const SBattleAvatar& fighter) {
    return gvg::addFighter(battle, fighter);
  }
  static std::int64_t addBattleAvatar(const SBattleAvatar& fighter) { return engine().addFighter(fighter); }
  static const STeamInfo& battleGetBattleTeamInfo(int slot, int team) {
    return engine().context(slot).team.at(team);
  }
  static void applyAllAvatarPassiveEffect_cs2(int team) { engine().applyPassives(team); }
  static void battleSetAvatarAI(std::int64_t id, bool on) { engine().setAI(id, on); }
  static void battleSetAvatarAutoMode(std::int64_t id, bool on) { engine().setAutoMode(id, on); }
  static std::int64_t battleGetUserAvatarID(std::uint64_t player_id) {
    return engine().avatarOf(static_cast<std::int64_t>(player_id));
  }

  // Commands, which go to slot 0
  static bool battleAddCommand(SBattleCommand& command) { return engine().addCommand(command); }
  static std::optional<SBattleCommand> battleExecuteAI(int slot, int progress, int team = gvg::bothTeams) {
    return engine().askAI(progress, team, slot);
  }
  static SCommandStack battleGetBattleCmds(int slot) { return engine().commands(slot); }
  static bool battleCheckChangeRequest(int slot, std::int64_t front, std::int64_t rear) {
    return engine().hasChangeRequest(slot, front, rear);
  }
  static void battleChat(std::int64_t source) { engine().countChat(source); }

  // Turns. A turn is executed on slot 0; a list of entries stays until the next one is generated.
  static bool battleExecuteLog(std::span<char> text = {}) { return engine().executeTurn(text); }
  static const SBattleCommandLogs& battleGenerateBattleCommandLog(int slot) {
    return engine().generateLogs(slot);
  }
  static const SBattleCommandLogs& generateContinueCommandLog(std::int64_t id) {
    return engine().generateContinueLogs(id);
  }
  static void battleExecuteBattleCommandLog(int slot, int first, int count) {
    engine().applyLogs(slot, first, count);
  }
  static bool battleCanContinue(std::int64_t id) { return engine().canContinue(id); }

  // Queries
  static int battleGetClientInfoAll(int slot, SBattleClientInfo26& infos) {
    return engine().clientInfos(slot, infos);
  }
  static int queryInfo_cs2(int slot, EQueryInfo what, int param = 0) {
    return engine().query(slot, what, param);
  }

  // Targets and hints; all but the first ask slot 1.
  static void battleGetTargetList(int slot, Selection& list, std::int64_t id, std::int64_t target,
                                  EBattleCommandID command) {
    engine().targetsOf(slot, {id, target, command}, list);
  }
  static void battleGetTargetList_Command(Selection& list, std::int64_t id) {
    engine().targetsOfWaiting(id, list);
  }
  static SAvatarDisplayInfo getAvatarDisplayInfo(std::int64_t id, std::int64_t viewer) {
    return engine().avatarHint(id, viewer);
  }
  static SCommandDisplayInfo getCommandDisplayInfo(std::int64_t viewer, int command, Selection& list) {
    return engine().commandHint(viewer, command, list);
  }
};

}  // namespace imp

using imp::CGvG;

}  // namespace btl
