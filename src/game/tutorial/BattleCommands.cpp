// The commands 74 to 87, which steer a battle, and the hooks through which the battle answers them.
#include "app/Debug.h"
#include "engine/base/Format.h"
#include "engine/ui/Camera.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/stack/BattleStackManager.h"
#include "game/tutorial/Lesson.h"
#include "game/tutorial/gsTutorial.h"

using btl::BattleData;
using btl::InGame;
using qk::Call;
using qk::CommandResult;
using Lesson = TutorialEngine::Lesson;

namespace {

// A command says whom it watches and lowers its flag; the battle raises it.
struct BattleWaits {
  // The flags are raised by the BattleWait_ hooks and lowered by hasHappened as it reads them, so
  // one event answers one wait.
  bool mission_clear = false, turn = false, commandline = false, commanddone = false, selecttarget = false;
  int turn_count = 0;
  // Whom each wait is about. The hooks compare the reported fighter with these, so a wait has to
  // store its fighter before it looks at its flag.
  std::int64_t commandline_avatarID = 0, commanddone_avatarID = 0, selecttarget_avatarID = 0;
};
BattleWaits& battleWaits = ClassWide::ofPlayer<BattleWaits>();

// What happened before the command began doesn't count.
bool hasHappened(const Call& call, bool& flag) { return std::exchange(flag, false) && !call.isFirst(); }

constexpr int ourSide = 0, theirSide = 1, placesOfATeam = 5;

std::int64_t fighterAt(int side, int place) {
  if (place < 0 || place >= placesOfATeam) return 0;  // or it would be one of the other side
  return InGame::CM->GetAvatarIDFromPlaceIdx(
      place, side == theirSide ? BattleData::OppositTeamID() : BattleData::UserTeamID);
}
std::int64_t fighterOf(const Call& call, int first) {
  // Two neighbouring arguments name a fighter, first the side and then the place. With first = 2
  // the side is argument 2 and the place argument 3.
  return fighterAt(call.integer(first), call.integer(first + 1));
}

// The trace tells a script's writer whom a place has turned out to mean.
void watchFighter(const Call& call, std::int64_t& watched, std::int64_t avatarID, int trace) {
  // The waits call this at every attempt, so the watch follows a place whose fighter changes
  // meanwhile. The exchange stands first in the condition and therefore stores the new fighter
  // each time; the trace is written only at the first attempt or after a change.
  if (std::exchange(watched, avatarID) != avatarID || call.isFirst())
    Debug::Log(formatText("[tutorial] avatarID{0}={1}", trace, avatarID));
}

bool isStanding(std::int64_t avatarID) {
  // The id is tested first, so the 0 that fighterAt gives for a place out of range never reaches
  // getAvatar.
  return avatarID > 0 && !InGame::battle()->getAvatar(avatarID).isDead();
}

// A step that answers is repeated until it says yes. Outside a battle the run fails.
CommandResult inTheBattle(auto step) {
  // Tested again at each attempt, so a wait whose battle has ended fails instead of being repeated
  // for ever. The attack button is asked for too, because the battle may exist before its controls
  // do.
  if (!InGame::battle() || !InGame::UI->buttonAttack) return qk::CMD_FAIL;
  // The return type of the step decides. A step without a result counts as done even if it
  // returned early, while one that gives a bool holds the script until it is true.
  if constexpr (std::is_void_v<decltype(step())>) {
    step();
    return qk::CMD_NEXT;
  } else {
    return step() ? qk::CMD_NEXT : qk::CMD_BREAK_RETRY;
  }
}

btl::EBattleCommandID injectedCommand(bool isFoe, int kind, int skill) {
  using enum btl::EBattleCommandID;
  // Kind 0 is the normal attack, kind 1 a skill and any other the special card, which has a single
  // command for both sides. A foe with kind 1 and skill 1 gets eAI_Skill2; a skill number other
  // than 0 or 1 means the third skill.
  if (kind == 0) return isFoe ? eAI_NormalAttack : eNormalAttack;
  if (kind != 1) return eAI_SpecialCard;
  if (skill == 0) return isFoe ? eAI_Skill1 : eSkill1;
  if (skill == 1) return isFoe ? eAI_Skill2 : eSkill2;
  return isFoe ? eAI_Skill3 : eSkill3;
}

}  // namespace

// ---- what the battle tells

void gsTutorial::BattleWait_MissionClear() { battleWaits.mission_clear = true; }

void gsTutorial::BattleWait_DecTurn() {
  Debug::Log("[tutorial] turn=" + std::to_string(battleWaits.turn_count));
  // With a count of 2 the first call leaves 1 and the flag as it was; the second leaves 0 and
  // raises it. The count never goes from 0 into the negative, and a call at 0 raises the flag
  // straight away.
  if (battleWaits.turn_count > 0) --battleWaits.turn_count;
  battleWaits.turn |= battleWaits.turn_count <= 0;
}

void gsTutorial::BattleWait_CommandLine(std::int64_t avatarID) {
  // Or-ed in rather than assigned, so a later report about another fighter can't lower a flag that
  // hasn't been read yet.
  battleWaits.commandline |= avatarID == battleWaits.commandline_avatarID;
}
void gsTutorial::BattleWait_CommandDone(std::int64_t avatarID) {
  Debug::Log("[tutorial] remove2");
  if (avatarID != battleWaits.commanddone_avatarID) return;
  Debug::Log("[tutorial] remove3");
  battleWaits.commanddone = true;
}
void gsTutorial::BattleWait_SelectTarget(std::int64_t avatarID) {
  battleWaits.selecttarget |= avatarID == battleWaits.selecttarget_avatarID;
}

// ---- what a script sets

CommandResult onTutorialBattle_SetTimer(Call& call) {
  return inTheBattle([&] {
    if (!InGame::IsPlayMode()) return;  // between two waves it would put the battle back into play
    // Argument 0 stops the clock and any other number lets it run. The lesson keeps the same value
    // that is given to SetPause.
    InGame::Game->SetPause(Lesson::of(call).hasStoppedTheClock = call.integer(0) == 0);
  });
}

CommandResult onTutorialBattle_SetAI(Call& call) {
  return inTheBattle([&] {
    // Only 1 lets the foes act. The lesson holds the opposite, so both lines must test for the
    // same number.
    InGame::Game->IsEnemyAIEnabled = call.integer(0) == 1;
    Lesson::of(call).hasStoppedTheFoes = call.integer(0) != 1;
  });
}

CommandResult onTutorialBattle_SetAura(Call& call) {
  return inTheBattle([&] { InGame::battle()->setAvatarAura(BattleData::ActiveAvatarID, call.integer(0)); });
}

CommandResult onTutorialBattle_SetHP(Call& call) {
  return inTheBattle([&] { InGame::battle()->setAvatarHP(BattleData::ActiveAvatarID, call.integer(0)); });
}

CommandResult onTutorialBattle_SetChara(Call& call) {
  return inTheBattle([&] {
    if (fighterAt(ourSide, call.integer(0)) > 0)
      InGame::UI->charaTouch->ChangeNextCharacter_PlaceIdx(call.integer(0), BattleData::UserTeamID);
  });
}

CommandResult onTutorialBattle_Command(Call& call) {
  return inTheBattle([&] {
    const std::int64_t actor = fighterOf(call, 0), target = fighterOf(call, 2);
    // A missing or fallen fighter counts as done, or the script would be stuck on a command that
    // can't be given.
    if (!isStanding(actor) || !isStanding(target)) return true;
    // A skill has its actor's aura set to 1000 before the command is added. If the battle turns
    // the command down, the next attempt sets the aura again, so a wait in between doesn't matter.
    if (call.integer(4) == 1) InGame::battle()->setAvatarAura(actor, 1000);
    const auto command = injectedCommand(call.integer(0) == theirSide, call.integer(4), call.integer(5));
    return InGame::battle()->addBattleCommand(actor, command, target);
  });
}

CommandResult onTutorialBtlArrowComponent(Call& call) {
  return inTheBattle([&] {
    // The name is looked up below the object of the GUI camera. If it isn't found, that is logged
    // and the script goes on without an arrow.
    const auto target = InGame::Variables->guiCamera->object()->findInChildren(call.text(0));
    if (!target) return Debug::Log("onTutorialBtlArrowComponent:不正な引数");
    Lesson::of(call).arrow()->Appear(target, call.integer(1), UITutorialArrow::Big,
                                     Vec2(call.integer(2), call.integer(3)));
  });
}

// ---- what a script waits for

CommandResult onTutorialBattle_WaitMissionClear(Call& call) {
  return inTheBattle([&] { return hasHappened(call, battleWaits.mission_clear); });
}

CommandResult onTutorialBattle_WaitTurn(Call& call) {
  return inTheBattle([&] {
    // The count is set at the first attempt alone; later attempts would undo what
    // BattleWait_DecTurn has counted down.
    if (call.isFirst()) battleWaits.turn_count = call.integer(0);
    return hasHappened(call, battleWaits.turn);
  });
}

CommandResult onTutorialBattle_WaitCommandLine(Call& call) {
  return inTheBattle([&] {
    watchFighter(call, battleWaits.commandline_avatarID, fighterOf(call, 0), 1);
    return hasHappened(call, battleWaits.commandline);
  });
}

CommandResult onTutorialBattle_WaitCommandDone(Call& call) {
  return inTheBattle([&] {
    watchFighter(call, battleWaits.commanddone_avatarID, fighterOf(call, 0), 2);
    // The fall of the watched fighter ends the wait too, since its command might then never be
    // done. The flag isn't read in that case, but the first attempt of the next such wait lowers
    // it.
    return !isStanding(battleWaits.commanddone_avatarID) || hasHappened(call, battleWaits.commanddone);
  });
}

CommandResult onTutorialBattle_WaitSelectTarget(Call& call) {
  return inTheBattle([&] {
    watchFighter(call, battleWaits.selecttarget_avatarID, fighterAt(theirSide, call.integer(0)), 3);
    return hasHappened(call, battleWaits.selecttarget);
  });
}

CommandResult onTutorialBattle_WaitCharaChange(Call& call) {
  // This compares the present state and uses no flag, so it is fulfilled at once if that character
  // is already active.
  return inTheBattle([&] { return fighterAt(ourSide, call.integer(0)) == BattleData::ActiveAvatarID; });
}

CommandResult onTutorialBattle_WaitAllInput(Call&) {
  return inTheBattle([] {
    // Fallen fighters are passed over, since they would hold up the script. If nobody in the front
    // row is standing, the answer is yes.
    return std::ranges::all_of(InGame::CM->GetFrontAvatarIDs(BattleData::UserTeamID), [](std::int64_t id) {
      return !isStanding(id) || InGame::StackManager->CheckAvatarStack(id);
    });
  });
}
