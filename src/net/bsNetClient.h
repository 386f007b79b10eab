#pragma once
#include <deque>

#include "app/ClassWide.h"
#include "net/NetRequest.h"
#include "net/Reaction.h"
#include "net/bsNetCommonParam.h"
#include "net/netScreen.h"

// Sends the requests one after the other. One that failed halts the queue until it is known what becomes of
// it.
class bsNetClient {
 public:
  using Request = std::shared_ptr<NetRequest>;
  static inline double& WWW_TIMEOUT_SEC = ClassWide::ofGame(60.0);

  enum STATE { WAIT, REQUEST, ERROR };
  STATE State = WAIT;
  double SendWaitSec = 0;  // before the next request only
  bsNetCommonParam CommonParam;

  void Update();  // once a frame
  void AddRequest(Request request, bool insertTop);
  // Those that still wait end with an error; one that is on its way goes on.
  void ClearRequestQueue();
  void ResumeRequestQueue();

 private:
  netScreen::Busy HowBusy() const;
  Task<> Send(Request request);
  Task<> Exchange(NetRequest& request);
  void TakeCookie(const HttpReply& reply);

  void Succeeded(Request request);
  void Failed(Request request);
  void Recover(const Request& request, Recovery recovery);
  void Close(const Request& request, Closing closing);
  void Repeat(const Request& request);
  void Drop(NetRequest& request);
  void Deliver(NetRequest& request);
  bool Answer(NetRequest& request);

  std::deque<Request> queue_;  // with the one that is being sent
  Request halting_;            // the one that failed
  std::vector<Request> held_;  // successful, but the tables must be refreshed before anybody hears of it
  netScreen::Busy busy_ = netScreen::Busy::No, indicated_ = netScreen::Busy::No;
  TaskScope sending_;
};
