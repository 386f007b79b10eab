#pragma once
#include <vector>

#include "tables/rows/TutorialFlowTable.h"

// What the rows of TutorialFlowTable mean for the player's progress. Whoever changes it reports that:
//
//   if (tutorial::SetPlayedTutorialFromTutorialId(eT_SBClearSky)) tutorial::UpdateServerTutorialFlag();
namespace tutorial {

using FlowRow = Table::TutorialFlowTableRow;

std::vector<FlowRow> rowsOf(int tutorialId);        // in the order in which they are played
const FlowRow* GetAlreadyTutorial(int tutorialId);  // its first row that records something, or null
bool CheckPlayedSceneByTutorial(int tutorialId);    // all count as played during the first tutorial
std::vector<int> GetStepFromFirstTutorialId(int tutorialId);

// Whether something was recorded. Steps are never skipped, and never go back this way.
bool SetPlayed(const FlowRow& row);
bool SetPlayedTutorialFromTutorialId(int tutorialId);
bool SetPlayedTutorialFromFirstStep(int step);
void SetSceneFlag(std::uint64_t bit);
bool IsSceneFlag(std::uint64_t bit);

void UpdateServerTutorialFlag();

}  // namespace tutorial
