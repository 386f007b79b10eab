// The ways into a guild, and for a member the way out.
#include "game/guild/UIGuildViewBase.h"
#include "protocol/Guild.h"

namespace {

struct UIGuildOperation : UIBase {
  Ref<UICommonButton> buttonCreateNew, buttonGuildTransfers, buttonGuildIndependents, buttonGuildHome;
  Ref<SceneObject> objIndependentsButton;

  const Bindings& GetInitialData() const override {
    using Self = UIGuildOperation;
    static const Bindings all{
        Bind::add("subwin_00/btn_ok", &Self::buttonCreateNew),
        Bind::add("subwin_01/btn_ok", &Self::buttonGuildTransfers),
        Bind::add("subwin_02/btn_ok", &Self::buttonGuildIndependents),
        Bind::get("subwin_02", &Self::objIndependentsButton),
        Bind::add("anchor_btn_01/btn00_s_01", &Self::buttonGuildHome),
    };
    return all;
  }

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
    const std::string guildName = guild().Name();
    if (!co_await Confirm({Dialog::GUILD_WITHDRAWAL_GUILD_WITHDRAWAL_CONFIRM, {guildName}})) co_return;
    if (co_await Connect(netSeqGuildExit::Ask({guild().GuildId()})))
      co_await LeaveWith({Dialog::GUILD_WITHDRAWAL_GUILD_WITHDRAWAL, {guildName}});
  }
};
PART(UIGuildWithdrawalView);

}  // namespace
