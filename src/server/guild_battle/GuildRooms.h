#pragma once
#include <set>

#include "server/battle/BattleRecords.h"
#include "server/battle/FightRoom.h"

// The rooms of two guilds that meet: a `Pairing`, and in its place, once the teams are fixed, their battle.
//
//   HeldHall hall(call);
//   if (const GuildBattle* battle = roomOfGuild<GuildBattle>(*hall, guild_id)) tell(battle->record());
namespace server {

// A guild as it goes into a battle.
struct GuildSide {
  Guild guild;
  std::vector<Player> people;  // its vanguard, the guests, the others
  std::size_t inFront = 0;     // the first of them
};

class Pairing : public Room {
 public:
  Pairing(Hall& hall, std::array<std::uint64_t, 2> paired)
      : Room(hall), guild_ids(paired), lapse_(in(waits().lapse)) {}

  std::optional<int> teamOf(std::uint64_t guild_id) const;
  std::optional<DateTime> due() const override { return lapse_; }
  void onDue() override { hall_.close(*this); }

  const std::array<std::uint64_t, 2> guild_ids;  // red, blue

 private:
  const DateTime lapse_;
};

class GuildBattle : public FightRoom {
 public:
  // The record has the sides, with the fighters of the context.
  GuildBattle(Hall& hall, FightRules rules, const btl::SBattleContext& battle, GuildBattleRecord record);

  // After the end it has no guild any more, as they may fight again while some still look at it.
  std::optional<int> teamOf(std::uint64_t guild_id) const;
  bool isRunning() const { return !context().isFinished(); }
  bool fightsFor(int team, PlayerId player_id) const;
  const GuildBattleRecord& record() const { return record_; }
  std::optional<DateTime> start() const { return start_; }  // known from the first entry on
  // As it was before the first turn: clients read the work images against it.
  const std::shared_ptr<const btl::SBattleContext> opening;

  void onOpen(PlayerId player_id) override;
  void onPacket(PlayerId player_id, std::string_view type, std::string_view text) override;
  void onReplaced(PlayerId player_id) override;
  void onGone(PlayerId player_id) override;
  void onStop() override;

 private:
  std::vector<PlayerId> audience() const override { return {present_.begin(), present_.end()}; }
  DateTime nextStep() const override;
  void step() override;

  bool take(PlayerId player_id, std::string_view type, std::string_view text);
  void enter(PlayerId player_id);
  void tellPresence(PlayerId player_id, bool here);
  void command(PlayerId player_id, std::string_view text);
  bool setAutoMode(PlayerId player_id, const btl::CPacket_c2s_setAutoMode& packet);
  bool checkSum(PlayerId player_id, const btl::CPacket_c2s_syncAction& packet);
  void closeTurn();
  void finish();
  std::int32_t untilStart() const;
  std::string image() const;

  GuildBattleRecord record_;
  std::set<PlayerId> present_, outOfStep_;
  std::vector<std::int32_t> sums_;  // after each turn
  std::optional<DateTime> start_;
  DateTime turnEnd_, thought_;
  DateTime patience_;  // when it lapses, is played to its end for want of players, or closes
};

template <class T>
T* roomOfGuild(const Hall& hall, std::uint64_t guild_id) {
  for (T* room : hall.rooms<T>())
    if (room->teamOf(guild_id)) return room;
  return nullptr;
}

}  // namespace server
