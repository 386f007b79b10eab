/*
 * Pages through what a search has found, guilds or players as found() says. The store has the ids
 * of the whole result, but records just for what has been fetched, so turnBy requests a page's
 * records before showPage lists it. showPage sets the page number, drops ids without a record and
 * fills the rows, which look their records up through listed_. Page, panel and scroll position
 * outlive the panel object, and OnGuildStart builds the screen from them again.
 */
#include "game/guild/search/UIGuildPagesView.h"

#include "game/guild/members/UIGuildMemberList.h"
#include "game/guild/search/UIGuildSearchList.h"
#include "protocol/Guild.h"
#include "protocol/GuildInvitation.h"
#include "ui/list/UIListBase.h"

class UIGuildSearchResult : public UIListBase {
 public:
  Get<Label> labelGuildNum{this, "anchor_top/subwin_00/label_num_02"};
  Add<UICommonButton> buttonStatusSwitching{this, "anchor_top/btn01_b_00"};
  Get<SceneObject> objWinGuild{this, "anchor_bottom/subwin_guild"};
  Get<SceneObject> objWinPlayer{this, "anchor_bottom/subwin_player"};
  Add<UICommonButton> buttonGuildHome{this, "anchor_bottom/btn00_s_01"};
  Add<UICommonButton> buttonGuildSearch{this, "anchor_bottom/btn00_s_02"};
  Get<Label> labelPageNow{this, "anchor_bottom/page/label_num_01"};
  Get<Label> labelPageMax{this, "anchor_bottom/page/label_num_02"};
  // by one, by ten, to the end
  Add<UICommonButton, 3> buttonsBack{this, "anchor_bottom/page/btn_arrow_l_{0:D2}"};
  Add<UICommonButton, 3> buttonsOn{this, "anchor_bottom/page/btn_arrow_r_{0:D2}"};

  UIGuildSearchResult() { grid.bind(this, "list_scroll/scrollview/grid"); }

  void SetSearchData(std::size_t count, bool isOfPlayers, const std::array<std::string, 3>& conditions) {
    labelGuildNum->setText(std::to_string(count));
    // The rows of players stay on one panel here, so there is nothing to switch.
    buttonStatusSwitching->SetActive(!isOfPlayers);
    const auto window = isOfPlayers ? objWinPlayer : objWinGuild;
    window->setActive(true);
    auto condition = conditions.begin();
    // The conditions go to these labels in order, the first to label_02 and the last to label_11.
    // Both windows must have labels of these names.
    for (const char* label : {"label_02", "label_05", "label_11"})
      window->find(label)->get<Label>()->setText(*condition++);
  }
};
PART(UIGuildSearchResult);

const UIGuildPagesView::Ids& UIGuildPagesView::allIds() const {
  return found().isOfPlayers ? guild().SearchPlayerIds : guild().SearchGuildIds;
}

int UIGuildPagesView::pages() const {
  // Rounds up: 40 ids make 2 pages, 41 make 3, and none make 0.
  return (static_cast<int>(allIds().size()) + MaxListObjects - 1) / MaxListObjects;
}

UIGuildPagesView::Ids UIGuildPagesView::idsOf(int page) const {
  const Ids& all = allIds();
  // Pages count from 1. The limit keeps both ends within the ids: of 45, page 3 gets those from 40
  // up to 45, and page 4 is empty.
  const auto startOf = [&](int one) {
    return all.begin() + std::min<std::ptrdiff_t>((one - 1) * MaxListObjects, std::ssize(all));
  };
  return {startOf(page), startOf(page + 1)};
}

void UIGuildPagesView::GatherShown(gsDownload::Gather& gather) const {
  if (found().isOfPlayers)
    for (const auto& player : guild().SearchPlayer) gsDownload::UtilGatherAddGuildPlayer(gather, &player);
  else
    for (const auto& one : guild().SearchGuild) gsDownload::UtilGatherAddAvatarIcon(gather, &one);
}

void UIGuildPagesView::OnGuildStart() {
  const Found what = found();
  uiScriptMain = Show<UIGuildSearchResult>(Resource::ui_guild_search);
  UIGuildSearchResult& panel = *uiScriptMain;
  panel.SetPageGuide(what.guide);
  panel.SetSearchData(allIds().size(), what.isOfPlayers, what.conditions);
  LeadsTo(panel.buttonGuildHome, View::UIGuildHomeView);
  LeadsTo(panel.buttonGuildSearch, what.form);

  if (what.isOfPlayers)
    panel.AddRow<UIGuildMemberList>(Resource::ui_list_02, "guild_player_list_{0:D3}",
                                    [this](UIGuildMemberList& row, int index) {
                                      // Can be dereferenced because showPage has kept just the ids
                                      // that have a record.
                                      row.InitListButton(nullptr, *guild().GetSearchPlayer(listed_[index]),
                                                         UIGuildMemberList::Affiliation);
                                    });
  else
    panel.AddRow<UIGuildSearchList>(
        Resource::ui_list_24, "guild_search_list_{0:D3}", [this](UIGuildSearchList& row, int index) {
          row.InitListButton(*guild().GetSearchGuild(listed_[index]), displayMode);
        });
  // A new visit starts with Style, while a return by the back button keeps the panel chosen
  // before. This must precede showPage, whose rows read displayMode.
  if (!IsFromTheBackButton()) displayMode = UIGuildSearchList::Style;
  panel.buttonStatusSwitching->SetCallback([this] {
    displayMode = (displayMode + 1) % UIGuildSearchList::Panels;
    uiScriptMain->ResetListData();
  });

  // A step of pages() reaches either end from anywhere, because turnBy clamps it: on page 3 of 7,
  // +7 gives 10 and so 7, and -7 gives -4 and so 1.
  const int steps[] = {1, 10, pages()};
  for (int i = 0; i < std::ssize(steps); ++i)
    for (const auto& [button, step] :
         {std::pair(panel.buttonsBack[i], -steps[i]), std::pair(panel.buttonsOn[i], steps[i])}) {
      button->SetActive(pages() > 1);
      button->SetCallback([this, step] { run(turnBy(step)); });
    }
  panel.labelPageMax->setText(std::to_string(pages()));
  showPage(searchPageNow);
  // Comes after showPage, as the position means nothing until the rows are there.
  panel.SetScrollPosition(scrolled_);
  if (listed_.empty()) showPage(1);  // another search since then has brought its first page only
  gsSound::PlaySE(SE::SE_UI_OPEN);
}

void UIGuildPagesView::OnViewChange(int) {
  if (uiScriptMain) scrolled_ = uiScriptMain->ScrollPosition();
}

Task<> UIGuildPagesView::turnBy(int step) {
  // std::clamp needs an upper bound of at least 1. It has one because HasSomethingToShow refuses a
  // search without ids.
  const int page = std::clamp(searchPageNow + step, 1, pages());
  // At either end the page stays the same, and no request is sent.
  if (page == searchPageNow) co_return;
  const Gathers shown = [this](gsDownload::Gather& gather) { GatherShown(gather); };
  auto request = found().isOfPlayers ? Connect(netSeqGuildPagingPlayer::Ask({idsOf(page)}), shown)
                                     : Connect(netSeqGuildPaging::Ask({idsOf(page)}), shown);
  // The page number changes only once the records have come; after a failed request the old page
  // remains, number and rows alike.
  if (co_await std::move(request)) showPage(page);
}

void UIGuildPagesView::showPage(int page) {
  searchPageNow = page;
  listed_ = idsOf(page);
  // Who has gone since the search has no record.
  std::erase_if(listed_, [isOfPlayers = found().isOfPlayers](std::uint64_t id) {
    return isOfPlayers ? !guild().SearchPlayer.contains(id) : !guild().SearchGuild.contains(id);
  });
  uiScriptMain->labelPageNow->setText(std::to_string(page));
  // Counted after the removal: a page of 20 ids of which 2 have gone has 18 rows. The number of
  // pages still goes by the full list of ids, so later pages don't shift.
  uiScriptMain->InitListData(static_cast<int>(listed_.size()));
}
