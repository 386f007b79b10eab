/*
 * Sets up and clears what the requests share, and notices when the server's day changes.
 */
#include "net/bsNetworkManager.h"

#include "data/gdUserData.h"
#include "data/gdUserDataLocal.h"
#include "net/bsNetUtil.h"

bsNetworkManager::bsNetworkManager()
    : MasterUpdateUtil([] {
        const auto& saved = gdUserData::Local().MasterUpdateInfo;
        return bsMasterUpdateUtil::Dates{saved.update, saved.opdate};
      }) {}

void bsNetworkManager::Create() {
  bsNetUtil::CreateDataDirectory();
  bsNetUtil::GetTerminalId();
}

void bsNetworkManager::Clear() {
  ClearRequestQueue();
  MasterUpdateUtil.Clear();
}

bool bsNetworkManager::UpdateLatestApiSuccessDate() {
  if (LatestApiSuccessDate == DateTime()) return false;
  // The stamp moves on with each call, so a new day is reported to the first caller only.
  const DateTime before = std::exchange(LatestApiSuccessDate, ServerTime.GetDataTimeNow());
  return before.parts().day != LatestApiSuccessDate.parts().day;
}
