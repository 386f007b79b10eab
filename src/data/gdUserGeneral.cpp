/*
 * Takes what the server's replies say about the player's account into the user data, and works out
 * how many points the player has at this moment. A reply's status is stored whole together with
 * its arrival time, and StaminaNow and BpNow count forward from that pair on each call without
 * writing anything back. The RECEIVED handlers pass fields of the reply, or of the request that
 * was sent, to gdUserData. The write overload works the other way, adjusting a registration before
 * it goes out.
 */
#include "data/gdUserGeneral.h"

#include "app/StringExtensions.h"
#include "app/bsServerTime.h"
#include "data/Received.h"
#include "data/gdHome.h"
#include "data/gdOutGame.h"
#include "data/gdRequest.h"
#include "data/gdUserData.h"
#include "engine/base/Clock.h"
#include "protocol/Account.h"
#include "protocol/Home.h"
#include "protocol/Session.h"
#include "rules/Errands.h"
#include "rules/Recovery.h"
#include "tables/gdTable.h"

void gdUserGeneral::SetPlayerName(const std::string& name) {
  name_ = StringExtensions::SanitizeBBCode(name, true);
  onUserNameChanged();
}

void gdUserGeneral::UpdateStatus(const std::optional<bsNetResCommonStatus>& u_status) {
  // A reply without a status keeps the old figures and their old time, so recovery goes on
  // counting from there.
  if (!u_status) return;
  status_ = *u_status;
  // Must change together with status_: recover measures elapsed time from here, so a stale time
  // would count the same recovery twice.
  updated_ = bsServerTime::get().GetDataTimeNow();
  // Listeners rely on this order. Points are told of even when they are the same: they had come back
  // meanwhile.
  for (const Event<>* changed :
       {&onRankChanged, &onExpChanged, &onStoneFreeChanged, &onStonePurchaseChanged, &onDovinChanged,
        &onStaminaMaxChanged, &onStaminaChanged, &onStaminaNextRecoveryTimeChanged, &onStaminaOverChanged,
        &onEventPtMaxChanged, &onEventPtChanged, &onBpNextRecoveryTimeChanged, &onEventPtOverChanged})
    (*changed)();
}

// The points of the last reply, and those that have come since.
template <class TimeOf>
gdUserGeneral::Points gdUserGeneral::recover(std::uint32_t count, std::uint32_t max, double next,
                                             TimeOf timeOf) const {
  const double seconds = (bsServerTime::get().GetDataTimeNow() - updated_).totalSeconds();
  const rules::Points points = rules::recovered({count, max, next}, seconds, timeOf);
  return {points.now, points.max, points.next};
}

gdUserGeneral::Points gdUserGeneral::StaminaNow() const {
  // Points above the maximum are held separately, so 50 plus 20 over goes in as 70. Every stamina
  // point takes the same time, hence the ignored argument.
  return recover(Stamina() + StaminaOver(), StaminaMax(), StaminaNextRecoveryTime(),
                 [this](std::uint32_t) { return StaminaRecoveryTime(); });
}

gdUserGeneral::Points gdUserGeneral::BpNow() const {
  return recover(Bp() + BpOver(), BpMax(), BpNextRecoveryTime(),
                 rules::bpSteps(*gdTable::Instance(), BpRecoveryStepGrpId()));
}

void gdUserGeneral::UpdateLoin(const BaseDateResultProtocol& reply) {
  const auto& body = reply.body;
  Login = {body.loginbonus_id, body.login_cnt, body.login_flag};
  // An absent list leaves the log alone, while a present but empty one clears it.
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

// ---- an account begins

// The day on which the game was started, by Japan's clocks.
static void write(RegistRequestBody sent, bsJsonForm& form) {
  const Clock& clock = Clock::get();
  // Rounded because the two clock readings may fall slightly apart.
  const auto zone = std::llround((clock.localTime() - clock.universalTime()).totalMinutes());
  // Local time goes to UTC, then to Japan's. At UTC-5 the zone is -300, so 20:00 becomes 01:00 the
  // next day, then 10:00.
  sent.regist_date = sent.regist_date - TimeSpan::minutes(zone) + TimeSpan::hours(9);
  receiving::write(sent, form);
}
RECEIVED(Regist) {}

RECEIVED(SaveDataChange) {}
RECEIVED(SaveDataContinueSelect) {}
RECEIVED(SaveDataPlayerSelect) {}
RECEIVED(TransferConfirm) {}
RECEIVED(TransferInput) {}

// ---- and goes on

RECEIVED(BaseDate, UpdateBaseDate) {
  gdUserData::Home().UpdateBox(reply.body.box_hash, reply.body.box_count);
  gdUserData::General().UpdateLoin(reply);
  gdOutGame& state = *gdOutGame::Instance();
  state.NormalLogin = state.SpecialLogin = state.ComebackLogin = false;
  gdUserData::General().UpdateStatus(reply.body.u_status);
  rules::shortenErrands(gdUserData::Request().Request, *gdTable::Instance(),
                        bsServerTime::get().GetDataTimeNow());
}

// The name is taken from the request, not the reply.
RECEIVED(PlayerName, UpdatePlayerName) { gdUserData::General().SetPlayerName(sent.player_name); }
RECEIVED(PlayerPlay, UpdatePlayerPlay) {
  if (reply.body.u_play_main) gdUserData::General().PlayMain = *reply.body.u_play_main;
}
RECEIVED(PlayerStatus, UpdatePlayerStatus) {
  gdUserData::General().SetTimeGroup(sent.time_grp);
  gdUserData::General().SetAvatarRange(sent.open_range);
}
RECEIVED(PlayerTutorial, UpdatePlayerTutorial) {
  gdUserData::General().UpdateTutorial(sent.tutorial_init, sent.tutorial_scene, sent.tutorial_step);
}
RECEIVED(TransferPublish, UpdateGiftTransferPublish) {
  gdUserData::General().TransferCode = reply.body.transfer_code;
}
