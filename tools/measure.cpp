// Measures the whole game for docs/benchmarks.md. tools/measure builds it and gives it a window.
#include <malloc.h>
#include <unistd.h>

#include <ctime>
#include <fstream>
#include <iostream>
#include <thread>

#include "app/Folders.h"
#include "app/device/UUID.h"
#include "data/gdMission.h"
#include "data/gdUserData.h"
#include "engine/base/Format.h"
#include "game/draws/UIZinduAnimation.h"
#include "game/root/Game.h"
#include "game/tutorial/gsTutorial.h"
#include "net/bsNetworkManager.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Mission.h"
#include "tables/rows/ViewSettingsTable.h"
#include "tests/tools/AtTheTitle.h"
#include "tests/tools/Crowd.h"
#include "tests/tools/Online.h"
#include "tests/tools/Pupil.h"
#include "ui/dialog/UIDialogHolder.h"
#include "ui/view/UIViewHolder.h"

namespace {

using namespace std::chrono;

// The counts of frames below are multiples of this, so 2 * second is 60 frames. Stopwatch divides
// a real second by it as well, which makes a frame 33.3 ms long.
constexpr int second = 30;  // frames

double processorTime(clockid_t clock) {
  timespec time;
  clock_gettime(clock, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// While it lives the frames come at a player's pace, whatever is under way, and it notes the main thread's
// processor time for each.
class Stopwatch {
 public:
  // The capture takes the old game.waits here, before the body overwrites it, so the token has the
  // right value to put back.
  explicit Stopwatch(Driver& game) : waiting_([&game, before = game.waits] { game.waits = before; }) {
    game.waits = hurries_;
    scope_.run([this]() -> Task<> {
      for (auto next = steady_clock::now();;) {
        co_await nextFrame();
        co_await endOfFrame();
        // The thread's clock stands still while the thread sleeps, so the pause below adds next to
        // nothing to the following frame.
        const double now = processorTime(CLOCK_THREAD_CPUTIME_ID);
        // std::exchange leaves now in last_ and gives the earlier reading, so an entry spans from
        // the end of one frame to the end of the next. The first counts from the making of the
        // stopwatch.
        frames_.push_back(now - std::exchange(last_, now));
        // A late frame isn't made up for. With next at 100 ms and the clock at 120, next becomes
        // 133 and the thread sleeps 13 ms; with the clock at 180 it becomes 180 and the next frame
        // follows at once, without a burst of short ones.
        next = std::max(next + nanoseconds(1s) / second, steady_clock::now());
        if (!hurries_) std::this_thread::sleep_until(next);
      }
    });
  }
  // The median of the heaviest second: a single frame that loads something counts as the longest only.
  double usual() const {
    // Fewer frames than a second has make one window of them all: 10 frames give a count of 10 and
    // the median at index 5. With 45 frames there are 16 windows of 30, beginning at 0 to 15.
    const auto count = std::min<std::ptrdiff_t>(std::ssize(frames_), second);
    double most = 0;
    for (auto first = frames_.begin(); frames_.end() - first >= count; ++first) {
      std::vector<double> some(first, first + count);
      std::ranges::sort(some);
      most = std::max(most, some[some.size() / 2]);
    }
    return most;
  }
  double longest() const { return std::ranges::max(frames_); }

 private:
  const bool hurries_ = std::getenv("HURRY");
  const Token waiting_;
  double last_ = processorTime(CLOCK_THREAD_CPUTIME_ID);
  std::vector<double> frames_;
  // Has to stay the last member, so that it is destroyed first: its task writes to frames_ and
  // last_, which must outlive it.
  TaskScope scope_;
};

std::string nameOf(int view) { return gdTable::Instance()->ViewSettings.Item(view)->name; }

// The download at the end of the first tutorial leads on by itself.
std::vector<int> viewsThatStay() {
  auto views = Playing::builtViews();
  std::erase(views, View::UITutorialDownloadView);
  return views;
}

// One mission stands for each background. emplace leaves an entry that is already there alone, so
// of two missions with the same background the one that the table lists first stays.
std::map<std::uint32_t, int> missionsByBackground(int first, int last) {
  const Playing game(Veteran);
  std::map<std::uint32_t, int> all;
  for (const auto& mission : gdTable::Instance()->Mission)
    if (mission.mission_id >= first && mission.mission_id <= last)
      all.emplace(mission.background, mission.mission_id);
  return all;
}

// ---- frames

// Each prints a row, with the name of its table in front. tools/measure sorts them.
void watch(const char* table, const std::string& name, Driver& game, const std::function<void()>& play) {
  // The stopwatch runs for as long as play does, so whatever must not count, such as opening a
  // view, has to be done before the call.
  const Stopwatch frames(game);
  play();
  std::cout << formatText("{0} | {1} | {2:F1} ms | {3:F1} ms |", table, name, frames.usual(),
                          frames.longest())
            << std::endl;
}

void watchLongest(const char* table, const std::string& name, Driver& game,
                  const std::function<void()>& play) {
  const Stopwatch frames(game);
  play();
  std::cout << formatText("{0} | {1} | {2:F1} ms |", table, name, frames.longest()) << std::endl;
}

void watchTitle() {
  Playing game;
  passCaution(game);
  watch("screen", "the title", game, [&] { game.frames(2 * second); });
}

// For what no view shows at rest: the quiz, stories, the lesson's battle and a draw.
void watchTutorial() {
  Playing game(InTheFirstTutorial(0));
  Pupil pupil(game);
  pupil.comeHome();
  while (gsTutorial::IsFirstTutorial()) {
    const int step = Pupil::counter();
    watch("screen", formatText("the first tutorial after step {0}", step), game, [&] {
      game.frames();
      pupil.followUntil([=] { return Pupil::counter() != step; });
    });
  }
}

void watchDraw() {
  Playing game(Veteran, View::UIZinduTop);
  watch("screen", "a draw's show", game, [&] {
    // The end is looked for once in 60 frames, with a tap after each such stretch. A show that
    // ends in the 70th frame is still watched for 120.
    const Running show = UIBase::ViewHolder()->Current()->run(
        UIZinduAnimation::StartAnim({{0, 3, 3, 3, 5}}, {13, 8, 1, 3, 7, 14, 12, 16, 24, 29}));
    while (!show.finished()) game.frames(2 * second), game.press({480, 360});
  });
}

// Each is opened from the harbour, and for the first time in this run of the game.
void watchChanges() {
  Playing game(Veteran);
  watchLongest("change", "into the harbour's scene", game, [&] { game.open(View::UIHomeView); });
  for (const int view : viewsThatStay()) {
    if (view == View::UIHomeView) continue;
    // Back to the harbour outside the stopwatch, so that the row holds the one change alone.
    game.open(View::UIHomeView);
    watchLongest("change", nameOf(view), game, [&] { game.open(view); });
    game.leave();
  }
}

void watchViews() {
  Playing game(Veteran);
  for (const int view : viewsThatStay()) {
    game.open(view);
    watch("screen", nameOf(view), game, [&] { game.frames(second); });
    UIDialogHolder::Open(Dialog::GIFT_BOX_ALL_RECEIVED_CONFIRM);
    // The first 10 frames with the dialog pass unwatched, so its opening doesn't count; the next
    // 10 make the row.
    game.frames(second / 3);
    watch("screen", "a dialog over " + nameOf(view), game, [&] { game.frames(second / 3); });
    game.leave();
  }
}

// Each in a game that has seen no battle yet. Only the story's: the gates of events refuse the usual party.
void watchMissions(int first, int last) {
  for (const auto& [background, mission] : missionsByBackground(first, last)) {
    const std::string name = formatText("mission {0}", mission);
    Fighting game(Veteran);
    game.open(View::UIHomeView);
    // The request is made before the stopwatch starts. The row covers the setting up of the battle
    // and the way in until it is playing.
    const auto request = game.startOnServer(mission);
    watchLongest("battle", name, game, [&] {
      game.finish(btl::BattlePrepare::I().setupSingleMission(request, gdUserData::Mission().MissionStart));
      game.enter();
      game.untilPlaying();
    });
    game.setAuto(true);
    watch("screen", name + " on auto", game, [&] { game.frames(6 * second); });
  }
}

void watchGuildBattle() {
  Online game;
  game.open(View::UIGuildHomeView);
  game.pairGuild();
  watchLongest("battle", "a guild battle", game, [&] {
    game.askGuildBattle();
    game.untilPlaying();
  });
  watch("screen", "a guild battle", game, [&] { game.frames(20 * second); });
}

void watchCrowd() {
  Crowd game;
  watch("screen", "13 a side, one skill after the other", game, [&] {
    for (int i = 0; i < 20 * second; ++i) game.keepCasting(), game.frames();
  });
}

const std::map<std::string_view, void (*)()> watches{{"title", watchTitle},
                                                     {"tutorial", watchTutorial},
                                                     {"draw", watchDraw},
                                                     {"changes", watchChanges},
                                                     {"views", watchViews},
                                                     {"early-missions", [] { watchMissions(10011, 10024); }},
                                                     {"late-missions", [] { watchMissions(10025, 10040); }},
                                                     {"guild", watchGuildBattle},
                                                     {"crowd", watchCrowd}};

// ---- starting

// The game as a player starts it, with a server of its own.
struct Installed : Driver {
  explicit Installed(const std::filesystem::path& data)
      : Driver([](Engine& engine) { Game::start(engine); }, data) {}

  // Taps as soon as the game lets it.
  void goToTheHarbour() {
    // The condition also does the tapping. While there is no view holder it taps the first button
    // within reach, or the screen itself if there is none, and says false to be asked again. Once
    // there is a holder it touches nothing more and waits until a view is current and changes are
    // allowed.
    until(
        [&] {
          const auto holder = UIBase::ViewHolder();
          if (holder) return holder->Current() && !holder->IsDisableChange();
          for (const char* button :
               {"DialogHolder/…/btn_dialog_r", "DialogHolder/…/btn_dialog_c", "btn_title01"})
            if (reaches(button)) return tap(button), false;
          press({480, 360});
          return false;
        },
        3000);
    if (UIBase::ViewHolder()->Current()->ViewId() != View::UIHomeView) fail("this isn't the harbour");
  }
};

void startFirst(const std::filesystem::path& data) {
  // The comma keeps the first game alive until its identifier has been read, and the end of the
  // statement ends it before the server below opens.
  const std::string device = (Installed(data), UUID::Identifier());
  {
    // The block ends this server before the second game starts on the same folder.
    GameServer server({.data = data / "server", .content = server::Content::shipped()});
    server.change(server.addPlayer(device, "ナギ"), Veteran);
  }
  Installed(data).goToTheHarbour();
}

void startAgain(const std::filesystem::path& data) {
  const auto begin = steady_clock::now();
  Installed game(data);
  // Here for its pace alone; what it notes isn't printed. It has to come after the game, whose
  // waits it puts back when it goes.
  const Stopwatch pace(game);
  game.goToTheHarbour();
  std::cout << formatText(
      "\nFrom a second start to the harbour: {0:F1} s by the clock, {1:F2} s of processor time\n",
      duration<double>(steady_clock::now() - begin).count(), processorTime(CLOCK_PROCESS_CPUTIME_ID) / 1000);
}

// ---- memory

void printMemory(int walk) {
  const auto heap = mallinfo2();
  long pages = 0;
  // The file begins with the total and the resident size in pages. Both are read into the same
  // variable, so the second stays: 30000 pages of 4096 bytes print as 122.9 MB.
  std::ifstream("/proc/self/statm") >> pages >> pages;
  std::cout << formatText("| {0} | {1:F2} MB | {2:F1} MB |", walk,
                          static_cast<double>(heap.uordblks + heap.hblkhd) / 1e6,
                          static_cast<double>(pages * getpagesize()) / 1e6)
            << std::endl;
}

// All in one scene, as in a long evening without a battle.
void measureMemory(int walks) {
  Playing game(Veteran, View::UIHomeView);
  bsNetworkManager::Instance()->http = Http::connected();  // the tests' own keeps every request
  Engine::get().setDrawEvery(10);
  std::cout << "\nMemory after so many walks through all views: allocated, and resident\n";
  for (int walk = 1; walk <= walks; ++walk) {
    for (const int view : viewsThatStay()) game.open(view);
    game.open(View::UIHomeView);
    // Warnings that pile up from walk to walk would show as growth of the game.
    game.warnings = {};
    // With the usual 100 walks that is three rows, with 10 it is two, and with ALL set one for
    // each walk.
    if (walk == 1 || walk == 10 || walk == walks || std::getenv("ALL")) printMemory(walk);
  }
}

}  // namespace

int main(int argc, char** argv) try {
  // An argument that isn't given is empty. An unknown PART or a missing FOLDER falls through to
  // the message with the usage, while memory without a number takes 100 walks.
  const std::string_view what = argc > 1 ? argv[1] : "", detail = argc > 2 ? argv[2] : "";
  if (what == "frames" && watches.contains(detail))
    watches.at(detail)();
  else if (what == "first-start" && !detail.empty())
    startFirst(detail);
  else if (what == "second-start" && !detail.empty())
    startAgain(detail);
  else if (what == "memory")
    measureMemory(parseNumber<int>(detail).value_or(100));
  else
    throw std::runtime_error(
        "measure frames PART | first-start FOLDER | second-start FOLDER | memory [WALKS]");
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
