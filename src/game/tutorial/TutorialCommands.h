#pragma once
#include <memory>

#include "machine/gsQScriptEngine.h"

// The commands 46 to 87, with which a script leads the player over the real screens and through a battle.
// The engine that is given them derives from this one.
//
//   if (engine.execute() == gsQScriptEngine::Failed) engine.Recover();
//
// Its window, arrow and hand are made when a command first needs them, and go with it.
class TutorialEngine : public gsQScriptEngine {
 public:
  explicit TutorialEngine(std::span<const qk::Command> commands);
  ~TutorialEngine();

  // The script will never end what it began: the screen and its buttons take taps, and the battle goes on.
  void Recover();

  struct Lesson;  // what the commands keep
  const std::unique_ptr<Lesson> lesson;
};

qk::CommandResult onTutorialCreateButtonList(qk::Call& call);
qk::CommandResult onTutorialRegistButton(qk::Call& call);
qk::CommandResult onTutorialSetAllButtonActive(qk::Call& call);
qk::CommandResult onTutorialSetButtonNameActive(qk::Call& call);
qk::CommandResult onTutorialSetButtonNoActive(qk::Call& call);
qk::CommandResult onTutorialWaitButtonName(qk::Call& call);
qk::CommandResult onTutorialWaitButtonNo(qk::Call& call);
qk::CommandResult onTutorialAppearArrowPos(qk::Call& call);
qk::CommandResult onTutorialAppearArrowTarget(qk::Call& call);
qk::CommandResult onTutorialAppearArrowTargetCorr(qk::Call& call);
qk::CommandResult onTutorialEraseArrow(qk::Call& call);
qk::CommandResult onTutorialAppearHandPos(qk::Call& call);
qk::CommandResult onTutorialAppearHandTarget(qk::Call& call);
qk::CommandResult onTutorialAppearHandTargetCorr(qk::Call& call);
qk::CommandResult onTutorialEraseHand(qk::Call& call);
qk::CommandResult onTutorialOpenWindow(qk::Call& call);
qk::CommandResult onTutorialCloseWindow(qk::Call& call);
qk::CommandResult onTutorialAppearMessage(qk::Call& call);
qk::CommandResult onTutorialAppearMessageNoWait(qk::Call& call);
qk::CommandResult onTutorialEraseMessage(qk::Call& call);
qk::CommandResult onTutorialChangeView(qk::Call& call);
qk::CommandResult onTutorialWaitExternalOperation(qk::Call& call);
qk::CommandResult onTutorialInvalidScreenTap(qk::Call& call);
qk::CommandResult onTutorialChangeLayer(qk::Call& call);
qk::CommandResult onTutorialSetDepthArrow(qk::Call& call);
qk::CommandResult onTutorialSetDepthHand(qk::Call& call);
qk::CommandResult onTutorialSetDepthMsgWnd(qk::Call& call);
qk::CommandResult onTutorialSetDepthInvalidTap(qk::Call& call);
qk::CommandResult onTutorialBattle_SetTimer(qk::Call& call);
qk::CommandResult onTutorialBattle_SetAI(qk::Call& call);
qk::CommandResult onTutorialBattle_SetAura(qk::Call& call);
qk::CommandResult onTutorialBattle_SetHP(qk::Call& call);
qk::CommandResult onTutorialBattle_SetChara(qk::Call& call);
qk::CommandResult onTutorialBattle_WaitMissionClear(qk::Call& call);
qk::CommandResult onTutorialBattle_WaitTurn(qk::Call& call);
qk::CommandResult onTutorialBattle_WaitCommandLine(qk::Call& call);
qk::CommandResult onTutorialBattle_WaitCommandDone(qk::Call& call);
qk::CommandResult onTutorialBattle_WaitSelectTarget(qk::Call& call);
qk::CommandResult onTutorialBattle_WaitCharaChange(qk::Call& call);
qk::CommandResult onTutorialBattle_WaitAllInput(qk::Call& call);
qk::CommandResult onTutorialBattle_Command(qk::Call& call);
qk::CommandResult onTutorialBtlArrowComponent(qk::Call& call);
