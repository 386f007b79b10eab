/*
 * Puts debug labels over a running battle and keeps its last damages. Init subscribes to the proxy
 * and, once entering has succeeded, to the battle itself; labelAll then waits for play mode and
 * looks each frame for fighters and commands that have no label yet. The labels refresh their own
 * text each frame, while DebugExe reads the damages back through InGame::debug about twice a
 * second. Each popup runs as a coroutine of its own, which places the letters and later lets them
 * go.
 */
#include "game/developer/BattleDebug.h"

#include "engine/base/Format.h"
#include "engine/touch/Input.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/effects/TraceTarget.h"
#include "game/battle/stage/stack/BattleStackManager.h"
#include "game/battle/stage/stack/UIStackIcon.h"
#include "game/developer/DebugLog.h"

namespace btl {
namespace {

Ref<SceneObject> make(const char* layout, Ref<SceneObject> parent) {
  const auto made = Resources::get().layout(layout)->clone(parent);
  // The whole clone goes to the layer of its parent, whatever layer the layout was made on.
  made->setLayerOfTree(parent->layer());
  return made;
}

Vec3 above(const BattleCharacter& character, float height) {
  // The height is added in units of the stage, before the conversion to the GUI, and the depth is
  // dropped.
  return stageToGUI({character.object()->worldPosition().xy() + Vec2{0, height}, 0});
}

// These two stand on what they describe, and take their label along when that goes.
class Labelling : public Component {
 public:
  // A fighter's label hangs under tmpGUIPlace and not under the fighter, so it would outlive the
  // fighter without this.
  void destroyed() override { label->object()->destroy(); }

 protected:
  Ref<Label> label;
};

class DebugCharacter : public Labelling {
 public:
  void wake() override {
    label = make("UI/debug_label", InGame::Variables->tmpGUIPlace)->get<Label>();
    label->setPivot({0.5f, 0});  // it grows upwards, away from the gauge
  }

  void update() override {
    constexpr float OFFSETY = 180;
    const BattleCharacter& chara = *object()->get<BattleCharacter>();
    const CBattleAvatarInfo& avatar = chara.Avatar();
    const SBattleClientInfo& member = InGame::battle()->getClientInfo_cache(1, chara.avatarID);
    const CAvatarDisplayInfo seen =
        InGame::battle()->getAvatarDisplayInfo(chara.avatarID, BattleData::ActiveAvatarID);
    label->object()->setWorldPosition(above(chara, OFFSETY));
    // tgt shows -1 where the cached info has no avatar_id, which keeps that case apart from 0
    // points.
    label->setText(formatText(
        "{0} {1} tgt:{2} {3}\n{4}{5}{6}", chara.avatarID, avatar.isForward() ? "F" : "B",
        member.avatar_id ? member.tgt_pts : -1, chara.avatarID == BattleData::UserAvatarID ? "Player" : "",
        seen.isExclamationMark ? "！" : "",
        seen.getThreatAuraEffect() != CAvatarDisplayInfo::EThreatAuraEffect::eNull ? "「危険」" : "",
        avatar.name));
  }
};

class DebugCommand : public Labelling {
 public:
  void wake() override {
    constexpr float OFFSETY = 30;
    label = make("UI/debug_label", object())->get<Label>();
    label->object()->setPosition({0, OFFSETY});
  }

  // One that is still there after its turn turns red.
  void update() override {
    const ICmd& command = object()->get<UIStackIcon>()->Cmd;
    label->setText(formatText("ID:{0}", command.nID));
    // With a trigger of 5 it is still plain in turn 5 and red from turn 6 on; nothing here turns
    // it back.
    if (command.nTurnTrigger < BattleData::Turn) label->setColor({1, 0, 0, 1});
  }
};

class DebugExe : public Component {
 public:
  void update() override {
    // The key is asked for before the timer's return, or a press between two refreshes of the text
    // would be missed.
    if (Input::get().keyPressed("E")) InGame::StackManager->Debug_AddEmptyIcon();
    if ((timer += Clock::get().frameTime()) < 0.5f) return;
    timer = 0;
    std::string text = "Damage:\n";
    for (const int damage : InGame::debug->LastDamage()) text += formatText("   {0}\n", damage);
    for (const auto& [id, character] : InGame::CM->Characters())
      text += formatText("{0}: {1} {2} {3}\n", id, character->Avatar().isForward() ? "Front" : "Back",
                         id == BattleData::UserAvatarID ? " Player" : "", character->Avatar().name);
    object()->getInChildren<Label>()->setText(text);
  }

 private:
  float timer = 0;
};

}  // namespace

void BattleDebug::Init() {
  if (!IsEnabled()) return;
  const auto popUp = [this](std::int64_t avatarID, const std::string& text) { Popup(avatarID, text); };
  InGame::getProxy()->onAvatarDebugLog.subscribe(this, popUp);
  InGame::getProxy()->onEnter.subscribe(this, [=, this](CBattleProxy::EResult result) {
    if (result != CBattleProxy::EResult::eSuccess) return;
    InGame::battle()->onAvatarDebugLog.subscribe(this, popUp);
    InGame::battle()->onAvatarAction.subscribe(this, [this](const CBattle::AvatarAction& action) {
      // Takes every action number from the first to the last, both included, so it relies on the
      // HP damage actions standing together in the enum.
      if (action.actionNo >= EAvatarAction::eEffect_HPDamage &&
          action.actionNo <= EAvatarAction::eEffect_HPDamage_Slip)
        AddLastDamage(action.params[0]);
    });
  });
  run(labelAll());
}

void BattleDebug::AddLastDamage(int damage) {
  constexpr std::size_t kept = 10;
  lastDamage_.push_back(damage);
  // The eleventh damage pushes out the oldest.
  if (lastDamage_.size() > kept) lastDamage_.pop_front();
}

// It looks for what is new, so that the stage needn't know of it.
Task<> BattleDebug::labelAll() {
  co_await until(InGame::IsPlayMode);
  make("UI/debug_exe", InGame::Variables->tmpGUIPlace)->add<DebugExe>();
  while (InGame::battle()) {
    // Visiting the same object each frame does no harm, since getOrAdd adds the part only the
    // first time. An empty icon is passed over below but looked at again in the next frame.
    for (const auto& [id, character] : InGame::CM->Characters())
      character->object()->getOrAdd<DebugCharacter>();
    for (const auto& icon : InGame::Variables->stackIconGrid->getAllInChildren<UIStackIcon>(false))
      if (!icon->IsEmptyIcon()) icon->object()->getOrAdd<DebugCommand>();
    co_await nextFrame();
  }
}

void BattleDebug::Popup(std::int64_t avatarID, const std::string& popupString) {
  // An avatar without a character on the stage gets no popup. The place is reckoned once, so the
  // text doesn't follow a fighter that moves.
  if (const auto character = InGame::CM->GetCharacter(avatarID))
    run(Execute(above(*character, 0), popupString));
}

// Letter by letter; they sink together when the last has landed.
Task<> BattleDebug::Execute(Vec3 place, std::string text) {
  std::vector<Ref<DebugLog>> letters;
  // end skips the continuation bytes of UTF-8 (10xxxxxx), so each piece is one whole character:
  // "aé" is the bytes 61 C3 A9 and is cut into 0 to 1 and 1 to 3.
  for (std::size_t at = 0, end = 0; at < text.size(); at = end) {
    while (++end < text.size() && (text[end] & 0xC0) == 0x80) continue;
    const auto letter = make("UI/debug_popup", InGame::Variables->gaugeParent);
    letter->getInChildren<Label>()->setText(text.substr(at, end - at));
    letter->setWorldPosition(place);
    letters.push_back(letter->add<DebugLog>());
    co_await seconds(0.03);
    place.x += 16;
  }
  // A letter that is gone counts as landed, or this wait would never end. An empty text has no
  // letters and passes at once.
  co_await until(
      [&] { return std::ranges::all_of(letters, [](const auto& one) { return !one || one->isFinish; }); });
  for (const auto& letter : letters)
    if (letter) letter->startFinish();
}

}  // namespace btl
