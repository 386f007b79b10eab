#pragma once
#include <functional>
#include <optional>
#include <string>

#include "app/bsSingleton.h"
#include "app/scene/SceneTransitionInformation.h"
#include "engine/base/Token.h"

// Does what a link asks for: opens a screen or a web page, returns to the title, or notes that a page was
// read.
class gsURLScheme : public bsSingleton<gsURLScheme> {
 public:
  // What a link reaches in the storeys above.
  struct Reach {
    std::function<bool()> isFirstTutorial;
    std::function<bool(int feature)> isLock;
    std::function<bool(int view)> changeView;  // false when no view holder is up
    std::function<void()> closeWebView;        // the full-screen one, if it is open
    std::function<void()> kiyakuRead;          // the page of terms has been read
  };

  SceneTransitionInformation TransInfo;

  void Create(Reach reach);  // follows the link that started the game
  // The home scene has started and is about to open its first view. A link to a screen that came before the
  // player had logged in names it; but the result of a battle that went on at the login isn't passed over.
  void HomeStarted(bool isFree);

 private:
  struct Screen {
    int view;
    int feature;  // that must have been unlocked
    std::string option;
  };

  void onRecvCustomUrl(const std::string& view, const std::string& arg1);
  void open(const Screen& screen);
  bool isLocked(const Screen& screen) const;

  Reach reach_;
  std::optional<Screen> waiting_;  // for the home scene
  Token links_;
};
