#include "game/root/Game.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <stdexcept>

#include "app/ClassWide.h"
#include "app/bsAppSettings.h"
#include "app/bsSingleton.h"
#include "app/device/UUID.h"
#include "app/scene/bsScene.h"
#include "assets/bundles/Packed.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/data/Cipher.h"
#include "engine/run/Engine.h"
#include "engine/scene/World.h"
#include "engine/ui/Label.h"
#include "game/developer/BattleDebug.h"
#include "game/items/library/UILibrary.h"
#include "net/bsNetDefine.h"

namespace {

// Two copies of the game would overwrite each other's saves.
Token holdAlone(const std::filesystem::path& folder) {
  createFolders(folder);
  const int held = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (held < 0) return {};
  Token token([held] { ::close(held); });
  if (::flock(held, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK)
    throw std::runtime_error(
        "ゲームは、もうひらいています。\nふたつめは、--dataで、べつのフォルダーをえらんでください。");
  return token;
}

// What fails on a nearly full disk, fails in many ways.
bool isDiskFull(const std::filesystem::path& folder) {
  constexpr std::uintmax_t least = 8 << 20;
  std::error_code unknown;
  const auto space = std::filesystem::space(folder, unknown);
  return !unknown && space.available < least;
}

void explain(Engine& engine, const std::string& reason) {
  World::get().loadScene("no start");
  engine.frame();
  if (!isDiskFull(engine.options().data))  // or it says so already
    World::get().find("_gui2D/window/reason")->get<Label>()->setText(reason);
}

// Each server has tables of its own.
std::string markOf(const std::string& address) { return "-" + toHex(sha1(bytesOf(address))).substr(0, 8); }

}  // namespace

bool Game::start(Engine& engine, const GameOptions& options) try {
  Packed::use();  // also what a window that says why not is drawn with
  engine.keep(std::make_shared<Game>(engine, options));
  World::get().loadScene(options.designRoom ? "design room" : bsScene::ToLabel(bsScene::START_UP));
  return true;
} catch (const std::exception& error) {
  Log::error(error.what());
  explain(engine, error.what());
  return false;
}

Game::Game(Engine& engine, const GameOptions& options)
    : alone_(holdAlone(engine.options().data)), device_(engine.options().data) {
  UUID::Identifier();  // nothing can be saved without it: better no start than a broken one
  const std::filesystem::path& content = engine.options().content;
  bsAppSettings::Read(content / "settings.txt");
  device_.startLink = options.link;
  btl::BattleDebug::debugEnabled = options.battleDebug;
  UILibrary::debug_all_data = options.wholeLibrary;
  if (options.designRoom) return;

  std::string& address = bsAppSettings::Server[bsNetDefine::PRD];
  if (!options.server.empty()) address = options.server + (options.server.ends_with('/') ? "" : "/");
  if (!address.empty()) {
    device_.serverMark = markOf(address);
    return;
  }
  server_.emplace(
      GameServer::Options{.data = device_.dataFolder / "server", .content = server::Content::read(content)});
  address = server_->address();
}

// A process that starts the game once more finds everything as at first.
Game::~Game() {
  bsSingletons::destroyAll();
  ClassWide::resetAll();
}
