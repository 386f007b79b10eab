#pragma once
#include "engine/ui/Mesh.h"
#include "entities/BasicStatus.h"
#include "ui/UIComponentBase.h"

// The chart of the six Qel levels: a shape over six spokes, 80 long. It stands with the toolkit's `mesh`.
class UIAvatarTopQelHex : public UIComponentBase {
 public:
  using Inert = UIAvatarTopQelHex;
  static constexpr int Hidden = 1000;  // with a level from here on nothing is drawn

  void UpdateInfoHex(const QelStatus& levels);
};
