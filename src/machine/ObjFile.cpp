/*
 * Splits a script's image into blocks and hands out views of its code, data, texts and functions.
 * Reading checks once where each block lies, so later lookups have only to keep a record within
 * its block. A block that is missing or fails its check stays all zeros, which lookups meet as no
 * records and no bytes. The views point into the image that the object owns, and the reader of
 * data tables keeps such a view too, so neither may outlive it.
 */
#include "machine/ObjFile.h"

#include <algorithm>

namespace qk {

std::uint32_t toUInt(ByteView bytes, std::size_t at) {
  std::uint32_t value = 0;
  for (std::size_t i = 0; i < 4 && at + i < bytes.size(); ++i) value |= std::uint32_t{bytes[at + i]} << 8 * i;
  return value;
}

std::array<std::uint8_t, 4> UintToBytes(std::uint32_t value) {
  return {std::uint8_t(value), std::uint8_t(value >> 8), std::uint8_t(value >> 16),
          std::uint8_t(value >> 24)};
}

std::optional<ObjFile> ObjFile::read(Bytes image) {
  if (image.size() < SIZEOF_ObjFileHeader || toUInt(image) != QFORMAT_BBQ) return std::nullopt;
  ObjFile file;
  file.image_ = std::move(image);
  for (int type = 0; type < NUM_QBLT; ++type) file.blocks_[type] = file.readObjFileInfo(BlockType(type));
  return file;
}

ObjFile::ObjFileInfo ObjFile::readObjFileInfo(BlockType type) const {
  const ByteView image = image_;
  const std::uint32_t first = toUInt(image, 16), count = toUInt(image, 20) & 0xFFFF;
  // The count is cut to 16 bits, so the product is at most 65535 * 20 = 1310700 and can't wrap.
  if (!within(image, first, count * SIZEOF_ObjFileInfo)) return {};
  for (std::uint32_t i = 0; i < count; ++i) {
    const std::uint32_t at = first + i * SIZEOF_ObjFileInfo;
    // The first entry of a type decides: if its block is damaged, a later one of that type isn't
    // tried.
    if (int(toUInt(image, at) & 0xFFFF) != type) continue;
    // The sums wrap, so a block may lie before its entry.
    const ObjFileInfo block{at + toUInt(image, at + 4), toUInt(image, at + 8), at + toUInt(image, at + 12),
                            toUInt(image, at + 16)};
    // In 32 bits, a count of 0x40000000 times 4 would wrap to 0 and pass the check.
    const bool hasItsTable = !block.NumTable || within(image, block.TableOffs, block.NumTable * 4ull);
    return hasItsTable && within(image, block.DataOffs, block.DataSize) ? block : ObjFileInfo{};
  }
  return {};
}

Memory ObjFile::getData() {
  return Memory(image_).subspan(blocks_[QBLT_DATA].DataOffs, blocks_[QBLT_DATA].DataSize);
}

ByteView ObjFile::data(BlockType type) const {
  return ByteView(image_).subspan(blocks_[type].DataOffs, blocks_[type].DataSize);
}

ByteView ObjFile::record(BlockType type, std::uint32_t index) const {
  if (index >= count(type)) return {};
  const std::uint32_t at = toUInt(image_, blocks_[type].TableOffs + index * 4ull);
  // An offset beyond the block is cut to its size, which gives an empty record instead of an
  // undefined subspan.
  return data(type).subspan(std::min(at, blocks_[type].DataSize));
}

std::string_view ObjFile::getText(std::uint32_t number, std::size_t atMost) const {
  const std::string_view text = textOf(record(QBLT_TEXT, number)).substr(0, atMost);
  return text.substr(0, text.find('\0'));
}

std::optional<FuncInfo> ObjFile::findScnFuncFromNumber(std::uint32_t number) const {
  for (std::uint32_t i = 0; i < count(QBLT_LISTSCNFUNC); ++i) {
    const ByteView header = record(QBLT_LISTSCNFUNC, i);
    if (header.size() < SIZEOF_FuncInfoHeader || toUInt(header, 4) != number) continue;
    const auto arguments = within(header, SIZEOF_FuncInfoHeader, header[28] * SIZEOF_ArgumentInfo);
    // A function whose arguments run out of the block ends the search, even if its number comes
    // again.
    if (!arguments) break;
    FuncInfo function{toUInt(header, 8), toUInt(header, 12), TypeId(header[24])};
    for (std::size_t at = 0; at < arguments->size(); at += SIZEOF_ArgumentInfo)
      function.pArgType.push_back(TypeId((*arguments)[at + 8]));
    return function;
  }
  return std::nullopt;
}

Table::Table(const ObjFile& file) : work_(file.data(QBLT_DATA)) {
  for (std::uint32_t i = 0; i < file.count(QBLT_LISTSCNWORK) && size() < BBT_TABLE_NUM; ++i) {
    const ByteView work = file.record(QBLT_LISTSCNWORK, i);
    if (work.size() >= SIZEOF_WorkInfoTable && work[12] == QWTKID_TABLE)
      tables_.push_back({toUInt(work, 4), toUInt(work, 8), toUInt(work, 16), toUInt(work, 20)});
  }
}

std::uint32_t Table::getTableItemNum(std::uint32_t id) const {
  const auto table = std::ranges::find(tables_, id, &TableItem::Id);
  return table == tables_.end() ? 0 : table->Num;
}

ByteView Table::getTableItemAddr(std::uint32_t id, std::uint32_t item) const {
  // Without a match the index is size(), which the next method answers with an empty view.
  const auto table = std::ranges::find_if(tables_, [&](auto& t) { return t.Id == id && item < t.Num; });
  return getTableItemAddrByIndex(table - tables_.begin(), item);
}

ByteView Table::getTableItemAddrByIndex(std::size_t table, std::uint32_t item) const {
  if (table >= size() || item >= tables_[table].Num) return {};
  const TableItem& found = tables_[table];
  // The product is made in 64 bits, so a large item can't wrap back into the work area.
  return within(work_, found.nAddr + std::uint64_t{item} * found.Size, found.Size).value_or(ByteView{});
}

}  // namespace qk
