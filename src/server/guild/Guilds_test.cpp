/*
 * Tests guilds mostly through their endpoints, as players use them, and looks into the store where
 * a reply doesn't tell enough. The fixture acts as one player at a time: `player` registers a new
 * one and stays with them, `as` goes back to an earlier one, and `status`, `does` and `ask` send
 * for whoever is current. `put` and `fill` move members directly, without rights, requests or
 * invitations. Time moves when a test changes `now` or calls `pass`.
 */
#include "server/guild/Guilds.h"

#include <ctime>
#include <ranges>
#include <set>

#include "app/Folders.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "protocol/Guild.h"
#include "protocol/GuildBBS.h"
#include "protocol/GuildInvitation.h"
#include "protocol/Home.h"
#include "protocol/Session.h"
#include "rules/Growth.h"
#include "server/Server_test.h"
#include "server/guild/GuildReplies.h"
#include "server/guild/Townspeople.h"
#include "server/missions/MissionAnswers.h"
#include "tables/rows/M_SkillBlockShape.h"

namespace {

using namespace eStatusCodeTable;
using namespace testing;
using server::Call;
using Id = std::uint64_t;

// The game's own tables and town, and several players: `as(a).status("exit", in(guild))`
struct Guilds : ServerTest {
  Guilds() {
    gdTable::BuiltIn = [](const std::string& path) { return readBytes(Folders::packed() / path); };
    tables = [](gdTable& all) { all.CreateRegident(); };
    content = server::Content::shipped();
    content.set(R"({"skip_tutorial":true})");
    // Comes last, so that the server starts with the tables and content set above.
    restart();
  }

  // The name is also the device's id, so a test needs a different one for each player. The
  // newcomer stays current, which is why a guild founded right afterwards is theirs.
  Id player(const std::string& name) {
    headers = {{"x-uuid", name}};
    post("player/regist", toJson(RegistRequestBody{name}));
    logIn(name);
    // Kept after logging in, so that whatever this changes in the headers is there when `as`
    // brings them back.
    devices[player_id] = headers;
    return player_id;
  }
  Guilds& as(Id id) {
    headers = devices.at(player_id = id);
    return *this;
  }
  // Each registered device asks for the date at the new time, so all players count as having been
  // here lately. A test that needs somebody to stay away moves `now` itself. The current player
  // stays the same.
  void pass(TimeSpan time) {
    now = now + time;
    for (const auto& [id, device] : devices) game->answer({"api/base/date.json", device, "{}"});
  }

  // The fields that most requests have.
  static std::string in(Id guild, Id target = 0, const std::string& more = "") {
    // Doubled braces stand for single ones. `more` goes right behind the target and so has to
    // begin with a comma.
    return formatText(R"({{"guild_id":{0},"target_player_id":{1}{2}}})", guild, target, more);
  }
  int status(const std::string& what, const std::string& sent = "{}") {
    return post("guild/" + what, sent).status;
  }
  void does(const std::string& what, const std::string& sent = "{}") {
    EXPECT_EQ(status(what, sent), SC_OK) << what << " " << sent;
  }
  template <class Result>
  typename Result::BODY ask(const std::string& what, const std::string& sent = "{}") {
    const server::Reply reply = post("guild/" + what, sent);
    EXPECT_EQ(reply.status, SC_OK) << what << " " << sent;
    return *fromJson<typename Result::BODY>(reply.body);
  }
  auto home() { return ask<GuildHomeResultProtocol>("home"); }
  // Gives 0 without a guild. The base class has to be named, as the `player` above hides the one
  // meant here.
  Id ownGuild() { return ServerTest::player().mg_gvg_guild->guild_id; }
  Id found(const std::string& name, bool automatic = false) {
    return ask<GuildCreateResultProtocol>("create", toJson(GuildCreateRequestBody{name, automatic, 1, 1}))
        .guild_id;
  }
  // Writes personal notices as type and name, and those about who asks as a question mark and the
  // player's name. Asking for the home uses them up, so a second call in a row gives an empty
  // text.
  std::string notices() {
    const auto reply = home();
    std::string text;
    for (const auto& n : *reply.u_gvg_notice) text += formatText("{0}{1} ", n.notice_type, n.name);
    for (const auto& n : *reply.mg_gvg_notice_guild) text += "?" + n.player_name + " ";
    return trim(text);
  }
  // These are the ids of all that was found, not just of the first page.
  std::vector<Id> guildsFound(const std::string& sent) {
    return *ask<GuildSearchResultProtocol>("search", sent).guild_id_list;
  }
  std::vector<Id> playersFound(const std::string& sent) {
    return *ask<GuildSearchPlayerResultProtocol>("searchplayer", sent).player_id_list;
  }

  // A copy, so that tests can look at it after the change is over. A guild that is gone comes back
  // blank.
  server::Guild stored(Id guild) {
    server::Guild copy;
    game->change(0,
                 [&](Call& call) { copy = server::findGuild(call, guild) ? knownGuild(call, guild) : copy; });
    return copy;
  }
  // Goes through moveMember, so a full guild or one in battle still refuses.
  void put(Id who, Id guild) {
    game->change(0, [&](Call& call) { moveMember(call, who, &knownGuild(call, guild)); });
  }
  std::vector<Id> free() {
    std::vector<Id> ids;
    game->change(0, [&](Call& call) { ids = freeTownspeople(call); });
    return ids;
  }
  // Takes people from the back of the list, so that tests can use the front for those they need by
  // name. The list is asked for anew each time, as it shrinks with each move.
  void fill(Id guild, std::size_t members) {
    while (stored(guild).members.size() < members) put(free().back(), guild);
  }
  // With this mission done, a player without a guild gets into the corps.
  void clearTheMarsh() {
    change([](Call& call) { call.own<server::Missions>().u_mission.push_back({10028, 1, 2, 1, 1}); });
  }
  // Sorted by kind and id, so that two snapshots can be compared as they are.
  server::Database::Rows everything() {
    return world->database.run("SELECT kind, id, json FROM records ORDER BY kind, id");
  }

  std::map<Id, decltype(headers)> devices;
};

// Sends each endpoint of the table as five players of rising rank, and expects a refusal to leave
// the records as they were.
TEST_F(Guilds, EachEndpointIsForThoseWhoHaveTheRight) {
  // In the order of `people` and of rising rights. Both the index and the comparison with `least`
  // depend on it.
  enum Who { Outsider, Corps, Member, Sub, Leader };
  // The last one registered here is current on the next line and so founds the guild. In the same
  // way the stranger founds the foreign one.
  const Id people[] = {player("そと"), player("よりあい"), player("なかま"), player("ふく"), player("おさ")};
  const Id guild = found("うみ"), fellow = free()[0], asking = player("ねがい"), invited = player("まねき");
  const Id stranger = player("よそ"), foreign = found("やま");
  for (const Id id : {people[Member], people[Sub], fellow}) put(id, guild);
  as(people[Corps]).clearTheMarsh();
  ASSERT_EQ(ownGuild(), server::corpsId);
  as(asking).does("request", in(guild));
  as(people[Leader]).does("admin", in(guild, people[Sub], R"(,"leader_role_type":2)"));
  does("invite", in(guild, invited));
  does("bbspost", in(guild, 0, R"(,"message_type":2,"post_message":"やあ")"));
  // Gives each of the five an invitation from the foreign guild and a request elsewhere, so that
  // accepting, declining and cancelling have something to work on.
  for (const Id id : people) as(stranger).does("invite", in(foreign, id));
  for (const Id id : people) as(id).does("request", in(server::corpsId + 2));

  // With `least` it is about the own guild; else about the foreign one, and for anybody.
  const struct {
    // For leaving and for deleting a posting the guard lets all members through. There the 472 for
    // the corps and for a plain member comes from the answers themselves.
    const char* what;
    std::optional<Who> least;
    Id target = 0;
    const char* more = "";
  } endpoints[] = {{"home"},
                   {"detail"},
                   {"avatardetail", {}, fellow},
                   {"search"},
                   {"paging"},
                   {"searchplayer"},
                   {"pagingplayer"},
                   {"theinvitelist"},
                   {"invitedeny"},
                   {"inviteaccept"},
                   {"request"},
                   {"requestcancel"},
                   {"create", {}, 0, R"(,"name":"そら")"},
                   {"bbs", Corps},
                   {"bbspost", Corps, 0, R"(,"message_type":4,"fixed_message_id":121)"},
                   {"hopeposition", Corps, 0, R"(,"hope_position":2)"},
                   {"exit", Member},
                   {"bbsdelete", Sub, 0, R"(,"posting_no":1)"},
                   {"edit", Sub, 0, R"(,"name":"そら")"},
                   {"role", Sub},
                   {"position", Sub},
                   {"remove", Sub, fellow},
                   {"invite", Sub, stranger},
                   {"invitecancel", Sub, invited},
                   {"invitelist", Sub},
                   {"requestlist", Sub},
                   {"requestaccept", Sub, asking},
                   {"requestdeny", Sub, asking},
                   {"admin", Leader, fellow, R"(,"leader_role_type":1)"}};
  const auto before = everything();
  for (const auto& [what, least, target, more] : endpoints)
    for (const Who who : {Outsider, Corps, Member, Sub, Leader}) {
      SCOPED_TRACE(formatText("{0} by {1}", what, int{who}));
      as(people[who]);
      // No rank helps in a foreign guild. Who has no guild gets 470, as that is found out before
      // the ids are compared; the others get 471.
      if (least) EXPECT_EQ(status(what, in(foreign, target, more)), who == Outsider ? 470 : 471);
      const Id named = !least ? foreign : who == Corps ? server::corpsId : guild;
      // Enough rank gives 200. Of the rest, who has no guild gets 470 and who is in one gets 472.
      const int expected = !least || who >= *least ? 200 : who == Outsider ? 470 : 472;
      EXPECT_EQ(status(what, in(named, target, more)), expected);
      if (expected != 200) EXPECT_TRUE(everything() == before) << "a refusal changes nothing";
      // Puts the records back, as a success changes them and the next case has to begin from the
      // same state.
      world->database.run("DELETE FROM records");
      for (const auto& row : before)
        world->database.run("INSERT INTO records VALUES (?, ?, ?, '')",
                            {row[0], std::stoull(row[1]), row[2]});
    }

  // An endpoint that is answered without a guard fails here, so a new one can't be forgotten in
  // GuildRights.cpp.
  std::set<std::string_view> guarded, answered;
  for (const auto& step : server::answering::steps())
    if (step.endpoint.starts_with("Guild"))
      (step.how == step.Before ? guarded : answered).insert(step.endpoint);
  EXPECT_THAT(answered, IsSubsetOf(guarded));
}

// Pairs each limit with a value just beyond it and, for several, with one that just fits.
TEST_F(Guilds, WrongValuesAndTextsAreRefused) {
  const Id sub = player("ふく"), bare = player("から"), leader = player("おさ"), guild = found("[b]うみ\n");
  // Square brackets become wide ones, so they no longer work as markup, and the line break becomes
  // a space.
  EXPECT_EQ(stored(guild).name, "［b］うみ ");
  put(sub, guild);
  // Of seven members the first five stand in front, which is all that may. So the last one is in
  // the rear, and moving them forward is refused with 479 below.
  fill(guild, 7);
  const Id last = stored(guild).members.back().player_id;
  does("admin", in(guild, sub, R"(,"leader_role_type":2)"));
  // Without an avatar this player can neither found nor ask, and isn't found by others, either.
  as(bare).change([](Call& call) { call.player.u_avatar.clear(); });
  // Each dot is replaced by a character of three bytes. A comment of 60 of them has 180 bytes and
  // still passes, so the limits count characters.
  const auto text = [](const char* field, int length) {
    return formatText(R"(,"message_type":2,"name":"あ","{0}":"{1}")", field,
                      replace(std::string(length, '.'), ".", "あ"));
  };
  const auto named = [](int length) { return toJson(GuildCreateRequestBody{std::string(length, 'a')}); };
  const auto one = [&](const char* list, const char* field, int value) {
    return in(guild, 0, formatText(R"(,"{0}":[{{"player_id":{1},"{2}":{3}}}])", list, last, field, value));
  };
  // The cases run one after the other on the same state. The last one succeeds and takes the
  // sub-leader out of the guild, so it has to stay at the end.
  const std::tuple<Id, const char*, std::string, int> cases[] = {
      {bare, "create", named(1), 472},
      {bare, "request", in(guild), 472},
      {leader, "invite", in(guild, bare), 481},
      {leader, "avatardetail", in(0, bare), 481},
      {leader, "avatardetail", in(0, last + 1000), 481},
      {leader, "create", named(0), 476},
      {leader, "create", named(13), 476},
      {leader, "create", R"({"name":"　 ,"})", 476},
      {leader, "create", R"({"name":"運営です"})", 476},
      {leader, "create", R"({"name":"あ","auto_auth_flg":2})", 400},
      {leader, "create", R"({"name":"あ","policy":4})", 400},
      {leader, "edit", in(guild, 0, text("comment", 61)), 477},
      {leader, "edit", in(guild, 0, text("comment", 60)), 200},
      {leader, "edit", in(guild, 0, text("comment", 0)), 200},
      {leader, "bbspost", in(guild, 0, text("post_message", 0)), 478},
      {leader, "bbspost", in(guild, 0, text("post_message", 41)), 478},
      {leader, "bbspost", in(guild, 0, text("post_message", 40)), 200},
      {leader, "bbspost", in(guild, 0, R"(,"message_type":3,"fixed_message_id":101)"), 400},
      {leader, "bbsdelete", in(guild, 0, R"(,"posting_no":9)"), 497},
      {leader, "role", one("role_list", "role_no", 7), 400},
      {leader, "position", one("position_list", "position", 3), 400},
      {leader, "position", one("position_list", "position", 1), 479},
      {leader, "hopeposition", in(guild), 400},
      {leader, "admin", in(guild, last, R"(,"leader_role_type":3)"), 400},
      {leader, "admin", in(guild, leader, R"(,"leader_role_type":2)"), 472},
      {leader, "admin", in(guild, bare, R"(,"leader_role_type":2)"), 481},
      {sub, "remove", in(guild, leader), 472},
      {sub, "request", in(guild), 498},
      {sub, "invite", in(guild, leader), 498},
      {sub, "request", in(server::corpsId), 480},
      {sub, "detail", in(server::corpsId + 51), 480},
      {sub, "requestcancel", "{}", 482},
      {sub, "requestaccept", in(guild, bare), 482},
      {sub, "invitecancel", in(guild, bare), 483},
      {sub, "inviteaccept", in(server::corpsId + 1), 484},
      {sub, "search", R"({"player_num_grp":5})", 400},
      {sub, "searchplayer", R"({"player_rank_grp":6})", 400},
      {sub, "create", named(12), 200}};
  for (const auto& [who, what, sent, expected] : cases)
    EXPECT_EQ(as(who).status(what, sent), expected) << what << sent;
}

// Twelve of thirteen places are taken when two players ask.
TEST_F(Guilds, TwoAskForTheLastPlaceAndOneGetsIt) {
  const Id a = player("あ"), b = player("い"), leader = player("おさ"), guild = found("うみ");
  fill(guild, 12);
  as(a).does("request", in(guild));
  // One request to a guild is enough; the second is refused while the first still waits.
  EXPECT_EQ(status("request", in(guild)), 495);
  // The second player leads a guild of their own and stays in it while asking.
  const Id former = as(b).found("やま");
  does("request", in(guild));
  EXPECT_EQ(as(leader).notices(), "?あ ?い");
  // Switching to automatic lets in who already waits, the first to ask before the others. That
  // fills the last place, so the other request stays open and can't be accepted.
  const auto edited =
      ask<GuildEditResultProtocol>("edit", in(guild, 0, R"(,"name":"そら","auto_auth_flg":1)"));
  EXPECT_EQ(edited.mg_gvg_guild_player->size(), 13u);
  EXPECT_EQ(edited.mg_gvg_guild_player->back().player_id, a);
  EXPECT_EQ(status("requestaccept", in(guild, b)), 490);
  // The refused move has left them where they were.
  EXPECT_EQ(as(b).ownGuild(), former);
  // The notice of type 3, accepted, carries the name that the same edit has just given the guild.
  EXPECT_EQ(as(a).notices(), "3そら");

  as(leader).does("remove", in(guild, a));
  // The old request is withdrawn first. The new one is accepted at once, as the guild is automatic
  // now, and so the place is gone when the removed player asks again.
  as(b).does("requestcancel");
  does("request", in(guild));
  EXPECT_EQ(as(a).status("request", in(guild)), 490);
  // Counting the notices doesn't use them up, as the next line still gets the one about the
  // removal.
  EXPECT_EQ(send<BaseIntervalResultProtocol>("base/interval", NoFields{}).gvg_notice_count, 1);
  EXPECT_EQ(notices(), "1そら");
  EXPECT_EQ(notices(), "");
  EXPECT_EQ(status("detail", in(former)), 480) << "it ended with its last player";
}

// Finds the limits by going one beyond each, then lets requests and invitations cross.
TEST_F(Guilds, RequestsAndInvitationsHaveTheirLimitsAndMeet) {
  const Id wanted = player("ひと");
  std::vector<Id> leaders, guilds;
  // Each round founds one guild. The wanted player can be invited by ten, so the eleventh gets
  // 493; the first guild takes requests from twenty leaders, and the next gets 491.
  for (int i = 0; i < 22; ++i) {
    leaders.push_back(player(std::to_string(i)));
    guilds.push_back(found(std::to_string(i)));
    if (i < 11) EXPECT_EQ(status("invite", in(guilds[i], wanted)), i < 10 ? 200 : 493);
    if (i > 0) EXPECT_EQ(status("request", in(guilds[0])), i <= 20 ? 200 : 491);
  }
  // A guild may have twenty invitations out. No time passes here, so none of the townspeople
  // answers in between and frees a place.
  for (int i = 0; i <= 20; ++i) EXPECT_EQ(status("invite", in(guilds[21], free()[i])), i < 20 ? 200 : 492);
  // Of twenty requests and ten invitations only the latest three are told, as GuildMail keeps
  // three of a type.
  EXPECT_EQ(as(leaders[0]).notices(), "?18 ?19 ?20");
  EXPECT_EQ(as(wanted).notices(), "47 48 49");

  // A player has one request at a time: the second takes the place of the first.
  does("request", in(guilds[11]));
  does("request", in(guilds[12]));
  EXPECT_EQ(home().u_gvg_guild_request->guild_id, guilds[12]);
  EXPECT_THAT(stored(guilds[11]).requests, IsEmpty());
  // Asking a guild that has already invited them lets the player in at once, which status 2 tells.
  // The request still open elsewhere ends with it, along with its notice.
  EXPECT_EQ(ask<GuildRequestResultProtocol>("request", in(guilds[3])).status, 2) << "it had invited";
  EXPECT_THAT(stored(guilds[12]).requests, IsEmpty());
  EXPECT_EQ(as(leaders[12]).notices(), "") << "who asked is elsewhere";
  as(wanted);
  // One of the ten invitations was used up by joining.
  EXPECT_EQ(ask<GuildTheInvitelistResultProtocol>("theinvitelist").u_gvg_guild_the_invitation->size(), 9u);

  // The other way round: this leader had asked the first guild in the loop, so being invited there
  // moves them at once.
  const auto met = as(leaders[0]).ask<GuildInviteResultProtocol>("invite", in(guilds[0], leaders[3]));
  EXPECT_EQ(met.status, 2) << "they had asked";
  EXPECT_EQ(met.mg_gvg_guild_player->at(0).name, "0");
  // Their former guild had one more player, who leads it now.
  EXPECT_EQ(stored(guilds[3]).leader()->player_id, wanted);
}

TEST_F(Guilds, WhoDeclinedCanBeInvitedAgain) {
  const Id wanted = player("ひと"), leader = player("おさ"), guild = found("うみ");
  const auto invite = [&] { return as(leader).post("guild/invite", in(guild, wanted)).status; };
  EXPECT_EQ(invite(), 200);
  // A second invitation is refused while the first is open. Declining removes it, so the guild can
  // try again and has just one in the end.
  EXPECT_EQ(invite(), 496);
  EXPECT_EQ(as(wanted).notices(), "4うみ");
  does("invitedeny", in(guild));
  EXPECT_EQ(invite(), 200);
  EXPECT_THAT(stored(guild).invitations, SizeIs(1));
}

// Follows the leadership of one guild through several departures. Its members stand in the order
// of joining: founder, helper, a, b, c.
TEST_F(Guilds, WhenTheLeaderGoesTheNextOneLeads) {
  const Id a = player("あ"), b = player("い"), c = player("う"), founder = player("おさ"),
           guild = found("うみ");
  const Id helper = free()[0];
  for (const Id id : {helper, a, b, c}) put(id, guild);
  const auto ranks = [&] {
    std::string text;
    // Two digits for each member: the rank, with 1 for the leader, 2 for the sub-leader and 3 for
    // the rest, then the post.
    for (const auto& m : stored(guild).members) text += formatText("{0}{1} ", m.leader_role_type, m.role_no);
    return trim(text);
  };
  const auto give = [&](Id to, Id role_no) {
    // The second entry names nobody in the guild. It is passed over, and the request still
    // succeeds.
    does("role", toJson(GuildRoleRequestBody{guild, {{to, role_no}, {999, 1}}}));
  };
  give(a, 3), give(b, 3), give(founder, 6);
  does("admin", in(guild, b, R"(,"leader_role_type":2)"));
  does("admin", in(guild, c, R"(,"leader_role_type":2)"));
  // Posts and ranks have one holder each. The first to get post 3 lost it to the second, and the
  // first sub-leader is an ordinary member again but keeps the post.
  EXPECT_EQ(ranks(), "16 30 30 33 20");
  does("exit", in(guild));
  // The sub-leader follows, though three others have been there longer.
  EXPECT_EQ(ranks(), "30 30 33 10");
  as(c).does("admin", in(guild, helper, R"(,"leader_role_type":2)"));
  // Moves the clock without `pass`, so that one of the players hasn't come for 14 days. The three
  // who ask for the date count as present.
  now = now + TimeSpan::days(14);
  for (const Id id : {b, c, founder}) as(id).post("base/date");
  as(c).does("exit", in(guild));
  // The helper is sub-leader but of the town, and the next in line has stayed away, so the third
  // one leads.
  EXPECT_EQ(ranks(), "20 30 13") << "the longest-standing real player who still comes";

  // Nobody answers while a real player leads, even after five minutes. Once the helper leads, the
  // request that was already waiting is answered within a minute.
  as(founder).does("request", in(guild));
  pass(TimeSpan::minutes(5));
  as(b).does("admin", in(guild, helper, R"(,"leader_role_type":1)"));
  pass(TimeSpan::minutes(1));
  EXPECT_EQ(as(founder).notices(), "3うみ") << "the new leader answers who waits";
  EXPECT_THAT(ranks(), StartsWith("10 30 33 30"));
  // With its last real player the guild ends, although the helper was still its leader. The helper
  // is free again.
  for (const Id id : {founder, a, b}) as(id).does("exit", in(guild));
  EXPECT_EQ(status("detail", in(guild)), 480);
  EXPECT_THAT(free(), Contains(helper));
}

// A client sends the date up to which it knows the board, and gets what was written or deleted
// after it.
TEST_F(Guilds, TheBoardTellsWhatCameAndWent) {
  const Id a = player("あ"), b = player("い"), guild = found("うみ");
  put(a, guild);
  const auto write = [&](const std::string& text, DateTime known) {
    return ask<GuildBBSPostResultProtocol>("bbspost",
                                           toJson(GuildBBSPostRequestBody{guild, 2, 0, text, known}));
  };
  const auto numbers = [](const auto& logs) {
    std::vector<Id> all;
    for (const auto& log : *logs) all.push_back(log.posting_no);
    return all;
  };
  as(a);
  const auto first = write("[ff0000]1", {});
  EXPECT_EQ(first.mg_gvg_bbs_log->at(0).post_message, "［ff0000］1");
  const auto second = write("2", first.latest_up_date);
  // The clock stands still here, yet the second posting is dated a second later, so that it can be
  // told from the first by date.
  EXPECT_EQ(second.latest_up_date, first.latest_up_date + TimeSpan::seconds(1));
  // Sending the same request again gives the same reply and no third posting.
  EXPECT_THAT(numbers(fromJson<GuildBBSPostResultProtocol::BODY>(again().body)->mg_gvg_bbs_log),
              ElementsAre(2));
  const auto erased = ask<GuildBBSDeleteResultProtocol>(
      "bbsdelete", toJson(GuildBBSDeleteRequestBody{guild, 1, second.latest_up_date}));
  // The writer knew the second posting already, so there is nothing new to tell them.
  EXPECT_THAT(numbers(erased.mg_gvg_bbs_log), IsEmpty());
  as(b);
  // This player knows the board as it was after the first posting, so they get 2 and 3 as new and
  // 1 as deleted.
  const auto other = write("3", first.latest_up_date);
  EXPECT_THAT(numbers(other.mg_gvg_bbs_log), ElementsAre(2, 3));
  EXPECT_THAT(numbers(other.delete_list), ElementsAre(1));

  DateTime known = other.latest_up_date;
  // Two postings are left, and 98 more make it 100, which is as many as the board holds. The next
  // one pushes out the oldest, number 2.
  for (int i = 0; i < 98; ++i) known = write("あ", known).latest_up_date;
  EXPECT_THAT(numbers(write("い", known).delete_list), ElementsAre(2));
  EXPECT_EQ(ask<GuildBBSResultProtocol>("bbs", in(guild)).mg_gvg_bbs_log->size(), 100u);
}

TEST_F(Guilds, TheCorpsTakesWhoHasComeFarEnough) {
  const Id own = player("ナギ");
  // Before the mission the player is in no guild at all.
  EXPECT_EQ(ownGuild(), 0u);
  clearTheMarsh();
  auto corps = home();
  EXPECT_EQ(corps.mg_gvg_guild->gvg_class_id, 1);
  // Nobody in the corps has a rank, and its members are shown without the name of a guild.
  EXPECT_THAT(*corps.mg_gvg_guild_player,
              AllOf(SizeIs(7), Each(Field(&bsNetResCommonGuildPlayer::leader_role_type, 3)),
                    Each(Field(&bsNetResCommonGuildPlayer::name, ""))));
  EXPECT_EQ(corps.mg_gvg_bbs_log->size(), 45u);
  // The choice 0 is for those without a guild, and being in the corps counts as that.
  EXPECT_THAT(playersFound(R"({"guild_join":0})"), AllOf(SizeIs(107), Contains(own)));

  // The first guilds have sent all the invitations that they may.
  game->change(0, [](Call& call) {
    // Twenty invitations are the most for a guild, so these two have none left for the newcomer,
    // and the invitations have to come from others.
    for (const Id guild : {server::corpsId + 1, server::corpsId + 2})
      for (const Id id : freeTownspeople(call) | std::views::take(20))
        knownGuild(call, guild).invitations.push_back({id, call.now});
  });
  pass(TimeSpan::minutes(1));
  corps = home();
  EXPECT_THAT(corps.mg_gvg_bbs_log->back().post_message, HasSubstr("ナギさん"));
  // Six invitations have come but only three notices, as no more of one type are kept.
  EXPECT_EQ(corps.u_gvg_notice->size(), 3u);
  const auto invitations = *ask<GuildTheInvitelistResultProtocol>("theinvitelist").u_gvg_guild_the_invitation;
  ASSERT_EQ(invitations.size(), 6u);
  // Accepting takes the player out of the corps. Leaving the new guild doesn't bring them straight
  // back; that takes until the twelve hours have passed.
  does("inviteaccept", in(invitations[0].guild_id));
  does("exit", in(invitations[0].guild_id));
  EXPECT_EQ(ownGuild(), 0u);
  pass(TimeSpan::hours(12));
  EXPECT_EQ(ownGuild(), server::corpsId);

  // When the corps has its thirteen members, who comes later stays without a guild.
  fill(server::corpsId, 13);
  player("おそい");
  clearTheMarsh();
  EXPECT_EQ(ownGuild(), 0u);
}

TEST_F(Guilds, TownspeopleAnswerAfterAMinute) {
  player("ナギ");
  // Two guilds that judge a new player differently: the first refuses, the second accepts.
  const Id heavy = guildsFound(R"({"policy":3,"gvg_class_id":2})").at(0),
           light = guildsFound(R"({"policy":1})").at(0);
  does("request", in(heavy));
  pass(TimeSpan::minutes(1));
  EXPECT_EQ(notices(), "2" + stored(heavy).name);
  does("request", in(light));
  // Cancelling and asking again starts the wait anew. 59 seconds after the second request there is
  // no answer yet, though 89 have passed since the first.
  pass(TimeSpan::seconds(30));
  does("requestcancel");
  does("request", in(light));
  pass(TimeSpan::seconds(59));
  EXPECT_EQ(ownGuild(), 0u) << "the minute began anew";
  pass(TimeSpan::hours(1));
  // Membership and greeting have to outlast a restart.
  restart();
  logIn("ナギ");
  EXPECT_EQ(home().mg_gvg_bbs_log->size(), 46u) << "accepted and greeted";
  // The guild that refused before takes the same player at a higher rank.
  change([](Call& call) { setRank(call, 20); });
  does("request", in(heavy));
  pass(TimeSpan::minutes(1));
  EXPECT_EQ(ownGuild(), heavy);

  // One of the invited is free and the other a member elsewhere. Both invitations are settled
  // within the minute, but only the free one comes.
  const Id guild = found("うみ"), willing = free().back(), bound = stored(light).members[1].player_id;
  for (const Id id : {willing, bound}) does("invite", in(guild, id));
  pass(TimeSpan::minutes(1));
  EXPECT_EQ(ask<GuildRequestlistResultProtocol>("requestlist", in(guild)).mg_gvg_guild_the_request->size(),
            6u);
  EXPECT_THAT(stored(guild).invitations, IsEmpty());
  EXPECT_THAT(stored(guild).members, ElementsAre(_, Field(&server::Guild::Member::player_id, willing)));
}

// An answer planned under a clock five years ahead would lie far in the future once the clock is
// right again. It has to come anyway, and without waiting those years.
TEST_F(Guilds, TownspeopleAnswerWhatTheyWereAskedWhileTheClockWasAhead) {
  player("ナギ");
  const Id light = guildsFound(R"({"policy":1})").at(0);
  pass(TimeSpan::days(5 * 365));
  does("request", in(light));
  pass(TimeSpan::days(-5 * 365));
  EXPECT_EQ(home().mg_gvg_guild->guild_id, light);
}

TEST_F(Guilds, ASearchAmongManyReadsOnlyTheirFaces) {
  for (const char* name : {"ソラ", "ナギ"}) player(name);
  // As many as before there were faces.
  world->database.run("DELETE FROM records WHERE kind = 'player face'");
  // Copies each stored player 500 times. Shifting the ids by thousands keeps the copies apart from
  // one another.
  world->database.run(R"(
    WITH RECURSIVE numbers(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM numbers WHERE n < 500)
    INSERT INTO records SELECT kind, id + n * 1000, json, sum FROM records, numbers WHERE kind = 'player')");
  const auto find = [&] { return playersFound(toJson(GuildSearchPlayerRequestBody{0, "ナギ", 2})); };
  // Measures processor time, so waiting for other programs doesn't count.
  const auto timeOf = [](const auto& work) {
    const std::clock_t start = std::clock();
    work();
    return std::clock() - start;
  };
  // At least the player and their 500 copies. This first search also runs before anything is
  // timed, as it has to manage without stored faces.
  EXPECT_THAT(find(), AllOf(Contains(player_id), SizeIs(Ge(501u))));
  const auto whole = timeOf([&] { change([](Call& call) { call.store.all<server::Player>(); }); });
  // Searching must take less than a quarter of the time that reading the whole players takes.
  EXPECT_LT(4 * timeOf(find), whole);

  const std::size_t before = find().size();
  ASSERT_EQ(post("player/name", R"({"player_name":"Kamome"})").status, SC_OK);
  // The face has to follow the new name at once, or the old name would still find them.
  EXPECT_THAT(find(), SizeIs(before - 1));
  EXPECT_THAT(playersFound(toJson(GuildSearchPlayerRequestBody{0, "kaMO", 2})), ElementsAre(player_id));
}

TEST_F(Guilds, EverySearchChoiceFindsWhatItSays) {
  player("ナギ");
  ownGuild(), home();
  // Asking for the own guild and the home must not build any townspeople.
  EXPECT_THAT(world->townspeople, IsEmpty()) << "nobody was needed yet";
  const auto before = everything();

  // Here 2 stands for any `auto_auth_flg`. Leaving the field out would mean 0, which finds only
  // guilds that aren't automatic.
  const auto guildsBy = [&](const char* field, int value) {
    const std::string any = field == std::string("auto_auth_flg") ? "" : R"("auto_auth_flg":2,)";
    return *ask<GuildSearchResultProtocol>("search", formatText(R"({{{0}"{1}":{2}}})", any, field, value))
                .mg_gvg_guild;
  };
  const auto playersBy = [&](const char* field, int value) {
    const std::string sent = formatText(R"({{"guild_join":2,"{0}":{1}}})", field, value);
    return *ask<GuildSearchPlayerResultProtocol>("searchplayer", sent).mg_gvg_guild_player;
  };
  // Asks for at least one result, too, as an empty list would satisfy any bounds.
  const auto all = [](auto field, auto from, auto to) {
    return AllOf(Not(IsEmpty()), Each(Field(field, AllOf(Ge(from), Le(to)))));
  };
  using G = bsNetResCommonGuild;
  // Each list has one entry more than there are groups, so group i runs from entry i - 1 to just
  // below entry i. Size group 3 is 9 to 12, and group 4 is 13 alone.
  const unsigned sizes[] = {1, 5, 9, 13, 14}, ranks[] = {1, 20, 50, 100, 200, 1000};
  for (int i = 0; i < 2; ++i) EXPECT_THAT(guildsBy("auto_auth_flg", i), all(&G::auto_auth_flg, i, i));
  for (int i = 1; i <= 3; ++i) {
    EXPECT_THAT(guildsBy("time_grp", i), all(&G::time_grp, i, i));
    EXPECT_THAT(guildsBy("policy", i), all(&G::policy, i, i));
    // A full page, so there are at least that many.
    EXPECT_THAT(playersBy("time_grp", i), SizeIs(20));
  }
  for (int i = 1; i <= 4; ++i)
    EXPECT_THAT(guildsBy("player_num_grp", i), all(&G::player_num, sizes[i - 1], sizes[i] - 1));
  EXPECT_THAT(guildsBy("player_num_grp", 4), SizeIs(2));
  for (int i = 1; i <= 5; ++i)
    EXPECT_THAT(playersBy("player_rank_grp", i),
                all(&bsNetResCommonGuildPlayer::player_rank, ranks[i - 1], ranks[i] - 1));
  std::uint32_t below = 0;
  for (int i = 2; i <= 6; ++i) {
    // Within a class the guilds come from the lowest place to the first. The best guild of each
    // class has to be stronger than that of the class below.
    const auto ten = guildsBy("gvg_class_id", i);
    ASSERT_THAT(ten, AllOf(SizeIs(10), all(&G::gvg_class_id, i, i)));
    EXPECT_EQ(ten.front().class_rank, 10u);
    EXPECT_EQ(ten.back().class_rank, 1u);
    EXPECT_GT(ten.back().guild_btl_power, below);
    below = ten.back().guild_btl_power;
  }

  const auto ids = guildsFound(R"({"auto_auth_flg":2})");
  // Five classes of ten guilds each; the corps isn't found.
  ASSERT_EQ(ids.size(), 50u);
  // No guild has the second id, so it is left out of the page instead of failing the request.
  const auto page =
      *ask<GuildPagingResultProtocol>("paging", toJson(GuildPagingRequestBody{{ids[49], 77}})).mg_gvg_guild;
  ASSERT_EQ(page.size(), 1u);
  // Cuts off the first three bytes, one Japanese character in UTF-8, so that only a part from
  // inside the name is looked for.
  EXPECT_THAT(guildsFound(toJson(GuildSearchRequestBody{page[0].name.substr(3), 2})),
              AllOf(Contains(ids[49]), SizeIs(Lt(9))));
  const auto somebody = playersBy("player_rank_grp", 5).at(0);
  EXPECT_THAT(playersFound(toJson(GuildSearchPlayerRequestBody{somebody.public_id, "", 2})),
              ElementsAre(somebody.player_id));
  // The public id has to match as a whole; without its last digit it finds nobody.
  EXPECT_THAT(playersFound(toJson(GuildSearchPlayerRequestBody{somebody.public_id / 10, "", 2})), IsEmpty());
  EXPECT_TRUE(everything() == before) << "looking stores nothing";
}

TEST_F(Guilds, TownspeopleAreLikePlayers) {
  game->change(0, [&](Call& call) {
    std::set<std::string> names;
    // Guilds and players share one set, so a player can't have the name of a guild, either. Guild
    // names may have 12 characters and player names 10.
    const auto isNew = [&](const std::string& name, std::size_t most) {
      return names.insert(name).second && utf16Length(name) <= most;
    };
    for (const server::Guild* guild : allGuilds(call)) {
      EXPECT_TRUE(isNew(guild->name, 12)) << guild->name;
      // The weapons of each guild have to cover three different attributes.
      std::set<int> hands;
      for (const auto& member : membersOf(call, *guild))
        hands.insert(call.tables.Equip.Item(member.avatar_info.equip_id1)->atk_attr);
      EXPECT_THAT(hands, SizeIs(3)) << guild->name;
    }
    for (const Id id : townspeopleIds(call)) {
      const server::Player& one = playerOf(call, id);
      EXPECT_TRUE(isNew(one.player_name, 10)) << one.player_name;
      EXPECT_EQ(one.u_avatar.at(0).name, one.player_name);
      EXPECT_LE(now - one.last_login_date, TimeSpan::days(20));
      const auto seen = playerRecordOf(call, id);
      EXPECT_TRUE(seen.avatar_info.equip_id1 && seen.avatar_info.equip_id3 && seen.spcard_id) << id;
      EXPECT_THAT(seen.avatar_info.skillblock, Not(IsEmpty())) << id;
      // Marks each cell that a block covers, row by row from its position, and a cell taken twice
      // fails. In a shape 2 wide at 1, 1 the index 3 is the cell 2, 2. Only overlaps are looked
      // for, not the edge of the board.
      std::set<std::pair<int, int>> cells;
      for (const auto& at : one.u_avatar.at(0).u_skillblock_position) {
        const auto& shape = *call.tables.SkillBlockShape.Item(
            call.tables.SkillBlock.Item(at.skillblock_id)->skill_block_shape_id);
        for (int i = 0; i < shape.width * shape.height; ++i)
          EXPECT_TRUE(cells.emplace(at.pos_x + i % shape.width, at.pos_y + i / shape.width).second) << id;
      }
    }
  });
}

TEST_F(Guilds, CardsBeginWithActiveSkills) {
  const Id own = player("ナギ");
  change([own](Call& call) {
    constexpr std::uint16_t passive = 110, active = 101;
    for (const std::uint32_t id : {passive, active}) give(call, {.type = 3, .value = id, .num = 1});
    // The passive one is placed first on purpose, so that the order on the card can't come from
    // the board.
    call.player.u_avatar[0].u_skillblock_position = {{1, passive}, {1, active}};
    const auto card = playerRecordOf(call, own).avatar_info.skillblock;
    ASSERT_THAT(card, SizeIs(2));
    EXPECT_EQ(card[0].skillblock_id, active);
  });
}

// The player has two avatars, and only the second, with its board for guild battles, may be seen
// by others.
TEST_F(Guilds, OthersSeeOnlyTheGuildAvatar) {
  const Id own = player("[b]ナギ");
  change([](Call& call) {
    auto& player = call.player;
    // The lines below take the newest equipment and chip from the back of their lists, so these
    // have to be given before.
    give(call, {.type = 2, .value = 103, .num = 1});
    give(call, {.type = 3, .value = 101, .num = 2});
    give(call, {.type = 5, .value = 201, .num = 1});
    auto& second = player.u_avatar.emplace_back(rules::newAvatar(call.tables, 4));
    second.avatar_no = player.u_party_gvg.avatar_no = 2;
    second.etc_equip2 = player.u_equip.back().equip_no;
    second.am_no_gvg = 3;
    // One block lies on board 1 and the other on board 3, the one for guild battles. Only the
    // second may show up below, with the chip in its slot.
    second.u_skillblock_position = {{1, 101}, {3, 103}};
    server::find(player.u_skill_block, 103)->slot1 = player.u_inchip.back().inchip_no;
  });
  const Id guild = found("うみ");
  player("よそ");
  const auto seen = ask<GuildAvatarDetailResultProtocol>("avatardetail", in(0, own));
  ASSERT_THAT(*seen.u_avatar, ElementsAre(Field(&bsNetResCommonAvatar::u_skillblock_position, SizeIs(1))));
  EXPECT_THAT(*seen.u_equip, ElementsAre(Field(&bsNetResCommonEquipment::equip_id, 201)));
  ASSERT_THAT(*seen.u_skill_block, ElementsAre(Field(&bsNetResCommonSkillBlock::skillblock_id, 103)));
  ASSERT_THAT(*seen.u_inchip, SizeIs(1));

  const auto detail = ask<GuildDetailResultProtocol>("detail", in(guild));
  EXPECT_EQ(detail.mg_gvg_guild_player->at(0).player_name, "［b］ナギ");
  // The emblem shows the leader's avatar for guild battles, so it wears the equipment given above.
  EXPECT_EQ(detail.mg_gvg_guild->equip_id2, 201u);
  // The guild has one member, so its power is the sum of what that player's details show.
  EXPECT_EQ(
      detail.mg_gvg_guild->guild_btl_power,
      seen.u_avatar->at(0).btl_power + seen.u_skill_block->at(0).btl_power + seen.u_inchip->at(0).btl_power);

  const Id stronger = found("やま");
  fill(stronger, 2);
  // Ten guilds of the town and these two make twelve in the class. The two have equal points, and
  // the one with two members comes before the other.
  EXPECT_EQ(home().mg_gvg_guild->class_rank, 11u) << "with equal points the power counts";
}

// Sends 800 random requests and checks after each success that the rules between guilds, members,
// requests and invitations still hold.
TEST_F(Guilds, StaySoundUnderRandomRequests) {
  std::vector<Id> players;
  for (int i = 0; i < 8; ++i) {
    players.push_back(player(std::to_string(i)));
    // Half of the players can be in the corps, so that moves from and to it come up as well.
    if (i % 2) clearTheMarsh();
  }
  // A fixed seed, so that a failure can be repeated.
  std::mt19937_64 chance(24);
  // The list mustn't be empty, as its size is the divisor.
  const auto any = [&](const auto& all) { return all[chance() % std::size(all)]; };
  // Naming a kind several times makes it come up more often.
  const char* const kinds[] = {
      "create",        "request",     "request", "request",  "requestcancel", "requestaccept",
      "requestaccept", "requestdeny", "invite",  "invite",   "invite",        "invitecancel",
      "inviteaccept",  "invitedeny",  "exit",    "remove",   "admin",         "edit",
      "role",          "position",    "bbspost", "bbsdelete"};
  // These are about a guild that the player isn't in, so the guild is picked through somebody
  // else, or from those that have invited them.
  const std::set<std::string> aboutAnother{"request", "inviteaccept", "invitedeny"};
  const std::vector<Id> townspeople = free();
  std::set<std::string> succeeded;
  for (int step = 0; step < 800 && !HasFailure(); ++step) {
    // Time passes at about one step in twelve. It is mostly 45 seconds, but once in fifteen times
    // nearly 14 hours, enough for the corps to take back who left a guild.
    if (chance() % 12 == 0) pass(TimeSpan::seconds(chance() % 15 ? 45 : 50'000));
    const std::string what = any(kinds);
    const Id who = any(players);
    Id guild = 0;
    std::vector<Id> targets{any(players), any(players), any(townspeople)};
    game->change(who, [&](Call& call) {
      const server::Guild* own = guildOf(call, aboutAnother.contains(what) ? any(players) : who);
      if (const auto inviting = guildsInviting(call, who); aboutAnother.contains(what) && !inviting.empty())
        own = any(inviting);
      // Covers the ids of the corps and the fifty guilds of the town, and one beyond them that
      // doesn't exist.
      if (!own) return void(guild = server::corpsId + chance() % 52);
      guild = own->guild_id;
      targets.push_back(any(own->members).player_id);
      const auto& waiting = what == "invitecancel" ? own->invitations : own->requests;
      // Adds the same waiting player six times to the four targets so far, so that six out of ten
      // picks hit somebody who waits.
      if (!waiting.empty()) targets.insert(targets.end(), 6, any(waiting).player_id);
    });
    const Id target = any(targets);
    // One body has the fields for all the kinds. The first number is 1 only for a remainder of 3,
    // so about one guild in four becomes automatic.
    const std::string sent = in(
        guild, target,
        formatText(
            R"(,"name":"あ","auto_auth_flg":{0},"leader_role_type":{1},"role_list":[{{"player_id":{2},"role_no":{3}}}],
          "position_list":[{{"player_id":{2},"position":{1}}}],"message_type":3,"fixed_message_id":1,"posting_no":{3})",
            chance() % 4 / 3, 1 + chance() % 2, target, chance() % 7));
    SCOPED_TRACE(formatText("step {0}: {1} {2}", step, what, sent));

    const server::Reply reply = as(who).post("guild/" + what, sent);
    // A refusal must be one of the guild's own codes. A 400 would mean that the test sends
    // nonsense.
    EXPECT_THAT(reply.status, AnyOf(200, AllOf(Ge(470), Le(498))));
    if (reply.status != 200) continue;
    succeeded.insert(what);
    // Repeats about a third of the successes, which must give the same reply and leave the records
    // alone.
    if (chance() % 3 == 0) {
      const auto before = everything();
      EXPECT_EQ(again().body, reply.body);
      EXPECT_TRUE(everything() == before) << "nothing is done twice";
    }

    game->change(0, [&](Call& call) {
      std::set<Id> members, asking;
      for (server::Guild* g : call.store.all<server::Guild>()) {
        std::multiset<Id> ranks, posts;
        for (const auto& m : g->members) {
          EXPECT_TRUE(members.insert(m.player_id).second) << m.player_id << " is in two guilds";
          // Townspeople with a first guild are never found in another one.
          EXPECT_THAT(server::firstGuildOf(m.player_id), AnyOf(0, g->guild_id));
          // Who has joined a guild has no request or invitation left there.
          EXPECT_FALSE(find(g->requests, m.player_id) || find(g->invitations, m.player_id));
          // A post has one holder, while any number of members can be without one, which is 0.
          EXPECT_TRUE(!m.role_no || !posts.contains(m.role_no));
          ranks.insert(m.leader_role_type), posts.insert(m.role_no);
        }
        for (const auto& request : g->requests) EXPECT_TRUE(asking.insert(request.player_id).second);
        // One leader for each guild, and none for the corps.
        EXPECT_EQ(ranks.count(1), g->isCorps() ? 0u : 1u);
        EXPECT_TRUE(ranks.count(2) <= 1 && g->members.size() <= 13 && g->inFront() <= 5);
        // A guild that players founded must not live on with townspeople alone.
        EXPECT_TRUE(
            server::isTownGuild(g->guild_id) ||
            !std::ranges::all_of(g->members, server::isTownsperson, &server::Guild::Member::player_id));
      }
    });
  }
  // Each kind has to succeed at least once, or the checks above would say nothing about it.
  EXPECT_THAT(kinds, Each(AnyOfArray(succeeded)));
}

}  // namespace
