#pragma once
#include "game/story/UIAdvChara.h"
#include "game/story/UIAdvWindow.h"

enum advOpenType { eScenario, eSelect };

// Three places for figures, and their window.
struct UIAdvWinSerif : UIComponentBase {
  UIAdvWinSerif();

  enum eAdvChrPos { Center, Left, Right };
  Add<UIAdvChara> charaCenter, charaLeft, charaRight;
  Add<UIAdvWindow> window;
};

// The background, and before it either figures that talk or the questions. What the layout in use lacks is
// absent, and calls on it do nothing.
class UIAdv : public UIComponentBase {
 public:
  using Inert = UIAdv;
  UIAdv();

  Ref<UIAdvWindow> window;
  Add<UIAdvWinSelect2> winSelect;
  Add<UIAdvShaker> shaker;  // of the background

  void choose(advOpenType type);
  Ref<UIAdvChara> GetChara(int slot) const;
  bool IsASync() const;  // a figure or the background is on the move

  Task<> SetBG(std::string file);
  Task<> ChangeBG(std::string file, float seconds);
  void CloseBG() { showBG(nullptr); }

 private:
  void showBG(TexturePtr picture);

  Add<UIAdvWinSerif> winSerif_;
  std::array<Ref<UIAdvChara>, 3> charas_;
  Get<Picture> bg_, cng_bg_;
  Get<SceneObject> ground_;
};

// The story screen. Each run has one of its own, so that none can take it from under another.
class UIAdvView {
 public:
  UIAdvView() = default;
  UIAdvView(const UIAdvView&) = delete;
  ~UIAdvView() { Release(); }

  Ref<UIAdv> uiadv;  // absent until it is created, and when its scene has ended

  void Create(advOpenType type);
  void CreateIntro();  // of the quiz; it goes when it has faded
  void Release() { object_->destroy(); }

 private:
  Ref<SceneObject> object_;
};
