#pragma once
#include <gmock/gmock.h>

#include "app/Device_test.h"
#include "protocol/Session.h"
#include "server/Dispatcher.h"
#include "server/Rewards.h"
#include "server/World_test.h"
#include "server/account/AccountAnswers.h"

// A device that talks to the server of the small world, without a client or a network:
//
//   enter("A");
//   EXPECT_EQ(send<ItemSaleResultProtocol>("item/sale", ItemSaleRequestBody{101, 2}).u_status->dovin, 1100u);
struct ServerTest : testing::Test {
  server::Reply post(const std::string& path, const std::string& sent = "{}") {
    asked = {"api/" + path + ".json", headers, sent};
    asked.headers["x-request-id"] = std::to_string(++requests);
    server::Reply reply = game->answer(asked);
    if (!reply.cookie.empty()) headers["cookie"] = reply.cookie;
    return reply;
  }
  // The last request once more, as after a lost reply.
  server::Reply again() {
    asked.headers.try_emplace("x-repeats", asked.headers["x-request-id"]);
    asked.headers["x-request-id"] = std::to_string(++requests);
    asked.headers["cookie"] = headers["cookie"];
    return game->answer(asked);
  }
  // Sends the fields of a request and gives the body of its reply.
  template <class Result, class Sent>
  typename Result::BODY send(const std::string& path, const Sent& sent) {
    const server::Reply reply = post(path, toJson(sent));
    EXPECT_EQ(reply.status, eStatusCodeTable::SC_OK) << path << " " << reply.body;
    return *fromJson<typename Result::BODY>(reply.body);
  }
  PlayerResultProtocol::BODY player() {
    return send<PlayerResultProtocol>("base/player", PlayerRequestBody{});
  }

  void logIn(const std::string& uuid) {
    headers["x-uuid"] = uuid;
    player_id = send<AuthResultProtocol>("base/auth", AuthRequestBody{}).player_id;
  }
  // A new player with an avatar, logged in.
  void enter(const std::string& uuid) {
    headers["x-uuid"] = uuid;
    post("player/regist", R"({"player_name":"ナギ"})");
    logIn(uuid);
    EXPECT_EQ(
        post("avatar/create", R"({"avatar_no":1,"avatar_qel_type_id":1,"equip_id1":2,"equip_id3":6})").status,
        eStatusCodeTable::SC_OK);
  }
  void change(const std::function<void(server::Call&)>& how) { game->change(player_id, how); }
  // Gives the player a piece that is worth 70 Dovin; its number.
  std::uint64_t sparePiece() {
    change([](server::Call& call) { give(call, {.type = 5, .value = 9, .num = 1}); });
    return player().u_equip->back().equip_no;
  }

  void stop() {
    game.reset();
    world.reset();
  }
  void restart() {
    stop();
    world.emplace(device.dataFolder, tables, content, 1);
    game.emplace(*world, [this] { return now; });
  }

  ServerTest() { restart(); }
  TestDevice device;  // whose folder waits for no disk
  std::function<void(gdTable&)> tables = TestWorld::fill;
  server::Content content = TestWorld::content();
  DateTime now = DateTime::of(2026, 1, 10, 12);
  std::map<std::string, std::string, std::less<>> headers;
  std::uint64_t player_id = 0, requests = 0;
  server::Request asked;
  std::optional<server::World> world;
  std::optional<server::Dispatcher> game;
};
