#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "tools/pack/Job.h"

// The texts below content/puppets, as blocks of lines. docs/art.md tells what they say.
namespace pack::puppets {

inline const std::string folder = "puppets";

struct Line {
  std::string file;
  int number = 0;
  std::vector<std::string> words;
  std::vector<Line> body;  // the indented lines below it

  [[noreturn]] void refuse(const std::string& text) const { throw Mistake{file, number, text}; }
  float numberOf(const std::string& word) const;
  int wholeOf(const std::string& word, int least, int most) const;
  Color colorOf(const std::string& word) const;
  std::string text() const;  // with its body, and without what doesn't count
};

// The words of a line, one after the other.
class Words {
 public:
  explicit Words(const Line& line, std::size_t first = 1) : line_(line), next_(first) {}
  bool done() const { return next_ >= line_.words.size(); }
  bool take(std::string_view word);  // if it is the next
  const std::string& word();
  float number() { return line_.numberOf(word()); }
  int whole(int least, int most) { return line_.wholeOf(word(), least, most); }
  Vec2 point() { return {number(), number()}; }
  [[noreturn]] void refuseNext() { line_.refuse("\"" + word() + "\" means nothing here"); }

 private:
  const Line& line_;
  std::size_t next_;
};

struct Block {
  Line head;
  std::string name;
  std::optional<int> number;
  std::vector<std::string> parents;
  std::vector<Line> lines;
};

// A line as a figure has it. `term` tells with which of the joined blocks it came.
struct Said {
  const Line* line;
  const Block* block;
  int term = 0;
  std::optional<int> slot;  // for drawings that name none
};

class Script {
 public:
  explicit Script(Sources& sources);

  const std::map<std::string, Block>& blocks() const { return blocks_; }
  // The lines of "a+b:5+c" with all that they inherit. A block that is missing is the asker's mistake.
  std::vector<Said> linesOf(const std::string& joined, const Line& asker) const;

 private:
  void read(const std::string& file, const std::string& text);

  std::map<std::string, Block> blocks_;
};

}  // namespace pack::puppets
