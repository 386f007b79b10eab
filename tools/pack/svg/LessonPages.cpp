// The pages of the tutorials that content/lessons.txt lists: a board of icons, and a companion who explains.
#include <map>
#include <sstream>

#include "assets/drawings/Drawings.h"
#include "engine/content/MadePictures.h"
#include "tools/pack/Lines.h"
#include "tools/pack/PicturePath.h"
#include "tools/pack/svg/SvgDrawing.h"

namespace {

constexpr const char* lessonsFile = "lessons.txt";

// It is drawn at one and a half times the size at which it is shown, so that its words stay sharp.
constexpr const char* schoolroom = R"(
<svg xmlns="http://www.w3.org/2000/svg" width="960" height="540" viewBox="0 0 640 360"
     font-family="'M PLUS 2'" font-weight="700" stroke-linejoin="round">
<rect width="640" height="360" rx="16" fill="#fbe8c4"/>
<path d="M0 300H640v44a16 16 0 0 1-16 16H16a16 16 0 0 1-16-16Z" fill="#d8a464"/>
<g stroke="#3a2238" stroke-width="3">
  <rect x="14" y="12" width="612" height="206" rx="14" fill="#c08c58"/>
  <rect x="25" y="23" width="590" height="184" rx="6" fill="#2e6858"/>
  <rect x="560" y="199" width="30" height="8" rx="3" fill="#fff" stroke-width="2"/>
  <path d="M138 230H614a12 12 0 0 1 12 12v94a12 12 0 0 1-12 12H138a12 12 0 0 1-12-12v-44l-12-12l12-8v-30
           a12 12 0 0 1 12-12Z" fill="#fffaf0"/>
</g>)";

std::string withZeros(const std::string& number, std::size_t digits) {
  return std::string(digits - std::min(digits, number.size()), '0') + number;
}

class LessonPage {
 public:
  LessonPage(pack::Job& job, const pack::Line& line, std::map<std::string, std::string> paths)
      : job_(job), line_(line), paths_(std::move(paths)) {}

  static std::string teacherOf(const pack::Line& line) { return "adv_stand_" + withZeros(line.cells[1], 4); }

  Image draw() {
    svg_ << schoolroom;
    drawBoard();
    svg_ << pack::svgImage(picture(teacherOf(line_)), {-6, 176}, {138, 184});
    drawWords();
    return pack::drawSvg(lessonsFile, trim(svg_.str()) + "</svg>");
  }

 private:
  [[noreturn]] void refuse(const std::string& why) const {
    throw pack::Mistake{lessonsFile, line_.number, why};
  }

  Bytes picture(const std::string& name) {
    for (const std::string& path : {paths_.at(name), "sprites/" + name + ".png"})
      if (const auto png = job_.made(path)) return *png;
    const MadePictures rules("pictures.xml", job_.read("pictures.xml"), gameDrawings);
    if (const auto image = rules.picture(name)) return image->encode();
    if (rules.isCatchAll(name)) refuse("there is no picture " + name);
    return rules.sprite(name)->image.encode();
  }

  void drawBoard() {
    constexpr float boardWidth = 570, signWidth = 36, widestCell = 150, largestIcon = 108, middle = 102;
    const std::vector<std::string> things = split(line_.cells[2], " ");
    const auto isSign = [](const std::string& thing) { return thing.find(':') == thing.npos; };
    const float signs = std::ranges::count_if(things, isSign), icons = things.size() - signs;
    const float cell = std::min(widestCell, (boardWidth - signs * signWidth) / icons);
    const float side = std::min(largestIcon, cell - 12);
    for (float x = 320 - (icons * cell + signs * signWidth) / 2; const std::string& thing : things) {
      const float width = isSign(thing) ? signWidth : cell, centre = x + width / 2;
      x += width;
      if (isSign(thing)) {
        write(thing, {centre, middle + 12}, "font-size='34' fill='#ffd466' text-anchor='middle'");
        continue;
      }
      const auto parts = split(thing, ":");
      if (utf16Length(parts[1]) * 19 > cell) refuse("the caption " + parts[1] + " is too long");
      svg_ << pack::svgImage(picture(parts[0]), {centre - side / 2, middle - side / 2}, {side, side});
      write(parts[1], {centre, middle + side / 2 + 28}, "font-size='19' fill='#fff' text-anchor='middle'");
    }
  }

  void drawWords() {
    constexpr float lineHeight = 33;
    const std::vector<std::string> lines = split(line_.cells[3], "/");
    if (lines.size() > 3) refuse("three lines fit");
    for (float y = 296 - lineHeight * (lines.size() - 1) / 2; const std::string& words : lines) {
      if (utf16Length(words) > 25) refuse("25 characters fit into a line: " + words);
      write(words, {141, y}, "font-size='19' fill='#3a2238'");
      y += lineHeight;
    }
  }

  void write(const std::string& words, Vec2 at, const char* look) {
    svg_ << "<text x='" << at.x << "' y='" << at.y << "' " << look << '>'
         << replace(replace(words, "&", "&amp;"), "<", "&lt;") << "</text>";
  }

  pack::Job& job_;
  const pack::Line& line_;
  std::map<std::string, std::string> paths_;  // of its pictures, by their names
  std::ostringstream svg_;
};

}  // namespace

MAKER(lessons) {
  maker.countCode("src/assets/drawings");
  for (const pack::Line& line : pack::linesOf(maker, lessonsFile, 4)) {
    std::map<std::string, std::string> paths;
    std::string recipe = line.cells[2] + line.cells[3];
    for (const std::string& thing : split(line.cells[2] + ' ' + LessonPage::teacherOf(line), " ")) {
      const std::string name = thing.substr(0, thing.find(':'));
      recipe += paths[name] = pack::picturePath(maker, name);
    }
    const std::string path = pack::picturePath(maker, "tutorial_dialog_" + withZeros(line.cells[0], 3));
    maker.addLater(path, recipe,
                   [=](pack::Job& job) { job.put(path, LessonPage(job, line, paths).draw().encode()); });
  }
}
