// The search for an opponent in the arena, which ends in the battle or back at the gate.
#include "data/gdParty.h"
#include "game/arena/UIArenaPanel.h"
#include "game/battle/core/prepare/BattlePrepare.h"
#include "game/battle/online/CMatchingInfo.h"
#include "game/download/gsDownload.h"
#include "game/header/UIHeaderRight.h"
#include "game/header/UIHeaderTitle.h"

namespace {

using btl::CMatchingInfo;

// The battles are the sum of all three outcomes: 3 wins, 1 loss and 1 draw give 5 battles and 3
// wins.
ArenaResultPlayerDispData contenderOf(const btl::CMatchingTeamInfo& team) {
  return {team.playerName, team.win + team.lose + team.draw, team.win, team.avatarIcon};
}

// ---- what is seen

struct UIArenaMatchingTop : UIArenaPanel {
  Add<UICommonButton> _cansel_btn{this, "cansel_btn/btn_battlelog"};
  Get<Label> _matching_text{this, "matching_text"};
  Get<Label> _matching_succes_text{this, "matching_succes_text"};
  Ref<SceneObject> _ui_arena_loading;

  // Sets the screen for a running search: the player's box is filled at once, the other one waits
  // for matchingPrint().
  void StartMatching(const btl::CMatchingTeamInfo& player) {
    FadeIn(Text::VIEWCOMMENT_ArenaMatchingTop);
    own_->SetPlayer(contenderOf(player));
    opponent_->SetWaiting();
    _cansel_btn->SetActive(true);
    _matching_text->setText(gdTable::GetString(Text::ARENA_MSG_SERCH));
    _matching_text->object()->setActive(true);
  }

  // The search is over, in one way or the other.
  void SetActiveText(int text) {
    _matching_text->object()->setActive(false);
    _matching_succes_text->setText(gdTable::GetString(text));
    PresentInArena(_matching_succes_text->object());
  }

  // It stays until the scene goes.
  Task<> OpenLoadingWnd() {
    _ui_arena_loading = cmnUIUtility::CreatePrefab(Resource::ui_arena_loading, object());
    PresentInArena(_ui_arena_loading);
    // Waits for the tweens of group 0, which PresentInArena has just started.
    co_await _ui_arena_loading->get<UITweenManager>()->end(0);
  }
  // Plays group 1 on the window that OpenLoadingWnd() has made, so that must have run before.
  void CloseLoadingWnd() { _ui_arena_loading->get<UITweenManager>()->playOnce(1); }

  // None of the header's buttons works while the token lasts.
  static Token LockHeader() {
    // Both parts of the header are held by the function itself, so the token can give the buttons
    // back after this call has returned. Either part may be absent.
    const auto enable = [title = UIHeaderTitle::GetUIHeaderTitle(ViewHolder()),
                         right = UIHeaderRight::GetUIHeaderRight()](bool on) {
      if (title) title->SetButtonEnable(on);
      if (right) right->SetButtonEnable(on);
    };
    enable(false);
    return Token([enable] { enable(true); });
  }
};
PART(UIArenaMatchingTop);

// ---- what happens

class UIArenaMatchingView : public UIView {
  Ref<UIArenaMatchingTop> _ui_arena_matching_top;
  std::shared_ptr<CMatchingInfo> _matchingInfo;
  Running search_;

  void OnStart() override {
    const gdParty* party = gdUserData::Party().GetParty(gdUserData::Party().ActivePartyId);
    const std::uint32_t pvp_id = btl::BattlePrepare::pvp_id;
    // Without a party or an arena id there is nothing to search with, and _matchingInfo stays
    // null.
    if (!party || pvp_id == 0) return Holder()->ChangeViewSoon(View::UIArenaEntryView);

    // Shared between this view and BattlePrepare: the search reports through its status, and the
    // view asks through cancelRequest.
    _matchingInfo = std::make_shared<CMatchingInfo>(*party, pvp_id);
    _ui_arena_matching_top = Show<UIArenaMatchingTop>(Resource::ui_arena_matching);
    _ui_arena_matching_top->StartMatching(_matchingInfo->teamInfo[0]);
    _ui_arena_matching_top->_cansel_btn->SetCallback([this] { CancelMatching(); });
    // Two tasks go side by side on the same info: this one watches the status and changes the
    // screen, the next one runs the search and decides where to go afterwards.
    run(matchingPrint());
    run(matching());
  }

  BackMode BackButtonMode() const override { return BackMode::Original; }
  void OnBackButtonMethod() override { CancelMatching(); }
  void CancelMatching() {
    // The back button also comes here, perhaps after OnStart has turned away without making the
    // info.
    if (!_matchingInfo) return;
    // Past eNone this request is all the view does; the search itself has to heed it and set the
    // status.
    _matchingInfo->cancelRequest = true;
    if (_matchingInfo->status != CMatchingInfo::eNone) return;
    // The server's answer is still to come. It pairs nobody who doesn't come to its lobby.
    _matchingInfo->status = CMatchingInfo::eCancel;
    // The status is set before the task is stopped, because matching() goes on when the search
    // ends and must find eCancel there to show the right notice.
    search_.cancel();
  }

  // Runs the search to its end, then goes on by status: a success leads to the battle, a partial
  // outage goes home, and the rest shows a notice and returns to the gate.
  Task<> matching() {
    Token header = UIArenaMatchingTop::LockHeader();
    search_ = run(btl::BattlePrepare::coPvPMatching(_matchingInfo));
    co_await search_;
    const auto status = _matchingInfo->status;
    if (status == CMatchingInfo::eSuccess) {
      // Once the battle is prepared the view keeps the token, so the header stays locked after
      // this task ends. Otherwise the token goes with the task and the buttons work again.
      if (co_await StartBattle()) Keep(std::move(header));
      co_return;
    }
    // Given back before the notice opens, not when the task ends, so the header isn't locked while
    // the player reads.
    header.drop();
    _ui_arena_matching_top->_matching_text->object()->setActive(false);
    if (status == CMatchingInfo::eServiceUnavailablePartially)  // the request has said so already
      co_return Holder()->ChangeViewSoon(View::UIHomeView);
    const int notice =
        status == CMatchingInfo::eCancel ? Dialog::ARENA_MATCHING_ABORT : Dialog::ARENA_MATCHING_ERROR;
    co_await UIDialogHolder::Open(notice);
    Holder()->ChangeViewSoon(View::UIArenaEntryView);
  }

  // False: the battle couldn't be prepared, and the player is being told.
  Task<bool> StartBattle() {
    co_await _ui_arena_matching_top->OpenLoadingWnd();
    co_await btl::BattlePrepare::coPvPBtlStart(Holder(), _matchingInfo);
    // Preparing the battle writes to the same status, so the eSuccess that led here has to be
    // checked again.
    if (_matchingInfo->status == CMatchingInfo::eSuccess) co_return true;
    _ui_arena_matching_top->CloseLoadingWnd();
    co_return false;
  }

  Task<> matchingPrint() {
    // Relies on the order of the enum: each status after eMatching counts as the end of the
    // search.
    co_await until([this] { return _matchingInfo->status > CMatchingInfo::eMatching; });
    _ui_arena_matching_top->_cansel_btn->setEnabled(false);  // only a search can be called off
    if (_matchingInfo->status == CMatchingInfo::eMatchingCancel)
      _ui_arena_matching_top->SetActiveText(Text::ARENA_MSG_CANSEL);
    // Only a found opponent has a box to fill; the other endings leave it waiting.
    if (_matchingInfo->status != CMatchingInfo::eMatchingDone) co_return;

    _ui_arena_matching_top->SetActiveText(Text::ARENA_MSG_SERCH_END);
    // Entry 0 is the player, entry 1 the opponent. This copy lives as long as the task, so the
    // pointer to its Icon holds during the download.
    const ArenaResultPlayerDispData opponent = contenderOf(_matchingInfo->teamInfo[1]);
    gsDownload::Gather gather;
    gsDownload::UtilGatherAddAvatarIcon(gather, &opponent.Icon);
    co_await gsDownload::CheckAndDownload(gather);
    // Comes after the download, because SetPlayer asks for the portrait straight away.
    _ui_arena_matching_top->opponent_->SetPlayer(opponent);
  }
};
PART(UIArenaMatchingView);

}  // namespace
