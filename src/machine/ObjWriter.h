#pragma once
#include <map>
#include <vector>

#include "engine/base/Bytes.h"
#include "machine/ObjFormat.h"

// Writes a compiled script, for the packer and for tests.
//
//   qk::ObjWriter writer;
//   writer.function(qk::FRAMEPROC, "main");
//   writer.line = 3;
//   writer.op(qk::QOP_PUSH_CONST, qk::QTID_STR32, {writer.text("こんにちは")});
//   writer.op(qk::QOP_RETURN_FUNC);
//   Bytes file = writer.bytes();
namespace qk {

class ObjWriter {
 public:
  using Word = std::uint32_t;
  using Words = std::vector<Word>;

  int line = 0;  // of the source, for the instructions that follow

  // Begins a function here. Its locals take that many bytes, at the offsets after its arguments.
  void function(Word number, std::string_view name, TypeId result = QTID_INT32,
                const std::vector<TypeId>& arguments = {}, Word locals = 0) {
    Word frameSize = locals;
    for (TypeId type : arguments) frameSize += getTIDAlign(type);
    const Word count = arguments.size();
    functions_[number] = {here(), count, frameSize};
    Block& list = blocks_[QBLT_LISTSCNFUNC];
    list.table.push_back(list.data.size());
    add(list.data, {intern(QBLT_NAME, name), number, here(), frameSize, 0, 0, Word(result), count});
    for (TypeId type : arguments) add(list.data, {getTIDAlign(type), 1, Word(type), 0});
  }

  // The number of a text constant.
  Word text(std::string_view text) { return intern(QBLT_TEXT, text); }

  // The address of a new variable in the work area, which begins as zeros.
  Word variable(TypeId type) {
    Bytes& work = blocks_[QBLT_DATA].data;
    const Word address = work.size();
    work.resize(address + getTIDAlign(type));
    return address;
  }

  void op(Op command, TypeId type = QTID_VOID, const Words& operands = {}) {
    Bytes& code = blocks_[QBLT_CODE].data;
    add(code, {opcodeWord(command, type, operands.size()), Word(line)});
    add(code, operands);
  }

  // Labels are numbered by the caller. A label or a function may come after its use.
  void place(int label) { labels_[label] = here(); }
  void jump(Op command, int label) {
    jumps_.push_back({here(), command, label});
    op(command, QTID_VOID, {0});
  }
  // The area for its locals has been pushed, even if empty, and then the arguments from the last to the
  // first.
  void call(Word function) {
    calls_[here()] = function;
    op(QOP_CALL_FUNC, QTID_VOID, {function, 0, 0, 0});
  }

  // Throws std::out_of_range for a label or function that never came.
  Bytes bytes() const {
    auto blocks = blocks_;
    Bytes& code = blocks[QBLT_CODE].data;
    for (const auto& [at, command, label] : jumps_)
      put(code, at + firstOperand, {labels_.at(label) - (command == QOP_JUMP_A ? 0 : at)});
    for (const auto& [at, function] : calls_) put(code, at + firstOperand + 4, functions_.at(function));

    Bytes file;
    add(file, {QFORMAT_BBQ, 1, 0, QF_INSERT_CODELINENO, SIZEOF_ObjFileHeader, Word(blocks.size())});
    Word entry = file.size();
    file.resize(entry + blocks.size() * SIZEOF_ObjFileInfo);
    for (const auto& [type, block] : blocks) {
      const Word table = file.size() - entry, count = block.table.size();
      put(file, entry, {Word(type), table, count, table + 4 * count, Word(block.data.size())});
      add(file, block.table);
      file.insert(file.end(), block.data.begin(), block.data.end());
      file.resize((file.size() + 3) & ~std::size_t{3});
      entry += SIZEOF_ObjFileInfo;
    }
    return file;
  }

 private:
  static constexpr Word firstOperand = 8;  // after the opcode word and the line

  struct Block {
    Words table;
    Bytes data;
    std::map<std::string, Word> texts;
  };
  struct Jump {
    Word at;
    Op command;
    int label;
  };

  static void put(Bytes& bytes, std::size_t at, const Words& words) {
    for (Word word : words)
      for (int shift = 0; shift < 32; shift += 8) bytes[at++] = word >> shift;
  }
  static void add(Bytes& bytes, const Words& words) {
    bytes.resize(bytes.size() + 4 * words.size());
    put(bytes, bytes.size() - 4 * words.size(), words);
  }

  Word here() { return blocks_[QBLT_CODE].data.size(); }

  Word intern(BlockType type, std::string_view text) {
    Block& block = blocks_[type];
    const auto [known, isNew] = block.texts.emplace(text, block.table.size());
    if (isNew) {
      block.table.push_back(block.data.size());
      block.data.insert(block.data.end(), text.begin(), text.end());
      block.data.push_back(0);
    }
    return known->second;
  }

  std::map<BlockType, Block> blocks_;
  std::map<Word, Words> functions_;  // what a call says after the number: address, arguments, frame size
  std::map<int, Word> labels_;
  std::vector<Jump> jumps_;
  std::map<Word, Word> calls_;
};

}  // namespace qk
