#pragma once
#include <mutex>

#include "assets/bundles/bsAssetBundle.h"
#include "engine/base/Files.h"
#include "tests/tools/Playing.h"

// Watches the asset host of a game's server, and lets it fail. It takes the place of `failNext`.
class TestHost {
 public:
  explicit TestHost(Playing& game) : game_(game) {
    game.server().setFaults([shared = shared_](const std::string& path) {
      const std::lock_guard guard(shared->mutex);
      if (!path.starts_with("assets/")) return GameServer::Fault{};
      ++shared->fetched;
      const auto fault = shared->faults.find(path.substr(path.rfind('/') + 1));
      return fault == shared->faults.end() ? GameServer::Fault{} : shared->faults.extract(fault).mapped();
    });
  }

  // For all three attempts of the bundle's next download.
  void spoil(const std::string& bundle, GameServer::Fault fault) {
    const std::lock_guard guard(shared_->mutex);
    for (int attempt = 0; attempt < 3; ++attempt)
      shared_->faults.emplace(bsAssetBundle::Instance()->GetAssetBundleNameWithHash(bundle), fault);
  }

  // Requests since the last call.
  std::size_t fetched() {
    const std::lock_guard guard(shared_->mutex);
    return std::exchange(shared_->fetched, 0);
  }
  std::size_t filesOnDevice() const {
    return std::ranges::count_if(listFolder(game_.dataFolder()),
                                 [](auto& name) { return name.size() >= 40; });
  }

 private:
  struct Shared {
    std::mutex mutex;
    std::multimap<std::string, GameServer::Fault> faults;
    std::size_t fetched = 0;
  };
  Playing& game_;
  const std::shared_ptr<Shared> shared_ = std::make_shared<Shared>();
};
