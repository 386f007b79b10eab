/*
 * Judges the picture that is on the screen now by reading the live scene, and keeps nothing
 * between calls. shownPart turns a widget's own rectangle into screen pixels and cuts it down to
 * what its camera and panel let through; reach then asks the touch router for a point in that part
 * which really hits the object. targets lists the areas where such a point exists. flaws goes over
 * labels, sprites and buttons with the same two helpers, and isCovered excuses the buttons that
 * something else rightly lies over.
 */
#include "tests/tools/Sight.h"

#include "engine/content/Resources.h"
#include "engine/layout/UIScrollViewEx.h"
#include "engine/scene/World.h"
#include "engine/touch/DragObject.h"
#include "engine/touch/PopupList.h"
#include "engine/touch/TextInput.h"
#include "engine/touch/TouchArea.h"
#include "engine/touch/TouchRouter.h"
#include "engine/touch/UIButtonEx.h"
#include "engine/ui/Area.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Sprite.h"
#include "game/story/UIAdvView.h"
#include "game/tutorial/TutorialWidgets.h"
#include "ui/dialog/UIModalBase.h"

namespace sight {
namespace {

constexpr float leastAlpha = 0.05f;  // of what counts as shown
constexpr int leastLetters = 12;     // a text that has to shrink below this size doesn't fit

template <class T>
std::vector<Ref<T>> allActive() {
  // The Refs are gathered into a list of its own, with roots in the world's order. Components that
  // are switched off, or stand on an inactive object, are left out here.
  std::vector<Ref<T>> all;
  for (const auto& root : World::get().roots())
    for (const auto& found : root->getAllInChildren<T>(false))
      if (found->isActiveAndEnabled()) all.push_back(found);
  return all;
}

// The result is an upright box around the transformed rectangle, so a turned object takes up more
// room than it fills. The camera isn't checked here; shownPart has to do that first.
Rect onScreen(const SceneObject& object, const Rect& own) {
  return boundsOf(Painter::get().cameraOf(object)->view() * object.transform(), own);
}

// The part of the screen in which it can be seen.
Rect windowOf(const SceneObject& object) {
  const auto camera = Painter::get().cameraOf(object);
  // A panel that clips has a window in world space, which goes through the same camera before it
  // is cut with the viewport. A panel without one leaves the whole viewport.
  const auto clip = Painter::get().panelOf(object)->worldWindow();
  return clip ? overlap(camera->pixelViewport(), boundsOf(camera->view(), *clip)) : camera->pixelViewport();
}

// On the screen; empty when nothing of it is shown.
Rect shownPart(const SceneObject& object, const Rect& own) {
  // This has to come first, as onScreen and windowOf both use the camera without asking.
  if (!Painter::get().cameraOf(object)) return {};
  // An object with no Fading on it or above it counts as fully visible.
  if (const auto fading = object.getInParents<Fading>(); fading && fading->finalAlpha() < leastAlpha)
    return {};
  return overlap(onScreen(object, own), windowOf(object));
}

// Only clipping and fading count: a widget that lies behind another one is still shown.
bool isShown(const Widget& widget) { return !isEmpty(shownPart(*widget.object(), widget.extent())); }

bool holds(const Rect& outer, const Rect& inner, Vec2 slack) {
  return inner.x >= outer.x - slack.x && inner.right() <= outer.right() + slack.x &&
         inner.y >= outer.y - slack.y && inner.top() <= outer.top() + slack.y;
}

// The middle first.
std::optional<Vec2> reach(const SceneObject& object, const Rect& shown) {
  if (isEmpty(shown)) return {};
  // Tries 25 points, a whole row at a time. In a part that starts at x 100 and is 200 wide, the
  // middle row asks at 200, 160, 240, 120 and 280. Only a hit on the object itself counts, not one
  // on a child of it.
  for (const float y : {0.5f, 0.3f, 0.7f, 0.1f, 0.9f})
    for (const float x : {0.5f, 0.3f, 0.7f, 0.1f, 0.9f}) {
      const Vec2 point = Vec2{shown.x, shown.y} + shown.size() * Vec2{x, y};
      if (TouchRouter::get().objectAt(point).get() == &object) return point;
    }
  return {};
}

bool hasGap(std::string_view text) {
  // Only a brace with a digit behind it counts, so "{0}" is found, while "{name}" and a brace at
  // the very end are passed over.
  for (auto at = text.find('{'); at != text.npos; at = text.find('{', at + 1))
    if (at + 1 < text.size() && text[at + 1] >= '0' && text[at + 1] <= '9') return true;
  return false;
}

// One that grows with its text has to stay on the sprite that it stands on.
bool leavesItsBox(const Label& label) {
  const SceneObject& object = *label.object();
  const Rect letters = onScreen(object, label.extent());
  // The room between lines, and an outline, may stick out.
  const float size = static_cast<float>(label.shownFontSize()) * object.transform().yy;
  // Font size 20 at a scale of 0.5 is 10 on the screen, which allows 4 + 5 = 9 pixels above and
  // below. The absolute value keeps the room positive for a mirrored object.
  const Vec2 slack{std::max(4.f, (label.effectSize().x + 2) * object.transform().xx), 4 + std::abs(size) / 2};
  if (!holds(onScreen(object, label.localArea()), letters, slack)) return true;
  const bool grows = label.fit() == TextFit::Grow || label.fit() == TextFit::GrowHeight;
  if (const auto ground = object.parent()->get<Sprite>(); grows && ground)
    if (!holds(onScreen(*ground->object(), ground->localArea()), letters, slack)) return true;
  // What can be scrolled or dragged may stand partly outside, since the player can bring it in.
  const bool canBeMoved = object.getInParents<UIScrollViewEx>() || object.getInParents<DragObject>();
  return !canBeMoved && !holds(windowOf(object), letters, slack);
}

// The first flaw found is the only one told, so the order decides which message a label gets.
const char* flawOf(const Label& label) {
  if (label.object()->getInParents<TextInput>()) return nullptr;  // whatever the player types
  if (hasGap(label.text())) return "has a gap that nothing was put into";
  if (label.isCut()) return "is cut";
  // A label made at 24 may shrink to 12 but not to 11; one made at 10 is measured against its own
  // 10.
  if (label.shownFontSize() < std::min(leastLetters, label.fontSize()))
    return "has shrunk too far to be read";
  return leavesItsBox(label) ? "leaves its box" : nullptr;
}

// By a list that has dropped down, a window of the battle, a dialog, or a tutorial's guard, which stands
// among the dialogs.
bool isCovered(const SceneObject& object, Ref<SceneObject> cover) {
  // One open list excuses every button, wherever the list lies.
  if (std::ranges::any_of(allActive<PopupList>(), [](auto& list) { return list->isOpen(); })) return true;
  // The first shade that is active decides alone, and nothing below is asked: a button on a panel
  // of lower depth is covered, any other is not. With a dialog open, the shades don't count.
  for (const char* path : {"dialog_background", "debug_design/black"})
    if (const auto shade = World::get().find("/_gui2D/_cam2D")->find(path);
        shade->isActiveInTree() && !frontDialog())
      return Painter::get().panelOf(object)->depth() < shade->get<Panel>()->depth();
  const auto own = object.getInParents<UIModalBase>();
  // While a dialog is open, only its own buttons have to be reachable.
  if (const auto dialog = frontDialog()) return !own || own->object() != dialog;
  if (cover && cover->getInParents<UITutorialWindow>()) return true;  // its message waits for a tap anywhere
  const int dialogs = UIModalBackground::Place()->layer();
  if (cover && cover->getInParents<UIAdv>() && !object.getInParents<UIAdv>()) return true;  // a story
  if (cover && cover->layer() == dialogs && object.layer() != dialogs) return true;  // the header's menu
  while (cover && cover != UIModalBackground::Place()) cover = cover->parent();
  // The climb ends at the dialogs' place or runs out above the root. Only the first leaves
  // something in cover, so a button with nothing over it gets no excuse here.
  return bool(cover);
}

}  // namespace

std::string pathOf(const SceneObject& object) {
  return object.parent() ? pathOf(*object.parent()) + "/" + object.name() : object.name();
}

std::string textOf(const SceneObject& object) {
  std::string all;
  for (const auto& label : object.getAllInChildren<Label>(false))
    if (label->isActiveAndEnabled() && !label->text().empty())
      all += (all.empty() ? "" : " ") + label->text();
  return all;
}

Ref<SceneObject> frontDialog() {
  // A missing component or an empty background both end as nothing, but the object at this path
  // has to exist.
  const auto background = World::get().find("DialogHolder/background")->get<UIModalBackground>();
  const auto modal = background ? background->Front() : nullptr;
  return modal ? modal->object() : nullptr;
}

std::vector<Target> targets() {
  std::vector<Target> all;
  for (const auto& area : allActive<TouchArea>())
    if (const auto point = reach(*area->object(), shownPart(*area->object(), area->area())))
      all.push_back({area->object(), *point});
  return all;
}

std::vector<std::string> flaws() {
  std::vector<std::string> all;
  const auto note = [&](const Component& at, const std::string& what) {
    all.push_back(pathOf(*at.object()) + ": " + what);
  };
  for (const auto& label : allActive<Label>())
    if (!label->text().empty() && isShown(*label))
      if (const char* flaw = flawOf(*label)) note(*label, "\"" + label->text() + "\" " + flaw);

  for (const auto& sprite : allActive<Sprite>())
    if (isShown(*sprite) && Resources::get().isCatchAll(sprite->spriteName()))
      note(*sprite, "there is no picture for the sprite \"" + sprite->spriteName() + "\"");

  for (const auto& button : allActive<UIButtonEx>()) {
    const SceneObject& object = *button->object();
    // Relies on each button having a TouchArea on the same object.
    const Rect shown = shownPart(object, object.get<TouchArea>()->area());
    if (isEmpty(shown) || reach(object, shown)) continue;
    // The cover is looked up at the middle only, though reach has already failed at all its
    // points. When nothing is hit there, the message names no cover.
    const auto cover = TouchRouter::get().objectAt(shown.center());
    if (!isCovered(object, cover))
      note(*button, "no finger reaches it" + (cover ? ", \"" + cover->name() + "\" lies over it" : ""));
  }
  return all;
}

}  // namespace sight
