#pragma once
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Bytes.h"

class gdTable;

// A maker turns one kind of content into files for the game. It has a folder of its own below tools/pack:
//
//   MAKER(scripts) {
//     for (const std::string& file : maker.files("scripts", ".txt"))
//       maker.add(file, [file](pack::Job& job) {
//         const std::string text = job.read(file);
//         if (text.empty()) throw pack::Mistake{file, 1, "this is no script"};
//         job.put("bbq/" + pack::stemOf(file) + ".bbq.bytes", compile(text));
//       });
//   }
//
// Makers list their jobs at every packing, so that has to be quick. A job only runs when no result is kept
// for its name, its recipe, the files that it reads and its maker's code: the maker's folder with all that it
// includes, and the .cpp file beside each header. Each runs in a process of its own, as many at once as there
// are cores, so it shares nothing with others and may use libraries that keep state.
//
// A made file whose path is that of a row of M_Resource goes into the bundle that content/bundles.txt gives
// it, unless a layout names it. All others are built in. A picture that nobody makes is made from its name.
namespace pack {

// Thrown by a maker or a job, alone or in a std::vector. It is printed as "content/scripts/a.txt:12: …", and
// the packing fails.
struct Mistake {
  std::string file;  // below content/
  int line = 0;      // 0: the file as a whole
  std::string text;
};

std::string stemOf(std::string_view file);  // "a" of "scripts/a.txt"

// The files below content/, by their paths from there.
class Sources {
 public:
  virtual std::optional<std::string> readIfThere(const std::string& file) = 0;
  std::string read(const std::string& file);  // one that isn't there is a mistake
  // In a folder and those below it, sorted; "" is the whole content.
  virtual std::vector<std::string> files(const std::string& folder, const std::string& extension) = 0;

 protected:
  ~Sources() = default;
};

class Job : public Sources {
 public:
  virtual void put(const std::string& path, ByteView content) = 0;
  void put(const std::string& path, std::string_view content) { put(path, bytesOf(content)); }

  // For jobs that were added with `addLater`: a file that an earlier one has put, of any maker. Those below
  // "work/" serve only this.
  virtual std::optional<Bytes> made(const std::string& path) = 0;

  // An empty folder that goes with the job, for programs that want files.
  virtual std::filesystem::path scratch() = 0;
  // Runs a program there, without a shell, and waits for it.
  struct Ran {
    int status = 0;
    std::string output, errors;
  };
  Ran run(const std::vector<std::string>& command);

 protected:
  ~Job() = default;
};

using Work = std::function<void(Job&)>;

class Maker : public Sources {
 public:
  // The name tells the maker's jobs apart. Whatever else the work has captured belongs in the recipe, such as
  // its own line of a list: then a change of another line doesn't make it run again.
  virtual void add(std::string name, std::string recipe, Work work) = 0;
  void add(std::string name, Work work) { add(std::move(name), "", std::move(work)); }
  // One that runs when all those are done.
  virtual void addLater(std::string name, std::string recipe, Work work) = 0;

  // The rows as they were packed, but for the bundles. What a job takes from them belongs in its recipe.
  virtual const gdTable& tables() = 0;
  // More code that shapes the results than the includes show: a file or a folder, as "src/assets/drawings".
  virtual void countCode(const std::string& path) = 0;

 protected:
  ~Maker() = default;
};

bool enrol(const char* name, const char* file, void (*list)(Maker&));

}  // namespace pack

#define MAKER(name)                                                                          \
  static void name##Jobs(pack::Maker& maker);                                                \
  [[maybe_unused]] static const bool name##Known = pack::enrol(#name, __FILE__, name##Jobs); \
  static void name##Jobs(pack::Maker& maker)
