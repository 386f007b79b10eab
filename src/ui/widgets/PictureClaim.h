#pragma once
#include "engine/ui/Picture.h"

// The right to set a widget's picture, for those who have to wait for it. Whoever claims it last has it.
//
//   run([claim = PictureClaim(icon_), id]() -> Task<> { claim.set(co_await
//   cmnUtilities::CreateResourceAsync(id)); });
class PictureClaim {
 public:
  explicit PictureClaim(Ref<Picture> picture) : picture_(picture) {
    if (!picture) return;
    last_ = picture->object()->getOrAdd<Last>();
    number_ = ++last_->number;
  }

  bool holds() const { return picture_ && last_ && last_->number == number_; }
  void set(TexturePtr texture) const {
    if (holds()) picture_->setTexture(std::move(texture));
  }

 private:
  struct Last : Component {
    int number = 0;
  };
  Ref<Picture> picture_;
  Ref<Last> last_;
  int number_ = 0;
};
