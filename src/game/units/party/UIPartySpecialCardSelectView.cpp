// The choice of the special card that the edited party takes along.
#include "game/Screens.h"
#include "game/cards/UISpCardPicker.h"
#include "game/download/gsDownload.h"
#include "game/units/party/PartyEdit.h"

namespace {

struct UIPartySpecialCardSelect : UISpCardPicker {};
PART(UIPartySpecialCardSelect);

class UIPartySpecialCardSelectView : public UIPartyEditView {
  // Fetches what the player's cards need before the view itself loads.
  Task<> Load() override {
    gsDownload::Gather gather;
    gsDownload::UtilGatherAddUserDataSpCard(gather);
    co_await gsDownload::CheckAndDownload(gather);
    co_await UIView::Load();
  }

  void OnStart() override {
    // Nothing to choose for without an edit behind.
    if (!edit()) return Holder()->BackViewSoon();
    const auto picker = Show<UIPartySpecialCardSelect>(Resource::ui_guild_card_select);
    picker->OnDecide = [this](std::uint16_t spcard_id) {
      // The card is taken over only after the way back was accepted, so a refusal leaves the party
      // unchanged.
      if (edit() && Holder()->BackView()) edit()->party.spcard_id = spcard_id;
    };
    // Hands over the stored and the tried card.
    picker->Init(edit()->Swap(), Text::VIEWCOMMENT_PartySpecialCardSelect);
  }
};
PART(UIPartySpecialCardSelectView);

}  // namespace
