// Listens to the game's own sounds, as the tables name them, so that what is added later is heard too.
#include <gmock/gmock.h>

#include "app/Device_test.h"
#include "assets/bundles/Packed.h"
#include "assets/bundles/bsAssetBundle.h"
#include "assets/bundles/gdResource.h"
#include "assets/sound/bsAudioManager.h"
#include "assets/sound/gsSound.h"
#include "data/gdUserDataLocal.h"
#include "engine/base/Log.h"
#include "engine/content/Resources.h"
#include "engine/sound/Tones_test.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/ids/eM_Resource.h"
#include "tables/ids/eSoundBGMTable.h"
#include "tables/ids/eSoundSETable.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/SoundBGMTable.h"
#include "tables/rows/SoundQuizTable.h"
#include "tables/rows/SoundSETable.h"

using Music = Table::eSoundBGMTable;
using Effect = Table::eSoundSETable;
using Voice = Table::eID_UnitVoice;

namespace {

// The mixer and the resources are members, so they exist before the constructor's body creates the
// singletons that use them. The tables come before the audio manager because its sheets and files
// are looked up there as soon as a test downloads.
struct AllSounds : testing::Test, TestSounds {
  TestDevice device;
  Mixer mixer;
  Resources resources{{}};

  AllSounds() {
    Packed::use();
    gdTable::CreateInstance();
    tables().CreateRegident();
    bsAssetBundle::CreateInstance();
    bsAudioManager::CreateInstance();
    bsAudioManager::Instance()->Create();
    gsSound::CreateInstance();
  }
  ~AllSounds() {
    // This runs before the members are destroyed, so channels that still play can stop on a mixer
    // that is there. ValidData is static and would outlive the test, so it is put back for the
    // next one.
    bsSingletons::destroyAll();
    bsAssetBundle::ValidData = false;
  }
  static gdTable& tables() { return *gdTable::Instance(); }
  static void download() {
    // The cache is filled before the reload, which reads from it. The reload leaves SOUND_SYS as
    // the only sheet, so tests add SOUND_COM or SOUND_QUIZ after this call.
    Packed::fillCache();
    bsAudioManager::ReloadACF();
  }

  // Hears it to its end at the full volume, and tells its length in seconds.
  double check(gsSound::Handle handle, const std::string& name, double longest) {
    // A fiftieth of a second, which is also how exact the returned length is. With a `longest` of
    // 3 the loop gives up after about 150 steps, so a cue that never ends can't hang the test.
    constexpr std::size_t step = soundRate / 50;
    float most = 0, last = 0;
    std::size_t frames = 0;
    for (; gsSound::IsPlayingSE(handle) && frames < longest * soundRate; frames += step) {
      const auto heard = hear(step);
      most = std::max(most, peak(heard));
      last = heard.back();
    }
    EXPECT_FALSE(gsSound::IsPlayingSE(handle)) << name << " is too long";
    // A refused cue or a handle of 0 is caught here: it isn't playing, so the loop never runs and
    // `most` stays 0.
    EXPECT_GT(most, 0.05) << name << " is silent";
    EXPECT_LT(most, 1) << name << " is clipped";
    EXPECT_NEAR(last, 0, 0.01) << name << " is cut off";
    gsSound::StopSE(handle, 0);
    return static_cast<double>(frames) / soundRate;
  }

  // The root of the mean square, so the sign doesn't matter: 0.5 and -0.5 give 0.5. The samples
  // must not be empty, as their number divides the sum.
  static double loudness(const std::vector<float>& samples) {
    double sum = 0;
    for (const float sample : samples) sum += sample * sample;
    return std::sqrt(sum / static_cast<double>(samples.size()));
  }
};

TEST_F(AllSounds, MusicIsLongAndLoopsWithoutAJump) {
  const auto sheet = bsAudioManager::AddCueSheet(bsAudioManager::SOUND_SYS);
  for (const auto& row : tables().SoundBGM) {
    // Only rows whose names start with BGM have to loop; the JG ones are jingles, which must end.
    if (!row.name.starts_with("BGM")) continue;
    SCOPED_TRACE(row.name);
    const Cue* cue = sheet->find(row.name);
    ASSERT_TRUE(cue);
    EXPECT_GE(cue->frames, 40u * soundRate);

    gsSound::PlayBGM(row.key);
    constexpr std::size_t around = soundRate / 100;
    for (std::size_t left = cue->frames - around, piece = 0; left > 0; left -= piece) {
      // The first piece takes the odd remainder together with a whole second, so that no short
      // scrap is judged alone. With 40.49 seconds left it is 1.49 seconds long, and 39 pieces of
      // one second follow. Below a second the piece is all that is left, so the loop reaches
      // exactly 0.
      piece = left % soundRate + std::min<std::size_t>(left / soundRate, 1) * soundRate;
      const float most = peak(hear(piece));
      EXPECT_GT(most, 0.1) << left << " frames before the end";
      EXPECT_LT(most, 1) << left << " frames before the end";
    }
    // The last hundredth of a second before the loop and the first one after it. A frame has two
    // samples, so each side takes 2 * around of them.
    const auto heard = hear(2 * around);
    const std::span seam(heard);
    EXPECT_GT(peak(seam.first(2 * around)), 0.01) << "a gap before the end";
    // The four samples are the last frame before the loop and the first after it. If the largest
    // steps on the two sides are 0.04 and 0.02, up to 0.06 is allowed here.
    EXPECT_LE(largestStep(seam.subspan(2 * around - 2, 4)),
              1.5 * std::max(largestStep(seam.first(2 * around)), largestStep(seam.last(2 * around))));
    EXPECT_TRUE(gsSound::IsPlayingBgm());
  }
}

TEST_F(AllSounds, JinglesTheInterfaceAndTheTitleNeedNoDownload) {
  for (const auto& row : tables().SoundBGM)
    if (row.name.starts_with("JG")) check(gsSound::PlayJingle(row.key), row.name, 20);
  for (const auto& row : tables().SoundSE)
    if (row.group_id == Table::eSoundSETableGroupID::RESIDENT) check(gsSound::PlaySE(row.key), row.name, 1.2);
  // These cues are played by name straight from the sheet, without a row of SoundSETable. The 1 is
  // only the id that the channel remembers and logs.
  for (const char* name : {"ac0010_0601", "ac0010_0602", "ac0020_0601", "ac0020_0602"})
    check(bsAudioManager::Instance()->SE.Play("sys", name, 1), name, 3);
}

TEST_F(AllSounds, EveryEffectOfBattlesPlaysAndLargerOnesLastLonger) {
  download();
  bsAudioManager::AddCueSheet(bsAudioManager::SOUND_COM);
  double smaller = 0;
  for (const auto& row : tables().SoundSE) {
    const double seconds = check(gsSound::PlaySE(row.key), row.name, 3);
    // Each effect is compared with the row just before it, so the table must list sizes in rising
    // order. After one of 0.4 seconds, the next size has to last longer than 0.5.
    if (row.name.ends_with("_M") || row.name.ends_with("_L")) EXPECT_GT(seconds, 1.25 * smaller) << row.name;
    smaller = seconds;
  }
}

TEST_F(AllSounds, EverySpeakerHasEveryCue) {
  download();
  bsAudioManager::AddCueSheet(bsAudioManager::SOUND_QUIZ);
  for (const auto& row : tables().SoundQuiz) check(gsSound::PlayQuizVoice(row.key), row.name, 3);

  for (int cue = 1; cue <= Voice::Zinda6; ++cue) {
    // Numbers that no cue has are skipped. The signs around the number make it match whole: "= 7,"
    // is found neither in "= 17," nor in "= 70,".
    const std::string number = "= " + std::to_string(cue) + ",";
    if (std::string_view(Voice::names).find(number) == std::string_view::npos) continue;
    for (int set = 0; set < Table::eU_AvatarVoiceSet::MAX; ++set)
      check(gsSound::PlayAvatarVoice(set, cue), "cue " + number + " set " + std::to_string(set), 3);
    for (const auto& unit : tables().Unit)
      if (!unit.library_exclusion_flag)
        check(gsSound::PlayUnitVoice(unit.unit_id, cue, false), "cue " + number + " " + unit.name1, 3);
  }
}

TEST_F(AllSounds, MusicIsHeardUnderAVoice) {
  download();
  // The reload in download() has undone the category volumes, and the balance is only meaningful
  // with those of the game.
  gsSound::ResetOption(gdUserDataLocal::Option{});
  gsSound::PlayUnitVoice(1, Voice::TitleCall, false);
  const double voice = loudness(hear(soundRate));
  // The voice has been measured alone and must be gone before the music is measured alone.
  bsAudioManager::Instance()->StopAll(0);
  for (int id = Music::BGM001_MAINTHEME; id <= Music::BGM012_GUILDBATTLE2; ++id) {
    gsSound::PlayBGM(id);
    // The ratio in decibels: a voice of 0.2 over music of 0.1 gives about 6, which is within the
    // bounds.
    EXPECT_THAT(20 * std::log10(voice / loudness(hear(2 * soundRate))),
                testing::AllOf(testing::Gt(3), testing::Lt(15)))
        << id;
  }
}

TEST_F(AllSounds, AWildBattleDoesntClip) {
  download();
  gsSound::ResetOption(gdUserDataLocal::Option{});
  bsAudioManager::AddCueSheet(bsAudioManager::SOUND_COM);
  gsSound::PlayBGM(Music::BGM008_BOSSBATTLE1);
  // Three times a second a critical blow lands with a large element, and both fighters cry out.
  for (int blow = 0; blow < 36; ++blow) {
    gsSound::PlaySE(Effect::SE_DAMAGE_GRAPPLE + blow % 8);
    gsSound::PlaySE(Effect::SE_ATTACK_CRITICAL);
    // This adds 0, 3 and so on up to 24, so it takes every third id: blow 10 plays the one 3 above
    // SE_EFF_THUNDER_L.
    gsSound::PlaySE(Effect::SE_EFF_THUNDER_L + blow % 9 * 3);
    gsSound::PlayAvatarVoice(blow % 8, Voice::AttackCritical);
    gsSound::PlayUnitVoice(static_cast<std::uint16_t>(1 + blow % 12), Voice::Damage1, false);
    // Only a third of a second is heard before the next blow, and nothing is stopped, so the tails
    // of earlier blows add to the peak.
    EXPECT_LT(peak(hear(soundRate / 3)), 1) << blow;
  }
  // One that hits a whole team.
  for (int first = 1; first <= 12; first += 6) {
    for (const int effect : {Effect::SE_ATTACK_CRITICAL, Effect::SE_DAMAGE_GRAPPLE, Effect::SE_EFF_ROCK_L})
      gsSound::PlaySE(effect);
    // Units 1 to 6 cry out at once, then 7 to 12.
    for (int unit = first; unit < first + 6; ++unit)
      gsSound::PlayUnitVoice(static_cast<std::uint16_t>(unit), Voice::Damage1, false);
    EXPECT_LT(peak(hear(soundRate)), 1) << first;
  }
}

TEST_F(AllSounds, AGarbledDownloadGoesSoThatItIsFetchedAgain) {
  download();
  const std::uint32_t garbled[] = {Table::eM_Resource::sound_acf, Table::eM_Resource::sound_com_acb};
  for (const std::uint32_t id : garbled) {
    removeFile(gdResource::GetAssetPath(id));  // a link to what all tests share
    writeFile(gdResource::GetAssetPath(id), "[{\"name\"");
  }
  // The failures below are wanted, so their messages are swallowed until the sink is reset.
  Log::setSink([](auto, auto) {});
  bsAudioManager::ReloadACF();
  EXPECT_FALSE(bsAudioManager::AddCueSheet(bsAudioManager::SOUND_COM));
  Log::setSink({});
  for (const std::uint32_t id : garbled) EXPECT_FALSE(gdResource::Exist(id)) << id;
}

}  // namespace
