/*
 * Turns a reward or a heading into a line ready to be shown, with its texts and icon already
 * looked up.
 */
#include "game/missions/rewards/ResultAwardInfo.h"

#include "entities/gdValues.h"
#include "game/Screens.h"
#include "ui/common/RewardCategory.h"

namespace {

using namespace RewardCategory;

// Currencies have fixed rows, so their value is ignored: Dovin with 0 gives 2, while item 201
// stays 201.
std::uint32_t GetKey(std::uint8_t category, std::uint32_t value) {
  switch (category) {
    case RC_Diamond:
      return 1;
    case RC_Dovin:
      return 2;
    case RC_Coin:
      return 3;
    case RC_Ticket:
      return 4;
    default:
      return value;
  }
}

}  // namespace

ResultAwardInfo ResultAwardInfo::reward(std::uint8_t category, std::uint32_t value, std::uint32_t num,
                                        bool already) {
  return {.Type = category == RC_Dovin ? AType_Dovin : AType_Item,
          .Num = num,
          .Title = GetName(category, value, -1),
          .Icon = GetIconResourceId(category, value),
          .Already = already,
          .Category = category,
          .Key = GetKey(category, value)};
}

ResultAwardInfo ResultAwardInfo::title(std::string text, bool already) {
  return {.Title = std::move(text), .Body = already ? gdTable::GetString(Text::SRESULT_AlreadyAward) : ""};
}

ResultAwardInfo ResultAwardInfo::rankTitle(int rank, bool already) {
  // The texts must follow each other from S downwards: S takes the first, A the second, C the
  // fourth.
  return title(gdTable::GetString(Text::SRESULT_SRank + (EMissionClearRank::eRankS - rank)), already);
}
