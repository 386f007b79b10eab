#include "data/gdUserGeneral.h"

#include "app/StringExtensions.h"
#include "app/bsServerTime.h"
#include "protocol/Home.h"
#include "tables/gdTable.h"
#include "tables/rows/M_BpRecoveryStep.h"

void gdUserGeneral::SetPlayerName(const std::string& name) {
  name_ = StringExtensions::SanitizeBBCode(name, true);
  onUserNameChanged();
}

void gdUserGeneral::UpdateStatus(const std::optional<bsNetResCommonStatus>& u_status) {
  if (!u_status) return;
  status_ = *u_status;
  updated_ = bsServerTime::get().GetDataTimeNow();
  // Listeners rely on this order. Points are told of even when they are the same: they had come back
  // meanwhile.
  for (const Event<>* changed :
       {&onRankChanged, &onExpChanged, &onStoneFreeChanged, &onStonePurchaseChanged, &onDovinChanged,
        &onStaminaMaxChanged, &onStaminaChanged, &onStaminaNextRecoveryTimeChanged, &onStaminaOverChanged,
        &onEventPtMaxChanged, &onEventPtChanged, &onBpNextRecoveryTimeChanged, &onEventPtOverChanged})
    (*changed)();
}

// From so many points on, the first comes after `next` seconds and the others after the time that each takes;
// none when that isn't known.
template <class TimeOf>
gdUserGeneral::Points gdUserGeneral::recover(std::uint32_t count, std::uint32_t max, double next,
                                             TimeOf timeOf) const {
  double left = std::max(0., (bsServerTime::get().GetDataTimeNow() - updated_).totalSeconds());
  for (; count < max; ++count, next = 0) {
    if (next <= 0) next = timeOf(count + 1);
    if (next <= 0) break;
    if (left < next) return {count, max, next - left};
    left -= next;
  }
  return {count, max, 0};
}

gdUserGeneral::Points gdUserGeneral::StaminaNow() const {
  return recover(Stamina() + StaminaOver(), StaminaMax(), StaminaNextRecoveryTime(),
                 [this](std::uint32_t) { return StaminaRecoveryTime(); });
}

gdUserGeneral::Points gdUserGeneral::BpNow() const {
  return recover(Bp() + BpOver(), BpMax(), BpNextRecoveryTime(),
                 [this](std::uint32_t point) -> std::uint32_t {
                   for (const auto& step : gdTable::Instance()->BpRecoveryStep)
                     if (step.bp_recovery_step_grp_id == BpRecoveryStepGrpId() && step.bp_lower <= point &&
                         point <= step.bp_upper)
                       return step.recovery_time;
                   return 0;
                 });
}

void gdUserGeneral::UpdateLoin(const BaseDateResultProtocol& reply) {
  const auto& body = reply.body;
  Login = {body.loginbonus_id, body.login_cnt, body.login_flag};
  if (body.u_loginbonus_sp) {
    LoginSPLog.clear();
    for (const auto& b : *body.u_loginbonus_sp)
      LoginSPLog.push_back({b.sp_loginbonus_id, b.login_cnt, b.login_flag});
  }
  if (body.u_loginbonus_cb) {
    LoginCBLog.clear();
    for (const auto& b : *body.u_loginbonus_cb)
      LoginCBLog.push_back({b.cb_loginbonus_id, b.login_cnt, b.login_flag});
  }
}

void gdUserGeneral::Reset() {
  status_.time_grp = status_.open_range = 0;
  PlayMain = {};
}
