#pragma once
// How the facts of guilds and their members read, on all screens alike.

#include "data/gdGuild.h"
#include "engine/base/Ref.h"

class Sprite;

namespace GuildFacts {

// As much as their labels have room for.
constexpr std::uint64_t mostLevel = 999, mostRank = 999, mostDays = 9999, mostPower = 99'999,
                        mostPoints = 999'999, mostGuildPower = 999'999'999;
std::string Capped(std::uint64_t value, std::uint64_t most);

// By gdGuild::GetGvgClassID. A class that isn't known shows nothing.
void ShowClass(Ref<Sprite> letter, Ref<Sprite> frame, int gvgClassID);

const std::string& PositionText(int position);  // wished or given
std::string PostName(const gdGuildDetail& guild, std::uint64_t role_no);
TimeSpan SinceLastLogin(const gdGuildPlayer& player);  // by the server's clock

}  // namespace GuildFacts
