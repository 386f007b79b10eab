/*
 * Runs the two halves of a show. PlayGathering starts the request and the flights together, goes
 * on to the flash when the last flight has ended or a tap skips it, and returns only once the
 * server has answered. If the answer is slow, the white screen stays until it comes. Unveiling
 * then plays the tween groups of a second layout, one for each call of play.
 */
#include "game/powerup/ShowSteps.h"

#include "engine/touch/Input.h"
#include "game/Screens.h"
#include "ui/common/cmnUIUtility.h"

namespace {

struct UIEquipmentPowerupEffectItemIcon : UIBase {
  Add<UITweenManager> _tween{this, ""};
  Get<Picture> _texture{this, "icon/icon_template_01/icon/ic"};

  Task<> StartAnim(int group_no, double delay_time) {
    co_await realSeconds(delay_time);
    _tween->InitFromObject(object());
    _tween->playOnce(group_no);
    co_await realSeconds(0.8);
    cmnUIUtility::CreatePrefab(Resource::ef_ou0017, object());
    co_await _tween->end(group_no);
  }
};

// The flight of the last one.
Running flyIn(Ref<SceneObject> group, const Gathering& gathering, TaskScope& flights) {
  Running last;
  for (int index = 0; const int place : gathering.places) {
    const auto object = group->findInChildren(std::to_string(place));
    object->setActive(true);
    const auto icon = object->add<UIEquipmentPowerupEffectItemIcon>();
    ShowPicture(icon->_texture, gathering.materials[index]);
    // The place is the name of the child and also the number of its tween group. With a firstDelay
    // of 0.5 the third icon sets off after 1.5 seconds. gathering.materials needs a picture for
    // each place.
    last = flights.run(icon->StartAnim(place, gathering.firstDelay + 0.5 * index++));
  }
  return last;
}

}  // namespace

Task<bool> PlayGathering(Gathering gathering) {
  const FullScreen effect(gathering.layout);
  const auto group = effect.find(gathering.group);
  group->setActive(true);
  gathering.fill(group);
  gsSound::PlayJingle(gathering.jingle);

  bool isAgreed = false, isTouched = false;
  // Declared after the flags, the scopes are destroyed before them, and the request writes to
  // isAgreed.
  TaskScope meanwhile, flights;
  const Running request = meanwhile.run([&]() -> Task<> { isAgreed = co_await gathering.request(); });
  const auto hasFailed = [&] { return request.finished() && !isAgreed; };
  const auto skips = [&](Gathering::Skips part) {
    // A touch is remembered: with Everything, a tap during the flights skips the flash too, with
    // Materials only the flights.
    isTouched |= Input::get().touchBegan();
    return isTouched && gathering.tapSkips >= part;
  };
  const Running lastFlight = flyIn(group, gathering, flights);

  co_await until([&] { return skips(Gathering::Materials) || lastFlight.finished() || hasFailed(); });
  if (hasFailed()) co_return false;
  flights.cancel();

  cmnUIUtility::CreatePrefab(Resource::ef_ou0018, effect.object());
  effect.find("white_out")->setActive(true);
  // begin is taken once, so both waits count from the same moment: with a flash of 1, the group
  // goes at 0.2 seconds and the flash ends at 1, not at 1.2.
  const auto flashUntil = [&, begin = Clock::get().realTime()](double time) {
    return until([&, end = begin + time] {
      return skips(Gathering::Everything) || Clock::get().realTime() >= end || hasFailed();
    });
  };
  co_await flashUntil(0.2);
  group->setActive(false);
  co_await flashUntil(gathering.flash);
  // A tap can shorten the flash but not the wait for the server.
  co_await request;
  co_return isAgreed;
}

Unveiling::Unveiling(std::uint32_t layout) : FullScreen(layout), tweens_(object()->add<UITweenManager>()) {}

Task<> Unveiling::play(int stage) const {
  tweens_->InitFromObject(object());
  tweens_->playOnce(stage);
  co_await tweens_->end(stage);
}

Task<> Unveiling::tapped() const {
  find("next")->setActive(true);
  co_await nextFrame();  // the touch that has skipped something doesn't close it, too
  co_await until([] { return Input::get().touchBegan(); });
}
