// One avatar from head to foot beside its status window: the player's with the choice of its memory, another
// player's with the invitation to the guild.
#include "game/avatars/status/UIAvatarStatusView.h"

#include "data/gdUserDataGuild.h"
#include "game/Screens.h"
#include "game/avatars/status/UIAvatarTop.h"
#include "game/download/gsDownload.h"
#include "protocol/GuildInvitation.h"
#include "ui/view/UICameraHolder.h"

namespace {

struct UIAvatarStatusLeft : UIBase {
  // invite refuses from this many members on: a guild of 12 still gets the question, one of 13
  // doesn't.
  static constexpr int guildPlayerMax = 13;

  Get<SceneObject> _tf00{this, "equip_left/btn_pow_up"};
  Get<SceneObject> _tf01{this, "equip_left/btn_detail"};
  Get<Picture> _tex{this, "equip_left/avatar0/pos_unit"};
  Get<SceneObject> _btnTf{this, "equip_left/anchor_btn_top"};
  Add<UICommonButton> _btnMission{this, "equip_left/anchor_btn_top/diff_mission_btn"};
  Add<UICommonButton> _btnGuild{this, "equip_left/anchor_btn_top/diff_guild_btn"};
  Add<UICommonButton> _invit{this, "equip_left/btn_solicitation"};
  Get<Label> _invitLabel{this, "equip_left/btn_solicitation/text"};

  // The layout is the companions' too, whose window is wider.
  void OnAwake() override {
    object()->setPosition({52, 0});
    _tf00->setActive(false);
    _tf01->setActive(false);
    object()->find("equip_left/stage")->setActive(true);
  }

  // Shows the button of the memory in use and hides the other. A tap passes the opposite flag to
  // chosen and then calls this again, which swaps the two: with isMission true the mission button
  // is up, and its tap reports false.
  void OfferMemories(bool isMission, std::function<void(bool isMission)> chosen) {
    _btnTf->setActive(true);
    _btnMission->SetActive(isMission);
    _btnGuild->SetActive(!isMission);
    (isMission ? _btnMission : _btnGuild)->SetCallback([this, isMission, chosen] {
      chosen(!isMission);
      // The new callback goes to the other button, so the closure that is running now isn't
      // replaced while it still needs chosen.
      OfferMemories(!isMission, chosen);
    });
  }
};

}  // namespace

// Filled by the two setters and emptied by the Load that takes it, so a choice serves one opening.
std::optional<UIAvatarStatusView::Shown>& UIAvatarStatusView::next =
    ClassWide::ofPlayer<std::optional<Shown>>();

// The owner keeps player_id 0, by which OnStart knows the player's own avatar.
void UIAvatarStatusView::SetMyAvatar(const gdAvatar& avatar, bool isMissionPage) {
  next = Shown{.target = avatar, .isMission = isMissionPage};
}

void UIAvatarStatusView::SetOtherAvatar(std::uint64_t player_id, bool isPrivate, bool isInvit,
                                        bool isInvitCancel, const std::string& name) {
  // isMission is left out and so false: another player's avatar is shown with its memory for guild
  // battles.
  next = Shown{.owner = {player_id, isPrivate, name}, .isInvit = isInvit, .isInvitCancel = isInvitCancel};
  // Without a cached detail the target stays empty, and the window shows the name over an empty
  // slot.
  if (const auto detail = gdUserData::Guild().GetCachedAvatarDetail(player_id)) next->target = detail->Avatar;
}

Task<> UIAvatarStatusView::Load() {
  // Coming back keeps shown_, with the chosen memory and the invitation flags as they were left.
  // Otherwise the choice is moved out of next; if there was none, OnStart goes straight back.
  if (!IsFromTheBackButton()) shown_ = std::exchange(next, {});
  if (shown_ && shown_->target) {
    gsDownload::Gather gather;
    gsDownload::UtilGatherAddAvatar(gather, &*shown_->target);
    co_await gsDownload::CheckAndDownload(gather);
  }
  co_await UIView::Load();
}

void UIAvatarStatusView::OnStart() {
  if (!shown_) return Holder()->BackViewSoon();
  const auto status = Show<UIAvatarStatus>(Resource::ui_avatar_top);
  status->UpdateInfo(shown_->target ? &*shown_->target : nullptr, shown_->isMission, shown_->owner);
  status->object()->add<UIAvatarTop>()->Enter(gdTable::GetString(Text::VIEWCOMMENT_AvatarStatus));

  const auto layout = cmnUIUtility::CreatePrefab(Resource::ui_status_unit_status_left, status->object());
  layout->setName("ui_status_avatar_status_left");
  layout->setLayerOfTree(status->object()->layer());
  const auto left = layout->add<UIAvatarStatusLeft>();
  if (shown_->target) UICameraHolder::Instance()->RequestFull(left->_tex, *shown_->target);

  // For the player's own avatar the memory buttons are offered, and the return skips the
  // invitation below.
  if (shown_->owner.player_id == 0)
    return left->OfferMemories(shown_->isMission, [this, status](bool isMission) {
      // Stored in shown_ as well, so a return to this view opens on the memory last chosen.
      status->ChangeMemory(shown_->isMission = isMission);
    });
  if (shown_->isInvitCancel) left->_invitLabel->setText(gdTable::GetString(Text::GUILD_Button_InviteCancel));
  left->_invit->SetActive(shown_->isInvit || shown_->isInvitCancel);
  left->_invit->SetCallback([this, button = left->_invit] {
    // Both flags may be set; the cancelling one then decides, as it does for the label.
    run(shown_->isInvitCancel ? cancelInvitation(button) : invite(button));
  });
}

Task<> UIAvatarStatusView::invite(Ref<UICommonButton> button) {
  const UIAvatarStatus::Owner whom = shown_->owner;
  if (gdUserData::Guild().Guild.player_num >= UIAvatarStatusLeft::guildPlayerMax) {
    UIDialogHolder::Open(Dialog::GUILD_PLAYER_INVITE_LIST_MAX);
    co_return;
  }
  const DialogReplaceText question(Dialog::GUILD_PLAYER_INVITE_CONFIRM, {whom.name}),
      done(Dialog::GUILD_PLAYER_INVITE, {whom.name});
  if (co_await UIDialogHolder::Open(question) != UINormalDialog::Right) co_return;
  // A request that fails leaves the flags and the button alone, so it can be tried again.
  if (!co_await netSeqGuildInvite::Ask({gdUserData::Guild().GuildId(), whom.player_id})) co_return;
  shown_->isInvit = false;
  co_await UIDialogHolder::Open(done);
  button->SetActive(false);
}

Task<> UIAvatarStatusView::cancelInvitation(Ref<UICommonButton> button) {
  const UIAvatarStatus::Owner whom = shown_->owner;
  const DialogReplaceText question(Dialog::GUILD_PLAYER_INVITE_CANCEL_CONFIRM, {whom.name}),
      done(Dialog::GUILD_PLAYER_INVITE_CANCEL, {whom.name});
  if (co_await UIDialogHolder::Open(question) != UINormalDialog::Right) co_return;
  if (!co_await netSeqGuildInviteCancel::Ask({gdUserData::Guild().GuildId(), whom.player_id})) co_return;
  // Either flag shows the button in OnStart, so both must go, or coming back would offer it again.
  shown_->isInvit = shown_->isInvitCancel = false;
  co_await UIDialogHolder::Open(done);
  button->SetActive(false);
}

PART(UIAvatarStatusView);
