/*
 * Shows login bonuses as modal popups, each driven by its own StartLoginBonus. Both public tasks
 * go through popUp, which waits for a free screen, creates the popup, lets it run its sequence and
 * ends once the popup has gone. The daily popup closes itself after its light has reached the gift
 * box, while that of a period stays until OK closes it.
 */
#include "game/home/UILoginBonus.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "game/Screens.h"
#include "ui/widgets/UISumiMark.h"

namespace {

constexpr int In = 0, Got = 20;  // groups of tweens
constexpr float step = 115;      // from day to day

// Half an ellipse from side to side, whose ends lie at the height of the middle between the two places.
Task<> OvalMoveOutGame(Ref<SceneObject> light, Vec2 to) {
  constexpr float TERM = 0.5f, BTL_ATK_EFF_CURVE_H = 0.4f;
  const Vec2 from = light->worldPosition().xy(), middle = (from + to) * 0.5f;
  // across keeps its sign, so that the cosine leads from the start to the goal in either
  // direction; up is never negative. From x 0 to 200, across is -100 and up 40: x goes 0, 100,
  // 200, with the peak halfway.
  const float across = from.x - middle.x, up = BTL_ATK_EFF_CURVE_H * std::abs(across);
  const double start = Clock::get().gameTime();
  for (float part = 0; part < 1;) {
    co_await nextFrame();
    // Going by the clock keeps the flight at half a second whatever the frame rate, and the cap at
    // 1 makes the last step land on the goal.
    part = std::min(static_cast<float>(Clock::get().gameTime() - start) / TERM, 1.f);
    const float angle = part * std::numbers::pi_v<float>;
    light->setWorldPosition({middle.x + std::cos(angle) * across, middle.y + std::sin(angle) * up});
  }
}

struct UILoginBonusNormal : UIModalBase {
  Get<Picture> icon_{this, "text_icon/icon/ic"};
  Get<Label> num_{this, "text_icon/get/Label_item_num"};

  void OnCreate() override { tm_->InitFromObject(object()); }

  Task<> StartLoginBonus(BonusDayData today, Vec2 giftBox) {
    Push(false);
    ShowPicture(icon_, today.icon);
    num_->setText(std::to_string(today.num));
    tm_->playOnce(In);
    co_await tm_->end(In);

    const auto light = effect(Resource::ef_ou0022, icon_->object());
    co_await OvalMoveOutGame(light, giftBox);
    // Placed where the light is, so it has to be made before the light is destroyed.
    effect(Resource::ef_ou0023, light);
    light->destroy();
    gsSound::PlaySE(SE::SE_ITEM_GET);
    co_await seconds(0.5);
    Close();
  }

  Ref<SceneObject> effect(std::uint32_t res_id, Ref<SceneObject> at) {
    const auto made = cmnUIUtility::CreatePrefab(res_id, object());
    // The effect takes over the popup's layer, to be drawn along with it.
    made->setLayerOfTree(object()->layer());
    made->setWorldPosition(at->worldPosition());
    return made;
  }
};

struct UILoginBonusDay : UIBase {
  Get<Picture> icon{this, "icon/ic"};
  Get<Label> label{this, "label_day00"};
  Get<SceneObject> today{this, "sumi_today"};
  Get<SceneObject> past{this, "ic_deactive"};
  Add<UISumiMark> stamp{this, "ic_sumi"};

  void Show(const BonusDayData& data, int day, int now) {
    ShowPicture(icon, data.icon);
    label->setText(formatText(gdTable::GetString(Text::LOGINBONUS_Day), day));
    today->setActive(day == now);
    past->setActive(day < now);
    stamp->SetActive(day <= now);
    // Only today's mark is made ready here; StartLoginBonus stamps it later.
    if (day == now) stamp->InitSumiMark();
  }
};

struct UILoginBonus : UIModalBase {
  Add<UICommonButton> buttonOk{this, "btn_ok"};
  Get<Picture> _getItemIcon{this, "get/get_ic"};
  Get<Label> _getItemNum{this, "get/Label_item_num"};
  Get<Label> _comment{this, "explain/Label_explain"};
  Get<Label> title_{this, "title_bg/Label_title"};
  Get<SceneObject> grid_{this, "Scroll View/grid"};
  // seven are seen, and one may slide in
  Add<UILoginBonusDay, 8> _bonusIcon{this, "Scroll View/grid/day{0:D2}"};

  void OnCreate() override {
    tm_->InitFromObject(object());
    buttonOk->SetCallback([this] { Close(); });
  }

  Task<> StartLoginBonus(BonusDispData data) {
    // From here today counts from 0. now must lie between 1 and the number of days, which
    // ShowLoginBonus sees to.
    const int days = std::ssize(data.DayList), today = data.now - 1;
    // Three days before today, but no further than leaves seven to show, and never below 0. Of 14
    // days, now 10 gives min(6, 7) = 6, and now 14 gives min(10, 7) = 7.
    const int first = std::max(0, std::min(today - 3, days - 7));
    for (int day = first; const auto& slot : _bonusIcon) {
      slot->SetActive(day < days);
      if (day < days) slot->Show(data.DayList[day], day + 1, data.now);
      ++day;
    }
    // Five days move it by 2 * 115 / 2 = 115, half the width of the two that are lacking.
    if (days < 7) grid_->setPosition(grid_->position() + Vec3{(7 - days) * step / 2, 0});  // centred
    const BonusDayData& got = data.DayList[today];
    title_->setText(data.name);
    ShowPicture(_getItemIcon, got.icon);
    _getItemNum->setText(gdTable::GetString(Text::LOGINBONUS_Number_Mark) + std::to_string(got.num));
    _comment->setText(got.comment);

    Push();
    tm_->playOnce(In);
    co_await tm_->end(In);
    co_await seconds(1);
    tm_->playOnce(Got);
    gsSound::PlaySE(SE::SE_ITEM_GET);
    co_await seconds(1);
    // today - first is at most 6, so the slot is among the seven seen.
    _bonusIcon[today - first]->stamp->StartSumiMark();
    co_await seconds(3);
    // There must be an eighth day to come in. A list shorter than seven never slides, so its
    // centred place isn't overwritten.
    if (today >= 3 && first + 7 < days) co_await slide();
  }

  // By one day, like a spring that doesn't swing. It aims a little further, and so arrives.
  Task<> slide() {
    constexpr float from = 220, to = from - step, aim = to - 0.5f, smoothing = 0.5f;
    const double start = Clock::get().gameTime();
    for (float x = from; x > to;) {
      co_await nextFrame();
      const float t = static_cast<float>(Clock::get().gameTime() - start) * 2 / smoothing;
      // Without the further aim x would only draw near to its goal and the loop would not end in
      // time. As it is, 105 is reached after about 1.9 seconds.
      x = std::max(to, aim + (from - aim) * (1 + t) * std::exp(-t));
      grid_->setPosition({x, grid_->position().y});
    }
  }
};

template <class Popup>
Task<> popUp(std::uint32_t res_id, auto... data) {
  co_await seconds(0.1);
  co_await until(CanShowLoginBonus);
  const auto popup = UIModalBase::Create<Popup>(res_id);
  popup->run(popup->StartLoginBonus(data...));
  // The popup reference turns false when the popup is destroyed, by OK or by itself.
  co_await until([&] { return !popup; });
}

}  // namespace

bool CanShowLoginBonus() {
  const auto behind = UIModalBackground::Instance();
  return !UIBase::ViewHolder()->IsDisableChange() && !behind->Front() && !behind->IsBlur();
}

Task<> ShowLoginBonusNormal(BonusDayData today, Vec2 giftBox) {
  return popUp<UILoginBonusNormal>(Resource::ui_login_bonus_normal, std::move(today), giftBox);
}

Task<> ShowLoginBonus(BonusDispData period) {
  // exchange hands the wrong number to the message and sets now to 1 in the same step, so a 0 is
  // shown as the first day.
  if (period.now < 1) Log::warning(formatText("１からなのに{0}がきた", std::exchange(period.now, 1)));
  if (std::ssize(period.DayList) < period.now)
    Log::warning("報酬日数を超えた経過日数になっている");
  else
    co_await popUp<UILoginBonus>(Resource::ui_login_bonus, period);
}
