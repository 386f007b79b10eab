/*
 * Shows the waiting time before a battle, with a button to leave and a note on the watchers, both
 * hidden in PvP.
 */
#include "game/battle/hud/gauges/UIWaiting.h"

#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "game/battle/core/scene/InGame.h"
#include "ui/widgets/UICommonButton.h"

namespace btl {

UIWaiting::UIWaiting() {
  label.bind(this, "Label_time");
  leave_.bind(this, "Button");
}

void UIWaiting::OnAwake() {
  leave_->SetCallback([] { InGame::Game->SetEscape(); });
  leave_->SetActive(!BattleData::IsPvP());
  object()->find("watchers")->setActive(!BattleData::IsPvP());  // there the opponents are waiting
}

// Minutes, seconds and hundredths, each cut off and not rounded: 75.5 gives 01:15:50. There are no
// hours, so 3700 seconds read 61:40:00.
void UIWaiting::SetUntilTime(float untilSec) {
  const int whole = static_cast<int>(untilSec);
  const int hundredths = static_cast<int>((untilSec - static_cast<float>(whole)) * 100);
  label->setText(formatText("{0:D2}:{1:D2}:{2:D2}", whole / 60, whole % 60, hundredths));
}

}  // namespace btl
