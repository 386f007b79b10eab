#pragma once
#include "engine/ui/Label.h"
#include "ui/widgets/UICommonButton.h"
#include "ui/widgets/UITweenManager.h"

namespace btl {

// The ticker of a guild battle: what another has just said shows for a moment, and a tap on it opens the
// board.
class Tweet : public UIComponentBase {
 public:
  void OnTweet(const std::string& text);

  const Bindings& GetInitialData() const override;
  void OnAwake() override;
  void OnUpdate() override;

 private:
  Ref<Label> tweetLabel;
  Ref<UICommonButton> button;
  Ref<UITweenManager> tw;
};

}  // namespace btl
