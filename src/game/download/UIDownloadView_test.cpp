/*
 * Plays the download screen against a test server and compares its dialogs with the files on the
 * device and the requests the host received. The tests cover a full round of fetching and
 * deleting, a download that fails and is repeated, a file count that changes during the question,
 * and a folder that refuses deletion.
 */
#include <gmock/gmock.h>
#include <linux/capability.h>
#include <sys/syscall.h>
#include <unistd.h>

#include "assets/bundles/bsAssetBundle.h"
#include "engine/base/Format.h"
#include "engine/base/Token.h"
#include "game/download/Host_test.h"
#include "tables/gdTable.h"
#include "tests/tools/Playing.h"

namespace {

using testing::HasSubstr;

void expectDialog(Playing& game, int text) {
  game.until([&] { return game.dialog().find(gdTable::GetString(text)) != std::string::npos; });
}

// Nothing in the folder can be deleted meanwhile: this thread obeys its rights even when it is root's.
Token writeProtected(const std::filesystem::path& folder) {
  using std::filesystem::perms;
  // The thread id stays 0, which means the calling thread. Version 3 of this interface takes two
  // data blocks of 32 capabilities each, and CAP_DAC_OVERRIDE lies in the first.
  __user_cap_header_struct thread{.version = _LINUX_CAPABILITY_VERSION_3};
  std::array<__user_cap_data_struct, 2> usual{};
  ::syscall(SYS_capget, &thread, usual.data());
  auto obedient = usual;
  // Only the effective bit is cleared. The permitted one stays, so the capability can be taken
  // back later.
  obedient[0].effective &= ~CAP_TO_MASK(CAP_DAC_OVERRIDE);
  ::syscall(SYS_capset, &thread, obedient.data());
  // Deleting a file needs the right to write to its folder. Reading and entering stay allowed, so
  // files can still be listed and opened.
  permissions(folder, perms::owner_read | perms::owner_exec);
  // Captures copies, because the token outlives this function's variables.
  return Token([=] {
    permissions(folder, perms::owner_all);
    ::syscall(SYS_capset, &thread, usual.data());
  });
}

TEST(DownloadView, FetchesAllAndDeletesWhatComesOnDemand) {
  Playing game(Newcomer, View::UIDownloadView, Packed::Bundles::OfTheTwoDownloads);
  TestHost host(game);
  const bsAssetBundle& bundles = *bsAssetBundle::Instance();
  // These two are the starting point that all later counts, and the last check, are compared with.
  const auto missing = bundles.GetAssetBundleNamesNotExistLocal();
  const std::size_t files = host.filesOnDevice();
  game.look("download/view");
  game.tap("delete_btn");
  expectDialog(game, Text::OPTION_DL_DeleteNoNeed);
  game.answer();

  game.tap("dl_btn");
  game.look("download/question");
  // The shift by 20 turns bytes into whole mebibytes, rounded down: 5,767,168 bytes, or 5.5, show
  // as 5.
  EXPECT_EQ(game.text("DialogHolder/…/label_01"), printNumber(bundles.DownloadSize(missing) >> 20));
  game.back();
  EXPECT_EQ(game.dialog(), "");
  game.tap("dl_btn");
  // Lets the test look at the gauge halfway, while bundles are still arriving.
  game.settles = false;
  game.tap("next_btn/btn_dialog_c");
  game.until([&] { return host.filesOnDevice() >= files + missing.size() / 2; });
  EXPECT_THAT(game.dialog(), HasSubstr(formatText(" / {0} ", missing.size())));
  game.settles = true;
  expectDialog(game, Text::OPTION_DL_DownloadComplete);
  game.look("download/complete");
  game.tap("anchor_next_btn/next_btn");
  // One request for each missing bundle, so none was fetched twice.
  EXPECT_EQ(host.fetched(), missing.size());
  EXPECT_EQ(host.filesOnDevice(), files + missing.size());
  game.tap("dl_btn");
  expectDialog(game, Text::OPTION_DL_DownloadNoNeed);
  game.answer();

  game.tap("delete_btn");
  game.look("download/delete");
  game.answer(Playing::No);
  EXPECT_EQ(host.filesOnDevice(), files + missing.size());
  game.tap("delete_btn");
  game.answer();
  expectDialog(game, Text::OPTION_DL_DeleteComplete);
  game.tap("anchor_next_btn/next_btn");
  // The deletion takes away just what the download brought: the same bundles are missing as at the
  // start.
  EXPECT_EQ(bundles.GetAssetBundleNamesNotExistLocal(), missing);
}

TEST(DownloadView, TellsOfAFailedDownloadAndThenFetchesOnlyTheRest) {
  Playing game(Newcomer, View::UIDownloadView);
  TestHost host(game);
  bsAssetBundle& bundles = *bsAssetBundle::Instance();
  // With these two gone there is something to fetch, one bundle that arrives and one that fails.
  ASSERT_EQ(bundles.RemoveAssetBundle({"faces", "hair"}), 2);
  host.spoil("hair", {.reply = GameServer::Fault::Cut});
  // The spoiled replies last for one download, so the first round fails and the second completes.
  for (const int outcome : {Text::OPTION_DL_DownloadFailure, Text::OPTION_DL_DownloadComplete}) {
    game.tap("dl_btn");
    game.tap("next_btn/btn_dialog_c");
    expectDialog(game, outcome);
    game.look(outcome == Text::OPTION_DL_DownloadFailure ? "download/failure" : "download/complete_at_last");
    game.back();
  }
  // One request for faces, three failed attempts for hair, and one more for hair in the second
  // round. Faces is not fetched again.
  EXPECT_EQ(host.fetched(), 1u + 3 + 1);
}

TEST(DownloadView, EndsADeletionThatFindsFewerFilesThanItCounted) {
  Playing game(Newcomer, View::UIDownloadView);
  game.tap("delete_btn");
  // Removed while the question is open, after the files were counted. The deletion then finds one
  // fewer, but leaves none, and so counts as complete.
  ASSERT_EQ(bsAssetBundle::Instance()->RemoveAssetBundle({"illust_005"}), 1);
  game.answer();
  expectDialog(game, Text::OPTION_DL_DeleteComplete);
}

TEST(DownloadView, TellsOfFilesThatCannotBeDeletedAndCanTryAgain) {
  Playing game(Newcomer, View::UIDownloadView);
  Token protection = writeProtected(game.dataFolder());
  game.tap("delete_btn");
  game.answer();
  expectDialog(game, Text::OPTION_DL_DeleteFailure);
  // Gives the rights back, so that the second attempt can delete what the first one could not.
  protection.drop();
  game.look("download/delete_failure");
  game.answer();

  game.tap("delete_btn");
  game.answer();
  expectDialog(game, Text::OPTION_DL_DeleteComplete);
}

}  // namespace
