/*
 * Plays short scripts over a running game and watches them from outside: what stands on the
 * screen, which touches get through, what is logged and what result a run leaves. Each test sets
 * up a StoryStage, gives it steps or the number of a resource, and lets frames pass between its
 * own taps, since a script moves on only while the game does. Runs stay in the stage until it
 * goes, so several can be under way at once. The last two tests play the game's own scripts, the
 * quiz and the scenes, from beginning to end.
 */
#include <gmock/gmock.h>

#include "app/bs.h"
#include "app/bsApplication.h"
#include "app/input/bsInputTouch.h"
#include "engine/sound/Mixer.h"
#include "engine/ui/Picture.h"
#include "game/Screens.h"
#include "game/story/StoryEngine.h"
#include "game/story/UIAdvChara.h"
#include "game/story/gsAdv.h"
#include "tables/rows/M_Quiz.h"
#include "tables/rows/M_Resource.h"
#include "tests/tools/Playing.h"
#include "tests/tools/Scripts.h"
#include "tests/tools/Sight.h"
#include "ui/view/bsFadeManager.h"

using namespace testing;

namespace {

// The gift box, over which scripts are played.
struct StoryStage : Playing {
  StoryStage() : Playing(Veteran, View::UIGiftBoxView) { settles = false; }

  // The run starts within this call and goes on until it first has to wait. A script that waits
  // for nothing is therefore done when this returns, and some tests check just that without
  // letting a frame pass.
  gsAdv& play(std::uint32_t script) {
    gsAdv& host = hosts.emplace_back();
    host.Initialize(script);
    tasks.run(host.Play());
    return host;
  }
  // The count of earlier runs gives each script a resource number of its own: the first gets
  // firstUnusedResource, the next one more. As hosts are never taken out of the list, no number
  // comes twice in one stage.
  gsAdv& play(const StorySteps& steps, const StorySteps& startUp = {}) {
    return play(writeScript(*this, firstUnusedResource + hosts.size(), steps, startUp));
  }
  // Counts the frames that pass from now on, not from the start of the script.
  int framesUntilDone(const gsAdv& host) {
    const int start = Clock::get().frameCount();
    until([&] { return host.IsDone(); });
    return Clock::get().frameCount() - start;
  }

  ::Ref<SceneObject> part(const std::string& name) const { return find("_UIAdvView/…/" + name); }
  std::string message() const { return part("Label_sentence")->get<Label>()->text(); }
  bool isReading() const { return part("ic_page_feed")->isActiveInTree(); }
  void goOn() { tap(part("window_bg")); }

  // A list, because play() hands out references that must outlive later additions. It stands
  // before tasks so that it is destroyed after them: a task still playing uses its host.
  std::list<gsAdv> hosts;
  TaskScope tasks;
};

bool isScreenCovered() { return bsFadeManager::Instance()->Cover()->IsCovered(); }

}  // namespace

// Read() ends for a press on the window, a click on skip or a held skip button. The hide button
// instead closes the window until a tap brings it back. The steps hold more messages than a short
// hold can pass, so that it can be seen to stop among them.
TEST(Story, AMessageWaitsForTheReaderWhoMayHideOrSkipIt) {
  StoryStage game;
  StorySteps steps{{"AdvInitialize", {0}}, {"AdvInitWait"}, {"AdvOpenMsg"}};
  for (const char* text : {"1", "2", "3", "4", "5", "6", "7"}) steps.push_back({"AdvMsgText", {text}});
  steps.insert(steps.end(), {{"AdvMsgClear"}, {"AdvOpenMsg"}, {"AdvMsgText", {"8"}}, {"AdvGetAvatartNum"}});
  int backs = 0;
  // Registered before the script reads anything, so the empty handler that Read() pushes lies
  // above it. The count stays 0 while a message waits and rises once the run is over.
  const Token back = bs::App->PushApplicationBack([&] { ++backs; });
  const gsAdv& story = game.play(steps);

  game.frames(90);
  game.back();
  EXPECT_EQ(game.message(), "1");
  EXPECT_FALSE(game.reaches("btn_allget"));
  game.goOn();
  EXPECT_EQ(game.message(), "2");

  game.tap(game.part("btn_ui_hide"));
  game.frames(60);
  EXPECT_EQ(game.part("window_bg")->get<Panel>()->alpha(), 0);
  // A place beside the buttons: with the window put aside, a tap anywhere will do.
  game.press({4, 300});
  game.frames(60);
  EXPECT_EQ(game.part("window_bg")->get<Panel>()->alpha(), 1);
  EXPECT_EQ(game.message(), "2") << "that tap only brings the window back";

  // While the button is held, each message lasts about a frame. From "2" the short hold gets to
  // "4", "5" or "6", and the release must stop it there, which the 30 frames after it prove.
  game.longTap("_UIAdvView/…/btn_skip", 0.04);
  game.frames(5);
  const std::string reached = game.message();
  EXPECT_THAT(reached, AnyOf("4", "5", "6"));
  game.frames(30);
  EXPECT_EQ(game.message(), reached);
  EXPECT_EQ(backs, 0);

  // This hold lasts through AdvMsgClear and the second AdvOpenMsg. The press must still count when
  // the window returns, or message "8" would wait for a reader.
  game.longTap("_UIAdvView/…/btn_skip", 1.5);
  EXPECT_TRUE(story.IsDone()) << "the button is held while its window is away";
  EXPECT_FALSE(story.IsFailed() || game.find("_UIAdvView"));
  // The last step gives the run its result, here a number above 0.
  EXPECT_GT(story.Result(), 0);
  game.back();
  EXPECT_EQ(backs, 1);
}

// The question switches the skip button off under the finger, so its release is never heard.
// ShowButtons(false) has to clear the flag itself, otherwise message "2" would be skipped with no
// finger on the screen.
TEST(Story, SkippingEndsWithTheFingerThoughAQuestionHasHiddenTheButton) {
  StoryStage game;
  game.play(
      {{"AdvInitialize", {1}}, {"AdvOpenMsg"}, {"AdvMsgText", {"1"}}, {"AdvQuiz"}, {"AdvMsgText", {"2"}}});
  game.frames(90);
  game.longTap("_UIAdvView/…/btn_skip", 1);
  // The gauge leaves 0 once the answers have opened, and from then on a tap on them counts.
  game.until([&] { return game.part("gage")->get<Slider>()->value() > 0; });
  game.tap(game.part("btn_select1"));
  game.until([&] { return game.message() == "2"; });
  game.frames(30);
  EXPECT_TRUE(game.isReading());
}

// The second tap of each pair comes while the window is closing or opening. It must neither bring
// the window straight back nor turn the page, so the message is "1" to the end.
TEST(Story, ADoubleTapOnlyHidesTheWindowOrBringsItBack) {
  StoryStage game;
  game.play({{"AdvInitialize", {0}},
             {"AdvOpenBG", {"adv_cut000.png"}},
             {"AdvOpenMsg"},
             {"AdvMsgText", {"1"}},
             {"AdvMsgText", {"2"}}});
  game.frames(90);
  // Gives the window's alpha after both taps and the time to settle: 0 when it is put aside, 1
  // when it is there.
  const auto doubleTap = [&](Vec2 place, int framesBetween) {
    game.press(place);
    game.frames(framesBetween);
    game.press(place);
    game.frames(60);
    return game.part("window_bg")->get<Panel>()->alpha();
  };
  EXPECT_EQ(doubleTap(game.pointOf("_UIAdvView/…/btn_ui_hide"), 0), 0);
  EXPECT_EQ(doubleTap({480, 300}, 6), 1);
  EXPECT_EQ(game.message(), "1");
}

// Places are numbered 0 for the center, 1 for the left and 2 for the right. Percentages and
// milliseconds in the steps become fractions and seconds, so 50 is an alpha of 0.5 and 500 is half
// a second.
TEST(Story, FiguresAndTheBackgroundMoveAndAreWaitedFor) {
  StoryStage game;
  const gsAdv& story = game.play({{"AdvInitialize", {0}},
                                  {"AdvOpenBG", {"adv_cut000.png"}},
                                  {"AdvOpenCharaUnitId", {1, 10, 20, 50, 3}},
                                  {"AdvOpenChara", {2, 0, 0, 100, "adv_cut001.png"}},
                                  {"AdvOpenCharaResId", {0, 0, 0, 100, 8100001}},
                                  {"AdvCloseChara", {0}},
                                  {"TapWait"},
                                  {"AdvSlideChara", {1, 0, 0, -200, 40, 500}},
                                  {"AdvFadeChara", {2, 100, 25, 1000}},
                                  {"AdvActionSync"},
                                  {"AdvShakeChara", {1, 30, 50}},
                                  {"AdvShakeBG", {30, 300}},
                                  {"AdvActionSync"},
                                  {"AdvChangeBG", {"adv_cut001.png", 500}},
                                  {"TapWait"}});
  game.frames(60);
  const auto left = game.part("chara_left")->get<Picture>(), right = game.part("chara_right")->get<Picture>(),
             background = game.part("bg_scene")->get<Picture>(), next = game.part("next")->get<Picture>();
  const TexturePtr first = background->texture();
  ASSERT_TRUE(first && left->texture() && right->texture());
  // AdvCloseChara follows in the same frame as the opening. Closing has to cancel the loading too,
  // or the picture would turn up afterwards.
  EXPECT_FALSE(game.part("chara_center")->get<Picture>()->texture()) << "it was closed before it had come";
  // By unit, a figure takes the size of its place. By file name, as on the right, it has the size
  // of its picture.
  EXPECT_EQ(left->size(), Vec2(480, 640));
  EXPECT_EQ(right->size(), Vec2(960, 720));
  EXPECT_EQ(left->alpha(), 0.5f);
  EXPECT_FALSE(game.reaches("btn_allget"));

  game.press({4, 300});
  // The background shakes only after the first AdvActionSync. Once it moves, the slide and the
  // longer fade of 1000 ms must be over, so the right figure has its final alpha of 25 %.
  game.until([&] { return background->object()->position() != Vec3(); });
  EXPECT_EQ(right->alpha(), 0.25f);
  // Halfway through the change the old picture is still the background and the new one lies over
  // it. Both shakes have ended by now: the background is back at zero and the left figure is where
  // its slide took it.
  game.until([&] { return next->texture() && next->alpha() > 0.5f; });
  EXPECT_EQ(background->texture(), first);
  EXPECT_EQ(background->object()->position(), Vec3());
  EXPECT_EQ(left->object()->position(), Vec3(-200, 40, 0));
  // The upper picture is emptied when the change is complete, and the background has then taken
  // over its texture.
  game.until([&] { return !next->texture(); });
  EXPECT_THAT(background->texture(), AllOf(NotNull(), Ne(first)));
  game.frames(5);
  game.press({4, 300});
  EXPECT_LE(game.framesUntilDone(story), 2);
}

// A shake of 0.06 s is one step outwards of 0.05 s and a way back of 0.04 s. Placing the figure
// during the step must change where it returns to, and placing it on the way back must stop that
// movement. The differing numbers of frames try several moments.
TEST(Story, AFigureThatIsPlacedWhileItShakesStaysThere) {
  StoryStage game;
  const auto figure = SceneObject::create("figure");
  const auto shaker = figure->add<UIAdvShaker>();
  for (const int frames : {0, 1, 2, 3, 4}) {
    shaker->SetPosition({});
    shaker->SetShakePositionASync(30, 0.06f);
    game.frames(frames);
    shaker->SetPosition({60, 0});
    game.frames(15);
    EXPECT_EQ(figure->position(), Vec3(60, 0, 0)) << frames;
  }
}

// Half a second of waiting and half a second of fading run one after the other, which makes the
// one second expected below.
TEST(Story, WaitsFadesAndSounds) {
  StoryStage game;
  const double start = Clock::get().gameTime();
  game.framesUntilDone(game.play({{"Wait", {500}}, {"Fade", {0, 500}}}));
  EXPECT_NEAR(Clock::get().gameTime() - start, 1, 0.15);
  EXPECT_TRUE(isScreenCovered());
  // A negative time doesn't hold the script up: it is done after one frame.
  EXPECT_EQ(game.framesUntilDone(game.play({{"SetFade", {1}}, {"Wait", {INT_MIN}}})), 1);
  EXPECT_FALSE(isScreenCovered());

  // Number 4 is asked for last, yet the result is 3.
  EXPECT_EQ(game.play({{"AdvPlayBGM", {3}}, {"AdvPlayBGM", {4}}}).Result(), 3);
  // The result of AdvPlaySE is the handle of the sound, which AdvStopSE takes in a later run.
  const int handle = game.play({{"AdvPlaySE", {int(SE::SE_ITEM_GET)}}}).Result();
  EXPECT_TRUE(gsSound::IsPlayingSE(handle));
  game.play({{"AdvStopSE", {handle}}, {"AdvStopBGM"}});
  game.frames(2);
  EXPECT_FALSE(gsSound::IsPlayingSE(handle) || gsSound::IsPlayingBgm());
}

// Commands whose screen, layout, place or picture is absent must return at once. The long times of
// 9000 ms would show if one of them were waited for, as no frame passes before IsDone() is asked.
TEST(Story, WhatIsMissingIsPassedOver) {
  StoryStage game;
  const StorySteps ofParts{{"AdvOpenMsg"},
                           {"AdvMsgText", {"?"}},
                           {"AdvMsgClear"},
                           {"AdvOpenBG", {"adv_cut000.png"}},
                           {"AdvOpenChara", {0, 0, 0, 100, "adv_cut001.png"}},
                           {"AdvShakeChara", {0, 9, 9000}},
                           {"AdvShakeBG", {9, 9000}},
                           {"AdvActionSync"},
                           {"AdvIntroQuiz"},
                           {"AdvQuiz"}};
  EXPECT_TRUE(game.play(ofParts).IsDone()) << "it has made no screen";
  // Layout 0 has the figures and no question, layout 1 the reverse. Each is given commands meant
  // for the other.
  EXPECT_TRUE(game.play({{"AdvInitialize", {0}}, {"AdvMsgNumber", {1}}, {"AdvQuiz"}}).IsDone());
  EXPECT_TRUE(game.play({{"AdvInitialize", {1}}, {"AdvSlideChara", {0, 0, 0, 9, 9, 9000}}, {"AdvActionSync"}})
                  .IsDone());

  game.warnings.clear();
  const gsAdv& story = game.play({{"AdvInitialize", {0}},
                                  {"AdvOpenBG", {"nowhere.png"}},
                                  {"AdvChangeBG", {"", 9000}},
                                  {"AdvFadeChara", {3, 0, 100, 9000}},
                                  {"AdvCloseChara", {-1}},
                                  {"AdvOpenCharaUnitId", {0, 0, 0, 100, 4321}},
                                  {"AdvActionSync"}});
  EXPECT_TRUE(story.IsDone() && !story.IsFailed());
  // One warning for each bad step, in the order of the script. The second is for the empty file
  // name, and its change of 9000 ms is dropped together with the picture.
  EXPECT_THAT(game.warnings,
              ElementsAre(HasSubstr("nowhere.png"), _, HasSubstr("3"), HasSubstr("-1"), HasSubstr("4321")));
}

TEST(Story, AFailedScriptGivesTheScreenBack) {
  StoryStage game;
  game.expectsErrors = true;
  // Errors are taken out with exchange, so each call sees those of its own script and the stage
  // ends with none left over.
  const auto expectRecovery = [&](const gsAdv& story, const char* logged) {
    game.framesUntilDone(story);
    EXPECT_TRUE(story.IsFailed());
    EXPECT_EQ(story.Result(), 0);
    EXPECT_THAT(std::exchange(game.errors, {}), ElementsAre(HasSubstr(logged)));
    EXPECT_TRUE(!isScreenCovered() && game.reaches("btn_allget")) << logged;
    EXPECT_TRUE(game.find("btn_allget")->get<UICommonButton>()->isEnabled());
  };
  // These steps lock the buttons, block taps and cover the screen before the eighth fails, so
  // everything has to be undone for the button behind to be reached and enabled again.
  expectRecovery(game.play({{"AdvInitialize", {0}},
                            {"AdvOpenBG", {"adv_cut000.png"}},
                            {"TutorialCreateButtonList"},
                            {"TutorialSetAllButtonActive", {0}},
                            {"TutorialInvalidScreenTap", {1}},
                            {"SetFade", {0}},
                            {"AdvGetAvatartNum"},
                            {"NoSuchCommand"}}),
                 "0.bbq has failed in line 8");
  // The steps are those of the start-up here. It may not wait for a tap, so its second line fails.
  expectRecovery(game.play({}, {{"SetFade", {0}}, {"TapWait"}}), "1.bbq has failed in line 2");
  // The command doesn't wait, and a script may not go on like that without end: 1000 lines pass
  // and the next one fails.
  expectRecovery(game.play(StorySteps(2000, {"TutorialCreateButtonList"})), "2.bbq has failed in line 1001");
  bsFadeManager::Instance()->Immediately(false);
  // No script has this number, so the error can name only the number itself.
  expectRecovery(game.play(987654), "987654");
}

// The second TapWait follows AdvFinalize, so the hand and the window go through that command and
// not because the script has run out.
TEST(Story, ItsEndTakesTheWidgetsOfALessonAlong) {
  StoryStage game;
  game.play({{"TutorialOpenWindow", {0}},
             {"TutorialAppearHandPos", {0, 0, 0}},
             {"TapWait"},
             {"AdvFinalize"},
             {"TapWait"}});
  const auto isShown = [&](const char* name) { return game.find(name)->isActiveInTree(); };
  game.until([&] { return isShown("tutorial_hand(Clone)") && isShown("tutorial_window(Clone)"); });
  game.press({4, 300});
  game.frames(3);
  EXPECT_FALSE(isShown("tutorial_hand(Clone)") || isShown("tutorial_window(Clone)"));
}

// The sanitizers are the judges. Those of a battle fail here, and some wait for good.
TEST(Story, NoArgumentsOfACommandHarmTheGame) {
  // Commands.inc is expanded to each command's name and the kinds of its arguments. A command
  // added there is tried here without a change to this test.
  constexpr std::pair<std::string_view, std::string_view> commands[] = {
#define COMMAND(number, name, arguments, result, function) {#name, arguments},
#include "machine/Commands.inc"
#undef COMMAND
  };
  StoryStage game;
  game.expectsErrors = true;
  // Two rounds, with the lowest and the highest int, each with a text of its own.
  for (const auto& [number, text] : {std::pair{INT_MIN, "\xff\xe3\x81[[/-][ff{0"}, {INT_MAX, "/../"}})
    for (const auto& [command, kinds] : commands) {
      StoryStep step{command};
      for (const char kind : kinds)
        kind == 's' ? step.arguments.emplace_back(text) : step.arguments.emplace_back(number);
      // Without arguments there is nothing to vary, and arguments[0] below needs at least one.
      if (step.arguments.empty()) continue;
      // Place 1 holds the figure opened by the script. With an extreme number the command would be
      // turned away for its place, and its other arguments would go untried.
      if (step.command.find("Chara") != step.command.npos) step.arguments[0] = 1;
      gsAdv& story = game.play({{"AdvInitialize", {0}},
                                {"AdvOpenCharaUnitId", {1, 0, 0, 100, 1}},
                                {"TutorialAppearHandPos", {0, 0, 0}},
                                step,
                                {"TapWait"}});
      game.frames(2);
      // Ends the run whatever it is waiting for, before the next one begins.
      story.Release();
    }
}

TEST(Story, RunsLeaveEachOtherAloneAndNothingBehind) {
  StoryStage game;
  // The game may listen for taps itself, so the end is compared with this state and not with an
  // empty list.
  const bool hadListeners = !bsInputTouch::Instance()->OnTap.empty();
  int backs = 0;
  const Token back = bs::App->PushApplicationBack([&] { ++backs; });
  gsAdv& first = game.play({{"AdvInitialize", {0}}, {"AdvOpenMsg"}, {"AdvMsgText", {"まだいます"}}});
  game.frames(30);
  // This run creates and finalizes a screen of its own while the first is still reading. The first
  // one's message must survive that.
  game.framesUntilDone(game.play({{"AdvInitialize", {0}}, {"Wait", {50}}, {"AdvFinalize"}}));
  EXPECT_EQ(game.message(), "まだいます");

  gsAdv& second = game.play({{"TapWait"}});
  second.Release();
  // Puts the first window aside, so that its run is released while it listens for a tap. That
  // listener has to go with it, as does the handler for the back button.
  game.tap(game.part("btn_ui_hide"));
  game.frames(30);
  first.Release();
  game.frames(2);
  EXPECT_EQ(!bsInputTouch::Instance()->OnTap.empty(), hadListeners);
  game.back();
  EXPECT_EQ(backs, 1);

  const gsAdv& orphan =
      game.play({{"AdvInitialize", {0}}, {"AdvOpenMsg"}, {"AdvMsgText", {"…"}}, {"AdvCloseMsg"}});
  game.frames(30);
  // Leaving the scene takes the screen from under a waiting message. The script must still come to
  // its end and not wait for a reader who can't touch anything.
  game.leave();
  game.framesUntilDone(orphan);
}

TEST(Story, TheQuizAsksSevenQuestionsAndTellsThePower) {
  StoryStage game;
  gsAdv quiz;
  quiz.Initialize("bbq/dokidoki_quiz.bbq");
  // Declared after the quiz, so the task playing it is destroyed first.
  TaskScope playing;
  playing.run(quiz.Play());
  game.until([&] { return game.isReading(); });
  game.look("story/quiz_greeting");
  while (game.isReading()) game.goOn(), game.frames(2);
  game.frames(60);
  ASSERT_TRUE(game.part("bg_chara"));
  game.save("build/tour/story/quiz_intro.png");  // to look would be to wait for its end

  // Records the same answers beside the game, so that the choices and the type of the run can be
  // compared with it at the end.
  QelQuiz expected;
  const auto questions = gdTable::Instance()->Quiz.GetList();
  for (int number = 1; number <= 7; ++number) {
    game.until([&] { return game.part("gage")->get<Slider>()->value() > 0; });
    EXPECT_EQ(game.text("_UIAdvView/…/q_win_label_00"), std::to_string(number));
    // The row is found by the text on the screen, so the test needn't know which questions come or
    // in what order.
    const auto asked =
        std::ranges::find_if(questions, [&](auto* row) { return game.message() == std::string(row->quiz); });
    ASSERT_NE(asked, questions.end());
    // The answers are A, B, silent, B, A, B, A, so each kind of choice occurs.
    const auto choice = number == 3 ? QelQuiz::Silent : number % 2 ? QelQuiz::A : QelQuiz::B;
    expected.record(**asked, choice);
    if (choice == QelQuiz::Silent) {
      const double start = Clock::get().gameTime();
      game.frames(200);
      game.look("story/quiz_question");
      game.until([&] { return game.part("btn_silent")->get<Panel>()->alpha() == 1; }, 900);
      // The gauge runs for 9.5 s, and the sign for silence needs another 0.25 s to appear in full.
      EXPECT_NEAR(Clock::get().gameTime() - start, 9.5 + 0.25, 0.15);
      game.look("story/quiz_silent");
    } else {
      game.tap(game.part(choice == QelQuiz::A ? "btn_select1" : "btn_select2"));
      // A tap on the other answer right after the first must change nothing, or the recorded
      // choice would differ.
      game.tap(game.part(choice == QelQuiz::A ? "btn_select2" : "btn_select1"));
    }
    game.until([&] { return game.message().empty(); });
    // The last question is followed by a voice from another set than the six before it.
    EXPECT_THAT(Mixer::get().sounding(),
                Contains(MatchesRegex(number < 7 ? "VO_QZ01_00(09|10|11)" : "VO_QZ01_001[23]")));
  }
  // The picture of the introduction removes itself once it has faded out.
  EXPECT_FALSE(game.part("bg_chara"));
  game.until([&] { return game.isReading(); });
  game.goOn();
  game.framesUntilDone(quiz);
  EXPECT_THAT(quiz.QuizSelected(), AllOf(SizeIs(7), Eq(expected.QuizSelected)));
  EXPECT_EQ(quiz.Result(), expected.CalcQelType());
}

TEST(Story, EverySceneIsReadToItsEndAndFitsItsWindow) {
  StoryStage game;
  int scenes = 0;
  for (const auto& row : gdTable::Instance()->Resource) {
    if (!Value(row.path, MatchesRegex("bbq/(main_|ev|tu1st_battle_adv).*"))) continue;
    // Cuts off "bbq/" and the ending: in "bbq/main_01.bbq" the dot is at 11, so 7 characters are
    // taken, "main_01".
    const std::string name = row.path.substr(4, row.path.find('.') - 4);
    SCOPED_TRACE(name);
    const gsAdv& scene = game.play(row.resource_id);
    game.warnings.clear();
    for (int line = 1;; ++line) {
      // A scene either waits at a message or is done. Movements and pauses between messages are
      // passed over here.
      game.until([&] { return scene.IsDone() || game.isReading(); });
      if (scene.IsDone()) break;
      const auto label = game.part("Label_sentence")->get<Label>();
      // A text that is too long would be cut or shown in a smaller font, and either fails the
      // test.
      EXPECT_TRUE(!label->isCut() && label->shownFontSize() == label->fontSize()) << label->text();
      if (line == 7) game.look("story/" + name);
      game.goOn();
    }
    EXPECT_THAT(game.warnings, IsEmpty());
    ++scenes;
  }
  // Fails when no path matches, which would otherwise pass as a test without a single scene.
  EXPECT_GT(scenes, 0);
}
