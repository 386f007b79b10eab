/*
 * Plays the scene in which the score counts up and a rank stamp changes with it. Show stores the
 * result, Count runs the number and starts a stamp whenever a threshold is passed, and FinalForm
 * jumps to the end when the player skips. Celebrate and Move follow in that order; Move fades the
 * score window out and puts the scene back on the page's layer. Each new stamp is animated on
 * temporary copies, so the real one keeps its place.
 */
#include "game/missions/result/UISingleResultRankDirection.h"

#include "app/CCountUp.h"
#include "engine/scene/World.h"
#include "entities/gdValues.h"
#include "game/Screens.h"
#include "game/missions/result/SingleResultData.h"
#include "game/missions/rewards/RankLook.h"

using Rank = EMissionClearRank;

std::string scoreText(std::uint32_t rank, std::uint64_t score) {
  return rank == Rank::eRankD ? gdTable::GetString(Text::GRESULT_Hyphen) : std::to_string(score);
}

// The stamp. It can't be seen before it has come.
class UISingleResultScoreRank : public UIBase {
 public:
  enum Anim { Start, Move, Finish };

  Get<Sprite> waku_{this, ""};
  Get<Sprite> rank_{this, "rank_font"};
  Add<UITweenManager> tm_{this, ""};

  void OnAwake() override { tm_->InitFromObject(object()); }

  // Jumps to the end of the Start group, so the stamp is visible at once, without its entrance.
  void OnRank(std::uint32_t rank) {
    rank_->setSpriteName(RankLook::of(rank).letter);
    waku_->setSpriteName(RankLook::of(rank).frame);
    tm_->ForceFinishValue(Start);
  }
  Task<> play(int group) {
    tm_->playOnce(group);
    co_await tm_->end(group);
  }
};

UISingleResultRankDirection::UISingleResultRankDirection() {
  rank_.bind(this, "rank_pos");
  window_.bind(this, "score");
  score_.bind(this, "score/score_value");
  effectPos_.bind(this, "effect_pos");
}

void UISingleResultRankDirection::Show(const SingleResultData& data) {
  Score = data.AssessedScore, TargetRank = data.AssessedRank, rankScores_ = data.rankScores;
  score_->setText(scoreText(TargetRank, 0));
  SetLayer("Gui2DDialog");
}

Task<> UISingleResultRankDirection::Count(float seconds) {
  co_await realSeconds(0.5);
  CCountUp count{.PeriodTime = seconds, .Count = Score};
  count.SetStartTime(0);
  // Beginning with eRankN makes the first value bring a stamp at once. The flag also ends the loop
  // if FinalForm comes during the wait above.
  for (std::uint32_t shown = Rank::eRankN; !count.IsFinish && !isFinalForm; co_await nextFrame()) {
    const std::uint64_t value = count.GetCount();
    score_->setText(scoreText(TargetRank, value));
    if (rankAt(value) == shown) continue;
    shown = rankAt(value);
    // A quick count can reach the next rank while a stamp is still landing; the old animation is
    // ended first so the two don't overlap.
    appearing_.cancel();
    appearing_ = run(RankAppear(shown));
  }
}

void UISingleResultRankDirection::FinalForm() {
  isFinalForm = true;
  // Cancelled before the stamp is set, or a running animation could put an earlier rank back over
  // the final one.
  appearing_.cancel();
  rank_->OnRank(TargetRank);
  score_->setText(scoreText(TargetRank, Score));
}

// A defeat's rank is shown as long, without anything that celebrates it.
Task<> UISingleResultRankDirection::Celebrate(float seconds) {
  if (TargetRank == Rank::eRankD) co_return co_await realSeconds(seconds);
  const auto effect = cmnUIUtility::CreatePrefab(Resource::ef_ou0011, effectPos_);
  effect->setLayerOfTree(object()->layer());
  co_await realSeconds(seconds);
  effect->destroy();
}

Task<> UISingleResultRankDirection::Move() {
  // The fade isn't awaited; it runs beside the stamp's move, and the window is switched off after
  // that move.
  tweenTo<TweenAlpha>(window_, 0, 0.3f);
  co_await rank_->play(rank_->Move);
  window_->setActive(false);
  SetLayer("Gui2D");
}

// With thresholds {1000, 2000, 3000}, a score of 2500 passes the first two and gives B + 1, which
// is A. Below 1000, or without thresholds, it is C. The assessed rank is the upper limit, so the
// stamp can't climb past the final result.
std::uint32_t UISingleResultRankDirection::rankAt(std::uint64_t score) const {
  std::uint32_t rank = Rank::eRankC;
  for (std::size_t i = 0; i < rankScores_.size(); ++i)
    if (score >= rankScores_[i]) rank = Rank::eRankB + i;
  return std::min(rank, TargetRank);
}

// A copy comes down on the stamp, and another one spreads out from behind it.
Task<> UISingleResultRankDirection::RankAppear(std::uint32_t rank) {
  gsSound::PlaySE(SE::SE_RANK_VIEW);
  co_await playOnCopy(rank, rank_->Start, 2);
  // The real stamp changes only after the copy has landed on it, so the old rank stays visible
  // underneath until then.
  rank_->OnRank(rank);
  if (rank != Rank::eRankC) co_await playOnCopy(rank, rank_->Finish, -2);
}

Task<> UISingleResultRankDirection::playOnCopy(std::uint32_t rank, int group, int depth) {
  const auto copy = rank_->object()->clone(object());
  // The token destroys the copy when this task ends, also when it is cancelled halfway.
  const Token gone([copy] { copy->destroy(); });
  // A positive depth draws the copy in front of the stamp, a negative one behind it.
  for (const auto& sprite : copy->getAllInChildren<Sprite>()) sprite->setDepth(sprite->depth() + depth);
  const auto stamp = copy->add<UISingleResultScoreRank>();
  stamp->OnRank(rank);
  co_await stamp->play(group);
}

void UISingleResultRankDirection::SetLayer(const char* name) {
  object()->setLayerOfTree(World::get().layer(name));
}
