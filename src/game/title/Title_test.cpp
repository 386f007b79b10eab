/*
 * Plays the title screen from the outside: taps, typed text and answers to dialogs go in, and the
 * scene reached, the open dialog, the requests sent and the data kept are checked. A test usually
 * passes the caution screen, taps btn_title01 and answers the dialogs in the order in which the
 * login, the download or the resume opens them. Faults are set for the next request of an
 * endpoint, before the tap that causes it. Steps often build on what earlier ones in the same test
 * have left.
 */
#include <gmock/gmock.h>

#include "app/device/Device.h"
#include "app/device/UUID.h"
#include "app/device/gsLocalNotification.h"
#include "app/device/gsNotification.h"
#include "app/save/bsSaveLoad.h"
#include "assets/bundles/Download.h"
#include "assets/bundles/gdResource.h"
#include "assets/sound/SoundCategory.h"
#include "assets/sound/bsAudioManager.h"
#include "assets/sound/gsSound.h"
#include "data/gdDownloadFileInfo.h"
#include "data/gdOutGame.h"
#include "data/gdSuspendPreStaticData.h"
#include "data/gdUserData.h"
#include "data/gdUserDataLocal.h"
#include "data/gdUserGeneral.h"
#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/sound/Mixer.h"
#include "engine/ui/Widget.h"
#include "game/download/Host_test.h"
#include "net/bsNetworkManager.h"
#include "protocol/Account.h"
#include "protocol/Home.h"
#include "protocol/Master.h"
#include "protocol/Mission.h"
#include "protocol/MissionStart.h"
#include "protocol/Session.h"
#include "protocol/StatusCode.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Assetbundle.h"
#include "tables/rows/M_UnitResSet.h"
#include "tests/tools/AtTheTitle.h"
#include "tests/tools/Fighting.h"
#include "tests/tools/Peer.h"

using namespace eStatusCodeTable;
using testing::Contains;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;
using Attr = Table::eM_AssetbundleAttr;
using Fault = GameServer::Fault;

namespace {

// The server does the work but its reply is dropped, so the game must cope with a change it was
// never told of. The status stays 0, unlike in a refusal.
constexpr Fault cutOff{.reply = Fault::Drop};

std::string playerName() { return gdUserData::General().PlayerName(); }

// For tests that aren't about the caution screen or the download.
void skipToTheButtons(Playing& game) {
  // With the cache filled nothing is missing, and the login opens no download dialogs.
  Packed::fillCache();
  passCaution(game);
}

void returnToTitle(Playing& game) {
  // Home's first poll waits a second, and its indicator would take a tap on the title.
  if (bsSceneManager::Instance()->Current == bsScene::HOME) game.frames(40);
  bsSceneManager::Instance()->Request(bsScene::TITLE);
  arriveIn(game, bsScene::TITLE);
}

void waitForIdleTitle(Playing& game) {
  game.until([&] { return isIdleTitle(game); });
  EXPECT_EQ(game.dialog(), "");
}

// For a login that asks nothing: a dialog on the way would keep home from being reached.
void enter(Playing& game) {
  game.tap("btn_title01");
  arriveIn(game, bsScene::HOME);
}

// ---- the first start

void expectStamped(Playing& game, int day) {
  // The stamps count from 0: on day 1 day00/ic_sumi must be fully faded in, while day01/ic_sumi,
  // tomorrow's, must not be active.
  const std::string stamp = formatText("day{0:D2}/ic_sumi", day - 1);
  game.until([&] { return game.reaches("btn_ok") && game.find(stamp)->get<Widget>()->alpha() == 1; });
  EXPECT_FALSE(game.find(formatText("day{0:D2}/ic_sumi", day))->isActive());
  game.look(formatText("home/bonus_day_{0}", day));
  game.tap("btn_ok");
}

// One long run over three logins: a first start that registers, a restart on the same day, and a
// return to the title a day later. The later parts check what the earlier ones have changed.
TEST(Title, LeadsANewPlayerHomeAndTheNextTimeStraightThere) {
  Playing game(R"({"skip_tutorial":true})");
  game.look("title/caution");
  game.frames(4 * 30);
  EXPECT_FALSE(game.reaches("btn_title01"));
  game.until([&] { return isIdleTitle(game); }, 4 * 30);
  game.frames();
  EXPECT_THAT(Mixer::get().sounding(), ElementsAre("BGM001_MAINTHEME", EndsWith("_0601")));
  EXPECT_EQ(game.text("bg/ID/ID_number"), "0");
  game.look("title/title");

  game.tap("btn_title01");
  EXPECT_THAT(Mixer::get().sounding(), Contains(EndsWith("_0602")));
  EXPECT_THAT(game.asked(), IsEmpty()) << "the voice is heard to its end first";
  for (const char* terms : {"title/terms", "title/terms_of_the_board"}) {
    game.tap("DialogHolder/…/Toggle");
    game.look(terms);
    game.answer();
  }
  write(game, "input", "ソラ");
  game.look("title/name");
  game.answer();
  game.look("title/name_confirm");
  game.answer({Dialog::SYSTEM_INPUT_NAME_COMFIRM, {"ソラ"}});
  game.look("title/download_size");
  game.answer(Dialog::SYSTEM_FIRST_DOWNLOAD);
  arriveIn(game, bsScene::HOME);
  EXPECT_TRUE(Download::missing(Attr::FIRST_DOWNLOAD | Attr::SECOND_DOWNLOAD).empty());
  EXPECT_EQ(bsAudioManager::AcfState(), bsAudioManager::ACFState_AB);
  const std::uint64_t id = gdUserData::General().PublicID;

  game.until([&] { return bool(game.find("text_icon")); });
  game.frames(25);
  // The gift count is read before and after the bonus: 11 when it appears, 12 by the time it can
  // be closed.
  EXPECT_EQ(game.text("btn_gift_box"), "プレゼント 11");
  game.look("home/bonus_normal");
  game.until([&] { return game.reaches("btn_ok"); });
  EXPECT_EQ(game.text("btn_gift_box"), "プレゼント 12");
  expectStamped(game, 1);

  // Opens the first news item alone, so that after the restart its mark is gone and the second
  // one's is still there.
  game.tap("btn_news");
  game.tap("gift_news_list_000/…/menu_btn");
  game.back();
  game.tap("anchor/btn_menu");
  game.drag("btn_icon_arena", {-400, 0});
  game.tap("btn_icon_account");
  game.tap("main_window/bg");
  game.tap("DialogHolder/…/input");
  // The cursor goes behind ソラ, so that ミ makes it ソラミ, the name expected after the restart.
  game.key("End");
  game.type("ミ");
  game.answer();
  game.answer();
  game.back();
  game.tap("config_btn");
  game.tap("anchor_bgm_win/…/option_config_btn_off");
  game.tap("comp_btn");

  game.restart();
  passCaution(game);
  // The id is shown with separators: 1234567 would read 1,234,567.
  EXPECT_EQ(game.text("bg/ID/ID_number"), formatText("{0:#,0}", id));
  bool clearsNotices = false;
  Device::get().clearNotices = [&] { clearsNotices = true; };
  enter(game);
  EXPECT_TRUE(clearsNotices);
  // The bonus comes once a day, so a second login on the same day must open no dialog in these 90
  // frames.
  game.frames(3 * 30);
  EXPECT_EQ(game.dialog(), "");
  EXPECT_EQ(game.text("user/name"), "ソラミ");
  EXPECT_FALSE(gsSound::IsOptionBGM());
  game.tap("btn_news");
  EXPECT_FALSE(game.find("gift_news_list_000/…/label_new")->isActive());
  EXPECT_TRUE(game.find("gift_news_list_001/…/label_new")->isActiveInTree());

  // A return has no caution screen, and the voice is now that of the downloaded sheet.
  returnToTitle(game);
  game.until([&] { return isIdleTitle(game); }, 30);
  game.frames();
  EXPECT_THAT(Mixer::get().sounding(), Contains("TitleCall"));
  game.pass(TimeSpan::minutes(24 * 60));
  enter(game);
  expectStamped(game, 2);
  EXPECT_EQ(game.asked(endpoints::Regist).size(), 1u);
}

// A No must change nothing. The yes puts the options back to their defaults, seen in the music
// being on again after a restart, but keeps the account.
TEST(Title, ClearsTheCacheAfterAsking) {
  Playing game(Newcomer);
  gdUserData::Local().OptionInfo.bgm = false;
  gdUserData::Local().SaveOption();
  returnToTitle(game);
  passCaution(game);
  game.tap("btn00_l");
  game.look("title/cache_clear");
  game.answer(Dialog::SYSTEM_CACHE_CLEAR, Playing::No);
  EXPECT_FALSE(gdUserData::Local().OptionInfo.bgm);
  game.tap("btn00_l");
  game.answer(Dialog::SYSTEM_CACHE_CLEAR);
  game.look("title/cache_cleared");
  game.answer(Dialog::SYSTEM_CACHE_CLEAR_COMPLETION);

  game.restart();
  EXPECT_TRUE(gdUserData::Local().OptionInfo.bgm);
  passCaution(game);
  enter(game);  // with the same account and the same bundles
  EXPECT_EQ(playerName(), "ナギ");
}

// The back key offers to quit only before the first tap on the start. Afterwards it opens nothing,
// even though the login was cancelled and the title is idle again.
TEST(Title, AsksWhetherToQuitUntilTheStartIsTapped) {
  Playing game;
  skipToTheButtons(game);
  game.back();
  game.look("title/quit");
  game.answer(Dialog::SYSTEM_GAME_END, Playing::No);

  game.tap("btn_title01");
  game.answer(Playing::No);  // the terms
  waitForIdleTitle(game);
  game.back();
  EXPECT_EQ(game.dialog(), "");
}

// ---- logins that fail

TEST(Title, IsIdleAgainAfterEachStepThatFails) {
  Playing game(Newcomer);
  returnToTitle(game);
  passCaution(game);
  // Four requests with three faults each give 12 failed logins. The steps stand in the order in
  // which NetworkProgEnum() sends them, so a later one is reached only if the former succeed.
  for (const Endpoint* step :
       {&endpoints::Master, &endpoints::Auth, &endpoints::Player, &endpoints::BaseDate})
    for (const Fault fault : {Fault{.status = SC_ExceedItemLimit}, Fault{.status = SC_Forbidden}, cutOff}) {
      SCOPED_TRACE(formatText("{0} {1}", step->path, fault.status));
      // Meant for one request only: the second tap of the round gets through and shows that
      // nothing of the failure has stayed behind.
      game.failNext(*step, fault);
      game.tap("btn_title01");
      game.answer();
      game.frames(40);  // some errors load a fresh title
      waitForIdleTitle(game);
      game.tap("btn_title01");
      game.until([] { return bsSceneManager::Instance()->Next == bsScene::HOME; });
      returnToTitle(game);
    }
}

TEST(Title, RegistersNobodyWhoCancelsOrIsRefused) {
  Playing game;
  skipToTheButtons(game);
  const std::function<void()> steps[] = {[&] { agree(game); }, [&] { agree(game); },
                                         [&] { write(game, "input", "ソラ"), game.answer(); }};
  // Round done takes that many steps and cancels the next: 0 the first terms, 1 the second, 2 the
  // name, 3 its confirmation. Hence <=, for four rounds over three steps.
  for (std::size_t done = 0; done <= std::size(steps); ++done) {
    game.tap("btn_title01");
    for (const auto& step : std::span(steps, done)) step();
    game.answer(Playing::No);
    waitForIdleTitle(game);
  }
  EXPECT_THAT(game.asked(endpoints::Regist), IsEmpty());

  // The one that is cut off has arrived, so that the next tap needs no name.
  for (const Fault fault : {Fault{.status = SC_ContainedNgwordPlayerName}, cutOff}) {
    // The refused name leaves no player. The cut-off one does, so enter() gets home without terms
    // or a name and finds ソラ.
    game.failNext(endpoints::Regist, fault);
    game.tap("btn_title01");
    introduce(game, "ソラ");
    game.look(fault.status ? "title/name_refused" : "title/no_connection");
    game.answer();
    game.frames(40);
    waitForIdleTitle(game);
  }
  enter(game);
  EXPECT_EQ(playerName(), "ソラ");
}

// ---- other devices

TEST(Title, LetsThePlayerChooseBetweenSaveData) {
  // Yes takes the player of the backup id, ウミ. No keeps ナギ where this installation is registered,
  // and otherwise starts a new player, who has to be introduced as ソラ.
  const struct {
    bool isRegistered;
    int dialog;
    Playing::Reply reply;
    std::string name;
  } cases[] = {
      {true, Dialog::SYSTEM_SAVEDATA_PLAYER_SELECT, Playing::No, "ナギ"},
      {true, Dialog::SYSTEM_SAVEDATA_PLAYER_SELECT, Playing::Yes, "ウミ"},
      {false, Dialog::SYSTEM_SAVEDATA_CONTINUE_SELECT, Playing::No, "ソラ"},
      {false, Dialog::SYSTEM_SAVEDATA_CONTINUE_SELECT, Playing::Yes, "ウミ"},
  };
  for (const auto& [isRegistered, dialog, reply, name] : cases) {
    Playing game;
    skipToTheButtons(game);
    if (isRegistered) game.server().addPlayer(UUID::Identifier(), "ナギ");
    Peer former(game.server().address(), "former");
    former.backupId = Device::get().backupId = "backup";
    former.ask<netSeqRegist>({"ウミ"});

    game.tap("btn_title01");
    game.until([&] { return !game.dialog().empty(); });
    game.look(isRegistered ? "title/save_data_both" : "title/save_data_backup");
    EXPECT_THAT(game.dialog(), testing::ContainsRegex("ウミ\nランク 1.*2026/01/01"));
    game.answer(dialog, reply);
    if (name == "ソラ") introduce(game, name);
    arriveIn(game, bsScene::HOME);
    EXPECT_EQ(playerName(), name);
  }
}

TEST(Title, TellsTheServerOfANewBackupIdOnceThePlayerHasAllowedIt) {
  Playing game;
  skipToTheButtons(game);
  // The same installation registers with the backup id "old", while the device now gives "new", so
  // that the authentication answers with SC_BackupIDChanged.
  Peer before(game.server().address(), UUID::Identifier());
  before.backupId = "old";
  before.ask<netSeqRegist>({"ウミ"});
  Device::get().backupId = "new";
  Device::get().hasSim = true;
  Device::get().askPhonePermission = [](auto&, auto&) { return true; };

  game.tap("btn_title01");
  // The login has to wait in sendBackupId() while the permission is being asked, so nothing goes
  // out before the answer.
  game.frames(120);
  EXPECT_THAT(game.asked(), IsEmpty());
  Device::get().permissionAnswered("PhonePermission_GRANTED");
  game.until([&] { return !game.dialog().empty(); });
  game.look("title/save_data_changed");
  game.answer(Dialog::SYSTEM_SAVEDATA_CHANGE);
  arriveIn(game, bsScene::HOME);
}

// The numbers are read off the first device's account dialog.
struct Transfer : testing::Test {
  Playing game{Veteran, View::UIOptionView};
  std::string id, code;

  Transfer() {
    game.tap("takeover_btn");
    id = game.text("open_id/Label"), code = game.text("take_over/Label");
    game.restart("second");
    skipToTheButtons(game);
  }
};

TEST_F(Transfer, MovesThePlayerWithTheRightCodeOnly) {
  game.tap("btn00_r");
  game.look("title/transfer_empty");
  write(game, "open_id", id);
  write(game, "take_over", code.substr(1));
  game.answer();
  EXPECT_THAT(game.dialog(), HasSubstr(code.substr(1))) << "the code is too short";
  game.back();
  // As long as a real id but not a valid one; it is turned away before anything is sent to
  // TransferConfirm.
  askForTransfer(game, "-" + id.substr(1), code);
  game.look("title/transfer_bad_id");
  game.answer(Dialog::SYSTEM_INPUT_PUBLICID_ERROR);
  EXPECT_THAT(game.asked(endpoints::TransferConfirm), IsEmpty());

  askForTransfer(game, id, "AAAABBBBCCCCDDDD");
  EXPECT_THAT(game.dialog(), HasSubstr("引きつぎコードが見つかりませんでした"));
  game.look("title/transfer_bad_code");
  game.answer();
  askForTransfer(game, id, code);
  game.look("title/transfer_confirm");
  game.answer({Dialog::SYSTEM_INHERITING_FINAL_COMFIRM, {"ナギ", "*", "2026/01/01"}}, Playing::No);
  EXPECT_THAT(game.asked(endpoints::TransferInput), IsEmpty());

  // A battle left on this device isn't that of the player who arrives, and must be gone after the
  // transfer.
  gdUserData::Local().Suspend.SavePreStaticData({});
  // A full-width space in front, lower case and a space behind must all be accepted.
  askForTransfer(game, id, "　" + lowerCase(code) + " ");
  game.answer(Dialog::SYSTEM_INHERITING_FINAL_COMFIRM);
  game.look("title/transfer_done");
  game.answer(Dialog::SYSTEM_INHERITING_COMPLETION);
  game.until([&] { return !game.asked(endpoints::TransferInput).empty() && playerName() == "ナギ"; });
  EXPECT_FALSE(gdUserData::HasSuspendData());

  game.restart("first");
  passCaution(game);
  game.tap("btn_title01");
  agree(game);  // nobody is known there any more
}

TEST_F(Transfer, HasMovedThePlayerWhenTheLastReplyIsLost) {
  // Somebody else has played here, and left a battle.
  gdUserData::Local().UserDataInfo.PublicID = 1;
  gdUserData::Local().Suspend.SavePreStaticData({});
  // The server moves the player, but the device isn't told and keeps its battle. The next login
  // gets ナギ, whose id differs from 1, and clears it; with a former id of 0 nothing would be
  // compared.
  game.failNext(endpoints::TransferInput, cutOff);
  askForTransfer(game, id, code);
  game.answer(Dialog::SYSTEM_INHERITING_FINAL_COMFIRM);
  game.answer();
  game.frames(40);
  waitForIdleTitle(game);
  game.tap("btn_title01");
  game.until([] { return playerName() == "ナギ"; });
  game.frames(2);
  EXPECT_FALSE(gdUserData::HasSuspendData());
}

// ---- the download

struct FirstDownload : testing::Test {
  Playing game;

  // The player is registered beforehand, so no terms or name come between the tap and the
  // download.
  void start() {
    game.server().addPlayer(UUID::Identifier(), "ナギ");
    passCaution(game);
    game.tap("btn_title01");
  }
  // Each master reply that the game takes over is changed like this before the download begins.
  void startWith(auto change) {
    // While the reply to BaseDate is held, the login has taken the master reply but can't reach
    // the download. The token ends with the function, which lets the reply through after the
    // change.
    Token held = game.hold(endpoints::BaseDate);
    start();
    game.until([&] { return !game.asked(endpoints::BaseDate).empty(); });
    change(gdUserData::DownloadFileInfo());
  }
};

TEST_F(FirstDownload, WaitsForRoomAndFetchesAgainWhatHasFailed) {
  TestHost host(game);
  // 128 is too little. The first answer to the dialog finds no more room and brings the dialog
  // back; the second, with 1000, goes on.
  Device::get().freeMegabytes = [] { return 128; };
  start();
  game.answer(Dialog::SYSTEM_FIRST_DOWNLOAD);
  game.look("title/no_room");
  game.answer(Dialog::SYSTEM_DOWNLOAD_STOREGE_EMPTY);
  Device::get().freeMegabytes = [] { return 1000; };
  host.spoil(gdResource::BundleOf(Resource::sound_acf)->url, {.status = 500});
  game.answer(Dialog::SYSTEM_DOWNLOAD_STOREGE_EMPTY);
  game.until([&] { return game.dialog().find("通信が切れました") != std::string::npos; }, 3000);
  game.look("title/download_failed");
  EXPECT_FALSE(bsAssetBundle::ValidData);
  // Read to start the count anew: the retry must fetch just the spoilt file, which makes it 1.
  host.fetched();
  game.answer(Dialog::SYSTEM_DOWNLOAD_RETRY);
  game.answer({Dialog::SYSTEM_FIRST_DOWNLOAD, {1}});
  game.until([] { return bsSceneManager::Instance()->Current == bsScene::HOME; }, 3000);
  EXPECT_EQ(host.fetched(), 1u);  // home then fetches the party
  EXPECT_TRUE(bsAssetBundle::ValidData);
}

TEST_F(FirstDownload, GoesNoFurtherWithAManifestThatCannotBeRead) {
  std::string key;
  // Puts a wrong key in and keeps the right one. Once that is back in place, the same retry dialog
  // leads on to the download.
  startWith([&](auto& info) { key = std::exchange(info.enc_key, std::string(32, 'x')); });
  game.answer(Dialog::SYSTEM_DOWNLOAD_RETRY);
  EXPECT_FALSE(bsAssetBundle::ValidData);
  gdUserData::DownloadFileInfo().enc_key = key;
  game.answer(Dialog::SYSTEM_DOWNLOAD_RETRY);
  game.answer(Dialog::SYSTEM_FIRST_DOWNLOAD);
}

TEST_F(FirstDownload, KeepsTheBuiltInSoundsWhenTheServerHasNothing) {
  // An empty info has size 0, at which AssetDownload() returns before it asks for the manifest.
  startWith([](auto& info) { info = {}; });
  game.until([] { return bsSceneManager::Instance()->Next == bsScene::HOME; });
  EXPECT_FALSE(bsAssetBundle::ValidData);
  EXPECT_EQ(bsAudioManager::AcfState(), bsAudioManager::ACFState_SA);
}

TEST(Title, LeavesTheSecondDownloadUntilAfterTheFirstTutorial) {
  Playing game;
  game.server().change(game.server().addPlayer(UUID::Identifier(), "ナギ"), InTheFirstTutorial(0));
  passCaution(game);
  game.tap("btn_title01");
  game.answer(Dialog::SYSTEM_FIRST_DOWNLOAD);
  game.until([] { return bsAssetBundle::ValidData; }, 3000);
  EXPECT_TRUE(Download::missing(Attr::FIRST_DOWNLOAD).empty());
  EXPECT_FALSE(Download::missing(Attr::SECOND_DOWNLOAD).empty());
  EXPECT_TRUE(gdResource::Exist(gdTable::Instance()->UnitResSet.Item(100)->illust))
      << "the leader is shown at home";
}

// ---- a battle that was cut off

TEST(Title, BeginsABattleAgainThatWasCutOffBeforeItsFirstTurn) {
  Fighting game(Veteran);
  gdUserData::Local().ExitBattleNextViewId = View::UINewsView;
  const MissionStartRequestBody request = game.startOnServer(Fighting::missionOf(3));
  game.restart();
  passCaution(game);
  game.tap("btn_title01");
  game.answer(Dialog::SYSTEM_BTL_RESUME_CONFIRM);
  arriveIn(game, bsScene::BATTLE);
  game.untilPlaying();
  EXPECT_EQ(Fighting::result().singleMissionID, request.mission_id);
  EXPECT_EQ(Fighting::result().mission_wave_ids.size(), 3u);
  EXPECT_EQ(gdOutGame::Instance()->Temp.mission, request.mission_id);
  EXPECT_EQ(gdUserData::Local().ExitBattleNextViewId, View::UINewsView);
}

// A turn is played first, so the battle resumes from its saved state. The link arrives at the
// title but must not take the place of the result when the battle is left.
TEST(Title, ShowsTheResultOfAResumedBattleWhateverALinkNames) {
  Fighting game(Newcomer);
  game.start(Fighting::missionOf(3));
  game.setAuto(true);
  game.untilNextTurn();
  game.restart();
  passCaution(game);
  Device::get().linkOpened("app://game?view=shop_top");
  game.tap("btn_title01");
  game.answer(Dialog::SYSTEM_BTL_RESUME_CONFIRM);
  arriveIn(game, bsScene::BATTLE);
  game.setAuto(true);
  game.untilLeft();
  game.until([&] { return game.view() != 0; });
  EXPECT_EQ(game.view(), View::UISingleResultView);
}

TEST(Title, ClearingTheCacheAlsoSwitchesTheOptionsBack) {
  Playing game(Newcomer);
  gsNotification::SetOptionStamina(false);
  gsSound::SetOptionBGM(false);
  returnToTitle(game);
  passCaution(game);
  game.tap("btn00_l");
  game.answer(Dialog::SYSTEM_CACHE_CLEAR);
  EXPECT_TRUE(gsNotification::IsOptionStamina());
  EXPECT_TRUE(gsLocalNotification::Instance()->NotifyStamina);
  // Checks the effect as well as the option: the volume is up again at once, without a restart.
  EXPECT_GT(bsAudioManager::Instance()->GetCategoryVolume(CATEGORY_BGM), 0);
}

TEST(Title, StaysUsableInEveryWayThatAResumeFails) {
  Playing game(Veteran);
  std::optional<Replied<MissionStartResultProtocol>> started;
  const MissionStartRequestBody request{
      .mission_id = 10011, .difficulty = 1, .party_id = 1, .consume_type = 1};
  // The mission is really started, so that the server has a battle to restart and a hash that
  // matches. Most cases below change one thing in a copy of this record.
  Tasks::get().run([&]() -> Task<> { started = co_await netSeqMissionStart::Ask(request); });
  game.until([&] { return started.has_value(); });
  ASSERT_TRUE(*started);
  gdSuspendPreStaticData good{.request = request};
  good.response.body = (*started)->body;

  using Save = std::function<void()>;
  const auto start = [&](std::function<void(gdSuspendPreStaticData&)> change = [](auto&) {}) -> Save {
    auto record = good;
    change(record);
    return [record] { gdUserData::Local().Suspend.SavePreStaticData(record); };
  };
  // The hash is right, so the server's check passes; the 100 bytes of state are what doesn't match
  // this engine.
  const Save ofAnotherEngine = [&] {
    const std::string text = R"({"hash":")" + good.response.body.master_hash + "\"}";
    ASSERT_EQ(btl::BattlePrepare::getStaticDataMasterHash(bytesOf(text)), good.response.body.master_hash);
    gdUserData::SaveSuspendStaticData(Bytes(text.begin(), text.end()));
    gdUserData::SaveSuspendDynamicData(Bytes(100, 1));
  };
  // Writes over the file and then drops what was loaded, so that the next look finds the broken
  // data.
  const Save garbled = [&] {
    bsSaveLoad::SaveBytes(Bytes(100, 1), game.dataFolder() / "Save/btl_static.dat");
    gdUserData::Local().Suspend = {};
  };
  constexpr int outdated = Dialog::SYSTEM_BTL_RESUME_VERSION_ERROR,
                broken = Dialog::SYSTEM_BTL_RESUME_BROKEN_ERROR;
  // Without master_url both addresses are empty, since good has no MasterURL. Mission 9 passes
  // is_match but can't be prepared, so the battle is kept. SC_StaminaShortage isn't fatal and ends
  // as outdated, while 777 and 5000 are fatal and keep the battle.
  const struct {
    const char* what;
    Save save;
    int dialog;  // 0: that of the error
    bool isKept;
    std::optional<Fault> fault = {};
  } cases[] = {
      {"other tables", start([](auto& it) { it.response.body.master_hash = "0"; }), outdated, false},
      {"no address", start([](auto& it) { it.response.body.master_url = ""; }), outdated, false},
      {"another engine", ofAnotherEngine, outdated, false},
      {"garbled files", garbled, broken, false},
      {"no preparation", start([](auto& it) { it.request.mission_id = 9; }), broken, true},
      {"no connection", start(), 0, true, cutOff},
      {"unknown error", start(), 0, true, Fault{.status = 777}},
      {"refused", start(), outdated, false, Fault{.status = SC_StaminaShortage}},
      {"closed for now", start(), 0, true, Fault{.status = 5000}},
  };

  returnToTitle(game);
  passCaution(game);
  for (const auto& [what, save, dialog, isKept, fault] : cases) {
    SCOPED_TRACE(what);
    // Some cases keep their battle, which would otherwise still be there in the next one.
    gdUserData::ClearSuspendData();
    save();
    if (fault) game.failNext(endpoints::MissionRestart, *fault);
    game.tap("btn_title01");
    game.answer(Dialog::SYSTEM_BTL_RESUME_CONFIRM);
    if (dialog) game.look(dialog == broken ? "title/resume_broken" : "title/resume_outdated");
    dialog ? game.answer(dialog) : game.answer();
    waitForIdleTitle(game);
    EXPECT_EQ(gdUserData::HasSuspendData() || gdUserData::HasInvalidSuspendData(), isKept);
  }

  // The last case keeps its battle, so this tap asks about it with nothing saved anew. A row added
  // at the end has to keep its battle too.
  game.tap("btn_title01");
  game.until([&] { return !game.dialog().empty(); });
  game.look("title/resume");
  game.answer(Dialog::SYSTEM_BTL_RESUME_CONFIRM, Playing::No);
  arriveIn(game, bsScene::HOME);
  EXPECT_FALSE(gdUserData::HasSuspendData());
}

}  // namespace
