// The pages of the tutorials that content/lessons.txt lists: a board with pictures, buttons and pieces of the
// screens, and a companion who explains. A page is first written as SVG whose images are only named, and
// that text is its recipe.
#include <memory>
#include <pugixml.hpp>
#include <sstream>

#include "assets/drawings/Drawings.h"
#include "engine/base/Format.h"
#include "engine/content/MadePictures.h"
#include "engine/data/Cipher.h"
#include "tools/pack/Lines.h"
#include "tools/pack/PicturePath.h"
#include "tools/pack/svg/SvgDrawing.h"

namespace {

constexpr const char *lessonsFile = "lessons.txt", *lessonPiecesFile = "lesson_pieces.xml";

// It is drawn at one and a half times the size at which it is shown, so that its words stay sharp.
constexpr float lessonDensity = 1.5f;
// It is left open so that svg() can add to it and close it. 960 / 640 is lessonDensity: both have
// to change together.
constexpr const char* schoolroom = R"(<svg xmlns="http://www.w3.org/2000/svg" width="960" height="540"
     viewBox="0 0 640 360" font-family="'M PLUS 2'" font-weight="700" stroke-linejoin="round">
<rect width="640" height="360" rx="16" fill="#fbe8c4"/>
<path d="M0 300H640v44a16 16 0 0 1-16 16H16a16 16 0 0 1-16-16Z" fill="#d8a464"/>
<g stroke="#3a2238" stroke-width="3">
  <rect x="14" y="12" width="612" height="206" rx="14" fill="#c08c58"/>
  <rect x="25" y="23" width="590" height="184" rx="6" fill="#28564c"/>
  <rect x="560" y="206" width="30" height="8" rx="3" fill="#fff" stroke-width="2"/>
  <path d="M138 230H614a12 12 0 0 1 12 12v94a12 12 0 0 1-12 12H138a12 12 0 0 1-12-12v-44l-12-12l12-8v-30
           a12 12 0 0 1 12-12Z" fill="#fffaf0"/>
</g>)";

// "7" with 3 digits becomes "007". A longer number stays as it is, because the subtraction can't
// fall below 0.
std::string withZeros(const std::string& number, std::size_t digits) {
  return std::string(digits - std::min(digits, number.size()), '0') + number;
}

std::string xmlOfLesson(const pugi::xml_node& node) {
  std::ostringstream text;
  node.print(text, "", pugi::format_raw);
  return text.str();
}

std::string lessonImage(const std::string& name, Vec2 corner, Vec2 size) {
  return formatText("<image href='{0}' x='{1}' y='{2}' width='{3}' height='{4}'/>", name, corner.x, corner.y,
                    size.x, size.y);
}

// The & has to be replaced first, or the one in &lt; would be escaped again.
std::string lessonText(const std::string& words, Vec2 at, const char* look) {
  return formatText("<text x='{0}' y='{1}' {2}>{3}</text>", at.x, at.y, look,
                    replace(replace(words, "&", "&amp;"), "<", "&lt;"));
}

// Lays out the page of one line: cell 1 is the number of the companion's picture, cell 2 the
// things on the board and cell 3 the words, with / between their lines. Whatever comes later in
// the SVG covers what came before. It keeps a reference to the line, which has to outlive it.
class LessonPage {
 public:
  LessonPage(const pack::Line& line, pugi::xml_node pieces) : line_(line), pieces_(pieces) {}

  std::string svg() const {
    const std::string teacher = "adv_stand_" + withZeros(line_.cells[1], 4);
    return schoolroom + xmlOfLesson(pieces_.child("style")) + board() +
           lessonImage(teacher, {-6, 176}, {138, 184}) + words() + "</svg>";
  }

 private:
  struct Thing {
    std::string svg;  // from its upper left corner
    Vec2 size;
    std::string caption;

    // At scale 1.2 a picture 112 wide takes 134.4 + 14 = 148.4; its caption decides once it needs
    // more, at 19 per character.
    float cell(float scale) const { return std::max(size.x * scale, utf16Length(caption) * 19.f) + 14; }
  };

  [[noreturn]] void refuse(const std::string& why) const {
    throw pack::Mistake{lessonsFile, line_.number, why};
  }

  // The name decides, in this order: one character is written as a sign, "picture=words" makes a
  // button, the id of a piece gives that piece, and everything else is a picture of 112 by 112.
  Thing thingOf(const std::string& name) const {
    if (utf16Length(name) == 1) return {lessonText(name, {15, 28}, "class='sign'"), {30, 32}};
    if (const auto parts = split(name, "="); parts.size() == 2) {
      // Fewer than three characters count as three, so the narrowest button is 3 * 24 + 40 = 112
      // wide.
      const Vec2 size{std::max(utf16Length(parts[1]), std::size_t{3}) * 24.f + 40, 60};
      return {lessonImage(parts[0], {}, size) + lessonText(parts[1], {size.x / 2, 36}, "class='button'"),
              size};
    }
    if (const auto piece = pieces_.find_child_by_attribute("id", name.c_str()))
      return {xmlOfLesson(piece),
              {piece.attribute("width").as_float(), piece.attribute("height").as_float()}};
    return {lessonImage(name, {}, {112, 112}), {112, 112}};
  }

  // The things stand in a row, as large as they fit. Their captions keep their size.
  std::string board() const {
    std::vector<Thing> things;
    for (const std::string& entry : split(line_.cells[2], " ")) {
      const auto parts = split(entry, ":");
      things.push_back(thingOf(parts[0]));
      if (parts.size() > 1) things.back().caption = parts[1];
    }
    const bool hasCaptions = line_.cells[2].find(':') != std::string::npos;
    float tallest = 0;
    for (const Thing& thing : things) tallest = std::max(tallest, thing.size.y);
    // A picture 112 high gets 132 / 112 = 1.18 above captions, and without them 162 / 112 = 1.45,
    // cut to 1.2.
    float scale = std::min(1.2f, (hasCaptions ? 132 : 162) / tallest);
    const auto width = [&] {
      float sum = 0;
      for (const Thing& thing : things) sum += thing.cell(scale);
      return sum;
    };
    // Five pictures without captions take 742 at 1.2 and shrink to 0.88, where they take 563.
    // Eight don't fit even at 0.6 and are refused. Captions don't shrink, so long ones can fill
    // the board at every scale.
    while (width() > 570)
      if ((scale -= 0.02f) < 0.6f) refuse("the board is too full");

    const float middle = hasCaptions ? 100 : 115, gap = std::min(24.f, (570 - width()) / (things.size() + 1));
    std::string svg;
    for (float x = 320 - (width() + gap * (things.size() - 1)) / 2; const Thing& thing : things) {
      const float centre = x + thing.cell(scale) / 2;
      svg +=
          formatText("<g transform='translate({0} {1}) scale({2})'>{3}</g>",
                     centre - thing.size.x * scale / 2, middle - thing.size.y * scale / 2, scale, thing.svg);
      // Captions stand outside the scaled group, all at one height below the tallest thing.
      svg += lessonText(thing.caption, {centre, middle + tallest * scale / 2 + 26}, "class='caption'");
      x += thing.cell(scale) + gap;
    }
    return svg;
  }

  std::string words() const {
    constexpr float lineHeight = 33;
    const std::vector<std::string> lines = split(line_.cells[3], "/");
    if (lines.size() > 3) refuse("three lines fit");
    std::string svg;
    // The lines are centred about 296: one stands there, two at 279.5 and 312.5, three at 263, 296
    // and 329.
    for (float y = 296 - lineHeight * (lines.size() - 1) / 2; const std::string& words : lines) {
      if (utf16Length(words) > 25) refuse("25 characters fit into a line: " + words);
      svg += lessonText(words, {141, y}, "class='words'");
      y += lineHeight;
    }
    return svg;
  }

  const pack::Line& line_;
  pugi::xml_node pieces_;
};

// One that is made from its name is made in the size that the page gives it.
std::optional<Bytes> lessonPicture(pack::Job& job, const pugi::xml_node& image, const std::string& path) {
  const std::string name = image.attribute("href").value();
  for (const std::string& drawn : {path, "sprites/" + name + ".png"})
    if (auto png = job.made(drawn)) return png;
  const MadePictures rules("pictures.xml", job.read("pictures.xml"), gameDrawings);
  if (const auto picture = rules.picture(name)) return picture->encode();
  if (rules.isCatchAll(name)) return std::nullopt;
  MadePictures::Plan plan = *rules.planOfSprite(name);
  // An image of 112 by 112 is drawn with 168 by 168 pixels.
  plan.size = Vec2{image.attribute("width").as_float(), image.attribute("height").as_float()} * lessonDensity;
  return rules.draw(plan).encode();
}

}  // namespace

MAKER(lessons) {
  maker.countCode("src/assets/drawings");
  pugi::xml_document pieces;
  if (const auto text = maker.readIfThere(lessonPiecesFile))
    if (const auto read = pieces.load_string(text->c_str()); !read)
      throw pack::Mistake{lessonPiecesFile, 0, read.description()};

  for (const pack::Line& line : pack::linesOf(maker, lessonsFile, 4)) {
    std::string recipe = LessonPage(line, pieces.first_child()).svg();
    // Nodes are only handles into their document, so the job has to keep the page alive; it is
    // shared since a document can't be copied.
    const auto page = std::make_shared<pugi::xml_document>();
    page->load_string(recipe.c_str());
    std::vector<std::pair<pugi::xml_node, std::string>> images;  // with where each would have been put
    for (const auto& image : page->select_nodes("//image")) {
      images.emplace_back(image.node(), pack::picturePath(maker, image.node().attribute("href").value()));
      // The paths belong to the recipe too, so that the page is made anew when one of them
      // changes.
      recipe += images.back().second;
    }
    const std::string path = pack::picturePath(maker, "tutorial_dialog_" + withZeros(line.cells[0], 3));
    maker.addLater(path, recipe, [=](pack::Job& job) {
      for (const auto& [image, source] : images) {
        pugi::xml_attribute name = image.attribute("href");
        const auto png = lessonPicture(job, image, source);
        if (!png)
          throw pack::Mistake{lessonsFile, line.number, "there is no picture " + std::string(name.value())};
        // The name gives way to the picture itself only after the search, as the message above
        // still needs it. This changes the shared page, which is then drawn with all its pictures
        // inside.
        name = ("data:image/png;base64," + toBase64(*png)).c_str();
      }
      job.put(path, pack::drawSvg(lessonsFile, xmlOfLesson(*page)).encode());
    });
  }
}
