#include "game/story/UIAdvWindow.h"

#include "app/bs.h"
#include "app/bsApplication.h"
#include "app/input/bsInputTouch.h"
#include "assets/sound/gsSound.h"
#include "tables/ids/ShortNames.h"

Task<> WaitForTap() {
  bool isTapped = false;
  const Token listening = bsInputTouch::Instance()->OnTap.subscribe([&](auto&) { isTapped = true; });
  co_await until([&] { return isTapped; });
}

// ---- the message window

const Bindings& UIAdvWindow::GetInitialData() const {
  using Self = UIAdvWindow;
  static const Bindings all{
      Bind::add("", &Self::tm_),
      Bind::below("window_bg"),
      Bind::add("", &Self::eventTrigger_),
      Bind::get("chara_name_pos", &Self::namePlate_),
      Bind::get("chara_name_pos/chara_name/Label_name", &Self::labelName_),
      Bind::get("btn_ui_hide", &Self::btnHide_),
      Bind::get("btn_skip", &Self::btnSkip_),
      Bind::add("btn_skip", &Self::skipTrigger_),
      Bind::get("Label_sentence", &Self::labelSentence_),
      Bind::get("ic_page_feed", &Self::icPageFeed_),
  };
  return all;
}

void UIAdvWindow::OnAwake() {
  tm_->InitFromObject(object());
  tm_->SetDelay(int(Anim::Open), 0.1f);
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
}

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
  const Token handlers[] = {
      bs::App->PushApplicationBack({}),
      btnHide_->click.subscribe([&] { hides = true; }),
      btnSkip_->click.subscribe([&] { goesOn = true; }),
      eventTrigger_->press.subscribe([&] { goesOn = true, gsSound::PlaySE(SE::SE_OK); }),
  };
  do {
    co_await nextFrame();
    if (!std::exchange(hides, false)) continue;
    co_await Close();
    co_await WaitForTap();
    co_await Open();
  } while (!goesOn && !IsSkipPress);
  icPageFeed_->setActive(false);
}

// ---- the question

const Bindings& UIAdvWinSelect2::GetInitialData() const {
  using Self = UIAdvWinSelect2;
  static const Bindings all{
      Bind::add("", &Self::tm_),
      Bind::get("q_win", &Self::q_win_),
      Bind::get("q_win/q_win_label_00", &Self::q_win_label_00_),
      Bind::add("window", &Self::window),
      Bind::get("window/gage", &Self::sliderGage_),
      Bind::get("window/btn_silent", &Self::_btn_silent),
      Bind::below("window/btn_select"),
      Bind::get("", &Self::answers_),
      Bind::get("btn_select1", &Self::btnSelect1_),
      Bind::get("btn_select2", &Self::btnSelect2_),
      Bind::get("btn_select1/Background/Label_btn_dialog_l", &Self::labelSelect1_),
      Bind::get("btn_select2/Background/Label_btn_dialog_r", &Self::labelSelect2_),
      Bind::get("bg_btn1_select_light", &Self::_bg_btn1_select_light),
      Bind::get("bg_btn2_select_light", &Self::_bg_btn2_select_light),
  };
  return all;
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
  co_await tm_->end(BtnOpen);

  const QelQuiz::Choice choice = co_await runGauge();
  const Anim group = choice == QelQuiz::A ? LeftSelect : choice == QelQuiz::B ? RightSelect : Slint;
  tm_->playOnce(group);
  co_await tm_->end(group);
  showAnswers(false);
  window->SetSentence("");
  co_return choice;
}

Task<QelQuiz::Choice> UIAdvWinSelect2::runGauge() {
  std::optional<QelQuiz::Choice> choice;
  const Token handlers[] = {btnSelect1_->click.subscribe([&] { choice = choice.value_or(QelQuiz::A); }),
                            btnSelect2_->click.subscribe([&] { choice = choice.value_or(QelQuiz::B); })};
  for (float elapsed = 0; !choice && elapsed < gsADvConst::DOKIDOKI_ANSWER_TIME;) {
    co_await nextFrame();
    elapsed += Clock::get().frameTime();
    sliderGage_->setValue(std::min(elapsed / gsADvConst::DOKIDOKI_ANSWER_TIME, 1.f));
  }
  co_return choice.value_or(QelQuiz::Silent);
}
