// The choice of the avatar that leads the edited party.
#include "data/gdUserDataAvatar.h"
#include "game/Screens.h"
#include "game/avatars/UIAvatarCarousel.h"
#include "game/avatars/UIAvatarUtility.h"
#include "game/avatars/status/UIAvatarTop.h"
#include "game/units/party/PartyEdit.h"

namespace {

struct UIPartyAvatarSelect : UIAvatarTop {};
PART(UIPartyAvatarSelect);

struct UIPartyAvatarSelectLeft : UIAvatarCarousel {};
PART(UIPartyAvatarSelectLeft);

class UIPartyAvatarSelectView : public UIPartyEditView, public UIAvatarUtility::AvatarScreen {
  int _active_slot = 0;  // the number of the avatar in the middle

  int GetAvatarActiveSlot() const override { return _active_slot; }
  int GetAvatarActiveSlotIndex() const override { return UIAvatarCarousel::PlaceOf(_active_slot); }

  void OnStart() override {
    // There may be no edit behind this screen, and then it has nothing to choose for.
    if (!edit()) return Holder()->BackViewSoon();
    if (gdUserData::Avatar().Character.empty()) return;
    // Without an avatar in the party, the carousel is given 0.
    if (edit()->party.avatar_no) _active_slot = edit()->party.avatar_no;

    const auto status = Show<UIPartyAvatarSelect>(Resource::ui_avatar_top);
    const auto carousel = Show<UIPartyAvatarSelectLeft>(Resource::ui_guild_avatar_select_left);
    status->Enter(gdTable::GetString(Text::VIEWCOMMENT_PartyAvatarSelect));
    // Keeps the number in step with the carousel, as GetAvatarActiveSlot and the index derive from
    // it.
    carousel->OnSlot = [this, status](const gdAvatar& avatar) {
      _active_slot = avatar.avatar_no;
      status->UpdateInfo(&avatar, true);
    };
    carousel->OnDecide = [this](const gdAvatar& avatar) {
      // Goes back first: if the view refuses to be left, the party stays as it was.
      if (!Holder()->BackView()) return;
      // Looked up again after the change of view, because a pointer from Behind mustn't be kept.
      if (!edit()) return;
      edit()->party.avatar_no = static_cast<std::uint8_t>(avatar.avatar_no);
      gsSound::PlayPartyEditVoice(edit()->party, Table::eID_UnitVoice::Decided, -1);
    };
    // Comes last, when both callbacks are in place.
    carousel->FadeIn(_active_slot);
  }
};
PART(UIPartyAvatarSelectView);

}  // namespace
