/*
 * Drives real servers from outside, by curl and by bare sockets, and looks into them through
 * GameServer::change. GameServerTest gives each test a folder and the options of a small world;
 * Cheats adds a player who is registered, logged in and ready to start missions by requests alone.
 * In the long test, ServerProcess runs a server in a child process and kills it, while Customer
 * plays against it and keeps count of what it was told, so that both sides can be compared at the
 * end.
 */
#include "server/GameServer.h"

#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <csignal>
#include <deque>
#include <set>
#include <thread>

#include "app/Device_test.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "server/Rewards.h"
#include "server/Site.h"
#include "server/World_test.h"
#include "server/account/AccountAnswers.h"
#include "server/account/PlayRecord.h"
#include "server/items/GiftBoxAnswers.h"
#include "server/missions/MissionAnswers.h"
#include "tables/rows/M_MissionWave.h"

using namespace testing;
using namespace std::chrono_literals;

namespace {

// What somebody outside gets to see: the headers and the body, or curl's reason.
std::string curl(const std::string& arguments) {
  // The time limit stands before the arguments, so that a test can set another: curl goes by the
  // last one. Errors go into the same text, where tests look for curl's own numbers.
  std::FILE* pipe = ::popen(("curl -sSi --max-time 5 " + arguments + " 2>&1").c_str(), "r");
  std::string text;
  for (int c; (c = std::fgetc(pipe)) != EOF;) text += static_cast<char>(c);
  ::pclose(pipe);
  return text;
}

// A connection to a server's address, for what curl is too slow or too well-behaved for.
class Wire {
 public:
  // Of an address that ends in ":40123/" the part behind the last colon is read, and stoi stops at
  // the slash.
  explicit Wire(const std::string& server) {
    sockaddr_in address{
        AF_INET, htons(std::stoi(server.substr(server.rfind(':') + 1))), {htonl(INADDR_LOOPBACK)}};
    const timeval longest{.tv_sec = 30};
    ::setsockopt(socket_, SOL_SOCKET, SO_RCVTIMEO, &longest, sizeof longest);
    // A failed connection isn't reported here: what is said then goes nowhere and hear returns "",
    // which is what Customer meets when the server has been killed.
    static_cast<void>(::connect(socket_, reinterpret_cast<sockaddr*>(&address), sizeof address));
  }
  Wire(const Wire&) = delete;
  ~Wire() { ::close(socket_); }

  // A server that has hung up would otherwise end the whole test with SIGPIPE.
  void say(const std::string& text) { ::send(socket_, text.data(), text.size(), MSG_NOSIGNAL); }
  // All that comes until the server hangs up.
  std::string hear() {
    std::string text;
    char piece[4096];
    ssize_t size;
    while ((size = ::recv(socket_, piece, sizeof piece, 0)) > 0) text.append(piece, size);
    EXPECT_FALSE(size < 0 && errno == EAGAIN) << "it doesn't hang up";
    return text;
  }
  std::string hearSome() {
    char piece[4096];
    return {piece, static_cast<std::size_t>(std::max<ssize_t>(0, ::recv(socket_, piece, sizeof piece, 0)))};
  }
  // HTTP/1.0 makes the server hang up after the reply, which hear needs. The header has to be at
  // least one whole line without its line break: an empty one would end the head before
  // Content-Length.
  std::string post(const std::string& path, const std::string& header, const std::string& body = "{}") {
    say("POST /api/" + path + ".json HTTP/1.0\r\nHost: localhost\r\n" + header +
        "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body);
    return hear();
  }

 private:
  const int socket_ = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
};

// By the game's status, since HTTP says 200 for its refusals too.
bool isOk(const std::string& reply) { return reply.find("x-status-code: 200") != reply.npos; }

// A server in a process of its own, which is killed with this.
struct ServerProcess {
  explicit ServerProcess(const GameServer::Options& options) {
    EXPECT_EQ(::pipe(told), 0);
    // The parent gives up its writing end, so that reading ends if the child dies before it has an
    // address. The child goes on below and never returns from this constructor.
    if ((id = ::fork()) != 0) {
      ::close(told[1]);
      return;
    }
    ::prctl(PR_SET_PDEATHSIG, SIGKILL);
    try {
      const GameServer server(options);
      // Then it sleeps until it is killed. A child that gets past this line has failed and leaves
      // with 1.
      if (::write(told[1], server.address().data(), server.address().size()) > 0) ::pause();
    } catch (...) {
      reportException("the server's process");
    }
    std::_Exit(1);
  }
  ~ServerProcess() {
    int status = 0;
    ::kill(id, SIGKILL);
    ::waitpid(id, &status, 0);
    EXPECT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL) << "it ended by itself";
    ::close(told[0]);
  }
  // Once it has started.
  std::string address() const {
    char text[64] = {};
    return ::read(told[0], text, sizeof text - 1) > 0 ? text : throw std::runtime_error("it doesn't start");
  }
  pid_t id;
  int told[2];
};

SERVES("test/") { return server::fileOf(visit.content.folder / "open", visit.rest); }
// "test/made/tea?Who=you%21" gives "tea for you!": rest is what follows the prefix, and the query
// comes decoded, its names in the case they were sent in.
SERVES("test/made/") { return server::Page{visit.rest + " for " + visit.query.at("Who")}; }

struct GameServerTest : Test {
  // Names the same folder each time, so a second server in the same test goes on with the world of
  // the first.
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
  // The address ends in a slash already; 435 instead of 404 shows that the second one does no
  // harm.
  EXPECT_THAT(curl("-d '{}' " + server.address() + "/api/guild/spcard.json"),
              HasSubstr("x-status-code: 435"));
}

TEST_F(GameServerTest, KeepsItsAddress) {
  std::string address;
  {
    const GameServer server(options());
    address = server.address();
    regist(server);
    // The first server still has the folder; once it is gone, the next finds its port and the
    // player there.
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
  // 18 is curl's number for a transfer that ended too early, 52 below for an empty reply.
  EXPECT_THAT(outcome({.reply = GameServer::Fault::Cut}),
              AllOf(HasSubstr("HTTP/1.1 200"), HasSubstr("curl: (18)")));
  EXPECT_THAT(outcome({.reply = GameServer::Fault::Drop}), HasSubstr("curl: (52)"));
  EXPECT_THAT(outcome({}), HasSubstr("x-status-code: 200"));
}

TEST_F(GameServerTest, TakesThePortThatItIsToldOrNone) {
  // Has no folder, so it is the port and not the folder that the second can't have. A demanded
  // port has no other to fall back on.
  const GameServer first({.content = TestWorld::content(), .tables = TestWorld::fill});
  GameServer::Options same = options();
  same.port = std::stoi(first.address().substr(first.address().rfind(':') + 1));
  EXPECT_THAT([&] { GameServer{same}; }, ThrowsMessage<std::runtime_error>(HasSubstr("port")));
}

TEST_F(GameServerTest, IsClosedToPagesInABrowser) {
  GameServer server(options());
  // The last two check that a name isn't taken for another by its beginning, and that a request
  // without any Host, as HTTP/1.0 allows, is refused.
  for (const char* header : {"-H 'Origin: http://example.com'", "-H 'Origin: null'", "-H 'Host: example.com'",
                             "-H 'Host: localhost.example.com:80'", "-0 -H 'Host:'"})
    EXPECT_THAT(regist(server, header), HasSubstr(" 403 ")) << header;
  EXPECT_THAT(curl("-H 'Host: example.com' " + server.address() + "battle/master.json"), HasSubstr(" 403 "));
  EXPECT_EQ(server.playerOf("A"), 0u);
  EXPECT_TRUE(isOk(regist(server, "-H 'Host: LocalHost:1234'")));
}

TEST_F(GameServerTest, NobodyKeepsThePlayerOutByTakingAllPlaces) {
  GameServer::Options patient = options();
  // With an hour of patience no place becomes free by waiting, so only Places can make room.
  patient.patience = 1h;
  const GameServer server(patient);
  Wire known(server.address());
  known.say("GET /none HTTP/1.1\r\nHost: localhost\r\n\r\n");
  EXPECT_THAT(known.hearSome(), StartsWith("HTTP/1.1 404"));
  std::deque<Wire> slow;
  // 256 connections for 128 places, each saying the first letter of a request. After 50, 100, 150,
  // 200 and 250 a real request has to get through.
  while (slow.size() < 2 * GameServer::mostConnections) {
    slow.emplace_back(server.address()).say("P");
    if (slow.size() % 50 == 0) EXPECT_TRUE(isOk(Wire(server.address()).post("base/master", "X-Uuid: A")));
  }
  EXPECT_EQ(slow.front().hear(), "");
  slow.back().say("OST /api/base/master.json HTTP/1.0\r\nHost: localhost\r\nContent-Length: 2\r\n\r\n{}");
  EXPECT_TRUE(isOk(slow.back().hear())) << "who came last is still there";
  known.say("GET /none HTTP/1.0\r\nHost: localhost\r\n\r\n");
  EXPECT_THAT(known.hear(), HasSubstr(" 404 ")) << "who has asked for something before, too";
}

TEST_F(GameServerTest, HangsUpOnThoseWhoStall) {
  GameServer::Options hasty = options();
  hasty.patience = 1s;
  const GameServer server(hasty);
  // One says nothing, the other promises two bytes and sends one. After a second both are cut off
  // without a reply.
  Wire silent(server.address()), stalled(server.address());
  stalled.say("POST /api/base/master.json HTTP/1.1\r\nHost: localhost\r\nContent-Length: 2\r\n\r\n{");
  EXPECT_EQ(silent.hear() + stalled.hear(), "");
}

TEST_F(GameServerTest, ServesFilesAndPagesWhileTheGameIsBusy) {
  createFolders(device.dataFolder / "open" / "shelf");
  writeFile(device.dataFolder / "open" / "look.css", "p {}");
  writeFile(device.dataFolder / "closed.txt", "secret");
  GameServer::Options with = options();
  with.content.folder = device.dataFolder;
  GameServer server(with);
  // Without this option curl itself would resolve the "..", and the server would never see it.
  const auto get = [&](const char* path) { return curl("--path-as-is '" + server.address() + path + "'"); };
  // change holds the game's lock all the while, so a file or page that needed it would run into
  // curl's time limit.
  server.change(0, [&](server::Call&) {
    EXPECT_THAT(get("test/look.css"), AllOf(HasSubstr("Content-Type: text/css"), EndsWith("p {}")));
    EXPECT_THAT(get("test/made/tea?Who=you%21"), EndsWith("tea for you!"));
    for (const char* path :
         {"test/../closed.txt", "test/%2e%2e/closed.txt", "test/shelf", "test/none", "none"})
      EXPECT_THAT(get(path), StartsWith("HTTP/1.1 404")) << path;
  });
  std::string master;
  server.change(0, [&](server::Call& call) { master = call.world.battle.file(); });
  EXPECT_THAT(get("battle/master.json"), AllOf(EndsWith(master), HasSubstr("SkillSet")));
}

// A program that plays by requests alone. Mission 11 is played with party 1; mission 21 is the first lesson.
struct Cheats : GameServerTest {
  // Sets up in an order that the steps need: the tables before the server, the player before the
  // login, and the login before the avatar, whose request carries the cookie.
  Cheats() {
    GameServer::Options with = options();
    with.tables = [](gdTable& tables) {
      TestWorld::fill(tables);
      // Takes a row without its closing brace; the dates behind it, from 2020 to 2099, close the
      // row and the list.
      const auto add = [&](const char* table, const std::string& row) {
        const std::string always =
            R"(,"disp_op_date":"2020-01-01 00:00:00","disp_ed_date":"2099-01-01 00:00:00"}])";
        EXPECT_EQ(tables.Find(table)->AddParams("[{" + row + always), "");
      };
      add("MissionArea", R"("mission_area_id":2)");
      add("MissionStage", R"("mission_stage_id":21,"mission_area_id":2,"stage_num":1)");
      add("Mission", R"("mission_id":21,"mission_stage_id":21,"mission_num":1)");
      tables.MissionWave.AddParam(
          {.mission_wave_id = 211, .mission_id = 21, .difficulty = 1, .wave_num = 1, .get_player_exp = 60});
    };
    server.emplace(with);
    ask("player/regist", R"({"player_name":"ナギ"})");
    const std::string login = ask("base/auth");
    header += "\r\nCookie: " + login.substr(login.find("ssid="), 37);
    ask("avatar/create", R"({"avatar_no":1,"avatar_qel_type_id":1,"equip_id1":2,"equip_id3":6})");
  }
  std::string ask(const std::string& path, const std::string& sent = "{}") {
    return Wire(server->address()).post(path, header, sent);
  }
  bool does(const std::string& path, const std::string& sent) { return isOk(ask(path, sent)); }
  auto look(const auto& how) {
    std::optional<decltype(how(std::declval<server::Call&>()))> seen;
    server->change(server->playerOf("A"), [&](server::Call& call) { seen = how(call); });
    return *seen;
  }
  bool start(int mission, int party = 1) {
    return does("mission/start", R"({"difficulty":1,"consume_type":1,"mission_id":)" +
                                     std::to_string(mission) + R"(,"party_id":)" + std::to_string(party) +
                                     "}");
  }
  bool end(int mission, const std::string& waves, const std::string& more = "") {
    return does("mission/result", R"({"difficulty":1,"assessment_rank":5,"mission_id":)" +
                                      std::to_string(mission) + R"(,"wave_assessment_list":[)" + waves + "]" +
                                      more + "}");
  }
  static constexpr const char* bothWaves =
      R"({"mission_wave_id":111,"assessment_rank":5},{"mission_wave_id":112,"assessment_rank":5})";

  std::string header = "X-Uuid: A";
  std::optional<GameServer> server;
};

TEST_F(Cheats, APartyIsWholeAndPaidAsItSetOut) {
  server->change(server->playerOf("A"),
                 [](server::Call& call) { give(call, {.type = 1, .value = 5, .num = 1}); });
  const auto party = [&](const std::string& first) {
    return does("unit/party",
                R"({"party_id":1,"u_party":[{"party_id":1,"avatar_no":1,"unit_id1":)" + first +
                    R"(,"unit_id2":2,"unit_id3":3,"unit_id4":4},{"party_id":2,"avatar_no":1}]})");
  };
  ASSERT_TRUE(party("1"));
  EXPECT_FALSE(start(11, 2));
  ASSERT_TRUE(start(11));
  // The party is changed while the mission runs: unit 1, who set out, reaches level 2, and unit 5
  // stays at 1.
  ASSERT_TRUE(party("5"));
  ASSERT_TRUE(end(11, bothWaves));
  const auto levels = look([](server::Call& call) {
    return std::vector<int>{server::find(call.player.u_unit, 1)->lv, server::find(call.player.u_unit, 5)->lv};
  });
  EXPECT_THAT(levels, ElementsAre(2, 1));
}

TEST_F(Cheats, TheFirstLessonPaysOnceAndNeverComesBack) {
  const auto tutorial = [&](int step) {
    return does("player/tutorial", R"({"tutorial_init":)" + std::to_string(step) + "}");
  };
  const auto exp = [&] { return look([](server::Call& call) { return call.player.u_status.player_exp; }); };
  const std::string won = R"({"mission_wave_id":211,"assessment_rank":5})";
  // 60 is what wave 211 pays. Three wins still give 60 and not 180, whichever step the player goes
  // back to.
  for (const int step : {4, 9, 4}) {
    ASSERT_TRUE(tutorial(step));
    ASSERT_TRUE(start(21));
    ASSERT_TRUE(end(21, won)) << "the lesson can be played again";
    EXPECT_EQ(exp(), 60u);
    // As of a player from before it was kept.
    server->change(server->playerOf("A"), [](server::Call& call) {
      // Done only after the win at step 9, so the last win, at step 4, has to go unpaid without a
      // record of the lesson.
      if (call.player.tutorial_init == 9) call.own<server::Missions>().lesson.reset();
    });
  }
  tutorial(30), tutorial(4);
  EXPECT_EQ(look([](server::Call& call) { return int{call.player.tutorial_init}; }), 30);
}

TEST_F(Cheats, OnlyDeedsForWhichThereWasRoomAreCounted) {
  ASSERT_TRUE(start(11));
  std::string boasts;
  // The largest number of 32 bits, claimed for each of these deeds; what is counted has to stay
  // far below it.
  for (const char* deed : {"enemy_kill", "skill_finish", "atk", "heal", "support", "cmd", "extra", "max_dmg"})
    boasts += std::string(",\"mission_") + deed + "\":4294967295";
  ASSERT_TRUE(end(11, bothWaves, boasts));
  const auto play = look([](server::Call& call) { return call.own<server::PlayRecord>().u_play_main; });
  EXPECT_EQ(play.mission_enemy_kill, 2u);
  EXPECT_EQ(play.mission_skill_finish, 2u);
  EXPECT_THAT((std::vector{play.mission_atk, play.mission_heal, play.mission_support, play.mission_cmd,
                           play.mission_extra}),
              Each(Lt(1000u)));
  EXPECT_EQ(play.mission_max_dmg, 90u);
}

// Sells, buys, draws a companion and takes a gift in turn. What gets no reply is asked for once more.
struct Customer {
  enum Deed { Sale, Purchase, Draw, Gift, Deeds };
  std::string uuid, cookie;
  std::vector<std::uint64_t> gifts;
  std::array<std::uint32_t, Deeds> done{};  // as far as the server has said so
  int turn = Sale;
  std::uint64_t asked = 0, lost = 0;  // the ids of the last request, and of the one that got no reply

  void logIn(const std::string& address) {
    const std::string login = Wire(address).post("base/auth", "X-Uuid: " + uuid);
    // Without a login some header still has to be there, as post can't take an empty one.
    cookie = isOk(login) ? "Cookie: " + login.substr(login.find("ssid="), 37) : "None: 0";
  }
  // Asks for the deed whose turn it is and moves on only after a reply of 200. Until then turn and
  // done stay, so the next call sends the same wish again.
  bool goOn(const std::string& address) {
    const std::uint64_t gift = done[Gift] < gifts.size() ? gifts[done[Gift]] : 0;
    const std::pair<const char*, std::string> wishes[] = {
        {"item/sale", R"({"item_id":101,"num":1})"},
        {"shop/coin", R"({"shop_item_coin_id":1,"buy_cnt":1})"},
        {"zinda/result",
         R"({"zinda_id":2,"buy_type":1,"step":1,"buy_cnt":)" + std::to_string(done[Draw] + 1) + "}"},
        {"box/get", R"({"box_no_list":[)" + std::to_string(gift) + "]}"}};
    // If request 7 gets no reply, lost stays 7 and the next goes out as 8 with "X-Repeats: 7";
    // should that fail too, 9 repeats 7 as well. A good reply sets lost back to 0.
    std::string headers = cookie + "\r\nX-Request-Id: " + std::to_string(++asked);
    if (lost) headers += "\r\nX-Repeats: " + std::to_string(lost);
    if (!lost) lost = asked;
    const auto& [path, sent] = wishes[turn];
    if (!isOk(Wire(address).post(path, headers, sent))) return false;
    lost = 0;
    ++done[turn];
    // While gifts are left, turn goes 0, 1, 2, 3, 0. Without any the cycle is Gift long: after
    // Draw, (2 + 1) % 3 is Sale, and no box is asked for.
    turn = (turn + 1) % (done[Gift] < gifts.size() ? Deeds : Gift);
    return true;
  }
};

TEST_F(GameServerTest, LosesNothingAndHalvesNothingWhenItIsKilled) {
  constexpr std::uint32_t rounds = 12, stock = 50'000, gifts = 200;
  GameServer::Options with = options();
  with.tables = [](gdTable& tables) {
    TestWorld::fill(tables);
    tables.Find("Resource")->AddParams(R"([{"resource_id":1,"path":"banner.png"}])");
  };
  with.content.set(R"({
    "skip_tutorial": true, "u_box": [{"type": 8, "num": 1}],
    "shop_coin": [{"id": 1, "goods": [{"type": 6, "value": 102, "num": 1}], "prices": [1]}],
    "draws": [{"zinda_id": 2, "tab_type": 1, "banner": "banner", "single_flag": true, "consume_type": 1,
               "weights": [0, 1, 0, 0, 0], "pool": [2], "pickup_unit_id_list": [2], "steps": [{"price": 1}]}]})");
  Customer customers[] = {{"A"}, {"B"}};
  std::vector<std::pair<std::string, bool>> newcomers;  // and whether it said so
  std::string address;
  {
    // Closed before the rounds begin, since the folder is for one server at a time.
    GameServer server(with);
    for (Customer& customer : customers) {
      server.change(server.addPlayer(customer.uuid, "ナギ"), [&](server::Call& call) {
        auto& status = call.player.u_status;
        server::owned(call.player.u_item, 101).num = status.rovar_coin = status.free_dia = stock;
        while (customer.gifts.size() < gifts) {
          server::post(call, {.type = 11, .num = 1}, "");
          customer.gifts.push_back(call.own<server::GiftBox>().u_box.back().box_no);
        }
      });
      customer.logIn(server.address());
      EXPECT_TRUE(isOk(Wire(server.address()).post("shop/list", customer.cookie)))
          << "it opens the day's sale";
    }
  }

  const unsigned seed = std::random_device()();
  SCOPED_TRACE(seed);
  std::mt19937 chance(seed);
  for (std::uint32_t round = 0; round < rounds; ++round) {
    std::atomic<int> busy = 0;
    std::vector<std::jthread> clients;
    // Declared after clients and so destroyed first: the kill makes their requests fail, which
    // ends their loops, and only then can the jthreads be joined.
    const ServerProcess process(with);
    // Of the rounds 0 to 11, these are all but 1, 4, 7 and 10, which send no requests and kill a
    // server that may still be starting.
    if (round % 3 != 1) {  // the others die while they start
      address = process.address();
      for (Customer& customer : customers)
        clients.emplace_back([&] {
          customer.logIn(address);
          customer.goOn(address);  // however slow the machine is, each round does something
          ++busy;
          while (customer.goOn(address)) continue;
        });
      clients.emplace_back([&] {
        do {
          // Written down before it is asked for, as not told: a player may exist although the
          // reply was lost. Only this thread touches the list until it is joined.
          auto& [uuid, told] = newcomers.emplace_back(std::to_string(newcomers.size()), false);
          told = isOk(Wire(address).post("player/regist", "X-Uuid: " + uuid, R"({"player_name":"ソラ"})"));
        } while (newcomers.back().second);
      });
      while (busy < 2) std::this_thread::sleep_for(1ms);
    }
    std::this_thread::sleep_for(std::chrono::microseconds(chance() % 100'000));
  }

  GameServer server(with);
  for (Customer& customer : customers) {
    customer.logIn(server.address());
    // The first of the four settles what was lost when the last server died, if anything was, and
    // the counts then have to agree.
    for (int time = 0; time < Customer::Deeds; ++time) EXPECT_TRUE(customer.goOn(server.address()));
    server.change(server.playerOf(customer.uuid), [&](server::Call& call) {
      SCOPED_TRACE("a reply that died with the server was asked for once more");
      const auto& status = call.player.u_status;
      const auto held = [&](std::uint16_t item_id) { return server::owned(call.player.u_item, item_id).num; };
      const auto [sales, purchases, draws, taken] = customer.done;
      // Every sale brings 50: after 3 of them 49,997 are held and there are 1,150 dovin.
      EXPECT_THAT(std::pair(held(101), status.dovin), Pair(stock - sales, 1000 + 50 * sales));
      EXPECT_THAT(std::pair(status.rovar_coin, held(102)), Pair(stock - purchases, 1 + purchases));
      EXPECT_EQ(status.free_dia, stock - draws);
      EXPECT_EQ(status.card_ticket, taken);
      EXPECT_THAT(call.own<server::GiftBox>().u_box, SizeIs(1 + gifts - taken));
    });
  }
  std::set<std::uint64_t> ids;
  for (const auto& [uuid, told] : newcomers) {
    const std::uint64_t id = server.playerOf(uuid);
    // A player whose registration was confirmed must be there; one without a reply may be there or
    // not, but if so, then whole.
    EXPECT_TRUE(id || !told) << uuid;
    if (!id) continue;
    EXPECT_TRUE(ids.insert(id).second);
    server.change(id, [&](server::Call& call) {
      EXPECT_EQ(call.player.u_avatar.size(), 1u);
      EXPECT_EQ(call.own<server::GiftBox>().box_count, 1);
      EXPECT_NE(call.own<server::PlayRecord>().u_play_main.in_date, DateTime{});
      EXPECT_EQ(playerCalled(call.store, call.player.public_id), id);
    });
  }
  EXPECT_THAT(ids, Not(IsEmpty()));
  // The players in the store are the newcomers found and the two customers; one more would have
  // been stored without a device that leads to it.
  server.change(0, [&](server::Call& call) {
    EXPECT_EQ(call.store.ids<server::Player>().size(), ids.size() + std::size(customers))
        << "none without a device";
  });
  EXPECT_THAT(listFolder(with.data), Each(Not(StartsWith("damaged"))));
}

}  // namespace
