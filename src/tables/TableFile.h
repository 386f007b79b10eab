#pragma once
#include "engine/base/Bytes.h"
#include "engine/data/Record.h"

// The files of the master tables: the hash of the columns, a header, the rows without their texts, then the
// texts, with those that players read at the end. Numbers are little-endian, texts are joined by commas.
namespace TableFile {

enum class Reading { Done, OtherColumns, Broken };

// Fills a vector of rows, whose type is given. Unless it is done the rows are of no use.
Reading read(ByteView file, std::string_view hash, const records::Type& vector, void* rows);
// Leaves out rows that are null.
Bytes write(std::string_view hash, const records::Record& columns, const std::vector<const void*>& rows);

inline bool isText(const records::Field& column) {
  return column.type->kind == records::Kind::Text || column.type->kind == records::Kind::Written;
}
int width(const records::Record& columns);  // of a row in the file

}  // namespace TableFile
