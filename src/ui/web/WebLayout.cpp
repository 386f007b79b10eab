/*
 * Lays out a page of html and returns it as a flat list of marks, links and places, with the
 * addresses of what it still lacks. WebLayout::of blanks out foreign parts, measures the tree with
 * gumbo, and only then lets litehtml parse, render and draw it. The Recorder answers the library's
 * questions about fonts, pictures and the window, and takes its drawing calls down into page.
 * Watched elements report their work and their areas to the same Recorder. Passing a limit throws
 * from wherever it is noticed, and WebLayout::of turns the exception into a Failure.
 */
#include "ui/web/WebLayout.h"

#include <gumbo.h>
#include <litehtml/litehtml.h>
// These rely on the one above.
#include <litehtml/el_body.h>
#include <litehtml/el_break.h>
#include <litehtml/el_div.h>
#include <litehtml/el_font.h>
#include <litehtml/el_image.h>
#include <litehtml/el_para.h>
#include <litehtml/el_table.h>
#include <litehtml/el_td.h>
#include <litehtml/el_tr.h>

#include <algorithm>
#include <deque>
#include <memory_resource>

#include "engine/base/Text.h"
#include "engine/content/Resources.h"
#include "engine/ui/Area.h"
#include "engine/ui/LineBreak.h"
#include "net/Address.h"

namespace {

using namespace litehtml;

constexpr int mostElements = 3000, mostDepth = 40, mostImports = 16, mostSteps = 1'000'000;
constexpr int usualLetters = 22, leastLetters = 6, mostLetters = 96;
constexpr std::string_view blanks = " \t\n\r\f";
constexpr std::size_t longestWord = 32;  // bytes; a longer one may break anywhere
constexpr std::size_t mostMemory = 16 << 20;
constexpr float mostHeight = 200'000;

void require(bool holds, const char* problem) {
  if (!holds) throw std::length_error(problem);
}

// ---- before the layout

// Drawings and formulas in the text aren't shown anyway, and the parser aborts on some that are misnested.
std::string withoutForeign(std::string html) {
  // Tags are found in the lower-case copy and blanked in html at the same offsets, so the two must
  // stay equally long.
  const std::string lower = lowerCase(html);
  for (const std::string name : {"svg", "math"})
    for (std::size_t at = 0; (at = lower.find("<" + name, at)) != lower.npos;) {
      // If the closing tag's bracket is at 10, end is 11. Without a closing tag both searches give
      // npos, and min makes end the length of the text, so all the rest is blanked.
      const std::size_t end = std::min(lower.find('>', lower.find("</" + name, at)), lower.size() - 1) + 1;
      html.replace(at, end - at, end - at, ' ');
      at = end;
    }
  return html;
}

// Adds the node and the elements below it to the count; texts and comments are skipped. The depth
// is tested before the children are visited, so the recursion itself goes at most one level past
// mostDepth.
void measure(const GumboNode& node, int depth, long& elements) {
  if (node.type != GUMBO_NODE_ELEMENT && node.type != GUMBO_NODE_TEMPLATE) return;
  const GumboElement& tag = node.v.element;
  for (const char* name : {"colspan", "rowspan"})
    if (const GumboAttribute* span = gumbo_get_attribute(&tag.attributes, name)) {
      // strtol gives 0 for a value that is no number and the largest long for one that is too big,
      // so both are refused. A cell with colspan 2 counts as 3: its span and itself.
      const long cells = std::strtol(span->value, nullptr, 10);
      require(cells >= 1 && cells <= mostElements, "a cell spans no sensible number of others");
      elements += cells;
    }
  require(++elements <= mostElements, "too many elements");
  require(depth <= mostDepth, "nested too deeply");
  for (const void* child : std::span(tag.children.data, tag.children.length))
    measure(*static_cast<const GumboNode*>(child), depth + 1, elements);
}

// The layout recurses through the tree, so its size is found out first, by the same parser.
void checkSize(const std::string& html) {
  require(html.size() <= WebFiles::longestText, "too long");
  require(std::ranges::count(html, '<') <= 2 * mostElements, "too many tags");
  // Mending misnested tags can make millions of elements out of thousands, so the parser's memory is limited.
  struct Memory {
    std::pmr::monotonic_buffer_resource all;
    std::size_t used = 0;
  } memory;
  GumboOptions options = kGumboDefaultOptions;
  options.max_errors = 0;
  options.userdata = &memory;
  options.allocator = [](void* from, std::size_t size) {
    auto& [all, used] = *static_cast<Memory*>(from);
    require((used += size) <= mostMemory, "too badly nested");
    return all.allocate(size);
  };
  // Single blocks aren't freed: all goes with memory at the end of the scope, also after an
  // exception, so the parser's output needs no destroying of its own.
  options.deallocator = [](void*, void*) {};
  long elements = 0;
  // The length ends at the first zero byte, as it will for litehtml, which gets the text as a C
  // string.
  measure(*gumbo_parse_with_options(&options, html.c_str(), std::strlen(html.c_str()))->root, 1, elements);
}

// ---- from the library's terms to ours

Color colorOf(web_color color) { return Color::bytes(color.red, color.green, color.blue, color.alpha); }

float real(int number) { return static_cast<float>(number); }

// The library's y points down and a box is named by its top: y 10 and height 20 become y -30 with
// the top at -10. Each number is made a float before the sum, so huge ones don't overflow.
Rect rectOf(const position& box) {
  return {real(box.x), -real(box.y) - real(box.height), real(box.width), real(box.height)};
}

// What the library measures with and draws on: it takes everything down as marks.
class Recorder final : public document_container {
 public:
  Recorder(const WebFiles& files, Vec2 window) : files_(files), window_(window), base_(files.address) {}

  WebLayout page;

  // Nested tables and floats are laid out twice at each level, and selectors backtrack: a short page can take
  // hours.
  void spend(std::size_t steps) { require((steps_ += steps) <= mostSteps, "too much work"); }

  // ---- letters

  uint_ptr create_font(const char*, int size, int weight, font_style style, unsigned decoration,
                       font_metrics* metrics) override {
    const Face& face = faces_.emplace_back(Resources::get().font(weight >= 600 ? "" : "UI/Font/plain"),
                                           std::clamp(size, leastLetters, mostLetters),
                                           style == fontStyleItalic, decoration);
    // The typeface's own measures leave so much room above that lines would sit low in their boxes.
    metrics->ascent = face.size;
    // With size 22 the descent is 5, the height 27 and x_height 16, rounded down.
    metrics->descent = face.size / 4;
    metrics->height = metrics->ascent + metrics->descent;
    metrics->x_height = face.size * 3 / 4;
    // Blanks between underlined or struck words must be drawn too, or the line would have gaps.
    metrics->draw_spaces = decoration != font_decoration_none;
    // The place in faces_ plus one, so no font has the handle 0; text_width and draw_text take the
    // one off again.
    return faces_.size();
  }
  void delete_font(uint_ptr) override {}
  int text_width(const char* text, uint_ptr font) override {
    const Face& face = faces_.at(font - 1);
    spend(static_cast<std::size_t>(face.size));
    return static_cast<int>(std::lround(face.font->shape(text, face.size).width));
  }
  void draw_text(uint_ptr, const char* text, uint_ptr font, web_color color, const position& box) override {
    const Face& face = faces_.at(font - 1);
    const Rect area = rectOf(box);
    // The ascent equals the size, so the baseline lies that far below the top: top -10 and size 22
    // give -32, with the underline at -37.
    const float size = real(face.size), base = area.top() - size;
    if (!isEmpty(overlap(area, clips_.back())))
      page.marks.push_back(
          {area, colorOf(color), WebLayout::Text{text, face.font, face.size, base, face.slanted}});
    if (face.decoration & font_decoration_underline) fill({area.x, base - 5, area.width, 1}, color);
    if (face.decoration & font_decoration_linethrough) fill({area.x, base + size / 3, area.width, 1}, color);
  }
  // The library itself breaks Japanese only at kanji.
  void split_text(const char* text, const std::function<void(const char*)>& word,
                  const std::function<void(const char*)>& space) override {
    // Cuts the text into single blanks and pieces after which a line may break, and passes them on
    // in order. unbreakable says how much of a word stays together; the two rules after it can
    // lengthen or shorten that.
    for (std::string_view rest = text; !rest.empty();) {
      const std::string_view ahead = rest.substr(0, 2 * longestWord);
      const std::string_view piece = ahead.substr(0, ahead.find_first_of(blanks));
      std::size_t length = piece.empty() ? 1 : unbreakable(piece);
      // No text ends with a line of one or two letters and a stop.
      if (rest.find_first_not_of(blanks, piece.size()) == rest.npos &&
          utf16Length(piece.substr(std::min(length, piece.size()))) < 4)
        length = std::max(length, piece.size());
      // Cut after whole characters once at least 16 bytes are taken: with characters of three
      // bytes that is 18, or six of them.
      if (length > longestWord) {
        std::string_view after = piece;
        while (piece.size() - after.size() < longestWord / 2) takeCharacter(after);
        length = piece.size() - after.size();
      }
      (piece.empty() ? space : word)(std::string(rest.substr(0, length)).c_str());
      rest.remove_prefix(length);
    }
  }
  void transform_text(std::string& text, text_transform how) override {
    if (how == text_transform_lowercase) text = lowerCase(text);
    // Only a to z are raised, so the bytes of longer characters stay as they are. Capitalizing
    // leaves the text alone.
    if (how != text_transform_uppercase) return;
    for (char& letter : text)
      if (letter >= 'a' && letter <= 'z') letter -= 'a' - 'A';
  }
  int pt_to_px(int points) const override { return std::clamp(points, -100'000, 100'000) * 4 / 3; }
  int get_default_font_size() const override { return usualLetters; }
  const char* get_default_font_name() const override { return "sans-serif"; }

  // ---- boxes

  void draw_background(uint_ptr, const background_paint& paint) override {
    // An opaque ground isn't a mark: WebSheet paints it over all that is seen, also past the
    // page's end.
    if (paint.is_root && paint.color.alpha == 255)
      page.ground = colorOf(paint.color);
    else
      fill(rectOf(paint.clip_box), paint.color, real(paint.border_radius.top_left_x));
    // After the colour, so that the picture lies on it. One that files_ lacks is null here, and
    // picture has noted its address.
    if (const TexturePtr texture =
            paint.image.empty() ? nullptr : picture(paint.image.c_str(), paint.baseurl.c_str()))
      tile(texture, paint);
  }
  void draw_borders(uint_ptr, const borders& sides, const position& box, bool) override {
    // None and hidden come first among the styles and count as no width, which fill then drops;
    // the other styles are all drawn solid.
    const auto width = [](const border& side) {
      return side.style > border_style_hidden ? real(side.width) : 0;
    };
    const Rect all = rectOf(box);
    fill({all.x, all.top() - width(sides.top), all.width, width(sides.top)}, sides.top.color);
    fill({all.x, all.y, all.width, width(sides.bottom)}, sides.bottom.color);
    fill({all.x, all.y, width(sides.left), all.height}, sides.left.color);
    fill({all.right() - width(sides.right), all.y, width(sides.right), all.height}, sides.right.color);
  }
  // Only bullets come here; numbers are drawn as texts.
  void draw_list_marker(uint_ptr, const list_marker& marker) override {
    const Rect area = rectOf(marker.pos);
    fill(area, marker.color, marker.marker_type == list_style_type_square ? 0 : area.width / 2);
  }
  void set_clip(const position& box, const border_radiuses&, bool, bool) override {
    // A clip only narrows the one around it. The corner radii are ignored.
    clips_.push_back(overlap(clips_.back(), rectOf(box)));
  }
  void del_clip() override {
    // The first clip stays, since others read clips_.back() without a test.
    if (clips_.size() > 1) clips_.pop_back();
  }

  // ---- what the page refers to

  void set_base_url(const char* address) override {
    if (address) base_ = resolveAddress(files_.address, address);
  }
  // On entry base is the importing sheet's address or empty; on return it is the imported one's,
  // against which the links in that sheet can be resolved. A lacking sheet leaves text as it was.
  void import_css(std::string& text, const std::string& link, std::string& base) override {
    require(++imports_ <= mostImports, "too many style sheets");  // they may import each other
    // The library leaves apostrophes around the address.
    base =
        resolveAddress(base.empty() ? base_ : base, link.starts_with('\'') ? replace(link, "'", "") : link);
    if (const auto found = files_.sheets.find(base); found != files_.sheets.end())
      text = found->second;
    else
      page.lackingSheets.insert(base);
  }
  void load_image(const char* link, const char* base, bool) override { picture(link, base); }
  void get_image_size(const char* link, const char* base, litehtml::size& size) override {
    const TexturePtr texture = picture(link, base);
    size.width = texture ? texture->width() : 0;
    size.height = texture ? texture->height() : 0;
  }
  // An element is drawn, and covers these areas.
  void note(element& tag, std::vector<Rect> areas) {
    if (areas.empty()) return;
    if (const char* id = tag.get_attr("id")) page.places.emplace(id, areas.front().top());
    const char* href = tag.get_attr("href");
    if (!href || tag.get_tagName() != std::string_view("a")) return;
    WebLayout::Link& link = page.links.emplace_back(trim(href));
    if (const std::string whole = resolveAddress(base_, link.href); !whole.empty()) link.href = whole;
    tag.get_text(link.text);
    link.areas = std::move(areas);
  }
  element::ptr create_element(const char* name, const string_map& attributes,
                              const document::ptr& owner) override;

  // ---- the window

  void get_client_rect(position& client) const override {
    client = {0, 0, static_cast<int>(window_.x), static_cast<int>(window_.y)};
  }
  void get_media_features(media_features& media) const override {
    media.type = media_type_screen;
    media.width = media.device_width = static_cast<int>(window_.x);
    media.height = media.device_height = static_cast<int>(window_.y);
    media.color = 8;
    media.resolution = 96;
  }
  void get_language(std::string& language, std::string&) const override { language = "ja"; }
  void set_caption(const char*) override {}
  void set_cursor(const char*) override {}
  void link(const document::ptr&, const element::ptr&) override {}
  void on_anchor_click(const char*, const element::ptr&) override {}

 private:
  struct Face {
    FontPtr font;
    int size;
    bool slanted;
    unsigned decoration;
  };

  void fill(const Rect& area, web_color color, float radius = 0) {
    // Cut to the clip first, so the radius is limited by what is left: 10 on a wide strip 12 high
    // becomes 6, and the corners don't overlap.
    const Rect seen = overlap(area, clips_.back());
    if (color.alpha == 0 || isEmpty(seen)) return;
    radius = std::clamp(radius, 0.f, std::min(seen.width, seen.height) / 2);
    page.marks.push_back({seen, colorOf(color), WebLayout::Fill{radius}});
  }

  TexturePtr picture(const char* link, const char* base) {
    if (!link || !*link) return nullptr;
    spend(20);
    const std::string address = resolveAddress(base && *base ? base : base_, link);
    // An entry may be null, for a picture that couldn't be had. It counts as found and isn't noted
    // again, which lets the caller's rounds end.
    if (const auto found = files_.pictures.find(address); found != files_.pictures.end())
      return found->second;
    page.lackingPictures.insert(address);
    return nullptr;
  }

  // one is the picture's first place, room what may be painted, and all what the repeats cover:
  // the extent of room along a repeated axis, that of only along the other.
  void tile(const TexturePtr& texture, const background_paint& paint) {
    const Rect one =
        rectOf({paint.position_x, paint.position_y, paint.image_size.width, paint.image_size.height});
    const Rect room = overlap(rectOf(paint.clip_box), clips_.back());
    const Rect only = overlap(one, room);
    const bool across =
        paint.repeat == background_repeat_repeat || paint.repeat == background_repeat_repeat_x;
    const bool down = paint.repeat == background_repeat_repeat || paint.repeat == background_repeat_repeat_y;
    const Rect all{(across ? room : only).x, (down ? room : only).y, (across ? room : only).width,
                   (down ? room : only).height};
    if (isEmpty(one) || isEmpty(all)) return;

    const Vec2 scale{real(texture->width()) / one.width, real(texture->height()) / one.height};
    // The start of the tile that holds edge: with edge 5, start 30 and step 10 it is 30 - 3 * 10 =
    // 0.
    const auto first = [](float edge, float start, float step) {
      return start + std::floor((edge - start) / step) * step;
    };
    for (float y = first(all.y, one.y, one.height); y < all.top(); y += one.height)
      for (float x = first(all.x, one.x, one.width); x < all.right(); x += one.width) {
        // A tiny picture on a large ground would make a flood of marks; at 50 steps each, 20,000
        // tiles use up the whole budget.
        spend(50);
        const Rect seen = overlap({x, y, one.width, one.height}, all);
        // part is counted from the texture's top, so its y is how far the tile's top lies above
        // what is seen.
        const Rect part{(seen.x - x) * scale.x, (y + one.height - seen.top()) * scale.y, seen.width * scale.x,
                        seen.height * scale.y};
        page.marks.push_back({seen, {}, WebLayout::Picture{texture, part}});
      }
  }

  const WebFiles& files_;
  const Vec2 window_;
  std::string base_;
  std::deque<Face> faces_;
  // The first clip spans the window and one more on either side, from 0 down to -mostHeight. It is
  // built from window_, which must be declared before it.
  std::vector<Rect> clips_{{-window_.x, -mostHeight, 3 * window_.x, mostHeight}};
  std::size_t steps_ = 0;
  int imports_ = 0;
};

// One of the library's elements, which tells the recorder of its work and where it is drawn.
template <class Tag>
class Watched : public Tag {
 public:
  Watched(const document::ptr& owner, Recorder& recorder) : Tag(owner), recorder_(recorder) {}

  int render(int x, int y, int width, bool again) override {
    // Charged on each call and before the work, so repeated layouts add up and stop early; 3
    // children cost 25.
    recorder_.spend(10 + 5 * this->m_children.size());
    return Tag::render(x, y, width, again);
  }
  int render_inline(const element::ptr& container, int width) override {
    recorder_.spend(5 * this->m_children.size());
    return Tag::render_inline(container, width);
  }
  using Tag::select;
  int select(const css_selector& selector, bool pseudo) override {
    recorder_.spend(1);
    return Tag::select(selector, pseudo);
  }
  void draw(uint_ptr surface, int x, int y, const position* clip) override {
    if (this->get_attr("id") || this->get_attr("href")) recorder_.note(*this, areas({real(x), -real(y)}));
    Tag::draw(surface, x, y, clip);
  }

  // The library crashes on a root that is styled as a piece of a table.
  const char* get_style_property(const char* name, bool inherited, const char* otherwise) const override {
    if (!this->have_parent() && name == std::string_view("display")) return "block";
    return Tag::get_style_property(name, inherited, otherwise);
  }

 private:
  // What it covers. The page's own numbers may be anything, so no whole numbers are added.
  std::vector<Rect> areas(Vec2 origin) {
    // The content box, to which the padding is added below; an inline element gives its own list
    // of boxes instead, taken as they come.
    position::vector boxes{this->m_pos};
    margins around = this->m_padding;
    if (this->get_display() == display_inline) {
      boxes.clear();
      this->get_inline_boxes(boxes);
      around = {};
    }
    std::vector<Rect> all;
    for (const position& box : boxes) {
      const Rect inner = rectOf(box);
      all.push_back({origin.x + inner.x - real(around.left), origin.y + inner.y - real(around.bottom),
                     inner.width + real(around.left) + real(around.right),
                     inner.height + real(around.top) + real(around.bottom)});
    }
    return all;
  }

  Recorder& recorder_;
};

template <class Tag>
element::ptr watched(const document::ptr& owner, Recorder& recorder) {
  return std::make_shared<Watched<Tag>>(owner, recorder);
}

element::ptr Recorder::create_element(const char* name, const string_map& attributes,
                                      const document::ptr& owner) {
  static const std::map<std::string_view, decltype(&watched<html_tag>)> special{
      {"body", watched<el_body>},   {"br", watched<el_break>},  {"div", watched<el_div>},
      {"font", watched<el_font>},   {"img", watched<el_image>}, {"p", watched<el_para>},
      {"table", watched<el_table>}, {"td", watched<el_td>},     {"th", watched<el_td>},
      {"tr", watched<el_tr>}};
  const std::string_view tag = name;
  if (const auto source = attributes.find("src"); tag == "iframe" && source != attributes.end())
    page.frames.insert(source->second);
  // These are left to the library, which has its own kinds for them.
  for (const char* own : {"base", "li", "link", "script", "style", "title"})
    if (tag == own) return nullptr;
  const auto found = special.find(tag);
  return (found == special.end() ? watched<html_tag> : found->second)(owner, *this);
}

}  // namespace

Result<WebLayout> WebLayout::of(const WebFiles& files, Vec2 window) try {
  // The order matters: foreign parts could abort the parser that checkSize uses, and litehtml must
  // see just the text that was checked.
  const std::string html = withoutForeign(files.html);
  checkSize(html);
  context defaults;
  if (const auto sheet = Resources::get().text("UI/web/defaults"))
    defaults.load_master_stylesheet(sheet->c_str());
  // Made before tree, so that it is destroyed after it: the tree's elements hold references to it.
  Recorder recorder(files, window);
  const document::ptr tree = document::createFromUTF8(html.c_str(), &recorder, &defaults);
  tree->render(static_cast<int>(window.x));
  tree->draw(0, 0, 0, nullptr);
  // At least as high as the window, which itself must not be higher than mostHeight, since
  // std::clamp needs its bounds in order.
  recorder.page.height = std::clamp(real(tree->height()), window.y, mostHeight);
  return std::move(recorder.page);
} catch (const std::exception& problem) {
  return Failure{problem.what()};
}
