/*
 * Checks the handles, the current music and the log lines that stand for sounds. The fixture fills
 * small tables by hand and collects what is logged, so a test compares the exact text.
 */
#include "assets/gsSound.h"

#include <gmock/gmock.h>

#include "app/CCountUp.h"
#include "assets/bsButtonSE.h"
#include "engine/base/Log.h"
#include "engine/touch/TouchRouter.h"
#include "tables/gdTable.h"
#include "tables/rows/SoundBGMTable.h"
#include "tables/rows/SoundSETable.h"

namespace {

struct Sound : testing::Test {
  TouchRouter router;
  std::vector<std::string> lines;

  Sound() {
    // Set first, so that nothing logged later is missed.
    Log::setSink([this](auto, std::string_view line) { lines.emplace_back(line); });
    gdTable::CreateInstance();
    gsSound::CreateInstance();
    gdTable::Instance()->SoundSE.AddParam({1, 0, 0, "SYS", "OK"});
    gdTable::Instance()->SoundBGM.AddParams({{1, 0, "BGM", "THEME"}, {2, 0, "BGM", "HOME"}});
  }
  ~Sound() {
    gsSound::DestroyInstance();
    gdTable::DestroyInstance();
    // The sink holds `this`, so it must be gone before the fixture's lines are.
    Log::setSink({});
  }
};

TEST_F(Sound, PlaysWhatThereIs) {
  const auto first = gsSound::PlaySE(1), second = gsSound::PlaySE(1);
  EXPECT_NE(first, 0u);
  EXPECT_NE(second, first);
  EXPECT_EQ(gsSound::PlaySE(0), 0u);
  EXPECT_EQ(gsSound::PlaySE(5), 0u);

  gsSound::PlayBGM(1);
  gsSound::PlayBGM(9);  // there is none, so the music goes on
  EXPECT_EQ(gsSound::BgmId(), 1);
  gsSound::StopBGM(0);
  EXPECT_EQ(gsSound::BgmId(), 0);
}

TEST_F(Sound, CountsTick) {
  // The tick looks for its own id, 15, which the fixture's tables lack.
  gdTable::Instance()->SoundSE.AddParam({15, 0, 0, "SYS", "COUNT"});
  CCountUp::playTick();
  EXPECT_THAT(lines, testing::ElementsAre("sound SYS/COUNT, volume 1"));
}

TEST_F(Sound, AButtonHasItsSoundOrTheUsualOne) {
  bsButtonSE().Create();
  const struct { bool bgm, se, voice; } option{true, false, true};
  router.onTapSe(0);
  gsSound::ResetOption(option);
  router.onTapSe(1);
  // Both taps find the row with id 1. The second is still logged, at volume 0: a switch silences a
  // sound but doesn't skip it.
  EXPECT_THAT(lines, testing::ElementsAre("sound SYS/OK, volume 1", "sound SYS/OK, volume 0"));
}

}  // namespace
