/*
 * Brings a player's state on the server to a chosen starting point for a test. Newcomer is the
 * common base: the other prepared players run it first and then add to the player or take away.
 * Veteran is built in stages by the helpers above it, which work on the same Call and partly read
 * what earlier stages stored there. Some things go through server functions such as give and post,
 * others are written straight into the records.
 */
#include "tests/tools/PreparedPlayers.h"

#include "protocol/Account.h"
#include "rules/Growth.h"
#include "server/Rewards.h"
#include "server/account/PlayRecord.h"
#include "server/achievements/AchievementAnswers.h"
#include "server/battle/Opponents.h"
#include "server/guild/GuildBoard.h"
#include "server/guild/Guilds.h"
#include "server/guild/Townspeople.h"
#include "server/guild_battle/Reckoning.h"
#include "server/guild_battle/Terms.h"
#include "server/home/LoginBonusAnswers.h"
#include "server/items/GiftBoxAnswers.h"
#include "server/missions/MissionAnswers.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_Code.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_Inchip.h"
#include "tables/rows/M_Item.h"
#include "tables/rows/M_Mission.h"
#include "tables/rows/M_Rank.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_SpCard.h"
#include "tables/rows/M_UnitReward.h"

using server::Call;

namespace {

using Kind = Table::eID_ResourceCategory;

// In the first weapon and clothes that there are.
void addAvatar(Call& call, std::uint16_t avatar_qel_type_id) {
  using Place = Table::eM_EquipEquipType;
  // Gives the first piece for that place whose avatar_res is not 0 and which give accepts, and
  // answers with its equip_no. The number is read from the end of u_equip, so this counts on give
  // adding there.
  const auto piece = [&](std::uint8_t place) {
    for (const auto& row : call.tables.Equip)
      if (row.type == place && row.avatar_res != 0 && server::give(call, {Kind::eEquip, row.equip_id, 1}))
        break;
    return call.player.u_equip.back().equip_no;
  };
  auto avatar = rules::newAvatar(call.tables, avatar_qel_type_id);
  avatar.avatar_no = static_cast<std::uint8_t>(call.player.u_avatar.size() + 1);
  avatar.name = "アバター" + std::to_string(avatar.avatar_no);
  avatar.face = avatar.hair = avatar.hair_color = avatar.avatar_no - 1;
  avatar.equip1 = piece(Place::eWeapon);
  avatar.equip3 = piece(Place::eBody);
  call.player.u_avatar.push_back(std::move(avatar));
}

void giveEverything(Call& call) {
  const gdTable& tables = call.tables;
  const auto give = [&](std::uint8_t type, std::uint32_t value, std::uint32_t num) {
    server::give(call, {.type = type, .value = value, .num = num});
  };
  for (const auto& row : tables.UnitReward)  // only companions have such rows
    if (!server::find(call.player.u_unit, row.unit_id)) give(Kind::eUnit, row.unit_id, 1);
  for (const auto& row : tables.SkillBlock) give(Kind::eSkillBlock, row.skillblock_id, 1);
  for (const auto& row : tables.Inchip) give(Kind::eInchip, row.inchip_id, 3);
  for (const auto& row : tables.SpCard) give(Kind::eSpCard, row.spcard_id, 5);
  for (const auto& row : tables.Code) give(Kind::eCode, row.code_id, 2);
  for (const auto& row : tables.Equip)
    if (row.avatar_res != 0) give(Kind::eEquip, row.equip_id, 1);
  for (const auto& row : tables.Item) {  // as gifts, for a long history
    if (row.category == Table::eM_ItemCategory::eCat04) continue;
    server::post(call, {Kind::eItem, row.item_id, 120}, "旅の組合からの、お礼です。");
    // Counts on post adding at the end of the box: back() is then the gift that was just posted,
    // and it is taken out before the next one comes.
    server::receive(call, call.own<server::GiftBox>().u_box.back().box_no);
  }
  give(Kind::eDovin, 0, 12'345'678);
  give(Kind::eDia, 0, 9'000);
  give(Kind::eRovarCoin, 0, 54'321);
  give(Kind::eCardTicket, 0, 300);
}

void grow(Call& call) {
  server::addPlayerExp(call, static_cast<std::uint32_t>(call.tables.Rank.Item(60)->total_exp));
  for (auto& avatar : call.player.u_avatar) rules::addExp(call.tables, avatar, 200'000);
  // exp is raised before it is used, so the first companion gets 1,500, the second 3,000 and the
  // tenth 15,000.
  for (std::uint64_t exp = 0; auto& unit : call.player.u_unit) rules::addExp(call.tables, unit, exp += 1'500);
  for (const auto& row : call.tables.Mission)
    call.own<server::Missions>().u_mission.push_back({.mission_id = row.mission_id,
                                                      .difficulty = 1,
                                                      .clear_status = 2,
                                                      .play_cnt = 3,
                                                      .clear_cnt = 2,
                                                      .max_clear_rank = 3});
}

// Of each kind, and more than a window holds on each tab; some hours apart, the last one newest.
void postGifts(Call& call) {
  auto& player = call.player;
  auto& box = call.own<server::GiftBox>().u_box;
  // Some ids come from what the player owns, so u_code, u_spcard, u_inchip and u_equip must not be
  // empty: front() and back() would have no element to read. giveEverything has to run first.
  const std::pair<bsNetResCommonReward, const char*> gifts[] = {
      {{Kind::eUnit, 12, 1}, "灯ろうに、こたえてくれました。"},
      {{Kind::eItem, 104, 2}, "ミッションのごほうびです。"},
      {{Kind::eUnit, 14, 1}, "灯ろうに、こたえてくれました。"},
      {{Kind::eItem, 13, 5}, "旅の組合からの、お礼です。"},
      {{Kind::eUnit, 16, 1}, "ミッションのごほうびです。"},
      {{Kind::eCardTicket, 0, 2}, "実績のごほうびです。"},
      {{Kind::eRovarCoin, 0, 500}, "旅の組合からの、お礼です。"},
      {{Kind::eCode, player.u_code.front().code_id, 1}, "おつかいの帰りに、ひろいました。"},
      {{Kind::eSpCard, player.u_spcard.front().spcard_id, 3}, "ギルドのみんなから、とどきました。"},
      {{Kind::eSkillBlock, 101, 1}, "ミッションのごほうびです。"},
      {{Kind::eInchip, player.u_inchip.front().inchip_id, 2}, "持ちきれなかったぶんです。"},
      {{Kind::eUnit, 5, 1}, "灯ろうに、こたえてくれました。"},
      {{Kind::eDovin, 0, 30'000}, "ミッションのごほうびです。"},
      {{Kind::eEquip, player.u_equip.back().equip_id, 1}, "持ちきれなかったぶんです。"},
      {{Kind::eDia, 0, 50}, "きょうのログインボーナスです。"},
      {{Kind::eUnit, 7, 1}, "港のかんげい祭りの、おくりものです。"},
      {{Kind::eItem, 202, 3}, "港の食堂からの、さしいれです。"},
  };
  box.clear();
  for (int left = std::ssize(gifts); const auto& [reward, message] : gifts) {
    server::post(call, reward, message);
    // Dates back the gift that was just posted. With 17 gifts the first is 437 * 17 = 7,429
    // minutes old, a little over five days, and the last 437 minutes.
    box.back().in_date = call.now - TimeSpan::minutes(437 * left--);
  }
}

// One companion is back and one is away; no party has them. Each tab of the achievements has some that are
// collected, some that wait for it and some that are under way.
void beBusy(Call& call) {
  using server::Play;
  using Get = AchievementGetRequestBody;
  call.player.u_request = {{2, 22, call.now - TimeSpan::minutes(5)},
                           {3, 28, call.now + TimeSpan::minutes(27)}};
  auto& record = server::currentRecord(call);
  for (Play* before : {&record.u_play_main, &record.of_week})
    before->mission_play = before->mission_clear = 12;
  server::count(call, &Play::mission_play);
  server::count(call, &Play::mission_enemy_kill, 3);
  call.own<server::Achieved>().collected = {{Get::TypeMain, 71},
                                            {Get::TypeMain, 91},
                                            {Get::TypeMain, 92},
                                            {Get::TypeLimit, 1},
                                            {Get::TypeLimit, 11}};
}

// There is room for one more. Nothing of it is a notice, and the townspeople leave the lists as they are.
void leadGuild(Call& call) {
  using server::Guild;
  const std::uint64_t id = call.store.newId(), own = call.player.player_id;
  Guild& guild = call.store.get<Guild>(id);
  guild = {.guild_id = id,
           .name = "なぎさのランタンこぎ手組",
           .comment = "夕なぎのころに、よく集まっています。はじめての人も、どうぞ。",
           .time_grp = 2,
           .policy = 2,
           .gvg_class_id = 4,
           .win_cnt = 38,
           .lose_cnt = 21,
           .guild_pt = 2'800,
           .in_date = call.now - TimeSpan::days(120)};
  server::moveMember(call, own, &guild);

  const auto free = server::freeTownspeople(call);
  // Hands out another entry of free at each call, going down from index 79. The 11 members take 79
  // to 69; the requests and invitations below take the 16 from 68 to 53. With fewer than 80
  // entries at() throws.
  auto next = [&, at = 80]() mutable {
    return free.at(--at);
  };  // those beyond are far stronger than the leader
  for (int i = 0; i < 11; ++i) server::moveMember(call, next(), &guild);
  for (int i = 0; Guild::Member & member : guild.members) {
    member.in_date = guild.in_date + TimeSpan::days(10 * i);
    // Members 0, 2, 4, 6 and 8 get the roles 1 to 5, the others 0. i moves on only in the next
    // statement, so these lines all see the same value.
    member.role_no = i % 2 == 0 && i < 10 ? 1 + i / 2 : 0;
    member.hope_position = i++ % 3;
  }
  server::appoint(call, guild, guild.members[1], EGuildLeaderRoleType::eSubLeader);
  server::addSmallTalk(call, guild);
  server::writeOnBoard(call, guild, own, Table::eM_FixedMessageType::eText,
                       "きょうも、よろしくおねがいします");

  const auto inviting = server::townGuildIds(call, 4);
  for (int i = 0; i < 8; ++i) {
    // From 40 hours ago for i = 0 to 5 hours ago for i = 7, so the entries are added from oldest
    // to newest.
    const DateTime date = call.now - TimeSpan::hours(5 * (8 - i));
    guild.requests.push_back({next(), date});
    guild.invitations.push_back({next(), date});
    server::knownGuild(call, inviting.at(i)).invitations.push_back({own, date});
  }
}

// The guild's last battle, played by the computer, and its previous term. Nothing of them is paid or counted.
void rememberBattles(Call& call) {
  const server::Guild& guild = server::ownGuild(call);
  const server::Guild& opponent = server::knownGuild(call, server::townGuildIds(call, 4).back());
  const auto chance =
      std::exchange(call.world.chance, std::mt19937_64(1));  // the tests' own luck stays as it is
  const auto sides = server::teamsOf(call, opponent, guild);
  const auto opening = server::contextOf(call, sides);
  // The teams and the opening were made with the fixed seed 1; the luck from before must be back
  // before anything else draws on it.
  call.world.chance = chance;

  gvg::Engine engine(call.world.battle.rules());
  engine.setContext(*opening);
  engine.applyPassives();
  engine.setAutoMode(engine.avatarOf(static_cast<std::int64_t>(call.player.player_id)), true);
  auto& record = call.store.get<server::GuildBattleRecord>(guild.guild_id);
  for (const int team : {0, 1}) {
    record.sides[team] = server::recordOf(call, sides[team]);
    // Read after the passives and before the first turn. The assignment above has to come first,
    // since it replaces the whole side.
    record.sides[team].btl_pow_max = engine.context(0).team[team].btl_pow;
  }
  for (std::array<char, 4096> log; !engine.context(0).isFinished();) {
    // Before the first turn there are no logs, so the AI isn't asked and that turn runs without
    // commands. Later it is asked until it has no wish left or a command is refused, which ends
    // the asking for that turn.
    while (auto wish = record.logs.empty() ? std::nullopt : engine.askAI(1000, gvg::bothTeams, 0))
      if (!engine.addCommand(*wish)) break;
    engine.executeTurn(log);
    record.logs.push_back({static_cast<std::int32_t>(record.logs.size() + 1), log.data()});
  }
  record.close(engine.context(0));
  record.start_date = call.now - TimeSpan::hours(20),
  record.end_date = record.start_date + TimeSpan::minutes(5);
  record.sides[1].fighters[0].entered = record.sides[1].fighters[0].told = true;
  server::reckon(call, record);
  call.store.get<server::GuildTerm>(guild.guild_id) = {4, server::standingsOf(call, guild.gvg_class_id)};
}

}  // namespace

void Newcomer(Call& call) {
  if (call.player.u_avatar.empty()) addAvatar(call, 1);
  call.player.tutorial_init = PlayerTutorialRequestBody::FirstTutorialLastStep;
  call.player.tutorial_scene = ~std::uint64_t{0};
  call.own<server::Logins>().last_bonus_date = call.now;
}

// The order follows what the stages read: grow raises the companions that giveEverything hands
// out, postGifts takes ids from the same belongings, and rememberBattles needs the guild from
// leadGuild.
void Veteran(Call& call) {
  Newcomer(call);
  // Raised before giveEverything, which hands out three of each inchip and a piece for each row
  // with an avatar_res.
  call.player.u_status.equip_max = call.player.u_status.inchip_max = 300;
  addAvatar(call, 4);
  giveEverything(call);
  grow(call);
  postGifts(call);
  leadGuild(call);
  beBusy(call);
  rememberBattles(call);
}

void Pauper(Call& call) {
  Newcomer(call);
  auto& player = call.player;
  auto& status = player.u_status;
  status.dovin = status.free_dia = status.rovar_coin = status.card_ticket = 0;
  player.u_skill_block.clear();
  player.u_spcard.clear();
  player.u_item.clear();
  call.own<server::GiftBox>().u_box.clear();
  // The box was emptied directly and not through receive, so the change is reported here.
  server::boxChanged(call);
}

// Newcomer ends the tutorial, so the step is set back after it. steps is captured by value, as the
// function runs after this one has returned. With 2 steps avatar and blocks are both removed, with
// 5 only the blocks, with 10 neither.
Prepare InTheFirstTutorial(int steps) {
  return [steps](Call& call) {
    Newcomer(call);
    call.player.tutorial_init = steps;
    call.player.tutorial_scene = 0;
    if (steps < 3) call.player.u_avatar.clear();
    if (steps < 10) call.player.u_skill_block.clear();
  };
}
