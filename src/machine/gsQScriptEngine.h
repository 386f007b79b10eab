#pragma once
#include "machine/Kernel.h"

// One run of a script, with the table of commands through which it acts on the game.
//
//   qk::CommandResult onAdvMsgText(qk::Call& call) {
//     if (call.isFirst()) call.host<Story>().show(call.text(0));
//     return call.host<Story>().isRead() ? qk::CMD_NEXT : qk::CMD_BREAK_RETRY;
//   }
//   constexpr qk::Command commands[] = {{2, "DebugToStr", "i", 's', qk::onDebugToStr},
//                                       {20, "AdvMsgText", "s", 'i', onAdvMsgText}};
//
//   Story story(commands);  // derives from gsQScriptEngine, and has what its commands keep
//   story.init(bytes, 4096);
//   story.executeAtOnce(qk::INITPROC, 0);
//   story.setEntryPoint(qk::FRAMEPROC);
//   while (story.execute() == gsQScriptEngine::Suspended) co_await nextFrame();
class gsQScriptEngine;

namespace qk {

constexpr std::size_t SCR_RETVAL_SIZE = 256;

enum CommandResult {
  CMD_NEXT = 0,
  CMD_BREAK_NEXT = QSYSCMD_BREAK,                   // the script goes on in the next frame
  CMD_BREAK_RETRY = QSYSCMD_BREAK | QSYSCMD_RETRY,  // the command is called again in the next frame
  CMD_FAIL = 4,                                     // the run stops with QERROR_COMMAND_FAILED
};

// What a command is given. Its texts last until it returns, and its result is 0 unless it gives another.
struct Call {
  gsQScriptEngine& engine;
  Arguments arguments;
  Memory returnValue;
  int commandRetryCount;
  std::string_view name = {};  // of the command, as scripts write it

  template <std::derived_from<gsQScriptEngine> Host>
  Host& host() const {
    return dynamic_cast<Host&>(engine);
  }
  bool isFirst() const { return commandRetryCount == 0; }
  std::int32_t integer(std::size_t i) const { return i < arguments.size() ? arguments[i].integer() : 0; }
  std::string_view text(std::size_t i) const { return i < arguments.size() ? arguments[i].text() : ""; }
  void give(std::int32_t result);
  void give(std::string_view result);
};

using Sysfunc_d = CommandResult (*)(Call&);

// A row of the table. Kinds are 'i' for an integer and 's' for a text; the engine only counts the arguments.
struct Command {
  std::uint32_t number;
  std::string_view name, arguments;
  char result;
  Sysfunc_d function;
};

// The commands that need nothing of the game.
CommandResult onDebugPrint(Call& call);   // 0
CommandResult onDebugOut(Call& call);     // 1
CommandResult onDebugToStr(Call& call);   // 2
CommandResult onDebugAndStr(Call& call);  // 3
CommandResult onTestWait(Call& call);     // 13
CommandResult doNothing(Call& call);      // 4 to 8 and 88 to 91: the result is 0, or the empty text

}  // namespace qk

class gsQScriptEngine : public qk::Kernel {
 public:
  enum Outcome { Failed = -1, Suspended, Finished };

  // The table has to outlast the engine.
  explicit gsQScriptEngine(std::span<const qk::Command> commands) : sysfunc_list(commands) {}

  bool init(Bytes image, std::uint32_t stackSize);
  bool setEntryPoint(std::uint32_t function, qk::Arguments arguments = {});
  // One frame's step. After a failure, error() and line() say why and where.
  Outcome execute();
  // Runs a function to its end without a frame in between, so one that waits for the player fails.
  std::optional<std::int32_t> executeAtOnce(std::uint32_t function, std::int32_t argument);

  std::array<std::int32_t, 4> work{};  // for the command that is waiting

 private:
  Outcome step(int& budget);
  bool onError(qk::Error error, int) override { return error == qk::QERROR_ILLEGAL_OPERAT; }
  int onCallSysFunc(std::uint32_t number, qk::Arguments arguments, qk::ValueInfo& result) override;
  qk::ValueInfo onReadSysWork(std::uint32_t number) override;
  void onWriteSysWork(std::uint32_t number, qk::ValueInfo value) override;

  std::span<const qk::Command> sysfunc_list;
  int commandRetryCount = 0;
  int screenCommands = 0;  // since the last frame
  std::array<std::uint8_t, qk::SCR_RETVAL_SIZE> returnValue{};
  // What the entry functions of a run share: 8 to 11 are texts, the others integers.
  std::array<std::array<std::uint8_t, 32>, 16> syswork{};
};
