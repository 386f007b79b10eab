/*
 * Lists the guild's posts and gives one to the member in playerID, or takes it from him. A row
 * offers release when he holds its post and designation otherwise. Either way leads through
 * dialogs, and a refusal there ends the coroutine with nothing changed. Both end in hold(), which
 * writes the member's role_no and goes back a view, so this list needn't be refreshed.
 */
#include "game/guild/members/UIGuildPostAssignPostSelectView.h"

#include "game/guild/GuildFacts.h"
#include "tables/rows/M_GVGRole.h"
#include "ui/list/UIListBase.h"
#include "ui/view/UICameraHolder.h"

namespace {

struct UIGuildPositionList : UIBase {
  Get<Label> labelPositionName{this, "label_00"};
  Get<Label> labelPlayerName{this, "label_playername"};
  Get<SceneObject> markerVacant{this, "label_vacant"};
  Get<Label> labelPositionDescription{this, "subwin/label_00"};
  Get<Picture> iconPosition{this, "icon"};
  Add<UICommonButton> buttonGeneralPurpose{this, "btn01_s"};
  Get<Label> labelbuttonName{this, "btn01_s/label_00"};

  void InitListButton(const gdGuildRole& post, const gdGuildPlayer* holder) {
    // A post whose kind isn't in the table still gets its row, with empty texts and icon 0.
    // Writing those also clears what the row showed before.
    const auto* kind = gdTable::Instance()->GVGRole.Item(post.gvg_role_id);
    labelPositionName->setText(kind ? std::string(kind->name) : "");
    labelPositionDescription->setText(kind ? std::string(kind->description) : "");
    ShowPicture(iconPosition, kind ? kind->icon : 0);
    labelPlayerName->setText(holder ? holder->player_name : "");
    markerVacant->setActive(!holder);
  }
};

struct UIGuildPostAssignPostSelect : UIListBase {
  Get<Label> labelPlayerName{this, "anchor_top/subwin/label_00"};
  Get<Picture> iconAvatar{this, "anchor_top/subwin/icon/ic"};
  Add<UICommonButton> buttonGuildMemberSelect{this, "anchor_top/btn01_b_00"};

  UIGuildPostAssignPostSelect() { grid.bind(this, "list_scroll/scrollview/grid"); }
};
PART(UIGuildPostAssignPostSelect);

}  // namespace

void UIGuildPostAssignPostSelectView::GatherShown(gsDownload::Gather& gather) const {
  gsDownload::UtilGatherAddGuildPlayer(gather, guild().Players.find(playerID));
}

void UIGuildPostAssignPostSelectView::OnGuildStart() {
  const auto panel = Show<UIGuildPostAssignPostSelect>(Resource::ui_guild_position);
  // The dereference relies on HasSomethingToShow, which demands that Players contain playerID.
  const gdGuildPlayer& member = *guild().GetPlayer(playerID);
  // Kept as a copy because the dialogs need the name later, after waits during which the stored
  // player may change.
  playerName = member.player_name;
  panel->SetPageGuide(Text::VIEWCOMMENT_GuildPostAssignPostSelect);
  panel->labelPlayerName->setText(playerName);
  UICameraHolder::Instance()->RequestIcon(panel->iconAvatar, member);
  panel->buttonGuildMemberSelect->SetCallback([] { Holder()->BackView(); });

  panel->AddRow<UIGuildPositionList>(
      Resource::ui_list_22, "guild_position_list_{0:D3}", [this](UIGuildPositionList& row, int index) {
        const gdGuildRole& post = guild().Roles[index];
        const gdGuildPlayer* holder = guild().GetPlayerByRoleNo(post.role_no);
        // A vacant post has no holder, which makes this false and so offers designation.
        const bool isHis = holder && holder->player_id == playerID;
        row.InitListButton(post, holder);
        row.labelbuttonName->setText(
            gdTable::GetString(isHis ? Text::GUILD_Button_Release : Text::GUILD_Button_Designation));
        // role_no is copied because `post` refers into the guild's roles, which may have changed
        // by the time of the tap.
        row.buttonGeneralPurpose->SetCallback(
            [this, isHis, role_no = post.role_no] { run(isHis ? dismiss(role_no) : designate(role_no)); });
      });
  panel->InitListData(static_cast<int>(guild().Roles.size()));
  gsSound::PlaySE(SE::SE_UI_OPEN);
}

Task<> UIGuildPostAssignPostSelectView::designate(std::uint64_t role_no) {
  const std::string post = GuildFacts::PostName(guild(), role_no);
  // Asked just when the post is taken, naming the holder who would lose it; a vacant post goes
  // straight to the next dialog. The holder is somebody else here, since the member's own post
  // leads to dismiss().
  if (const gdGuildPlayer* holder = guild().GetPlayerByRoleNo(role_no))
    if (!co_await Confirm(
            {Dialog::GUILD_POST_ASSIGN_DESIGNATION_CONFIRM, {holder->player_name, playerName, post}}))
      co_return;
  if (!co_await UIDialogHolder::Open({Dialog::GUILD_POST_ASSIGN_DESIGNATION, {playerName, post}})) co_return;
  // Must come before hold(): after it the chosen member carries role_no too, and a reset by that
  // number would reach him.
  guild().ResetPlayerRoleNo(role_no);
  hold(role_no);
}

Task<> UIGuildPostAssignPostSelectView::dismiss(std::uint64_t role_no) {
  const std::string post = GuildFacts::PostName(guild(), role_no);
  if (!co_await Confirm({Dialog::GUILD_POST_ASSIGN_DISMISSAL_CONFIRM, {playerName, post}})) co_return;
  // 0 stands for no post.
  if (co_await UIDialogHolder::Open(Dialog::GUILD_POST_ASSIGN_DISMISSAL)) hold(0);
}

void UIGuildPostAssignPostSelectView::hold(std::uint64_t role_no) {
  // A member has a single role_no, so a new post replaces the one he had: moving from post 2 to
  // post 5 leaves 2 without him.
  guild().EditPlayer(guild().GuildId(), playerID, [&](gdGuildPlayer& member) { member.role_no = role_no; });
  Holder()->BackView();
}

PART(UIGuildPostAssignPostSelectView);
