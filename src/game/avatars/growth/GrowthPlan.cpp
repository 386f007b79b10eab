/*
 * Keeps a plan of steps to buy for one avatar, without touching the avatar itself. The constructor
 * copies the start values, grades and points; raise and lower then move points between the purse
 * and the rows, and commit sends the number of steps in each row. At any time the points left plus
 * the prices of the planned steps make up the points at the start. A commit does not clear the
 * plan, so a new one has to be made from the grown avatar.
 */
#include "game/avatars/growth/GrowthPlan.h"

#include "entities/gdAvatar.h"
#include "net/netSeq.h"
#include "protocol/Avatar.h"
#include "rules/Prices.h"
#include "tables/gdTable.h"
#include "tables/rows/M_AvatarQelType.h"

namespace {

using QelTypeRow = Table::M_AvatarQelTypeRow;
using StatsRequest = AvatarStatusgrowthRequestBody;
using QelRequest = AvatarQellvgrowthRequestBody;

// The place in this table is the row's number. Both members of an entry must mean the same stat,
// or a step shown in one row would be bought for another.
constexpr struct {
  std::int32_t BasicStatus::*start;
  std::uint32_t StatsRequest::*field;
} plannedStats[GrowthPlan::RowCount] = {
    {&BasicStatus::Power, &StatsRequest::inc_pow}, {&BasicStatus::Toughness, &StatsRequest::inc_tou},
    {&BasicStatus::Speed, &StatsRequest::inc_spd}, {&BasicStatus::Technique, &StatsRequest::inc_tec},
    {&BasicStatus::Sense, &StatsRequest::inc_sen}, {&BasicStatus::Mental, &StatsRequest::inc_men},
};

// As above, with the column that holds the row's grade for the avatar's type.
constexpr struct {
  std::int32_t QelStatus::*start;
  std::uint8_t QelTypeRow::*grade;
  std::uint32_t QelRequest::*field;
} plannedQel[GrowthPlan::RowCount] = {
    {&QelStatus::Enhance, &QelTypeRow::qel_enha_sp, &QelRequest::inc_qel_enha_lv},
    {&QelStatus::Transmute, &QelTypeRow::qel_trans_sp, &QelRequest::inc_qel_trans_lv},
    {&QelStatus::Emit, &QelTypeRow::qel_emit_sp, &QelRequest::inc_qel_emit_lv},
    {&QelStatus::Conjure, &QelTypeRow::qel_conj_sp, &QelRequest::inc_qel_conj_lv},
    {&QelStatus::Manipulate, &QelTypeRow::qel_mani_sp, &QelRequest::inc_qel_mani_lv},
    {&QelStatus::Special, &QelTypeRow::qel_spec_sp, &QelRequest::inc_qel_spec_lv},
};

// Takes the request by value: the coroutine keeps its own copy while it waits for the server, when
// the caller's is long gone.
template <class Sequence, class Request>
Task<bool> askForGrowth(Request request) {
  co_return bool(co_await Sequence::Ask(request));
}

}  // namespace

GrowthPlan::GrowthPlan(Kind kind, const gdAvatar& avatar)
    : kind_(kind),
      avatar_no_(static_cast<std::uint8_t>(avatar.avatar_no)),
      points_(clamped(kind == Stats ? avatar.pt_basic : avatar.pt_qel)) {
  const QelTypeRow* type = gdTable::Instance()->AvatarQelType.Item(avatar.avatar_qel_type_id);
  // Without a row for the type, curve_ keeps its -1. Stats take the normal grade in any case,
  // while Qel rows take theirs from the type.
  if (type) curve_ = kind == Stats ? type->base_alc_pt_type : type->qel_alc_pt_type;
  for (int row = 0; row < RowCount; ++row)
    rows_[row] = kind == Stats ? Row{.start = avatar.inc_basic_status.*plannedStats[row].start,
                                     .grade = Table::eM_AvatarQelTypePointType::eNormal}
                               : Row{.start = avatar.inc_qel_status_lv.*plannedQel[row].start,
                                     .grade = column(type, plannedQel[row].grade)};
}

bool GrowthPlan::isEmpty() const { return std::ranges::none_of(rows_, &Row::planned); }

std::uint32_t GrowthPlan::nextPrice(int row) const {
  const Row& it = rows_[row];
  // A step is priced by the value it leads to: from 19, the price is that of 20. Adding 1ll makes
  // the sum 64 bits wide, so it can't overflow before it is clamped.
  return it.grows() ? rules::pointPrice(*gdTable::Instance(), curve_, clamped(it.value() + 1ll), it.grade)
                    : 0;
}

bool GrowthPlan::canRaise(int row) const {
  const int cap = kind_ == Stats ? 999 : 99;
  // grows() has to be asked here, too: nextPrice is 0 for a row that can't grow, and that would
  // always be affordable. A stat of 998 can still take one step, to 999.
  return rows_[row].grows() && rows_[row].value() < cap && nextPrice(row) <= points_;
}

bool GrowthPlan::raise(int row) {
  if (!canRaise(row)) return false;
  // Paid before the count goes up, since nextPrice looks one step above the current value.
  points_ -= nextPrice(row);
  ++rows_[row].planned;
  return true;
}

bool GrowthPlan::lower(int row) {
  if (rows_[row].planned == 0) return false;
  // The other way round than in raise: once the step is gone, nextPrice is again what it cost.
  // With steps at 1 and then 2, lowering once gives back the 2.
  --rows_[row].planned;
  points_ += nextPrice(row);
  return true;
}

void GrowthPlan::reset() {
  // Step by step, because each step may have had another price.
  for (int row = 0; row < RowCount; ++row)
    while (lower(row)) continue;
}

Task<bool> GrowthPlan::commit() const {
  const auto filled = [this](auto request, const auto& table) {
    request.avatar_no = avatar_no_;
    // The fields carry the steps to add and not the new values.
    for (int row = 0; row < RowCount; ++row) request.*table[row].field = rows_[row].planned;
    return request;
  };
  // The request is filled before this returns, so the task no longer needs the plan.
  return kind_ == Stats ? askForGrowth<netSeqAvatarStatusgrowth>(filled(StatsRequest(), plannedStats))
                        : askForGrowth<netSeqAvatarQellvgrowth>(filled(QelRequest(), plannedQel));
}
