#include "game/missions/result/ResultPanels.h"

#include "engine/base/Text.h"
#include "entities/gdAvatar.h"
#include "game/Screens.h"
#include "game/missions/result/SingleResultData.h"
#include "ui/view/UICameraHolder.h"

// ---- levels

void UISingleResultLV::Show(const srUnitInfoBase& info) {
  UILevelGauge::Show(info.Rank.Level, info.Rank.Exp, info.Rank.MaxExp);
}

const Bindings& UISingleResultInchip::GetInitialData() const {
  static const Bindings all{Bind::below("", UILevelGauge::GetInitialData()),
                            Bind::get("name_value", &UISingleResultInchip::name_)};
  return all;
}

void UISingleResultInchip::Show(const srUnitInfoBase& block) {
  const std::string name = cutUtf16(block.Name, 4);
  name_->setText(name == block.Name ? name : name + gdTable::GetString(Text::GIFTBOX_Abridgement));
  UISingleResultLV::Show(block);
}

const Bindings& UISingleResultPlayerInfo::GetInitialData() const {
  using Self = UISingleResultPlayerInfo;
  static const Bindings all{
      Bind::get("name_value", &Self::pl_name_),
      Bind::get("rank_value", &Self::lv_),
      Bind::get("rank_gage", &Self::gage_),
      Bind::get("score/score_value", &Self::pl_score_),
  };
  return all;
}

// ---- closeness

const Bindings& UISingleResultIntimacy::GetInitialData() const {
  using Self = UISingleResultIntimacy;
  static const Bindings all{
      Bind::get("value", &Self::lv_),
      Bind::get("gage", &Self::gage_),
      Bind::get("hirameki_direction/item/direction/icon/ic", &Self::gotIcon_),
      Bind::add("", &Self::tm_),
  };
  return all;
}

void UISingleResultIntimacy::Show(const srUnitInfoBase& unit) {
  max_ = unit.friendly_max;
  show(counter_.StartCount = unit.friendly);
}

void UISingleResultIntimacy::StartCountUp(std::uint32_t gain, float seconds) {
  counter_ = {.PeriodTime = seconds, .StartCount = now_, .Count = gain};
  counter_.SetStartTime(0);
}

void UISingleResultIntimacy::OnUpdate() {
  if (!IsCountUp()) return;
  const bool wasFull = now_ >= max_;
  show(counter_.GetCount());
  if (!wasFull && now_ >= max_) tm_->playOnce(FullCharge);
}

void UISingleResultIntimacy::SetFinalForm() {
  counter_.IsFinish = true;
  show(counter_.GetCountAll());
}

void UISingleResultIntimacy::show(std::uint64_t points) {
  now_ = points;
  const float part = std::min(1.f, static_cast<float>(now_) / static_cast<float>(max_));
  lv_->setText(std::to_string(static_cast<int>(part * 100)));
  gage_->setValue(part);
}

void UISingleResultIntimacy::StartIntimacyMax() {
  if (now_ >= max_) gsSound::PlaySE(SE::SE_FRIENDLY_MAX);
  if (WasMax()) tm_->playOnce(LevelUp);
}

void UISingleResultIntimacy::SetHirameki(int gear) { tm_->playOnce(Hirameki_G1 + gear); }

void UISingleResultIntimacy::EndHirameki(const srUnitInfoBase& unit) {
  for (const int group : {Hirameki_G3, Hirameki_G2, Hirameki_G1}) {
    tm_->each(group, [](Tween& tween) { tween.stop(); });
    tm_->ForceInitValue(group);
  }
  if (unit.HiramekiType != unit.HTE_Success) return;
  ShowPicture(gotIcon_, unit.HiramekiIcon);
  tm_->playOnce(Hirameki_GetIcon);
}

// ---- the party

const Bindings& UISingleResultAvatarInfo::GetInitialData() const {
  using Self = UISingleResultAvatarInfo;
  static const Bindings all{
      Bind::get("icon/ic", &Self::avIcon_),
      Bind::get("name_value", &Self::avName_),
      Bind::add("lv", &Self::avLv_),
  };
  return all;
}

void UISingleResultAvatarInfo::OnAwake() { addNumbered(*object(), "inchip_{0:D2}", inchips_); }

void UISingleResultAvatarInfo::Show(const srUnitInfoBase& avatar) {
  if (const gdAvatar* look = gdUserData::Avatar().GetAvatar(avatar.Id))
    UICameraHolder::Instance()->RequestIcon(avIcon_, *look);
  avName_->setText(avatar.Name);
  avLv_->Show(avatar);
}

const Bindings& UISingleResultCharaInfo::GetInitialData() const {
  using Self = UISingleResultCharaInfo;
  static const Bindings all{
      Bind::get("icon/ic", &Self::charaIcon_),
      Bind::get("name_value", &Self::charaName_),
      Bind::add("lv", &Self::charaLv_),
      Bind::add("intimacy", &Self::charaIntimacy_),
  };
  return all;
}

void UISingleResultCharaInfo::Show(const srUnitInfoBase& unit) {
  ShowPicture(charaIcon_, unit.Icon_res);
  charaName_->setText(unit.Name);
  charaLv_->Show(unit);
  charaIntimacy_->Show(unit);
}
