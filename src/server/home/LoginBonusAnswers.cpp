/*
 * Gives a player the bonuses of a day, with all progress kept in the player's `Logins` record.
 * BaseDate clears the flags the reply shows and asks whether the day of the last bonus is over. If
 * so, loginBonus raises the login count, posts the daily gift and passes the special and the
 * return campaigns through the same template. The date of the bonus is written last, since the
 * absence is measured from the old one.
 */
#include "server/home/LoginBonusAnswers.h"

#include "protocol/Account.h"
#include "protocol/Home.h"
#include "protocol/Master.h"
#include "server/Periods.h"
#include "server/Rewards.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_LoginBonus.h"

namespace server {

NUMBER(bsNetResCommonULoginbonusSP, sp_loginbonus_id)
NUMBER(bsNetResCommonULoginbonusCB, cb_loginbonus_id)

namespace {

struct Comeback {
  std::uint16_t comeback_days = 14;  // after so many, somebody has come back
  RECORD(Comeback, comeback_days)
};

// The campaigns of a kind that run for the player: each day brings the next of its rewards.
template <class Log, class Id, class Campaigns, class Rewards>
void campaigns(Call& call, std::vector<Log>& logs, const Campaigns& all, Id Campaigns::Param::*id,
               const Rewards& rewards, Id Rewards::Param::*link, bool begins) {
  // Logs go when their campaign has ended or is no longer in the tables, so the list sent to the
  // player holds running campaigns only.
  std::erase_if(logs, [&](const Log& log) {
    const auto* campaign = all.Item(log.*number<Log>);
    return !campaign || !isOn(campaign->op_date, campaign->ed_date, call.now);
  });
  for (const auto& campaign : all) {
    if (!isOn(campaign.op_date, campaign.ed_date, call.now)) continue;
    std::vector<const typename Rewards::Param*> days;
    for (const auto& reward : rewards)
      if (reward.*link == campaign.*id) days.push_back(&reward);

    Log* log = find(logs, campaign.*id);
    // A return campaign may begin only on the day of the return. On the days after, `begins` is
    // false and the log found here carries it on.
    if (!log && begins) {
      log = &logs.emplace_back();
      log->*number<Log> = campaign.*id;
    }
    if (!log || log->login_cnt >= days.size()) continue;
    // The count before the increase is the index: at 0 the first reward is posted and the count
    // becomes 1. The check above keeps it below the number of rewards.
    const auto& reward = *days[log->login_cnt++];
    log->login_flag = true;
    post(call, rewardOf(reward), reward.box_message);
  }
}

void loginBonus(Call& call) {
  Logins& logins = call.own<Logins>();
  ++logins.login_cnt;
  std::vector<const Table::M_LoginBonus::Param*> open;
  for (const auto& row : call.tables.LoginBonus)
    if (isOn(row.op_date, row.ed_date, call.now)) open.push_back(&row);
  if (!open.empty()) {
    // Goes round the rows open today. With three of them, login 4 gives (4 - 1) % 3 = 0 and so the
    // first row.
    const auto& row = *open[(logins.login_cnt - 1) % open.size()];
    logins.loginbonus_id = row.loginbonus_id;
    logins.login_flag = true;
    post(call, {.type = Table::eID_ResourceCategory::eDia, .num = row.num}, row.box_message);
  }

  // The empty date of a player without any bonus must not pass for a long absence. With the
  // default of 14, the fifteenth day is the first that counts.
  const bool away = logins.last_bonus_date != DateTime{} &&
                    dayOf(call.now) - dayOf(logins.last_bonus_date) > call.content<Comeback>().comeback_days;
  campaigns(call, logins.u_loginbonus_sp, call.tables.LoginBonusSP,
            &Table::M_LoginBonusSP::Param::sp_loginbonus_id, call.tables.LoginBonusSPReward,
            &Table::M_LoginBonusSPReward::Param::sp_loginbonus_id, true);
  // Must happen before the call below. A log left from an earlier return with two gifts had would
  // otherwise go on with the third, or bring nothing if it was used up.
  if (away) logins.u_loginbonus_cb.clear();  // each return has its days
  campaigns(call, logins.u_loginbonus_cb, call.tables.LoginBonusCB,
            &Table::M_LoginBonusCB::Param::cb_loginbonus_id, call.tables.LoginBonusCBReward,
            &Table::M_LoginBonusCBReward::Param::cb_loginbonus_id, away);
}

}  // namespace

ANSWER(BaseDate) {
  Logins& logins = call.own<Logins>();
  call.everything = true;
  call.player.last_login_date = call.now;  // a game that is never closed doesn't log in anew
  // Cleared even when no bonus follows, as the flags stand for this request and not for the day.
  logins.login_flag = false;
  for (auto& log : logins.u_loginbonus_sp) log.login_flag = false;
  for (auto& log : logins.u_loginbonus_cb) log.login_flag = false;
  // The game tells of a bonus only after the first tutorial, and then asks once more.
  if (call.player.tutorial_init < PlayerTutorialRequestBody::FirstTutorialLastStep) return;
  if (!isOver(Period::Daily, logins.last_bonus_date, call.now)) return;
  loginBonus(call);
  logins.last_bonus_date = call.now;
}

}  // namespace server
