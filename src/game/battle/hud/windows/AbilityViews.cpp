// The popups that explain a command.
#include "engine/layout/UIScrollViewEx.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/hud/Attributes.h"
#include "game/battle/hud/windows/Windows.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_EquipResSet.h"
#include "tables/rows/M_Inchip.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_SpCard.h"
#include "tables/rows/M_Unit.h"

namespace btl {
namespace {

const gdTable& tables() { return *gdTable::Instance(); }

// Empty where the row is missing.
template <class Row>
std::string textOf(const Row* row, Table::LangText Row::*text) {
  return row ? row->*text : Table::LangText();
}

// Joins the block's description with the text of each chip, one per line. The heading hangs on the
// first slot alone, while the loop skips each slot that isn't positive: slots 12, 0 and 7 give the
// description, the heading, then the texts of 12 and 7. A chip without a row still adds an empty
// line.
std::string descriptionOf(const CSkillInfo& skill) {
  std::string text = textOf(tables().SkillBlock.Item(skill.commandID), &Table::M_SkillBlockRow::description);
  if (skill.in_chip_id[0] > 0) text += "\n＜インチップ＞";
  for (const int chip : skill.in_chip_id)
    if (chip > 0) text += "\n" + textOf(tables().Inchip.Item(chip), &Table::M_InchipRow::description);
  return text;
}

// A popup leaves the HUD's state alone, so that a finger can slide on over the stack.
struct AbilityView : BattleWindow {
  // Close calls this before any tween back, so the threat marks stop blinking at once and not when
  // the popup has gone.
  void OnClosing() override { InGame::CM->AllThreatBlinkOff(); }

  // An open popup is filled anew for another command, so the scroll position of the previous text
  // has to be undone after the new text is in. The label must lie beneath a UIScrollViewEx,
  // because the result of the search is used unchecked.
  static void showFromTop(Ref<Label> label, std::string text) {
    label->setText(std::move(text));
    label->object()->getInParents<UIScrollViewEx>()->resetPosition();
  }
};

// The layout that the attack and the formation change share. popup() tells views apart by their
// type and not by their layout, so going from one of these two to the other closes the popup and
// opens a new one.
struct ArmsView : AbilityView {
  Get<Label> name{this, "armsname"};
  Get<Label> description{this, "label"};
  Get<Label> charge{this, "charge_value"};
  Get<Label> turns{this, "cost_pos"};
  Get<Sprite> attribute{this, "type_icon"};
  Get<Sprite> frame{this, "ic_blackframe"};
  Get<Picture> icon{this, "ic"};

  static Kind kind() { return {InGame::Variables->abilityViewArms, std::nullopt}; }
};

struct BattleUIAbilityViewArm : ArmsView {
  // The description and the turns come from the command in either case. The rest depends on who
  // acts: a null character, or one that is no unit, gets the weapon's data.
  void Init(const CSkillInfo& info, std::int64_t avatarID) {
    const auto* weapon = tables().Equip.Item(info.commandID);
    description->setText(textOf(weapon, &Table::M_EquipRow::skill_description));
    showNumber(turns, info.turn);
    const auto character = InGame::CM->GetCharacter(avatarID);
    character && character->IsUnit() ? showUnit(*character) : showWeapon(weapon);
  }

  // The charge is the unit row's charge_mop here, whereas showWeapon takes inc_charge_mop from the
  // equipment row.
  void showUnit(const BattleCharacter& character) {
    const auto* unit = tables().Unit.Item(character.unitId);
    name->setText("通常攻撃");
    attribute->setSpriteName(AttributeSprites::of(character.Avatar().attackAttribute).command);
    icon->setTexture(InGame::StackManager->GetFaceTextureBig(character.avatarID));
    charge->setText(unit ? std::to_string(unit->charge_mop) : "");
  }

  // The weapon may be null. Then each field is emptied and not skipped, since a reused popup would
  // otherwise go on showing the previous weapon.
  void showWeapon(const Table::M_EquipRow* weapon) {
    // The picture takes two lookups: the weapon's equip_id leads to a row of EquipResSet, and that
    // row names the icon. Either may be missing, which leaves no texture.
    const auto* pictures = weapon ? tables().EquipResSet.Item(weapon->equip_id) : nullptr;
    name->setText(textOf(weapon, &Table::M_EquipRow::name));
    attribute->setSpriteName(
        weapon ? AttributeSprites::of(CBattleAvatarInfo::EAttribute{weapon->atk_attr}).command : "");
    icon->setTexture(pictures ? BattleResource::LoadTexture2D(pictures->icon) : nullptr);
    charge->setText(weapon ? std::to_string(weapon->inc_charge_mop) : "");
  }
};

struct BattleUIAbilityViewChange : ArmsView {
  void Init() {
    name->setText("隊列変更");
    description->setText("隊列の変更を行う");
    charge->setText("なし");
    turns->setText("なし");
    frame->setSpriteName("cmd_type_change");
    for (const char* part : {"type_icon", "turn", "ic_bg_1"}) object()->find(part)->setActive(false);
    constexpr Vec3 whereTheUnitStood{56, 0};
    turns->object()->setPosition(turns->object()->position() + whereTheUnitStood);
  }
};

struct BattleUIAbilityViewCard : AbilityView {
  Get<Label> name{this, "cardname"};
  Get<Label> description{this, "card_labelview/label"};
  Get<Picture> icon{this, "ic"};

  static Kind kind() { return {InGame::Variables->abilityViewCard, std::nullopt}; }
  // Without a row both texts are empty and the picture is asked for with 0.
  void Init(const CSkillInfo& info) {
    const auto* card = tables().SpCard.Item(info.commandID);
    name->setText(textOf(card, &Table::M_SpCardRow::name));
    showFromTop(description, textOf(card, &Table::M_SpCardRow::description));
    ShowPicture(icon, card ? card->icon : 0);
  }
};

struct BattleUIAbilityViewSkill : AbilityView {
  Get<Label> name{this, "skillname"};
  Get<Label> description{this, "skill_labelview/label"};
  Get<Sprite> mark{this, "colors_pos"};
  Get<Label> turns{this, "cost_pos"};
  Get<Label> cost{this, "auracost_value"};
  Get<Label> usesLeft{this, "aurapoints_value"};
  Get<Label> uses{this, "aurapoints_max"};

  // Without the tween Close goes straight to vanish, so a finger that slides on to another command
  // doesn't leave the old popup playing its way out behind the new one.
  static Kind kind() {
    return {.layout = InGame::Variables->abilityViewSkill, .state = std::nullopt, .goesWithTween = false};
  }
  void Init(const CSkillInfo& skill) {
    // The components run from 0 to 255 and are divided by 255 where the label takes its color.
    static constexpr Vec3 colors[] = {{255, 0, 0}, {249, 77, 77}, {13, 182, 4}, {0, 138, 255}, {222, 0, 255}};
    // Command type 2 is the first row. A skill of type 3 gets row 1, thus the color 249, 77, 77
    // and the sprite cmd_type_01. isSkill() must hold only for types 2 to 6, as there are five
    // colors.
    const int row = skill.commandType - 2;
    // For other commands the row may lie outside the table, so it is read only behind isSkill().
    // They get black and no mark.
    const Vec3 color = skill.isSkill() ? colors[row] : Vec3{};
    name->setText(skill.name1);
    showFromTop(description, descriptionOf(skill));
    mark->setSpriteName(skill.isSkill() ? formatText("cmd_type_{0:D2}", row) : "");
    turns->setColor({color.x / 255, color.y / 255, color.z / 255, 1});
    showNumber(turns, skill.turn);
    showNumber(cost, skill.aura);
    showNumber(usesLeft, skill.remain);
    showNumber(uses, skill.usage_count);
    // The preview lasts until vanish drops it. When the popup is filled with another skill, the
    // new hold takes the old one's place.
    PreviewCost(skill.aura);
  }
};

}  // namespace

// Gives back the popup to fill: the one that stands if it is of the wanted type, otherwise a new
// one after closing the other. One that is already closing counts as not open, so nothing is
// written into a popup about to vanish. The result is empty when Open refuses, and then no sound
// is played; callers have to test it before Init.
template <class View>
Ref<View> BattleDialog::popup() {
  if (!BattleWindow::IsOpen(abilityView) || !abilityView.as<View>()) {
    CloseInfoDialogs();
    abilityView = BattleWindow::Open<View>(View::kind());
  }
  if (abilityView) gsSound::PlaySE(SE::SE_UI_OPEN);
  return abilityView.as<View>();
}

void BattleDialog::OpenAttackDialog(const CSkillInfo& info, std::int64_t avatarID) {
  if (const auto view = popup<BattleUIAbilityViewArm>()) view->Init(info, avatarID);
}

void BattleDialog::OpenSkillDialog(const CSkillInfo& info) {
  if (const auto view = popup<BattleUIAbilityViewSkill>()) view->Init(info);
}

void BattleDialog::OpenCardDialog(const CSkillInfo& info) {
  if (const auto view = popup<BattleUIAbilityViewCard>()) view->Init(info);
}

void BattleDialog::OpenChangeDialog() {
  if (const auto view = popup<BattleUIAbilityViewChange>()) view->Init();
}

// The reference is kept after closing. That does no harm, since Close acts once and popup() asks
// IsOpen before it uses the window again.
void BattleDialog::CloseInfoDialogs() {
  if (abilityView) abilityView->Close();
}

// Leaves an attack, skill or change popup standing. CloseMenu counts on this when it puts the
// command menus away.
void BattleDialog::CloseCardDialog() {
  if (abilityView.as<BattleUIAbilityViewCard>()) abilityView->Close();
}

}  // namespace btl
