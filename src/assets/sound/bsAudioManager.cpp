/*
 * Connects the tables and the files on the device with the mixer. A sheet's id leads to its row in
 * M_Sound, that row to the ids of its files, and those to paths among the downloads or among the
 * files of the game. CueSheet::open reads them, and the mixer gets the result under the row's
 * sheet name. A change of configuration first releases everything, then configures the mixer, then
 * adds SOUND_SYS again, so other sheets must be added anew.
 */
#include "assets/sound/bsAudioManager.h"

#include "assets/bundles/bsAssetBundle.h"
#include "assets/bundles/gdResource.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/content/Resources.h"
#include "engine/data/Json.h"
#include "tables/gdTable.h"
#include "tables/ids/eM_Resource.h"
#include "tables/rows/M_Resource.h"
#include "tables/rows/M_Sound.h"

namespace {

bool configure(const std::filesystem::path& file) {
  const auto configuration = fromJson<SoundConfiguration>(readText(file).value_or(""));
  if (!configuration) Log::warning(file.string() + " is no sound configuration: " + configuration.error());
  // The mixer is configured even on failure, with the defaults, so the result only tells whether
  // the file could be used.
  Mixer::get().configure(configuration ? *configuration : SoundConfiguration{});
  return static_cast<bool>(configuration);
}

std::shared_ptr<const CueSheet> add(const std::string& name, const std::filesystem::path& acb,
                                    const std::filesystem::path& awb) {
  const auto sheet = CueSheet::open(acb, awb);
  if (!sheet) {
    Log::warning("the sounds of " + name + " can't be read: " + sheet.error());
    return nullptr;
  }
  Mixer::get().addSheet(name, *sheet);
  return *sheet;
}

// Empty when the tables don't lead to one.
std::filesystem::path fileOf(std::uint32_t res_id, bool downloaded) {
  // A downloaded path is returned whether or not the file is there, so callers have to check.
  if (downloaded) return gdResource::GetAssetPath(res_id);
  const auto* row = gdTable::Instance()->Resource.Item(res_id);
  return row ? Resources::get().fileOf(bsAudioManager::RemoveBytes(row->path)).value_or("") : "";
}

std::shared_ptr<const CueSheet> addSheet(std::uint16_t sheet_id, bool downloaded) {
  const auto* row = gdTable::Instance()->Sound.Item(sheet_id);
  if (!row) return nullptr;
  const auto acb = fileOf(row->acb, downloaded), awb = fileOf(row->awb, downloaded);
  // A row with an awb of 0 has no second file, so only the first must exist. For any other number
  // both must.
  if (!exists(acb) || (row->awb != 0 && !exists(awb))) {
    // Once there are downloads, a screen has forgotten to gather it.
    Log::write(downloaded ? Log::Level::Error : Log::Level::Warning,
               "the sounds of " + row->sheet + " aren't on the device");
    return nullptr;
  }
  auto sheet = add(row->sheet, acb, awb);
  // Garbled files go, so that they are fetched again.
  if (!sheet && downloaded)
    for (const auto& file : {acb, awb}) removeFile(file);
  return sheet;
}

}  // namespace

void bsAudioManager::Create() {
  StopAll(0);
  // When the resources don't know the file, the plain path is kept, so that the warning can name
  // it.
  const auto builtIn = [](const char* path) { return Resources::get().fileOf(path).value_or(path); };
  configure(builtIn("sound/sound.acf"));
  add("sys", builtIn("sound/sys.acb"), builtIn("sound/sys.awb"));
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
  // Without an instance the state is ACFState_None too, so this also guards the use of Instance()
  // below.
  if (AcfState() == ACFState_None) return;
  // Goes through the whole table, because nobody keeps a list of the sheets that were added.
  for (const auto& row : gdTable::Instance()->Sound) Mixer::get().removeSheet(row.sheet);
  Mixer::get().configure({});
  Instance()->acfState_ = ACFState_None;
}

void bsAudioManager::ResetACF() {
  if (Instance()) Instance()->load(ACFState_SA, false);
}

void bsAudioManager::ReloadACF() {
  if (Instance()) Instance()->load(ACFState_AB, bsAssetBundle::ValidData);
}

void bsAudioManager::load(ACFState state, bool downloaded) {
  // This has to come before the new state is set, as it looks at the old one to see whether there
  // is anything to release.
  ReleaseACF();
  const auto acf = fileOf(Table::eM_Resource::sound_acf, downloaded);
  if (!configure(acf) && downloaded) removeFile(acf);  // so that it is fetched again
  acfState_ = state;
  addSheet(SOUND_SYS, downloaded);
}

// "sound/sys.acb.bytes" becomes "sound/sys.acb". Without the ending, rfind gives npos and substr
// returns the whole path.
std::string bsAudioManager::RemoveBytes(std::string path) { return path.substr(0, path.rfind(".bytes")); }

std::shared_ptr<const CueSheet> bsAudioManager::AddCueSheet(std::uint16_t sheet_id) {
  return Instance() ? addSheet(sheet_id, bsAssetBundle::ValidData) : nullptr;
}

void bsAudioManager::RemoveCueSheet(std::uint16_t sheet_id) {
  if (const auto* row = Instance() ? gdTable::Instance()->Sound.Item(sheet_id) : nullptr)
    Mixer::get().removeSheet(row->sheet);
}
