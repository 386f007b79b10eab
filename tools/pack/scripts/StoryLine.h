#pragma once
#include <cstdint>
#include <optional>

#include "tools/pack/Job.h"

namespace pack {

// One line of a story, read from left to right. What isn't there is a Mistake with its file and line.
class StoryLine {
 public:
  StoryLine(std::string file, int number, std::string text)
      : file(std::move(file)), number(number), text_(std::move(text)) {}

  std::string file;
  int number;

  [[noreturn]] void refuse(const std::string& why) const { throw Mistake{file, number, why}; }

  bool isOver();  // nothing follows but a remark
  // Each takes what it asks for, if that comes next.
  bool take(std::string_view wordOrSign);
  bool takeBracket();  // one that touches the name before it
  std::optional<std::string> takeName();
  std::optional<std::int32_t> takeNumber();
  std::optional<std::string> takeText();
  struct Speech {
    std::string speaker, words;
  };
  std::optional<Speech> takeSpeech();  // the whole line

  void expect(std::string_view wordOrSign);
  std::string expectName();
  void expectEnd();
  [[noreturn]] void refuseRest(const std::string& wanted);

 private:
  std::string_view rest();  // without the spaces that it begins with
  std::string_view word();
  std::string unescaped(std::string_view text) const;

  std::string text_;
  std::size_t at_ = 0;
};

}  // namespace pack
