/*
 * Runs the screen on which a companion is fed: it previews the growth, asks the server for it and
 * shows the result. Open leaves the id in Target, OnAwake takes it over, Load fetches the pictures
 * and OnStart builds the panel. The panel works on its own copy of the companion, taken by Init,
 * and redraws its values whenever the chosen items change. OnButtonDecide leads from the
 * confirmation through the show and the request to a second Init, which picks up the grown
 * companion for the result window.
 */
#include "game/units/enhance/UIUnitEnhanceView.h"

#include "data/gdRequest.h"
#include "data/gdUserDataUnit.h"
#include "game/Screens.h"
#include "game/download/gsDownload.h"
#include "game/powerup/UIEquipmentMakingDialog.h"
#include "game/powerup/UIPowerupPreview.h"
#include "game/powerup/UIPowerupWnd.h"
#include "game/tutorial/gsTutorial.h"
#include "game/units/UnitFacts.h"
#include "protocol/Unit.h"
#include "tables/ids/eIdTutorial.h"
#include "ui/list/ValueRows.h"

namespace {

// ---- the rules

// Null unless the player has it and the tables know it.
const gdUnit* owned(std::uint16_t unit_id) {
  const gdUnit* unit = gdUserData::Unit().Character.find(unit_id);
  return unit && picturesOf(*unit) ? unit : nullptr;
}

PowerupLevel levelOf(const gdUnit& unit) { return {unit.Master()->lv_type, unit.lv, unit.lv_max, unit.exp}; }

// Gives the degree of success, or nullopt when no reply came. The items are taken by value, so the
// coroutine has its own list however late it runs.
Task<std::optional<int>> requestGrowth(std::uint16_t unit_id, GrowthItems chosen) {
  UnitGrowthRequestBody request{unit_id};
  // Each amount travels as one byte, so no item may be chosen more than 255 times.
  for (const CItemInfo& item : chosen)
    request.material_list.push_back({item._no, static_cast<std::uint8_t>(item._used_num)});
  const auto reply = co_await netSeqUnitGrowth::Ask(request);
  if (!reply) co_return std::nullopt;
  co_return reply->body.success_degree;
}

// The functions in here run later, during the show, so they capture the id, the picture and the
// items by value and not the unit. The level is looked up anew at each call: before the reply it
// is the old one, afterwards the grown one. That lookup needs a companion the player still has.
Powerup powerupOf(const gdUnit& unit, const GrowthItems& chosen) {
  const auto illustrationAt = [illust = illustOf(unit)](const char* path) {
    return [=](Ref<SceneObject> group) { ShowPicture(group->find(path)->get<Picture>(), illust); };
  };
  const std::uint16_t id = unit.unit_id;
  Powerup powerup{.before = {"unit", illustrationAt("unit_center/unit_tex")},
                  .after = {"unit", illustrationAt("icon_char")},
                  .request = [=] { return requestGrowth(id, chosen); },
                  .level = [=] { return levelOf(*owned(id)); },
                  .voice = [=](int cue) { gsSound::PlayUnitVoice(id, cue, false); },
                  .tapSkipsFlash = true};
  // One icon for each kind of item, not for each piece: three of one and two of another make two
  // icons.
  for (const CItemInfo& item : chosen) powerup.materials.push_back(item.Master().icon);
  return powerup;
}

// ---- what is seen

// The two pages of values, which the panel and the result window both have.
void showValues(Ref<SceneObject> part, const gdUnit& before, const gdUnit& after) {
  // Each row ties the name of a child object to a field of gdUnit, so the names must match the
  // layout of both the panel and the result window.
  static const ValueRows<gdUnit> UIUnitPowerupWndStatus{{"value_1", &gdUnit::hp}, {"value_4", &gdUnit::mop}};
  static const ValueRows<gdUnit> UIUnitPowerupWndStatus2{
      {"value_1", &gdUnit::pow}, {"value_2", &gdUnit::tou}, {"value_3", &gdUnit::spd},
      {"value_4", &gdUnit::tec}, {"value_5", &gdUnit::sen}, {"value_6", &gdUnit::men}};
  const auto show = [&](const ValueRows<gdUnit>& rows, Ref<SceneObject> page) {
    rows.Show(page->find("values"), before);
    rows.ShowPowerup(page->find("values_powerup"), after, before);
  };
  show(UIUnitPowerupWndStatus, part->find("tab_base_status"));
  show(UIUnitPowerupWndStatus2, part->find("tab_effect_status"));
}

// The unit before must be a copy made ahead of the request, or both sides would show the same
// levels.
void openResult(const gdUnit& before, const gdUnit& after) {
  const auto& master = *after.Master();
  const auto window = UIPowerupWnd::Open(master.name1, master.name2, levelOf(before), levelOf(after));
  window->SetTabs({{"btn_status", "tab_base_status"}, {"btn_qelkeitou", "tab_effect_status"}});
  showValues(window->object(), before, after);
}

}  // namespace

struct UIUnitEnhance : UIBase {
  Add<UIPowerupPreview> _preview{this, ""};
  Add<UICommonButton> _btn_status{this, "tab/btn_status"};
  Add<UICommonButton> _btn_sp{this, "tab/btn_qelkeitou"};
  Get<SceneObject> _tab_status{this, "tab_base_status"};
  Get<SceneObject> _tab_sp{this, "tab_effect_status"};
  // Has to stay ahead of the parts below that are built from it, since members are initialised in
  // the order of their declaration.
  Get<SceneObject> item{this, "item"};
  Add<UICommonButton> _btn_target{item, "bg_1"};
  Get<SceneObject> _hint{item, "hint"};
  Get<Picture> _icon{item, "icon_pos_1/icon/ic"};
  Get<Label> _rarity_value{item, "icon_pos_1/rarity_value"};
  Get<Sprite> _typeIcon{item, "icon_pos_3"};
  Get<Label> _qelType{item, "unit_qel/unit_qel"};
  Get<Label> _name_value{item, "name_value"};
  Get<Label> _name_value00{item, "unit_name/name_value_00"};
  Get<Label> _name_value01{item, "unit_name/name_value_01"};
  Get<Label> _level_before_value{item, "level/before/value"};
  Get<Label> _level_before_max_value{item, "level/before/max_value"};
  Get<Label> _level_after_max_value{item, "level/after/max_value"};
  UITabs _tabs;
  // The companion as it was at the last Init. Changes in the user data don't reach it until Init
  // runs again.
  gdUnit t_unit;

  void OnAwake() override {
    SetPageGuide(Text::VIEWCOMMENT_UnitEnhance);
    _tabs.Set({{_btn_status, _tab_status}, {_btn_sp, _tab_sp}});
    _preview->_item_list->onChange = [this] { EnableInfo(); };
  }

  // The layout is the empty panel, and so it stays without a target.
  void Init(const gdUnit* target) {
    _preview->_item_list->MakeList(Table::eM_ItemCategory::eCat03);
    _preview->_btn_decide->setEnabled(false);
    // Without a target the list is still filled, but the decide button stays off and t_unit is
    // left alone.
    if (!target) return;
    t_unit = *target;
    showTarget();
    EnableInfo();
  }

  void showTarget() {
    const auto& master = *t_unit.Master();
    const std::string name2 = master.name2;
    _hint->setActive(false);
    for (const auto& part :
         {_rarity_value->object()->parent(), _qelType->object()->parent(), _typeIcon->object()})
      part->setActive(true);
    ShowPicture(_icon, picturesOf(t_unit)->icon);
    _typeIcon->setSpriteName(t_unit.getAtkAttrSpriteName());
    _rarity_value->setText(std::to_string(master.rarity));
    _name_value->setText(master.name1);
    // A name in one part uses the single label; one in two parts uses the pair. Exactly one of the
    // two layouts is active, depending on whether name2 is empty.
    _name_value->object()->setActive(name2.empty());
    _name_value00->setText(master.name1);
    _name_value01->setText(name2);
    _name_value00->object()->parent()->setActive(!name2.empty());
    _qelType->setText(qelTypeNameOf(master));
    _level_before_value->setText(std::to_string(t_unit.lv));
    _level_before_max_value->setText(std::to_string(t_unit.lv_max));
    _level_after_max_value->setText(std::to_string(t_unit.lv_max));
  }

  // Show returns the unit as the chosen items would make it, and the values are drawn as the step
  // from t_unit to that.
  void EnableInfo() { showValues(object(), t_unit, _preview->Show(t_unit, levelOf)); }
};
PART(UIUnitEnhance);

// ---- what happens

bool UIUnitEnhanceView::Open(std::uint16_t unit_id) {
  // The id is written only after the change was accepted, so a refused one can't leave it to some
  // later start. This relies on OnAwake running after ChangeView has returned.
  if (!Holder()->ChangeView(View::UIUnitEnhanceView)) return false;
  Target = unit_id;
  return true;
}

// Emptying Target makes an id count for one start only.
void UIUnitEnhanceView::OnAwake() { _target = std::exchange(Target, 0); }

Task<> UIUnitEnhanceView::Load() {
  gsDownload::Gather gather;
  if (owned(_target)) gather.AddUnit(_target);
  co_await gsDownload::CheckAndDownload(gather);
  co_await UIView::Load();
}

// Init comes first and also copes with a null target. At the end the history is popped down to the
// nearest UIUnitTopView, or emptied if it holds none.
void UIUnitEnhanceView::OnStart() {
  _panel = Show<UIUnitEnhance>(Resource::ui_equipment_strengthening_01);
  _panel->Init(owned(_target));
  _panel->_btn_target->SetCallback([] { Holder()->ChangeView(View::UIUnitListView); });
  _panel->_preview->_btn_decide->SetCallback([this] { run(OnButtonDecide()); });
  gsTutorial::CheckToPlaySceneByTutorialInPass(Table::eIdTutorial::eT_SBUnitPowerUp);

  // The way back skips the screens on which the companion was chosen.
  while (Holder()->PeekViewHistory() && Holder()->PeekViewHistory()->ViewId() != View::UIUnitTopView)
    Holder()->PopViewHistory();
}

Task<> UIUnitEnhanceView::OnButtonDecide() {
  // It may have left for an errand while the player was elsewhere.
  if (gdUserData::Request().IsAway(_target)) {
    UIDialogHolder::Open(Dialog::UNIT_ENHANCE_ERROR_IRAI);
    co_return;
  }
  // Read before the dialog opens, so what is confirmed is also what is sent.
  const GrowthItems chosen = _panel->_preview->_item_list->Chosen();
  if (!co_await UIEquipmentMakingDialog::Open(chosen)) co_return;
  // A copy, because the Init below overwrites t_unit.
  const gdUnit before = _panel->t_unit;
  const bool hasGrown = co_await PlayPowerup(powerupOf(before, chosen));
  // Runs after a failure too, as it rebuilds the list and so clears the chosen amounts. The result
  // window needs it first, since it compares the old copy with the fresh t_unit.
  _panel->Init(owned(_target));
  if (hasGrown) openResult(before, _panel->t_unit);
}

PART(UIUnitEnhanceView);
