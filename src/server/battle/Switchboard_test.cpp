/*
 * Plays guild battles and arena matches against a real GameServer over real links, and checks how
 * these open, carry packets, break and close. Two kinds of time are at work: the server's clock is
 * `seconds`, which only the test moves, while the server's own work takes real time. So a test
 * sends, lets frames() bring the packets in, and polls where the server acts by itself. Clients
 * stay in one list to the end of a test, since each frame updates the links of all of them.
 */
#include <gmock/gmock.h>

#include <atomic>

#include "app/Device_test.h"
#include "engine/base/Underway.h"
#include "server/GameServer.h"
#include "server/battle/BattleRecords.h"
#include "server/battle/LinkedClient_test.h"
#include "server/battle/RawLink_test.h"

namespace {

using namespace btl;
using namespace testing;
using namespace std::chrono_literals;
using server::LinkFault;

// The real server and the real links, in frames that wait for each other as those of a Driver do.
struct Links : Test {
  Links() {
    gdTable::BuiltIn = [](const std::string& path) { return readBytes(Folders::packed() / path); };
    restart();
  }
  // Also used in the middle of a test: the data folder and the clock outlive the server, so the
  // next one starts from what the last one stored.
  void restart() {
    server::Content content = server::Content::shipped();
    content.set(R"({"skip_tutorial":true})");
    server.reset();
    server.emplace(GameServer::Options{
        .data = device.dataFolder,
        .content = std::move(content),
        .now = [this] { return DateTime::of(2026, 1, 10, 12) + TimeSpan::seconds(seconds); },
        .seed = 1});
  }
  LinkedPlayer founder(const std::string& name) {
    LinkedPlayer made(server->address(), name, [this] { return seconds.load(); });
    made.foundGuild();
    return made;
  }
  // The reference stays good as the list grows, since only the pointers move.
  LinkedClient& keep(std::unique_ptr<LinkedClient> client) {
    return *clients.emplace_back(std::move(client));
  }

  // In the arena, as far as the decks.
  LinkedClient& meetComputer(LinkedPlayer& player) {
    LinkedClient& lobby = keep(player.visitLobby());
    frames();
    lobby.send(CPacket_pvp_c2s_entry{});
    frames();
    // Five seconds on, the lobby has sent the matching packet, whose address the second link
    // needs.
    pass(5);
    LinkedClient& round = keep(player.connect(lobby.last<CPacket_pvp_s2c_matching>().round_url));
    frames();
    round.send(CPacket_pvp_c2s_ready{});
    frames(1);
    return round;
  }

  // A frame updates the links only once nothing is underway, so a sent packet and its answer may
  // need several frames.
  void frames(int count = 3) {
    while (count-- > 0) {
      while (!underway.isOver()) std::this_thread::sleep_for(50us);
      for (const auto& client : clients) client->link->update();
    }
  }
  // Goes in steps of five seconds with two frames after each, so the links get their turn in
  // between. Other times are rounded up: pass(12) moves the clock by 15.
  void pass(int time) {
    for (; time > 0; time -= 5) seconds = seconds + 5, frames(2);
  }
  // What the server does by itself takes real time, and on a busy machine more than a frame waits for.
  static bool eventually(const std::function<bool()>& condition) {
    // The condition is looked at before the deadline, so one that already holds costs no waiting.
    for (const auto end = std::chrono::steady_clock::now() + 60s; !condition();
         std::this_thread::sleep_for(1ms))
      if (std::chrono::steady_clock::now() > end) return false;
    return true;
  }
  // Compares the whole load, not the links alone.
  bool comesTo(GameServer::Load load) {
    return eventually([&] { return server->load() == load; });
  }
  // For conditions on what a client has received: eventually() alone doesn't update the links, so
  // such a condition would never come true.
  bool framesUntil(const std::function<bool()>& condition) {
    return eventually([&] { return frames(1), condition(); });
  }
  void failOnce(std::string_view at, LinkFault fault) {
    // The flag is shared because a std::function may be copied, and all copies together may fail
    // only once. The type is compared first, so packets of other types don't use up the fault.
    // `at` is only a view and must outlive the server's use of it.
    server->setLinkFaults([=, due = std::make_shared<bool>(true)](const std::string& type) {
      return type == at && std::exchange(*due, false) ? fault : LinkFault::None;
    });
  }

  const TestDevice device;
  // Atomic, as the server may read it from another thread through `now` while the test moves it.
  std::atomic<double> seconds = 0;
  Underway underway;
  std::optional<GameServer> server;
  // Declared last and so destroyed first, while the server, `underway` and the data folder still
  // exist.
  std::vector<std::unique_ptr<LinkedClient>> clients;
};

TEST_F(Links, CarryAGuildBattleAndAnArenaMatchToTheirEndsAndLeaveNothing) {
  LinkedPlayer sora = founder("ソラ"), nagi = founder("ナギ");
  LinkedClient& early = keep(nagi.enterBattle());
  early.send(CPacket_c2s_enter{});  // lost, as the link isn't open yet
  frames();
  failOnce(CPacket_s2c_notifyCommand::type, LinkFault::Lose);
  pass(40);
  LinkedClient& late = keep(sora.enterBattle());
  // Bounded to 700 seconds of the clock, so a battle that never ends fails the test instead of
  // hanging it.
  for (int turn = 0; turn < 70 && !late.count(PacketType::battleEnd); ++turn) pass(10);
  EXPECT_TRUE(early.context().isFinished());
  // Early lost a command and Late came forty seconds after, yet both engines must end in the same
  // state. The single image is Early's; Late missed nothing on its link and gets none.
  EXPECT_EQ(early.engine.hash(0), late.engine.hash(0));
  EXPECT_EQ(early.count(PacketType::invalidMessage), 0u);
  EXPECT_EQ(early.count("image"), 1u);
  EXPECT_EQ(late.count("image"), 0u);

  LinkedClient& round = meetComputer(nagi);
  for (int turn = 0; turn < 50 && !round.context().isFinished(); ++turn) round.playTurn(), frames(1);
  round.send(CPacket_pvp_c2s_end{});
  frames(1);
  server->change(nagi.id, [&](server::Call& call) {
    // The pairkey shows that the stored record is of the match just played, and its turns must
    // agree with the client's own count.
    EXPECT_EQ(call.store.get<server::ArenaRecord>(nagi.id).pairkey,
              round.last<CPacket_pvp_s2c_end>().pairkey);
    EXPECT_EQ(call.store.get<server::ArenaRecord>(nagi.id).turns, round.context().turn);
  });

  pass(60);
  // This covers the lobby's link too. 1000 is the WebSocket code for a normal closure.
  for (const auto& client : clients) EXPECT_THAT(client->lastText(), HasSubstr("closed! Code: 1000"));
  EXPECT_TRUE(comesTo({}));
}

TEST_F(Links, TheHandshakeNeedsATicketAndPassesOnWhatCameWithIt) {
  LinkedPlayer nagi = founder("ナギ");
  const std::string url = nagi.startBattle().battle_url, expired = nagi.startBattle().battle_url;
  // Both refusals come with a ticket that is still good, so only the headers can be the reason.
  // The next link opens with the same ticket, which shows that a refusal doesn't use it up.
  EXPECT_TRUE(RawLink(url, "Host: localhost\r\nOrigin: http://localhost\r\n").hears(" 403 "));
  EXPECT_TRUE(RawLink(url, "Host: elsewhere.example\r\n").hears(" 403 "));
  {
    RawLink raw(url, "Host: localhost\r\n", RawLink::framed(packetText(CPacket_c2s_enter{})));
    EXPECT_TRUE(raw.hears("s3pPLMBiTxaQ9kYGzzhZRbK+xOo="));  // the standard's own example
    EXPECT_TRUE(raw.hears("s2c:enter"));
  }
  // The first has been used by the raw link, the second lacks its last part, the third was never
  // used but gets too old. It has to come last, since the clock isn't set back.
  for (const std::string& refused : {url, url.substr(0, url.rfind('/')), expired}) {
    if (refused == expired) seconds = 600;
    LinkedClient& client = keep(nagi.connect(refused));
    frames();
    EXPECT_THAT(client.types, ElementsAre(PacketType::linkFailed));
    EXPECT_THAT(client.lastText(), HasSubstr("Status Code from Server: 403 and Message: Forbidden"));
  }
  LinkedClient& wrongKind = keep(nagi.connect("http" + url.substr(2)));
  frames();
  EXPECT_THAT(wrongKind.lastText(), HasSubstr("neither ws nor wss"));
}

TEST_F(Links, ALinkThatBreaksEndsWithOnePacketAndItsPlayerCountsAsGone) {
  LinkedPlayer sora = founder("ソラ"), nagi = founder("ナギ");
  LinkedClient& witness = keep(sora.enterBattle());
  frames();
  struct Case {
    std::string_view at;
    LinkFault fault;
    std::string end;
  };
  // Oversized is tried in both directions: when the client sends it, the link ends with code 1008,
  // and when the client receives it, the client reports frames that it can't read.
  const Case cases[] = {
      {PacketType::prepare, LinkFault::Drop, "eError_WebSocket"},
      {CPacket_c2s_enter::type, LinkFault::Drop, "eError_WebSocket"},
      {CPacket_c2s_enter::type, LinkFault::Oversized, "Code: 1008"},
      {CPacket_s2c_enter::type, LinkFault::Oversized, "frames can't be read"},
      {CPacket_s2c_enter::type, LinkFault::Stall, "doesn't answer"},
  };
  for (const Case& one : cases) {
    SCOPED_TRACE(&one - cases);
    failOnce(one.at, one.fault);
    LinkedClient& client = keep(nagi.enterBattle());
    frames(5);
    // A stalled link isn't given up at once: it must outlast 25 seconds of silence and be ended by
    // 35.
    if (one.fault == LinkFault::Stall) {
      pass(25);
      EXPECT_FALSE(client.closed);
      pass(10);
    }
    EXPECT_THAT(client.types, Contains(StartsWith("eError")).Times(1));
    EXPECT_THAT(client.lastText(), HasSubstr(one.end));
    EXPECT_FALSE(client.link->isOpen());
    EXPECT_TRUE(comesTo({1, 1}));
  }
  frames();
  // The witness stays linked through all five cases, and none of them may cost it an image.
  EXPECT_THAT(witness.last<CPacket_s2c_notifyOnlineStatus>(), FieldsAre(nagi.id, 1));
  EXPECT_EQ(witness.count("image"), 0u);
}

TEST_F(Links, DisconnectingAbortsAnOpeningAndAStoppedServerEndsTheRest) {
  LinkedPlayer nagi = founder("ナギ");
  LinkedClient& aborted = keep(nagi.enterBattle());
  aborted.link->disconnect();
  // Here the frame's wait is done by hand without its update, so the packet has arrived but isn't
  // handed on. After the disconnect it must not be, so linkClosed is all that the client sees.
  LinkedClient& paused = keep(nagi.enterBattle());
  while (!underway.isOver()) std::this_thread::sleep_for(50us);
  paused.link->disconnect();  // with "s2c:prepare" waiting
  LinkedClient& open = keep(nagi.enterBattle());
  frames();
  EXPECT_THAT(aborted.types, ElementsAre(PacketType::linkClosed));
  EXPECT_THAT(paused.types, ElementsAre(PacketType::linkClosed));
  EXPECT_TRUE(comesTo({1, 1}));

  server.reset();
  frames();
  EXPECT_TRUE(open.closed);
}

TEST_F(Links, AServerThatClosesEndsGuildBattlesAndCountsTheMatchesThatWereLeft) {
  LinkedPlayer sora = founder("ソラ"), nagi = founder("ナギ");
  keep(sora.enterBattle());
  meetComputer(sora).playTurn();
  LinkedClient& round = meetComputer(nagi);
  round.playTurn();
  frames();
  // Nagi leaves before the server closes, Sora doesn't. So only Nagi's match may have a record
  // afterwards, with a loss in it, while Sora's is dropped without one.
  round.link->disconnect();
  restart();
  // Asked of the new server, so all of this must have been stored while the old one closed.
  server->change(0, [&](server::Call& call) {
    const auto* battle = call.store.find<server::GuildBattleRecord>(sora.guild_id);
    ASSERT_TRUE(battle);
    EXPECT_GT(battle->logs.size(), 10u);
    EXPECT_FALSE(call.store.find<server::ArenaRecord>(sora.id));
    EXPECT_EQ(call.store.get<server::ArenaRecord>(nagi.id).sides[1].outcome, server::ArenaRecord::Lost);
  });
}

TEST_F(Links, OneWhoFloodsOrNeverReadsIsCutOffAndTheOthersPlayOn) {
  LinkedPlayer sora = founder("ソラ"), nagi = founder("ナギ");
  LinkedClient& witness = keep(sora.enterBattle());
  ASSERT_TRUE(framesUntil([&] { return witness.count(CPacket_s2c_enter::type) > 0; }));
  pass(150);
  const std::string enter = RawLink::framed(packetText(CPacket_c2s_enter{}));
  // The length is given because the bytes contain zeros, at which a plain C string would end.
  const std::string unmasked = "\x82\x02{}", endless("\x82\xff\0\0\0\0\x10\0\0\0mask.", 15);
  for (const std::string& bytes : {RawLink::framed("{}", 1000), unmasked, endless}) {
    RawLink raw(nagi.startBattle().battle_url, "Host: localhost\r\n", enter);
    ASSERT_TRUE(raw.hears("s2c:enter"));
    raw.write(bytes);
    EXPECT_TRUE(raw.hears("\x88\x02\x03")) << "a close frame";
  }
  EXPECT_TRUE(comesTo({1, 1}));

  // Slowly enough not to be flooding: the clock moves on only when the server has answered all of a round,
  // which the witness learns from the switch at its end.
  RawLink deaf(nagi.startBattle().battle_url, "Host: localhost\r\n", enter);
  ASSERT_TRUE(deaf.hears("s2c:enter"));
  // The answers to the log requests pile up, since nobody reads them. The switch comes last, so
  // its notice tells the witness that the requests before it are done.
  const std::string round =
      RawLink::framed(packetText(CPacket_c2s_getBattleLog{}), 200) +
      RawLink::framed(packetText(CPacket_c2s_setAutoMode{static_cast<std::int64_t>(nagi.id), 0}));
  const auto isCutOff = [&] { return server->load().links == 1; };
  const auto switches = [&] { return witness.count(CPacket_s2c_notifySetAutoMode::type); };
  const auto turns = [&] { return witness.count(CPacket_s2c_syncAction::type); };
  for (int rounds = 0; !isCutOff(); ++rounds) {
    ASSERT_LT(rounds, 10);
    // Counted before the write, or a quick answer could be missed.
    const std::size_t switched = switches(), played = turns();
    deaf.write(round);
    // The link may be cut before its switch is handled, and then no notice comes.
    ASSERT_TRUE(framesUntil([&] { return switches() > switched || isCutOff(); }));
    pass(10);
    // Ten seconds bring exactly one turn, so the battle keeps its pace while the deaf link fills
    // up.
    ASSERT_TRUE(framesUntil([&] { return turns() == played + 1; }));
  }
  EXPECT_THAT(witness.last<CPacket_s2c_notifyOnlineStatus>(), FieldsAre(nagi.id, 1));
  EXPECT_FALSE(witness.closed);
}

}  // namespace
