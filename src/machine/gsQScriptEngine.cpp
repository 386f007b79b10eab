/*
 * Ties the stack machine to a host's table of commands. Each step runs the machine on a budget of
 * instructions until it pauses, ends or fails. A command call comes back through a hook, which
 * finds the row by its number, calls the function and turns its answer into flags for the machine.
 * A command that waits is called again, and a counter that a new entry function resets tells it
 * how often. Results pass through one shared buffer.
 */
#include "machine/gsQScriptEngine.h"

#include <algorithm>
#include <limits>

#include "engine/base/Log.h"
#include "engine/base/Text.h"

using namespace qk;

namespace {

constexpr std::size_t longestShortText = 31;

// These may build or search a whole screen, so a loop over them would take minutes to use up its
// instructions.
constexpr std::uint32_t firstScreenCommand = 14;
constexpr int screenCommandsPerFrame = 1000;

TypeId typeOfSysWork(std::uint32_t number) { return number >= 8 && number <= 11 ? QTID_STR32 : QTID_INT32; }

void writeText(Memory slot, std::string_view text) {
  // The slot must not be empty, or its size less 1 would wrap. The last byte is left for a zero,
  // and filling the rest removes what a longer text had there.
  const auto end = std::ranges::copy(bytesOf(text.substr(0, slot.size() - 1)), slot.begin()).out;
  std::fill(end, slot.end(), 0);
}

}  // namespace

bool gsQScriptEngine::init(Bytes image, std::uint32_t stackSize) {
  Kernel::init(stackSize);
  return load(std::move(image));
}

bool gsQScriptEngine::setEntryPoint(std::uint32_t function, Arguments arguments) {
  // A command that was waiting is given up, and the next one must know that it is called for the first time.
  commandRetryCount = 0;
  return initExecuteFunc(function, arguments);
}

gsQScriptEngine::Outcome gsQScriptEngine::execute() {
  int budget = instructionsPerFrame;
  screenCommands = 0;
  return step(budget);
}

std::optional<std::int32_t> gsQScriptEngine::executeAtOnce(std::uint32_t function, std::int32_t argument) {
  const auto bytes = UintToBytes(argument);
  const ValueInfo value{QTID_INT32, bytes};
  if (!setEntryPoint(function, {&value, 1})) return std::nullopt;
  screenCommands = 0;
  // The budget isn't renewed between steps, so a function that pauses forever uses it up and the
  // loop ends.
  for (int budget = instructionsPerFrame; step(budget) == Suspended;) continue;
  const auto result = getResult();
  return result ? std::optional(result->integer()) : std::nullopt;
}

gsQScriptEngine::Outcome gsQScriptEngine::step(int& budget) {
  // An ended machine isn't run again, so a further call still answers Finished.
  if (getState() != QKS_END && !Kernel::execute(budget)) return Failed;
  return getState() == QKS_END ? Finished : Suspended;
}

int gsQScriptEngine::onCallSysFunc(std::uint32_t number, Arguments arguments, ValueInfo& result) {
  const auto command = std::ranges::find(sysfunc_list, number, &Command::number);
  if (command == sysfunc_list.end()) fail(QERROR_NOT_FOUND_SYSFUNC);
  if (arguments.size() < command->arguments.size()) fail(QERROR_DISAGREEMENT_ARGMENTCOUNT);
  if (number >= firstScreenCommand && ++screenCommands > screenCommandsPerFrame) fail(QERROR_ENDLESS);

  Call context{*this, arguments, returnValue, commandRetryCount, command->name};
  // Four zero bytes serve both kinds, as a text ends at its first zero. Later calls skip this, so
  // what a waiting command has given stays.
  if (context.isFirst()) context.give(0);
  const CommandResult flags = command->function(context);
  if (flags == CMD_FAIL) fail(QERROR_COMMAND_FAILED);
  // The counter stops at its maximum, since an overflow is undefined and a 0 would look like a
  // first call.
  if (!(flags & QSYSCMD_RETRY))
    commandRetryCount = 0;
  else if (commandRetryCount < std::numeric_limits<int>::max())
    ++commandRetryCount;
  result.pMem = returnValue;
  return flags;
}

ValueInfo gsQScriptEngine::onReadSysWork(std::uint32_t number) {
  static constexpr std::array<std::uint8_t, 4> zero{};
  if (number >= syswork.size()) return {QTID_INT32, zero};
  const TypeId type = typeOfSysWork(number);
  return {type, ByteView(syswork[number]).first(getTIDAlign(type))};
}

void gsQScriptEngine::onWriteSysWork(std::uint32_t number, ValueInfo value) {
  if (number >= syswork.size()) return;
  if (!isText(typeOfSysWork(number)))
    std::ranges::copy(UintToBytes(value.integer()), syswork[number].begin());
  else if (value.text().size() <= longestShortText)
    writeText(syswork[number], value.text());
}

namespace qk {

void Call::give(std::int32_t result) { std::ranges::copy(UintToBytes(result), returnValue.begin()); }
void Call::give(std::string_view result) { writeText(returnValue, result); }

CommandResult onDebugPrint(Call& call) {
  // Anything from -9999 down counts as absent, and without the first number the second isn't put
  // in either: 1 and -9999 turn "{0} {1}" into "1 {1}".
  constexpr int absent = -9999;
  std::string line(call.text(0));
  if (call.integer(1) > absent) {
    line = replace(line, "{0}", std::to_string(call.integer(1)));
    if (call.integer(2) > absent) line = replace(line, "{1}", std::to_string(call.integer(2)));
  }
  Log::debug(line);
  return CMD_NEXT;
}

CommandResult onDebugOut(Call& call) {
  Log::debug(call.text(0));
  return CMD_NEXT;
}

CommandResult onDebugToStr(Call& call) {
  call.give(std::to_string(call.integer(0)));
  return CMD_NEXT;
}

CommandResult onDebugAndStr(Call& call) {
  const std::string both = std::string(call.text(0)).append(call.text(1));
  // A longer text leaves the result empty, as it was set before the call.
  if (both.size() <= longestShortText) call.give(both);
  return CMD_NEXT;
}

CommandResult onTestWait(Call& call) {
  std::int32_t& left = call.engine.work[0];
  // A count of 3 becomes 2, 1 and 0 in three calls, so two frames pass. Raising it to 1 at least
  // also keeps INT_MIN from overflowing in the decrement. It is kept in the engine because each
  // call gets a new context.
  if (call.isFirst()) left = std::max(call.integer(0), 1);
  const bool isOver = --left < 1;
  Log::debug("onTestWait: " + (isOver ? "finish" : std::to_string(left)));
  return isOver ? CMD_NEXT : CMD_BREAK_RETRY;
}

CommandResult doNothing(Call&) { return CMD_NEXT; }

}  // namespace qk
