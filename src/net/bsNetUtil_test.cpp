/*
 * Checks the rewriting of addresses and the repeated download against a scripted server and
 * screen, with frames passed by hand.
 */
#include "net/bsNetUtil.h"

#include "net/Net_test.h"

using bsNetUtilTest = NetTest;

TEST_F(bsNetUtilTest, FindsAddressesInThePresentEnvironment) {
  bsAppSettings::Server[bsNetDefine::PRD] = "https://game/";
  bsAppSettings::Download[bsNetDefine::PRD] = "https://game/assets/";
  bsAppSettings::Server[bsNetDefine::STG] = "https://stage/";
  bsAppSettings::Download[bsNetDefine::STG] = "https://files/";
  bsNetDefine::__ENV = bsNetDefine::STG;
  // With STG chosen, these are a bare path, a server address, an asset address that also matches
  // the server's root, and a foreign one. The last has the production address only in its query
  // and stays as it is, since only the beginning counts.
  const std::pair<const char*, const char*> cases[] = {
      {"webview/news", "https://stage/webview/news"},
      {"https://game/webview/news", "https://stage/webview/news"},
      {"https://game/assets/a.bin", "https://files/a.bin"},
      {"https://other/?to=https://game/", "https://other/?to=https://game/"},
  };
  for (auto& [address, found] : cases) EXPECT_EQ(bsNetUtil::EnvUrl(address), found);
}

TEST_F(bsNetUtilTest, DownloadsUntilAllIsThere) {
  // Of the 4 bytes asked for, the first answer brings 3, the second none and the third all.
  std::vector<ScriptedHttp::Answer> answers{
      {{.status = 200, .body = "123"}}, {{.error = "broken off"}}, {{.status = 200, .body = "1234"}}};
  server.answer = [&](const HttpRequest& request) {
    EXPECT_FALSE(request.post);
    // The request being answered is already in `seen`, so the first one takes answer 0.
    return answers[server.seen.size() - 1];
  };
  Bytes file;
  tasks.run(bsNetUtil::DataDownload("https://files/a.bin", 4, [&](Bytes bytes) { file = std::move(bytes); }));
  // Each of the two failures has to bring one dialog, and closing it starts the next try.
  for (int retries = 0; retries < 2; ++retries) {
    frames(3);
    ASSERT_EQ(screen.dialogs.size(), 1u);
    EXPECT_EQ(screen.dialogs.front().caption, "11");
    screen.close();
  }
  frames(3);
  EXPECT_EQ(textOf(file), "1234");
}
