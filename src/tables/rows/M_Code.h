#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Recipes for equipment and items.
struct M_CodeRow {
  std::uint16_t code_id = 0;
  std::uint32_t icon = 0;
  std::uint8_t gene_type = 0;
  std::uint16_t gene_id = 0;
  std::uint8_t mate_type1 = 0;
  std::uint16_t mate_id1 = 0, mate_num1 = 0;
  std::uint8_t mate_type2 = 0;
  std::uint16_t mate_id2 = 0, mate_num2 = 0;
  std::uint8_t mate_type3 = 0;
  std::uint16_t mate_id3 = 0, mate_num3 = 0;
  std::uint8_t mate_type4 = 0;
  std::uint16_t mate_id4 = 0, mate_num4 = 0;
  std::uint8_t mate_type5 = 0;
  std::uint16_t mate_id5 = 0, mate_num5 = 0;
  std::uint8_t mate_type6 = 0;
  std::uint16_t mate_id6 = 0, mate_num6 = 0;
  std::uint32_t cost = 0, sell_price = 0;
  std::int8_t sale_not_flag = 0, library_exclusion_flag = 0;
  std::uint16_t sort_no = 0;
  LangText name, description;
  RECORD(M_CodeRow, code_id, icon, gene_type, gene_id, mate_type1, mate_id1, mate_num1, mate_type2, mate_id2,
         mate_num2, mate_type3, mate_id3, mate_num3, mate_type4, mate_id4, mate_num4, mate_type5, mate_id5,
         mate_num5, mate_type6, mate_id6, mate_num6, cost, sell_price, sale_not_flag, library_exclusion_flag,
         sort_no, name, description)
};

struct M_Code : BaseTable<M_CodeRow> {
  M_Code() : BaseTable("ade9bbd5455be4e326aa8fd2a4729cc2", 51) {}
};

}  // namespace Table
