#pragma once
#include "assets/characters/AvatarLook.h"
#include "assets/characters/Figurine.h"

// Draws an avatar for the screens, which don't show its aura. What can't be loaded is left out.
//
//   picture->setTexture(AvatarFigure(avatar).full());
class AvatarFigure {
 public:
  static constexpr int fullSize = 512, iconSize = 128;

  explicit AvatarFigure(const AvatarLook& look) { dress(look); }
  void dress(const AvatarLook& look);  // loads only what changes

  TexturePtr full();
  TexturePtr icon();

  // The motion of joy: `while (figure.winning()) { show(figure.step(time)); co_await nextFrame(); }`
  void beginWin();
  bool winning() const { return figurine_->playing(); }
  const TexturePtr& step(float seconds);  // always the same texture

 private:
  void rest();

  Figurine figurine_;
  AvatarDress worn_;
  bool isStout_ = false;
  TexturePtr moving_;
};
