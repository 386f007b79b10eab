#pragma once
#include "server/guild/Guilds.h"

// Terms are counted in battles, and each guild has its own:
//
//   const bool isNew = call.store.get<GuildTerm>(guild_id).previous.empty();
namespace server {

using Standings = std::vector<bsNetResCommonClassRankingInfo>;

struct GuildTerm {
  static constexpr const char* kind = "guild term";
  static constexpr std::uint32_t length = 5;
  std::uint32_t battles = 0;  // that have counted in this one
  Standings previous;         // the class as it stood when the last one ended
  std::uint64_t left_by = 0;  // the last player of a guild of the town, who can come back to it
  RECORD(GuildTerm, battles, previous, left_by)
};

Standings standingsOf(const Call& call, std::uint16_t gvg_class_id);
// A battle has counted for these guilds, which have its points. Those whose term it ends rise, stay or fall.
void advanceTerms(const Call& call, const std::vector<Guild*>& guilds);

}  // namespace server
