// The views of the list screen: a guild's members, what its managers do with them, and the player's
// invitations.
#include "game/guild/GuildFacts.h"
#include "game/guild/detail/ShownGuild.h"
#include "game/guild/members/UIGuildListView.h"
#include "game/guild/members/UIGuildPostAssignPostSelectView.h"
#include "game/guild/search/UIGuildSearchList.h"
#include "protocol/Guild.h"
#include "protocol/GuildInvitation.h"
#include "protocol/GuildRoster.h"

namespace {

// Supplies the rows, buttons and requests for several screens built on UIGuildListView. Each view
// describes its screen in a Listing, whose row buttons lead back into the view's own coroutines.
// The views that choose a single member confirm, send and refresh at once. Those for places and
// posts let changes gather in the guild store, which is shared by the screens, and send them from
// Save. Screens for managers show something only while IsManager holds.
class UIGuildMemberView : public UIGuildListView {
  ShownGuild shown_;

  bool HasSomethingToShow() const override { return shown_.Id() != 0; }
  void GatherShown(gsDownload::Gather&) const override {}
  Task<bool> Fetch() override { return shown_.Fetch(); }
  Listing List() override { return Members(*shown_, Text::VIEWCOMMENT_GuildMember); }
};
PART(UIGuildMemberView);

class UIGuildGuildInviteListView : public UIGuildListView {
  Task<bool> Fetch() override {
    return Connect(netSeqGuildTheInvitelist::Ask(), gsDownload::UtilGatherAddUserDataGuild);
  }
  // The rows here are guilds and not members, so the listing is filled by hand instead of by
  // Members.
  Listing List() override {
    return {.guide = Text::VIEWCOMMENT_GuildGuildInviteList,
            .title = gdTable::GetString(Text::GUILD_Guild_Invite_Num),
            .guilds = guild().TheInvitation,
            .panels = {UIGuildSearchList::Strength, UIGuildSearchList::Style},
            .whenEmpty = Dialog::GUILD_GUILD_INVITE_LIST_NOTHING};
  }
};
PART(UIGuildGuildInviteListView);

// ---- from the settings: one member is chosen, and the server is told at once

class MemberChoiceView : public UIGuildListView {
 protected:
  // The guide is a Text id, the others are Dialog ids. The question and the closing message both
  // receive the member's name, and nobody is what the listing shows when it has no candidates.
  struct Choice {
    int guide, question, done, nobody;
  };
  explicit MemberChoiceView(Choice choice) : choice_(choice) {}

  // A derived view decides only who is offered and what is sent. The order of question, request
  // and message is kept in choose.
  virtual bool isCandidate(const gdGuildPlayer& member) const = 0;
  virtual Task<bool> send(std::uint64_t player_id) = 0;

  // The member is taken by value, because the rows and the store may change during the waits. A
  // refusal or a failed request ends it before the closing message, and Refresh comes last so that
  // the list is built again from the store.
  virtual Task<> choose(gdGuildPlayer member) {
    if (!co_await Confirm({choice_.question, {member.player_name}})) co_return;
    if (!co_await send(member.player_id)) co_return;
    co_await UIDialogHolder::Open({choice_.done, {member.player_name}});
    Refresh();
  }
  // Leader and sub-leader go through the same request and differ only in the role that is passed.
  static Task<bool> appoint(std::uint64_t player_id, std::uint8_t leader_role_type) {
    return Connect(netSeqGuildAdmin::Ask({guild().GuildId(), player_id, leader_role_type}));
  }

 private:
  const Choice choice_;

  // The members are fetched again, as the list on the screen no longer fits.
  void OnRefusedAsGone() override { run(fetchMembers()); }
  Task<> fetchMembers() {
    if (!co_await Connect(netSeqGuildHome::Ask(), gsDownload::UtilGatherAddUserDataGuild)) co_return;
    // Asked again after the fetch, since the new data may show that the player is no manager any
    // more. Then there is nothing to refresh and the view gives way to the home.
    if (HasSomethingToShow())
      Refresh();
    else
      Holder()->ChangeViewSoon(View::UIGuildHomeView);
  }

  bool HasSomethingToShow() const override { return IsManager(); }
  Listing List() override {
    Listing listing = Members(guild(), choice_.guide, [this](auto& member) { return isCandidate(member); });
    listing.button = [this](auto&) {
      // The call is virtual, so for a change of leader it reaches the override that first looks at
      // the last login.
      return RowButton{Text::GUILD_Button_Select, [this](gdGuildPlayer member) { return choose(member); }};
    };
    listing.whenEmpty = choice_.nobody;
    listing.wayOut = View::UIGuildOptionView;
    listing.wayOutCaption = Text::GUILD_Button_Cancel;
    return listing;
  }
};

struct UIGuildMemberExpulsionView : MemberChoiceView {
  UIGuildMemberExpulsionView()
      : MemberChoiceView({Text::VIEWCOMMENT_GuildMemberExpulsion,
                          Dialog::GUILD_OPTION_MEMBER_EXPULSION_CONFIRM,
                          Dialog::GUILD_OPTION_MEMBER_EXPULSION,
                          Dialog::GUILD_OPTION_MEMBER_EXPULSION__NOT_ENOUGH_MEMBER}) {}

  // The player himself is never offered for expulsion.
  bool isCandidate(const gdGuildPlayer& member) const override { return member.player_id != ownId(); }
  Task<bool> send(std::uint64_t player_id) override {
    return Connect(netSeqGuildRemove::Ask({guild().GuildId(), player_id}));
  }
};
PART(UIGuildMemberExpulsionView);

struct UIGuildLeaderChangeView : MemberChoiceView {
  UIGuildLeaderChangeView()
      : MemberChoiceView({Text::VIEWCOMMENT_GuildLeaderChange, Dialog::GUILD_OPTION_LEADER_CHANGE_CONFIRM,
                          Dialog::GUILD_OPTION_LEADER_CHANGE,
                          Dialog::GUILD_OPTION_LEADER_CHANGE_CONFIRM__NOT_ENOUGH_MEMBER}) {}

  bool isCandidate(const gdGuildPlayer& member) const override {
    return member.leader_role_type != EGuildLeaderRoleType::eLeader;
  }
  Task<> choose(gdGuildPlayer member) override {
    // A member away for 13 days goes on to the usual question. From exactly 14 days on only the
    // warning opens, and nothing is sent.
    if (GuildFacts::SinceLastLogin(member) < TimeSpan::days(14))
      co_await MemberChoiceView::choose(member);
    else
      UIDialogHolder::Open(Dialog::GUILD_OPTION_LEADER_CHANGE_WARNING);
  }
  Task<bool> send(std::uint64_t id) override { return appoint(id, EGuildLeaderRoleType::eLeader); }
};
PART(UIGuildLeaderChangeView);

struct UIGuildSubLeaderDesignationView : MemberChoiceView {
  UIGuildSubLeaderDesignationView()
      : MemberChoiceView({Text::VIEWCOMMENT_GuildSubLeaderDesignation,
                          Dialog::GUILD_OPTION_SUBLEADER_DESIGNATION_CONFIRM,
                          Dialog::GUILD_OPTION_SUBLEADER_DESIGNATION,
                          Dialog::GUILD_OPTION_SUBLEADER_DESIGNATION__NOT_ENOUGH_MEMBER}) {}

  bool isCandidate(const gdGuildPlayer& member) const override {
    // Whoever already holds either role is left out, so a member just appointed is gone from the
    // list once the store knows of it.
    return member.leader_role_type != EGuildLeaderRoleType::eLeader &&
           member.leader_role_type != EGuildLeaderRoleType::eSubLeader;
  }
  Task<bool> send(std::uint64_t id) override { return appoint(id, EGuildLeaderRoleType::eSubLeader); }
};
PART(UIGuildSubLeaderDesignationView);

// ---- places and posts: they are given in the store, and sent together on the way out

class UIGuildVanGuardView : public UIGuildListView {
  static constexpr std::size_t GetGuildVanGuardMax = 5;
  std::vector<std::uint64_t> PlayerIdList;  // those who were moved

  bool HasSomethingToShow() const override { return IsManager(); }

  Listing List() override {
    Listing listing = Members(guild(), Text::VIEWCOMMENT_GuildVanGuard);
    listing.title = gdTable::GetString(Text::GUILD_GuildBattle);
    listing.count = {guild().GetGuildVanGuardNum(), GetGuildVanGuardMax, Text::GUILD_VanGuardDesignation};
    // The button follows the member's place in the store, so the Refresh after a move turns
    // designation into release and back.
    listing.button = [this](const gdGuildPlayer& member) -> RowButton {
      if (member.IsGuildVanGuard())
        return {Text::GUILD_Button_Release, [this](gdGuildPlayer one) { return dismiss(one); }};
      return {Text::GUILD_Button_Designation, [this](gdGuildPlayer one) { return designate(one); }};
    };
    listing.wayOutCaption = Text::GUILD_Button_Close;
    return listing;
  }

  Task<> designate(gdGuildPlayer member) {
    // Checked at the press against the store, which includes moves not yet sent. With four in
    // front a fifth may join; with five the dialog opens and nothing changes.
    if (guild().GetGuildVanGuardNum() >= GetGuildVanGuardMax)
      UIDialogHolder::OpenVariable(Dialog::GUILD_MEMBER_VANGUARD_OVER);
    else
      co_await move(member, EGuildPosition::eForward, Dialog::GUILD_MEMBER_VANGUARD_DESIGNATION);
  }

  // Only a release asks beforehand. A designation goes straight to the notice in move.
  Task<> dismiss(gdGuildPlayer member) {
    if (co_await Confirm({Dialog::GUILD_MEMBER_VANGUARD_CONFIRM, {member.player_name}}))
      co_await move(member, EGuildPosition::eRear, Dialog::GUILD_MEMBER_VANGUARD_CANCEL);
  }

  Task<> move(gdGuildPlayer member, std::uint8_t position, int notice) {
    // The notice comes before the change: if it returns false, neither the store nor the list of
    // moved players is touched.
    if (!co_await UIDialogHolder::OpenVariable({notice, {member.player_name}})) co_return;
    // This changes the local store only, and the server hears of it in Save.
    guild().EditPlayer(guild().GuildId(), member.player_id, [&](auto& one) { one.position = position; });
    // Each player is noted once, however often he is moved.
    if (!std::ranges::count(PlayerIdList, member.player_id)) PlayerIdList.push_back(member.player_id);
    Refresh();
  }

  Task<bool> Save() override {
    GuildPositionRequestBody request{guild().GuildId()};
    // The position is read now and not when the move was made. A player sent forward and then back
    // is therefore sent once, with his last position, and one who is no longer in the store is
    // left out.
    for (const std::uint64_t id : PlayerIdList)
      if (const auto* member = guild().GetPlayer(id)) request.position_list.push_back({id, member->position});
    // Nothing to send counts as saved, so leaving without a move makes no request.
    if (request.position_list.empty()) co_return true;
    co_return co_await Connect(netSeqGuildPosition::Ask(request));
  }
};
PART(UIGuildVanGuardView);

class UIGuildPostAssignMemberSelectView : public UIGuildListView {
  bool HasSomethingToShow() const override { return IsManager(); }
  BackMode BackButtonMode() const override { return BackMode::Original; }
  void OnBackButtonMethod() override { Holder()->ChangeView(View::UIGuildHomeView); }

  Listing List() override {
    Listing listing = Members(guild(), Text::VIEWCOMMENT_GuildPostAssignMemberSelect);
    // Takes away the count that Members has put into the listing.
    listing.count.reset();
    listing.button = [](auto&) { return RowButton{Text::GUILD_Button_Select, choose}; };
    listing.wayOutCaption = Text::GUILD_Button_AllocationDecision;
    return listing;
  }

  // Static, so it can serve as the row's action without a captured view. It waits for nothing, and
  // the co_return is what makes it a coroutine.
  static Task<> choose(gdGuildPlayer member) {
    // The next view learns of the choice only through this static, so it must be set before the
    // view changes.
    UIGuildPostAssignPostSelectView::playerID = member.player_id;
    Holder()->ChangeView(View::UIGuildPostAssignPostSelectView);
    co_return;
  }

  Task<bool> Save() override {
    GuildRoleRequestBody request{guild().GuildId()};
    // Unlike the view for places, this keeps no record of changes: every member's post is sent,
    // altered or not.
    for (const gdGuildPlayer& member : guild().Players)
      request.role_list.push_back({member.player_id, member.role_no});
    return Connect(netSeqGuildRole::Ask(request));
  }
};
PART(UIGuildPostAssignMemberSelectView);

}  // namespace
