#pragma once
#include "protocol/ArenaPackets.h"
#include "server/battle/BattleRecords.h"
#include "server/battle/FightRoom.h"

// The arena's rooms: a visit to the lobby for each start, and the matches that come of them.
namespace server {

// A party as the server has stored it when its player started.
struct Entrant {
  btl::CUser user;
  std::array<std::vector<btl::SBattleAvatar>, 2> fighters;  // as red, as blue

  PlayerId id() const { return static_cast<PlayerId>(user.id); }
};

class LobbyVisit : public Room {
 public:
  // The rival fights if nobody else comes, and always in a player's first match.
  LobbyVisit(Hall& hall, FightRules rules, std::uint32_t pvp_id, Entrant player, Entrant rival, bool isFirst);

  void onOpen(PlayerId player_id) override;
  void onPacket(PlayerId player_id, std::string_view type, std::string_view text) override;
  void onGone(PlayerId player_id) override;
  std::optional<DateTime> due() const override { return patience_; }
  void onDue() override;

 private:
  void match(LobbyVisit* red);  // null: the rival

  const FightRules rules_;
  const std::uint32_t pvp_id_;
  const Entrant player_, rival_;
  const bool isFirst_;
  enum { Coming, Waiting, Matched } phase_ = Coming;
  DateTime patience_;
};

class ArenaMatch : public FightRoom {
 public:
  ArenaMatch(Hall& hall, const FightRules& rules, std::uint32_t pvp_id, const Entrant& red,
             const Entrant& blue);

  // The arena whose price the player would pay by leaving now, or 0.
  std::uint32_t stakeOf(PlayerId player_id) const;

  void onOpen(PlayerId player_id) override;
  void onPacket(PlayerId player_id, std::string_view type, std::string_view text) override;
  void onGone(PlayerId player_id) override;

 private:
  struct Side {
    bool reported = false;  // for the exchange that is awaited
    bool left = false;
  };
  std::vector<PlayerId> audience() const override;
  DateTime nextStep() const override { return patience_; }
  void step() override;

  std::optional<int> teamOf(PlayerId player_id) const;
  bool isComputer(int team) const { return isTownsperson(record_.sides[team].player_id); }
  bool isAwaited(int team) const { return !isComputer(team) && !sides_[team].reported; }
  bool report(int team);  // true when both have; the next exchange begins then
  void takeTurn(int team, const btl::CPacket_pvp_c2s_turn& packet);
  void giveUp(std::array<bool, 2> gone);
  void finish(int winner);

  enum { Gathering, Syncing, Counting, Counted, Void } phase_ = Gathering;
  btl::CPacket_pvp_s2c_ready start_;
  std::array<Side, 2> sides_;
  ArenaRecord record_;
  std::int32_t exchange_ = btl::CPacket_pvp_c2s_turn::countDownStart, sum_ = 0;
  // How many turns longer blue's fighters have waited for commands than red's, all together. The computer is
  // red, and makes up for it.
  int owed_ = 0;
  DateTime patience_;
};

// Ends the player's visit or match as if they had left; what it brings is in this call's transaction, so
// nothing may be refused after it unless nothing was counted.
void leaveArena(Call& call);

}  // namespace server
