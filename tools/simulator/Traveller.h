#pragma once
#include "engine/data/Json.h"
#include "protocol/Mission.h"
#include "protocol/StatusCode.h"
#include "rules/Missions.h"
#include "server/Dispatcher.h"
#include "tools/simulator/Campaign.h"

namespace simulator {

// A new player on a server of their own, who fights its missions on auto:
//
//   Traveller traveller(campaign, 1);
//   traveller.play({.mission_id = 10011}, traveller.party());
class Traveller {
 public:
  Traveller(const Campaign& campaign, std::uint32_t seed, DateTime now = DateTime::of(2026, 1, 10, 12));

  void change(const std::function<void(server::Call&)>& how) { game_.change(id_, how); }
  server::Player now();
  DateTime time() const { return now_; }
  void wait(TimeSpan time);
  rules::MissionMap map();  // as it is now, of the campaign's tables
  // Nothing when the server refuses.
  template <class Exchange>
  std::optional<typename Exchange::Reply::BODY> ask(const typename Exchange::Request& sent) {
    if (answer(Exchange::endpoint.path, toJson(sent)) != eStatusCodeTable::SC_OK) return {};
    return *fromJson<typename Exchange::Reply::BODY>(body_);
  }

  // The first party of this player, or of one who makes more of what they have.
  Fighters party() { return party(now()); }
  Fighters party(const server::Player& player, int spcard_id = 0);

  // Both throw when the server refuses. A battle that is lost brings nothing.
  struct Task {
    std::uint16_t mission_id;
    std::uint8_t difficulty = 1, times = 1;  // the stamina
  };
  MissionStartResultProtocol::BODY start(Task task);
  std::optional<MissionResultResultProtocol::BODY> play(Task task, Fighters party);

 private:
  int answer(const std::string& path, const std::string& sent);  // the status

  const Campaign& campaign_;
  server::World world_;
  DateTime now_;
  server::Dispatcher game_{world_, [this] { return now_; }};
  std::map<std::string, std::string, std::less<>> headers_{{"x-uuid", "A"}};
  std::string body_;  // of the last reply
  std::uint64_t id_ = 0;
  std::uint32_t seed_;
};

}  // namespace simulator
