/*
 * Checks the static calls of CGvG on small battles made by TestBattle. The tests share the one
 * engine behind these calls, so each first sets its own master and then a context before it runs
 * turns or edits. They compare a context outside the engine with slot 0, edit and end a running
 * battle, and read back the log file.
 */
#include "gvg/CGvG.h"

#include "engine/base/Files.h"
#include "gvg/Battle_test.h"

using namespace btl;
using namespace testing;
using gvg::TestBattle;
using enum EBattleCommandID;

namespace {

std::unique_ptr<SBattleContext> copyOf(const SBattleContext& battle) {
  return std::make_unique<SBattleContext>(battle);
}

}  // namespace

TEST(CGvG, AContextOutsideTheEngineTakesCommandsAndLogsToo) {
  TestBattle made;
  CGvG::engine().setMaster(made.master);
  const auto battle = copyOf(made.live());
  SBattleCommand given{1, 21, eNormalAttack};
  ASSERT_TRUE(CGvG::battleAddCommand_cs(*battle, given));
  EXPECT_FALSE(CGvG::battleAddCommand_cs(*battle, given)) << "while the first one waits";

  CGvG::battleSetBattleContext(*battle);
  // Slot 1 has to match slot 0, random seed included, for the generated entries to agree with the
  // turn executed below.
  CGvG::battleCopy(1, 0);
  const SBattleCommandLogs& logs = CGvG::battleGenerateBattleCommandLog(1);
  CGvG::battleExecuteBattleCommandLog_cs(*battle, logs, 0, logs.m_commandLogSize);
  ASSERT_TRUE(CGvG::battleExecuteLog());
  EXPECT_EQ(battle->turn, CGvG::getTurn_cs2(0));
  EXPECT_EQ(battle->find(21)->param.bs.hp, CGvG::battleGetClientInfo(0, 21).HP);
  EXPECT_EQ(CGvG::battleGetClientInfo(0, 99).avatar_id, 0);
}

TEST(CGvG, TheRunningBattleIsEditedAndEnded) {
  // Blue gets the ids 1 to 8, so 6 and 1 in the request below are in one team.
  TestBattle made(8, 1);
  CGvG::engine().setMaster(made.master);
  CGvG::battleSetBattleContext(made.live());

  CGvG::battleChangeRequest(6, 1);
  EXPECT_EQ(CGvG::battleGetBattleCmds(0).cmdSize, 1);
  CGvG::battleChat(1);
  const auto lines = [] {
    return CGvG::battleGetBattleContext(0).find(1)->param.aggregate[EAggregateIndex::ePlayerChat];
  };
  EXPECT_EQ(lines(), 1);
  CGvG::battleChat_clear();
  EXPECT_EQ(lines(), 0);
  // A copy, because the getter returns the slot's own team as const.
  STeamInfo team = CGvG::battleGetBattleTeamInfo(0, 1);
  team.name = "なぎさ";
  CGvG::setBattleTeamInfo(1, team);
  EXPECT_EQ(CGvG::battleGetBattleTeamInfo(0, 1).name.text(), "なぎさ");

  EXPECT_FALSE(CGvG::battleIsSkipTurn_cs2(0));
  CGvG::terminateBattleContext_cs2();
  EXPECT_TRUE(CGvG::battleGetBattleContext(0).fighters().empty());
}

TEST(CGvG, DevelopersGetALogOfTurnsAndContexts) {
  TestBattle made;
  CGvG::engine().setMaster(made.master);
  CGvG::battleSetBattleContext(made.live());
  const std::string file = TempDir() + "engine.log";
  // Turns are appended, so lines left by an earlier run could satisfy the searches below.
  removeFile(file);
  CGvG::setLogFilename_cs(file);
  CGvG::battleExecuteLog();
  CGvG::dumpContext(CGvG::battleGetBattleContext(0));
  // The name is shared state that outlives this test; without the reset, later turns would go on
  // writing to the file.
  CGvG::setLogFilename_cs("");
  CGvG::battleExecuteLog();
  const std::string log = readText(file).value_or("");  // too long to be printed
  EXPECT_NE(log.find(R"("turn":1})"), std::string::npos);
  EXPECT_NE(log.find(R"("avatar_id":21,)"), std::string::npos);
  removeFile(file);
}
