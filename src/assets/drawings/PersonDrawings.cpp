/*
 * Draws people from a number, as shapes laid over each other. drawPerson turns the number into a
 * Person, whose traits come from a fixed hash, and hands it with a Pen to the functions for the
 * parts, from back to front; the Pen places each shape on the sheet and scales outlines to match.
 * drawFigure, drawFace and drawSticker choose the scale and the part that is seen, and add what
 * lies behind or in front. Parts that come in pairs are mostly given for the right side and
 * mirrored at x 50 by twice.
 */
#include <array>

#include "assets/drawings/Drawings.h"
#include "assets/drawings/Symbols.h"

namespace {

constexpr Color white{1, 1, 1, 1}, ink = Color::bytes(36, 24, 44);
using Points = std::vector<Vec2>;

// A person as their number makes them. The hundreds are somebody; what follows are their other clothes.
struct Person {
  Color skin, hair, eyes, cloth, trim;
  // Cut 5 is plain round hair and fringe 3 a rounded one. Wear 0 adds a cape, 1 a skirt with bare
  // legs. Hats 4 to 6 show nothing. Mood 0 smiles, 1 is stern and 2 has an open mouth.
  int cut, fringe, wear, hat, mood;

  explicit Person(int number) {
    // 1203 is person 12 in clothes 3.
    const int who = number / 100, clothes = number % 100;
    constexpr std::array skins{Color::bytes(255, 226, 200), Color::bytes(250, 212, 180),
                               Color::bytes(226, 176, 136), Color::bytes(255, 234, 216),
                               Color::bytes(178, 124, 88)};
    constexpr std::array hairs{
        Color::bytes(250, 206, 96),  Color::bytes(92, 60, 48),    Color::bytes(76, 92, 168),
        Color::bytes(232, 108, 84),  Color::bytes(236, 236, 246), Color::bytes(54, 52, 72),
        Color::bytes(238, 150, 190), Color::bytes(104, 176, 140), Color::bytes(164, 108, 62),
        Color::bytes(150, 110, 208), Color::bytes(120, 190, 230)};
    // Each trait asks pick with a number of its own, so that one does not follow from another.
    // Changing such a number, or the length of a table, gives the same people other looks.
    skin = skins[pick(who, 1, skins.size())];
    hair = hairs[pick(who, 2, hairs.size())];
    eyes = hue(static_cast<float>(pick(who, 3, 12)) * 30, 0.75f, 0.75f);
    // A hue in degrees, turned by 130 for each further set of clothes. From a start of 100,
    // clothes 3 gives 100 + 390 = 490, which wraps to 130.
    cloth = hue(static_cast<float>((pick(who, 4, 18) * 20 + static_cast<std::size_t>(clothes) * 130) % 360),
                0.55f, 0.78f);
    trim = clothes % 2 ? Color::bytes(236, 240, 250) : Color::bytes(250, 210, 110);
    // From here on the traits hang on `who` alone, so they stay when the clothes change.
    cut = static_cast<int>(pick(who, 5, 6));
    fringe = static_cast<int>(pick(who, 6, 4));
    wear = static_cast<int>(pick(who, 7, 3));
    hat = static_cast<int>(pick(who, 8, 7));
    mood = static_cast<int>(pick(who, 9, 3));
  }

  static std::size_t pick(int who, unsigned trait, std::size_t count) {
    // Unsigned arithmetic wraps at 32 bits, so a person comes out the same on each run; the shifts
    // and the multiplication make neighbouring numbers differ. `count` must not be 0.
    std::uint32_t mixed = (static_cast<std::uint32_t>(who) + 17) * 2654435761u ^ trait * 0x9e3779b9u;
    mixed ^= mixed >> 15;
    mixed *= 0x2c1b3c6du;
    mixed ^= mixed >> 13;
    return mixed % count;
  }
};

// Draws people in a space of their own: 100 wide, 150 high, the feet at the bottom.
class Pen {
 public:
  // The x scale stands for both directions, so a place has to scale them alike and must not turn.
  Pen(Sketch& sheet, const Affine& place) : sheet_(sheet), place_(place), scale_(place.xx) {}

  void part(const Shape& shape, Color color) const {
    const Shape at = placed(shape, place_);
    // The outline is grown after placing, in units of the sheet, so it needs the scale: at 2 it is
    // 2.2 wide.
    sheet_.fill(grown(at, 1.1f * scale_), darker(color, 0.62f));
    sheet_.fill(at, lighter(color, 0.14f), darker(color, 0.16f));
  }
  void skin(const Shape& shape, Color color) const {
    const Shape at = placed(shape, place_);
    // Green and blue drop further than red, so the outline of skin is a warm brown and not a grey.
    sheet_.fill(grown(at, 1.1f * scale_), Color{color.r * 0.48f, color.g * 0.3f, color.b * 0.3f, 1});
    sheet_.fill(at, lighter(color, 0.1f), Color{color.r, color.g * 0.94f, color.b * 0.9f, 1});
  }
  void flat(const Shape& shape, Color color) const { sheet_.fill(placed(shape, place_), color); }
  void soft(const Shape& shape, float softness, Color color) const {
    sheet_.soft(placed(shape, place_), softness * scale_, color);
  }

 private:
  Sketch& sheet_;
  Affine place_;
  float scale_;
};

Shape blob(Points points) { return polygon(smooth(std::move(points), true)); }

void drawBackHair(const Pen& pen, const Person& p) {
  // Darker than the fringe, as this hair lies behind the head.
  const Color shade = darker(p.hair, 0.22f);
  switch (p.cut) {
    case 0:  // long
      return pen.part(
          blob({{18, 110}, {14, 60}, {20, 40}, {40, 52}, {60, 52}, {80, 40}, {86, 60}, {82, 110}, {50, 140}}),
          shade);
    case 1:  // two tails
      // The mirror brings x 74 to 26; the ellipse joins both tails at the back of the head.
      return pen.part(twice(blob({{74, 116}, {96, 118}, {102, 84}, {90, 50}, {86, 56}, {82, 84}}), 50) +
                          ellipse({50, 106}, {29, 28}),
                      shade);
    case 2:  // a tail
      return pen.part(blob({{64, 128}, {96, 134}, {104, 96}, {88, 60}, {86, 84}, {74, 108}}) +
                          ellipse({50, 106}, {29, 28}),
                      shade);
    case 3:  // spikes
      return pen.part(star({50, 108}, 42, 9, 0.66f, 1), shade);
    case 4:  // to the shoulders
      return pen.part(blob({{20, 114}, {14, 76}, {24, 66}, {76, 66}, {86, 76}, {80, 114}, {50, 140}}), shade);
    default:
      return pen.part(ellipse({50, 105}, {30, 29}), shade);
  }
}

void drawBody(const Pen& pen, const Person& p) {
  const Color dark = darker(p.cloth, 0.35f);
  // The cape comes first so that the body covers it. Its colour swaps the channels of the cloth,
  // which sets the two apart.
  if (p.wear == 0)
    pen.part(blob({{34, 76}, {8, 22}, {20, 14}, {80, 14}, {92, 22}, {66, 76}}),
             Color{p.cloth.b, p.cloth.r * 0.5f, p.cloth.g * 0.6f, 1});  // a cape
  // The legs reach up to 42, above the hem at 34 or 28, so no gap shows below the clothes.
  pen.part(twice(box({52.5f, 8, 12, 34}, 5), 50), p.wear == 1 ? p.skin : dark);
  pen.part(twice(box({51.5f, 4, 15.5f, 15}, 5), 50), darker(p.trim, 0.3f));  // boots
  const Shape arm = line({{67, 66}, {80, 46}}, 11);
  // The hands come before the sleeves, which cover the wrists.
  pen.skin(twice(circle({81, 43}, 5.5f), 50), p.skin);
  pen.part(twice(arm, 50), p.cloth);
  pen.part(p.wear == 1 ? polygon({{39, 76}, {61, 76}, {76, 28}, {24, 28}}, 2)
                       : polygon({{37, 76}, {63, 76}, {67, 34}, {33, 34}}, 3),
           p.cloth);
  pen.flat(box({35, 45, 30, 5}, 1), p.trim);
  pen.flat(polygon({{42, 78}, {58, 78}, {50, 62}}, 1), p.trim);
  pen.flat(circle({50, 47.5f}, 3.5f), lighter(p.trim, 0.5f));
}

void drawEyes(const Pen& pen, const Person& p) {
  const float height = p.mood == 1 ? 6.4f : 7.4f;
  const Shape eye = ellipse({61, 97}, {4.6f, height});
  pen.flat(twice(eye, 50), darker(p.eyes, 0.72f));
  // The lighter ellipse ends at 98 and is held inside the eye, so the upper part stays dark.
  pen.flat(twice(eye & ellipse({61, 91}, {5, 7}), 50), lighter(p.eyes, 0.12f));
  // Placed one by one, not mirrored: both lights lie 1.6 left of the middle of their eye, 39 and
  // 61, as if from one lamp.
  for (float x : {37.4f, 59.4f}) pen.flat(circle({x, 100.5f}, 1.9f), white);
  for (float x : {41, 63}) pen.flat(circle({x, 93.5f}, 1), white.faded(0.85f));
  pen.flat(twice(line(smooth({{55, 103}, {60, 107}, {67.5f, 102.5f}}), 1.7f), 50), ink);
  // For mood 1 the brow climbs from 109.5 near the nose to 113.5 outside, which looks stern;
  // otherwise it falls from 111.6 to 110.
  const float slope = p.mood == 1 ? -2.5f : 1;
  pen.flat(twice(line({{56, 111 + slope * 0.6f}, {66, 111 - slope}}, 1.3f), 50), darker(p.hair, 0.5f));
}

void drawFaceParts(const Pen& pen, const Person& p) {
  pen.skin(ellipse({50, 99}, {25.5f, 23}) + polygon({{44, 79}, {56, 79}, {50, 77}}, 3), p.skin);
  pen.soft(twice(ellipse({66, 89}, {5, 3}), 50), 2.5f, Color::bytes(255, 120, 120, 110));
  drawEyes(pen, p);
  // The open mouth is an ellipse with all above 85 cut off, which gives it a flat upper edge.
  if (p.mood == 0)
    pen.flat(line(smooth({{46, 85}, {50, 82}, {54, 85}}), 1.4f), ink);
  else if (p.mood == 1)
    pen.flat(line({{47, 84}, {53, 84.6f}}, 1.4f), ink);
  else
    pen.flat(ellipse({50, 84}, {4, 2.8f}) - box({40, 85, 20, 10}), Color::bytes(170, 50, 60));
}

void drawFringe(const Pen& pen, const Person& p) {
  // The fringe is a cap of hair with a gap cut out for the face, so the upper edge of the gap
  // shapes it. Fringe 3 keeps the rounded gap set here first.
  const Shape cap = ellipse({50, 108}, {29, 25});
  Shape gap = blob({{26, 60}, {24, 104}, {50, 118}, {76, 104}, {74, 60}});
  if (p.fringe == 0)  // parted in the middle
    gap = polygon({{26, 60}, {26, 98}, {34, 108}, {50, 124}, {66, 108}, {74, 98}, {74, 60}}, 1);
  else if (p.fringe == 1)  // to one side
    gap = polygon({{26, 60}, {26, 102}, {32, 106}, {66, 122}, {71, 108}, {74, 98}, {74, 60}}, 1);
  else if (p.fringe == 2)  // in strands
    gap = polygon({{25, 60},
                   {25, 100},
                   {31, 110},
                   {35, 104},
                   {41, 113},
                   {46, 105},
                   {52, 114},
                   {57, 105},
                   {63, 112},
                   {67, 104},
                   {73, 108},
                   {75, 98},
                   {75, 60}});
  pen.part(cap - gap, p.hair);
  // A crescent of shine, held inside the hair and 2 away from the gap.
  pen.flat((ellipse({50, 122}, {20, 5}) - ellipse({50, 119}, {21, 5})) & (cap - grown(gap, 2)),
           white.faded(0.4f));
}

void drawHat(const Pen& pen, const Person& p) {
  switch (p.hat) {
    case 0:
      return pen.part(twice(blob({{66, 128}, {84, 140}, {88, 126}, {82, 116}}), 50), p.trim);  // ribbons
    case 1:
      // The crown's 100 units become 34, starting at 33, so it sits centred on 50.
      return pen.part(placed(symbol("crown"), {0.34f, 0, 0, 0.27f, 33, 125}), Color::bytes(250, 208, 96));
    case 2:
      return pen.part(twice(polygon({{60, 128}, {78, 148}, {78, 118}}, 2), 50), p.hair);  // a cat's ears
    case 3:
      return pen.part(twice(blob({{66, 126}, {84, 128}, {92, 150}, {80, 138}, {70, 136}}), 50),
                      Color::bytes(230, 220, 200));  // horns
    default:
      return;
  }
}

void drawHeld(Sketch& sheet, const Look& look, const Affine& place) {
  // Half the symbol's size, from 62, 26 in the person's space, which takes in the hand at 81, 43.
  // Going through `place` makes it scale with the person.
  const Affine at = place * Affine{0.5f, 0, 0, 0.5f, 62, 26};
  drawEmblem(sheet, placed(symbol(look.symbol), at), Color::bytes(214, 220, 236), 1.2f * place.xx);
}

}  // namespace

// The order of the parts matters: the body covers the back hair, the face covers the neck, the
// fringe lies on the forehead and the hat on top.
void drawPerson(Sketch& sheet, int number, const Affine& place) {
  const Person person(number);
  const Pen pen(sheet, place);
  drawBackHair(pen, person);
  drawBody(pen, person);
  drawFaceParts(pen, person);
  drawFringe(pen, person);
  drawHat(pen, person);
}

void drawFigure(Sketch& sheet, const Look& look) {
  // Leaves 3 above and below the 150 of a person and 6 beside the 100. A sheet 224 wide and 312
  // high gives scale 2 and a place at 12, 6.
  const float scale = std::min(sheet.height() / 156, sheet.width() / 112);
  const Affine place{scale, 0, 0, scale, sheet.width() / 2 - 50 * scale, 3 * scale};
  sheet.soft(placed(box({18, 3, 64, 5}, 2.5f), place), 4 * scale, Color{0, 0, 0, 0.45f});
  drawPerson(sheet, look.number, place);
  if (!look.symbol.empty()) drawHeld(sheet, look, place);
}

void drawFace(Sketch& sheet, const Look& look) {
  const Rect area = sheet.area();
  sheet.fill(grown(box(area), 1), lighter(look.color, 0.35f), darker(look.color, 0.45f));
  drawRays(sheet, {area.width / 2, area.height * 0.45f}, white.faded(0.10f));
  // The point 50, 100 comes to the middle and 84 units fill the height, so 58 to 142 is seen. A
  // sheet wider than twice its height goes by its width and shows less.
  const float scale = std::max(area.height, area.width / 2) / 84;
  drawPerson(sheet, look.number,
             {scale, 0, 0, scale, area.width / 2 - 50 * scale, area.height / 2 - 100 * scale});
}

// A head and what it says, cut out like a sticker.
void drawSticker(Sketch& sheet, const Look& look) {
  constexpr std::array words{"OK!",   "GO!", "NICE!", "HELP!", "WAIT!", "THX!",
                             "HELLO", "GG!", "YES",   "NO!",   "WOW!",  "SORRY"};
  const Rect area = sheet.area();
  // The sheet shows 104 units from 48 upwards, so the legs fall below it.
  const float scale = area.height / 104;
  const Affine place{scale, 0, 0, scale, area.width / 2 - 50 * scale, -48 * scale};
  sheet.fill(placed(ellipse({50, 100}, {44, 44}), place), white);
  sheet.fill(placed(ellipse({50, 100}, {41, 41}), place), lighter(look.color, 0.55f), look.color);
  // Times 100 makes the number a person in clothes 0.
  drawPerson(sheet, look.number * 100, place);
  Look word = look;
  // The words go round: sticker 13 takes 13 % 12 = 1, "GO!".
  word.text = words[static_cast<std::size_t>(look.number) % words.size()];
  const Rect strip{area.x, area.y, area.width, area.height * 0.36f};
  // At most 62 percent of the strip's height, less where a long word would pass 86 percent of its
  // width.
  const float height = std::min(strip.height * 0.62f, strip.width * 0.86f / letteringWidth(word.text, 1));
  const Shape letters = lettering(word.text, strip.center(), height, height * 0.2f);
  sheet.fill(grown(letters, height * 0.16f), white);
  drawEmblem(sheet, letters, darker(colorOf(look.number + 5), 0.1f), height * 0.07f);
}
