#pragma once
#include <array>

#include "engine/base/Token.h"
#include "engine/scene/SceneObject.h"

namespace btl {

// Lays out its children. In `CommandOrder` they are the stack's icons: a row from right to left that grows
// denser with the distance from the finger, under which an icon is enlarged and explains itself.
//
//   const Token place = grid->AddReserve();  // while the icon flies to `CalcNextPosition()`
//   grid->AddChild(icon);
class BattleUIGrid : public Component {
 public:
  enum class Arrangement { Horizontal, Vertical, CellSnap, CommandOrder };
  enum class Sorting { None, Alphabetic, Horizontal, Vertical, Custom };
  using Child = Ref<SceneObject>;

  Arrangement arrangement = Arrangement::CommandOrder;
  Sorting sorting = Sorting::Custom;
  std::function<bool(const SceneObject&, const SceneObject&)> onCustomSort;  // whether the first goes first
  Vec2 pivot{0, 1};    // which point of the whole lies on the object: 0 1 is the top left
  int maxPerLine = 0;  // 0: one row
  float cellWidth = 80, cellHeight = 0;
  bool animateSmoothly = true, hideInactive = true, keepWithinPanel = false, stopReposition = false;
  std::function<void()> onReposition;
  // The spacings without a finger on the row and with one: of slot 0, of slot 1, then from the focus outward.
  std::array<int, 11> dist1{0, 56, 45, 32, 28, 26, 24, 15, 12, 9, 6}, dist2 = dist1;

  std::vector<Child> GetChildList() const;  // in their order
  void AddChild(Child child);
  bool RemoveChild(Child child);  // the others close ranks; the caller takes it away

  void SetNextIsEmpty(bool on) { nextIsEmpty = on; }  // slot 0, of what is due now, stays free
  int CalcNextPosition() const;                       // the x of one more, behind all that are announced
  Token AddReserve();

  void Reposition();

  void update() override;

 private:
  int firstSlot() const { return nextIsEmpty ? 1 : 0; }
  bool isEnlarged(int slot) const { return touchIconIdx >= 0 && slot == firstSlot() + touchIconIdx; }
  int spacing(int slot, int count) const;
  void ResetPosition(const std::vector<Child>& list);
  void move(Child child, Vec2 to) const;
  void ConstrainWithinPanel();
  int CalcTouchPoint(int count) const;

  int touchIconIdx = -1;
  int reserveAddCount = 0;
  bool nextIsEmpty = true;
};

}  // namespace btl
