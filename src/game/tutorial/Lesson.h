#pragma once
#include <map>

#include "game/tutorial/TutorialCommands.h"
#include "game/tutorial/TutorialWidgets.h"

class UICommonButton;

// The buttons of the screen as a script knows them: by their names, and by numbers. Those from 0 to 99 are
// the script's to give.
class LessonButtons {
 public:
  void CreateButtonList();  // of those that are shown now; it forgets the script's numbers
  // False until the button is on the screen. It is looked for ten times a second.
  bool Regist(int number, std::string name, const qk::Call& call);
  bool lookAgain(const qk::Call& call);  // the same for all that have been registered

  // A name is "btn_ok", or the end of its path. What is amiss is traced under the name of the command.
  Ref<SceneObject> SearchButtonByName(std::string_view name, const qk::Call& call) const;
  Ref<SceneObject> SearchButtonByNo(int number, const qk::Call& call) const;

  void setActive(Ref<SceneObject> button, bool on);
  void setAllActive(bool on);
  void allowAgain();  // what the script has forbidden

 private:
  static constexpr int baseIndex = 100;
  void number();

  std::map<int, Ref<SceneObject>> ButtonList;
  std::map<int, std::string> RegistButtonList;
  std::vector<Ref<UICommonButton>> disabled_;
  double nextTime = 0;
};

struct TutorialEngine::Lesson {
  static Lesson& of(qk::Call& call) { return *call.host<TutorialEngine>().lesson; }
  ~Lesson() { ReleaseWidgets(); }

  Ref<UITutorialArrow> arrow();
  Ref<UITutorialHand> hand();
  Ref<UITutorialWindow> window();
  void ReleaseWidgets();
  void ChangeLayer(int layer);
  void SetInvalidTapDepth(int depth);

  LessonButtons buttons;
  Ref<UICommonButton> awaited;  // whose tap is listened for
  Token listening;
  bool isTapped = false;
  bool hasStoppedTheClock = false, hasStoppedTheFoes = false;

 private:
  template <class Widget>
  Ref<Widget> made(Ref<Widget>& widget, std::uint32_t layout);

  Ref<UITutorialArrow> tr_arrow_;
  Ref<UITutorialHand> tr_hand_;
  Ref<UITutorialWindow> tr_window_;
  Token blockerLayer_, blockerDepth_;  // the blocker is everybody's, and is given back as it was
};
