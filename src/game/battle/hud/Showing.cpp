/*
 * Writes battle values into HUD widgets and places things over fighters. Sprite and picture are
 * compared first and left alone when equal, and a tween group is touched just where its state
 * differs from the one wanted.
 */
#include "game/battle/hud/Showing.h"

#include "game/battle/stage/characters/BattleCharacter.h"
#include "game/battle/stage/effects/TraceTarget.h"
#include "game/battle/stage/stack/BattleStackManager.h"
#include "tables/gdTable.h"
#include "tables/rows/M_UnitResSet.h"

namespace btl {

void showSprite(Ref<Sprite> sprite, std::string_view name) {
  if (sprite->spriteName() != name) sprite->setSpriteName(std::string(name));
}

void showFace(Ref<Picture> picture, std::int64_t avatarID) {
  TexturePtr face = InGame::StackManager->GetFaceTextureBig(avatarID);
  if (picture->texture() != face) picture->setTexture(std::move(face));
}

void showNumber(Ref<Label> label, std::int64_t number) { label->setText(std::to_string(number)); }

void showNumberFrom(Ref<Label> label, int number, int least) {
  label->setText(number >= least ? std::to_string(number) : "");
}

void keepPlaying(Ref<UITweenManager> tweens, int group, bool on) {
  tweens->each(group, [on](Tween& tween) {
    // A one-shot tween that has reached factor 1 isn't started again, or it would repeat in each
    // frame.
    if (on && !tween.playing() && (tween.style != TweenStyle::Once || tween.factor() < 1)) tween.play();
    if (on || (!tween.playing() && tween.factor() == 0)) return;
    tween.stop();
    tween.setFactor(0);
  });
}

Vec3 placeAbove(const BattleCharacter& character, float share) {
  constexpr int HPGAUGEOFFSETY = 150;
  const auto* figure =
      character.IsUnit() ? gdTable::Instance()->UnitResSet.Item(character.ressetId) : nullptr;
  // Without a table row the base height counts alone. With an offset of 20 and a share of 0.5 the
  // place is 170 * 0.5 = 85 above originalPos.
  const auto height = static_cast<float>(HPGAUGEOFFSETY + (figure ? figure->hp_bar_offset : 0));
  return stageToGUI({character.originalPos.x, character.originalPos.y + height * share, 0});
}

}  // namespace btl
