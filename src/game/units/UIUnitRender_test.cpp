/*
 * Runs the renderer in a real game and judges it by the pixels it leaves in the picture. The
 * fixture joins a Picture and a UIUnitRender on one object and gives it unit 1. Tests start a
 * routine, let some frames pass and then compare textures, pixels or the balance, which turns a
 * shift or a mirrored figure into one number.
 */
#include "game/units/UIUnitRender.h"

#include <gmock/gmock.h>

#include "engine/ui/Picture.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Unit.h"
#include "tests/tools/Playing.h"

namespace {

struct UnitRender : testing::Test {
  Playing game{Newcomer};
  Ref<Picture> picture = SceneObject::create("unit")->add<Picture>();
  Ref<UIUnitRender> render = picture->object()->add<UIUnitRender>();

  UnitRender() {
    render->SetTexture(picture);
    render->SetUnitData(1, false);
  }
  void play(UIUnitRender::AnimType type, bool loop, Vec2 position = {}) {
    render->run(render->RoutineInitPlay(type, loop, position));
  }
  // How far the weight of what is shown lies to the right of the middle.
  double balance() const {
    // An average of the columns weighted by alpha, measured from pixel centres: in a width of 512,
    // column 0 counts as -255.5 and column 511 as 255.5.
    const Image image = picture->texture()->read();
    double weight = 0, moment = 0;
    for (int i = 0; i < image.width * image.height; ++i) {
      weight += image.pixels[4 * i + 3];
      moment += image.pixels[4 * i + 3] * (i % image.width + 0.5 - image.width / 2);
    }
    return moment / weight;
  }
};

}  // namespace

TEST_F(UnitRender, ASingleClipLeavesItsLastFrameAndALoopGoesOn) {
  play(UIUnitRender::Attack, false);
  // Started in the same frame as the attack, so it must be ignored. If it counted, its loop would
  // keep the wait below from ending.
  play(UIUnitRender::Wait, true);
  game.frames(2);
  const auto texture = picture->texture();
  ASSERT_TRUE(texture);
  game.until([&] { return !render->IsAnimPlaying(); }, 300);
  EXPECT_EQ(picture->texture(), texture);

  play(UIUnitRender::Dash, true);
  game.frames(120);
  EXPECT_TRUE(render->IsAnimPlaying());
  // The unit is the same, so the new clip is drawn into the same target.
  EXPECT_EQ(picture->texture(), texture);
  render->RemoveBare(true);
  game.frames();
  EXPECT_FALSE(picture->texture());
}

TEST_F(UnitRender, ItCanBeMirroredAndShifted) {
  const auto shown = [&](bool isFlip, float x) {
    render->SetUnitData(1, isFlip);
    play(UIUnitRender::Dash, true, {x, 0});
    game.frames(2);
    return balance();
  };
  const double usual = shown(false, 0);
  // A figure in balance would look the same mirrored, and the next check would prove nothing.
  EXPECT_GT(std::abs(usual), 1);
  EXPECT_NEAR(shown(true, 0), -usual, 0.5);
  // The shift of -40 is 18 pixels at 0.45 each.
  EXPECT_NEAR(shown(false, -40), usual - 18, 0.5);
}

TEST_F(UnitRender, ItStandsStillWhereItWasOrInTheMiddle) {
  const auto settle = [&](Task<> routine) {
    render->run(std::move(routine));
    const auto drawn = picture->texture()->read().pixels;
    game.frames(20);
    EXPECT_EQ(picture->texture()->read().pixels, drawn);
    return balance();
  };
  play(UIUnitRender::Dash, true, {-40, 0});
  game.frames(2);
  const double left = settle(render->RoutineNewRender());
  // Standing still, the figurine is kept loaded, and that is what IsAnimPlaying reports.
  EXPECT_TRUE(render->IsAnimPlaying());
  // This routine goes back to the middle, which takes away the 18 pixels of the shift.
  EXPECT_NEAR(settle(render->RoutineUpdateRender()), left + 18, 0.5);
  EXPECT_FALSE(render->IsAnimPlaying());
  EXPECT_EQ(render->GetUnitData()->unit_id, 1);
}

TEST_F(UnitRender, APartOfItCanShowAnotherPicture) {
  render->run(render->RoutineNewRender());
  const auto drawn = picture->texture()->read().pixels;
  EXPECT_TRUE(render->TextureChangeTableMaterial(0, nullptr));
  EXPECT_NE(picture->texture()->read().pixels, drawn);
  EXPECT_FALSE(render->TextureChangeTableMaterial(-1, nullptr));
  render->RemoveBare(false);
  // The picture still shows the unit, but without a loaded model there is no slot to change.
  EXPECT_FALSE(render->TextureChangeTableMaterial(0, nullptr));
}

// What it throws may leave the picture in front.
TEST_F(UnitRender, NoCompanionIsCutOffWhenItStepsBackForItsAttack) {
  constexpr int side = UIUnitRender::RENDER_TEXTURE_SIZE;
  for (const auto& unit : gdTable::Instance()->Unit) {
    if (unit.library_exclusion_flag) continue;
    // Range types 0, 1 and 2 step back by 40, 80 and 120; higher ones count as 2.
    const float back = 40.f * static_cast<float>(1 + std::min<int>(unit.range_type, 2));
    render->SetUnitData(unit.unit_id, false);
    render->run(render->RoutineInitPlay(UIUnitRender::Attack, false, {-back, 0}, {0.8f, 0.8f}));
    int cut = 0;
    for (game.frames(2); render->IsAnimPlaying(); game.frames(3)) {
      const Image image = picture->texture()->read();
      // Looks along the first row and the first column. Alpha up to 128 passes, so a faint edge
      // isn't taken for a cut.
      for (int i = 0; i < side; ++i)
        for (const int pixel : {i, i * side}) cut += image.pixels[4 * pixel + 3] > 128;
    }
    EXPECT_EQ(cut, 0) << unit.name1;
  }
}

TEST_F(UnitRender, WhatIsMissingIsLoggedAndLeavesThePictureEmpty) {
  game.expectsErrors = true;
  for (const auto& [unit_id, type] : {std::pair{60000, UIUnitRender::Wait}, {1, UIUnitRender::Max}}) {
    render->SetUnitData(1, false);
    // Something is shown first, so that an empty picture afterwards means it was cleared.
    play(UIUnitRender::Wait, true);
    game.frames(2);
    render->SetUnitData(static_cast<std::uint16_t>(unit_id), false);
    play(type, true);
    game.frames(2);
    EXPECT_FALSE(render->IsAnimPlaying() || picture->texture());
  }
  // One line for the unknown unit and one for the motion out of range.
  EXPECT_EQ(game.errors.size(), 2u);
}
