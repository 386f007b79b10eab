/*
 * Takes a modal from creation to destruction. wake finds the tweens and calls OnCreate, which by
 * default opens the window; Close disables its touch areas, plays the closing tween and destroys
 * the object at its end. isClosing_ and then_ together tell ScreenHasGone which modals it has to
 * end itself.
 */
#include "ui/dialog/UIModalBase.h"

#include "app/bs.h"
#include "app/bsApplication.h"
#include "assets/sound/gsSound.h"
#include "engine/touch/TouchArea.h"
#include "ui/view/cmnUIManager.h"

Ref<SceneObject> UIModalBase::CreateObject(std::uint32_t res_id) {
  const auto place = UIModalBackground::Place();
  const auto object = cmnUIUtility::CreatePrefab(res_id, place);
  object->setLayerOfTree(place->layer());
  return object;
}

void UIModalBase::wake() {
  // Needed before OnCreate, since Open plays its tween through tm_.
  tm_ = object()->getOrAdd<UITweenManager>();
  UIBase::wake();
  OnCreate();
}

void UIModalBase::Open(int sound) {
  Push();
  if (bs::App)
    back_ = bs::App->PushApplicationBack([self = Ref(this)] {
      if (self && !self->isClosing_) self->OnBack();
    });
  tm_->InitFromObject(object());
  tm_->playOnce(OpenAnim);
  gsSound::PlaySE(sound);
}

void UIModalBase::Close(std::function<void()> then) {
  // A later call is ignored together with its callback.
  if (std::exchange(isClosing_, true)) return;
  then_ = std::move(then);
  // Until its answer is told, the back key must not lead away from the screen that waits for it.
  if (!then_) back_.drop();
  for (const auto& area : object()->getAllInChildren<TouchArea>()) area->setEnabled(false);
  tm_->playOnce(CloseAnim, [this] {
    // Destroys the object on leaving this block, so `last` still runs while it exists.
    const Token gone([object = object()] { object->destroy(); });
    back_.drop();
    // then_ is emptied before the call: if `last` leads to ScreenHasGone, hasToldAll is already
    // true and the modal isn't destroyed under its own callback.
    if (const auto last = std::exchange(then_, {})) last();
  });
}

void UIModalBase::ScreenHasGone() {
  if (!cmnUIManager::Gui2d()) return;  // so have they
  for (const auto& modal : UIModalBackground::Place()->getAllInChildren<UIModalBase>())
    if (modal && !modal->outlivesScreen_ && !modal->hasToldAll()) modal->object()->destroy();
}
