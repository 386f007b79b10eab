/*
 * Draws quiz questions without repeats, adds up the points that the answers give to seven powers,
 * and turns the two strongest into a type. Drawing and recording share no state, and CalcQelType
 * reads the totals so far without changing them.
 */
#include "game/story/QelQuiz.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "tables/rows/M_Quiz.h"

int QelQuiz::selectQuiz(int rows) {
  if (std::ssize(hsQuizId) >= rows - 1) {
    Log::warning("クイズ問題が足りない");
    return 1;
  }
  // Draws again until the id is new; the check above makes sure that one is left. With 4 rows the
  // ids are 1 to 3, and a fourth call gives 1.
  for (;;)
    if (const int id = Random::get().between(1, rows - 1); hsQuizId.insert(id).second) return id;
}

void QelQuiz::record(const Table::M_QuizRow& question, Choice choice) {
  const auto [power, points] = choice == A   ? std::pair(question.qel_type_A, question.pt_A)
                               : choice == B ? std::pair(question.qel_type_B, question.pt_B)
                                             : std::pair(question.qel_type_S, question.pt_S);
  if (power < nQelPoint_.size())
    nQelPoint_[power] += points;
  else
    Log::warning(formatText("question {0} names the power {1}", int{question.quiz_id}, int{power}));
  std::erase_if(QuizSelected, [&](Answer earlier) { return earlier.quiz_id == question.quiz_id; });
  QuizSelected.push_back({question.quiz_id, choice});
}

int QelQuiz::CalcQelType() const {
  // The row is the strongest power, the column the second.
  static constexpr int tblQelCnv_[7][7] = {
      {19, 19, 19, 19, 19, 19, 19},  // none
      {1, 1, 2, 3, 1, 1, 1},         // enhancer
      {4, 6, 4, 4, 5, 4, 19},        // transmuter
      {7, 8, 7, 7, 7, 9, 7},         // emitter
      {10, 10, 12, 10, 10, 10, 11},  // conjurer
      {13, 13, 13, 14, 13, 13, 15},  // manipulator
      {16, 16, 16, 16, 18, 17, 16},  // specialist
  };
  auto totals = nQelPoint_;
  const auto first = std::ranges::max_element(totals) - totals.begin();
  totals[first] = 0;
  const auto& results = tblQelCnv_[first];
  const std::uint32_t second = std::ranges::max(totals);
  // Of equal seconds the first that changes the type wins: totals of 0, 9, 0, 5, 5 lead to row 1,
  // where power 3 yields 3 instead of 1.
  for (std::size_t power = 0; power < totals.size(); ++power)
    if (totals[power] == second && results[power] != results[0]) return results[power];
  return results[0];
}
