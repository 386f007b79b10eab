// The search for players: its form, and whom it has found.
#include "app/ClassWide.h"
#include "app/StringExtensions.h"
#include "engine/touch/TextInput.h"
#include "game/guild/forms/UIGuildChoice.h"
#include "game/guild/search/UIGuildPagesView.h"
#include "protocol/GuildInvitation.h"

namespace {

// The three choices write straight into the static conditions, so a form that is opened later
// starts from them. The text fields are read only when a search is started.
struct UIGuildPlayerSearch : UIBase {
  // All but id and name, which are asked for anew each time.
  static GuildSearchPlayerRequestBody anybody() { return {.guild_join = EGuildAffiliation::eNone}; }
  static inline GuildSearchPlayerRequestBody& conditions = ClassWide::ofPlayer(anybody());
  // Kept apart from conditions, so the result page still names what was searched for after the
  // form's choices have been changed or reset.
  static inline GuildSearchPlayerRequestBody& searched =
      ClassWide::ofPlayer(anybody());  // by the last search

  Get<TextInput> inputPlayerName{this, "input_00"};
  Get<TextInput> inputPlayerID{this, "input_01"};
  Add<UIGuildChoice> affiliation{this, "guild_style/style_00/btn_pull_00"};
  Add<UIGuildChoice> timeZone{this, "guild_style/style_01/btn_pull_00"};
  Add<UIGuildChoice> playerRank{this, "guild_style/style_02/btn_pull_00"};
  Add<UICommonButton> buttonReset{this, "btn00_y_m"};
  Add<UICommonButton> buttonPlayerSearch{this, "btn00_m"};
  Add<UICommonButton> buttonGuildHome{this, "anchor_btn_01/btn00_s_01"};

  void OnAwake() override {
    SetPageGuide(Text::VIEWCOMMENT_GuildPlayerSearch);
    affiliation->OnChange = [this] { conditions.guild_join = affiliation->Value(); };
    timeZone->OnChange = [this] { conditions.time_grp = timeZone->Value(); };
    playerRank->OnChange = [this] { conditions.player_rank_grp = playerRank->Value(); };
    buttonReset->SetCallback([this] {
      // Assigning to conditions doesn't touch the controls, hence the call after it, which also
      // empties both text fields.
      conditions = anybody();
      showConditions();
    });
  }

  void showConditions() {
    inputPlayerName->setText("");
    inputPlayerID->setText("");
    affiliation->OfferForSearch(UIGuildChoice::Affiliation, conditions.guild_join);
    timeZone->OfferForSearch(UIGuildChoice::TimeZone, conditions.time_grp);
    playerRank->OfferForSearch(UIGuildChoice::PlayerRank, conditions.player_rank_grp);
  }
};
PART(UIGuildPlayerSearch);

class UIGuildPlayerSearchView : public UIGuildViewBase {
  void OnGuildStart() override {
    const auto form = Show<UIGuildPlayerSearch>(Resource::ui_guild_search_player);
    form->showConditions();
    // The texts are read at the click, not when the callback is set. search() takes them by value,
    // so they last through its waits.
    form->buttonPlayerSearch->SetCallback(
        [this, form] { run(search(form->inputPlayerID->text(), form->inputPlayerName->text())); });
    LeadsTo(form->buttonGuildHome, View::UIGuildHomeView);
    gsSound::PlaySE(SE::SE_UI_OPEN);
  }

  Task<> search(std::string id, std::string name) {
    // An empty id counts as 0, so a search by name alone gets past the check. An id that can't be
    // parsed ends here, before anything is sent.
    const auto public_id = parseNumber<std::uint64_t>(id.empty() ? "0" : id);
    if (!public_id) {
      UIDialogHolder::Open(Dialog::GUILD_ERROR_INVALID_INPUT);
      co_return;
    }
    // A copy, so that id and name don't get into conditions.
    GuildSearchPlayerRequestBody request = UIGuildPlayerSearch::conditions;
    request.public_id = *public_id;
    request.player_name = StringExtensions::SanitizeBBCode(name, true);
    if (!co_await Connect(netSeqGuildSearchPlayer::Ask(request))) co_return;
    // Reached only after the request succeeded, so a failed one leaves the former conditions for
    // the result page. It must come before ChangeView, because found() reads it there.
    UIGuildPlayerSearch::searched = request;
    // With nobody found the form stays open under the dialog.
    if (guild().SearchPlayer.empty())
      UIDialogHolder::Open(Dialog::GUILD_SEARCH_RESULT_NOTHING);
    else
      Holder()->ChangeView(View::UIGuildPlayerSearchResultView);
  }
};
PART(UIGuildPlayerSearchView);

class UIGuildPlayerSearchResultView : public UIGuildPagesView {
  Found found() const override {
    // A choice left at its first value, such as eNone for the affiliation, comes out of TextOf as
    // the unspecified text.
    const GuildSearchPlayerRequestBody& wanted = UIGuildPlayerSearch::searched;
    return {.isOfPlayers = true,
            .guide = Text::VIEWCOMMENT_GuildPlayerSearchResult,
            .form = View::UIGuildPlayerSearchView,
            .conditions = {UIGuildChoice::TextOf(UIGuildChoice::Affiliation, wanted.guild_join),
                           UIGuildChoice::TextOf(UIGuildChoice::TimeZone, wanted.time_grp),
                           UIGuildChoice::TextOf(UIGuildChoice::PlayerRank, wanted.player_rank_grp)}};
  }
};
PART(UIGuildPlayerSearchResultView);

}  // namespace
