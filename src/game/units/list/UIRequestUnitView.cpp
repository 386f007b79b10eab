#include "game/units/list/UIRequestUnitView.h"

#include "data/gdRequest.h"
#include "game/Screens.h"
#include "game/requests/UIRequestDialogInfo.h"
#include "game/units/list/UnitGrid.h"
#include "tables/ids/Values.h"

namespace {

struct UIRequestUnit : UnitGrid {};
PART(UIRequestUnit);

}  // namespace

Task<> UIRequestUnitView::Load() {
  if (request_id_ != 0) co_await UnitGrid::Download();
  co_await UIView::Load();
}

void UIRequestUnitView::OnStart() {
  if (request_id_ == 0) return Holder()->BackViewSoon();
  Show<UIRequestUnit>(Resource::ui_request_unitserect)
      ->Open({Text::VIEWCOMMENT_RequestUnit, UnitGrid::MarkPartiesAndGreyAway,
              [this](const gdUnit& unit) { OnButtonSelect(unit.unit_id); }});
}

void UIRequestUnitView::OnButtonSelect(std::uint16_t unit_id) {
  if (gdUserData::Request().IsAway(unit_id)) return;
  gsSound::PlayUnitVoice(unit_id, Table::eID_UnitVoice::Confirm, false);
  UIRequestDialogInfo::Open(UIRequestDialogInfo::START, unit_id, request_id_);
}

PART(UIRequestUnitView);
