/*
 * Builds small pictures and lines of text out of a few primitive shapes. A picture is a function
 * that joins shapes with +, cuts with - and keeps an overlap with &; a table maps names to these
 * functions, and symbol() runs the one it finds, so a shape is built anew at each call. Text goes
 * another way: glyph() turns a letter's digits into rounded strokes, and lettering() scales,
 * places and joins them. letteringWidth() measures the same glyphs, which keeps text centred. In
 * these coordinates y goes up, and + and - apply from left to right, so what is added last isn't
 * cut.
 */
#include "assets/drawings/Symbols.h"

#include <algorithm>
#include <map>

namespace {

using Points = std::vector<Vec2>;

// Turns about the middle of the square, (50, 50). The right-hand factor acts first and brings the
// middle to the origin; the left one turns and moves it back. With the two swapped, the shape
// would swing round the corner at (0, 0).
Shape turned(Shape shape, float degrees) {
  const Affine turn = Affine::of({50, 50}, {1, 1}, degrees) * Affine{1, 0, 0, 1, -50, -50};
  return placed(std::move(shape), turn);
}
Shape curve(Points points, float width) { return line(smooth(std::move(points)), width); }
// The `true` closes the outline before it is filled, while curve() leaves its ends open. As with
// the letters, a point given twice makes a corner.
Shape blob(Points points) { return polygon(smooth(std::move(points), true)); }
// The Rect holds left, bottom, width and height: {0, 20, 100, 80} keeps what lies between y = 20
// and y = 100.
Shape half(Rect keep, Shape shape) { return std::move(shape) & box(keep); }

// Long things are drawn upright and then turned onto the diagonal, where there is more room. The
// tip at y = 102 is 52 from the middle; after 45 degrees that is 36.8 along each axis, so it ends
// at a height of about 87.
Shape sword() {
  return turned(polygon({{42, 36}, {42, 88}, {50, 102}, {58, 88}, {58, 36}}, 1) -
                    line({{50, 44}, {50, 86}}, 2.5f) + box({28, 25, 44, 9}, 4) + box({45, 6, 10, 20}, 2) +
                    circle({50, 4}, 7),
                -45);
}
Shape knife() {
  return turned(polygon({{42, 46}, {42, 88}, {54, 76}, {60, 60}, {60, 46}}, 1) + box({42, 14, 13, 28}, 5),
                -45);
}
Shape cleaver() {
  return turned(polygon({{33, 32}, {31, 86}, {50, 104}, {69, 86}, {67, 32}}, 1) - circle({50, 46}, 6) +
                    box({24, 20, 52, 9}, 4) + box({45, -2, 10, 24}, 4),
                -45);
}
Shape blades() {
  const Shape one = turned(polygon({{44, 32}, {44, 94}, {50, 106}, {56, 94}, {56, 32}}, 1) +
                               box({36, 22, 28, 7}, 3) + box({46, 2, 8, 22}, 3),
                           -40);
  // The matrix sends x to 100 - x and leaves y alone. It mirrors the blade after its turn, so the
  // second leans the other way and they cross in the middle.
  return one + placed(one, {-1, 0, 0, 1, 100, 0});
}
Shape rod() {
  return curve({{12, 8}, {28, 58}, {48, 86}, {78, 92}}, 7) + circle({28, 28}, 9) +
         line({{78, 92}, {78, 40}}, 3) + curve({{78, 42}, {80, 16}, {58, 16}, {60, 34}}, 6);
}
Shape yoyo() {
  return circle({44, 36}, 31) - ring({44, 36}, 13, 6) + line({{72, 40}, {72, 80}}, 4) + ring({72, 87}, 8, 5);
}
Shape dart() { return turned(star({50, 50}, 50, 4, 0.36f) - circle({50, 50}, 8), 20); }
Shape rifle() {
  return turned(polygon({{-4, 32}, {-4, 52}, {28, 54}, {70, 54}, {70, 46}, {32, 42}}, 2) +
                    line({{30, 56}, {104, 56}}, 6) + box({32, 62, 28, 9}, 3),
                35);
}
Shape spear() {
  return turned(line({{50, 4}, {50, 70}}, 7) + polygon({{50, 98}, {62, 74}, {50, 64}, {38, 74}}, 1), -45);
}
Shape bow() {
  return turned(curve({{50, 96}, {50, 84}, {84, 74}, {84, 26}, {50, 16}, {50, 4}}, 8) +
                    line({{50, 92}, {50, 8}}, 2.5f) + line({{18, 50}, {88, 50}}, 4) +
                    polygon({{98, 50}, {84, 58}, {84, 42}}),
                45);
}
Shape staff() {
  return turned(line({{50, 4}, {50, 62}}, 8) + ring({50, 78}, 15, 7) + circle({50, 78}, 7), -35);
}
Shape gun() {
  return polygon({{10, 72}, {88, 72}, {88, 56}, {50, 56}, {46, 46}, {36, 46}, {28, 18}, {10, 18}, {16, 50}},
                 4) -
         circle({46, 51}, 3);
}
Shape whip() {
  return curve({{14, 14}, {40, 40}, {70, 92}, {96, 60}, {70, 34}, {46, 56}, {66, 70}}, 5) +
         line({{12, 12}, {32, 32}}, 12);
}
Shape fist() {
  Shape hand = box({22, 30, 56, 34}, 12) + box({30, 10, 40, 26}, 8);
  // Four fingers, each 12 wide and 14 after the last, which leaves slits of 2. They start at y =
  // 54, inside the palm that ends at 64, so they join it without a seam.
  for (float x : {24.f, 38.f, 52.f, 66.f}) hand = hand + box({x, 54, 12, 24}, 6);
  return hand - line({{30, 46}, {56, 46}}, 3);
}
// The doubled points keep the top, the shoulders and the lower tip sharp; (86, 34) and (14, 34)
// come once and are rounded.
Shape shield() {
  return blob({{50, 96},
               {50, 96},
               {88, 84},
               {88, 84},
               {86, 34},
               {50, 4},
               {50, 4},
               {14, 34},
               {12, 84},
               {12, 84}}) -
         ring({50, 54}, 18, 5);
}
Shape armor() {
  return polygon({{30, 88},
                  {40, 80},
                  {60, 80},
                  {70, 88},
                  {92, 72},
                  {82, 54},
                  {74, 58},
                  {72, 14},
                  {28, 14},
                  {26, 58},
                  {18, 54},
                  {8, 72}},
                 3) -
         line({{50, 70}, {50, 24}}, 3);
}
Shape helm() {
  // The ellipse reaches from y = 2 to 90, and what lies under 20 is cut off flat. The crest starts
  // at 88, just inside the dome, so that it is attached.
  return half({0, 20, 100, 80}, ellipse({50, 46}, {36, 44})) - box({46, 14, 8, 34}, 3) -
         box({26, 42, 48, 9}, 4) + line({{50, 88}, {50, 97}}, 6);
}
Shape boots() {
  return polygon({{34, 90}, {60, 90}, {60, 44}, {88, 30}, {88, 12}, {30, 12}}, 5) -
         line({{36, 70}, {60, 70}}, 4);
}
Shape ringJewel() {
  return ring({50, 38}, 26, 9) + polygon({{50, 60}, {68, 80}, {60, 94}, {40, 94}, {32, 80}}, 1);
}
Shape potion() {
  return (circle({50, 36}, 30) + box({40, 56, 20, 28}, 3) + box({35, 82, 30, 12}, 4)) -
         curve({{30, 44}, {34, 24}, {48, 18}}, 5);
}
Shape gem() {
  return polygon({{28, 84}, {72, 84}, {94, 60}, {50, 8}, {6, 60}}, 2) - line({{8, 60}, {92, 60}}, 3) -
         line({{36, 60}, {50, 14}}, 2.5f) - line({{64, 60}, {50, 14}}, 2.5f);
}
Shape coin() { return circle({50, 50}, 42) - ring({50, 50}, 32, 4) - star({50, 50}, 20, 5, 0.5f); }
Shape ticket() {
  // Both circles are centred on an edge of the box, x = 8 and x = 8 + 84 = 92, so each bites out
  // half a circle.
  return turned(box({8, 28, 84, 44}, 5) - circle({8, 50}, 8) - circle({92, 50}, 8) -
                    line({{68, 34}, {68, 66}}, 3) - star({38, 50}, 14, 5, 0.5f),
                15);
}
Shape card() {
  // The brackets matter: the star is first taken out of the inner box, and only the remainder is
  // cut from the card. So the star stays solid inside a window. Without them it would be cut away
  // too.
  return turned(box({24, 10, 52, 80}, 6) - (box({31, 17, 38, 66}, 3) - star({50, 50}, 18, 4, 0.4f)), -12);
}
Shape book() {
  return polygon({{10, 80}, {46, 72}, {46, 14}, {10, 22}}, 3) +
         polygon({{90, 80}, {54, 72}, {54, 14}, {90, 22}}, 3) - line({{20, 60}, {36, 57}}, 4) -
         line({{20, 46}, {36, 43}}, 4) - line({{80, 60}, {64, 57}}, 4) - line({{80, 46}, {64, 43}}, 4);
}
Shape scroll() {
  return box({20, 20, 60, 60}, 2) + box({12, 76, 76, 14}, 7) + box({12, 10, 76, 14}, 7) -
         line({{32, 62}, {68, 62}}, 4) - line({{32, 50}, {68, 50}}, 4) - line({{32, 38}, {54, 38}}, 4);
}
Shape key() {
  return turned(ring({50, 76}, 15, 9) + line({{50, 60}, {50, 10}}, 9) + line({{50, 14}, {66, 14}}, 9) +
                    line({{50, 30}, {64, 30}}, 9),
                -40);
}
Shape lock() {
  return box({20, 10, 60, 46}, 8) + half({0, 50, 100, 50}, ring({50, 62}, 20, 10)) +
         line({{30, 54}, {30, 62}}, 10) + line({{70, 54}, {70, 62}}, 10) - circle({50, 37}, 7) -
         line({{50, 36}, {50, 22}}, 6);
}
// Only the notch at (50, 76) and the tip at (50, 8) are doubled, so they stay sharp while the
// sides are round.
Shape heart() {
  return blob(
      {{50, 76}, {50, 76}, {70, 98}, {104, 78}, {84, 34}, {50, 8}, {50, 8}, {16, 34}, {-4, 78}, {30, 98}});
}
Shape drop() { return blob({{50, 98}, {50, 98}, {84, 50}, {84, 8}, {50, 2}, {16, 8}, {16, 50}}); }
Shape flame() {
  return blob({{54, 100},
               {54, 100},
               {62, 70},
               {92, 54},
               {82, 4},
               {50, 4},
               {16, 2},
               {10, 44},
               {30, 70},
               {34, 52},
               {48, 66}}) -
         blob({{50, 44}, {50, 44}, {66, 28}, {58, 10}, {42, 10}, {34, 28}});
}
Shape leaf() {
  return blob({{92, 92}, {92, 92}, {96, 40}, {60, 10}, {20, 20}, {10, 56}, {44, 90}}) -
         line({{24, 22}, {74, 72}}, 4) + line({{6, 6}, {26, 24}}, 7);
}
Shape bolt() { return polygon({{60, 98}, {20, 44}, {46, 44}, {38, 2}, {82, 60}, {54, 60}}, 1); }
Shape snow() {
  Shape all =
      line({{50, 6}, {50, 94}}, 7) + twice(line({{50, 74}, {66, 88}}, 6) + line({{50, 26}, {66, 12}}, 6), 50);
  // The bar and its twigs look the same upside down, so one of them makes two opposite arms. Turns
  // of 0, 60 and 120 degrees therefore give all six.
  return all + turned(all, 60) + turned(all, 120);
}
Shape wind() {
  return curve({{8, 66}, {60, 66}, {78, 70}, {78, 90}, {56, 90}}, 9) +
         curve({{8, 46}, {74, 46}, {96, 44}, {94, 20}, {70, 24}}, 9) + line({{18, 26}, {52, 26}}, 9);
}
Shape rock() {
  return polygon({{14, 20}, {24, 66}, {50, 88}, {78, 74}, {92, 40}, {84, 16}}, 4) -
         line({{50, 84}, {44, 54}}, 4) - line({{44, 54}, {62, 34}}, 4);
}
Shape moon() { return circle({50, 50}, 42) - circle({68, 60}, 34); }
Shape cloud() { return box({6, 24, 88, 34}, 17) + circle({40, 58}, 23) + circle({66, 56}, 16); }
Shape sun() {
  Shape all = circle({50, 50}, 22);
  // Eight rays, 45 degrees apart. The disc ends at y = 72 and a ray's round end begins at 82 - 4 =
  // 78, so a gap of 6 parts them.
  for (int i = 0; i < 8; ++i) all = all + turned(line({{50, 82}, {50, 94}}, 8), static_cast<float>(i) * 45);
  return all;
}
Shape skull() {
  return ellipse({50, 58}, {36, 34}) + box({32, 10, 36, 30}, 6) - twice(circle({64, 54}, 10), 50) -
         polygon({{50, 42}, {44, 32}, {56, 32}}, 1) - line({{44, 10}, {44, 20}}, 3) -
         line({{56, 10}, {56, 20}}, 3);
}
Shape eye() {
  return blob({{4, 50}, {4, 50}, {30, 84}, {70, 84}, {96, 50}, {96, 50}, {70, 16}, {30, 16}}) -
         ring({50, 50}, 17, 7);
}
Shape paper() {
  Shape hand = box({28, 8, 44, 46}, 14);
  // Left edge and top of each finger. The first pair is spelled out because the list takes its
  // type from it; bare braces alone would give none. The height is top - 36, so all fingers start
  // inside the palm, whatever their length.
  for (auto [x, top] : {std::pair{28.f, 78.f}, {39.5f, 92.f}, {51.f, 92.f}, {62.5f, 80.f}})
    hand = hand + box({x, 36, 9.5f, top - 36}, 5);
  return hand + line({{34, 26}, {14, 50}}, 10);
}
Shape scissors() {
  // The ring lies right of the middle and the blade runs from there to the left, passing x = 50 at
  // about y = 60. That is where its mirror image crosses it.
  const Shape blade = ring({70, 22}, 14, 8) + line({{62, 34}, {34, 94}}, 9);
  return blade + placed(blade, {-1, 0, 0, 1, 100, 0});
}
Shape flag() {
  return line({{22, 6}, {22, 94}}, 8) + polygon({{26, 90}, {86, 80}, {70, 64}, {86, 46}, {26, 46}}, 2);
}
Shape crown() {
  return polygon({{12, 26}, {8, 70}, {30, 52}, {50, 84}, {70, 52}, {92, 70}, {88, 26}}, 3) +
         box({12, 12, 76, 10}, 3) + circle({50, 88}, 6) + twice(circle({92, 74}, 5), 50);
}
Shape house() {
  return polygon({{50, 94}, {96, 52}, {84, 52}, {84, 10}, {16, 10}, {16, 52}, {4, 52}}, 2) -
         box({40, 8, 20, 32}, 3);
}
Shape person() { return circle({50, 72}, 20) + half({0, 6, 100, 60}, ellipse({50, 8}, {38, 40})); }
Shape people() {
  // The matrices shrink a person and then move it. The head at (50, 72) comes to (75, 70) for the
  // one behind, and to (50, 54.4) for the one in front.
  const Shape back = placed(person(), {0.5f, 0, 0, 0.5f, 50, 34});
  const Shape front = placed(person(), {0.7f, 0, 0, 0.7f, 15, 4});
  // The front person, made 4 larger, is cut out of the pair behind before the real one is put in.
  // This leaves a clear rim of 4 around it; without it the three would melt into one outline.
  return (twice(back, 50) - grown(front, 4)) + front;
}
Shape bell() {
  return blob({{50, 92}, {74, 88}, {78, 40}, {92, 22}, {92, 22}, {8, 22}, {8, 22}, {22, 40}, {26, 88}}) +
         circle({50, 14}, 9) + circle({50, 90}, 6);
}
Shape gear() {
  Shape all = circle({50, 50}, 30);
  // A tooth starts at y = 74, inside the disc that ends at 80, so it stays attached at each of the
  // eight turns.
  for (int i = 0; i < 8; ++i) all = all + turned(box({42, 74, 16, 20}, 3), static_cast<float>(i) * 45);
  return all - circle({50, 50}, 13);
}
Shape note() {
  return ellipse({28, 20}, {16, 12}) + ellipse({72, 28}, {16, 12}) + line({{40, 22}, {40, 82}}, 7) +
         line({{84, 30}, {84, 90}}, 7) + polygon({{37, 86}, {87, 94}, {87, 80}, {37, 72}}, 1);
}
Shape speech() {
  return box({6, 30, 88, 60}, 16) + polygon({{24, 36}, {50, 36}, {22, 8}}, 2) - circle({30, 60}, 6) -
         circle({50, 60}, 6) - circle({70, 60}, 6);
}
Shape mail() { return box({6, 18, 88, 64}, 6) - line({{14, 74}, {50, 44}, {86, 74}}, 6); }
Shape gift() {
  return box({14, 8, 72, 46}, 4) + box({8, 52, 84, 20}, 4) + twice(ring({64, 82}, 11, 7), 50) -
         line({{42, 8}, {42, 72}}, 4) - line({{58, 8}, {58, 72}}, 4);
}
Shape bag() {
  return blob({{38, 72}, {62, 72}, {96, 34}, {84, 2}, {16, 2}, {4, 34}}) +
         polygon({{34, 92}, {66, 92}, {58, 72}, {42, 72}}, 2) - line({{38, 70}, {62, 70}}, 4);
}
Shape map() {
  // The three panels are apart by 2, from x = 36 to 38 and from 62 to 64, which shows as the
  // folds.
  return polygon({{8, 80}, {36, 90}, {36, 20}, {8, 10}}, 2) +
         polygon({{38, 90}, {62, 80}, {62, 10}, {38, 20}}, 2) +
         polygon({{64, 80}, {92, 90}, {92, 20}, {64, 10}}, 2) - line({{18, 34}, {30, 42}}, 4) -
         line({{44, 46}, {56, 60}}, 4) -
         turned(line({{72, 52}, {84, 64}}, 4) + line({{84, 52}, {72, 64}}, 4), 0);
}
Shape tower() {
  // The gate is added up in brackets and cut in one go. Its circle sits on the upper edge of the
  // box, y = 6 + 22 = 28, and its radius of 8 is half the box's width, so the arch meets the walls
  // smoothly.
  return box({28, 8, 44, 64}, 1) + box({20, 64, 14, 26}, 1) + box({43, 64, 14, 26}, 1) +
         box({66, 64, 14, 26}, 1) + box({20, 62, 60, 14}, 1) -
         (box({42, 6, 16, 22}, 1) + circle({50, 28}, 8));
}
Shape ship() {  // a boat that hangs from a ribbed lantern
  // A thin band between two ellipses. It is taller than the lantern, 34 against 27 from the
  // middle, so only its two sides cut through: at half height from x = 35 to 40 and from 60 to 65.
  const Shape rib = ellipse({50, 70}, {15, 34}) - ellipse({50, 70}, {10, 32});
  return (ellipse({50, 70}, {35, 27}) - rib) + line({{28, 52}, {34, 26}}, 4) + line({{72, 52}, {66, 26}}, 4) +
         polygon({{8, 27}, {72, 27}, {96, 34}, {76, 5}, {20, 5}}, 2);
}
Shape arrow() { return polygon({{88, 50}, {40, 92}, {40, 66}, {10, 66}, {10, 34}, {40, 34}, {40, 8}}, 2); }
Shape chevron() { return line({{36, 86}, {68, 50}, {36, 14}}, 18); }
Shape triangle() { return polygon({{82, 50}, {26, 84}, {26, 16}}, 6); }
Shape circuit() {  // turning back to where it began
  // The wedge opens from the centre to beyond the ring's outer edge, so it takes out a whole
  // piece. The arrowhead is added afterwards, or the wedge would cut it as well.
  return (ring({50, 50}, 32, 12) - polygon({{50, 50}, {110, 60}, {110, 110}, {60, 110}})) +
         polygon({{62, 100}, {62, 64}, {92, 82}}, 1);
}
Shape check() { return line({{16, 50}, {40, 24}, {86, 78}}, 16); }
Shape cross() { return line({{20, 20}, {80, 80}}, 16) + line({{20, 80}, {80, 20}}, 16); }
Shape plus() { return line({{50, 14}, {50, 86}}, 18) + line({{14, 50}, {86, 50}}, 18); }
Shape minus() { return line({{14, 50}, {86, 50}}, 18); }
Shape question() { return lettering("?", {50, 50}, 84, 14); }
Shape info() { return circle({50, 50}, 42) - line({{50, 26}, {50, 54}}, 11) - circle({50, 72}, 7); }
Shape hourglass() {
  return box({20, 84, 60, 10}, 4) + box({20, 6, 60, 10}, 4) +
         polygon({{26, 84}, {74, 84}, {54, 50}, {74, 16}, {26, 16}, {46, 50}}, 2) -
         polygon({{38, 74}, {62, 74}, {50, 56}});
}
Shape wing() {
  return blob({{94, 92},
               {94, 92},
               {40, 88},
               {4, 50},
               {14, 10},
               {14, 10},
               {40, 26},
               {60, 18},
               {60, 18},
               {66, 40},
               {84, 44},
               {84, 44}}) -
         curve({{30, 36}, {48, 60}, {80, 76}}, 4);
}
Shape paw() {
  return ellipse({50, 32}, {24, 20}) + twice(ellipse({62, 72}, {9, 14}) + ellipse({84, 52}, {8, 13}), 50);
}
Shape meat() {
  // The last curve is cut after the turn, so its points are those of the finished picture and
  // don't turn with the rest.
  return turned(ellipse({50, 62}, {30, 32}) + line({{50, 34}, {50, 12}}, 10) + twice(circle({55, 8}, 7), 50),
                -40) -
         curve({{34, 60}, {44, 76}, {60, 78}}, 5);
}
Shape fruit() {
  return blob({{50, 74}, {78, 88}, {100, 50}, {74, 0}, {50, 8}, {26, 0}, {0, 50}, {22, 88}}) +
         line({{50, 74}, {56, 96}}, 6) - curve({{20, 54}, {24, 34}}, 6);
}
Shape bomb() {
  return circle({46, 40}, 34) + turned(box({42, 72, 16, 14}, 2), -35) +
         curve({{68, 74}, {78, 90}, {92, 84}}, 5) - curve({{24, 44}, {28, 58}, {40, 62}}, 5);
}
Shape chip() {
  const auto hexagon = [](float r) {
    Points points;
    for (int i = 0; i < 6; ++i) {
      // Six steps of a sixth of a circle, in radians. The half step puts corners at 30, 90, 150
      // degrees and so on, so one points straight up: with r = 42 it lies at y = 92, before
      // polygon() rounds it.
      const float a = (static_cast<float>(i) + 0.5f) * 1.0471976f;
      points.push_back(Vec2{50, 50} + Vec2{std::cos(a), std::sin(a)} * r);
    }
    return polygon(std::move(points), 2);
  };
  // Cuts the band between 30 and 20 and leaves the core solid; without the brackets the core would
  // go too.
  return hexagon(42) - (hexagon(30) - hexagon(20));
}
Shape aura() { return star({50, 50}, 46, 4, 0.36f) + turned(star({50, 50}, 30, 4, 0.36f), 45); }
Shape swirl() {
  return curve({{50, 50}, {62, 56}, {56, 72}, {34, 70}, {22, 46}, {40, 18}, {78, 20}, {94, 60}, {70, 92}},
               11);
}
Shape clock() { return ring({50, 50}, 38, 9) + line({{50, 72}, {50, 50}, {64, 42}}, 8); }
Shape magnifier() { return ring({42, 58}, 26, 11) + line({{62, 36}, {86, 12}}, 14); }
Shape bars() {
  return line({{18, 76}, {82, 76}}, 13) + line({{18, 50}, {82, 50}}, 13) + line({{18, 24}, {82, 24}}, 13);
}

// Holds functions, not shapes, so nothing is drawn until a name is asked for. Some names differ
// from their function: "ring" and "star" are already helpers that the drawings call. If a name is
// entered twice, the first entry counts and the other is dropped silently.
const std::map<std::string_view, Shape (*)()> symbols{
    {"sword", sword},       {"knife", knife},   {"cleaver", cleaver},
    {"blades", blades},     {"rod", rod},       {"yoyo", yoyo},
    {"dart", dart},         {"rifle", rifle},   {"spear", spear},
    {"bow", bow},           {"staff", staff},   {"gun", gun},
    {"whip", whip},         {"fist", fist},     {"shield", shield},
    {"armor", armor},       {"helm", helm},     {"boots", boots},
    {"ring", ringJewel},    {"potion", potion}, {"gem", gem},
    {"coin", coin},         {"ticket", ticket}, {"card", card},
    {"book", book},         {"scroll", scroll}, {"key", key},
    {"lock", lock},         {"heart", heart},   {"drop", drop},
    {"flame", flame},       {"leaf", leaf},     {"bolt", bolt},
    {"snow", snow},         {"wind", wind},     {"rock", rock},
    {"moon", moon},         {"cloud", cloud},   {"sun", sun},
    {"skull", skull},       {"eye", eye},       {"paper", paper},
    {"scissors", scissors}, {"flag", flag},     {"crown", crown},
    {"house", house},       {"person", person}, {"people", people},
    {"bell", bell},         {"gear", gear},     {"note", note},
    {"speech", speech},     {"mail", mail},     {"gift", gift},
    {"bag", bag},           {"map", map},       {"tower", tower},
    {"ship", ship},         {"arrow", arrow},   {"chevron", chevron},
    {"triangle", triangle}, {"again", circuit}, {"check", check},
    {"cross", cross},       {"plus", plus},     {"minus", minus},
    {"question", question}, {"info", info},     {"hourglass", hourglass},
    {"wing", wing},         {"paw", paw},       {"meat", meat},
    {"fruit", fruit},       {"bomb", bomb},     {"chip", chip},
    {"aura", aura},         {"swirl", swirl},   {"clock", clock},
    {"search", magnifier},  {"bars", bars},     {"star", [] {
       return star({50, 48}, 50, 5, 0.5f, 3); }},
};

// Strokes on a grid 4 wide and 6 high, two digits a point. They are rounded; a point given twice is a corner.
// What begins with "o" is closed.
const std::map<char, std::string_view> letters{
    {'0', "o06004046"},
    {'1', "15262620"},
    {'2', "05064643000040"},
    {'3', "0506464323 2343400001"},
    {'4', "36020242 3630"},
    {'5', "460606030344400001"},
    {'6', "o03004043 45460602"},
    {'7', "06464610"},
    {'8', "o06034346 o03004043"},
    {'9', "o06034346 01004044"},
    {'A', "00262640 1232"},
    {'B', "0006 06464303 03434000"},
    {'C', "454606004041"},
    {'D', "0006 06464000"},
    {'E', "460606000040 0333"},
    {'F', "46060600 0333"},
    {'G', "4546060040434323"},
    {'H', "0006 4046 0343"},
    {'I', "2026"},
    {'J', "46400002"},
    {'K', "0006 46030340"},
    {'L', "06000040"},
    {'M', "0006062323464640"},
    {'N', "000606404046"},
    {'O', "o06004046"},
    {'P', "0006 06464303"},
    {'Q', "o06004046 2240"},
    {'R', "0006 06464303 2340"},
    {'S', "4546060343400001"},
    {'T', "0646 2620"},
    {'U', "06004046"},
    {'V', "06202046"},
    {'W', "0610102424303046"},
    {'X', "0640 4600"},
    {'Y', "06232346 2320"},
    {'Z', "064646000040"},
    {'!', "2622 2020"},
    {'?', "050646432322 2020"},
    {'+', "2125 0343"},
    {'-', "0343"},
    {'/', "0046"},
    {'x', "0440 4400"},
    {'.', "2020"},
    {' ', "1030"},
};
// A unit across is a little narrower than a sixth of the height. At a height of 60 it is 9.2, so a
// letter of 4 units takes 36.8. The gap runs between the middles of strokes, so a thick stroke
// eats into it.
constexpr float unitWidth = 0.92f / 6, gap = 1.9f;  // parts of the height, grid units

// One letter as polylines, still on the grid, with the range of x that its points use. That range
// makes letters proportional: 'I' has a width of 0 and 'L' one of 4.
struct Glyph {
  std::vector<Points> strokes;
  // They start at the wrong ends of the grid, so that the first point sets both.
  float left = 4, right = 0;  // in grid units
};

Glyph glyph(char letter) {
  Glyph all;
  const auto found = letters.find(letter);
  // Small letters other than 'x', and signs that aren't in the table, become a question mark.
  std::string_view text = found == letters.end() ? letters.at('?') : found->second;
  while (!text.empty()) {
    std::string_view stroke = text.substr(0, text.find(' '));
    // Drops the stroke and the space after it. The last stroke has no space, and removing more
    // than is left would be undefined, hence the min: of "36020242 3630" it takes 9 characters,
    // then 4 rather than 5.
    text.remove_prefix(std::min(text.size(), stroke.size() + 1));
    const bool closed = stroke.starts_with('o');
    if (closed) stroke.remove_prefix(1);
    Points points;
    // Takes two digits at a time, so a stroke in the table needs an even number of them after its
    // "o".
    for (; !stroke.empty(); stroke.remove_prefix(2)) {
      points.push_back({static_cast<float>(stroke[0] - '0'), static_cast<float>(stroke[1] - '0')});
      all.left = std::min(all.left, points.back().x);
      all.right = std::max(all.right, points.back().x);
    }
    points = smooth(std::move(points), closed);
    // A stroke is drawn as an open line, so the first point has to come again at the end to shut
    // the loop.
    if (closed) points.push_back(points.front());
    all.strokes.push_back(std::move(points));
  }
  // The space has a stroke in the table just for its width, from 1 to 3, and loses it once that is
  // measured.
  if (letter == ' ') all.strokes.clear();
  return all;
}

}  // namespace

bool isSymbol(std::string_view name) { return symbols.contains(name); }

Shape symbol(std::string_view name) {
  const auto found = symbols.find(name);
  return found == symbols.end() ? gem() : found->second();
}

float letteringWidth(std::string_view text, float height) {
  // Each letter adds a gap, but there is one fewer between them, so the sum starts a gap short.
  // "A1" gives -1.9 + 5.9 + 2.9 = 6.9 units, or 63.5 at a height of 60. Empty text would be
  // negative and becomes 0. Half a stroke sticks out at either end and isn't counted.
  float width = -gap;
  for (char letter : text) {
    const Glyph one = glyph(letter);
    width += one.right - one.left + gap;
  }
  return std::max(width, 0.f) * unitWidth * height;
}

Shape lettering(std::string_view text, Vec2 center, float height, float stroke) {
  // Half a stroke sticks out above and below, so the six units share what is left of the height.
  // With 84 and a stroke of 14 around y = 50, the middles run from 15 to 85 and the ink from 8 to
  // 92. The stroke must be thinner than the height.
  const float unitX = unitWidth * height, unitY = (height - stroke) / 6;
  Vec2 at = center - Vec2{letteringWidth(text, height) / 2, 3 * unitY};
  // Starts with nothing: a box without size and a function that says "far away" everywhere. Text
  // without strokes returns just this.
  Shape all{{center.x, center.y, 0, 0}, [](Vec2) { return 1e6f; }};
  for (char letter : text) {
    Glyph one = glyph(letter);
    for (Points& points : one.strokes) {
      // Takes off the letter's own left edge, so its leftmost point lands on the pen's position.
      for (Vec2& p : points) p = at + Vec2{(p.x - one.left) * unitX, p.y * unitY};
      all = std::move(all) + line(std::move(points), stroke);
    }
    // Has to advance exactly as letteringWidth() counts, or the text is no longer centred.
    at.x += (one.right - one.left + gap) * unitX;
  }
  return all;
}
