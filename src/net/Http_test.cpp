/*
 * Runs web requests against a small socket server on the loopback address and checks what comes
 * back. A test hands the server its raw answers in order, fetches one address after another by
 * polling, and reads the recorded requests last. The server's thread takes one connection for each
 * answer, so a test must cause exactly as many connections as it gave answers: with fewer, joining
 * the thread would wait forever.
 */
#include "net/Http.h"

#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <unistd.h>

#include <thread>

#include "engine/base/Format.h"

using testing::Contains;
using testing::HasSubstr;
using testing::Not;
using testing::Pair;

namespace {

// Answers each connection with the next of these texts, as it is, and keeps what it was asked.
class RawServer {
 public:
  explicit RawServer(std::vector<std::string> answers) {
    sockaddr_in address{
        .sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof address;
    auto* general = reinterpret_cast<sockaddr*>(&address);
    // Port 0 lets the system choose a free port, and getsockname writes it back into the address,
    // from where the url takes it.
    if (::bind(socket_, general, size) || ::listen(socket_, 5) || ::getsockname(socket_, general, &size))
      throw std::runtime_error("no port for the test");
    url = formatText("http://127.0.0.1:{0}/", ntohs(address.sin_port));
    // Listening has already begun, so a client that connects before the thread reaches accept
    // waits in the queue.
    thread_ = std::jthread([this, answers = std::move(answers)] {
      for (auto& answer : answers) serve(answer);
    });
  }
  ~RawServer() {
    if (thread_.joinable()) thread_.join();
    ::close(socket_);
  }

  std::string url;
  // Once all were answered.
  const std::vector<std::string>& asked() {
    // Joining ends all writing to the list, so it can be read without a lock. A second call would
    // throw, as the thread is no longer joinable.
    thread_.join();
    return asked_;
  }

 private:
  void serve(const std::string& answer) {
    const int connection = ::accept(socket_, nullptr, nullptr);
    std::string request(100'000, '\0');
    request.resize(::read(connection, request.data(), request.size()));
    asked_.push_back(request);
    if (::write(connection, answer.data(), answer.size()) < 0) perror("write");
    ::close(connection);
  }

  const int socket_ = ::socket(AF_INET, SOCK_STREAM, 0);
  std::vector<std::string> asked_;
  std::jthread thread_;
};

HttpReply fetch(HttpRequest request) {
  const auto http = Http::connected();
  const auto transfer = http->start(std::move(request));
  // Gives up after 5000 polls a millisecond apart, so at least five seconds.
  for (int wait = 0; wait < 5'000; ++wait) {
    if (HttpReply* reply = transfer->poll()) return *reply;
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return {.error = "never done"};
}

std::string answer(const std::string& head, const std::string& body) {
  return formatText("HTTP/1.1 {0}\r\nContent-Length: {1}\r\nConnection: close\r\n\r\n{2}", head, body.size(),
                    body);
}

}  // namespace

TEST(Http, LeavesTheReplyAsItIs) {
  const std::string elsewhere =
      answer("302 Found\r\nLocation: /other\r\nSet-Cookie: ssid=1\r\nContent-Encoding: gzip", "\x1F\x8B raw");
  // The POST uses up the first answer. The plain fetch gets the second, follows it to /other and
  // finds the third there.
  RawServer server({elsewhere, elsewhere, answer("200 OK", "there")});

  const HttpReply posted =
      fetch({.url = server.url + "api", .post = R"({"a":1})", .headers = {{"X-Model", ""}, {"X-Sim", "0"}}});
  EXPECT_EQ(posted.error, "");
  EXPECT_EQ(posted.status, 302) << "what was sent to one address doesn't go on to another";
  EXPECT_EQ(posted.body, "\x1F\x8B raw");
  EXPECT_THAT(posted.headers, Contains(Pair("Set-Cookie", "ssid=1")));

  EXPECT_EQ(fetch({.url = server.url}).body, "there");
  const auto& asked = server.asked();
  EXPECT_THAT(asked[0], HasSubstr("POST /api HTTP/1.1\r\n"));
  // A header with an empty value is sent too, not left out.
  EXPECT_THAT(asked[0], HasSubstr("\r\nX-Model:\r\nX-Sim: 0\r\n"));
  EXPECT_THAT(asked[0], testing::EndsWith("\r\n\r\n{\"a\":1}"));
  // The followed request is the third one; the cookie set by the redirect must not come along.
  EXPECT_THAT(asked[2], Not(HasSubstr("Cookie")));
}

TEST(Http, TellsWhyThereIsNoReply) {
  // In order: four bytes where three are allowed, three bytes where nine were promised, and a
  // connection closed without a word. The other addresses below never reach this server.
  RawServer server({answer("200 OK", "1234"), "HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\n123", ""});
  EXPECT_NE(fetch({.url = server.url, .most = 3}).error, "") << "too long";
  EXPECT_NE(fetch({.url = server.url}).error, "") << "cut off";
  EXPECT_NE(fetch({.url = server.url}).error, "") << "closed";
  EXPECT_NE(fetch({.url = "file:///etc/hostname"}).error, "");
  EXPECT_NE(fetch({.url = "http://127.0.0.1:1/"}).error, "");
  EXPECT_NE(fetch({.url = ""}).error, "");
}
