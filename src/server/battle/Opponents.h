#pragma once
#include "entities/CMissionManager.h"
#include "server/guild_battle/GuildRooms.h"

// Who fights whom, and with what.
namespace server {

// Another guild of the class each time, or one whose players are here.
const Guild& opponentOf(const Call& call, const Guild& guild);
// Guests fill up the smaller one. The townspeople on the side whose players are weaker, or that has none,
// fight with the values of the other side, where its players have their equals.
std::array<GuildSide, 2> teamsOf(const Call& call, const Guild& red, const Guild& blue);
// As their pages show them.
GuildBattleRecord::Side recordOf(const Call& call, const GuildSide& side);
std::unique_ptr<btl::SBattleContext> contextOf(const Call& call, const std::array<GuildSide, 2>& sides);

// As they fight in the arena: with the board for missions, and without a card. In missions they have one.
btl::CMissionManager::Fighters fightersOf(const Call& call, const Player& player,
                                          const bsNetResCommonUParty& party, int team, int spcard_id = 0);
enum class Rival { Equal, Beginner };
// One of the townspeople, whose only party is about as strong as this one. A beginner is easy to beat: with
// less HP, without skills, and with half of the companions.
Player rivalOf(const Call& call, const bsNetResCommonUParty& party, Rival kind = Rival::Equal);

}  // namespace server
