#pragma once
#include <cstdint>

// The numbers of a compiled script, for the machine and for whoever writes such a file. A file is a header, a
// table of blocks, and the blocks: each is data with a table of where its records begin. All is
// little-endian.
namespace qk {

constexpr std::uint32_t QFORMAT_BBQ = 0x5142422E;
constexpr std::uint32_t QF_INSERT_CODELINENO = 1;  // a source line follows every opcode word
constexpr std::uint32_t SIZEOF_ObjFileHeader = 24, SIZEOF_ObjFileInfo = 20;
constexpr std::uint32_t SIZEOF_FuncInfoHeader = 32, SIZEOF_ArgumentInfo = 16;
constexpr std::uint32_t SIZEOF_WorkInfoTable = 28;
constexpr std::uint32_t QMAX_ARGUMENT = 32, QOPERAND_MAX = 4;
constexpr std::uint32_t QFUNC_NO_NULL = 0xFFFFFFFF, QCODE_ADDRESS_NULL = 0xFFFFFFFF;

// The functions that a host starts.
enum qFuncid : std::uint32_t { FRAMEPROC = 4097, INITPROC, ENDPROC };

// clang-format off
enum BlockType {
  QBLT_LISTSYSWORK, QBLT_LISTSYSFUNC, QBLT_LISTSCNWORK, QBLT_LISTSCNFUNC, QBLT_TABLEFORMAT,
  QBLT_DATA, QBLT_CODE, QBLT_TEXT, QBLT_NAME, NUM_QBLT
};

enum WorkKind { QWTKID_BASIC, QWTKID_TABLE };

enum TypeId : int {
  QTID_NULL = -1, QTID_VOID, QTID_INT8, QTID_INT16, QTID_INT32, QTID_UINT8, QTID_UINT16, QTID_UINT32, QTID_FLOAT,
  QTID_STR16, QTID_STR32, QTID_STR64, QTID_STR128, QTID_STR256, NUM_QTID
};

enum Op : std::uint32_t {
  QOP_PUSH_CONST, QOP_PUSH_LOCAL, QOP_PUSH_WORK, QOP_PUSH_SYSWORK,
  QOP_POP_LOCAL, QOP_POP_WORK, QOP_POP_SYSWORK,
  QOP_PUSH_LOCAL_INDIRECT, QOP_PUSH_WORK_INDIRECT, QOP_POP_LOCAL_INDIRECT, QOP_POP_WORK_INDIRECT,
  QOP_STORE_LOCAL, QOP_STORE_WORK, QOP_STORE_SYS_WORK, QOP_CAST, QOP_START_EXP,
  QOP_ADD, QOP_SUB, QOP_MUL, QOP_DIV, QOP_GRT, QOP_GEQ, QOP_LES, QOP_LEQ, QOP_EQ, QOP_NEQ,
  QOP_NOT, QOP_ANDL, QOP_ORL, QOP_NOT_A, QOP_AND_A, QOP_OR_A, QOP_MOD, QOP_INC, QOP_DEC, QOP_SHL, QOP_SHR, QOP_XOR_A,
  QOP_MOVE_STACK, QOP_PUSH_COPY, QOP_PUSH_AREA, QOP_POP, QOP_JUMP_R, QOP_JUMP_A, QOP_JUMP_ZERO_R,
  QOP_CALL_FUNC, QOP_CALL_SYSFUNC, QOP_RETURN_FUNC, QOP_PAUSE, QOP_START_FUNC, QOP_END_FUNC, MAX_QOP
};
// clang-format on

constexpr bool isText(TypeId type) { return type >= QTID_STR16 && type <= QTID_STR256; }

// The bytes of a type's slot, on the stack and in the work area.
constexpr std::uint32_t getTIDAlign(TypeId type) {
  if (isText(type)) return 16u << (type - QTID_STR16);
  return type >= QTID_VOID && type < NUM_QTID ? 4 : 0;
}

constexpr std::uint32_t opcodeWord(Op command, TypeId type, std::uint32_t operands) {
  return command | (type & 31) << 10 | operands << 16;
}
constexpr Op QOP_COMMAND(std::uint32_t word) { return Op(word & 1023); }
constexpr TypeId QOP_DATA_TYPE(std::uint32_t word) { return TypeId(word >> 10 & 31); }
constexpr std::uint32_t QOP_OPERAND_COUNT(std::uint32_t word) { return word >> 16; }

}  // namespace qk
