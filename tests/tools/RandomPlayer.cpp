#include "tests/tools/RandomPlayer.h"

#include "app/scene/bsScene.h"
#include "engine/base/Format.h"
#include "engine/scene/World.h"
#include "engine/touch/TextInput.h"
#include "engine/ui/Camera.h"
#include "game/story/UIAdvView.h"
#include "protocol/StatusCode.h"
#include "tests/tools/Fighting.h"
#include "ui/view/UIViewHolder.h"
#include "ui/view/bsFadeManager.h"

namespace {

constexpr int minute = 60 * 30;  // frames
constexpr std::size_t stepsTold = 20;
constexpr int stepsToAStoreCheck = 100;

const char* const texts[] = {
    "ソラ",       "a",     "1234", " ",      "運営",
    "[FF0000]赤", "{0}%s", "😀",    "\"\\<&", "あいうえおかきくけこさしすせそたちつてとなにぬねの"};

// Left to chance, it would hardly ever see a battle. These buttons lead there from these views.
constexpr int viewsBeforeBattles[] = {View::UINormalMissionView, View::UINormalMissionView,
                                      View::UIEventMissionView, View::UIArenaEntryView,
                                      View::UIGuildHomeView};
constexpr std::string_view buttonsToBattles[] = {"btn_dialog_r", "mission_start_btn", "btn_ok", "btn04_m",
                                                 "stage"};
constexpr int stepsTowardsABattle = 25;

const SceneObject& layoutOf(const SceneObject& object) {
  const auto parent = object.parent();
  return !parent || parent->get<Camera>() ? object : layoutOf(*parent);
}

}  // namespace

RandomPlayer::RandomPlayer(Playing& game, std::uint64_t seed) : game_(game), seed_(seed), chance_(seed) {
  game.settles = false;  // a player doesn't wait for the screen either
  game.showsScenes = true;
  game.server().setChance(seed);
  if (seed / 3 % 3 == 2) network_.emplace(game, seed);
}

Playing RandomPlayer::gameOf(std::uint64_t seed) {
  return Playing(std::array{Pauper, Veteran, Newcomer}[seed % 3], 0, Packed::Bundles::OfTheTwoDownloads);
}

void RandomPlayer::play(int steps) {
  frame_ = Clock::get().frameCount();
  try {
    const bool roams = World::get().sceneName() == bsScene::ToLabel(bsScene::NULL_);
    if (roams) openAnyView();
    for (bool isCheckDue = false; steps > 0; --steps) {
      step();
      checkReplies();
      isCheckDue |= ++steps_ % stepsToAStoreCheck == 0 || steps == 1;
      if (!isCheckDue) continue;
      game_.settle();
      if (!canCheckStore()) continue;
      checkStore();
      isCheckDue = false;
      if (roams) followAWhim();
    }
  } catch (const std::exception& error) {
    std::string report = formatText("{0}\nseed {1}, step {2}; the last ones:", error.what(), seed_, steps_);
    for (const std::string& line : last_) report += "\n  " + line;
    throw std::runtime_error(report);
  }
}

void RandomPlayer::Tally::operator+=(const Tally& other) {
  frames += other.frames;
  views.insert(other.views.begin(), other.views.end());
  battles += other.battles;
  stories += other.stories;
  requests += other.requests;
  faults += other.faults;
}

RandomPlayer::Tally RandomPlayer::tally() const {
  Tally all = tally_;
  all.frames += Clock::get().frameCount();
  all.requests = network_ ? network_->requests() : static_cast<int>(game_.asked().size() - ownRequests_);
  all.faults = network_ ? network_->faults() : 0;
  return all;
}

void RandomPlayer::step() {
  if (Engine::get().quitting()) restart();

  const auto targets = sight::targets();
  noteProgress(targets);
  if (still_ < minute / 2 || !tryWhatIsLeft(targets)) {
    if (still_ >= minute) game_.fail("nothing has led on from " + place_ + " for a minute");
    actAtRandom(targets);
  }
  game_.frames(below(4) == 0 ? below(3) : between(5, 15));
}

void RandomPlayer::actAtRandom(const std::vector<sight::Target>& targets) {
  const int choice = below(100);
  if (steps_ < seeksBattleUntil_ && game_.view() == View::UIArenaMatchingView && !sight::frontDialog()) {
    note("waits for an opponent");
    game_.frames(minute / 10);
  } else if (choice < 5) {
    note("presses back");
    game_.back();
  } else if (choice < 7) {
    constexpr int pauses[] = {1, 5, 60, 600, 3 * 3600, 25 * 3600};
    const int seconds = pauses[below(std::ssize(pauses))];
    note(formatText("pauses for {0} s", seconds));
    game_.pass(TimeSpan::seconds(seconds));
  } else if (!targets.empty()) {
    touch(choose(targets));
  } else {
    note("taps the screen");  // a show may be waiting for that
    game_.press({20, 360});
  }
}

// The least touched of three: else the menu and the way back would keep it out of the deeper screens.
const sight::Target& RandomPlayer::choose(const std::vector<sight::Target>& targets) {
  if (steps_ < seeksBattleUntil_)
    for (const std::string_view name : buttonsToBattles)
      for (const auto& target : targets)
        if (target.object->name() == name && below(4) != 0) return target;

  const auto any = [&] { return &targets[below(std::ssize(targets))]; };
  const auto touches = [&](const sight::Target* one) -> int& {
    return touches_[sight::pathOf(*one->object)];
  };
  const sight::Target* chosen = std::ranges::min({any(), any(), any()}, {}, touches);
  ++touches(chosen);
  return *chosen;
}

// Before it gives up on a screen, it has tried everything there once.
bool RandomPlayer::tryWhatIsLeft(const std::vector<sight::Target>& targets) {
  for (const auto& [object, point] : targets)
    if (const std::string path = sight::pathOf(*object); tried_.insert(path).second) {
      note("taps " + path);
      game_.press(point);
      return true;
    }
  if (!tried_.insert("back").second) return false;
  note("presses back");
  game_.back();
  game_.settle();
  return true;
}

void RandomPlayer::touch(const sight::Target& target) {
  const std::string path = sight::pathOf(*target.object);
  const int choice = below(10);
  if (target.object->get<TextInput>()) {
    const char* text = texts[below(std::ssize(texts))];
    note(formatText("types \"{0}\" into {1}", text, path));
    game_.press(target.point);
    game_.type(text);
    if (choice < 4) game_.key(choice < 2 ? "Return" : "Backspace");
  } else if (choice == 0) {
    note("holds " + path);
    game_.press(target.point, 1);
  } else if (choice <= 2) {
    const int x = between(-300, 300), y = between(-300, 300);
    note(formatText("drags {0} by {1} {2}", path, x, y));
    game_.swipe(target.point, {static_cast<float>(x), static_cast<float>(y)}, choice == 1);
  } else {
    note("taps " + path);
    game_.press(target.point);
  }
}

void RandomPlayer::restart() {
  note("starts the game again");
  const Token spared = spareNetwork();
  tally_.frames += Clock::get().frameCount();
  game_.restartLoggedIn();
  if (network_) network_->connect();
  frame_ = 0;
  place_.clear();
  openAnyView();
}

void RandomPlayer::followAWhim() {
  game_.settle();
  if (!game_.reaches("anchor/btn_menu")) return;  // a player couldn't leave now either
  const int choice = below(3);
  if (choice == 0) openAnyView();
  if (choice != 1) return;
  open(viewsBeforeBattles[below(std::ssize(viewsBeforeBattles))]);
  seeksBattleUntil_ = steps_ + stepsTowardsABattle;
}

void RandomPlayer::openAnyView() {
  const auto views = Playing::builtViews();
  open(views[below(std::ssize(views))]);
}

void RandomPlayer::open(int view) {
  note(formatText("follows a link to view {0}", view));
  if (const auto holder = UIBase::ViewHolder()) {
    holder->ChangeView(view);  // the view that is shown may ask about unsaved changes first, or refuse
  } else {
    const Token spared = spareNetwork();
    game_.open(view);
  }
}

void RandomPlayer::noteProgress(const std::vector<sight::Target>& targets) {
  const auto dialog = sight::frontDialog();
  std::string place = formatText("{0}, view {1}{2}", World::get().sceneName(), game_.view(),
                                 dialog ? ", " + dialog->name() : "");
  // A battle leads on by itself as long as its turns pass.
  const bool isInBattle = World::get().sceneName() == bsScene::ToLabel(bsScene::BATTLE);
  if (isInBattle) place += formatText(", turn {0}", Fighting::slot(1).turn);
  // So does a story, as long as its words change.
  Ref<UIAdv> story;
  for (const auto& target : targets)
    if (!story) story = target.object->getInParents<UIAdv>();
  if (story) place += ", " + sight::textOf(*story->object());

  if (game_.view()) tally_.views.insert(game_.view());
  tally_.battles += !std::exchange(isInBattle_, isInBattle) && isInBattle;
  if (!dialog) tally_.stories += !std::exchange(isInStory_, bool(story)) && story;
  if (std::exchange(place_, place) != place) known_ = tried_ = {};

  const std::size_t before = known_.size();
  known_.insert("back");
  for (const auto& target : targets) known_.insert(sight::pathOf(*target.object));
  // Shows follow each other behind the same single button: ten awakenings after a draw take over a minute.
  if (targets.size() == 1) known_.insert(sight::textOf(layoutOf(*targets[0].object)));
  const int now = Clock::get().frameCount();
  // The game may wait a minute for a reply.
  waited_ = network_ && network_->withholdsReply() ? waited_ + now - frame_ : 0;
  const bool mayWait = waited_ > 0 && waited_ <= minute;
  still_ = known_.size() > before || mayWait ? 0 : still_ + now - frame_;
  frame_ = now;
}

void RandomPlayer::checkReplies() {
  const auto& asked = game_.asked();
  for (std::size_t i = replies_; i < asked.size(); ++i)
    if (asked[i].status == eStatusCodeTable::SC_BadRequest)
      game_.fail("status 400 for " + asked[i].path + " " + asked[i].body);
  replies_ = std::max<std::size_t>(asked.size(), 1) - 1;  // the last may still be on its way
}

// A dialog may hold up the requests; other scenes have no session, or things in hand that no load tells. The
// player's status sends its settings only when it is left. A reply that was lost is made up for at the title,
// to which the screen fades.
bool RandomPlayer::canCheckStore() const {
  if (network_ && (network_->withholdsReply() || !bsFadeManager::Instance()->IsFinish())) return false;
  return game_.view() != 0 && game_.view() != View::UIPlayerStatusView && !sight::frontDialog();
}

void RandomPlayer::checkStore() {
  const Token spared = spareNetwork();
  const std::size_t before = game_.asked().size();
  game_.checkStore();
  ownRequests_ += game_.asked().size() - before;
}

Token RandomPlayer::spareNetwork() { return network_ ? network_->spare() : Token(); }

void RandomPlayer::note(const std::string& step) {
  last_.push_back(formatText("{0}: {1}", steps_, step));
  if (last_.size() > stepsTold) last_.pop_front();
}
