/*
 * Computes the computer-led people and guilds of the town from numeric ids and the content's Town
 * record, so that an id gives the same result on each call, apart from dates counted back from
 * now. A player id leads through firstGuildOf and townPlaceOf to a guild's place in the content,
 * then through townspersonOf to a number and a level, from which sketchAt draws the rest.
 * findPlayer adds belongings and keeps the outcome in call.world.townspeople. Guild ids are
 * counted through town_guilds in order, so a guild inserted there moves the later ones and their
 * people to other ids.
 */
#include "server/guild/Townspeople.h"

#include "server/guild/TownOutfit.h"

namespace server {
namespace {

// The ids tell who is meant. Guild n of the town, the corps being 0, has the people from 100 n on.
constexpr std::uint64_t firstTownsperson = 2'000'000'000, seats = 100;
// The 100,000 ids below the free townspeople hold 1,000 guilds of 100 seats.
constexpr std::uint64_t firstFreeTownsperson = firstTownsperson + 100'000, endOfTownspeople = 2'100'000'000;

struct Town {
  struct Group {
    std::uint16_t gvg_class_id = 0;
    int lv_from = 1, lv_to = 1;
    std::uint32_t pt_from = 0, pt_to = 0;
    std::vector<std::uint8_t> sizes;  // a guild for each, from the last place to the first
    RECORD(Group, gvg_class_id, lv_from, lv_to, pt_from, pt_to, sizes)
  };
  struct Free {
    std::uint32_t count = 0;
    int lv_to = 1;
    RECORD(Free, count, lv_to)
  };
  struct Names {  // each beginning goes with each end
    std::vector<std::string> beginnings, ends;
    RECORD(Names, beginnings, ends)

    // Neighbours differ in both.
    std::string at(std::size_t n) const {
      // With 3 beginnings and 4 ends, n = 2 gives beginning 2 with end 2, and n = 3 gives
      // beginning 0 with end 1. A pair comes back only after all 12 have been used.
      const std::size_t first = n % beginnings.size();
      return beginnings[first] + ends[(n / beginnings.size() + first) % ends.size()];
    }
  };
  std::uint64_t town_seed = 0;
  std::vector<Group> town_guilds;  // the corps first
  Free free_townspeople;
  std::string corps_name, corps_comment;
  Names people_names, guild_names;
  std::vector<std::string> guild_comments;
  RECORD(Town, town_seed, town_guilds, free_townspeople, corps_name, corps_comment, people_names, guild_names,
         guild_comments)

  void check(const gdTable&) const {
    // An empty town needs no words. Otherwise no list may be empty, because Names::at and
    // makeTownGuild take remainders by their sizes.
    if (town_guilds.empty() && !free_townspeople.count) return;
    for (const auto* words : {&people_names.beginnings, &people_names.ends, &guild_names.beginnings,
                              &guild_names.ends, &guild_comments})
      if (words->empty()) throw std::runtime_error("the town lacks names or comments");
    for (const Group& group : town_guilds) {
      const bool first = &group == &town_guilds.front();
      // The class must be that of the corps exactly when the group is the first, since townPlaceOf
      // gives corpsId to the very first guild.
      if ((group.gvg_class_id == Guild::corpsClass) != first || (first && group.sizes.size() != 1))
        throw std::runtime_error("town_guilds: the corps is one guild, and comes first");
      for (const std::size_t size : group.sizes)
        if (size < 1 || size > Guild::mostMembers) throw std::runtime_error("town_guilds: a size is wrong");
    }
  }
};

// Where a guild stands in the content.
struct TownPlace {
  const Town::Group* group;
  std::size_t index, people_before;

  std::size_t size() const { return group->sizes[index]; }
  // As far between the two as the guild is between the last and the first of its group.
  double between(double from, double to) const {
    // Index 0 gives `from` and the last index gives `to`: of 3 guilds, the middle one gets 0.45
    // between 0.3 and 0.6. A single guild divides by 1 instead of 0 and gets `from`.
    return from + (to - from) * static_cast<double>(index) / std::max<double>(1, group->sizes.size() - 1);
  }
};
std::optional<TownPlace> townPlaceOf(const Town& town, std::uint64_t guild_id) {
  std::uint64_t id = corpsId;
  std::size_t people = 0;
  // The sizes are added only after a guild has failed to match, so `people` counts those in the
  // guilds before it and not its own.
  for (const Town::Group& group : town.town_guilds)
    for (std::size_t i = 0; i < group.sizes.size(); people += group.sizes[i++])
      if (id++ == guild_id) return TownPlace{&group, i, people};
  return {};
}

// Which of all the townspeople somebody is, and the level of their avatar.
struct Townsperson {
  std::size_t number;
  int lv;
};
std::optional<Townsperson> townspersonOf(const Town& town, std::uint64_t player_id) {
  const Town::Free& free = town.free_townspeople;
  if (player_id >= firstFreeTownsperson) {
    const std::size_t number = player_id - firstFreeTownsperson;
    if (number >= free.count) return {};
    // Most are beginners, as are those who need them.
    const double part = static_cast<double>(number) / std::max<double>(1, free.count - 1);
    // Squaring the part crowds the low levels: of 101 people up to level 51, number 50 has part
    // 0.5 and gets 1 + 12 = 13. The last one gets lv_to itself, and a single one gets level 1.
    return Townsperson{number, 1 + static_cast<int>(part * part * (free.lv_to - 1))};
  }
  const auto place = townPlaceOf(town, firstGuildOf(player_id));
  const std::size_t seat = player_id % seats;
  if (!place || seat >= place->size()) return {};
  // Half of the range comes from the guild's place and half from the person's own chance, so the
  // sum stays within lv_to. For levels 20 to 40, the middle guild of 3 starts from 25 and its
  // members have 25 to 35.
  const int from = place->group->lv_from, half = (place->group->lv_to - from) / 2;
  const int own = static_cast<int>(Lot(town.town_seed - player_id).below(half + 1));
  // The free townspeople have the numbers from 0 on and the seated ones follow, so nobody shares a
  // number, which also picks the name.
  return Townsperson{free.count + place->people_before + seat,
                     static_cast<int>(place->between(from, from + half)) + own};
}

DateTime startOfDay(DateTime time) { return {dayOf(time) * TimeSpan::days(1).ticks}; }

// Each draw moves the lot on, so a draw added or moved here changes what follows it for everybody.
// The level comes from `who` and uses none of these draws, which lets townspersonAt change it and
// keep the same person.
Player sketchAt(const Call& call, std::uint64_t player_id, Townsperson who) {
  const Town& town = call.content<Town>();
  Lot lot(town.town_seed + player_id);
  Player player;
  player.player_id = player_id;
  player.public_id = 100'000'000'000 + lot.below(900'000'000'000);
  player.player_name = town.people_names.at(who.number);
  const double minutesAway[] = {10, 90, 600, 3 * 1440, 20 * 1440};
  const double most = minutesAway[lot.below(std::size(minutesAway))];
  player.last_login_date = call.now - TimeSpan::minutes(static_cast<double>(lot.below(most)));

  auto& status = player.u_status;
  // Whole division: level 60 gives 60 + 65 and a chance of 0 to 2, so 125 to 127.
  status.player_rank = who.lv + who.lv * who.lv / 55 + lot.below(3);
  status.time_grp = static_cast<std::uint8_t>(1 + lot.below(3));
  const bool shy = lot.below(4) == 0;
  status.open_range = shy ? EAvatarOpenRange::eGuildMemberOnly + lot.below(3) : EAvatarOpenRange::ePublic;
  return player;
}

Townsperson knownTownsperson(const Call& call, std::uint64_t player_id) {
  const auto who = townspersonOf(call.content<Town>(), player_id);
  require(who.has_value(), eStatusCodeTable::SC_NotFoundGuildPlayer);
  return *who;
}

}  // namespace

// An `end` of 0 gives 0 rather than dividing by it, but still uses up a draw.
std::uint64_t Lot::below(std::uint64_t end) {  // SplitMix64, which is good from its first number on
  std::uint64_t z = state_ += 0x9e3779b97f4a7c15;
  z = (z ^ z >> 30) * 0xbf58476d1ce4e5b9;
  z = (z ^ z >> 27) * 0x94d049bb133111eb;
  return end ? (z ^ z >> 31) % end : 0;
}

// Tests the range alone. An id within it may still belong to nobody, which townspersonOf finds
// out.
bool isTownsperson(std::uint64_t player_id) {
  return firstTownsperson <= player_id && player_id < endOfTownspeople;
}
bool isTownGuild(std::uint64_t guild_id) { return corpsId <= guild_id && guild_id < firstTownsperson; }
bool hasPlayers(const Guild& guild) {
  // A guild without members counts as one without players.
  return !std::ranges::all_of(guild.members, isTownsperson, &Guild::Member::player_id);
}

std::uint32_t pointsOf(const Call& call, const Guild& guild) {
  const auto place = townPlaceOf(call.content<Town>(), guild.guild_id);
  // Once a real player is in a town guild, its own guild_pt count instead of those from the
  // content.
  if (!place || hasPlayers(guild)) return guild.guild_pt;
  return static_cast<std::uint32_t>(place->between(place->group->pt_from, place->group->pt_to));
}

std::uint64_t firstGuildOf(std::uint64_t player_id) {
  const bool seated = firstTownsperson <= player_id && player_id < firstFreeTownsperson;
  // 2,000,000,305 is seat 5 of guild corpsId + 3. Whether the content has such a guild is left to
  // townPlaceOf.
  return seated ? corpsId + (player_id - firstTownsperson) / seats : 0;
}

Player sketchOf(const Call& call, std::uint64_t player_id) {
  return sketchAt(call, player_id, knownTownsperson(call, player_id));
}

Player townspersonAt(const Call& call, std::uint64_t player_id, int lv) {
  const Town& town = call.content<Town>();
  const Townsperson who{knownTownsperson(call, player_id).number, lv};
  Player player = sketchAt(call, player_id, who);
  fitOut(call.tables, player, lv, Lot(town.town_seed ^ player_id << 24));
  // The name can be set only after fitOut, as the sketch has no avatar yet.
  player.u_avatar.front().name = player.player_name;
  return player;
}

const Player* findPlayer(const Call& call, std::uint64_t player_id) {
  if (!isTownsperson(player_id)) return player_id ? call.store.find<Player>(player_id) : nullptr;
  const auto who = townspersonOf(call.content<Town>(), player_id);
  if (!who) return nullptr;
  auto& made = call.world.townspeople;
  // Asking first avoids building a whole player, equipment included, just to have emplace drop it.
  if (!made.contains(player_id)) made.emplace(player_id, townspersonAt(call, player_id, who->lv));
  Player& player = made.at(player_id);
  // The login date is counted back from now, so the kept player needs it anew each time or would
  // seem to drift away.
  player.last_login_date = sketchAt(call, player_id, *who).last_login_date;
  return &player;
}

const Player& playerOf(const Call& call, std::uint64_t player_id) {
  const Player* player = findPlayer(call, player_id);
  require(player, eStatusCodeTable::SC_NotFoundGuildPlayer);
  return *player;
}

std::vector<std::uint64_t> townspeopleIds(const Call& call) {
  const Town& town = call.content<Town>();
  std::vector<std::uint64_t> ids;
  for (std::uint64_t first = firstTownsperson; const Town::Group& group : town.town_guilds)
    for (const std::size_t size : group.sizes) {
      for (std::size_t seat = 0; seat < size; ++seat) ids.push_back(first + seat);
      // Steps by seats and not by size, so that the ids agree with firstGuildOf. A guild of 30
      // leaves 70 ids unused.
      first += seats;
    }
  for (std::size_t i = 0; i < town.free_townspeople.count; ++i) ids.push_back(firstFreeTownsperson + i);
  return ids;
}

std::vector<std::uint64_t> townGuildIds(const Call& call, std::uint16_t gvg_class_id) {
  std::vector<std::uint64_t> ids;
  // The id also counts guilds that the class filter skips. Class 0 takes all.
  for (std::uint64_t id = corpsId; const Town::Group& group : call.content<Town>().town_guilds)
    for (std::size_t i = 0; i < group.sizes.size(); ++i, ++id)
      if (!gvg_class_id || group.gvg_class_id == gvg_class_id) ids.push_back(id);
  return ids;
}

Guild makeTownGuild(const Call& call, std::uint64_t guild_id) {
  const Town& town = call.content<Town>();
  // Throws for an id that the content has no guild for.
  const TownPlace place = townPlaceOf(town, guild_id).value();
  const std::uint64_t number = guild_id - corpsId;
  Lot lot(town.town_seed + guild_id);
  const auto daysAgo = [&](std::uint64_t days) { return startOfDay(call.now) - TimeSpan::days(days); };

  Guild guild{.guild_id = guild_id, .gvg_class_id = place.group->gvg_class_id};
  const std::uint64_t age = 40 * guild.gvg_class_id + lot.below(60);
  guild.in_date = daysAgo(age);
  for (std::size_t seat = 0; seat < place.size(); ++seat) {
    const bool front = seat % 2 == 0 && guild.inFront() < Guild::mostInFront;
    // Joining dates are spread from the founding on: in a guild of 4 that is 100 days old, the
    // members came 100, 75, 50 and 25 days ago.
    guild.members.push_back({.player_id = firstTownsperson + number * seats + seat,
                             .position = front ? EGuildPosition::eForward : EGuildPosition::eRear,
                             .hope_position = static_cast<std::uint8_t>(lot.below(3)),
                             .in_date = daysAgo(age - age * seat / place.size())});
  }
  if (guild.isCorps()) {
    // The corps ends here, without leaders, roles or a battle record.
    guild.name = town.corps_name, guild.comment = town.corps_comment;
    return guild;
  }

  guild.members[0].leader_role_type = EGuildLeaderRoleType::eLeader;
  if (place.size() > 3) guild.members[1].leader_role_type = EGuildLeaderRoleType::eSubLeader;
  // About three in four of the first seats get a role. Consecutive seats get different ones,
  // because the remainder runs through each post once.
  for (std::size_t seat = 0; seat < std::min(place.size(), Guild::posts); ++seat)
    if (lot.below(4)) guild.members[seat].role_no = 1 + (number + seat) % Guild::posts;
  guild.name = town.guild_names.at(number);
  guild.comment = town.guild_comments[number % town.guild_comments.size()];
  guild.auto_auth_flg = number % 2;
  guild.time_grp = static_cast<std::uint8_t>(1 + number % 3);
  guild.policy = static_cast<std::uint8_t>(1 + number / 2 % 3);
  const std::uint64_t battles = age / 2;
  // At age 200 there were 100 battles; the last guild of a class 4 group won 30 + 4 and lost 66.
  // Wins can't exceed battles, as class n has at least 20 n battles and adds only n wins.
  guild.win_cnt = static_cast<std::uint16_t>(battles * place.between(0.3, 0.6) + guild.gvg_class_id);
  guild.lose_cnt = static_cast<std::uint16_t>(battles - guild.win_cnt);
  guild.last_btl_date = daysAgo(1 + lot.below(3));
  return guild;
}

}  // namespace server
