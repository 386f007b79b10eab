/*
 * Paints landscapes and a ground for menus from a number. drawLand takes its colours from one of
 * the countries and seeds Dice with the number, then lays sky, sun, clouds, mountains, hills,
 * trees, ground and path over each other from back to front. ridge and drawTrees take the same
 * Dice by reference, so all draw from one sequence, and an added or moved call changes what is
 * painted after it. drawPattern has Dice of its own.
 */
#include <array>
#include <random>

#include "assets/drawings/Drawings.h"
#include "assets/drawings/Symbols.h"

namespace {

constexpr Color pureWhite{1, 1, 1, 1};

struct Country {
  Color sky, horizon, far, near, ground;
  // Turns the sun into a crescent, adds stars and makes the clouds fainter.
  bool night;
};
// The order counts, as drawLand takes number % 6: 13 gives entry 1, the night. An entry put in
// between would repaint existing places.
constexpr std::array countries{
    Country{Color::bytes(70, 150, 230), Color::bytes(214, 240, 252), Color::bytes(120, 160, 206),
            Color::bytes(110, 176, 120), Color::bytes(84, 160, 78), false},  // meadows
    Country{Color::bytes(40, 46, 110), Color::bytes(150, 120, 190), Color::bytes(70, 66, 130),
            Color::bytes(50, 56, 104), Color::bytes(34, 42, 76), true},  // night
    Country{Color::bytes(240, 150, 90), Color::bytes(255, 226, 170), Color::bytes(190, 110, 100),
            Color::bytes(206, 150, 96), Color::bytes(222, 180, 116), false},  // desert
    Country{Color::bytes(130, 180, 222), Color::bytes(240, 248, 255), Color::bytes(170, 196, 224),
            Color::bytes(206, 224, 240), Color::bytes(236, 244, 252), false},  // snow
    Country{Color::bytes(60, 140, 150), Color::bytes(206, 236, 200), Color::bytes(84, 140, 130),
            Color::bytes(50, 112, 88), Color::bytes(40, 92, 66), false},  // forest
    Country{Color::bytes(70, 30, 56), Color::bytes(236, 110, 60), Color::bytes(90, 44, 60),
            Color::bytes(70, 36, 48), Color::bytes(52, 30, 40), true},  // burning land
};

struct Dice {
  std::minstd_rand engine;
  // Seeds close to each other give first values close to each other in this kind of generator, so
  // three are thrown away.
  explicit Dice(int number) : engine(static_cast<unsigned>(number) * 7919u + 101u) { engine.discard(3); }
  float between(float low, float high) {  // the same on every machine
    // The standard fixes the sequence of minstd_rand but not the results of its distributions, so
    // the scaling is done by hand. Remainders run from 0 to 10006, so both `low` and `high` can
    // come up.
    return low + (high - low) * static_cast<float>(engine() % 10007) / 10006.f;
  }
};

// The line runs from 5 percent left of the area to 5 percent right of it, so its ends stay unseen.
// Odd points swing by the full `rough`, even ones by 0.4 of it: with 0.47 and 0.11 on a height of
// 100, from 36 to 58 and from 42.6 to 51.4. `points` must be at least 1.
Shape ridge(Dice& dice, const Rect& area, float height, float rough, int points) {
  std::vector<Vec2> edge{{-20, -20}};
  for (int i = 0; i <= points; ++i)
    edge.push_back({area.width * (static_cast<float>(i) / static_cast<float>(points) * 1.1f - 0.05f),
                    area.height * (height + dice.between(-rough, rough) * (i % 2 ? 1.f : -0.4f))});
  edge.push_back({area.width + 20, -20});
  return polygon(std::move(edge));
}

void drawCloud(Sketch& sheet, Vec2 at, float size, float alpha) {
  // The parts are joined before they are painted, so the alpha does not add up where they overlap.
  Shape cloud = box({at.x - size * 1.5f, at.y - size * 0.3f, size * 3, size * 0.6f}, size * 0.3f);
  for (auto [x, y, r] : {std::array{-0.7f, 0.2f, 0.55f}, {0.1f, 0.45f, 0.75f}, {0.85f, 0.15f, 0.5f}})
    cloud = std::move(cloud) + circle(at + Vec2{x, y} * size, r * size);
  sheet.soft(cloud, size * 0.12f, pureWhite.faded(alpha));
}

void drawTrees(Sketch& sheet, Dice& dice, const Country& country, float base, float size) {
  for (int i = 0; i < 9; ++i) {
    const Vec2 foot{dice.between(0, sheet.width()), base + dice.between(-0.3f, 0.3f) * size};
    const float high = size * dice.between(0.7f, 1.2f);
    const Color leaves = darker(country.ground, 0.25f);
    sheet.fill(box({foot.x - high * 0.05f, foot.y - high * 0.1f, high * 0.1f, high * 0.4f}),
               darker(leaves, 0.4f));
    // Three tiers from the bottom up, each covering the tip of the one below: they span 0.2 to
    // 0.62, 0.45 to 0.87 and 0.7 to 1.12 of the height, and get narrower.
    for (float level : {0.2f, 0.45f, 0.7f})
      sheet.fill(polygon({{foot.x, foot.y + high * (level + 0.42f)},
                          {foot.x + high * (0.38f - level * 0.26f), foot.y + high * level},
                          {foot.x - high * (0.38f - level * 0.26f), foot.y + high * level}}),
                 lighter(leaves, 0.2f), leaves);
  }
}

void drawLand(Sketch& sheet, int number) {
  const Rect area = sheet.area();
  const Country& country = countries[static_cast<std::size_t>(number) % countries.size()];
  Dice dice(number);
  const float h = area.height;
  // The sky can stop at 0.3 of the height, because the mountains reach at least 0.36 and cover the
  // rest.
  sheet.fill(grown(box({0, h * 0.3f, area.width, h * 0.7f}), 1), country.sky, country.horizon);
  const Vec2 sun{area.width * dice.between(0.15f, 0.85f), h * dice.between(0.72f, 0.86f)};
  sheet.soft(circle(sun, h * 0.07f), h * 0.12f, pureWhite.faded(0.5f));
  // At night a smaller disc, moved up and to the right, is cut out, which leaves a crescent at the
  // lower left.
  sheet.fill(country.night ? circle(sun, h * 0.05f) - circle(sun + Vec2{h * 0.025f, h * 0.012f}, h * 0.042f)
                           : circle(sun, h * 0.055f),
             pureWhite.faded(0.95f), Color::bytes(255, 240, 190));
  // By day the loop does not start and takes nothing from the dice.
  for (int i = 0; country.night && i < 40; ++i)
    sheet.fill(
        circle({dice.between(0, area.width), dice.between(h * 0.55f, h)}, h * dice.between(0.001f, 0.003f)),
        pureWhite);
  for (int i = 0; i < 4; ++i)
    drawCloud(sheet, {dice.between(0, area.width), h * dice.between(0.58f, 0.9f)},
              h * dice.between(0.04f, 0.08f), country.night ? 0.2f : 0.75f);
  const Shape mountains = ridge(dice, area, 0.47f, 0.11f, 9);
  sheet.fill(mountains, lighter(country.far, 0.25f), country.horizon);
  // Placed even when it is not painted, so the dice move on alike for each number. It comes before
  // the hills, which can hide its foot.
  const Shape castle = placed(
      symbol("tower"), {h * 0.0018f, 0, 0, h * 0.0018f, area.width * dice.between(0.1f, 0.8f), h * 0.36f});
  if (number % 3 == 0) sheet.fill(castle, darker(country.far, 0.1f), country.far);
  // The outline goes 30 past the sheet, so the bends that smooth makes at its ends stay out of
  // sight.
  const Shape hills = polygon(smooth({{-30, -30},
                                      {-30, h * 0.3f},
                                      {area.width * 0.3f, h * dice.between(0.4f, 0.5f)},
                                      {area.width * 0.6f, h * 0.3f},
                                      {area.width * 0.85f, h * dice.between(0.36f, 0.46f)},
                                      {area.width + 30, h * 0.3f},
                                      {area.width + 30, -30}}));
  sheet.fill(hills, lighter(country.near, 0.2f), country.near);
  // Between hills and ground, so the ground hides the feet of trees that stand lower than its
  // edge.
  drawTrees(sheet, dice, country, h * 0.27f, h * 0.13f);
  const Shape ground = polygon(smooth({{-30, -30},
                                       {-30, h * 0.22f},
                                       {area.width * 0.4f, h * 0.3f},
                                       {area.width * 0.7f, h * 0.18f},
                                       {area.width + 30, h * 0.26f},
                                       {area.width + 30, -30}}));
  sheet.fill(ground, lighter(country.ground, 0.22f), darker(country.ground, 0.25f));
  // The path narrows with distance: its corner points lie 0.5 of the height apart at the bottom,
  // 0.16 at 0.1 and 0.02 at 0.17. Cut with the ground, it ends where the ground does.
  const float middle = area.width * dice.between(0.35f, 0.65f);
  sheet.fill(polygon(smooth({{middle - h * 0.3f, -30},
                             {middle - h * 0.1f, h * 0.1f},
                             {middle + h * 0.12f, h * 0.17f},
                             {middle + h * 0.08f, h * 0.3f},
                             {middle + h * 0.14f, h * 0.17f},
                             {middle + h * 0.06f, h * 0.1f},
                             {middle + h * 0.2f, -30}})) &
                 ground,
             lighter(country.ground, 0.5f).faded(0.8f));
}

}  // namespace

// Only the number counts here; the colour of the look is not used.
void drawPlace(Sketch& sheet, const Look& look) { drawLand(sheet, look.number); }

// A quiet ground for menus.
void drawPattern(Sketch& sheet, const Look& look) {
  const Rect area = sheet.area();
  sheet.fill(grown(box(area), 1), lighter(look.color, 0.12f), darker(look.color, 0.45f));
  // The rays start below the sheet, so their common point is not seen.
  drawRays(sheet, {area.width / 2, -area.height * 0.2f}, pureWhite.faded(0.035f));
  Dice dice(look.number);
  for (int i = 0; i < 26; ++i) {
    const Vec2 at{dice.between(0, area.width), dice.between(0, area.height)};
    const float size = area.height * dice.between(0.02f, 0.09f);
    // A diamond whose corners lie `size` from its middle, so faint that overlapping ones just
    // brighten a little.
    sheet.fill(polygon({at + Vec2{0, size}, at + Vec2{size, 0}, at - Vec2{0, size}, at - Vec2{size, 0}},
                       size * 0.1f),
               pureWhite.faded(0.05f), pureWhite.faded(0.015f));
  }
  sheet.soft(ellipse(area.center(), area.size() * 0.25f), area.height * 0.4f, pureWhite.faded(0.07f));
}
