/*
 * Breaks a text into lines, finds a size at which it fits its frame and places its glyphs. Measure
 * cuts the text into pieces once, at the frame's size; fill() puts them on lines with their widths
 * scaled, so trying a smaller size needs no new pieces. layOut() then cuts off lines that are too
 * many and calls place(), which shapes each line at the size found. Pieces and lines hold byte
 * positions, so they mean something only together with the same text.
 */
#include "engine/ui/TextBlock.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <span>

#include "engine/base/Text.h"
#include "engine/ui/LineBreak.h"

namespace {

// What stays together on a line.
struct Piece {
  int begin, end;  // bytes
  float width;     // without the blanks at its end
  float blanks;    // their width
  bool first;      // of a line of the text's own
  bool phrase;     // a line reads well that begins with it
};

class Measure {
 public:
  // Holds on to the text and the font without owning them; the pieces it returns need neither.
  Measure(std::string_view text, Font& font, int size) : text_(text), font_(font), size_(size) {}

  // Breaks up only what is wider than the limit.
  std::vector<Piece> pieces(float limit, bool breakWords) {
    std::vector<Piece> all;
    std::size_t begin = 0;
    for (;;) {
      // An empty line still makes a piece, from a byte to itself, and so keeps its place: "a\n\nb"
      // gives 0-1, 2-2 and 3-4.
      const std::size_t end = std::min(text_.find('\n', begin), text_.size());
      const std::size_t first = all.size();
      add(all, begin, end);
      if (limit > 0 && all.back().width > limit) {
        all.pop_back();
        for (std::size_t at = begin, next; at < end; at = next) {
          next = at + unbreakable(text_.substr(at, end - at));
          add(all, at, next);
          // Not for a text that may shrink: there a word that is too wide makes fill() fail, and a
          // smaller size is tried.
          if (breakWords && all.back().width > limit) breakUp(all);
        }
        joinLast(all, first, limit);
      }
      // Set last, as the pieces of this line may have been replaced and joined above.
      all[first].first = true;
      if (end == text_.size()) return all;
      begin = end + 1;
    }
  }

 private:
  void add(std::vector<Piece>& all, std::size_t begin, std::size_t end) {
    // Blanks at the end are measured apart, as they may stick out over the end of a line.
    std::size_t inked = end;
    while (inked > begin && text_[inked - 1] == ' ') --inked;
    const float width = inked == begin ? 0 : font_.shape(text_.substr(begin, inked - begin), size_).width;
    const float whole = inked == end ? width : font_.shape(text_.substr(begin, end - begin), size_).width;
    all.push_back({static_cast<int>(begin), static_cast<int>(end), width, whole - width, false,
                   beginsPhrase(text_, begin)});
  }

  // Replaces the last piece by one for each of its characters.
  void breakUp(std::vector<Piece>& all) {
    const Piece word = all.back();
    all.pop_back();
    std::string_view rest =
        text_.substr(static_cast<std::size_t>(word.begin), static_cast<std::size_t>(word.end - word.begin));
    while (!rest.empty()) {
      const std::size_t begin = static_cast<std::size_t>(word.end) - rest.size();
      takeCharacter(rest);
      add(all, begin, static_cast<std::size_t>(word.end) - rest.size());
    }
  }

  // The last letters stay together, so that no paragraph ends with a line of one or two. Narrow texts need
  // every break.
  void joinLast(std::vector<Piece>& all, std::size_t first, float limit) {
    // At size 10 and limit 100, letters 10 wide join up to three, as 20 is below 25 but 30 is not.
    // At limit 50 two is the most, since 30 would be over half. Pieces before `first` belong to
    // another line of the text and are left alone.
    while (all.size() > first + 1 && all.back().width < 2.5f * static_cast<float>(size_)) {
      const Piece last = all.back(), before = all[all.size() - 2];
      const float width = before.width + before.blanks + last.width;
      if (width > limit / 2) return;
      all.pop_back();
      all.back() = {before.begin, last.end, width, last.blanks, false, before.phrase};
    }
  }

  std::string_view text_;
  Font& font_;
  int size_;
};

using Pieces = std::span<const Piece>;

// Puts a paragraph on lines; widths are scaled for letters of another size than measured. With `phrases` a
// line rather ends before the last phrase than inside it, if it is nearly half full then.
void fillParagraph(std::vector<TextBlock::Line>& lines, Pieces pieces, float limit, float scale,
                   bool phrases) {
  for (std::size_t begin = 0, end; begin < pieces.size(); begin = end) {
    float pen = 0;
    std::size_t good = begin;
    for (end = begin; end < pieces.size(); ++end) {
      const Piece& piece = pieces[end];
      // Comes before the check of the limit, so that a piece that no longer fits can also be the
      // start of a phrase, and the line ends right there.
      if (piece.phrase && pen >= 0.4f * limit) good = end;
      // The first piece goes on the line however wide it is; otherwise the outer loop would never
      // move on. The blanks of the piece itself don't count: at pen 80 and limit 100, a width of
      // 20 still fits.
      if (limit > 0 && end > begin && pen + piece.width * scale > limit) break;
      pen += (piece.width + piece.blanks) * scale;
    }
    // A line that reaches the end of the paragraph stays whole.
    if (phrases && end < pieces.size() && good > begin) end = good;
    lines.push_back({pieces[begin].begin, pieces[end - 1].end, 0, 0, 0});
  }
}

// Each paragraph ends its lines with phrases if that takes no more lines. False when a piece is too wide.
bool fill(std::vector<TextBlock::Line>& lines, Pieces pieces, float limit, float scale) {
  lines.clear();
  for (std::size_t begin = 0, end; begin < pieces.size(); begin = end) {
    for (end = begin + 1; end < pieces.size() && !pieces[end].first;) ++end;
    const Pieces paragraph = pieces.subspan(begin, end - begin);
    const auto before = std::ssize(lines);
    fillParagraph(lines, paragraph, limit, scale, true);
    const auto between = std::ssize(lines);
    fillParagraph(lines, paragraph, limit, scale, false);
    // Both attempts stand one after the other in `lines`, and one is erased. Three lines with
    // phrases against two without: the first three go. At a tie the phrases stay.
    const bool takesMore = between - before > std::ssize(lines) - between;
    lines.erase(lines.begin() + (takesMore ? before : between),
                takesMore ? lines.begin() + between : lines.end());
  }
  return limit <= 0 ||
         std::ranges::all_of(pieces, [&](const Piece& piece) { return piece.width * scale <= limit; });
}

// What the letters need. The room that a font leaves between lines may stick out above and below.
float heightOf(std::size_t lines, Font& font, int size, float spacing) {
  // Three lines of size 10 with line height 12 and spacing 2 need 2 * 14 + 10 = 38.
  return static_cast<float>(lines - 1) * (font.lineHeight(size) + spacing) + static_cast<float>(size);
}

}  // namespace

void TextBlock::layOut(const MarkedText& text, Font& font, const TextFrame& frame) {
  const bool shrinks = frame.leastSize > 0;
  const auto pieces = Measure(text.text, font, frame.size).pieces(frame.width, !shrinks);
  const std::size_t most =
      frame.maxLines > 0 ? static_cast<std::size_t>(frame.maxLines) : std::numeric_limits<std::size_t>::max();
  for (size = frame.size;; --size) {
    const float scale = static_cast<float>(size) / static_cast<float>(frame.size);
    // fill() has to come first, as it makes the lines that are counted after it.
    bool fits = fill(lines, pieces, frame.width, scale) && lines.size() <= most;
    if (frame.height > 0) fits = fits && heightOf(lines.size(), font, size, frame.spacing) <= frame.height;
    // The least size is taken even if the text doesn't fit there.
    if (fits || size <= frame.leastSize || !shrinks) break;
  }
  std::size_t shown = std::min(lines.size(), most);
  // A text that shrinks is cut only by the number of lines, not by height. One line is left even
  // if it is too high.
  if (!shrinks && frame.height > 0)
    while (shown > 1 && heightOf(shown, font, size, frame.spacing) > frame.height) --shown;
  isCut = shown < lines.size();
  lines.resize(shown);
  place(text, font, frame);
}

void TextBlock::place(const MarkedText& text, Font& font, const TextFrame& frame) {
  letters = edges = {};
  pages_.clear();
  const auto shape = [&](const Line& line, int outline) -> const GlyphRun& {
    const auto begin = static_cast<std::size_t>(line.begin), end = static_cast<std::size_t>(line.end);
    const std::string_view part = std::string_view(text.text).substr(begin, end - begin);
    // For nothing but blanks, npos + 1 wraps round to 0 and the part is empty.
    return font.shape(part.substr(0, part.find_last_not_of(' ') + 1), size, outline);
  };
  const float step = font.lineHeight(size) + frame.spacing;
  extent = {0, static_cast<float>(lines.size()) * step - frame.spacing};
  // The scaled widths served only to break the lines; here they are measured at the final size.
  // All must be known before the next loop, as without a frame width the widest line is the room.
  for (Line& line : lines) {
    line.width = shape(line, 0).width;
    extent.x = std::max(extent.x, line.width);
  }
  const float room = frame.width > 0 ? frame.width : extent.x;
  float top = 0;
  for (Line& line : lines) {
    // In a room of 100, a line of 60 with align 0.5 starts at 20. Rounding puts it on whole
    // pixels.
    line.left = std::round((room - line.width) * frame.align);
    line.base = std::round(top - font.ascent(size));
    top -= step;
    if (frame.outline > 0) add(edges, shape(line, frame.outline), line, text);
    add(letters, shape(line, 0), line, text);
  }
}

void TextBlock::add(Letters& to, const GlyphRun& run, const Line& line, const MarkedText& text) {
  for (const Glyph& glyph : run.glyphs) {
    const int at = static_cast<int>(to.glyphs.size());
    // A glyph counts its bytes from the start of its line, the looks from the start of the text.
    const int look = text.lookIndex(line.begin + glyph.character);
    // A run covers glyphs of one look on one line, its end not included: three glyphs of one look
    // and two of the next give 0-3 and 3-5.
    if (to.runs.empty() || to.runs.back().look != look || to.runs.back().base != line.base)
      to.runs.push_back({at, at, look, line.base});
    to.runs.back().end = at + 1;
    to.glyphs.push_back(glyph);
    to.glyphs.back().area.x += line.left;
    to.glyphs.back().area.y += line.base;
  }
  for (const TexturePtr& page : run.pages)
    if (std::ranges::find(pages_, page) == pages_.end()) pages_.push_back(page);
}
