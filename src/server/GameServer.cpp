#include "server/GameServer.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <microhttpd.h>
#include <sys/file.h>
#include <unistd.h>

#include <cstring>
#include <mutex>
#include <random>
#include <stdexcept>
#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Gzip.h"
#include "engine/data/Json.h"
#include "protocol/StatusCode.h"
#include "server/Game.h"

namespace {

constexpr std::size_t longestRequest = 1 << 20;

// Held as long as a server uses the folder.
class Lock {
 public:
  explicit Lock(const std::filesystem::path& folder) {
    createFolders(folder);
    file_ = ::open((folder / "lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
    if (file_ < 0 || ::flock(file_, LOCK_EX | LOCK_NB) != 0) {
      if (file_ >= 0) ::close(file_);
      throw std::runtime_error("another game server uses " + folder.string());
    }
  }
  ~Lock() { ::close(file_); }

 private:
  int file_;
};

}  // namespace

struct GameServer::Http {
  explicit Http(Options options);
  ~Http() { MHD_stop_daemon(daemon_); }

  void listen(const std::filesystem::path& portFile);
  MHD_Daemon* listenAt(std::uint16_t port);
  static MHD_Result receive(void* self, MHD_Connection* connection, const char* url, const char* method,
                            const char*, const char* upload, std::size_t* size, void** state);
  MHD_Result answer(MHD_Connection* connection, const server::Request& request);
  server::Reply replyTo(const server::Request& request, int fault);

  const Lock lock_;
  std::mutex mutex_;  // the game answers one request after the other
  server::World world_;
  server::Game game_;
  std::function<Fault(const std::string&)> faults_ = [](auto&) { return Fault{}; };
  MHD_Daemon* daemon_ = nullptr;
};

GameServer::Http::Http(Options options)
    : lock_(options.data),
      world_(
          options.data, options.tables ? options.tables : [](gdTable& tables) { tables.CreateRegident(); },
          std::move(options.content), options.seed ? options.seed : std::random_device()()),
      game_(world_, std::move(options.now)) {
  listen(options.data / "port");
}

// Suspended battles keep addresses of the server, so it keeps its port, unless somebody else has taken it.
void GameServer::Http::listen(const std::filesystem::path& portFile) {
  std::lock_guard guard(mutex_);
  const auto kept = parseNumber<std::uint16_t>(readText(portFile).value_or(""));
  if (kept) daemon_ = listenAt(*kept);
  if (!daemon_) daemon_ = listenAt(0);
  if (!daemon_) throw std::runtime_error("the game server finds no port");
  const std::string port = std::to_string(MHD_get_daemon_info(daemon_, MHD_DAEMON_INFO_BIND_PORT)->port);
  if (!kept) writeFile(portFile, port);
  world_.address = "http://127.0.0.1:" + port + "/";
}

MHD_Daemon* GameServer::Http::listenAt(std::uint16_t port) {
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_port = htons(port);
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  const MHD_RequestCompletedCallback finished = [](void*, MHD_Connection*, void** state,
                                                   MHD_RequestTerminationCode) {
    delete static_cast<server::Request*>(*state);
  };
  return MHD_start_daemon(MHD_USE_AUTO_INTERNAL_THREAD | MHD_USE_THREAD_PER_CONNECTION, port, nullptr,
                          nullptr, &receive, this, MHD_OPTION_SOCK_ADDR,
                          reinterpret_cast<sockaddr*>(&address), MHD_OPTION_NOTIFY_COMPLETED, finished,
                          nullptr, MHD_OPTION_CONNECTION_TIMEOUT, 60u, MHD_OPTION_END);
}

// Called for the head of a request, then for each piece of its body, and once more at the end.
MHD_Result GameServer::Http::receive(void* self, MHD_Connection* connection, const char* url,
                                     const char* method, const char*, const char* upload, std::size_t* size,
                                     void** state) try {
  auto* request = static_cast<server::Request*>(*state);
  if (!request) {
    *state = request = new server::Request;
    request->path = std::string_view(url).substr(
        std::min(std::string_view(url).find_first_not_of('/'), std::strlen(url)));
    const MHD_KeyValueIterator keep = [](void* headers, MHD_ValueKind, const char* name, const char* value) {
      (*static_cast<decltype(request->headers)*>(headers))[lowerCase(name)] = value ? value : "";
      return MHD_YES;
    };
    MHD_get_connection_values(connection, MHD_HEADER_KIND, keep, &request->headers);
    return MHD_YES;
  }
  if (!*size) return static_cast<Http*>(self)->answer(connection, *request);
  if (request->body.size() + *size > longestRequest) return MHD_NO;
  if (std::string_view(method) == "POST") request->body.append(upload, *size);  // others send nothing
  *size = 0;
  return MHD_YES;
} catch (...) {
  reportException("game server");
  return MHD_NO;
}

server::Reply GameServer::Http::replyTo(const server::Request& request, int fault) {
  std::lock_guard guard(mutex_);
  if (fault) return game_.refuse(fault);
  try {
    return game_.answer(request);
  } catch (...) {
    reportException(request.path);
    return game_.refuse(eStatusCodeTable::SC_InternalServerError);
  }
}

MHD_Result GameServer::Http::answer(MHD_Connection* connection, const server::Request& request) {
  std::unique_lock guard(mutex_);
  const auto faults = faults_;
  guard.unlock();
  const Fault fault = faults(request.path);
  std::this_thread::sleep_for(fault.delay);

  const server::Reply reply = replyTo(request, fault.status);
  if (fault.reply == Fault::Drop) return MHD_NO;
  std::string body = fault.reply == Fault::Garbage ? "<html>" : reply.body;
  const auto encodings = request.headers.find("accept-encoding");
  const bool packed =
      encodings != request.headers.end() && encodings->second.find("gzip") != std::string::npos;
  if (packed) body = textOf(gzip(bytesOf(body)));

  struct Cut {
    std::string body;
    static ssize_t read(void* self, std::uint64_t at, char* to, std::size_t most) {
      const std::string& body = static_cast<Cut*>(self)->body;
      if (at >= body.size() / 2) return MHD_CONTENT_READER_END_WITH_ERROR;
      return static_cast<ssize_t>(body.copy(to, std::min(most, body.size() / 2 - at), at));
    }
  };
  const std::unique_ptr<MHD_Response, void (*)(MHD_Response*)> response(
      fault.reply == Fault::Cut
          ? MHD_create_response_from_callback(body.size(), 4096, &Cut::read, new Cut{body},
                                              [](void* cut) { delete static_cast<Cut*>(cut); })
          : MHD_create_response_from_buffer(body.size(), body.data(), MHD_RESPMEM_MUST_COPY),
      &MHD_destroy_response);
  auto header = [&](const char* name, const std::string& value) {
    MHD_add_response_header(response.get(), name, value.c_str());
  };
  header("Content-Type", "application/json");
  header("x-status-code", std::to_string(reply.status));
  if (packed) header("Content-Encoding", "gzip");
  if (!reply.cookie.empty()) header("Set-Cookie", reply.cookie + "; Path=/; HttpOnly");
  return MHD_queue_response(connection, MHD_HTTP_OK, response.get());
}

GameServer::GameServer(Options options) : http_(std::make_unique<Http>(std::move(options))) {}
GameServer::~GameServer() = default;

const std::string& GameServer::address() const { return http_->world_.address; }

server::Content GameServer::read(const std::filesystem::path& file) {
  auto content = fromJson<server::Content>(readText(file).value_or(""));
  if (!content) throw std::runtime_error(file.string() + ": " + content.error());
  return *std::move(content);
}

DateTime GameServer::japanTime() { return SystemTime().universalTime() + TimeSpan::hours(9); }

void GameServer::setFaults(std::function<Fault(const std::string&)> faults) {
  std::lock_guard guard(http_->mutex_);
  http_->faults_ = std::move(faults);
}

void GameServer::endSessions() {
  std::lock_guard guard(http_->mutex_);
  http_->game_.endSessions();
}

void GameServer::publish(DateTime date, const std::string& changes) {
  std::lock_guard guard(http_->mutex_);
  http_->world_.publish(date, changes);
}
