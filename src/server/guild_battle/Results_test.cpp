/*
 * Checks results from end to end: helpers set up guilds and then either play a battle or settle a
 * record made by hand, and the tests read the answers, stored guilds, gifts and counters. Records
 * made by hand give exact figures, while played battles are checked for relations that hold
 * whatever the outcome. Reading gifts or notices also empties them, so the order of calls matters:
 * each reading covers what has come since the one before.
 */
#include "server/account/PlayRecord.h"
#include "server/battle/Battles_test.h"
#include "server/battle/Opponents.h"
#include "server/guild/GuildReplies.h"
#include "server/guild_battle/Reckoning.h"
#include "server/guild_battle/Terms.h"
#include "server/items/GiftBoxAnswers.h"
#include "tables/ids/Values.h"

namespace {

using namespace eStatusCodeTable;
using namespace testing;
using server::Call;
using server::Guild;
using server::GuildBattleRecord;
using Kind = Table::eID_ResourceCategory;
using enum btl::EAggregateIndex;

// Requests go out as the player given and name that player's own guild, so a test can switch
// between players at each step.
struct Results : BattleTest {
  GuildBtlResultProtocol::BODY result(Id id) {
    return as(id).send<GuildBtlResultProtocol>("guild/btl", GuildBtlRequestBody{guildOf(id)});
  }
  GuildBtlLogResultProtocol::BODY logPage(Id id, std::uint16_t page) {
    return as(id).send<GuildBtlLogResultProtocol>("guild/btllog", GuildBtlLogRequestBody{guildOf(id), page});
  }
  server::Standings ranking(Id id, std::uint8_t type) {
    return *as(id)
                .send<GuildRankingResultProtocol>("guild/ranking", GuildRankingRequestBody{guildOf(id), type})
                .ranking_list;
  }
  int status(Id id, const std::string& path, const auto& sent) {
    return as(id).post(path, toJson(sent)).status;
  }
  Guild guild(Id id) { return stored<Guild>(guildOf(id)).value(); }
  server::Play play(Id id) { return stored<server::PlayRecord>(id)->u_play_main; }

  // How much of each kind has come into the gift box since the last time.
  using Gifts = std::map<int, std::uint32_t>;
  // The exchange leaves the box empty, so a call whose result is ignored serves to drop what has
  // come so far.
  Gifts gifts(Id id) {
    Gifts sums;
    game->change(id, [&](Call& call) {
      for (const auto& gift : std::exchange(call.own<server::GiftBox>().u_box, {}))
        sums[gift.type] += gift.num;
    });
    return sums;
  }
  // The box is emptied last, so that gifts from before the battle don't blur the amounts a test
  // expects.
  Id member(const std::string& name, Id guild_id) {
    newcomer(name);
    change([&](Call& call) { moveMember(call, player_id, findGuild(call, guild_id)); });
    gifts(player_id);
    return player_id;
  }
  // The class is written straight into the guild, so a test can start there without playing its
  // way up.
  Id leader(const std::string& name, std::uint16_t gvg_class_id = Guild::firstClass) {
    founder(name);
    change([&](Call& call) { ownGuild(call).gvg_class_id = gvg_class_id; });
    gifts(player_id);
    return player_id;
  }

  // A battle between the guilds of two players, which all their members have entered.
  void settle(Id red, Id blue, const std::function<void(GuildBattleRecord&)>& how) {
    // Nobody plays: the record is built by hand and settled at once. The first player's guild is
    // team 0, the second's team 1, and townspeople count as not having entered. The callback runs
    // just before settling and can overrule all of this.
    game->change(0, [&](Call& call) {
      GuildBattleRecord record;
      for (int team = 0; const Id id : {red, blue}) {
        GuildBattleRecord::Side& side = record.sides[team++];
        const Guild& its = *server::guildOf(call, id);
        side.guild = recordOf(call, its);
        for (const auto& player : membersOf(call, its))
          side.fighters.push_back({.player = player, .entered = !server::isTownsperson(player.player_id)});
      }
      how(record);
      settleBattle(call, record);
    });
  }
  // The player comes and goes, and the computer plays the rest.
  void fightAway(Id id) {
    // An untold result can hold up a start. Fetching it marks it as told, and the start is tried
    // again.
    Start reply = start(id);
    while (reply.result_code != GuildBtlStartResultProtocol::ResultCodeOK) {
      if (reply.result_code == GuildBtlStartResultProtocol::ResultCodeClose) result(id);
      reply = start(id);
    }
    connect(id, reply.battle_url).leave();
    pass(120);
  }
  // Real battles, of which only those with this outcome are kept.
  void playTerm(Id id, bool wins) {
    // A term ends with its fifth battle, so five of the wanted outcome have to count. As a real
    // battle's outcome can't be chosen, each is fought first and kept or dropped afterwards.
    for (int kept = 0; kept < 5;) {
      const Id guild_id = guildOf(id);
      const Guild before = guild(id);
      const auto term = stored<server::GuildTerm>(guild_id).value_or(server::GuildTerm());
      // From 0, the real battle can't be the fifth and end the term before its outcome is known.
      change([&](Call& call) { call.store.get<server::GuildTerm>(guild_id).battles = 0; });
      fightAway(id);
      gifts(id);
      change([&](Call& call) {
        // Guild and term go back to what they were before the fight. A battle with the wanted
        // outcome is then settled again from its record; another leaves no trace in them. The
        // player who starts is on team 1, hence the comparison with 1.
        ownGuild(call) = before;
        call.store.get<server::GuildTerm>(guild_id) = term;
        const GuildBattleRecord record = call.store.get<GuildBattleRecord>(guild_id);
        if ((record.winner() == 1) == wins) settleBattle(call, record), ++kept;
      });
    }
  }
  std::vector<int> notices(Id id) {
    std::vector<int> types;
    game->change(id, [&](Call& call) {
      for (const auto& notice : std::exchange(call.store.get<server::GuildMail>(id).personal, {}))
        types.push_back(notice.notice_type);
    });
    return types;
  }
};

TEST_F(Results, AvatarAndCardAreOwnedNeedNoGuildAndStayWhileTheBattleRuns) {
  const Id nagi = newcomer("ナギ");
  change([](Call& call) {
    call.player.u_spcard = {{2, 1}, {3, 4}};
    call.player.u_avatar.emplace_back(call.player.u_avatar.front()).avatar_no = 2;
  });
  const auto carry = [&](std::uint16_t card) {
    // The answer lists piles that have changed; one without a list is read as empty.
    return send<GuildSpcardResultProtocol>("guild/spcard", GuildSpcardRequestBody{card})
        .u_spcard.value_or(std::vector<bsNetResCommonSpcard>());
  };
  EXPECT_EQ(status(nagi, "guild/avatar", GuildAvatarRequestBody{3}), SC_BadRequest);
  EXPECT_EQ(status(nagi, "guild/avatar", GuildAvatarRequestBody{2}), SC_OK);
  // Carrying a card takes it off its pile, which stays listed at 0. Choosing it again works all
  // the same, as the carried copy goes back first.
  EXPECT_THAT(carry(2), ElementsAre(FieldsAre(2, 0)));
  EXPECT_THAT(carry(2), IsEmpty()) << "no pile has changed";
  EXPECT_EQ(status(nagi, "guild/spcard", GuildSpcardRequestBody{4}), SC_BadRequest);
  // 0 puts the copy back without taking another; card 3 then goes from 4 to 3.
  EXPECT_THAT(carry(0), ElementsAre(FieldsAre(2, 1)));
  EXPECT_THAT(carry(3), ElementsAre(FieldsAre(3, 3)));

  send<GuildCreateResultProtocol>("guild/create", GuildCreateRequestBody{"ナギ団", true, 1, 1});
  enterBattle(nagi);
  EXPECT_EQ(status(nagi, "guild/avatar", GuildAvatarRequestBody{1}), SC_LimitedGuildOperation);
  EXPECT_EQ(status(nagi, "guild/spcard", GuildSpcardRequestBody{2}), SC_LimitedGuildOperation);
  // The card request swaps the card before it is refused, so this also shows that a refusal leaves
  // the stored party alone.
  const auto party = stored<server::Player>(nagi)->u_party_gvg;
  EXPECT_EQ(std::pair(+party.avatar_no, +party.spcard_id), std::pair(2, 3));
}

TEST_F(Results, ABattleIsWorthWhatWasWorkedOutByHand) {
  // All weights differ, so a statistic multiplied by the wrong one shows up in the sums.
  content.set(
      R"({"figure_weights":{"falls":500,"damage":1,"healing":2,"support":40,"drawn":30,"skills":100,"cards":200}})");
  restart();
  const Id sora = leader("ソラ"), umi = member("ウミ", guildOf(sora));
  const Id nagi = leader("ナギ"), kai = member("カイ", guildOf(nagi));
  settle(sora, nagi, [&](GuildBattleRecord& record) {
    auto &red = record.sides[0], &blue = record.sides[1];
    const auto did = [](GuildBattleRecord::Fighter& fighter, std::map<btl::EAggregateIndex, int> statistics) {
      for (const auto [statistic, value] : statistics) fighter.figures[statistic] = value;
    };
    // 2 falls at 500 and 700 damage make as much as 400 healing at 2 and 900 damage, so these two
    // share a place.
    did(red.fighters[0], {{ePlayerKills, 2}, {ePlayerTotalDamage, 700}});            // 1700
    did(red.fighters[1], {{ePlayerTotalRecovery, 400}, {ePlayerTotalDamage, 900}});  // 1700
    // 1000 for falls, 850 for damage, 90 for 3 attacks drawn, 300 for 3 skills and 200 for the
    // card. The remaining statistics have no weight and serve the goals and counters.
    did(blue.fighters[0], {{ePlayerKills, 2},
                           {ePlayerTotalDamage, 850},
                           {ePlayerEnemyAttackCount, 3},
                           {ePlayerSkillCommand1, 1},
                           {ePlayerSkillCommand4, 2},
                           {ePlayerSpecialCardCommand, 1},
                           {ePlayerCommand, 7},
                           {ePlayerCommand_Forward, 2},
                           {ePlayerMaxDamage, 310},
                           {ePlayerSkillRecoverCommand, 3}});  // 2440
    // Scores 0 and so comes last, yet has the most forward commands, whose award needs no weighted
    // score.
    did(blue.fighters[1], {{ePlayerCommand_Forward, 4}});
    blue.fighters[1].entered = false;
    // Blue stands above its maximum, for the case where the damage would come out negative.
    red.btl_pow_max = 3000, red.btl_pow = 1200, blue.btl_pow_max = 2000, blue.btl_pow = 2100;
    record.win_team = 1, record.first_cmd_team = 0, record.turn_over = true;
  });

  const auto won = result(nagi), lost = result(sora);
  const bsNetResCommonBtlResult &ours = *won.btl_result, &theirs = *lost.btl_result;
  // Both codes are one higher at time-up: 3 + 1 for the winner, 5 + 1 for the loser.
  EXPECT_EQ(std::tuple(+won.status, +won.result_status, won.mg_gvg_guild->name), std::tuple(1, 4, "ソラ団"));
  EXPECT_EQ(std::tuple(+lost.status, +lost.result_status, lost.mg_gvg_guild->name),
            std::tuple(1, 6, "ナギ団"));
  const auto gauges = [](const bsNetResCommonBtlResult& r) {
    return std::tuple(r.damage, r.gauge, r.target_damage, r.target_gauge, r.first_cmd_flag);
  };
  // Red has lost 3000 - 1200 = 1800, while 2000 - 2100 for blue is told as 0. The two answers
  // mirror each other.
  EXPECT_THAT(gauges(ours), FieldsAre(1800, 2100, 0, 1200, false));
  EXPECT_THAT(gauges(theirs), FieldsAre(0, 1200, 1800, 2100, true));

  // The 140 guild points are 40 for first place and 50 for each of two awards. The last two fields
  // are coins and tickets.
  EXPECT_THAT(ours.mg_gvg_btl_result_score, FieldsAre(2440, 1000, 850, 0, 0, 90, 300, 200, 140, 10, 1));
  EXPECT_THAT(ours.mg_gvg_btl_result_goal,
              ElementsAre(FieldsAre("join", 5, 7), FieldsAre("join_aggressive", 3, 2),
                          FieldsAre("skill", 2, 3), FieldsAre("defeat", 1, 2), FieldsAre("online", 1, 1)));
  const Id reds = guildOf(sora), blues = guildOf(nagi);
  // Two fighters reach 1000 for falls and both hold that award, red first as the first side.
  // Nobody supported, so there is no best supporter.
  EXPECT_THAT(ours.mg_gvg_btl_result_award,
              ElementsAre(FieldsAre("best_finisher", 1, reds, sora, "ソラ", 50, 1000),
                          FieldsAre("best_finisher", 2, blues, nagi, "ナギ", 50, 1000),
                          FieldsAre("best_attacker", 1, reds, umi, "ウミ", 50, 900),
                          FieldsAre("best_healer", 1, reds, umi, "ウミ", 50, 800),
                          FieldsAre("best_blocker", 1, blues, nagi, "ナギ", 50, 90),
                          FieldsAre("best_challenger", 1, blues, kai, "カイ", 30, 4)));
  // Place 3 is skipped after the shared second. Awards are taken off the points: 84 - 50 and 134 -
  // 100 both leave 34, and 55 - 30 leaves 25.
  EXPECT_THAT(ours.mg_gvg_btl_result_rank,
              ElementsAre(FieldsAre(1, 1, blues, nagi, "ナギ", 40), FieldsAre(2, 2, reds, sora, "ソラ", 34),
                          FieldsAre(2, 3, reds, umi, "ウミ", 34), FieldsAre(4, 4, blues, kai, "カイ", 25)));
  EXPECT_EQ(toJson(ours.mg_gvg_btl_result_rank), toJson(theirs.mg_gvg_btl_result_rank));
  // The two fighters' contributions, 100 for playing and 250 for a win at time-up. The 55 come
  // from the one who didn't enter; the loser's sum lacks the 250.
  EXPECT_EQ(ours.get_guild_pt, 140u + 55 + 100 + 250);
  EXPECT_EQ(theirs.get_guild_pt, 84u + 134 + 100);
  EXPECT_EQ(std::tuple(guild(nagi).guild_pt, +guild(nagi).win_cnt, +guild(sora).lose_cnt),
            std::tuple(545u, 1, 1));

  EXPECT_EQ(gifts(nagi), (Gifts{{Kind::eRovarCoin, 10}, {Kind::eCardTicket, 1}}));
  EXPECT_EQ(gifts(umi), (Gifts{{Kind::eRovarCoin, 10}}));
  EXPECT_EQ(gifts(kai), Gifts());
  EXPECT_EQ(result(kai).btl_result->mg_gvg_btl_result_score.rovar_coin, 0u);
  const server::Play counted = play(nagi);
  EXPECT_THAT((std::vector{counted.gvg_btl_play, counted.gvg_rank_1, counted.gvg_rank_2,
                           counted.gvg_best_finisher, counted.gvg_best_attacker, counted.gvg_max_dmg,
                           counted.gvg_heal, play(umi).gvg_rank_2, play(kai).gvg_btl_play}),
              ElementsAre(1, 1, 0, 1, 0, 310, 3, 1, 0));
}

TEST_F(Results, WithoutAWinnerTheFirstCommandWins) {
  const Id sora = leader("ソラ"), nagi = leader("ナギ");
  // win_team keeps its default, so the first command decides. Without time-up the codes stay at 3
  // and 5.
  settle(sora, nagi, [](GuildBattleRecord& record) { record.first_cmd_team = 1; });
  EXPECT_EQ(result(nagi).result_status, 3);
  EXPECT_EQ(result(sora).result_status, 5);
}

TEST_F(Results, WhoEnteredIsPaidOnceAndFindsTheResultHoweverLate) {
  const Id sora = leader("ソラ"), nagi = leader("ナギ"), kai = member("カイ", guildOf(nagi));
  // Kept to show later that a guild met as opponent, with none of its players entering, is left as
  // it was.
  const Guild bystanders = guild(sora);
  EXPECT_EQ(status(nagi, "guild/btl", GuildBtlRequestBody{guildOf(nagi)}), SC_NotFoundBattleResult);
  EXPECT_EQ(status(nagi, "guild/btllog", GuildBtlLogRequestBody{guildOf(nagi), 1}), SC_NotFoundBattleResult);
  Client& client = enterBattle(nagi);
  pass(45);
  // Kai didn't enter but has no ended result to see either, so the running battle is told.
  EXPECT_EQ(result(kai).status, 2);
  EXPECT_EQ(result(kai).mg_gvg_guild->name, "ソラ団");
  EXPECT_EQ(logPage(kai, 1).total_turn, client.context().turn);
  client.leave();
  pass(120);
  EXPECT_EQ(gifts(nagi)[Kind::eRovarCoin], 10u);
  EXPECT_EQ(gifts(kai), Gifts());
  EXPECT_EQ(toJson(guild(sora)), toJson(bystanders));
  now = now + TimeSpan::days(3);
  restart();
  for (const auto& [name, id] : {std::pair("ソラ", sora), {"ナギ", nagi}, {"カイ", kai}})
    logIn(name), devices[id] = headers;

  // Kai never entered, while Nagi did and hasn't been told the end, so their starts are answered
  // with different codes.
  EXPECT_EQ(start(kai).result_code, 3);
  EXPECT_EQ(start(nagi).result_code, 4);
  gifts(nagi);  // the achievements of the days between
  const auto told = result(nagi);
  // Asking again gives the same answer, and the checks below show that reading it neither pays nor
  // counts anything.
  EXPECT_EQ(toJson(*result(nagi).btl_result), toJson(*told.btl_result));
  EXPECT_EQ(guild(nagi).guild_pt, told.btl_result->get_guild_pt);
  EXPECT_EQ(gifts(nagi), Gifts());
  EXPECT_EQ(play(nagi).gvg_btl_play, 1u);
  EXPECT_GT(told.btl_result->mg_gvg_btl_result_score.damage_score, 0u);
  // The battle left no record under the guild that was merely met as opponent.
  EXPECT_EQ(status(sora, "guild/btl", GuildBtlRequestBody{guildOf(sora)}), SC_NotFoundBattleResult);

  const auto first = logPage(nagi, 1);
  EXPECT_EQ(std::pair(first.team0_guild_id, first.team1_guild_id), std::pair(guildOf(sora), guildOf(nagi)));
  int turns = 0;
  // Runs from page 0 to past the last one. Each entry must carry the next turn and belong to the
  // page asked for, so pages out of range have to be empty: turn 10 gives 19 / 10 = 1, turn 11
  // gives 2.
  for (std::uint16_t page = 0; page <= first.total_turn / 10 + 2; ++page)
    for (const auto entries = *logPage(nagi, page).mg_gvg_btl_log; const auto& entry : entries)
      EXPECT_EQ(std::pair(+entry.turn, (entry.turn + 9) / 10), std::pair(++turns, +page));
  EXPECT_THAT(turns, AllOf(Gt(10), Eq(first.total_turn)));
  EXPECT_EQ(start(nagi).result_code, 1);
}

TEST_F(Results, PlayersOnBothSidesAreToldOneBattleAndCountedOnce) {
  const Id sora = leader("ソラ"), nagi = leader("ナギ");
  // Sora comes into the same battle on the other side and leaves again, and Nagi's client plays it
  // out.
  const Client& blue = enterBattle(nagi);
  enterBattle(sora).leave();
  playOut(blue);

  const auto blues = result(nagi), reds = result(sora);
  EXPECT_EQ(std::pair(blues.mg_gvg_guild->name, reds.mg_gvg_guild->name),
            (std::pair<std::string, std::string>("ソラ団", "ナギ団")));
  EXPECT_EQ(std::abs(blues.result_status - reds.result_status), 2) << "one has won what the other has lost";
  EXPECT_EQ(std::pair(blues.btl_result->damage, blues.btl_result->gauge),
            std::pair(reds.btl_result->target_damage, reds.btl_result->target_gauge));
  for (const Id id : {sora, nagi}) {
    const auto told = result(id);
    // 3 and 4 are wins, 5 and 6 losses.
    const bool hasWon = told.result_status < 5;
    EXPECT_EQ(std::tuple(guild(id).guild_pt, +guild(id).win_cnt, +guild(id).lose_cnt),
              std::tuple(told.btl_result->get_guild_pt, +hasWon, +!hasWon));
    // With a player on each side, the one battle must still be counted, paid and added to the term
    // once for each.
    EXPECT_EQ(play(id).gvg_btl_play, 1u);
    EXPECT_EQ(stored<server::GuildTerm>(guildOf(id))->battles, 1u);
    EXPECT_EQ(gifts(id)[Kind::eRovarCoin], 10u);
  }
}

TEST_F(Results, AResultThatWasFetchedOrIsOvertakenDoesNotStandInTheWay) {
  const Id nagi = leader("ナギ"), kai = member("カイ", guildOf(nagi));
  fightAway(nagi);
  result(nagi);
  EXPECT_EQ(start(nagi).result_code, 3);
  fightAway(nagi);
  // The mate's new battle overtakes the result Nagi hasn't fetched, which then no longer holds up
  // the start.
  enterBattle(kai);
  EXPECT_EQ(start(nagi).result_code, 1);
}

TEST_F(Results, InClassDFiveWinsLeadUpAndFiveLossesDown) {
  const Id nagi = leader("ナギ", 3);
  const auto placeIn = [&](const server::Standings& standings) {
    return std::ranges::find(standings, guildOf(nagi), &bsNetResCommonRankingInfo::guild_id)->class_rank;
  };
  // No term has ended yet, so there is no previous ranking to show.
  EXPECT_EQ(status(nagi, "guild/ranking", GuildRankingRequestBody{guildOf(nagi), 2}), 485);
  playTerm(nagi, true);
  EXPECT_THAT(notices(nagi), ElementsAre(EGuildPlayerNotice::ePromotion));
  // The points start again at 0 with the new term, while the wins are kept.
  EXPECT_EQ(std::tuple(+guild(nagi).gvg_class_id, guild(nagi).guild_pt, +guild(nagi).win_cnt),
            std::tuple(4, 0u, 5));
  const server::Standings decisive = ranking(nagi, 2);
  // The previous ranking is that of the class the term was played in, so it still says 3 after the
  // move to 4.
  EXPECT_THAT(decisive, AllOf(SizeIs(11), Each(Field(&bsNetResCommonClassRankingInfo::gvg_class_id, 3))));
  EXPECT_LE(placeIn(decisive), 3u);
  // With 0 points in the new class the guild stands last of 11.
  EXPECT_EQ(placeIn(ranking(nagi, 1)), 11u);
  EXPECT_THAT(ranking(nagi, EGuildRankngType::eDClassRanking), SizeIs(10)) << "no other guild has moved";
  EXPECT_THAT(ranking(nagi, EGuildRankngType::eCClassRanking), SizeIs(11));

  change([](Call& call) { ownGuild(call).gvg_class_id = 3; });
  playTerm(nagi, false);
  EXPECT_THAT(notices(nagi), ElementsAre(EGuildPlayerNotice::eDemotion));
  EXPECT_EQ(guild(nagi).gvg_class_id, 2);
  EXPECT_GE(placeIn(ranking(nagi, 2)), 10u);
}

TEST_F(Results, AGuildOfTheTownBeginsATermWithItsFirstPlayer) {
  const Id town = server::corpsId + 1, sora = leader("ソラ"), nagi = member("ナギ", town);
  const auto move = [&](Id id, Id to) {
    game->change(id, [&](Call& call) { moveMember(call, id, to ? findGuild(call, to) : nullptr); });
  };
  const auto points = [&] {
    std::uint32_t points = 0;
    game->change(0, [&](Call& call) { points = pointsOf(call, *findGuild(call, town)); });
    return points;
  };
  // With a player in it the guild is on a term of its own, which starts at 0. Once the player
  // leaves, it is worth the town's points again.
  EXPECT_EQ(points(), 0u);
  move(nagi, 0);
  const std::uint32_t towns = points();
  EXPECT_GT(towns, 1000u) << "nobody has played for it";
  move(nagi, town);
  settle(sora, nagi, [](GuildBattleRecord& record) { record.win_team = 0; });
  const std::uint32_t earned = result(nagi).btl_result->get_guild_pt;
  const Id kai = member("カイ", town);
  EXPECT_EQ(guild(kai).guild_pt, earned);
  move(kai, 0), move(nagi, 0);
  EXPECT_EQ(points(), towns) << "it is no easier to beat for others";
  move(nagi, town);
  EXPECT_EQ(std::pair(points(), stored<server::GuildTerm>(town)->battles), std::pair(earned, 1u))
      << "who comes back goes on with their own term";
  // Kai came after the battle was settled, so entering the empty guild begins a new term instead
  // of taking over Nagi's.
  move(nagi, 0), move(kai, town);
  EXPECT_EQ(points(), 0u);
  EXPECT_EQ(stored<server::GuildTerm>(town)->battles, 0u) << "nobody falls with what others have lost";

  // The content drops the guild while a player is still in it, and leaving has to work even then.
  move(kai, town + 1);
  content.set(R"({"town_guilds":[]})");
  restart();
  move(kai, 0);
  EXPECT_EQ(guildOf(kai), 0u) << "though the town has that guild no more";
}

TEST_F(Results, TheForecastComesTrueIfATermGoesOnAsSoFar) {
  const Id nagi = leader("ナギ", 3);
  const auto forecast = [&](std::uint32_t battles, std::uint32_t points) {
    int told = 0;
    game->change(nagi, [&](Call& call) {
      Guild& own = ownGuild(call);
      own.guild_pt = points, call.store.get<server::GuildTerm>(own.guild_id).battles = battles;
      told = recordOf(call, own).prediction;
    });
    return told;
  };
  // The pace counts, not the sum: 1000 points from two battles are 500 each, less than 720 from
  // one, and get another forecast. Before the first battle it is 0.
  EXPECT_THAT((std::array{forecast(0, 0), forecast(1, 720), forecast(2, 1000), forecast(3, 300)}),
              ElementsAre(0, 1, 2, 3));

  // However many guilds players have led away from class B, its first one rises, and the first of class A
  // stays.
  game->change(0, [](Call& call) {
    using enum server::Prediction;
    for (const auto& [gvg_class_id, place, way] : {std::tuple(5, 1, Up), {5, 2, Stay}, {6, 1, Stay}})
      EXPECT_EQ(server::predictionOf(call.tables, gvg_class_id, place, 9), way) << gvg_class_id << place;
  });
}

TEST_F(Results, ATermPaysItsPlaceToAllMembersAndEachPromotionOnce) {
  const Id sora = leader("ソラ", 3), nagi = leader("ナギ", 3), kai = member("カイ", guildOf(nagi));
  // Four battles are already counted, so the one settled here is the fifth and ends the term for
  // both guilds. Kai is marked as not having entered, so Kai's gifts come from the term alone.
  const auto endTerms = [&](std::uint32_t soras, std::uint32_t nagis) {
    for (const auto& [id, points] : {std::pair(sora, soras), {nagi, nagis}})
      game->change(id, [points](Call& call) {
        Guild& own = ownGuild(call);
        own.gvg_class_id = 3, own.guild_pt = points;
        call.store.get<server::GuildTerm>(own.guild_id).battles = 4;
      });
    settle(sora, nagi, [](GuildBattleRecord& record) { record.sides[1].fighters[1].entered = false; });
  };
  endTerms(20'000, 10'000);
  EXPECT_EQ(toJson(ranking(nagi, 2)), toJson(ranking(sora, 2))) << "both are judged before either moves";
  const Gifts secondPlace{{Kind::eDia, 9}, {Kind::eRovarCoin, 45}};
  // 9 for second place and 10, 20 and 30 more on the first promotion, 69 in all. When the same
  // term is repeated, the place is paid again but the promotion isn't.
  EXPECT_EQ(gifts(kai), (Gifts{{Kind::eDia, 9 + 10 + 20 + 30},
                               {Kind::eRovarCoin, 45},
                               {Kind::eSpCard, 3},
                               {Kind::eInchip, 1},
                               {Kind::eSkillBlock, 1},
                               {Kind::eCode, 1}}));
  endTerms(20'000, 10'000);
  EXPECT_EQ(gifts(kai), secondPlace);
  // Both now have few points: the guild with 0 falls, while 2,200 and what the battle adds are
  // enough to stay.
  endTerms(0, 2'200);
  // Nothing was read between the terms, so the three notices come together, in order.
  EXPECT_THAT(notices(kai), ElementsAre(EGuildPlayerNotice::ePromotion, EGuildPlayerNotice::ePromotion,
                                        EGuildPlayerNotice::eResidual));
  EXPECT_EQ(std::pair(+guild(sora).gvg_class_id, +guild(nagi).gvg_class_id), std::pair(2, 3));
}

TEST_F(Results, TheCorpsIsPaidButHasNoPointsTermsOrRanking) {
  const Id sora = leader("ソラ"), nagi = member("ナギ", server::corpsId);
  // Five battles would end another guild's term, so the absence of notices shows that the corps
  // has none.
  for (int battle = 0; battle < 5; ++battle)
    settle(sora, nagi, [](GuildBattleRecord& record) { record.win_team = 1; });
  EXPECT_EQ(result(nagi).btl_result->get_guild_pt, 0u);
  EXPECT_EQ(std::pair(+guild(nagi).gvg_class_id, guild(nagi).guild_pt), std::pair(1, 0u));
  // Five wins at 5 coins and 1 ticket each.
  EXPECT_EQ(gifts(nagi), (Gifts{{Kind::eRovarCoin, 25}, {Kind::eCardTicket, 5}}));
  EXPECT_THAT(notices(nagi), IsEmpty());
  EXPECT_EQ(status(nagi, "guild/ranking", GuildRankingRequestBody{server::corpsId, 1}), SC_NotFoundOwnGuild);
  EXPECT_EQ(status(sora, "guild/ranking", GuildRankingRequestBody{guildOf(sora), 8}), SC_BadRequest);
}

TEST_F(Results, TheArenaTellsWhatWasCountedAndAnEmptyKeyEndsARunningMatch) {
  const Id sora = regular("ソラ"), nagi = regular("ナギ");
  const auto verdict = [&](Id id, const std::string& key) {
    return as(id).send<PvPResultResultProtocol>("pvp/result", PvPResultRequestBody{key});
  };
  // There is no match to end yet, so the empty key finds no record.
  EXPECT_EQ(status(nagi, "pvp/result", PvPResultRequestBody{}), SC_NotFoundBattleResult);
  Client &soraWaits = enterLobby(sora), &nagiWaits = enterLobby(nagi);
  playTurns({&enterRound(soraWaits), &enterRound(nagiWaits)}, 4);
  EXPECT_EQ(status(nagi, "pvp/result", PvPResultRequestBody{"guess"}), SC_NotFoundBattleResult);

  // The first request ends the running match as a loss. The second finds it over and must tell the
  // same without counting it again.
  for (int repeat = 0; repeat < 2; ++repeat) {
    const auto left = verdict(nagi, "");
    EXPECT_EQ(left.battle_result, 2);
    EXPECT_EQ(left.u_status->bp, 8);
    EXPECT_THAT(*left.u_pvp, ElementsAre(FieldsAre(arena, 0, 1, 0)));
  }
  EXPECT_EQ(verdict(sora, stored<server::ArenaRecord>(sora)->pairkey).battle_result, 1);
  EXPECT_EQ(status(sora, "pvp/result", PvPResultRequestBody{"guess"}), SC_NotFoundBattleResult);
  EXPECT_THAT((std::vector{play(sora).pvp_play, play(sora).pvp_win, play(nagi).pvp_play, play(nagi).pvp_win}),
              ElementsAre(1, 1, 1, 0));

  // Leaving the lobby without an opponent gives no new result, and the old one isn't told in its
  // place.
  enterLobby(nagi);
  EXPECT_EQ(status(nagi, "pvp/result", PvPResultRequestBody{}), SC_NotFoundBattleResult);
}

TEST_F(Results, EveryRewardRowCanBeGiven) {
  newcomer("ナギ");
  std::set<int> types;
  change([&](Call& call) {
    for (const auto& row : call.tables.GVGClassReward) {
      // The message names the row, so a reward that can't be given is found at once.
      EXPECT_TRUE(give(call, server::rewardOf(row))) << row.gvg_class_reward_id;
      types.insert(row.type);
    }
  });
  // A set is sorted, so the kinds compare in order. A kind newly added to the table fails here
  // until it is listed.
  EXPECT_THAT(types, ElementsAre(2, 3, 4, 5, 6, 7, 8, 9, 10, 11));
}

}  // namespace
