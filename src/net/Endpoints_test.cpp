/*
 * Covers endpoints with handling of their own: the date of a registration, the start and result of
 * a mission, and the guild's home. The first calls `write` directly; the others send a request to
 * a scripted server and look at the player's data or the reply afterwards.
 */
#include "data/Received.h"
#include "data/gdMission.h"
#include "data/gdSuspendPreStaticData.h"
#include "data/gdUserDataUnit.h"
#include "data/gdUserGeneral.h"
#include "net/Net_test.h"
#include "protocol/Guild.h"
#include "protocol/Mission.h"
#include "protocol/MissionStart.h"
#include "protocol/Session.h"

using namespace eStatusCodeTable;

using EndpointsTest = NetTest;

// Those that differ from the others.

TEST(Endpoints, RegistersInJapansTime) {
  // With both clocks equal the zone is 0, so just the nine hours are added: 00:30 becomes 09:30.
  struct Greenwich : SteppedTime {
    DateTime universalTime() override { return localTime(); }
  } time;
  Clock clock(time);
  const RegistRequestBody sent{"ナギ", DateTime::of(2026, 1, 1, 0, 30)};
  bsJsonForm form;
  RegistExchange::receiver.write(&sent, form);
  EXPECT_EQ(form.PopForm(), R"({"player_name":"ナギ","regist_date":"2026-01-01 09:30:00"})");
}

TEST_F(EndpointsTest, AMissionsStartIsKept) {
  setBehavior(SC_StaminaShortage, eStatusCodeTableBehaviorType::ERROR_THROUGH);
  const std::string more = R"({"u_status":{"stamina":7},"master_url":"http://master"})";
  server.answer = [&](auto&) { return ScriptedHttp::json(more, SC_StaminaShortage); };
  // Nobody listens for this reply, yet `failed` has to take over the stamina of 7 from it.
  netSeqMissionStart({.mission_id = 12}, nullptr);
  frames(3);
  EXPECT_EQ(gdUserData::General().Stamina(), 7u);
  EXPECT_FALSE(gdUserData::HasSuspendData());

  server.answer = [&](auto&) { return ScriptedHttp::json(more); };
  // The last step before the limit in `startMission`, and the limit itself.
  for (int tutorial : {29, 30}) {
    gdUserData::General().UpdateTutorial(static_cast<std::uint8_t>(tutorial), 0, 0);
    bool kept = false;
    // Looked up inside the callback, to show that the start is already saved when the screen hears
    // of the reply.
    netSeqMissionStart({.mission_id = 12},
                       {this, [&](auto&) { return kept = gdUserData::GetSuspendPreStaticData(); }});
    frames(3);
    EXPECT_EQ(kept, tutorial == 30) << "not before the end of the first tutorial";
  }
  EXPECT_EQ(gdUserData::GetSuspendPreStaticData()->request.mission_id, 12);
  EXPECT_EQ(gdUserData::GetSuspendPreStaticData()->response.body.master_url, "http://master");
}

TEST_F(EndpointsTest, AResultThatFailsLeavesNoneFromTheLastTime) {
  // One leftover for each part: `forgetAwakened` clears the first, `forgetMission` itself the
  // second.
  gdUserData::Unit().AwakeList.emplace_back();
  gdUserData::Mission().MissionResult.m_mission_treasure.emplace_back();
  server.answer = [](auto&) { return ScriptedHttp::json("{}", SC_BadRequest); };
  netSeqMissionResult(MissionResultRequestBody{}, nullptr);
  // No frame has been run since the request, so this is the work of `forget` and not of the reply.
  EXPECT_TRUE(gdUserData::Unit().AwakeList.empty());
  EXPECT_TRUE(gdUserData::Mission().MissionResult.m_mission_treasure.empty());
}

TEST_F(EndpointsTest, AnUnreadableGuildIsNone) {
  server.answer = [](auto&) { return ScriptedHttp::json("<html>"); };
  int status = 0;
  netSeqGuildHome({this, [&](const GuildHomeResultProtocol& reply) {
                     status = reply.StatusCode();
                     // The guild is missing, while the list of players is there but empty, as
                     // `read` fills it in after a failure.
                     return !reply.body.mg_gvg_guild && reply.body.mg_gvg_guild_player->empty();
                   }});
  frames(3);
  screen.close();
  EXPECT_EQ(status, SC_EXCEPTION);
}
