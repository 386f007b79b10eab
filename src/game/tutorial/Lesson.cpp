/*
 * Gives a tutorial script its hold on the screen: buttons it can find by name or number, the
 * arrow, hand and window, and the tap blocker that it borrows. ButtonList is a picture of the
 * screen at one moment, with the script's own numbers below 100 and the rest from 100 on;
 * lookAgain takes it anew when the screen may have changed. What is borrowed is kept together with
 * the way to give it back, in Tokens and in disabled_, and Recover uses part of this when a script
 * breaks off.
 */
#include "game/tutorial/Lesson.h"

#include "app/Debug.h"
#include "engine/scene/World.h"
#include "game/Screens.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/stage/staging/BattleTutorial.h"
#include "ui/view/cmnUIManager.h"
#include "ui/widgets/UICommonButton_DragStart.h"

// ---- the buttons

namespace {

// Compares from the end of the path upwards. For "menu_auraememory/btn_00" the object must be
// called btn_00 and its direct parent menu_auraememory; what lies above doesn't matter. Running
// out of parents gives false.
bool isCalled(Ref<SceneObject> object, std::string_view path) {
  const auto slash = path.rfind('/');
  // Without a slash, npos + 1 wraps to 0 and the whole path is compared.
  if (!object || object->name() != path.substr(slash + 1)) return false;
  return slash == path.npos || isCalled(object->parent(), path.substr(0, slash));
}

// What stands over all screens, as the network's questions do, is to be answered before a lesson goes on.
bool isOfTheScreen(const SceneObject& button) {
  const auto modal = button.getInParents<UIModalBase>();
  return !modal || !modal->OutlivesScreen();
}

void traceSearch(const qk::Call& call, std::string_view finding, std::string_view button) {
  Debug::Log("on" + std::string(call.name).append(":").append(finding).append(button));
}

// Those in closed menus too: no script could reach them otherwise.
void allowMarkedButtons(bool on) {
  for (const auto& mark : cmnUIManager::Gui2d()->getAllInChildren<btl::BattleTutorialButton>())
    mark->IsScriptEnabled = on;
}

}  // namespace

void LessonButtons::CreateButtonList() {
  RegistButtonList.clear();
  number();
}

// Clears the script's numbers along with the rest, so whoever still needs them must enter them
// again, as lookAgain does. Three common buttons and one of the next kind become 100 to 102 and
// 103. An object with two of these components is entered twice.
void LessonButtons::number() {
  ButtonList.clear();
  int next = baseIndex;
  const auto add = [&](const auto& buttons) {
    for (const auto& button : buttons)
      if (isOfTheScreen(*button->object())) ButtonList[next++] = button->object();
  };
  const auto gui = cmnUIManager::Gui2d();
  add(gui->getAllInChildren<UICommonButton>(false));
  add(gui->getAllInChildren<UICommonButton_DragStart>(false));
  add(gui->getAllInChildren<btl::BattleTutorialButton>(false));
}

bool LessonButtons::Regist(int number, std::string name, const qk::Call& call) {
  const auto button = SearchButtonByName(name, call);
  // The name is kept even if the button is missing, for lookAgain goes by these names. A retry
  // then succeeds only when all registered buttons are there, not just this one.
  RegistButtonList[number] = std::move(name);
  if (!button || !call.isFirst()) return lookAgain(call);
  ButtonList[number] = button;
  return true;
}

bool LessonButtons::lookAgain(const qk::Call& call) {
  const double now = Clock::get().realTime();
  // A command's first call looks at once; later ones get false until a tenth of a second has
  // passed, as the whole screen is gone through.
  if (!call.isFirst() && now <= nextTime) return false;
  nextTime = now + 0.1;
  number();
  bool hasAll = true;
  for (const auto& [number, name] : RegistButtonList) {
    const auto button = SearchButtonByName(name, call);
    if (button) ButtonList[number] = button;
    // No early exit: number() has emptied the list, so every name must be tried to bring back
    // those that are present.
    hasAll &= bool(button);
  }
  return hasAll;
}

Ref<SceneObject> LessonButtons::SearchButtonByName(std::string_view name, const qk::Call& call) const {
  Ref<SceneObject> first;
  bool isRegistered = false;
  for (const auto& [number, button] : ButtonList) {
    // The map is sorted, so the script's numbers come first. A button registered as 3 and also
    // listed as 104 is found at 3, and the loop ends at 100 without taking others of that name for
    // doubles.
    if (isRegistered && number >= baseIndex) break;
    if (button == first || !isCalled(button, name)) continue;
    if (first) return traceSearch(call, "同名ボタンが存在しています。>>> ", name), first;
    isRegistered = number < baseIndex;
    first = button;
  }
  if (!first) traceSearch(call, "ボタンが存在しません。>>> ", name);
  return first;
}

Ref<SceneObject> LessonButtons::SearchButtonByNo(int number, const qk::Call& call) const {
  const auto found = ButtonList.find(number);
  if (found != ButtonList.end() && found->second) return found->second;
  traceSearch(call, "ボタンが存在しません。>>> No =", std::to_string(number));
  return {};
}

void LessonButtons::setActive(Ref<SceneObject> object, bool on) {
  if (const auto mark = object->get<btl::BattleTutorialButton>()) mark->IsScriptEnabled = on;
  const auto button = object->get<UICommonButton>();
  // A button that is disabled already isn't noted, so allowAgain won't enable what the screen
  // itself had forbidden.
  if (!button || button->isEnabled() == on) return;
  // Taken out before it is added, so that a button which the screen enabled in between doesn't
  // stand in the list twice.
  std::erase(disabled_, button);
  if (!on) disabled_.push_back(button);
  button->setEnabled(on);
}

void LessonButtons::setAllActive(bool on) {
  for (const auto& [number, button] : ButtonList) setActive(button, on);
  allowMarkedButtons(on);
}

void LessonButtons::allowAgain() {
  for (const auto& button : std::exchange(disabled_, {})) button->setEnabled(true);
  allowMarkedButtons(true);
}

// ---- the widgets

template <class Widget>
Ref<Widget> TutorialEngine::Lesson::made(Ref<Widget>& widget, std::uint32_t layout) {
  if (!widget) widget = cmnUIUtility::CreatePrefab(layout, cmnUIManager::Cam2d())->add<Widget>();
  return widget;
}

Ref<UITutorialArrow> TutorialEngine::Lesson::arrow() { return made(tr_arrow_, Resource::tutorial_arrow); }
Ref<UITutorialHand> TutorialEngine::Lesson::hand() { return made(tr_hand_, Resource::tutorial_hand); }
Ref<UITutorialWindow> TutorialEngine::Lesson::window() { return made(tr_window_, Resource::tutorial_window); }

void TutorialEngine::Lesson::ChangeLayer(int layer) {
  const auto blocker = UIDialogHolder::Instance()->GetInvalidTap()->object()->find("InvalidTap");
  // The former Token must run before the layer is read. Otherwise a second call would take the
  // lesson's layer for the usual one and the blocker would never get back to its own.
  blockerLayer_.drop();
  blockerLayer_ = Token([blocker, usual = blocker->layer()] { blocker->setLayerOfTree(usual); });
  // Asking for all three makes those that don't exist yet, so that one shown later is already on
  // this layer.
  for (const auto& object : {arrow()->object(), hand()->object(), window()->object(), blocker})
    object->setLayerOfTree(layer);
}

void TutorialEngine::Lesson::SetInvalidTapDepth(int depth) {
  const auto panel = UIDialogHolder::Instance()->GetInvalidTap()->object()->getInChildren<Panel>();
  blockerDepth_.drop();
  blockerDepth_ = Token([panel, usual = panel->depth()] { panel->setDepth(usual); });
  panel->setDepth(depth);
}

// Each member is emptied as its object is destroyed, so a second call does nothing and a later
// command makes a new widget.
void TutorialEngine::Lesson::ReleaseWidgets() {
  if (const auto arrow = std::exchange(tr_arrow_, {})) arrow->object()->destroy();
  if (const auto hand = std::exchange(tr_hand_, {})) hand->object()->destroy();
  if (const auto window = std::exchange(tr_window_, {})) window->object()->destroy();
}

// ---- the engine

TutorialEngine::TutorialEngine(std::span<const qk::Command> commands)
    : gsQScriptEngine(commands), lesson(std::make_unique<Lesson>()) {}
TutorialEngine::~TutorialEngine() = default;

void TutorialEngine::Recover() {
  using btl::InGame;
  lesson->listening.drop();
  lesson->buttons.allowAgain();
  UIDialogHolder::Instance()->SetInvalidTap(false);
  if (!InGame::Game) return;
  // The flags tell the script's doing from others': a battle paused for another reason stays
  // paused.
  if (lesson->hasStoppedTheFoes) InGame::Game->IsEnemyAIEnabled = true;
  if (lesson->hasStoppedTheClock && InGame::IsPlayMode()) InGame::Game->SetPause(false);
}
