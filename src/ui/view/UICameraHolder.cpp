/*
 * Draws character pictures one request after another. The public request methods pack a picture's
 * claim and a drawing coroutine into the queue; request starts work if it isn't running, and work
 * draws the front entry, sets the picture and calls the entry's callback before it takes the next.
 * Pictures with a look are kept in icons_, so a look that has been drawn needs no second drawing.
 */
#include "ui/view/UICameraHolder.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "ui/common/AvatarFigure.h"

Ref<UICameraHolder> UICameraHolder::Instance() {
  const auto found = World::get().find("/UICameraHolder");
  return (found ? found : SceneObject::create("UICameraHolder"))->getOrAdd<UICameraHolder>();
}

Ref<SceneObject> UICameraHolder::Camera_ssp() { return World::get().find("/camera_ssp"); }

TexturePtr UICameraHolder::GetCachedIcon(const std::string& look) const {
  const auto found = icons_.find(look);
  return found == icons_.end() ? nullptr : found->second;
}

void UICameraHolder::RequestIcon(Ref<Picture> into, const std::string& look, Draw draw) {
  const PictureClaim claim(into);
  const auto icon = GetCachedIcon(look);
  claim.set(icon);
  if (!icon) request({claim, look, std::move(draw)});
}

// What the figures wear is loaded while they wait for their turn.
void UICameraHolder::RequestIcon(Ref<Picture> into, const AvatarLook& look) {
  const std::string shown = look.forIcon().text();
  // No figure is built for a cached look; the overload called below finds the icon too, so the
  // null figure is never used.
  const auto figure = GetCachedIcon(shown) ? nullptr : std::make_shared<AvatarFigure>(look.forIcon());
  RequestIcon(into, shown, [figure]() -> Task<TexturePtr> {
    co_await nextFrame();
    co_await until([&] { return figure->isReady(); });
    co_return figure->icon();
  });
}

void UICameraHolder::RequestFull(Ref<Picture> into, const AvatarLook& look) {
  RequestFull(into, [figure = std::make_shared<AvatarFigure>(look)]() -> Task<TexturePtr> {
    co_await nextFrame();
    co_await until([&] { return figure->isReady(); });
    co_return figure->full();
  });
}

void UICameraHolder::RequestAnim(Ref<Picture> into, const AvatarLook& look, std::function<void()> ended) {
  const PictureClaim claim(into);
  const Draw rejoice = [claim, figure = std::make_shared<AvatarFigure>(look)]() -> Task<TexturePtr> {
    co_await nextFrame();
    co_await until([&] { return figure->isReady(); });
    // Plays frame by frame into the picture and stops early once the claim is lost; the full
    // picture is returned at the end either way.
    for (figure->beginWin(); figure->winning() && claim.holds(); co_await nextFrame())
      claim.set(figure->step(Clock::get().frameTime()));
    co_return figure->full();
  };
  request({claim, "", rejoice, std::move(ended)});
}

void UICameraHolder::request(Request request) {
  requests_.push_back(std::move(request));
  if (!std::exchange(isPlaying_, true)) run(work());
}

Task<> UICameraHolder::work() {
  for (; !requests_.empty(); requests_.pop_front()) {
    // The reference stays valid while the drawing waits, as push_back on a deque moves no elements
    // and the front is popped only afterwards.
    const Request& next = requests_.front();
    if (next.claim.holds()) next.claim.set(co_await draw(next));
    try {
      if (next.ended) next.ended();
    } catch (...) {
      reportException("the end of a character's motion");
    }
  }
  isPlaying_ = false;
}

Task<TexturePtr> UICameraHolder::draw(const Request& request) {
  // An equal look queued earlier may have been drawn meanwhile.
  if (const auto icon = GetCachedIcon(request.look)) co_return icon;
  TexturePtr drawn;
  try {
    drawn = co_await request.draw();
  } catch (...) {
    reportException("a character's picture");
  }
  // A failed drawing isn't kept, so the same look is tried again when next asked for.
  if (drawn && !request.look.empty()) icons_[request.look] = drawn;
  co_return drawn;
}
