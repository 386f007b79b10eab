#include "game/avatars/make/UIAvatarLumoskry.h"

#include "engine/base/Log.h"
#include "engine/touch/Input.h"
#include "engine/ui/Camera.h"
#include "game/Screens.h"
#include "tables/ids/eSoundBGMTable.h"
#include "ui/common/cmnUIUtility.h"
#include "ui/view/UICameraHolder.h"

namespace {

using LumoskryMusic = Table::eSoundBGMTable;

constexpr int StartRoopFrame = 61;

// The three types of a kind share their reveal. The rare ones after them have none.
std::string IndexGetAnimationString(int qel_type) {
  if (qel_type > 20) Log::error("IndexGetAnimationString error");
  return qel_type >= 1 && qel_type <= 15 ? formatText("lumoskry_{0}", (qel_type + 2) / 3) : "";
}

// It rustles for as long as the finger is down.
bool isLumoskryTouched() {
  if (!Input::get().touchHeld() && !Input::get().touchBegan()) return false;
  gsSound::PlaySE(SE::SE_PAGE_EJECTION);
  return true;
}

}  // namespace

Task<> UIAvatarLumoskry::StartAnim(int qel_type) {
  const auto stage = UICameraHolder::Camera_ssp();
  _target = cmnUIUtility::CreatePrefab(Resource::ui_lumoskry, stage->find("View/lumoskry"));
  _root = Puppet::of(_target);
  stage->get<Camera>()->setEnabled(true);
  const Token shown([stage, target = _target] {
    stage->get<Camera>()->setEnabled(false);
    target->destroy();
  });

  co_await opening();
  co_await fork();
  co_await reveal(IndexGetAnimationString(qel_type));
  gsSound::PlayBGM(LumoskryMusic::BGM005_MENU);
}

Task<> UIAvatarLumoskry::opening() {
  _root->play("lumoskry_start");
  do {
    co_await nextFrame();
    if (!_root->playing()) _root->play("lumoskry_start", {.start = StartRoopFrame});
  } while (!isLumoskryTouched());
  _target->find("invitation")->setActive(false);
}

Task<> UIAvatarLumoskry::fork() {
  _root->play("lumoskry_fork");
  gsSound::PlayBGM(LumoskryMusic::JG015_LUMOSKRY);
  co_await until([this] { return !_root->playing(); });
  gsSound::StopBGM(0);
}

// The clip's key 1 is the moment of the jingle and the words; any other names the frame to repeat from. A
// touch lets the pass go on to its end.
Task<> UIAvatarLumoskry::reveal(std::string clip) {
  const auto words = _target->find("words_" + clip);
  _root->onKey.replace(this, [this, words](const puppet::KeyData& key) {
    if (!key.number) return;
    if (*key.number != 1) {
      _result_roop_point = *key.number;
    } else if (!words->isActive()) {
      words->setActive(true);
      gsSound::PlayJingle(LumoskryMusic::JG016_QEL_KNOW);
    }
  });
  _root->play(clip);
  for (bool isTouched = false;;) {
    co_await nextFrame();
    isTouched |= isLumoskryTouched();
    if (_root->playing()) continue;
    if (isTouched || _result_roop_point == 0) co_return;
    _root->play(clip, {.start = _result_roop_point});
  }
}
