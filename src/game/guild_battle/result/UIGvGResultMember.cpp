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
  Ref<Label> name_, power_;
  Ref<UICommonButton> btn_detail_;
  Ref<Picture> icon_;

  const Bindings& GetInitialData() const override {
    using Self = UIGvGResultMemberList;
    static const Bindings all{
        Bind::get("name_value", &Self::name_),
        Bind::get("value", &Self::power_),
        Bind::add("btn_detail", &Self::btn_detail_),
        Bind::get("texture", &Self::icon_),
    };
    return all;
  }

  void Show(const GvGResultGuildMember& member) {
    SetActive(true);
    name_->setText(member.PlayerName);
    power_->setText(std::to_string(member.Power));
    UICameraHolder::Instance()->RequestIcon(icon_, member.Icon);
  }
};

Task<> showAvatarOf(GvGResultGuildMember member) {
  const gdUserDataGuild& guild = gdUserData::Guild();
  if (!guild.GetCachedAvatarDetail(member.PlayerId) &&
      !co_await netSeqGuildAvatarDetail::Ask({member.PlayerId}))
    co_return;
  const bool mayInvite =
      guild.IsGuildLeader(gdUserData::General().PlayerId) && !guild.IsGuildMember(member.PlayerId);
  UIAvatarStatusView::SetOtherAvatar(member.PlayerId, member.IsPrivate, mayInvite, false, member.PlayerName);
  UIBase::ViewHolder()->ChangeView(View::UIAvatarStatusView);
}

struct UIGvGResultMember : UIModalBase {
  Ref<Label> guildname_;
  Ref<UICommonButton> btn_close_, btn_enter_;
  std::array<Ref<UIGvGResultMemberList>, 13> memberList;
  Ref<Grid> grid_;

  const Bindings& GetInitialData() const override {
    using Self = UIGvGResultMember;
    static const Bindings all{
        Bind::get("guildinfo_title", &Self::guildname_),
        Bind::add("btn_close", &Self::btn_close_),
        Bind::add("btn_enter", &Self::btn_enter_),
        Bind::add("memberlist_view/grid/memberinfo_{0:D2}", &Self::memberList),
        Bind::get("memberlist_view/grid", &Self::grid_),
    };
    return all;
  }

  void OnCreate() override { Open(SE::SE_UI_OPEN); }

  void In(const GvGResultGuildInfo& guild) {
    guildname_->setText(guild.Name);
    for (const auto& button : {btn_close_, btn_enter_}) button->SetCallback([this] { Close(); });
    for (std::size_t i = 0; i < std::min(guild.Member.size(), memberList.size()); ++i) {
      memberList[i]->Show(guild.Member[i]);
      memberList[i]->btn_detail_->SetCallback([this, member = guild.Member[i]] {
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
