/*
 * Gets the player's answer to whom a skill is for and sends it as a command. Open notes who asked
 * and with which command, then slides in the menu that fits the skill. A tapped button passes its
 * id to Choose, plays its animation and closes the menu, upon which OnClose moves the HUD on.
 * hasChosen_ links these steps: Open clears it, Choose sets it and OnClose reads it.
 */
#include "game/battle/hud/buttons/ButtonPartyManager.h"

#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/windows/BattleDialog.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"

namespace btl {
namespace {

// Of the arrow over a button. The last has the number of a refusal, which these buttons never show.
enum PartyGroup { ArrowComing = 10, Tapped, TappedFlash, ArrowGoing };

}  // namespace

// ---- an answer

void ButtonPartyMenu::OnAwake() {
  const std::string& name = object()->name();
  // The members have 0 to 4 from the end of their names, so "chara_2" leads to "btn_charaselect2".
  const char number = name == "all_select" ? '5' : name == "auto_select" ? '6' : name.back();
  SetStart(std::string("btn_charaselect") + number, "charachange/frame_panel");
}

void ButtonPartyMenu::Init(std::int64_t member) {
  avatarID = member;
  hasArrow_ = false;
  // A completion left from an earlier opening would close the menu that comes now.
  tw->Queue.ClearCompletion(Tapped);
  for (const int group : {ArrowGoing, TappedFlash, Tapped, ArrowComing}) keepPlaying(tw, group, false);
  // Hidden until OnUpdate finds the button enabled and lets the arrow come.
  object()->find("select_arrow")->get<Sprite>()->setAlpha(0);
}

bool ButtonPartyMenu::IsUsable() const { return manager->IsEnableButton(avatarID); }

void ButtonPartyMenu::OnUpdate() {
  if (avatarID > 0) showMember();
  // The exchange stores the new state and gives back the old, so the arrow moves just when the two
  // differ.
  if (std::exchange(hasArrow_, IsEnabled()) == IsEnabled()) return;
  tw->SetEnabled(hasArrow_ ? ArrowGoing : ArrowComing, false);
  tw->playOnce(hasArrow_ ? ArrowComing : ArrowGoing);
}

void ButtonPartyMenu::OnShortClick() {
  // IsOpen is asked first, since Choose would use up the one choice.
  if (!menu->IsOpen() || !manager->Choose(avatarID)) return;
  tw->playOnce(TappedFlash);
  tw->playOnce(Tapped, [this] {
    tw->playOnce(ArrowGoing);
    if (menu->IsOpen()) InGame::Dialog->CloseMenu();
  });
}

// ---- the question

void ButtonPartyManager::wake() {
  const BattleVariables& scene = *InGame::Variables;
  for (int i = 0; i < std::ssize(member_buttons); ++i)
    member_buttons[i] = addButton(scene.partyMenu->find("chara_" + std::to_string(i)));
  all_button = addButton(scene.partyAll);
  auto_button = addButton(scene.partyAuto);

  const auto members = addMenu(scene.partyMenu);
  // The five members share one menu, so opening it through the first shows them all.
  for (const auto& button : member_buttons) button->menu = members;
  all_button->menu = addMenu(scene.partyAll);
  auto_button->menu = addMenu(scene.partyAuto);
}

Ref<ButtonPartyMenu> ButtonPartyManager::addButton(Ref<SceneObject> object) {
  const auto button = object->add<ButtonPartyMenu>();
  button->manager = this;
  return button;
}

Ref<SlidingMenu> ButtonPartyManager::addMenu(Ref<SceneObject> object) {
  const auto menu = SlidingMenu::on(object, BattleUI::UIState::SelectTarget, 8);
  menu->onClose.subscribe(this, [this] { OnClose(); });
  return menu;
}

void ButtonPartyManager::Open(const CSkillInfo& skill, EBattleCommandID command) {
  using enum CSkillInfo::EAllyTargetType;
  source_ = skill.avatar_id;
  command_ = command;
  hasChosen_ = false;
  if (skill.getAllyTargetType() == ePartial) {
    for (int place = 0; const auto& button : member_buttons) {
      // Places count from 0 along with the buttons. One without a positive id is hidden.
      const std::int64_t id = InGame::CM->GetAvatarIDFromPlaceIdx(place++, BattleData::UserTeamID);
      button->object()->setActive(id > 0);
      button->Init(id);
    }
    member_buttons[0]->menu->Open();
  } else {
    const auto button = skill.getAllyTargetType() == eAll ? all_button : auto_button;
    button->Init(0);
    button->menu->Open();
  }
  InGame::UI->charaTouch->BlackBack(true);
}

// The battle goes on meanwhile, and may have made the skill impossible.
bool ButtonPartyManager::IsEnableButton(std::int64_t avatarID) const {
  const CSkillInfo skill = InGame::battle()->getSkillInfo(source_, command_);
  // After the choice the skill's own state no longer counts, so the buttons don't go dark while
  // the menu is still there. Id 0 needs no more than this; a member must also live and be among
  // the targets.
  return (skill.enable || hasChosen_) &&
         (avatarID == 0 || (!InGame::battle()->getAvatar(avatarID).isDead() &&
                            std::ranges::count(skill.targetAvatar, avatarID)));
}

bool ButtonPartyManager::Choose(std::int64_t avatarID) {
  if (std::exchange(hasChosen_, true)) return false;
  InGame::getProxy()->addBattleCommand(source_, BattleData::Turn, command_, avatarID);
  return true;
}

// A fall may have moved the HUD on already.
void ButtonPartyManager::OnClose() {
  InGame::UI->charaTouch->BlackBack(false);
  // Left without a choice, the HUD stays with the fighter who asked.
  if (hasChosen_ && BattleData::ActiveAvatarID == source_)
    InGame::UI->charaTouch->ChangeNextOperationCharacter(true);
}

}  // namespace btl
