// What a fighter is made of, and what it does in every frame.
#include "game/battle/stage/characters/BattleCharacter.h"

#include "assets/bundles/gdResource.h"
#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "game/battle/core/facade/CommandLock.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/gauges/UIAvatarGauge.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/characters/Gradually.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/M_UnitResSet.h"

namespace btl {
namespace {

AvatarLook lookOf(const CBattleAvatarInfo& avatar) {
  // Equipment worn for its looks goes before the real one, and 0 there means that none is set. The
  // places are weapon, head, body and aura.
  const auto seen = [&](std::size_t place) {
    const auto forItsLooks = avatar.appearance_equipment_id[place];
    return static_cast<std::uint16_t>(forItsLooks ? forItsLooks : avatar.equipment_id[place]);
  };
  const SAvatarConfig& config = avatar.avatar_configuration;
  AvatarLook look;
  look.body_type = static_cast<std::uint8_t>(config.body);
  look.face = static_cast<std::uint8_t>(config.face);
  look.eyes_color = static_cast<std::uint8_t>(config.eyes_color);
  look.hair = static_cast<std::uint8_t>(config.hair);
  look.hair_color = static_cast<std::uint8_t>(config.hair_color);
  look.weapon = seen(0), look.head = seen(1), look.body = seen(2), look.aura = seen(3);
  return look;
}

// A unit's bodies bring their pictures along.
AvatarDress dressOfUnit(std::uint32_t ressetId) {
  const auto* set = gdTable::Instance()->UnitResSet.Item(ressetId);
  return set ? AvatarDress{{set->model1, set->model2, set->model3}} : AvatarDress{};
}

// All three, or none.
Task<std::vector<Template>> bodiesOf(AvatarDress dress) {
  std::vector<Template> bodies;
  // An id of 0 stands for a missing body, so nothing is loaded. A template that fails to load also
  // empties the result, and callers need to test just for that.
  if (std::ranges::count(dress.templates, 0u) > 0) co_return bodies;
  std::vector<std::uint32_t> ids(dress.templates.begin(), dress.templates.end());
  co_await BattleResource::Preload(ids);
  for (const std::uint32_t id : ids) bodies.push_back(BattleResource::LoadTemplate(id));
  if (std::ranges::count(bodies, nullptr) > 0) bodies.clear();
  co_return bodies;
}

}  // namespace

// ---- its making

void BattleCharacter::wake() { animControl.Init(look()); }

void BattleCharacter::SetAvatarID(const CBattleAvatarInfo& avatar, bool isDouble) {
  const SAvatarConfig& config = avatar.avatar_configuration;
  avatarID = avatar.avatarID, unitId = config.resset_id, teamID = avatar.teamID, isDouble_ = isDouble;
  // Set before any motion is played, because it decides between a clip and its mirrored twin.
  animControl.isRightTeam = BattleData::IsRightTeam(teamID);
  look_ = lookOf(avatar);
  // The weapon really equipped, which may differ from the one seen in look_.
  weapon_ = static_cast<std::uint16_t>(avatar.equipment_id[0]);

  if (IsUnit()) {
    const auto* unit = gdTable::Instance()->Unit.Item(unitId);
    ressetId = unit ? unit->unit_res_id : 0;
    voSrc = InGame::VoiceMan->AddCueSheetByRessetId(ressetId);
  } else if (avatarID > 0) {
    // Voice 3 takes sheet 9030. Ids of 0 or less belong to no avatar and get no voice.
    voSrc = InGame::VoiceMan->AddCueSheet(static_cast<std::uint16_t>(9000 + 10 * config.voice));
  }
  // A double stops here and has neither buffs nor a gauge of its own. That is why the functions
  // below test the gauge before they use it.
  if (isDouble) return;

  buff.Setup(avatarID);
  const BattleVariables& scene = *InGame::Variables;
  if (const Template& bar = IsRightTeam() ? scene.charaHP_R : scene.charaHP_L) {
    gauge = bar->clone(scene.gaugeParent)->add<UIAvatarGauge>();
    gauge->Init(this);
    if (BattleData::IsGvG() && avatarID == BattleData::UserAvatarID) gauge->SetYouIconVisible(true);
  }
}

Task<> BattleCharacter::LoadSspBody() {
  // For a unit without a known set the dress is empty, which leads to the substitute body below.
  AvatarDress dress = IsUnit() ? dressOfUnit(ressetId) : AvatarDress::of(look_);
  // All its pictures come at the same time as its bodies.
  std::vector<std::uint32_t> pictures(dress.textures.begin(), dress.textures.end());
  if (const auto* set = IsUnit() ? gdTable::Instance()->UnitResSet.Item(ressetId) : nullptr)
    pictures = {set->icon, IsRightTeam() ? set->cmd_icon_r : set->cmd_icon_l};
  // The loads are started before the bodies are awaited, so both run side by side. Both must be
  // finished before wear, which fetches the pictures directly.
  std::vector<gdResource::Handler> loads;
  for (const std::uint32_t id : pictures)
    if (id) loads.push_back(gdResource::LoadDownloadAsync<Texture>(id, gdResource::SCENE));
  auto bodies = co_await bodiesOf(dress);
  co_await until([&] { return std::ranges::all_of(loads, [](auto& load) { return load->IsFinish(); }); });
  if (bodies.empty()) {
    Log::error(formatText("fighter {0} has no body", avatarID));
    // The substitute is the dress of an empty look, so a fighter with missing data still takes
    // part.
    dress = AvatarDress::of({});
    bodies = co_await bodiesOf(dress);
  }
  wear(dress, bodies);
  // Its face is taken from this pose.
  animControl.Play(Anim::Wait);
  // Hides the figure and its gauge until something brings them in.
  SetInvisible();
}

void BattleCharacter::wear(const AvatarDress& dress, std::span<const Template> bodies) {
  // Dress and templates are kept so that a double can be made later without loading anything.
  dress_ = dress;
  bodies_.assign(bodies.begin(), bodies.end());
  // The bodies come before the pictures, because a texture is set on the bodies that are there.
  for (int i = 0; const Template& body : bodies)
    animControl.CheckAnimation(body->clone(object(), false), i++);
  for (int slot = 0; slot < AvatarDress::Max; ++slot)
    if (const std::uint32_t id = dress.textures[slot])
      animControl.ChangeTexture(static_cast<AvatarDress::Slot>(slot), BattleResource::LoadTexture2D(id));
}

// It glides out from behind its original, and stays pale.
void BattleCharacter::BecomeDoubleOf(const BattleCharacter& original) {
  constexpr float glide = 0.3f;
  // Who it is and its row come first: place needs to know that this is a double, and MotionWait
  // does nothing for a fighter that isn't in front.
  SetAvatarID(original.Avatar(), true);
  IsFront = original.IsFront;
  wear(original.dress_, original.bodies_);
  // Its home is 72.5 outward from the original's, but it starts at 50, so 22.5 remain for the
  // glide of 0.3 seconds.
  originalPos = original.originalPos + outward(72.5f);
  place(original.originalPos + outward(50));
  MotionWait();
  run(animControl.ChangeColorAdd(1, 0.3f, glide));
  act([this] { return moveTo(originalPos, glide); });
}

void BattleCharacter::SetHome(Vec3 home) {
  originalPos = home;
  place(home);
  UpdatePosition();
}

void BattleCharacter::destroyed() {
  buff.RemoveAll();
  // The gauge hangs below the scene's own parent for gauges and wouldn't go away together with the
  // fighter.
  if (gauge) gauge->object()->destroy();
}

// ---- where it is

const CBattleAvatarInfo& BattleCharacter::Avatar() const {
  // Static, so the reference returned for a fighter without an id stays valid.
  static const CBattleAvatarInfo dummyAvatarInfo;
  return avatarID > 0 ? InGame::CM->GetAvatar(avatarID) : dummyAvatarInfo;
}

Vec3 BattleCharacter::position() const { return object()->position(); }

Ref<SceneObject> BattleCharacter::look() const { return object()->child(0); }

// The lower it stands, the nearer it is. A double keeps behind its original.
void BattleCharacter::place(Vec3 to) {
  // The first that applies wins: an offset set from outside, then the one for a possible target,
  // then the 2 that puts a double behind.
  const float offset = ofsZ != 0 ? ofsZ : targetCursolOffset ? -252 : isDouble_ ? 2 : 0;
  // From y = -180 to -60, z goes from 0 to 250. The -252 of a possible target brings even the
  // farthest of these to -2, in front of all of them.
  to.z = offset + (to.y + 180) * 250 / 120;
  if (to != position()) object()->setPosition(to);
  // Hidden through its alpha and not switched off, so its motion runs on.
  look()->get<Widget>()->setAlpha(ofsZ < HideZ ? 1 : 0);
}

Task<> BattleCharacter::moveTo(Vec3 toPos, float duration) {
  // Fast at first and slow at the end: half the time covers 0.75 of the way. The starting place is
  // read when the move begins.
  return gradually(
      duration, [this, from = position(), toPos](float part) { place(mix(from, toPos, part * (2 - part))); });
}

Running BattleCharacter::TweenMoveIE(float duration, Vec3 toPos, bool useAnimSpeed) {
  // Because the move is made inside the lambda, it starts from where the fighter stands when its
  // turn comes, not from where it stood at the call.
  return act([=, this] { return moveTo(toPos, useAnimSpeed ? scaled(duration) : duration); });
}

// ---- one motion after the other

Task<Token> BattleCharacter::StartActionLock() {
  // Tickets are served in the order they were drawn. With 1 and 2 waiting, 2 goes on when the
  // token of 1 is released.
  const int ticket = actions_.emplace_back(++tickets_);
  // Made before the wait, so a motion that is cancelled while queueing also gives its ticket back
  // and doesn't block those behind it. The fighter may be gone by then, hence the check.
  Token lock([self = Ref(this), ticket] {
    if (self) std::erase(self->actions_, ticket);
  });
  co_await until([&] { return actions_.front() == ticket; });
  // Done once the turn has come: a flinch still running would disturb the motion that now begins.
  damage_.cancel();
  mayFlinch_ = false;
  co_return std::move(lock);
}

// The command lock isn't used in the body, but as a parameter it lives as long as the coroutine,
// so it is held until the motion has ended.
Task<> BattleCharacter::whenFree(std::function<Task<>()> motion, [[maybe_unused]] Token commandLock) {
  const Token lock = co_await StartActionLock();
  co_await motion();
}

// The replay waits from this call on, also while earlier motions come to their end.
Running BattleCharacter::act(std::function<Task<>()> motion, const char* commandLock) {
  return run(whenFree(std::move(motion), commandLock ? CommandLock::GetLock(commandLock) : Token()));
}

Task<> BattleCharacter::WaitActionEnd() const {
  // A fighter that has been destroyed counts as finished, so that nobody waits for it forever.
  co_await until([self = Ref(this)] { return !self || !self->isActionLock(); });
}

// ---- its voice

// Avatars leave the talking to the units, if there are several of those.
bool BattleCharacter::HasVoice() const {
  return voSrc && (IsUnit() || !InGame::CM || InGame::CM->GetVoiceUnitNumber() <= 1);
}

void BattleCharacter::PlayVoice(int unitvoice_id, float sec) {
  if (!HasVoice()) return;
  run([=, this]() -> Task<> {
    // Whether it is already speaking is asked after the delay, and a line that is running isn't
    // cut off.
    co_await seconds(sec);
    if (!voSrc->IsPlaying()) voSrc->Play(unitvoice_id);
  });
}

// ---- its gauge

void BattleCharacter::SetCommandProgressTurn(int triggerTurn) {
  if (gauge) gauge->NewProgressTurn(triggerTurn);
}

void BattleCharacter::OnUpdateTurn() {
  if (gauge) gauge->OnUpdateTurn();
}

void BattleCharacter::ThreatBlink(bool on) {
  if (gauge) gauge->BlinkThreatMark(on);
}

void BattleCharacter::UpdatePosition() {
  if (gauge) gauge->UpdatePosition();
}

void BattleCharacter::SetOperate(bool on) {
  if (gauge) gauge->SetOperate(on);
}

void BattleCharacter::UpdateGaugeVisible(bool visible) {
  if (gauge) gauge->object()->setActive(visible);
}

void BattleCharacter::SetTargetCursolVisible(bool visible, bool selectedTarget) {
  if (gauge) gauge->SetTargetCursolVisible(visible, selectedTarget);
  // Takes effect with the next place, which update calls in every frame.
  targetCursolOffset = visible && !selectedTarget;
}

void BattleCharacter::UpdateThreat() {
  if (avatarID <= 0) return;
  if (gauge)
    gauge->ShowThreatMark(
        InGame::battle()->getAvatarDisplayInfo(avatarID, BattleData::ActiveAvatarID).isExclamationMark);
  // The aura comes and goes without a break in the loop.
  if (IsAvatar() && waitMotion == WaitMotion::Standby && animControl.IsVisible() &&
      animControl.IsPlayingStandby())
    if (const Anim wanted = standbyMotion(BattleData::ActiveAvatarID); !animControl.IsPlayinAnim(wanted))
      animControl.Play(wanted, animControl.GetActiveRoot()->frame());
}

// ---- at rest

void BattleCharacter::update() {
  // Hits are counted in frames, so a frame in which no time passes must not age them.
  if (Clock::get().frameTime() > 0) hitEffecter.step();
  // Puts it where it already is, because its depth and alpha may have changed although it hasn't
  // moved.
  place(position());
  // Before UpdateThreat, which goes by the resting motion chosen here.
  ChangeWaitMotionIfNeed();
  if (gauge) gauge->SetDangerHPAnim(isInDanger());
  buff.Update();
  UpdateThreat();
}

bool BattleCharacter::isInDanger() const {
  const CBattleAvatarInfo& avatar = Avatar();
  // Below a quarter: of 100, 24 is in danger and 25 isn't. The wider type keeps the product from
  // overflowing.
  return std::int64_t{avatar.hp} * 4 < avatar.max_hp;
}

void BattleCharacter::ChangeWaitMotionIfNeed() {
  if (!InGame::IsPlayMode() || waitMotion == WaitMotion::Dead || !IsFront || isDouble_) return;
  // Sleep goes before weakness, weakness before standby. The choice is stored even while another
  // motion runs, and is then used by the next MotionWait. Death isn't undone here, as the dead
  // return above.
  const WaitMotion wanted = buff.GetMotion() == Buff::Motion::Sleep                  ? WaitMotion::Sleep
                            : buff.GetMotion() == Buff::Motion::Weak || isInDanger() ? WaitMotion::Weak
                            : IsStandby                                              ? WaitMotion::Standby
                                                                                     : WaitMotion::Normal;
  // Every motion ends with the rest that fits by then.
  if (std::exchange(waitMotion, wanted) != wanted && IsResting() && IsPlayingWaitAnim()) MotionWait();
}

BattleCharacter::Anim BattleCharacter::standbyMotion(std::int64_t viewer) const {
  // Depends on the viewer, as the same fighter may threaten one and not another. Units have no
  // aura.
  const bool threatens =
      IsAvatar() && InGame::battle()->getAvatarDisplayInfo(avatarID, viewer).eThreatAuraEffect !=
                        CAvatarDisplayInfo::EThreatAuraEffect::eNull;
  if (dress_.isFemale) return threatens ? Anim::StandbyFemaleAura : Anim::StandbyFemale;
  return threatens ? Anim::StandbyAura : Anim::Standby;
}

void BattleCharacter::MotionWait() {
  if (!IsFront || waitMotion == WaitMotion::Dead) return;
  if (waitMotion == WaitMotion::Sleep) return MotionSleep();
  // Each begins somewhere else, so that they don't breathe in step.
  const bool plays =
      waitMotion == WaitMotion::Weak
          ? animControl.Play(Anim::Weakness)
          : animControl.Play(waitMotion == WaitMotion::Standby ? standbyMotion(avatarID) : Anim::Wait,
                             Random::get().below(60));
  // Not every body has a motion for weakness or standby, and such a fighter waits plainly.
  if (!plays) animControl.Play(Anim::Wait);
}

void BattleCharacter::SetInvisible() {
  UpdateGaugeVisible(false);
  animControl.SetInvisible();
}

void BattleCharacter::SetDeadInvisible() {
  // With this set, MotionWait does nothing, so a motion that ends later can't bring the figure
  // back into view.
  waitMotion = WaitMotion::Dead;
  SetInvisible();
}

}  // namespace btl
