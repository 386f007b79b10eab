/*
 * Stages the moment before an action takes effect: darkness or a coloured ground, pictures, the
 * action's name, the zoom and the attacker's pose. Each of the three entry points copies its
 * action into a Scene and runs a coroutine on it. PlayCutIn hides the HUD and the bystanders,
 * PlayCutIn2 leaves both in sight, and each of them strikes a skill's blow itself; LabelPlayIE
 * leaves the blow to its caller. A command lock is held meanwhile, and tokens and task scopes undo
 * darkness and per-frame work when a coroutine ends.
 */
#include "game/battle/stage/staging/BattleCutin.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/battle/core/facade/CommandLock.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/core/scene/BattleSE.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/effects/BattleEffect.h"
#include "game/battle/stage/effects/Util.h"
#include "tables/gdTable.h"
#include "tables/ids/ShortNames.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_SpCard.h"
#include "tables/rows/M_UnitCutin.h"
#include "tables/rows/M_WeaponMotion.h"

namespace btl {
namespace {

using Object = Ref<SceneObject>;
using Fighter = Ref<BattleCharacter>;
using Anim = BattleCharacter::Anim;
using Voice = Table::eID_UnitVoice;

// A greater z lies further back, so darkness at CutinZ + 1 is just behind a card's ground, and
// BlackZ is well behind it.
constexpr float CutinZ = 300, BlackZ = 600;  // both behind every fighter
constexpr float zoom = 1.1f, closeUp = 1.5f, zoomTime = 0.3f;
// Numbers of the clips in the black's puppet, so their order is fixed by the resource.
enum BlackClip { Falls, Lies, Lifts };

// By display type: attack, cure, support, command, special.
constexpr struct {
  int outline, bar;
} labelColors[] = {{0xFF0000, 0xFF0000},
                   {0x00CF3A, 0x00FF2A},
                   {0xFFAB09, 0xFFF000},
                   {0x0054FF, 0x005AFF},
                   {0xF412E7, 0xF113FF}};
// The highest type with colours, a ground and a plate of its own. Types come unchecked from
// commands and tables, and have to be held against it before they index anything.
constexpr std::uint32_t lastType = std::size(labelColors) - 1;

// A span of 0.5 takes 0.25 seconds at an AnimSpeed of 2. Plain seconds() in this code ignores
// AnimSpeed.
auto scaledSeconds(float span) { return seconds(span / BattleData::AnimSpeed); }

// On a stage that hurries the name stays as long as ever, and the next action doesn't wait for it.
Task<> readSkillName(Ref<SceneObject> label) {
  constexpr double usualSeconds = 1.2;
  if (!label || Clock::get().timeScale() <= 1)
    co_return co_await BattleUIEffect::End(label->get<BattleUIEffect>());
  // Taken off game time, the label's tweens keep their usual pace whatever the time scale is.
  for (const auto& tween : label->getAllInChildren<Tween>()) tween->gameTime = false;
  co_await seconds(usualSeconds);
}
std::vector<Fighter> frontRows() { return InGame::CM->GetFrontCharacters(ETeamID::eUnknown); }

Task<> inEveryFrame(std::function<void()> work) {
  // Does its work at once and then in each frame, without an end of its own. It has to run in a
  // TaskScope, which stops it.
  for (;; co_await nextFrame()) work();
}

// For the cut-ins that leave the HUD in sight: gauges must follow while the camera zooms and
// fighters move.
void placeGauges() {
  for (const auto& character : frontRows()) character->UpdatePosition();
}

// ---- grounds, which lie between the background and the fighters

Object layGround(std::uint32_t res_id, float z) {
  const Object view = InGame::Variables->spriteAnimView,
               ground = BattleResource::LoadPrefab(res_id, true, view);
  // Takes the layer of the view it hangs in, so that it is drawn along with it.
  ground->setLayerOfTree(view->layer());
  ground->setPosition({0, 0, z});
  return ground;
}

Object layBlack(float z, BlackClip clip) {
  const Object black = layGround(Resource::bg_black_in_Control, z);
  black->setScale(2);
  // Only Lies repeats, to last as long as it is needed. The other two end, which the waiting code
  // relies on.
  Puppet::of(black)->play(clip, {.count = clip == Lies ? Puppet::endless : 1, .rate = BattleData::AnimSpeed});
  return black;
}

// Where the next cut-in follows at once, the stage doesn't flash up between them.
Task<> lift(Object black) {
  const auto puppet = Puppet::of(black);
  puppet->play(Lifts);
  // A puppet that has been taken away counts as finished; otherwise the wait would never end.
  co_await until([&] { return !puppet || !puppet->playing(); });
  black->destroy();
}

// However the cut-in ends, also when its fighter is taken away, the darkness goes with it.
Token darken(float z) {
  // The lifting runs on the black's own puppet, not in the cut-in, so it goes on after the
  // cut-in's coroutine has ended.
  return Token([black = layBlack(z, Lies)] { Puppet::of(black)->run(lift(black)); });
}

// An attack has none.
Object layCardGround(std::uint32_t type) {
  if (type == 0) return {};
  // Types 1 to 4 map to four consecutive resources, type 3 to the one two after the first. The
  // caller has limited the type already.
  const Object ground = layGround(Resource::cut_in_bg_002_Control + type - 1, CutinZ);
  Puppet::of(ground)->play(0, {.count = Puppet::endless, .from = "loop開始", .to = "loop終了"});
  return ground;
}

// The card's ground gives way to darkness, which then lifts.
Task<> BackgroundAlphaAnim(Object ground) {
  const Object black = layBlack(BlackZ, Falls);
  black->setName("bg_black_in for Cutin");
  // The black lies behind the ground. Were the ground destroyed before the black has fallen, the
  // bare stage would show for a moment.
  co_await until([puppet = Puppet::of(black)] { return !puppet || !puppet->playing(); });
  ground->destroy();
  co_await lift(black);
}

// ---- pictures and names, before the HUD

Object show(std::uint32_t res_id) {
  const auto effect = InGame::Effect->PlayGUIEffect(res_id, {});
  const Object shown = effect ? effect->object() : nullptr;
  shown->setPosition({});
  return shown;
}

template <class T>
Ref<T> partOf(Object shown, std::string_view name) {
  return shown->findInChildren(name)->get<T>();
}

void SetUIVisible(bool on) {
  const BattleVariables& scene = *InGame::Variables;
  for (const auto& node : {scene.gaugeParent, scene.btlCmn, scene.btlSingle, scene.speedButton,
                           scene.menuButton, scene.cursolsParent})
    node->setActive(on);
  scene.camera_ssp_front->setEnabled(on);
}

// The marks of ailments come back by themselves, but a bomb's counter wouldn't know its count.
void clearEffects() {
  const auto isCounter = [](Object effect) {
    return std::ranges::any_of(InGame::CM->Characters(),
                               [&](const auto& one) { return one.second->buff.BombCounter() == effect; });
  };
  for (const auto& parent : {InGame::Variables->guiEffectParent, InGame::Variables->sspEffectParent})
    for (int i = parent->childCount(); i-- > 0;)
      if (const Object effect = parent->child(i); !isCounter(effect)) effect->destroy();
}

// ---- an attacker from the rear row

Task<> stepForward(Fighter attacker) {
  // Waits for what the attacker is still doing, and for one in the front row that is all.
  co_await attacker->WaitActionEnd();
  co_await attacker->animControl.WaitAnimEnd();
  if (attacker->IsFront) co_return;
  attacker->animControl.Play(Anim::Dash);
  co_await scaledSeconds(0.26f);
  // Right team goes to x 98, left team to -98, both at their own height. The dash gets a head
  // start of 0.26 before the move begins.
  co_await attacker->TweenMoveIE(0.4f, {attacker->IsRightTeam() ? 98.f : -98.f, attacker->originalPos.y});
}

Task<> stepBack(Fighter attacker) {
  co_await attacker->WaitActionEnd();
  Util::ZoomOut(zoomTime);
  attacker->animControl.Play(Anim::BackStep, 9);
  co_await scaledSeconds(0.26f);
  co_await attacker->TweenMoveIE(0.2f, attacker->originalPos);
  // Back in the rear row the attacker is out of sight again, as it was before stepForward.
  attacker->SetInvisible();
}

}  // namespace

// What one cut-in is about. Each has its own, since the next may begin while it closes.
struct BattleCutin::Scene {
  // The order of these members matters: attacker is looked up from act, and isRight is read from
  // attacker.
  CAction act;
  Fighter attacker;
  std::vector<Fighter> targets;
  bool isRight;
  std::string name, kana;
  std::uint32_t type = 0;  // of display; unchecked
  std::uint32_t card_res = 0;

  explicit Scene(const CAction& action)
      : act(action), attacker(InGame::CM->GetCharacter(act.source)), isRight(attacker->IsRightTeam()) {
    // Targets that can't be found any more are left out, so the list may be shorter than the
    // action's, or empty.
    for (const std::int64_t id : act.targets)
      if (const auto target = InGame::CM->GetCharacter(id)) targets.push_back(target);

    // Stored texts may hold the word NULL for nothing, which must not appear on screen.
    const auto text = [](std::string_view stored) { return std::string(stored == "NULL" ? "" : stored); };
    if (act.isSkill()) {
      const CSkillInfo skill = InGame::battle()->getSkillInfo(act.source, act.battleCommandID);
      // A param2 of 3 gives type 1. One below 2 wraps round to a huge number, so a single
      // comparison with the upper limit catches both ends.
      name = text(skill.name1), kana = text(skill.name2), type = static_cast<std::uint32_t>(act.param2 - 2);
    } else if (const auto* card = gdTable::Instance()->SpCard.Item(act.param1)) {
      const std::string second = text(std::string(card->name2));
      // Both halves of a card's name go into one line, and kana stays empty. An unknown card
      // leaves the texts empty and the type 0.
      name = text(std::string(card->name)) + (second.empty() ? "" : " " + second);
      type = card->disp_cmd_type - 2u, card_res = card->card_res;
    }
  }

  // The cameras lean a fifth of the way towards the targets.
  void zoomIn(std::size_t shares) const {
    Vec2 sum;
    for (const auto& target : targets) sum = sum + target->position().xy();
    // Two targets at x 100 and 200 with 2 shares give 300 / 10 = 30, a fifth of their middle. A
    // third share acts like a further target at the centre and gives 20. No shares means no lean,
    // and no division by 0.
    Util::ZoomIn(Vec3{shares ? sum / (5.f * static_cast<float>(shares)) : Vec2{}, 0}, zoom, zoomTime);
  }

  // So is every card.
  bool isDealtInPlace() const {
    const auto* skill = act.isSkill() ? gdTable::Instance()->SkillBlock.Item(act.param1) : nullptr;
    const auto* motion = skill ? gdTable::Instance()->WeaponMotion.Item(skill->weapon_type) : nullptr;
    // A skill missing from either table also counts as dealt in place.
    return !motion || motion->range_type == Table::eM_UnitRangeType::eRangeType_Stay;
  }

  // The skill's motion, until its last hit.
  Task<> strike() const {
    // Shared, because the callback stays with the attacker and may still be called when this
    // coroutine is gone.
    const auto hasLanded = std::make_shared<bool>(false);
    attacker->onSkillMotionEnd = [hasLanded](bool) { *hasLanded = true; };
    const Running motion =
        attacker->MotionSkill(act, InGame::CM->GetCharacter(act.getMotionTargetAvatarID(0)));
    // Also ends with the motion itself, for one that never reports its end through the callback.
    co_await until([&] { return *hasLanded || motion.finished(); });
  }

  void hideBystanders() const {
    for (const auto& character : frontRows())
      if (character != attacker && std::ranges::count(targets, character) == 0)
        character->ofsZ = BattleCharacter::HideZ;
  }

  const Table::M_UnitCutinRow* GetCutinTableParam() const {
    for (const auto& row : gdTable::Instance()->UnitCutin)
      if (row.unit_id == attacker->unitId && row.cutin1_img &&
          row.skill_no == meaningOf(act.battleCommandID).skill + 1)
        return &row;
    return nullptr;
  }

  // A unit shows its pictures; an avatar has none, and only takes its time.
  Task<> SkillCutin() const {
    if (attacker->IsAvatar()) co_await seconds(1.5);
    const auto* row = GetCutinTableParam();
    if (!row) co_return;
    const std::pair<std::uint32_t, std::uint32_t> pictures[] = {{row->cutin1_img, row->cutin1_ms},
                                                                {row->cutin2_img, row->cutin2_ms},
                                                                {row->cutin3_img, row->cutin3_ms},
                                                                {row->cutin4_img, row->cutin4_ms},
                                                                {row->cutin5_img, row->cutin5_ms}};
    const Object frame = show(isRight ? Resource::single_cutin_chara_r : Resource::single_cutin_chara_l);
    const auto effect = frame->get<BattleUIEffect>();
    // Without an erase time the frame can't vanish between pictures; it is closed by hand below.
    if (effect) effect->SetEraseTime(std::nullopt);
    for (const auto& [picture, ms] : pictures) {
      // An empty entry is skipped together with its time, so gaps between the pictures do no harm.
      if (!picture) continue;
      partOf<Picture>(frame, "Texture")->setTexture(BattleResource::LoadTexture2D(picture));
      co_await seconds(ms / 1000.0);
    }
    // The closing animation gets a quarter of a second before the frame is destroyed.
    if (effect) effect->Play(BattleUIEffect::PlaybackSub);
    co_await seconds(0.25);
    frame->destroy();
  }

  void CardCutin(std::uint32_t left, std::uint32_t right) const {
    const auto& colors = BattleVariables::attributeColors;
    const Object card = show(isRight ? right : left);
    if (card_res) partOf<Picture>(card, "card")->setTexture(BattleResource::LoadTexture2D(card_res));
    // Colours come from a different table than the label's, so the type is checked against that
    // table's size, with the first colour as fallback.
    for (const char* rim : {"add_waku_1", "add_waku_2"})
      partOf<Picture>(card, rim)->setColor(colors[type < colors.size() ? type : 0]);
  }
};

// The Scene copies the action before the coroutine starts, so the caller's reference needn't
// outlast this call. That holds for all three.
void BattleCutin::Play(const CAction& act) { run(PlayCutIn(Scene(act))); }
void BattleCutin::Play2(const CAction& act) { run(PlayCutIn2(Scene(act))); }
void BattleCutin::LabelPlay(const CAction& act) { run(LabelPlayIE(Scene(act))); }

Task<> BattleCutin::PlayCutIn(Scene scene) {
  // Never dropped by hand, so commands stay locked until the HUD is back and the coroutine ends.
  const Token lock = CommandLock::GetLock("PlayCutIn");
  const bool isCard = !scene.act.isSkill();
  SetUIVisible(false);
  clearEffects();
  BattleSE::Play(isCard ? BattleSE::eSE::CUTIN_CARD : BattleSE::eSE::CUTIN_SKILL);
  if (isCard) BattleSE::PlayVoice(Random::get().between(Voice::Spcard1, Voice::Spcard2), scene.act.source);
  // Has to come before the zoom, which reads isMultiTarget.
  CalcPositionFromTargets(scene);
  co_await stepForward(scene.attacker);

  // One who is just coming back from a blow would show itself again when it arrives.
  TaskScope hiding;
  hiding.run(inEveryFrame([&] { scene.hideBystanders(); }));
  // The camera looks past the attacker towards the opponents, to the left for one on the right,
  // and further if there are several.
  const float ahead = isMultiTarget ? 136 : 100;
  if (scene.isDealtInPlace())
    Util::ZoomIn(zoom, zoomTime);
  else
    Util::ZoomIn(scene.attacker->object(), {scene.isRight ? -ahead : ahead, 100}, closeUp, zoomTime);
  scene.attacker->MotionPrax(true);
  // A type beyond the last is logged and shown as the last, so that ground and plate get a valid
  // resource.
  const std::uint32_t type = std::min(scene.type, lastType);
  if (type != scene.type) Log::error("範囲外のskillCommandType？:" + std::to_string(scene.type));
  Token black = darken(CutinZ + 1);
  const Object ground = layCardGround(type);
  const Object plate = show(Resource::single_skill_name_01 + type);
  partOf<Label>(plate, "label_skill_name")->setText(scene.name);
  partOf<Label>(plate, "Label_kana")->setText(scene.kana);
  if (isCard) {
    scene.CardCutin(Resource::single_skill_card_l, Resource::single_skill_card_r);
    co_await scaledSeconds(0.5f);
  } else {
    co_await scene.SkillCutin();
  }
  // Darkness goes before the blow, while the coloured ground stays until after it.
  black.drop();
  if (!isCard)
    co_await scene.strike();
  else if (!scene.attacker->IsFront)
    co_await stepBack(scene.attacker);

  co_await seconds(0.2);
  Util::ZoomOut(zoomTime);
  if (ground) co_await BackgroundAlphaAnim(ground);
  // Must precede the loop below, or the next frame would hide the bystanders again.
  hiding.cancel();
  for (const auto& character : frontRows()) character->ofsZ = 0;
  if (!isCard) co_await scaledSeconds(0.2f);
  SetUIVisible(true);
}

Task<> BattleCutin::PlayCutIn2(Scene scene) {
  Token lock = CommandLock::GetLock("PlayCutIn");
  const Fighter attacker = scene.attacker;
  BattleSE::Play(BattleSE::eSE::CUTIN_SKILL);
  CalcPositionFromTargets(scene);
  co_await stepForward(attacker);

  TaskScope following;
  following.run(inEveryFrame(placeGauges));
  // One share more than there are targets keeps the view a little closer to the centre than in
  // LabelPlayIE.
  scene.zoomIn(scene.targets.size() + 1);
  Token black = darken(BlackZ);
  const auto* row = scene.GetCutinTableParam();
  // With a row in the cut-in table the voice comes from there, and MotionPrax gets true only
  // without one.
  if (row) attacker->PlayVoice(static_cast<int>(row->cutin_voice));
  attacker->MotionPrax(!row);
  co_await scene.SkillCutin();
  PlaySkillNameLabel(scene);

  co_await scene.strike();

  co_await seconds(0.2);
  Util::ZoomOut(zoomTime);
  co_await scaledSeconds(0.2f);
  black.drop();
  // Releases the commands before the end. The last wait only keeps the gauges following until the
  // camera has returned.
  lock.drop();
  co_await scaledSeconds(zoomTime);
}

Task<> BattleCutin::LabelPlayIE(Scene scene) {
  Token lock = CommandLock::GetLock("LabelPlay");
  const Fighter attacker = scene.attacker;
  const bool isCard = !scene.act.isSkill();
  CalcPositionFromTargets(scene);
  Token black = darken(BlackZ);
  TaskScope following;
  following.run(inEveryFrame(placeGauges));
  scene.zoomIn(scene.targets.size());

  // Both take their place in the fighter's queue before the caller adds the skill.
  const int turn = BattleData::Turn;
  const Running stepsOut = attacker->IfBackToFront(false);
  attacker->MotionPrax(true);
  co_await stepsOut;
  if (isCard) {
    scene.CardCutin(Resource::gvg_skill_card_l, Resource::gvg_skill_card_r);
    // Its attack has ended with its turn, which a server may have closed meanwhile.
    if (BattleData::Turn == turn) CommandLock::UnlockUntilAttackEnd(true);
  } else {
    co_await scene.SkillCutin();
  }
  co_await readSkillName(PlaySkillNameLabel(scene));
  // Commands go on once the name has been read, while the skill's motion may still be running;
  // zoom and darkness wait for that motion.
  lock.drop();

  // The attacker may be taken away meanwhile, which ends the wait as well.
  if (!isCard) co_await until([&] { return !attacker || !attacker->animControl.IsPlayingSkillAnim(); });
  Util::ZoomOut(zoomTime);
  co_await seconds(zoomTime);
  black.drop();
  co_await seconds(0.2);
  if (isCard && attacker) attacker->IfBackToBack();
}

void BattleCutin::CalcPositionFromTargets(const Scene& scene) {
  std::vector<Vec3> front, back;
  std::vector<float> heights;
  for (const auto& target : scene.targets) {
    // Only opponents count. An action on one's own side sets isMultiTarget to false and leaves
    // TargetX and TargetY as they were.
    if (target->teamID == scene.attacker->teamID) continue;
    (target->IsFront ? front : back).push_back(target->originalPos);
    heights.push_back(target->originalPos.y);
  }
  isMultiTarget = heights.size() > 1;
  if (heights.empty()) return;

  // The front row alone decides x, if anyone there is hit, but heights come from both rows. Front
  // targets at x 100 and 200 give 150; heights of 0, 30 and 90 give 45, the middle of the extremes
  // and not the mean.
  const auto& row = front.empty() ? back : front;
  TargetX = 0;
  for (const Vec3& place : row) TargetX += place.x / static_cast<float>(row.size());
  TargetY = (std::ranges::min(heights) + std::ranges::max(heights)) / 2;
}

Object BattleCutin::PlaySkillNameLabel(const Scene& scene) {
  const Object label =
      show(scene.isRight ? Resource::new_gvg_skill_name_01 : Resource::new_gvg_skill_name_02);
  if (!label) return {};
  // An unknown type takes the colours of an attack.
  const auto [outline, bar] = labelColors[scene.type <= lastType ? scene.type : 0];
  for (const auto& [name, text] : {std::pair{"Label", scene.name}, {"Label_kana", scene.kana}}) {
    const auto line = partOf<Label>(label, name);
    line->setText(text);
    line->effectColor = Util::IntToColor(outline);
  }
  for (const char* name : {"bg", "tail"}) partOf<Widget>(label, name)->setColor(Util::IntToColor(bar));

  // A second one stands above the first, and a third where the first was.
  if (lastSkillNamePrefab) label->find("bot_anchor/cutin_direction/offset")->setPosition({0, 55});
  // Alternates between a label and nothing, so each raised label is followed by one at the usual
  // place. Once the remembered label is gone, its Ref is empty, and the next isn't raised either.
  lastSkillNamePrefab = lastSkillNamePrefab ? nullptr : label;
  return label;
}

}  // namespace btl
