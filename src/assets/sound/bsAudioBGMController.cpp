#include "assets/sound/bsAudioBGMController.h"

#include "app/Debug.h"
#include "tables/gdTable.h"
#include "tables/rows/SoundBGMTable.h"

void bsAudioBGMController::LoadPlay(int bgmID) {
  const auto* row = gdTable::Instance()->SoundBGM.Item(bgmID);
  if (!row) return Debug::LogWarning("Load failed. bgmID:" + std::to_string(bgmID));
  bgmID_ = bgmID;
  if (soundObj_.IsPlaying() && !soundObj_.IsFadeOut() && soundObj_.SoundID() == bgmID) return;
  soundObj_.Play(row->sheet, row->name, bgmID);
}

void bsAudioBGMController::Stop(float fade) {
  soundObj_.Stop(fade);
  bgmID_ = 0;
}
