#pragma once
#include "machine/ObjFile.h"

// The stack machine that runs compiled scripts; gsQScriptEngine is the way to use it. A script can overwrite
// its frames and move the stack, so every access is checked as it happens.
namespace qk {

enum State { QKS_NULL, QKS_INIT_COMPLET, QKS_LOAD_COMPLET, QKS_EXECUT, QKS_SUSPEND, QKS_END };

enum Error {
  QERROR_NULL = -1,
  QERROR_NOT_BBQ_FORMAT,
  QERROR_NOT_FOUND_SCNFUNC,
  QERROR_NOT_FOUND_SYSFUNC,
  QERROR_DISAGREEMENT_ARGMENTCOUNT,
  QERROR_DISAGREEMENT_ARGMENTTYPE,
  QERROR_UNKNOWN_OPCODE,
  QERROR_STACK_OVERFLOW,
  QERROR_STACK_UNDERFLOW,
  QERROR_STACK_ILLEGAL_REFERENCE,
  QERROR_SCNWORC_ILLEGAL_REFERENCE,
  QERROR_FAILURE_MEMORY_ALLOCATION,
  QERROR_DIVISION_ZERO,
  QERROR_ILLEGAL_RETURNVALUE,
  QERROR_ILLEGAL_OPERAT,
  QERROR_ENDLESS,         // too many instructions or commands without a frame in between
  QERROR_COMMAND_FAILED,  // a command can't be done where the game is
};

constexpr int QSYSCMD_RETRY = 1, QSYSCMD_BREAK = 2;

// A look at a value where it lies.
struct ValueInfo {
  TypeId nKind = QTID_NULL;
  ByteView pMem;

  std::int32_t integer() const { return toUInt(pMem); }
  // It ends with its slot at the latest, and a character that was cut is dropped.
  std::string_view text() const;
};
using Arguments = std::span<const ValueInfo>;

// What the machine asks of the world outside the script.
class ExecInfo {
 public:
  virtual ~ExecInfo() = default;

 protected:
  // Whether to go on. Only QERROR_ILLEGAL_OPERAT can be passed over.
  virtual bool onError(Error error, int line) = 0;
  // Answers with QSYSCMD_ flags.
  virtual int onCallSysFunc(std::uint32_t number, Arguments arguments, ValueInfo& result) = 0;
  virtual ValueInfo onReadSysWork(std::uint32_t number) = 0;
  virtual void onWriteSysWork(std::uint32_t number, ValueInfo value) = 0;
};

class Kernel : public ExecInfo {
 public:
  static constexpr int instructionsPerFrame = 1'000'000;

  State getState() const { return nState; }
  Error error() const { return nError; }
  int line() const { return nLine; }  // -1 when unknown
  // What the entry function has returned, until the next one is set up.
  std::optional<ValueInfo> getResult() const;

 protected:
  void init(std::uint32_t stackSize);
  bool load(Bytes image);
  // Discards the function that was under way. A machine that an error has stopped in its run stays stopped.
  bool initExecuteFunc(std::uint32_t number, Arguments arguments);
  // Runs to a pause or to the end, and takes each instruction from the budget.
  bool execute(int& budget);
  // Stops the run; a hook may call it too.
  [[noreturn]] void fail(Error error);

 private:
  struct StackInfo {
    std::uint32_t nPtr = 0, nSize = 0;
    TypeId nType = QTID_NULL;
  };
  struct Instruction {
    std::uint32_t address;
    Op command;
    TypeId type;
    std::array<std::uint32_t, QOPERAND_MAX> operands{};
  };

  void enter(std::uint32_t number, Arguments arguments);
  std::uint32_t nextWord();
  Instruction fetch();
  void execCode(const Instruction& code);
  std::int32_t calculate(Op command, std::int32_t left, std::int32_t right);
  void compare(bool wanted);
  void cast(TypeId type);
  void call(std::uint32_t number, std::uint32_t address, std::uint32_t arguments, std::uint32_t frameSize);
  void returnFromCall();
  void callSystem(const Instruction& code);
  void illegalOperation();

  Memory stackAt(std::uint32_t at, std::uint32_t size);
  Memory workAt(std::uint32_t at, std::uint32_t size);
  Memory reserve(TypeId type, std::uint32_t size);
  void push(TypeId type, ByteView value);
  void pushCopy(ValueInfo value);
  void push32(std::uint32_t value);
  ValueInfo top();
  ValueInfo topAs(TypeId type);
  ValueInfo pop();
  std::uint32_t pop32();

  ObjFile file_;
  State nState = QKS_NULL;
  Error nError = QERROR_NULL;
  int nLine = -1;
  bool hasEntry_ = false;
  std::uint32_t nFuncNo = QFUNC_NO_NULL, nCodePtr = QCODE_ADDRESS_NULL;
  // The stack grows toward 0, and each value on it has an entry. nStackInfo never exceeds the room for
  // entries; the other three may hold anything.
  Bytes pStack;
  std::vector<StackInfo> pStackInfo;
  std::uint32_t nStackInfo = 0, nStackPtr = 0, nLocalPtr = 0, nLocalInfo = 0;
};

}  // namespace qk
