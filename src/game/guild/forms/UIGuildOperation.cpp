// The ways into a guild, and for a member the way out.
#include "game/guild/UIGuildViewBase.h"
#include "protocol/Guild.h"

namespace {

// Runs two screens on one panel, which both views load from the same resource. As the panel wakes
// it wires the buttons that merely change the view. Each view's OnGuildStart then adds what
// differs: the entry view hides the group of the third button, and the withdrawal view gives that
// button its callback. The callback asks for confirmation, sends the exit request and leaves with
// a message only if the request succeeds.
struct UIGuildOperation : UIBase {
  Add<UICommonButton> buttonCreateNew{this, "subwin_00/btn_ok"};
  Add<UICommonButton> buttonGuildTransfers{this, "subwin_01/btn_ok"};
  Add<UICommonButton> buttonGuildIndependents{this, "subwin_02/btn_ok"};
  Get<SceneObject> objIndependentsButton{this, "subwin_02"};
  Add<UICommonButton> buttonGuildHome{this, "anchor_btn_01/btn00_s_01"};

  void OnAwake() override {
    UIGuildViewBase::LeadsTo(buttonCreateNew, View::UIGuildCreateNewView);
    UIGuildViewBase::LeadsTo(buttonGuildTransfers, View::UIGuildSearchView);
    UIGuildViewBase::LeadsTo(buttonGuildHome, View::UIGuildHomeView);
  }
};
PART(UIGuildOperation);

class UIGuildEntryView : public UIGuildViewBase {
  void OnGuildStart() override {
    const auto panel = Show<UIGuildOperation>(Resource::ui_guild_leave);
    panel->SetPageGuide(Text::VIEWCOMMENT_GuildEntry);
    panel->objIndependentsButton->setActive(false);
  }
};
PART(UIGuildEntryView);

class UIGuildWithdrawalView : public UIGuildViewBase {
  bool HasSomethingToShow() const override { return guild().IsGuildAffiliation(); }

  void OnGuildStart() override {
    const auto panel = Show<UIGuildOperation>(Resource::ui_guild_leave);
    panel->SetPageGuide(Text::VIEWCOMMENT_GuildWithdrawal);
    panel->buttonGuildIndependents->SetCallback([this] { run(SeqConnectGuildExit()); });
    gsSound::PlaySE(SE::SE_UI_OPEN);
  }

  Task<> SeqConnectGuildExit() {
    // A copy, taken before the first wait, so the closing message can still name the guild
    // whatever the exit request does to the store.
    const std::string guildName = guild().Name();
    if (!co_await Confirm({Dialog::GUILD_WITHDRAWAL_GUILD_WITHDRAWAL_CONFIRM, {guildName}})) co_return;
    if (co_await Connect(netSeqGuildExit::Ask({guild().GuildId()})))
      co_await LeaveWith({Dialog::GUILD_WITHDRAWAL_GUILD_WITHDRAWAL, {guildName}});
  }
};
PART(UIGuildWithdrawalView);

}  // namespace
