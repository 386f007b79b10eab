#include "game/story/QelQuiz.h"

#include <gmock/gmock.h>

#include "engine/base/Random.h"
#include "tables/rows/M_Quiz.h"

TEST(QelQuiz, TheTwoStrongestPowersGiveTheType) {
  const std::pair<std::array<std::uint32_t, 7>, int> cases[] = {
      {{}, 19},
      {{0, 9, 5, 5}, 2},            // of two seconds the lower
      {{0, 9, 0, 5, 5}, 3},         // and of those one that changes something
      {{0, 9, 0, 0, 5}, 1},         // a second that changes nothing leaves it pure
      {{0, 0, 0, 7, 0, 7}, 9},      // of two firsts the lower
      {{0, 0, 9}, 6},               // no points at all count as a second place
      {{0, 0, 9, 0, 0, 0, 1}, 19},  // waves and stars don't mix
      {{0, 0, 0, 0, 1, 2, 4'000'000'000}, 17},
  };
  for (const auto& [points, type] : cases) {
    QelQuiz quiz;
    for (std::uint8_t power = 0; power < 7; ++power)
      quiz.record({.quiz_id = power, .qel_type_A = power, .pt_A = points[power]}, QelQuiz::A);
    EXPECT_EQ(quiz.CalcQelType(), type) << testing::PrintToString(points);
  }
}

TEST(QelQuiz, KeepsTheLaterAnswerAndPassesOverAnUnknownPower) {
  QelQuiz quiz;
  quiz.record({.quiz_id = 5, .qel_type_A = 7, .pt_A = 99}, QelQuiz::A);
  quiz.record({.quiz_id = 2, .qel_type_B = 3, .pt_B = 10}, QelQuiz::B);
  quiz.record({.quiz_id = 5, .qel_type_S = 5, .pt_S = 6}, QelQuiz::Silent);
  EXPECT_EQ(quiz.QuizSelected, (std::vector<QelQuiz::Answer>{{2, 2}, {5, 3}}));
  EXPECT_EQ(quiz.CalcQelType(), 9);
}

TEST(QelQuiz, DrawsEveryRowButTheLastOnce) {
  const Random chance(1);
  QelQuiz quiz;
  for (int round = 0; round < 2; ++round, quiz.InitQuiz()) {
    const int drawn[] = {quiz.selectQuiz(4), quiz.selectQuiz(4), quiz.selectQuiz(4)};
    EXPECT_THAT(drawn, testing::UnorderedElementsAre(1, 2, 3));
    EXPECT_EQ(quiz.selectQuiz(4), 1);
  }
  EXPECT_EQ(quiz.selectQuiz(0), 1);
}
