// One guild, the player's or another, and the ways into it: a request to join, or the answer to its
// invitation.
#include "game/guild/GuildFacts.h"
#include "game/guild/UIGuildViewBase.h"
#include "game/guild/detail/ShownGuild.h"
#include "protocol/GuildInvitation.h"
#include "ui/list/UIListBase.h"
#include "ui/view/UICameraHolder.h"

namespace {

// ---- what is seen

struct UIGuildDetailGuildName : UIBase {
  // addBlock reads this from the block type as the height of its row, so a new block needs one
  // too.
  static constexpr float ObjectHeight = 64;
  Get<Label> labelGuildName{this, "label_guildname"};
  Get<Label> labelMemberNum{this, "label_num_00"};

  void SetGuildData(const gdGuild& guild) {
    labelGuildName->setText(guild.name);
    labelMemberNum->setText(std::to_string(guild.player_num));
  }
};

struct UIGuildDetailPlayerData : UIBase {
  static constexpr float ObjectHeight = 108;
  Get<Label> labelPlayerName{this, "label_playername"};
  Get<Picture> iconAvatar{this, "icon/ic"};
  Get<SceneObject> markerLeader{this, "guildpost_leader"};
  Get<SceneObject> markerSubLeader{this, "guildpost_sub"};
  Get<SceneObject> markerSelf{this, "guildpost_you"};
  Get<Label> labelLevel{this, "subwin/subwin_00/label_num_00"};
  Get<Label> labelRank{this, "subwin/subwin_00/label_num_01"};
  Get<Label> labelPower{this, "subwin/subwin_00/label_num_02"};

  // Meant for the two officers alone: whoever isn't the leader gets the sub-leader's mark, so a
  // plain member passed here would be shown as one.
  void SetGuildPlayerData(const gdGuildPlayer& player, bool isLeader) {
    using namespace GuildFacts;
    labelPlayerName->setText(player.player_name);
    labelLevel->setText(Capped(player.avatar_info.lv, mostLevel));
    labelRank->setText(Capped(player.player_rank, mostRank));
    labelPower->setText(Capped(player.avatar_info.btl_power, mostPower));
    UICameraHolder::Instance()->RequestIcon(iconAvatar, player);
    markerLeader->setActive(isLeader);
    markerSubLeader->setActive(!isLeader);
    markerSelf->setActive(player.player_id == UIGuildViewBase::ownId());
  }
};

struct UIGuildDetailGuildData : UIBase {
  static constexpr float ObjectHeight = 380;
  Add<UICommonButton> buttonMemberList1{this, "btn01_b_00"};
  Add<UICommonButton> buttonMemberList2{this, "btn01_b_02"};
  Add<UICommonButton> buttonGuildRanking{this, "btn01_b_01"};
  Get<Sprite> iconGuildClass{this, "class_ic/class"};
  Get<Sprite> iconGuildClassFrame{this, "class_ic/waku"};
  Get<Label> labelWinNum{this, "win_lose/label_win_num"};
  Get<Label> labelLoseNum{this, "win_lose/label_lose_num"};
  Get<Label> labelCombatPower{this, "subwin_00/label_num_00"};
  Get<Label> labelFormedDay{this, "subwin_00/label_num_01"};
  Get<Label> labelClassRank{this, "subwin_01/label_num_00"};
  Get<Label> labelGuildPoint{this, "subwin_01/label_num_01"};
  Get<Label> labelGuildApprovalSetting{this, "style_00/subwin_00/label_num_00"};
  Get<Label> labelGuildTimeZone{this, "style_01/subwin_00/label_num_00"};
  Get<Label> labelGuildPolicy{this, "style_02/subwin_00/label_03"};
  Get<Label> labelGuildStyle{this, "label_00"};

  void SetGuildDetailData(const gdGuildDetail& detail, bool affiliationGuild) {
    using namespace GuildFacts;
    const gdGuild& guild = detail.Guild;
    ShowClass(iconGuildClass, iconGuildClassFrame, guild.GetGvgClassID());
    labelWinNum->setText(std::to_string(guild.win_cnt));
    labelLoseNum->setText(std::to_string(guild.lose_cnt));
    labelCombatPower->setText(Capped(guild.guild_btl_power, mostGuildPower));
    labelFormedDay->setText(Capped(guild.formed_days, mostDays));
    labelClassRank->setText(Capped(guild.class_rank, mostRank));
    labelGuildPoint->setText(Capped(guild.guild_pt, mostPoints));
    labelGuildApprovalSetting->setText(detail.GetStringIDGuildApproval(guild.auto_auth_flg));
    labelGuildTimeZone->setText(detail.GetStringIDGuildTimeZone(guild.time_grp));
    labelGuildPolicy->setText(detail.GetStringIDGuildPlayStyle(guild.policy));
    labelGuildStyle->setText(guild.comment);

    // With the flag set, the ranking button appears beside the first member button; otherwise the
    // second member button stands alone. The flag is false for the player's own corps as well,
    // which therefore looks like a foreign guild here.
    buttonMemberList1->SetActive(affiliationGuild);
    buttonGuildRanking->SetActive(affiliationGuild);
    buttonMemberList2->SetActive(!affiliationGuild);
    // The id is captured by value, so the callback doesn't depend on the detail that guild refers
    // into.
    for (const auto& button : {buttonMemberList1, buttonMemberList2})
      button->SetCallback([id = guild.guild_id] { ShownGuild::OpenMembers(id); });
    UIGuildViewBase::LeadsTo(buttonGuildRanking, View::UIGuildRankingView);
  }
};

// The panel lays out the rows, but its three buttons are set up from outside, by
// SeqConnectGuildDetail, according to how the player stands to the guild.
struct UIGuildDetail : UIListBase {
  Add<UICommonButton> buttonGuildAffiliationRequest{this, "anchor_btn_top/btn00_s_00"};
  Add<UICommonButton> buttonGeneralPurpose1{this, "anchor_btn_bottom/btn00_s_02"};
  Add<UICommonButton> buttonGeneralPurpose2{this, "anchor_btn_bottom/btn00_s_01"};

  UIGuildDetail() { grid.bind(this, "scroll/scrollview/guild"); }

  void OnAwake() override { SetPageGuide(Text::VIEWCOMMENT_GuildDetail); }

  // Each block is a kind of row of its own.
  void SetBlocks(const gdGuildDetail& detail, bool affiliationGuild) {
    // The fills capture copies, so they can run later without the detail that was passed in.
    addBlock<UIGuildDetailGuildName>(Resource::ui_guild_g_data_list_00, "guild_name_data",
                                     [guild = detail.Guild](auto& block) { block.SetGuildData(guild); });
    for (const auto* officer : {detail.GetLeader(), detail.GetSubLeader()}) {
      // A missing officer adds neither a row nor a height, so the two stay in step.
      if (!officer) continue;
      const bool isLeader = officer == detail.GetLeader();
      addBlock<UIGuildDetailPlayerData>(
          Resource::ui_guild_g_data_list_01, isLeader ? "guild_leader_data" : "guild_sub_leader_data",
          [player = *officer, isLeader](auto& block) { block.SetGuildPlayerData(player, isLeader); });
    }
    addBlock<UIGuildDetailGuildData>(
        Resource::ui_guild_g_data_list_02, "guild_detail_data",
        [=](auto& block) { block.SetGuildDetailData(detail, affiliationGuild); });
    KindOf = [](int index) { return index; };
    HeightOf = [this](int line) { return heights_[line]; };
    InitListData(static_cast<int>(heights_.size()));
  }

 private:
  template <class Block>
  void addBlock(std::uint32_t res_id, std::string name, std::function<void(Block&)> fill) {
    // The row kind and its height must be added together, or heights_ no longer matches the index
    // of the kinds.
    AddRow<Block>(res_id, std::move(name), [fill](Block& block, int) { fill(block); });
    heights_.push_back(Block::ObjectHeight);
  }

  std::vector<float> heights_;
};
PART(UIGuildDetail);

// ---- what happens

class UIGuildDetailView : public UIGuildViewBase {
  using Self = UIGuildDetailView;
  // Takes the target id as the view is made. Its detail is there only once Fetch has returned
  // true, which the tasks behind the buttons rely on.
  ShownGuild shown_;

  // Id() falls back to the player's own guild, so 0 means that no guild was named and the player
  // has none.
  bool HasSomethingToShow() const override { return shown_.Id() != 0; }
  void OnGuildStart() override { run(SeqConnectGuildDetail(Show<UIGuildDetail>(Resource::ui_guild_detail))); }

  Task<> SeqConnectGuildDetail(Ref<UIGuildDetail> panel) {
    if (!co_await shown_.Fetch()) co_return;
    const bool isCorps = shown_->IsEclecticCorps(), isOwn = guild().IsThisGuildAffiliation(shown_.Id());
    panel->SetBlocks(*shown_, isOwn && !isCorps);
    gsSound::PlaySE(SE::SE_UI_OPEN);

    // An invitation comes first: both bottom buttons become its answer, and the return keeps the
    // home button from taking over one of them.
    if (guild().ExistsTheInvitationByGuild(shown_.Id())) {
      offer(panel->buttonGeneralPurpose1, &Self::GuildInviteDeny, Text::GUILD_Button_InviteDenial);
      offer(panel->buttonGeneralPurpose2, &Self::GuildInviteAccept, Text::GUILD_Button_InviteApproval);
      co_return;
    }
    // Without an invitation the second button leads home. The first joins it only for a manager in
    // their own guild, as the way to the options. A foreign guild gets a button at the top
    // instead, to request or to cancel, unless it is a corps, which gets neither.
    panel->buttonGeneralPurpose2->SetActive(true);
    LeadsTo(panel->buttonGeneralPurpose2, View::UIGuildHomeView);
    if (isCorps || (isOwn && !IsManager())) {
      panel->buttonGeneralPurpose2->object()->setPosition(Vec3{});  // alone it stands in the middle
    } else if (isOwn) {
      panel->buttonGeneralPurpose1->SetActive(true);
      LeadsTo(panel->buttonGeneralPurpose1, View::UIGuildOptionView);
    } else if (guild().UserRequest == shown_.Id()) {
      offer(panel->buttonGuildAffiliationRequest, &Self::GuildApprovalCancel,
            Text::GUILD_Button_RequestCancel);
    } else {
      offer(panel->buttonGuildAffiliationRequest, &Self::GuildAffiliationRequest);
    }
  }

  void offer(Ref<UICommonButton> button, Task<> (Self::*task)(), int caption = 0) {
    button->SetActive(true);
    // With caption 0 the label keeps the text it already has, as for the plain request.
    if (caption) button->object()->find("Label")->get<Label>()->setText(gdTable::GetString(caption));
    button->SetCallback([this, task] { run((this->*task)()); });
  }

  // Needs the fetched detail for the name. The tasks that call it start only from buttons offered
  // after Fetch.
  DialogReplaceText aboutIt(int dialog) const { return {dialog, {shown_->Guild.name}}; }

  Task<> GuildAffiliationRequest() {
    // Asked before everything else: a no ends the task with nothing sent.
    if (!co_await mayLeave(Dialog::GUILD_SEARCH_GUILD_WITHDRAWAL_CONFIRM)) co_return;
    if (shown_->Guild.IsApprovalSystem()) {
      // The buttons are chosen once, when the detail arrives; this catches a UserRequest that has
      // changed since.
      if (guild().UserRequest == shown_.Id()) {
        UIDialogHolder::Open(aboutIt(Dialog::GUILD_SEARCH_GUILD_APPROVAL_ALREADY_REQUEST));
        co_return;
      }
      // With UserRequest 7 and guild 9 on show, the dialog is the one about cancelling; with
      // UserRequest 0 it is the plain question. A guild without the approval rule skips both.
      if (!co_await Confirm(aboutIt(guild().UserRequest ? Dialog::GUILD_SEARCH_GUILD_APPROVAL_CANCEL_CONFIRM
                                                        : Dialog::GUILD_SEARCH_GUILD_APPROVAL_CONFIRM)))
        co_return;
    }
    // The reply says which it was: the guild may have invited the player, or changed its rule.
    const auto reply = co_await netSeqGuildRequest::Ask({shown_.Id()});
    // Asked without Connect, as the status in the body is needed below, so a failure has to be
    // handled here.
    if (!reply)
      co_await netSeqErrorHandling(reply.StatusCode());
    else if (reply->body.status == GuildRequestResultProtocol::StatusAccept)
      co_await LeaveWith(aboutIt(Dialog::GUILD_SEARCH_GUILD_JOINED));
    else
      co_await LeaveWith(aboutIt(Dialog::GUILD_SEARCH_GUILD_APPROVAL_JOINED));
  }

  Task<> GuildApprovalCancel() {
    if (!co_await Confirm(aboutIt(Dialog::GUILD_SEARCH_GUILD_APPROVAL_ALREADY_CANCEL))) co_return;
    // No guild id is passed, unlike in the other tasks, since UserRequest holds one guild at a
    // time.
    if (co_await Connect(netSeqGuildRequestCancel::Ask()))
      co_await LeaveWith(aboutIt(Dialog::GUILD_SEARCH_GUILD_APPROVAL_ALREADY_CANCEL_SUCCESS));
  }

  Task<> GuildInviteAccept() {
    // No second question follows: once mayLeave agrees, the acceptance is sent.
    if (!co_await mayLeave(Dialog::GUILD_GUILD_INVITE_WITHDRAWAL_CONFIRM)) co_return;
    if (co_await Connect(netSeqGuildInviteAccept::Ask({shown_.Id()})))
      co_await LeaveWith(aboutIt(Dialog::GUILD_SEARCH_GUILD_JOINED));
  }

  Task<> GuildInviteDeny() {
    // Denying joins nothing, so a plain Confirm takes the place of mayLeave. If Connect fails,
    // LeaveWith is skipped and both answers remain on offer.
    if (!co_await Confirm(aboutIt(Dialog::GUILD_GUILD_INVITE_DENIAL_CONFIRM))) co_return;
    if (co_await Connect(netSeqGuildInviteDeny::Ask({shown_.Id()})))
      co_await LeaveWith(Dialog::GUILD_GUILD_INVITE_DENIAL);
  }
};
PART(UIGuildDetailView);

}  // namespace
