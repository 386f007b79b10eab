#pragma once
#include "engine/touch/EventTrigger.h"
#include "engine/touch/Slider.h"
#include "engine/touch/UIButtonEx.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "game/story/QelQuiz.h"
#include "ui/UIComponentBase.h"
#include "ui/widgets/UITweenManager.h"

namespace gsADvConst {
constexpr float DOKIDOKI_QUESTION_TIME = 1;   // a question stands alone for so many seconds
constexpr float DOKIDOKI_ANSWER_TIME = 9.5f;  // then the player has these
}  // namespace gsADvConst

// The window for what is said. It begins closed, and takes no touches while it is.
class UIAdvWindow : public UIComponentBase {
 public:
  using Inert = UIAdvWindow;
  UIAdvWindow();

  Task<> Open() { return play(Anim::Open, TweenDirection::Forward); }
  Task<> Close() { return play(Anim::Close, TweenDirection::Forward); }
  Task<> OpenReverse() { return play(Anim::Open, TweenDirection::Reverse); }
  // Until the reader goes on, who may put the window aside meanwhile to look at the picture.
  Task<> Read(std::string sentence);

  void SetName(const std::string& name);
  void SetSentence(const std::string& sentence) { labelSentence_->setText(sentence); }
  void ShowButtons(bool on);

  void OnAwake() override;

 private:
  enum class Anim { Open = 0, Close = 1, PageFeed = 6 };
  Task<> play(Anim group, TweenDirection direction);

  Add<UITweenManager> tm_;
  Get<Label> labelName_, labelSentence_;
  Get<UIButtonEx> btnHide_, btnSkip_;
  Add<EventTrigger> eventTrigger_, skipTrigger_;
  Get<SceneObject> namePlate_, icPageFeed_;
  bool IsSkipPress = false;
};

// A question with two answers, and a gauge for the time in which to give one.
class UIAdvWinSelect2 : public UIComponentBase {
 public:
  using Inert = UIAdvWinSelect2;
  UIAdvWinSelect2();

  Add<UIAdvWindow> window;

  void SetQuestNumber(int number);
  int GetQuestNumber() const { return nQuizNumber; }
  Task<QelQuiz::Choice> Ask(std::string question, std::string a, std::string b);

  void OnAwake() override;

 private:
  enum Anim { BtnOpen = 2, LeftSelect, RightSelect, Slint };
  Task<QelQuiz::Choice> runGauge();
  void showAnswers(bool on);

  Add<UITweenManager> tm_;
  Get<Slider> sliderGage_;
  Get<UIButtonEx> btnSelect1_, btnSelect2_;
  Get<Label> labelSelect1_, labelSelect2_, q_win_label_00_;
  Get<SceneObject> q_win_, answers_;
  Get<Widget> _bg_btn1_select_light, _bg_btn2_select_light;
  Get<Panel> _btn_silent;
  int nQuizNumber = 0;
};

Task<> WaitForTap();  // anywhere on the screen
