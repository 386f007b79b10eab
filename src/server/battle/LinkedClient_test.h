/*
 * Drives the server under test as a real client would: plain HTTP requests for the account, guild
 * and battle, then a web socket for the fight itself. A player registers and logs in while it is
 * constructed, and each later request carries the uuid and the latest cookie. Entering a battle or
 * the lobby first asks over HTTP for a link's url, then opens a client on it. The player owns the
 * HTTP side, the caller owns each client, and the master data is fetched once and shared by them.
 */
#pragma once
#include <thread>

#include "app/Folders.h"
#include "engine/base/Files.h"
#include "gvg/formats/MasterFile.h"
#include "net/Http.h"
#include "net/link/CWebSocket.h"
#include "protocol/Guild.h"
#include "protocol/PvP.h"
#include "protocol/Session.h"
#include "server/battle/BattleClient_test.h"

// Scripted players of a GameServer, over its sockets:
//
//   LinkedPlayer sora(server.address(), "ソラ");
//   sora.foundGuild();
//   const auto client = sora.enterBattle();
//   client->link->update();  // once a frame
struct LinkedClient : BattleClient {
  // The subscription is made before connect(), so nothing that arrives on the link can come before
  // its listener.
  LinkedClient(std::shared_ptr<const gvg::Master> master, std::uint64_t player_id, const std::string& url,
               std::function<double()> seconds)
      : BattleClient(std::move(master), player_id),
        link(btl::CWebSocketFactory::createWebSocket(url, std::move(seconds))),
        hearing(link->onMessage.subscribe([this](std::string_view message) { hear(message); })) {
    link->connect();
  }
  void sendText(const std::string& text) override { link->send(text); }

  const std::unique_ptr<btl::CWebSocket> link;
  // Declared after `link`, since it is made from it. So it also goes first, and the subscription
  // ends while the socket still exists.
  const Token hearing;
};

class LinkedPlayer {
 public:
  // Registers and logs in. `seconds` is the time of its links; without it that of the game's Clock.
  LinkedPlayer(std::string server, const std::string& name, std::function<double()> seconds = {})
      : server_(std::move(server)), seconds_(std::move(seconds)), name_(name) {
    ask<EmptyResult>("player/regist", RegistRequestBody{name});
    id = ask<AuthResultProtocol>("base/auth", AuthRequestBody{}).player_id;
  }
  std::uint64_t id = 0, guild_id = 0;

  HttpReply fetch(HttpRequest request) {
    // Blocks the calling thread until the reply is there, looking every 50 microseconds.
    const auto transfer = http_->start(std::move(request));
    while (!transfer->poll()) std::this_thread::sleep_for(std::chrono::microseconds(50));
    return *transfer->poll();
  }
  template <class Result>
  typename Result::BODY ask(const std::string& path, const auto& sent) {
    const HttpReply reply =
        fetch({server_ + "api/" + path + ".json", toJson(sent), {{"x-uuid", uuid_}, {"Cookie", cookie_}}});
    // Only the part before the first semicolon is kept: "a=1; Path=/" is sent back as "a=1".
    for (const auto& [header, value] : reply.headers)
      if (header == "Set-Cookie") cookie_ = value.substr(0, value.find(';'));
    auto body = fromJson<typename Result::BODY>(reply.body);
    // Any failure ends in an exception, be it a body that can't be parsed or a status other than
    // 200. So callers may use the result unchecked.
    if (!body || body->status_code != 200) throw std::runtime_error(path + ": " + reply.error + reply.body);
    return *std::move(body);
  }

  void foundGuild() {
    guild_id =
        ask<GuildCreateResultProtocol>("guild/create", GuildCreateRequestBody{name_ + "団", true, 1, 1})
            .guild_id;
  }
  // Asks until there is a battle to enter.
  GuildBtlStartResultProtocol::BODY startBattle() {
    for (;;)
      if (auto start = ask<GuildBtlStartResultProtocol>(
              "guild/btlstart", GuildBtlStartRequestBody{guild_id, gvg::engineVersion});
          start.result_code != GuildBtlStartResultProtocol::ResultCodeDontStart)
        return start;
  }
  std::unique_ptr<LinkedClient> enterBattle() {
    // Needs foundGuild() first, as the request names `guild_id`, which is 0 until then.
    const auto start = startBattle();
    const std::string context = fetch({start.context_url}).body;
    auto client = connect(start.battle_url);
    client->loadContext(start, context);
    return client;
  }
  std::unique_ptr<LinkedClient> visitLobby() {
    return connect(
        ask<PvPStartResultProtocol>("pvp/start", PvPStartRequestBody{1, 1, gvg::engineVersion}).lobby_url);
  }
  std::unique_ptr<LinkedClient> connect(const std::string& url) {
    if (!master_) master_ = *gvg::readMaster(fetch({server_ + "battle/master.json"}).body);
    return std::make_unique<LinkedClient>(master_, id, url, seconds_);
  }

 private:
  const std::string server_;
  const std::function<double()> seconds_;
  // The uuid is the name's bytes in hex, so the same name gives the same uuid. `name_` has to stay
  // in front, as it is read here.
  const std::string name_, uuid_ = toHex(bytesOf(name_));
  std::unique_ptr<Http> http_ = Http::connected();
  std::string cookie_;
  std::shared_ptr<const gvg::Master> master_;
};
