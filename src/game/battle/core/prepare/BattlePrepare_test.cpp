/*
 * Drives the preparation of battles through the `BattlePrepare` singleton and reads back what it
 * has left there. The singleton keeps its state between calls, so the order inside a test matters:
 * an early preparation gives the state against which later successes or failures are measured.
 * `FixedHttp` takes the network's place where a download has to fail in a chosen way. `Saved`
 * enters a battle, takes its two stored parts and lets a test damage either before resuming.
 */
#include <gmock/gmock.h>

#include "data/gdMission.h"
#include "data/gdOutGame.h"
#include "data/gdUserData.h"
#include "engine/data/Json.h"
#include "game/battle/core/prepare/CBattleSaveStatic.h"
#include "game/battle/core/proxy/CBattleProxy_Single.h"
#include "gvg/CGvG.h"
#include "net/Http.h"
#include "net/bsNetworkManager.h"
#include "tests/tools/Fighting.h"

using namespace btl;
using namespace testing;

namespace {

BattlePrepare& prepared() { return BattlePrepare::I(); }

// Answers every request alike, or never.
struct FixedHttp : Http, HttpTransfer {
  std::optional<HttpReply> reply;
  explicit FixedHttp(std::optional<HttpReply> always) : reply(std::move(always)) {}
  // Each transfer gets its own copy of the reply, so a caller that moves the body out of it
  // doesn't spoil the next request.
  std::unique_ptr<HttpTransfer> start(HttpRequest) override { return std::make_unique<FixedHttp>(reply); }
  HttpReply* poll() override { return reply ? &*reply : nullptr; }
};

// What the device holds of a battle that has just been entered.
struct Saved {
  CBattleSaveStatic record;
  Bytes image;

  explicit Saved(Fighting& game) {
    EXPECT_EQ(game.prepare(Fighting::missionOf(3)), std::nullopt);
    CBattleProxy_Single proxy;
    proxy.enter(prepared().GetSingleMissionID(), prepared().avatars);
    proxy.save(CBattleProxy::ESaveFlags::eAll);
    // The static part is parsed so that a test can change single fields; resume() writes it as
    // JSON again. The dynamic part stays raw bytes.
    record = *fromJson<CBattleSaveStatic>(textOf(gdUserData::GetSuspendStaticData()));
    image = gdUserData::GetSuspendDynamicData();
  }
  // This is a view into the image, so a change made through it is what resume() hands over. The
  // image must still have its full size.
  SBattleContext& state() { return *reinterpret_cast<SBattleContext*>(image.data()); }
  BattlePrepare::Failed resume() const {
    return prepared().setupSingleMission(bytesOf(toJson(record)), image);
  }
};

}  // namespace

TEST(BattlePrepare, TheMasterIsFetchedOnlyWhenTheServerNamesOne) {
  Fighting game(Fighting::withCard(3));
  const int mission = Fighting::missionOf(3);
  // The game's clock shows whether a download took place: the first preparation takes over 3
  // seconds, the second, with the master already held, under 1.
  const auto secondsFor = [&](int id) {
    const double before = Clock::get().gameTime();
    EXPECT_EQ(game.prepare(id), std::nullopt);
    return Clock::get().gameTime() - before;
  };
  EXPECT_GT(secondsFor(mission), 3);
  const std::string url = prepared().master().url;
  EXPECT_LT(secondsFor(mission), 1);
  EXPECT_EQ(prepared().master().url, url);

  // Only the first enemies stand there, but those of all waves are downloaded.
  const CBattleResourceInfo& needed = prepared().getBattleResourceInfo();
  EXPECT_GT(needed.unit_id.size(), prepared().avatars.size());
  EXPECT_THAT(needed.equip_id, Contains(prepared().avatars.front().param.equip_id[0]));
  // The 3 is the card that the game was set up with at the top of the test.
  EXPECT_THAT(needed.spcard_id, ElementsAre(3));

  // No master is passed here, so the held one serves, and the mission's number alone decides the
  // mode. Only the arena begins without fighters.
  for (const auto& [id, mode] : {std::pair{2, EBattleMode::eTutorialSingleBattle},
                                 {3, EBattleMode::eTutorialGuildBattle},
                                 {arenaMission, EBattleMode::ePvPBattle}}) {
    EXPECT_EQ(prepared().setupSingleMission({.party_id = 1}, id, {2, 5}), std::nullopt);
    EXPECT_EQ(BattleData::BattleMode, mode);
    EXPECT_EQ(prepared().avatars.empty(), id == arenaMission);
  }
}

TEST(BattlePrepare, AStartThatFailsChangesNothing) {
  Fighting game;
  const int first = Fighting::missionOf(2);
  ASSERT_EQ(game.prepare(first), std::nullopt);
  const BattlePrepare::Master held = prepared().master();
  const std::size_t fighters = prepared().avatars.size();

  // Mission 3 is started on the server but not yet prepared, so mission 2 is still what must be
  // found after every failure.
  const MissionStartRequestBody request = game.startOnServer(Fighting::missionOf(3));
  gdMissionStart start = gdUserData::Mission().MissionStart;
  // A new URL and hash force a download, which then meets the fixed reply.
  start.master_url = "http://host/newer.json", start.master_hash = "newer";
  // These are the bytes of the held master. With them the download succeeds, and the failure has
  // to come from the party or the waves.
  const HttpReply sound{.status = 200, .body = held.bytes};
  // `why` must occur in the failure's text, so a case can't pass by failing for another reason.
  const auto fails = [&](const char* why, std::optional<HttpReply> reply, const auto& asked,
                         const auto& started) {
    SCOPED_TRACE(why);
    bsNetworkManager::Instance()->http = std::make_unique<FixedHttp>(reply);
    const auto failed = game.finish(prepared().setupSingleMission(asked, started));
    EXPECT_THAT(failed, Optional(HasSubstr(why)));
    EXPECT_EQ(std::tie(prepared().master().hash, prepared().master().url), std::tie(held.hash, held.url));
    EXPECT_EQ(prepared().GetSingleMissionID(), first);
    EXPECT_EQ(prepared().avatars.size(), fighters);
  };
  fails("refused", HttpReply{.status = 200, .body = held.bytes.substr(0, held.bytes.size() / 2)}, request,
        start);
  fails("empty", HttpReply{.status = 200}, request, start);
  fails("404", HttpReply{.status = 404, .body = held.bytes}, request, start);
  fails("no route", HttpReply{.error = "no route"}, request, start);
  // Without a reply, poll() gives null for good, and only the time limit of the download ends the
  // wait.
  fails("request timeout", std::nullopt, request, start);
  fails("party", sound, MissionStartRequestBody{.party_id = 99}, start);
  // The two changes build on each other: first the last wave becomes an unknown one, then it is
  // taken off, which leaves known waves but one too few.
  start.wave_list.back() = 999'999;
  fails("missing", sound, request, start);
  start.wave_list.pop_back();
  fails("more waves", sound, request, start);

  game.enter();  // the engine still has the old master
  game.untilPlaying();
  game.untilNextTurn();
}

TEST(BattlePrepare, ASavedBattleBringsBackWhatWasChosen) {
  Fighting game;
  // These values are the opposite of the defaults in CBattleSaveStatic, so a field that isn't
  // saved would show. They must be set before `Saved` stores the battle.
  gdOutGame::Instance()->IsNormalMission = false;
  BattleData::IsAutoMode() = true, BattleData::ExitBattleNextViewId() = 12;
  const Saved saved(game);
  const gdOutGameTemp chosen = gdOutGame::Instance()->Temp;

  game.restartLoggedIn();
  // The hash can be read from the static part alone, before anything is resumed.
  EXPECT_EQ(BattlePrepare::getStaticDataMasterHash(gdUserData::GetSuspendStaticData()), saved.record.hash);
  ASSERT_EQ(saved.resume(), std::nullopt);
  const gdOutGameTemp& now = gdOutGame::Instance()->Temp;
  EXPECT_EQ(std::tie(now.area, now.stage, now.mission, now.difficult),
            std::tie(chosen.area, chosen.stage, chosen.mission, chosen.difficult));
  EXPECT_FALSE(gdOutGame::Instance()->IsNormalMission);
  EXPECT_TRUE(BattleData::IsAutoMode());
  EXPECT_EQ(BattleData::ExitBattleNextViewId(), 12);

  // Whoever starts another mission instead doesn't get this one.
  ASSERT_TRUE(prepared().dynamicData);
  ASSERT_EQ(game.prepare(Fighting::missionOf(2)), std::nullopt);
  EXPECT_FALSE(prepared().dynamicData);
}

TEST(BattlePrepare, ADamagedSaveIsNotResumed) {
  Fighting game;
  game.expectsErrors = true;
  const Saved sound(game);
  // Each entry does one kind of damage. "another mission" changes the state only, so that it
  // disagrees with the record, while "unknown mission" changes both alike, so that only the tables
  // can refuse it.
  const std::map<std::string, void (*)(Saved&)> damages{
      {"no image", [](Saved& s) { s.image.clear(); }},
      {"short", [](Saved& s) { s.image.pop_back(); }},
      {"long", [](Saved& s) { s.image.push_back(0); }},
      {"version", [](Saved& s) { ++s.state().ver; }},
      {"fighters", [](Saved& s) { s.state().avatars.avatarSize = 27; }},
      {"commands", [](Saved& s) { s.state().cmds.cmdSize = -1; }},
      {"garbled", [](Saved& s) { std::ranges::fill(std::span(s.image).subspan(8), 0xA5); }},
      {"another mission", [](Saved& s) { ++s.state().mis; }},
      {"a wave too many", [](Saved& s) { s.state().battle = 3; }},
      {"start wave", [](Saved& s) { s.record.startWave = -1; }},
      {"unknown mission", [](Saved& s) { s.record.mission_id = s.state().mis = 60'000; }},
      {"cut master", [](Saved& s) { s.record.master.resize(1000); }},
  };
  for (const auto& [name, damage] : damages) {
    // The sound save is resumed first, so dynamicData is set, and its absence below shows that the
    // refused resume has cleared it.
    ASSERT_EQ(sound.resume(), std::nullopt);
    // Damage is done to a copy, so that it doesn't add up from one round to the next.
    Saved saved = sound;
    damage(saved);
    EXPECT_NE(saved.resume(), std::nullopt) << name;
    EXPECT_FALSE(prepared().dynamicData) << name;
  }
  EXPECT_NE(prepared().setupSingleMission(bytesOf("{\"url\":"), sound.image), std::nullopt);
  EXPECT_EQ(BattlePrepare::getStaticDataMasterHash(bytesOf("{\"hash\":")), "");
}

TEST(BattlePrepare, ADeveloperEntersTheSceneWithoutAMission) {
  Fighting game;
  // Nothing has been prepared here, so the scene has to see to that itself, and the last check
  // shows that it did so without asking the server for a mission.
  game.enter();
  game.untilPlaying();
  EXPECT_THAT(Fighting::team(ETeamID::eBlue), SizeIs(5));
  EXPECT_THAT(Fighting::team(ETeamID::eRed), Not(IsEmpty()));
  EXPECT_THAT(game.asked(endpoints::MissionStart), IsEmpty());
}
