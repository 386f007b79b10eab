// The choice of the avatar that leads the edited party.
#include "game/Screens.h"
#include "game/avatars/UIAvatarCarousel.h"
#include "game/avatars/UIAvatarTopPageGuide.h"
#include "game/units/party/PartyEdit.h"

namespace {

struct UIPartyAvatarSelect : UIBase {
  Ref<UIAvatarTopPageGuide> _pageGuide;

  const Bindings& GetInitialData() const override {
    static const Bindings all{Bind::add("page_guide", &UIPartyAvatarSelect::_pageGuide)};
    return all;
  }
  void OnAwake() override { _pageGuide->SetLabel(gdTable::GetString(Text::VIEWCOMMENT_PartyAvatarSelect)); }

  void UpdateInfo(const gdAvatar&) {}  // its window has no status panel yet
};
PART(UIPartyAvatarSelect);

struct UIPartyAvatarSelectLeft : UIAvatarCarousel {};
PART(UIPartyAvatarSelectLeft);

class UIPartyAvatarSelectView : public UIPartyEditView {
  int _active_slot = 0;  // the number of the avatar in the middle

  void OnStart() override {
    if (!edit()) return Holder()->BackViewSoon();
    if (gdUserData::Avatar().Character.empty()) return;
    if (edit()->party.avatar_no) _active_slot = edit()->party.avatar_no;

    const auto status = Show<UIPartyAvatarSelect>(Resource::ui_avatar_top);
    const auto carousel = Show<UIPartyAvatarSelectLeft>(Resource::ui_guild_avatar_select_left);
    carousel->OnSlot = [this, status](const gdAvatar& avatar) {
      _active_slot = avatar.avatar_no;
      status->UpdateInfo(avatar);
    };
    carousel->OnDecide = [this](const gdAvatar& avatar) {
      if (!Holder()->BackView()) return;
      if (!edit()) return;
      edit()->party.avatar_no = static_cast<std::uint8_t>(avatar.avatar_no);
      gsSound::PlayPartyEditVoice(edit()->party, Table::eID_UnitVoice::Decided, -1);
    };
    carousel->FadeIn(_active_slot);
  }
};
PART(UIPartyAvatarSelectView);

}  // namespace
