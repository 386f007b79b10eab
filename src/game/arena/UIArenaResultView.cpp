// After a match in the arena: the server's verdict, and the way to the next one.
#include "data/gdOutGame.h"
#include "data/gdPvP.h"
#include "game/arena/UIArenaPanel.h"
#include "game/battle/online/CBattleProxy_PvP.h"
#include "protocol/PvP.h"

namespace {

// ---- the rules

// The server's word takes the place of what the device has seen. It says nothing of the opponent's record.
ArenaResultDispData asTheServerCounts(ArenaResultDispData match) {
  constexpr std::uint32_t maxCount = 99'999'999;
  // A match without contest is never reported to the server, so PvPResult has no word on it and
  // the device's own result stands.
  if (match.Result != ArenaResultType::NoContest) match.Result = gdUserData::PvP().PvPResult.battle_result;
  // Stands in when no record is stored for this arena, and then counts this match alone: a win
  // gives 1 win, 0 losses and 0 draws. A stored record replaces it whole and isn't added to.
  gdUPvP record;
  record.win = match.Result == ArenaResultType::AllyWin;
  record.lose = match.Result == ArenaResultType::EnemyWin;
  record.draw = match.Result == ArenaResultType::Draw;
  if (const gdUPvP* stored = gdUserData::PvP().UPvP.find(match.PvPId)) record = *stored;
  // Limited while still unsigned, so the cast to int can't overflow: 120,000,000 battles show as
  // 99,999,999.
  match.Ally.BattleCnt = static_cast<int>(std::min(record.battle(), maxCount));
  match.Ally.Win = static_cast<int>(std::min(record.win, maxCount));
  return match;
}

// ---- what is seen

struct UIArenaResultMain : UIArenaPanel {
  Add<UICommonButton> _entry_btn{this, "anchor_entry_btn/entry_btn"};
  Add<UICommonButton> _start_btn{this, "anchor_mission_start_btn/mission_start_btn"};
  Get<SceneObject> _result_title_nocontest{this, "result_title_nocontest"};
  Get<SceneObject> _result_title_draw{this, "result_title_draw"};
  Get<Sprite> _result_title_player{this, "result_title_player"};
  Get<Sprite> _result_bg_player{this, "result_title_player/bg_pos"};
  Get<Sprite> _result_title_enemy{this, "result_title_enemy"};
  Get<Sprite> _result_bg_enemy{this, "result_title_enemy/bg_pos"};
  Get<SceneObject> triumph_{this, "triumph"};

  void SetMatch(const ArenaResultDispData& match) {
    own_->SetPlayer(match.Ally);
    opponent_->SetPlayer(match.Enemy);
    // The search shares this layout, so the buttons that only the verdict needs are switched on
    // here.
    _entry_btn->SetActive(true);
    _start_btn->SetActive(true);
  }

  // A decided match shows a title on both sides, one as winner and one as loser. A draw or no
  // contest shows a single title instead, and the triumph is for the player's own win alone.
  void EffectResult(int result) {
    const bool hasWon = result == ArenaResultType::AllyWin;
    if (hasWon || result == ArenaResultType::EnemyWin) {
      showTitle(_result_title_player, _result_bg_player, hasWon);
      showTitle(_result_title_enemy, _result_bg_enemy, !hasWon);
    }
    if (hasWon) PresentInArena(triumph_);
    if (result == ArenaResultType::Draw) PresentInArena(_result_title_draw);
    if (result == ArenaResultType::NoContest) PresentInArena(_result_title_nocontest);
    gsSound::PlaySE(SE::SE_RESULTS);
  }

  static void showTitle(Ref<Sprite> title, Ref<Sprite> ground, bool isWinner) {
    // After AllyWin the player's side gets result_title_00 and bg_result_00, the enemy's side the
    // two that end in 01.
    title->setSpriteName(isWinner ? "result_title_00" : "result_title_01");
    ground->setSpriteName(isWinner ? "bg_result_00" : "bg_result_01");
    PresentInArena(title->object());
  }
};
PART(UIArenaResultMain);

// ---- what happens

class UIArenaResultView : public UIView {
  Ref<UIArenaResultMain> _ui_arena_result_main;

  BackMode BackButtonMode() const override { return BackMode::HomeView; }

  void OnStart() override {
    // Takes the result out of the proxy, so one match is shown once; opening the view again
    // without a new match leads home.
    const auto match = std::exchange(btl::CBattleProxy_PvP::result, std::nullopt);
    if (!match) return Holder()->ChangeViewSoon(View::UIHomeView);
    _ui_arena_result_main = Show<UIArenaResultMain>(Resource::ui_arena_matching);
    _ui_arena_result_main->FadeIn(Text::VIEWCOMMENT_ArenaResult);
    _ui_arena_result_main->_entry_btn->SetCallback([] { Holder()->ChangeView(View::UIArenaEntryView); });
    // The id is copied into the callback, because match is gone when OnStart returns.
    _ui_arena_result_main->_start_btn->SetCallback([this, pvp_id = match->PvPId] { run(rematch(pvp_id)); });
    run(SeqArenaResult(*match));
  }

  // The match comes by value, since the task outlives the caller's variable.
  Task<> SeqArenaResult(ArenaResultDispData match) {
    if (match.Result != ArenaResultType::NoContest) {
      const PvPResultRequestBody request{match.pairkey};
      // The server must have answered before asTheServerCounts reads its verdict. If the request
      // fails, no verdict is shown and the view goes home.
      if (!co_await netSeqPvPResult::Ask(request)) co_return Holder()->ChangeViewSoon(View::UIHomeView);
    }
    match = asTheServerCounts(match);
    _ui_arena_result_main->SetMatch(match);
    // The boxes and their counts stand for a second before the titles and the sound.
    co_await realSeconds(1);
    _ui_arena_result_main->EffectResult(match.Result);
  }

  // Static, since it needs nothing of the view but the arena's id.
  static Task<> rematch(std::uint32_t pvp_id) {
    if (!gdOutGame::CheckBp() || !gdOutGame::CheckArenaOpen(pvp_id)) {
      // When BP is short and the arena is closed as well, the player is told about the BP.
      const int why = gdOutGame::CheckBp() ? Dialog::ARENA_MATCHING_CANT : Dialog::ARENA_MATCHING_CANT_BP;
      if (co_await UIDialogHolder::Open(why)) Holder()->ChangeView(View::UIHomeView);
    } else if (co_await UIDialogHolder::Open(Dialog::ARENA_RESULT_MATCHING_CONFIRM) ==
               UINormalDialog::Right) {
      // No party or arena id is set here: the matching view reads those that were set before the
      // last match.
      Holder()->ChangeView(View::UIArenaMatchingView);
    }
  }
};
PART(UIArenaResultView);

}  // namespace
