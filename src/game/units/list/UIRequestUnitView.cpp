/*
 * Lets the player send one companion on the request whose id was left with SetReq. The list marks
 * and greys companions by itself; a tap starts a coroutine that first asks the player and then the
 * server, and goes back whatever the server answers.
 */
#include "game/units/list/UIRequestUnitView.h"

#include "data/gdRequest.h"
#include "game/Screens.h"
#include "game/errands/UIRequestDialogInfo.h"
#include "game/errands/UIRequestView.h"
#include "game/units/list/UnitGrid.h"
#include "protocol/Request.h"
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
  // Without a request id there is nothing to choose for, so list_ stays null and OnViewChange has
  // to check it.
  if (request_id_ == 0) return Holder()->BackViewSoon();
  const auto list = Show<UIRequestUnit>(Resource::ui_request_unitserect);
  list->Open({Text::VIEWCOMMENT_RequestUnit, UnitGrid::MarkPartiesAndGreyAway,
              [this](const gdUnit& unit) { run(OnButtonSelect(unit.unit_id)); }});
  list->SetScrollPosition(scrolled_);
  list_ = list;
}

void UIRequestUnitView::OnViewChange(int) {
  if (list_) scrolled_ = list_->ScrollPosition();
}

Task<> UIRequestUnitView::OnButtonSelect(std::uint16_t unit_id) {
  // A greyed icon can still be tapped, so the refusal has to happen here.
  if (gdUserData::Request().IsAway(unit_id)) co_return;
  gsSound::PlayUnitVoice(unit_id, Table::eID_UnitVoice::Confirm, false);
  if (!co_await UIRequestDialogInfo::Open(UIRequestDialogInfo::START, unit_id, {request_id_})->Decided())
    co_return;
  // Both outcomes leave this view, but a failed start first resets the filter of UIRequestTop.
  if (co_await netSeqRequestStart::Ask({request_id_, unit_id}))
    gsSound::PlayUnitVoice(unit_id, Table::eID_UnitVoice::Decided, false);
  else
    UIRequestTop::ResetFilter();
  Holder()->BackView();
}

PART(UIRequestUnitView);
