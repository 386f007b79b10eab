#pragma once
#include "app/bsServerTime.h"
#include "app/bsSingleton.h"
#include "app/save/bsMasterUpdateUtil.h"
#include "net/bsNetClient.h"
#include "net/netScreen.h"

// The way to the game server. Screens make their requests with the classes of netSeq.h.
class bsNetworkManager : public bsSingleton<bsNetworkManager> {
 public:
  bsNetworkManager();

  bsServerTime ServerTime;
  bsMasterUpdateUtil MasterUpdateUtil;
  std::unique_ptr<Http> http = Http::connected();
  std::unique_ptr<netScreen> screen;  // set by whoever shows it

  void Create();
  void Update() { client_.Update(); }  // each frame

  void Request(std::shared_ptr<NetRequest> request, bool insertTop) {
    client_.AddRequest(std::move(request), insertTop);
  }
  void ClearRequestQueue() { client_.ClearRequestQueue(); }
  void ResumeRequestQueue() { client_.ResumeRequestQueue(); }  // after a failure that halted it
  void Clear();  // all requests, and what is known of the server's tables
  bool IsRequest() const { return client_.State == bsNetClient::REQUEST; }
  void SetSendWait(double seconds) { client_.SendWaitSec = seconds; }

  void SetBackupId(std::string id) { client_.CommonParam.BackupId = std::move(id); }
  void SetPlayerID(std::uint64_t id) { client_.CommonParam.PlayerId = id; }
  void ClearCookie() { client_.CommonParam.Cookie.clear(); }
  void SetXDebugMode(bool on) { client_.CommonParam.DebugMode = on; }
  void SetDebugWaiting(bool on) { client_.CommonParam.DebugWaiting = on; }
  void SetDebugMainteMode(bool on) { client_.CommonParam.DebugMainteMode = on; }

  void InitLatestApiSuccessDate() { LatestApiSuccessDate = ServerTime.GetDataTimeNow(); }
  // Whether another day has begun since it was last asked; never before the server has told the first one.
  bool UpdateLatestApiSuccessDate();

 private:
  bsNetClient client_;
  DateTime LatestApiSuccessDate;
};
