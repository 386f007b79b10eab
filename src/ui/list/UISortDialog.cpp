/*
 * Edits a copy of a list's sort values and hands it back only on OK. Open takes the groups, the
 * caller's values and the callback, then show fills the groups with switches and sets order and
 * key from the copy. ok reads the widgets back, writes through saved_ and closes with the
 * callback. saved_ points at the caller's object, which must therefore outlive the dialog.
 */
#include "ui/list/UISortDialog.h"

#include "tables/gdTable.h"
#include "ui/common/cmnUtilities.h"
#include "ui/list/UIPager.h"

namespace {

// Those that are offered now, in their order.
std::vector<const Table::M_FilterRow*> rowsOf(int type) {
  auto rows = gdTable::Instance()->Filter.GetList();
  std::erase_if(rows, [&](auto* row) {
    return row->type != type || !cmnUtilities::IsHoldingPeriodDate(row->op_date, row->ed_date);
  });
  // Rows with the same sort_no stay in the table's order.
  std::ranges::stable_sort(rows, {}, &Table::M_FilterRow::sort_no);
  return rows;
}

}  // namespace

UISortDialog::UISortDialog() {
  btnClose_.bind(this, "btn_close_anchor/btn_close");
  btnOk_.bind(this, "btn_dialog_r");
  btnReset_.bind(this, "btn_dialog_l");
  desc_.bind(this, "btn01_s_00");
  asc_.bind(this, "btn01_s_01");
  keys_.bind(this, "btn_pull_00");
}

Ref<UISortDialog> UISortDialog::Open(std::uint32_t res_id, SortValues& values, std::vector<Group> groups,
                                     std::function<void()> changed) {
  const auto dialog = Create<UISortDialog>(res_id);
  dialog->groups_ = std::move(groups);
  dialog->saved_ = &values;
  dialog->chosen_ = values;
  dialog->changed_ = std::move(changed);
  dialog->show();
  return dialog;
}

void UISortDialog::OnAwake() {
  btnClose_->SetCallback([this] { Close(); });
  btnOk_->SetCallback([this] { ok(); });
  btnReset_->SetCallback([this] {
    // Only the copy is reset; the caller's values stay until OK.
    chosen_.Reset();
    show();
  });
  if (const auto pages = object()->find("scrollview/grid"))
    pages->getOrAdd<UIPager>()->SetMarks({object()->find("page"),
                                          object()->find("btn_step_arrow_l")->getOrAdd<UICommonButton>(),
                                          object()->find("btn_step_arrow_r")->getOrAdd<UICommonButton>()});
}

void UISortDialog::show() {
  std::map<int, std::size_t> shown;  // rows of each type
  for (const auto& [path, type] : groups_) {
    const auto rows = rowsOf(type);
    // Skips what earlier groups of this type took: of five rows, a first group that takes three
    // leaves the last two for the next.
    const auto rest = SortFilter::Rows(rows).subspan(shown[type]);
    shown[type] +=
        static_cast<std::size_t>(object()->find(path)->getOrAdd<SortFilter>()->Init(rest, chosen_));
  }
  (chosen_.isAsc ? asc_ : desc_)->setValue(true);
  keys_->setPosition(chosen_.sortType);
}

std::vector<SortFilter::Button> UISortDialog::Switches(std::optional<int> type) const {
  std::vector<SortFilter::Button> all;
  for (const auto& group : groups_) {
    if (type && group.type != *type) continue;
    const auto& buttons = object()->find(group.path)->get<SortFilter>()->GetValues();
    all.insert(all.end(), buttons.begin(), buttons.end());
  }
  return all;
}

void UISortDialog::ok() {
  chosen_.isAsc = asc_->value();
  chosen_.sortType = keys_->position();
  // Filters without a switch here keep what the copy holds for them.
  for (const auto& [row, toggle] : Switches()) chosen_.values[row->filter_id] = toggle->value();
  *saved_ = chosen_;
  // The values are stored by now, so the callback already sees the new ones.
  Close(std::move(changed_));
}
