/*
 * Runs a WebSocket client on top of curl's raw connection, without threads or waiting. `pump`
 * takes a `Socket` from connecting through the handshake to open, reading and writing whatever is
 * possible at the time; `update` adds the time limits and hands the queued packets to `onMessage`.
 * Failures are thrown as `LinkFailure` and caught in `guarded`, which drops the `Socket` and
 * queues a last packet. So `ws_` may be null after any step that reads, writes or checks the time,
 * and has to be tested again before its next use.
 */
#include "net/link/CWebSocket.h"

#include <curl/curl.h>

#include <chrono>
#include <deque>

#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/base/Underway.h"
#include "protocol/Framing.h"

namespace btl {
namespace {

constexpr double secondsToConnect = 30, secondsToShakeHands = 20, secondsBetweenPings = 5,
                 secondsForPong = 30;
constexpr std::size_t longestHandshake = 16 << 10;

struct LinkFailure : std::runtime_error {
  using runtime_error::runtime_error;
};

// A connection, through TLS and the proxy where they are due. Nothing in it waits.
class LinkStream {
 public:
  explicit LinkStream(const std::string& url) {
    const bool secure = url.starts_with("wss://");
    if (!secure && !url.starts_with("ws://")) throw LinkFailure("The address is neither ws nor wss");
    if (curl_url_set(url_.get(), CURLUPART_URL, ("http" + url.substr(2)).c_str(), 0) != CURLUE_OK)
      throw LinkFailure("The address can't be read");
    CURL* const easy = easy_.get();
    curl_easy_setopt(easy, CURLOPT_CURLU, url_.get());
    // curl stops once the connection, proxy and TLS are up, and leaves the bytes to
    // `curl_easy_send` and `curl_easy_recv`.
    curl_easy_setopt(easy, CURLOPT_CONNECT_ONLY, 1L);
    curl_easy_setopt(easy, CURLOPT_HTTP_VERSION, long{CURL_HTTP_VERSION_1_1});
    // The proxy has to pass the bytes through untouched even for ws, as what follows the handshake
    // isn't HTTP.
    curl_easy_setopt(easy, CURLOPT_HTTPPROXYTUNNEL, 1L);
    curl_easy_setopt(easy, CURLOPT_TCP_NODELAY, 1L);
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    if (part(CURLUPART_HOST) == "127.0.0.1")
      curl_easy_setopt(easy, CURLOPT_PROXY, "");  // no proxy reaches it
    curl_multi_add_handle(multi_.get(), easy);
  }
  // This runs before the members' own cleanup, so both handles still exist when they are parted.
  ~LinkStream() { curl_multi_remove_handle(multi_.get(), easy_.get()); }

  std::string host() const { return part(CURLUPART_HOST) + part(CURLUPART_PORT, ":"); }
  std::string resource() const { return part(CURLUPART_PATH) + part(CURLUPART_QUERY, "?"); }

  bool connects() {
    int count;
    curl_multi_perform(multi_.get(), &count);
    // The message of completion is handed out once, so this is true a single time, and the caller
    // has to note the new phase then.
    const CURLMsg* done = curl_multi_info_read(multi_.get(), &count);
    return done && passes(done->data.result);
  }
  // Takes away what has gone.
  void write(std::string& bytes) {
    // curl may take only a part. If 6 of 10 bytes go, the other 4 stay in the caller's string for
    // the next call.
    std::size_t count = 0;
    while (!bytes.empty() && passes(curl_easy_send(easy_.get(), bytes.data(), bytes.size(), &count)))
      bytes.erase(0, count);
  }
  // Empty while nothing has come; nothing at the end of the stream.
  std::optional<std::string_view> read() {
    // CURLE_AGAIN gives the empty text, while success with 0 bytes means that the other side has
    // closed. The view points into `buffer_` and holds until the next read.
    std::size_t count = 0;
    if (!passes(curl_easy_recv(easy_.get(), buffer_.data(), buffer_.size(), &count))) return "";
    return count ? std::optional(std::string_view(buffer_.data(), count)) : std::nullopt;
  }

 private:
  static bool passes(CURLcode result) {
    if (result != CURLE_OK && result != CURLE_AGAIN) throw LinkFailure(curl_easy_strerror(result));
    return result == CURLE_OK;
  }
  // A missing part gives an empty string without its separator, so an address without a port
  // yields a Host without a colon.
  std::string part(CURLUPart which, const std::string& before = {}) const {
    char* text = nullptr;
    curl_url_get(url_.get(), which, &text, 0);
    const std::unique_ptr<char, void (*)(void*)> owned(text, &curl_free);
    return text ? before + text : "";
  }

  const std::unique_ptr<CURLU, void (*)(CURLU*)> url_{curl_url(), &curl_url_cleanup};
  const std::unique_ptr<CURL, void (*)(CURL*)> easy_{curl_easy_init(), &curl_easy_cleanup};
  const std::unique_ptr<CURLM, CURLMcode (*)(CURLM*)> multi_{curl_multi_init(), &curl_multi_cleanup};
  std::array<char, 16 << 10> buffer_;
};

void checkHandshake(const std::string& head, const std::string& key) {
  const std::vector<std::string> lines = split(head, "\r\n");
  // `std::size` counts the closing null of the literal, which makes 9 and so skips the space too:
  // "HTTP/1.1 404 Not Found" leaves "404 Not Found". The minimum keeps `substr` from throwing on a
  // shorter line.
  const std::string status = lines[0].substr(std::min(lines[0].size(), std::size("HTTP/1.1")));
  if (!lines[0].starts_with("HTTP/1.")) throw LinkFailure("Unknown Error ");
  if (!status.starts_with("101"))
    throw LinkFailure("Unknown Error Status Code from Server: " + status.substr(0, 3) +
                      " and Message: " + status.substr(std::min<std::size_t>(status.size(), 4)));
  std::map<std::string, std::string> headers;
  // Names are compared in lower case because HTTP ignores their case. The status line, if it has
  // no colon, is passed over.
  for (const std::string& line : lines)
    if (const std::size_t colon = line.find(':'); colon != line.npos)
      headers[lowerCase(line.substr(0, colon))] = trim(line.substr(colon + 1));
  // A header that is missing reads as empty here and so fails the comparison.
  if (lowerCase(headers["upgrade"]) != "websocket" ||
      headers["sec-websocket-accept"] != Framing::acceptanceOf(key))
    throw LinkFailure("The server's handshake is wrong");
}

class CWebSocket_Client : public CWebSocket {
 public:
  CWebSocket_Client(std::string url, std::function<double()> seconds)
      : url_(std::move(url)), seconds_(std::move(seconds)) {}
  ~CWebSocket_Client() override { disconnect(); }

  void connect() override {
    disconnect();
    // Removes the closing packet of the link before, so that it isn't taken for the end of the new
    // one. It must come before the `Socket` is made, whose failure also queues a packet.
    pending_->clear();
    guarded([&] { ws_ = std::make_unique<Socket>(url_, seconds_() + secondsToConnect); });
    if (ws_) underway_ = Underway::note([this] { return isQuiet(); }, Underway::Lasting);
  }

  void disconnect() override {
    // This only prepares the close frame; `closed` writes it out before the `Socket` goes.
    if (isOpen()) ws_->framing.close();
    if (ws_) closed({Framing::normal, "by the game"});
    while (pending_->size() > 1) pending_->pop_front();  // the last one tells of the end
  }

  void send(std::string_view message) override {
    if (!isOpen()) return;
    ws_->framing.send(message);
    // Lets `isQuiet` ping again, since the pong to an earlier ping says nothing about the answer
    // to this message.
    ws_->quiet = Socket::Unasked;
    pump();
  }

  bool isOpen() const override { return ws_ && ws_->phase == Socket::Open; }

  void update() override {
    pump();
    if (ws_) guarded([&] { keepTime(); });
    if (ws_) ws_->quiet = Socket::Unasked;
    // A handler may empty the list or destroy the link.
    const std::weak_ptr<Messages> living = pending_;
    // The count taken beforehand bounds the loop: of 3 packets at most 3 are handed over, however
    // many the handlers' own sends read in. `living` is asked first, because `pending_` is gone
    // once a handler has destroyed the link.
    for (std::size_t left = pending_->size(); left > 0 && !living.expired() && !pending_->empty(); --left) {
      const std::string message = std::move(pending_->front());
      pending_->pop_front();
      onMessage(message);
    }
  }

 private:
  using Messages = std::deque<std::string>;
  struct Socket {
    Socket(const std::string& url, double until) : stream(url), deadline(until) {}
    LinkStream stream;
    double deadline;  // of the phase, or for the next pong
    enum { Connecting, ShakingHands, Open } phase = Connecting;
    const std::string key = Framing::newKey();
    std::string request, response;
    Framing framing{Framing::Client};
    double nextPing = 0;
    int pings = 0, pongs = 0;
    enum { Unasked, Asked } quiet = Unasked;
    // Real time for `isQuiet`, even when `seconds_` follows another clock.
    std::chrono::steady_clock::time_point heard = std::chrono::steady_clock::now();
  };

  void guarded(const auto& work) {
    try {
      work();
    } catch (const LinkFailure& failure) {
      end(PacketType::linkFailed, "-An error occured: " + std::string(failure.what()) + "\n");
    }
  }
  void end(std::string_view type, const std::string& detail) {
    // Whatever the `Socket` owns is gone from here on, so callers must not touch its stream or
    // framing afterwards.
    ws_.reset();
    pending_->push_back(toJson(CPacketCommonHeader{std::string(type), detail}));
  }
  // Taken by value, as `end` destroys the `Framing` that the reason may come from.
  void closed(Framing::Close how) {
    try {
      if (isOpen()) ws_->stream.write(ws_->framing.output());
    } catch (const LinkFailure&) {  // the farewell is only a courtesy
    }
    end(PacketType::linkClosed,
        "-WebSocket closed! Code: " + std::to_string(how.code) + " Message: " + how.message + "\n");
  }

  void pump() {
    guarded([&] {
      // A connection that has just come up goes straight on to send its request in the same call.
      if (ws_ && ws_->phase == Socket::Connecting && ws_->stream.connects()) beginHandshake();
      if (!ws_ || ws_->phase == Socket::Connecting) return;
      // What the server said last is read before a write finds out that it has gone.
      read();
      if (ws_) ws_->stream.write(isOpen() ? ws_->framing.output() : ws_->request);
    });
  }

  void beginHandshake() {
    ws_->phase = Socket::ShakingHands;
    // The handshake gets its own 20 seconds, whatever connecting has used.
    ws_->deadline = seconds_() + secondsToShakeHands;
    ws_->request = "GET " + ws_->stream.resource() + " HTTP/1.1\r\nHost: " + ws_->stream.host() +
                   "\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Key: " + ws_->key +
                   "\r\nSec-WebSocket-Version: 13\r\n\r\n";
  }

  // A server that never stops talking doesn't keep the frame from ending.
  void read() {
    // What is left beyond the limit is read by the next `pump`. `ws_` is tested each time because
    // a close frame may have ended the link.
    for (std::size_t count = 0; ws_ && count <= 2 * longestPacket;) {
      const auto bytes = ws_->stream.read();
      if (!bytes && !isOpen()) throw LinkFailure("Unknown Error ");
      if (!bytes) return closed({Framing::abnormal});
      if (bytes->empty()) return;
      count += bytes->size();
      ws_->heard = std::chrono::steady_clock::now();
      isOpen() ? takeFrames(*bytes) : takeHandshake(*bytes);
    }
  }

  void takeHandshake(std::string_view bytes) {
    // The head may come in pieces, so it is gathered until its blank line. The limit applies only
    // while that line is missing.
    const std::string& response = ws_->response += bytes;
    const std::size_t blank = response.find("\r\n\r\n");
    if (blank == response.npos && response.size() > longestHandshake) throw LinkFailure("Unknown Error ");
    if (blank == response.npos) return;
    checkHandshake(response.substr(0, blank), ws_->key);
    ws_->phase = Socket::Open;
    ws_->nextPing = seconds_() + secondsBetweenPings;
    // Frames may arrive together with the head. The 4 skips the blank line, and the phase is
    // already `Open`, so that a close frame in here is treated as one.
    takeFrames(response.substr(blank + 4));
  }

  void takeFrames(std::string_view bytes) {
    // Messages are queued before the checks below, so those received ahead of a fault or a close
    // still reach the handler.
    for (std::string& message : ws_->framing.receive(bytes)) pending_->push_back(std::move(message));
    if (ws_->framing.isBroken()) throw LinkFailure("The server's frames can't be read");
    if (const auto& how = ws_->framing.closedByPeer()) closed(*how);
  }

  void ping() {
    // Only a ping sent while none is unanswered starts the time limit. With one unanswered since
    // second 0, those at 5 and 10 leave the deadline at 30; otherwise each would put it off.
    if (ws_->framing.pongs() >= ws_->pings) ws_->deadline = seconds_() + secondsForPong;
    ++ws_->pings;
    ws_->framing.ping();
    ws_->stream.write(ws_->framing.output());
  }

  void keepTime() {
    const double now = seconds_();
    if (std::exchange(ws_->pongs, ws_->framing.pongs()) != ws_->pongs) ws_->deadline = now + secondsForPong;
    // An open link with every ping answered ignores its old deadline.
    const bool waits = !isOpen() || ws_->pongs < ws_->pings;
    if (waits && now >= ws_->deadline) throw LinkFailure("The server doesn't answer");
    if (!isOpen() || now < ws_->nextPing) return;
    // Counted from now, so a long pause is followed by one ping and not by a burst.
    ws_->nextPing = now + secondsBetweenPings;
    ping();
  }

  // Our server answers a ping after all else that is due. One that has stalled isn't waited for.
  bool isQuiet() {
    using namespace std::chrono;
    pump();
    // At most one ping for each `update` or `send`, however often this is asked.
    if (isOpen() && ws_->quiet == Socket::Unasked) {
      ws_->quiet = Socket::Asked;
      // With no ping unanswered the two seconds start at this question; otherwise they run on from
      // the last bytes heard.
      if (ws_->framing.pongs() >= ws_->pings) ws_->heard = steady_clock::now();
      guarded([&] { ping(); });
    }
    return !ws_ || (isOpen() && ws_->framing.pongs() >= ws_->pings) || steady_clock::now() > ws_->heard + 2s;
  }

  const std::string url_;
  const std::function<double()> seconds_;
  std::unique_ptr<Socket> ws_;
  // Shared only so that `update` can tell whether the link still exists.
  const std::shared_ptr<Messages> pending_ = std::make_shared<Messages>();
  // Declared last and so destroyed first, before the members that its function reads.
  Token underway_;
};

}  // namespace

std::unique_ptr<CWebSocket> CWebSocketFactory::createWebSocket(const std::string& url,
                                                               std::function<double()> seconds) {
  if (!seconds) seconds = [] { return Clock::get().realTime(); };
  return std::make_unique<CWebSocket_Client>(url, std::move(seconds));
}

}  // namespace btl
