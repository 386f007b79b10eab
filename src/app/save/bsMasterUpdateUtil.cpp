/*
 * Compares local with remote dates for equality, and fills in absent local ones from the saved
 * dates.
 */
#include "app/save/bsMasterUpdateUtil.h"

#include "app/Debug.h"

bool bsMasterUpdateUtil::isNeedUpdateMaster() {
  if (!local_.update) local_.update = saved_().update;
  if (!local_.opdate) local_.opdate = saved_().opdate;
  if (local_ == remote_) return false;
  Debug::Log("マスタ更新管理:マスタの更新を検知 同期が必要です。");
  return true;
}
