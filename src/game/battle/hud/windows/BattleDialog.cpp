#include "game/battle/hud/windows/BattleDialog.h"

#include "engine/ui/Camera.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/windows/UIMenu.h"

namespace btl {
namespace {

// Lights up while somebody in the rear asks for the player's place.
class BattleUITradeNotice : public Component {
 public:
  void update() override {
    using Member = CChangeAvatarInfos::CChangeAvatarInfo;
    const auto battle = InGame::battle();
    const auto others = battle->getChangeRequestInfo(battle->getUserAvatarID()).requests;
    object()->child(0)->setActive(std::ranges::any_of(
        others, [](const Member& other) { return other.eIconType >= Member::EIconType::eRequest_Online; }));
  }
};

}  // namespace

void BattleDialog::Init() {
  // A cut-in hides the HUD, and in the arena one may begin behind the open menu.
  InGame::Variables->menuWindow->setParent(InGame::Variables->guiCamera->object());
  menu = InGame::Variables->menuWindow->add<UIMenu>();
  InGame::Variables->btlGvG->find("top_anchor/trade_notice")->add<BattleUITradeNotice>();
}

void BattleDialog::PopBeforeDialog() {
  if (beforeStack.empty()) return;
  const BeforeDialog before = beforeStack.back();
  beforeStack.pop_back();
  before == BeforeDialog::TeamInfo ? OpenTeamInfoDialog(lastTeamID) : OpenUnitDetail(lastAvatarID);
}

void BattleDialog::OpenCloseMenu() { menu->OpenClose(); }

void BattleDialog::CloseMenu() {
  InGame::UI->CloseCommandMenus();
  CloseCardDialog();
}

void BattleDialog::CloseAllWindows() {
  ClearBeforeDialog();
  if (menu) menu->Close();
  BattleWindow::CloseAll();
}

}  // namespace btl
