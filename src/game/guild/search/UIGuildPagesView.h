#pragma once
#include "game/guild/UIGuildViewBase.h"

class UIGuildSearchResult;

// What the last search for guilds or for players has found, page by page; its row in ViewResourceTable names
// UIGuildSearchResult on ui_guild_search. A view says which of the two it is:
//
//   Found found() const override {
//     return {.isOfPlayers = true, .guide = …, .form = View::UIGuildPlayerSearchView, .conditions = {…}};
//   }
class UIGuildPagesView : public UIGuildViewBase {
 public:
  static constexpr int MaxListObjects = 20;  // on a page

 protected:
  struct Found {
    bool isOfPlayers;
    int guide, form;
    std::array<std::string, 3> conditions;  // as they read
  };
  virtual Found found() const = 0;

  bool HasSomethingToShow() const override { return !allIds().empty(); }
  void GatherShown(gsDownload::Gather& gather) const override;
  void OnGuildStart() override;
  void OnViewChange(int) override;

 private:
  using Ids = std::vector<std::uint64_t>;
  const Ids& allIds() const;
  Ids idsOf(int page) const;
  int pages() const;
  Task<> turnBy(int step);
  void showPage(int page);

  Ref<UIGuildSearchResult> uiScriptMain;
  Ids listed_;
  // All of this is still there after a look at somebody.
  int searchPageNow = 1, displayMode = 0;
  float scrolled_ = 0;
};
