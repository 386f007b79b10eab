#include "assets/sound/bsButtonSE.h"

#include "assets/sound/gsSound.h"
#include "engine/touch/TouchRouter.h"

namespace {

constexpr int usual = 1;  // for buttons that name none

}  // namespace

void bsButtonSE::Create() {
  TouchRouter::get().onTapSe = [](int sound) { gsSound::PlaySE(sound == 0 ? usual : sound); };
}
