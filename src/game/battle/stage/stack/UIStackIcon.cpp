/*
 * Builds one icon of the command stack and keeps its marks up to date. An icon starts in create(),
 * then Setup or SetupEmpty fills and shows it. Its command decides the face, kind, threat, lock
 * and the dialog a touch opens. The grid's layout sets depth and target scale, and update() merely
 * plays the scaling. Widgets that are to move in depth with the icon must be in widgets_, which
 * create() fills and the lock mark extends.
 */
#include "game/battle/stage/stack/UIStackIcon.h"

#include "engine/base/Format.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprite.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/hud/windows/BattleDialog.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/stack/BattleStackManager.h"
#include "game/battle/stage/stack/BattleStackRoof.h"
#include "tables/gdTable.h"
#include "tables/ids/ShortNames.h"
#include "tables/rows/M_SpCard.h"
#include "ui/widgets/UITweenManager.h"

namespace btl {
namespace {

// The numbers by which the icon's own UITweenManager finds its tweens. Those below belong to the
// separate manager on the lock.
enum IconTweens { Next, Threat };
enum LockTweens { Rattle = 1, Snap };

constexpr float scaleSeconds = 0.2f;

// As much of its middle as fills the widget without being stretched.
void showMiddle(Picture& widget, const TexturePtr& texture) {
  const Vec2 whole{static_cast<float>(texture->width()), static_cast<float>(texture->height())};
  // The tighter of the two ratios decides. A texture of 200 by 100 in a widget of 50 by 50 gives
  // the ratio 2, so a part of 100 by 100 is shown, starting 50 from the left.
  const Vec2 part = widget.size() * std::min(whole.x / widget.width(), whole.y / widget.height());
  widget.setTexture(texture);
  widget.setPart({(whole.x - part.x) / 2, (whole.y - part.y) / 2, part.x, part.y});
}

}  // namespace

UIStackIcon::UIStackIcon() {
  sprite_stack.bind(this, "");
  tm.bind(this, "");
  ally.bind(this, "ally");
  enemy.bind(this, "enemy");
  texture_ally.bind(this, "ally/icon_trim/icon");
  texture_enemy.bind(this, "enemy/icon_trim/icon");
  texture_type.bind(this, "card_type");
  sprite_bg.bind(this, "bg");
  sprite_type.bind(this, "type");
  sprite_choice.bind(this, "frame_choice");
  sprite_threat.bind(this, "threatening");
  nextMark.bind(this, "next");
}

Ref<UIStackIcon> UIStackIcon::create(const ICmd& cmd, Ref<SceneObject> parent) {
  const auto object = InGame::Variables->stackIconPrefab->clone(parent, false);
  object->setLayerOfTree(parent->layer());
  const auto icon = object->add<UIStackIcon>();
  // Must run before the members are used, as it resolves the paths given in the constructor; tm is
  // needed a few lines below.
  icon->bindAll();
  icon->Cmd = cmd;
  icon->widgets_ = object->getAllInChildren<Widget>();
  icon->tm->collect(object);
  return icon;
}

void UIStackIcon::Setup(TexturePtr face) {
  const bool isAlly = BattleData::IsUserTeam(Cmd.eTeamID);
  (isAlly ? enemy : ally)->setActive(false);
  // Without a face the picture of the template stays.
  if (face) showMiddle(*(isAlly ? texture_ally : texture_enemy), face);
  showKind();
  object()->setActive(true);
}

void UIStackIcon::showKind() {
  TexturePtr picture;
  if (Cmd.isSpecialCardType()) {
    const auto* card = gdTable::Instance()->SpCard.Item(InGame::battle()->getSpCard(Cmd.avatarID));
    if (card && card->icon) picture = BattleResource::LoadTexture2D(card->icon);
    sprite_type->setSpriteName("cmd_type_card");
  } else if (Cmd.isPositionChangeType()) {
    picture = InGame::StackManager->GetFaceTexture(Cmd.targetAvatarID);
    sprite_type->setSpriteName("cmd_type_change");  // stays in sight when nobody was named
  } else if (Cmd.isSkillType()) {
    // Command types 2 to 6 become rows 0 to 4, and others go to the nearer end: type 3 gives
    // cmd_type_01, type 9 gives cmd_type_04.
    const int row = std::clamp(Cmd.getSkillInfo(InGame::battle()).commandType - 2, 0, 4);
    sprite_type->setSpriteName(formatText("cmd_type_0{0}", row));
  } else if (Cmd.isAttackType()) {
    sprite_type->setSpriteName("cmd_type_99");
  }
  if (picture) showMiddle(*texture_type, picture);
}

void UIStackIcon::SetupEmpty() {
  // Cmd says nothing useful here; the grid checks this flag and closes the info dialogs instead of
  // opening one.
  isEmpty_ = true;
  for (const auto& side : {ally, enemy}) side->setActive(false);
  for (const auto& sprite : {sprite_bg, sprite_choice}) sprite->object()->setActive(false);
  sprite_stack->setSpriteName("");
  sprite_type->setSpriteName("cmd_type_blank");
  sprite_type->object()->setPosition({});
  object()->setActive(true);
}

Ref<BattleCharacter> UIStackIcon::character() const { return InGame::CM->GetCharacter(Cmd.avatarID); }

// ---- its marks

void UIStackIcon::SetChoiceMark(bool on) {
  // Switching off clears the border, and the next UpdateThreat fills it again. While the mark is
  // on, that method leaves the border alone.
  if (std::exchange(isSelfIcon, on) != on) sprite_choice->setSpriteName(on ? "frame_choicecommand" : "");
}

void UIStackIcon::UpdateThreat() {
  // Both in the order of their enums.
  constexpr const char* marks[] = {"", "threatening_red", "threatening_blue", "threatening_purple"};
  // Values index both arrays directly, so an enum that grows needs a new entry here.
  constexpr const char* borders[] = {"", "frame_choicecommand_green", "frame_choicecommand_red", ""};

  CBattle::Selection targets;
  const auto info = Cmd.getCommandDisplayInfo(InGame::battle(), BattleData::ActiveAvatarID, targets);
  // The sprite and its tween change only with the danger, or the tween would start anew at each
  // call.
  if (const Danger danger = info.getCommandDangerEffect();
      std::exchange(before_dangerEff, danger) != danger) {
    sprite_threat->setSpriteName(marks[static_cast<int>(danger)]);
    tm->playOnce(Threat);
  }
  if (!isSelfIcon) sprite_choice->setSpriteName(borders[static_cast<int>(info.getCommandBorderColor())]);
}

bool UIStackIcon::isLocked() const {
  return Cmd.isStatus_Stun() ||
         std::ranges::count(InGame::battle()->getAvatar(Cmd.avatarID).buffer.status,
                            CAvatarBuffer::EStatusIcon_Bad::eParalysis, &CAvatarBuffer::CBadStatus::id) > 0;
}

void UIStackIcon::RemoveStanIcon() {
  lockIcon->destroy();
  // Works only after destroy(), because the lock's widgets are recognised by their Refs having
  // become empty.
  std::erase_if(widgets_, [](const Ref<Widget>& widget) { return !widget; });
}

void UIStackIcon::UpdateStunIcon() {
  // The lock itself is the record of what is shown, so nothing happens until it disagrees with the
  // state. If the prefab doesn't load, the next call tries again.
  if (isLocked() == bool(lockIcon)) return;
  if (lockIcon) return RemoveStanIcon();
  lockIcon = BattleResource::LoadPrefab(Resource::stack_lock, true, object());
  if (!lockIcon) return;
  lockIcon->setLayerOfTree(object()->layer());
  for (const auto& widget : lockIcon->getAllInChildren<Widget>()) {
    // The lock may arrive long after the icon was raised, so its widgets start from the icon's
    // current depth. From then on SetDepth moves them along.
    widget->setDepth(widget->depth() + depth);
    widgets_.push_back(widget);
  }
  const auto tweens = lockIcon->add<UITweenManager>();
  tweens->collect(lockIcon);
  tweens->playOnce(Snap, [tweens] { tweens->Play(Rattle); });
}

void UIStackIcon::SetIconNext(bool on) {
  if (std::exchange(isNextIcon, on) == on) return;
  // Ends a running scaling, so that update() doesn't work against the Next tween. SetTargetScale
  // is ignored for as long as the icon is next.
  targetScale = scaleTimer = 1;
  nextMark->setActive(on);
  if (on) return tm->playOnce(Next);
  tm->SetEnabled(Next, false);
  object()->setScale(1);
}

Ref<BattleStackRoof> UIStackIcon::SetRoof(bool on) {
  // Repeated calls keep the one roof and return it.
  if (on && !turnRoof) turnRoof = BattleStackRoof::create(InGame::Variables->stack_turn_roof, object());
  if (!on && turnRoof) turnRoof->object()->destroy();
  return turnRoof;
}

// ---- in the row

void UIStackIcon::SetDepth(int lowest) {
  // Moves by the difference, so the widgets keep their order among themselves: from 8 to 40, a
  // widget at 10 goes to 42.
  if (const int rise = lowest - std::exchange(depth, lowest))
    for (const auto& widget : widgets_) widget->setDepth(widget->depth() + rise);
}

void UIStackIcon::SetTargetScale(float scale) {
  // Only a new target restarts the timer; the grid repeats the same value at each layout.
  if (!isNextIcon && std::exchange(targetScale, scale) != scale) scaleTimer = 0;
}

void UIStackIcon::update() {
  if (scaleTimer >= 1) return;
  scaleTimer = std::min(1.0f, scaleTimer + Clock::get().frameTime() / scaleSeconds);
  // Mixes from the current scale, not from the first, so the change is quick at the start and
  // exact at the end. From 1 to 1.5 in frames of 0.05 seconds it passes 1.125, 1.3125 and 1.453.
  object()->setScale(mix(object()->scale().x, targetScale, scaleTimer));
}

void UIStackIcon::OnTouchIcon() {
  BattleDialog& dialog = *InGame::Dialog;
  dialog.CloseMenu();
  const CSkillInfo info = Cmd.getSkillInfo(InGame::battle());
  if (Cmd.isAttackType())
    dialog.OpenAttackDialog(info, Cmd.avatarID);
  else if (Cmd.isSkillType())
    dialog.OpenSkillDialog(info);
  else if (Cmd.isPositionChangeType())
    dialog.OpenChangeDialog();
  else
    dialog.OpenCardDialog(info);
  // The command can outlast its character, in which case the dialog opens and nobody blinks.
  if (const auto owner = character()) owner->ThreatBlink(true);
}

}  // namespace btl
