/*
 * Buttons with which the player commands the fighters: attack, card and change. In each, IsUsable
 * asks the HUD's state and the battle, OnUpdate brings labels and faces up to date, and a tap
 * sends a command, switches fighter or opens a menu. The attack and the change follow
 * BattleData::ActiveAvatarID, while the card keeps to BattleData::UserAvatarID. ButtonChange also
 * owns the menu of faces: it gives the entries their fighters before it opens the menu, and a
 * tapped entry switches through InGame::UI and has the menus closed.
 */
#include "game/battle/hud/buttons/CommandButtons.h"

#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/Attributes.h"
#include "game/battle/hud/windows/BattleDialog.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/tutorial/gsTutorial.h"

namespace btl {
namespace {

using enum EBattleCommandID;
using UIState = BattleUI::UIState;

// The ID is read at each call, so after a switch of fighters the next update already shows the new
// one.
const CBattleAvatarInfo& operated() { return InGame::battle()->getAvatar(BattleData::ActiveAvatarID); }
const CBattleAvatarInfo& player() { return InGame::battle()->getAvatar(BattleData::UserAvatarID); }
bool hasCard() { return InGame::battle()->getSpCard(BattleData::UserAvatarID) != 0; }

// The label brings its own ground.
void showTurns(Ref<Label> label, int turns) {
  label->object()->setActive(turns > 0);
  showNumber(label, turns);
}

}  // namespace

// ---- attack

ButtonAttack::ButtonAttack() {
  turnNumLabel.bind(this, "attack/overlayer/turn_value");
  label_reason.bind(this, "attack/overlayer/command_over/label");
  charaTexture.bind(this, "attack/mask_panel/chara_face");
}

bool ButtonAttack::IsUsable() const {
  return InGame::UI->IsNormalState() && operated().getCommandInputEnabled(eNormalAttack);
}

void ButtonAttack::OnUpdate() {
  showFace(charaTexture, BattleData::ActiveAvatarID);
  showTurns(turnNumLabel, operated().getTurn(eNormalAttack));
  ShowReason(label_reason, operated(), eNormalAttack);
}

void ButtonAttack::OnShortClick() { giveCommand(BattleData::ActiveAvatarID, eNormalAttack); }

void ButtonAttack::OnLongClick() {
  const std::int64_t id = BattleData::ActiveAvatarID;
  InGame::Dialog->OpenAttackDialog(InGame::battle()->getSkillInfo(id, eNormalAttack), id);
}

// ---- card

ButtonCard::ButtonCard() {
  turnNumLabel.bind(this, "btn_card/card/turn_value");
  labelEmpty.bind(this, "btn_card/card/Label_empty");
  emblem_.bind(this, "btn_card/card/emblem");
}

bool ButtonCard::IsUsable() const {
  return InGame::UI->IsNormalState() && !BattleData::IsPvP() && hasCard() &&
         player().getCommandInputEnabled(eSpecialCard);
}

void ButtonCard::OnUpdate() {
  using Reason = EReasonAddCommand;
  // These reasons outrank the waiting time. With turns still to wait, a dead player's card shows
  // no refusal, and a living one's does if none of the other three applies either.
  constexpr int others = Reason::eOverCommand | Reason::eShortage | Reason::eBadStatus | Reason::eDead;
  labelEmpty->setActive(!hasCard());
  emblem_->setActive(hasCard());
  showTurns(turnNumLabel, player().getTurn(eSpecialCard));
  ShowRefusal(player().isTurnOverCommand(eSpecialCard) && !player().checkCommandReason(eSpecialCard, others));
}

void ButtonCard::OnShortClick() {
  // The card goes to the proxy directly, for the user's avatar and the current turn, and not
  // through giveCommand as the attack does.
  InGame::getProxy()->addBattleCommand(BattleData::UserAvatarID, BattleData::Turn, eSpecialCard, 0);
}

void ButtonCard::OnLongClick() {
  // Without a card there is no skill to describe, and open dialogs stay as they are.
  if (!hasCard()) return;
  InGame::Dialog->CloseInfoDialogs();
  InGame::Dialog->OpenCardDialog(InGame::battle()->getSkillInfo(BattleData::UserAvatarID, eSpecialCard));
}

// ---- the faces

void MemberButton::showMember() {
  // Both pictures are looked up by avatarID, so an entry needs its fighter before it is shown.
  showFace(object()->find("charachange/charatrim_panel/chara")->get<Picture>(), avatarID);
  showSprite(object()->find("charachange/chara_type")->get<Sprite>(),
             AttributeSprites::of(InGame::battle()->getAvatar(avatarID).attackAttribute).mark);
}

bool ButtonChangeMenu::IsUsable() const { return !InGame::battle()->getAvatar(avatarID).isDead(); }

void ButtonChangeMenu::OnShortClick() {
  // A menu that is already sliding out ignores taps, so a second tap can't switch again.
  if (!menu->IsHolding()) return;
  // A tap on the fighter who is operated already only closes the menu.
  if (avatarID != BattleData::ActiveAvatarID) InGame::UI->OnActiveAvatarChange(avatarID, false);
  InGame::Dialog->CloseMenu();
}

// ---- change

void ButtonChange::OnAwake() {
  SetStart("btn_change", "btn_change/change");
  faces_ = object()->find("btn_faces")->add<UICommonButton>();
  // In mid-slide IsOpen is false and the tap goes to Open, which does nothing unless the menu is
  // fully closed.
  faces_->SetCallback([this] { menu_->IsOpen() ? menu_->Close() : Open(); });

  const auto list = InGame::Variables->characterMenu;
  faces_->SetActive(list->isActiveInTree());
  // From here on buttons and menu_ stay empty. OnShortClick calls Open only in guild battles,
  // where it returns before it touches them.
  if (!list->isActiveInTree()) return;
  for (int i = 0; i < std::ssize(buttons); ++i)
    buttons[i] = list->find("chara_" + std::to_string(i))->add<ButtonChangeMenu>();
  // Tween group 8 slides the menu in and 9 slides it out. The entries get their menu afterwards,
  // as it doesn't exist while they are added.
  menu_ = SlidingMenu::on(list, UIState::ChangeMenu, 8);
  for (const auto& button : buttons) button->menu = menu_;
}

bool ButtonChange::IsUsable() const {
  // The open menu of faces itself puts the HUD into ChangeMenu, which must not darken this button.
  if (!InGame::UI->IsNormalState() && InGame::UI->State() != UIState::ChangeMenu) return false;
  if (BattleData::IsGvG() && !operated().getCommandInputEnabled(ePositionChange)) return false;
  // The operated fighter counts even when dead, so the player can leave a fallen one: dead with
  // one other alive makes 2 and is enough, alive with all others dead makes 1 and is not.
  return std::ranges::count_if(InGame::CM->GetFrontAvatarIDs(BattleData::UserTeamID), [](std::int64_t id) {
           return id == BattleData::ActiveAvatarID || !InGame::battle()->getAvatar(id).isDead();
         }) > 1;
}

// The small button follows this one, except in the first tutorial, where it stays off.
void ButtonChange::OnUpdate() { faces_->setEnabled(IsEnabled() && !gsTutorial::IsFirstTutorial()); }

void ButtonChange::OnShortClick() {
  if (BattleData::IsGvG()) return Open();
  InGame::UI->CloseCommandMenus();  // its faces would be those beside the fighter before
  InGame::UI->charaTouch->ChangeNextCharacter_Button();
}

void ButtonChange::Open() {
  if (!InGame::UI->IsNormalState()) return;
  if (BattleData::IsGvG()) return InGame::Dialog->OpenChangeWindow();
  // Close gives the HUD's state back before the slide ends, so a normal state alone doesn't mean
  // that the menu is gone.
  if (!menu_->IsClosed()) return;
  auto others = InGame::CM->GetFrontAvatarIDs(BattleData::UserTeamID);
  std::erase(others, BattleData::ActiveAvatarID);
  // With three fighters in front, the two others take entries 0 and 1, and entries 2 and 3 are
  // hidden with the ID 0.
  for (std::size_t i = 0; i < buttons.size(); ++i) {
    buttons[i]->avatarID = i < others.size() ? others[i] : 0;
    buttons[i]->object()->setActive(i < others.size());
  }
  menu_->Open();
}

}  // namespace btl
