// The header of the home screen: who plays.
#include <algorithm>

#include "data/gdUserGeneral.h"
#include "engine/touch/Slider.h"
#include "entities/LevelProgress.h"
#include "game/Screens.h"
#include "ui/view/UIHeader.h"

namespace {

// Shows the player's name, rank and progress to the next rank. The labels are filled once at the
// start and again whenever the user data report a change of one of the three.
struct UIHeaderHome : UIHeader {
  UIHeaderHome() : UIHeader(0, 1) {}

  Get<Label> labelName_{this, "anchor/user/name/label_name"};
  Get<Label> labelRank_{this, "anchor/user/rank/label_numrank"};
  Get<Slider> sliderExp_{this, "anchor/user/exp"};

  void OnStart() override {
    gdUserGeneral& player = gdUserData::General();
    for (Event<>* changed : {&player.onUserNameChanged, &player.onRankChanged, &player.onExpChanged})
      changed->subscribe(this, [this] { show(); });
    // The events tell only of changes, so the first values are drawn here.
    show();
  }

  void show() {
    const gdUserGeneral& player = gdUserData::General();
    labelName_->setText(player.PlayerName());
    // The label stays between 1 and the top rank: a rank of 0 reads 1.
    labelRank_->setText(std::to_string(std::clamp(player.PlayerRank(), 1u, RankProgress::topRank)));
    sliderExp_->setValue(rankProgress(player.PlayerRank(), player.Exp()).fraction());
  }
};
PART(UIHeaderHome);

}  // namespace
