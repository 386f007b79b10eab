/*
 * Runs compiled script functions on a stack machine: init makes the stack, load reads an image,
 * initExecuteFunc lays out the first call, and execute fetches and carries out instructions until
 * the function ends, pauses or fails. Values live in pStack, which grows downwards, while
 * pStackInfo grows upwards with one entry of place, size and type for each. nState decides which
 * call is allowed next. An error goes through fail, whose exception ends in the public method that
 * was called and becomes false.
 */
#include "machine/Kernel.h"

#include <algorithm>
#include <bit>
#include <cstring>

namespace qk {
namespace {

constexpr std::uint32_t MAX_QCFI = 6;  // the words of a call frame

// Carries nothing, since fail has already stored the error and reported it with its line.
struct Stopped {};

// Cuts the value or fills it up with zeros. The two may overlap.
void fill(Memory slot, ByteView value) {
  const std::size_t size = std::min(slot.size(), value.size());
  // With no bytes to move the pointers may be null, which memmove doesn't allow. The zeros come
  // after the move, as they could otherwise overwrite a value that overlaps the slot.
  if (size) std::memmove(slot.data(), value.data(), size);
  std::ranges::fill(slot.subspan(size), 0);
}

}  // namespace

// A text cut to its slot may end within a UTF-8 character, and that rest is dropped. For 61 E3 81,
// the second byte from the end announces three bytes but only two are there, so 61 remains.
std::string_view ValueInfo::text() const {
  std::string_view text = textOf(pMem);
  text = text.substr(0, text.find('\0'));
  for (std::size_t back = 1; back <= std::min<std::size_t>(3, text.size()); ++back) {
    // The first byte of a character begins with as many ones as it has bytes, the others with one.
    const std::size_t ones = std::countl_one(std::uint8_t(text[text.size() - back]));
    if (ones != 1) return ones > back ? text.substr(0, text.size() - back) : text;
  }
  // Three continuation bytes in a row belong to a character of four bytes, the longest there is,
  // so it is complete.
  return text;
}

void Kernel::init(std::uint32_t stackSize) {
  if (nState != QKS_NULL) return;
  // The size is rounded down to whole words, with one entry for each: 1026 gives 1024 bytes and
  // 256 entries.
  pStack.resize(stackSize & ~3u);
  pStackInfo.resize(stackSize / 4);
  nState = QKS_INIT_COMPLET;
}

bool Kernel::load(Bytes image) try {
  if (nState == QKS_NULL) return false;
  // Stepping back first means that after a failed load initExecuteFunc refuses to start anything,
  // even if an earlier image had been loaded.
  nState = QKS_INIT_COMPLET;
  nError = QERROR_NULL;
  nLine = -1;
  hasEntry_ = false;
  auto file = ObjFile::read(std::move(image));
  if (!file) fail(QERROR_NOT_BBQ_FORMAT);
  file_ = std::move(*file);
  nState = QKS_LOAD_COMPLET;
  return true;
} catch (Stopped) {
  return false;
}

bool Kernel::initExecuteFunc(std::uint32_t number, Arguments arguments) try {
  // The comparison relies on the order of the states. A run in progress is refused too, as its
  // stack would be wiped.
  if (nState < QKS_LOAD_COMPLET || nState == QKS_EXECUT) return false;
  nState = QKS_LOAD_COMPLET;
  nError = QERROR_NULL;
  nLine = -1;
  hasEntry_ = false;
  enter(number, arguments);
  // Set only when enter has come through, so execute can't start on a half-built stack.
  return hasEntry_ = true;
} catch (Stopped) {
  return false;
}

void Kernel::enter(std::uint32_t number, Arguments arguments) {
  const auto function = file_.findScnFuncFromNumber(number);
  if (!function) fail(QERROR_NOT_FOUND_SCNFUNC);
  if (arguments.size() != function->pArgType.size()) fail(QERROR_DISAGREEMENT_ARGMENTCOUNT);
  if (!std::ranges::equal(arguments, function->pArgType, {}, &ValueInfo::nKind))
    fail(QERROR_DISAGREEMENT_ARGMENTTYPE);
  std::uint32_t argumentSize = 0;
  for (TypeId type : function->pArgType) argumentSize += getTIDAlign(type);
  if (function->nFrameSize < argumentSize) fail(QERROR_STACK_ILLEGAL_REFERENCE);

  std::ranges::fill(pStack, 0);
  std::ranges::fill(pStackInfo, StackInfo{});
  // The top word stays unused: 1024 bytes start at 1020. An empty stack wraps to a huge value
  // here, which reserve then refuses.
  nStackPtr = (pStack.size() - 1) & ~3u;
  nStackInfo = 0;
  // The frame size covers locals and arguments, so the area is only what the arguments leave: 12
  // bytes for a frame of 20 with two arguments of 4.
  reserve(QTID_NULL, function->nFrameSize - argumentSize);
  for (std::size_t i = arguments.size(); i--;) push(arguments[i].nKind, arguments[i].pMem);

  // The entry function is called by nobody.
  nFuncNo = QFUNC_NO_NULL;
  // These two null marks tell returnFromCall that the run is over.
  nCodePtr = QCODE_ADDRESS_NULL;
  nLocalPtr = nStackPtr;
  nLocalInfo = nStackInfo;
  call(number, function->nAddr, arguments.size(), function->nFrameSize);
}

bool Kernel::execute(int& budget) try {
  if (!hasEntry_ || (nState != QKS_LOAD_COMPLET && nState != QKS_SUSPEND)) return false;
  // The caller's budget drops by one for each instruction carried out. If the last one it pays for
  // ends or suspends the run, that still succeeds, because the state is tested before the budget.
  for (nState = QKS_EXECUT; nState == QKS_EXECUT; --budget) {
    if (budget <= 0) fail(QERROR_ENDLESS);
    execCode(fetch());
  }
  if (nState == QKS_END) {
    // Errors that onError let pass are forgotten once the function has ended.
    nError = QERROR_NULL;
    nLine = -1;
  }
  return true;
} catch (Stopped) {
  return false;
}

std::optional<ValueInfo> Kernel::getResult() const {
  if (nState != QKS_END) return std::nullopt;
  const auto function = file_.findScnFuncFromNumber(nFuncNo);
  if (!function) return std::nullopt;
  // The entry function's number is still in nFuncNo, and its result was the last push. The view
  // points into the stack, so it has to be used before the next run.
  const StackInfo& value = pStackInfo[nStackInfo - 1];
  const std::uint32_t size = std::min(value.nSize, getTIDAlign(function->nTypeId));
  return ValueInfo{function->nTypeId, ByteView(pStack).subspan(value.nPtr, size)};
}

void Kernel::fail(Error error) {
  onError(nError = error, nLine);
  throw Stopped{};
}

void Kernel::illegalOperation() {
  // When onError returns true the run goes on, so callers need something to continue with: compare
  // pushes 0, and topAs cuts the value.
  if (!onError(nError = QERROR_ILLEGAL_OPERAT, nLine)) throw Stopped{};
}

std::uint32_t Kernel::nextWord() {
  const auto word = within(file_.getCode(), nCodePtr, 4);
  if (!word) fail(QERROR_UNKNOWN_OPCODE);
  nCodePtr += 4;
  return toUInt(*word);
}

Kernel::Instruction Kernel::fetch() {
  // The start is kept because relative jumps count from it and a system call may have to be
  // repeated from it.
  const std::uint32_t address = nCodePtr, word = nextWord();
  if (file_.getFormatFlag() & QF_INSERT_CODELINENO) nLine = nextWord();
  if (QOP_OPERAND_COUNT(word) > QOPERAND_MAX) fail(QERROR_UNKNOWN_OPCODE);
  Instruction code{address, QOP_COMMAND(word), QOP_DATA_TYPE(word)};
  for (std::uint32_t i = 0; i < QOP_OPERAND_COUNT(word); ++i) code.operands[i] = nextWord();
  return code;
}

void Kernel::execCode(const Instruction& code) {
  const auto [op0, op1, op2, op3] = code.operands;
  const TypeId type = code.type;
  const std::uint32_t slot = getTIDAlign(type);
  // clang-format off
  switch (code.command) {
    case QOP_PUSH_CONST:
      if (isText(type)) return push(type, bytesOf(file_.getText(op0, slot)));
      return pushCopy({type, UintToBytes(op0)});
    // Offset 0 is the first argument, since it was pushed last; the others follow and then the
    // locals. Two arguments of 4 bytes put the locals at 8.
    case QOP_PUSH_LOCAL:     return push(type, stackAt(nLocalPtr + op0, slot));
    case QOP_PUSH_WORK:      return push(type, workAt(op0, slot));
    case QOP_PUSH_SYSWORK:   return pushCopy(onReadSysWork(op0));
    case QOP_PUSH_COPY:      return pushCopy(top());
    case QOP_PUSH_AREA:      reserve(QTID_NULL, op0); return;

    case QOP_STORE_LOCAL:    return fill(stackAt(nLocalPtr + op0, slot), topAs(type).pMem);
    case QOP_STORE_WORK:     return fill(workAt(op0, slot), topAs(type).pMem);
    case QOP_STORE_SYS_WORK: return onWriteSysWork(op0, topAs(type));
    // The format has this one subtract its offset.
    case QOP_POP_LOCAL:      fill(stackAt(nLocalPtr - op0, slot), topAs(type).pMem); pop(); return;
    case QOP_POP_WORK:       fill(workAt(op0, slot), topAs(type).pMem); pop(); return;
    case QOP_POP_SYSWORK:    onWriteSysWork(op0, topAs(type)); pop(); return;
    case QOP_POP:            pop(); return;
    // The sum wraps in 32 bits, so an operand such as 0xFFFFFFFC moves down by 4. The bounds are
    // checked at the next access.
    case QOP_MOVE_STACK:     nStackPtr += op0; return;

    case QOP_CAST:           return cast(type);
    case QOP_EQ:             return compare(true);
    case QOP_NEQ:            return compare(false);
    case QOP_NOT:            return push32(!pop32());
    case QOP_NOT_A:          return push32(~pop32());
    case QOP_INC:            return push32(pop32() + 1);
    case QOP_DEC:            return push32(pop32() - 1);
    case QOP_ADD: case QOP_SUB: case QOP_MUL: case QOP_DIV: case QOP_MOD:
    case QOP_GRT: case QOP_GEQ: case QOP_LES: case QOP_LEQ: case QOP_ANDL: case QOP_ORL:
    case QOP_AND_A: case QOP_OR_A: case QOP_XOR_A: case QOP_SHL: case QOP_SHR: {
      // The right operand was pushed last and so comes off first: pushing 7, then 2, and
      // subtracting gives 5.
      const std::int32_t right = pop32(), left = pop32();
      return push32(calculate(code.command, left, right));
    }

    // The distance counts from this instruction's first word, not from the next one: 8 at address
    // 40 leads to 48.
    case QOP_JUMP_R:         nCodePtr = code.address + op0; return;
    case QOP_JUMP_A:         nCodePtr = op0; return;
    case QOP_JUMP_ZERO_R:    if (!pop32()) nCodePtr = code.address + op0; return;
    case QOP_CALL_FUNC:      return call(op0, op1, op2, op3);
    case QOP_CALL_SYSFUNC:   return callSystem(code);
    case QOP_RETURN_FUNC:    return returnFromCall();
    case QOP_PAUSE:          nState = QKS_SUSPEND; return;

    case QOP_PUSH_LOCAL_INDIRECT: case QOP_PUSH_WORK_INDIRECT: case QOP_POP_LOCAL_INDIRECT:
    case QOP_POP_WORK_INDIRECT: case QOP_START_EXP: case QOP_START_FUNC: case QOP_END_FUNC:
      return;
    default:
      fail(QERROR_UNKNOWN_OPCODE);
  }
  // clang-format on
}

std::int32_t Kernel::calculate(Op command, std::int32_t left, std::int32_t right) {
  if ((command == QOP_DIV || command == QOP_MOD) && right == 0) fail(QERROR_DIVISION_ZERO);
  // Nothing overflows in 64 bits, and the way back to 32 wraps.
  const std::int64_t wide = left;
  // clang-format off
  switch (command) {
    case QOP_ADD:   return wide + right;
    case QOP_SUB:   return wide - right;
    case QOP_MUL:   return wide * right;
    // In 32 bits the smallest number divided by -1 would overflow; here it gives 2147483648, which
    // wraps back to the smallest number.
    case QOP_DIV:   return wide / right;
    case QOP_MOD:   return wide % right;
    case QOP_GRT:   return left > right;
    case QOP_GEQ:   return left >= right;
    case QOP_LES:   return left < right;
    case QOP_LEQ:   return left <= right;
    case QOP_ANDL:  return left && right;
    case QOP_ORL:   return left || right;
    case QOP_AND_A: return left & right;
    case QOP_OR_A:  return left | right;
    case QOP_XOR_A: return left ^ right;
    case QOP_SHL:   return left << (right & 31);
    case QOP_SHR:   return left >> (right & 31);
    default:        fail(QERROR_UNKNOWN_OPCODE);
  }
  // clang-format on
}

void Kernel::compare(bool wanted) {
  const ValueInfo right = pop(), left = pop();
  if (isText(left.nKind) != isText(right.nKind)) {
    illegalOperation();
    // A text and a number yield 0 for both operators, so they are neither equal nor unequal.
    return push32(0);
  }
  push32(wanted == (isText(left.nKind) ? left.text() == right.text() : left.integer() == right.integer()));
}

void Kernel::cast(TypeId type) {
  if (!isText(type) || !isText(top().nKind)) illegalOperation();
  // The popped bytes may overlap the new slot, which fill allows for.
  if (top().nKind != type) push(type, pop().pMem);
}

// The caller has pushed the area for the locals and then the arguments, the last one first.
void Kernel::call(std::uint32_t number, std::uint32_t address, std::uint32_t arguments,
                  std::uint32_t frameSize) {
  if (arguments > QMAX_ARGUMENT) fail(QERROR_STACK_ILLEGAL_REFERENCE);
  // The old registers have to be saved before they are overwritten below. returnFromCall pops
  // these six words in the reverse order.
  const std::array<std::uint32_t, MAX_QCFI> frame{nFuncNo,   nCodePtr,  arguments,
                                                  frameSize, nLocalPtr, nLocalInfo};
  nFuncNo = number;
  nCodePtr = address;
  nLocalPtr = nStackPtr;
  nLocalInfo = nStackInfo;
  for (std::uint32_t word : frame) push32(word);
}

void Kernel::returnFromCall() {
  const ValueInfo result = pop();
  if (std::uint64_t{nLocalInfo} + MAX_QCFI > pStackInfo.size()) fail(QERROR_STACK_ILLEGAL_REFERENCE);
  // Whatever the callee left on the stack is skipped by going straight to its frame. The result's
  // bytes stay intact, since nothing is pushed before pushCopy.
  nStackPtr = nLocalPtr - 4 * MAX_QCFI;
  nStackInfo = nLocalInfo + MAX_QCFI;
  nLocalInfo = pop32();
  nLocalPtr = pop32();
  const std::uint32_t frameSize = pop32(), arguments = pop32(), address = pop32(), caller = pop32();
  if (arguments > QMAX_ARGUMENT) fail(QERROR_STACK_ILLEGAL_REFERENCE);
  if (arguments >= nStackInfo) fail(QERROR_STACK_UNDERFLOW);
  // stackAt checks the frame size before it is added. With two arguments and a frame of 20, 20
  // bytes and three entries go: the arguments and the area for the locals.
  nStackPtr += stackAt(nStackPtr, frameSize).size();
  nStackInfo -= arguments + 1;
  pushCopy(result);
  if (address == QCODE_ADDRESS_NULL || caller == QFUNC_NO_NULL) {
    // nFuncNo stays at the function that ended, which getResult needs to find its type.
    nState = QKS_END;
    return;
  }
  nCodePtr = address;
  nFuncNo = caller;
}

void Kernel::callSystem(const Instruction& code) {
  const std::uint32_t count = code.operands[1];
  if (count > QMAX_ARGUMENT) fail(QERROR_STACK_ILLEGAL_REFERENCE);
  if (count > nStackInfo) fail(QERROR_STACK_UNDERFLOW);
  std::array<ValueInfo, QMAX_ARGUMENT> arguments;
  // The arguments are read in place, from the top down, and remain on the stack, so a call that
  // asks for a retry finds them unchanged.
  for (std::uint32_t i = 0; i < count; ++i) {
    const StackInfo& entry = pStackInfo[nStackInfo - 1 - i];
    arguments[i] = {entry.nType, stackAt(entry.nPtr, entry.nSize)};
  }

  ValueInfo result;
  const int flags = onCallSysFunc(code.operands[0], Arguments(arguments).first(count), result);
  if (flags & QSYSCMD_RETRY) {
    nCodePtr = code.address;
  } else {
    // The result may be a view of an argument: popping leaves the bytes where they are, and push
    // copes with the overlap.
    for (std::uint32_t i = 0; i < count; ++i) pop();
    if (result.pMem.empty()) fail(QERROR_ILLEGAL_RETURNVALUE);
    push(code.type, result.pMem);
  }
  // This comes last, so that a run which has just failed isn't taken for one that waits.
  if (flags & QSYSCMD_BREAK) nState = QKS_SUSPEND;
}

Memory Kernel::stackAt(std::uint32_t at, std::uint32_t size) {
  const auto bytes = within(Memory(pStack), at, size);
  if (!bytes) fail(QERROR_STACK_ILLEGAL_REFERENCE);
  return *bytes;
}

// The work data belongs to the loaded file, and starting another function doesn't reset it.
Memory Kernel::workAt(std::uint32_t at, std::uint32_t size) {
  const auto bytes = within(file_.getData(), at, size);
  if (!bytes) fail(QERROR_SCNWORC_ILLEGAL_REFERENCE);
  return *bytes;
}

Memory Kernel::reserve(TypeId type, std::uint32_t size) {
  // Moves of the stack pointer can leave it past the end, so this is checked first; the next check
  // keeps the subtraction from wrapping. Even an area of 0 bytes gets an entry, as returnFromCall
  // counts on one.
  if (nStackPtr > pStack.size()) fail(QERROR_STACK_ILLEGAL_REFERENCE);
  if (size > nStackPtr || nStackInfo == pStackInfo.size()) fail(QERROR_STACK_OVERFLOW);
  nStackPtr -= size;
  pStackInfo[nStackInfo++] = {nStackPtr, size, type};
  return stackAt(nStackPtr, size);
}

void Kernel::push(TypeId type, ByteView value) { fill(reserve(type, getTIDAlign(type)), value); }
// Keeps the value's own size, where push takes the size from the type.
void Kernel::pushCopy(ValueInfo value) { fill(reserve(value.nKind, value.pMem.size()), value.pMem); }
void Kernel::push32(std::uint32_t value) { push(QTID_INT32, UintToBytes(value)); }

ValueInfo Kernel::top() {
  if (nStackInfo == 0) fail(QERROR_STACK_UNDERFLOW);
  const StackInfo& entry = pStackInfo[nStackInfo - 1];
  return {entry.nType, stackAt(nStackPtr, entry.nSize)};
}

// As much of the top value as a slot of that type takes.
ValueInfo Kernel::topAs(TypeId type) {
  const ByteView value = top().pMem;
  // A shorter value passes as it is, and fill adds zeros when it is stored.
  if (value.size() <= getTIDAlign(type)) return {type, value};
  illegalOperation();
  return {type, value.first(getTIDAlign(type))};
}

// The value stays where it is until the next push.
ValueInfo Kernel::pop() {
  const ValueInfo value = top();
  nStackPtr += value.pMem.size();
  --nStackInfo;
  return value;
}

std::uint32_t Kernel::pop32() {
  if (nStackInfo == 0) fail(QERROR_STACK_UNDERFLOW);
  const std::uint32_t value = toUInt(stackAt(nStackPtr, 4));
  nStackPtr += 4;
  --nStackInfo;
  return value;
}

}  // namespace qk
