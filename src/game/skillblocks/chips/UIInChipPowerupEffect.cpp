/*
 * Describes the growth of one chip to the shared show `PlayPowerup` and later fills the result
 * window with the values before and after. Both steps start from a copy of the chip made before
 * the growth and find its present state through `chipNow`, which reads the player's data anew.
 */
#include "game/skillblocks/chips/UIInChipPowerupEffect.h"

#include "game/Screens.h"
#include "game/avatars/UIAvatarUtility.h"
#include "game/powerup/UIPowerupWnd.h"
#include "game/skillblocks/chips/ChipFacts.h"
#include "protocol/Inchip.h"
#include "ui/list/ValueRows.h"

namespace {

PowerupLevel chipLevel(const gdInchip& chip) {
  return {chip.Master()->lv_type, chip.lv, ChipFacts::lvMax(chip), chip.exp};
}

// Goes by the chip number, so the same earlier copy leads to the grown chip once the player's data
// holds it. A chip that isn't found gives the copy back.
gdInchip chipNow(const gdInchip& before) {
  const gdInchip* chip = ChipFacts::owned(before.inchip_no);
  return chip ? *chip : before;
}

// No value means that the request got no reply; otherwise it is the degree of success that the
// server has decided.
Task<std::optional<int>> RoutineInchipPowerup(InchipGrowthRequestBody request) {
  const auto reply = co_await netSeqInchipGrowth::Ask(request);
  if (!reply) co_return std::nullopt;
  co_return reply->body.success_degree;
}

}  // namespace

Task<bool> UIInChipPowerupEffect::Open(gdInchip target, std::vector<std::uint64_t> materials) {
  // The inner function keeps `path` as a bare pointer. That holds for the literals passed below,
  // but text built at run time would have to outlive the show.
  const auto iconAt = [icon = target.Master()->icon](const char* path) {
    return [=](Ref<SceneObject> group) { ShowPicture(group->find(path)->get<Picture>(), icon); };
  };
  // `level` is a function rather than a value, so that it can give the old level before the
  // request and the new one after it.
  Powerup powerup{.before = {"icon", iconAt("icon_center/icon_template_01/icon/ic")},
                  .after = {"inchip", iconAt("icon/icon_template_01/icon/ic")},
                  .request =
                      [=] {
                        return RoutineInchipPowerup({target.inchip_no, materials});
                      },
                  .level = [=] { return chipLevel(chipNow(target)); },
                  .voice = UIAvatarUtility::PlayActivePartyVoice,
                  .tapSkipsFlash = true};
  // The icons are collected before the show starts, while the chips to be eaten are still the
  // player's. Each number has to belong to an owned chip, as the result is used at once.
  for (const std::uint64_t no : materials) powerup.materials.push_back(ChipFacts::owned(no)->Master()->icon);
  return PlayPowerup(std::move(powerup));
}

void UIInChipPowerupEffect::OpenResult(const gdInchip& before) {
  using Rows = ValueRows<gdInchip>;
  static const Rows was{{"value_1", &gdInchip::btl_power},
                        {"value_2", &gdInchip::need_mop},
                        {"value_3", ChipFacts::turn, ChipFacts::turnForm}};
  static const Rows is{{"value_4", &gdInchip::btl_power},
                       Rows::Row("value_5", &gdInchip::need_mop).reversed(),
                       Rows::Row("value_6", ChipFacts::turn, ChipFacts::turnForm).reversed()};
  // Were the chip not found, `after` would equal `before` and the window would show no growth.
  const gdInchip after = chipNow(before);
  const auto window = UIPowerupWnd::Open(ChipFacts::name(after), {}, chipLevel(before), chipLevel(after));
  window->SetTabs({{"btn_inchip", "tab_inchip_status"}});
  was.Show(window->object()->find("tab_inchip_status/values"), before);
  is.ShowPowerup(window->object()->find("tab_inchip_status/values_powerup"), after, before);
}
