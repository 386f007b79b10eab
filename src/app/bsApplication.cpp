/*
 * Passes a press of the back key down a fixed order of handlers, and input's pause and resume on
 * to subscribers. The first handler that is set ends the search; only foremostBack can decline by
 * returning false.
 */
#include "app/bsApplication.h"

#include "app/device/bsplugin.h"
#include "engine/content/Parts.h"
#include "engine/content/Resources.h"
#include "engine/touch/Input.h"
#include "engine/touch/PopupList.h"

namespace {

void swallow() {}

// An empty handler becomes one that does nothing, so that its entry still takes the key and
// nothing below it hears of the press.
bsApplication::ApplicationBack orSwallow(bsApplication::ApplicationBack handler) {
  return handler ? std::move(handler) : swallow;
}

}  // namespace

void bsApplication::wake() {
  VersionName = bsplugin::GetVersionName();
  for (const char* name : {"FOT-Bullheaded", "FOT-KafuTechnoStd-E_0"})
    fonts_[name] = Resources::get().font(std::string("UI/Font/") + name);
  Input::get().paused.subscribe(this, [this] { evPause(); });
  Input::get().resumed.subscribe(this, [this] { evResume(); });
}

void bsApplication::update() {
  if (!Input::get().backReleased()) return;
  if (PopupList::closeAny()) return;  // it lies over everything
  if (foremostBack && foremostBack()) return;
  if (tutorialBack_) return ApplicationBack(*tutorialBack_)();
  if (!stack_.empty()) return ApplicationBack(*stack_.back())();  // a copy: the handler may pop itself
  if (viewMoveBack_) return ApplicationBack(*viewMoveBack_)();
}

Token bsApplication::PushApplicationBack(ApplicationBack handler) {
  // The shared pointer gives the entry an identity, as functions can't be compared: a token
  // removes its own handler even from the middle of the stack.
  auto entry = std::make_shared<ApplicationBack>(orSwallow(std::move(handler)));
  stack_.push_back(entry);
  return Token([self = Ref(this), entry] {
    // The token may outlive the application or a ResetBackKey(); then there is nothing to erase.
    if (self) std::erase(self->stack_, entry);
  });
}

void bsApplication::PushViewMoveBack(ApplicationBack handler) {
  viewMoveBack_ = orSwallow(std::move(handler));
}
void bsApplication::PushTutorialBack(ApplicationBack handler) {
  tutorialBack_ = orSwallow(std::move(handler));
}

void bsApplication::ResetBackKey() {
  stack_.clear();
  viewMoveBack_.reset();
  tutorialBack_.reset();
}

// foremostBack and the subscribers of evSceneChange stay.
void bsApplication::Clear() {
  evPause.clear();
  evResume.clear();
  ResetBackKey();
}

FontPtr bsApplication::GetFont(const std::string& name) const {
  const auto found = fonts_.find(name);
  return found == fonts_.end() ? nullptr : found->second;
}

PART(bsApplication);
