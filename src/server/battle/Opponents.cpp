#include "server/battle/Opponents.h"

#include "app/StringExtensions.h"
#include "entities/gdUnit.h"
#include "rules/Growth.h"
#include "server/guild/GuildReplies.h"
#include "tables/rows/M_GVGClass.h"
#include "tables/rows/M_GVGRole.h"

namespace server {

using namespace btl;

namespace {

const Guild::Member* memberOf(const GuildSide& side, const Player& player) {
  const auto at = std::ranges::find(side.guild.members, player.player_id, &Guild::Member::player_id);
  return at == side.guild.members.end() ? nullptr : &*at;
}

// Guests take the places that the vanguard leaves. In each row the strongest come first.
void lineUp(const Call& call, GuildSide& side) {
  std::ranges::stable_sort(side.people, {}, [&](const Player& one) {
    const Guild::Member* member = memberOf(side, one);
    const int row = !member ? 1 : member->isInFront() ? 0 : 2;
    return std::pair(row, -std::int64_t{powerOf(call, one)});
  });
  const std::size_t others = side.people.size() - (side.guild.members.size() - side.guild.inFront());
  side.inFront = std::clamp<std::size_t>(others, 1, frontRowSize);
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

// Whoever is on auto lets a turn pass before the next command. Players need about as long, and would lose
// against an equal who doesn't.
constexpr int turnToThink = 1000;

SBattleAvatar guildFighterOf(const Call& call, const Player& player, const Guild::Member* member, int team) {
  SBattleAvatar fighter =
      builtFighters(call, player, guildAvatarOf(player), {}, player.u_party_gvg.spcard_id, team).front();
  fighter.param.isOnline = isTownsperson(player.player_id);
  fighter.param.aiParam[0] = turnToThink;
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

// All strike the weakest first, who would be down long before the others and could only look on. So who is
// weaker than their team begins with fewer target points, and has at least two thirds of its average HP.
void spareTheWeak(std::span<SBattleAvatar> team) {
  constexpr std::int64_t most = 500;
  std::int64_t power = 1, hp = 0;  // the power divides
  for (const SBattleAvatar& fighter : team) power += fighter.param.btl_pow, hp += fighter.param.bs.hp;
  for (SBattleAvatar& fighter : team) {
    SBattleParam& its = fighter.param;
    its.tgt_pts = static_cast<int>(std::min(most, most * its.btl_pow * std::ssize(team) / power));
    its.bs.hp = its.bs_max.hp = std::max(its.bs.hp, static_cast<int>(hp * 2 / 3 / std::ssize(team)));
  }
}

// One of the townspeople in their own name, looks and clothes, but with the model's values, arms and skills.
// Equal battle power would not make an even fight: it says little of what skills and weapons do.
Player matchFor(const Call& call, Player made, const GuildAvatarDetailResultProtocol::BODY& model) {
  const bsNetResCommonAvatar own = std::exchange(made.u_avatar.front(), model.u_avatar->front());
  bsNetResCommonAvatar& avatar = made.u_avatar.front();
  avatar.avatar_no = own.avatar_no, avatar.name = own.name, avatar.voice = own.voice;
  avatar.body = own.body, avatar.face = own.face, avatar.hair = own.hair;
  avatar.hair_color = own.hair_color, avatar.eyes_color = own.eyes_color;

  std::vector<bsNetResCommonEquipment> clothes = std::exchange(made.u_equip, *model.u_equip);
  const auto wear = [&](bsNetResCommonEquipment piece) {
    piece.equip_no = UINT32_MAX - made.u_equip.size();
    return made.u_equip.emplace_back(piece).equip_no;
  };
  constexpr std::uint16_t bareHead = 8;  // or the model's hat would show
  avatar.etc_equip2 =
      wear(own.equip2 ? owned(clothes, own.equip2) : rules::newEquipment(call.tables, bareHead));
  avatar.etc_equip3 = wear(owned(clothes, own.equip3));
  avatar.etc_equip4 = own.etc_equip4 ? wear(owned(clothes, own.etc_equip4)) : 0;
  made.u_inchip = *model.u_inchip, made.u_skill_block = *model.u_skill_block;
  for (auto& block : made.u_skill_block) {
    const auto unnamed = rules::newSkillBlock(call.tables, block.skillblock_id);
    block.name = unnamed.name, block.name_kana = unnamed.name_kana;
  }
  return made;
}

// On average; 0 without any.
std::int64_t powerOfAPlayer(const Call& call, const GuildSide& side) {
  std::int64_t sum = 0, players = 0;
  for (const Player& one : side.people)
    if (!isTownsperson(one.player_id)) sum += powerOf(call, one), ++players;
  return sum / std::max<std::int64_t>(1, players);
}

// The townspeople of this side fight with the values of the others. Real players stay as they are, each in
// place of one of the others, who becomes their equal: one of the townspeople, if there is one left, and from
// the same row, as all strike the front.
void evenOut(const Call& call, GuildSide& side, GuildSide& others) {
  if (std::ranges::all_of(side.people, isTownsperson, &Player::player_id)) side.inFront = others.inFront;
  const auto isInFront = [](const GuildSide& its, const Player& one) {
    return &one < its.people.data() + its.inFront;
  };
  std::vector<Player*> models;
  for (Player& other : others.people) models.push_back(&other);
  for (const Player& one : side.people) {
    if (isTownsperson(one.player_id) || models.empty()) continue;
    const auto equal = std::ranges::min_element(models, {}, [&](const Player* other) {
      return std::tuple(!isTownsperson(other->player_id), isInFront(others, *other) != isInFront(side, one),
                        std::abs(std::int64_t{powerOf(call, *other)} - powerOf(call, one)));
    });
    if (isTownsperson((*equal)->player_id)) **equal = matchFor(call, **equal, avatarDetailOf(one));
    models.erase(equal);
  }
  auto model = models.begin();
  for (Player& one : side.people)
    if (isTownsperson(one.player_id) && model != models.end())
      one = matchFor(call, one, avatarDetailOf(**model++));
}

bool isFree(const Call& call, const Guild& guild) {
  const HeldHall hall(call);
  return !roomOfGuild<Pairing>(*hall, guild.guild_id) && !roomOfGuild<GuildBattle>(*hall, guild.guild_id);
}

// A companion of the same rarity, cost and part, grown as far. Every other time it is the very same, which
// keeps the fight even.
bsNetResCommonUnit counterpartOf(const Call& call, const bsNetResCommonUnit& unit, Player& rival, Lot& lot) {
  const auto& its = known(call.tables.Unit, unit.unit_id);
  std::vector<std::uint16_t> alike;
  for (const auto& row : call.tables.Unit)
    if (row.rarity == its.rarity && row.cost == its.cost && row.btl_type == its.btl_type &&
        !find(rival.u_unit, row.unit_id) && row.library_exclusion_flag == its.library_exclusion_flag)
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

const Guild& opponentOf(const Call& call, const Guild& guild) {
  constexpr std::size_t choice = 5;
  const std::int64_t power = powerOf(call, guild);
  std::vector<std::pair<std::int64_t, const Guild*>> others;  // how far they are off in power
  const auto gather = [&](std::uint16_t gvg_class_id) {       // 0 for all
    for (const Guild* other : allGuilds(call, gvg_class_id))
      if (other != &guild && !other->isCorps() && !other->members.empty() && isFree(call, *other))
        others.emplace_back(std::abs(powerOf(call, *other) - power), other);
    std::ranges::stable_sort(others, {}, [](const auto& one) { return one.first; });
  };
  gather(guild.isCorps() ? Guild::firstClass : guild.gvg_class_id);
  for (const auto& [off, other] : others)
    if (std::ranges::any_of(other->members, call.world.isLoggedIn, &Guild::Member::player_id)) return *other;

  const auto isPlayed = [](const auto& one) { return hasPlayers(*one.second); };
  std::erase_if(others, isPlayed);
  // Players may have led all others out of this class.
  if (others.empty()) gather(0), std::erase_if(others, isPlayed);
  const auto* last = call.store.find<GuildBattleRecord>(guild.guild_id);
  const auto lastId = last ? last->sides[1 - last->teamOf(guild.guild_id)].guild.guild_id : 0;
  if (others.size() > 1)
    std::erase_if(others, [&](const auto& one) { return one.second->guild_id == lastId; });
  require(!others.empty(), eStatusCodeTable::SC_ForbiddenGuildBattle);
  return *others[call.world.chance() % std::min(choice, others.size())].second;
}

std::array<GuildSide, 2> teamsOf(const Call& call, const Guild& red, const Guild& blue) {
  constexpr std::size_t fewest = 7, choice = 8;
  std::array<GuildSide, 2> sides{GuildSide{red}, GuildSide{blue}};
  std::size_t size = fewest, members = 0;
  std::int64_t power = INT64_MAX;  // of a member of the weaker guild
  for (GuildSide& side : sides) {
    for (const Guild::Member& member : side.guild.members)
      if (const Player* player = findPlayer(call, member.player_id)) side.people.push_back(*player);
    size = std::max(size, side.people.size()), members += side.people.size();
    power = std::min(power, powerOf(call, side.guild) / std::max<std::int64_t>(1, side.people.size()));
  }

  std::vector<std::pair<std::int64_t, std::uint64_t>> guests;  // how far they are off in power
  for (const std::uint64_t id : freeTownspeople(call))
    guests.emplace_back(std::abs(powerOf(call, playerOf(call, id)) - power), id);
  std::ranges::sort(guests);
  guests.resize(std::min(guests.size(), 2 * size - members + choice));
  std::ranges::shuffle(guests, call.world.chance);
  for (GuildSide& side : sides) {
    for (; side.people.size() < size && !guests.empty(); guests.pop_back())
      side.people.push_back(playerOf(call, guests.back().second));
    lineUp(call, side);
  }
  const bool weaker = powerOfAPlayer(call, sides[1]) < powerOfAPlayer(call, sides[0]);
  evenOut(call, sides[weaker], sides[!weaker]);
  return sides;
}

GuildBattleRecord::Side recordOf(const Call& call, const GuildSide& side) {
  GuildBattleRecord::Side record{recordOf(call, side.guild)};
  for (const auto& member : membersOf(call, side.guild)) record.fighters.push_back({member});
  for (const Player& player : side.people)
    if (!memberOf(side, player))
      record.fighters.push_back({recordOf(call, playerOf(call, player.player_id), &side.guild), true});
  return record;
}

std::unique_ptr<SBattleContext> contextOf(const Call& call, const std::array<GuildSide, 2>& sides) {
  auto battle = std::make_unique<SBattleContext>();
  gvg::initialize(*battle,
                  static_cast<int>(known(call.tables.GVGClass, sides[1].guild.gvg_class_id).mission_id));
  battle->rSeed = static_cast<std::int32_t>(call.world.chance() >> 33);
  const int quicker = battle->rSeed % 2;  // among equals who stands here first acts first
  for (const int team : {quicker, 1 - quicker}) {
    const GuildSide& side = sides[team];
    battle->team[team].guild_id = static_cast<std::int64_t>(side.guild.guild_id);
    battle->team[team].name = side.guild.name;
    const std::size_t first = battle->fighters().size();
    for (const Player& player : side.people) {
      SBattleAvatar* added =
          battle->find(gvg::addFighter(*battle, guildFighterOf(call, player, memberOf(side, player), team)));
      if (!added) throw std::runtime_error("player " + std::to_string(player.player_id) + " can't fight");
      added->param.position = battle->fighters().size() - first > side.inFront;
    }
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

Player rivalOf(const Call& call, const bsNetResCommonUParty& party, Rival kind) {
  const std::vector<std::uint64_t> people = townspeopleIds(call);
  require(!people.empty(), eStatusCodeTable::SC_ClosedPvP);
  const bsNetResCommonAvatar& avatar = owned(call.player.u_avatar, party.avatar_no);
  const auto model = avatarDetailOf(call.player, avatar, avatar.am_no_single);
  Lot lot(call.world.chance());
  Player rival = matchFor(call, townspersonAt(call, lot.oneOf(people), model.u_avatar->front().lv), model);
  auto& its = rival.u_party.emplace_back(bsNetResCommonUParty{.party_id = 1, .avatar_no = 1});
  for (const auto slot : party.unit_id)
    if (party.*slot) {
      const auto unit = counterpartOf(call, owned(call.player.u_unit, party.*slot), rival, lot);
      its.*slot = rival.u_unit.emplace_back(unit).unit_id;
    }
  // Among equals red acts first, and that is the rival. So a lot makes them all a little quicker or slower.
  const std::uint32_t less = 2 * lot.below(2);
  rival.u_avatar.front().spd += 1 - less;
  for (bsNetResCommonUnit& one : rival.u_unit) one.spd += 1 - less;
  if (kind == Rival::Beginner) {
    bsNetResCommonAvatar& beginner = rival.u_avatar.front();
    beginner.u_skillblock_position.clear();
    beginner.hp = beginner.hp * 2 / 3;
    its.unit_id2 = its.unit_id4 = 0;
  }
  return rival;
}

}  // namespace server
