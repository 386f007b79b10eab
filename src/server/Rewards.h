#pragma once
#include "server/Call.h"

namespace server {

// Gives the player what a reward says. False, and nothing is given, when there is no room for it.
bool give(Call& call, const bsNetResCommonReward& reward);
// Whether the tables have what it names: for the checks of content.
bool canBeGiven(const gdTable& tables, const bsNetResCommonReward& reward);
// Puts it into the player's gift box.
void post(Call& call, const bsNetResCommonReward& reward, const std::string& message);
// Into the player's hands, or into the gift box when there is no room.
void giveOrPost(Call& call, const bsNetResCommonReward& reward, const std::string& message);

// More of what is held in piles. Unlike `give`, it counts as no gain.
template <class T>
void addTo(std::vector<T>& list, std::uint16_t id, std::uint32_t num) {
  T* held = find(list, id);
  if (!held) {
    held = &list.emplace_back();
    held->*number<T> = id;
  }
  held->num += num;
}

// Of a row of any table with rewards.
bsNetResCommonReward rewardOf(const auto& row) {
  return {.type = row.type,
          .value = row.value,
          .num = row.num,
          .param_lv = row.param_lv,
          .param_awake = row.param_awake,
          .param_friendly = row.param_friendly,
          .param_rank = row.param_rank};
}

void setRank(Call& call, std::uint32_t player_rank);  // with the limits that go with it
void addPlayerExp(Call& call, std::uint32_t exp);

// A card that was played is gone; its party takes the next one of its kind.
void playCard(Call& call, std::uint16_t& carried);

}  // namespace server
