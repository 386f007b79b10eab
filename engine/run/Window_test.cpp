/*
 * Drives a real Window on SDL's dummy video driver and checks what reaches Input. Tests push
 * made-up events into SDL's queue through frame, which lets the window report them and then begins
 * an input frame, so touches, typings and the back key are read only after it returns. The last
 * two tests build their own Window or Engine, to check the size on the desktop and the end of the
 * main loop.
 */
#include "engine/run/Window.h"

#include <SDL.h>
#include <gmock/gmock.h>

#include "engine/base/Clock.h"
#include "engine/run/Engine.h"
#include "engine/touch/Input.h"
#include "engine/ui/Screen.h"

namespace {

// A window twice as wide as the virtual screen needs, drawn twice as large, on a display that nobody sees.
struct WindowTest : testing::Test {
  // Set before main, and for the whole process, so SDL finds it when the first Window or Engine
  // starts the video part.
  static inline const int driver = setenv("SDL_VIDEODRIVER", "dummy", 1);
  SteppedTime time;
  Clock clock{time};
  Screen screen;
  Input input;
  Window window{"test", 960, 360};

  WindowTest() { screen.resize(1920, 720); }

  void frame(std::initializer_list<SDL_Event> events = {}) {
    for (SDL_Event event : events) SDL_PushEvent(&event);
    window.reportEvents();
    input.beginFrame();
  }
  static SDL_Event click(Uint32 type, int x, int y) {
    SDL_Event event{};
    event.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = x, .y = y};
    return event;
  }
  static SDL_Event key(Uint32 type, SDL_Keycode code) {
    SDL_Event event{};
    event.key = {.type = type, .keysym = {.sym = code}};
    return event;
  }
  static SDL_Event composition(const char* text) {
    SDL_Event event{};
    event.edit.type = SDL_TEXTEDITING;
    SDL_strlcpy(event.edit.text, text, sizeof event.edit.text);
    return event;
  }
};

TEST_F(WindowTest, MouseIsAFingerOnTheVirtualScreen) {
  frame({click(SDL_MOUSEBUTTONDOWN, 240 + 15, 350)});
  ASSERT_EQ(input.touches().size(), 1u);
  // Window units are doubled and y is turned upwards. The virtual screen begins 240 units from the
  // left, so x is 2 * (255 - 240) = 30 and y is 2 * (360 - 350) = 20.
  EXPECT_EQ(input.touches()[0].position, (Vec2{30, 20}));
  frame({click(SDL_MOUSEBUTTONUP, 240 + 15, 350)});
  EXPECT_EQ(input.touches()[0].phase, Touch::Phase::Ended);
}

TEST_F(WindowTest, EscapeIsTheBackKeyUnlessAnInputMethodTookIt) {
  frame({key(SDL_KEYDOWN, SDLK_ESCAPE)});
  EXPECT_FALSE(input.backReleased());
  frame({key(SDL_KEYUP, SDLK_ESCAPE)});
  EXPECT_TRUE(input.backReleased());

  frame({composition("か")});
  // Only the release of Escape arrives, with no press before it, as when an input method used the
  // press to drop its text.
  frame({composition(""), key(SDL_KEYUP, SDLK_ESCAPE)});
  EXPECT_FALSE(input.backReleased());
}

TEST_F(WindowTest, CompositionsMayBeLong) {
  const std::string text = "きょうはとてもいいてんきですね";
  SDL_Event event{};
  // The text is 15 characters of 3 bytes, 45 in all, too long for the 32 bytes of a plain editing
  // event. Whoever receives this event frees its text with SDL_free, hence SDL_strdup. The
  // expected cursor is start + length, 4 + 3 = 7.
  event.editExt = {.type = SDL_TEXTEDITING_EXT, .text = SDL_strdup(text.c_str()), .start = 4, .length = 3};
  frame({event});
  ASSERT_EQ(input.typings().size(), 1u);
  EXPECT_EQ(input.typings()[0].text, text);
  EXPECT_EQ(input.typings()[0].cursor, 7);
  EXPECT_TRUE(SDL_GetHintBoolean(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, SDL_FALSE));
}

TEST_F(WindowTest, StandsStillWhileItIsHidden) {
  std::string log;
  const Token paused = input.paused.subscribe([&] {
    log += "paused ";
    // reportEvents waits while the window is hidden, so showing it from inside the paused signal
    // is what lets frame return.
    SDL_ShowWindow(window.native());
  });
  const Token resumed = input.resumed.subscribe([&] { log += "resumed "; });
  SDL_HideWindow(window.native());
  frame();
  EXPECT_EQ(log, "paused resumed ");

  SDL_Event close{};
  close.type = SDL_QUIT;
  SDL_PushEvent(&close);
  EXPECT_FALSE(window.reportEvents());
}

TEST(Window, FitsOnTheDesktopWithItsTitleBar) {
  setenv("SDL_VIDEODRIVER", "dummy", 1);
  constexpr int titleBar = 37, panel = 40;  // the highest of the usual desktops
  for (const int wanted : {600, 768, 2000}) {
    const Window window("test", wanted, wanted);
    SDL_Rect desktop, shown;
    SDL_GetDisplayBounds(0, &desktop);
    SDL_GetWindowPosition(window.native(), &shown.x, &shown.y);
    SDL_GetWindowSize(window.native(), &shown.w, &shown.h);
    EXPECT_EQ(shown.w, shown.h);
    // On a desktop 768 high, for example, 768 * 4 / 5 is 614: a wanted 600 must be kept whole,
    // while 2000 may shrink to between 614 and 768 - 37 - 40 = 691.
    EXPECT_GE(shown.h, std::min(wanted, desktop.h * 4 / 5));
    EXPECT_GE(shown.y, 0);
    EXPECT_LE(shown.y + titleBar + shown.h + panel, desktop.h);
  }
}

TEST(Engine, TellsOnceThatThePlayerHasLeft) {
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  for (const bool minimised : {false, true}) {
    Engine engine;
    int times = 0;
    const Token paused = Input::get().paused.subscribe([&] { ++times; });
    // Hiding already counts as leaving, so the close that follows must not raise the count to 2.
    if (minimised) SDL_HideWindow(SDL_GetWindowFromID(1));
    SDL_Event close{.type = SDL_QUIT};
    SDL_PushEvent(&close);
    engine.run();
    EXPECT_EQ(times, 1) << "minimised: " << minimised;
  }
}

}  // namespace
