/*
 * Runs the two scripts of the first battle's lesson and prepares the HUD for them. The first wave
 * marks the buttons and sets normal speed before its script starts, and the second relies on those
 * marks. At any step of the tutorial other than the lesson's, both return at once.
 */
#include "game/battle/stage/staging/BattleTutorial.h"

#include "engine/base/Format.h"
#include "engine/ui/Camera.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUI.h"
#include "game/story/gsAdv.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/ids/ShortNames.h"
#include "ui/dialog/UIDialogHolder.h"
#include "ui/widgets/UICommonButton.h"

namespace btl {
namespace {

constexpr int lesson = 26;  // its number in the first tutorial

// A marker that is already there is kept with its state, and a button that isn't found is passed
// over.
void mark(Ref<SceneObject> button) {
  if (button) button->getOrAdd<BattleTutorialButton>();
}

void markButtons() {
  const BattleVariables& scene = *InGame::Variables;
  for (const auto& button : scene.guiCamera->object()->getAllInChildren<UIButtonEx>())
    button->object()->getOrAdd<UICommonButton>();

  for (const char* name : {"btn_attack", "btn_change", "btn_skill"})
    mark(scene.btlCmnBot->findInChildren(name));
  mark(scene.btlCmnTop->findInChildren("btn_card"));
  for (int i = 0; i < 5; ++i)
    mark(scene.btlCmnBot->find(formatText("chara_direction/chara_{0}/btn_charaselect{0}", i)));
  for (int i = 0; i < 3; ++i)
    mark(scene.btlCmnBot->find(formatText("skillwindow_direction/skill_{0}/btn_skill{0}", i)));
  // Marked only if it is a button itself. The component asked for may be one that the loop above
  // has just added, so the order matters.
  if (const auto change = scene.btlCmnBot->findInChildren("change_direction"); change->get<UICommonButton>())
    mark(change);
}

// The screen takes no taps until the script allows them.
Task<> RunScript(std::uint32_t bbq) {
  UIDialogHolder::Instance()->SetInvalidTap(true);
  gsAdv script;
  script.Initialize(bbq);
  co_await script.Play();
}

}  // namespace

void BattleTutorial::RunWave1Script() {
  if (!gsTutorial::CheckStartUpFirstTutorial(lesson)) return;
  markButtons();
  BattleUI::ApplySpeed(BattleData::NORMAL);
  run(RunScript(Resource::tu1st_battle_ingame1_bbq));
}

void BattleTutorial::RunWave2Script() {
  if (!gsTutorial::CheckStartUpFirstTutorial(lesson)) return;
  run(RunScript(Resource::tu1st_battle_ingame2_bbq));
  // run() doesn't wait for the script, so the step is updated and the attack button forbidden
  // without waiting for its end.
  gsTutorial::UpdateFirstTutorialStep(lesson);
  if (const auto attack = InGame::UI->buttonAttack)
    if (const auto marker = attack->object()->get<BattleTutorialButton>()) marker->IsScriptEnabled = false;
}

}  // namespace btl
