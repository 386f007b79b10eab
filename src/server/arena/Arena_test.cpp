/*
 * Plays arena matches through clients that connect to the server and run engines of their own, and
 * checks outcomes, prices and what each side is told. Tests let two regular players meet or send a
 * player against the computer, advance the exchanges with playTurns, and compare the tally. Time
 * is moved on by the tests themselves, so they can stop just short of a deadline. The later tests
 * play many matches to check the computer's strength and pace, and the environment variable
 * BATTLES sets their number in two of them.
 */
#include <numeric>

#include "rules/Growth.h"
#include "server/BattlePoints.h"
#include "server/battle/Battles_test.h"
#include "server/battle/Opponents.h"

namespace {

using namespace btl;
using namespace eStatusCodeTable;
using namespace testing;
using server::ArenaRecord;
using server::Call;
using Turn = CPacket_pvp_c2s_turn;

struct Arena : BattleTest {
  // Wins, losses, draws, and the battle points that are missing.
  using Tally = std::array<std::uint32_t, 4>;
  // Asks the server as this player would, so what is compared is what a device gets to see. A
  // player without counts has zeros.
  Tally tallyOf(Id id) {
    const auto body = as(id).player();
    const auto counts = body.u_pvp && !body.u_pvp->empty() ? body.u_pvp->front() : bsNetResCommonUPvP();
    return {counts.win, counts.lose, counts.draw, body.u_status->max_bp - body.u_status->bp};
  }
  // A match costs one point whether it is won or lost, and a void one costs nothing.
  static constexpr Tally won{1, 0, 0, 1}, lost{0, 1, 0, 1}, untouched{};

  // Two players, as far as the decks.
  std::pair<Client*, Client*> meet() {
    // They are regular players because a first match is kept for the computer. The number of
    // devices makes the names differ from match to match. The first to enter the lobby becomes
    // red.
    const Id first = regular("ナギ" + std::to_string(devices.size())),
             second = regular("ソラ" + std::to_string(devices.size()));
    Client &early = enterLobby(first), &late = enterLobby(second);
    return {&enterRound(early), &enterRound(late)};
  }
  void refill(Id id) {
    as(id).change([](Call& call) { call.player.u_status.bp = call.player.u_status.max_bp; });
  }
};

TEST_F(Arena, TheStartIsRefusedForItsReasonsAndCostsNothing) {
  struct Case {
    std::function<void(Call&, PvPStartRequestBody&)> spoil;
    int status;
  };
  const Case cases[] = {
      {[](Call&, auto& sent) { sent.pvp_id = 2; }, SC_ClosedPvP},
      {[](Call&, auto& sent) { ++sent.engine_version; }, SC_RequiredNewestVersion},
      {[](Call&, auto& sent) { sent.party_id = 9; }, SC_BadRequest},
      {[](Call& call, auto&) { call.player.u_party[0].avatar_no = 0; }, SC_BadRequest},
      {[](Call& call, auto&) { call.player.u_request.emplace_back().unit_id = 2; },
       SC_ContainedRequestingUnit},
      {[](Call& call, auto&) { spendBp(call, call.player.u_status.bp); }, SC_StaminaShortage},
  };
  // Each case has a new player, so what one has spoilt can't be the reason for the next refusal.
  // The spoiling may change the stored player, the request or both, and has to come before the
  // request is sent.
  for (const Case& one : cases) {
    newcomer("ナギ" + std::to_string(devices.size()));
    PvPStartRequestBody sent = arenaRequest();
    change([&](Call& call) { one.spoil(call, sent); });
    EXPECT_EQ(post("pvp/start", toJson(sent)).status, one.status);
  }
  EXPECT_THAT(hall()->rooms<server::Room>(), IsEmpty());

  const Id nagi = newcomer("ナギ");
  // The second start ends the visit of the first, whose client is closed without having been
  // matched.
  Client &replaced = enterLobby(nagi), &cancelled = enterLobby(nagi);
  EXPECT_TRUE(replaced.closed);
  // One second short of the wait after which the computer would come, so leaving now ends the
  // visit without a match.
  pass(4);
  cancelled.leave();
  EXPECT_THAT(cancelled.types, IsEmpty());
  EXPECT_THAT(hall()->rooms<server::Room>(), IsEmpty());
  EXPECT_EQ(tallyOf(nagi), untouched);
}

TEST_F(Arena, TwoPlayersAndTheServerAgreeWhateverOneOfThemClaims) {
  const Id nagi = regular("ナギ"), sora = regular("ソラ");
  Client& early = enterLobby(nagi);
  Client& late = connect(sora, as(sora).send<PvPStartResultProtocol>("pvp/start", arenaRequest()).lobby_url);
  // The entry claims the other player's id, another name and 99 wins. What the opponent is told
  // comes from the store: the real id and name, and no matches so far.
  late.send(CPacket_pvp_c2s_entry{{.id = early.id, .name = "王さま", .win = 99, .join = 99}});
  const CUser told = *early.last<CPacket_pvp_s2c_matching>().blue_user;
  EXPECT_THAT(told, FieldsAre(late.id, "ソラ", 0, 0, 0, _));
  EXPECT_NE(early.last<CPacket_pvp_s2c_matching>().round_url,
            late.last<CPacket_pvp_s2c_matching>().round_url);

  // Blue connects by hand, so that it can send a deck of its own making before it is ready.
  Client &red = enterRound(early), &blue = connect(sora, late.last<CPacket_pvp_s2c_matching>().round_url);
  SBattleAvatar giant;
  giant.param.avatar_id = blue.id, giant.param.team_id = 1,
  giant.param.bs.hp = giant.param.bs_max.hp = 99'999;
  blue.send(CPacket_pvp_c2s_ready{deckOf({&giant, 1})});
  ASSERT_THAT(red.context().fighters(), SizeIs(10));
  // The 99,999 hp of the forged deck haven't reached the battle: blue's avatar has as many as
  // red's.
  EXPECT_EQ(red.context().find(blue.id)->param.bs.hp, red.context().find(red.id)->param.bs.hp);

  // Three exchanges are the countdown, the start of the battle and its first turn, so commands and
  // chat are open now.
  playTurns({&red, &blue}, 3);
  red.forget(), blue.forget();
  // Blue commands a fighter of red, plays a card that isn't in its deck, speaks and sets the auto
  // mode in red's name, reports a turn that isn't awaited, and sends text that is no packet. None
  // of these is passed on; just the last chat, in its own name, reaches both.
  blue.command(red.id, EBattleCommandID::eNormalAttack);
  blue.command(blue.id, EBattleCommandID::eSpecialCard);
  blue.send(CPacket_c2s_chat{red.id, EChatKind::eStamp, "108"});
  blue.send(CPacket_c2s_setAutoMode{red.id, 1});
  blue.send(Turn{7});
  blue.sendText("<html>");
  blue.send(CPacket_c2s_chat{blue.id, EChatKind::eStamp, "113"});
  EXPECT_THAT(red.types, ElementsAre(CPacket_s2c_chat::type));
  EXPECT_EQ(blue.types, red.types);

  playTurns({&red, &blue});
  ASSERT_TRUE(red.context().isFinished());
  // Both clients end in the same state, though each has run the battle on its own.
  EXPECT_EQ(red.engine.hash(0), blue.engine.hash(0));
  const bool redWins = red.context().res.winTeam == 0;
  Client &winner = redWins ? red : blue, &loser = redWins ? blue : red;
  EXPECT_EQ(tallyOf(winner.id), won);
  // Claiming a win after the end changes nothing, even twice: the answer is the pairkey of the
  // stored match, and the outcome stays lost.
  for (int repeat = 0; repeat < 2; ++repeat) loser.send(CPacket_pvp_c2s_end{CPacket_pvp_c2s_end::eWin});
  EXPECT_EQ(loser.last<CPacket_pvp_s2c_end>().pairkey, stored<ArenaRecord>(winner.id)->pairkey);
  EXPECT_EQ(stored<ArenaRecord>(loser.id)->sides[loser.team()].outcome, ArenaRecord::Lost);

  // The lobby visit and the match stay open for 60 seconds after their work is done, and close at
  // the last of them.
  pass(59);
  EXPECT_FALSE(late.closed || winner.closed);
  pass(1);
  EXPECT_TRUE(late.closed && winner.closed);
  EXPECT_THAT(hall()->rooms<server::Room>(), IsEmpty());
  EXPECT_EQ(tallyOf(loser.id), lost);
}

TEST_F(Arena, WhoGoesBeforeTheCountdownVoidsTheMatchAndAfterItLoses) {
  // The ways to go are leaving, ending with a claimed win, silence until the deadline, and
  // starting another match. The last needs deliver, so that the one who stays hears of it.
  const std::function<void(Client&)> ways[] = {
      [](Client& client) { client.leave(); },
      [](Client& client) { client.send(CPacket_pvp_c2s_end{CPacket_pvp_c2s_end::eWin}); },
      [this](Client&) { pass(60); },
      [this](Client& client) {
        as(client.id).post("pvp/start", toJson(arenaRequest()));
        deliver();
      },
  };
  // With 0 exchanges the countdown isn't agreed yet and the match is void. From the first on it
  // counts, and 4 are well into the battle.
  for (const int exchanges : {0, 1, 4})
    for (const auto& go : ways) {
      SCOPED_TRACE(testing::Message() << exchanges << " exchanges, way " << &go - ways);
      const auto [stays, goes] = meet();
      playTurns({stays, goes}, exchanges);
      // The one who stays has reported for the open exchange, so in the silent way the deadline
      // finds just the other missing. Otherwise both would lose.
      stays->playTurn();
      go(*goes);
      EXPECT_EQ(stays->types.back(), exchanges ? PacketType::escapeWin : PacketType::nobody);
      stays->leave(), goes->leave();
      EXPECT_EQ(tallyOf(stays->id), exchanges ? won : untouched);
      EXPECT_EQ(tallyOf(goes->id), exchanges ? lost : untouched);
      EXPECT_THAT(hall()->rooms<server::ArenaMatch>(), IsEmpty());
      clients.clear();
    }
}

TEST_F(Arena, AWrongCheckSumLosesAndSoDoesSilenceOnBothSides) {
  const auto [right, wrong] = meet();
  playTurns({right, wrong}, 4);
  // The turn is the right one and a single bit of the sum differs, so it is the sum alone that
  // loses the match.
  wrong->send(Turn{wrong->next.turn, wrong->next.check_sum ^ 1});
  EXPECT_EQ(wrong->types.back(), PacketType::escapeLose);
  EXPECT_EQ(tallyOf(right->id), won);

  const auto [red, blue] = meet();
  playTurns({red, blue}, 4);
  // Neither has reported since the last exchange, so both are awaited when the 60 seconds are
  // over.
  pass(60);
  EXPECT_EQ(tallyOf(red->id), lost);
  EXPECT_EQ(tallyOf(blue->id), lost);
}

TEST_F(Arena, WhoComesToAMatchThatTheOtherHasLeftIsToldSo) {
  const Id nagi = regular("ナギ"), sora = regular("ソラ");
  Client &early = enterLobby(nagi), &late = enterLobby(sora);
  // Red leaves before blue has come. The void match stays open for blue, who is told on
  // connecting.
  enterRound(early).leave();
  EXPECT_THAT(enterRound(late).types, ElementsAre(PacketType::nobody));
}

TEST_F(Arena, ARematchDoesNotRepeatTheLuckOfTheLast) {
  const Id nagi = regular("ナギ"), sora = regular("ソラ");
  std::set<std::int32_t> seeds;
  for (int match = 0; match < 3; ++match) {
    Client &early = enterLobby(nagi), &late = enterLobby(sora);
    Client &red = enterRound(early), &blue = enterRound(late);
    // The client's battle was built with the seed the server sent, so three different seeds here
    // mean three different battles.
    seeds.insert(red.context().rSeed);
    red.leave(), blue.leave();
  }
  EXPECT_THAT(seeds, SizeIs(3));
}

TEST_F(Arena, TheLastPointCantPayForTwoMatches) {
  const Id nagi = newcomer("ナギ");
  // Leaves one point. After three exchanges the running match has a claim on it, so a new start
  // would need two.
  change([](Call& call) { spendBp(call, call.player.u_status.bp - 1); });
  playTurns({&meetComputer(nagi)}, 3);
  EXPECT_EQ(post("pvp/start", toJson(arenaRequest())).status, SC_StaminaShortage);
}

TEST_F(Arena, TheComputersPartyIsNearThePlayersPower) {
  // Companions have no battle power, so all count by their values.
  const auto powerOf = [](const CMissionManager::Fighters& party) {
    std::int64_t sum = 0;
    for (const SBattleAvatar& fighter : party) {
      const SBattleParam& p = fighter.param;
      sum += std::reduce(p.bs.st.begin(), p.bs.st.end(), p.bs.hp / 5 + p.equipAttack + p.equipDefence);
    }
    return sum;
  };
  newcomer("ナギ");
  change([&](Call& call) {
    auto& party = call.player.u_party[0];
    // The experience adds up from round to round: 0, then 3,000, then 103,000 in all.
    for (const int exp : {0, 3'000, 100'000}) {
      rules::addExp(call.tables, call.player.u_avatar[0], exp);
      for (auto& unit : call.player.u_unit) rules::addExp(call.tables, unit, exp);
      // Tried with the whole party and with the avatar alone. The rival may differ by a fifth of
      // the player's power at most.
      for (const auto& sent : {party, bsNetResCommonUParty{.avatar_no = party.avatar_no}}) {
        const server::Player rival = rivalOf(call, sent);
        const auto own = powerOf(server::fightersOf(call, call.player, sent, 1));
        EXPECT_NEAR(powerOf(server::fightersOf(call, rival, rival.u_party[0], 0)), own, own / 5) << exp;
      }
    }
  });
}

TEST_F(Arena, AFirstMatchIsAgainstNoOtherPlayerWhoeverComesFirst) {
  std::vector<Client*> all;
  // A newcomer enters first, so the regular player finds someone waiting and still mustn't be
  // matched with them. After 5 seconds all three have the computer as red.
  for (const Id id : {newcomer("ナギ"), regular("ソラ"), newcomer("ウミ")}) all.push_back(&enterLobby(id));
  pass(5);
  for (const Client* one : all)
    EXPECT_TRUE(server::isTownsperson(one->last<CPacket_pvp_s2c_matching>().red_user->id)) << one->id;
}

// However few companions they have: with none, both avatars fight alone.
TEST_F(Arena, ANewPlayersFirstMatchCanBeWonOnAuto) {
  // Six matches for each kind of party unless BATTLES gives another number.
  const int players = std::atoi(std::getenv("BATTLES") ? std::getenv("BATTLES") : "6");
  for (const bool isAlone : {false, true}) {
    int wins = 0;
    for (int i = 0; i < players; ++i) {
      const Id id = newcomer("ナギ" + std::to_string(devices.size()));
      if (isAlone)
        change([](Call& call) {
          for (const auto slot : bsNetResCommonUParty::unit_id) call.player.u_party[0].*slot = 0;
        });
      Client& client = meetComputer(id);
      playTurns({&client});
      wins += client.context().res.winTeam == client.team();
    }
    if (std::getenv("BATTLES")) std::cout << wins << " wins\n";
    // Nine of ten must be won, with about one more loss allowed: 10 * wins >= 45 asks for 5 wins
    // of 6, and with 100 matches it asks for 90.
    EXPECT_GE(10 * wins, 9 * players - 9) << isAlone;
  }
}

// It is never slower than one command a turn, and in the first turn it commands its whole team.
TEST_F(Arena, TheComputerIsNoQuickerThanItsOpponent) {
  constexpr int turns = 10, team = 5;
  for (const int commandsATurn : {0, 1, 2, 3, team}) {
    Client& client = meetComputer(regular("ナギ" + std::to_string(commandsATurn)));
    playTurns({&client}, 2);  // the exchanges before the first turn
    while (client.context().turn <= turns) client.playTurn(commandsATurn);
    std::array<int, 2> given{};
    for (const SBattleAvatar& fighter : client.context().fighters())
      given[fighter.team()] += fighter.param.aggregate[EAggregateIndex::ePlayerGotCommand];
    // The computer must have given at least as many commands as the player and at least one for
    // each turn, and at most a team's worth more. Against a player who gives none, that is from 10
    // to 15 in ten turns.
    const int least = std::max(given[client.team()], turns);
    EXPECT_THAT(given[1 - client.team()], AllOf(Ge(least), Le(least + team))) << commandsATurn;
  }
}

// BATTLES=100 is the full size. Fewer leave more to chance, and get more room.
TEST_F(Arena, ANewPlayerOnAutoWinsAboutHalfAgainstTheComputer) {
  const Id nagi = regular("ナギ");  // the first match is easy
  const std::uint32_t matches = std::atoi(std::getenv("BATTLES") ? std::getenv("BATTLES") : "24");
  std::uint32_t wins = 0, timeUps = 0;
  for (std::uint32_t i = 0; i < matches; ++i) {
    // Every match costs a point, so without this the points would run out on the way.
    refill(nagi);
    Client& client = meetComputer(nagi);
    playTurns({&client});
    wins += client.context().res.winTeam == client.team(), timeUps += client.context().res.isTurnOver;
    client.leave();
    clients.clear();
  }
  if (std::getenv("BATTLES")) std::cout << wins << " wins, " << timeUps << " time-ups\n";
  const auto [win, lose, draw, paid] = tallyOf(nagi);
  EXPECT_EQ(win, wins);
  EXPECT_EQ(win + lose + draw, matches);
  // The points were filled up before each match, so just the price of the last one is missing.
  EXPECT_EQ(paid, 1u);
  // With the usual 24 matches the share may be from 0.2 to 0.8, which is 5 to 19 wins. From 100
  // matches on it must be from 0.3 to 0.7.
  EXPECT_NEAR(1.0 * wins / matches, 0.5, matches < 100 ? 0.3 : 0.2);
  EXPECT_LT(2 * timeUps, matches);
}

// Two healers meet their equals, and neither side might get the other down.
TEST_F(Arena, HealersFinishInTime) {
  const Id nagi = regular("ナギ");
  change([](Call& call) {
    // The healers have to be among the player's units before the party can name them in its second
    // and third slots.
    for (const std::uint16_t healer : {4, 21})
      call.player.u_unit.push_back(rules::newUnit(call.tables, healer));
    call.player.u_party[0].unit_id2 = 4, call.player.u_party[0].unit_id3 = 21;
  });
  for (int match = 0; match < 6; ++match) {
    refill(nagi);
    Client& client = meetComputer(nagi);
    playTurns({&client});
    // A battle that ends by running out of turns would set this, even if it had a winner.
    EXPECT_FALSE(client.context().res.isTurnOver);
    client.leave();
  }
}

}  // namespace
