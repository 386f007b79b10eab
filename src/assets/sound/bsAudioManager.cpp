#include "assets/sound/bsAudioManager.h"

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "tables/gdTable.h"
#include "tables/ids/eM_Resource.h"
#include "tables/rows/M_Resource.h"
#include "tables/rows/M_Sound.h"

namespace {

void configure(const std::filesystem::path& file) {
  const auto configuration = fromJson<SoundConfiguration>(readText(file).value_or(""));
  if (!configuration) Log::warning(file.string() + " is no sound configuration: " + configuration.error());
  Mixer::get().configure(configuration ? *configuration : SoundConfiguration{});
}

std::shared_ptr<const CueSheet> add(const std::string& name, const std::filesystem::path& acb,
                                    const std::filesystem::path& awb) {
  const auto sheet = CueSheet::open(acb, awb);
  if (!sheet) {
    Log::warning("the sounds of " + name + " are missing: " + sheet.error());
    return nullptr;
  }
  Mixer::get().addSheet(name, *sheet);
  return *sheet;
}

}  // namespace

void bsAudioManager::Create(std::filesystem::path builtIn) {
  StopAll(0);
  builtIn_ = std::move(builtIn);
  configure(builtIn_ / "sound/sound.acf");
  add("sys", builtIn_ / "sound/sys.acb", builtIn_ / "sound/sys.awb");
  acfState_ = ACFState_SA;
}

void bsAudioManager::Update() {
  BGM.Update(Clock::get().realFrameTime());
  SE.Update(Clock::get().realFrameTime());
}

void bsAudioManager::StopAll(float fade) {
  BGM.Stop(fade);
  SE.StopAll(fade);
}

void bsAudioManager::SetCategoryVolume(int category, float volume) {
  Mixer::get().setCategoryVolume(static_cast<std::uint8_t>(category), volume);
}

float bsAudioManager::GetCategoryVolume(int category) const {
  return Mixer::get().categoryVolume(static_cast<std::uint8_t>(category));
}

// ---- files

void bsAudioManager::ReleaseACF() {
  if (AcfState() == ACFState_None) return;
  for (const auto& row : gdTable::Instance()->Sound) Mixer::get().removeSheet(row.sheet);
  Mixer::get().configure({});
  Instance()->acfState_ = ACFState_None;
}

void bsAudioManager::ResetACF() {
  if (Instance()) Instance()->load(ACFState_SA, false);
}

void bsAudioManager::ReloadACF() {
  if (Instance()) Instance()->load(ACFState_AB, false);
}

void bsAudioManager::load(ACFState state, bool downloaded) {
  ReleaseACF();
  configure(fileOf(Table::eM_Resource::sound_acf, downloaded));
  acfState_ = state;
  addSheet(SOUND_SYS, downloaded);
}

std::shared_ptr<const CueSheet> bsAudioManager::AddCueSheet(std::uint16_t sheet_id) {
  return Instance() ? Instance()->addSheet(sheet_id, false) : nullptr;
}

void bsAudioManager::RemoveCueSheet(std::uint16_t sheet_id) {
  if (const auto* row = Instance() ? gdTable::Instance()->Sound.Item(sheet_id) : nullptr)
    Mixer::get().removeSheet(row->sheet);
}

std::shared_ptr<const CueSheet> bsAudioManager::addSheet(std::uint16_t sheet_id, bool downloaded) const {
  const auto* row = gdTable::Instance()->Sound.Item(sheet_id);
  if (!row) return nullptr;
  const auto stream = fileOf(row->awb, downloaded);
  return row->awb != 0 && stream.empty() ? nullptr : add(row->sheet, fileOf(row->acb, downloaded), stream);
}

// Empty when the tables don't lead to one.
std::filesystem::path bsAudioManager::fileOf(std::uint32_t res_id, bool downloaded) const {
  const auto* row = gdTable::Instance()->Resource.Item(res_id);
  if (!row) return {};
  return downloaded ? "" : insideFolder(builtIn_, RemoveBytes(row->path)).value_or("");
}
