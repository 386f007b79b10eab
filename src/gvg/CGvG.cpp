/*
 * Keeps the game's one engine and the name of the developers' log file, and carries out the calls
 * that take more than a plain hand-over to the engine. Small changes to the running battle are
 * made on a copy of slot 0, which is then set back as a whole. Executed turns and dumped contexts
 * end up as lines in the same file.
 */
#include "gvg/CGvG.h"

#include <fstream>

#include "app/ClassWide.h"
#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "gvg/formats/MasterFile.h"
#include "gvg/formats/WorkImage.h"

namespace btl::imp {

namespace {

auto& theEngine = ClassWide::ofGame<std::shared_ptr<gvg::Engine>>();
auto& logFile = ClassWide::ofGame<std::string>();

// Slots are handed out as const, so the change is made on a heap copy that is set afterwards.
void edit(const auto& change) {
  const auto battle = std::make_unique<SBattleContext>(CGvG::battleGetBattleContext(0));
  change(*battle);
  CGvG::battleSetBattleContext(*battle);
}

// Opens and closes the file for each line, so nothing stays buffered between calls.
void writeLog(std::string_view line) {
  if (!logFile.empty()) std::ofstream(logFile, std::ios::app) << line << '\n';
}

}  // namespace

gvg::Engine& CGvG::engine() {
  if (!theEngine) theEngine = std::make_shared<gvg::Engine>();
  return *theEngine;
}

bool CGvG::setupMasterTable(ByteView master) {
  auto read = gvg::readMaster(textOf(master));
  if (!read) {
    Log::warning("battle master: " + read.error());
    return false;
  }
  engine().setMaster(*read);
  return true;
}

void CGvG::initializeBattleContext(const SMissionInfo& mission) {
  const auto fresh = std::make_unique<SBattleContext>();
  gvg::initialize(*fresh, mission.mission_id);
  for (const int slot : {0, 1, 2}) engine().setContext(*fresh, slot);
}

bool CGvG::getBattleContextWorkDecompressBinary_cs2(int slot, ByteView image) {
  const auto battle = std::make_unique<SBattleContext>(engine().context(slot));
  // The slot is set only after the expansion succeeds, so an image that can't be expanded leaves
  // it as it was.
  return gvg::expandWork(image, *battle) && engine().setContext(*battle, slot);
}

void CGvG::setBattleTeamInfo(int team, const STeamInfo& info) {
  edit([&](SBattleContext& battle) { battle.team.at(team) = info; });
}

void CGvG::battleChat_clear() {
  edit([](SBattleContext& battle) {
    for (SBattleAvatar& fighter : battle.fighters())
      fighter.param.aggregate[EAggregateIndex::ePlayerChat] = 0;
  });
}

SBattleClientInfo CGvG::battleGetClientInfo(int slot, std::int64_t id) {
  SBattleClientInfo26 all;
  // Only the entries that were filled in are searched.
  const auto some = std::span(all).first(battleGetClientInfoAll(slot, all));
  const auto found = std::ranges::find(some, id, &SBattleClientInfo::avatar_id);
  return found == some.end() ? SBattleClientInfo{} : *found;
}

bool CGvG::battleExecuteLog(std::span<char> text) {
  // Gives the engine room for the text when a log file wants it but the caller passed no buffer.
  std::array<char, 4096> unasked;
  if (text.empty() && !logFile.empty()) text = unasked;
  const bool isPlayed = engine().executeTurn(text);
  if (isPlayed && !text.empty()) writeLog(text.data());
  return isPlayed;
}

void CGvG::setLogFilename_cs(const std::string& file) { logFile = file; }
void CGvG::dumpContext(const SBattleContext& battle) { writeLog(toJson(battle)); }

}  // namespace btl::imp
