#pragma once
#include <optional>

#include "engine/motion/TweenKinds.h"
#include "engine/ui/Picture.h"
#include "ui/UIComponentBase.h"

// Slides its object, and shakes it about the place where it stands.
class UIAdvShaker : public Component {
 public:
  using Inert = UIAdvShaker;

  void SetPosition(Vec2 place);
  void SetPositionASync(Vec2 from, Vec2 to, float seconds);
  void SetShakePositionASync(float radius, float seconds);
  bool IsASync() const { return twnPosition_->playing() || fShakeSec_; }

  void update() override;

 private:
  static constexpr float fOneShakeSec_ = 0.05f;
  void SetShake();
  void moveTo(Vec2 place, float seconds, bool isReturn = false);

  Ref<TweenPosition> twnPosition_;
  Vec2 basePos_;              // which a shake returns to
  bool isReturning_ = false;  // from one
  float fShakeRadius_ = 0;
  std::optional<float> fShakeSec_;  // what is left after this step, until it is on its way back
};

// One of the three places for a figure.
class UIAdvChara : public UIComponentBase {
 public:
  using Inert = UIAdvChara;
  UIAdvChara();

  Add<UIAdvShaker> shaker;

  void SetTexture(const std::string& file);  // of adv/, in its own size; an empty name leaves none
  void SetTexture(std::uint32_t resid);      // in the size of the place; the old one stays until it is there
  void SetAlpha(float alpha) { texChara_->setAlpha(alpha); }
  void SetAlphaASync(float from, float to, float seconds);
  void SetDepth(int depth) { texChara_->setDepth(depth); }
  bool IsASync() const { return twnAlpha_->playing() || shaker->IsASync(); }

 private:
  Get<Picture> texChara_;
  Ref<TweenAlpha> twnAlpha_;
  Running loading_;
};

// The picture of that name in adv/. When there is none, the log says so.
Task<TexturePtr> LoadAdvPicture(std::string file);
