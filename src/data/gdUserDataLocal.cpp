/*
 * Reads and writes the small files under the System folder that hold the table dates, the player's
 * identity, the options and the waiting notices. File system errors are logged and swallowed here,
 * so callers go on with the values in memory. Load() has to run before LoadNotices(), which
 * compares the player's id.
 */
#include "data/gdUserDataLocal.h"

#include "app/device/Device.h"
#include "app/save/bsSaveLoad.h"
#include "data/gdOutGame.h"
#include "data/gdSuspendPreStaticData.h"
#include "data/gdUserDataGuild.h"
#include "engine/base/Log.h"

namespace {

std::string path(const char* name) { return bsSaveLoad::GetRootDirectory() + "/System/" + name; }
// A file that can't be read or replaced costs only what it keeps: the game goes on.
template <class T>
bool save(const T& data, const std::string& path) try {
  // Only errors of the file system become false; any other exception goes on to the caller.
  return bsSaveLoad::Save(data, path);
} catch (const std::filesystem::filesystem_error& error) {
  Log::error(error.what());
  return false;
}
template <class T>
void load(T& data, const std::string& path) try {
  bsSaveLoad::Load(data, path);
} catch (const std::filesystem::filesystem_error& error) {
  Log::error(error.what());
}
void remove(const std::string& path) try {
  bsSaveLoad::Delete(path);
} catch (const std::filesystem::filesystem_error& error) {
  Log::error(error.what());
}

// The id tells whose notices these are, so that another player on the same device does not get
// them.
struct Notices {
  std::uint64_t PublicID = 0;
  std::vector<gdGuildNotice> Notice;
  std::vector<gdGuildNoticeGuild> NoticeGuild;
  RECORD(Notices, PublicID, Notice, NoticeGuild)
};

// The server's mark is part of the name, so each mark has dates of its own.
std::string datesPath() { return path("MasterUpdate") + Device::get().serverMark + ".dat"; }

}  // namespace

void gdUserDataLocal::Load() {
  load(MasterUpdateInfo, datesPath());
  load(UserDataInfo, path("UserData.dat"));
  load(OptionInfo, path("Option.dat"));
  saved_ = OptionInfo;
}

void gdUserDataLocal::SaveMasterUpdate() { save(MasterUpdateInfo, datesPath()); }
void gdUserDataLocal::SaveUserData() { save(UserDataInfo, path("UserData.dat")); }

void gdUserDataLocal::SaveOption() {
  if (OptionInfo == saved_) return;
  // Remembered only once it is written: after a failure the next call still sees a difference and
  // tries again.
  if (save(OptionInfo, path("Option.dat"))) saved_ = OptionInfo;
}

void gdUserDataLocal::SaveNotices(const gdUserDataGuild& guild) {
  const auto all = [](const auto& notices) { return std::vector(notices.begin(), notices.end()); };
  save(Notices{UserDataInfo.PublicID, all(guild.Notice), all(guild.NoticeGuild)}, path("Notices.dat"));
}

void gdUserDataLocal::LoadNotices(gdUserDataGuild& guild) {
  Notices kept;
  load(kept, path("Notices.dat"));
  // If the file could not be read, kept has id 0 and no notices, so nothing is added either way.
  if (kept.PublicID != UserDataInfo.PublicID) return;
  for (const auto& notice : kept.Notice) guild.Notice.add(notice);
  for (const auto& notice : kept.NoticeGuild) guild.NoticeGuild.add(notice);
}

void gdUserDataLocal::CacheClear() {
  for (const char* name : {"SystemData.dat", "UserData.dat", "Option.dat", "OutGame.dat"}) remove(path(name));
  remove(datesPath());
  Suspend.Clear();
  MasterUpdateInfo = {};
  // Both together, or the next SaveOption() would compare with options whose file is gone.
  OptionInfo = saved_ = {};
}

void gdUserDataLocal::SaveSuspendPreStaticData(const MissionStartRequestBody& request,
                                               const MissionStartResultProtocol& response) {
  Suspend.SavePreStaticData({gdOutGame::Instance()->IsNormalMission,
                             IsAutoMode,
                             ExitBattleNextViewId,
                             MasterURL,
                             request,
                             {response}});
}
