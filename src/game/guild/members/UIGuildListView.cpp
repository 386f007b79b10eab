/*
 * Runs a list screen in a fixed cycle: fetch, ask the derived view for a Listing, fill the panel
 * from it. Starting the view registers the row kinds and button taps and then runs begin(), which
 * waits for Fetch before it presents the list. The row callbacks read listing_ by index when a row
 * is filled, so Refresh replaces listing_ before it updates the rows. The way home passes through
 * Save, which can keep the user on the screen.
 */
#include "game/guild/members/UIGuildListView.h"

#include "game/guild/search/UIGuildSearchList.h"
#include "ui/list/UIListBase.h"

class UIGuildMemberBase : public UIListBase {
 public:
  Get<SceneObject> objAllButton{this, "anchor_btn_01"};
  Add<UICommonButton> buttonGuildHome{this, "anchor_btn_01/btn00_s_01"};
  Get<Label> labelGuildHomeButton{this, "anchor_btn_01/btn00_s_01/Label"};
  Get<SceneObject> objStatusSwitching{this, "anchor_btn_00"};
  Add<UICommonButton> buttonStatusSwitching{this, "anchor_btn_00/btn01_b_00"};
  Get<Label> labelGuildName{this, "anchor_btn_00/label_guildname"};
  Get<SceneObject> objListInfomation1{this, "anchor_btn_00/guild"};
  Get<Label> labelCountCaption{this, "anchor_btn_00/guild/label_member00"};
  Get<Label> labelGuildMemberNum{this, "anchor_btn_00/guild/label_num_01"};
  Get<Label> labelGuildMemberMax{this, "anchor_btn_00/guild/label_num_02"};
  Get<SceneObject> objListInfomation2{this, "anchor_btn_00/guild_01"};
  Get<Label> labelListNum{this, "anchor_btn_00/guild_01/label_num_02"};

  UIGuildMemberBase() { grid.bind(this, "list_scroll/scrollview/grid"); }
};
PART(UIGuildMemberBase);

UIGuildListView::Listing UIGuildListView::Members(const gdGuildDetail& of, int guide,
                                                  const std::function<bool(const gdGuildPlayer&)>& listed) {
  constexpr std::size_t guildPlayerMax = 13;
  // The Listing keeps the address of `of`, not a copy, so the detail must outlive it. The count is
  // the guild's own size, whatever the filter lets through: 3 listed out of 10 members still reads
  // 10 of 13.
  Listing listing{
      .guide = guide, .title = of.Guild.name, .count = Count{of.Guild.player_num, guildPlayerMax}, .of = &of};
  for (const gdGuildPlayer& member : of.Players)
    if (!listed || listed(member)) listing.players.push_back({member});
  return listing;
}

void UIGuildListView::GatherShown(gsDownload::Gather& gather) const {
  gsDownload::UtilGatherAddUserDataGuild(gather);
}

void UIGuildListView::OnGuildStart() {
  uiScriptMain = Show<UIGuildMemberBase>(Resource::ui_guild_member);
  uiScriptMain->AddRow<Row>(Resource::ui_list_02, "guild_player_list_{0:D3}",
                            [this](Row& row, int index) { fillPlayer(row, index); });
  uiScriptMain->AddRow<UIGuildSearchList>(
      Resource::ui_list_24, "guild_guild_list_{0:D3}", [this](UIGuildSearchList& row, int index) {
        row.InitListButton(listing_.guilds[index], listing_.panels[displayMode]);
      });
  // One kind serves the whole list: a single player in the listing is enough to keep the guilds
  // from being shown.
  uiScriptMain->KindOf = [this](int) { return listing_.players.empty() ? 1 : 0; };
  uiScriptMain->buttonStatusSwitching->SetCallback([this] {
    // An index into panels, not a Row::Panel value: with the three default panels it runs 0, 1, 2,
    // 0. The modulo needs panels to have at least one entry.
    displayMode = (displayMode + 1) % listing_.panels.size();
    uiScriptMain->ResetListData();
  });
  uiScriptMain->buttonGuildHome->SetCallback([this] { run(leave()); });
  run(begin());
}

void UIGuildListView::OnViewChange(int) {
  if (uiScriptMain) scrolled_ = uiScriptMain->ScrollPosition();
}

Task<> UIGuildListView::begin() {
  if (!co_await Fetch()) co_return;
  Present();
  // Scrolling waits until Present has filled the rows. The exchange clears the saved position, so
  // a later begin() on the same view doesn't jump there again.
  if (const float before = std::exchange(scrolled_, 0)) uiScriptMain->SetScrollPosition(before);
}

void UIGuildListView::Present() {
  Refresh();
  if (uiScriptMain->ListMax > 0) gsSound::PlaySE(SE::SE_UI_OPEN);
}

void UIGuildListView::Refresh() {
  listing_ = List();
  UIGuildMemberBase& panel = *uiScriptMain;
  // The same test as in KindOf, so that an index stays within the vector that its row callback
  // reads.
  const auto rows = listing_.players.empty() ? listing_.guilds.size() : listing_.players.size();
  panel.UpdateListData(static_cast<int>(rows));

  panel.objStatusSwitching->setActive(true);
  panel.objAllButton->setActive(true);
  panel.SetPageGuide(listing_.guide);
  panel.labelGuildName->setText(listing_.title);
  if (const int caption = listing_.wayOutCaption) {
    panel.labelGuildHomeButton->setText(gdTable::GetString(caption));
    panel.buttonGuildHome->button()->setSprite(
        ButtonState::Normal, caption == Text::GUILD_Button_Cancel ? "btn_green" : "btn_yellow");
  }
  // The two blocks go by different fields, the count and `of`. A listing from Members has both set
  // and so shows the first block alone.
  panel.objListInfomation1->setActive(listing_.count.has_value());
  panel.objListInfomation2->setActive(!listing_.of);
  panel.labelListNum->setText(std::to_string(rows));
  if (const auto& count = listing_.count) {
    if (count->caption) panel.labelCountCaption->setText(gdTable::GetString(count->caption));
    panel.labelGuildMemberNum->setText(std::to_string(count->now));
    panel.labelGuildMemberMax->setText(std::to_string(count->most));
  }
  if (rows == 0 && listing_.whenEmpty) run(LeaveWith(listing_.whenEmpty, listing_.wayOut));
}

void UIGuildListView::fillPlayer(Row& row, int index) {
  const gdGuildInvitation& player = listing_.players[index];
  row.InitListButton(listing_.of, player, listing_.panels[displayMode]);
  row.SetDate(player.in_date, listing_.areInvited);
  // Without a button of its own the row keeps the tap that InitListButton gave it.
  if (!listing_.button) return;
  const RowButton button = listing_.button(player);
  // The player is captured by value because a Refresh replaces listing_, and with it the entry
  // that `player` refers to.
  row.InitGeneralPurposeButton(button.caption, [this, tap = button.tap, player] { run(tap(player)); });
}

Task<> UIGuildListView::leave() {
  if (co_await Save()) Holder()->ChangeViewSoon(listing_.wayOut);
}
