/*
 * Tells where data lies on the device and on the servers, and fetches files of a known size.
 * `DataDownload` takes its address as given, so a caller that needs `EnvUrl` applies it first. The
 * fetch goes through the `http` and `screen` of the `bsNetworkManager`, and a failed one needs
 * `screen` to be set.
 */
#include "net/bsNetUtil.h"

#include "app/device/Device.h"
#include "app/device/UUID.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "net/bsNetDefine.h"
#include "net/bsNetworkManager.h"
#include "tables/ids/ShortNames.h"

std::string bsNetUtil::GetDataDirectory() { return Device::get().dataFolder / "data"; }
void bsNetUtil::CreateDataDirectory() { createFolders(GetDataDirectory()); }
const std::string& bsNetUtil::GetTerminalId() { return UUID::Identifier(); }

std::string bsNetUtil::EnvUrl(const std::string& url) {
  // The two are joined as they stand, so the slash between them has to end the server's address.
  if (url.find("://") == url.npos) return bsNetDefine::SERVER() + url;
  // The assets may lie below the game server's root.
  const std::pair<std::string, std::string> roots[] = {
      {bsAppSettings::Download[bsNetDefine::PRD], bsNetDefine::DOWNLOAD()},
      {bsAppSettings::Server[bsNetDefine::PRD], bsNetDefine::SERVER()},
  };
  for (auto& [there, here] : roots)
    if (!there.empty() && url.starts_with(there)) return here + url.substr(there.size());
  return url;
}

Task<> bsNetUtil::DataDownload(std::string url, std::uint32_t size, std::function<void(Bytes)> callback) {
  constexpr int idleSeconds = 60;
  while (true) {
    auto transfer =
        bsNetworkManager::Instance()->http->start({.url = url, .most = size, .idleSeconds = idleSeconds});
    HttpReply* reply = nullptr;
    co_await until([&] { return (reply = transfer->poll()) != nullptr; });
    // The size must match exactly: 3 bytes of 4 count as a failure even with status 200.
    if (reply->error.empty() && reply->status == 200 && reply->body.size() == size) {
      const ByteView bytes = bytesOf(reply->body);
      callback(Bytes(bytes.begin(), bytes.end()));
      co_return;
    }
    Log::warning("download: " + (reply->error.empty() ? "not of the right size" : reply->error));
    transfer.reset();
    auto answered = std::make_shared<bool>(false);  // the dialog may outlive this task
    bsNetworkManager::Instance()->screen->Ask(Dialog::SYSTEM_DOWNLOAD_RETRY,
                                              [answered](bool) { *answered = true; });
    co_await until([&] { return *answered; });
  }
}
