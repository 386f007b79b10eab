/*
 * Plays the game by chance and watches for trouble. Each pass of play() takes a step, looks
 * through the replies that have come since, and now and then compares the store with the server. A
 * step notes where the game stands, then acts on one of the targets in reach, or works through the
 * untried ones when nothing new has turned up for a while. Every choice is drawn from chance_, so
 * the order and number of draws must not depend on anything but the game, or a seed no longer
 * repeats its run.
 */
#include "tests/RandomPlayer.h"

#include "app/scene/bsScene.h"
#include "engine/base/Format.h"
#include "engine/scene/World.h"
#include "engine/touch/TextInput.h"
#include "game/units/party/PartyEdit.h"
#include "protocol/StatusCode.h"
#include "tests/Fighting.h"
#include "ui/view/UIViewHolder.h"

namespace {

// The game runs at 30 frames a second, which makes 1800.
constexpr int minute = 60 * 30;  // frames
constexpr std::size_t stepsTold = 20;
constexpr int stepsToAStoreCheck = 100;

// Text that is easily mishandled: a lone space, colour markup, format placeholders, a character of
// four bytes in UTF-8, characters that JSON or markup must escape, and a long name.
const char* const texts[] = {
    "ソラ",       "a",     "1234", " ",      "運営",
    "[FF0000]赤", "{0}%s", "😀",    "\"\\<&", "あいうえおかきくけこさしすせそたちつてとなにぬねの"};

}  // namespace

Playing RandomPlayer::gameOf(std::uint64_t seed) {
  // Seed 6 gives the Pauper, 1 the Veteran and 2 the Newcomer.
  return Playing(std::array{Pauper, Veteran, Newcomer}[seed % 3], 0, Packed::Bundles::OfTheTwoDownloads);
}

void RandomPlayer::play(int steps) {
  game_.settles = false;  // a player doesn't wait for the screen either
  // Frames that passed before this call must not count as standing still.
  frame_ = Clock::get().frameCount();
  try {
    if (World::get().sceneName() == bsScene::ToLabel(bsScene::NULL_)) openAnyView();
    for (bool isCheckDue = false; steps > 0; --steps) {
      step();
      checkReplies();
      // steps_ runs on over several calls, while steps counts down to 1 in the last pass. A check
      // that is due stays due until the store can be checked, but lapses if the run ends first.
      isCheckDue |= ++steps_ % stepsToAStoreCheck == 0 || steps == 1;
      if (!isCheckDue) continue;
      // Settled before the question is asked, since a dialog may open or close meanwhile.
      game_.settle();
      if (!canCheckStore()) continue;
      game_.checkStore();
      isCheckDue = false;
    }
  } catch (const std::exception& error) {
    std::string report = formatText("{0}\nseed {1}, step {2}; the last ones:", error.what(), seed_, steps_);
    for (const std::string& line : last_) report += "\n  " + line;
    throw std::runtime_error(report);
  }
}

void RandomPlayer::step() {
  if (Engine::get().quitting()) {
    note("starts the game again");
    game_.restartLoggedIn();
    // The new game counts its frames afresh, and the old number would make the difference in
    // noteProgress() negative.
    frame_ = 0;
    openAnyView();
  }

  const auto targets = sight::targets();
  noteProgress(targets);
  // Below 900 quiet frames it acts by chance. From then on it tries each untried target, and only
  // when none is left and 1800 frames have passed does it give up.
  if (still_ < minute / 2 || !tryWhatIsLeft(targets)) {
    if (still_ >= minute) game_.fail("nothing has led on from " + place_ + " for a minute");
    actAtRandom(targets);
  }
  // A quarter of the steps wait for two frames at most, so that some actions fall into a running
  // transition.
  game_.frames(chance_.below(4) == 0 ? chance_.below(3) : chance_.between(5, 15));
}

void RandomPlayer::actAtRandom(const std::vector<sight::Target>& targets) {
  // 5 in 100 press back, 2 pause, and the rest touch a target.
  const int choice = chance_.below(100);
  if (choice < 5) {
    note("presses back");
    game_.back();
  } else if (choice < 7) {
    constexpr int pauses[] = {1, 5, 60, 600, 3 * 3600, 25 * 3600};
    const int seconds = pauses[chance_.below(std::ssize(pauses))];
    note(formatText("pauses for {0} s", seconds));
    game_.pass(TimeSpan::seconds(seconds));
  } else if (!targets.empty()) {
    touch(targets[chance_.below(std::ssize(targets))]);
  } else {
    note("taps the screen");  // a show may be waiting for that
    game_.press({20, 360});
  }
}

// Before it gives up on a screen, it has tried everything there once.
bool RandomPlayer::tryWhatIsLeft(const std::vector<sight::Target>& targets) {
  // Inserting marks a target as tried, so each call taps one that is new and returns. Back comes
  // last, and false means that nothing is left.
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
  // Drawn once and read differently: for a text field 0 and 1 press Return, 2 and 3 Backspace;
  // elsewhere 0 holds, 1 and 2 drag, and the others tap.
  const int choice = chance_.below(10);
  if (target.object->get<TextInput>()) {
    const char* text = texts[chance_.below(std::ssize(texts))];
    note(formatText("types \"{0}\" into {1}", text, path));
    game_.press(target.point);
    game_.type(text);
    if (choice < 4) game_.key(choice < 2 ? "Return" : "Backspace");
  } else if (choice == 0) {
    note("holds " + path);
    game_.press(target.point, 1);
  } else if (choice <= 2) {
    // Drawn in two declarations, whose order is fixed. As arguments of one call they could be
    // drawn in either order, and the seed would play differently elsewhere.
    const int x = chance_.between(-300, 300), y = chance_.between(-300, 300);
    note(formatText("drags {0} by {1} {2}", path, x, y));
    game_.swipe(target.point, {static_cast<float>(x), static_cast<float>(y)}, choice == 1);
  } else {
    note("taps " + path);
    game_.press(target.point);
  }
}

void RandomPlayer::openAnyView() {
  const auto views = Playing::builtViews();
  const int view = views[chance_.below(std::ssize(views))];
  note(formatText("follows a link to view {0}", view));
  // Unsaved changes are asked about first, and a start that is paid for isn't left.
  const auto holder = UIBase::ViewHolder();
  const auto current = holder ? holder->Current() : nullptr;
  if (current && (current.as<UIPartyEditView>() || current->IsChangeRefused()))
    holder->ChangeView(view);
  else
    game_.open(view);
  // Makes the next noteProgress() see a new place, even if the same view was drawn again.
  place_.clear();
}

void RandomPlayer::noteProgress(const std::vector<sight::Target>& targets) {
  const auto dialog = sight::frontDialog();
  std::string place = formatText("{0}, view {1}{2}", World::get().sceneName(), game_.view(),
                                 dialog ? ", " + dialog->name() : "");
  // A battle leads on by itself as long as its turns pass.
  if (World::get().sceneName() == bsScene::ToLabel(bsScene::BATTLE))
    place += formatText(", turn {0}", Fighting::slot(1).turn);
  if (game_.view()) views_.insert(game_.view());
  // A new place forgets the targets of the old one. Since "back" is then inserted below, known_
  // grows even on a screen without targets, and still_ returns to 0.
  if (std::exchange(place_, place) != place) known_ = tried_ = {};

  const std::size_t before = known_.size();
  known_.insert("back");
  for (const auto& target : targets) known_.insert(sight::pathOf(*target.object));
  const int now = Clock::get().frameCount();
  still_ = known_.size() > before ? 0 : still_ + now - frame_;
  frame_ = now;
}

void RandomPlayer::checkReplies() {
  const auto& asked = game_.asked();
  for (std::size_t i = replies_; i < asked.size(); ++i)
    if (asked[i].status == eStatusCodeTable::SC_BadRequest)
      game_.fail("status 400 for " + asked[i].path + " " + asked[i].body);
  // With five requests the next call starts at index 4 and sees the last one again. The maximum
  // keeps an empty list from wrapping below zero.
  replies_ = std::max<std::size_t>(asked.size(), 1) - 1;  // the last may still be on its way
}

// A dialog may hold up the requests; other scenes have no session, or things in hand that no load tells. The
// player's status sends its settings only when it is left.
bool RandomPlayer::canCheckStore() const {
  return game_.view() != 0 && game_.view() != View::UIPlayerStatusView && !sight::frontDialog();
}

void RandomPlayer::note(const std::string& step) {
  // Called before the action itself, so the step that fails is the last in the report.
  last_.push_back(formatText("{0}: {1}", steps_, step));
  if (last_.size() > stepsTold) last_.pop_front();
}
