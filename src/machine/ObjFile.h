#pragma once
#include <array>
#include <optional>

#include "engine/base/Bytes.h"
#include "machine/ObjFormat.h"

// A compiled script in memory. It was downloaded, so nothing in it is believed: what lies outside its block
// isn't found, and a block that ends beyond the file is absent.
//
//   auto file = qk::ObjFile::read(bytes);
//   auto function = file->findScnFuncFromNumber(qk::FRAMEPROC);
namespace qk {

using Memory = std::span<std::uint8_t>;

// Bytes that the view lacks read as 0.
std::uint32_t toUInt(ByteView bytes, std::size_t at = 0);
std::array<std::uint8_t, 4> UintToBytes(std::uint32_t value);

// Nothing unless all of it lies within.
template <class Byte>
std::optional<std::span<Byte>> within(std::span<Byte> all, std::uint64_t at, std::uint64_t size) {
  if (at > all.size() || size > all.size() - at) return std::nullopt;
  return all.subspan(at, size);
}

struct FuncInfo {
  std::uint32_t nAddr, nFrameSize;
  TypeId nTypeId;
  std::vector<TypeId> pArgType;
};

class ObjFile {
 public:
  static std::optional<ObjFile> read(Bytes image);

  std::uint32_t getFormatFlag() const { return toUInt(image_, 12); }
  ByteView getCode() const { return data(QBLT_CODE); }
  Memory getData();  // the work area, which a script writes to
  ByteView data(BlockType type) const;

  std::uint32_t count(BlockType type) const { return blocks_[type].NumTable; }
  // From where the record begins to the end of its block; empty when there is none.
  ByteView record(BlockType type, std::uint32_t index) const;
  std::string_view getText(std::uint32_t number, std::size_t atMost) const;
  std::optional<FuncInfo> findScnFuncFromNumber(std::uint32_t number) const;

 private:
  // Its offsets count from the start of the file.
  struct ObjFileInfo {
    std::uint32_t TableOffs = 0, NumTable = 0, DataOffs = 0, DataSize = 0;
  };
  ObjFileInfo readObjFileInfo(BlockType type) const;

  Bytes image_;
  std::array<ObjFileInfo, NUM_QBLT> blocks_;
};

// The data tables that a script declares in its work area, for a host to read while the file lasts. An item
// that doesn't exist is empty.
//
//   const qk::Table tables(file);
//   const std::uint32_t price = qk::toUInt(tables.getTableItemAddr(prices, goods));
class Table {
 public:
  static constexpr std::size_t BBT_TABLE_NUM = 16;  // what is beyond it isn't read

  explicit Table(const ObjFile& file);
  std::size_t size() const { return tables_.size(); }
  std::uint32_t getTableItemNum(std::uint32_t id) const;
  ByteView getTableItemAddr(std::uint32_t id, std::uint32_t item) const;
  ByteView getTableItemAddrByIndex(std::size_t table, std::uint32_t item) const;

 private:
  struct TableItem {
    std::uint32_t Id, nAddr, Size, Num;
  };
  ByteView work_;
  std::vector<TableItem> tables_;
};

}  // namespace qk
