/*
 * Keeps a row of SoundBGMTable and plays it on a single audio object. Load picks the row, and Play
 * starts it unless the object already plays that id and isn't fading out.
 */
#include "assets/sound/bsAudioBGMController.h"

#include "app/Debug.h"
#include "tables/gdTable.h"
#include "tables/rows/SoundBGMTable.h"

void bsAudioBGMController::Load(int bgmID) {
  row_ = gdTable::Instance()->SoundBGM.Item(bgmID);
  if (!row_) return Debug::LogWarning("Load failed. bgmID:" + std::to_string(bgmID));
  bgmID_ = bgmID;
}

void bsAudioBGMController::Play() {
  const bool isOn = soundObj_.IsPlaying() && !soundObj_.IsFadeOut() && soundObj_.SoundID() == bgmID_;
  if (row_ && !isOn) soundObj_.Play(row_->sheet, row_->name, bgmID_);
}

void bsAudioBGMController::Remove() {
  Stop(0);
  row_ = nullptr;
}

void bsAudioBGMController::Stop(float fade) {
  soundObj_.Stop(fade);
  // The row stays, unlike after Remove.
  bgmID_ = 0;
}
