/*
 * Plays a whole power-up, from the materials flying in to the gauge rising. PlayPowerup notes the
 * level, then feed runs the gathering, in which the request is sent, and brings back the degree of
 * success. With a degree, celebrate opens the second layout, shows the mark for it and moves the
 * gauge from the noted level to the one the store has by then. Without one, celebrate is left out
 * and the result is false.
 */
#include "game/powerup/Powerup.h"

#include "engine/touch/Input.h"
#include "engine/touch/Slider.h"
#include "entities/LevelProgress.h"
#include "game/Screens.h"
#include "game/powerup/ShowSteps.h"
#include "protocol/Reply.h"
#include "tables/ids/eSoundBGMTable.h"

float PowerupLevel::gauge() const { return lv >= lv_max ? 1 : levelProgress(lv_type, lv, exp); }

namespace {

using Voice = Table::eID_UnitVoice;

// ---- the materials

constexpr std::size_t placeCount = 10;

// So many materials stand on these places, and go in this order.
const std::vector<int>& placesFor(std::size_t materials) {
  static const std::vector<int> places[placeCount] = {
      {3},
      {2, 4},
      {2, 3, 4},
      {1, 2, 4, 5},
      {1, 2, 3, 4, 5},
      {1, 2, 3, 4, 5, 8},
      {1, 2, 3, 4, 5, 7, 9},
      {1, 2, 4, 5, 6, 7, 9, 10},
      {1, 2, 3, 4, 5, 6, 7, 9, 10},
      {1, 2, 3, 4, 5, 6, 7, 8, 9, 10},
  };
  // Two materials take the second row, places 2 and 4. From ten on the last row serves, so an
  // eleventh isn't seen. There must be at least one, since 0 - 1 wraps round to a huge index;
  // PlayPowerup returns early for that reason.
  return places[std::min(materials, placeCount) - 1];
}

Task<std::optional<int>> feed(const Powerup& powerup) {
  std::optional<int> degree;
  Gathering gathering{.layout = Resource::ui_kyouka,
                      .group = "GameObject/" + powerup.before.name,
                      .fill = powerup.before.fill,
                      .jingle = Table::eSoundBGMTable::JG007_POWERUP,
                      .places = placesFor(powerup.materials.size()),
                      .materials = powerup.materials,
                      .firstDelay = 0.5,
                      .flash = 1,
                      .tapSkips = powerup.tapSkipsFlash ? Gathering::Everything : Gathering::Materials,
                      .request = [&]() -> Task<bool> {
                        // The degree leaves by this reference, while PlayGathering learns only
                        // whether there was one. feed waits for PlayGathering, so both captured
                        // variables outlive the request.
                        degree = co_await powerup.request();
                        co_return degree.has_value();
                      }};
  co_await PlayGathering(std::move(gathering));
  co_return degree;
}

// ---- the result

struct UIPowerupSimpleWnd : UIBase {
  static constexpr float GAGE_TIME = 0.3f;  // seconds for a whole level, however much it takes
  enum Anim { EachLevel = 4, FirstLevel = 5 };

  Add<UITweenManager> _tween{this, ""};
  Get<Label> _lv{this, "no_red"};
  Get<Label> _lvAdd{this, "no_black"};
  Get<Slider> _gage{this, "level_up_gage/gage"};
  bool _is_skipped = false;

  void Init(PowerupLevel from) {
    _tween->InitFromObject(object());
    showLevel(from.lv, 0);
    _gage->setValue(from.gauge());
  }

  // From level 3 at 0.4 to level 5 at 0.2, the gauge runs from 0.4 to 1, from 0 to 1 and from 0 to
  // 0.2, and _lvAdd ends at 2. The levels passed on the way can be skipped whatever
  // tapSkipsLastLevel says.
  Task<> startAnim(PowerupLevel from, PowerupLevel to, bool tapSkipsLastLevel) {
    float begin = from.gauge();
    for (int lv = from.lv + 1; lv <= to.lv; ++lv) {
      co_await fill(std::exchange(begin, 0), 1, true);
      if (lv == from.lv + 1 && !_is_skipped) _tween->playOnce(FirstLevel);
      _tween->playOnce(EachLevel);
      showLevel(lv, lv - from.lv);
    }
    // If no level was gained, this is the only run. If the last level gained has a full gauge, as
    // at the cap, the gauge just filled is left standing instead of starting again from 0.
    if (to.lv == from.lv || to.gauge() < 1) co_await fill(begin, to.gauge(), tapSkipsLastLevel);
  }

  // The first step comes with the next frame, so that a gauge that has just become full is seen.
  Task<> fill(float value, float goal, bool tapSkips) {
    do {
      gsSound::PlaySE(SE::SE_GAGE_COUNT_UP);
      // _is_skipped is written only after a frame, so one tap also ends the runs that follow, each
      // before its first frame. A run that can't be skipped waits for its frame and thereby clears
      // the flag.
      if (_is_skipped && tapSkips) break;
      const double before = Clock::get().realTime();
      co_await nextFrame();
      _is_skipped = Input::get().touchBegan();
      const auto passed = static_cast<float>(Clock::get().realTime() - before);
      // Time sets the pace and not the number of frames: 0.15 seconds add half a gauge.
      value += passed / GAGE_TIME;
      _gage->setValue(std::min(goal, value));
    } while (value < goal);
    _gage->setValue(goal);
  }

  void showLevel(int lv, int gained) {
    _lv->setText(std::to_string(lv));
    _lv->setColor(gained > 0 ? Color{1, 0, 0, 1} : Color{1, 1, 1, 1});
    _lvAdd->setText(std::to_string(gained));
  }
};

struct Success {
  const char* mark;
  int voice;
};
Success successOf(int degree) {
  if (degree == GrowthResult::SuperSuccess) return {"super_success", Voice::BuildupUltlaSuccess};
  if (degree == GrowthResult::BigSuccess) return {"big_success", Voice::BuildupBigSuccess};
  // A degree that is neither of the two above counts as a plain success.
  return {"success", Voice::BuildupSuccess};
}

Task<> celebrate(const Powerup& powerup, Success success, PowerupLevel before) {
  enum Anim { RESULT = 1, ICON = 2, WND = 3, FADE = 6 };
  const Unveiling after(Resource::ui_stronger);
  co_await after.play(FADE);

  const auto group = after.find(powerup.after.name);
  group->setActive(true);
  powerup.after.fill(group);
  const auto window = group->find(powerup.after.name + "_window/win_waku")->add<UIPowerupSimpleWnd>();
  // The window starts from the level noted before the request, as the store already has the new
  // one. Init also prepares the tweens that startAnim plays.
  window->Init(before);
  cmnUIUtility::CreatePrefab(Resource::ef_ou0019, group->find("ef"));
  co_await after.play(ICON);

  after.find(success.mark)->setActive(true);
  co_await after.play(RESULT);

  powerup.voice(success.voice);
  co_await after.play(WND);
  co_await window->startAnim(before, powerup.level(), powerup.tapSkipsLastLevel);
  co_await after.tapped();
}

}  // namespace

Task<bool> PlayPowerup(Powerup powerup) {
  if (powerup.materials.empty()) co_return false;
  // The tokens go in reverse order at the end: the interface is shown again first, then the lock
  // is released.
  const Token noTouch = UIDialogHolder::lockScreen();
  const Token hidden = UIEquipmentEffectBase::DisableGameObject();
  const PowerupLevel before = powerup.level();
  const auto degree = co_await feed(powerup);
  if (degree) co_await celebrate(powerup, successOf(*degree), before);
  co_return degree.has_value();
}
