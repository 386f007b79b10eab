// With whom the player goes into guild battles: the choice of the avatar, and that of the card.
#include "data/gdUserDataAvatar.h"
#include "game/avatars/UIAvatarCarousel.h"
#include "game/avatars/UIAvatarUtility.h"
#include "game/avatars/status/UIAvatarTop.h"
#include "game/cards/UISpCardPicker.h"
#include "game/guild/UIGuildViewBase.h"
#include "protocol/GuildBattle.h"

namespace {

// Both ways out lead to the guild's home, and one saves the choice.
class UIGuildPartyView : public UIGuildViewBase {
 protected:
  // Sends the choice and tells whether it was accepted. It is called only while HasUnsaved() is
  // true.
  virtual Task<bool> save() = 0;

  // Without a change no request is sent and the way leads straight home. When saving fails the
  // player stays on the screen with the choice still unsaved, so that the same button can try
  // again.
  Task<> decide() {
    if (HasUnsaved() && !co_await save()) co_return;
    LeadOn(View::UIGuildHomeView);
  }

 private:
  BackMode BackButtonMode() const override { return BackMode::Original; }
  // Saves nothing itself, unlike decide().
  void OnBackButtonMethod() override { Holder()->ChangeView(View::UIGuildHomeView); }
};

// ---- the avatar

struct UIGuildAvatarSelect : UIAvatarTop {
  void OnStart() override { _status->SetVisibleBG(true); }
};
PART(UIGuildAvatarSelect);

struct UIGuildAvatarSelectLeft : UIAvatarCarousel {};
PART(UIGuildAvatarSelectLeft);

class UIGuildAvatarSelectView : public UIGuildPartyView, public UIAvatarUtility::AvatarScreen {
  // It is 0 until the carousel has reported its first avatar.
  int _active_slot = 0;  // the number of the avatar in the middle
  bool IsUpdateGuildAvatar = false;

  int GetAvatarActiveSlot() const override { return _active_slot; }
  int GetAvatarActiveSlotIndex() const override { return UIAvatarCarousel::PlaceOf(_active_slot); }

  // The avatars' files are downloaded before LoadAvatars() needs them, and both are done before
  // the base class goes on to show the screen.
  Task<> Load() override {
    gsDownload::Gather gather;
    gsDownload::UtilGatherAddUserDataAvatar(gather);
    co_await gsDownload::CheckAndDownload(gather);
    UIAvatarUtility::LoadAvatars();
    co_await UIGuildPartyView::Load();
  }

  void OnGuildStart() override {
    gsSound::PlaySE(SE::SE_UI_OPEN);
    // Both are reset before the carousel reports anything. With a number left from an earlier
    // visit, the first report could pass for a change by the player.
    _active_slot = 0;
    IsUpdateGuildAvatar = false;
    // Without an avatar there is nothing to choose: no part is shown, and no change can arise.
    if (gdUserData::Avatar().Character.empty()) return;

    const auto status = Show<UIGuildAvatarSelect>(Resource::ui_avatar_top);
    const auto carousel = Show<UIGuildAvatarSelectLeft>(Resource::ui_guild_avatar_select_left);
    status->Enter(gdTable::GetString(Text::VIEWCOMMENT_GuildAvatarSelect));
    // The first report only fills in the number. If the screen opens on avatar 1, the slot goes
    // from 0 to 1 and nothing is unsaved; a turn to 2 sets the flag. Turning back to 1 does not
    // clear it, so the player is still asked on leaving.
    carousel->OnSlot = [this, status](const gdAvatar& avatar) {
      if (_active_slot != 0 && _active_slot != avatar.avatar_no) IsUpdateGuildAvatar = true;
      _active_slot = avatar.avatar_no;
      status->UpdateInfo(&avatar, true);
    };
    carousel->OnDecide = [this](const gdAvatar&) { run(decide()); };
    // Comes last, so that both callbacks are in place when the carousel opens on the registered
    // avatar.
    carousel->FadeIn(guild().PartyGvG.avatar_no);
  }

  bool HasUnsaved() const override { return IsUpdateGuildAvatar; }
  Task<bool> save() override {
    return Connect(netSeqGuildAvatar::Ask({static_cast<std::uint8_t>(_active_slot)}));
  }
};
PART(UIGuildAvatarSelectView);

// ---- the card

struct UIGuildSpecialCardSelect : UISpCardPicker {};
PART(UIGuildSpecialCardSelect);

class UIGuildSpecialCardSelectView : public UIGuildPartyView {
  Ref<UIGuildSpecialCardSelect> uiScriptMain;

  // Adds the pictures of the player's cards to what is downloaded for the screen.
  void GatherShown(gsDownload::Gather& gather) const override {
    gsDownload::UtilGatherAddUserDataSpCard(gather);
  }

  void OnGuildStart() override {
    const std::uint16_t carried = guild().PartyGvG.spcard_id;
    uiScriptMain = Show<UIGuildSpecialCardSelect>(Resource::ui_guild_card_select);
    uiScriptMain->DetailMode = UISpCardDialog::Mode::Guild;
    // The card's number is not needed here, as save() asks the picker for it.
    uiScriptMain->OnDecide = [this](std::uint16_t) { run(decide()); };
    // Saved and tried start out as the same card, so the picker has no change to report until
    // another is chosen. A carried card of 0 means that there is none.
    uiScriptMain->Init({.saved = carried, .tried = carried}, Text::VIEWCOMMENT_GuildSpecialCardSelect);
    gsSound::PlaySE(SE::SE_UI_OPEN);
  }

  // The picker does not exist until OnGuildStart() has run; until then nothing can be unsaved.
  bool HasUnsaved() const override { return uiScriptMain && uiScriptMain->HasChanged(); }
  Task<bool> save() override { return Connect(netSeqGuildSpcard::Ask({uiScriptMain->Chosen()})); }
};
PART(UIGuildSpecialCardSelectView);

}  // namespace
