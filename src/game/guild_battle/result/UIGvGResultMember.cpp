/*
 * Opens a window that lists a guild's members, one row each, and leads from a row to that member's
 * avatar. OpenGuildMember() creates the ally or enemy layout and In() fills it. A tap on a row
 * first closes the window; only then does the view beneath run showAvatarOf(), which fetches the
 * details if need be and changes the view.
 */
#include "game/guild_battle/result/UIGvGResultMember.h"

#include "data/gdUserDataGuild.h"
#include "data/gdUserGeneral.h"
#include "engine/layout/Grid.h"
#include "game/Screens.h"
#include "game/avatars/status/UIAvatarStatusView.h"
#include "protocol/GuildRoster.h"
#include "ui/view/UICameraHolder.h"

namespace {

struct UIGvGResultMemberList : UIBase {
  Get<Label> name_{this, "name_value"};
  Get<Label> power_{this, "value"};
  Add<UICommonButton> btn_detail_{this, "btn_detail"};
  Get<Picture> icon_{this, "texture"};

  void Show(const GvGResultGuildMember& member) {
    SetActive(true);
    name_->setText(member.PlayerName);
    power_->setText(std::to_string(member.Power));
    UICameraHolder::Instance()->RequestIcon(icon_, member.Icon);
  }
};

// The member is taken by value because the coroutine goes on after its caller's copy is gone. If
// the request fails, the player stays where they are.
Task<> showAvatarOf(GvGResultGuildMember member) {
  const gdUserDataGuild& guild = gdUserData::Guild();
  if (!guild.GetCachedAvatarDetail(member.PlayerId) &&
      !co_await netSeqGuildAvatarDetail::Ask({member.PlayerId}))
    co_return;
  // Only our guild's leader may invite, and only someone who is not already a member.
  const bool mayInvite =
      guild.IsGuildLeader(gdUserData::General().PlayerId) && !guild.IsGuildMember(member.PlayerId);
  UIAvatarStatusView::SetOtherAvatar(member.PlayerId, member.IsPrivate, mayInvite, false, member.PlayerName);
  UIBase::ViewHolder()->ChangeView(View::UIAvatarStatusView);
}

struct UIGvGResultMember : UIModalBase {
  Get<Label> guildname_{this, "guildinfo_title"};
  Add<UICommonButton> btn_close_{this, "btn_close"};
  Add<UICommonButton> btn_enter_{this, "btn_enter"};
  Add<UIGvGResultMemberList, 13> memberList{this, "memberlist_view/grid/memberinfo_{0:D2}"};
  Get<Grid> grid_{this, "memberlist_view/grid"};

  void OnCreate() override { Open(SE::SE_UI_OPEN); }

  void In(const GvGResultGuildInfo& guild) {
    guildname_->setText(guild.Name);
    for (const auto& button : {btn_close_, btn_enter_}) button->SetCallback([this] { Close(); });
    // The layout has 13 rows; members beyond that are not listed.
    for (std::size_t i = 0; i < std::min(guild.Member.size(), memberList.size()); ++i) {
      memberList[i]->Show(guild.Member[i]);
      memberList[i]->btn_detail_->SetCallback([this, member = guild.Member[i]] {
        // The current view is noted at the tap and checked again after the closing, as the player
        // may have left it by then.
        Close([member, view = ViewHolder()->Current()] {
          if (view->object()->isActiveInTree()) view->run(showAvatarOf(member));
        });
      });
    }
    grid_->reposition();
  }
};

}  // namespace

void OpenGuildMember(const GvGResultGuildInfo& guild) {
  UIModalBase::Create<UIGvGResultMember>(guild.Ally ? Resource::outgame_guildinfo_ally
                                                    : Resource::outgame_guildinfo_enemy)
      ->In(guild);
}
