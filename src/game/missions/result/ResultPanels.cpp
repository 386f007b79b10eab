/*
 * Fills the panels of the result's first page from srUnitInfoBase records and animates the
 * closeness gauge. A party panel hands one record on to its icon, name and gauges. The closeness
 * gauge then runs by itself: StartCountUp arms a counter, OnUpdate draws its value frame by frame,
 * and SetFinalForm jumps to the end. Show must come first, because it sets the maximum and the
 * starting points.
 */
#include "game/missions/result/ResultPanels.h"

#include "data/gdUserDataAvatar.h"
#include "engine/base/Text.h"
#include "game/Screens.h"
#include "game/missions/result/SingleResultData.h"
#include "ui/view/UICameraHolder.h"

// ---- levels

void UISingleResultLV::Show(const srUnitInfoBase& info) {
  UILevelGauge::Show(info.Rank.Level, info.Rank.Exp, info.Rank.MaxExp);
}

UISingleResultInchip::UISingleResultInchip() { name_.bind(this, "name_value"); }

void UISingleResultInchip::Show(const srUnitInfoBase& block) {
  // A name that the cut leaves unchanged is shown whole; a longer one gets the abridgement text
  // behind its first part.
  const std::string name = cutUtf16(block.Name, 4);
  name_->setText(name == block.Name ? name : name + gdTable::GetString(Text::GIFTBOX_Abridgement));
  // The class is named because this Show hides the inherited one and would otherwise call itself
  // without end.
  UISingleResultLV::Show(block);
}

UISingleResultPlayerInfo::UISingleResultPlayerInfo() {
  pl_name_.bind(this, "name_value");
  lv_.bind(this, "rank_value");
  gage_.bind(this, "rank_gage");
  pl_score_.bind(this, "score/score_value");
}

// ---- closeness

UISingleResultIntimacy::UISingleResultIntimacy() {
  lv_.bind(this, "value");
  gage_.bind(this, "gage");
  gotIcon_.bind(this, "hirameki_direction/item/direction/icon/ic");
  tm_.bind(this, "");
}

void UISingleResultIntimacy::Show(const srUnitInfoBase& unit) {
  // The maximum goes first, since show() divides by it.
  max_ = unit.friendly_max;
  show(counter_.StartCount = unit.friendly);
}

void UISingleResultIntimacy::StartCountUp(std::uint32_t gain, float seconds) {
  // The new counter starts from the points now shown, and WasMax() later compares that start with
  // the maximum.
  counter_ = {.PeriodTime = seconds, .StartCount = now_, .Count = gain};
  counter_.SetStartTime(0);
}

void UISingleResultIntimacy::OnUpdate() {
  if (!IsCountUp()) return;
  // Compared before and after the step, so the effect plays once, on the frame that fills the
  // gauge. With a maximum of 1000, going from 990 to 1005 triggers it and going from 1005 to 1010
  // doesn't.
  const bool wasFull = now_ >= max_;
  show(counter_.GetCount());
  if (!wasFull && now_ >= max_) tm_->playOnce(FullCharge);
}

void UISingleResultIntimacy::SetFinalForm() {
  // This stops OnUpdate, so a skipped count doesn't play FullCharge. StartCount stays, and
  // WasMax() still works.
  counter_.IsFinish = true;
  show(counter_.GetCountAll());
}

void UISingleResultIntimacy::show(std::uint64_t points) {
  now_ = points;
  // Points may exceed the maximum, so the share stops at 1. The label cuts decimals off: 996 of
  // 1000 points read 99.
  const float part = std::min(1.f, static_cast<float>(now_) / static_cast<float>(max_));
  lv_->setText(std::to_string(static_cast<int>(part * 100)));
  gage_->setValue(part);
}

void UISingleResultIntimacy::StartIntimacyMax() {
  // The sound is for a full gauge, even one that was full before; the animation is for one filled
  // by this count.
  if (now_ >= max_) gsSound::PlaySE(SE::SE_FRIENDLY_MAX);
  if (WasMax()) tm_->playOnce(LevelUp);
}

void UISingleResultIntimacy::SetHirameki(int gear) { tm_->playOnce(Hirameki_G1 + gear); }

void UISingleResultIntimacy::EndHirameki(const srUnitInfoBase& unit) {
  // Undone in the reverse order of playing, so the first gear's starting values are set last and
  // remain where the groups share a property.
  for (const int group : {Hirameki_G3, Hirameki_G2, Hirameki_G1}) {
    tm_->each(group, [](Tween& tween) { tween.stop(); });
    tm_->ForceInitValue(group);
  }
  if (unit.HiramekiType != unit.HTE_Success) return;
  ShowPicture(gotIcon_, unit.HiramekiIcon);
  tm_->playOnce(Hirameki_GetIcon);
}

// ---- the party

UISingleResultAvatarInfo::UISingleResultAvatarInfo() {
  avIcon_.bind(this, "icon/ic");
  avName_.bind(this, "name_value");
  avLv_.bind(this, "lv");
}

void UISingleResultAvatarInfo::OnAwake() { addNumbered(*object(), "inchip_{0:D2}", inchips_); }

void UISingleResultAvatarInfo::Show(const srUnitInfoBase& avatar) {
  // Without a matching avatar the icon is left as it is, while name and level are still shown.
  if (const gdAvatar* look = gdUserData::Avatar().GetAvatar(avatar.Id))
    UICameraHolder::Instance()->RequestIcon(avIcon_, *look);
  avName_->setText(avatar.Name);
  avLv_->Show(avatar);
}

UISingleResultCharaInfo::UISingleResultCharaInfo() {
  charaIcon_.bind(this, "icon/ic");
  charaName_.bind(this, "name_value");
  charaLv_.bind(this, "lv");
  charaIntimacy_.bind(this, "intimacy");
}

void UISingleResultCharaInfo::Show(const srUnitInfoBase& unit) {
  ShowPicture(charaIcon_, unit.Icon_res);
  charaName_->setText(unit.Name);
  charaLv_->Show(unit);
  charaIntimacy_->Show(unit);
}
