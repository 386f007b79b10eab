/*
 * Checks that the settings act at once but last only when decided. The tests tap the switches as a
 * player would and read the result from gsSound and gsNotification, not from the screen. They
 * leave the screen by its button, by going back, by moving on and by a restart, and compare what
 * is off afterwards.
 */
#include <gmock/gmock.h>

#include "app/device/gsNotification.h"
#include "assets/sound/gsSound.h"
#include "engine/touch/Toggle.h"
#include "tests/tools/Playing.h"

namespace {

// In the order of the values in off(), which are matched by index. The first three are in the
// sound tab and the rest in the other.
const std::string rows[] = {"bgm", "se", "voice", "stamina", "event", "gvg", "news"};

std::string button(const std::string& row, bool on) {
  return "anchor_" + row + "_win/toggle_onoff/option_config_btn_" + (on ? "on" : "off");
}

// Those that are off, as the game has them.
std::string off() {
  const bool isOn[] = {gsSound::IsOptionBGM(),          gsSound::IsOptionSE(),
                       gsSound::IsOptionVoice(),        gsNotification::IsOptionStamina(),
                       gsNotification::IsOptionEvent(), gsNotification::IsOptionGvGBtl(),
                       gsNotification::IsOptionNews()};
  std::string all;
  // The names are joined without a gap, so bgm and gvg together give "bgmgvg", and an empty text
  // means that all are on.
  for (int i = 0; i < std::ssize(rows); ++i) all += isOn[i] ? "" : rows[i];
  return all;
}

TEST(Config, EachSwitchActsAtOnceAndAlone) {
  Playing game(Newcomer, View::UIConfigView);
  for (const std::string& row : rows) {
    // The rows from stamina on lie in the second tab, which has to be opened before they can be
    // tapped.
    if (row == "stamina") game.tap("option_lib_btn_01");
    game.tap(button(row, false));
    EXPECT_EQ(off(), row);
    if (row == "voice" || row == "news") game.look("menus/config_" + row);
    game.tap(button(row, true));
    EXPECT_EQ(off(), "");
  }
}

TEST(Config, KeepsWhatWasDecidedOverARestart) {
  Playing game(Newcomer, View::UIOptionView);
  game.tap("config_btn");
  game.tap(button("bgm", false));
  game.tap("option_lib_btn_01");
  game.tap(button("gvg", false));
  game.tap("comp_btn");
  EXPECT_EQ(game.view(), View::UIOptionView);

  game.restartLoggedIn(View::UIConfigView);
  EXPECT_EQ(off(), "bgmgvg");
  for (const std::string& row : rows) {
    if (row == "stamina") game.tap("option_lib_btn_01");
    // For a row that is off the sides swap: its on button must read false and its off button true.
    for (const bool on : {true, false})
      EXPECT_EQ(game.find(button(row, on))->get<Toggle>()->value(), on != (row == "bgm" || row == "gvg"))
          << row;
  }
}

TEST(Config, PutsBackWhatWasNotDecided) {
  Playing game(Newcomer, View::UIOptionView);
  game.tap("config_btn");
  // One switch is off for good before the real test. Putting back must therefore restore what was
  // decided last, and not simply turn everything on.
  game.tap(button("se", false));
  game.tap("comp_btn");
  const std::function<void()> exits[] = {[&] { game.back(); }, [&] { game.leave(); }};
  for (const auto& exit : exits) {
    game.open(View::UIConfigView);
    game.tap(button("bgm", false));
    game.tap(button("se", true));
    exit();
    EXPECT_EQ(off(), "se");
  }
  game.open(View::UIConfigView);
  game.tap(button("bgm", false));
  game.restartLoggedIn();  // as when the window is closed there
  EXPECT_EQ(off(), "se");
}

}  // namespace
