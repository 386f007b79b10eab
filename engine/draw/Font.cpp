/*
 * Turns a line of text into placed glyphs by way of HarfBuzz. shape looks into a cache of two
 * halves; on a miss, lay has piecesOf cut the line into pieces of one typeface and script, and
 * shapePiece shapes each and fetches its pictures, while pieces without a typeface become boxes.
 * The pictures stand on the GlyphPages that all fonts share, and a run holds the pages it uses.
 * When pages have been given up, the next call of shape empties the cache, so that its runs don't
 * hold them any longer.
 */
#include "engine/draw/Font.h"

#include <hb.h>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/draw/Typeface.h"

namespace {

constexpr int largestSize = 1024, widestOutline = 64;
constexpr std::size_t mostRuns =
    256;  // in each half of the cache; more would only fill up with past times of day

// The key to search with. It only looks at the caller's text, so a hit copies no string.
struct Line {
  std::string_view text;
  int size, outline;
  friend bool operator==(const Line&, const Line&) = default;
};

// The key that is stored. It turns into a Line, so hashing and comparing work alike for both.
struct OwnLine {
  std::string text;
  int size, outline;
  operator Line() const { return {text, size, outline}; }
};

// Both this and LineEqual need is_transparent for find to accept a Line. Outlines end at 64, below
// 128, so size and outline don't mix: size 20 with outline 3 adds 2563.
struct LineHash {
  using is_transparent = void;
  std::size_t operator()(const Line& line) const {
    return std::hash<std::string_view>()(line.text) +
           static_cast<std::size_t>(line.size * 128 + line.outline);
  }
};

struct LineEqual {
  using is_transparent = void;
  bool operator()(const Line& a, const Line& b) const { return a == b; }
};

using Runs = std::unordered_map<OwnLine, GlyphRun, LineHash, LineEqual>;

// Characters that one typeface shapes together. Without a typeface they are boxes.
struct Piece {
  Typeface* face;
  hb_script_t script;
  std::vector<std::pair<char32_t, int>> characters;  // with the index of their first byte
};

// Marks, joiners and the like stay with what stands before them.
bool clings(char32_t character) {
  switch (hb_unicode_general_category(hb_unicode_funcs_get_default(), character)) {
    case HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK:
    case HB_UNICODE_GENERAL_CATEGORY_FORMAT:
    case HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK:
    case HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK:
      return true;
    default:
      return false;
  }
}

// Not transitive: Latin and Han both go with a common character such as a bracket, but not with
// each other.
bool sameScript(hb_script_t a, hb_script_t b) {
  const auto any = [](hb_script_t s) {
    return s == HB_SCRIPT_COMMON || s == HB_SCRIPT_INHERITED || s == HB_SCRIPT_UNKNOWN;
  };
  return a == b || any(a) || any(b);
}

std::vector<Piece> piecesOf(std::string_view text, std::span<const std::shared_ptr<Typeface>> faces) {
  std::vector<Piece> pieces;
  for (std::string_view rest = text; !rest.empty();) {
    const int index = static_cast<int>(text.size() - rest.size());
    char32_t character = takeCharacter(rest);
    if (character == '\t') character = ' ';
    // Dropped characters leave a gap in the indices, which go on counting the bytes of the whole
    // text.
    if (character < ' ' || character == 0x7f) continue;
    const hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), character);
    // A clinging character joins the piece without a look at whether its typeface has it. At the
    // start of a line there is nothing to join, so it opens a piece.
    if (pieces.empty() || !clings(character)) {
      // The first typeface that has the character wins, so the order of faces decides.
      const auto face = std::find_if(faces.begin(), faces.end(), [&](auto& f) { return f->has(character); });
      Typeface* chosen = face == faces.end() ? nullptr : face->get();
      if (pieces.empty() || pieces.back().face != chosen || !sameScript(pieces.back().script, script))
        pieces.push_back({chosen, script, {}});
    }
    // A piece takes on the first definite script it meets. In "(A日" the bracket opens a common
    // piece, the A makes it Latin, and 日 then needs a new one.
    if (sameScript(pieces.back().script, script) && script != HB_SCRIPT_COMMON &&
        script != HB_SCRIPT_INHERITED)
      pieces.back().script = script;
    pieces.back().characters.emplace_back(character, index);
  }
  return pieces;
}

class ShapedFont : public Font {
 public:
  std::vector<std::shared_ptr<Typeface>> faces;  // the fallbacks last

  // Each half holds up to 256 runs. When recent_ is full it becomes older_ and the former older_
  // is dropped, so a run goes once it hasn't been asked for during a whole round. Pages given up
  // while lay is at work are noticed at the next call, which may drop the run returned now.
  const GlyphRun& shape(std::string_view text, int size, int outline) override {
    // Lines that are shown all the time would keep the pages that are given up.
    if (std::exchange(givenUp_, pages_->givenUp()) != pages_->givenUp()) recent_ = older_ = {};
    // Clamped before the search, so sizes 0 and 1 share one entry, as do outlines -5 and 0.
    const Line line{text, std::clamp(size, 1, largestSize), std::clamp(outline, 0, widestOutline)};
    if (const auto found = recent_.find(line); found != recent_.end()) return found->second;
    Runs::node_type kept;
    // Taken out before the halves change places, which would destroy it. Moving the node spares
    // shaping the line again.
    if (const auto found = older_.find(line); found != older_.end()) kept = older_.extract(found);
    if (recent_.size() >= mostRuns) older_ = std::exchange(recent_, {});
    if (kept) return recent_.insert(std::move(kept)).position->second;
    return recent_.emplace(OwnLine{std::string(text), line.size, line.outline}, lay(line)).first->second;
  }

  float ascent(int size) const override { return std::round(extents(size).ascent); }
  float lineHeight(int size) const override { return std::round(extents(size).height); }

 private:
  struct Extents {
    float ascent, height;
  };
  // Those of the typeface that has kanji, whatever draws the Latin letters.
  Extents extents(int size) const {
    const auto pixels = static_cast<float>(size);
    hb_font_extents_t e;
    auto face = std::find_if(faces.begin(), faces.end(), [](auto& f) { return f->has(U'国'); });
    if (face == faces.end()) face = faces.begin();
    // With no typeface, or one without measures, a size of 20 gets an ascent of 17.6 and a height
    // of 20.
    if (face == faces.end() || !hb_font_get_h_extents((*face)->shaper(size), &e))
      return {pixels * 0.88f, pixels};
    // HarfBuzz counts in 64ths here, and the descender is negative: 2240 and -320 without a gap
    // make 40 pixels.
    return {static_cast<float>(e.ascender) / 64,
            static_cast<float>(e.ascender - e.descender + e.line_gap) / 64};
  }

  GlyphRun lay(const Line& line) const {
    GlyphRun run;
    for (const Piece& piece : piecesOf(line.text, faces))
      if (piece.face)
        shapePiece(piece, line, run);
      else
        for (auto [character, index] : piece.characters) {
          if (character != ' ')
            add(run, pages_->box(line.size, line.outline), {std::round(run.width), 0}, index);
          // run.width is also the pen. Spaces move it without a box; at size 20 a step is 16
          // pixels.
          run.width += std::round(static_cast<float>(line.size) * 0.8f);
        }
    return run;
  }

  void shapePiece(const Piece& piece, const Line& line, GlyphRun& run) const {
    const std::unique_ptr<hb_buffer_t, void (*)(hb_buffer_t*)> buffer(hb_buffer_create(), hb_buffer_destroy);
    for (auto [character, index] : piece.characters)
      hb_buffer_add(buffer.get(), character, static_cast<unsigned>(index));
    hb_buffer_set_content_type(buffer.get(), HB_BUFFER_CONTENT_TYPE_UNICODE);
    hb_buffer_set_script(buffer.get(), piece.script);
    hb_buffer_set_language(buffer.get(), japanese_);
    // Fills in only what is still unset, here the direction. Script and language must be set
    // before it; Japanese picks the local forms of kanji that other languages share.
    hb_buffer_guess_segment_properties(buffer.get());
    hb_shape(piece.face->shaper(line.size), buffer.get(), nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer.get(), &count);
    const hb_glyph_position_t* steps = hb_buffer_get_glyph_positions(buffer.get(), &count);
    const float thicker = piece.face->thicker(line.size);
    for (unsigned i = 0; i < count; ++i) {
      const float x = run.width + static_cast<float>(steps[i].x_offset) / 64 + thicker / 2;
      // Splits x into a whole pixel and a quarter from 0 to 3: 10.3 becomes 41 quarters, so pixel
      // 10 and quarter 1. Rounding down keeps this right left of zero, where -0.3 becomes pixel -1
      // and quarter 3.
      const float quarters = std::floor(x * 4 + 0.5f), whole = std::floor(quarters / 4);
      const auto& spot = piece.face->draw(glyphs[i].codepoint, line.size, line.outline,
                                          static_cast<int>(quarters - whole * 4));
      add(run, spot, {whole, std::round(static_cast<float>(steps[i].y_offset) / 64)},
          static_cast<int>(glyphs[i].cluster));
      // A mark without an advance gets no extra for thicker strokes either, or it would push the
      // next letter away.
      if (steps[i].x_advance != 0) run.width += static_cast<float>(steps[i].x_advance) / 64 + thicker;
    }
  }

  static void add(GlyphRun& run, const GlyphPages::Spot& spot, Vec2 pen, int index) {
    // An empty picture, such as that of a space, adds no glyph. The caller moves the pen.
    if (spot.part.width == 0) return;
    const Vec2 corner = pen + spot.offset;
    run.glyphs.push_back(
        {spot.page.get(), spot.part, {corner.x, corner.y, spot.part.width, spot.part.height}, index});
    // Glyphs have only a plain pointer to their page; this list keeps it alive, with each page in
    // it once.
    if (std::find(run.pages.begin(), run.pages.end(), spot.page) == run.pages.end())
      run.pages.push_back(spot.page);
  }

  std::shared_ptr<GlyphPages> pages_ = GlyphPages::shared();
  hb_language_t japanese_ = hb_language_from_string("ja", -1);
  Runs recent_, older_;
  int givenUp_ = 0;
};

}  // namespace

// Gives a font even if the file can't be read. The fallback's list already ends with its own
// fallbacks, so copying it keeps the whole chain in order.
std::shared_ptr<Font> Font::load(const std::string& file, std::shared_ptr<Font> fallback, float thicker) {
  auto font = std::make_shared<ShapedFont>();
  if (auto face = Typeface::load(file, thicker))
    font->faces.push_back(std::move(face));
  else
    Log::error("not a font that can be read: " + file);
  if (const auto* other = dynamic_cast<const ShapedFont*>(fallback.get()))
    font->faces.insert(font->faces.end(), other->faces.begin(), other->faces.end());
  return font;
}
