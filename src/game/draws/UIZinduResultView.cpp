// Who has answered the last draw: new companions, and copies that have awakened somebody.
#include "data/gdUserDataUnit.h"
#include "game/Screens.h"
#include "game/draws/DrawRules.h"
#include "game/tutorial/gsTutorial.h"
#include "game/units/UnitFacts.h"
#include "game/units/status/UIUnitStatusView.h"
#include "tables/ids/eIdTutorial.h"
#include "ui/list/UIListBase.h"
#include "ui/view/bsFadeManager.h"
#include "ui/widgets/UIIconTemplete00Base.h"

namespace {

// One entry of the result grid. IsNew keeps its default of true until drawnUnits() matches the
// entry with a record of AwakeList.
struct DrawnUnit {
  gdUnit unit;
  bool IsNew = true;
};

// Of several copies it is the last ones that awaken.
std::vector<DrawnUnit> drawnUnits() {
  std::vector<DrawnUnit> all;
  // A unit that the player owns is copied from the store, so the cell carries its own values. An
  // id that is not owned falls back to a fresh unit made from the master row. An id known to
  // neither is left out, so the result can be shorter than UnitList.
  for (const std::uint16_t unit_id : gdUserData::Zinda().UnitList) {
    if (const gdUnit* own = gdUserData::Unit().Character.find(unit_id))
      all.push_back({*own});
    else if (const auto* row = gdTable::Instance()->Unit.Item(unit_id))
      all.push_back({gdUnit(*row)});
  }
  for (const gdAwakeUnit& awake : gdUserData::Zinda().AwakeList) {
    // Copies already marked are passed over, so two records for the same unit mark two different
    // copies. With UnitList 7, 9, 7, 7 and AwakeList 7, 7, the entry at index 3 loses IsNew first,
    // then the one at index 2, while index 0 stays new.
    const auto copy = std::find_if(all.rbegin(), all.rend(), [&](const DrawnUnit& drawn) {
      return drawn.IsNew && drawn.unit.unit_id == awake.unit_id;
    });
    // A record without an unmarked copy in the list reaches rend() and changes nothing.
    if (copy != all.rend()) copy->IsNew = false;
  }
  return all;
}

struct UIZinduResult : UIListBase {
  struct Button : UIIconTemplete00Base {
    void SetData(const DrawnUnit& data) {
      Clear();
      Rarity(column(data.unit.Master(), &Table::M_UnitRow::rarity));
      IsNew(data.IsNew);
      IsDeactive(!data.IsNew);
      IsAwake(!data.IsNew);
      ShowPicture(_iconTex, column(picturesOf(data.unit), &Table::M_UnitResSetRow::icon));
      // The callback holds its own copy of the unit, so it does not depend on the reference that
      // SetData() was given. A short tap and a long one do the same.
      const auto open = [unit = data.unit] { UIUnitStatusView::Open(unit, false); };
      _btn->SetCallback(open);
      _btn->SetCallbackLongTap(open);
    }

    // The new mark would cover the rarity, and the shade the mark of an awakening.
    void OnAwake() override {
      object()->find("ic_new")->setPosition({26, -42});
      const auto shade = object()->find("ic_deactive")->get<Sprite>();
      shade->setDepth(3);
      shade->setAlpha(0.5f);
    }
  };

  Add<UICommonButton> _btnBack{this, "btn_anchor/btn_return"};
  Get<SceneObject> _have{this, "own_data_win"};
  Get<SceneObject> _haveTypeT1{_have, "label_ticket"};
  Get<SceneObject> _haveTypeD1{_have, "label_dia"};
  Get<Sprite> _haveIcon{_have, "own_data/icon_tic"};
  Get<Label> _haveNum{_have, "own_data/label_num"};
  Get<SceneObject> _haveTypeT2{_have, "own_data/label_01"};
  Get<SceneObject> _haveTypeD2{_have, "own_data/label_02"};
  Get<SceneObject> _alone{this, "alone"};
  Get<Picture> _picture{this, "alone/picture"};
  Get<Label> _unitName{this, "alone/name"};
  // The row callback reads this by index, so it has to be filled before InitListData() announces
  // the number of rows, and must not shrink afterwards.
  std::vector<DrawnUnit> dataList;

  UIZinduResult() { grid.bind(this, "icon_list_win/scrollview/grid"); }

  void OnAwake() override {
    SetPageGuide(Text::VIEWCOMMENT_ZinduResult);
    _btnBack->SetCallback([] { ViewHolder()->BackView(); });
    dataList = drawnUnits();
    AddRow<Button>(Resource::ui_icon_template_00, "unit_{0:D3}",
                   [this](Button& button, int index) { button.SetData(dataList[index]); });
    InitListData(static_cast<int>(dataList.size()));
    // A single unit gets the large picture and its name besides its cell in the grid.
    if (dataList.size() == 1) showAlone(dataList[0].unit);
    showBalance(DrawRules::Chosen());
  }

  void showAlone(const gdUnit& unit) {
    // The list goes to a fixed place, but the four objects in the loop are shifted by 130 from
    // where they stand. A second call would shift them again.
    constexpr Vec3 rowBelowTheName{382, -108}, besideThePicture{130, 0};
    scrollEx()->object()->setPosition(rowBelowTheName);
    for (const char* one : {"key", "key_text", "own_data_win", "btn_anchor"})
      object()->find(one)->setPosition(object()->find(one)->position() + besideThePicture);
    _alone->setActive(true);
    ShowPicture(_picture, illustOf(unit));
    _unitName->setText(std::string(column(unit.Master(), &Table::M_UnitRow::name1)));
  }

  void showBalance(const gdZinda* draw) {
    // Without a chosen draw there is no currency to show, so the whole panel is hidden and the
    // rest is skipped.
    _have->setActive(draw);
    if (!draw) return;
    const bool costsDia = DrawRules::CostsDia(*draw);
    // The labels come in two pairs, one for dia and one for tickets. Both pairs are set on each
    // call, so exactly one of them is visible.
    for (const auto& label : {_haveTypeD1, _haveTypeD2}) label->setActive(costsDia);
    for (const auto& label : {_haveTypeT1, _haveTypeT2}) label->setActive(!costsDia);
    _haveIcon->setSpriteName(costsDia ? "icon_header_Jewel" : DrawRules::TicketIcon(*draw));
    _haveNum->setText(std::to_string(DrawRules::Balance(*draw)));
  }
};
PART(UIZinduResult);

class UIZinduResultView : public UIView {
  void OnAwake() override { gsTutorial::InvalidTapInFirstTutorial(); }

  void OnStart() override {
    // The draw has left the screen covered. Any earlier, the title of the last view would show.
    if (!IsFromTheBackButton()) bsFadeManager::Instance()->Play(true);
    Show<UIZinduResult>(Resource::ui_zindu_result);
    gsTutorial::CheckToPlayFirstTutorialInPass(Table::eIdTutorial::eT_1STZinduResult);
  }
};
PART(UIZinduResultView);

}  // namespace
