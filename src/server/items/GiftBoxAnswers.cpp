/*
 * Keeps the player's gift box: post puts gifts in, receive takes one out and records it in a short
 * history, and BoxGet does so for a list of numbers. Gift numbers and the box's hash come from the
 * same counter, `last_no`. Count and hash are stored, so boxChanged has to follow each change of
 * `u_box`.
 */
#include "server/items/GiftBoxAnswers.h"

#include "protocol/Box.h"
#include "server/Rewards.h"
#include "tables/ids/Values.h"

namespace server {
namespace {

struct WelcomeGifts {
  std::vector<bsNetResCommonGiftBox> u_box;
  RECORD(WelcomeGifts, u_box)
};

struct GiftHistory {
  static constexpr const char* kind = "gift history";
  static constexpr std::size_t longest = 20;
  std::vector<bsNetResCommonGiftBoxHistory> u_box_history;  // the newest first
  RECORD(GiftHistory, u_box_history)
};

}  // namespace

void boxChanged(Call& call) {
  GiftBox& box = call.own<GiftBox>();
  box.box_count = static_cast<std::uint16_t>(box.u_box.size());
  // A fresh number makes a hash this player's box hasn't had. One post takes two: from 7, the gift
  // becomes 8 and the hash "9".
  box.box_hash = std::to_string(++call.player.last_no);
}

void post(Call& call, const bsNetResCommonReward& reward, const std::string& message) {
  using Kind = Table::eID_ResourceCategory;
  // The list of the box on which a gift stands: 1 items, 2 companions, 3 all others.
  const bool item = reward.type == Kind::eSpCard || reward.type == Kind::eItem || reward.type == Kind::eCode;
  bsNetResCommonGiftBox gift;
  static_cast<bsNetResCommonReward&>(gift) = reward;
  gift.box_no = ++call.player.last_no;
  gift.in_date = call.now;
  gift.category = reward.type == Kind::eUnit ? 2 : item ? 1 : 3;
  gift.box_message = message;
  call.own<GiftBox>().u_box.push_back(std::move(gift));
  boxChanged(call);
}

bool receive(Call& call, std::uint64_t box_no) {
  auto& gifts = call.own<GiftBox>().u_box;
  const auto* waiting = find(gifts, box_no);
  if (!waiting) return false;
  const bsNetResCommonGiftBox gift = *waiting;  // giving it may post another
  // A gift that can't be given stays in the box and leaves no trace in the history.
  if (!give(call, gift)) return false;
  // Removed by number, because a gift posted meanwhile may have moved the list's elements and left
  // `waiting` dangling.
  remove(gifts, box_no);

  auto& history = call.own<GiftHistory>().u_box_history;
  history.insert(history.begin(), {gift, box_no, call.now, gift.category, gift.box_message});
  // One is added at a time, so dropping one is enough: the 21st pushes out the oldest.
  if (history.size() > GiftHistory::longest) history.pop_back();
  return true;
}

ON_NEW_PLAYER {
  for (const auto& gift : call.content<WelcomeGifts>().u_box) post(call, gift, gift.box_message);
}

ANSWER(BoxList) { call.everything = true; }

ANSWER(BoxHistory) { body.u_box_history = call.own<GiftHistory>().u_box_history; }

ANSWER(BoxGet) {
  body.get_box_no_list.emplace();
  for (const std::uint64_t box_no : sent.box_no_list)
    if (receive(call, box_no)) body.get_box_no_list->push_back(box_no);
  // receive leaves count and hash alone, so they are renewed once for the whole list.
  boxChanged(call);
}

}  // namespace server
