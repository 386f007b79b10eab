/*
 * Paints the picture that a `picture` or `sprite` line describes. The line is read into a Sitting,
 * then the ground, the figures and the frame are painted in that order. The figures get a bitmap
 * of their own, so that they can be cut to the ground's shape before they are laid over it. The
 * line's own figure comes first, and those in its body follow on top, each with a Sitting of its
 * own.
 */
#include "tools/pack/puppets/Portrait.h"

#include "engine/base/Text.h"
#include "tools/pack/puppets/Cutter.h"
#include "tools/pack/puppets/Motions.h"

namespace pack::puppets {

namespace {

constexpr int longestSide = 2048;

// How one figure stands in a picture.
struct Sitting {
  // None means "wait" if the rig has it. A clip that is asked for by name must exist.
  std::optional<std::string> clip;
  int frame = 0;
  bool face = false, mirror = false, cutByGround = false;
  std::set<std::string> only;
  float turn = 0, margin = 4;
  // None lets the figure be fitted to the picture, unless the face is asked for.
  std::optional<float> zoom;
  Vec2 shift;
  std::string ground, frameFile;

  // The options may come in any order. A repeated one replaces its value, except that `only` adds
  // up; `on` and `in` set the same ground, and `in` also cuts the figures by it.
  Sitting(const Line& line, Words words) {
    while (!words.done()) {
      if (words.take("pose")) {
        clip = words.word();
        frame = words.whole(0, 10'000);
      } else if (words.take("face")) {
        face = true;
      } else if (words.take("mirror")) {
        mirror = true;
      } else if (words.take("only")) {
        for (const std::string& part : split(words.word(), ",")) only.insert(part);
      } else if (words.take("turn")) {
        turn = words.number();
      } else if (words.take("margin")) {
        margin = words.number();
      } else if (words.take("zoom")) {
        zoom = words.number();
        if (*zoom <= 0) line.refuse("the zoom must be above 0");
      } else if (words.take("at")) {
        shift = words.point();
      } else if (words.take("on")) {
        ground = words.word();
      } else if (words.take("in")) {
        ground = words.word();
        cutByGround = true;
      } else if (words.take("under")) {
        frameFile = words.word();
      } else {
        words.refuseNext();
      }
    }
  }
};

// From the puppet's space to the picture, given how it is turned.
Affine framing(const Figure& figure, Cutter& cutter, const puppet::Pose& pose, const Sitting& sitting,
               const Cutter::View& turned, Vec2 size) {
  // `from` is a point in the turned space and `to` the place in the picture where it lands, before
  // the shift.
  Vec2 from, to = size / 2;
  float scale = sitting.zoom.value_or(1);
  if (sitting.face) {
    from = (turned.place * pose[figure.face->part].place)(figure.face->middle);
    // The face's side is measured before the rig's zoom, so the zoom is multiplied in. A side of
    // 20 in an 8 x 8 picture at zoom 1 gives a scale of 0.4.
    scale *= std::min(size.x, size.y) / (figure.face->side * figure.rig.zoom);
  } else if (sitting.zoom) {
    // `from` stays at the origin, so the figure's origin stands in the middle, one margin above
    // the lower edge.
    to.y = size.y - sitting.margin;
  } else if (const Rect bounds = cutter.bounds(pose, turned); bounds.width > 0) {
    // Fits what the pose shows. If it shows nothing, the origin stays in the centre at scale 1.
    from = bounds.center();
    scale =
        std::min((size.x - 2 * sitting.margin) / bounds.width, (size.y - 2 * sitting.margin) / bounds.height);
  }
  // With bounds from -110 to 10, a width of 120 and scale 1, the offset is 60 + 50 = 110, so the
  // left edge lands on 0.
  return Affine::of(to + sitting.shift - from * scale, {scale, scale}, 0) * turned.place;
}

void paintDrawing(Bitmap& target, const std::string& name, const Figure& figure, const Line& line,
                  Sources& sources) {
  if (name.empty()) return;
  const auto pieces = split(name, "#");
  const std::string file = folder + "/" + pieces[0] + ".svg";
  const auto text = sources.readIfThere(file);
  if (!text) line.refuse("there is no drawing " + file);
  const Svg drawing(file, *text, figure.palette);
  const Rect box = drawing.viewBox();
  // The two sides are scaled apart, so the viewBox fills the target even if that stretches the
  // drawing. A name like "file#id" hands the id on to paint.
  const Vec2 scale{float(target.width) / box.width, float(target.height) / box.height};
  drawing.paint(target, Affine::of(-Vec2{box.x, box.y} * scale, scale, 0),
                pieces.size() > 1 ? pieces[1] : "");
}

void paintFigure(Bitmap& target, const Figure& figure, const Sitting& sitting, const Line& line,
                 Sources& sources) {
  const int clip = figure.rig.clipNumber(sitting.clip.value_or("wait"));
  if (clip < 0 && sitting.clip) line.refuse("there is no clip \"" + *sitting.clip + "\"");
  if (sitting.face && !figure.face) line.refuse("the skeleton doesn't say where the face is");
  // Called only for its check that the part exists; the number isn't needed.
  for (const std::string& part : sitting.only) partOf(figure.rig, part, line);
  puppet::Pose pose;
  pose.take(figure.rig, clip, static_cast<float>(sitting.frame));

  Cutter cutter(figure, sources);
  Cutter::View view{Affine::of({}, {sitting.mirror ? -1.f : 1.f, -1}, sitting.turn), sitting.only};
  // framing measures with the view that is only turned, and its result already includes that turn.
  // So it replaces the place and isn't multiplied with it.
  view.place = framing(figure, cutter, pose, sitting, view, {float(target.width), float(target.height)});
  cutter.paint(target, pose, view);
}

// Scales all four bytes of a pixel by the mask's alpha, rounding down: 200 under an alpha of 128
// becomes 100. Both bitmaps must have the same size, as they share one index.
void cutBy(Bitmap& picture, const Bitmap& mask) {
  for (std::size_t i = 0; i < picture.pixels.size(); ++i) {
    std::uint32_t cut = 0;
    for (int shift = 0; shift < 32; shift += 8)
      cut |= (picture.pixels[i] >> shift & 255) * (mask.pixels[i] >> 24) / 255 << shift;
    picture.pixels[i] = cut;
  }
}

}  // namespace

Image portrait(const Script& script, const Order& order, Sources& sources) {
  const Line& line = order.line;
  Words words(line, 2);
  const int width = words.whole(1, longestSide), height = words.whole(1, longestSide);
  const Sitting sitting(line, words);
  const Figure figure(script.linesOf(order.figure, line));

  Bitmap picture(width, height), figures(width, height);
  paintDrawing(picture, sitting.ground, figure, line, sources);
  paintFigure(figures, figure, sitting, line, sources);
  for (const Line& other : line.body)
    paintFigure(figures, Figure(script.linesOf(other.words[0], other)), Sitting(other, Words(other)), other,
                sources);
  // At this point `picture` holds nothing but the ground, so its alpha is the shape to cut by.
  // Laying the figures or the frame on it earlier would change that shape.
  if (sitting.cutByGround) cutBy(figures, picture);
  put(picture, figures, 0, 0);
  paintDrawing(picture, sitting.frameFile, figure, line, sources);
  return picture.image();
}

}  // namespace pack::puppets
