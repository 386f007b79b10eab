// The card of a player, over a guild screen.
#include "data/gdSpCard.h"
#include "entities/gdSkillBlock.h"
#include "game/avatars/status/UIAvatarStatusView.h"
#include "game/guild/GuildFacts.h"
#include "game/guild/detail/ShownGuild.h"
#include "game/guild/members/UIGuildListView.h"
#include "game/skillblocks/shape/UISkillBlockMesh.h"
#include "protocol/GuildInvitation.h"
#include "protocol/GuildRoster.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_SkillBlock.h"
#include "ui/view/UICameraHolder.h"

namespace {

using CardScreen = UIGuildViewBase;

// ---- what its buttons do. The card has gone by then, and they end with the screen.

Task<> selectGuildAvatar(gdGuildPlayer) {
  // A guild id of 0 means that the player has no guild; a dialog then says so instead of opening
  // the selection.
  if (CardScreen::guild().GuildId() != 0)
    UIView::Holder()->ChangeView(View::UIGuildAvatarSelectView);
  else
    co_await UIDialogHolder::Open(Dialog::GUILD_AVATAR_CAN_NOT_SELECT);
}

Task<> selectGuildCard(gdGuildPlayer) {
  UIView::Holder()->ChangeView(View::UIGuildSpecialCardSelectView);
  co_return;
}

// What the guild's managers do with one who isn't a member.
template <class Sequence, int question, int done>
Task<> decideOnCandidate(gdGuildPlayer whom) {
  // Both texts get the name before anything is awaited. Right is the answer that goes ahead; any
  // other ends the task with nothing sent.
  const DialogReplaceText asked(question, {whom.player_name}), told(done, {whom.player_name});
  if (co_await UIDialogHolder::Open(asked) != UINormalDialog::Right) co_return;
  if (!co_await CardScreen::Connect(Sequence::Ask({CardScreen::guild().GuildId(), whom.player_id})))
    co_return;
  // Reached only when Connect has succeeded, so a failed request is never reported as done.
  co_await UIDialogHolder::Open(told);
  // Denying, approving and cancelling take an entry out of a list of candidates, so that list is
  // presented again. An invitation changes nothing in the list it was made from. The cast gives
  // null when the current screen is not such a list.
  const auto list = CardScreen::Current().as<UIGuildListView>();
  if (list && done != Dialog::GUILD_PLAYER_INVITE) list->Present();
}

Task<> showAvatarDetail(gdGuildPlayer whom) {
  const gdUserDataGuild& own = CardScreen::guild();
  const std::uint64_t id = whom.player_id;
  // The detail is fetched once and then taken from the cache. If it can't be had, the task ends
  // and the player stays on the screen.
  if (!own.GetCachedAvatarDetail(id))
    if (!co_await CardScreen::Connect(netSeqGuildAvatarDetail::Ask({id}))) co_return;

  const bool isMember = own.IsGuildMember(id), mayInvite = !isMember && CardScreen::IsManager();
  const bool isInvited = own.ExistsInvitationByPlayer(id);
  // The player's own avatar is never private. With eGuildMemberOnly a fellow member sees
  // everything, while an outsider gets the private form, as everyone else does with ePrivate.
  const bool isPrivate =
      id != CardScreen::ownId() && (whom.open_range == EAvatarOpenRange::ePrivate ||
                                    (whom.open_range == EAvatarOpenRange::eGuildMemberOnly && !isMember));
  CardScreen::Current()->IsClearCached = false;
  // At most one of the two flags is true: a manager looking at an outsider may invite, or take
  // back an invitation that exists. For members and for those who don't manage, both are false.
  // They are set before the change of screen, which takes no arguments.
  UIAvatarStatusView::SetOtherAvatar(id, isPrivate, mayInvite && !isInvited, mayInvite && isInvited,
                                     whom.player_name);
  UIView::Holder()->ChangeView(View::UIAvatarStatusView);
}

struct CardButton {
  int caption = 0;  // 0: there is none
  std::function<Task<>(gdGuildPlayer)> action;
};

// The order of the cases matters. One's own card comes first, so it keeps its two buttons without
// a guild and isn't taken for that of just another member. Entries left out of the array have
// caption 0 and thus show no button.
std::array<CardButton, 2> cardButtonsFor(std::uint64_t player_id, std::uint64_t guild_id) {
  if (player_id == CardScreen::ownId())
    return {{{Text::GUILD_Button_AvatarSelect, selectGuildAvatar},
             {Text::GUILD_Button_SpecialCard, selectGuildCard}}};
  if (CardScreen::guild().IsGuildMember(player_id)) return {};

  const auto openGuild = [guild_id](gdGuildPlayer) -> Task<> {
    ShownGuild::OpenDetail(guild_id);
    co_return;
  };
  // Without a guild the caption is 0 and the first button stays hidden, while the second keeps its
  // place: a manager who finds a player without a guild sees only the invitation, on the right.
  const CardButton detail{guild_id ? Text::GUILD_Button_GuildDetail : 0, openGuild};
  if (!CardScreen::IsManager()) return {detail};
  // The screen under the card decides what a manager can answer. A request takes both buttons,
  // which leaves no room for the guild's detail; an invitation already sent can only be cancelled;
  // anywhere else the player can be invited.
  switch (CardScreen::Current()->ViewId()) {
    case View::UIGuildPlayerRequestListView:
      return {{{Text::GUILD_Button_JoinDenial,
                decideOnCandidate<netSeqGuildRequestDeny, Dialog::GUILD_PLAYER_REQUEST_DENIAL_CONFIRM,
                                  Dialog::GUILD_PLAYER_REQUEST_DENIAL>},
               {Text::GUILD_Button_JoinApproval,
                decideOnCandidate<netSeqGuildRequestAccept, Dialog::GUILD_PLAYER_REQUEST_APPROVAL_CONFIRM,
                                  Dialog::GUILD_PLAYER_REQUEST_APPROVAL>}}};
    case View::UIGuildPlayerInviteListView:
      return {{{Text::GUILD_Button_InviteCancel,
                decideOnCandidate<netSeqGuildInviteCancel, Dialog::GUILD_PLAYER_INVITE_CANCEL_CONFIRM,
                                  Dialog::GUILD_PLAYER_INVITE_CANCEL>}}};
    default:
      return {{detail,
               {Text::GUILD_Button_Invite,
                decideOnCandidate<netSeqGuildInvite, Dialog::GUILD_PLAYER_INVITE_CONFIRM,
                                  Dialog::GUILD_PLAYER_INVITE>}}};
  }
}

// ---- what is seen

class UIGuildPlayerDetailDialog : public UIModalBase {
 public:
  // The target is stored first, because the setters below and the buttons' callbacks read it from
  // the field.
  void Fill(const gdGuildPlayer& player, std::uint64_t guild_id) {
    target_ = player;
    const bool isSelf = player.player_id == CardScreen::ownId();
    SetPlayerData();
    // One's own card has the full status even without a guild, when IsGuildMember could not vouch
    // for it.
    SetPlayerStatus(isSelf || CardScreen::guild().IsGuildMember(player.player_id));
    SetSkillData();
    // The player's own special card is the one in the guild party kept in the user data, not the
    // one in the record that was handed in.
    SetCardData(isSelf ? CardScreen::guild().PartyGvG.spcard_id : player.spcard_id);
    UICameraHolder::Instance()->RequestFull(iconAvatar, player);

    for (int i = 0; const CardButton& button : cardButtonsFor(player.player_id, guild_id)) {
      // An entry without a caption may hold an empty action, and calling that would throw, so its
      // button has to be inactive.
      buttonGeneralPurpose[i]->SetActive(button.caption != 0);
      if (button.caption) labelGeneralPurpose[i]->setText(gdTable::GetString(button.caption));
      // The index advances here, in the last use of the round; the lines above need it unchanged.
      closesWith(buttonGeneralPurpose[i++], button.action);
    }
    closesWith(buttonAvatarDetail, showAvatarDetail);
    buttonCloseMark->SetCallback([this] { Close(); });
  }

 private:
  void SetPlayerData() {
    constexpr const char* attributes[] = {"cmn_ic_class_g", "cmn_ic_class_c", "cmn_ic_class_p"};
    const auto* weapon = gdTable::Instance()->Equip.Item(target_.avatar_info.equip_id1);
    // The weapon's attribute is an index into the three names. An unknown weapon gives no row, and
    // an attribute of 3 or more has no name; both leave the icon without a sprite.
    const bool hasClass = weapon && weapon->atk_attr < std::size(attributes);
    iconAttribute->setSpriteName(hasClass ? attributes[weapon->atk_attr] : "");
    labelPlayerName->setText(target_.player_name);
    // Numbers above the cap are shown as the cap, so that a rank of 1000 reads 999.
    labelRank->setText(GuildFacts::Capped(target_.player_rank, GuildFacts::mostRank));
    labelGuildName->setText(target_.name.empty() ? gdTable::GetString(Text::GUILD_NotAffiliation)
                                                 : target_.name);
    markerLeader->setActive(target_.leader_role_type == EGuildLeaderRoleType::eLeader);
    markerSubLeader->setActive(target_.leader_role_type == EGuildLeaderRoleType::eSubLeader);
  }

  void SetPlayerStatus(bool isFull) {
    using namespace GuildFacts;
    // The two status panels exclude each other. The full one also has HP and MOP; the other has
    // only level and combat power.
    const auto& avatar = target_.avatar_info;
    playerStatusType1->setActive(isFull);
    playerStatusType2->setActive(!isFull);
    (isFull ? labelLevel1 : labelLevel2)->setText(Capped(avatar.lv, mostLevel));
    (isFull ? labelCombatPower1 : labelCombatPower2)->setText(Capped(avatar.btl_power, mostPower));
    // Written in either case, since the labels lie in the full panel and are hidden along with it.
    labelHP1->setText(Capped(avatar.hp, mostPoints));
    labelMOP1->setText(Capped(avatar.mop, mostPoints));
  }

  void SetSkillData() {
    const auto& blocks = target_.avatar_info.skillblock;
    for (std::size_t i = 0; i < skills.size(); ++i) {
      // A slot stays empty if the player has fewer blocks, if the id is not in the table, or if
      // the block is not an active one. The others don't move up: with a passive block, an active
      // one and an unknown one, only the middle slot is shown.
      const auto* row =
          i < blocks.size() ? gdTable::Instance()->SkillBlock.Item(blocks[i].skillblock_id) : nullptr;
      const bool isActive = row && row->type == Table::eM_SkillBlockBlockType::eBlockType_Active;
      skills[i]->setActive(isActive);
      if (!isActive) continue;
      labelSkillName[i]->setText(blocks[i].name);
      labelSkillKana[i]->setText(blocks[i].name_kana);
      iconSkill[i]->setColor(gdSkillBlock::CommandTypeColor(row->cmd_type));
      const auto shape = UISkillBlockMesh::Create(iconSkill[i]->object(), 20);
      shape->InitBlock_Small(*row);
      shape->FillSlot({42, 42});
    }
  }

  // Only one that the player owns too.
  void SetCardData(std::uint16_t spcard_id) {
    // Null for a card that is not owned; the whole card is then hidden and its labels are left
    // alone.
    const gdSpCard* owned = gdUserData::SpCard().GetSpCard(spcard_id);
    const auto* row = owned ? owned->Master() : nullptr;
    card->setActive(row != nullptr);
    if (!row) return;
    labelCardName->setText(std::string(row->name));
    labelCardDetail->setText(std::string(row->name2));
  }

  // Every button but the close mark goes through here. The card closes first, and the action
  // starts when that is over.
  void closesWith(Ref<UICommonButton> button, std::function<Task<>(gdGuildPlayer)> action) {
    button->SetCallback([this, action] {
      // The player is copied at the tap, as the card and its target_ may be gone when this runs.
      // The task is run by the screen, not by the card, so that it can go on after the card.
      Close([action, whom = target_] {
        CardScreen::Current()->CloseDialog();
        CardScreen::Current()->run(action(whom));
      });
    });
  }

  gdGuildPlayer target_;
  Get<Sprite> iconAttribute{this, "icon_type"};
  Get<Picture> iconAvatar{this, "avatar/pos_avatar_top00"};
  Add<UICommonButton> buttonCloseMark{this, "btn_close_anchor/btn_close"};
  Get<Label> labelPlayerName{this, "top/label_playername"};
  Get<Label> labelRank{this, "top/label_rank"};
  Get<Label> labelGuildName{this, "top/label_guildname"};
  Get<SceneObject> markerLeader{this, "top/guildpost_leader"};
  Get<SceneObject> markerSubLeader{this, "top/guildpost_sub"};
  Get<SceneObject> playerStatusType1{this, "status_00"};
  Get<Label> labelLevel1{this, "status_00/label_num_00"};
  Get<Label> labelHP1{this, "status_00/label_num_01"};
  Get<Label> labelCombatPower1{this, "status_00/label_num_02"};
  Get<Label> labelMOP1{this, "status_00/label_num_03"};
  Get<SceneObject> playerStatusType2{this, "status_01"};
  Get<Label> labelLevel2{this, "status_01/label_num_00"};
  Get<Label> labelCombatPower2{this, "status_01/label_num_01"};
  // The pattern is filled with the index, giving skill_00 to skill_02; the labels and icons below
  // follow the same numbering.
  Get<SceneObject, 3> skills{this, "skill/skill_{0:D2}"};
  Get<Label, 3> labelSkillName{this, "skill/skill_{0:D2}/label_00"};
  Get<Label, 3> labelSkillKana{this, "skill/skill_{0:D2}/label_s_00"};
  Get<Sprite, 3> iconSkill{this, "skill/skill_{0:D2}/icon"};
  Get<SceneObject> card{this, "card/card_00"};
  Get<Label> labelCardName{this, "card/card_00/label_00"};
  Get<Label> labelCardDetail{this, "card/card_00/label_01"};
  Add<UICommonButton, 2> buttonGeneralPurpose{this, "btn_three/btn_{0:D2}"};
  Get<Label, 2> labelGeneralPurpose{this, "btn_three/btn_{0:D2}/Background/Label_btn_dialog_c"};
  // The third button of the row has the same purpose on every card, so it is kept apart from the
  // two whose meaning changes.
  Add<UICommonButton> buttonAvatarDetail{this, "btn_three/btn_02"};
};

}  // namespace

void UIGuildViewBase::OpenPlayerDetailDialog(const gdGuild* itsGuild, const gdGuildPlayer& player) {
  // If the dialog can't be opened, nothing happens. No guild is passed on as id 0, which hides the
  // button to the guild's detail.
  if (const auto card = OpenDialog<UIGuildPlayerDetailDialog>(Resource::ui_guild_player_data))
    card->Fill(player, itsGuild ? itsGuild->guild_id : 0);
}
