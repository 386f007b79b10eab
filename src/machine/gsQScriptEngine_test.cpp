/*
 * Builds small scripts from lists of steps, plays each in a host with commands made for the tests,
 * and compares a single string that shows the frames passed and then the result or the error. Two
 * tables of programs go through the instructions and the faults. A file put together from plain
 * words checks the reader without the writer, and the remaining tests look at waiting commands,
 * restarts, limits and the log. The last one damages the sound programs at random and asks only
 * that each run comes to a known kind of end.
 */
#include "machine/gsQScriptEngine.h"

#include <gmock/gmock.h>

#include <climits>
#include <random>

#include "engine/base/Log.h"
#include "machine/ObjWriter.h"

namespace {

using namespace qk;
using qk::ObjWriter;
using testing::ElementsAre;
using Word = std::uint32_t;

// A game that writes down what it is told, and a command for each way to answer.
struct Host : gsQScriptEngine {
  // The numbers are those that scripts call. Listen, Yield and Refuse come to 20, 21 and 22, so
  // they also count toward the engine's limit on screen commands.
  enum : Word { Print, Out, ToStr, AndStr, Nothing, TestWait = 13, Listen = 20, Yield, Refuse };
  static CommandResult listen(Call& call) {
    // The text is copied because it lasts only until the command returns. The retry count behind
    // it shows which call this was: "a0" is the first, "a1" the second.
    call.host<Host>().heard.push_back(std::string(call.text(0)) + std::to_string(call.commandRetryCount));
    // The second argument says how many times to wait: with 2, the calls at counts 0 and 1 ask to
    // be repeated, and the one at 2 gives 77.
    if (call.commandRetryCount < call.integer(1)) return CMD_BREAK_RETRY;
    call.give(77);
    return CMD_NEXT;
  }
  // The engine keeps only a span of this table, so it has to be static to outlast each host.
  static constexpr Command commands[] = {
      {Print, "Print", "sii", 'i', onDebugPrint},
      {Out, "Out", "s", 'i', onDebugOut},
      {ToStr, "ToStr", "i", 's', onDebugToStr},
      {AndStr, "AndStr", "ss", 's', onDebugAndStr},
      {Nothing, "Nothing", "", 'i', doNothing},
      {TestWait, "TestWait", "i", 'i', onTestWait},
      {Listen, "Listen", "si", 'i', listen},
      {Yield, "Yield", "", 'i', [](Call&) { return CMD_BREAK_NEXT; }},
      {Refuse, "Refuse", "", 'i', [](Call&) { return CMD_FAIL; }},
  };

  // The answer of init is dropped. A file that is refused shows itself later, when execute fails
  // and error() still has the reason.
  explicit Host(Bytes file) : gsQScriptEngine(commands) { init(std::move(file), 4096); }

  // The result or the error, after a dot for each frame that passed.
  std::string play() {
    // A start that is refused isn't checked here either, as the execute below then answers Failed.
    setEntryPoint(FRAMEPROC);
    std::string frames;
    Outcome outcome;
    // The eighth dot gives up, so that a script which pauses forever still ends the test.
    while ((outcome = execute()) == Suspended)
      if ((frames += '.').size() == 8) return "waits";
    if (outcome == Failed) return frames + "error " + std::to_string(error());
    // The kind comes from the value on the stack, so a text and a number need no hint from the
    // caller.
    const auto result = getResult();
    if (!result) return "no result";
    return frames + (isText(result->nKind) ? std::string(result->text()) : std::to_string(result->integer()));
  }

  std::vector<std::string> heard;
};

// One entry of a program, kept as a function that writes it later. That way a list can be made
// before there is a writer, and label, text and function numbers are settled only when the steps
// are written in order.
struct Step {
  using Write = std::function<void(ObjWriter&)>;
  Step(Write how) : write(std::move(how)) {}
  // This lets a bare number in a list stand for a push of that constant. A bare opcode takes the
  // constructor below, which needs no conversion from Op to int.
  Step(int number) : Step(QOP_PUSH_CONST, {number}) {}
  Step(Op command, std::vector<int> operands = {}, TypeId type = QTID_INT32)
      : write([=](ObjWriter& w) {
          // The operands go from int to unsigned words here, so -4 is written as 0xFFFFFFFC.
          w.op(command, type, {operands.begin(), operands.end()});
        }) {}
  Write write;
};
Step op(Op command, int operand, TypeId type = QTID_INT32) { return {command, {operand}, type}; }
// The text is captured by value and gets its number only on writing, since the numbers belong to
// one writer.
Step str(std::string text, TypeId type = QTID_STR32) {
  return {[=](ObjWriter& w) { w.op(QOP_PUSH_CONST, type, {w.text(text)}); }};
}
// The arguments must have been pushed from the last to the first: 2, then str("a"), then a call
// with count 2 gives the command "a" as argument 0 and 2 as argument 1. The type is that of the
// result.
Step sys(int number, int count, TypeId type = QTID_INT32) {
  return {QOP_CALL_SYSFUNC, {number, count}, type};
}
Step label(int n) {
  return {[=](ObjWriter& w) { w.place(n); }};
}
// Labels are numbers that the program chooses. Each must be placed once in the whole program, not
// once per function, because a writer keeps them in one map.
Step jump(Op command, int n) {
  return {[=](ObjWriter& w) { w.jump(command, n); }};
}
Step call(Word function) {
  return {[=](ObjWriter& w) { w.call(function); }};
}
// The steps after it belong to the new function. Nothing is written to end the one before, so that
// one needs its own return unless its run stops or is given up earlier.
Step begin(Word function, std::vector<TypeId> arguments, Word locals = 0) {
  return {[=](ObjWriter& w) { w.function(function, "f", QTID_INT32, arguments, locals); }};
}

// The steps begin the frame function, which has 8 bytes of locals and 36 of work. Each is a line, and a
// return follows them.
Bytes program(const std::vector<Step>& steps, TypeId result = QTID_INT32) {
  ObjWriter writer;
  // The two variables get the addresses 0 and 4, so the work area ends at 4 + 32 = 36. The cases
  // rely on this: a number at 32 still fits, one at 33 doesn't.
  writer.variable(QTID_INT32);
  writer.variable(QTID_STR32);
  writer.function(FRAMEPROC, "main", result, {}, 8);
  for (const Step& step : steps) {
    ++writer.line;
    step.write(writer);
  }
  writer.op(QOP_RETURN_FUNC);
  return writer.bytes();
}

// A program with the string that play() must give. The last field is the result type that the
// frame function declares, which the cases ending in a text have to set.
struct Case {
  const char* what;
  std::vector<Step> steps;
  std::string expected;
  TypeId result = QTID_INT32;
};
void check(const std::vector<Case>& cases) {
  // Each case gets a host of its own, so no work, counter or error is carried over to the next.
  for (const Case& c : cases) EXPECT_EQ(Host(program(c.steps, c.result)).play(), c.expected) << c.what;
}

constexpr TypeId S16 = QTID_STR16, S32 = QTID_STR32, S256 = QTID_STR256;
// The first fills a 16-byte slot to the last byte, leaving no room for a zero. The second is the
// longest text that fits into 32 bytes with its zero.
const std::string a16(16, 'a'), a31(31, 'a');

// clang-format off
const std::vector<Case> soundPrograms{
  {"locals start at 0", {op(QOP_PUSH_LOCAL, 4)}, "0"},
  {"a store leaves the value", {5, op(QOP_STORE_LOCAL, 4), op(QOP_PUSH_LOCAL, 4), QOP_ADD}, "10"},
  {"a popped local counts downward", {1, 5, op(QOP_POP_LOCAL, -4), op(QOP_PUSH_LOCAL, 4), QOP_SUB}, "-4"},
  {"work", {1, 6, op(QOP_POP_WORK, 0), op(QOP_STORE_WORK, 32), op(QOP_PUSH_WORK, 0), QOP_SUB,
            op(QOP_PUSH_WORK, 32), QOP_ADD}, "-4"},
  {"a copy and a drop", {3, QOP_PUSH_COPY, 9, QOP_POP, QOP_MUL}, "9"},
  {"a moved stack", {3, 4, op(QOP_MOVE_STACK, 4)}, "3"},
  {"marks do nothing", {3, QOP_START_FUNC, QOP_START_EXP, QOP_PUSH_LOCAL_INDIRECT, QOP_PUSH_WORK_INDIRECT,
                        QOP_POP_LOCAL_INDIRECT, QOP_POP_WORK_INDIRECT, QOP_END_FUNC}, "3"},
  {"one operand", {5, QOP_NOT_A, QOP_DEC, 0, QOP_NOT, QOP_INC, QOP_MUL, 7, QOP_NOT, QOP_ADD}, "-14"},
  {"counting wraps", {INT_MAX, QOP_INC}, "-2147483648"},
  {"two pauses", {QOP_PAUSE, QOP_PAUSE, 1}, "..1"},
  {"a loop sums 1 to 4", {0, label(0), op(QOP_PUSH_LOCAL, 0), 4, QOP_LES, jump(QOP_JUMP_ZERO_R, 1),
                          op(QOP_PUSH_LOCAL, 0), QOP_INC, op(QOP_STORE_LOCAL, 0), QOP_ADD, jump(QOP_JUMP_R, 0),
                          label(1), jump(QOP_JUMP_A, 2), 99, label(2)}, "10"},
  {"a call keeps what the caller has", {
      100, op(QOP_STORE_LOCAL, 0), op(QOP_PUSH_AREA, 4), 3, str("x", S16), 10, call(1), QOP_ADD,
      op(QOP_PUSH_LOCAL, 0), QOP_ADD, QOP_RETURN_FUNC,
      begin(1, {QTID_INT32, S16, QTID_INT32}, 4), 55, op(QOP_STORE_LOCAL, 24), QOP_PAUSE,
      op(QOP_PUSH_LOCAL, 0), op(QOP_PUSH_LOCAL, 20), QOP_SUB}, ".207"},
  {"a frame without a return address ends the script", {op(QOP_PUSH_AREA, 0), call(1), 2, QOP_RETURN_FUNC,
      begin(1, {}), -1, op(QOP_STORE_LOCAL, -8)}, "-1"},
  {"recursion", {op(QOP_PUSH_AREA, 0), 5, call(1), QOP_RETURN_FUNC,
      begin(1, {QTID_INT32}), op(QOP_PUSH_LOCAL, 0), jump(QOP_JUMP_ZERO_R, 0), op(QOP_PUSH_LOCAL, 0),
      op(QOP_PUSH_AREA, 0), op(QOP_PUSH_LOCAL, 0), QOP_DEC, call(1), QOP_MUL, QOP_RETURN_FUNC, label(0), 1}, "120"},

  {"texts are equal whatever their slots", {str("abc", S16), str("abc", S256), QOP_EQ}, "1"},
  {"texts differ", {str("abc"), str("abd"), QOP_NEQ}, "1"},
  {"a text is neither equal to a number nor not", {str(""), 0, QOP_EQ, str("a"), 0, QOP_NEQ, QOP_ORL}, "0"},
  {"a full slot ends the text", {str("next"), str(a16 + "b", S16), str(a16), QOP_EQ}, "1"},
  {"a cut character is dropped", {str("あいうえおか", S16)}, "あいうえお", S16},
  {"a whole one is kept", {str("aあいうえおか", S16)}, "aあいうえお", S16},
  {"casts cut and pad", {str(a31, S256), op(QOP_CAST, 0, S16), op(QOP_CAST, 0, S256)}, a16, S256},
  {"a missing text is empty", {op(QOP_PUSH_CONST, 9, S16)}, "", S16},
  {"a short text takes nothing along", {str("next"), str(a16, S16), op(QOP_POP_WORK, 4, S32),
                                        op(QOP_PUSH_WORK, 4, S32)}, a16, S32},
  {"a slot too large is cut and leaves whole", {7, str(a31, S256), op(QOP_POP_WORK, 4, S16), op(QOP_PUSH_WORK, 20),
                                                QOP_ADD}, "7"},

  {"system work", {-5, op(QOP_POP_SYSWORK, 12), 2, op(QOP_STORE_SYS_WORK, 7), op(QOP_PUSH_SYSWORK, 12), QOP_MUL,
                   op(QOP_PUSH_SYSWORK, 7), QOP_ADD}, "-8"},
  {"system work takes 31 bytes", {str(a31), op(QOP_POP_SYSWORK, 8, S32), str(a16 + a16), op(QOP_POP_SYSWORK, 8, S32),
                                  op(QOP_PUSH_SYSWORK, 8)}, a31, S32},
  {"system work ends at 15", {5, op(QOP_POP_SYSWORK, 16), op(QOP_PUSH_SYSWORK, 16)}, "0"},
  {"a number as a text", {INT_MIN, sys(Host::ToStr, 1, S32)}, "-2147483648", S32},
  {"31 bytes are joined", {str(std::string(15, 'b')), str(a16), sys(Host::AndStr, 2, S32)},
   a16 + std::string(15, 'b'), S32},
  {"32 are not", {1, sys(Host::ToStr, 1), str(a16), str(a16), sys(Host::AndStr, 2, S32)}, "", S32},
  {"spare arguments leave too", {8, str("x"), 2, sys(Host::Nothing, 2), QOP_ADD}, "8"},
  {"a command waits", {3, sys(Host::TestWait, 1), INT_MIN, sys(Host::TestWait, 1)}, "..0"},
  {"a command ends the frame", {sys(Host::Yield, 0)}, ".0"},
};

// Seven entries lie on the stack at first: the locals and the frame, whose words are at the offsets -4 to -24.
const std::vector<Case> faultyPrograms{
  {"unknown command", {sys(92, 0)}, "error 2"},
  {"too few arguments", {str("a"), sys(Host::AndStr, 1)}, "error 3"},
  {"unknown instruction", {MAX_QOP}, "error 5"},
  {"five operands", {Step(QOP_PUSH_CONST, {1, 2, 3, 4, 5})}, "error 5"},
  {"a jump out of the code", {op(QOP_JUMP_R, -4)}, "error 5"},
  {"an overwritten return address", {1, op(QOP_STORE_LOCAL, -4), 5000, op(QOP_STORE_LOCAL, -8)}, "error 5"},
  {"endless recursion", {op(QOP_PUSH_AREA, 0), call(FRAMEPROC)}, "error 6"},
  {"a huge area", {op(QOP_PUSH_AREA, -4)}, "error 6"},
  {"entries without bytes", {label(0), op(QOP_PUSH_AREA, 0), jump(QOP_JUMP_R, 0)}, "error 6"},
  {"nothing to drop", {label(0), QOP_POP, jump(QOP_JUMP_R, 0)}, "error 7"},
  {"nothing to test", {label(0), jump(QOP_JUMP_ZERO_R, 0), jump(QOP_JUMP_R, 0)}, "error 7"},
  {"arguments that aren't there", {sys(Host::Nothing, 8)}, "error 7"},
  {"an overwritten argument count", {1, op(QOP_STORE_LOCAL, -12)}, "error 7"},
  {"33 arguments of a command", {sys(Host::Nothing, 33)}, "error 8"},
  {"33 of a function", {Step(QOP_CALL_FUNC, {1, 0, 33, 0})}, "error 8"},
  {"a local beyond the stack", {op(QOP_PUSH_LOCAL, 9)}, "error 8"},
  {"a local below it", {1, op(QOP_POP_LOCAL, 5000)}, "error 8"},
  {"a push on a stack moved away", {op(QOP_MOVE_STACK, 5000), 1}, "error 8"},
  {"a pop from it", {1, op(QOP_MOVE_STACK, -5000), QOP_INC}, "error 8"},
  {"an overwritten frame size", {-8, op(QOP_STORE_LOCAL, -16)}, "error 8"},
  {"an overwritten entry count", {op(QOP_PUSH_AREA, 0), call(1), QOP_RETURN_FUNC,
                                  begin(1, {}), -3, op(QOP_STORE_LOCAL, -24)}, "error 8"},
  {"a slot that ends beyond the work", {op(QOP_PUSH_WORK, 33)}, "error 9"},
  {"a store there", {str("a"), op(QOP_STORE_WORK, 8, S32)}, "error 9"},
  {"division by 0", {1, 0, QOP_DIV}, "error 11"},
  {"its remainder", {1, 0, QOP_MOD}, "error 11"},
  {"an endless loop", {op(QOP_JUMP_R, 0)}, "error 14"},
  {"a command that fails", {QOP_PAUSE, sys(Host::Refuse, 0)}, ".error 15"},
  {"a result without room after a break", {op(QOP_PUSH_AREA, 4000), sys(Host::Yield, 0, S256)}, "error 6"},
};
// clang-format on

Bytes words(std::initializer_list<Word> all) {
  // The lowest byte comes first, so 0x5142422E becomes 2E 42 42 51. The shifts are written out
  // here instead of using UintToBytes, so a wrong byte order there can't hide itself.
  Bytes bytes;
  for (Word word : all)
    for (int shift : {0, 8, 16, 24}) bytes.push_back(word >> shift);
  return bytes;
}

// Written without the writer, so that the two can't share a mistake. It has no line words.
// clang-format off
const Bytes byHand = words({
  0x5142422E, 0, 0, 0, 44, 6,
  0, 0x00636261,                // 24: the table of texts; "abc"
  40, 41, 42,                   // 32: the work area, which like the texts lies before its entry
  6, 0, 0, 120, 52,             // 44: code at 164
  7, -40u, 1, -36u, 4,          // 64: texts
  5, 0, 0, -52u, 12,            // 84: work
  3, 112, 1, 116, 48,           // 104: functions at 216 and 220
  2, 144, 1, 148, 28,           // 124: variables at 268 and 272
  6, 0, 0, 0, 4,                // 144: a second block of code doesn't count
  0x00010C01, 0,                // 164: the argument
  0x00010C02, 4,                // work 4
  0x00000C11,                   // minus
  0x00010C00, 0,                // 0
  0x00012000, 0,                // text 0 in 16 bytes
  0x00020C2E, 20, 2,            // command 20 with these two
  0x00000C10,                   // plus, and then the code ends without a return
  0, 0, 4099, 0, 4, 0, 0, 3, 1, // 216: function 4099 at address 0, with one integer
  0, 0, 3, 0,
  0, 0, 9, 4, 1, 4, 3, 0,       // 268: table 9 at work 4 claims three items of 4 bytes
});
// clang-format on

}  // namespace

// In the case of the call, the arguments 10, "x" and 3 lie at the offsets 0, 4 and 20 and the
// callee's local at 24. It pauses once and returns 10 - 3 = 7. The caller still has 100 on its
// stack and 100 in its own local 0, so 100 + 7 + 100 gives ".207". A slip in the offsets or in
// restoring the frame would change the sum.
TEST(ScriptMachine, RunsItsInstructions) { check(soundPrograms); }
// The expected numbers are the values of Error, counted from QERROR_NOT_BBQ_FORMAT as 0, so a new
// name in the middle of that enum shifts them. Some cases sit just past a limit: with seven
// entries on the stack, a command that takes 8 arguments finds too few, and a 32-byte store at 8
// would end at 40 in a work area of 36.
TEST(ScriptMachine, StopsWithTheErrorOfEachFault) { check(faultyPrograms); }

// The left value is pushed first. 65537 * 65536 keeps only its low 32 bits, which are 65536, and a
// shift by 33 moves by 1, so -3 becomes -6. INT_MIN / -1 has no 32-bit result and must give
// INT_MIN back. 256 and 512 both begin with a zero byte, so a comparison of them as texts would
// wrongly find them equal.
TEST(ScriptMachine, CalculatesIn32Bits) {
  // clang-format off
  const std::tuple<int, Op, int, int> sums[] = {
    {INT_MAX, QOP_ADD, 1, INT_MIN}, {INT_MIN, QOP_SUB, 1, INT_MAX}, {65537, QOP_MUL, 65536, 65536},
    {-7, QOP_DIV, 2, -3}, {-7, QOP_MOD, 2, -1}, {INT_MIN, QOP_DIV, -1, INT_MIN}, {INT_MIN, QOP_MOD, -1, 0},
    {1, QOP_GRT, -1, 1}, {1, QOP_GRT, 1, 0}, {1, QOP_GEQ, 1, 1}, {-1, QOP_GEQ, 1, 0},
    {-1, QOP_LES, 1, 1}, {1, QOP_LES, 1, 0}, {1, QOP_LEQ, 1, 1}, {1, QOP_LEQ, -1, 0},
    {4, QOP_EQ, 4, 1}, {256, QOP_EQ, 512, 0}, {4, QOP_NEQ, 4, 0}, {2, QOP_ANDL, 4, 1}, {2, QOP_ANDL, 0, 0},
    {0, QOP_ORL, 4, 1}, {6, QOP_AND_A, 3, 2}, {6, QOP_OR_A, 3, 7}, {6, QOP_XOR_A, 3, 5},
    {-3, QOP_SHL, 33, -6}, {-8, QOP_SHR, 33, -4}};
  // clang-format on
  for (const auto& [left, command, right, result] : sums)
    EXPECT_EQ(Host(program({left, right, command})).play(), std::to_string(result)) << command << " " << left;
}

TEST(ScriptMachine, ReadsAFileWrittenByHand) {
  Host cut(byHand);
  // The script computes 50 - 41 = 9, the command gives 77 and both are added. Then the code is
  // used up, and reading on counts as an unknown opcode.
  EXPECT_EQ(cut.executeAtOnce(ENDPROC, 50), std::nullopt);
  EXPECT_EQ(cut.error(), QERROR_UNKNOWN_OPCODE);

  // A return takes the place of the last addition, so the command's result is the function's.
  Bytes file = byHand;
  // Byte 212 is the low byte of the last opcode word, and 47 is QOP_RETURN_FUNC. Only the command
  // changes; type and operand count lie in the higher bits.
  file[212] = 47;
  Host whole(file);
  EXPECT_EQ(whole.executeAtOnce(ENDPROC, 50), 77);
  EXPECT_THAT(whole.heard, ElementsAre("abc0"));
  // This turns the push of 0 into a return, before the command is reached. On top is then 50 less
  // the work at 4, which is 41.
  file[184] = 47;
  EXPECT_EQ(Host(file).executeAtOnce(ENDPROC, 50), 9);

  const auto read = ObjFile::read(file);
  // The tables look into the file that is held by read, so read has to be declared first and stay
  // unchanged.
  const qk::Table tables(*read);
  EXPECT_EQ(tables.getTableItemNum(9), 3);
  EXPECT_EQ(toUInt(tables.getTableItemAddr(9, 1)), 42);
  // Item 2 would begin at 4 + 2 * 4 = 12, where the work area of 12 bytes ends. The count above
  // still says 3, because it is what the table claims.
  EXPECT_TRUE(tables.getTableItemAddr(9, 2).empty());
  EXPECT_TRUE(tables.getTableItemAddr(8, 0).empty());
}

TEST(ScriptMachine, HasEachLineBetweenOpcodeAndOperands) {
  // The program is only read, never run, so it doesn't matter that the host has no command 9.
  const auto file = ObjFile::read(program({5, sys(9, 1)}));
  EXPECT_EQ(file->getFormatFlag(), 1);
  EXPECT_THAT(words({0x00010C00, 1, 5, 0x00020C2E, 2, 9, 1, 47, 2}),
              testing::ElementsAreArray(file->getCode()));
}

TEST(ScriptMachine, RefusesWhatItCannotStart) {
  // Each row is a byte offset into the file made by hand, the value put there and the error it
  // must cause. Only one byte changes: 2 at 101, the second byte of the work area's size, makes it
  // 12 + 512 = 524, more than the whole file. The last three hit the function's frame size, its
  // argument count and the type of its argument, where 8 is QTID_STR16.
  const std::tuple<std::size_t, int, Error> damages[] = {
      {0, 0, QERROR_NOT_BBQ_FORMAT},
      {20, 99, QERROR_NOT_FOUND_SCNFUNC},          // the table of blocks ends beyond the file
      {120, 255, QERROR_NOT_FOUND_SCNFUNC},        // so do the functions
      {101, 2, QERROR_SCNWORC_ILLEGAL_REFERENCE},  // and the work area
      {232, 0, QERROR_STACK_ILLEGAL_REFERENCE},    // a frame smaller than its argument
      {248, 0, QERROR_DISAGREEMENT_ARGMENTCOUNT},
      {260, 8, QERROR_DISAGREEMENT_ARGMENTTYPE},
  };
  for (const auto& [at, value, error] : damages) {
    Bytes file = byHand;
    file[at] = value;
    Host host(file);
    EXPECT_EQ(host.executeAtOnce(ENDPROC, 0), std::nullopt) << at;
    // Running on after the refused start must fail as well and must not replace the first error.
    EXPECT_EQ(host.execute(), Host::Failed) << at;
    EXPECT_EQ(host.error(), error) << at;
  }
}

TEST(ScriptEngine, CountsTheCallsOfAWaitingCommand) {
  Host host(program({2, str("a"), sys(Host::Listen, 2), 9, str("b"), sys(Host::Listen, 2),
                     begin(INITPROC, {QTID_INT32}), 0, str("c"), sys(Host::Listen, 2)}));
  host.setEntryPoint(FRAMEPROC);
  // The frames hear "a0", then "a1", then "a2" and "b0" together, because a command that is done
  // lets the script go on in the same frame.
  for (int frame = 0; frame < 3; ++frame) EXPECT_EQ(host.execute(), Host::Suspended);
  // This gives up the wait for "b". The counter must start over, or "c" would be heard as "c1" and
  // take itself for a repeated call.
  EXPECT_EQ(host.executeAtOnce(INITPROC, 0), 77);
  EXPECT_THAT(host.heard, ElementsAre("a0", "a1", "a2", "b0", "c0"));
  // The function that was given up isn't resumed; the machine is still at the end of the other
  // one.
  EXPECT_EQ(host.execute(), Host::Finished);
}

TEST(ScriptEngine, KeepsItsWorkBetweenFunctionsAndStaysStoppedAfterAFailure) {
  Host host(program({1, 0, QOP_DIV, begin(INITPROC, {QTID_INT32}), op(QOP_PUSH_LOCAL, 0),
                     op(QOP_STORE_WORK, 0), op(QOP_STORE_SYS_WORK, 0), QOP_PAUSE, QOP_RETURN_FUNC,
                     begin(ENDPROC, {QTID_INT32}), op(QOP_PUSH_WORK, 0), op(QOP_PUSH_SYSWORK, 0), QOP_ADD}));
  // The pause in the function doesn't end the call, since executeAtOnce goes on until the end. The
  // 4 stays in the work area and in the system work.
  EXPECT_EQ(host.executeAtOnce(INITPROC, 4), 4);
  // There is no function 1. Such a failed start makes execute fail, but it isn't final: the next
  // function starts and finds 4 + 4 = 8.
  EXPECT_FALSE(host.setEntryPoint(1));
  EXPECT_EQ(host.execute(), Host::Failed);
  EXPECT_EQ(host.executeAtOnce(ENDPROC, 0), 8);

  // An error during the run is final, unlike the failed start above. Nothing can be started after
  // it, and error and line stay those of the division, which is the third step.
  EXPECT_EQ(host.play(), "error 11");
  EXPECT_EQ(host.executeAtOnce(ENDPROC, 0), std::nullopt);
  EXPECT_EQ(host.execute(), Host::Failed);
  EXPECT_EQ(host.error(), QERROR_DIVISION_ZERO);
  EXPECT_EQ(host.line(), 3);
}

TEST(ScriptEngine, LimitsTheInstructionsBetweenTwoFrames) {
  Host waiting(program({begin(INITPROC, {QTID_INT32}), label(0), QOP_PAUSE, jump(QOP_JUMP_R, 0)}));
  // Every pause suspends the function, but the budget runs on across them, so this loop ends with
  // an error instead of hanging.
  EXPECT_EQ(waiting.executeAtOnce(INITPROC, 0), std::nullopt);
  EXPECT_EQ(waiting.error(), QERROR_ENDLESS);

  // Each round takes four instructions, so 130000 rounds take about 520000. One countdown fits
  // into a budget of 1000000 and two don't.
  const auto countDown = [](int n) {
    return std::vector<Step>{130'000, label(n), QOP_DEC, QOP_PUSH_COPY, QOP_NOT, jump(QOP_JUMP_ZERO_R, n)};
  };
  std::vector<Step> steps = countDown(0);
  // The pause starts a new frame with a new budget. Without it the two countdowns would need about
  // 1040000 instructions and end in QERROR_ENDLESS.
  steps.push_back(QOP_PAUSE);
  // The second countdown needs a label number of its own, as both are written by the same writer.
  std::ranges::copy(countDown(1), std::back_inserter(steps));
  EXPECT_EQ(Host(program(steps)).play(), ".0");
}

TEST(ScriptEngine, LeavesAPlaceholderWithoutAnArgument) {
  std::vector<std::string> log;
  Log::setLevel(Log::Level::Debug);
  Log::setSink([&](Log::Level, std::string_view line) { log.emplace_back(line); });
  // The pairs are the first and second number for the text. They are pushed in reverse, b before a
  // and the text last. The values lie on both sides of the limit: -9998 is still printed, while
  // -9999 is absent and keeps the 2 out as well.
  for (auto [a, b] : {std::pair{-9998, 2}, {1, -9999}, {-9999, 2}})
    Host(program({b, a, str("{0} {1}"), sys(Host::Print, 3)})).play();
  // The plain output command puts nothing in, so the placeholder must come through as it is.
  Host(program({str("{0}"), sys(Host::Out, 1)})).play();
  // The sink refers to the local vector, so it has to be gone before the test returns.
  Log::setSink({});
  Log::setLevel(Log::Level::Warning);
  EXPECT_THAT(log, ElementsAre("-9998 2", "1 {1}", "{0} {1}", "{0}"));
}

// The sanitizers are the judges here; the counts show that the damage gets past the loader.
TEST(ScriptMachine, EndsWaitsOrFailsWhateverTheBytes) {
  // With a fixed seed the same build damages the same bytes on every run, so a failure can be
  // repeated.
  std::mt19937 random(18);
  std::map<std::string, int> outcomes;
  for (const Case& sound : soundPrograms) {
    const Bytes original = program(sound.steps, sound.result);
    for (int round = 0; round < 150; ++round) {
      Bytes file = original;
      for (int damages = 1 + random() % 3; damages--;) {
        // The offset is rounded down to the start of a word. The writer fills its files up to a
        // multiple of 4, so all four bytes of that word exist.
        const std::size_t word = random() % file.size() & ~3u;
        // Mostly these are values near a limit: a small number, a small negative one as an offset,
        // and the lowest integer. The last is a plausible instruction. If the word was an opcode,
        // its byte 2 is the operand count, and keeping that leaves the following instructions
        // where they were.
        const Word values[] = {Word(random()), Word(random() % 64), -Word(random() % 64), 0x80000000,
                               opcodeWord(Op(random() % MAX_QOP), TypeId(random() % 14), file[word + 2] % 5)};
        std::ranges::copy(UintToBytes(values[random() % 5]), file.begin() + word);
      }
      // Ten of the 150 rounds also cut the file at a random length, which may be 0, so that
      // headers and tables end too early.
      if (round % 16 == 0) file = Bytes(file.begin(), file.begin() + random() % file.size());
      Host host(file);
      const std::string outcome = host.play();
      // -1 is QERROR_NULL, so this would be a failure that names no reason. Only the end is
      // compared, as dots may come before it.
      ASSERT_THAT(outcome, testing::Not(testing::EndsWith("error -1"))) << sound.what << " " << round;
      ++outcomes[outcome];
    }
  }
  // The keys have no dots, so only errors in the first frame count. An error that never came up is
  // inserted as 0 and fails the check, which would mean that the damage no longer reaches that
  // part of the machine.
  for (int error : {0, 1, 2, 3, 5, 6, 7, 8, 9})
    EXPECT_GT(outcomes["error " + std::to_string(error)], 0) << error;
}
