// The player hands a place in front to somebody of the rear, or asks for one.
#include "game/battle/hud/gauges/TrailingBar.h"
#include "game/battle/hud/windows/Windows.h"

namespace btl {
namespace {

using Member = CChangeAvatarInfos::CChangeAvatarInfo;

// One member in the list. The labels and the gauge are searched beneath the button, so the button
// has to be declared before them: members are initialized in the order of their declaration.
struct MemberSlot : UIComponentBase {
  Get<Picture> face{this, "texture"};
  Add<UICommonButton> button{this, "btn_focus"};
  Get<Label> name{button, "name_value"};
  Get<Label> online{button, "online"};
  Get<Label> offline{button, "offline"};
  Get<Slider> gauge{button, "hp_gage"};
  std::int64_t avatarID = 0;

  void show(const Member& member) {
    using enum Member::EIconType;
    avatarID = member.avatarID;
    // Both NPC kinds, asking or not, count as offline. The online label is simply the reverse, so
    // exactly one of the two is lit.
    offline->setEnabled(member.eIconType == eNPC || member.eIconType == eRequest_NPC);
    online->setEnabled(!offline->isEnabled());
    name->setText(member.name);
    face->setTexture(InGame::StackManager->GetFaceTexture(avatarID));
    OnUpdate();
  }

  // The list of members is fixed when the window opens, but HP and death are read anew at each
  // update. A slot can thus be locked, or freed again, while the player is choosing.
  void OnUpdate() override {
    const CBattleAvatarInfo& avatar = InGame::CM->GetAvatar(avatarID);
    gauge->setValue(shareOf(avatar.hp, avatar.max_hp));
    button->setEnabled(!avatar.isDead());  // the fallen can't change places
  }
};

class UIChangeWindow : public BattleWindow {
 public:
  struct SelectState {
    std::int64_t avatarID = 0;
    bool selected = false;        // when everybody is asked for a place
    Ref<SceneObject> memberInfo;  // the slot
  };

  // Returns a copy, so changing it doesn't touch the window's list. An unknown id is logged and
  // gives nothing.
  std::optional<SelectState> GetSelectState(std::int64_t avatarID) const {
    const auto found = std::ranges::find(selectStates, avatarID, &SelectState::avatarID);
    if (found != selectStates.end()) return *found;
    Debug::Log("avatarID Not Found:" + std::to_string(avatarID));
    return {};
  }

  void Init(const CChangeAvatarInfos& changeInfo, bool toFront) {
    // Makes the action for a button. It outlives this call, so target and toFront are copied into
    // it. A target of 0 addresses everybody, and the request carries 2 on the way to the front and
    // 1 otherwise. Without a proxy nothing is sent, yet the window still closes.
    const auto asks = [this, toFront](std::int64_t target) {
      return [=, this] {
        if (const auto proxy = InGame::getProxy())
          proxy->changeRequest(BattleData::UserAvatarID, target, toFront ? 2 : 1);
        Close();
      };
    };
    OnTap("btn_enter", [this] { Close(); });
    OnTap("btn_auto_send", asks(0));
    OnTap("btn_all_send", [this, ask = asks(0)] {
      // Marked before the request goes out, since ask also closes the window.
      for (SelectState& one : selectStates) one.selected = true;
      ask();
    });

    for (int next = 0; const Member& member : changeInfo.requests) {
      // Candidates in front keep the slot of their place there, while those of the rear fill the
      // slots in the order of the list. Slots are named from 1, so place 0 is member_01. A member
      // whose slot isn't in the layout is left out, without a button or an entry in selectStates.
      const int place =
          toFront ? InGame::CM->GetFrontPlaceIdx(member.avatarID, BattleData::UserTeamID) : next++;
      const auto found = object()->findInChildren(formatText("member_0{0}", place + 1));
      if (!found) continue;
      found->setActive(true);
      const auto slot = found->add<MemberSlot>();
      slot->show(member);
      slot->button->SetCallback(asks(member.avatarID));
      selectStates.push_back({member.avatarID, false, found});
    }
    object()->find("nobody")->setActive(changeInfo.requests.empty());
  }

 private:
  std::vector<SelectState> selectStates;
};

}  // namespace

void BattleDialog::OpenChangeWindow() {
  // Only from the normal state, so it never opens over a window that holds the HUD in another one.
  if (!InGame::UI->IsNormalState()) return;
  const CChangeAvatarInfos changeInfo =
      InGame::battle()->getChangeRequestInfo(InGame::battle()->getUserAvatarID());
  // One flag decides the layout, the placing of the slots and the kind of request, so all three
  // have to come from the same changeInfo.
  const bool toFront = changeInfo.eWindowMode == CChangeAvatarInfos::EWindowMode::eRearToForward;
  const BattleVariables& scene = *InGame::Variables;
  if (const auto window =
          BattleWindow::Open<UIChangeWindow>({toFront ? scene.switchFront : scene.switchBack}))
    window->Init(changeInfo, toFront);
}

}  // namespace btl
