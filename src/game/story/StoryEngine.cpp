// The commands 9 to 12 and 14 to 45, and the table of all.
#include "game/story/StoryEngine.h"

#include "assets/sound/bsAudioManager.h"
#include "data/gdUserDataAvatar.h"
#include "engine/base/Random.h"
#include "game/Screens.h"
#include "game/tutorial/Lesson.h"
#include "tables/rows/M_Quiz.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/M_UnitResSet.h"
#include "ui/view/bsFadeManager.h"

namespace qk {
namespace {

StoryEngine& storyOf(Call& call) { return call.host<StoryEngine>(); }
// The screen stands between onAdvInitialize and onAdvFinalize, so the commands that reach for it
// belong between those two.
Ref<UIAdv> screenOf(Call& call) { return storyOf(call).AdvView.uiadv; }
Ref<UIAdvWindow> windowOf(Call& call) { return screenOf(call)->window; }
// Argument 0 is the slot in the commands for figures, so their own arguments start at 1.
Ref<UIAdvChara> slotOf(Call& call) { return screenOf(call)->GetChara(call.integer(0)); }

// Scripts give milliseconds: 1500 becomes 1.5, and a negative time counts as none.
float secondsAt(Call& call, int i) { return static_cast<float>(std::max(call.integer(i), 0)) / 1000; }
float alphaAt(Call& call, int i) { return static_cast<float>(std::clamp(call.integer(i), 0, 100)) / 100; }
Vec2 placeAt(Call& call, int i) { return {float(call.integer(i)), float(call.integer(i + 1))}; }
std::string textAt(Call& call, int i) { return std::string(call.text(i)); }

// A retry ends the frame and has the same command called again, with isFirst false from then on.
CommandResult waitWhile(bool isBusy) { return isBusy ? CMD_BREAK_RETRY : CMD_NEXT; }

// Begins a task of this part on the first call, and waits for it. A part that is absent, or goes meanwhile,
// isn't waited for.
template <class Part, class... Arguments>
CommandResult perform(Call& call, Ref<Part> part, auto task, Arguments... arguments) {
  // The task is kept in the story's one action, which the next waiting command overwrites. The
  // arguments are used on the first call alone, though callers may work them out again on each
  // retry.
  StoryEngine& story = storyOf(call);
  if (call.isFirst()) story.action = part ? part->run(std::invoke(task, *part, arguments...)) : Running();
  return waitWhile(!story.action.finished());
}

// ---- time, taps and the cover

CommandResult onWait(Call& call) {
  // Kept in the engine's work from frame to frame. A wait of 100 at 50 ms a frame goes 100, 50, 0
  // and ends at the third call; a wait of 0 still costs one frame.
  std::int32_t& left = call.engine.work[0];
  left = call.isFirst() ? std::max(call.integer(0), 0)
                        : left - static_cast<int>(Clock::get().frameTime() * 1000);
  return waitWhile(call.isFirst() || left >= 1);
}

CommandResult onTapWait(Call& call) {
  StoryEngine& story = storyOf(call);
  if (call.isFirst()) story.action = story.tasks.run(WaitForTap());
  return waitWhile(!story.action.finished());
}

CommandResult onSetFade(Call& call) {
  bsFadeManager::Instance()->Immediately(call.integer(0) != 0);
  return CMD_NEXT;
}

CommandResult onFade(Call& call) {
  if (call.isFirst()) bsFadeManager::Instance()->Play(call.integer(0) != 0, secondsAt(call, 1));
  // The first call waits in any case, so the fade isn't asked for its end in the frame in which it
  // was started.
  return waitWhile(call.isFirst() || !bsFadeManager::Instance()->IsFinish());
}

// ---- the screen

CommandResult onAdvInitialize(Call& call) {
  StoryEngine& story = storyOf(call);
  story.AdvView.Create(call.integer(0) == eScenario ? eScenario : eSelect);
  story.quiz.QuizSelected.clear();
  // The token marks the cue sheet as added, so a second start of the quiz screen doesn't add it
  // again; dropping the token in onAdvFinalize removes the sheet.
  if (call.integer(0) == eSelect && !story.quizSounds) {
    bsAudioManager::AddCueSheet(bsAudioManager::SOUND_QUIZ);
    story.quizSounds = Token([] { bsAudioManager::RemoveCueSheet(bsAudioManager::SOUND_QUIZ); });
  }
  return CMD_NEXT;
}

// The layouts are built in, so the screen stands as soon as it is asked for.
constexpr Sysfunc_d onAdvInitWait = doNothing;

CommandResult onAdvFinalize(Call& call) {
  storyOf(call).quizSounds.drop();
  storyOf(call).AdvView.Release();
  storyOf(call).lesson->ReleaseWidgets();
  return CMD_NEXT;
}

// The slides, fades and shakes of figures return at once, so that several can run together; a
// script waits for them here.
CommandResult onAdvActionSync(Call& call) { return waitWhile(screenOf(call)->IsASync()); }

// ---- the window

CommandResult onAdvOpenMsg(Call& call) { return perform(call, windowOf(call), &UIAdvWindow::Open); }
CommandResult onAdvCloseMsg(Call& call) { return perform(call, windowOf(call), &UIAdvWindow::Close); }

CommandResult onAdvMsgText(Call& call) {
  // What the retries pass is ignored by perform, so they spare themselves the copy of the text.
  return perform(call, windowOf(call), &UIAdvWindow::Read, call.isFirst() ? textAt(call, 0) : "");
}

CommandResult onAdvMsgName(Call& call) {
  windowOf(call)->SetName(textAt(call, 0));
  return CMD_NEXT;
}

CommandResult onAdvMsgClear(Call& call) {
  windowOf(call)->SetSentence("");
  return perform(call, windowOf(call), &UIAdvWindow::OpenReverse);
}

CommandResult onAdvMsgNumber(Call& call) {
  screenOf(call)->winSelect->SetQuestNumber(call.integer(0));
  return CMD_NEXT;
}

// ---- figures

CommandResult openChara(Call& call, const auto& picture) {
  // Arguments 1 and 2 are the place, 3 the alpha and 4 the picture, which is a text or a resource
  // number according to the caller.
  const auto slot = slotOf(call);
  slot->SetTexture(picture);
  slot->shaker->SetPosition(placeAt(call, 1));
  slot->SetAlpha(alphaAt(call, 3));
  return CMD_NEXT;
}

CommandResult onAdvOpenChara(Call& call) { return openChara(call, textAt(call, 4)); }
CommandResult onAdvOpenCharaResId(Call& call) { return openChara(call, std::uint32_t(call.integer(4))); }

CommandResult onAdvOpenCharaUnitId(Call& call) {
  // Goes from the companion to its picture set and on to the illustration. If either row is
  // missing, the slot is left as it was and the story goes on.
  const auto* unit = gdTable::Instance()->Unit.Item(call.integer(4));
  const auto* pictures = unit ? gdTable::Instance()->UnitResSet.Item(unit->unit_res_id) : nullptr;
  if (pictures) return openChara(call, pictures->illust);
  Log::warning(formatText("the story's companion {0} is missing", call.integer(4)));
  return CMD_NEXT;
}

CommandResult onAdvCloseChara(Call& call) {
  slotOf(call)->SetTexture("");
  return CMD_NEXT;
}

CommandResult onAdvDepthChara(Call& call) {
  slotOf(call)->SetDepth(call.integer(1));
  return CMD_NEXT;
}

CommandResult onAdvSlideChara(Call& call) {
  slotOf(call)->shaker->SetPositionASync(placeAt(call, 1), placeAt(call, 3), secondsAt(call, 5));
  return CMD_NEXT;
}

CommandResult onAdvFadeChara(Call& call) {
  slotOf(call)->SetAlphaASync(alphaAt(call, 1), alphaAt(call, 2), secondsAt(call, 3));
  return CMD_NEXT;
}

CommandResult onAdvShakeChara(Call& call) {
  slotOf(call)->shaker->SetShakePositionASync(float(call.integer(1)), secondsAt(call, 2));
  return CMD_NEXT;
}

// ---- the background

CommandResult onAdvOpenBG(Call& call) {
  return perform(call, screenOf(call), &UIAdv::SetBG, textAt(call, 0));
}

CommandResult onAdvChangeBG(Call& call) {
  return perform(call, screenOf(call), &UIAdv::ChangeBG, textAt(call, 0), secondsAt(call, 1));
}

CommandResult onAdvCloseBG(Call& call) {
  screenOf(call)->CloseBG();
  return CMD_NEXT;
}

CommandResult onAdvShakeBG(Call& call) {
  screenOf(call)->shaker->SetShakePositionASync(float(call.integer(0)), secondsAt(call, 1));
  return CMD_NEXT;
}

// ---- sound

CommandResult onAdvPlayBGM(Call& call) {
  // Given before the change, so that the script gets the music that was playing until now and can
  // bring it back.
  call.give(gsSound::BgmId());
  gsSound::PlayBGM(call.integer(0));
  return CMD_NEXT;
}

CommandResult onAdvStopBGM(Call&) {
  gsSound::StopBGM(0);
  return CMD_NEXT;
}

CommandResult onAdvPlaySE(Call& call) {
  call.give(static_cast<std::int32_t>(gsSound::PlaySE(call.integer(0))));
  return CMD_NEXT;
}

CommandResult onAdvStopSE(Call& call) {
  gsSound::StopSE(call.integer(0), 0);
  return CMD_NEXT;
}

// ---- the quiz

void playQuizVoice(StoryEngine& story, int voice) {
  // Stopping the last voice keeps two from speaking at once; the new handle is what askOneQuestion
  // waits on.
  gsSound::StopVoice(story.hQuizVoice, 0);
  story.hQuizVoice = gsSound::PlayQuizVoice(voice);
}

// Runs as a coroutine through perform: it draws a question, sleeps until the window has an answer,
// records it, plays a voice and ends when that has been spoken. The script waits in onAdvQuiz for
// the whole of it.
Task<> askOneQuestion(UIAdvWinSelect2& window, StoryEngine* story) {
  const auto& questions = gdTable::Instance()->Quiz;
  const int id = story->quiz.selectQuiz(std::ssize(questions.GetList()));
  // A missing row ends the task early, so the script goes on without an answer instead of hanging.
  if (!questions.Item(id)) co_return Log::warning(formatText("the question {0} is missing", id));

  const auto row = *questions.Item(id);
  story->quiz.record(row, co_await window.Ask(row.quiz, row.choices_A, row.choices_B));
  // The number is the one that onAdvMsgNumber set. Voices 9 to 11 follow questions 1 to 6; 12 or
  // 13 follows the seventh.
  const bool wasLast = window.GetQuestNumber() >= 7;
  playQuizVoice(*story, wasLast ? Random::get().between(12, 13) : Random::get().between(9, 11));
  co_await until([&] { return !gsSound::IsPlayingVoice(story->hQuizVoice); });
}

CommandResult onAdvInitQuiz(Call& call) {
  storyOf(call).quiz.InitQuiz();
  return CMD_NEXT;
}

CommandResult onAdvQuiz(Call& call) {
  return perform(call, screenOf(call)->winSelect, askOneQuestion, &storyOf(call));
}

CommandResult onAdvResultQuiz(Call& call) {
  call.give(storyOf(call).quiz.CalcQelType());
  return CMD_NEXT;
}

CommandResult onAdvIntroQuiz(Call& call) {
  storyOf(call).AdvView.CreateIntro();
  return CMD_NEXT;
}

CommandResult onAdvQuizVoice(Call& call) {
  playQuizVoice(storyOf(call), call.integer(0));
  return CMD_NEXT;
}

CommandResult onAdvGetAvatartNum(Call& call) {
  call.give(static_cast<std::int32_t>(gdUserData::Avatar().Character.size()));
  return CMD_NEXT;
}

// The list names the functions above, so the table has to come after them; a listed name without a
// function doesn't compile.
constexpr Command allCommands[] = {
#define COMMAND(number, name, arguments, result, function) {number, #name, arguments, result, function},
#include "machine/Commands.inc"
#undef COMMAND
};

}  // namespace
}  // namespace qk

StoryEngine::StoryEngine() : TutorialEngine(qk::allCommands) {}

void StoryEngine::Recover() {
  // The tasks go first, because they may still hold references into the screen that is released
  // next.
  tasks.cancel();
  AdvView.Release();
  bsFadeManager::Instance()->Immediately(true);
  TutorialEngine::Recover();
}
