// The network loses a reply after the server has done what was asked. The player reads so, taps the button of
// that dialog, and the game asks once more.
#include <map>
#include <set>

#include "app/Folders.h"
#include "app/device/UUID.h"
#include "data/gdHome.h"
#include "data/gdRequest.h"
#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/data/Json.h"
#include "gvg/Setup.h"
#include "net/Net_test.h"
#include "protocol/Account.h"
#include "protocol/Achievement.h"
#include "protocol/Avatar.h"
#include "protocol/Box.h"
#include "protocol/Equip.h"
#include "protocol/Guild.h"
#include "protocol/GuildBBS.h"
#include "protocol/GuildBattle.h"
#include "protocol/GuildInvitation.h"
#include "protocol/GuildRoster.h"
#include "protocol/Home.h"
#include "protocol/Inchip.h"
#include "protocol/Inventory.h"
#include "protocol/Master.h"
#include "protocol/Mission.h"
#include "protocol/MissionStart.h"
#include "protocol/News.h"
#include "protocol/PvP.h"
#include "protocol/Request.h"
#include "protocol/Session.h"
#include "protocol/Shop.h"
#include "protocol/Unit.h"
#include "protocol/Zinda.h"
#include "rules/Chips.h"
#include "server/BattlePoints.h"
#include "server/Dispatcher.h"
#include "server/Stamina.h"
#include "server/account/AccountAnswers.h"
#include "server/account/PlayRecord.h"
#include "server/avatars/AvatarAnswers.h"
#include "server/battle/Opponents.h"
#include "server/guild/Guilds.h"
#include "server/guild/TownLife.h"
#include "server/guild/Townspeople.h"
#include "server/home/LoginBonusAnswers.h"
#include "server/items/GiftBoxAnswers.h"
#include "server/missions/MissionAnswers.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_Inchip.h"
#include "tables/rows/M_Item.h"
#include "tables/rows/M_Mission.h"
#include "tables/rows/M_MissionWave.h"
#include "tables/rows/M_SkillBlock.h"
#include "tests/tools/PreparedPlayers.h"
#include "tests/tools/StoreDigest.h"

namespace {

using namespace testing;
using server::Call;

// ---- what a veteran can ask for

std::uint64_t ownId(const Call& call) { return server::ownGuild(call).guild_id; }
// Positions such as at(3) rest on how the veteran is prepared: the guild needs four members, a
// request and an invitation. A shorter list makes at() throw, so the test stops at the preparation
// instead of sending a wrong id.
std::uint64_t fellow(const Call& call) { return server::ownGuild(call).members.at(3).player_id; }
std::uint64_t asking(const Call& call) { return server::ownGuild(call).requests.at(0).player_id; }
std::uint64_t invited(const Call& call) { return server::ownGuild(call).invitations.at(0).player_id; }
std::uint64_t inviting(Call& call) {
  return server::guildsInviting(call, call.player.player_id).at(0)->guild_id;
}
std::uint64_t anotherGuild(const Call& call) { return server::townGuildIds(call, 2).at(0); }
std::uint64_t spare(const Call& call) { return call.player.u_equip.back().equip_no; }

// Wants a stack of more than one. After the first use at least one is left, so a second execution
// would find something to spend and show up in the records, rather than be refused for lack of the
// item.
std::uint16_t itemOf(const Call& call, int category) {
  for (const auto& item : call.player.u_item)
    if (call.tables.Item.Item(item.item_id)->category == category && item.num > 1) return item.item_id;
  throw std::runtime_error("the veteran lacks an item");
}

// Takes the first row from 10000 upwards in table order. The same body serves as the request of
// MissionStart and as the running mission that victory() and MissionSpcard write into the player's
// record.
MissionStartRequestBody startOf(const Call& call) {
  constexpr std::uint16_t firstMission = 10000;  // those below are the lessons
  for (const auto& row : call.tables.Mission)
    if (row.mission_id >= firstMission)
      return {.mission_id = row.mission_id, .difficulty = 1, .party_id = 1, .consume_type = 1};
  throw std::runtime_error("there is no mission");
}
// Puts the player in the middle of a mission and then describes its end. The stored mission and
// wave list have to agree with the result that is sent, so both are filled in the same loop.
MissionResultRequestBody victory(Call& call) {
  auto& missions = call.own<server::Missions>();
  missions.mission = startOf(call);
  MissionResultRequestBody result;
  result.mission_id = missions.mission->mission_id;
  result.difficulty = 1;
  result.assessment_rank = Table::eM_MissionClearRewardResultRank::eRankS;
  // A place may have several rows in the table. insert() reports true for the first row with a
  // wave_num, so with rows for waves 1, 1 and 2 the second is passed over and two waves are
  // listed.
  std::set<int> places;
  for (const auto& wave : call.tables.MissionWave)
    if (wave.mission_id == result.mission_id && wave.difficulty == 1 && places.insert(wave.wave_num).second) {
      missions.wave_list.push_back({wave.mission_wave_id});
      result.wave_assessment_list.push_back({wave.mission_wave_id, result.assessment_rank});
    }
  return result;
}
// Which chips fit the first slot depends on the block and on how often it was awakened, so the
// strip is worked out from both before a chip is sought. Slots other than the first stay at their
// defaults.
SkillblockEditRequestBody firstChip(const Call& call) {
  const auto& block = call.player.u_skill_block.front();
  const auto strip = rules::ChipStrip::of(*call.tables.SkillBlock.Item(block.skillblock_id), block.awake_cnt);
  for (const auto& chip : call.player.u_inchip)
    if (strip.slots[0].takes(call.tables.Inchip.Item(chip.inchip_id)->slot_type))
      return {.skillblock_id = block.skillblock_id, .slot1 = chip.inchip_no};
  throw std::runtime_error("no chip fits");
}
// Works on a copy: the veteran's own party has to stay without this change until the request makes
// it.
bsNetResCommonUParty partyWithCard(const Call& call) {
  auto party = call.player.u_party.front();
  party.spcard_id = 1;
  return party;
}
std::string battleOf(Call& call) { return toJson(GuildBtlStartRequestBody{ownId(call), gvg::engineVersion}); }
// Marks the last battle as not yet told to any fighter of either side. GuildBtlStart and GuildBtl
// are both tried in this state, the one as a read and the other as a change.
void leaveAMissedBattle(Call& call) {
  auto& record = call.store.get<server::GuildBattleRecord>(ownId(call));
  for (auto& side : record.sides)
    for (auto& fighter : side.fighters) fighter.told = false;
}

using Heard = std::function<bool(const BaseResultProtocol&)>;

// Turns a body back into the request type of its sequence. Since the signature is the same for all
// sequences, the table below can hold a plain function pointer to each instance.
template <class Sequence>
netSequence send(const std::string& body, Living* owner, Heard heard) {
  using Sent = typename Sequence::Request;
  return Sequence(std::make_shared<const Sent>(*fromJson<Sent>(body)), {owner, std::move(heard)});
}

// Each prepares the server for it where that is needed.
struct Wish {
  // The kind decides what is checked. Changes must alter the records once and not again on the
  // repeat; Reads are left out of the lost replies and must write nothing; LeadsIntoBattle must
  // leave exactly one room open, however often it is sent.
  enum Kind { Changes, Reads, LeadsIntoBattle } kind;
  std::string_view endpoint, path;
  // Runs within a change of the player's record, so what it alters there is stored before the game
  // logs in and loads. It returns the body to send.
  std::string (*ask)(Call& call);
  netSequence (*send)(const std::string& body, Living* owner, Heard heard);
};
// Derives the endpoint's name, its path and its sequence from one word, so the three can't fall
// apart. The dots take the whole lambda, whose commas would otherwise split it into several
// arguments.
#define ASKS(kind, name, ...) \
  { Wish::kind, #name, endpoints::name.path, __VA_ARGS__, &send<netSeq##name> }
// The braces of the request body go into the lambda unchanged, which is why entries below can use
// `call` in them. The lambda captures nothing and so converts to the function pointer in Wish.
#define WISH(name, ...) \
  ASKS(Changes, name, []([[maybe_unused]] Call& call) { return toJson(name##RequestBody __VA_ARGS__); })
#define READS(name, ...) \
  ASKS(Reads, name, []([[maybe_unused]] Call& call) { return toJson(name##RequestBody __VA_ARGS__); })

// An endpoint may stand here more than once, with another state of the server and another kind:
// GuildBtlStart reads, changes or leads into battle depending on what was prepared.
const Wish wishes[] = {
    READS(Master, {}),
    ASKS(Changes, BaseDate,
         [](Call& call) {
           // With the last bonus dated yesterday, today's is still to be given. Otherwise the
           // first sending would change nothing, and tryAll would report that.
           call.own<server::Logins>().last_bonus_date = call.now - TimeSpan::days(1);
           return std::string("{}");
         }),
    READS(Player, {}),
    READS(BaseInterval, {}),
    READS(PlayerPlay, {}),
    WISH(PlayerName, {"ソラ"}),
    WISH(PlayerStatus, {1, 2}),
    WISH(PlayerTutorial, {30, 7, 1}),
    WISH(TransferPublish, {}),

    WISH(AvatarCreate, {.avatar_no = 3, .avatar_qel_type_id = 1, .equip_id1 = 3, .equip_id3 = 7}),
    WISH(AvatarDelete, {2}),
    WISH(AvatarEquip, {.avatar_no = 1, .division = 2, .equip1 = call.player.u_avatar[0].equip1}),
    WISH(AvatarName, {1, "ソラ"}),
    WISH(AvatarQellvgrowth, {.avatar_no = 1, .inc_qel_enha_lv = 1}),
    WISH(AvatarStatusgrowth, {1, 2}),
    WISH(AmEdit, {1, 1, {{101, 0, 0}}}),
    WISH(AmSet, {1, 1, 2}),
    ASKS(Changes, SkillblockEdit, [](Call& call) { return toJson(firstChip(call)); }),
    WISH(SkillblockName, {101, "あ", "ア"}),

    WISH(UnitGrowth, {1, {{itemOf(call, Table::eM_ItemCategory::eCat03), 1}}}),
    WISH(UnitParty, {1, {partyWithCard(call)}}),
    WISH(EquipCreate, {1, {}}),
    WISH(EquipFavorite, {spare(call), 1}),
    WISH(EquipGrowth, {call.player.u_avatar[0].equip1, {{itemOf(call, Table::eM_ItemCategory::eCat10), 1}}}),
    WISH(EquipSale, {{spare(call)}}),
    WISH(InchiFavorite, {call.player.u_inchip.front().inchip_no, 1}),
    WISH(InchipGrowth, {call.player.u_inchip.front().inchip_no, {call.player.u_inchip.back().inchip_no}}),
    WISH(InchipSale, {{call.player.u_inchip.back().inchip_no}}),
    WISH(ItemSale, {101, 1}),
    ASKS(Changes, ItemUse,
         [](Call& call) {
           call.player.u_status.stamina_over = 0;
           return toJson(ItemUseRequestBody{itemOf(call, Table::eM_ItemCategory::eCat05)});
         }),
    WISH(SpcardSale, {1, 1}),
    WISH(CodeSale, {1, 1}),
    READS(LibraryList, {}),

    ASKS(Changes, MissionStart, [](Call& call) { return toJson(startOf(call)); }),
    READS(MissionRestart, {}),
    ASKS(Changes, MissionResult, [](Call& call) { return toJson(victory(call)); }),
    ASKS(Reads, MissionSpcard,
         [](Call& call) {
           // The request needs a running mission and a card in the party, neither of which the
           // veteran is sure to have at this point.
           call.own<server::Missions>().mission = startOf(call);
           call.player.u_party.front().spcard_id = 1;
           return toJson(MissionSpcardRequestBody{1});
         }),
    ASKS(LeadsIntoBattle, PvPStart,
         [](Call& call) {
           call.store.get<server::ArenaRecord>(call.player.player_id).pvp_id = 1;  // of the last match
           return toJson(PvPStartRequestBody{1, 1, gvg::engineVersion});
         }),
    ASKS(Reads, PvPResult,
         [](Call& call) {
           auto& match = call.store.get<server::ArenaRecord>(call.player.player_id);
           // The request names the match by its pairkey, so the record has to hold the same one,
           // along with a side that belongs to the player.
           match.pairkey = "a match", match.pvp_id = 1;
           match.sides[0] = {call.player.player_id, server::ArenaRecord::Won};
           return toJson(PvPResultRequestBody{match.pairkey});
         }),
    WISH(RequestStart, {5, 3}),
    ASKS(Changes, RequestCancel,
         [](Call& call) {
           // Moves the end of all errands nine minutes ahead, so that the one to be cancelled is
           // still under way.
           for (auto& errand : call.player.u_request) errand.ed_datetime = call.now + TimeSpan::minutes(9);
           return toJson(RequestCancelRequestBody{3});
         }),
    WISH(RequestResult, {2}),

    READS(ZindaList, {}),
    WISH(ZindaResult, {2, 2, 1, 1}),
    READS(BoxList, {}),
    WISH(BoxGet, {0, {call.own<server::GiftBox>().u_box.front().box_no}}),
    READS(BoxHistory, {}),
    READS(AchievementList, {}),
    WISH(AchievementGet, {AchievementGetRequestBody::TypeMain, 11}),
    READS(NewsList, {}),
    WISH(NewsRead, {1}),

    WISH(ShopList, {}),
    ASKS(Changes, ShopDia,
         [](Call& call) {
           call.player.u_status.stamina_over = 0;
           return toJson(ShopDiaRequestBody{2, 2});
         }),
    WISH(ShopCoin, {1, 1}),
    WISH(ShopCard, {1}),

    WISH(GuildCreate, {"あたらしい風", 0, 1, 1}),
    WISH(GuildEdit, {ownId(call), "あたらしい風", 0, 1, 1, ""}),
    WISH(GuildExit, {ownId(call)}),
    ASKS(Changes, GuildHome,
         [](Call& call) {
           // Asking for the guild home counts as a change here because of this notice: it gives
           // the first sending something to deliver, and the repeat has to deliver the same again.
           server::notify(call, call.player.player_id, EGuildPlayerNotice::eJoinDenial, "ほかの組");
           return std::string("{}");
         }),
    READS(GuildDetail, {ownId(call)}),
    READS(GuildAvatarDetail, {fellow(call)}),
    READS(GuildSearch, {}),
    READS(GuildPaging, {{ownId(call)}}),
    READS(GuildRanking, {ownId(call), 1}),
    WISH(GuildAdmin, {ownId(call), fellow(call), EGuildLeaderRoleType::eSubLeader}),
    WISH(GuildRole, {ownId(call), {{fellow(call), 6}}}),
    WISH(GuildPosition, {ownId(call), {{call.player.player_id, EGuildPosition::eRear}}}),
    WISH(GuildHopePosition, {ownId(call), EGuildPosition::eRear}),
    WISH(GuildRemove, {ownId(call), fellow(call)}),
    WISH(GuildAvatar, {2}),
    WISH(GuildSpcard, {1}),
    ASKS(Reads, GuildBtlStart,
         [](Call& call) {
           // With a missed battle still to be told, the same request that otherwise looks for an
           // opponent is expected to write nothing.
           leaveAMissedBattle(call);
           return battleOf(call);
         }),
    ASKS(Changes, GuildBtlStart, &battleOf),  // finds an opponent
    ASKS(LeadsIntoBattle, GuildBtlStart,
         [](Call& call) {
           // Opens the pairing beforehand, so the request finds its opponent waiting and goes on
           // into the battle. Afterwards there must still be one room and not a second beside it.
           const std::array paired{server::townGuildIds(call, 2).front(), ownId(call)};
           server::HeldHall(call)->open<server::Pairing>(paired);
           return battleOf(call);
         }),
    ASKS(Changes, GuildBtl,
         [](Call& call) {
           leaveAMissedBattle(call);
           return toJson(GuildBtlRequestBody{ownId(call)});
         }),
    READS(GuildBtlExit, {}),
    READS(GuildBtlLog, {ownId(call), 1}),
    WISH(GuildInvite, {ownId(call), server::freeTownspeople(call).at(0)}),
    WISH(GuildInviteCancel, {ownId(call), invited(call)}),
    READS(GuildInvitelist, {ownId(call)}),
    READS(GuildTheInvitelist, {}),
    WISH(GuildInviteAccept, {inviting(call)}),
    WISH(GuildInviteDeny, {inviting(call)}),
    WISH(GuildRequest, {anotherGuild(call)}),
    ASKS(Changes, GuildRequestCancel,
         [](Call& call) {
           // Puts the player's own request into the other guild directly, so there is one to
           // withdraw.
           server::knownGuild(call, anotherGuild(call)).requests.push_back({call.player.player_id, call.now});
           return std::string("{}");
         }),
    READS(GuildRequestlist, {ownId(call)}),
    WISH(GuildRequestAccept, {ownId(call), asking(call)}),
    WISH(GuildRequestDeny, {ownId(call), asking(call)}),
    READS(GuildSearchPlayer, {}),
    READS(GuildPagingPlayer, {{fellow(call)}}),
    READS(GuildBBS, {ownId(call)}),
    WISH(GuildBBSPost, {ownId(call), Table::eM_FixedMessageType::eText, 0, "やあ"}),
    WISH(GuildBBSDelete, {ownId(call), 46}),
};

// Leads to the server without a wire, and can lose a reply on the way.
struct Line : Http {
  std::function<server::Reply(const server::Request&)> server;
  std::string loses;                 // the next reply from this path
  std::vector<std::string> replies;  // of all requests to that path

  // The server answers within this call, before the transfer is returned. A lost reply therefore
  // means that the work has been done; the transfer merely stays without a reply, poll() goes on
  // returning null, and the client runs into its timeout.
  std::unique_ptr<HttpTransfer> start(HttpRequest request) override {
    struct Transfer : HttpTransfer {
      std::optional<HttpReply> reply;
      HttpReply* poll() override { return reply ? &*reply : nullptr; }
    };
    // Cuts the server's address off the front to get the path, and expects a body: a request
    // without one would dereference an empty `post`.
    server::Request asked{request.url.substr(bsNetDefine::SERVER().size()), {}, *request.post};
    while (asked.path.starts_with('/')) asked.path.erase(0, 1);
    for (const auto& [name, value] : request.headers) asked.headers[lowerCase(name)] = value;
    const server::Reply reply = server(asked);

    auto transfer = std::make_unique<Transfer>();
    // The reply is noted before it can be lost. `loses` is cleared with the first loss while
    // `watched` stays, so the repeat goes through and is noted too.
    if (asked.path == watched) replies.push_back(reply.body);
    if (asked.path == loses) return loses.clear(), std::move(transfer);
    // The HTTP status is 200 even when the server refuses. Its own status travels in a header,
    // which is where the client's StatusCode() differs from that of the transport.
    transfer->reply = {
        .status = 200, .headers = {{"X-Status-Code", std::to_string(reply.status)}}, .body = reply.body};
    if (!reply.cookie.empty()) transfer->reply->headers.emplace_back("Set-Cookie", reply.cookie);
    return transfer;
  }
  // Strips leading slashes just as start() does, or the two paths would never match. Clearing the
  // replies makes front() the lost one and back() the latest.
  void lose(std::string path) {
    path.erase(0, path.find_first_not_of('/'));
    watched = loses = std::move(path);
    replies.clear();
  }
  std::string watched;
};

// ---- the game, without a scene, and its server with all that it is shipped with

template <class All>
std::vector<std::string> differences(const All& before, const All& after) {
  // Both ranges must be sorted, as maps are. If All is a map, a key with a changed value appears
  // once, with the lesser value, because the second insertion is refused: {a: 1} against {a: 2}
  // tells "a: 1". The result is still not empty, which is what the tests look at.
  All unequal;
  std::ranges::set_symmetric_difference(before, after, std::inserter(unequal, unequal.end()));
  std::vector<std::string> told;
  for (const auto& one : unequal) {
    if constexpr (requires { one.second; })
      told.push_back(one.first + ": " + one.second.substr(0, 2'000));
    else
      told.push_back(one);
  }
  return told;
}

struct LostReplies : WithSteppedTime, NetGame {
  // The client takes ownership of the line in the next statement; the fixture keeps a reference to
  // steer it by.
  LostReplies() : NetGame(time), line(*new Line) {
    manager().http.reset(&line);
    gdTable::BuiltIn = [](const std::string& path) { return readBytes(Folders::packed() / path); };
    gdTable::Instance()->CreateRegident();
    // The townspeople would answer while the player reads the dialog.
    content.set(R"({"skip_tutorial":true,"answer_seconds":100000000})");
    // Goes through `game` at the time of each request, so startServer() can put another dispatcher
    // there without telling the line.
    line.server = [this](const server::Request& request) { return game->answer(request); };
    startServer();
    // There is no player yet, hence the 0. The id that comes out of it is the one under which the
    // later changes are made.
    game->change(0, [&](Call& call) {
      player_id = server::addPlayer(call, "ナギ", true);
      settle(call, {UUID::Identifier()}, player_id);
    });
    game->change(player_id, Veteran);
    ask<netSeqMaster>();
    // The copies are taken once the veteran is complete and the master data is loaded. beginAnew()
    // returns to this moment, so whatever is prepared later in the constructor would be lost with
    // the first wish.
    for (const char* table : {"records", "names", "counter"})
      world->database.run(
          ("CREATE TABLE first_" + std::string(table) + " AS SELECT * FROM " + table).c_str());
  }
  // The hook is static and would outlive this test.
  ~LostReplies() { gdTable::BuiltIn = nullptr; }

  void startServer() {
    // The dispatcher is built on the world and has to go before it. The new world opens the same
    // folder, so what had been written there is found again.
    game.reset();
    world.reset();
    world.emplace(
        device.dataFolder / "server", [](gdTable& tables) { tables.CreateRegident(); }, content, 1);
    world->address = "http://127.0.0.1:1/";
    // The server reads the test's clock. A jump of time.now thus reaches the game and the server
    // together.
    game.emplace(*world, [this] { return time.localTime(); });
  }
  // All that the server keeps is again as at first.
  void beginAnew() {
    // rooms() returns a list of its own, so closing rooms doesn't disturb the loop.
    for (server::Room* room : rooms()) server::HeldHall(*world)->close(*room);
    for (const std::string table : {"records", "names", "counter"}) {
      // Emptied and filled again rather than replaced by the copy: a table made with CREATE TABLE
      // ... AS SELECT lacks the keys of its model.
      world->database.run(("DELETE FROM " + table).c_str());
      world->database.run(("INSERT INTO " + table + " SELECT * FROM first_" + table).c_str());
    }
  }
  std::vector<server::Room*> rooms() { return server::HeldHall(*world)->rooms<server::Room>(); }
  std::map<std::string, std::string> records() {
    std::map<std::string, std::string> all;
    // What searches look at is made of these.
    for (const auto& row :
         world->database.run("SELECT kind, id, json FROM records WHERE kind NOT LIKE '% face'"))
      all[row[0] + " " + row[1]] = row[2];
    return all;
  }
  // Without what every login brings up to date.
  std::map<std::string, std::string> deeds() {
    // Blanks the login date and the recovery times in the player's record, since a repeat may
    // bring a new login with it. Everything else is compared as stored. at() throws if the player
    // has no record.
    auto all = records();
    auto& own = all.at("player " + std::to_string(player_id));
    auto player = *fromJson<server::Player>(own);
    player.last_login_date = player.u_status.stamina_recovery_date = player.u_status.bp_recovery_date = {};
    player.u_status.stamina_next_recovery_time = player.u_status.bp_next_recovery_time = 0;
    own = toJson(player);
    return all;
  }

  // Gives up after 300 frames of a thirtieth of a second, ten seconds of game time, without a
  // failure of its own. Callers have to look at the result or at what was heard.
  void finish(const netSequence& sequence) {
    for (int left = 300; left > 0 && !sequence.IsFinish(); --left) {
      time.now += 1.0 / 30;
      frame();
    }
  }
  // A failed ASSERT leaves this function and not its caller, so a test goes on after it. The text
  // of the dialog in front is added to explain the refusal.
  template <class Sequence>
  void ask() {
    const Sequence sequence(nullptr);
    finish(sequence);
    ASSERT_EQ(sequence.Result(), netSequence::SUCCESS)
        << (screen.dialogs.empty() ? "" : screen.dialogs.front().text);
  }

  void load() {
    ask<netSeqPlayer>();
    ask<netSeqBaseInterval>();
    ask<netSeqBoxList>();
  }
  // Compares what the game holds after the events with what a fresh load brings. A difference
  // means that a reply was not carried over into the game's data.
  void checkStore() {
    ask<netSeqBaseInterval>();  // tells whether the gift box has changed
    const auto held = storeDigest();
    ask<netSeqPlayer>();
    // If the flag is set, the game already knows that its gift box is out of date and will fetch
    // it, so a difference there would be no mistake.
    if (!gdUserData::Home().IsBoxChangedFlag) ask<netSeqBoxList>();
    EXPECT_THAT(differences(held, storeDigest()), IsEmpty());
    // The day's login bonus has to be given by now, also where midnight has passed during the
    // test.
    game->change(player_id, [](Call& call) {
      EXPECT_EQ(server::dayOf(call.own<server::Logins>().last_bonus_date), server::dayOf(call.now));
    });
  }

  // The player hears of it in the same words as the first time, but for how things stand by now.
  void compareReplies() {
    // Collects the field names of the records that replies tell as they stand at the moment, and
    // "date". These may rightly differ between the two replies and are taken out of both. They are
    // the same for all wishes, so they are gathered once.
    static const auto current = [] {
      std::set<std::string, std::less<>> names{"date"};
      for (const auto& told : server::answering::toldRecords())
        for (const records::Field& field : told.shape->type.record()) names.emplace(field.name());
      return names;
    }();
    auto first = *json::members(line.replies.front()), second = *json::members(line.replies.back());
    for (auto* reply : {&first, &second})
      std::erase_if(*reply, [](const auto& member) { return current.contains(member.first); });
    EXPECT_THAT(differences(first, second), IsEmpty());
  }

  // A day's achievements end with it, and the townspeople go about their business: that is no part of a
  // request.
  void letTimeWork() {
    // Runs the work that is due by the clock ahead of the repeat, then takes the records anew as
    // `done`. Called after the repeat, it would hide a second execution; left out after midnight,
    // the new day would look like one.
    game->change(player_id, [](Call& call) {
      server::currentRecord(call);
      server::catchUp(call);
    });
    done = deeds();
  }

  // What to send for it, to a server that is as at first.
  std::string prepare(const Wish& wish) {
    // The order matters. The records are reset first, then the wish alters them, and after that
    // the game logs in and loads, so that it starts out with the same state as the server.
    beginAnew();
    game->endSessions();
    std::string body;
    game->change(player_id, [&](Call& call) { body = wish.ask(call); });
    ask<netSeqAuth>();
    load();
    // Asking for the shop list is itself among the changes. Done here for that wish too, it would
    // leave nothing for the first sending to change.
    if (wish.endpoint != "ShopList") ask<netSeqShopList>();
    return body;
  }

  // For each wish that isn't a read: send it, lose the reply, let `meanwhile` happen while the
  // dialog stands, close the dialog so that the game asks again, and check that the work was done
  // once and the game's data agree with the server's.
  void tryAll(const std::function<void()>& meanwhile) {
    for (const Wish& wish : wishes) {
      if (wish.kind == Wish::Reads) continue;
      SCOPED_TRACE(wish.endpoint);
      const std::string body = prepare(wish);
      const auto before = deeds();

      line.lose(std::string(wish.path));
      std::vector<int> heard;
      const netSequence sequence =
          wish.send(body, this, [&](const auto& reply) { return heard.push_back(reply.StatusCode()), true; });
      frame();
      done = deeds();
      // Proves that the first sending had an effect. Otherwise a comparison after the repeat would
      // say nothing.
      EXPECT_TRUE(wish.kind == Wish::LeadsIntoBattle || done != before);
      // One second beyond the client's patience; the frames after it let the client notice and
      // open its dialog.
      time.now += bsNetClient::WWW_TIMEOUT_SEC + 1;
      for (int frames = 0; frames < 5; ++frames) frame();
      ASSERT_EQ(screen.dialogs.size(), 1u) << line.replies.at(0);
      EXPECT_THAT(screen.dialogs.front().text, HasSubstr("返事がとどきません"));
      meanwhile();
      letTimeWork();
      // Closing the dialog is the tap that sends the request once more.
      screen.close();
      finish(sequence);
      // The handler is called a single time and with success: the loss itself, and a login in
      // between, must not reach it.
      EXPECT_THAT(heard, ElementsAre(200));
      if (wish.kind == Wish::Changes) {
        EXPECT_THAT(differences(done, deeds()), IsEmpty()) << "it was done again";
        compareReplies();
      } else {
        EXPECT_THAT(rooms(), SizeIs(1)) << "one battle";
      }
      checkStore();
      while (!screen.dialogs.empty()) screen.close();
    }
  }

  Line& line;
  server::Content content = server::Content::shipped();
  std::uint64_t player_id = 0;
  // Declared before the dispatcher, so it is destroyed after it, the same order as in
  // startServer().
  std::optional<server::World> world;
  std::optional<server::Dispatcher> game;
  // The player's and the server's records as they should remain. letTimeWork() renews them
  // whenever something other than the repeat has rightly changed them.
  std::map<std::string, std::string> done;
};

TEST_F(LostReplies, WhatWasAskedOnceIsDoneOnce) {
  tryAll([] {});
}

TEST_F(LostReplies, AlsoWhenMidnightLiesBetween) {
  tryAll([&] { time.now += 24 * 60 * 60; });
}

TEST_F(LostReplies, AlsoWhenTheSessionHasEnded) {
  tryAll([&] { game->endSessions(); });
}

TEST_F(LostReplies, AlsoWhenTheServerWasStartedAnew) {
  // The whole server object is replaced, so the repeat can be recognised only by what was stored.
  tryAll([&] { startServer(); });
}

TEST_F(LostReplies, AlsoWhenMidnightComesWithTheEndOfTheSession) {
  tryAll([&] {
    time.now += 24 * 60 * 60;
    game->endSessions();
  });
}

// Or between the two requests of the login.
TEST_F(LostReplies, AlsoWhenMidnightComesDuringTheLogin) {
  // Set while the dialog stands, so the login in prepare() passes undisturbed. exchange() clears
  // it with the first login reply, and midnight falls once per wish.
  bool isLate = false;
  line.server = [&](const server::Request& request) {
    const server::Reply reply = game->answer(request);
    if (request.path == "api/base/auth.json" && std::exchange(isLate, false)) {
      time.now += 24 * 60 * 60;
      // `done` was taken before this midnight, so it has to be renewed here, between the login and
      // the repeat.
      letTimeWork();
    }
    return reply;
  };
  tryAll([&] {
    isLate = true;
    game->endSessions();
  });
}

// The request itself is held up on its way, and comes after its repeat, or even after other changes.
TEST_F(LostReplies, AlsoWhenTheFirstSendingComesLast) {
  server::Request first;
  // Keeps the first request back instead of answering it. Line clears `loses` after this returns,
  // so the repeat no longer matches and reaches the server. The empty reply is dropped by Line.
  line.server = [&](const server::Request& request) {
    if (request.path != line.loses) return game->answer(request);
    first = request;
    return server::Reply{};
  };
  for (const Wish& wish : wishes) {
    if (wish.kind == Wish::Reads) continue;
    SCOPED_TRACE(wish.endpoint);
    const std::string body = prepare(wish);
    line.lose(std::string(wish.path));
    const netSequence sequence = wish.send(body, this, [](auto&) { return true; });
    frame();
    time.now += bsNetClient::WWW_TIMEOUT_SEC + 1;
    for (int frames = 0; frames < 5; ++frames) frame();
    screen.close();
    finish(sequence);
    EXPECT_EQ(sequence.Result(), netSequence::SUCCESS);
    // Compared by address further down, so a room that was closed, or another opened, shows up
    // even though the records say nothing of it.
    const auto open = rooms();
    // The late request arrives twice: right after its repeat, and again after five other changes,
    // PlayerStatus with 0 to 4. The server thus has to recognise it when it is no longer the
    // latest.
    for (const std::uint8_t others : {0, 5}) {
      for (std::uint8_t other = 0; other < others; ++other) finish(netSeqPlayerStatus({1, other}, nullptr));
      // Takes the other changes into `done`, so that the comparison below sees the late request
      // alone.
      letTimeWork();
      game->answer(first);
      EXPECT_THAT(differences(done, deeds()), IsEmpty()) << "it was done again";
      EXPECT_EQ(rooms(), open) << "it has ended a match";
    }
    while (!screen.dialogs.empty()) screen.close();
  }
}

// Perhaps they play on two devices.
TEST_F(LostReplies, ALoginInTheMiddleOfTheGameTellsWhatHasChanged) {
  ask<netSeqAuth>();
  load();
  // Alters the records behind the game's back, as another device would. The game still shows its
  // errands and the old sum.
  game->change(player_id, [](Call& call) {
    call.player.u_request.clear();
    call.player.u_status.dovin += 500;
  });
  // Without a session the next request forces a login, and that is what brings the news to this
  // game.
  game->endSessions();
  std::vector<int> heard;
  const netSeqRequestResult errand(
      {2}, {this, [&](const auto& reply) { return heard.push_back(reply.StatusCode()), true; }});
  for (int frames = 0; frames < 30; ++frames) frame();
  screen.close();
  EXPECT_THAT(heard, ElementsAre(444)) << "its pay was collected on the other one";
  EXPECT_EQ(gdUserData::Request().Request.size(), 0u);
  checkStore();
}

TEST_F(LostReplies, ReadingWritesNothing) {
  std::set<std::string_view> known;
  // Spends all stamina and battle points, so that they come back with time. The 200 seconds before
  // each read then give the server something to recover, and it must not store that on a read.
  game->change(player_id, [](Call& call) {
    auto& status = call.player.u_status;
    EXPECT_TRUE(server::spendStamina(status, status.stamina + status.stamina_over, call.now));
    EXPECT_TRUE(server::spendBp(call, status.bp + status.bp_over));
  });
  ask<netSeqAuth>();
  for (const Wish& wish : wishes) {
    known.insert(wish.endpoint);
    if (wish.kind != Wish::Reads) continue;
    SCOPED_TRACE(wish.endpoint);
    std::string body;
    game->change(player_id, [&](Call& call) { body = wish.ask(call); });
    // The first round may still write something, and its outcome is not judged. From the second on
    // the records have to stay as they are, recovery times included, which is why records() is
    // compared and not deeds().
    for (bool isFirst : {true, false}) {
      const auto before = records();
      time.now += 200;  // some points come back
      const netSequence sequence = wish.send(body, this, [](auto&) { return true; });
      finish(sequence);
      EXPECT_EQ(sequence.Result(), netSequence::SUCCESS);
      EXPECT_TRUE(screen.dialogs.empty());
      EXPECT_TRUE(isFirst || differences(before, records()).empty());
    }
  }
  // Whoever adds an endpoint says here whether it changes anything. Without a session there is no player for
  // whom a change could be kept, so those that come at the title tell a repeat by themselves.
  for (const auto& step : server::answering::steps())
    if (step.how == server::answering::Step::Answer && !(step.where.flags & Endpoint::WithoutCookie))
      EXPECT_TRUE(known.contains(step.endpoint)) << step.endpoint;
}

}  // namespace
