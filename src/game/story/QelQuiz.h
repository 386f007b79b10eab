#pragma once
#include <array>
#include <cstdint>
#include <set>
#include <vector>

namespace Table {
struct M_QuizRow;
}

// The quiz without its screen: which question comes next, and what the answers say of a new avatar's power.
class QelQuiz {
 public:
  enum Choice : std::uint8_t { A = 1, B, Silent };
  struct Answer {
    std::uint8_t quiz_id = 0, choice = 0;
    bool operator==(const Answer&) const = default;
  };

  std::vector<Answer> QuizSelected;  // in the order in which they were given

  void InitQuiz() { hsQuizId.clear(); }  // every question may come again; points and answers stay
  int selectQuiz(int rows);              // an id that hasn't been asked; never that of the last row
  void record(const Table::M_QuizRow& question, Choice choice);
  int CalcQelType() const;  // an eID_QelType

 private:
  std::set<int> hsQuizId;
  std::array<std::uint32_t, 7> nQelPoint_{};
};
