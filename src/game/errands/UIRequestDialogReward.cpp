/*
 * Lists an errand's rewards under headings for great success, for success, or for both. InitDetail
 * gathers headings and rewards into one flat vector, and the list then asks for its rows by index,
 * so the vector has to be complete before the list is given its length.
 */
#include "game/errands/UIRequestDialogReward.h"

#include "engine/base/Log.h"
#include "game/Screens.h"
#include "game/missions/rewards/UISingleResultList14.h"
#include "tables/rows/M_Request.h"
#include "tables/rows/M_RequestReward.h"
#include "ui/common/RewardCategory.h"

namespace {

ResultAwardInfo errandRewardLine(const Table::M_RequestRewardRow& row) {
  // Both currencies share the money type; anything else is shown as an item. Name and icon come
  // from the same lookup either way.
  const bool isMoney = row.type == RewardKind::eDovin || row.type == RewardKind::eDia;
  const RewardCategory::Listed reward = RewardCategory::GetListed(row.type, row.value);
  return {isMoney ? ResultAwardInfo::AType_Dovin : ResultAwardInfo::AType_Item, row.num, reward.name,
          reward.icon};
}

}  // namespace

UIRequestDialogReward::UIRequestDialogReward() {
  _btn_close.bind(this, "btn_close_anchor/btn_close");
  _btn00.bind(this, "close_btn/btn_dialog_c");
  _list.bind(this, "tab_win/mission_achievement_panel/scroll view/Grid");
  _cap.bind(this, "cap_header/label_title");
  boxNote_.bind(this, "box_note");
}

void UIRequestDialogReward::Open(eItemType item_type, std::uint16_t request_id) {
  Create<UIRequestDialogReward>(Resource::ui_request_dialog_01)->InitDetail(item_type, request_id);
}

void UIRequestDialogReward::OnAwake() {
  _btn_close->SetCallback([this] { Close(); });
  _btn00->SetCallback([this] { Close(); });
  // Reads the vector when a row is filled, not when the row type is registered here. The second
  // format groups the digits, so 1500 reads 1,500.
  _list->AddRow<UISingleResultList14>(Resource::ui_list_14, "item_{0:D3}", [this](auto& row, int index) {
    row.Show(_itemIds[index], {"{0}", "{0:#,0}"});
  });
}

void UIRequestDialogReward::InitDetail(eItemType item_type, std::uint16_t request_id) {
  using Outcome = Table::eM_RequestRewardSuccessType;
  // ITEM is the look ahead at what could be paid; the other two types tell of an outcome, and get
  // their own caption and the note.
  const bool isPaid = item_type != ITEM;
  _cap->setText(gdTable::GetString(isPaid ? Text::REQEST_DIALOG_CAP_01 : Text::REQEST_DIALOG_CAP_00));
  boxNote_->setActive(isPaid);
  const auto* errand = gdTable::Instance()->Request.Item(request_id);
  if (!errand) return Log::warning("request_id warning(2)");
  // Each test leaves out one outcome: ITEM passes both and gets two sections, GREAT_SUCCESS gets
  // only the first and SUCCESS only the second.
  if (item_type != SUCCESS) addSection(Text::REQEST_RESULT_00, errand->reward_grp_id, Outcome::eGreatSuccess);
  if (item_type != GREAT_SUCCESS)
    addSection(Text::REQEST_RESULT_01, errand->reward_grp_id, Outcome::eSuccess);
  _list->InitListData(std::ssize(_itemIds));
}

// The heading is added even if no reward matches. The rewards keep the order of the table, and
// rows whose id is 0 are passed over.
void UIRequestDialogReward::addSection(int heading, std::uint16_t reward_grp_id, int success_type) {
  _itemIds.push_back(ResultAwardInfo::title(gdTable::GetString(heading)));
  for (const auto& row : gdTable::Instance()->RequestReward)
    if (row.request_reward_id && row.reward_grp_id == reward_grp_id && row.success_type == success_type)
      _itemIds.push_back(errandRewardLine(row));
}
