/*
 * Checks the queue of picture requests with coroutines that note their name and take two frames,
 * in place of real figures. The tests queue several requests, let finish run frames until the
 * holder is idle, then compare the log and the pictures' textures with what was drawn.
 */
#include "ui/view/UICameraHolder.h"

#include <gtest/gtest.h>

#include "engine/draw/Canvas.h"
#include "engine/touch/TouchStage_test.h"

namespace {

struct CameraHolder : testing::Test, TouchStage {
  Canvas canvas{8, 8};
  Ref<UICameraHolder> holder = UICameraHolder::Instance();
  Ref<Picture> first = picture(), second = picture();
  std::map<std::string, TexturePtr> drawn;

  Ref<Picture> picture() { return SceneObject::create("picture")->add<Picture>(); }
  // Takes two frames.
  UICameraHolder::Draw draw(std::string name) {
    return [this, name]() -> Task<TexturePtr> {
      note(name);
      co_await frames(2);
      if (name == "broken") throw std::runtime_error("can't draw");
      co_return drawn[name] = Texture::from({1, 1, {255, 255, 255, 255}});
    };
  }
  void finish() {
    // Gives up after 30 frames, so a queue that never empties fails the test.
    for (int i = 0; i < 30 && holder->IsRenderPlaying(); ++i) frame();
    EXPECT_FALSE(holder->IsRenderPlaying());
  }
};

}  // namespace

TEST_F(CameraHolder, DrawsOneAfterTheOtherWhatIsStillWanted) {
  const auto gone = picture();
  holder->RequestFull(first, draw("a"));
  holder->RequestFull(second, draw("old"));
  holder->RequestFull(gone, draw("gone"));
  holder->RequestFull(second, draw("broken"));
  holder->RequestFull(second, draw("new"));
  // Destroyed before its turn, so "gone" is never drawn; "old" and "broken" are overtaken by "new"
  // on the same picture.
  gone->object()->destroy();
  frame();
  EXPECT_EQ(log, "a");
  finish();
  EXPECT_EQ(takeLog(), "a, new");
  EXPECT_EQ(first->texture(), drawn["a"]);
  EXPECT_EQ(second->texture(), drawn["new"]);
}

TEST_F(CameraHolder, DrawsEachLooksIconOnce) {
  holder->RequestIcon(first, "red", draw("red"));
  // The first isn't drawn yet, so this one is queued too, and takes the kept icon when its turn
  // comes.
  holder->RequestIcon(second, "red", draw("red again"));
  finish();
  EXPECT_EQ(takeLog(), "red");
  EXPECT_EQ(second->texture(), drawn["red"]);

  holder->RequestIcon(second, "blue", draw("blue"));
  EXPECT_EQ(second->texture(), nullptr);  // not the icon of whoever was there before
  // Red is kept and shows at once; the blue request loses its claim and must not replace it later.
  holder->RequestIcon(second, "red", draw("red"));
  finish();
  EXPECT_EQ(second->texture(), drawn["red"]);
}

TEST_F(CameraHolder, GoesOnAfterAFailure) {
  std::string errors;
  Log::setSink([&](Log::Level, std::string_view line) { errors += line; });
  holder->RequestFull(first, draw("broken"));
  holder->RequestFull(second, draw("next"));
  finish();
  Log::setSink({});
  EXPECT_NE(errors.find("can't draw"), errors.npos);
  EXPECT_EQ(second->texture(), drawn["next"]);
}
