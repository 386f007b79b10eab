// Those whom the guild has invited, and those who ask to join it. Their cards have the answers.
#include "game/guild/members/UIGuildListView.h"
#include "protocol/GuildInvitation.h"

namespace {

// The card chooses its buttons by the screen beneath it, so one opened from here offers to cancel
// the invitation.
class UIGuildPlayerInviteListView : public UIGuildListView {
  // Only managers may see the list; the same holds for the requests below.
  bool HasSomethingToShow() const override { return IsManager(); }
  Task<bool> Fetch() override {
    return Connect(netSeqGuildInvitelist::Ask({guild().GuildId()}), gsDownload::UtilGatherAddUserDataGuild);
  }
  // The players come from the stored guild data, so a cancelled invitation is missing the next
  // time this is called.
  Listing List() override {
    return {.guide = Text::VIEWCOMMENT_GuildPlayerInviteList,
            .title = gdTable::GetString(Text::GUILD_Player_Invite_Num),
            .players = guild().Invitation,
            .panels = {Row::Affiliation, Row::Date},
            .areInvited = true,
            .whenEmpty = Dialog::GUILD_PLAYER_INVITE_LIST_NOTHING};
  }
};
PART(UIGuildPlayerInviteListView);

// Here the card offers denial and approval. When the last request has been answered, the message
// for an empty list appears and leads back to the guild's home.
class UIGuildPlayerRequestListView : public UIGuildListView {
  bool HasSomethingToShow() const override { return IsManager(); }
  Task<bool> Fetch() override {
    return Connect(netSeqGuildRequestlist::Ask({guild().GuildId()}), gsDownload::UtilGatherAddUserDataGuild);
  }
  Listing List() override {
    return {.guide = Text::VIEWCOMMENT_GuildPlayerRequestList,
            .title = gdTable::GetString(Text::GUILD_Player_Request_Num),
            .players = guild().Request,
            .panels = {Row::Power, Row::Date},
            .whenEmpty = Dialog::GUILD_PLAYER_REQUEST_LIST_NOTHING};
  }
};
PART(UIGuildPlayerRequestListView);

}  // namespace
