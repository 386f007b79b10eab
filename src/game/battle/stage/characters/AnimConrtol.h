#pragma once
#include <array>
#include <functional>

#include "assets/characters/AvatarLook.h"
#include "engine/puppet/Puppet.h"

namespace btl {

// Plays a fighter's motions, each on whichever of its bodies has the label, and shows only that body.
//
//   if (!anim.Play(Anim::Weakness)) anim.Play(Anim::Wait);
//   co_await anim.WaitAnimEnd();
class AnimConrtol {
 public:
  // On the right side each is played as its mirrored twin.
  enum class Anim {
    Attack,
    BackStep,
    Damage,
    Dash,
    Death,
    Instep,
    Jump,
    PoseOther,
    PoseWait,
    Prax,
    Start,
    Standby,
    StandbyAura,
    StandbyFemale,
    StandbyFemaleAura,
    Wait,
    Walk,
    Weakness,
    Win,
    Skill,
    Skill2,
    Skill3,
    Max,
  };
  struct Hit {
    bool isLast = false, playDamageMotion = false;
  };
  using Equip = AvatarDress::Slot;
  static constexpr int MaxControlNum = 3, SkillIdx = 3;

  bool isRightTeam = false;
  std::function<void(Hit)> onHit;

  // `look` is shown while any motion is, and the bodies come below its child "figure".
  void Init(Ref<SceneObject> look);
  // Takes over a body that was just made from its template. One that is absent brings no motions.
  void CheckAnimation(Ref<SceneObject> body, int idx);
  void ReleaseSkill();

  // False, and nothing changes, when no body has it.
  bool Play(Anim anim, int initialFrame = 0, bool applySpeed = true);
  bool Has(Anim anim) const { return static_cast<bool>(ssp[clips_[index(anim)].root]) && clipOf(anim) >= 0; }
  int GetAnimFrame(Anim anim) const;
  Ref<Puppet> GetActiveRoot() const { return ssp[activeRootIdx]; }
  void SetInvisible();
  bool IsVisible() const { return look_->isActive(); }

  Anim PlayingAnim() const { return playing_; }
  bool IsPlayinAnim(Anim anim) const { return playing_ == anim; }
  bool IsPlayingStandby() const { return playing_ >= Anim::Standby && playing_ <= Anim::StandbyFemaleAura; }
  bool IsPlayingSkillAnim() const { return playing_ >= Anim::Skill && !IsAnimEnd(); }
  bool IsPlayingWaitAnim() const;
  bool IsAnimEnd() const { return IsPlayingWaitAnim() || !GetActiveRoot()->playing(); }
  Task<> WaitAnimEnd() const;

  // No texture leaves the slot empty. What isn't saved can be taken back.
  void ChangeTexture(Equip replace, TexturePtr tex, bool save = true);
  void ResetBodyTexture(Equip equip) { ChangeTexture(equip, bodyTex[equip]); }

  // So much white is added to the whole figure. The first leaves it there, the second none.
  Task<> ChangeColorAdd(float from, float to, float sec);
  Task<> AppearColorAnim(bool whiteToNormal);

 private:
  struct Clip {
    int root = 0;
    std::array<int, 2> number{-1, -1};  // on the left and on the right
  };
  static constexpr std::size_t index(Anim anim) { return static_cast<std::size_t>(anim); }
  int clipOf(Anim anim) const { return clips_[index(anim)].number[isRightTeam]; }
  void onKey(const puppet::KeyData& key);
  void addWhite(float amount);

  Ref<SceneObject> look_;
  std::array<Ref<SceneObject>, 4> bodies_;
  std::array<Ref<Puppet>, 4> ssp;
  std::array<Clip, static_cast<std::size_t>(Anim::Max)> clips_;
  std::array<TexturePtr, AvatarDress::Max> bodyTex;
  int activeRootIdx = 0;
  Anim playing_ = Anim::Wait;
  float white_ = 0;
  struct {
    int HITNO = -1, HITTYPE = -1, FrameNo = -1;
  } userData;
};

}  // namespace btl
