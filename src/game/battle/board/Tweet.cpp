/*
 * Runs a ticker whose tween decides how long a text is seen: OnTweet shows the button, and the end
 * of the tween hides it.
 */
#include "game/battle/board/Tweet.h"

#include "game/battle/board/BBS.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUI.h"

namespace btl {

Tweet::Tweet() {
  tweetLabel.bind(this, "bg/clip_panel/value");
  button.bind(this, "bg");
  tw.bind(this, "");
}

void Tweet::OnAwake() {
  tw->InitFromObject(object());
  button->SetActive(false);
  button->SetCallback([] { InGame::UI->board->Open(); });
}

// Asked anew in each update, so that a tap opens the board only in the interface's normal state.
void Tweet::OnUpdate() { button->object()->get<TouchArea>()->setEnabled(InGame::UI->IsNormalState()); }

// Missions and the arena have no ticker: it never wakes there.
void Tweet::OnTweet(const std::string& text) {
  constexpr int showing = 15;
  if (!tw || text.empty()) return;
  tweetLabel->setText(text);
  button->SetActive(true);
  tw->playOnce(showing, [this] { button->SetActive(false); });
}

}  // namespace btl
