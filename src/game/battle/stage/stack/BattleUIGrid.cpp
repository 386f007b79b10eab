/*
 * Places an object's children in rows, columns, on the nearest cells or, for the command stack,
 * leftwards with uneven spacings. On a frame with a finger down or an icon still chosen, update()
 * asks CalcTouchPoint for an index; a change goes into touchIconIdx and through Reposition to
 * ResetPosition, which computes targets and hands them to move(). Layout, touch test and
 * CalcNextPosition share spacing(), so the three agree on where a slot lies.
 */
#include "game/battle/stage/stack/BattleUIGrid.h"

#include <algorithm>

#include "engine/motion/Spring.h"
#include "engine/touch/Input.h"
#include "engine/touch/TouchRouter.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Panel.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/hud/windows/BattleDialog.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/stack/UIStackIcon.h"
#include "ui/dialog/UIDialogHolder.h"
#include "ui/dialog/UIModalBackground.h"

namespace btl {
namespace {

// The focus of a row never lies before slot 4, so its first slots stay wide even without a finger.
constexpr int restingFocus = 4, enlargedSpacing = 60;
constexpr float enlargedScale = 1.5f, springStrength = 15;
constexpr float touchLength = 500, touchReach = 50;

// A cell of 0, the default height, leaves the value as it is instead of dividing by it. With a
// cell of 80, 130 becomes 160.
float snapped(float value, float cell) { return cell > 0 ? std::nearbyint(value / cell) * cell : value; }

}  // namespace

std::vector<BattleUIGrid::Child> BattleUIGrid::GetChildList() const {
  std::vector<Child> list;
  for (const auto& child : object()->children())
    if (child->isActive() || !hideInactive) list.emplace_back(*child);
  // Snapped children keep their order in the scene, since each one's place depends on its own
  // position alone.
  if (arrangement == Arrangement::CellSnap) return list;
  // Stable, so children that compare equal keep their order in the scene. Without a sorting, or
  // with Custom and no callback, that holds for the whole list.
  std::ranges::stable_sort(list, [this](const Child& a, const Child& b) {
    switch (sorting) {
      case Sorting::Alphabetic:
        return a->name() < b->name();
      case Sorting::Horizontal:
        return a->position().x < b->position().x;
      case Sorting::Vertical:
        return a->position().y > b->position().y;
      case Sorting::Custom:
        return onCustomSort && onCustomSort(*a, *b);
      default:
        return false;
    }
  });
  return list;
}

// Goes straight to ResetPosition: neither stopReposition nor onReposition plays a part here. An
// inactive child is attached, but gets no slot while hideInactive is set.
void BattleUIGrid::AddChild(Child child) {
  if (!child) return;
  child->setParent(object(), Keep::LocalValues);
  ResetPosition(GetChildList());
}

// Looks only among the listed children, so a hidden one gives false. The child keeps its parent,
// and the next Reposition would count it again if it were still there.
bool BattleUIGrid::RemoveChild(Child child) {
  auto list = GetChildList();
  if (std::erase(list, child) == 0) return false;
  ResetPosition(list);
  return true;
}

// From the slot before it, in a row of so many icons.
int BattleUIGrid::spacing(int slot, int count) const {
  const auto& table = touchIconIdx >= 0 ? dist2 : dist1;
  if (slot < 2) return table[slot];
  if (isEnlarged(slot)) return enlargedSpacing;
  // Untouched, the focus is 4: slots 2 to 7 take table[2], or 45, slot 8 takes 32, slot 9 takes
  // 28, and from slot 15 on it is 6.
  const int focus = std::max(std::min(touchIconIdx, count), restingFocus);
  return table[std::clamp(std::abs(slot - focus) - 1, 2, 10)];
}

int BattleUIGrid::CalcNextPosition() const {
  const int count = static_cast<int>(GetChildList().size());
  const int before = count == 0 && nextIsEmpty ? 0 : count + reserveAddCount;
  int x = 0;
  // The loop includes the slot after the last one taken. With slot 0 in use, two icons, no reserve
  // and no finger, this is 0 + 56 + 45, so x is -101.
  for (int slot = firstSlot(); slot <= firstSlot() + before; ++slot) x -= spacing(slot, count);
  return x;
}

Token BattleUIGrid::AddReserve() {
  ++reserveAddCount;
  // The token may outlive the grid, so it holds a Ref and counts down only if the grid is still
  // there.
  return Token([self = Ref<BattleUIGrid>(this)] {
    if (self) --self->reserveAddCount;
  });
}

void BattleUIGrid::Reposition() {
  if (stopReposition) return;
  ResetPosition(GetChildList());
  if (keepWithinPanel) ConstrainWithinPanel();
  if (onReposition) onReposition();
}

// Takes two passes, as the pivot's shift needs the extent of the whole, known only after the last
// child.
void BattleUIGrid::ResetPosition(const std::vector<Child>& list) {
  const int count = static_cast<int>(list.size());
  const auto cell = [this](int slot, int row) {
    // Outside Horizontal a slot counts downwards and a row sideways: slot 2 of row 1 lies one cell
    // to the right and two down.
    if (arrangement != Arrangement::Horizontal) std::swap(slot, row);
    return Vec2{static_cast<float>(slot) * cellWidth, -static_cast<float>(row) * cellHeight};
  };
  std::vector<Vec2> targets;
  int slot = firstSlot(), row = 0, lastSlot = 0, lastRow = 0, x = 0;
  for (int i = 0; i < count; ++i) {
    const Vec3 now = list[i]->position();
    if (arrangement == Arrangement::CommandOrder) {
      x -= spacing(slot, count);
      targets.push_back({static_cast<float>(x), -static_cast<float>(row) * cellHeight});
      if (const auto icon = list[i]->get<UIStackIcon>()) {
        icon->SetTargetScale(isEnlarged(slot) ? enlargedScale : 1);
        icon->SetDepth(UIStackIcon::depths * (slot == touchIconIdx ? count + 1 : count - i));
      }
    } else if (arrangement == Arrangement::CellSnap) {
      targets.push_back({snapped(now.x, cellWidth), snapped(now.y, cellHeight)});
    } else {
      targets.push_back(cell(slot, row));
    }
    lastSlot = std::max(lastSlot, slot), lastRow = row;
    // With maxPerLine at 0 the line never breaks and row stays 0.
    if (++slot >= maxPerLine && maxPerLine > 0) slot = 0, ++row;
  }
  // Five children in slots 0 to 4 of a horizontal row, 80 apart, with pivot.x at 0.5 are shifted
  // by 160 and so lie from -160 to 160.
  const Vec2 shift = cell(lastSlot, lastRow) * Vec2{pivot.x, 1 - pivot.y};
  for (int i = 0; i < count; ++i) move(list[i], targets[i] - shift);
}

void BattleUIGrid::move(Child child, Vec2 to) const {
  const Vec3 target{to, child->position().z};
  if (animateSmoothly) {
    const auto spring = child->getOrAdd<Spring>();
    spring->strength = springStrength;
    spring->begin(target);
  } else {
    child->get<Spring>()->stop();
    child->setPosition(target);
  }
}

// Where the children don't all fit, the top left ones do.
void BattleUIGrid::ConstrainWithinPanel() {
  const auto panel = object()->parent()->getInParents<Panel>();
  const auto window = panel ? panel->worldWindow() : std::nullopt;
  const auto list = GetChildList();
  if (!window || list.empty()) return;
  const auto xs = std::ranges::minmax(list, {}, [](const Child& child) { return child->worldPosition().x; });
  const auto ys = std::ranges::minmax(list, {}, [](const Child& child) { return child->worldPosition().y; });
  // Positions count here, not sizes. For a window from 0 to 100, children from 50 to 120 move by
  // -20. From -10 to 120 the left edge wins over the right one, and they move by 10.
  const Vec2 shift{std::max(std::min(0.0f, window->right() - xs.max->worldPosition().x),
                            window->x - xs.min->worldPosition().x),
                   std::min(std::max(0.0f, window->y - ys.min->worldPosition().y),
                            window->top() - ys.max->worldPosition().y)};
  object()->setWorldPosition(object()->worldPosition() + Vec3{shift, 0});
}

// The index of the icon under the finger, or -1.
int BattleUIGrid::CalcTouchPoint(int count) const {
  if (!Input::get().touchHeld() || !InGame::UI || !InGame::UI->IsNormalState() ||
      UIModalBackground::Instance()->Front() ||
      UIDialogHolder::Instance()->GetInvalidTap()->object()->find("InvalidTap")->isActive())
    return -1;
  const Vec3 world = InGame::Variables->guiCamera->toWorld(Input::get().touches().front().position);
  // In the grid's own space, where the row runs from 0 towards negative x, so the limits and
  // spacings below apply directly.
  const Vec2 finger = object()->transform().inverse()(world.xy());
  if (finger.x < -touchLength || finger.x > 0 || std::abs(finger.y) > touchReach) return -1;

  const auto isRightOf = [&](int x) { return finger.x >= static_cast<float>(x); };
  // Here edge is the place of the previous slot, and the border between two slots lies halfway.
  // With slot 0 free and three icons at -56, -101 and -146, a finger at -70 is right of -78 and
  // gives icon 0; right of -28 it gives -1. The last icon reaches half a spacing beyond its
  // middle.
  for (int i = 0, edge = 0; i < count; ++i) {
    const int width = spacing(firstSlot() + i, count);
    if (isRightOf(edge - width / 2)) return i - 1;
    if (i == count - 1 && isRightOf(edge - 3 * width / 2)) return i;
    edge -= width;
  }
  // Further left than the last icon, the finger keeps the one it had, within the list. An empty
  // row gives -1, so update() never indexes an empty list.
  return std::min(touchIconIdx, count - 1);
}

void BattleUIGrid::update() {
  // After the finger has lifted, the index is still set, so one more pass resets it to -1 and
  // closes the gap.
  if (touchIconIdx < 0 && !Input::get().touchHeld()) return;
  const auto list = GetChildList();
  const int touched = CalcTouchPoint(static_cast<int>(list.size()));
  // The new index must be stored before Reposition, since the spacings and scales are computed
  // from it.
  if (std::exchange(touchIconIdx, touched) == touched) return;
  Reposition();
  if (touched < 0) return;
  // What opens now lies under the finger, and a tap on its backdrop would close it.
  TouchRouter::get().useUp(Input::get().touches().front().finger);
  const auto icon = list[touched]->get<UIStackIcon>();
  if (!icon || icon->IsEmptyIcon()) return InGame::Dialog->CloseInfoDialogs();
  // Comes before OnTouchIcon, which makes the new owner blink; the other way round it would be
  // switched off again.
  InGame::CM->AllThreatBlinkOff();
  icon->OnTouchIcon();
}

}  // namespace btl
