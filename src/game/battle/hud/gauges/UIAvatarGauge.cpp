/*
 * Draws what floats over one fighter. Init ties the gauge to a BattleCharacter, and from then on
 * OnUpdate reads that fighter's avatar data anew and passes it to the bar, the icons and the
 * tweens. Several calls from outside only leave a flag or a turn number behind, which a later
 * update turns into something seen. The filling of the attribute icon is worked out from startTurn
 * and endTurn, both measured on a clock that counts in turns.
 */
#include "game/battle/hud/gauges/UIAvatarGauge.h"

#include <cmath>

#include "engine/base/Format.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/Attributes.h"
#include "game/battle/hud/Showing.h"
#include "game/battle/hud/gauges/TrailingBar.h"
#include "game/battle/stage/characters/BattleCharacter.h"

namespace btl {
namespace {

// Groups of tweens on the gauge. Those that come and go are played once when something changes;
// the others are held on or off by keepPlaying for as long as a state lasts.
enum Group { Operated, MarkerBobbing, MarkerComing, ThreatComing, ThreatGoing, ThreatBlinking, Danger = 10 };

// In turns, with the part of this one that has passed.
float now() {
  // With a whole turn left in turn 7 this gives 7.0, and with a quarter of it left 7.75, so it
  // runs on smoothly into the next turn.
  return static_cast<float>(BattleData::Turn) + 1 -
         InGame::Game->GetUntilNextTurnSecond() / InGame::TURNSECOND;
}

struct StatusIcon {
  std::string sprite;
  int count = -1;  // below 0: none
};
StatusIcon iconOf(const CAvatarBuffer::CBadStatus& status) {
  return {formatText("Btl_icn_abnormal_{0:D3}", static_cast<int>(status.id)), status.remain};
}
StatusIcon iconOf(const CAvatarBuffer::CStatus_Change& change) {
  return {formatText("Btl_icn_trasition_{0:D3}", static_cast<int>(change.icon)), change.getCount()};
}

// Each has the place for a second, and fades into the next.
void showInTurn(Ref<Sprite> sprite, Ref<Label> count, const auto& entries) {
  // Seconds at either end of an entry's turn during which it fades. A tenth of a second in, alpha
  // is 0.1 / 0.2 = 0.5.
  constexpr double fade = 0.2;
  double second = 0;
  const double part = std::modf(Clock::get().gameTime(), &second);
  // At second 7 three entries show number 7 % 3 = 1. The check for empty comes first because the
  // remainder by a size of 0 is undefined.
  const StatusIcon icon =
      entries.empty() ? StatusIcon{} : iconOf(entries[static_cast<std::size_t>(second) % entries.size()]);
  showSprite(sprite, icon.sprite);
  showNumberFrom(count, icon.count, 0);
  // A single entry has nothing to give way to, so it stays opaque.
  sprite->setAlpha(entries.size() > 1 ? static_cast<float>(std::min({part, 1 - part, fade}) / fade) : 1);
}

}  // namespace

UIAvatarGauge::UIAvatarGauge() {
  hpSlider.bind(this, "");
  tw.bind(this, "");
  foreground.bind(this, "foreground");
  whiteSprite.bind(this, "white_ground");
  badSprite.bind(this, "abnormal_pos");
  badLabel.bind(this, "abnormal_pos/value");
  transitionSprite.bind(this, "trasition_pos");
  transitionLabel.bind(this, "trasition_pos/value");
  classSprite0.bind(this, "characlass/turn_progress/class_fg");
  classSprite1.bind(this, "characlass/turn_progress/class_bg");
  upSprite.bind(this, "buff_pos");
  downSprite.bind(this, "debuff_pos");
  youIcon.bind(this, "gvg_yourself");
  targetable.bind(this, "chara_select_target");
  support.bind(this, "support_label");
}

void UIAvatarGauge::Init(Ref<BattleCharacter> character) {
  chara = character;
  tw->InitFromObject(object());
  youIcon->setActive(false);
  targetable->object()->setActive(false);
  support->setActive(chara->isSupport());
  foreground->setActive(!chara->isSupport());
  whiteSprite->object()->setActive(!chara->isSupport());
  // An empty trail lies below the bar, so the first update sets it level with the HP. Otherwise a
  // fighter who starts hurt would seem to have just lost the rest.
  whiteSprite->fillAmount = 0;
  OnUpdate();
}

void UIAvatarGauge::OnUpdate() {
  // enabled() leads here as well, and that may be before Init has set a fighter.
  if (!chara) return;
  const CBattleAvatarInfo& avatar = chara->Avatar();
  // The trail gives up 26% of its gap in a frame: 0.5 becomes 0.37, then about 0.27. After healing
  // the gap is negative and the trail jumps along with the bar.
  showTrailingBar(hpSlider, whiteSprite, shareOf(avatar.hp, avatar.max_hp), {.ofTheGap = 0.26f});

  const auto attribute = AttributeSprites::of(chara->isSupport() ? CBattleAvatarInfo::EAttribute::eNothing
                                                                 : avatar.attackAttribute);
  showSprite(classSprite0, attribute.fill);
  showSprite(classSprite1, attribute.ground);
  OnUpdateTurn();

  upSprite->setEnabled(avatar.buffer.isStatusUp);
  downSprite->setEnabled(avatar.buffer.isStatusDown);
  showInTurn(badSprite, badLabel, avatar.buffer.status);
  showInTurn(transitionSprite, transitionLabel, avatar.buffer.change);

  keepPlaying(tw, Operated, isOperated_);
  keepPlaying(tw, MarkerBobbing, targetable->object()->isActive());
  keepPlaying(tw, ThreatBlinking, isBlinking_);
  UpdatePosition();
}

void UIAvatarGauge::UpdatePosition() { object()->setWorldPosition(placeAbove(*chara)); }

// May be called again with the same turn: only another number moves startTurn, so repeated calls
// do not set the icon back.
void UIAvatarGauge::NewProgressTurn(int triggerTurn) {
  const auto turn = static_cast<float>(triggerTurn);
  if (std::exchange(endTurn, turn) != turn) startTurn = now();
  OnUpdateTurn();
}

void UIAvatarGauge::RestartProgress() {
  startTurn = now();
  OnUpdateTurn();
}

void UIAvatarGauge::OnUpdateTurn() {
  // A full icon means there is nothing to wait for. The first condition also keeps the divisor
  // below above zero.
  const bool isWaiting = endTurn > startTurn && endTurn > static_cast<float>(BattleData::Turn);
  // Started at 4.5 for turn 8, the icon is half full at 6.25, as 1.75 / 3.5 = 0.5.
  classSprite0->fillAmount = isWaiting ? std::max((now() - startTurn) / (endTurn - startTurn), 0.0f) : 1;
}

void UIAvatarGauge::SetDangerHPAnim(bool on) { keepPlaying(tw, Danger, on); }

void UIAvatarGauge::ShowThreatMark(bool on) {
  // Since this is called in every frame, only a change may pass; otherwise the tweens would start
  // over each time.
  if (std::exchange(isThreat, on) == on) return;
  // A mark that has just changed does not blink until BlinkThreatMark asks for it again.
  isBlinking_ = false;
  tw->SetEnabled(on ? ThreatGoing : ThreatComing, false);
  tw->playOnce(on ? ThreatComing : ThreatGoing);
}

// Activating the marker is also what starts its bobbing, because OnUpdate reads that state back
// from the object.
void UIAvatarGauge::SetTargetCursolVisible(bool visible, bool selectedTarget) {
  targetable->object()->setActive(visible);
  if (!visible) return;
  showSprite(targetable, !selectedTarget            ? "chara_select_arrow"
                         : chara->Avatar().isAlly() ? "chara_select_arrow_green"
                                                    : "chara_select_arrow_red");
  tw->playOnce(MarkerComing);
}

void UIAvatarGauge::SetYouIconVisible(bool visible) { youIcon->setActive(visible); }

}  // namespace btl
