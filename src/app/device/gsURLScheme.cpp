/*
 * Turns the parts of a received link into actions. Web addresses, the terms and the title are
 * handled at once; a screen is looked up in a table and opened if the player is in the home scene
 * or a battle, or else kept in waiting_ until HomeStarted(). TransInfo carries the screen and its
 * option to the home scene. Create() must follow bsUrlScheme's start(), since it reads the parts
 * of the start link from there.
 */
#include "app/device/gsURLScheme.h"

#include "app/bs.h"
#include "app/device/Device.h"
#include "app/device/bsUrlScheme.h"
#include "app/scene/bsSceneManager.h"

namespace {

// Marks a target without a lock; isLocked() then doesn't ask reach_.isLock.
constexpr int noLock = 15;

constexpr struct {
  std::string_view target;
  int view;
  bool takesOption;
  int feature;
} targets[] = {
    {"home", 2, false, noLock},        // UIHomeView
    {"guild_top", 3, false, 11},       // UIGuildHomeView
    {"zinda_top", 73, false, noLock},  // UIZinduTop
    {"zinda", 73, true, noLock},       // the same, at a prize draw
    {"shop_top", 76, false, noLock},   // UIShopTop
    {"normal_mission", 53, false, 7},  // UINormalMissionView
    {"event_mission", 56, false, 8},   // UIEventMissionView
    {"world_map", 53, true, 7},        // the normal missions, at an area
};

// Pages often put an address into apostrophes.
std::string bare(const std::string& address) {
  const std::size_t first = address.find_first_not_of(" '");
  if (first == address.npos) return {};
  return address.substr(first, address.find_last_not_of(" '") + 1 - first);
}

}  // namespace

void gsURLScheme::Create(Reach reach) {
  reach_ = std::move(reach);
  const Ref<bsUrlScheme> links = bs::UrlScheme;
  links_ = links->evRecvCustomUrl.subscribe([this](const std::string& view, const std::string& arg1,
                                                   const std::string&) { onRecvCustomUrl(view, arg1); });
  // The start link was parsed without raising the event, so it is acted on here.
  onRecvCustomUrl(links->ParamView, links->ParamArg1);
}

void gsURLScheme::onRecvCustomUrl(const std::string& view, const std::string& arg1) {
  auto& scenes = *bsSceneManager::Instance();
  if (view == "browser") return Device::get().openAddress(bare(arg1));
  if (view == "loaded") return reach_.kiyakuRead();
  if (view == "title") {
    reach_.closeWebView();
    if (scenes.Current != bsScene::TITLE) scenes.Request(bsScene::TITLE);
    return;
  }
  for (const auto& target : targets) {
    if (target.target != view) continue;
    // An argument for a target that takes none is dropped here. A view without a row does nothing.
    const Screen screen{target.view, target.feature, target.takesOption ? arg1 : ""};
    if (scenes.Current == bsScene::HOME || scenes.Current == bsScene::BATTLE)
      open(screen);
    else
      waiting_ = screen;  // the player hasn't logged in
  }
}

void gsURLScheme::open(const Screen& screen) {
  // Checked before anything else, so a locked screen leaves the web view open.
  if (isLocked(screen)) return;
  reach_.closeWebView();
  auto& scenes = *bsSceneManager::Instance();
  if (scenes.Current == bsScene::HOME) {
    // The option must be in place before changeView runs. View 0 leaves no first view pending.
    TransInfo.SetInformation(0, screen.option, "");
    if (reach_.changeView(screen.view)) return;
  } else {
    scenes.Request(bsScene::HOME);
  }
  // Reached from a battle, or when changeView found no view holder.
  TransInfo.SetInformation(screen.view, screen.option, "");  // for the start of the home scene
}

bool gsURLScheme::isLocked(const Screen& screen) const {
  return reach_.isFirstTutorial() || (screen.feature != noLock && reach_.isLock(screen.feature));
}

void gsURLScheme::HomeStarted(bool isFree) {
  // Emptied whatever follows, so a link that is locked or passed over doesn't come back at a later
  // start. The lock is checked here because the player wasn't known when the link came.
  const auto screen = std::exchange(waiting_, {});
  if (isFree && screen && !isLocked(*screen)) TransInfo.SetInformation(screen->view, screen->option, "");
}
