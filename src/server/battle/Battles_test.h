/*
 * A fixture that plays guild battles and arena matches in one thread, with the hall called
 * directly in place of sockets. What a client sends goes to the hall, and deliver then runs the
 * pending deeds and hands the mail to the clients until none is left. Time moves only through
 * pass, which advances `now` and the hall together. Requests go out with the headers of the
 * current player, which newcomer saves and `as` brings back.
 */
#pragma once
#include <list>

#include "app/Folders.h"
#include "engine/base/Files.h"
#include "entities/gdRecords.h"
#include "protocol/Guild.h"
#include "protocol/PvP.h"
#include "protocol/Session.h"
#include "server/Server_test.h"
#include "server/Site.h"
#include "server/arena/Arena.h"
#include "server/battle/BattleClient_test.h"
#include "server/guild_battle/GuildRooms.h"

// Online battles on the game's own tables, stepped, without sockets:
//
//   const Id nagi = founder("ナギ");
//   Client& client = enterBattle(nagi);
//   client.send(btl::CPacket_c2s_setAutoMode{client.id, 1});  // it has been answered when this returns
//   playOut(client);
struct BattleTest : ServerTest {
  using Id = std::uint64_t;
  using Start = GuildBtlStartResultProtocol::BODY;

  struct Client : BattleClient {
    Client(BattleTest& in, Id player) : BattleClient(in.world->battle.rules(), player), test(in) {}
    // Delivers before it returns, unless a delivery is already running; then the outer one brings
    // the answer.
    void sendText(const std::string& text) override {
      test.hall()->hear(link, text);
      test.deliver();
    }
    void leave() {
      test.hall()->lose(link);
      test.deliver();
    }
    BattleTest& test;
    // Counted up before use, so links start at 1 and no two clients of a test share one.
    const server::LinkId link = ++test.lastLink;
  };

  BattleTest() {
    gdTable::BuiltIn = [](const std::string& path) { return readBytes(Folders::packed() / path); };
    tables = [](gdTable& all) { all.CreateRegident(); };
    content = server::Content::shipped();
    content.set(R"({"skip_tutorial":true})");
    restart();
  }
  // The clients go first, as their links belong to the hall of the world that is being replaced. A
  // hall without rooms takes over any time it is given, so advance sets its clock to the test's.
  void restart() {
    clients.clear();
    ServerTest::restart();
    world->address = "http://127.0.0.1:1/";
    hall()->advance(now);
  }

  // ---- players. Requests are those of the one who was named last.
  Id newcomer(const std::string& name) {
    headers = {{"x-uuid", name}};
    post("player/regist", toJson(RegistRequestBody{name}));
    logIn(name);
    // Kept after the login, so that `as` can go on with the same headers.
    devices[player_id] = headers;
    return player_id;
  }
  Id founder(const std::string& name) {  // alone in a new guild
    newcomer(name);
    send<GuildCreateResultProtocol>("guild/create", GuildCreateRequestBody{name + "団", true, 1, 1});
    return player_id;
  }
  // Throws for an id that did not come from newcomer, founder or regular.
  BattleTest& as(Id id) {
    headers = devices.at(player_id = id);
    return *this;
  }
  Id guildOf(Id id) {
    Id guild_id = 0;
    game->change(0, [&](server::Call& call) {
      guild_id = column(server::guildOf(call, id), &server::Guild::guild_id);
    });
    return guild_id;
  }
  template <class Record>
  std::optional<Record> stored(Id id) {
    // A copy, because the pointer is into the store and is used only within the change.
    std::optional<Record> copy;
    game->change(0, [&](server::Call& call) {
      if (const Record* record = call.store.find<Record>(id)) copy = *record;
    });
    return copy;
  }

  // ---- the hall
  server::HeldHall hall() { return server::HeldHall(*world); }
  // A client may send while it hears, which leads back here. The inner call returns at once, and
  // the outer loop finds the new mail in its next round. The deeds have to be done first, since
  // the hall gives out no mail while one is pending. Mail without a type means that the link is
  // closed.
  void deliver() {
    if (std::exchange(delivering, true)) return;
    for (std::vector<server::Hall::Mail> all; game->doDeeds(), all = hall()->takeMail(), !all.empty();)
      for (const auto& mail : all)
        for (Client& client : clients)
          if (client.link == mail.link)
            mail.type.empty() ? void(client.closed = true) : client.hear(mail.bytes);
    delivering = false;
  }
  // In steps, so that clients answer in time.
  void pass(double seconds) {
    // pass(12) advances by 5, 5 and 2 seconds and delivers after each step.
    for (const DateTime end = now + TimeSpan::seconds(seconds); now < end; deliver())
      hall()->advance(now = std::min(end, now + TimeSpan::seconds(5)));
  }
  std::string pathOf(const std::string& url) const { return url.substr(url.find('/', 7) + 1); }
  // It is `closed` at once without a good ticket.
  Client& connect(Client& client, const std::string& url) {
    // Set before the delivery, which may bring the news that the room has closed the link again.
    client.closed = !hall()->admit(pathOf(url), client.link);
    deliver();
    return client;
  }
  Client& connect(Id id, const std::string& url) { return connect(clients.emplace_back(*this, id), url); }

  // ---- guild battles
  GuildBtlStartRequestBody startRequest(Id id) { return {guildOf(id), gvg::engineVersion}; }
  Start start(Id id) { return as(id).send<GuildBtlStartResultProtocol>("guild/btlstart", startRequest(id)); }
  // Loads the context page as a client would, but opens no link yet. Tests that need a client
  // before its entry can connect it later.
  Client& prepared(Id id, const Start& reply) {
    Client& client = clients.emplace_back(*this, id);
    const auto enter = [&](const auto& how) { game->change(0, how); };
    client.loadContext(
        reply, server::pageOf({pathOf(reply.context_url), {}, content, world->address, enter}).value().body);
    return client;
  }
  Client& enterBattle(Id id) {
    Start reply = start(id);
    // A start that is refused with this code is asked for once more, and only once.
    if (reply.result_code == GuildBtlStartResultProtocol::ResultCodeDontStart) reply = start(id);
    return connect(prepared(id, reply), reply.battle_url);
  }
  // The reference is good only as long as the hall keeps the room.
  server::GuildBattle& battleOf(Id id) {
    const Id guild_id = guildOf(id);
    auto* battle = server::roomOfGuild<server::GuildBattle>(*hall(), guild_id);
    return battle ? *battle : throw std::runtime_error("the guild has no battle");
  }
  // Gives up after 100 steps of 10 seconds, so a battle that never ends fails the test's checks
  // instead of hanging it.
  void playOut(const Client& client) {
    for (int turn = 0; turn < 100 && !client.count(btl::PacketType::battleEnd); ++turn) pass(10);
  }

  // ---- the arena
  static constexpr std::uint32_t arena = 1;
  // One who has had the first match, which is against the computer, and can meet others.
  Id regular(const std::string& name) {
    newcomer(name);
    change([](server::Call& call) { call.own<server::ArenaCounts>().u_pvp = {{arena}}; });
    return player_id;
  }
  static PvPStartRequestBody arenaRequest() { return {arena, 1, gvg::engineVersion}; }
  Client& enterLobby(Id id) {
    Client& client = connect(id, as(id).send<PvPStartResultProtocol>("pvp/start", arenaRequest()).lobby_url);
    client.send(btl::CPacket_pvp_c2s_entry{});
    return client;
  }
  // On to the match that the lobby has named, as far as the decks.
  Client& enterRound(Client& lobby) {
    // The lobby must have sent its matching packet by now. Its client stays in the list after
    // leaving, so the packet can still be read.
    lobby.leave();
    Client& client = connect(lobby.id, lobby.last<btl::CPacket_pvp_s2c_matching>().round_url);
    client.send(btl::CPacket_pvp_c2s_ready{});
    return client;
  }
  Client& meetComputer(Id id) {
    Client& lobby = enterLobby(id);
    // As long as the default lobby wait, after which no other player is expected.
    pass(5);
    return enterRound(lobby);
  }
  // Looks for the end once per exchange, by the first side's context, so the other side still gets
  // its turn in the last one.
  void playTurns(const std::vector<Client*>& sides, int exchanges = 100) {
    while (exchanges-- > 0 && !sides[0]->context().isFinished())
      for (Client* side : sides) side->playTurn();
  }

  std::map<Id, decltype(headers)> devices;
  // A list, because tests and deliver hold references to clients while others are added.
  std::list<Client> clients;
  server::LinkId lastLink = 0;
  bool delivering = false;
};
