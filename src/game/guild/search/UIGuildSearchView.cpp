// The search for guilds: its form, and what it has found.
#include "app/ClassWide.h"
#include "engine/touch/TextInput.h"
#include "game/guild/forms/UIGuildChoice.h"
#include "game/guild/search/UIGuildPagesView.h"
#include "protocol/Guild.h"

namespace {

// The form works on two sets of conditions. `conditions` follows the choices as they are made,
// while `searched` changes only when a search has succeeded, so that the result view describes the
// search it shows and not later edits. Both are static and so outlive the form.
struct UIGuildSearch : UIBase {
  // All but the name, which is asked for anew each time.
  static GuildSearchRequestBody anyGuild() { return {.auto_auth_flg = EGuildAutoAuthFlg::eAll}; }
  static inline GuildSearchRequestBody& conditions = ClassWide::ofPlayer(anyGuild());
  static inline GuildSearchRequestBody& searched = ClassWide::ofPlayer(anyGuild());  // by the last search

  Get<TextInput> inputGuildName{this, "input_00"};
  Add<UIGuildChoice> guildClass{this, "style_03/btn_pull_00"};
  Add<UIGuildChoice> memberNum{this, "style_04/btn_pull_00"};
  Add<UIGuildChoice> approval{this, "guild_style/style_00/btn_pull_00"};
  Add<UIGuildChoice> timeZone{this, "guild_style/style_01/btn_pull_00"};
  Add<UIGuildChoice> policy{this, "guild_style/style_02/btn_pull_00"};
  Add<UICommonButton> buttonReset{this, "btn00_y_m"};
  Add<UICommonButton> buttonGuildSearch{this, "btn00_m"};
  Add<UICommonButton> buttonGuildHome{this, "anchor_btn_01/btn00_s_01"};

  void OnAwake() override {
    SetPageGuide(Text::VIEWCOMMENT_GuildSearch);
    for (const auto& choice : {guildClass, memberNum, approval, timeZone, policy})
      choice->OnChange = [this] {
        // The values go by position, so their order must be that of the fields in
        // GuildSearchRequestBody. A change of one choice rebuilds the whole set from the five,
        // with the name left empty.
        conditions = {"",
                      approval->Value(),
                      timeZone->Value(),
                      policy->Value(),
                      memberNum->Value(),
                      guildClass->Value()};
      };
    buttonReset->SetCallback([this] {
      // Must precede showConditions, which fills the choices from `conditions`.
      conditions = anyGuild();
      showConditions();
    });
  }

  void showConditions() {
    inputGuildName->setText("");
    guildClass->OfferForSearch(UIGuildChoice::Class, conditions.gvg_class_id);
    memberNum->OfferForSearch(UIGuildChoice::MemberNum, conditions.player_num_grp);
    approval->OfferForSearch(UIGuildChoice::Approval, conditions.auto_auth_flg);
    timeZone->OfferForSearch(UIGuildChoice::TimeZone, conditions.time_grp);
    policy->OfferForSearch(UIGuildChoice::Policy, conditions.policy);
  }
};
PART(UIGuildSearch);

class UIGuildSearchView : public UIGuildViewBase {
  void OnGuildStart() override {
    const auto form = Show<UIGuildSearch>(Resource::ui_guild_search_guild);
    form->showConditions();
    form->buttonGuildSearch->SetCallback([this, form] { run(search(form->inputGuildName->text())); });
    LeadsTo(form->buttonGuildHome, View::UIGuildHomeView);
    gsSound::PlaySE(SE::SE_UI_OPEN);
  }

  // Takes the name by value: the coroutine still needs it after the tap's callback has returned.
  Task<> search(std::string name) {
    // A copy, so that the name doesn't stay among the conditions and a choice changed during the
    // request doesn't alter what is recorded as searched.
    GuildSearchRequestBody request = UIGuildSearch::conditions;
    request.name = name;
    if (!co_await Connect(netSeqGuildSearch::Ask(request))) co_return;
    // Set before the view changes, because found() of the result view reads it. A failed request
    // returns earlier and leaves the former search described as it was.
    UIGuildSearch::searched = request;
    // With no guild found the form stays open under the dialog, ready for other conditions.
    if (guild().SearchGuild.empty())
      UIDialogHolder::Open(Dialog::GUILD_SEARCH_RESULT_NOTHING);
    else
      Holder()->ChangeView(View::UIGuildSearchResultView);
  }
};
PART(UIGuildSearchView);

class UIGuildSearchResultView : public UIGuildPagesView {
  Found found() const override {
    const GuildSearchRequestBody& wanted = UIGuildSearch::searched;
    // The order is that of the labels in the result window: approval, time zone, policy. Class and
    // number of members take part in the search but aren't repeated there.
    return {.isOfPlayers = false,
            .guide = Text::VIEWCOMMENT_GuildSearchResult,
            .form = View::UIGuildSearchView,
            .conditions = {UIGuildChoice::TextOf(UIGuildChoice::Approval, wanted.auto_auth_flg),
                           UIGuildChoice::TextOf(UIGuildChoice::TimeZone, wanted.time_grp),
                           UIGuildChoice::TextOf(UIGuildChoice::Policy, wanted.policy)}};
  }
};
PART(UIGuildSearchResultView);

}  // namespace
