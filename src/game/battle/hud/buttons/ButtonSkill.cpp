/*
 * Runs the skill button and the menu it opens. The button reads the operated fighter's skills in
 * each update for its lamps and light, and hands them to the entries when the menu opens. An entry
 * keeps its skill and owner from then on, but asks the engine for turn, aura and refusal in each
 * update. Its tap closes the menu, then gives the command or lets ButtonPartyManager ask for a
 * friend first. The turn markers set at opening are taken back by the menu's onClose.
 */
#include "game/battle/hud/buttons/ButtonSkill.h"

#include "engine/base/Format.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/windows/BattleDialog.h"
#include "game/battle/stage/stack/BattleStackManager.h"

namespace btl {
namespace {

using UIState = BattleUI::UIState;

constexpr int twGroup_TurnAura = 10;
// Around the number of turns, by the kind of skill: attack, cure, support, command, special.
constexpr Color kindColors[] = {Color::bytes(255, 0, 0), Color::bytes(0, 88, 29), Color::bytes(115, 74, 4),
                                Color::bytes(38, 77, 222), Color::bytes(191, 25, 221)};

const std::vector<CSkillInfo>& skills() {
  return InGame::battle()->getSkillCommandInfo(BattleData::ActiveAvatarID);
}
bool isForFriends(const CSkillInfo& skill) {
  return skill.getAllyTargetType() != CSkillInfo::EAllyTargetType::eNone;
}

}  // namespace

// ---- an entry

ButtonSkillMenu::ButtonSkillMenu() {
  label_name.bind(this, "name_value");
  label_reason.bind(this, "command_over/label");
  label_turn.bind(this, "skills/turn/turn_value");
  label_aura.bind(this, "skills/aura/aura_value");
  sprite.bind(this, "skills/type_mark");
  buffIcon.bind(this, "skills/buff");
}

void ButtonSkillMenu::OnAwake() { SetStart(std::string("btn_skill") + object()->name().back(), "skills"); }

void ButtonSkillMenu::Open(const CSkillInfo& info, int index) {
  skillInfo = info;
  command_ = skillCommand(index);
  // Counts from 0 as the table does: commandType 4 gives 2, thus "skill_type_02" and the colour of
  // support. It is used for skills alone, as another type could fall outside the table.
  const int kind = info.commandType - 2;
  showSprite(sprite, info.isSkill() ? formatText("skill_type_0{0}", kind) : "");
  label_turn->effectColor = info.isSkill() ? kindColors[kind] : Color{0, 0, 0, 1};
  label_name->setText(info.name1);
  buffIcon->setActive(isForFriends(info));
  tw->playOnce(twGroup_TurnAura);
}

// The fighter the entry was opened for, even if another is operated by now.
const CBattleAvatarInfo& ButtonSkillMenu::owner() const {
  return InGame::battle()->getAvatar(skillInfo.avatar_id);
}

bool ButtonSkillMenu::IsUsable() const {
  return InGame::IsPlayMode() && owner().getCommandInputEnabled(command_);
}

void ButtonSkillMenu::OnUpdate() {
  showNumber(label_turn, owner().getTurn(command_));
  showNumber(label_aura, owner().getAura(command_));
  ShowReason(label_reason, owner(), command_);
}

void ButtonSkillMenu::OnShortClick() {
  if (!menu->IsOpen()) return;
  // Comes before the next step, which may open a menu of its own or move the HUD to another
  // fighter.
  InGame::Dialog->CloseMenu();
  isForFriends(skillInfo) ? allies->Open(skillInfo, command_) : giveCommand(skillInfo.avatar_id, command_);
}

void ButtonSkillMenu::OnLongClick() {
  // Asks anew, as skillInfo is as old as the opening of the menu.
  if (menu->IsOpen())
    InGame::Dialog->OpenSkillDialog(InGame::battle()->getSkillInfo(skillInfo.avatar_id, command_));
}

// ---- the button

void ButtonSkill::OnAwake() {
  SetStart("btn_skill", "btn_skill/skill");
  const auto list = InGame::Variables->skillMenu;
  for (int i = 0; i < std::ssize(menus); ++i) {
    lamps[i] = object()->find(formatText("btn_skill/skill/skill_lamp_bg{0}/skill_lamp", i + 1));
    menus[i] = list->find(formatText("skill_{0}", i))->add<ButtonSkillMenu>();
  }
  menu_ = SlidingMenu::on(list, UIState::SkillMenu, 4);
  menu_->onClose.subscribe(this, [] { InGame::StackManager->SetTurnRoofMarker(-1, -1, -1); });
  const auto allies = object()->add<ButtonPartyManager>();
  for (const auto& entry : menus) entry->menu = menu_, entry->allies = allies;
}

bool ButtonSkill::IsUsable() const {
  // Its own menu counts too, so that a second tap can close it.
  return (InGame::UI->IsNormalState() || InGame::UI->State() == UIState::SkillMenu) && !skills().empty();
}

// With no skill that can be used it looks dark, but still opens the menu, which says why.
void ButtonSkill::OnUpdate() {
  const std::vector<CSkillInfo>& known = skills();
  for (int lamp = 0; lamp < std::ssize(lamps); ++lamp) {
    // The lamps fill from the right. With two skills, lamp 0 gets -1 and vanishes with its socket,
    // while lamps 1 and 2 get skills 0 and 1.
    const auto skill = lamp + std::ssize(known) - std::ssize(lamps);
    lamps[lamp]->parent()->setActive(skill >= 0);
    lamps[lamp]->setActive(skill >= 0 && known[skill].enable);
  }
  const bool isReady = IsEnabled() && std::ranges::any_of(known, &CSkillInfo::enable);
  SetLightOn(isReady && menu_->IsClosed());
  SetEnabledDark(!isReady);
}

void ButtonSkill::OnShortClick() {
  if (menu_->IsOpen()) return menu_->Close();
  // While the menu slides it is neither open nor closed, and the tap does nothing.
  if (menu_->IsClosed()) Open();
}

void ButtonSkill::Open() {
  // A copy, so that the loop works on one list whatever the calls in it do.
  const std::vector<CSkillInfo> known = skills();
  std::array turns{-1, -1, -1};
  menu_->Open();
  for (int i = 0; i < std::ssize(menus); ++i) {
    menus[i]->object()->setActive(i < std::ssize(known));
    if (i >= std::ssize(known)) continue;
    menus[i]->Open(known[i], i);
    // The others stay at -1, for no marker: two skills with the turns 3 and 5 give 3, 5, -1.
    if (known[i].turn > 0) turns[i] = known[i].turn;
  }
  InGame::StackManager->SetTurnRoofMarker(turns[0], turns[1], turns[2]);
}

}  // namespace btl
