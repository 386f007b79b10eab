#pragma once
#include <optional>

#include "engine/motion/TweenGroups.h"

namespace btl {

// Plays the tweens of a word, number or banner, by game time.
//
//   const auto curtain = InGame::Effect->PlayWave1();
//   co_await BattleUIEffect::End(curtain);
//   curtain->Play(BattleUIEffect::PlaybackSub);
class BattleUIEffect : public Component {
 public:
  enum Anim { Playback, PlaybackSub };  // the tweens' groups

  void Play(Anim anim);
  bool isPlaying() const { return hasTweens_ && tweens_->playing(anim_); }
  bool isFinished() const { return hasTweens_ && !isPlaying(); }
  // Its object is removed so long after it has stopped playing; with nothing, as at first, it stays.
  void SetEraseTime(std::optional<float> seconds) { eraseSec_ = seconds; }

  // Waits only while it exists and plays, so that a missing banner holds nobody up.
  static auto End(Ref<BattleUIEffect> effect) {
    return until([effect] { return !effect || !effect->isPlaying(); });
  }

  void wake() override;
  void update() override;

 private:
  Ref<TweenGroups> tweens_;
  Anim anim_ = Playback;
  bool hasTweens_ = false;  // in the group that was played last
  std::optional<float> eraseSec_;
};

// Removes its object when all particles below it have ended.
class BattleUIParticleAutoErase : public Component {
 public:
  void start() override;
};

}  // namespace btl
