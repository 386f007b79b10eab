/*
 * Translates the rows of the tutorial table into changes of the player's progress, and answers
 * what has been played. The progress lies in three values of gdUserGeneral: the counters
 * TutorialInit and TutorialStep, and TutorialScene with one bit for each screen. A row's
 * already_type selects the value, and already gives the step or the bit. Nothing is sent from
 * here; the returned bool tells the caller whether there is something to report.
 */
#include "game/tutorial/TutorialProgress.h"

#include <algorithm>

#include "app/Debug.h"
#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "engine/base/Format.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"

using Already = Table::eTutorialFlowTableAlreadyType;

namespace tutorial {

// The rows are copies, and an unknown id gives an empty list. Rows with equal sort_no keep their
// order in the table.
std::vector<FlowRow> rowsOf(int tutorialId) {
  std::vector<FlowRow> rows;
  for (const FlowRow& row : gdTable::Instance()->TutorialFlow)
    if (row.id == tutorialId) rows.push_back(row);
  std::ranges::stable_sort(rows, {}, &FlowRow::sort_no);
  return rows;
}

// Searches in table order, not by sort_no, and returns a pointer into the table itself.
const FlowRow* GetAlreadyTutorial(int tutorialId) {
  for (const FlowRow& row : gdTable::Instance()->TutorialFlow)
    if (row.id == tutorialId && row.already_type != 0) return &row;
  return nullptr;
}

bool CheckPlayedSceneByTutorial(int tutorialId) {
  return gsTutorial::IsFirstTutorial() || gsTutorial::CheckPlayedTutorial(tutorialId);
}

std::vector<int> GetStepFromFirstTutorialId(int tutorialId) {
  std::vector<int> steps;
  for (const FlowRow& row : gdTable::Instance()->TutorialFlow)
    if (row.id == tutorialId &&
        (row.already_type == Already::eAType_First || row.already_type == Already::eAType_ByStage))
      steps.push_back(static_cast<std::uint8_t>(row.already));
  return steps;
}

bool SetPlayed(const FlowRow& row) {
  gdUserGeneral& player = gdUserData::General();
  const auto step = static_cast<std::uint8_t>(row.already);
  switch (row.already_type) {
    case Already::eAType_First:
      return SetPlayedTutorialFromFirstStep(step);
    case Already::eAType_ScreenBy:
      // Takes the whole number, not the 8 bits of step. It counts as recorded even if the bit was
      // set before.
      SetSceneFlag(row.already);
      return true;
    case Already::eAType_ByStage:
      // With TutorialStep at 4 only 5 is accepted; 4 and 6 are logged and refused.
      if (step != player.TutorialStep() + 1) {
        Debug::Log(formatText("段階チュートリアルがステップを無視して更新しようとしました。{0}→{1}",
                              player.TutorialStep(), step));
        return false;
      }
      player.SetTutorialStep(step);
      return true;
    default:
      return false;
  }
}

bool SetPlayedTutorialFromTutorialId(int tutorialId) {
  bool isRecorded = false;
  // The operator |= doesn't stop at the first success, so every matching row is tried. From step
  // 3, rows for 4 and 5 both count, provided 4 comes first in the table.
  for (const FlowRow& row : gdTable::Instance()->TutorialFlow)
    if (row.id == tutorialId && row.already != 0) isRecorded |= SetPlayed(row);
  return isRecorded;
}

bool SetPlayedTutorialFromFirstStep(int step) {
  gdUserGeneral& player = gdUserData::General();
  if (step != player.TutorialInit() + 1) {
    Debug::Log(
        formatText("最初期チュートリアルがステップを無視して更新しようとしました。{0}→{1}  from first step.",
                   player.TutorialInit(), step));
    return false;
  }
  player.SetTutorialInit(step);
  return true;
}

void SetSceneFlag(std::uint64_t bit) {
  gdUserGeneral& player = gdUserData::General();
  // The remainder keeps the shift within 64 bits, so 70 sets bit 6, the same one as 6. The one
  // must be 64 bits wide, too, or bits above 31 would be lost.
  player.SetTutorialScene(player.TutorialScene() | std::uint64_t{1} << bit % 64);
}

bool IsSceneFlag(std::uint64_t bit) { return gdUserData::General().TutorialScene() >> bit % 64 & 1; }

}  // namespace tutorial

bool gsTutorial::CheckPlayedTutorial(int tutorialId) {
  const auto rows = tutorial::rowsOf(tutorialId);
  const bool isOfThisVersion = std::ranges::count(rows, Table::eTutorialFlowTablePlayVersion::eTPlay_Product,
                                                  &tutorial::FlowRow::play_version);
  const auto* row = tutorial::GetAlreadyTutorial(tutorialId);
  // An id without a row for this version, or without one that records anything, counts as played,
  // so it is never started.
  if (!isOfThisVersion || !row) return true;
  switch (row->already_type) {
    case Already::eAType_First:
      // Later steps include the earlier ones: for step 5, a counter of 5 or 6 means played, 4
      // doesn't.
      return gdUserData::General().TutorialInit() >= row->already;
    case Already::eAType_ScreenBy:
      return tutorial::IsSceneFlag(row->already);
    case Already::eAType_ByStage:
      return gdUserData::General().TutorialStep() >= row->already;
    default:
      return true;
  }
}
