/*
 * Draws small scenes of coloured boxes and reads single pixels back as hex strings. Most tests
 * change one property between two calls of draw, which also shows that the painter notices the
 * change and sorts anew. The rest look at the numbers behind the picture: final alpha, widgets
 * drawn and points converted between cameras.
 */
#include "engine/ui/Painter.h"

#include "engine/ui/Effect.h"
#include "engine/ui/Mesh.h"
#include "engine/ui/Stage_test.h"

namespace {

struct Drawing : TestStage {};

TEST_F(Drawing, HigherPanelsAndWidgetsLieOverLowerOnes) {
  auto low = box(red), high = box(green);
  low->setDepth(5);
  draw();
  EXPECT_EQ(at(0, 0), "ff0000");
  high->setDepth(6);
  draw();
  EXPECT_EQ(at(0, 0), "00ff00");

  // A panel above them, though its widget lies lowest.
  auto panel = add<Panel>("panel");
  // Depths are compared within one panel only, so -9 in a panel of depth 1 beats 6 in the base
  // panel.
  panel->setDepth(1);
  auto inside = box(blue, panel->object());
  inside->setDepth(-9);
  draw();
  EXPECT_EQ(at(0, 0), "0000ff");
  EXPECT_EQ(inside->panel(), panel);
  // Now the whole panel lies beneath the base panel, and its widget with it.
  panel->setDepth(-1);
  draw();
  EXPECT_EQ(at(0, 0), "00ff00");

  high->object()->setActive(false);
  draw();
  EXPECT_EQ(at(0, 0), "ff0000");
  low->object()->destroy();  // gone at once, though its end comes later in the frame
  draw();
  EXPECT_EQ(at(0, 0), "0000ff");
}

TEST_F(Drawing, OfOneDepthTheNearerLiesOverTheFarther) {
  auto stage = SceneObject::create("stage");
  auto first = box(red, stage), second = box(green);
  // Smaller z is nearer. Both boxes have the same depth, so z decides.
  first->object()->setPosition({0, 0, -1});
  draw();
  EXPECT_EQ(at(0, 0), "ff0000");
  // The parent's 2 and the child's -1 make a world z of 1, which is farther than the green box at
  // 0. The order must follow a move of the parent too.
  stage->setPosition({0, 0, 2});
  draw();
  EXPECT_EQ(at(0, 0), "00ff00");
  first->setDepth(1);
  draw();
  EXPECT_EQ(at(0, 0), "ff0000");
  // The same rules among front widgets, which are sorted elsewhere: queue and depth are equal at
  // the end, and green wins by its z.
  first->setQueue(3053);
  second->setQueue(3053);
  second->setDepth(1);
  draw();
  EXPECT_EQ(at(0, 0), "00ff00");
}

TEST_F(Drawing, WidgetsFollowTheirNearestPanel) {
  auto holder = SceneObject::create("holder");
  // An object without a panel stands between, so the search has to climb more than one step.
  auto picture = box(red, SceneObject::create("between", holder));
  auto cover = box(green);
  cover->setDepth(100);

  // Panels come and go around widgets that stand there already.
  auto panel = holder->add<Panel>();
  // Depth 1 of the panel outranks the cover's 100, which counts only inside the base panel.
  panel->setDepth(1);
  EXPECT_EQ(picture->panel(), panel);
  picture->object()->setActive(false);
  // Hiding a widget doesn't take it from its panel.
  EXPECT_EQ(picture->panel(), panel);
  picture->object()->setActive(true);
  draw();
  EXPECT_EQ(at(0, 0), "ff0000");
  // The picture falls back to the base panel, where its depth loses against 100.
  panel->setEnabled(false);
  draw();
  EXPECT_EQ(at(0, 0), "00ff00");
  panel->setEnabled(true);
  // Enabled again just before, so this tests removal and not the switch.
  holder->remove(panel);
  EXPECT_NE(picture->panel(), panel);
  draw();
  EXPECT_EQ(at(0, 0), "00ff00");

  auto front = add<Panel>("front");
  front->setDepth(2);
  // A new parent brings a new panel without any call on the widget.
  picture->object()->setParent(front->object());
  draw();
  EXPECT_EQ(at(0, 0), "ff0000");
}

TEST_F(Drawing, AlphaFadesAllThatStandsBelow) {
  auto panel = add<Panel>("panel");
  auto back = box(blue, panel->object());
  auto mark = box({1, 1, 1, 1}, back->object(), {20, 0});
  panel->setAlpha(0.5f);
  back->setAlpha(0.5f);
  mark->setAlpha(0.5f);
  // 0.5 for the panel, 0.5 for the back and 0.5 for the mark itself: 0.125.
  EXPECT_FLOAT_EQ(mark->finalAlpha(), 0.125f);
  back->setEnabled(false);  // what is switched off fades nothing
  EXPECT_FLOAT_EQ(mark->finalAlpha(), 0.25f);
  panel->object()->remove(panel);
  EXPECT_FLOAT_EQ(mark->finalAlpha(), 0.5f);
  draw();
  EXPECT_EQ(at(0, 0), "000000");
  // White at half alpha over black: 127.5 is rounded up to 128, or 80 in hex.
  EXPECT_EQ(at(20, 0), "808080");
}

TEST_F(Drawing, PanelsCutOffWhatLiesOutsideTheirWindows) {
  auto outer = add<Panel>("outer"), inner = add<Panel>("inner", outer->object());
  outer->setClips(true);
  outer->setClipSize({40, 40});
  inner->setClips(true);
  inner->setClipSize({40, 10});
  // The inner window spans x from -10 to 30 and y from -5 to 5, the outer one -20 to 20 both ways.
  // What remains is x from -10 to 20 and y from -5 to 5, and the points below lie just beside
  // these edges.
  inner->setClipOffset({10, 0});
  auto picture = box(red, inner->object(), {}, {90, 70});
  draw();
  EXPECT_EQ(at(-11, 0), "000000");
  EXPECT_EQ(at(-9, 0), "ff0000");
  EXPECT_EQ(at(19, 4), "ff0000");
  EXPECT_EQ(at(19, 6), "000000");
  EXPECT_EQ(at(21, 0), "000000");  // outside the outer window
  picture->object()->setPosition({200, 0});
  draw();
  // Being cut off isn't enough: a widget outside the window must not be drawn at all.
  EXPECT_EQ(painter.widgetsDrawn(), 0);
}

TEST_F(Drawing, QueuesLiftShapesOverThePanel) {
  auto panel = add<Panel>("panel"), above = add<Panel>("above");
  above->setDepth(9);
  auto picture = box(red, panel->object());
  picture->setDepth(99);
  auto shape = add<Mesh>("shape", panel->object());
  // The triangle holds the point (1, 1), which is read below, since 1 + 1 is less than 8.
  shape->setShape({{{0, 0}, {}, green}, {{8, 0}, {}, green}, {{0, 8}, {}, green}}, {0, 1, 2});
  const auto colorWith = [&](int queue) {
    shape->setQueue(queue);
    draw();
    return at(1, 1);
  };
  // With equal queues depth decides, and the picture has 99.
  EXPECT_EQ(colorWith(0), "ff0000");
  // Within a panel the queue counts before depth.
  EXPECT_EQ(colorWith(3000), "00ff00");
  auto cover = box(blue, above->object());
  // 3009 is the last queue that stays inside its panel, so the higher panel covers it; 3010 is the
  // first that rises above.
  EXPECT_EQ(colorWith(3009), "0000ff");
  EXPECT_EQ(colorWith(3010), "00ff00");
  cover->setQueue(3011);
  // Among front widgets the higher queue wins, whatever the panels.
  EXPECT_EQ(colorWith(3010), "0000ff");
  EXPECT_EQ(colorWith(3012), "00ff00");
}

TEST_F(Drawing, CamerasDrawTheirLayersInOrder) {
  const int front = world.layer("front");
  box(red);
  auto other = box(green);
  // Within one camera green would lie under red; it shows on top only because a later camera draws
  // it.
  other->setDepth(-1);
  other->object()->setLayer(front);
  auto second = addCamera("second");
  second->setLayers("front other");
  second->order = 1;
  draw();
  EXPECT_EQ(at(0, 0), "00ff00");
  EXPECT_EQ(painter.cameraOf(*other->object()), second);
  // Now the second camera draws first, and red is painted over its green.
  second->order = -1;
  draw();
  EXPECT_EQ(at(0, 0), "ff0000");
  second->clear = blue;
  second->order = 2;
  second->viewport = {0.05f, 0, 3, 1};  // what lies outside the screen doesn't count
  draw();
  EXPECT_EQ(at(-1, 0), "ff0000");
  EXPECT_EQ(at(1, 0), "0000ff");
  EXPECT_EQ(at(24, 0), "00ff00");
  second->setEnabled(false);
  draw();
  EXPECT_EQ(at(1, 0), "ff0000");
  // No other camera shows this layer, so the reference is empty.
  EXPECT_FALSE(painter.cameraOf(*other->object()));
}

TEST_F(Drawing, PointsGoThroughCameras) {
  screen.resize(1920, 1440);
  camera->object()->setPosition({10, 5});
  EXPECT_EQ(camera->toScreen({10, 5}), (Vec2{960, 720}));
  // The middle of the screen is (960, 720) and a unit is two pixels wide, so two pixels to the
  // right are one unit: 10 + 1 = 11. The z given is passed on.
  EXPECT_EQ(camera->toWorld({962, 720}, 7), (Vec3{11, 5, 7}));

  auto stage = add<Camera>("stage", {}, {100, 0});
  stage->viewHeight = 360;
  // At half the view height a unit takes four pixels. One unit from the stage's middle is thus two
  // units in the other camera: 10 + 2 and 5 + 2.
  EXPECT_EQ(stage->toOtherCamera({101, 1, 3}, *camera), (Vec3{12, 7, 3}));

  // What stands below a camera goes with it and grows with its scale.
  auto held = SceneObject::create("held", camera->object());
  held->setPosition({3, 0});
  camera->object()->setScale(2);
  // 3 units grow to 6 by the camera's scale, which are 12 pixels: 960 + 12. The scale doesn't
  // change the zoom of the view itself.
  EXPECT_EQ(camera->toScreen(held->worldPosition()), (Vec2{972, 720}));
}

TEST_F(Drawing, PicturesAreTakenOfCamerasAndObjects) {
  box(red);
  camera->object()->setPosition({});
  camera->target = Texture::target(36, 36);
  camera->viewHeight = 72;
  camera->clear = blue;
  draw();
  // The only camera draws into its target, so the screen keeps its black.
  EXPECT_EQ(at(0, 0), "000000");
  EXPECT_EQ(colorOf(camera->target->read(), 0, 0), "ff0000");
  EXPECT_EQ(colorOf(camera->target->read(), 4, 0), "0000ff");

  // An object alone, wherever it stands and whether it is hidden or not.
  auto doll = SceneObject::create("doll");
  doll->setPosition({500, 500});
  doll->setActive(false);
  box(green, doll, {2, 0}, {4, 4})->setDepth(1);
  box(blue, doll, {}, {8, 8});
  // The doll may be hidden itself, but a hidden child stays out of the picture.
  box(red, doll)->object()->setActive(false);
  auto texture = Texture::target(32, 32);
  // At zoom 2 the green box reaches from 0 to 8 pixels beside the middle and the blue one from -8
  // to 8. The shift of 4 puts the lower edge of the blue one at -4, so -5 is empty.
  painter.drawNow(*doll, *texture, 2, {0, 4});
  const Image image = texture->read();
  EXPECT_EQ(colorOf(image, 7, 4), "00ff00");
  EXPECT_EQ(colorOf(image, -7, 4), "0000ff");
  EXPECT_EQ(colorOf(image, 0, -5), "000000");
  // Alpha of the first pixel: the ground is transparent, not merely black.
  EXPECT_EQ(image.pixels[3], 0);
}

TEST_F(Drawing, ABlurredCameraSoftensAllBeforeIt) {
  box(red, {}, {}, {40, 40});
  auto sharp = box(green, {}, {20, 0}, {4, 4});
  sharp->object()->setLayer(world.layer("front"));
  auto front = addCamera("front");
  front->setLayers("front");
  front->order = 1;
  camera->blurred = true;
  draw();
  // The later camera isn't blurred, so its box keeps a hard edge one pixel from its border.
  EXPECT_EQ(at(19, 0), "00ff00");
  // Red ends at 20, so its blur reaches this point. Hex strings of one length compare like their
  // numbers, which makes a range of them possible.
  EXPECT_THAT(at(17, 0), testing::AllOf(testing::Gt("400000"), testing::Lt("e00000")));  // near red's edge
  // Twenty pixels from each edge only red is mixed with red, and the colour stays full.
  EXPECT_EQ(at(0, 0), "ff0000");
}

TEST_F(Drawing, HiddenTreesCostNothing) {
  auto holder = SceneObject::create("holder");
  for (int i = 0; i < 100; ++i) box(red, holder);
  draw();
  EXPECT_EQ(painter.widgetsDrawn(), 100);
  // Hiding the holder must take its widgets out of the panels' lists, not just skip them while
  // drawing.
  holder->setActive(false);
  draw();
  EXPECT_EQ(painter.widgetsDrawn(), 0);
  for (auto& panel : painter.panels()) EXPECT_TRUE(panel->shown().empty());
}

}  // namespace
