/*
 * Builds the battle's HUD from the scene's objects and passes the course of a battle on to them.
 * Init attaches the parts and puts the sliding tweens at their start, Init2 plays them, and
 * GamePlayStarted opens the controls. From then on State() follows the newest hold, and showState
 * turns it into which colliders take taps. The handlers for turns, commands and fighters forward
 * to the stack, the characters and the touch component, with the current ids kept in BattleData.
 * BattleEndProc shuts input off until SetStateNormal is called again.
 */
#include "game/battle/hud/BattleUI.h"

#include "engine/ui/Camera.h"
#include "game/battle/board/BBS.h"
#include "game/battle/board/Tweet.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/buttons/ButtonSkill.h"
#include "game/battle/hud/buttons/CommandButtons.h"
#include "game/battle/hud/buttons/SmallButtons.h"
#include "game/battle/hud/gauges/BattleHeaders.h"
#include "game/battle/hud/gauges/UIStatusFooter.h"
#include "game/battle/hud/windows/BattleDialog.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/effects/BattleEffect.h"
#include "game/battle/stage/effects/BattleUICameraShake.h"
#include "game/battle/stage/stack/BattleStackManager.h"
#include "game/battle/stage/stack/UIStackCount.h"
#include "game/tutorial/gsTutorial.h"

namespace btl {
namespace {

constexpr int slidingIn = 3;  // the group of its tweens
constexpr std::size_t largestParty = 5;

// Looked up by name at each call and not kept by Init, so the loading icon can be shown before
// Init has run.
Ref<SceneObject> connectingSign() {
  return InGame::Variables->guiCamera->object()->find("ingame_connecting");
}

// Repeated calls for an object share one manager, and collect its tweens again.
Ref<UITweenManager> tweensOf(Ref<SceneObject> object) {
  const auto tweens = object->getOrAdd<UITweenManager>();
  tweens->collect(object);
  return tweens;
}

void showStack(bool visible) {
  InGame::Variables->stackEffectParent->setActive(visible);
  InGame::Variables->stackIconGrid->setActive(visible);
}

// The fallen are taken to the rear too, and can't come forward.
void showRearNotice() {
  // Runs in every Update, so the notice follows a change of place or a death by the next frame.
  const auto own = InGame::CM->GetCharacter(BattleData::UserAvatarID);
  if (!own || !BattleData::IsGvG()) return;
  const auto notice = InGame::Variables->stateBack;
  notice->setActive(!own->IsFront);
  notice->find("text")->setActive(!own->Avatar().isDead());
  notice->find("fallen")->setActive(own->Avatar().isDead());
}

}  // namespace

// ---- its making

void BattleUI::PlayLoadingIcon() {
  connectingSign()->setActive(true);
  tweensOf(connectingSign())->Play(0);
}

void BattleUI::StopLoadingIcon() { connectingSign()->setActive(false); }

void BattleUI::Init() {
  const BattleVariables& scene = *InGame::Variables;
  ApplySpeed(BattleData::IsLocalSingle() ? BattleData::SavedSpeedMode : BattleData::NORMAL);
  // Must precede attachLayout, which looks up the size of this team.
  BattleData::UserTeamID = InGame::battle()->getAvatarTeam(InGame::battle()->getUserAvatarID());
  BattleData::ActiveAvatarID = BattleData::TargetAvatarID = 0;

  attachLayout();
  attachButtons();
  scene.uiturn->add<UITurn>();
  scene.statusFooter->add<UIStatusFooter>();
  scene.stackCount->add<UIStackCount>();
  cameraShake = scene.spriteAnimCamera->object()->add<BattleUICameraShake>();
  board = object()->add<BBS>();
  tweet = scene.tweet->add<Tweet>();
  InGame::Dialog->Init();

  // attachLayout has decided by now which of the two layers is active, so just that one is
  // collected beside the common layer.
  tm = {tweensOf(scene.btlCmn), tweensOf(scene.btlSingle->isActive() ? scene.btlSingle : scene.btlGvG)};
  // Holds the layers at the start of their slide until Init2 plays it.
  for (const auto& layer : tm) layer->ForceInitValue(slidingIn);
  showStack(false);
}

void BattleUI::attachLayout() {
  const BattleVariables& scene = *InGame::Variables;
  const bool isArena = BattleData::IsPvP();
  // The size of the party decides too: a single battle with five members gets the mission's
  // layout, one with six gets the guild headers.
  const bool isMission =
      !isArena && BattleData::IsSingle() &&
      InGame::battle()->getTeamInfo(BattleData::UserTeamID).guildMembersInfo.size() <= largestParty;
  scene.btlSingle->setActive(isArena || isMission);
  scene.btlGvG->setActive(!isArena && !isMission);
  scene.btlPvPTop->setActive(isArena);
  scene.singleTopInfo->setActive(isMission);
  scene.speedButton->find("btn_speed")->setActive(isMission);  // cut-ins and stories show its place again

  // One kind of header is made and the other pointers stay null, which is why BattleInit and Init2
  // test them before use.
  if (isArena) {
    pvpHeader = scene.btlPvPTop->add<UIPvPHeader>();
  } else if (isMission) {
    singleHeader = scene.singleTopInfo->add<UISingleHeader>();
    scene.speedButton->add<ButtonSpeed>();
  } else {
    for (const int side : {0, 1}) guildHeader[side] = scene.guildHeader[side]->add<UIGuildHeader>();
  }
  if (isArena || BattleData::IsGvG()) scene.simpleChatButton->add<ButtonSimpleChat>();
}

void BattleUI::attachButtons() {
  const BattleVariables& scene = *InGame::Variables;
  const auto& [attack, skill, change, card] = scene.commandButon;
  buttonAttack = attack->add<ButtonAttack>()->btnEx;
  skill->add<ButtonSkill>();
  change->add<ButtonChange>();
  card->add<ButtonCard>();
  buttonAuto = scene.autoButton->add<ButtonAuto>();
  buttonMenu = scene.menuButton->add<ButtonMenu>();

  // Gathered once, here: CloseCommandMenus doesn't reach a menu that is added under the camera
  // later.
  menus_ = scene.guiCamera->object()->getAllInChildren<SlidingMenu>();
  backCollider = scene.btlCmn->find("skill_touch_collider");
  backCollider->get<UIButtonEx>()->click.subscribe(this, [this] { CloseCommandMenus(); });
}

void BattleUI::BattleInit() {
  if (singleHeader) singleHeader->Reflesh();
}

Task<> BattleUI::Init2() {
  if (BattleData::IsGvG()) {
    guildHeader[0]->Init(BattleData::RightTeamID);
    guildHeader[1]->Init(BattleData::LeftTeamID());
    OnActiveAvatarChange(BattleData::UserAvatarID, false);
    showRearNotice();
  } else {
    if (pvpHeader) pvpHeader->Init2();
    // Nobody is active until the touch component picks the first fighter to operate.
    BattleData::ActiveAvatarID = 0;
    charaTouch->ChangeNextOperationCharacter(true);
  }
  InGame::CM->UpdateVoiceCharacterNumber();
  buttonMenu->Init2();

  // Registered before the slide starts. Auto mode is applied when the common layer, tm[0], has
  // arrived.
  tm[0]->ended(slidingIn).replace(buttonAuto, [this] { buttonAuto->ApplyAutoMode(); });
  for (const auto& layer : tm) layer->Play(slidingIn, TweenDirection::Forward, 0.3f);
  co_return;
}

// ---- the course of a battle

void BattleUI::InitTargetCursol() {
  charaTouch->CreateCharacterCollision();
  charaTouch->Init3();
}

void BattleUI::GamePlayStarted() {
  // Lifts `Disable`. The stack gets its empty entry while still hidden since Init, and is shown
  // after that.
  SetStateNormal();
  InGame::StackManager->EmptyStack_Add();
  showStack(true);
}

void BattleUI::Update() {
  InGame::Effect->BuffUpdate();
  showRearNotice();
  charaTouch->Update();
}

void BattleUI::OnUpdateTurn() {
  InGame::StackManager->OnUpdateTurn();
  InGame::CM->OnUpdateTurn();
  gsTutorial::BattleWait_DecTurn();
}

void BattleUI::OnUpdateCommand() {
  InGame::StackManager->OnUpdateCommand();
  charaTouch->PlaySelectAnim_Command();
}

void BattleUI::OnExchangeFrontBack(std::int64_t frontAvatarID) {
  // Others coming forward change nothing here. The player's own fighter becomes active again if
  // the battle accepts input for it.
  if (frontAvatarID == BattleData::UserAvatarID &&
      InGame::battle()->getCommandInputEnabled(frontAvatarID, EBattleCommandID::eNull))
    OnActiveAvatarChange(frontAvatarID, false);
}

void BattleUI::OnActiveAvatarChange(std::int64_t newActiveAvatarID, bool afterCommandInput) {
  // In a GvG battle the player operates just their own fighter, whatever id is passed. The id is
  // stored first because the two calls below are given none.
  BattleData::ActiveAvatarID = BattleData::IsGvG() ? BattleData::UserAvatarID : newActiveAvatarID;
  InGame::CM->OnActiveAvatarChange();
  InGame::StackManager->OnUpdateActiveAvatar();
  // After a command the animation is left to OnUpdateCommand, which plays the same one.
  if (!afterCommandInput) charaTouch->PlaySelectAnim_Command();
}

void BattleUI::BattleEndProc() {
  // Cleared before the windows close, so that State() is already `Disable` when they let go of
  // their holds, and not `Normal` for a moment.
  isPlaying_ = false;
  CloseAllWindows();
  charaTouch->BattleEndProc();
}

// ---- its state

void BattleUI::SetStateNormal() {
  isPlaying_ = true;
  showState();
}

Token BattleUI::HoldState(UIState state) {
  const auto held = std::make_shared<Token>(state_.hold(state));
  showState();
  return Token([self = Ref(this), held] {
    // Dropped before showState, which then sees the next newest hold. The check is for a token
    // that outlives this HUD or the scene's variables.
    held->drop();
    if (self && InGame::Variables) self->showState();
  });
}

// Beside a command's menu a tap closes it, and reaches no fighter.
void BattleUI::showState() {
  const UIState state = State();
  const bool isChoosing =
      state == UIState::SkillMenu || state == UIState::SelectTarget || state == UIState::ChangeMenu;
  backCollider->setActive(isChoosing);
  InGame::Variables->charaCollisionParent->setActive(!isChoosing);
}

void BattleUI::CloseCommandMenus() {
  for (const auto& menu : menus_) menu->Close();
}

void BattleUI::CloseAllWindows() {
  InGame::Dialog->CloseAllWindows();
  InGame::Dialog->CloseMenu();
}

void BattleUI::SetEffectVisible(bool visible) { InGame::Variables->sspEffectParent->setActive(visible); }

void BattleUI::ApplySpeed(BattleData::eSpeedMode mode) {
  // The mode is the index of the row, so the enum's order must match: value 2 gives a timer of 2
  // and an animation speed of 1.5. STOP leaves before the lookup and keeps both last speeds.
  constexpr struct { float timer, animation; } speeds[] = {{0.5f, 1}, {1, 1.2f}, {2, 1.5f}};
  BattleData::SpeedMode = mode;
  if (mode == BattleData::STOP) return;
  BattleData::TimerSpeed = speeds[mode].timer;
  BattleData::AnimSpeed = speeds[mode].animation;
}

}  // namespace btl
