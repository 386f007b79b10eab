// The roster: all members of one team.
#include "engine/layout/Grid.h"
#include "game/battle/hud/windows/Windows.h"

namespace btl {
namespace {

struct MemberRow : UIComponentBase {
  Get<Label> name{this, "name_value"};
  Get<Label> power{this, "value"};
  Get<Label> online{this, "Label_online"};
  Get<Label> offline{this, "Label_offline"};
  Get<Picture> face{this, "texture"};
  Add<UICommonButton> detail{this, "btn_detail"};

  void show(const CBattleAvatarInfo& avatar) {
    name->setText(avatar.name);
    showNumber(power, InGame::battle()->getClientInfo_cache(1, avatar.avatarID).btl_power);
    face->setTexture(InGame::StackManager->GetFaceTexture(avatar.avatarID));
    online->setEnabled(avatar.online);
    offline->setEnabled(!avatar.online);
  }
};

class UITeamInfoDialog : public BattleWindow {
 public:
  void Init(ETeamID team) {
    OnTap("btn_enter", [this] { Close(); });
    title->setText(InGame::battle()->getTeamInfo(team).name);
    // Rows are numbered from 0 with two digits, memberinfo_00 first. The first number the layout
    // lacks ends the loop, so members beyond its rows are left out.
    for (int i = 0; const auto& member : InGame::CM->getTeam(team)) {
      const auto found = grid->object()->find(formatText("memberinfo_{0:D2}", i++));
      if (!found) break;
      found->setActive(true);
      const auto row = found->add<MemberRow>();
      row->show(member->Avatar());
      // The id is captured by value because the tap comes long after this loop. The tap only notes
      // the choice and closes; OnClosed opens the detail.
      row->detail->SetCallback([this, id = member->avatarID] {
        detail_avatarID = id;
        Close();
      });
    }
    grid->reposition();
  }

 private:
  // Zero means the roster was closed without a choice. Otherwise the roster is pushed as the
  // dialog to come back to, before the detail opens.
  void OnClosed() override {
    if (!detail_avatarID) return;
    InGame::Dialog->PushBeforeDialog(BattleDialog::BeforeDialog::TeamInfo);
    InGame::Dialog->OpenUnitDetail(detail_avatarID);
  }

  Get<Label> title{this, "guildinfo_title"};
  Get<Grid> grid{this, "memberlist_view/grid"};
  std::int64_t detail_avatarID = 0;
};

}  // namespace

// Does nothing outside the normal state, and then lastTeamID keeps its old value as well. Layout 0
// is for the user's own team, 1 for the other.
void BattleDialog::OpenTeamInfoDialog(ETeamID teamID) {
  if (!InGame::UI->IsNormalState()) return;
  lastTeamID = teamID;
  const Template& layout = InGame::Variables->guildinfo[BattleData::IsUserTeam(teamID) ? 0 : 1];
  if (const auto window = BattleWindow::Open<UITeamInfoDialog>({layout})) window->Init(teamID);
}

}  // namespace btl
