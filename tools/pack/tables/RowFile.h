#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Record.h"

// The rows of a table as people write them. docs/tables.md explains the format.
class RowFile {
 public:
  struct Cell {
    int line = 0;      // 0 when nobody wrote it
    std::string text;  // as it is written; of a formula, its result
    double number = 0;
  };
  using Row = std::vector<Cell>;  // by column; the first is the key
  struct Mistake {
    int line;
    std::string text;
  };

  RowFile(std::string table, const records::Record& columns, std::string_view text);

  const std::string table;
  const records::Record& columns;
  const std::vector<Row>& rows() const { return rows_; }
  const std::vector<Mistake>& mistakes() const { return mistakes_; }

  double number(const Row& row, std::string_view column) const;  // 0 when there is no such column
  std::string json(const Row& row) const;

 private:
  // What the lines below a line of names hold: a cell each, or what all of them have in common.
  struct Place {
    std::size_t column;
    std::string common;
  };

  void readLine(std::string_view line);
  void readNames(const std::vector<std::string>& cells);
  void readRows(const std::vector<std::string>& cells);
  std::vector<std::string> keysFor(const std::string& text) const;
  Row& rowFor(const std::string& key);
  void fill(Row& row, std::size_t column, const std::string& text, const Row* last);
  double evaluated(const Row& row, std::size_t column, const std::string& text, const Row* last) const;
  std::string withColumns(const Row& row, std::string text) const;

  std::vector<Row> rows_;
  std::map<double, std::size_t> places_;  // of the rows, by key
  std::vector<Mistake> mistakes_;
  std::vector<Place> names_;
  bool areNamesWrong_ = false;  // then the rows below say nothing
  bool goesOn_ = false;         // the rows below go on with those above
  int line_ = 0;
};
