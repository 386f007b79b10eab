/*
 * Maps each motion to the body and the clip that play it, for a fighter with up to four bodies.
 * Init comes first, since the bodies are hung below its look; each CheckAnimation then adds a
 * body's clips to the map, and Play uses it to swap the visible body. Keys passed by a clip return
 * through onKey, which pairs them into hits. White and saved textures are remembered for bodies
 * that come later.
 */
#include "game/battle/stage/characters/AnimConrtol.h"

#include "engine/scene/SceneObject.h"
#include "game/battle/core/facade/BattleData.h"
#include "game/battle/stage/characters/Gradually.h"

namespace btl {
namespace {

struct AnimFormat {
  std::string_view name;
  bool loop = false;
};
// Indexed by Anim, so the rows must keep the enum's order. The assertion below compares just the
// counts and wouldn't notice two rows that changed places.
constexpr AnimFormat formats[] = {
    {"attack"},
    {"backstep"},
    {"damage"},
    {"dash", true},
    {"death"},
    {"instep"},
    {"jump"},
    {"pose_ather", true},
    {"pose_wait", true},
    {"prax"},
    {"start"},
    {"standby", true},
    {"standby_skill", true},
    {"standby_w", true},
    {"standby_w_skill", true},
    {"wait", true},
    {"walk", true},
    {"weakness", true},
    {"win"},
    {"skill"},
    {"skill2"},
    {"skill3"},
};
static_assert(std::size(formats) == static_cast<std::size_t>(AnimConrtol::Anim::Max));

}  // namespace

void AnimConrtol::Init(Ref<SceneObject> look) { look_ = look; }

void AnimConrtol::CheckAnimation(Ref<SceneObject> body, int idx) {
  const auto root = Puppet::of(body);
  if (!root) return body->destroy();
  bodies_[idx] = body, ssp[idx] = root;
  body->setActive(false);
  body->setParent(look_->find("figure"));
  body->setLayerOfTree(look_->layer());
  root->onKey.replace(root, [this](const puppet::KeyData& key) { onKey(key); });
  // A label that this body lacks leaves the entry of an earlier body alone, and one it has takes
  // the motion over. Without a "_re" twin the right side gets -1, and Has is false there.
  for (std::size_t i = 0; i < clips_.size(); ++i) {
    const std::string label(formats[i].name);
    if (const int left = root->clipNumber(label); left >= 0)
      clips_[i] = {idx, {left, root->clipNumber(label + "_re")}};
  }
  // ChangeTexture reaches the first three bodies, so the skill body catches up here with what was
  // saved.
  if (idx == SkillIdx)
    for (int slot = AvatarDress::Aura; slot < AvatarDress::Max; ++slot) root->setTexture(slot, bodyTex[slot]);
  addWhite(white_);
}

void AnimConrtol::ReleaseSkill() { bodies_[SkillIdx]->destroy(); }

bool AnimConrtol::Play(Anim anim, int initialFrame, bool applySpeed) {
  if (!Has(anim)) return false;
  const int root = clips_[index(anim)].root;
  if (root != activeRootIdx) {
    GetActiveRoot()->stop();
    bodies_[activeRootIdx]->setActive(false);
  }
  // Clearing userData keeps half a hit of the last motion from being completed by a key of the new
  // one.
  activeRootIdx = root, playing_ = anim, userData = {};
  look_->setActive(true);
  bodies_[root]->setActive(true);
  return ssp[root]->play(clipOf(anim), {.count = formats[index(anim)].loop ? Puppet::endless : 1,
                                        .start = initialFrame,
                                        .rate = applySpeed ? BattleData::AnimSpeed : 1});
}

int AnimConrtol::GetAnimFrame(Anim anim) const {
  return ssp[clips_[index(anim)].root]->frameCount(clipOf(anim));
}

void AnimConrtol::SetInvisible() {
  GetActiveRoot()->stop();
  look_->setActive(false);
}

bool AnimConrtol::IsPlayingWaitAnim() const {
  return IsPlayingStandby() || playing_ == Anim::Wait || playing_ == Anim::Weakness ||
         playing_ == Anim::Death;
}

Task<> AnimConrtol::WaitAnimEnd() const {
  // The look is tested first through its own copy: once it is gone, the wait ends without touching
  // this object.
  co_await until([this, look = look_] { return !look || IsAnimEnd(); });
}

// A hit is two keys of one frame. Number 0 is the last hit; type 1 hurts, and type 2 counts only as the last.
void AnimConrtol::onKey(const puppet::KeyData& key) {
  if (key.part != "HITNO" && key.part != "HITTYPE") return;
  // A key of another frame drops an unfinished pair. Number 3 and type 1 in frame 2 report a hit
  // that hurts, in either order.
  if (key.frame != userData.FrameNo) userData = {.FrameNo = key.frame};
  (key.part == "HITNO" ? userData.HITNO : userData.HITTYPE) = key.number.value_or(-1);
  const auto [number, type, frame] = userData;
  if (number < 0 || type < 0 || (type == 2 && number > 0)) return;
  if (onHit) onHit({.isLast = number == 0, .playDamageMotion = type == 1 || type == 2});
}

void AnimConrtol::ChangeTexture(Equip replace, TexturePtr tex, bool save) {
  if (save) bodyTex[replace] = tex;
  for (int i = 0; i < MaxControlNum; ++i) ssp[i]->setTexture(replace, tex);
}

void AnimConrtol::addWhite(float amount) {
  white_ = amount;
  for (const auto& root : ssp)
    amount > 0 ? root->setAddedColor({amount, amount, amount}) : root->releaseAddedColor();
}

Task<> AnimConrtol::ChangeColorAdd(float from, float to, float sec) {
  return gradually(sec, [=, this](float part) { addWhite(mix(from, to, part)); });
}

Task<> AnimConrtol::AppearColorAnim(bool whiteToNormal) {
  // The flag serves as a number: true fades from 1 to 0, false from 0 to 1, after which the white
  // is taken off at once.
  co_await ChangeColorAdd(whiteToNormal, !whiteToNormal, 1);
  addWhite(0);
}

}  // namespace btl
