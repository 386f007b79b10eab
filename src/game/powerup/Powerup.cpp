#include "game/powerup/Powerup.h"

#include "app/bs.h"
#include "app/bsApplication.h"
#include "data/LevelProgress.h"
#include "engine/touch/Input.h"
#include "engine/touch/Slider.h"
#include "game/Screens.h"
#include "game/powerup/UIEquipmentEffectBase.h"
#include "protocol/Reply.h"
#include "tables/ids/eSoundBGMTable.h"
#include "ui/list/ValueRows.h"

float PowerupLevel::gauge() const { return lv >= lv_max ? 1 : levelProgress(lv_type, lv, exp); }

namespace {

using Voice = Table::eID_UnitVoice;

bool isTouched() { return Input::get().touchBegan(); }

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
  return places[std::min(materials, placeCount) - 1];
}

struct UIEquipmentPowerupEffectItemIcon : UIBase {
  Ref<UITweenManager> _tween;
  Ref<Picture> _texture;

  const Bindings& GetInitialData() const override {
    using Self = UIEquipmentPowerupEffectItemIcon;
    static const Bindings all{Bind::add("", &Self::_tween),
                              Bind::get("icon/icon_template_01/icon/ic", &Self::_texture)};
    return all;
  }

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
Running flyIn(Ref<SceneObject> group, const std::vector<std::uint32_t>& materials, TaskScope& flights) {
  Running last;
  for (std::size_t index = 0; const int place : placesFor(materials.size())) {
    const auto object = group->findInChildren(std::to_string(place));
    object->setActive(true);
    const auto icon = object->add<UIEquipmentPowerupEffectItemIcon>();
    ShowPicture(icon->_texture, materials[index++]);
    last = flights.run(icon->StartAnim(place, 0.5 * static_cast<double>(index)));
  }
  return last;
}

// Until the screen is white and the server has answered; a failure ends it at once.
Task<std::optional<int>> feed(const Powerup& powerup) {
  const FullScreen effect(Resource::ui_kyouka);
  const auto group = effect.find("GameObject/" + powerup.before.name);
  group->setActive(true);
  powerup.before.fill(group);
  gsSound::PlayJingle(Table::eSoundBGMTable::JG007_POWERUP);

  std::optional<int> degree;
  TaskScope meanwhile, flights;
  const Running request = meanwhile.run([&]() -> Task<> { degree = co_await powerup.request(); });
  const auto hasFailed = [&] { return request.finished() && !degree; };
  const Running lastFlight = flyIn(group, powerup.materials, flights);

  bool isSkipped = false;
  co_await until([&] { return (isSkipped = isTouched()) || lastFlight.finished() || hasFailed(); });
  if (hasFailed()) co_return std::nullopt;
  flights.cancel();

  cmnUIUtility::CreatePrefab(Resource::ef_ou0018, effect.object());
  effect.find("white_out")->setActive(true);
  const auto flashUntil = [&, begin = Clock::get().realTime()](double time) {
    return until([&, end = begin + time] {
      isSkipped |= isTouched();
      return Clock::get().realTime() >= end || (isSkipped && powerup.tapSkipsFlash) || hasFailed();
    });
  };
  co_await flashUntil(0.2);
  group->setActive(false);
  co_await flashUntil(1);
  co_await request;
  co_return degree;
}

// ---- the result

struct UIPowerupSimpleWnd : UIBase {
  static constexpr float GAGE_TIME = 0.3f;  // seconds for a whole level, however much it takes
  enum Anim { EachLevel = 4, FirstLevel = 5 };

  Ref<UITweenManager> _tween;
  Ref<Label> _lv, _lvAdd;
  Ref<Slider> _gage;
  bool _is_skipped = false;

  const Bindings& GetInitialData() const override {
    using Self = UIPowerupSimpleWnd;
    static const Bindings all{Bind::add("", &Self::_tween), Bind::get("no_red", &Self::_lv),
                              Bind::get("no_black", &Self::_lvAdd),
                              Bind::get("level_up_gage/gage", &Self::_gage)};
    return all;
  }

  void Init(PowerupLevel from) {
    _tween->InitFromObject(object());
    showLevel(from.lv, 0);
    _gage->setValue(from.gauge());
  }

  Task<> startAnim(PowerupLevel from, PowerupLevel to) {
    float begin = from.gauge();
    for (int lv = from.lv + 1; lv <= to.lv; ++lv) {
      co_await fill(std::exchange(begin, 0), 1);
      if (lv == from.lv + 1 && !_is_skipped) _tween->playOnce(FirstLevel);
      _tween->playOnce(EachLevel);
      showLevel(lv, lv - from.lv);
    }
    if (to.lv == from.lv || to.gauge() < 1) co_await fill(begin, to.gauge());
  }

  // The first step comes with the next frame, so that a gauge that has just become full is seen.
  Task<> fill(float value, float goal) {
    do {
      gsSound::PlaySE(SE::SE_GAGE_COUNT_UP);
      if (_is_skipped) break;
      const double before = Clock::get().realTime();
      co_await nextFrame();
      _is_skipped = isTouched();
      const auto passed = static_cast<float>(Clock::get().realTime() - before);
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
  return {"success", Voice::BuildupSuccess};
}

Task<> celebrate(const Powerup& powerup, Success success, PowerupLevel before) {
  enum Anim { RESULT = 1, ICON = 2, WND = 3, FADE = 6 };
  const FullScreen after(Resource::ui_stronger);
  const auto tweens = after.object()->add<UITweenManager>();
  const auto play = [&](Anim stage) {
    tweens->InitFromObject(after.object());
    tweens->playOnce(stage);
    return tweens->end(stage);
  };
  co_await play(FADE);

  const auto group = after.find(powerup.after.name);
  group->setActive(true);
  powerup.after.fill(group);
  const auto window = group->find(powerup.after.name + "_window/win_waku")->add<UIPowerupSimpleWnd>();
  window->Init(before);
  cmnUIUtility::CreatePrefab(Resource::ef_ou0019, group->find("ef"));
  co_await play(ICON);

  after.find(success.mark)->setActive(true);
  co_await play(RESULT);

  powerup.voice(success.voice);
  co_await play(WND);
  co_await window->startAnim(before, powerup.level());

  after.find("next")->setActive(true);
  co_await nextFrame();  // the touch that has skipped the count doesn't close it, too
  co_await until(isTouched);
}

}  // namespace

Task<bool> PlayPowerup(Powerup powerup) {
  if (powerup.materials.empty()) co_return false;
  const Token noWayBack = bs::App->PushApplicationBack({});
  const Token hidden = UIEquipmentEffectBase::DisableGameObject();
  const PowerupLevel before = powerup.level();
  const auto degree = co_await feed(powerup);
  if (degree) co_await celebrate(powerup, successOf(*degree), before);
  co_return degree.has_value();
}

// ---- the result window

Ref<UIPowerupWnd> UIPowerupWnd::Open(const std::string& name1, const std::string& name2, PowerupLevel before,
                                     PowerupLevel after) {
  static const ValueRows<PowerupLevel> was{{"value_01", &PowerupLevel::lv},
                                           {"max_value_01", &PowerupLevel::lv_max}};
  static const ValueRows<PowerupLevel> level{{"value_02", &PowerupLevel::lv}};
  static const ValueRows<PowerupLevel> cap{{"max_value_02", &PowerupLevel::lv_max}};

  const auto window = Create<UIPowerupWnd>(Resource::ui_equipment_making_dialog_02);
  const auto explain = window->object()->find("explain");
  explain->find("label_00")->setActive(name2.empty());
  explain->find("label_00")->get<Label>()->setText(name1);
  explain->find("unit_name")->setActive(!name2.empty());
  explain->find("unit_name/label_00")->get<Label>()->setText(name1);
  explain->find("unit_name/label_01")->get<Label>()->setText(name2);
  was.Show(explain, before);
  level.ShowPowerup(explain, after, before);
  cap.Show(explain, after);
  return window;
}

void UIPowerupWnd::SetTabs(std::initializer_list<std::pair<const char*, const char*>> buttonsAndPages) {
  std::vector<UITabs::Tab> tabs;
  for (const auto& [name, page] : buttonsAndPages) {
    const auto button = object()->find("tab")->find(name);
    button->setActive(true);
    tabs.push_back({button->add<UICommonButton>(), object()->find(page)});
  }
  _tabs.Set(std::move(tabs));
}

const Bindings& UIPowerupWnd::GetInitialData() const {
  static const Bindings all{Bind::add("btn_close_anchor/btn_close", &UIPowerupWnd::_btn_close),
                            Bind::add("btn00", &UIPowerupWnd::_btn00)};
  return all;
}

void UIPowerupWnd::OnAwake() {
  for (const auto& button : {_btn_close, _btn00}) button->SetCallback([this] { Close(); });
}
