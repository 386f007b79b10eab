#pragma once
#include "engine/ui/Label.h"
#include "ui/widgets/UICommonButton.h"
#include "ui/widgets/UITweenManager.h"

namespace btl {

// The ticker of a guild battle: what another has just said shows for a moment, and a tap on it opens the
// board.
class Tweet : public UIComponentBase {
 public:
  Tweet();
  void OnTweet(const std::string& text);

  void OnAwake() override;
  void OnUpdate() override;

 private:
  Get<Label> tweetLabel;
  Add<UICommonButton> button;
  Add<UITweenManager> tw;
};

}  // namespace btl
