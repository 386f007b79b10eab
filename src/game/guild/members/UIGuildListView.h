#pragma once
#include "game/guild/UIGuildViewBase.h"
#include "game/guild/members/UIGuildMemberList.h"

class UIGuildMemberBase;

// The one screen that lists players or guilds; its row in ViewResourceTable names UIGuildMemberBase on
// ui_guild_member. A view says what it lists:
//
//   class UIGuildPlayerRequestListView : public UIGuildListView {
//     Task<bool> Fetch() override {
//       return Connect(netSeqGuildRequestlist::Ask({guild().GuildId()}), gatherIcons);
//     }
//     Listing List() override {
//       return {.guide = Text::VIEWCOMMENT_GuildPlayerRequestList,
//               .title = gdTable::GetString(Text::GUILD_Player_Request_Num),
//               .players = guild().Request,
//               .panels = {Row::Power, Row::Date},
//               .whenEmpty = Dialog::GUILD_PLAYER_REQUEST_LIST_NOTHING};
//     }
class UIGuildListView : public UIGuildViewBase {
 public:
  void Refresh();  // from the store, which a request has changed
  void Present();  // the same, with the sound of a list that opens

 protected:
  using Row = UIGuildMemberList;

  struct RowButton {
    int caption;
    std::function<Task<>(gdGuildPlayer)> tap;  // the player as he was at the tap
  };
  // So many of so many. A list that isn't of a guild's members shows the number of its rows instead.
  struct Count {
    std::size_t now, most;
    int caption = 0;  // 0: members
  };
  struct Listing {
    int guide = 0;
    std::string title;
    std::optional<Count> count;
    const gdGuildDetail* of = nullptr;  // whose members the players are
    std::vector<gdGuildInvitation> players;
    std::vector<gdGuildTheInvitation> guilds;                        // listed when there are no players
    std::vector<int> panels{Row::Power, Row::Login, Row::Position};  // through which the switch goes
    bool areInvited = false;                                         // else their date is that of a request
    std::function<RowButton(const gdGuildPlayer&)> button;           // none: it opens the card
    int whenEmpty = 0;                                               // a dialog, and then the way out
    int wayOut = View::UIGuildHomeView;
    int wayOutCaption = 0;  // 0: to the guild's home
  };
  // A guild's name and size, and those of its members who are `listed`.
  static Listing Members(const gdGuildDetail& of, int guide,
                         const std::function<bool(const gdGuildPlayer&)>& listed = {});

  virtual Task<bool> Fetch() { co_return true; }  // at each start; false: the screen stays empty
  virtual Listing List() = 0;
  virtual Task<bool> Save() { co_return true; }  // on the way out; false: it stays

  void GatherShown(gsDownload::Gather& gather) const override;
  void OnGuildStart() override;
  void OnViewChange(int) override;
  void OnRefusedAsGone() override { run(begin()); }

 private:
  Task<> begin();
  Task<> leave();
  void fillPlayer(Row& row, int index);

  Ref<UIGuildMemberBase> uiScriptMain;
  Listing listing_;
  // Both are still there after a look at an avatar.
  std::size_t displayMode = 0;  // among its panels
  float scrolled_ = 0;
};
