#pragma once
#include "tables/BaseTable.h"

namespace Table {

// The questions from whose answers a new avatar's power type comes.
struct M_QuizRow {
  std::uint8_t quiz_id = 0, qel_type_A = 0;
  std::uint32_t pt_A = 0;
  std::uint8_t qel_type_B = 0;
  std::uint32_t pt_B = 0;
  std::uint8_t qel_type_S = 0;
  std::uint32_t pt_S = 0;
  LangText quiz, choices_A, choices_B;
  RECORD(M_QuizRow, quiz_id, qel_type_A, pt_A, qel_type_B, pt_B, qel_type_S, pt_S, quiz, choices_A, choices_B)
};

struct M_Quiz : BaseTable<M_QuizRow> {
  M_Quiz() : BaseTable("7f4f10bfdde9a80803300d726f72a828", 16) {}
};

}  // namespace Table
