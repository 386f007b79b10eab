#pragma once
#include "entities/gdAuraMemory.h"
#include "game/skillblocks/UIAuraViewListBase.h"

// Edits one aura memory. Its working copy outlasts a visit to the screen that sets chips, which finds this
// view in the history.
class UIAuraMemoryEditView : public UIAuraViewListViewBase {
 public:
  gdAuraMemory buff;

  bool IsChange() const;  // the working copy differs from what is stored
  void Discard();         // puts it back as it is stored

  void OnAwake() override;
  void OnStart() override;
  void OnChangeViewPreProcess(int nextView, bool isBack, std::function<void()> changeViewProcess) override;
};
