/*
 * Sends queued requests one at a time and decides how each of them ends. Update starts the front
 * request when State is WAIT; Send exchanges it with the server and goes on to Succeeded or
 * Failed. A failure sets State to ERROR, which stops the queue until the request is repeated,
 * closed or dropped. A request stays in the queue while it is under way, and its callback runs
 * through Answer. A success that announces newer master tables is held back until the refresh has
 * ended, well or badly.
 */
#include "net/bsNetClient.h"

#include "app/bsJsonForm.h"
#include "app/device/Device.h"
#include "app/scene/bsSceneManager.h"
#include "data/Received.h"
#include "data/gdUserData.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "net/RefreshMaster.h"
#include "net/bsNetDefine.h"
#include "net/bsNetworkManager.h"
#include "net/netSeq.h"
#include "protocol/Home.h"
#include "protocol/Master.h"
#include "protocol/Session.h"
#include "protocol/StatusCode.h"

using namespace eStatusCodeTable;

namespace {

bsNetworkManager& manager() { return *bsNetworkManager::Instance(); }

// By Recovery. Their requests go before all others.
void (*const recoveries[])() = {
    nullptr,
    [] { bsNetDefine::__ENV = bsNetDefine::JDG; },
    [] {
      // Each of these two goes to the very front, so the later one is sent first: auth, then
      // player.
      netSeqPlayer(nullptr, true);  // another device, or another run of the server, may have changed much
      netSeqAuth(nullptr, true);
      // A new session asks for no new day by itself. It comes last, since it is a change, and of those the
      // server knows only the newest when it is asked once more.
      netSeqBaseDate(nullptr);
    },
    [] { netSeqMaster(nullptr, true); },
    [] { netSeqBaseDate(nullptr, true); },
};

// By Closing.
constexpr struct {
  // Counts only when the request's callback returns false; after true the result is SUCCESS.
  netSequence::RESULT result;
  bsScene::ID scene;
} closings[] = {
    {netSequence::SUCCESS, bsScene::NULL_}, {netSequence::ERROR, bsScene::NULL_},
    {netSequence::RETRY, bsScene::NULL_},   {netSequence::TITLE, bsScene::TITLE},
    {netSequence::ERROR, bsScene::HOME},    {netSequence::SUCCESS, bsScene::TITLE},
};

}  // namespace

void bsNetClient::AddRequest(Request request, bool insertTop) {
  // The top may lie before a request that is already being sent, so nobody may take the front for
  // that one.
  queue_.insert(insertTop ? queue_.begin() : queue_.end(), std::move(request));
}

void bsNetClient::Update() {
  // Send has its own pointer to the request, so clearing the queue doesn't end an exchange under
  // way.
  if (State == WAIT && !queue_.empty()) sending_.run(Send(queue_.front()));
  // For one frame more, in which whoever has waited for a reply goes on.
  const auto busy = HowBusy(), shown = std::max(busy, std::exchange(busy_, busy));
  // When Waiting turns to No, this frame still shows Waiting and the next one No. The screen is
  // called only on a change.
  if (shown != indicated_) manager().screen->Indicator(indicated_ = shown);
}

// As soon as a tap has queued a request behind a poll, no second tap may send it again.
netScreen::Busy bsNetClient::HowBusy() const {
  using enum netScreen::Busy;
  // Held replies keep the player waiting even while State is WAIT, between their arrival and the
  // sending of the refresh.
  if (!held_.empty()) return Waiting;
  if (State != REQUEST) return No;
  const auto isPoll = [](const Request& request) { return request->is(Endpoint::Poll); };
  // The queue is empty here when it was cleared during an exchange. all_of would be true for it,
  // so that case is sorted out first and counts as Waiting.
  return !queue_.empty() && std::ranges::all_of(queue_, isPoll) ? InBackground : Waiting;
}

Task<> bsNetClient::Send(Request request) {
  State = REQUEST;
  // From here on ClearRequestQueue leaves this request alone; it ends by its own reply.
  request->waiting = false;
  co_await realSeconds(std::exchange(SendWaitSec, 0));
  try {
    co_await Exchange(*request);
  } catch (...) {
    reportException(request->endpoint.path);
    // Whatever was thrown becomes an ordinary failed reply, so the request still ends through
    // Failed and State doesn't stay REQUEST.
    request->reply = request->receiver.newReply();
    request->reply->SetErrorStatus(SC_ADD_PARAM_ERROR);
  }

  const auto& common = request->reply->cmnbody;
  // Comes before the check of the status, so a failed reply sets the clock too. One without a date
  // leaves it as it was.
  if (common.date != DateTime()) manager().ServerTime.SetServerTime(common.date);
  if (common.status_code != SC_OK) co_return Failed(request);
  // What waits is sent with the new tables' dates.
  if (&request->endpoint == &endpoints::Master)
    co_await RefreshMaster(static_cast<const MasterResultProtocol&>(*request->reply));
  Succeeded(request);
}

Task<> bsNetClient::Exchange(NetRequest& request) {
  auto common = CommonParam.GetCommonParam(request.is(Endpoint::WithoutCookie));
  common.headers.emplace_back("Content-Type", "application/json");
  // Perhaps only the reply was lost. By this the server knows what it has done already.
  if (request.id) common.headers.emplace_back("X-Repeats", std::to_string(request.id));
  // Set once and kept through all repeats, so X-Repeats names the first attempt. It must come
  // after the check above, or the first attempt would already name itself.
  if (!request.id) request.id = CommonParam.RequestId;
  bsJsonForm form;
  // Written anew for each attempt, so a repeat carries what the body holds by then.
  request.receiver.write(request.sent.get(), form);
  form.AddParam(common.members);

  const auto transfer = manager().http->start({.url = bsNetDefine::SERVER() + request.endpoint.path,
                                               .post = form.PopForm(),
                                               .headers = common.headers});
  const double end = Clock::get().realTime() + WWW_TIMEOUT_SEC;
  HttpReply* reply = nullptr;
  co_await until([&] { return (reply = transfer->poll()) || Clock::get().realTime() >= end; });
  if (!reply) {  // what came during the frame in which the time ran out still counts
    co_await nextFrame();
    reply = transfer->poll();
  }
  if (reply && reply->error.empty() && request.is(Endpoint::GivesCookie)) TakeCookie(*reply);
  // The reply is still null here when the time ran out.
  request.Receive(reply);
}

// Keeps only the ssid pieces: "lang=ja; ssid=1; Path=/" becomes "ssid=1". A header without one
// leaves the old cookie in place.
void bsNetClient::TakeCookie(const HttpReply& reply) {
  for (auto& [name, value] : reply.headers) {
    if (lowerCase(name) != "set-cookie") continue;
    std::string cookie;
    for (const std::string& piece : split(value, "; "))
      if (piece.starts_with("ssid=")) cookie += (cookie.empty() ? "" : "; ") + piece;
    if (!cookie.empty()) CommonParam.Cookie = cookie;
  }
}

void bsNetClient::Succeeded(Request request) {
  State = WAIT;
  std::erase(queue_, request);
  if (&request->endpoint == &endpoints::BaseDate) manager().InitLatestApiSuccessDate();

  const auto& common = request->reply->cmnbody;
  const bool dated = common.master_max_update != DateTime() && common.master_max_opdate != DateTime();
  auto& master = manager().MasterUpdateUtil;
  if (dated) master.SetRemoteLatest(common.master_max_update, common.master_max_opdate);
  // A master reply that was held would wait for yet another refresh, and the login is delivered at
  // once.
  const bool refreshes = &request->endpoint == &endpoints::Auth || &request->endpoint == &endpoints::Master;
  if (refreshes || !dated || !master.isNeedUpdateMaster()) return Deliver(*request);
  held_.push_back(request);
  // Goes to the end, so requests already queued are sent before the refresh.
  netSeqMaster(nullptr);
}

void bsNetClient::Failed(Request request) {
  State = ERROR;
  halting_ = request;
  // Must come before the reaction, since Close reads the store address that a refused reply may
  // bring.
  request->receiver.failed(*request->reply);

  const Reaction reaction = reactionTo(*request, bsSceneManager::Instance()->Current);
  if (reaction.recovery != Recovery::None) return Recover(request, reaction.recovery);
  if (!reaction.asks) return Close(request, reaction.closing);
  manager().screen->Ask(reaction.caption, reaction.text, reaction.button,
                        [this, request, closing = reaction.closing](bool tapped) {
                          if (tapped) return Close(request, closing);
                          std::erase(queue_, request);
                          // The queue may have been cleared while the dialog was open, and another
                          // request may have failed since; that one's halt must stay.
                          if (halting_ == request) ResumeRequestQueue();
                          Drop(*request);
                        });
}

void bsNetClient::Recover(const Request& request, Recovery recovery) {
  const auto kind = static_cast<std::size_t>(recovery);
  ++request->recoveries[kind];
  // Comes first, so that the queue has a front. With news failing, the recovery for a lost session
  // makes it auth, player, news, date; the loop marks auth and player and stops at news.
  Repeat(request);
  const Request next = queue_.front();
  recoveries[kind]();
  for (auto part = queue_.begin(); *part != next; ++part) {
    (*part)->isWithin = request->isWithin;
    (*part)->isWithin[kind] = true;
  }
}

void bsNetClient::Repeat(const Request& request) {
  request->result = netSequence::RETRY;
  request->waiting = true;
  // The queue may have been cleared in the meantime; then the request is put back, but not twice.
  if (std::ranges::find(queue_, request) == queue_.end()) queue_.push_front(request);
  if (halting_ == request) ResumeRequestQueue();
}

void bsNetClient::Close(const Request& request, Closing closing) {
  if (closing == Closing::Retry) return Repeat(request);
  // Empties queue_ and halting_, so request must not refer to an element of either.
  ClearRequestQueue();
  const auto& [result, scene] = closings[static_cast<std::size_t>(closing)];
  const std::string& store = gdUserData::UrlStore();
  if (closing == Closing::Store && !store.empty()) Device::get().openAddress(store);
  if (scene != bsScene::NULL_) manager().screen->LeaveTo(scene);
  request->result = Answer(*request) ? netSequence::SUCCESS : result;
}

void bsNetClient::ClearRequestQueue() {
  // Emptied before any callback runs, so what a callback queues is kept and sent.
  const auto dropped = std::exchange(queue_, {});
  ResumeRequestQueue();
  for (const Request& request : dropped) {
    if (!request->waiting) continue;
    request->reply = request->receiver.newReply();
    request->reply->SetErrorStatus(SC_WWW_ERROR);
    Drop(*request);
  }
}

void bsNetClient::ResumeRequestQueue() {
  // REQUEST stays as it is, or a second request would start beside the one under way.
  if (State == ERROR) State = WAIT;
  halting_.reset();
}

void bsNetClient::Drop(NetRequest& request) {
  Answer(request);
  request.result = netSequence::ERROR;
}

void bsNetClient::Deliver(NetRequest& request) {
  try {
    // Runs before the callback, which can thus rely on the received data. If it throws, the
    // callback runs nevertheless.
    request.receiver.received(request.sent.get(), *request.reply);
  } catch (...) {
    reportException(request.endpoint.path);
  }
  Answer(request);
  request.result = netSequence::SUCCESS;
}

bool bsNetClient::Answer(NetRequest& request) {
  // Whichever way a refresh ends, those who wait for it hear of their replies.
  if (&request.endpoint == &endpoints::Master)
    for (const Request& held : std::exchange(held_, {})) Deliver(*held);
  Log::debug("status_code=" + std::to_string(request.reply->cmnbody.status_code));
  const auto callback = std::exchange(request.callback, nullptr);  // with all that it holds
  try {
    return callback(*request.reply);
  } catch (...) {
    reportException(request.endpoint.path);
    // A callback that throws counts as one that didn't handle the reply.
    return false;
  }
}
