#include "data/gdUserDataLocal.h"

#include "app/device/Device.h"
#include "app/save/bsSaveLoad.h"
#include "data/gdOutGame.h"
#include "data/gdSuspendPreStaticData.h"
#include "engine/base/Files.h"

namespace {

std::string path(const char* name) { return bsSaveLoad::GetRootDirectory() + "/System/" + name; }
std::string datesPath() { return path("MasterUpdate") + Device::get().serverMark + ".dat"; }

}  // namespace

void gdUserDataLocal::Load() {
  bsSaveLoad::Load(MasterUpdateInfo, datesPath());
  bsSaveLoad::Load(UserDataInfo, path("UserData.dat"));
  bsSaveLoad::Load(OptionInfo, path("Option.dat"));
  saved_ = OptionInfo;
}

void gdUserDataLocal::SaveMasterUpdate() { bsSaveLoad::Save(MasterUpdateInfo, datesPath()); }
void gdUserDataLocal::SaveUserData() { bsSaveLoad::Save(UserDataInfo, path("UserData.dat")); }

void gdUserDataLocal::SaveOption() {
  if (OptionInfo == saved_) return;
  bsSaveLoad::Save(OptionInfo, path("Option.dat"));
  saved_ = OptionInfo;
}

void gdUserDataLocal::CacheClear() {
  for (const char* name : {"SystemData.dat", "UserData.dat", "Option.dat", "OutGame.dat"})
    removeFile(path(name));
  removeFile(datesPath());
  Suspend.Clear();
  MasterUpdateInfo = {};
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
