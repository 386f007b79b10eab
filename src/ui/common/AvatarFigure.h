#pragma once
#include "assets/bundles/gdResource.h"
#include "assets/characters/AvatarLook.h"
#include "assets/characters/Figurine.h"

// Draws an avatar for the screens, which don't show its aura. What can't be loaded is left out.
//
//   AvatarFigure figure(avatar);
//   co_await until([&] { return figure.isReady(); });
//   picture->setTexture(figure.full());
class AvatarFigure {
 public:
  static constexpr int fullSize = 512, iconSize = 128;

  explicit AvatarFigure(const AvatarLook& look) { dress(look); }
  void dress(const AvatarLook& look);  // loads only what changes
  // All that it wears is there, or nobody loads it beside the game. Whoever draws it sooner has it loaded at
  // once, which takes longer than a frame.
  bool isReady() const;

  TexturePtr full();
  TexturePtr icon();

  // The motion of joy: `while (figure.winning()) { show(figure.step(time)); co_await nextFrame(); }`
  void beginWin();
  bool winning() const { return figurine_->playing(); }
  const TexturePtr& step(float seconds);  // always the same texture

 private:
  void putOn();
  void rest();

  Figurine figurine_;
  AvatarDress chosen_, worn_;
  std::vector<gdResource::Handler> loads_;  // of what was chosen
  bool isStout_ = false;
  TexturePtr moving_;
};
