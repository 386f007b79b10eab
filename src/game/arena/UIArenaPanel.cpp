#include "game/arena/UIArenaPanel.h"

#include "ui/view/UICameraHolder.h"

void PresentInArena(Ref<SceneObject> object) {
  object->setActive(true);
  const auto tweens = object->getOrAdd<UITweenManager>();
  tweens->InitFromObject(object);
  tweens->playOnce(0);
}

const Bindings& UIArenaMatchingPlayer::GetInitialData() const {
  using Self = UIArenaMatchingPlayer;
  static const Bindings all{
      Bind::get("info/face_trim/face", &Self::_face), Bind::get("info/unknown", &Self::unknown_),
      Bind::get("player_name", &Self::_player_name),  Bind::get("value", &Self::_value),
      Bind::get("value_2", &Self::_value_2),
  };
  return all;
}

void UIArenaMatchingPlayer::SetWaiting() {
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
const Bindings& UIArenaPanel::SharedBindings() {
  static const Bindings all{
      Bind::get("page_guide_label", &UIArenaPanel::_page_guide),
      Bind::add("enemy_score", &UIArenaPanel::own_),
      Bind::add("ally_score", &UIArenaPanel::opponent_),
  };
  return all;
}

void UIArenaPanel::FadeIn(int guide) {
  _page_guide->setText(gdTable::GetString(guide));
  PresentInArena(own_->object());
  PresentInArena(opponent_->object());
}
