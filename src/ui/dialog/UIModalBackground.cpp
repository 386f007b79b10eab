#include "ui/dialog/UIModalBackground.h"

#include "app/bs.h"
#include "app/bsApplication.h"
#include "engine/content/Resources.h"
#include "engine/motion/TweenKinds.h"
#include "engine/scene/World.h"
#include "engine/touch/EventTrigger.h"
#include "engine/touch/TouchRouter.h"
#include "ui/common/cmnUIUtility.h"
#include "ui/dialog/UIModalBase.h"
#include "ui/view/cmnUIManager.h"
#include "ui/widgets/bsExclusiveOnClickMan.h"

namespace {
constexpr double quickRepeat = 0.35;  // seconds, within which a tap belongs to the one before
}

UIModalBackground::UIModalBackground() {
  cover_.bind(this, "cover");
  area_.bind(this, "cover");
  shade_.bind(this, "cover/shade");
  blur_.bind(this, "blur");
}

Ref<SceneObject> UIModalBackground::Place() {
  constexpr const char* name = "DialogHolder";
  if (const auto place = cmnUIManager::Gui2d()->find(name)) return place;
  const auto place = SceneObject::create(name, cmnUIManager::Gui2d());
  place->setLayer(World::get().layer("Gui2DDialog"));
  return place;
}

Ref<UIModalBackground> UIModalBackground::Instance() {
  const auto place = Place();
  if (const auto found = place->find("background")) return found->get<UIModalBackground>();
  const auto object = Resources::get().layout("UI/dialog_bk")->clone(place);
  object->setName("background");
  object->setLayerOfTree(place->layer());
  return object->add<UIModalBackground>();
}

void UIModalBackground::OnAwake() {
  area_->object()->getOrAdd<EventTrigger>()->click.subscribe(this, [this] { tapped(); });
  if (bs::App) bs::App->foremostBack = [self = Ref(this)] { return self && self->takeBack(); };
}

// Touches reach the screen as soon as it begins to get light again.
void UIModalBackground::darken(bool on) {
  constexpr float seconds = 0.15f;
  area_->setEnabled(on);
  if (on) cover_->object()->setActive(true);
  tweenTo<TweenAlpha>(shade_, on ? 1 : 0, seconds, [this, on] { cover_->object()->setActive(on); });
}

Token UIModalBackground::Put(Ref<UIModalBase> modal, bool useBlur) {
  if (entries_.empty()) darken(true);
  TouchRouter::get().select({});  // the keyboard writes into nothing that lies behind
  deafUntil_ = Clock::get().realTime() + quickRepeat;
  cmnUIUtility::BringToFront(cover_->object());
  if (modal->object()->layer() == object()->layer()) cmnUIUtility::BringToFront(modal->object());
  const auto entry = std::make_shared<Entry>(Entry{modal, cover_->depth(), useBlur ? Blur() : Token()});
  entries_.push_back(entry);
  return Token([self = Ref(this), entry] {
    if (self) self->remove(entry);
  });
}

void UIModalBackground::remove(const std::shared_ptr<Entry>& entry) {
  std::erase(entries_, entry);
  if (entries_.empty())
    darken(false);
  else
    cover_->setDepth(entries_.back()->depth);
}

Token UIModalBackground::Blur() {
  ++blurs_;
  blur_->object()->setActive(true);
  return Token([self = Ref(this)] {
    if (self && --self->blurs_ == 0) self->blur_->object()->setActive(false);
  });
}

// Who is still tapping the button that has opened a modal doesn't mean to turn away from it.
void UIModalBackground::tapped() {
  if (const double now = Clock::get().realTime(); now < deafUntil_) {
    deafUntil_ = now + quickRepeat;
    return;
  }
  if (entries_.empty() || !entries_.back()->modal || !bsExclusiveOnClickMan::CanOnClick()) return;
  entries_.back()->modal->tappedBeside();
}

// The back key answers what nobody's screen has asked, also during a lesson or a story.
bool UIModalBackground::takeBack() {
  const auto front = Front();
  if (!front || !front->OutlivesScreen() || front->IsClosing()) return false;
  front->OnBack();
  return true;
}
