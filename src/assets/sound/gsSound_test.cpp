/*
 * Plays sounds by id through gsSound and asks the mixer which cues are heard and how loud. The
 * fixture writes small sound files into a test folder, fills the tables that lead from an id to a
 * sheet and a cue, and creates the managers on top of them. Time stands still until a test calls
 * frames(), so lengths and fades can be counted in frames of a thirtieth of a second. Tests that
 * try several sounds in turn pass each handle through said(), which stops everything before the
 * next play.
 */
#include "assets/sound/gsSound.h"

#include <gmock/gmock.h>

#include "app/CCountUp.h"
#include "app/Device_test.h"
#include "assets/sound/SoundCategory.h"
#include "assets/sound/bsAudioManager.h"
#include "assets/sound/bsButtonSE.h"
#include "data/gdParty.h"
#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataLocal.h"
#include "engine/base/Clock.h"
#include "engine/content/Resources.h"
#include "engine/sound/Tones_test.h"
#include "engine/touch/TouchRouter.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Resource.h"
#include "tables/rows/M_Sound.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/M_UnitResSet.h"
#include "tables/rows/SoundBGMTable.h"
#include "tables/rows/SoundQuizTable.h"
#include "tables/rows/SoundSETable.h"

using testing::ElementsAre;

namespace {

// Unit 1 can say cue 1. The avatar of party 1 has voice set 2, which can say cues 1 and 2.
struct Sound : testing::Test, TestSounds {
  TestDevice device;
  SteppedTime time;
  Clock clock{time};
  Mixer mixer;
  Resources resources{{folder}};

  Sound() {
    constexpr std::uint32_t second = soundRate;
    // OK lasts half a second, which is 15 calls' worth of frames(1); WIN lasts 30.
    write("sound/sys", {{"OK", 0, CATEGORY_SYSTEM_SE, second / 2},
                        {"COUNT", 0, CATEGORY_SYSTEM_SE, second / 10},
                        {"WIN", 0, CATEGORY_JINGLE, second},
                        {"THEME", 0, CATEGORY_BGM, second, true, true},
                        {"HOME", 0, CATEGORY_BGM, second, true, true}});
    write("sound/unit", {{"unit 1", 1, CATEGORY_VOICE, second / 2}});
    write("sound/avatar",
          {{"avatar 1", 1, CATEGORY_VOICE, second / 10}, {"avatar 2", 2, CATEGORY_VOICE, second / 10}});
    writeFile(folder / "sound/sound.acf", "{}");

    gdTable::CreateInstance();
    gdTable& tables = *gdTable::Instance();
    // Row 16 names a cue that the sheet lacks, so its id is known but can't be heard.
    tables.SoundSE.AddParams({{1, 0, 0, "sys", "OK"}, {15, 0, 0, "sys", "COUNT"}, {16, 0, 0, "sys", "LOST"}});
    tables.SoundBGM.AddParams({{1, 0, "sys", "THEME"}, {2, 0, "sys", "HOME"}, {16, 0, "sys", "WIN"}});
    tables.SoundQuiz.AddParam({1, 0, 2, "avatar", ""});
    tables.Resource.AddParams({{.resource_id = 10000, .path = "sound/sound.acf"},
                               {.resource_id = 1, .path = "sound/sys.acb"},
                               {.resource_id = 2, .path = "sound/sys.awb"},
                               {.resource_id = 3, .path = "sound/unit.acb"},
                               {.resource_id = 4, .path = "sound/avatar.acb.bytes"}});
    // Rows 9020 and 9030 serve the avatar voice sets 2 and 3. Row 9030 also asks for resource 77,
    // which has no row, so the cues of set 3 are refused.
    tables.Sound.AddParams(
        {{1, 1, 2, "sys"}, {10, 3, 0, "unit"}, {9020, 4, 0, "avatar"}, {9030, 4, 77, "half"}});
    tables.Unit.AddParam({.unit_id = 1, .unit_res_id = 100});
    tables.UnitResSet.AddParam({.unit_res_id = 100, .voice = 10});

    gdUserData::CreateInstance();
    gdUserData::Avatar().Add(std::vector<bsNetResCommonAvatar>{{.avatar_no = 1}});
    gdUserData::Avatar().GetAvatar(1)->avatar_config.voice_set = 2;
    gdUserData::Party().PartyList.set(gdParty({.party_id = 1, .avatar_no = 1}));

    bsAudioManager::CreateInstance();
    bsAudioManager::Instance()->Create();
    gsSound::CreateInstance();
    gsSound::Instance()->Create();
  }
  // The singletons outlive a fixture unless they are destroyed, and the next test creates its own.
  ~Sound() { bsSingletons::destroyAll(); }

  // The clock moves first, then the manager acts on the new time, then the mixer uses up the same
  // length of samples. This keeps fades and playing positions in step.
  void frames(int count) {
    while (count-- > 0) {
      time.now += 1. / 30;
      clock.beginFrame();
      bsAudioManager::Instance()->Update();
      mixer.skip(soundRate / 30);
    }
  }
  // What is heard of this play alone; nothing when it gave no handle.
  std::string said(gsSound::Handle handle) {
    // The names are read before StopAll empties the mixer. A handle of 0 gives "", while a handle
    // with nothing sounding gives "refused", so the two kinds of failure can be told apart.
    const auto names = mixer.sounding();
    bsAudioManager::Instance()->StopAll(0);
    return handle == 0 ? "" : names.empty() ? "refused" : names.back();
  }
};

TEST_F(Sound, AHandleStandsForOnePlayUntilItEnds) {
  const auto first = gsSound::PlaySE(1), second = gsSound::PlaySE(1), jingle = gsSound::PlayJingle(16);
  // Both plays are of the same cue, so stopping the first must not touch the second.
  gsSound::StopSE(first, 0);
  EXPECT_FALSE(gsSound::IsPlayingSE(first));
  // After 14 frames the half second isn't over; the 15th ends it.
  frames(14);
  EXPECT_TRUE(gsSound::IsPlayingSE(second));
  frames(1);
  EXPECT_FALSE(gsSound::IsPlayingSE(second));
  frames(1);
  // Neither an ended handle nor 0 may stop anything else, and the jingle has 14 of its 30 frames
  // left.
  gsSound::StopSE(second, 0);
  gsSound::StopSE(0, 0);
  EXPECT_TRUE(gsSound::IsPlayingSE(jingle));
  EXPECT_THAT(mixer.sounding(), ElementsAre("WIN"));
}

TEST_F(Sound, WhatHasNoRowHasNoHandle) {
  for (const auto handle : {gsSound::PlaySE(0), gsSound::PlaySE(5), gsSound::PlayJingle(9),
                            gsSound::PlayQuizVoice(0), gsSound::PlayQuizVoice(2)})
    EXPECT_EQ(handle, 0u);
  // Row 16 exists, so there is a handle although its cue is missing.
  EXPECT_EQ(said(gsSound::PlaySE(16)), "refused");
}

TEST_F(Sound, TheSameMusicGoesOnUnlessItIsFadingOut) {
  gsSound::PlayBGM(1);
  gsSound::PauseBGM(true);  // which only a new start would undo
  gsSound::PlayBGM(1);
  // An id without a row leaves the current music as it is. The level of 0 below shows that the
  // pause still holds, so the second PlayBGM(1) started nothing.
  gsSound::PlayBGM(9);
  EXPECT_EQ(gsSound::BgmId(), 1);
  EXPECT_TRUE(gsSound::IsPlayingBgm());
  EXPECT_EQ(level(), 0);

  gsSound::StopBGM(1);
  // The id is 0 as soon as a fade begins, though the music is still heard.
  EXPECT_EQ(gsSound::BgmId(), 0);
  frames(15);
  gsSound::PlayBGM(1);
  // Two seconds are longer than the old fade of one, which would have ended in silence if it had
  // gone on.
  frames(60);
  EXPECT_NEAR(level(), 1, 0.06);
  gsSound::PlayBGM(2);
  EXPECT_THAT(mixer.sounding(), ElementsAre("HOME"));
}

TEST_F(Sound, AFadeIsLinearAndKeepsItsFirstTime) {
  gsSound::PlayBGM(1);
  // 0.49 seconds are 14.7 frames. After 6 frames the level is 1 - 0.2 / 0.49, about 0.6; with the
  // later 2 seconds it would be 0.9. The music lasts through frame 14 and is gone at frame 15.
  gsSound::StopBGM(0.49f);
  gsSound::StopBGM(2);
  frames(6);
  EXPECT_NEAR(level(), 0.6, 0.05);
  frames(8);
  EXPECT_TRUE(gsSound::IsPlayingBgm());
  frames(1);
  EXPECT_FALSE(gsSound::IsPlayingBgm());
}

TEST_F(Sound, AChannelMovesItsVolumeUnlessItFadesOut) {
  bsAudioObject channel;
  EXPECT_TRUE(channel.Play("sys", "THEME", 1));
  channel.SetVolume(0.5f, 1);
  // Halfway from 1 to 0.5 is 0.75. The next update runs past the end of the move and must stay at
  // 0.5.
  channel.Update(0.5f);
  EXPECT_FLOAT_EQ(channel.GetVolume(), 0.75f);
  channel.Update(1);
  EXPECT_FLOAT_EQ(channel.GetVolume(), 0.5f);
  channel.Stop(1);
  // This is ignored during the fade: half of the remaining 0.5 is 0.25, not a value near 1.
  channel.SetVolume(1, 0);
  channel.Update(0.5f);
  EXPECT_FLOAT_EQ(channel.GetVolume(), 0.25f);
}

TEST_F(Sound, MusicIsForgottenWhenItIsRemoved) {
  bsAudioBGMController& music = bsAudioManager::Instance()->BGM;
  // Load only prepares the music, and Play starts it. After Remove there is nothing left for Play
  // to start.
  music.Load(2);
  EXPECT_FALSE(music.IsPlaying());
  music.Play();
  EXPECT_THAT(mixer.sounding(), ElementsAre("HOME"));
  music.Remove();
  music.Play();
  EXPECT_FALSE(music.IsPlaying());
}

TEST_F(Sound, EachSwitchSilencesItsOwnAndIsSaved) {
  // The volume is the one expected from default options. Music and jingles share a switch.
  const struct {
    void (*set)(bool);
    bool (*isOn)();
    std::function<void()> play;
    float volume;
  } cases[] = {
      {gsSound::SetOptionBGM, gsSound::IsOptionBGM, [] { gsSound::PlayBGM(1); }, 0.15f},
      {gsSound::SetOptionBGM, gsSound::IsOptionBGM, [] { gsSound::PlayJingle(16); }, 0.15f},
      {gsSound::SetOptionSE, gsSound::IsOptionSE, [] { gsSound::PlaySE(1); }, 0.6f},
      {gsSound::SetOptionVoice, gsSound::IsOptionVoice, [] { gsSound::PlayUnitVoice(1, 1, false); }, 1},
  };
  for (const auto& [set, isOn, play, volume] : cases) {
    set(false);
    // Clearing the options and loading them again shows that the switch was stored, not just held
    // in memory.
    gdUserData::Local().OptionInfo = {};
    gdUserData::Local().Load();
    EXPECT_FALSE(isOn());
    play();
    EXPECT_EQ(level(), 0);
    // Default options make the sound that is already playing audible again, but leave the switch
    // itself off.
    gsSound::ResetOption(gdUserDataLocal::Option{});
    EXPECT_NEAR(level(), volume, 0.06 * volume);
    EXPECT_FALSE(isOn());
    set(true);
    bsAudioManager::Instance()->StopAll(0);
    frames(1);
  }
}

TEST_F(Sound, TheRightSpeakerIsHeard) {
  EXPECT_EQ(said(gsSound::PlayUnitVoice(1, 1, true)), "unit 1");
  // Unit 1 lacks cue 2. With true the avatar speaks in its place; with false nobody does.
  EXPECT_EQ(said(gsSound::PlayUnitVoice(1, 2, true)), "avatar 2");
  EXPECT_EQ(said(gsSound::PlayUnitVoice(1, 2, false)), "");
  EXPECT_EQ(said(gsSound::PlayUnitVoice(7, 1, true)), "");
  EXPECT_EQ(said(gsSound::PlayAvatarVoice(2, 1)), "avatar 1");
  EXPECT_EQ(said(gsSound::PlayAvatarVoice(2, 3)), "refused");
  EXPECT_EQ(said(gsSound::PlayAvatarVoice(3, 1)), "refused");  // its second file has no row
  for (const int set : {-1, 0, 8}) EXPECT_EQ(said(gsSound::PlayAvatarVoice(set, 1)), "");
  EXPECT_EQ(said(gsSound::PlayQuizVoice(1)), "avatar 2");

  const bsNetResCommonUParty party{.avatar_no = 1, .unit_id4 = 1};
  // Slot -1 is the avatar and slot 3 the unit in unit_id4. Slot 2 is empty, and -2 and 4 lie
  // outside the party.
  for (const auto& [slot, heard] :
       std::map<int, std::string>{{-2, ""}, {-1, "avatar 1"}, {2, ""}, {3, "unit 1"}, {4, ""}})
    EXPECT_EQ(said(gsSound::PlayPartyEditVoice(party, 1, slot)), heard) << slot;
  // Here the avatar doesn't step in for the cue that the unit lacks.
  EXPECT_EQ(said(gsSound::PlayPartyEditVoice(party, 2, 3)), "");
  EXPECT_EQ(said(gsSound::PlayPartyEditVoice({}, 1, -1)), "");
}

TEST_F(Sound, OnlyTheVoiceSheetsThatItAddedAreRemoved) {
  // This sheet is added through the manager, not through gsSound, so neither removal below may
  // take it away.
  bsAudioManager::AddCueSheet(9020);
  gsSound::RemoveVoiceCueSheetFromAvatarVoiceId(2);
  const auto voice = gsSound::PlayUnitVoice(1, 1, false);
  EXPECT_TRUE(gsSound::CheckSheetExistsFromUnitId(1, 1));
  gsSound::RemoveAllVoiceCueSheet();
  // A voice that is already playing goes on after its sheet is removed.
  EXPECT_TRUE(gsSound::IsPlayingVoice(voice));
  EXPECT_FALSE(gsSound::CheckSheetExistsFromUnitId(1, 1));
  bsAudioManager::Instance()->StopAll(0);

  EXPECT_EQ(said(gsSound::PlayVoice("unit", 1)), "refused");
  EXPECT_EQ(said(gsSound::PlayVoice("avatar", 1)), "avatar 1");
  // Playing by unit adds the sheet again, whereas PlayVoice above needs it to be there.
  EXPECT_EQ(said(gsSound::PlayUnitVoice(1, 1, false)), "unit 1");
}

TEST_F(Sound, AnAvatarsVoiceCanBeThereBeforeItSpeaks) {
  EXPECT_FALSE(gsSound::CheckSheetExistsFromAvatarVoiceId(2, 1));
  gsSound::AddVoiceCueSheetFromAvatarVoiceId(2);
  EXPECT_TRUE(gsSound::CheckSheetExistsFromAvatarVoiceId(2, 1));
  // The check asks for the cue too: the sheet is there, but has no cue 3.
  EXPECT_FALSE(gsSound::CheckSheetExistsFromAvatarVoiceId(2, 3));
  gsSound::RemoveVoiceCueSheetFromAvatarVoiceId(2);
  EXPECT_FALSE(gsSound::CheckSheetExistsFromAvatarVoiceId(2, 1));
}

TEST_F(Sound, ANewConfigurationLeavesOnlyTheSystemSheet) {
  gsSound::AddVoiceCueSheetFromUnitId(1);
  bsAudioManager::ReloadACF();
  EXPECT_EQ(bsAudioManager::AcfState(), bsAudioManager::ACFState_AB);
  EXPECT_EQ(said(gsSound::PlayVoice("unit", 1)), "refused");
  // The unit's sheet was dropped by the reload and comes back on demand. The music needs no such
  // step because its sheet stays.
  EXPECT_EQ(said(gsSound::PlayUnitVoice(1, 1, false)), "unit 1");
  gsSound::PlayBGM(1);
  EXPECT_NEAR(level(), 1, 0.06);

  bsAudioManager::ResetACF();
  EXPECT_EQ(bsAudioManager::AcfState(), bsAudioManager::ACFState_SA);
  EXPECT_EQ(said(gsSound::PlaySE(1)), "OK");
  bsAudioManager::ReleaseACF();
  EXPECT_EQ(said(gsSound::PlaySE(1)), "refused");
}

TEST_F(Sound, ButtonsAndCountsHaveTheirSounds) {
  TouchRouter router;
  // The tap sounds go on working after this temporary object is gone. Tap 0 gives OK, the cue of
  // row 1, although PlaySE(0) has no sound.
  bsButtonSE().Create();
  router.onTapSe(0);
  router.onTapSe(15);
  CCountUp::playTick();
  EXPECT_THAT(mixer.sounding(), ElementsAre("OK", "COUNT", "COUNT"));
}

}  // namespace
