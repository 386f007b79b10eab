/*
 * Plays the tutorial by looking at the screen and pressing what it asks for. followUntil runs the
 * game frame by frame and now and then calls step, which tries one way to go on after another
 * until one of them acts. Nothing is remembered between steps: each looks afresh at dialogs,
 * window, hand and arrow.
 */
#include "tests/tools/Pupil.h"

#include "app/scene/bsSceneManager.h"
#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "engine/scene/World.h"
#include "engine/touch/Input.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Sprite.h"
#include "game/tutorial/TutorialWidgets.h"
#include "tests/tools/Sight.h"
#include "ui/view/cmnUIManager.h"

namespace {

Vec2 onTheScreen(Vec3 world) { return cmnUIManager::Cam2d()->get<Camera>()->toScreen(world); }

// Compares the distance from the plate's position with half its size, so that position is taken as
// the middle. On a plate 400 wide a point 199 to the side is covered, one at 200 is not.
bool liesUnder(const UITutorialWindow& window, Vec3 world) {
  const auto plate = window.InUse();
  const Vec2 way = world.xy() - plate->worldPosition().xy(), size = plate->get<Sprite>()->size();
  return std::abs(way.x) < size.x / 2 && std::abs(way.y) < size.y / 2;
}

}  // namespace

int Pupil::counter() { return gdUserData::General().TutorialInit(); }

void Pupil::comeHome() { bsSceneManager::Instance()->Request(bsScene::HOME); }

void Pupil::followUntil(const std::function<bool()>& condition, int frames) {
  constexpr int thinking = 12;  // frames between two taps
  for (int frame = 1; !condition(); ++frame) {
    if (frame > frames) game_.fail("the tutorial doesn't go on after step " + std::to_string(counter()));
    // Steps are tried in passes 12, 24, 36 and so on. A pass whose step has acted runs no further
    // frame here, so the limit counts passes and not exact frames.
    if (frame % thinking != 0 || !step()) game_.frames();
  }
}

bool Pupil::step() {
  constexpr std::string_view obvious[] = {"btn_select1",
                                          "win_serif/window/window_bg",
                                          "win_select2/window/window_bg",
                                          "ui_avatar_make(Clone)/btn_ok",
                                          "btn_attack",
                                          "ui_single_result01(Clone)/btn_next/btn00_m"};
  // The first that acts ends the chain, so one step never does two things. The obvious buttons
  // come last, for when no dialog or lesson leads.
  return closeDialog() || followTheLesson() || sendTheLantern() ||
         std::ranges::any_of(obvious, [this](std::string_view path) { return tapIfReached(path); });
}

bool Pupil::closeDialog() {
  const auto dialog = sight::frontDialog();
  if (!dialog) return false;
  // The order matters: the arrow to the next page comes before the buttons after it, so that pages
  // are turned first.
  for (const char* name : {"btn_arrow_r", "btn_dialog_r", "btn_dialog_c", "btn_close"})
    for (const sight::Target& target : sight::targets())
      if (target.object == dialog->findInChildren(name)) return game_.press(target.point), true;
  return false;
}

bool Pupil::followTheLesson() {
  const auto gui = cmnUIManager::Cam2d();
  const auto window = gui->getInChildren<UITutorialWindow>(false);
  const auto pointer = gui->getInChildren<UITutorialArrow>(false);
  if (!pointer && !(window && window->IsUnread())) return false;
  if (window && pointer && liesUnder(*window, pointer->Tip()))
    game_.fail("the window covers what is pointed at");
  if (onLed) onLed(window ? sight::textOf(*window->object()) : "");
  // An unread window goes first, even if something is pointed at. Past this branch there must be a
  // pointer, because the check above has returned when there is neither.
  if (window && window->IsUnread())
    game_.press(onTheScreen(window->InUse()->worldPosition()));
  else if (!carry())
    game_.press(onTheScreen(pointer->Tip()));
  return true;
}

// From the hand to the arrow, when both are there. Lists let go only of what sets off sideways.
bool Pupil::carry() {
  const auto hand = game_.find("tutorial_hand(Clone)"), arrow = game_.find("tutorial_arrow(Clone)");
  if (!hand->isActiveInTree() || !arrow->isActiveInTree()) return false;
  const Vec2 from = onTheScreen(hand->get<UITutorialArrow>()->Tip()),
             to = onTheScreen(arrow->get<UITutorialArrow>()->Tip());
  Input::get().fingerDown(1, from);
  for (const Vec2 point : {from - Vec2{20, 0}, to}) {
    Input::get().fingerMoved(1, point);
    // Frames run between the moves, so that the game meets each point on its own.
    game_.frames(2);
  }
  Input::get().fingerUp(1, to);
  game_.frames(2);
  return true;
}

bool Pupil::sendTheLantern() {
  if (!game_.find("View/lumoskry/…/invitation")->isActiveInTree() && !game_.find("ui_lumoskry(Clone)"))
    return false;
  game_.press({20, 360});
  return true;
}

bool Pupil::tapIfReached(std::string_view path) {
  if (!game_.reaches(path)) return false;
  game_.tap(path);
  return true;
}
