// Founding a guild, and changing its settings.
#include "app/StringExtensions.h"
#include "engine/touch/TextInput.h"
#include "game/guild/UIGuildViewBase.h"
#include "game/guild/forms/UIGuildChoice.h"
#include "protocol/Guild.h"

namespace {

// What both ask for.
struct UIGuildForm : UIBase {
  Get<TextInput> inputGuildName{this, "input_00"};
  Add<UIGuildChoice> approval{this, "style_00/btn_pull_00"};
  Add<UIGuildChoice> timeZone{this, "style_01/btn_pull_00"};
  Add<UIGuildChoice> policy{this, "style_02/btn_pull_00"};
  Add<UICommonButton> buttonLeave{this, "anchor_btn_01/btn00_s_01"};

  // Both forms are filled through a GuildCreateRequestBody, in the order name, approval, time
  // zone, policy. The settings form passes its guild's present values this way, though it sends a
  // different request in the end.
  void InitGuildData(int guide, const GuildCreateRequestBody& guild) {
    SetPageGuide(guide);
    inputGuildName->setText(guild.name);
    approval->Offer(UIGuildChoice::Approval, guild.auto_auth_flg);
    timeZone->Offer(UIGuildChoice::TimeZone, guild.time_grp);
    policy->Offer(UIGuildChoice::Policy, guild.policy);
  }

  // Cleans a copy for sending; the field itself keeps what was typed.
  static std::string cleanTextOf(Ref<TextInput> input) {
    return StringExtensions::SanitizeBBCode(input->text(), true);
  }
};

// ---- founding

struct UIGuildCreateNew : UIGuildForm {
  Add<UICommonButton> buttonGuildCreate{this, "btn00_s_00"};

  void OnAwake() override {
    // The name starts out empty, so the button starts out disabled; from then on each change of
    // the text decides.
    buttonGuildCreate->setEnabled(false);
    inputGuildName->changed.subscribe(
        this, [this] { buttonGuildCreate->setEnabled(!inputGuildName->text().empty()); });
  }
};
PART(UIGuildCreateNew);

class UIGuildCreateNewView : public UIGuildViewBase {
  void OnGuildStart() override {
    const auto form = Show<UIGuildCreateNew>(Resource::ui_guild_create_new);
    form->InitGuildData(Text::VIEWCOMMENT_GuildCreateNew,
                        {"", EGuildAutoAuthFlg::eAuto, ETimeGrp::eGroup1, EGuildPolicy::eLight});
    // Leaves without sending, whereas the button of the same name in the settings form saves
    // first.
    form->buttonLeave->SetCallback([] { Holder()->BackView(); });
    form->buttonGuildCreate->SetCallback([this, form] {
      run(SeqConnectGuildCreate({form->cleanTextOf(form->inputGuildName), form->approval->Value(),
                                 form->timeZone->Value(), form->policy->Value()}));
    });
    gsSound::PlaySE(SE::SE_UI_OPEN);
  }

  Task<> SeqConnectGuildCreate(GuildCreateRequestBody request) {
    // A no ends it before anything is sent. The name in the closing dialog is read from guild()
    // after the request has succeeded, not taken from the typed text.
    if (!co_await mayLeave(Dialog::GUILD_SEARCH_GUILD_WITHDRAWAL_CONFIRM)) co_return;
    if (co_await Connect(netSeqGuildCreate::Ask(request)))
      co_await LeaveWith({Dialog::GUILD_NEW_CREATE_GUILD_CREATE, {guild().Name()}});
  }
};
PART(UIGuildCreateNewView);

// ---- the settings

struct UIGuildOption : UIGuildForm {
  Get<TextInput> inputGuildStyle{this, "input_01"};
  Add<UICommonButton> buttonSubLeaderDesignation{this, "anchor_btn_01/btn00_s_02"};
  Add<UICommonButton> buttonLeaderChange{this, "anchor_btn_01/btn00_s_03"};
  Add<UICommonButton> buttonMemberExpulsion{this, "anchor_btn_01/btn00_s_04"};
};
PART(UIGuildOption);

class UIGuildOptionView : public UIGuildViewBase {
  // Kept beyond OnGuildStart because the tasks below read the controls later.
  Ref<UIGuildOption> uiScriptMain;
  // True once a field or a choice has changed. It decides whether buttonLeave sends anything, and
  // HasUnsaved reports it.
  bool IsUpdateGuildOption = false;

  bool HasSomethingToShow() const override { return IsManager(); }
  BackMode BackButtonMode() const override { return BackMode::Original; }
  // Goes home without sending; only buttonLeave saves.
  void OnBackButtonMethod() override { Holder()->ChangeView(View::UIGuildHomeView); }
  bool HasUnsaved() const override { return IsUpdateGuildOption; }

  void OnGuildStart() override {
    uiScriptMain = Show<UIGuildOption>(Resource::ui_guild_option);
    UIGuildOption& form = *uiScriptMain;
    const gdGuild& own = guild().Guild;
    form.InitGuildData(Text::VIEWCOMMENT_GuildOption,
                       {own.name, own.auto_auth_flg, own.time_grp, own.policy});
    form.inputGuildStyle->setText(own.comment);

    // Cleared after the fields are filled and before the subscriptions are made, so that only
    // later changes count.
    IsUpdateGuildOption = false;
    for (const auto& input : {form.inputGuildName, form.inputGuildStyle})
      input->changed.subscribe(this, [this] { IsUpdateGuildOption = true; });
    // Unlike the other two, this choice may have to wait for an answer, so it runs as a task.
    form.approval->OnChange = [this] { run(OnChangeGuildApprovalSetting()); };
    form.timeZone->OnChange = [this] { hasChanged(Dialog::GUILD_OPTION_CHANGED_TIME); };
    form.policy->OnChange = [this] { hasChanged(Dialog::GUILD_OPTION_CHANGED_ACTION_POLICY); };

    form.buttonLeave->SetCallback([this] { run(SeqConnectGuildEdit()); });
    // A manager who isn't the leader can open the settings and reach the expulsion, but doesn't
    // get these two buttons.
    for (const auto& button : {form.buttonSubLeaderDesignation, form.buttonLeaderChange})
      button->SetActive(guild().IsGuildLeader(ownId()));
    LeadsTo(form.buttonSubLeaderDesignation, View::UIGuildSubLeaderDesignationView);
    LeadsTo(form.buttonLeaderChange, View::UIGuildLeaderChangeView);
    LeadsTo(form.buttonMemberExpulsion, View::UIGuildMemberExpulsionView);
    gsSound::PlaySE(SE::SE_UI_OPEN);
  }

  void hasChanged(int notice) {
    IsUpdateGuildOption = true;
    UIDialogHolder::OpenVariable(notice);
  }

  Task<> OnChangeGuildApprovalSetting() {
    // Going over to approval only gives a notice, while automatic admission needs a yes. After a
    // no the list is put back to eNone, and IsUpdateGuildOption stays as it was, so an untouched
    // form still counts as unchanged.
    if (uiScriptMain->approval->Value() == EGuildAutoAuthFlg::eNone)
      hasChanged(Dialog::GUILD_OPTION_GUILD_APPROVAL);
    else if (co_await Confirm(Dialog::GUILD_OPTION_GUILD_AUTO_APPROVAL_CONFIRM))
      hasChanged(Dialog::GUILD_OPTION_GUILD_AUTO_APPROVAL);
    else
      uiScriptMain->approval->Set(EGuildAutoAuthFlg::eNone);
  }

  Task<> SeqConnectGuildEdit() {
    const UIGuildOption& form = *uiScriptMain;
    const GuildEditRequestBody request{guild().GuildId(),      form.cleanTextOf(form.inputGuildName),
                                       form.approval->Value(), form.timeZone->Value(),
                                       form.policy->Value(),   form.cleanTextOf(form.inputGuildStyle)};
    // With nothing changed the short circuit skips the request and leads straight home. If Connect
    // fails, the form stays open with the flag still set, so the same button can try again.
    if (!IsUpdateGuildOption || co_await Connect(netSeqGuildEdit::Ask(request)))
      LeadOn(View::UIGuildHomeView);
  }
};
PART(UIGuildOptionView);

}  // namespace
