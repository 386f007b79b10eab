/*
 * Fills and presents the two contenders' boxes on the arena's screens. The constructors tie the
 * members to places in the layout, FadeIn sets the guide text and brings in both boxes, and each
 * box is then either waiting or filled with a contender. Whatever appears goes through
 * PresentInArena, which switches an object on and starts its tweens.
 */
#include "game/arena/UIArenaPanel.h"

#include "ui/view/UICameraHolder.h"

void PresentInArena(Ref<SceneObject> object) {
  object->setActive(true);
  const auto tweens = object->getOrAdd<UITweenManager>();
  // The manager must have gathered the tweens before a group can be played, also when it has only
  // just been added.
  tweens->InitFromObject(object);
  tweens->playOnce(0);
}

UIArenaMatchingPlayer::UIArenaMatchingPlayer() {
  _face.bind(this, "info/face_trim/face");
  unknown_.bind(this, "info/unknown");
  _player_name.bind(this, "player_name");
  _value.bind(this, "value");
  _value_2.bind(this, "value_2");
}

void UIArenaMatchingPlayer::SetWaiting() {
  // Only the name and the unknown mark change here; the face and both counts are left to
  // SetPlayer.
  _player_name->setText(gdTable::GetString(Text::ARENA_NAME_ENEMY));
  unknown_->setActive(true);
}

void UIArenaMatchingPlayer::SetPlayer(const ArenaResultPlayerDispData& player) {
  unknown_->setActive(false);
  UICameraHolder::Instance()->RequestIcon(_face, player.Icon);
  PresentInArena(_face->object());
  _player_name->setText(player.Name);
  _value->setText(std::to_string(player.BattleCnt));
  _value_2->setText(std::to_string(player.Win));
}

// The boxes' names are those that the other side would give them.
UIArenaPanel::UIArenaPanel() {
  _page_guide.bind(this, "page_guide_label");
  own_.bind(this, "enemy_score");
  opponent_.bind(this, "ally_score");
}

void UIArenaPanel::FadeIn(int guide) {
  _page_guide->setText(gdTable::GetString(guide));
  PresentInArena(own_->object());
  PresentInArena(opponent_->object());
}
