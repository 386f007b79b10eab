/*
 * Prints a story as JSON into a buffer of fixed size. writeTextLog prepares the ending first, then
 * writes entry by entry and takes back one that leaves no room for that ending. This rests on
 * Writer, whose size keeps counting when the text no longer fits.
 */
#include "gvg/formats/TextLog.h"

#include <charconv>

#include "gvg/rules/Story.h"

namespace gvg {
namespace {

// Writes into the caller's buffer, as a turn allocates nothing. It counts on beyond the end.
struct Writer {
  std::span<char> text;
  std::size_t size = 0;

  Writer& operator<<(std::string_view piece) {
    if (size + piece.size() <= text.size()) piece.copy(text.data() + size, piece.size());
    size += piece.size();
    return *this;
  }
  Writer& operator<<(int number) {
    char digits[12];
    return *this << std::string_view(digits, std::to_chars(digits, std::end(digits), number).ptr);
  }
  // Names come from players.
  template <std::size_t N>
  Writer& operator<<(const btl::FixedText<N>& name) {
    *this << "\"";
    for (const char& c : name.view()) {
      // Bytes of UTF-8 from 128 up are negative where char is signed, and without the cast they
      // would pass for control characters.
      const bool isControl = static_cast<unsigned char>(c) < ' ';
      *this << (c == '"' || c == '\\' ? "\\" : "") << (isControl ? " " : std::string_view(&c, 1));
    }
    return *this << "\"";
  }
};

void write(Writer& out, const Story::Sentence& sentence) {
  out << "{\"mid\":" << sentence.message;
  // -1 stands for no number, while 0 is written.
  if (sentence.number != -1) out << ",\"n1\":" << sentence.number;
  if (sentence.target) out << ",\"tgt\":" << sentence.target->param.config.name;
  if (sentence.message == Message::eBtlLog_Msg_SpecialCard)
    out << ",\"sp_card\":" << sentence.command->cmd_id;
  else if (sentence.command)
    out << ",\"s1\":" << sentence.command->name1;
  out << "}";
}

}  // namespace

void writeTextLog(const Story& story, int turn, std::span<char> text) {
  // The longest ending has 22 bytes: 9 before the number, up to 11 for it, then the brace and the
  // zero.
  char last[24];
  Writer ending{last}, out{text};
  ending << "],\"turn\":" << turn << std::string_view("}\0", 2);
  out << "{\"p\":[";
  const std::size_t start = out.size;
  for (const auto* sentence = story.sentences.begin(); sentence != story.sentences.end();) {
    const std::size_t before = out.size;
    out << (before == start ? "" : ",") << "{\"src\":" << sentence->actor->param.config.name
        << ",\"team\":" << sentence->actor->team() << ",\"type\":" << !sentence->isAction << ",\"msg\":[";
    write(out, *sentence);
    while (++sentence != story.sentences.end() && !sentence->opens) write(out << ",", *sentence);
    out << "]}";
    // The next entry overwrites this one, so a shorter one that comes later can still get in.
    if (out.size + ending.size > text.size()) out.size = before;
  }
  out << std::string_view(last, ending.size);
  // Happens when not even a log without entries fits.
  if (out.size > text.size() && !text.empty()) text[0] = 0;
}

}  // namespace gvg
