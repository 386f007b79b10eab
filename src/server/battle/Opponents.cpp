#include "server/battle/Opponents.h"

#include <numeric>

#include "app/StringExtensions.h"
#include "entities/gdUnit.h"
#include "rules/Growth.h"
#include "server/guild/GuildReplies.h"
#include "tables/rows/M_GVGClass.h"
#include "tables/rows/M_GVGRole.h"

namespace server {

using namespace btl;

namespace {

constexpr std::size_t sideWithGuests = 7;
constexpr std::uint64_t madeUpGuildId = 1'999'999'999;

std::int64_t powerOfSide(const Call& call, const GuildSide& side) {
  std::int64_t sum = 0;
  for (const Player& player : side.people) sum += powerOf(call, player);
  return sum;
}

bool isWithinAFifth(std::int64_t power, std::int64_t of) { return 5 * std::abs(power - of) <= of; }

// The townspeople without a guild. Each comes only once.
class Bench {
 public:
  explicit Bench(const Call& call) : call_(call) {
    for (const std::uint64_t id : freeTownspeople(call))
      people_.push_back({id, powerOf(call, playerOf(call, id))});
  }
  bool empty() const { return people_.empty(); }
  void without(const GuildSide& side) {
    std::erase_if(people_, [&](const Waiting& one) {
      return std::ranges::count(side.people, one.id, &Player::player_id);
    });
  }
  // One of the nearest in power.
  std::uint64_t take(std::int64_t power) {
    constexpr std::size_t choice = 8;
    std::ranges::stable_sort(people_, {}, [&](const Waiting& one) { return std::abs(one.power - power); });
    const auto chosen = people_.begin() + call_.world.chance() % std::min(choice, people_.size());
    const std::uint64_t id = chosen->id;
    people_.erase(chosen);
    return id;
  }

 private:
  struct Waiting {
    std::uint64_t id;
    std::int64_t power;
  };
  const Call& call_;
  std::vector<Waiting> people_;
};

// The guests of the last time are asked first.
GuildSide sideOf(const Call& call, const Guild& guild, Bench& bench, const GuildSide* before = nullptr) {
  GuildSide side{guild};
  for (const Guild::Member& member : guild.members)
    if (const Player* player = findPlayer(call, member.player_id)) side.people.push_back(*player);
  if (side.people.empty()) return side;
  const std::int64_t strength = powerOfSide(call, side) / std::ssize(side.people);
  if (before)
    for (const Player& guest : before->people)
      if (side.people.size() < sideWithGuests && isTownsperson(guest.player_id) &&
          !guildOf(call, guest.player_id))
        side.people.push_back(guest);
  while (side.people.size() < sideWithGuests && !bench.empty())
    side.people.push_back(playerOf(call, bench.take(strength)));
  return side;
}

const Guild::Member* memberOf(const GuildSide& side, const Player& player) {
  const auto at = std::ranges::find(side.guild.members, player.player_id, &Guild::Member::player_id);
  return at == side.guild.members.end() ? nullptr : &*at;
}

CMissionManager::Fighters builtFighters(const Call& call, const Player& player, const gdAvatar& avatar,
                                        const std::vector<gdUnit>& units, int spcard_id, int team) {
  CMissionManager::Party party{player.player_id,
                               StringExtensions::SanitizeBBCode(player.player_name, true),
                               &avatar,
                               avatar.getAuraMemory(false),
                               {},
                               spcard_id};
  for (const gdUnit& unit : units) party.units.push_back(&unit);
  auto fighters = CMissionManager::createBattleAvatars(call.tables, party, team);
  if (!fighters) throw std::runtime_error(fighters.error());
  for (SBattleAvatar& fighter : *fighters) fighter.param.isAutoMode = isTownsperson(player.player_id);
  return *std::move(fighters);
}

SBattleAvatar guildFighterOf(const Call& call, const Player& player, const Guild::Member* member, int team) {
  SBattleAvatar fighter =
      builtFighters(call, player, guildAvatarOf(player), {}, player.u_party_gvg.spcard_id, team).front();
  fighter.param.isOnline = isTownsperson(player.player_id);
  fighter.open_range = player.u_status.open_range;
  using enum EAGuildAdminRoleID;
  fighter.guild = {!member || !member->isOfficer() ? eGuildNormal
                   : member->isLeader()            ? eGuildLeader
                                                   : eGuildSubhead};
  if (member)
    fighter.guild.lv1_efficacy_id = static_cast<std::int32_t>(
        column(call.tables.GVGRole.Item(Guild::roleOf(member->role_no)), &Table::M_GVGRoleRow::skillset_id));
  return fighter;
}

// All strike the weakest first, who would be down in the third turn and could only look on from then. So who
// is weaker than their team begins with fewer target points.
void spareTheWeak(std::span<SBattleAvatar> team) {
  constexpr std::int64_t most = 500;
  std::int64_t power = 1;  // it divides
  for (const SBattleAvatar& fighter : team) power += fighter.param.btl_pow;
  for (SBattleAvatar& fighter : team)
    fighter.param.tgt_pts =
        static_cast<int>(std::min(most, most * fighter.param.btl_pow * std::ssize(team) / power));
}

// One of the townspeople in their own name, looks and clothes, but with the model's values, arms and skills.
// Equal battle power would not make an even fight: it says little of what skills and weapons do.
Player matchFor(const Call& call, std::uint64_t id, const GuildAvatarDetailResultProtocol::BODY& model) {
  Player made = townspersonAt(call, id, model.u_avatar->front().lv);
  const bsNetResCommonAvatar own = std::exchange(made.u_avatar.front(), model.u_avatar->front());
  bsNetResCommonAvatar& avatar = made.u_avatar.front();
  avatar.avatar_no = own.avatar_no, avatar.name = own.name, avatar.voice = own.voice;
  avatar.body = own.body, avatar.face = own.face, avatar.hair = own.hair;
  avatar.hair_color = own.hair_color, avatar.eyes_color = own.eyes_color;

  std::vector<bsNetResCommonEquipment> clothes = std::exchange(made.u_equip, *model.u_equip);
  const auto wear = [&](std::uint64_t equip_no) -> std::uint64_t {
    if (!equip_no) return 0;
    return made.u_equip.emplace_back(owned(clothes, equip_no)).equip_no = UINT32_MAX - equip_no;
  };
  avatar.etc_equip2 = wear(own.equip2), avatar.etc_equip3 = wear(own.equip3);
  made.u_inchip = *model.u_inchip, made.u_skill_block = *model.u_skill_block;
  for (auto& block : made.u_skill_block) {
    const auto unnamed = rules::newSkillBlock(call.tables, block.skillblock_id);
    block.name = unnamed.name, block.name_kana = unnamed.name_kana;
  }
  return made;
}

// It has somebody for each of the other side, in the same place.
GuildSide madeUpAgainst(const Call& call, const GuildSide& other, Bench& bench) {
  const BattleContent& content = call.content<BattleContent>();
  GuildSide side{{.guild_id = madeUpGuildId,
                  .comment = content.made_up_comment,
                  .time_grp = other.guild.time_grp,
                  .policy = other.guild.policy,
                  .gvg_class_id = other.guild.gvg_class_id,
                  .in_date = call.now},
                 true};
  if (!content.made_up_guilds.empty())
    side.guild.name = Lot(call.world.chance()).oneOf(content.made_up_guilds);
  for (const Player& counterpart : other.people) {
    require(!bench.empty(), eStatusCodeTable::SC_ForbiddenGuildBattle);
    const Player& made = side.people.emplace_back(
        matchFor(call, bench.take(powerOf(call, counterpart)), avatarDetailOf(counterpart)));
    if (const Guild::Member* member = memberOf(other, counterpart))
      side.guild.members.emplace_back(*member).player_id = made.player_id;
  }
  if (!side.guild.leader()) side.guild.members.front().leader_role_type = EGuildLeaderRoleType::eLeader;
  return side;
}

bool isFree(const Call& call, const Guild& guild) {
  const HeldHall hall(call);
  return !roomOfGuild<Pairing>(*hall, guild.guild_id) && !roomOfGuild<GuildBattle>(*hall, guild.guild_id);
}

// A companion of the same rarity and part, grown as far. Every other time it is the very same, which keeps
// the fight even.
bsNetResCommonUnit counterpartOf(const Call& call, const bsNetResCommonUnit& unit, Player& rival, Lot& lot) {
  const auto& its = known(call.tables.Unit, unit.unit_id);
  std::vector<std::uint16_t> alike;
  for (const auto& row : call.tables.Unit)
    if (row.rarity == its.rarity && row.btl_type == its.btl_type && !find(rival.u_unit, row.unit_id) &&
        row.library_exclusion_flag == its.library_exclusion_flag)
      alike.push_back(row.unit_id);
  const bool isSame = !find(rival.u_unit, unit.unit_id) && lot.below(2);
  bsNetResCommonUnit made = rules::newUnit(call.tables, isSame ? unit.unit_id : lot.oneOf(alike));
  made.awake_cnt = unit.awake_cnt, made.lv_max = unit.lv_max;
  const int curve = known(call.tables.Unit, made.unit_id).lv_type;
  rules::addExp(call.tables, made,
                column(rules::levelRow(call.tables, curve, unit.lv), &Table::M_LvRow::total_exp));
  return made;
}

}  // namespace

// ---- guild battles

// Who asks first would get the weakest guests of both.
static void dealGuests(const Call& call, std::array<GuildSide*, 2> sides) {
  std::vector<std::pair<std::int64_t, Player>> guests;
  std::array<std::size_t, 2> places{};
  for (const int i : {0, 1})
    std::erase_if(sides[i]->people, [&](const Player& one) {
      if (memberOf(*sides[i], one)) return false;
      guests.emplace_back(powerOf(call, one), one), ++places[i];
      return true;
    });
  std::ranges::stable_sort(guests, std::greater(), [](const auto& one) { return one.first; });
  for (const auto& [power, guest] : guests) {
    const bool second =
        !places[0] || (places[1] && powerOfSide(call, *sides[1]) < powerOfSide(call, *sides[0]));
    sides[second]->people.push_back(guest), --places[second];
  }
}

std::array<GuildSide, 2> pairGuild(const Call& call, const Guild& guild) {
  Bench bench(call);
  GuildSide own = sideOf(call, guild, bench);
  const std::int64_t power = powerOfSide(call, own);

  std::optional<GuildSide> best;
  std::pair<bool, std::int64_t> bestClaim;  // nobody is logged in; how far it is off
  for (const Guild* other : allGuilds(call, guild.gvg_class_id)) {
    if (other == &guild || !isFree(call, *other)) continue;
    Bench rest = bench;
    GuildSide side = sideOf(call, *other, rest);
    const std::pair claim(
        std::ranges::none_of(other->members, call.world.isLoggedIn, &Guild::Member::player_id),
        std::abs(powerOfSide(call, side) - power));
    if (!side.people.empty() && (!best || claim < bestClaim)) best = std::move(side), bestClaim = claim;
  }
  if (!best || (bestClaim.first && !isWithinAFifth(powerOfSide(call, *best), power)))
    best = madeUpAgainst(call, own, bench);
  if (!bestClaim.first && !best->cpu_flag) dealGuests(call, {&*best, &own});
  return {*std::move(best), std::move(own)};
}

std::optional<std::array<GuildSide, 2>> refreshed(const Call& call, const std::array<GuildSide, 2>& sides) {
  Bench bench(call);
  for (const GuildSide& side : sides) bench.without(side);
  std::array<GuildSide, 2> now = sides;
  for (const int team : {1, 0}) {
    if (sides[team].cpu_flag) {
      // Those who were made up may have joined a guild meanwhile, even this one.
      for (const Player& player : sides[team].people)
        if (guildOf(call, player.player_id)) return {};
      continue;
    }
    const Guild* guild = findGuild(call, sides[team].guild.guild_id);
    if (!guild) return {};
    now[team] = sideOf(call, *guild, bench, &sides[team]);
    if (now[team].people.empty()) return {};
  }
  for (const Player& player : now[0].people)
    if (std::ranges::count(now[1].people, player.player_id, &Player::player_id)) return {};
  return now;
}

GuildBattleRecord::Side recordOf(const Call& call, const GuildSide& side) {
  GuildBattleRecord::Side record{recordOf(call, side.guild), side.cpu_flag};
  record.guild.guild_btl_power = 0;
  for (const Player& player : side.people) {
    const auto& fighter = record.fighters.emplace_back(
        GuildBattleRecord::Fighter{recordOf(call, player, &side.guild), !memberOf(side, player)});
    if (!fighter.guest) record.guild.guild_btl_power += fighter.player.avatar_info.btl_power;
  }
  return record;
}

std::unique_ptr<SBattleContext> contextOf(const Call& call, const std::array<GuildSide, 2>& sides) {
  auto battle = std::make_unique<SBattleContext>();
  gvg::initialize(*battle,
                  static_cast<int>(known(call.tables.GVGClass, sides[1].guild.gvg_class_id).mission_id));
  battle->rSeed = static_cast<std::int32_t>(call.world.chance() >> 33);
  for (const int team : {0, 1}) {
    const GuildSide& side = sides[team];
    battle->team[team].guild_id = static_cast<std::int64_t>(side.guild.guild_id);
    battle->team[team].name = side.guild.name;
    const std::size_t first = battle->fighters().size();
    int inFront = 0;
    for (const Player& player : side.people) {
      const Guild::Member* member = memberOf(side, player);
      SBattleAvatar* added =
          battle->find(gvg::addFighter(*battle, guildFighterOf(call, player, member, team)));
      if (!added) throw std::runtime_error("player " + std::to_string(player.player_id) + " can't fight");
      // Guests take the places that the vanguard leaves.
      added->param.position = inFront == frontRowSize || (member && !member->isInFront());
      inFront += added->isInFront();
    }
    if (!inFront) battle->fighters()[first].param.position = 0;
    spareTheWeak(battle->fighters().subspan(first));
  }
  return battle;
}

// ---- the arena

CMissionManager::Fighters fightersOf(const Call& call, const Player& player,
                                     const bsNetResCommonUParty& party, int team, int spcard_id) {
  const auto avatar = std::ranges::find(player.u_avatar, party.avatar_no, &bsNetResCommonAvatar::avatar_no);
  require(avatar != player.u_avatar.end());
  std::vector<gdUnit> units;
  for (const auto slot : party.unit_id) {
    if (!(party.*slot)) continue;
    const auto unit = std::ranges::find(player.u_unit, party.*slot, &bsNetResCommonUnit::unit_id);
    require(unit != player.u_unit.end());
    units.emplace_back(*unit);
  }
  return builtFighters(call, player, avatarOf(avatarDetailOf(player, *avatar, avatar->am_no_single)), units,
                       spcard_id, team);
}

std::int64_t powerOf(std::span<const SBattleAvatar> party) {
  std::int64_t sum = 0;
  for (const SBattleAvatar& fighter : party) {
    const SBattleParam& p = fighter.param;
    sum += std::reduce(p.bs.st.begin(), p.bs.st.end(), p.bs.hp / 5 + p.equipAttack + p.equipDefence);
  }
  return sum;
}

Player rivalOf(const Call& call, const bsNetResCommonUParty& party, Rival kind) {
  constexpr int tries = 8;
  const CMissionManager::Fighters own = fightersOf(call, call.player, party, 0);
  const std::vector<std::uint64_t> people = townspeopleIds(call);
  require(!people.empty(), eStatusCodeTable::SC_ClosedPvP);
  const auto powerOfParty = [&](const Player& one) {
    return powerOf(fightersOf(call, one, one.u_party.front(), 0));
  };
  const bsNetResCommonAvatar& avatar = owned(call.player.u_avatar, party.avatar_no);
  const auto model = avatarDetailOf(call.player, avatar, avatar.am_no_single);
  Lot lot(call.world.chance());
  std::optional<Player> best;
  for (int i = 0; i < tries && !(best && isWithinAFifth(powerOfParty(*best), powerOf(own))); ++i) {
    Player rival = matchFor(call, lot.oneOf(people), model);
    auto& its = rival.u_party.emplace_back(bsNetResCommonUParty{.party_id = 1, .avatar_no = 1});
    for (const auto slot : party.unit_id)
      if (party.*slot) {
        const auto unit = counterpartOf(call, owned(call.player.u_unit, party.*slot), rival, lot);
        its.*slot = rival.u_unit.emplace_back(unit).unit_id;
      }
    const auto off = [&](const Player& one) { return std::abs(powerOfParty(one) - powerOf(own)); };
    if (!best || off(rival) < off(*best)) best = std::move(rival);
  }
  if (kind == Rival::Beginner) {
    bsNetResCommonAvatar& beginner = best->u_avatar.front();
    beginner.u_skillblock_position.clear();
    beginner.hp = beginner.hp * 2 / 3;
    auto& its = best->u_party.front();
    its.unit_id2 = its.unit_id4 = 0;
  }
  return *best;
}

}  // namespace server
