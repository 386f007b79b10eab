/*
 * Counts battles for each guild and closes a guild's term when it has fought enough of them.
 * advanceTerms first stores the standings of all guilds whose term ends, and only then does
 * endTerm change class and points. endTerm reads the guild's place from those stored standings,
 * and payTerm posts the rewards to its members.
 */
#include "server/guild_battle/Terms.h"

#include "server/Rewards.h"
#include "server/guild/GuildReplies.h"
#include "server/guild/Townspeople.h"
#include "server/guild_battle/Reckoning.h"
#include "tables/ids/Values.h"

namespace server {
namespace {

struct Promotions {
  static constexpr const char* kind = "promotions";
  std::uint16_t paid_class = 0;  // the player has had the first-promotion rewards up to this one
  RECORD(Promotions, paid_class)
};

void payTerm(Call call, std::uint16_t former_class, std::size_t place, std::uint16_t new_class) {
  using Category = Table::eM_GVGClassRewardRewardType;
  // Both ends of the range count: a row from 1 to 3 still pays place 3, but not place 4. The class
  // is the one the place was won in, not the one the guild moves to.
  for (const auto* row : classRewards(call.tables, former_class, Category::eRankReward))
    if (row->start_rank <= place && place <= row->end_rank) post(call, rewardOf(*row), row->box_message);
  // `paid` refers into the player's record, so `++paid` both picks the next class and remembers
  // it. From 1 to class 3 it pays 2 and 3; a player who falls and rises again gets nothing twice.
  for (std::uint16_t& paid = call.own<Promotions>().paid_class; paid < new_class;)
    for (const auto* row : classRewards(call.tables, ++paid, Category::eInitialPromotion))
      post(call, rewardOf(*row), row->box_message);
}

void endTerm(const Call& call, Guild& guild, const Standings& standings) {
  const std::uint16_t former_class = guild.gvg_class_id;
  // The guild must stand in `standings`, because the row that is found is read at once.
  const std::size_t place =
      std::ranges::find(standings, guild.guild_id, &bsNetResCommonRankingInfo::guild_id)->class_rank;
  const Prediction way = predictionOf(call.tables, former_class, place, standings.size());
  if (way == Prediction::Up) ++guild.gvg_class_id;
  if (way == Prediction::Down) --guild.gvg_class_id;
  guild.guild_pt = 0;

  const std::uint8_t notice = way == Prediction::Up     ? EGuildPlayerNotice::ePromotion
                              : way == Prediction::Down ? EGuildPlayerNotice::eDemotion
                                                        : EGuildPlayerNotice::eResidual;
  for (const Guild::Member& member : guild.members) {
    if (isTownsperson(member.player_id) || !findPlayer(call, member.player_id)) continue;
    notify(call, member.player_id, notice, guild.name);
    payTerm(call.as(member.player_id), former_class, place, guild.gvg_class_id);
  }
}

}  // namespace

Standings standingsOf(const Call& call, std::uint16_t gvg_class_id) {
  Standings standings;
  for (const Guild* guild : rankingOf(call, gvg_class_id)) {
    bsNetResCommonClassRankingInfo& row = standings.emplace_back();
    static_cast<bsNetResCommonAvatarIcon&>(row) = emblemOf(call, *guild);
    row.guild_id = guild->guild_id, row.name = guild->name;
    // The row is already in the list when its size is taken, so the first guild gets rank 1.
    row.gvg_class_id = gvg_class_id, row.class_rank = standings.size(), row.guild_pt = pointsOf(call, *guild);
    row.player_num = static_cast<std::uint8_t>(guild->members.size());
    row.guild_btl_power = powerOf(call, *guild);
  }
  return standings;
}

// When one battle ends the terms of both guilds, both are judged before either moves.
void advanceTerms(const Call& call, const std::vector<Guild*>& guilds) {
  std::vector<Guild*> ending;
  for (Guild* guild : guilds) {
    if (guild->isCorps()) continue;
    GuildTerm& term = call.store.get<GuildTerm>(guild->guild_id);
    // With a length of 5, the battles 1 to 4 end here and the fifth closes the term.
    if (++term.battles < GuildTerm::length) continue;
    term = {0, standingsOf(call, guild->gvg_class_id)};
    ending.push_back(guild);
  }
  for (Guild* guild : ending) endTerm(call, *guild, call.store.get<GuildTerm>(guild->guild_id).previous);
}

}  // namespace server
