#include "data/gdGiftBox.h"

void gdUserDataGiftBox::SetBox(const OptionalList<bsNetResCommonGiftBox>& records) {
  refill(Box, records);
  std::stable_sort(Box.begin(), Box.end(), [](auto& a, auto& b) { return a.in_date > b.in_date; });
}

void gdUserDataGiftBox::DeleteBox(std::uint64_t box_no) {
  const auto gift =
      std::find_if(Box.begin(), Box.end(), [&](const gdGiftBox& g) { return g.box_no == box_no; });
  if (gift != Box.end()) Box.erase(gift);
}
