// Plays one tutorial at a time, row by row, and reports what has been recorded.
#include "game/tutorial/gsTutorial.h"

#include <deque>

#include "app/Debug.h"
#include "app/bs.h"
#include "app/bsApplication.h"
#include "data/gdUserGeneral.h"
#include "game/Screens.h"
#include "game/story/gsAdv.h"
#include "game/tutorial/TutorialProgress.h"
#include "protocol/Account.h"
#include "tables/ids/Values.h"
#include "tables/ids/eIdTutorial.h"
#include "tables/rows/TutorialAdvTable.h"
#include "tables/rows/TutorialDialogTable.h"

namespace {

// Plays the first row with this id. A missing one is only logged, so the tutorial goes on as if
// the story had been played.
Task<> gsAdvTutorial(int tutorialAdvId) {
  for (const auto& row : gdTable::Instance()->TutorialAdv)
    if (row.id == tutorialAdvId) {
      gsAdv adv;
      adv.Initialize(row.res_id);
      co_await adv.Play();
      Debug::Log("tutorial adv end. tutorialAdvId = " + std::to_string(tutorialAdvId));
      co_return;
    }
  Debug::Log("Not Found Adv Data!! tutorialAdvId = " + std::to_string(tutorialAdvId));
}

std::vector<UIDialogHolder::DT_INFO> pagesOfTutorial(int tutorialDialogId) {
  auto rows = gdTable::Instance()->TutorialDialog.GetList();
  // The list holds pointers and is a local copy, so erasing and sorting leave the table as it is.
  std::erase_if(rows, [=](const auto* row) { return row->dialog_id != tutorialDialogId; });
  std::ranges::stable_sort(rows, {}, &Table::TutorialDialogTableRow::sort_no);
  std::vector<UIDialogHolder::DT_INFO> pages;
  for (const auto* row : rows) pages.push_back({row->res_id, row->title_id});
  return pages;
}

// False when the pages have gone unread with their screen.
Task<bool> gsSceneByTutorial(int tutorialDialogId) {
  // Stays on at every return from here; freeTheScreen lifts it when the whole tutorial ends or is
  // abandoned.
  UIDialogHolder::Instance()->SetInvalidTap(true);
  const auto pages = pagesOfTutorial(tutorialDialogId);
  // Without pages there is nothing to leave unread, so the row still counts as played.
  if (pages.empty()) co_return true;
  if (!co_await UIDialogHolder::OpenTutorial(pages)) co_return false;
  co_await seconds(0.4);
  co_return true;
}

// One report is under way at a time, so that an older one can't overtake a newer.
bool& isTutorialReportUnderWay = ClassWide::ofPlayer(false);
bool& isTutorialReportDue = ClassWide::ofPlayer(false);

Task<> reportTutorial() {
  isTutorialReportUnderWay = true;
  // The flag is cleared before the request goes out, so a change during the wait sets it again and
  // causes another round. Three changes during one request give one more report, with the latest
  // values.
  while (std::exchange(isTutorialReportDue, false)) {
    const gdUserGeneral& player = gdUserData::General();
    co_await netSeqPlayerTutorial::Ask(
        {player.TutorialInit(), player.TutorialScene(), player.TutorialStep()});
  }
  isTutorialReportUnderWay = false;
}

void markTutorial(int tutorialId) {
  if (tutorial::SetPlayedTutorialFromTutorialId(tutorialId)) tutorial::UpdateServerTutorialFlag();
}

}  // namespace

void tutorial::UpdateServerTutorialFlag() {
  // Set before the check: a running report finds it in its loop, otherwise a new one starts with
  // it.
  isTutorialReportDue = true;
  if (!isTutorialReportUnderWay) Tasks::get().run(reportTutorial());
}

// Holds the tutorial that plays and the checks that wait for its end. Each Update calls
// NextTutorial, which starts the next row once the last one has ended and its report is through.
// It leads to finish, which calls back, or to abandon, which doesn't.
class gsTutorial::Director {
 public:
  TutorialCallback _callback;
  bool _isPlay = false;

  // The id must have at least one row, because StartTutorial takes the first without looking.
  void play(int tutorialId) {
    Tutorials = tutorial::rowsOf(tutorialId);
    playTutorialIndex = 0;
    _isPlay = true;
    sceneEnds = bs::App->evSceneChange.subscribe([this](bsScene::ID) { abandon(); });
    StartTutorial();
  }

  // What concerns the first tutorial waits for the end of the one that plays; of two for one part, the first.
  void whenIdle(int tutorialId, std::function<void()> check) {
    if (!_isPlay) return check();
    if (!std::ranges::count(readyTutorials, tutorialId, &Ready::tutorialId))
      readyTutorials.push_back({tutorialId, std::move(check)});
  }

  void callBack() {
    // Emptied before the call, so that it runs once and may itself set a new callback.
    if (const auto callback = std::exchange(_callback, {})) callback();
  }

  void NextTutorial() {
    // A running row is left alone. Unread pages are dealt with before the report, since abandoning
    // needn't wait for the server.
    if (!_isPlay || !row.empty()) return;
    if (isUnread) return abandon();
    if (IsTrans()) return;
    playTutorialIndex < Tutorials.size() ? StartTutorial() : finish();
  }

 private:
  struct Ready {
    int tutorialId;
    std::function<void()> check;
  };

  // The index moves on before the row has played: with two rows it goes from 0 to 1 to 2, and at 2
  // the tutorial finishes.
  void StartTutorial() { row.run(playRow(Tutorials[playTutorialIndex++])); }

  // The row is passed by value, so the task keeps its own copy however long it waits.
  Task<> playRow(tutorial::FlowRow flow) {
    using Type = Table::eTutorialFlowTableTutorialType;
    if (flow.type == Type::eTT_ADV && flow.adv_id != 0) co_await gsAdvTutorial(flow.adv_id);
    if (flow.type == Type::eTT_Dialog) isUnread = !co_await gsSceneByTutorial(flow.dialog_id);
    // Unread pages aren't recorded, so the tutorial can come again. A row of another type plays
    // nothing and is recorded at once.
    if (!isUnread && tutorial::SetPlayed(flow)) tutorial::UpdateServerTutorialFlag();
  }

  // Before the callback, which may block the screen for reasons of its own.
  void freeTheScreen() {
    sceneEnds.drop();
    bs::App->PopTutorialBack();
    UIDialogHolder::Instance()->SetInvalidTap(false);
  }

  void finish() {
    freeTheScreen();
    // _isPlay is still true here, so a first tutorial part that the callback asks for is queued
    // and is started by the loop below.
    callBack();
    _isPlay = false;
    // Stops as soon as a check starts a tutorial; the others wait for the end of that one.
    while (!_isPlay && !readyTutorials.empty()) {
      // Taken out of the queue before it is called, because the check may change the queue.
      const auto check = std::move(readyTutorials.front().check);
      readyTutorials.pop_front();
      check();
    }
  }

  // Rows already recorded stay so. The row under way is cancelled, and neither the callback nor
  // the waiting checks are called.
  void abandon() {
    row.cancel();
    freeTheScreen();
    _callback = {};
    readyTutorials.clear();
    _isPlay = isUnread = false;
  }

  std::vector<tutorial::FlowRow> Tutorials;
  std::size_t playTutorialIndex = 0;  // of the next row to start
  bool isUnread = false;
  std::deque<Ready> readyTutorials;
  Token sceneEnds;
  TaskScope row;
};

gsTutorial::gsTutorial() : director_(std::make_unique<Director>()) {
  UIViewHolder::TutorialView = [](int askedView) {
    const auto view = Resume(askedView);
    // A report may have been lost on the way to the title, and perhaps no other will follow.
    if (!IsTrans() && !gdUserData::General().IsTutorialReported()) tutorial::UpdateServerTutorialFlag();
    return view;
  };
}
gsTutorial::~gsTutorial() { UIViewHolder::TutorialView = nullptr; }
gsTutorial::Director& gsTutorial::director() { return *Instance()->director_; }

void gsTutorial::Update() { director_->NextTutorial(); }
bool gsTutorial::IsPlay() { return director()._isPlay; }
bool gsTutorial::IsTrans() { return isTutorialReportUnderWay; }

// Calls back at once if there is nothing to play, so SetCallback has to come first.
void gsTutorial::CheckToPlaySceneByTutorialInPass(int tutorialId) {
  if (tutorial::CheckPlayedSceneByTutorial(tutorialId) || IsPlay()) return director().callBack();
  director().play(tutorialId);
}

void gsTutorial::CheckToPlaySceneByTutorialInPass_SystemBlock() {
  constexpr int id = Table::eIdTutorial::eT_SBSystemBlock;
  if (tutorial::CheckPlayedSceneByTutorial(id) || IsPlay()) return director().callBack();
  // Shows one dialog instead of rows, so IsPlay stays false meanwhile. It is recorded and calls
  // back only when the middle button is pressed.
  UIDialogHolder::Open(Dialog::UNLOCK_SYSTEMBLOCK_NOTICE, {.center = [] {
                         markTutorial(id);
                         director().callBack();
                       }});
}

void gsTutorial::SetCallback(TutorialCallback callback) { director()._callback = std::move(callback); }

void gsTutorial::CheckToPlayFirstTutorialInPass(int tutorialId, TutorialCallback callback) {
  director().whenIdle(tutorialId, [tutorialId, callback = std::move(callback)] {
    // Asked when its turn comes, not when it was queued, because the tutorial before it may have
    // moved the counter.
    if (CheckStartUpFirstTutorial(tutorialId)) {
      // Blocks the back button until freeTheScreen takes the handler off again.
      bs::App->PushTutorialBack([] {});
      director()._callback = callback;
      director().play(tutorialId);
    } else if (callback) {
      callback();
    }
  });
}

void gsTutorial::UpdateFirstTutorialStep(int tutorialId) {
  director().whenIdle(tutorialId, [tutorialId] {
    if (!IsFirstTutorial()) return;
    bool hasMoved = false;
    // Each step must follow the counter: at 4, the steps 5 and 6 both count and cause a single
    // report, while 6 alone is refused.
    for (const int step : tutorial::GetStepFromFirstTutorialId(tutorialId))
      hasMoved |= tutorial::SetPlayedTutorialFromFirstStep(step);
    if (hasMoved) tutorial::UpdateServerTutorialFlag();
  });
}

bool gsTutorial::IsClearSky() {
  return tutorial::CheckPlayedSceneByTutorial(Table::eIdTutorial::eT_SBClearSky);
}
void gsTutorial::OnClearSky() { markTutorial(Table::eIdTutorial::eT_SBClearSky); }

// Either answer will do. During the first tutorial both count as played, so this is true then as
// well.
bool gsTutorial::CheckRespondedReview() {
  return tutorial::CheckPlayedSceneByTutorial(Table::eIdTutorial::eT_SBReviewYes) ||
         tutorial::CheckPlayedSceneByTutorial(Table::eIdTutorial::eT_SBReviewNo);
}
void gsTutorial::YesReview() { markTutorial(Table::eIdTutorial::eT_SBReviewYes); }
void gsTutorial::NoReview() { markTutorial(Table::eIdTutorial::eT_SBReviewNo); }
