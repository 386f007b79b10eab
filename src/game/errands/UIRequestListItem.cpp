/*
 * Shows one errand as open, about to start, running or ended, and keeps its countdown going.
 * SetReqId copies the entry and chooses the first face; from then on OnUpdate rewrites a running
 * row from the server's time until it turns to ended and tells its owner. Each change of face goes
 * through showFace, which switches the labels, icons and buttons together.
 */
#include "game/errands/UIRequestListItem.h"

#include "app/bsServerTime.h"
#include "engine/base/Log.h"
#include "game/Screens.h"
#include "game/errands/UIRequestDialogReward.h"
#include "tables/rows/M_Request.h"
#include "ui/common/RewardCategory.h"

UIRequestListItem::UIRequestListItem() {
  _completed.bind(this, "requests_stats/completed");
  _in_progress.bind(this, "requests_stats/in_progress");
  _character_icon_accept.bind(this, "character_icon_accept");
  _character_icon_progress.bind(this, "character_icon_progress");
  _icon.bind(this, "character_icon_progress/icon/ic");
  _request_title_value.bind(this, "request_title_value");
  _request_title_value_2.bind(this, "request_title_value_2");
  _bg_img.bind(this, "bg_img");
  _btn_reward.bind(this, "btn_reward_detail");
  _btn_00.bind(this, "btn_00", ifThere);
  _btn_01.bind(this, "btn_01", ifThere);
  _btn_02.bind(this, "btn_02", ifThere);
  _need_time_label.bind(this, "quest_time/need_time_label");
  _remaining_time_label.bind(this, "quest_time/remaining_time_label");
  _time_hours.bind(this, "quest_time/time_value/time_hours");
  _time_minutes.bind(this, "quest_time/time_value/time_minutes");
  _time_seconds.bind(this, "quest_time/time_value/time_seconds");
}

void UIRequestListItem::OnAwake() {
  // The callbacks read the entry when they are tapped, so a row that has been given another errand
  // needs no new ones.
  _btn_reward->SetCallback(
      [this] { UIRequestDialogReward::Open(UIRequestDialogReward::ITEM, _inf._request_id); });
  // The three handlers are called without a check, and an empty std::function throws, so the owner
  // has to set the one for each button that can be tapped.
  _btn_00->SetCallback([this] { OnButtonJoin(_inf); });
  _btn_01->SetCallback([this] { OnButtonCancel(_inf); });
  _btn_02->SetCallback([this] { OnButtonComplete(_inf); });
}

void UIRequestListItem::SetReqId(const CRequestInf& entry, std::uint16_t unit_id) {
  _inf = entry;
  // Set before the lookup, so that a row given an unknown errand does not go on counting down for
  // the previous one.
  face_ = Open;
  const auto* errand = gdTable::Instance()->Request.Item(entry._request_id);
  if (!errand) return Log::warning("request_id warning(2)");
  _request_title_value->setText(errand->name);
  _request_title_value_2->setText(errand->description);
  ShowPicture(_bg_img, errand->background);
  // The companion already on the errand goes before the one passed in. With neither, the old
  // picture stays but is hidden by the open face.
  if (const std::uint16_t who = entry._unit_id ? entry._unit_id : unit_id)
    ShowPicture(_icon, RewardCategory::GetIconResourceId(RewardKind::eUnit, who));

  if (entry._unit_id) return UpdateTime();
  showFace(unit_id ? Chosen : Open);
  // Nobody is on it yet, so the time is the full length of the errand and stands still: 5400
  // seconds read 01:30:00.
  UpdateTimeSpan(TimeSpan::seconds(errand->need_second));
}

void UIRequestListItem::OnUpdate() {
  // Only a running row is rewritten, and only when more than a second has passed since the last
  // time.
  if (face_ != Running || bsServerTime::get().GetDataTimeNow() - _count <= TimeSpan::seconds(1)) return;
  UpdateTime();
  // The face has just left Running, so the next update returns early and the owner is told once.
  // An errand that had already ended when it was set is not reported.
  if (face_ == Ended && OnEnded) OnEnded();
}

void UIRequestListItem::showFace(Face face) {
  // The columns are indexed by Face, so their order has to match that of the enum.
  const struct {
    Ref<SceneObject> part;
    bool isShown[4];  // open, chosen, running, ended
  } faces[] = {
      {_character_icon_accept, {true, false, false, false}},
      {_character_icon_progress, {false, true, true, true}},
      {_need_time_label, {true, true, false, false}},
      {_remaining_time_label, {false, false, true, true}},
      {_in_progress, {false, false, true, false}},
      {_completed, {false, false, false, true}},
      {_btn_00->object(), {true, true, false, false}},
      {_btn_01->object(), {false, false, true, false}},
      {_btn_02->object(), {false, false, false, true}},
  };
  face_ = face;
  for (const auto& [part, isShown] : faces) part->setActive(isShown[face]);
}

void UIRequestListItem::UpdateTime() {
  // One reading serves both the state and the difference, so the time left cannot be negative
  // while the errand counts as running.
  _count = bsServerTime::get().GetDataTimeNow();
  const bool runs = _inf.StateAt(_count) == CRequestInf::PROGRESS;
  showFace(runs ? Running : Ended);
  UpdateTimeSpan(runs ? _inf._ed_datetime - _count : TimeSpan{});
}

// Whole days are not shown.
void UIRequestListItem::UpdateTimeSpan(TimeSpan span) {
  // Fractions of a second are cut off. 90061 seconds are a day, an hour, a minute and a second,
  // and read 01:01:01; exactly one day reads 00:00:00.
  const std::int64_t seconds = span.ticks / TimeSpan::seconds(1).ticks;
  _time_hours->setText(formatText("{0:D2}", seconds / 3600 % 24));
  _time_minutes->setText(formatText("{0:D2}", seconds / 60 % 60));
  _time_seconds->setText(formatText("{0:D2}", seconds % 60));
}
