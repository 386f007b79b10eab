/*
 * Plays whole arena matches between the real client and a server run by the test, and checks that
 * both book the same result. InTheArena is the player's side and reads the account back from the
 * server; ScriptedRival is a second client that is moved on in each frame of the game. Link faults
 * lose, cut or garble chosen packets. They are set before the match is asked for, so that they
 * count from its first packet.
 */
#include <gmock/gmock.h>

#include <atomic>

#include "app/bsServerTime.h"
#include "game/battle/online/CBattleProxy_PvP.h"
#include "net/netSeq.h"
#include "server/Call.h"
#include "server/battle/BattleRecords.h"
#include "server/battle/LinkedClient_test.h"
#include "tests/tools/Online.h"
#include "ui/view/UIViewHolder.h"

using namespace btl;
using namespace testing;
using server::LinkFault;

namespace {

// The first match is against the computer, whoever waits.
void afterTheFirstMatch(server::Call& call) { call.own<server::ArenaCounts>().u_pvp = {{1}}; }

struct InTheArena : Online {
  InTheArena()
      : Online([](server::Call& call) {
          Newcomer(call);
          afterTheFirstMatch(call);
        }) {}

  struct Account {
    std::uint32_t bp = 0, win = 0, lose = 0, draw = 0;
    std::string pairkey;
    // The numbers are compared directly with the client's Result: 1 won, 2 lost, 3 drawn, 4 when
    // nothing was counted. After several matches a single win would hide the rest.
    int outcome() const { return win ? 1 : lose ? 2 : draw ? 3 : 4; }  // of its only match
  };
  // Reads the account inside a server call. The BP paid is what is missing from the maximum, and
  // the pairkey stays empty if there is no record.
  Account accountOf(std::uint64_t id) {
    Account account;
    server().change(id, [&](server::Call& call) {
      account.bp = call.player.u_status.max_bp - call.player.u_status.bp;
      for (const auto& counts : call.own<server::ArenaCounts>().u_pvp)
        account.win += counts.win, account.lose += counts.lose, account.draw += counts.draw;
      if (const auto* record = call.store.find<server::ArenaRecord>(id)) account.pairkey = record->pairkey;
    });
    return account;
  }
  // Client and server agree, and one BP was paid.
  void checkRecord() {
    hurryUntil(isLeaving);
    EXPECT_EQ(UIViewHolder::defaultView, View::UIArenaResultView);
    const Account account = accountOf(playerId());
    const ArenaResultDispData& shown = CBattleProxy_PvP::result.value();
    EXPECT_EQ(shown.Result, account.outcome());
    EXPECT_THAT(shown.pairkey, AllOf(Not(IsEmpty()), Eq(account.pairkey)));
    EXPECT_EQ(shown.Ally.BattleCnt, 1);
    EXPECT_EQ(shown.PvPId, 1u);
    EXPECT_EQ(account.bp, 1u);
  }
};

// Waits in the lobby, goes on to its match, and answers every turn at once.
struct ScriptedRival {
  // The rival has its first match behind it as well, or it would be given the computer. The
  // callback keeps a pointer to this object, so the rival must stay where it is.
  explicit ScriptedRival(Online& game) : player(game.server().address(), "ソラ") {
    game.server().change(player.id, afterTheFirstMatch);
    game.eachFrame = [this] { step(); };
  }
  // Does nothing while there is no client, so a test starts the rival by setting one and takes it
  // out by resetting it.
  void step() {
    if (!client) return;
    client->link->update();
    // hasGreeted is touched only once the link is open, so each connection sends exactly one
    // greeting: entry in the lobby, ready in the round.
    if (client->link->isOpen() && !std::exchange(hasGreeted, true))
      isInRound ? client->send(CPacket_pvp_c2s_ready{}) : client->send(CPacket_pvp_c2s_entry{});
    // The match is played over a new connection. Clearing hasGreeted makes it send its own
    // greeting, and since the new client has heard no matching yet, this happens once.
    if (client->count(CPacket_pvp_s2c_matching::type)) {
      client = player.connect(client->last<CPacket_pvp_s2c_matching>().round_url);
      isInRound = true, hasGreeted = false;
    }
    // Answers when the count has grown since the last frame. If it goes from 2 to 4 in one frame,
    // there is still a single answer. A finished battle gets none.
    const auto heard = client->count(CPacket_pvp_s2c_ready::type) + client->count(CPacket_pvp_s2c_turn::type);
    if (heard > std::exchange(answered, heard) && !client->context().isFinished()) client->playTurn();
  }
  // Returns once the rival has sent its entry, so it is already waiting when the player arrives.
  void comeFirst(Online& game) {
    client = player.visitLobby();
    game.hurryUntil([this] { return hasGreeted; });
  }

  LinkedPlayer player;
  std::unique_ptr<LinkedClient> client;
  bool isInRound = false, hasGreeted = false;
  std::size_t answered = 0;
};

}  // namespace

TEST(ArenaMatches, OneAgainstTheComputerIsPlayedOnAutoWithEachChoiceSentOnce) {
  InTheArena game;
  struct Commands {
    std::atomic<int> lost, passed;
    std::atomic<bool> pass;
  };
  // The counters are shared with the fault callback, which may outlive this scope and run beside
  // the test; hence the shared pointer and the atomics.
  const auto sent = std::make_shared<Commands>();
  // Swallows every command until pass is set, and counts the lost and the passed ones apart.
  game.server().setLinkFaults([sent](const std::string& type) {
    if (type != CPacket_c2s_addCommand::type) return LinkFault::None;
    ++(sent->pass ? sent->passed : sent->lost);
    return sent->pass ? LinkFault::None : LinkFault::Lose;
  });
  game.enterArena();
  game.frames(30);
  game.tap("btn_auto");
  game.hurryUntil([] { return InGame::Game->GetUntilNextTurnSecond() < 1; }, 10);
  // With no echo coming back, each fighter may have sent its choice once at most, so the team's
  // size is the upper limit.
  EXPECT_THAT(sent->lost.load(), AllOf(Ge(1), Le(std::ssize(Fighting::team(BattleData::UserTeamID)))))
      << "no choice is repeated in every frame while its echo is missing";
  sent->pass = true;
  game.checkRecord();

  int accepted = 0;
  for (const std::int64_t id : Fighting::team(BattleData::UserTeamID))
    accepted += Fighting::slot(0).find(id)->param.aggregate[EAggregateIndex::ePlayerGotCommand];
  EXPECT_GT(accepted, 1);
  // Every command let through was accepted, so none was sent a second time or came too late.
  EXPECT_EQ(sent->passed, accepted);
  EXPECT_TRUE(Fighting::slot(1).isFinished());
}

TEST(ArenaMatches, ATurnLeavesTimeForTheNextCommandOfWhoeverActedInIt) {
  InTheArena game;
  game.enterArena();
  game.setAuto(true);
  game.rate = 10;
  int turns = 0, late = 0;
  std::ptrdiff_t idle = 0;
  game.hurryUntil([&, turn = BattleData::Turn]() mutable {
    // Must come before idle is counted anew: at the change of turn, idle still tells how many
    // living fighters had no command in the frame before. If there was one, the turn counts as
    // late.
    if (std::exchange(turn, BattleData::Turn) != BattleData::Turn) ++turns, late += idle > 0;
    const SBattleContext& battle = Fighting::slot(0);
    idle = std::ranges::count_if(Fighting::team(BattleData::UserTeamID), [&](std::int64_t id) {
      return battle.find(id)->isAlive() &&
             !std::ranges::count(battle.commands(), id, &SBattleCommand::avatar_id);
    });
    return Online::isLeaving();
  });
  EXPECT_GT(turns, 10);
  EXPECT_LT(late, 2) << "of " << turns;
}

TEST(ArenaMatches, BothSidesAndTheServerAgreeOnTheWinner) {
  InTheArena game;
  ScriptedRival rival(game);
  const auto match = game.askMatch();
  game.frames(30);
  rival.client = rival.player.visitLobby();
  game.hurryUntil(Online::isPlaying, 60);
  // The player asked first and the rival came 30 frames later; whoever waited gets the red side.
  EXPECT_EQ(BattleData::UserTeamID, ETeamID::eRed);
  EXPECT_EQ(match->teamInfo[1].playerName, "ソラ");
  game.setAuto(true);
  game.checkRecord();

  ASSERT_TRUE(rival.client->context().isFinished());
  // Taken from the rival's own copy of the battle, so three views are compared: the rival's, the
  // player's and the server's. With one match played, a win count is 0 or 1 and can be compared
  // with the bool.
  const bool rivalHasWon = rival.client->context().res.winTeam == rival.client->team();
  EXPECT_EQ(CBattleProxy_PvP::result->Result,
            rivalHasWon ? ArenaResultType::EnemyWin : ArenaResultType::AllyWin);
  EXPECT_EQ(CBattleProxy_PvP::result->Enemy.Win, rivalHasWon);
  const auto account = game.accountOf(rival.player.id);
  EXPECT_EQ(account.win, rivalHasWon);
  EXPECT_EQ(account.bp, 1u);
}

TEST(ArenaMatches, WhoeverLeavesLoses) {
  for (const bool playerLeaves : {true, false}) {
    InTheArena game;
    ScriptedRival rival(game);
    rival.comeFirst(game);
    game.enterArena();
    // The player gives up by command, while the rival simply vanishes with its connection. Both
    // must count as a defeat for the one who left.
    playerLeaves ? InGame::Game->SetEscape() : rival.client.reset();
    game.checkRecord();
    EXPECT_EQ(CBattleProxy_PvP::result->Result,
              playerLeaves ? ArenaResultType::EnemyWin : ArenaResultType::AllyWin);
  }
}

TEST(ArenaMatches, AMatchingThatIsCancelledOrFailsCostsNothing) {
  InTheArena game;
  // Every status from eSuccess on is final, so this waits for the end of the matching, good or
  // bad.
  const auto end = [&](const auto& match) {
    game.hurryUntil([&] { return match->status >= CMatchingInfo::eSuccess; }, 60);
    return match->status;
  };
  const auto cancelled = game.askMatch();
  game.frames(30);
  cancelled->cancelRequest = true;
  game.frames(2);
  // A cancel takes two steps: it is under way first, and eCancel follows when it is done.
  EXPECT_EQ(cancelled->status, CMatchingInfo::eMatchingCancel);
  EXPECT_EQ(end(cancelled), CMatchingInfo::eCancel);
  game.untilServerIsEmpty();

  // Three ways for a matching to fail: the entry is dropped, it stalls, or the reply can't be
  // read. Each round replaces the faults of the one before.
  for (const auto& [type, fault] : {std::pair{"c2s:entry", LinkFault::Drop},
                                    {"c2s:entry", LinkFault::Stall},
                                    {"s2c:matching", LinkFault::Garbage}}) {
    game.server().setLinkFaults(
        [=](const std::string& one) { return one == type ? fault : LinkFault::None; });
    EXPECT_EQ(end(game.askMatch()), CMatchingInfo::eFail) << type;
  }
  // Gives the server time to let go of the abandoned entries before the account is read.
  game.pass(TimeSpan::seconds(120));
  game.untilServerIsEmpty();
  EXPECT_EQ(game.accountOf(game.playerId()).outcome(), ArenaResultType::NoContest);
  EXPECT_FALSE(CBattleProxy_PvP::result);
}

TEST(ArenaMatches, AHighCommandIsChatOfTheServersTimeAndAnUnknownPacketEndsTheMatch) {
  InTheArena game;
  game.enterArena();
  auto& proxy = static_cast<CBattleProxy_Net&>(*InGame::getProxy());
  std::vector<CChatLog> lines;
  const Token listening = proxy.onChat.subscribe([&](const CChatLog& line) { lines.push_back(line); });
  const std::int64_t own = BattleData::UserAvatarID;
  // A command id above 256 carries a stamp: 256 + 103 arrives as chat with the text 103.
  const CPacket_s2c_notifyCommand stamp{4, CPacketCommand{own, 0, 256 + 103}};
  // The same packet is heard twice and must give two lines, numbered 1 and 2.
  for (int repeat = 0; repeat < 2; ++repeat) proxy.hear(packetText(stamp.type, "s", "", toJson(stamp)));
  const auto isNow = StartsWith(bsServerTime::get().GetDataTimeNow().text());
  EXPECT_THAT(lines, ElementsAre(FieldsAre(isNow, 1, own, game.playerId(), EChatKind::eStamp, "103"),
                                 Field(&CChatLog::chat_no, 2)));

  // A packet of unknown type opens the error dialog. The battle ends only when that is answered,
  // and it counts as a defeat.
  proxy.hear(R"({"type":"s2c:prepare"})");
  EXPECT_FALSE(proxy.isBattleFinished()) << "not while the dialog is open";
  game.answer(Dialog::BATTLE_NET_ERROR_UNKNOWN);
  game.hurryUntil(Online::isLeaving, 30);
  EXPECT_EQ(CBattleProxy_PvP::result.value().Result, ArenaResultType::EnemyWin);
}

namespace {

struct ArenaMishap {
  std::string type;
  int nth;  // of the packets of that type: the exchanges for countdown and start come before the turns
  LinkFault fault;
  int outcome;
  // 0 stands for a mishap that ends without any dialog.
  int dialog = Dialog::BATTLE_NET_ERROR_UNKNOWN;
  // Lets a failed test name its packet, such as c2s:turn4, instead of printing raw bytes.
  friend void PrintTo(const ArenaMishap& mishap, std::ostream* out) { *out << mishap.type << mishap.nth; }
};
// Faults up to the first c2s:turn come before the battle has begun and count for nobody. From the
// second s2c:turn on, the player loses.
const ArenaMishap arenaMishaps[] = {
    {"c2s:ready", 1, LinkFault::Lose, ArenaResultType::NoContest, Dialog::BATTLE_NET_ERROR_PVP_NO_BODY},
    {"s2c:ready", 1, LinkFault::Cut, ArenaResultType::NoContest},
    {"c2s:turn", 1, LinkFault::Drop, ArenaResultType::NoContest},
    {"s2c:turn", 2, LinkFault::Oversized, ArenaResultType::EnemyWin},
    {"s2c:turn", 4, LinkFault::Stall, ArenaResultType::EnemyWin},
    {"c2s:turn", 4, LinkFault::Garbage, ArenaResultType::EnemyWin, 0},  // the silence is taken for an escape
    {"c2s:end", 1, LinkFault::Lose, ArenaResultType::EnemyWin},
};
struct ArenaMishaps : TestWithParam<ArenaMishap> {};

}  // namespace

TEST_P(ArenaMishaps, EndInOneDialogAndCountAsTheServerDoes) {
  const ArenaMishap mishap = GetParam();
  InTheArena game;
  game.server().setLinkFaults(
      [mishap, count = std::make_shared<std::atomic<int>>()](const std::string& type) {
        // The count rises only for packets of the chosen type, and exactly one of them is hit. It
        // is shared because the callback may be copied.
        return type == mishap.type && ++*count == mishap.nth ? mishap.fault : LinkFault::None;
      });
  game.askMatch();
  // The end packet belongs to giving up, so this case has to get into the battle and escape before
  // the fault can strike.
  if (mishap.type == CPacket_pvp_c2s_end::type) {
    game.hurryUntil(Online::isPlaying, 60);
    InGame::Game->SetEscape();
  }
  if (mishap.dialog) {
    game.hurryUntil([&] { return !game.dialog().empty(); }, 120);
    game.answer(mishap.dialog);
  }
  game.hurryUntil(Online::isLeaving, 120);
  // The one dialog has been answered, and no second one may follow it.
  EXPECT_EQ(game.dialog(), "");
  EXPECT_EQ(CBattleProxy_PvP::result.value().Result, mishap.outcome);

  game.leave();
  // The server may notice the loss only after a while. Once it has emptied, its account must agree
  // with the client, with the defeat booked no more than once.
  game.pass(TimeSpan::seconds(120));
  game.untilServerIsEmpty();
  const auto account = game.accountOf(game.playerId());
  EXPECT_EQ(account.outcome(), mishap.outcome);
  EXPECT_LE(account.lose, 1u);
}

INSTANTIATE_TEST_SUITE_P(, ArenaMishaps, ValuesIn(arenaMishaps));
