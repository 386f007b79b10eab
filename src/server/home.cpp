/*
 * Serves master data, the start of a day, the idle poll of the home screen, news and the gift box,
 * all on the state in `call.player`. BaseDate clears the marks of the last bonus and, at most once
 * for a day, runs loginBonus. That posts the daily gift and then the next gift of both kinds of
 * campaign. BoxGet later hands out what the box holds.
 */
#include "protocol/Home.h"

#include "protocol/Account.h"
#include "protocol/Box.h"
#include "protocol/Master.h"
#include "server/Rewards.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_LoginBonus.h"

// The master data, the day, and what the home screen asks for.
namespace server {
namespace {

// The campaigns of a kind that run for the player: each day brings the next of its rewards.
template <class Log, class Id, class Campaigns, class Rewards>
void campaigns(Call& call, std::vector<Log>& logs, const Campaigns& all, Id Campaigns::Param::*id,
               const Rewards& rewards, Id Rewards::Param::*link, bool begins) {
  // The log of a campaign that has ended or left the tables is dropped. Should the same campaign
  // run again later, its count starts from zero.
  std::erase_if(logs, [&](const Log& log) {
    const auto* campaign = all.Item(log.*number<Log>);
    return !campaign || !isOn(campaign->op_date, campaign->ed_date, call.now);
  });
  for (const auto& campaign : all) {
    if (!isOn(campaign.op_date, campaign.ed_date, call.now)) continue;
    // Gathers the campaign's rewards in table order, so the position in `days` is the number of
    // gifts already had. With `login_cnt` at 1 the second reward is next, and the count becomes 2.
    std::vector<const typename Rewards::Param*> days;
    for (const auto& reward : rewards)
      if (reward.*link == campaign.*id) days.push_back(&reward);

    Log* log = find(logs, campaign.*id);
    // `begins` only decides whether a new log may start. A log that exists goes on even when it is
    // false.
    if (!log && begins) {
      log = &logs.emplace_back();
      log->*number<Log> = campaign.*id;
    }
    // Also ends a campaign that has no rewards, as 0 >= 0. The flag is left as it is, so nothing
    // is announced on a day without a gift.
    if (!log || log->login_cnt >= days.size()) continue;
    const auto& reward = *days[log->login_cnt++];
    log->login_flag = true;
    post(call, rewardOf(reward), reward.box_message);
  }
}

void loginBonus(Call& call) {
  Player& player = call.player;
  ++player.login_cnt;
  std::vector<const Table::M_LoginBonus::Param*> open;
  for (const auto& row : call.tables.LoginBonus)
    if (isOn(row.op_date, row.ed_date, call.now)) open.push_back(&row);
  if (!open.empty()) {
    // The open rows take turns by the number of logins. The count was raised before, hence the -
    // 1: with two rows open, the third login gives (3 - 1) % 2 = 0, the first row again.
    const auto& row = *open[(player.login_cnt - 1) % open.size()];
    player.loginbonus_id = row.loginbonus_id;
    player.login_flag = true;
    post(call, {.type = Table::eID_ResourceCategory::eDia, .num = row.num}, row.box_message);
  }

  // A player who never had a bonus has an empty date and doesn't count as back. The gap must be
  // larger than `comeback_days`: were that 14, a return after 14 days would bring nothing, one
  // after 15 would.
  const bool away = player.last_bonus_date != DateTime{} &&
                    dayOf(call.now) - dayOf(player.last_bonus_date) > call.world.content.comeback_days;
  campaigns(call, player.u_loginbonus_sp, call.tables.LoginBonusSP,
            &Table::M_LoginBonusSP::Param::sp_loginbonus_id, call.tables.LoginBonusSPReward,
            &Table::M_LoginBonusSPReward::Param::sp_loginbonus_id, true);
  campaigns(call, player.u_loginbonus_cb, call.tables.LoginBonusCB,
            &Table::M_LoginBonusCB::Param::cb_loginbonus_id, call.tables.LoginBonusCBReward,
            &Table::M_LoginBonusCBReward::Param::cb_loginbonus_id, away);
}

}  // namespace

ANSWER(Master) {
  const auto& update = call.world.update;
  if (call.master_date != update.date.text()) call.members = update.members;
  body.url_store = call.world.content.url_store;
  body.url_review = call.world.content.url_review;
  body.url_support = call.world.content.url_support;
  body.m_dlfile_info.emplace(decltype(body.m_dlfile_info)::value_type{});  // nothing to download
}

ANSWER(BaseDate) {
  Player& player = call.player;
  call.everything = true;
  // The flags are cleared before the early returns below, so that a second request on the same day
  // doesn't announce the same bonus again.
  player.login_flag = false;
  for (auto& log : player.u_loginbonus_sp) log.login_flag = false;
  for (auto& log : player.u_loginbonus_cb) log.login_flag = false;
  // The game tells of a bonus only after the first tutorial, and then asks once more.
  if (player.tutorial_init < PlayerTutorialRequestBody::FirstTutorialLastStep) return;
  if (dayOf(player.last_bonus_date) == dayOf(call.now)) return;
  loginBonus(call);
  // Has to come after loginBonus, which measures the player's absence from the old date.
  player.last_bonus_date = call.now;
}

ANSWER(BaseInterval) {
  const Content& content = call.world.content;
  body.news_count =
      static_cast<std::uint16_t>(std::ranges::count(content.m_news, true, &bsNetResCommonNews::is_new));
  body.gvg_status = BaseIntervalResultProtocol::GvGStatus_Wait;
  body.m_banner = content.m_banner;
  body.m_home_message = content.m_home_message;
}

ANSWER(NewsList) { body.m_news = call.world.content.m_news; }

ANSWER(BoxList) { call.everything = true; }

// What there is no room for stays in the box. What is gone was taken before, and the reply may have got lost.
ANSWER(BoxGet) {
  body.get_box_no_list.emplace();
  for (const std::uint64_t box_no : sent.box_no_list) {
    const auto* gift = find(call.player.u_box, box_no);
    // Only a gift that is there and can't be given is skipped. A number without a gift goes on to
    // the list, so a number sent twice is given once but listed twice.
    if (gift && !give(call, bsNetResCommonReward(*gift))) continue;
    remove(call.player.u_box, box_no);
    body.get_box_no_list->push_back(box_no);
  }
  boxChanged(call.player);
}

}  // namespace server
