#pragma once
#include "engine/ui/Label.h"
#include "ui/UIBase.h"

struct SingleResultData;
class UISingleResultScoreRank;

// A mission that wasn't cleared has a dash for its score.
std::string scoreText(std::uint32_t rank, std::uint64_t score);

// The score counts up while a stamp climbs through the ranks; the last one is celebrated, and takes its place
// on the page.
class UISingleResultRankDirection : public UIBase {
 public:
  UISingleResultRankDirection();
  void Show(const SingleResultData& data);  // in front of all, with a score of 0
  Task<> Count(float seconds);
  void FinalForm();  // ends the count at once
  Task<> Celebrate(float seconds);
  Task<> Move();

 private:
  std::uint32_t rankAt(std::uint64_t score) const;
  Task<> RankAppear(std::uint32_t rank);
  Task<> playOnCopy(std::uint32_t rank, int group, int depth);
  void SetLayer(const char* name);

  Add<UISingleResultScoreRank> rank_;
  Get<Label> score_;
  Get<SceneObject> window_, effectPos_;
  std::uint32_t Score = 0, TargetRank = 0;
  std::vector<std::uint32_t> rankScores_;
  Running appearing_;
  bool isFinalForm = false;
};
