/*
 * Runs the two dialogs of a story as tasks: a message that stays until the reader goes on, and a
 * question answered by a button or by the end of its time. Handlers set local variables, and the
 * loops look at them once a frame. The tokens of the handlers are locals too, so a task that ends
 * or is cancelled stops listening. The question shows its text in a message window of its own,
 * with the buttons switched off.
 */
#include "game/story/UIAdvWindow.h"

#include "app/bs.h"
#include "app/bsApplication.h"
#include "app/input/bsInputTouch.h"
#include "assets/sound/gsSound.h"
#include "tables/ids/ShortNames.h"

// Listening starts with the call, so an earlier tap doesn't count.
Task<> WaitForTap() {
  bool isTapped = false;
  const Token listening = bsInputTouch::Instance()->OnTap.subscribe([&](auto&) { isTapped = true; });
  co_await until([&] { return isTapped; });
}

// ---- the message window

UIAdvWindow::UIAdvWindow() {
  tm_.bind(this, "");
  eventTrigger_.bind(this, "window_bg");
  namePlate_.bind(this, "window_bg/chara_name_pos");
  labelName_.bind(this, "window_bg/chara_name_pos/chara_name/Label_name");
  btnHide_.bind(this, "window_bg/btn_ui_hide");
  btnSkip_.bind(this, "window_bg/btn_skip");
  skipTrigger_.bind(this, "window_bg/btn_skip");
  labelSentence_.bind(this, "window_bg/Label_sentence");
  icPageFeed_.bind(this, "window_bg/ic_page_feed");
}

void UIAdvWindow::OnAwake() {
  tm_->InitFromObject(object());
  tm_->SetDelay(int(Anim::Open), 0.1f);
  // Kept in a member and not in Read(), so that one long press carries over from message to
  // message.
  skipTrigger_->press.subscribe(this, [this] { IsSkipPress = true; });
  skipTrigger_->release.subscribe(this, [this] { IsSkipPress = false; });
  icPageFeed_->setActive(false);
  SetName("");
}

void UIAdvWindow::SetName(const std::string& name) {
  labelName_->setText(name);
  namePlate_->setActive(!name.empty());
}

void UIAdvWindow::ShowButtons(bool on) {
  btnHide_->object()->setActive(on);
  btnSkip_->object()->setActive(on);
  if (!on) IsSkipPress = false;  // it doesn't hear the finger leave any more
}

// Ends when the tweens of the group have ended, so a caller can wait until the window is fully
// there or gone.
Task<> UIAdvWindow::play(Anim group, TweenDirection direction) {
  tm_->playOnce(int(group), {}, direction);
  co_await tm_->end(int(group));
}

Task<> UIAdvWindow::Read(std::string sentence) {
  SetSentence(sentence);
  ShowButtons(true);
  icPageFeed_->setActive(true);
  tm_->playOnce(int(Anim::PageFeed));

  bool goesOn = false, hides = false;
  // They hold for this one sentence. The empty back handler catches the back button, which would
  // otherwise reach the screen behind.
  const Token handlers[] = {
      bs::App->PushApplicationBack({}),
      btnHide_->click.subscribe([&] { hides = true; }),
      btnSkip_->click.subscribe([&] { goesOn = true; }),
      eventTrigger_->press.subscribe([&] { goesOn = true, gsSound::PlaySE(SE::SE_OK); }),
  };
  do {
    // Comes before the flags are looked at, so a sentence is on the screen for at least a frame
    // even while skip is held.
    co_await nextFrame();
    if (!hides) continue;
    // Hiding comes first: a click on the hide button is dealt with before goesOn or a held skip
    // can end the reading.
    co_await Close();
    co_await WaitForTap();
    co_await Open();
    hides = goesOn = false;  // taps on a window that came or went don't count
  } while (!goesOn && !IsSkipPress);
  icPageFeed_->setActive(false);
}

// ---- the question

UIAdvWinSelect2::UIAdvWinSelect2() {
  tm_.bind(this, "");
  q_win_.bind(this, "q_win");
  q_win_label_00_.bind(this, "q_win/q_win_label_00");
  window.bind(this, "window");
  sliderGage_.bind(this, "window/gage");
  _btn_silent.bind(this, "window/btn_silent");
  answers_.bind(this, "window/btn_select");
  btnSelect1_.bind(answers_, "btn_select1");
  btnSelect2_.bind(answers_, "btn_select2");
  labelSelect1_.bind(answers_, "btn_select1/Background/Label_btn_dialog_l");
  labelSelect2_.bind(answers_, "btn_select2/Background/Label_btn_dialog_r");
  _bg_btn1_select_light.bind(answers_, "bg_btn1_select_light");
  _bg_btn2_select_light.bind(answers_, "bg_btn2_select_light");
}

void UIAdvWinSelect2::OnAwake() {
  tm_->InitFromObject(object());
  q_win_->setActive(false);
  showAnswers(false);
}

void UIAdvWinSelect2::SetQuestNumber(int number) {
  nQuizNumber = number;
  q_win_->setActive(true);
  q_win_label_00_->setText(std::to_string(number));
}

// Also puts the gauge, the lights and the sign for silence back to their start, as the last
// answer's animation may have left them visible.
void UIAdvWinSelect2::showAnswers(bool on) {
  answers_->setActive(on);
  sliderGage_->object()->setActive(on);
  sliderGage_->setValue(0);
  _bg_btn1_select_light->setAlpha(0);
  _bg_btn2_select_light->setAlpha(0);
  _btn_silent->setAlpha(0);
}

Task<QelQuiz::Choice> UIAdvWinSelect2::Ask(std::string question, std::string a, std::string b) {
  window->SetSentence(question);
  window->ShowButtons(false);
  labelSelect1_->setText(a);
  labelSelect2_->setText(b);
  co_await seconds(gsADvConst::DOKIDOKI_QUESTION_TIME);

  showAnswers(true);
  tm_->playOnce(BtnOpen);
  // The gauge waits for the answers to open, so the animation costs the player no time.
  co_await tm_->end(BtnOpen);

  const QelQuiz::Choice choice = co_await runGauge();
  const Anim group = choice == QelQuiz::A ? LeftSelect : choice == QelQuiz::B ? RightSelect : Slint;
  tm_->playOnce(group);
  co_await tm_->end(group);
  // Answers and text are cleared before the choice is returned, so the next question starts from
  // an empty window.
  showAnswers(false);
  window->SetSentence("");
  co_return choice;
}

Task<QelQuiz::Choice> UIAdvWinSelect2::runGauge() {
  std::optional<QelQuiz::Choice> choice;
  // value_or keeps a choice already made: with two clicks in one frame the first one counts.
  const Token handlers[] = {btnSelect1_->click.subscribe([&] { choice = choice.value_or(QelQuiz::A); }),
                            btnSelect2_->click.subscribe([&] { choice = choice.value_or(QelQuiz::B); })};
  for (float elapsed = 0; !choice && elapsed < gsADvConst::DOKIDOKI_ANSWER_TIME;) {
    co_await nextFrame();
    elapsed += Clock::get().frameTime();
    // After 4.75 s the gauge is at 0.5. The last frame may overshoot 9.5 s, hence the limit of 1.
    sliderGage_->setValue(std::min(elapsed / gsADvConst::DOKIDOKI_ANSWER_TIME, 1.f));
  }
  // No click until the time was up.
  co_return choice.value_or(QelQuiz::Silent);
}
