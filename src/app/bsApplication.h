#pragma once
#include <map>
#include <optional>
#include <string>

#include "app/scene/bsScene.h"
#include "engine/base/Event.h"
#include "engine/draw/Font.h"
#include "engine/scene/Component.h"

// The application's own events: the back key, which goes to exactly one handler, pause and resume, and the
// change of scenes. Found as `bs::App`.
class bsApplication : public Component {
 public:
  using ApplicationBack = std::function<void()>;

  Event<> evPause;
  Event<> evResume;
  Event<bsScene::ID> evSceneChange;  // the scene is about to be left for this one
  std::string VersionName;

  // The newest handler takes the key, until its token is dropped. None swallows the key.
  Token PushApplicationBack(ApplicationBack handler);
  // Below the stack: the shown view's own way back.
  void PushViewMoveBack(ApplicationBack handler);
  void PopViewMoveBack() { viewMoveBack_ = {}; }
  // Above it: a running tutorial takes every press.
  void PushTutorialBack(ApplicationBack handler);
  void PopTutorialBack() { tutorialBack_ = {}; }
  // Asked before them all: whether it takes the press.
  std::function<bool()> foremostBack;
  void ResetBackKey();
  void Clear();  // the same, and nobody hears of pause and resume any more

  void OnSceneChagne(bsScene::ID next) { evSceneChange(next); }
  FontPtr GetFont(
      const std::string& name) const;  // one of the interface's; null when it has none of that name

  void wake() override;
  void update() override;

 private:
  std::vector<std::shared_ptr<ApplicationBack>> stack_;
  std::optional<ApplicationBack> viewMoveBack_, tutorialBack_;
  std::map<std::string, FontPtr> fonts_;  // held, so that no change of scenes unloads them
};
