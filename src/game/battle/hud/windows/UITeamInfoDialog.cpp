// The roster: all members of one team.
#include "engine/layout/Grid.h"
#include "game/battle/hud/windows/Windows.h"

namespace btl {
namespace {

struct MemberRow : UIComponentBase {
  Ref<Label> name, power, online, offline;
  Ref<Picture> face;
  Ref<UICommonButton> detail;

  const Bindings& GetInitialData() const override {
    using Self = MemberRow;
    static const Bindings all{
        Bind::get("name_value", &Self::name),     Bind::get("value", &Self::power),
        Bind::get("Label_online", &Self::online), Bind::get("Label_offline", &Self::offline),
        Bind::get("texture", &Self::face),        Bind::add("btn_detail", &Self::detail),
    };
    return all;
  }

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
    for (int i = 0; const auto& member : InGame::CM->getTeam(team)) {
      const auto found = grid->object()->find(formatText("memberinfo_{0:D2}", i++));
      if (!found) break;
      found->setActive(true);
      const auto row = found->add<MemberRow>();
      row->show(member->Avatar());
      row->detail->SetCallback([this, id = member->avatarID] {
        detail_avatarID = id;
        Close();
      });
    }
    grid->reposition();
  }

  const Bindings& GetInitialData() const override {
    static const Bindings all{Bind::get("guildinfo_title", &UITeamInfoDialog::title),
                              Bind::get("memberlist_view/grid", &UITeamInfoDialog::grid)};
    return all;
  }

 private:
  void OnClosed() override {
    if (!detail_avatarID) return;
    InGame::Dialog->PushBeforeDialog(BattleDialog::BeforeDialog::TeamInfo);
    InGame::Dialog->OpenUnitDetail(detail_avatarID);
  }

  Ref<Label> title;
  Ref<Grid> grid;
  std::int64_t detail_avatarID = 0;
};

}  // namespace

void BattleDialog::OpenTeamInfoDialog(ETeamID teamID) {
  if (!InGame::UI->IsNormalState()) return;
  lastTeamID = teamID;
  const Template& layout = InGame::Variables->guildinfo[BattleData::IsUserTeam(teamID) ? 0 : 1];
  if (const auto window = BattleWindow::Open<UITeamInfoDialog>({layout})) window->Init(teamID);
}

}  // namespace btl
