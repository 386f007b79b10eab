/*
 * Looks up a sound's row by its id and logs it with the volume of its kind. The public functions
 * check for an instance first, then hand the row to play(), whose result of 0 means that there was
 * no row.
 */
#include "assets/gsSound.h"

#include "app/CCountUp.h"
#include "app/Debug.h"
#include "engine/base/Format.h"
#include "tables/gdTable.h"
#include "tables/ids/eSoundSETable.h"
#include "tables/rows/SoundBGMTable.h"
#include "tables/rows/SoundQuizTable.h"
#include "tables/rows/SoundSETable.h"

gsSound::gsSound() {
  // Goes through the static PlaySE(), which checks the instance, so the callback holds no pointer
  // to this object.
  CCountUp::playTick = [] { PlaySE(Table::eSoundSETable::SE_GAGE_COUNT_UP); };
}

template <class Row>
std::uint32_t gsSound::play(const Row* row, float volume) {
  if (!row) return 0;
  Debug::Log(formatText("sound {0}/{1}, volume {2}", row->sheet, row->name, volume));
  // One counter serves all kinds of sound; counting before returning keeps 0 free for failure.
  return ++lastHandle_;
}

void gsSound::PlayBGM(int bgmID) {
  if (!Instance() || bgmID == BgmId()) return;
  // The id changes only on success, so an unknown one leaves the current music in place.
  if (Instance()->play(gdTable::Instance()->SoundBGM.Item(bgmID), Instance()->volumeBGM_) != 0)
    Instance()->bgmId_ = bgmID;
  else
    Debug::LogWarning(formatText("Load failed. bgmID:{0}", bgmID));
}

std::uint32_t gsSound::PlaySE(int seID) {
  if (!Instance() || seID == 0) return 0;
  const auto handle = Instance()->play(gdTable::Instance()->SoundSE.Item(seID), Instance()->volumeSE_);
  if (handle == 0) Debug::LogWarning(formatText("Play failed. seID:{0}", seID));
  return handle;
}

// Uses the music's table and volume but leaves bgmId_ alone.
std::uint32_t gsSound::PlayJingle(int bgm_id) {
  return Instance() ? Instance()->play(gdTable::Instance()->SoundBGM.Item(bgm_id), Instance()->volumeBGM_)
                    : 0;
}

std::uint32_t gsSound::PlayQuizVoice(int sndquiz_id) {
  return Instance()
             ? Instance()->play(gdTable::Instance()->SoundQuiz.Item(sndquiz_id), Instance()->volumeVoice_)
             : 0;
}
