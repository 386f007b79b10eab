/*
 * Runs a refresh of the master tables from end to end, from a reply whose dates are newer than the
 * stored ones to the rows in memory and the copies on the device. The fixture's scripted server
 * puts the dates into each reply but the rows only into the one for master.json, so a plain news
 * request is enough to set a refresh going. A test fills in the rows and the status, queues
 * requests, lets frames pass, and then checks the order of requests, the order of callbacks and
 * the saved dates.
 */
#include "net/RefreshMaster.h"

#include "data/gdUserDataLocal.h"
#include "engine/base/Files.h"
#include "net/Net_test.h"
#include "protocol/Master.h"
#include "protocol/News.h"
#include "protocol/Session.h"
#include "tables/rows/M_Item.h"
#include "tables/rows/M_LoginBonusSP.h"
#include "tables/rows/M_LoginBonusSPReward.h"
#include "tables/rows/MasterInfoTable.h"

using namespace eStatusCodeTable;
using enum eStatusCodeTableBehaviorType;
using testing::ElementsAre;
using testing::Pair;

namespace {

// Succeeded heeds the two dates only when both are there. They are later than the 2000-01-01 of a
// default MasterUpdate, so a first news reply calls for a refresh.
const std::string dates =
    R"("master_max_update":"2026-02-01 00:00:00","master_max_opdate":"2026-02-02 00:00:00")";

struct RefreshMasterTest : NetTest {
  RefreshMasterTest() {
    tables().MasterInfo.AddParams(
        {{0, 0, "", "none", ""},
         {3, 0, "m_loginbonus_sp", "M_LoginBonusSP", "LoginBonusSP"},
         {4, 0, "m_loginbonus_sp_reward", "M_LoginBonusSPReward", "LoginBonusSPReward"},
         {28, 0, "m_item", "M_Item", "Item"}});
    tables().Item.AddParams({{4}, {5}});
    server.answer = [this](const HttpRequest& request) {
      // The search result is used at once, so a request must carry this header to be answered
      // here.
      updates.push_back(
          std::ranges::find(request.headers, "X-Master-Max-Update", &HttpHeaders::value_type::first)->second);
      const bool isMaster = request.url.ends_with("master.json");
      return ScriptedHttp::json("{" + dates + (isMaster ? master : "") + "}", isMaster ? status : 200);
    };
  }
  static gdTable& tables() { return *gdTable::Instance(); }
  auto note(const char* name) {
    // By returning true the callback counts as having handled the reply; Close then ends the
    // request as SUCCESS.
    return [this, name](const BaseResultProtocol& reply) {
      return ended.emplace_back(name, reply.StatusCode()), true;
    };
  }

  // Must begin with a comma unless it is empty, because it is put straight behind the dates.
  std::string master;  // what the master reply has beside the dates
  int status = 200;
  std::vector<std::string> updates;  // the dates that the requests carried
  std::vector<std::pair<std::string, int>> ended;
};

}  // namespace

TEST_F(RefreshMasterTest, BringsTheTablesUpToDateBeforeAnybodyHearsOfIt) {
  master = R"(,"date":"2026-03-01 00:00:00","url_store":"https://store","m_item":[{"item_id":6,"name":"new"}],
    "delete_list":[{"table_name":"m_item","pk_value":4},{"table_name":"m_unknown","pk_value":4}],
    "m_loginbonus_sp":[{"sp_loginbonus_id":7,"m_loginbonus_sp_reward":[{"sp_loginbonus_reward_id":8}]}])";
  netSeqNewsList({this, [&](const NewsListResultProtocol&) {
                    EXPECT_NE(tables().Item.Item(6), nullptr);
                    // Notes a fresh reply in place of the one received, which is why news appears
                    // below with 0 and not 200.
                    return note("news")(BaseResultProtocol());
                  }});
  netSeqAuth({this, note("login")});  // starts no refresh itself
  frames(30);
  netSeqNewsList({this, note("later")});
  frames(30);
  EXPECT_THAT(server.seen,
              ElementsAre("news/list.json", "base/auth.json", "base/master.json", "news/list.json"));
  // The news reply arrives first but is held until the tables are in, so the login, queued second,
  // is heard before it.
  EXPECT_THAT(ended, ElementsAre(Pair("login", 200), Pair("news", 0), Pair("later", 200)));
  EXPECT_THAT(updates, ElementsAre("2000-01-01 00:00:00", "2000-01-01 00:00:00", "2000-01-01 00:00:00",
                                   "2026-02-01 00:00:00"));
  EXPECT_EQ(gdUserData::UrlStore(), "https://store");

  // The next start finds it on the device.
  gdTable later;
  // The path is built from the type's name, which stands in the entry, so each table is looked up
  // in All() by its address.
  for (auto* table :
       {static_cast<Table::AnyTable*>(&later.Item), static_cast<Table::AnyTable*>(&later.LoginBonusSP),
        static_cast<Table::AnyTable*>(&later.LoginBonusSPReward)})
    for (auto& entry : later.All())
      if (&entry.table == table) table->LoadBinary(readBytes(gdTable::GetPath(entry.type, false)).value());
  EXPECT_EQ(later.Item.Item(4), nullptr);
  EXPECT_NE(later.Item.Item(5), nullptr);
  EXPECT_EQ(later.Item.Item(6)->name, "new");
  EXPECT_NE(later.LoginBonusSP.Item(7), nullptr);
  EXPECT_EQ(later.LoginBonusSPReward.Count(), 1);
  gdUserDataLocal local;
  local.Load();
  EXPECT_EQ(local.MasterUpdateInfo.opdate, DateTime::of(2026, 2, 2));
  EXPECT_EQ(local.MasterUpdateInfo.getdate, DateTime::of(2026, 3, 1));
}

TEST_F(RefreshMasterTest, AsksOnlyOnce) {
  // Without rows; with rows that don't fit, of which the server is asked again after the next start.
  for (auto& [rows, saved] : {std::pair(R"(,"m_item":[{"item_id":"x"}])", false), std::pair("", true)}) {
    manager().Clear();
    server.seen.clear();
    master = rows;
    for (int i = 0; i < 3; ++i) {
      netSeqNewsList({this, note("news")});
      frames(30);
    }
    EXPECT_EQ(std::ranges::count(server.seen, "base/master.json"), 1);
    EXPECT_EQ(gdUserData::Local().MasterUpdateInfo.update == DateTime::of(2026, 2, 1), saved);
  }
  EXPECT_EQ(ended.size(), 6u);
}

TEST_F(RefreshMasterTest, ItsFailureKeepsNobodyWaiting) {
  const auto file = device.dataFolder / "System/MasterUpdate.dat";  // can't be written
  // A folder that isn't empty takes the file's place, so the dates can't be saved; the request
  // must end with 200 all the same.
  std::filesystem::create_directories(file / "in the way");
  netSeqMaster({this, note("master")});
  frames(30);
  EXPECT_THAT(ended, ElementsAre(Pair("master", 200)));
  ended.clear();
  manager().Clear();
  // Back to the dates of 2000, so that the next news reply calls for a refresh again.
  gdUserData::Local().MasterUpdateInfo = {};

  setBehavior(500, APP_EXIT);
  status = 500;
  netSeqNewsList({this, note("news")});
  frames(30);
  EXPECT_EQ(screen.busy, netScreen::Busy::Waiting);
  EXPECT_THAT(ended, ElementsAre());
  screen.close();
  EXPECT_THAT(screen.left, ElementsAre(bsScene::TITLE));
  // The news had a good reply of its own, so it hears 200 although the refresh it waited for ended
  // with 500.
  EXPECT_THAT(ended, ElementsAre(Pair("news", 200)));

  ended.clear();
  netSeqNewsList({this, note("news")});
  frames(1);  // the refresh waits in the queue
  // Clearing drops the queued refresh, and Answer hands out the held replies on this way too.
  manager().Clear();
  frames(30);
  EXPECT_THAT(ended, ElementsAre(Pair("news", 200)));
}

TEST_F(RefreshMasterTest, TheStoreOfANewerVersionIsKnown) {
  setBehavior(SC_RequiredNewestVersion, TO_STORE);
  master = R"(,"url_store":"https://newer","m_item":[{"item_id":6}])";
  status = SC_RequiredNewestVersion;
  netSeqMaster sequence(nullptr);
  frames(30);
  // The address is taken even from a failed reply. The rows are not, since Send leaves through
  // Failed before it reaches RefreshMaster.
  EXPECT_EQ(gdUserData::UrlStore(), "https://newer");
  EXPECT_EQ(tables().Item.Item(6), nullptr);
}

TEST_F(RefreshMasterTest, SkipsANullTable) {
  master = R"(,"m_item":null)";
  netSeqMaster sequence(nullptr);
  frames(30);
  // A null leaves both rows alone and writes no copy, yet the date moves on, so the tables aren't
  // asked for again.
  EXPECT_EQ(tables().Item.Count(), 2);
  EXPECT_FALSE(readBytes(gdTable::GetPath("M_Item", false)));
  EXPECT_EQ(gdUserData::Local().MasterUpdateInfo.update, DateTime::of(2026, 2, 1));
}

TEST_F(RefreshMasterTest, AsksForAllWhenACopyIsBroken) {
  const auto newest = DateTime::of(2026, 2, 1);
  for (const bool broken : {false, true}) {
    gdUserData::Local().MasterUpdateInfo.update = newest;
    const std::string copy = gdTable::GetPath("M_Item", false);
    createFolders(std::filesystem::path(copy).parent_path());
    tables().Item.SaveBinary(copy);
    if (broken) writeFile(copy, "broken");
    LoadRefreshedTables();
    EXPECT_EQ(gdUserData::Local().MasterUpdateInfo.update == newest, !broken);
  }
}
