/*
 * Fills the footer with the HP and aura of whoever BattleData::ActiveAvatarID names, looked up
 * anew in every update.
 */
#include "game/battle/hud/gauges/UIStatusFooter.h"

#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"

namespace btl {

UIStatusFooter::UIStatusFooter() {
  tw.bind(this, "");
  hpSlider.bind(this, "hpgage");
  whiteSprite.bind(this, "hpgage/hpgage_white");
  auraSlider.bind(this, "auragage");
  costSlider.bind(this, "auragage/auracostgage");
  hpLabel.bind(this, "hp_value");
  auraLabel.bind(this, "aura_value");
  support_hp.bind(this, "support_hp");
  support_aura.bind(this, "support_aura");
}

void UIStatusFooter::OnUpdate() {
  constexpr int danger = 10;  // the group of its tweens
  const auto character = InGame::CM->GetCharacter(BattleData::ActiveAvatarID);
  if (!character) return;
  // When another fighter is shown the trail is emptied, so that the difference between the two is
  // not drawn as a loss.
  if (std::exchange(avatarID, character->avatarID) != character->avatarID) whiteSprite->fillAmount = 0;

  const bool isSupport = character->isSupport();
  for (const auto& mark : {support_hp, support_aura}) mark->setActive(isSupport);
  for (const auto& number : {hpLabel, auraLabel}) number->object()->setActive(!isSupport);

  const CBattleAvatarInfo& avatar = character->Avatar();
  // A supporter counts as 0 in both, which empties the bars while the marks stand in for the
  // numbers.
  const int hp = isSupport ? 0 : avatar.hp, aura = isSupport ? 0 : avatar.aura;
  showTrailingBar(hpSlider, whiteSprite, shareOf(hp, avatar.max_hp), {.step = 0.03f});
  showNumber(hpLabel, hp);
  keepPlaying(tw, danger, !isSupport && hpSlider->value() < 0.25f);

  costSlider->setValue(shareOf(aura, avatar.max_aura));
  // With 50 of 100 aura and a cost of 20, the cost bar stands at 0.5 and this one at 0.3; the
  // strip between them is the cost. A cost above the aura is clamped to an empty bar.
  auraSlider->setValue(shareOf(aura - InGame::UI->Cost(), avatar.max_aura));
  showNumber(auraLabel, aura);
}

}  // namespace btl
