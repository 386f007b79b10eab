/*
 * Plays guild battles against the server with requests, packets and a clock that the tests move by
 * hand, then checks replies, rooms and stored records. A first start request only pairs two
 * guilds, the next one fixes the teams and hands out a link, and the client behind that link runs
 * an engine of its own beside the server's. When a battle ends, its record is stored before the
 * clients are told, and a player has to ask for the result before the next start pairs again. The
 * tests of balance near the end mostly leave rooms and clients out and let the AI play both teams
 * in a bare engine.
 */
#include "engine/base/Log.h"
#include "protocol/GuildInvitation.h"
#include "protocol/GuildRoster.h"
#include "protocol/Home.h"
#include "rules/Growth.h"
#include "server/battle/Battles_test.h"
#include "server/battle/Opponents.h"
#include "server/guild/GuildReplies.h"
#include "server/guild/Townspeople.h"

namespace {

using namespace btl;
using namespace eStatusCodeTable;
using namespace testing;
using server::Call;
using server::GuildBattleRecord;
using enum EBattleCommandID;

struct GuildBattles : BattleTest {
  // As the tests below use it, status 2 means that nothing is arranged, 4 that the guild is paired
  // and 3 that its battle stands. The date is the current time except at 3, where it is the time
  // the battle starts.
  std::pair<int, DateTime> gvgStatus(Id id) {
    const auto body = as(id).send<BaseIntervalResultProtocol>("base/interval", NoFields{});
    return {body.gvg_status, body.next_gvg_date};
  }
  int startStatus(Id id, const GuildBtlStartRequestBody& sent) {
    return as(id).post("guild/btlstart", toJson(sent)).status;
  }
  // SC_OK doesn't prove membership: a guild that doesn't admit automatically gives the same answer
  // to a request that merely waits.
  int join(Id id, Id guild_id) {
    return as(id).post("guild/request", "{\"guild_id\":" + std::to_string(guild_id) + "}").status;
  }
  // How the guild's next battle ends when the AI plays for all.
  std::unique_ptr<SBattleContext> fight(const Call& call, Id guild_id) {
    // Runs outside the hall, so there is no countdown, no room and no stored record, and many
    // battles can be played within one call.
    gvg::Engine engine(world->battle.rules());
    const server::Guild& guild = server::knownGuild(call, guild_id);
    // The opponent is passed first and becomes team 0, the guild asked about is team 1. That is
    // why the tests count a win where winTeam is 1.
    engine.setContext(*server::contextOf(call, teamsOf(call, opponentOf(call, guild), guild)));
    engine.applyPassives();
    while (!engine.context(0).isFinished()) {
      // The AI is asked until it has no wish left for this turn. A refused command also ends the
      // asking, as the same wish might otherwise come back for ever.
      while (auto wish = engine.askAI(1000, gvg::bothTeams, 0))
        if (!engine.addCommand(*wish)) break;
      engine.executeTurn();
    }
    // The engine ends with this function, so the caller gets a context of its own.
    return std::make_unique<SBattleContext>(engine.context(0));
  }
  static void autoPlay(Client& client) { client.send(CPacket_c2s_setAutoMode{client.id, 1}); }
  static std::vector<std::string> said(const Client& client) {
    std::vector<std::string> lines;
    for (const auto& packet : client.heard<CPacket_s2c_chat>()) lines.push_back(packet.chat_log->say);
    return lines;
  }
};

TEST_F(GuildBattles, TheStartLeadsFromPairingToResultAndRoundAgain) {
  const Id loner = newcomer("ソラ"), nagi = founder("ナギ");
  // Three refusals: a player without a guild, a guild that isn't the player's own, and an engine
  // one version behind. None of them may leave a pairing, so the status after them is still 2.
  EXPECT_EQ(startStatus(loner, startRequest(nagi)), SC_NotFoundOwnGuild);
  EXPECT_EQ(startStatus(nagi, {server::corpsId, gvg::engineVersion}), SC_GuildMismatch);
  EXPECT_EQ(startStatus(nagi, {guildOf(nagi), gvg::engineVersion - 1}), SC_RequiredNewestVersion);
  EXPECT_EQ(gvgStatus(nagi), std::pair(2, now));

  // Result code 3 stands for a pairing without a link. The opponent can already be seen, but the
  // teams aren't fixed yet.
  const Start paired = start(nagi);
  EXPECT_EQ(paired.result_code, 3);
  EXPECT_EQ(paired.battle_url, "");
  EXPECT_EQ(paired.mg_gvg_guild_player->size(), paired.mg_gvg_guild->player_num);
  EXPECT_EQ(gvgStatus(nagi), std::pair(4, now));

  // The second request makes the battle and the third finds it there. Both get code 1, but with
  // different links and keys, so a link isn't shared between requests.
  const Start first = start(nagi), second = start(nagi);
  EXPECT_EQ(first.result_code, 1);
  EXPECT_EQ(first.mg_gvg_guild->name, paired.mg_gvg_guild->name);
  EXPECT_NE(first.master_url, "");
  EXPECT_NE(first.battle_url, second.battle_url);
  EXPECT_NE(first.context_key, second.context_key);

  Client& client = connect(prepared(nagi, first), first.battle_url);
  EXPECT_EQ(client.last<CPacket_s2c_enter>().until_start_milli_seconds, 20'000);
  EXPECT_EQ(gvgStatus(nagi), std::pair(3, now + TimeSpan::seconds(20)));
  // The countdown is 20 seconds. After 19.5 the command is still too early and is refused, while
  // the probe is answered with the 500 milliseconds that are left.
  pass(19.5);
  client.command(client.id, eNormalAttack);
  client.sendText(R"({"type":"c2s:probe"})");
  EXPECT_EQ(client.count(PacketType::wrongCommand), 1u);
  EXPECT_EQ(client.last<CPacket_s2c_preStart>().until_start_milli_seconds, 500);
  // The last half second completes the countdown, and turn 0 is announced.
  pass(0.5);
  EXPECT_EQ(client.last<CPacket_s2c_syncAction>().turn, 0);

  playOut(client);
  // Code 4 says that a result is waiting. It comes back even after the room has gone, until
  // guild/btl has been asked, and only then does a start pair again.
  EXPECT_EQ(start(nagi).result_code, 4);
  // The ticket that was left over still opens the finished battle, but its holder hears of the end
  // and nothing else.
  EXPECT_THAT(connect(nagi, second.battle_url).types, ElementsAre(PacketType::battleEnd));
  EXPECT_EQ(gvgStatus(nagi).first, 2);
  // A finished room stays for another 60 seconds, then closes its links and leaves the hall.
  pass(60);
  EXPECT_TRUE(client.closed);
  EXPECT_THAT(hall()->rooms<server::Room>(), IsEmpty());
  EXPECT_EQ(start(nagi).result_code, 4) << "until the result was asked for";
  EXPECT_EQ(post("guild/btl", toJson(GuildBtlRequestBody{guildOf(nagi)})).status, SC_OK);
  EXPECT_EQ(start(nagi).result_code, 3);
}

TEST_F(GuildBattles, TwoGuildsStayInStepAndTheRecordIsStoredBeforeTheyHearOfTheEnd) {
  const Id sora = founder("ソラ"), nagi = founder("ナギ");
  Client& early = enterBattle(nagi);
  autoPlay(early);
  // This is well past the 20 seconds of countdown, so the second guild comes into a running battle
  // and has 0 milliseconds to wait.
  pass(55);
  Client& late = enterBattle(sora);
  EXPECT_NE(late.team(), early.team());
  EXPECT_EQ(late.last<CPacket_s2c_enter>().until_start_milli_seconds, 0);
  // Auto mode was set before this client came. It has to be told on entering, or its engine would
  // play the other player differently from the server's.
  EXPECT_THAT(late.heard<CPacket_s2c_notifySetAutoMode>(),
              Contains(Field(&CPacket_s2c_notifySetAutoMode::source, early.id)));
  // In this packet 0 means present. A member who hasn't come yet is announced with 1.
  EXPECT_EQ(toJson(early.last<CPacket_s2c_notifyOnlineStatus>()),
            toJson(CPacket_s2c_notifyOnlineStatus{late.id, 0}));

  const server::GuildBattle& battle = battleOf(nagi);
  // Before each step of ten seconds both clients must have the same hash as the server, although
  // only commands are exchanged and no state.
  while (battle.isRunning()) {
    late.command(late.id, eNormalAttack);
    ASSERT_EQ(early.engine.hash(0), battle.hash());
    ASSERT_EQ(late.engine.hash(0), battle.hash());
    // The clock moves without a delivery here, so the mail can be looked at in the very step that
    // ends the battle. It must be empty then, because the record hasn't been stored yet.
    hall()->advance(now = now + TimeSpan::seconds(10));
    if (!battle.isRunning()) EXPECT_THAT(hall()->takeMail(), IsEmpty());
    deliver();
  }
  // An image is sent to a client that has lost step, so a count of 0 shows that both calculated
  // the whole battle correctly by themselves.
  EXPECT_EQ(early.count("image") + late.count("image"), 0u);
  EXPECT_EQ(late.count(PacketType::battleEnd), 1u);

  // The page holds the ten turns before the one asked for. 13 gives turns 3 to 12, which are the
  // entries 2 to 11 of the record's logs, so the battle must have lasted at least twelve turns.
  late.send(CPacket_c2s_getBattleLog{13});
  const auto page = late.last<CPacket_s2c_returnBattleLog>().battle_logs;
  const SBattleContext& seen = late.context();
  const auto record = stored<GuildBattleRecord>(guildOf(nagi)).value();
  EXPECT_EQ(toJson(record), toJson(stored<GuildBattleRecord>(guildOf(sora)).value()));
  EXPECT_EQ(record.win_team, seen.res.winTeam);
  EXPECT_EQ(record.first_cmd_team, seen.res.firstCmdTeam);
  ASSERT_EQ(std::ssize(record.logs), seen.turn);
  EXPECT_EQ(toJson(page), toJson(std::vector(record.logs.begin() + 2, record.logs.begin() + 12)));
  EXPECT_THAT(page.back().log, HasSubstr("\"turn\":12"));
  EXPECT_EQ(record.sides[0].btl_pow_max, record.sides[1].btl_pow_max) << "equals have equal guests";
  const auto& side = record.sides[late.team()];
  EXPECT_EQ(side.btl_pow, seen.team[late.team()].btl_pow);
  EXPECT_THAT(side.fighters, SizeIs(7));
  // The side has seven fighters, but only the one whose client came counts as entered; the others
  // are guests or were played for.
  EXPECT_EQ(std::ranges::count(side.fighters, true, &GuildBattleRecord::Fighter::entered), 1);
  EXPECT_GT(side.fighters[0].figures[EAggregateIndex::ePlayerCommand], 0);
}

TEST_F(GuildBattles, NobodyHearsOfAnEndThatCouldNotBeStored) {
  const Id nagi = founder("ナギ");
  Client& client = enterBattle(nagi);
  // First the countdown, then turn after turn until the hall has something to store, which happens
  // when the battle ends.
  hall()->advance(now = now + TimeSpan::seconds(20));
  while (!hall()->nextDeed()) hall()->advance(now = now + TimeSpan::seconds(10));
  // Reports that storing failed. The link is then closed without a battleEnd, so no client
  // believes in a result that the server doesn't have.
  hall()->finishDeed(false);
  deliver();
  EXPECT_TRUE(client.closed);
  EXPECT_EQ(client.count(PacketType::battleEnd), 0u);
}

TEST_F(GuildBattles, ATicketIsGoodForOneLinkOfOnePlaceAndTenMinutes) {
  const Id nagi = founder("ナギ");
  // A valid ticket, but for the arena. Below, its last part is put behind the folder of the guild
  // battle to show that it opens nothing there.
  const std::string lobby = as(nagi).send<PvPStartResultProtocol>("pvp/start", arenaRequest()).lobby_url;
  start(nagi);
  const Start used = start(nagi), old = start(nagi);
  Client& first = connect(prepared(nagi, used), used.battle_url);
  const std::string folder = used.battle_url.substr(0, used.battle_url.rfind('/'));
  // No ticket, a ticket already used, and a ticket for another place. All three are closed at
  // once, and the link that is already open must not suffer from them.
  for (const std::string& url : {folder + "/", used.battle_url, folder + lobby.substr(lobby.rfind('/'))})
    EXPECT_TRUE(connect(nagi, url).closed) << url;
  EXPECT_FALSE(first.closed);

  // A new ticket of the same player takes over: the old link is told userDuplicate and closed, and
  // the new one enters in its place.
  Client& second = enterBattle(nagi);
  EXPECT_EQ(first.types.back(), PacketType::userDuplicate);
  EXPECT_TRUE(first.closed);
  EXPECT_EQ(second.count(CPacket_s2c_enter::type), 1u);

  // With 30 seconds a ticket runs out long before the 600 after which an unentered battle lapses.
  // The refusal below therefore comes from the ticket's age and not from a room that has gone, and
  // a new ticket works straight away.
  content.set(R"({"battle_waits":{"ticket":30}})");
  restart();
  logIn("ナギ");
  devices[nagi] = headers;
  // Tickets don't outlive a restart of the server, even unused ones.
  EXPECT_TRUE(connect(nagi, old.battle_url).closed);
  start(nagi);
  const Start expiring = start(nagi);
  pass(30);
  EXPECT_TRUE(connect(nagi, expiring.battle_url).closed);
  EXPECT_FALSE(enterBattle(nagi).closed);
}

TEST_F(GuildBattles, NothingComesOfWhatIsSaidInAnothersNameOrIsNoPacket) {
  const Id sora = founder("ソラ"), nagi = founder("ナギ");
  Client &cheat = enterBattle(nagi), &other = enterBattle(sora);
  pass(25);
  other.forget();
  const std::int32_t hash = battleOf(nagi).hash();

  // The packet names its true sender, but the command inside it names the other player. Both have
  // to be compared with the owner of the link.
  CPacket_c2s_addCommand mixed(cheat.id, 1, 1, 0);
  mixed.battle_command.source = other.id;
  using Chat = CPacket_c2s_chat;
  // Bad commands are answered with wrongCommand, the rest with invalidMessage. 65'537 would become
  // 1 if it were cut to 16 bits, so it must be checked before any narrowing. The texts cover one
  // that consists of blanks only, an ideographic one among them, and one of 41 characters.
  const std::pair<std::string, std::string_view> cases[] = {
      {packetText(CPacket_c2s_addCommand(other.id, 1, 1, 0)), PacketType::wrongCommand},
      {packetText(mixed), PacketType::wrongCommand},
      {packetText(CPacket_c2s_addCommand(cheat.id, 1, 65'537, 0)), PacketType::wrongCommand},
      {packetText(CPacket_c2s_addCommand(cheat.id, 1, 6, 0)), PacketType::wrongCommand},
      {packetText(CPacket_c2s_setAutoMode{other.id, 1}), PacketType::invalidMessage},
      {packetText(CPacket_c2s_setAutoMode{cheat.id, 2}), PacketType::invalidMessage},
      {packetText(Chat{other.id, EChatKind::eText, "まけました"}), PacketType::invalidMessage},
      {packetText(Chat{cheat.id, EChatKind::eSystemInfomation, "1"}), PacketType::invalidMessage},
      {packetText(Chat{cheat.id, EChatKind::eStamp, "1"}), PacketType::invalidMessage},
      {packetText(Chat{cheat.id, EChatKind::eFixedPhrase, "999"}), PacketType::invalidMessage},
      {packetText(Chat{cheat.id, EChatKind::eText, " 　"}), PacketType::invalidMessage},
      {packetText(Chat{cheat.id, EChatKind::eText, std::string(41, 'a')}), PacketType::invalidMessage},
      {packetText(CPacket_c2s_syncAction{7, 0}), PacketType::invalidMessage},
      {packetText(CPacket_c2s_enter{}), PacketType::invalidMessage},
      {R"({"type":"c2s:getChatLog","oldest_chat_no":"x"})", PacketType::invalidMessage},
      {R"({"type":"c2s:turn"})", PacketType::invalidMessage},
      {"<html>", PacketType::invalidMessage},
  };
  // The list is cleared before each case, so exactly one answer may come. That the next case is
  // answered too shows that the link stays open after a bad packet.
  for (const auto& [text, answer] : cases) {
    cheat.forget();
    cheat.sendText(text);
    EXPECT_THAT(cheat.types, ElementsAre(answer)) << text;
  }
  // Nothing of all this may reach the other player or change the battle.
  EXPECT_THAT(other.types, IsEmpty());
  EXPECT_EQ(battleOf(nagi).hash(), hash);

  // Of two commands in a row only the first counts, so the other client is notified once and not
  // twice.
  cheat.command(cheat.id, eNormalAttack);
  cheat.command(cheat.id, eNormalAttack);  // while the first one waits
  EXPECT_THAT(other.types, ElementsAre(CPacket_s2c_notifyCommand::type));
}

TEST_F(GuildBattles, AClientThatIsOutOfStepIsBackATurnLater) {
  const Id nagi = founder("ナギ");
  Client& client = enterBattle(nagi);
  pass(25);
  // Goes into the client's engine but is never sent. From the end of this turn, at 30 seconds, the
  // two engines differ.
  SBattleCommand untold{client.id, 0, eNormalAttack};
  ASSERT_TRUE(client.engine.addCommand(untold));
  pass(5);
  EXPECT_NE(client.engine.hash(0), battleOf(nagi).hash());
  client.forget();
  pass(10);
  // The mismatch is noticed from the client's sum and mended at the following turn. The image has
  // to come before the syncAction, so that the client starts the new turn from the server's state.
  EXPECT_THAT(std::span(client.types).last(2), ElementsAre("image", CPacket_s2c_syncAction::type));
  EXPECT_EQ(client.engine.hash(0), battleOf(nagi).hash());
  playOut(client);
  // One image is enough: the client stays in step for the rest of the battle.
  EXPECT_EQ(client.count("image"), 1u);
}

TEST_F(GuildBattles, TheChatIsMaskedNumberedAnsweredAndPaged) {
  Client& client = enterBattle(founder("ナギ"));
  pass(2);
  // Two lines come with the entry: the notice of the arrival and a greeting that mentions the
  // name.
  EXPECT_THAT(said(client), ElementsAre("ナギさんが来ました", HasSubstr("ナギさん")));
  client.forget();
  // Square brackets become full-width ones, so they can't act as markup, and each bad word becomes
  // asterisks. The fixed phrase after it gets a reply from a townsperson of the same team within
  // two seconds.
  client.send(CPacket_c2s_chat{client.id, EChatKind::eText, "[b]ばか、ばか"});
  client.send(CPacket_c2s_chat{client.id, EChatKind::eFixedPhrase, "1"});
  pass(2);
  EXPECT_THAT(said(client), ElementsAre("［b］**、**", "1", _));
  const CChatLog answer = *client.last<CPacket_s2c_chat>().chat_log;
  EXPECT_TRUE(server::isTownsperson(answer.source));
  EXPECT_EQ(client.context().find(answer.source)->team(), client.team());
  EXPECT_EQ(answer.say_date, now.text() + ".000");

  // Five lines have been said by now, two on entry and three since, so i runs through the numbers
  // that these stamps get.
  for (int i = 6; i <= 45; ++i) client.send(CPacket_c2s_chat{client.id, EChatKind::eStamp, "103"});
  const auto page = [&](int before) {
    client.send(CPacket_c2s_getChatLog{before});
    const auto lines = *client.last<CPacket_s2c_returnChatLog>().chat_logs;
    return lines.empty() ? std::pair(0, 0) : std::pair(lines.front().chat_no, lines.back().chat_no);
  };
  // A page has up to 20 lines with numbers below the one asked for, and 0 asks for the newest. Of
  // 45 lines that gives 26 to 45, then 6 to 25, then 1 to 5. The smallest integer must give an
  // empty page and not overflow.
  EXPECT_EQ(page(0), std::pair(26, 45));
  EXPECT_EQ(page(26), std::pair(6, 25));
  EXPECT_EQ(page(6), std::pair(1, 5));
  EXPECT_EQ(page(INT32_MIN), std::pair(0, 0));
}

TEST_F(GuildBattles, ACardIsUsedUpOnceAndStaysSoWhenTheServerRestarts) {
  const Id nagi = founder("ナギ");
  constexpr std::uint16_t card = 2;
  change([](Call& call) {
    // The player owns a single card and has it chosen for guild battles, so a second use would
    // have to take the count below 0.
    give(call, {.type = 4, .value = card, .num = 1});
    call.player.u_party_gvg.spcard_id = card;
  });
  Client& client = enterBattle(nagi);
  pass(20);
  client.command(client.id, eSpecialCard);
  client.command(client.id, eSpecialCard);
  EXPECT_EQ(client.count(PacketType::wrongCommand), 1u);
  // Leaving is asked for twice, as a client may repeat a request. The reply is the same both times
  // and the card isn't taken again.
  for (int repeat = 0; repeat < 2; ++repeat) {
    const auto reply = send<GuildBtlExitResultProtocol>("guild/btlexit", NoFields{});
    EXPECT_EQ(reply.u_party_gvg->spcard_id, card);
    EXPECT_THAT(*reply.u_spcard, Contains(FieldsAre(card, 0)));
    EXPECT_FALSE(battleOf(nagi).context().find(client.id)->param.isOnline);
  }

  // The battle was still running, so it is lost with the restart and leaves no record. The used
  // card was stored at once and stays used.
  restart();
  EXPECT_EQ(server::find(stored<server::Player>(nagi)->u_spcard, card)->num, 0u);
  EXPECT_FALSE(stored<GuildBattleRecord>(guildOf(nagi)));
}

TEST_F(GuildBattles, WhatNobodyEntersLapsesAndWhatAllHaveLeftIsPlayedAtOnce) {
  const Id sora = founder("ソラ"), nagi = founder("ナギ");
  // One request leaves a pairing, two a battle. Either lapses 600 seconds later if nobody enters,
  // and until then the other guild sees it as well, with status 4 or 3.
  for (const int requests : {1, 2}) {
    for (int i = 0; i < requests; ++i) start(nagi);
    pass(599);
    EXPECT_EQ(gvgStatus(sora).first, requests == 1 ? 4 : 3);
    pass(1);
    EXPECT_THAT(hall()->rooms<server::Room>(), IsEmpty());
  }

  // Once somebody has been in, the wait is 60 seconds from the last leaving. Coming back after 59
  // starts it anew, so another 59 still leave the battle open and one more second has it played to
  // its end.
  enterBattle(nagi).leave();
  pass(59);
  enterBattle(nagi).leave();
  pass(59);
  EXPECT_FALSE(stored<GuildBattleRecord>(guildOf(nagi)));
  pass(1);
  const auto record = stored<GuildBattleRecord>(guildOf(nagi)).value();
  // Nobody sent a command, so those counted here were made on the player's behalf.
  EXPECT_GT(record.sides[1].fighters[0].figures[EAggregateIndex::ePlayerCommand], 0);
  EXPECT_FALSE(stored<GuildBattleRecord>(guildOf(sora))) << "nobody of that guild has entered";
  EXPECT_EQ(start(sora).result_code, 3);
}

TEST_F(GuildBattles, TheNextOneCanBeginWhileAMateStillLooksAtTheLast) {
  const Id mate = newcomer("ハル"), nagi = founder("ナギ");
  ASSERT_EQ(join(mate, guildOf(nagi)), SC_OK);
  const Client &client = enterBattle(nagi), &other = enterBattle(mate);
  playOut(client);
  EXPECT_EQ(as(nagi).post("guild/btl", toJson(GuildBtlRequestBody{guildOf(nagi)})).status, SC_OK);
  // Whether a result is still owed is kept for each player and not for the guild: the founder can
  // go on while the mate gets code 4.
  EXPECT_EQ(start(nagi).result_code, 3);
  EXPECT_EQ(start(mate).result_code, 4) << "she hasn't had the result";
  enterBattle(nagi);
  const GuildBtlRequestBody result{guildOf(nagi)};
  // Status 1 delivers the result that was still owed. Asked again, the same request tells of the
  // battle now running, with status 2.
  EXPECT_EQ(as(mate).send<GuildBtlResultProtocol>("guild/btl", result).status, 1) << "of the last one";
  EXPECT_GT(
      send<GuildBtlLogResultProtocol>("guild/btllog", GuildBtlLogRequestBody{guildOf(nagi), 1}).total_turn,
      0);
  EXPECT_EQ(as(mate).send<GuildBtlResultProtocol>("guild/btl", result).status, 2) << "of the next";
  // The finished room closes after its 60 seconds, but the new one of the same guild goes on, and
  // the mate may now enter it.
  pass(60);
  EXPECT_TRUE(other.closed);
  EXPECT_TRUE(battleOf(nagi).isRunning());
  EXPECT_EQ(start(mate).result_code, 1);
}

TEST_F(GuildBattles, WhatNobodyHasEnteredEndsWhenTheGuildsLastPlayerLeaves) {
  const Id nagi = newcomer("ナギ");
  // A pairing and a battle, first in a guild the player has founded and then in one of the town.
  // When its only player leaves, nobody is left who could enter, so the room must go at once and
  // not wait for its time.
  for (const auto& [requests, isOfTheTown] : {std::pair(1, false), {2, false}, {1, true}, {2, true}}) {
    if (isOfTheTown)
      change([&](Call& call) { moveMember(call, nagi, findGuild(call, server::corpsId + 3)); });
    else
      send<GuildCreateResultProtocol>("guild/create", GuildCreateRequestBody{"団", true, 1, 1});
    for (int i = 0; i < requests; ++i) start(nagi);
    EXPECT_THAT(hall()->rooms<server::Room>(), SizeIs(1));
    EXPECT_EQ(post("guild/exit", "{\"guild_id\":" + std::to_string(guildOf(nagi)) + "}").status, SC_OK);
    EXPECT_THAT(hall()->rooms<server::Room>(), IsEmpty());
  }
}

TEST_F(GuildBattles, WhatNobodyHasEnteredEndsWithTheLaterOfTwoGuilds) {
  const Id sora = founder("ソラ"), nagi = founder("ナギ");
  start(nagi);
  // The first guild's request has already paired both, so the opponent's very first request fixes
  // the teams.
  ASSERT_EQ(start(sora).result_code, 1);
  for (const Id id : {nagi, sora}) {
    const std::string exit = "{\"guild_id\":" + std::to_string(guildOf(id)) + "}";
    EXPECT_EQ(as(id).post("guild/exit", exit).status, SC_OK);
    // The room stays while one of the two guilds still has a player who may enter, and goes with
    // the second.
    EXPECT_THAT(hall()->rooms<server::Room>(), SizeIs(id == nagi ? 1 : 0));
  }
}

TEST_F(GuildBattles, ABattleOutlivesAGuildWhoseOpponentMayStillEnter) {
  const Id sora = founder("ソラ"), nagi = founder("ナギ");
  start(nagi);
  const Start known = start(sora);
  ASSERT_EQ(known.result_code, 1);
  const std::string exit = "{\"guild_id\":" + std::to_string(guildOf(nagi)) + "}";
  ASSERT_EQ(as(nagi).post("guild/exit", exit).status, SC_OK);
  // The opponent's guild no longer exists as it was, but its team was fixed before, so the battle
  // can still be entered and isn't over.
  EXPECT_EQ(connect(prepared(sora, known), known.battle_url).count(PacketType::battleEnd), 0u);
  EXPECT_EQ(start(sora).result_code, 1);
}

TEST_F(GuildBattles, BeginAlthoughTheClockWasAheadDuringTheLastOne) {
  const DateTime today = now;
  hall()->advance(now = today + TimeSpan::days(5 * 365));
  const Id nagi = founder("ナギ");
  enterBattle(nagi);
  // Deadlines set before this lie five years ahead. If anything of the first battle still waited
  // for them, the guild could not fight for years; a turn above 0 after a minute shows that the
  // new one runs.
  hall()->advance(now = today);
  logIn("ナギ");
  devices[nagi] = headers;
  const Client& client = enterBattle(nagi);
  pass(60);
  EXPECT_GT(client.context().turn, 0);
}

TEST_F(GuildBattles, MembersStayAsTheyAreOnceOneHasEntered) {
  const Id mate = newcomer("ハル"), late = newcomer("ユキ"), sora = founder("ソラ"), nagi = founder("ナギ");
  start(nagi);
  // A mere pairing still admits members, and who joins now gets into the team.
  EXPECT_EQ(join(mate, guildOf(nagi)), SC_OK);
  Client& client = enterBattle(nagi);
  EXPECT_THAT(client.heard<CPacket_s2c_notifyOnlineStatus>(), Contains(FieldsAre(mate, 1)));

  const std::string leaving = "{\"guild_id\":" + std::to_string(guildOf(nagi)) + "}";
  EXPECT_EQ(as(mate).post("guild/exit", leaving).status, SC_LimitedGuildOperation);
  // With automatic admission a request would change the members at once, so it is refused during
  // the battle. Without it the request is accepted but waits, which changes nothing yet.
  EXPECT_EQ(join(late, guildOf(nagi)), SC_LimitedGuildOperation);
  const auto edit = [&](bool automatic) {
    const GuildEditRequestBody sent{guildOf(nagi), "そら", automatic};
    return as(nagi).post("guild/edit", toJson(sent)).status;
  };
  EXPECT_EQ(edit(false), SC_OK);
  EXPECT_EQ(join(late, guildOf(nagi)), SC_OK) << "and waits";
  EXPECT_EQ(edit(true), SC_OK);
  EXPECT_EQ(join(late, guildOf(nagi)), SC_AlreadyRequested) << "who waits goes on waiting";
  // Nobody of this guild has entered, so it may still admit members. The teams are fixed all the
  // same, and the newcomer isn't allowed into this battle.
  EXPECT_EQ(join(late, guildOf(sora)), SC_OK);
  EXPECT_EQ(startStatus(late, startRequest(late)), SC_ForbiddenGuildBattle);
  playOut(client);
  EXPECT_EQ(as(mate).post("guild/exit", leaving).status, SC_OK);
}

TEST_F(GuildBattles, ChangingGuildsAfterTheTeamsAreFixedOpensNoOtherSideAndSavesNoCard) {
  const Id mate = newcomer("ハル"), sora = founder("ソラ"), nagi = founder("ナギ");
  constexpr std::uint16_t card = 2;
  ASSERT_EQ(join(mate, guildOf(nagi)), SC_OK);
  change([](Call& call) { call.player.u_party_gvg.spcard_id = card; });
  start(nagi), start(nagi);

  ASSERT_EQ(as(mate).post("guild/exit", "{\"guild_id\":" + std::to_string(guildOf(nagi)) + "}").status,
            SC_OK);
  // The card went into the battle along with the teams. Leaving the guild doesn't free it, or the
  // player could use it there and keep it as well.
  EXPECT_EQ(post("guild/spcard", "{\"spcard_id\":0}").status, SC_LimitedGuildOperation);
  ASSERT_EQ(join(mate, guildOf(sora)), SC_OK);
  EXPECT_EQ(startStatus(mate, startRequest(mate)), SC_ForbiddenGuildBattle);

  // Back in the first guild, the player finds the old place in the team, and using the card now
  // takes it out of the stored choice.
  change([&](Call& call) { moveMember(call, mate, server::guildOf(call, nagi)); });
  Client& client = enterBattle(mate);
  pass(20);
  client.command(client.id, eSpecialCard);
  ASSERT_EQ(client.count(PacketType::wrongCommand), 0u);
  EXPECT_EQ(stored<server::Player>(mate)->u_party_gvg.spcard_id, 0);
}

TEST_F(GuildBattles, ACardThatIsInOneBattleGoesIntoNoSecond) {
  const Id mate = newcomer("ハル"), nagi = founder("ナギ");
  ASSERT_EQ(join(mate, guildOf(nagi)), SC_OK);
  change([](Call& call) { call.player.u_party_gvg.spcard_id = 2; });
  start(nagi), start(nagi);
  ASSERT_EQ(as(mate).post("guild/exit", "{\"guild_id\":" + std::to_string(guildOf(nagi)) + "}").status,
            SC_OK);

  const Id sora = founder("ソラ");
  ASSERT_EQ(join(mate, guildOf(sora)), SC_OK);
  start(sora), start(sora);
  const auto cardInBattleOf = [&](Id leader) {
    return battleOf(leader).context().find(static_cast<std::int64_t>(mate))->param.specialCardCmd.cmd_id;
  };
  // Both battles stand at the same time with the same player in them. The first keeps the card,
  // and the second is made without one.
  EXPECT_EQ(cardInBattleOf(nagi), 2);
  EXPECT_EQ(cardInBattleOf(sora), 0);
}

TEST_F(GuildBattles, ATransferEndsTheOldDevicesLinksAndTickets) {
  const Id nagi = founder("ナギ");
  Client& client = enterBattle(nagi);
  const Start unused = start(nagi);
  // Another login on the same device leaves the link alone. Only the move to another device closes
  // it and makes the unused ticket worthless.
  logIn("ナギ");
  deliver();
  EXPECT_FALSE(client.closed);
  change([&](Call& call) { settle(call, {"another device"}, nagi); });
  deliver();
  EXPECT_TRUE(client.closed);
  EXPECT_TRUE(connect(nagi, unused.battle_url).closed);
}

TEST_F(GuildBattles, TheOpponentIsAnotherGuildOfTheTownEachTimeWhichStaysAsItIs) {
  const auto opponentOf = [](const Start& reply) { return reply.mg_gvg_guild->guild_id; };
  // A new player in a guild of their own, one in a guild of the town, a very strong one, and one
  // in the guild with the id corpsId. The opponent has to be of the town and close in strength in
  // all four cases.
  for (const auto& [exp, joins] :
       {std::pair(0, Id{0}), {0, server::corpsId + 3}, {100'000'000, Id{0}}, {0, server::corpsId}}) {
    const Id id = founder("ナギ" + std::to_string(devices.size()));
    change([&](Call& call) {
      rules::addExp(call.tables, call.player.u_avatar[0], exp);
      if (joins) moveMember(call, id, findGuild(call, joins));
      auto& member = *find(ownGuild(call).members, id);
      member.position = EGuildPosition::eRear, member.role_no = 1;
    });
    const Start paired = start(id);
    Client& client = enterBattle(id);
    const auto pageOf = [&](Id guild_id) {
      return *send<GuildDetailResultProtocol>("guild/detail", GuildDetailRequestBody{guild_id}).mg_gvg_guild;
    };
    // The pairing shows the opponent's usual page with one difference: the power is that of the
    // player's own guild. It is therefore put in before the two are compared.
    auto page = pageOf(opponentOf(paired));
    page.guild_btl_power = pageOf(guildOf(id)).guild_btl_power;
    EXPECT_EQ(toJson(page), toJson(*paired.mg_gvg_guild)) << "but for its power, as they fight as equals";
    EXPECT_TRUE(server::isTownGuild(opponentOf(paired)));

    const SBattleContext& battle = client.context();
    for (const auto& member : *paired.mg_gvg_guild_player) {
      const SBattleAvatar& fighter = *battle.find(static_cast<std::int64_t>(member.player_id));
      EXPECT_EQ(fighter.team(), 0);
      // Without a hat the player's data has 0 here, but the fighter then wears 8.
      const int hat = member.avatar_info.equip_id2 ? member.avatar_info.equip_id2 : 8;  // or none
      EXPECT_EQ(fighter.param.app_equip_id[gdEquipIndex::eHead], hat);
    }
    EXPECT_NEAR(battle.team[0].btl_pow, battle.team[1].btl_pow, battle.team[1].btl_pow / 20);
    const SBattleAvatar& own = *battle.find(client.id);
    EXPECT_FALSE(own.isInFront());
    EXPECT_EQ(own.guild.lv1_efficacy_id, 4007);

    client.leave();
    // 60 seconds until the deserted battle is played out, and 60 more until its room closes.
    pass(120);
    post("guild/btl", toJson(GuildBtlRequestBody{guildOf(id)}));
    EXPECT_NE(opponentOf(start(id)), opponentOf(paired));
    game->endSessions();
  }
}

TEST_F(GuildBattles, WhereNoOtherGuildIsLeftInAClassTheLastComesAgainOrOneOfAnother) {
  const Id nagi = founder("ナギ"), last = server::corpsId + 1;
  const auto leadAway = [&](auto which) {
    change([&](Call& call) {
      for (server::Guild* guild : server::allGuilds(call, server::Guild::firstClass))
        if (server::isTownGuild(guild->guild_id) && which(guild->guild_id)) ++guild->gvg_class_id;
    });
  };
  // Leaves a single guild of the town in the first class. It comes twice in a row, although a
  // guild normally gets another opponent each time.
  leadAway([&](Id id) { return id != last; });
  for (int battle = 0; battle < 2; ++battle) {
    EXPECT_EQ(start(nagi).mg_gvg_guild->guild_id, last);
    enterBattle(nagi).leave();
    pass(120);
    post("guild/btl", toJson(GuildBtlRequestBody{guildOf(nagi)}));
  }
  // Now the first class has none left, and the opponent has to come from another class.
  leadAway([&](Id id) { return id == last; });
  EXPECT_TRUE(server::isTownGuild(start(nagi).mg_gvg_guild->guild_id));
}

TEST_F(GuildBattles, AWeakPlayerMeetsAStrongOneAsAnEqualWhoeverAsks) {
  const Id nagi = founder("ナギ"), sora = founder("ソラ");
  change([](Call& call) { rules::addExp(call.tables, call.player.u_avatar[0], 100'000); });
  for (const Id asking : {nagi, sora}) {
    start(asking), start(asking);
    const auto& team = battleOf(nagi).context().team;
    // Whoever asks, both guilds get into the same room, and the teams differ in power by at most a
    // twentieth.
    EXPECT_EQ(&battleOf(nagi), &battleOf(sora));
    EXPECT_NEAR(team[0].btl_pow, team[1].btl_pow, team[1].btl_pow / 20);
    pass(600);
  }
  // In the second round a guild was still met 600 seconds after its last request. Now the other
  // one has been silent for 1200, and a guild of the town comes instead.
  pass(600);
  EXPECT_TRUE(server::isTownGuild(start(nagi).mg_gvg_guild->guild_id)) << "the other has gone";
}

// BATTLES=100 is the full size. Fewer leave more to chance, and get more room.
TEST_F(GuildBattles, ANewPlayerOnAutoWinsAboutHalf) {
  const Id nagi = founder("ナギ");
  const int battles = std::atoi(std::getenv("BATTLES") ? std::getenv("BATTLES") : "20");
  int wins = 0, timeUps = 0;
  for (int i = 0; i < battles; ++i) {
    // Entering once and leaving is enough: the battle is then played without the player and still
    // recorded for the guild.
    enterBattle(nagi).leave();
    pass(120);
    const auto record = stored<GuildBattleRecord>(guildOf(nagi)).value();
    post("guild/btl", toJson(GuildBtlRequestBody{guildOf(nagi)}));  // or the next start tells of this one
    wins += record.win_team == 1, timeUps += record.turn_over;
  }
  if (std::getenv("BATTLES")) std::cout << wins << " wins, " << timeUps << " time-ups\n";
  // For a fair chance the share of wins has a standard deviation of about 0.11 with 20 battles and
  // 0.05 with 100. The margins are more than twice that, so chance alone seldom fails the test.
  EXPECT_NEAR(1.0 * wins / battles, 0.5, battles < 100 ? 0.3 : 0.2);
  EXPECT_LT(2 * timeUps, battles);
}

TEST_F(GuildBattles, WhicheverGuildANewPlayerJoinsItWinsAboutHalfAndTheyStandMostOfTheTime) {
  constexpr int battles = 24;
  const Id nagi = newcomer("ナギ");
  change([&](Call& call) {
    rules::addExp(call.tables, call.player.u_avatar[0], 3'000);
    for (const std::uint16_t gvg_class_id : {2, 3, 4, 5, 6}) {
      // Needs at least eight guilds in the class, as at() throws otherwise.
      const Id guild_id = server::townGuildIds(call, gvg_class_id).at(7);
      moveMember(call, nagi, findGuild(call, guild_id));
      int wins = 0, turns = 0, standing = 0;
      for (int i = 0; i < battles; ++i) {
        const auto battle = fight(call, guild_id);
        const SBattleAvatar& own = *battle->find(nagi);
        wins += battle->res.winTeam == 1;
        // A fighter who falls in turn 18 of 30 adds 18 to standing and 30 to turns, one who
        // survives adds 30 to both. Long battles thus weigh more than short ones.
        turns += battle->turn, standing += own.isAlive() ? battle->turn : own.param.deadTurn;
      }
      EXPECT_NEAR(1.0 * wins / battles, 0.5, 0.3) << gvg_class_id;
      EXPECT_GT(1.0 * standing / turns, 0.5) << gvg_class_id;
    }
  });
}

// Their equal on the other side has the same arms, and whoever struck first would have won.
TEST_F(GuildBattles, NoFirstBlowDecidesWhereSomebodyIsFarStrongerThanTheirMates) {
  constexpr int battles = 10;
  const Id nagi = newcomer("ナギ");
  change([&](Call& call) {
    rules::addExp(call.tables, call.player.u_avatar[0], 500'000);
    call.player.u_avatar[0].pow += 600;
    for (const std::uint16_t gvg_class_id : {1, 3, 6}) {
      const Id guild_id = server::townGuildIds(call, gvg_class_id).front();
      moveMember(call, nagi, findGuild(call, guild_id));
      int turns = 0;
      for (int i = 0; i < battles; ++i) turns += fight(call, guild_id)->turn;
      // An average of 20 turns is asked for, not 20 in each battle.
      EXPECT_GE(turns, 20 * battles) << gvg_class_id;
    }
  });
}

TEST_F(GuildBattles, StrongGuildsWithHealersFinishInTimeAndWinAboutHalf) {
  int battles = 0, wins = 0, timeUps = 0, withHealers = 0;
  const auto count = [&](const SBattleContext& battle) {
    std::int64_t hp = 0, healed = 0;
    for (const SBattleAvatar& fighter : battle.fighters()) {
      hp += fighter.param.bs_max.hp;
      healed += fighter.param.aggregate[EAggregateIndex::ePlayerTotalRecovery];
    }
    ++battles, wins += battle.res.winTeam == 1, timeUps += battle.res.isTurnOver;
    // A battle counts as one with healers if more than half of all fighters' maximum hp together
    // was healed. With 100'000 hp in all, that takes more than 50'000.
    withHealers += 2 * healed > hp;
  };
  for (int round = 0; round < 4; ++round)
    game->change(0, [&](Call& call) {
      for (const int gvg_class_id : {4, 5, 6})
        for (const Id id : server::townGuildIds(call, gvg_class_id)) count(*fight(call, id));
    });
  if (std::getenv("BATTLES"))
    std::cout << battles << " battles, " << withHealers << " with healers, " << wins << " wins, " << timeUps
              << " time-ups\n";
  EXPECT_GT(3 * withHealers, battles);
  // Multiplied out, so that nothing is divided: of 60 battles with healers, up to 12 time-ups
  // pass.
  EXPECT_LE(5 * timeUps, withHealers);
  EXPECT_NEAR(1.0 * wins / battles, 0.5, 0.15);
}

// Who heals well meets their own image, and neither side might get the other down. Five battles in time are
// enough for a guild, and two more for each that isn't.
TEST_F(GuildBattles, EachGuildOfTheTownFinishesInTimeAsARule) {
  constexpr int tooMany = 10;
  game->change(0, [&](Call& call) {
    for (const Id guild_id : server::townGuildIds(call)) {
      int inTime = 0, timeUps = 0;
      // Without a time-up five battles do, after one it takes seven in time, after two nine. A
      // guild that runs out of time in more than a third of its battles drifts towards ten
      // time-ups and fails. The loop ends after 32 battles at the latest.
      while (inTime < 5 + 2 * timeUps && timeUps < tooMany)
        ++(fight(call, guild_id)->res.isTurnOver ? timeUps : inTime);
      EXPECT_LT(timeUps, tooMany) << findGuild(call, guild_id)->name;
    }
  });
}

}  // namespace
