/*
 * Plays through changing progress and checks three things: how the mission tree rolls it up, what
 * the new-mission checks answer, and which dialog a refused party gets. Changes to a running game
 * add up, so each expectation rests on all the steps before it in the same test, and some steps
 * only restore a record for the next check. The ids belong to the game's tables: stage 11 ends
 * with mission 10013, and stage 12, the last of area 11, ends with 10016.
 */
#include <gmock/gmock.h>

#include "game/missions/MissionProgress_test.h"
#include "game/missions/tree/gdOutGameNewMission.h"
#include "protocol/common/OwnedRecords.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Unit.h"
#include "tests/tools/Playing.h"
#include "ui/common/RewardCategory.h"

using Area = gdOutGameMissionArea;
using Stage = gdOutGameMissionStage;
using Set = gdOutGameMissionSet;
using New = gdOutGameNewMission;

TEST(MissionTree, RollsTheProgressUpAsItComes) {
  Playing game(clearedUpTo(10012));
  const Stage stage{11};
  EXPECT_TRUE(Set{10012}.IsClear() && !Set{10012}.IsNew());
  // Hard has its own state: it is open and new although the mission as a whole is not.
  EXPECT_TRUE(Set{10012}.at(2).IsOpen() && Set{10012}.at(2).IsNew());
  EXPECT_TRUE(stage.IsNew() && Area{11}.IsNew() && !stage.IsClear());

  // Rank 1 with 0 clears is a lost attempt. It ends the newness of 10013 without clearing it, and
  // nothing else open in the stage is new.
  game.change(cleared(10013, 1, 1, 0));  // what is still closed isn't new
  EXPECT_FALSE(stage.IsNew() || Area{11}.IsNew() || Set{10013}.IsClear());
  EXPECT_EQ(Set{10013}.PlayCnt(), 1u);

  // Rank 5 everywhere completes the stage. The area stays new because of a stage after it, and a
  // single rank 4 at hard undoes the completeness below.
  for (const Set mission : stage.missions())
    for (const auto node : mission.list()) game.change(cleared(node.id, node.difficult, 5));
  EXPECT_TRUE(stage.IsComplete() && !Area{11}.IsComplete() && Area{11}.IsNew());
  game.change(cleared(10011, 2, 4));
  EXPECT_FALSE(stage.IsComplete());

  // There is no mission 9, so its parents have id 0 and each answer is no.
  EXPECT_FALSE(Set{9}.IsOpen() || Set{9}.IsClear() || Set{9}.Parent().IsInSeason());
}

TEST(MissionTree, ShowsEachAreaInItsTime) {
  Playing game(Newcomer);
  const auto openAreas = [] {
    std::vector<int> open;
    for (const std::uint16_t id : {11, 12, 13, 14, 15, 21, 22, 23})
      if (Area{id}.IsOpen()) open.push_back(id);
    return open;
  };
  // The steps are cumulative. Area 23 survives four clears of 10053 at normal and goes with the
  // first one at hard, the fifth in all.
  const std::pair<Prepare, std::vector<int>> steps[] = {
      {cleared(10015), {11}},
      {cleared(10016), {11, 12}},
      {cleared(10022), {11, 12, 13, 21, 22, 23}},
      {cleared(10028), {11, 12, 13, 14, 21, 22, 23}},
      {cleared(10034), {11, 12, 13, 14, 15, 21, 22, 23}},
      {cleared(10053, 1, 3, 4), {11, 12, 13, 14, 15, 21, 22, 23}},
      {cleared(10053, 2), {11, 12, 13, 14, 15, 21, 22}},  // the treasure isle counts both difficulties
  };
  for (const auto& [progress, open] : steps) {
    game.change(progress);
    EXPECT_EQ(openAreas(), open);
  }
}

TEST(NewMissions, AreThoseThatAreUnlockedAndWereNeverPlayed) {
  Playing game(clearedUpTo(10015));
  EXPECT_TRUE(New::CheckNewMission(false));
  EXPECT_FALSE(New::CheckNewMission(true));
  // A lost attempt is enough: 10016 has been played, and as it isn't cleared, nothing behind it is
  // unlocked.
  game.change(cleared(10016, 1, 1, 0));
  EXPECT_FALSE(New::CheckNewMission(false));

  game.change(clearedUpTo(10052));
  EXPECT_FALSE(New::CheckNewMission(false));
  EXPECT_TRUE(New::CheckNewMission(true));
  // Ending area 23 a second ago takes away the only new event mission.
  endArea(23, TimeSpan::seconds(-1));
  EXPECT_FALSE(New::CheckNewMission(true));
}

TEST(NewMissions, TellWhatAClearHasFinished) {
  Playing game(clearedUpTo(10016));
  // 10012 is in the middle of its stage, so it finishes neither. 10013 ends a stage with another
  // behind it, and 10016 ends the last stage of the area.
  EXPECT_FALSE(New::CheckNewStage(10012, 11) || New::CheckNewArea(10012, 11));
  EXPECT_TRUE(New::CheckNewStage(10013, 11) && !New::CheckNewArea(10013, 11));
  EXPECT_TRUE(New::CheckNewArea(10016, 12) && !New::CheckNewStage(10016, 12));

  game.change(cleared(10011, 2));
  EXPECT_FALSE(New::CheckClearedMission(10011));  // once at each difficulty
  // Now hard alone has two clears, which is what counts; one at each difficulty didn't.
  game.change(cleared(10011, 2, 3, 2));
  EXPECT_TRUE(New::CheckClearedMission(10011));

  endArea(11, TimeSpan::seconds(-1));
  EXPECT_FALSE(New::CheckClearedMission(10011) || New::CheckNewArea(10016, 12));
}

TEST(NewMissions, TellOfTheNextOneInAStageAfterTheFirstClear) {
  Playing game(clearedUpTo(10014));
  EXPECT_TRUE(New::CheckStageNewNextMission(10014));
  EXPECT_FALSE(New::CheckStageNewNextMission(10013)) << "it is the last of its stage";
  EXPECT_FALSE(New::CheckStageNewNextMission(10015)) << "it wasn't cleared";
  game.change(cleared(10011, 1, 1, 0));
  EXPECT_FALSE(New::CheckStageNewNextMission(10014)) << "the next one is locked by that";
  // Puts the record back, so that the next check can fail only for its own reason.
  game.change(cleared(10011));
  game.change(cleared(10014, 1, 1, 2));
  EXPECT_FALSE(New::CheckStageNewNextMission(10014)) << "not the first time";
  game.change(cleared(10014));
  game.change(cleared(10015, 1, 1, 0));
  EXPECT_FALSE(New::CheckStageNewNextMission(10014)) << "the next one was tried";
}

TEST(NewMissions, AreMarkedOnHome) {
  Playing game(clearedUpTo(10040), View::UIHomeView);
  EXPECT_THAT(game.text("btn_event"), testing::HasSubstr("！"));
  // The whole text is compared, so this also shows that the normal missions carry no mark.
  EXPECT_EQ(game.text("btn_mission"), "ミッション");
}

TEST(JoinConditions, NameThoseWhoMayNotComeOrElseTheParty) {
  Playing game(Veteran, View::UIOptionView);
  const Stage needsGanto{31}, withoutRock{33};
  // The units are picked from the table by attribute. Unit 3 is passed over because it is the one
  // that stage 31 asks for, and the party that lacks it needs some other unit.
  std::uint16_t rock = 0, other = 0;
  for (const auto& row : gdTable::Instance()->Unit)
    if (row.unit_id <= 12 && row.unit_id != 3) (row.atk_attr == 0 ? rock : other) = row.unit_id;

  EXPECT_THAT(needsGanto.FailedJoinCondition({1, 1, other, 0, 3}), testing::IsEmpty());
  EXPECT_THAT(withoutRock.FailedJoinCondition({1, 1, other}), testing::IsEmpty());  // empty slots don't count
  game.settle();
  EXPECT_EQ(game.dialog(), "");

  // The very rows of Joins come back, as none of them holds. Nobody in the party breaks them
  // alone, hence the dialog about the party.
  EXPECT_EQ(needsGanto.FailedJoinCondition({1, 1, other}), needsGanto.Joins());
  game.settle();
  game.answer(Dialog::MISSION_JOIN_ERROR_PARTY);

  // Only the rock unit is named; the other one in the party is allowed.
  EXPECT_EQ(withoutRock.FailedJoinCondition({1, 1, other, rock}).size(), 1u);
  game.settle();
  game.look("missions/join_refused");
  game.answer({Dialog::MISSION_JOIN_ERROR_UNIT,
               {"\n" + RewardCategory::GetName(RewardCategory::RC_Character, rock, -1)}});
}
