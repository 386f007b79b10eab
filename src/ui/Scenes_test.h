/*
 * Builds a small client in which tests run the game's scenes. A test first collects table rows and
 * parts; the rows go straight into the gdTable singleton, the parts wait in a list. Starting the
 * client registers the parts and loads the first scene, whose root and facade then bring up the
 * scene and fade managers. The singletons exist from construction until after the client is gone.
 */
#pragma once
#include <gmock/gmock.h>

#include "app/Device_test.h"
#include "app/bs.h"
#include "app/bsApplication.h"
#include "app/bsServerTime.h"
#include "app/device/bsUrlScheme.h"
#include "app/scene/bsSceneManager.h"
#include "assets/bundles/Packed.h"
#include "engine/content/Parts.h"
#include "engine/run/Driver.h"
#include "engine/scene/World.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Resource.h"
#include "tables/rows/ViewResourceTable.h"
#include "tables/rows/ViewSettingsTable.h"
#include "ui/view/bsFadeManager.h"

// For tests: the game's scenes with what each of them has, but without server, login and player. The tables
// are empty; a test writes the rows that it needs.
class TestScenes {
 public:
  explicit TestScenes(bsScene::ID first = bsScene::HOME) : first_(first) {}

  // Tests add rows and parts before they start the client.
  Driver& start() {
    // The callback holds this, so the object must stay in place while the driver may call it. A
    // second start destroys the former client first.
    return client_.emplace([this](Engine& engine) { startIn(engine); });
  }
  // Valid only after start(); before that the optional is empty.
  Driver& client() { return *client_; }
  void startIn(Engine& engine) {
    // The engine shares ownership, so the device and the server time are not tied to this call.
    engine.keep(std::make_shared<Managers>());
    Packed::use();
    Parts& parts = Parts::get();
    parts.add<Root>("bsRoot");
    for (const char* name : {"gd", "titleMain"}) parts.add<Nothing>(name);
    parts.add<Facade>("bsSceneFacade");
    // The test's own parts follow the built-in ones, and the scene loads last, when all names are
    // registered.
    for (const auto& add : parts_) add(parts);
    World::get().loadScene(bsScene::ToLabel(first_));
  }

  template <class T>
  void add(std::string name) {
    // The name is captured by value because the entry runs later, in startIn.
    parts_.push_back([name](Parts& parts) { parts.add<T>(name); });
  }
  // A template, by its file below content/.
  void addLayout(std::uint32_t id, std::string path) {
    Table::M_ResourceRow row;
    row.resource_id = id;
    row.path = std::move(path);
    tables().Resource.AddParam(row);
  }
  // A view, and the layouts that it consists of with the part on each.
  struct Layout {
    std::uint32_t id;
    std::string part;
    bool isShown = true;
  };
  void addView(Table::ViewSettingsTableRow settings, const std::vector<Layout>& layouts) {
    // Zero counts as unset and becomes 2, so a test cannot ask for mode 0 here.
    if (settings.loadingMode == 0) settings.loadingMode = 2;
    tables().ViewSettings.AddParam(settings);
    for (const auto& [id, part, isShown] : layouts) {
      Table::ViewResourceTableRow row;
      // The counter runs on across views: two layouts get keys 1 and 2, and the next view begins
      // at 3.
      row.key = ++lastRow_;
      row.ViewId = settings.key;
      row.resId = id;
      row.component = part;
      row.defaultEnabled = isShown;
      tables().ViewResource.AddParam(row);
    }
  }
  static gdTable& tables() { return *gdTable::Instance(); }

 private:
  struct Singletons {
    Singletons() {
      gdTable::CreateInstance();
      bsSceneManager::CreateInstance();
    }
    // Runs after the client's end, since singletons_ is the first member and members are destroyed
    // in reverse order.
    ~Singletons() { bsSingletons::destroyAll(); }
  };
  struct Managers {
    TestDevice device;
    bsServerTime serverTime;
  };
  struct Nothing : Component {};
  struct Root : Component {
    void wake() override {
      // A scene loaded later may bring another root; it removes itself so that the first one stays
      // the application.
      if (bs::App) return object()->destroy();
      object()->surviveSceneChange();
      bs::App = object()->get<bsApplication>();
      bsSceneManager::Instance()->Create();
    }
    void update() override { bsSceneManager::Instance()->Update(); }
  };
  struct Facade : Component {
    void start() override {
      bsFadeManager::CreateInstance();
      // The fade manager is ready before the object below is switched on. That object must lie at
      // the top of the scene under the name bs::exe.
      bsFadeManager::Instance()->Create();
      World::get().find(std::string("/") + bs::exe)->setActive(true);
    }
    void disabled() override { bsFadeManager::DestroyInstance(); }
  };

  Singletons singletons_;
  std::vector<std::function<void(Parts&)>> parts_;
  int lastRow_ = 0;
  bsScene::ID first_;
  // Declared last so that it is destroyed first, while singletons and parts still exist.
  std::optional<Driver> client_;
};
