/*
 * Reads texts into named blocks of lines, and gathers the lines of a figure from joined blocks and
 * their parents. The constructor reads the files; `read` tells by a line's first character whether
 * it opens a block, belongs to one or stands below another line. `linesOf` then walks the finished
 * blocks, parents first. What it returns points into the script, which therefore has to outlive
 * it. Wrong input is thrown as a Mistake with its file and line.
 */
#include "tools/pack/puppets/Script.h"

#include <charconv>
#include <set>
#include <sstream>

#include "engine/base/Text.h"

namespace pack::puppets {

namespace {

// A remark begins with a # that stands first or alone; others belong to colours and variants.
std::vector<std::string> wordsOf(const std::string& text) {
  std::vector<std::string> words;
  std::istringstream stream(text);
  // "hair #ffc850 # note" gives two words, and "#note more" gives none.
  for (std::string word; stream >> word && word != "#" && !(words.empty() && word[0] == '#');)
    words.push_back(word);
  return words;
}

Block blockOf(const Line& head) {
  Block block{head};
  Words words(head, 0);
  // "[hair 12] a b" comes as the words "[hair", "12]", "a" and "b": the name is hair, the number
  // 12, and a and b are the parents.
  block.name = words.word().substr(1);
  if (block.name.ends_with(']')) {
    block.name.pop_back();
  } else {
    const std::string number = words.word();
    if (!number.ends_with(']')) head.refuse("a block begins with [name] or [name number]");
    block.number = head.wholeOf(number.substr(0, number.size() - 1), 0, 9'999'999);
  }
  while (!words.done()) block.parents.push_back(words.word());
  return block;
}

}  // namespace

float Line::numberOf(const std::string& word) const {
  float value = 0;
  const char* end = word.data() + word.size();
  const auto read = std::from_chars(word.data() + word.starts_with('+'), end, value);
  // Written as a negation, so that "nan", which from_chars accepts, fails as well. The bound also
  // keeps the cast in `wholeOf` within an int, and whole numbers below it are exact in a float.
  if (read.ec != std::errc() || read.ptr != end || !(std::abs(value) < 1e7f))
    refuse("\"" + word + "\" is no number");
  return value;
}

int Line::wholeOf(const std::string& word, int least, int most) const {
  const float value = numberOf(word);
  const int whole = static_cast<int>(value);
  if (static_cast<float>(whole) != value || whole < least || whole > most)
    refuse(word + " is no whole number from " + std::to_string(least) + " to " + std::to_string(most));
  return whole;
}

Color Line::colorOf(const std::string& word) const {
  if (!word.starts_with('#') || (word.size() != 7 && word.size() != 4) ||
      word.find_first_not_of("0123456789abcdefABCDEF", 1) != word.npos)
    refuse("\"" + word + "\" is no colour like #ffc850");
  const int value = std::stoi(word.substr(1), nullptr, 16);
  // One digit stands for two equal ones, hence 17: #fc8 gives 255, 204 and 136, the same as
  // #ffcc88.
  if (word.size() == 4) return Color::bytes((value >> 8) * 17, (value >> 4 & 15) * 17, (value & 15) * 17);
  return Color::bytes(value >> 16, value >> 8 & 255, value & 255);
}

std::string Line::text() const {
  std::string all;
  for (const std::string& word : words) all += word + ' ';
  all += '\n';
  for (const Line& below : body) all += ' ' + below.text();
  return all;
}

bool Words::take(std::string_view word) {
  if (done() || line_.words[next_] != word) return false;
  ++next_;
  return true;
}

const std::string& Words::word() {
  if (done()) line_.refuse("something is missing at the end of the line");
  return line_.words[next_++];
}

Script::Script(Sources& sources) {
  for (const std::string& file : sources.files(folder, ".txt")) read(file, sources.read(file));
}

void Script::read(const std::string& file, const std::string& text) {
  Block* block = nullptr;
  for (int number = 0; const std::string& written : split(text, "\n")) {
    const Line line{file, ++number, wordsOf(written)};
    if (line.words.empty()) continue;
    if (written[0] == '[') {
      Block fresh = blockOf(line);
      const auto [place, isNew] = blocks_.try_emplace(fresh.name, fresh);
      // Entries of a map stay where they are when others are added, so this pointer and those in
      // Said remain valid.
      block = &place->second;
      if (!isNew) line.refuse("[" + fresh.name + "] stands in " + block->head.file + " already");
    } else if (!block) {
      line.refuse("this stands in no [block]");
    } else if (written[0] != ' ' && written[0] != '\t') {
      block->lines.push_back(line);
    } else if (block->lines.empty()) {
      line.refuse("this is indented below nothing");
    } else {
      block->lines.back().body.push_back(line);
    }
  }
}

std::vector<Said> Script::linesOf(const std::string& joined, const Line& asker) const {
  std::vector<Said> lines;
  std::set<std::string> taken;
  Said how{};
  const auto add = [&](const auto& again, const std::string& name, const Line& from) -> void {
    const auto found = blocks_.find(name);
    if (found == blocks_.end()) from.refuse("there is no block [" + name + "]");
    // Marked before its parents are visited, so parents that form a circle come to an end. A block
    // reached twice gives its lines once, at the first place.
    if (!taken.insert(name).second) return;
    const Block& block = found->second;
    for (const std::string& parent : block.parents) again(again, parent, block.head);
    for (const Line& line : block.lines) lines.push_back({&line, &block, how.term, how.slot});
  };
  for (const std::string& term : split(joined, "+")) {
    const auto pieces = split(term, ":");
    // In "a+b:5+c" the lines of b, with those it inherits, get term 1 and slot 5; the others get
    // no slot.
    how.slot = pieces.size() > 1 ? std::optional(asker.wholeOf(pieces[1], 0, 7)) : std::nullopt;
    add(add, pieces[0], asker);
    ++how.term;
  }
  return lines;
}

}  // namespace pack::puppets
