// The guild's menu in its three forms, and the dialog in which a member says where he would like to fight.
#include "game/guild/GuildFacts.h"
#include "game/guild/UIGuildViewBase.h"
#include "game/guild/detail/ShownGuild.h"
#include "protocol/GuildRoster.h"

namespace {

using GuildScreen = UIGuildViewBase;

// One class serves three layouts. OpenGuildMenuDialog chooses form and layout together and then
// calls Init, which gives the buttons their actions.
class UIGuildMenuDialogBase : public UIModalBase {
 public:
  // Single bits, so an entry can belong to several forms. Manager | Member is 3 and all three
  // together are 7; Independent, being 4, has no bit in common with 3 and skips such an entry.
  enum Form { Manager = 1, Member = 2, Independent = 4 };
  using Action = std::function<void()>;

  void Init(Form form, const Action& guildBattleCallBack) {
    const auto to = [](int view) -> Action { return [view] { ViewHolder()->ChangeView(view); }; };
    const std::uint64_t guildId = GuildScreen::guild().GuildId();
    // Without a guild the entry stays in the menu but opens a dialog in place of the view.
    const Action avatarSelect = guildId ? to(View::UIGuildAvatarSelectView)
                                        : [] { UIDialogHolder::Open(Dialog::GUILD_AVATAR_CAN_NOT_SELECT); };
    constexpr int inGuild = Manager | Member, all = inGuild | Independent;
    // The order is part of the layouts' contract, because the number runs on from group to group.
    // For a manager "player" has 0 to 2, "guild" 3 to 7, "position" 8 and 9, "search" 10 and 11,
    // "member" 12 to 15 and "option" 16. An entry that is added, removed or moved shifts the
    // object names of all that follow.
    const struct {
      std::string group;
      int forms;
      Action action;
    } entries[] = {
        {"player", all, GuildScreen::OpenOwnDetailDialog},
        {"player", all, avatarSelect},
        {"player", all, to(View::UIGuildSpecialCardSelectView)},
        {"guild", inGuild, [guildId] { ShownGuild::OpenDetail(guildId); }},
        {"guild", all, [guildId] { ShownGuild::OpenMembers(guildId); }},
        {"guild", inGuild, GuildScreen::OpenUnitArrangementDialog},
        {"guild", inGuild, to(View::UIGuildRankingView)},
        {"guild", all, guildBattleCallBack},
        {"position", Manager, to(View::UIGuildVanGuardView)},
        {"position", Manager, to(View::UIGuildPostAssignMemberSelectView)},
        {"search", all, to(View::UIGuildSearchView)},
        {"search", all, to(View::UIGuildPlayerSearchView)},
        {"member", inGuild, to(View::UIGuildWithdrawalView)},
        {"member", Independent, to(View::UIGuildEntryView)},
        {"member", all, to(View::UIGuildGuildInviteListView)},
        {"member", Manager, to(View::UIGuildPlayerInviteListView)},
        {"member", Manager, to(View::UIGuildPlayerRequestListView)},
        {"option", Manager, to(View::UIGuildOptionView)},
    };
    // A form numbers the buttons that it has.
    int number = 0;
    for (const auto& entry : entries)
      if (entry.forms & form) closesWith(buttonOf(entry.group, number++), entry.action);
    // These have no action of their own and only close the menu.
    for (const char* path : {"btn_close_anchor/btn_close", "btn/btn_dialog_c"})
      closesWith(object()->find(path), {});
    // In the Independent form number 3 is the list of members: "player" takes 0 to 2, and the
    // entry before it, OpenDetail, isn't in that form.
    if (!guildId) buttonOf("guild", 3)->setActive(false);  // who is in no group has no members to see
  }

 private:
  Ref<SceneObject> buttonOf(const std::string& group, int number) const {
    return object()->find(formatText("scroll view/{0}/grid_btn/btn01_b_{1:D2}", group, number));
  }

  // The action runs only after the menu has closed and the screen has let go of its dialog. Some
  // actions open a dialog themselves, and CloseDialog would otherwise come after that. The action
  // is captured by value because it must outlive Init.
  void closesWith(Ref<SceneObject> button, Action action) {
    button->getOrAdd<UICommonButton>()->SetCallback([this, action] {
      Close([action] {
        GuildScreen::Current()->CloseDialog();
        if (action) action();
      });
    });
  }
};

struct UIGuildUnitArrangementDialog : UIModalBase {
  Get<Label> labelHope{this, "Label_01"};
  Add<UICommonButton> buttonHopeVanGuard{this, "grid_btn/btn01_b_01"};
  Add<UICommonButton> buttonHopeRearGuard{this, "grid_btn/btn01_b_02"};
  Add<UICommonButton> buttonCloseMark{this, "btn_close_anchor/btn_close"};
  Add<UICommonButton> buttonClose{this, "dummy_btn_c/btn_dialog_c"};

  // Read from the store at each call, so choose compares with the present wish and not with the
  // one shown when the dialog opened.
  static std::uint8_t hope() {
    return column(GuildScreen::guild().GetPlayer(GuildScreen::ownId()), &gdGuildPlayer::hope_position);
  }

  void OnAwake() override {
    labelHope->setText(
        formatText(gdTable::GetString(Text::GUILD_Unit_Arrangement), GuildFacts::PositionText(hope())));
    buttonHopeVanGuard->SetCallback([this] { choose(EGuildPosition::eForward); });
    buttonHopeRearGuard->SetCallback([this] { choose(EGuildPosition::eRear); });
    for (const auto& button : {buttonCloseMark, buttonClose}) button->SetCallback([this] { Close(); });
  }

  void choose(std::uint8_t position) {
    Close();
    // The request runs on the screen, since this dialog is already closing, and its coroutine is
    // static so that it doesn't need the dialog. Choosing the place already wished for sends
    // nothing.
    if (position != hope()) GuildScreen::Current()->run(SeqConnectGuildHopePosition(position));
  }

  static Task<> SeqConnectGuildHopePosition(std::uint8_t position) {
    co_await GuildScreen::Connect(netSeqGuildHopePosition::Ask({GuildScreen::guild().GuildId(), position}));
  }
};

}  // namespace

void UIGuildViewBase::OpenGuildMenuDialog(std::function<void()> guildBattleCallBack) {
  using Menu = UIGuildMenuDialogBase;
  // Affiliation is tested first, so IsManager matters only for a member. Form and layout are
  // paired because Init numbers the buttons by the form and looks for them in that layout.
  const auto [form, layout] = !guild().IsGuildAffiliation()
                                  ? std::pair(Menu::Independent, Resource::ui_guild_menu_02)
                              : IsManager() ? std::pair(Menu::Manager, Resource::ui_guild_menu_00)
                                            : std::pair(Menu::Member, Resource::ui_guild_menu_01);
  // Init is skipped when no dialog comes back.
  if (const auto menu = OpenDialog<Menu>(layout)) menu->Init(form, guildBattleCallBack);
}

void UIGuildViewBase::OpenUnitArrangementDialog() {
  OpenDialog<UIGuildUnitArrangementDialog>(Resource::ui_guild_dialog_00);
}
