#include "server/GameServer.h"

#include <gmock/gmock.h>

#include <cstdio>

#include "engine/base/Log.h"
#include "tests/TestDevice.h"
#include "tests/TestWorld.h"

using namespace testing;
using namespace std::chrono_literals;

namespace {

// What somebody outside gets to see: the headers and the body, or curl's reason.
std::string curl(const std::string& arguments) {
  std::FILE* pipe = ::popen(("curl -sSi --max-time 5 " + arguments + " 2>&1").c_str(), "r");
  std::string text;
  for (int c; (c = std::fgetc(pipe)) != EOF;) text += static_cast<char>(c);
  ::pclose(pipe);
  return text;
}

struct GameServerTest : Test {
  GameServer::Options options() {
    return {.data = device.dataFolder / "server", .content = TestWorld::content(), .tables = TestWorld::fill};
  }
  std::string regist(const GameServer& server, const std::string& more = "") {
    return curl(more + " -H 'X-Uuid: A' -d '{\"player_name\":\"Nagi\"}' " + server.address() +
                "api/player/regist.json");
  }
  std::string login(const GameServer& server, const std::string& more = "") {
    return curl(more + " -H 'X-Uuid: A' -d '{}' " + server.address() + "api/base/auth.json");
  }
  TestDevice device;
};

TEST_F(GameServerTest, AnswersFromOutside) {
  const GameServer server(options());
  EXPECT_THAT(login(server), AllOf(HasSubstr("x-status-code: 433"), HasSubstr(R"("status_code":433)")));
  regist(server);
  const std::string reply = login(server, "--compressed -H 'X-Backup-Id;'");
  EXPECT_THAT(reply, AllOf(HasSubstr("x-status-code: 200"), HasSubstr("Content-Encoding: gzip"),
                           HasSubstr(R"("status_code":200)"), HasSubstr(R"("player_id":1)")));
  const std::string cookie = reply.substr(reply.find("ssid="), 37);
  const std::string address = server.address() + "api/base/player.json";
  EXPECT_THAT(curl("-d '{}' " + address), HasSubstr("x-status-code: 435"));
  EXPECT_THAT(curl("-d '{}' -H 'Cookie: " + cookie + "' " + address), HasSubstr(R"("player_name":"Nagi")"));
  EXPECT_THAT(curl("-X PUT -d '{}' -H 'Cookie: " + cookie + "' " + address), HasSubstr("x-status-code: 400"));
  EXPECT_THAT(curl("-d '{}' " + server.address() + "/api/guild/spcard.json"),
              HasSubstr("x-status-code: 400"));
}

TEST_F(GameServerTest, KeepsItsAddress) {
  std::string address;
  {
    const GameServer server(options());
    address = server.address();
    regist(server);
    EXPECT_THROW(GameServer{options()}, std::runtime_error) << "one at a time";
  }
  const GameServer server(options());
  EXPECT_EQ(server.address(), address);
  EXPECT_THAT(login(server), HasSubstr("x-status-code: 200"));
}

TEST_F(GameServerTest, MisbehavesWhenTold) {
  GameServer server(options());
  regist(server);
  auto outcome = [&](GameServer::Fault now, const std::string& more = "") {
    server.setFaults([now](auto&) { return now; });
    return login(server, more);
  };
  EXPECT_THAT(outcome({.status = 530}),
              AllOf(HasSubstr("x-status-code: 530"), HasSubstr(R"("status_code":530)")));
  EXPECT_THAT(outcome({.delay = 300ms}, "--max-time 0.1"), HasSubstr("timed out"));
  EXPECT_THAT(outcome({.reply = GameServer::Fault::Garbage}), HasSubstr("<html>"));
  EXPECT_THAT(outcome({.reply = GameServer::Fault::Cut}),
              AllOf(HasSubstr("HTTP/1.1 200"), HasSubstr("curl: (18)")));
  EXPECT_THAT(outcome({.reply = GameServer::Fault::Drop}), HasSubstr("curl: (52)"));
  EXPECT_THAT(outcome({}), HasSubstr("x-status-code: 200"));
}

}  // namespace
