/*
 * Draws sheets of captioned pictures for looking over figures, clips and made images. proof reads
 * the script from a folder and hands the names to addFigure, addFigures or addMade, depending on
 * the command. These expand patterns, pose or make what matches, and add the pictures to one
 * Sheet. The Sheet sets them in rows and paints itself only at the end, when its size is known.
 */
#include "tools/pack/puppets/Proofs.h"

#include <fnmatch.h>

#include <algorithm>

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/draw/Raster.h"
#include "tools/pack/puppets/Cutter.h"
#include "tools/pack/puppets/Order.h"

namespace pack::puppets {

namespace {

constexpr int sheetWidth = 1800, captionHeight = 18, gap = 4;
constexpr Color paper = Color::bytes(0x2c, 0x37, 0x68), card = Color::bytes(0x8c, 0xa6, 0xc4),
                floorLine = Color::bytes(0x6c, 0x84, 0xa8), hitCard = Color::bytes(0xd8, 0xa8, 0x98);
// Stands in as the asker for names that come from the command line and not from a script.
const Line commandLine;

class Folder final : public Sources {
 public:
  explicit Folder(std::filesystem::path root) : root_(std::move(root)) {}
  std::optional<std::string> readIfThere(const std::string& file) override { return readText(root_ / file); }
  // Gives paths relative to the root, which is the form that readIfThere takes. They are sorted
  // because the directory iterator promises no order.
  std::vector<std::string> files(const std::string& below, const std::string& extension) override {
    std::vector<std::string> found;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root_ / below))
      if (entry.path().extension() == extension) found.push_back(entry.path().lexically_relative(root_));
    std::ranges::sort(found);
    return found;
  }

 private:
  std::filesystem::path root_;
};

Bitmap filled(int width, int height, Color color) {
  Bitmap bitmap(width, height);
  std::ranges::fill(bitmap.pixels, pixelOf(color));
  return bitmap;
}

// Pictures with captions, in rows like words.
class Sheet {
 public:
  void add(std::string caption, Bitmap picture) {
    // Reckons 7 pixels to a letter. A caption that is too long loses its beginning, so the frame
    // number and the keys at its end survive.
    const std::size_t letters = picture.width / 7;
    if (caption.size() > letters) caption.erase(0, caption.size() - letters);
    // A picture wider than the sheet isn't refused; it starts a row, and right_ makes the sheet
    // grow with it.
    if (left_ + picture.width > sheetWidth) newRow();
    const int left = std::exchange(left_, left_ + picture.width + gap);
    right_ = std::max(right_, left_);
    bottom_ = std::max(bottom_, top_ + captionHeight + picture.height + gap);
    cards_.push_back({caption, std::move(picture), left, top_});
  }
  // bottom_ lies below the tallest picture so far, so rows don't overlap. A second call in a row
  // changes nothing.
  void newRow() { std::tie(left_, top_) = std::pair(gap, bottom_); }

  Image image() const {
    if (cards_.empty()) commandLine.refuse("nothing has such a name");
    Bitmap sheet = filled(right_, bottom_, paper);
    for (const Card& one : cards_) {
      write(sheet, one.caption, {float(one.left), float(one.top + captionHeight - 4)}, {});
      put(sheet, one.picture, one.left, one.top + captionHeight);
    }
    return sheet.image();
  }

 private:
  struct Card {
    std::string caption;
    Bitmap picture;
    int left, top;
  };
  std::vector<Card> cards_;
  int left_ = gap, top_ = 0, right_ = 0, bottom_ = 0;
};

// fnmatch gives 0 for a match. Without flags a star also matches slashes and leading dots.
bool matches(const std::string& pattern, const std::string& name) {
  return fnmatch(pattern.c_str(), name.c_str(), 0) == 0;
}

// Every way to read "sword+outfit_*:2", each with what its stars stand for.
std::vector<std::pair<std::string, std::string>> expanded(const Script& script, const std::string& pattern) {
  // Starts with one empty reading, which each term then lengthens. With blocks outfit_a and
  // outfit_b the pattern above gives "sword+outfit_a:2" and "sword+outfit_b:2", with the captions
  // "outfit_a " and "outfit_b ". If a starred term matches no block, no reading is left.
  std::vector<std::pair<std::string, std::string>> all{{}};
  for (const std::string& term : split(pattern, "+")) {
    const std::string name = split(term, ":")[0], slot = term.substr(name.size());
    const bool starred = name.find_first_of("*?[") != name.npos;
    std::vector<std::pair<std::string, std::string>> longer;
    for (const auto& [joined, caption] : all) {
      const std::string start = joined.empty() ? "" : joined + "+";
      // A plain term goes in unchecked, so a wrong name is left for linesOf to deal with.
      if (!starred) longer.emplace_back(start + term, caption);
      for (const auto& [other, block] : script.blocks())
        if (starred && matches(name, other)) longer.emplace_back(start + other + slot, caption + other + " ");
    }
    all = std::move(longer);
  }
  return all;
}

// Frames of one clip, all in the same box.
void addFrames(Sheet& sheet, const Figure& figure, Cutter& cutter, int clip, const std::vector<int>& frames,
               float zoom, std::string caption) {
  Cutter::View view{{zoom, 0, 0, -zoom, 0, 0}, {}, true};
  puppet::Pose pose;
  // The smallest box, in pixels around the origin; the frames can only widen it.
  Vec2 least{-50, -20}, most{50, 8};
  // All frames are measured before one is painted, so that the figure doesn't jump from picture to
  // picture.
  for (int frame : frames) {
    pose.take(figure.rig, clip, float(frame), float(frame));
    const Rect bounds = cutter.bounds(pose, view);
    least = {std::min(least.x, bounds.x - 4), std::min(least.y, bounds.y - 4)};
    most = {std::max(most.x, bounds.right() + 4), std::max(most.y, bounds.top() + 4)};
  }
  // Set only now, because the bounds were measured with the origin at 0. It moves the box's upper
  // left corner to (0, 0).
  view.place.dx = -least.x;
  view.place.dy = -least.y;
  for (int frame : frames) {
    std::string keys;
    // There may be no clip, as addFigures goes on without "wait". Keys on this very frame go into
    // the caption and change the colour of the card.
    if (const puppet::Clip* shown = figure.rig.clip(clip))
      for (const puppet::KeyData& data : shown->data)
        if (data.frame == frame && data.part != "HITTYPE")
          keys += " " + data.part + " " + (data.number ? std::to_string(*data.number) : data.text);
    Bitmap picture = filled(int(most.x - least.x), int(most.y - least.y), keys.empty() ? card : hitCard);
    // The two lines cross at the figure's origin. They are laid down before the figure and so lie
    // behind it.
    put(picture, filled(picture.width, 1, floorLine), 0, int(-least.y));
    put(picture, filled(1, picture.height, floorLine), int(-least.x), 0);
    pose.take(figure.rig, clip, float(frame), float(frame));
    cutter.paint(picture, pose, view);
    // Only the first frame carries the caption, and a single frame goes without its number.
    sheet.add(std::exchange(caption, "") + (frames.size() > 1 ? " " + std::to_string(frame) : "") + keys,
              std::move(picture));
  }
}

void addClips(Sheet& sheet, const Figure& figure, Cutter& cutter, const std::vector<std::string>& labels,
              const std::string& caption, bool closely) {
  for (const std::string& label : labels) {
    const int number = figure.rig.clipNumber(label);
    const puppet::Clip* clip = figure.rig.clip(number);
    if (!clip) commandLine.refuse("there is no clip \"" + label + "\"");
    const int steps = closely ? 13 : 6;
    std::set<int> frames;
    // Spreads the frames evenly from the first to the last: 20 frames in 6 steps give 0, 3, 6, 9,
    // 12, 15 and 19. The set drops the repeats of a short clip.
    for (int i = 0; i <= steps; ++i) frames.insert((clip->frames - 1) * i / steps);
    // Frames with data are always shown, even between two steps.
    for (const puppet::KeyData& data : clip->data) frames.insert(data.frame);
    addFrames(sheet, figure, cutter, number, {frames.begin(), frames.end()}, closely ? 0.6f : 0.36f,
              caption + label);
    if (closely) sheet.newRow();
  }
}

void addFigure(Sheet& sheet, const Script& script, Sources& sources, const std::vector<std::string>& names) {
  const auto figures = expanded(script, names[0]);
  for (const auto& [joined, caption] : figures) {
    const Figure figure(script.linesOf(joined, commandLine));
    Cutter cutter(figure, sources);
    std::vector<std::string> labels(names.begin() + 1, names.end());
    if (labels.empty())
      for (const puppet::Clip& clip : figure.rig.clips)
        if (!figure.poses.contains(clip.label)) labels.push_back(clip.label);
    // Looks closely, with more and larger frames and a row for each clip, only if clips are named
    // and the pattern gives a single figure.
    addClips(sheet, figure, cutter, labels, caption, names.size() > 1 && figures.size() == 1);
    sheet.newRow();
  }
}

void addFigures(Sheet& sheet, const Script& script, Sources& sources, const std::string& name) {
  // The name reads "figure@clip@frame". Without a clip it is "wait", and only a clip that was
  // asked for is refused when missing.
  const auto pieces = split(name, "@");
  for (const auto& [joined, caption] : expanded(script, pieces[0])) {
    const Figure figure(script.linesOf(joined, commandLine));
    Cutter cutter(figure, sources);
    const int clip = figure.rig.clipNumber(pieces.size() > 1 ? pieces[1] : "wait");
    if (clip < 0 && pieces.size() > 1) commandLine.refuse("there is no clip \"" + pieces[1] + "\"");
    const int frame = pieces.size() > 2 ? commandLine.wholeOf(pieces[2], 0, 10'000) : 0;
    addFrames(sheet, figure, cutter, clip, {frame}, 1, caption.empty() ? name : caption);
  }
}

void addMade(Sheet& sheet, const Script& script, Sources& sources, const std::string& pattern) {
  // Keyed by name, so the sheet is sorted, and of several orders with one name the last stays.
  // Models are passed over, as their files aren't pictures.
  std::map<std::string, Order> orders;
  for (const auto& [_, block] : script.blocks())
    for (const Order& order : ordersOf(script, block))
      if (matches(pattern, order.name()) && !order.kind().starts_with("model")) orders[order.name()] = order;
  for (const auto& [name, order] : orders) {
    const Bitmap made(*Image::decode(make(script, order, sources)[0].second));
    // At least 96 wide, so that a caption has room for 13 letters even above a tiny picture.
    Bitmap picture = filled(std::max(made.width, 96), made.height, card);
    put(picture, made, 0, 0);
    sheet.add(name, std::move(picture));
  }
}

}  // namespace

Image proof(const std::filesystem::path& content, const std::string& command,
            const std::vector<std::string>& names) {
  if (names.empty()) commandLine.refuse("what is to be shown is missing");
  Folder sources(content);
  const Script script(sources);
  Sheet sheet;
  // `figure` takes its names together, first the pattern and then the clips. Otherwise each name
  // stands for itself.
  if (command == "figure")
    addFigure(sheet, script, sources, names);
  else
    for (const std::string& name : names)
      (command == "made" ? addMade : addFigures)(sheet, script, sources, name);
  return sheet.image();
}

}  // namespace pack::puppets
