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
  static std::int64_t battleGetBattleContextVersion(const SBattleContext& battle) { return battle.ver; }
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
  static void terminateBattleContext_cs2() { initializeBattleContext(SMissionInfo{}); }

  // Teams and fighters
  static std::int64_t addBattleAvatar(SBattleContext& battle, const SBattleAvatar& fighter) {
    return gvg::addFighter(battle, fighter);
  }
  static std::int64_t addBattleAvatar(const SBattleAvatar& fighter) { return engine().addFighter(fighter); }
  static const STeamInfo& battleGetBattleTeamInfo(int slot, int team) {
    return engine().context(slot).team.at(team);
  }
  static void setBattleTeamInfo(int team, const STeamInfo& info);  // its battle power is summed up anew
  static void applyAllAvatarPassiveEffect_cs2(int team) { engine().applyPassives(team); }
  static void battleSetAvatarAI(std::int64_t id, bool on) { engine().setAI(id, on); }
  static void battleSetAvatarAutoMode(std::int64_t id, bool on) { engine().setAutoMode(id, on); }
  static std::int64_t battleGetUserAvatarID(std::uint64_t player_id) {
    return engine().avatarOf(static_cast<std::int64_t>(player_id));
  }

  // Commands, which go to slot 0 or to a context outside the engine
  static bool battleAddCommand(SBattleCommand& command) { return engine().addCommand(command); }
  static bool battleAddCommand_cs(SBattleContext& battle, SBattleCommand& command) {
    return engine().addCommand(battle, command);
  }
  static void battleChangeRequest(std::int64_t source, std::int64_t target) {
    SBattleCommand wish{source, target, EBattleCommandID::ePositionChange};
    engine().addCommand(wish);
  }
  static std::optional<SBattleCommand> battleExecuteAI(int slot, int progress, int team = gvg::bothTeams) {
    return engine().askAI(progress, team, slot);
  }
  static SCommandStack battleGetBattleCmds(int slot) { return engine().commands(slot); }
  static bool battleCheckChangeRequest(int slot, std::int64_t front, std::int64_t rear) {
    return engine().hasChangeRequest(slot, front, rear);
  }
  static void battleChat(std::int64_t source) { engine().countChat(source); }
  static void battleChat_clear();  // nobody has said anything

  // Turns. A turn is executed on slot 0; a list of entries stays until the next one is generated.
  static bool battleExecuteLog(std::span<char> text = {});
  static const SBattleCommandLogs& battleGenerateBattleCommandLog(int slot) {
    return engine().generateLogs(slot);
  }
  static const SBattleCommandLogs& generateContinueCommandLog(std::int64_t id) {
    return engine().generateContinueLogs(id);
  }
  static void battleExecuteBattleCommandLog(int slot, int first, int count) {
    engine().applyLogs(slot, first, count);
  }
  static void battleExecuteBattleCommandLog_cs(SBattleContext& battle, const SBattleCommandLogs& logs,
                                               int first, int count) {
    gvg::Engine::applyLogs(logs, first, count, battle);
  }
  static bool battleCanContinue(std::int64_t id) { return engine().canContinue(id); }
  static bool battleIsSkipTurn_cs2(int slot) { return engine().context(slot).isFinished(); }

  // For developers: a file to which the text of every turn is added, and contexts that are dumped. "": none.
  static void setLogFilename_cs(const std::string& file);
  static void dumpContext(const SBattleContext& battle);

  // Queries
  static int battleGetBattleBattle(int slot) { return engine().context(slot).battle; }
  static int getTurn_cs2(int slot) { return engine().context(slot).turn; }
  static const SBattleResult& battleGetBattleResult(int slot) { return engine().context(slot).res; }
  static SBattleClientInfo battleGetClientInfo(int slot, std::int64_t id);  // empty for nobody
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
