/*
 * Turns a list of story steps into a compiled script that the game can load by its resource id.
 * scriptOf writes the bytes, and writeScript stores them in the game's data folder and adds the
 * table row that leads to them.
 */
#include "tests/tools/Scripts.h"

#include <fstream>

#include "engine/content/Resources.h"
#include "machine/ObjWriter.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Resource.h"

namespace {

// The position in this list serves as the command's number, so Commands.inc must be in order of
// number, from 0 and without gaps.
constexpr std::string_view commandNames[] = {
#define COMMAND(number, name, arguments, result, function) #name,
#include "machine/Commands.inc"
#undef COMMAND
};

Bytes scriptOf(const StorySteps& steps, const StorySteps& startUp) {
  qk::ObjWriter out;
  const auto result = out.variable(qk::QTID_INT32);
  const auto write = [&](const StorySteps& lines) {
    for (const auto& [command, arguments] : lines) {
      ++out.line;
      // Pushed from last to first, so the first argument ends on top of the stack.
      for (auto at = arguments.rbegin(); at != arguments.rend(); ++at)
        if (const int* number = std::get_if<int>(&*at))
          out.op(qk::QOP_PUSH_CONST, qk::QTID_INT32, {std::uint32_t(*number)});
        else
          out.op(qk::QOP_PUSH_CONST, qk::QTID_STR64, {out.text(std::get<1>(*at))});
      const std::uint32_t number = std::ranges::find(commandNames, command) - commandNames;
      out.op(qk::QOP_CALL_SYSFUNC, qk::QTID_INT32, {number, std::uint32_t(arguments.size())});
      out.op(qk::QOP_POP_WORK, qk::QTID_INT32, {result});
    }
    out.op(qk::QOP_PUSH_WORK, qk::QTID_INT32, {result});
    out.op(qk::QOP_RETURN_FUNC);
  };
  out.function(qk::FRAMEPROC, "frame");
  write(steps);
  out.function(qk::INITPROC, "init", qk::QTID_INT32, {qk::QTID_INT32});
  write(startUp);
  out.function(qk::ENDPROC, "end", qk::QTID_INT32, {qk::QTID_INT32});
  write({});
  return out.bytes();
}

}  // namespace

std::uint32_t writeScript(Playing& game, std::uint32_t resourceId, const StorySteps& steps,
                          const StorySteps& startUp) {
  const auto folder = game.dataFolder() / "scripts";
  // True only when the folder was made just now, so further scripts don't add it again.
  if (std::filesystem::create_directories(folder)) Resources::get().addFolder(folder);
  const std::string name = std::to_string(resourceId) + ".bbq";
  std::ofstream(folder / name, std::ios::binary) << textOf(scriptOf(steps, startUp));
  gdTable::Instance()->Resource.AddParam({.resource_id = resourceId, .path = name});
  return resourceId;
}
