// The player's own page: name and rank, and tabs for the guild, the purse, the play record and the public id.
#include "app/device/Clipboard.h"
#include "data/gdUserDataGuild.h"
#include "data/gdUserGeneral.h"
#include "engine/touch/EventTrigger.h"
#include "engine/touch/PopupList.h"
#include "engine/touch/Slider.h"
#include "entities/LevelProgress.h"
#include "game/Screens.h"
#include "game/menus/UIPlayerStatusPlayData.h"
#include "protocol/Account.h"
#include "protocol/Guild.h"
#include "tables/ids/eDialogInputTable.h"
#include "tables/rows/M_GVGRole.h"
#include "ui/list/UITabs.h"
#include "ui/list/ValueRows.h"

namespace {

// ---- the rules

std::string guildName() {
  const gdUserDataGuild& guild = gdUserData::Guild();
  return guild.GuildId() != 0 ? guild.Name() : gdTable::GetString(Text::PLAYERSTATUS_NoGroup);
}

std::string postName() {
  // Each lookup goes on only if the one before found something: the member, then the guild's role
  // with the member's role_no, then the table row with that role's gvg_role_id. No guild, a
  // role_no of 0, a role the guild doesn't have or an id without a row all end in the same text
  // for no position.
  const gdUserDataGuild& guild = gdUserData::Guild();
  const auto* member = guild.GuildId() != 0 ? guild.GetPlayer(gdUserData::General().PlayerId) : nullptr;
  const auto* post = member && member->role_no != 0 ? guild.GetRole(member->role_no) : nullptr;
  const auto* row = post ? gdTable::Instance()->GVGRole.Item(post->gvg_role_id) : nullptr;
  return row ? std::string(row->name) : gdTable::GetString(Text::PLAYERSTATUS_NoPosition);
}

// ---- what is seen

struct UIPlayerStatusGuild : UIBase {
  Get<Label> guild_name_{this, "left/label_status_num_00"};
  Get<Label> guild_position_{this, "left/label_status_num_01"};
  Get<PopupList> playtime_{this, "left/style_01/btn_pull_00"};
  Get<PopupList> avatar_open_{this, "left/style_02/btn_pull_00"};

  void OnAwake() override {
    guild_name_->setText(guildName());
    guild_position_->setText(postName());
    offer(playtime_, gdUserData::General().TimeGroup());
    offer(avatar_open_, gdUserData::General().AvatarRange());
    // Stores the values as the lists show them, even if nothing is ever picked. A time group of 0
    // becomes 1 here, differs from the view's backup and is therefore sent on leaving.
    keep();
  }

  // The items stand for 1, 2, 3 … A value that none of them stands for becomes the nearest that one does.
  void offer(Ref<PopupList> list, int value) {
    // With four items, 0 becomes 1 and selects position 0, while 9 becomes 4 and selects position
    // 3. The list needs at least one item, or the lower bound would exceed the upper.
    list->setPosition(std::clamp<int>(value, 1, std::ssize(list->items())) - 1);
    // Subscribed only after the position is set, so that setting it can't run keep() while the
    // other list still waits for its own value.
    list->changed.subscribe(this, [this](PopupList&) { keep(); });
  }

  // What is shown counts, whatever a reply has brought meanwhile.
  void keep() const {
    // Positions count from 0 and the stored values from 1, hence the added 1.
    gdUserData::General().SetTimeGroup(static_cast<std::uint8_t>(playtime_->position() + 1));
    gdUserData::General().SetAvatarRange(static_cast<std::uint8_t>(avatar_open_->position() + 1));
  }
};

struct UIPlayerStatusSyoji : UIBase {
  void OnAwake() override {
    using Player = gdUserGeneral;
    constexpr const char* grouped = "{0:#,0}";
    // The table is built once, but Show reads the player's current amounts whenever the tab
    // awakes. The fourth row is a sum: 9,000 free and 65,535 bought are shown as 74,535.
    static const ValueRows<Player> rows{
        {"left/label_status_num_04", &Player::Dovin, grouped},
        {"left/label_status_num_05", &Player::RovarCoin, grouped},
        {"left/label_status_num_06", &Player::CardTicket, grouped},
        {"left/label_status_num_07", [](auto& player) { return player.FreeDia() + player.PurchaseDia(); },
         grouped},
        {"left/label_status_num_08", &Player::FreeDia, grouped},
        {"left/label_status_num_09", &Player::PurchaseDia, grouped},
    };
    rows.Show(object(), gdUserData::General());
  }
};

struct UIPlayerStatusId : UIBase {
  Add<UICommonButton> btn_copy_{this, "btn00_mini"};
  Get<Label> id_{this, "id_number/label_avater_name"};

  void OnAwake() override {
    id_->setText(std::to_string(gdUserData::General().PublicID));
    btn_copy_->SetCallback([this] {
      // Taken from the label, so what is copied is exactly what is seen.
      Clipboard::SetStringValue(id_->text());
      UIDialogHolder::Open(Dialog::PLAYERSTATUS_CLIPBOARD_COPY);
    });
  }
};

struct UIPlayerStatusMain : UIBase {
  enum Anim { Open };

  Add<UITweenManager> tm_{this, ""};
  Get<Slider> exp_slider_{this, "main_window/exp"};
  Get<EventTrigger> btn_rename_{this, "main_window/bg"};
  Get<Label> avatar_name_{this, "main_window/bg/label_avater_name"};
  Get<Label> rank_{this, "main_window/label_rank/label_num_00"};
  Get<Label> next_exp_{this, "main_window/label_num_00"};
  Add<UICommonButton> btn_tab_guild_{this, "main_window/tab/btn_guild"};
  Add<UICommonButton> btn_tab_syoji_{this, "main_window/tab/btn_syoji"};
  Add<UICommonButton> btn_tab_playdata_{this, "main_window/tab/btn_playdata"};
  Add<UICommonButton> btn_tab_playerId_{this, "main_window/tab/btn_player_id"};
  Add<UIPlayerStatusGuild> guild_{this, "main_window/tab_guild"};
  Add<UIPlayerStatusSyoji> syoji_{this, "main_window/tab_syoji"};
  Add<UIPlayerStatusPlayData> playdata_{this, "main_window/tab_playdata"};
  Add<UIPlayerStatusId> id_{this, "main_window/tab_id"};
  UITabs tabs;

  void OnAwake() override {
    InitDispData();
    // Each button is paired with the object of its tab.
    tabs.Set({{btn_tab_guild_, guild_->object()},
              {btn_tab_syoji_, syoji_->object()},
              {btn_tab_playdata_, playdata_->object()},
              {btn_tab_playerId_, id_->object()}});
    tm_->InitFromObject(object());
    tm_->playOnce(Open);
    gsSound::PlaySE(SE::SE_UI_OPEN);
  }

  void InitDispData() {
    const gdUserGeneral& player = gdUserData::General();
    SetPageGuide(Text::VIEWCOMMENT_PlayerStatus);
    avatar_name_->setText(player.PlayerName());
    rank_->setText(std::to_string(player.PlayerRank()));
    // Below the top rank, the label shows what is still missing: with 100 needed and 7 gained, 93.
    // This counts on rankProgress keeping now between 0 and need. From the top rank on there is no
    // next step, and six hyphens take the number's place.
    const RankProgress progress = rankProgress(player.PlayerRank(), player.Exp());
    exp_slider_->setValue(progress.fraction());
    next_exp_->setText(player.PlayerRank() < RankProgress::topRank
                           ? std::to_string(progress.need - progress.now)
                           : formatText("{0}{0}{0}{0}{0}{0}", gdTable::GetString(Text::GRESULT_Hyphen)));
  }
};
PART(UIPlayerStatusMain);

// ---- what happens

class UIPlayerStatusView : public UIView {
  // Stays empty until both requests have succeeded, so code that may run earlier, such as
  // OnViewChange, has to test it.
  Ref<UIPlayerStatusMain> main;
  PlayerStatusRequestBody backup;  // what the server knows

  // Reads the stored values, not the lists; whoever wants what is shown must call keep() first.
  static PlayerStatusRequestBody settings() {
    return {gdUserData::General().TimeGroup(), gdUserData::General().AvatarRange()};
  }

  void OnStart() override {
    // Must be taken before the main part is shown, because that part corrects values outside the
    // lists and stores them. Taken afterwards, a corrected value would look unchanged and not be
    // sent.
    backup = settings();
    run(RequestPlayHistory());
  }

  Task<> RequestPlayHistory() {
    // The guild is asked for only once the play record has arrived. If either request fails,
    // nothing is shown and the view returns to the options.
    const bool isKnown = co_await netSeqPlayerPlay::Ask() && co_await RequestGuildHome();
    if (!isKnown) co_return Holder()->ChangeViewSoon(View::UIOptionView);
    main = Show<UIPlayerStatusMain>(Resource::ui_status_player_status);
    // The button exists only once the part is shown, so the subscription can't be made in OnStart.
    main->btn_rename_->click.subscribe(main, [this] { run(ChangePlayerName()); });
  }

  // Who had no guild may have been taken into one since.
  static Task<bool> RequestGuildHome() {
    // A stored guild that lists the player is enough and costs no request. With no guild, or one
    // that doesn't list the player, the server is asked.
    const gdUserDataGuild& guild = gdUserData::Guild();
    co_return (guild.GuildId() != 0 && guild.IsGuildMember(gdUserData::General().PlayerId)) ||
        co_await netSeqGuildHome::Ask();
  }

  Task<> ChangePlayerName() {
    const gdUserGeneral& player = gdUserData::General();
    const auto name =
        co_await UIDialogHolder::OpenInput(Table::eDialogInputTable::NEWPLAYERNAME, player.PlayerName());
    // The order spares requests: a cancelled input or an unchanged name ends here before the
    // server is asked. After a successful request, player refers to data that already has the new
    // name, so the label and the message read it from there.
    if (!name || *name == player.PlayerName() || !co_await netSeqPlayerName::Ask({*name})) co_return;
    main->avatar_name_->setText(player.PlayerName());
    UIDialogHolder::Open(
        {gdTable::GetString(Text::OPTION_ChangeNameSuccessTitle),
         formatText(gdTable::GetString(Text::OPTION_ChangeNameSuccessBody), player.PlayerName()),
         gdTable::GetString(Text::BUTTONok)});
  }

  // The request outlives the view.
  void OnViewChange(int) override {
    // Has to run before settings() reads the store. If the requests failed there are no lists, and
    // the stored values are compared as they are.
    if (main) main->guild_->keep();
    const PlayerStatusRequestBody now = settings();
    // Compared with the values at opening, not with each pick: going from 1 to 3 and back to 1
    // sends nothing.
    if (now.time_grp != backup.time_grp || now.open_range != backup.open_range) StartUpdatePlayerStatus();
  }

  // Static, so it needs nothing from the view that is going away; the body is filled from the
  // store at the moment of the call.
  static void StartUpdatePlayerStatus() { netSeqPlayerStatus(settings(), nullptr); }

  BackMode BackButtonMode() const override { return BackMode::Original; }
  void OnBackButtonMethod() override { Holder()->ChangeView(View::UIOptionView); }
};
PART(UIPlayerStatusView);

}  // namespace
