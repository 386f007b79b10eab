/*
 * Follows music, tap sounds and voices through the screens of a Playing game, asking the Mixer
 * what sounds and gsSound which voice sheets are loaded.
 */
#include <gmock/gmock.h>

#include "assets/sound/SoundCategory.h"
#include "assets/sound/bsAudioManager.h"
#include "assets/sound/gsSound.h"
#include "tables/ids/Values.h"
#include "tests/tools/Playing.h"

using testing::Contains;

namespace {

TEST(Heard, AScreenHasMusicAndTapsAndItsVoicesGoWithIt) {
  Playing game(Veteran, View::UIGiftBoxView);
  EXPECT_THAT(Mixer::get().sounding(), Contains(testing::StartsWith("BGM")));
  EXPECT_FLOAT_EQ(bsAudioManager::Instance()->GetCategoryVolume(CATEGORY_BGM), 0.15f);

  game.settles = false;
  game.tap("btn_allget");
  EXPECT_THAT(Mixer::get().sounding(), Contains("SE_OK"));
  game.settles = true;
  game.answer(Playing::No);

  const auto voice = gsSound::PlayUnitVoice(12, Table::eID_UnitVoice::TitleCall, false);
  game.frames(20);
  EXPECT_TRUE(gsSound::IsPlayingVoice(voice));
  // The voice still sounds after 20 frames and must have ended by itself after 60.
  game.frames(40);
  EXPECT_FALSE(gsSound::IsPlayingVoice(voice));

  EXPECT_TRUE(gsSound::CheckSheetExistsFromUnitId(12, Table::eID_UnitVoice::TitleCall));
  game.open(View::UIDownloadView);
  EXPECT_FALSE(gsSound::CheckSheetExistsFromUnitId(12, Table::eID_UnitVoice::TitleCall));
  // The sheet was dropped with the screen that played it. Loaded again by hand, it belongs to the
  // new screen and goes when that is left.
  gsSound::AddVoiceCueSheetFromUnitId(12);
  game.leave();
  EXPECT_FALSE(gsSound::CheckSheetExistsFromUnitId(12, Table::eID_UnitVoice::TitleCall));
}

}  // namespace
