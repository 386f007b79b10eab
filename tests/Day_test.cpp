/*
 * Plays a player's life through the client's own requests, answered in the same process by the
 * server's code, and compares the client's data with a fresh load after most steps. `LifeTest`
 * routes each HTTP request into the dispatcher. `request` sends one and waits for its reply;
 * `live` does so too, then wipes the data, loads the player anew and compares what `carried` lists
 * from both. The steps of the test build on each other, so their order matters: a mission's result
 * needs its start.
 */
#include "data/gdGiftBox.h"
#include "data/gdItem.h"
#include "data/gdMission.h"
#include "data/gdParty.h"
#include "data/gdPvP.h"
#include "data/gdRequest.h"
#include "data/gdSpCard.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataGuild.h"
#include "data/gdUserDataUnit.h"
#include "data/gdUserGeneral.h"
#include "engine/base/Text.h"
#include "engine/data/Json.h"
#include "entities/gdEquipment.h"
#include "entities/gdInchip.h"
#include "entities/gdSkillBlock.h"
#include "net/Net_test.h"
#include "protocol/Account.h"
#include "protocol/Avatar.h"
#include "protocol/Box.h"
#include "protocol/Equip.h"
#include "protocol/Home.h"
#include "protocol/Inventory.h"
#include "protocol/Mission.h"
#include "protocol/MissionStart.h"
#include "protocol/Session.h"
#include "protocol/Unit.h"
#include "server/Dispatcher.h"
#include "server/World_test.h"

using namespace eStatusCodeTable;
using Data = gdUserData;

namespace {

// A life against the game's own server, without a network between them: time stands still but for the frames.
struct LifeTest : NetTest {
  LifeTest() {
    TestWorld::fill(*gdTable::Instance());
    bsSceneManager::Instance()->Current = bsScene::TITLE;
    server.answer = [this](const HttpRequest& asked) {
      ::server::Request request{asked.url.substr(asked.url.find("/api/") + 1), {}, asked.post.value_or("")};
      for (const auto& [name, value] : asked.headers) request.headers[lowerCase(name)] = value;
      const ::server::Reply reply = game.answer(request);
      auto answer = ScriptedHttp::json(reply.body, reply.status);
      if (!reply.cookie.empty()) answer.headers.emplace_back("Set-Cookie", reply.cookie);
      return answer;
    };
  }

  template <class Sequence>
  void request(auto... sent) {
    // Stays 0 when no reply comes within the 100 frames, so the check below fails then as well.
    int status = 0;
    const Sequence sequence(sent..., {this, [&](const BaseResultProtocol& reply) {
                                        status = reply.StatusCode();
                                        return true;
                                      }});
    for (int wait = 0; wait < 100 && !sequence.IsFinish(); ++wait) frames(1);
    ASSERT_EQ(status, SC_OK) << server.seen.back();
  }

  // What is taken over step by step has to be what a fresh load of the player brings.
  template <class Sequence>
  void live(auto... sent) {
    request<Sequence>(sent...);
    // Taken now, since the load below adds its own request to `seen`.
    const std::string step = server.seen.back();
    // A full copy: the wipe below would otherwise lose the data that the next steps build on.
    const gdUserData kept = *Data::Instance();
    *Data::Instance() = gdUserData();
    request<netSeqPlayer>();
    const std::set<std::string> fresh = carried();
    // Compared on its own with a tolerance of 1, because it can move with the clock while the
    // load's frames pass; `carried` leaves it out.
    const double next = Data::General().StaminaNow().next;
    *Data::Instance() = kept;
    const std::set<std::string> known = carried();
    EXPECT_NEAR(Data::General().StaminaNow().next, next, 1) << step;
    std::vector<std::string> differences;
    // Needs both ranges sorted, which `std::set` ensures. An entry that differs shows up twice,
    // once as the client had it and once as the load brought it: a count of 3 against 2 gives two
    // lines.
    std::ranges::set_symmetric_difference(known, fresh, std::back_inserter(differences));
    EXPECT_THAT(differences, testing::IsEmpty()) << step;
  }

  // All that a load of the player carries, in any order.
  static std::set<std::string> carried() {
    std::set<std::string> all;
    auto add = [&](const char* name, const auto&... values) {
      // One line of text for each entry: the name, then each value as JSON after a space, such as
      // `points 10 50 5`.
      std::string line = name;
      ((line += " " + toJson(values)), ...);
      all.insert(std::move(line));
    };
    for (const auto& piece : Data::Equipment().Equipment) add("equipment", piece);
    for (const auto& unit : Data::Unit().Character) add("unit", unit);
    for (const auto& chip : Data::Inchip().QelInchip) add("chip", chip);
    for (const auto& block : Data::SkillBlock().SkillBlockList()) add("block", block);
    for (const auto& mission : Data::Mission().Mission) add("mission", mission);
    for (const auto& away : Data::Request().Request) add("request", away);
    for (const auto& arena : Data::PvP().UPvP) add("arena", arena);
    for (const auto& party : Data::Party().PartyList) add("party", bsNetResCommonUParty(party));
    // A stock that is used up may remain as a row with 0 on one side and be absent on the other,
    // so it isn't listed.
    for (const auto& item : Data::Item().Item)
      if (item.num) add("item", item);
    for (const auto& code : Data::Code().Code)
      if (code.num) add("code", code);
    for (const auto& card : Data::SpCard().SpCards)
      if (card.num) add("card", card);
    for (const auto& a : Data::Avatar().Character) {
      add("avatar", a.avatar_no, a.avatar_config.name, a.lv, a.exp, a.pt_basic, a.pt_qel, a.btl_power,
          a.am_no_single, a.getAdjusted_HP(), a.getAdjusted().Power, a.getAdjusted_Qel().Enhance,
          a.equipment_id, a.sub_equipment_id, a.appearance_equipment_id);
      // `am_no` counts from 1. Each block gets its own line with its position, so a block that was
      // moved shows as a difference.
      for (int am_no = 1; am_no <= 3; ++am_no)
        for (const auto& block : a.AuraMemory(am_no)->contents)
          add("placed", a.avatar_no, am_no, block.skillblock_id, block.pos_x, block.pos_y);
    }
    const gdUserGeneral& g = Data::General();
    add("player", g.PlayerName(), g.PublicID, g.TransferCode, g.PlayerRank(), g.Exp(), g.Dovin(),
        g.RovarCoin(), g.CardTicket(), g.FreeDia(), g.PurchaseDia(), g.TimeGroup(), g.AvatarRange(),
        g.EquipmentHolderMax());
    add("tutorial", g.TutorialInit(), g.TutorialScene(), g.TutorialStep());
    add("points", g.StaminaNow().now, g.StaminaNow().max, g.BpNow().now);
    add("party", Data::Party().ActivePartyId, Data::Guild().PartyGvG, Data::Guild().GuildId());
    return all;
  }

  ::server::World world{{}, TestWorld::fill, TestWorld::content(), 1};
  ::server::Dispatcher game{world, [this] { return time.localTime(); }};
};

}  // namespace

TEST_F(LifeTest, TheDataAreAlwaysThoseOfTheServer) {
  // These three use `request`, since there is no player to compare until the last of them has
  // loaded one.
  request<netSeqRegist>(RegistRequestBody{"ナギ", clock.localTime()});
  request<netSeqAuth>();
  request<netSeqPlayer>();
  live<netSeqPlayerTutorial>(PlayerTutorialRequestBody{30, 5, 1});
  live<netSeqBaseDate>();
  live<netSeqAvatarCreate>(
      AvatarCreateRequestBody{.avatar_no = 1, .avatar_qel_type_id = 1, .equip_id1 = 2, .equip_id3 = 6});
  live<netSeqAvatarCreate>(
      AvatarCreateRequestBody{.avatar_no = 2, .avatar_qel_type_id = 1, .equip_id1 = 2, .equip_id3 = 6});
  live<netSeqAvatarName>(AvatarNameRequestBody{2, "ソラ"});
  live<netSeqUnitParty>(UnitPartyRequestBody{2, {{1, 1, 1, 2, 3, 4, 0}, {2, 2, 4, 3, 2, 1, 1}}});

  live<netSeqMissionStart>(
      MissionStartRequestBody{.mission_id = 11, .difficulty = 1, .party_id = 1, .consume_type = 1});
  EXPECT_TRUE(Data::HasSuspendData());
  // The server reads the same `time`, so the mission has lasted a while for it too when the result
  // comes.
  time.now += 500;
  live<netSeqMissionResult>(MissionResultRequestBody{
      .mission_id = 11, .difficulty = 1, .assessment_rank = 5, .wave_assessment_list = {{111, 5}, {112, 5}}});
  EXPECT_EQ(Data::Mission().GetMission(11, 1)->max_clear_rank, EMissionClearRank::eRankS);

  live<netSeqUnitGrowth>(UnitGrowthRequestBody{1, {{101, 2}}});
  live<netSeqAvatarStatusgrowth>(AvatarStatusgrowthRequestBody{.avatar_no = 1, .inc_pow = 2});
  const std::uint64_t sword = Data::Avatar().GetAvatar(2)->equipment_id[gdEquipIndex::eWeapon];
  live<netSeqAvatarEquip>(AvatarEquipRequestBody{.avatar_no = 2, .division = 1});
  live<netSeqEquipSale>(EquipSaleRequestBody{{sword}});
  // The whole stock is sold, so the count of 0 that `carried` passes over is met here.
  live<netSeqItemSale>(ItemSaleRequestBody{101, Data::Item().GetItem(101)->num});
  live<netSeqUnitParty>(UnitPartyRequestBody{1, {{2, 1, 4, 3, 0, 0, 0}}});
  live<netSeqAvatarDelete>(AvatarDeleteRequestBody{2});

  live<netSeqBoxList>();
  // Makes sure of an entry, as the next step takes the first one from the list just loaded.
  ASSERT_FALSE(Data::GiftBox().Box.empty());
  live<netSeqBoxGet>(BoxGetRequestBody{0, {Data::GiftBox().Box[0].box_no}});
}
