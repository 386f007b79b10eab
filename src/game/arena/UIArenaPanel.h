#pragma once
#include "game/Screens.h"
#include "game/battle/online/ArenaResultDispData.h"

// Shows something of the arena's screens, and plays the tweens of group 0 on and below it.
void PresentInArena(Ref<SceneObject> object);

// One of the two who meet.
class UIArenaMatchingPlayer : public UIBase {
 public:
  UIArenaMatchingPlayer();
  void SetWaiting();
  void SetPlayer(const ArenaResultPlayerDispData& player);

 private:
  Get<Picture> _face;
  Get<Label> _player_name, _value, _value_2;
  Get<SceneObject> unknown_;
};

// What the search for an opponent and the verdict share of ui_arena_matching. All that only one of them shows
// is hidden there.
class UIArenaPanel : public UIBase {
 public:
  UIArenaPanel();

  Add<UIArenaMatchingPlayer> own_, opponent_;

  void FadeIn(int guide);  // a row of the string table

 private:
  Get<Label> _page_guide;
};
