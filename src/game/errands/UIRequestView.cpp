// Errands: who can be sent where, who is away, and who has come back with the pay.
#include "game/errands/UIRequestView.h"

#include "app/bsServerTime.h"
#include "data/gdRequest.h"
#include "game/Screens.h"
#include "game/errands/UIRequestDialogInfo.h"
#include "game/errands/UIRequestDialogReward.h"
#include "game/tutorial/gsTutorial.h"
#include "game/units/list/UIRequestUnitView.h"
#include "game/units/list/UnitGrid.h"
#include "protocol/Request.h"
#include "protocol/StatusCode.h"
#include "tables/ids/eIdTutorial.h"
#include "tables/ids/eSoundBGMTable.h"
#include "tables/rows/M_Request.h"
#include "ui/common/RewardCategory.h"

namespace {

// ---- the rules

// Those that are on display, and after them those that are not but still have somebody on them.
std::vector<CRequestInf> listedErrands(DateTime now) {
  const auto& table = gdTable::Instance()->Request;
  std::vector<CRequestInf> all;
  for (const auto& row : table)
    if (row.request_id && isBetween(row.disp_op_date, row.disp_ed_date, now)) all.push_back({row.request_id});
  // An errand that somebody is on takes over the entry already standing for it, so it keeps its
  // place in the table's order; one that is no longer on display goes to the end.
  for (const gdRequest& running : gdUserData::Request().Request) {
    if (!running.unit_id) continue;
    const CRequestInf entry{running.request_id, running.unit_id, running.ed_datetime};
    const auto listed = std::ranges::find(all, running.request_id, &CRequestInf::_request_id);
    // An errand that the table doesn't have gives null here and is left out, as is one outside
    // both its display dates and its op_date to ed_date span.
    const auto* row = table.Item(running.request_id);
    if (listed != all.end())
      *listed = entry;
    else if (row && isBetween(row->op_date, row->ed_date, now))
      all.push_back(entry);
  }
  return all;
}

// ---- what is seen

// The companion is back. It stays until the player goes on, to the list of what was paid.
class UIRequestEffect : public UIModalBase {
 public:
  static void Open(bool is_great, const CRequestInf& entry) {
    const auto effect = Create<UIRequestEffect>(is_great ? Resource::ui_request_greatsuccess_effect
                                                         : Resource::ui_request_success_effect);
    effect->_is_great = is_great;
    effect->request_id_ = entry._request_id;
    ShowPicture(effect->icon_, RewardCategory::GetIconResourceId(RewardKind::eUnit, entry._unit_id));
    effect->tm_->playOnce(showAnim);
    gsSound::PlayJingle(Table::eSoundBGMTable::JG006_RESULT);
  }

  void OnAwake() override {
    _btn_close->SetCallback([this] { OnBack(); });
  }

 private:
  static constexpr int showAnim = 2;

  void OnCreate() override { UIModalBase::Open(0); }
  void OnBack() override {
    using Rewards = UIRequestDialogReward;
    // The rewards open from the callback given to Close, for the button and for going back alike,
    // so neither way passes them by.
    Close([this] { Rewards::Open(_is_great ? Rewards::GREAT_SUCCESS : Rewards::SUCCESS, request_id_); });
  }

  bool _is_great = false;
  std::uint16_t request_id_ = 0;
  Add<UICommonButton> _btn_close{this, "btn_next"};
  Get<Picture> icon_{this, "unit/ic"};
};

}  // namespace

UIRequestTop::UIRequestTop() {
  grid.bind(this, "requests/requests_view/grid");
  _page_guide.bind(this, "requests/page_guide_label");
  empty_.bind(this, "requests/empty/text");
  _label_all.bind(this, "right/all/value");
  _label_accept.bind(this, "right/accepting/value");
  _label_progress.bind(this, "right/in_progress/value");
  _label_complete.bind(this, "right/completed/value");
  _btn_all.bind(this, "anchor_btn_top/btn_all");
  _btn_accepting.bind(this, "anchor_btn_top/btn_accepting");
  _btn_in_progress.bind(this, "anchor_btn_top/btn_in_progress");
  _btn_completed.bind(this, "anchor_btn_top/btn_completed");
}

void UIRequestTop::OnAwake() {
  _page_guide->setText(gdTable::GetString(Text::VIEWCOMMENT_Request));
  // WireRow has to be set before a row is filled, since calling an empty std::function throws. The
  // index counts within _dsp_itemIds, not within all errands.
  AddRow<UIRequestListItem>(Resource::ui_list_30, "item_{0:D3}", [this](auto& row, int index) {
    WireRow(row);
    row.SetReqId(_dsp_itemIds[index]);
  });
  tabs_.ChoosesAgain = true;
  // A tab's index is cast to the filter, so the tabs must stand in the order of eFilter's values.
  // Handing over _filter opens the tab that was last chosen.
  tabs_.Set(
      {{_btn_all}, {_btn_accepting}, {_btn_in_progress}, {_btn_completed}},
      [this](int tab) {
        _filter = static_cast<CRequestInf::eFilter>(tab);
        MakeList();
        SetScrollPosition(0);
      },
      _filter);
}

// Reads the clock once and judges each errand by that moment, so that the counts, the rows and the
// time kept for OnUpdate agree.
void UIRequestTop::MakeList() {
  _count = bsServerTime::get().GetDataTimeNow();
  _org_itemIds = listedErrands(_count);
  _dsp_itemIds.clear();
  int counts[4] = {};  // by filter
  for (const CRequestInf& entry : _org_itemIds) {
    const auto state = entry.StateAt(_count);
    // Each errand counts twice, under ALL and under its own state: ten free, one running and one
    // finished give 12, 10, 1 and 1.
    ++counts[CRequestInf::ALL];
    ++counts[state];
    if (_filter == CRequestInf::ALL || _filter == state) _dsp_itemIds.push_back(entry);
  }
  for (int i = 0; const auto& label : {_label_all, _label_accept, _label_progress, _label_complete})
    label->setText(std::to_string(counts[i++]));
  _btn_completed->SetNoticeExclamationMark(counts[CRequestInf::COMPLETE] > 0);
  // The rows read _dsp_itemIds by index, so it must be filled before the list learns its new
  // length.
  UpdateListData(std::ssize(_dsp_itemIds));
  empty_->setText(gdTable::GetString(Text::REQEST_EMPTY_00 + _filter));
  empty_->object()->parent()->setActive(_dsp_itemIds.empty());
}

// Under the other two filters the running errands have rows, which watch the clock themselves. But a new day
// may end errands sooner than the rows know.
void UIRequestTop::OnUpdate() {
  const DateTime now = bsServerTime::get().GetDataTimeNow();
  // Looks at most once a second, but at once when the clock has been set back: half a second after
  // the last look returns here, a minute before it doesn't.
  if (now >= _count && now - _count < TimeSpan::seconds(1)) return;
  const DateTime before = std::exchange(_count, now);
  const bool haveNoRows = _filter == CRequestInf::ACCEPT || _filter == CRequestInf::COMPLETE;
  const auto hasEnded = [&](const CRequestInf& entry) { return entry.StateAt(before) != entry.StateAt(now); };
  // A rebuild from here leaves the scroll position alone, unlike one from a tab. The first
  // comparison also finds errands that have come on display or gone from it.
  if (listedErrands(now) != _org_itemIds || (haveNoRows && std::ranges::any_of(_org_itemIds, hasEnded)))
    MakeList();
}

PART(UIRequestTop);

// ---- what happens

Task<> UIRequestView::Load() {
  co_await UnitGrid::Download();
  co_await UIView::Load();
}

void UIRequestView::OnStart() {
  _ui_request_top = Show<UIRequestTop>(Resource::ui_request_top);
  _ui_request_top->WireRow = [this](UIRequestListItem& row) {
    row.OnButtonJoin = [](CRequestInf entry) {
      UIRequestUnitView::SetReq(entry._request_id);
      Holder()->ChangeView(View::UIRequestUnitView);
    };
    // The entry goes along by value, as the row may show another errand before the player has
    // decided.
    row.OnButtonCancel = [this](CRequestInf entry) { run(callBack(entry)); };
    row.OnButtonComplete = [this](CRequestInf entry) { run(collect(entry)); };
    row.OnEnded = [this] { _ui_request_top->MakeList(); };
  };
  // The position belongs to the list it was taken from; under another filter the list begins at
  // its top.
  if (UIRequestTop::Filter() == left_) _ui_request_top->SetScrollPosition(scrolled_);
  gsTutorial::CheckToPlaySceneByTutorialInPass(Table::eIdTutorial::eT_SBRequest);
}

void UIRequestView::OnViewChange(int) {
  left_ = UIRequestTop::Filter();
  scrolled_ = _ui_request_top->ScrollPosition();
}

Task<> UIRequestView::callBack(CRequestInf entry) {
  gsSound::PlayUnitVoice(entry._unit_id, Table::eID_UnitVoice::Confirm, false);
  const auto dialog = UIRequestDialogInfo::Open(UIRequestDialogInfo::ABORT, entry._unit_id, entry);
  // The errand may end while the dialog is open, and then the list behind it is rebuilt too.
  dialog->_list_request->OnEnded = [this] { _ui_request_top->MakeList(); };
  // Declining ends it here without a request, and after a refusal by the server nothing is rebuilt
  // from here.
  if (!co_await dialog->Decided() || !co_await netSeqRequestCancel::Ask({entry._request_id})) co_return;
  gsSound::PlayUnitVoice(entry._unit_id, Table::eID_UnitVoice::Cancel, false);
  _ui_request_top->MakeList();
}

Task<> UIRequestView::collect(CRequestInf entry) {
  using Voice = Table::eID_UnitVoice;
  const auto reply = co_await netSeqRequestResult::Ask({entry._request_id});
  // When the server says that the errand isn't over yet, the list is built again as well, since
  // the row had taken it for finished.
  if (reply || reply.StatusCode() == eStatusCodeTable::SC_NotOverRequest) _ui_request_top->MakeList();
  if (!reply || reply->body.success_degree == 0) co_return;
  const bool isGreat = reply->body.success_degree == gdRequestReward::BigSuccess;
  gsSound::PlayUnitVoice(entry._unit_id, isGreat ? Voice::BuildupBigSuccess : Voice::BuildupSuccess, false);
  // The entry is the copy from the tap: it still knows the companion, whom the rebuilt list no
  // longer has on the errand.
  UIRequestEffect::Open(isGreat, entry);
}

PART(UIRequestView);
