/*
 * Answers HTTP on the loopback address, in a thread per connection. MHD hands the pieces of a
 * request to receive, and once it is whole, answer sends it on by its path: to the game under
 * "api/", to the switchboard as a link, or to a page or file. Requests and changes to the game
 * pass through between, which brings the hall up to the time, takes mutex_ and does the work. The
 * places, the faults and the game have a lock each.
 */
#include "server/GameServer.h"

#include <arpa/inet.h>
#include <microhttpd.h>
#include <sys/socket.h>

#include <mutex>
#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/Token.h"
#include "engine/data/Gzip.h"
#include "protocol/Framing.h"
#include "server/Dispatcher.h"
#include "server/Site.h"
#include "server/account/AccountAnswers.h"
#include "server/battle/Switchboard.h"

namespace {

using server::Request;
using Fault = GameServer::Fault;
using Values = std::map<std::string, std::string, std::less<>>;
using OwnedResponse = std::unique_ptr<MHD_Response, void (*)(MHD_Response*)>;

constexpr std::size_t longestRequest = 1 << 20;
constexpr const char* jsonType = "application/json";

// The game's own statuses travel in a header, and in the body; only those of files and pages are HTTP's.
struct Response {
  // This is the number in the status line. A login that the game refuses with 433 still goes out
  // as HTTP 200, with 433 in x-status-code.
  int http = MHD_HTTP_OK;
  server::Reply reply;
  std::string type = jsonType;
};
Response failure(int status) { return {status, {status, std::to_string(status) + "\n"}, "text/plain"}; }

// Any page in the player's browser can send to this machine, by its address or by a name that leads here.
bool isForeign(const Request& request) {
  const std::string host = lowerCase(split(request.header("host"), ":").front());
  // Origin counts by being there, even as "null". The host is compared as well, since browsers
  // don't send Origin with every request.
  return request.headers.contains("origin") || (host != "127.0.0.1" && host != "localhost");
}

// Names of headers are put in lower case, those of arguments stay as sent. When a name comes
// twice, the later value wins.
Values valuesOf(MHD_Connection* connection, MHD_ValueKind which) {
  Values values;
  const MHD_KeyValueIterator keep = [](void* to, MHD_ValueKind kind, const char* name, const char* value) {
    (*static_cast<Values*>(to))[kind == MHD_HEADER_KIND ? lowerCase(name) : name] = value ? value : "";
    return MHD_YES;
  };
  MHD_get_connection_values(connection, which, keep, &values);
  return values;
}

// Breaks off in the middle of the body.
MHD_Response* cutResponse(const std::string& whole) {
  // The response promises whole.size() bytes, but reading ends with an error after half of them:
  // of 101 bytes 50 arrive, and the client can tell that the rest is missing.
  const MHD_ContentReaderCallback read = [](void* self, std::uint64_t at, char* to,
                                            std::size_t most) -> ssize_t {
    const auto& half = *static_cast<std::string*>(self);
    if (at >= half.size()) return MHD_CONTENT_READER_END_WITH_ERROR;
    return static_cast<ssize_t>(half.copy(to, most, at));
  };
  // The half lives on the heap because it is read after this function has returned; the last
  // callback deletes it with the response.
  return MHD_create_response_from_callback(whole.size(), 4096, read,
                                           new std::string(whole, 0, whole.size() / 2),
                                           [](void* half) { delete static_cast<std::string*>(half); });
}

// The order matters: garbage is put in before packing, so it still unpacks, while a cut halves the
// bytes that really travel, packed or not. A drop makes MHD close the connection without a reply.
MHD_Result send(MHD_Connection* connection, const Request& request, Response what, const Fault& fault = {}) {
  if (fault.reply == Fault::Drop) return MHD_NO;
  std::string& body = what.reply.body;
  if (fault.reply == Fault::Garbage) body = "<html>";
  const bool packed = what.type == jsonType && request.header("accept-encoding").find("gzip") != body.npos;
  if (packed) body = textOf(gzip(bytesOf(body)));

  // MHD copies the body, which is gone when this returns. OwnedResponse lets go only of the
  // reference held here; the queued response keeps its own.
  const OwnedResponse response(
      fault.reply == Fault::Cut
          ? cutResponse(body)
          : MHD_create_response_from_buffer(body.size(), body.data(), MHD_RESPMEM_MUST_COPY),
      &MHD_destroy_response);
  auto header = [&](const char* name, const std::string& value) {
    MHD_add_response_header(response.get(), name, value.c_str());
  };
  header("Content-Type", what.type);
  header("x-status-code", std::to_string(what.reply.status));
  if (packed) header("Content-Encoding", "gzip");
  if (!what.reply.cookie.empty()) header("Set-Cookie", what.reply.cookie + "; Path=/; HttpOnly");
  return MHD_queue_response(connection, static_cast<unsigned>(what.http), response.get());
}

// Who is connected, the longest first. When places run out, one goes that has sent no whole request yet, so
// that nobody keeps the player out by holding all of them.
class Places {
 public:
  enum Use { New, Idle, Answered, Lent };  // the first go first

  void take(MHD_Connection* connection) {
    std::lock_guard guard(mutex_);
    if (places_.size() >= GameServer::mostConnections) {
      // Places stand in the order they were taken, and min_element returns the first of the
      // smallest: of Idle, New, New the second goes.
      const auto goes = std::ranges::min_element(places_, {}, &Place::use);
      ::shutdown(goes->socket, SHUT_RDWR);
      // Taken out at once to make room. The connection itself ends later in its own thread, whose
      // calls to set and leave then find nothing.
      places_.erase(goes);
    }
    places_.push_back(
        {connection, MHD_get_connection_info(connection, MHD_CONNECTION_INFO_CONNECTION_FD)->connect_fd});
  }
  void set(MHD_Connection* connection, Use use) {
    std::lock_guard guard(mutex_);
    const auto place = std::ranges::find(places_, connection, &Place::connection);
    // Lent is final: the notice that the request is finished must not turn a link back to Idle.
    if (place != places_.end() && place->use != Lent) place->use = use;
  }
  void leave(MHD_Connection* connection) {
    std::lock_guard guard(mutex_);
    std::erase_if(places_, [&](const Place& place) { return place.connection == connection; });
  }

 private:
  struct Place {
    MHD_Connection* connection;
    int socket;
    Use use = New;
  };
  std::mutex mutex_;
  std::vector<Place> places_;
};

}  // namespace

struct GameServer::Http {
  explicit Http(Options options);
  ~Http();

  void listen(const Options& options);
  bool listenAt(std::uint16_t port, std::chrono::seconds patience);
  static MHD_Result receive(void* self, MHD_Connection* connection, const char* url, const char* method,
                            const char*, const char* upload, std::size_t* size, void** state);
  MHD_Result answer(MHD_Connection* connection, const Request& request);
  MHD_Result upgrade(MHD_Connection* connection, const Request& request, const Fault& fault);
  Response replyTo(const Request& request, int fault);
  Response pageFor(const Request& request, Values query, int fault);
  void change(std::uint64_t player_id, const std::function<void(server::Call&)>& how);
  void between(const std::function<void()>& work);

  std::mutex mutex_;  // the game answers one request after the other
  const std::function<DateTime()> now_;
  server::World world_;
  server::Dispatcher game_;
  server::Switchboard switchboard_;
  std::mutex faultsMutex_;
  std::function<Fault(const std::string&)> faults_;
  Places places_;
  // Declared last, so it is destroyed first if the constructor throws: its threads use the members
  // above.
  std::unique_ptr<MHD_Daemon, void (*)(MHD_Daemon*)> daemon_{nullptr, &MHD_stop_daemon};
};

// listen comes last, since a request may arrive at once and needs every member. It uses only
// options that weren't moved from.
GameServer::Http::Http(Options options)
    : now_(std::move(options.now)),
      world_(
          options.data, options.tables ? options.tables : [](gdTable& tables) { tables.CreateRegident(); },
          std::move(options.content), options.seed ? options.seed : std::random_device()()),
      game_(world_, now_),
      switchboard_(world_, now_, [this] {
        // Takes mutex_, so nobody who holds it may wait for this to run.
        std::lock_guard guard(mutex_);
        game_.doDeeds();
      }) {
  listen(options);
}

// Who plays alone closes the server with the game, and finds the end of their guild battle at the next start.
GameServer::Http::~Http() {
  switchboard_.stop();  // the daemon doesn't stop while it has lent out a socket
  daemon_.reset();
  server::HeldHall(world_)->stop();
  // The switchboard no longer calls for deeds, so those still due are done here, without a lock,
  // as the daemon's threads have ended.
  game_.doDeeds();
}

// Suspended battles keep addresses of the server, so it keeps its port, unless somebody else has taken it.
void GameServer::Http::listen(const Options& options) {
  std::scoped_lock guard(mutex_, faultsMutex_);  // nothing is answered before the address is known
  const std::filesystem::path portFile = options.data / "port";
  const bool keeps = !options.port && !options.data.empty();
  const auto kept = keeps ? parseNumber<std::uint16_t>(readText(portFile).value_or("")) : std::nullopt;
  // With 40123 in the file that port is tried first, then options.port, which is 0 here and lets
  // the system choose. A demanded port is tried alone.
  if (!(kept && listenAt(*kept, options.patience)) && !listenAt(options.port, options.patience))
    throw std::runtime_error("the game server can't have port " + std::to_string(options.port));
  const std::string port =
      std::to_string(MHD_get_daemon_info(daemon_.get(), MHD_DAEMON_INFO_BIND_PORT)->port);
  // If the kept port was taken this time, the file still names it, and the next start tries it
  // again.
  if (keeps && !kept) writeFile(portFile, port);
  // A request that came early waits in answer for faultsMutex_, so pageFor can read the address
  // without a lock of its own.
  world_.address = "http://127.0.0.1:" + port + "/";
}

bool GameServer::Http::listenAt(std::uint16_t port, std::chrono::seconds patience) {
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_port = htons(port);
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  // receive allocates the request, and this frees it, whether it was answered or broken off;
  // deleting null does nothing.
  const MHD_RequestCompletedCallback finished = [](void* self, MHD_Connection* connection, void** state,
                                                   MHD_RequestTerminationCode) {
    static_cast<Http*>(self)->places_.set(connection, Places::Idle);
    delete static_cast<Request*>(*state);
  };
  const MHD_NotifyConnectionCallback connected = [](void* self, MHD_Connection* connection, void**,
                                                    MHD_ConnectionNotificationCode what) {
    Places& places = static_cast<Http*>(self)->places_;
    what == MHD_CONNECTION_NOTIFY_STARTED ? places.take(connection) : places.leave(connection);
  };
  // With 128 places taken, a 129th connection pushes one out, but MHD counts that one until it is
  // gone. So MHD's own limit is 256.
  constexpr unsigned leaving = mostConnections;  // those who were sent away may take a moment to go
  daemon_.reset(MHD_start_daemon(
      MHD_USE_AUTO_INTERNAL_THREAD | MHD_USE_THREAD_PER_CONNECTION | MHD_ALLOW_UPGRADE, port, nullptr,
      nullptr, &receive, this, MHD_OPTION_SOCK_ADDR, reinterpret_cast<sockaddr*>(&address),
      MHD_OPTION_NOTIFY_COMPLETED, finished, this, MHD_OPTION_NOTIFY_CONNECTION, connected, this,
      MHD_OPTION_CONNECTION_LIMIT, mostConnections + leaving, MHD_OPTION_CONNECTION_TIMEOUT,
      static_cast<unsigned>(patience.count()), MHD_OPTION_END));
  return daemon_ != nullptr;
}

// Called for the head of a request, then for each piece of its body, and once more at the end.
MHD_Result GameServer::Http::receive(void* self, MHD_Connection* connection, const char* url,
                                     const char* method, const char*, const char* upload, std::size_t* size,
                                     void** state) try {
  auto* request = static_cast<Request*>(*state);
  // The first call only sets up the request. An address ending in a slash, joined to "/api/x",
  // arrives as "//api/x" and has to mean "api/x".
  if (!request) {
    while (*url == '/') ++url;
    *state = new Request{url, valuesOf(connection, MHD_HEADER_KIND)};
    return MHD_YES;
  }
  if (!*size) return static_cast<Http*>(self)->answer(connection, *request);
  if (request->body.size() + *size > longestRequest) return MHD_NO;
  // The bytes of other methods are dropped, so a PUT reaches the game with an empty body. Setting
  // the size to 0 tells MHD that the piece is used up; otherwise it would come again.
  if (std::string_view(method) == "POST") request->body.append(upload, *size);  // others send nothing
  *size = 0;
  return MHD_YES;
} catch (...) {
  reportException("game server");
  return MHD_NO;
}

MHD_Result GameServer::Http::answer(MHD_Connection* connection, const Request& request) {
  places_.set(connection, Places::Answered);
  if (isForeign(request)) return send(connection, request, failure(MHD_HTTP_FORBIDDEN));
  // The function is copied under the lock and called without it, as it may be slow or call
  // setFaults itself.
  std::unique_lock guard(faultsMutex_);
  const auto faults = faults_;
  guard.unlock();
  const Fault fault = faults ? faults(request.path) : Fault{};
  std::this_thread::sleep_for(fault.delay);

  if (request.path.starts_with(server::Hall::linkFolder)) return upgrade(connection, request, fault);
  // A fault's status replaces the work, whereas its reply is spoiled by send after the work is
  // done: with Drop the game may have changed without the client knowing.
  return send(connection, request,
              request.path.starts_with("api/")
                  ? replyTo(request, fault.status)
                  : pageFor(request, valuesOf(connection, MHD_GET_ARGUMENT_KIND), fault.status),
              fault);
}

// The ticket is used up only when the socket has come to the switchboard.
MHD_Result GameServer::Http::upgrade(MHD_Connection* connection, const Request& request, const Fault& fault) {
  // Any fault but a delay refuses the link; one without a status gets 502, which send then spoils
  // as asked.
  if (fault.status || fault.reply)
    return send(connection, request, failure(fault.status ? fault.status : MHD_HTTP_BAD_GATEWAY), fault);
  server::HeldHall(world_)->advance(now_());
  if (!server::HeldHall(world_)->ticketWith(&server::Hall::Ticket::path, request.path))
    return send(connection, request, failure(MHD_HTTP_FORBIDDEN));
  const std::string key = request.header("sec-websocket-key");
  if (lowerCase(request.header("upgrade")) != "websocket" || key.empty() ||
      request.header("sec-websocket-version") != "13")
    return send(connection, request, failure(MHD_HTTP_BAD_REQUEST));

  // MHD calls this for the 101 reply. From then on the switchboard has the socket, until it calls
  // the closure that gives it back. The early bytes came right behind the handshake and MHD has
  // already read them; without them the first frames would be lost.
  const MHD_UpgradeHandler lend = [](void* self, MHD_Connection* connection, void* state, const char* early,
                                     std::size_t size, MHD_socket socket, MHD_UpgradeResponseHandle* lent) {
    static_cast<Http*>(self)->places_.set(connection, Places::Lent);
    static_cast<Http*>(self)->switchboard_.adopt(
        {socket, static_cast<Request*>(state)->path, {early, size}, [lent] {
           MHD_upgrade_action(lent, MHD_UPGRADE_ACTION_CLOSE);
         }});
  };
  const OwnedResponse response(MHD_create_response_for_upgrade(lend, this), &MHD_destroy_response);
  MHD_add_response_header(response.get(), "Upgrade", "websocket");
  MHD_add_response_header(response.get(), "Sec-WebSocket-Accept", Framing::acceptanceOf(key).c_str());
  return MHD_queue_response(connection, MHD_HTTP_SWITCHING_PROTOCOLS, response.get());
}

// The battles are brought up to the time first, while the game isn't locked yet.
void GameServer::Http::between(const std::function<void()>& work) {
  server::HeldHall(world_)->advance(now_());
  // Stands before the guard, so it is destroyed after it, also when work throws: mutex_ is free
  // again by then, which the switchboard's callback needs.
  const Token tell([this] { switchboard_.wake(); });
  std::lock_guard guard(mutex_);
  work();
}

Response GameServer::Http::replyTo(const Request& request, int fault) {
  Response response;
  between([&] { response.reply = fault ? game_.refuse(fault) : game_.answer(request); });
  return response;
}

// Runs without mutex_, so a file can be served while the game is busy; a page takes the lock only
// when it calls the function passed here.
Response GameServer::Http::pageFor(const Request& request, Values query, int fault) {
  if (fault) return failure(fault);
  auto page = server::pageOf({request.path, std::move(query), world_.content, world_.address,
                              [this](const auto& how) { change(0, how); }});
  if (!page) return failure(MHD_HTTP_NOT_FOUND);
  return {.reply = {MHD_HTTP_OK, std::move(page->body)}, .type = std::move(page->type)};
}

// mutex_ isn't recursive: how must not call change again, nor wait for a request to the game, or
// it waits forever.
void GameServer::Http::change(std::uint64_t player_id, const std::function<void(server::Call&)>& how) {
  between([&] { game_.change(player_id, how); });
}

GameServer::GameServer(Options options) : http_(std::make_unique<Http>(std::move(options))) {}
GameServer::~GameServer() = default;

const std::string& GameServer::address() const { return http_->world_.address; }

// Japan is nine hours ahead all year: 20:00 UTC is 05:00 there on the next day.
DateTime GameServer::japanTime() { return SystemTime().universalTime() + TimeSpan::hours(9); }

std::uint64_t GameServer::addPlayer(const std::string& uuid, const std::string& player_name) {
  std::uint64_t id = 0;
  change(0,
         [&](server::Call& call) { settle(call, {uuid}, id = server::addPlayer(call, player_name, true)); });
  return id;
}

std::uint64_t GameServer::playerOf(const std::string& uuid) {
  std::uint64_t id = 0;
  change(0, [&](server::Call& call) { id = playerOn(call.store, uuid); });
  return id;
}

void GameServer::change(std::uint64_t player_id, const std::function<void(server::Call&)>& how) {
  http_->change(player_id, how);
}

void GameServer::setChance(std::uint64_t seed) {
  std::lock_guard guard(http_->mutex_);
  http_->world_.chance.seed(seed);
}

void GameServer::setFaults(std::function<Fault(const std::string&)> faults) {
  std::lock_guard guard(http_->faultsMutex_);
  http_->faults_ = std::move(faults);
}

void GameServer::setLinkFaults(server::LinkFaults faults) {
  http_->switchboard_.setFaults(std::move(faults));
}

GameServer::Load GameServer::load() {
  const server::HeldHall hall(http_->world_);
  hall->advance(http_->now_());
  http_->switchboard_.wake();
  return {http_->switchboard_.links(), hall->rooms<server::Room>().size()};
}

void GameServer::endSessions() {
  std::lock_guard guard(http_->mutex_);
  http_->game_.endSessions();
}

void GameServer::publish(DateTime date, const std::string& changes) {
  std::lock_guard guard(http_->mutex_);
  http_->world_.publish(date, changes);
}
