/*
 * Hands out shared voice sources, one per sheet id, and loads a sheet only when nobody holds its
 * source yet. The map keeps weak pointers, so when the last holder lets go the source dies and its
 * destructor has the sheet removed.
 */
#include "game/battle/core/scene/BattleVoiceManager.h"

#include "assets/sound/bsAudioManager.h"
#include "assets/sound/gsSound.h"
#include "engine/sound/CueSheet.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Sound.h"
#include "tables/rows/M_UnitResSet.h"

namespace btl {

void BattleVoiceManager::Source::Play(int unitvoice_id) {
  if (acb_ && acb_->find(unitvoice_id)) handle_ = gsSound::PlayVoice(cue_sheet_, unitvoice_id);
}

void BattleVoiceManager::Source::Stop() {
  if (handle_) gsSound::StopVoice(std::exchange(handle_, 0), 0);
}

bool BattleVoiceManager::Source::IsPlaying() const { return handle_ && gsSound::IsPlayingVoice(handle_); }

void BattleVoiceManager::Source::Release() {
  // Taking the pointer out first makes this work once: after destroyed() has released a source,
  // its destructor finds null and removes nothing a second time.
  if (std::exchange(acb_, nullptr)) bsAudioManager::RemoveCueSheet(sheet_id_);
}

auto BattleVoiceManager::AddCueSheet(std::uint16_t sheet_id) -> std::shared_ptr<Source> {
  if (auto held = Sources_[sheet_id].lock()) return held;
  const auto* row = gdTable::Instance()->Sound.Item(sheet_id);
  auto sheet = row && row->acb ? bsAudioManager::AddCueSheet(sheet_id) : nullptr;
  if (!sheet) return nullptr;
  const auto source = std::make_shared<Source>(sheet_id, row->sheet, std::move(sheet));
  Sources_[sheet_id] = source;
  return source;
}

auto BattleVoiceManager::AddCueSheetByRessetId(std::uint32_t resset_id) -> std::shared_ptr<Source> {
  const auto* row = gdTable::Instance()->UnitResSet.Item(resset_id);
  return row && row->voice ? AddCueSheet(row->voice) : nullptr;
}

void BattleVoiceManager::destroyed() {
  // Holders may outlive the scene. Their sheets go now, and Play() on such a source then does
  // nothing.
  for (const auto& [id, source] : Sources_)
    if (const auto held = source.lock()) held->Release();
}

}  // namespace btl
