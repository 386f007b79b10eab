/*
 * Turns a kind of reward and its key into an icon and names. One lookup finds the table row or the
 * currency for both, and the public functions pick from its result, warn when something is missing
 * and shorten the name to make room for a number. Posts are known only to the list of errands and
 * guilds, which reads their table itself.
 */
#include "ui/common/RewardCategory.h"

#include "app/Debug.h"
#include "engine/base/Text.h"
#include "tables/ResourceId.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/ids/eStringTable.h"
#include "tables/rows/M_Code.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_EquipResSet.h"
#include "tables/rows/M_GVGRole.h"
#include "tables/rows/M_Inchip.h"
#include "tables/rows/M_Item.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_SpCard.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/M_UnitResSet.h"
#include "ui/common/cmnUtilities.h"

namespace {

using namespace RewardCategory;
using Texts = Table::eStringTable;

struct Shown {
  std::uint32_t icon = 0;
  // The order matters: `both` copies name1 when a kind gives no second name, so name1 has to be
  // set before it.
  std::string name1, name2 = {}, both = name1;
};

template <class Row>
std::optional<Shown> shown(const Row* row) {
  return row ? std::optional(Shown{row->icon, row->name}) : std::nullopt;
}

// Always has a value, as no row is needed. Item 2 gives the icon 140002.
std::optional<Shown> currency(std::uint32_t item, std::int32_t name) {
  return Shown{Table::resourceId("icon_i#####", item), gdTable::GetString(name)};
}

// A missing resource set costs only the icon: the reward is still found and keeps its name.
template <class Row>
std::uint32_t iconOf(const Row* set) {
  return set ? set->icon : 0;
}

std::optional<Shown> find(std::int32_t category, std::uint32_t key) {
  const gdTable& tables = *gdTable::Instance();
  // Rows have keys of 16 bits, so 65537 finds row 1. Currencies don't look at the key.
  const auto id = static_cast<std::uint16_t>(key);
  switch (category) {
    case RC_Character:
      if (const auto* row = tables.Unit.Item(id))
        return Shown{iconOf(tables.UnitResSet.Item(row->unit_res_id)), row->name1, row->name2,
                     row->name1 + " " + row->name2};
      return {};
    case RC_SpecialCard:
      if (const auto* row = tables.SpCard.Item(id))
        return Shown{row->icon, row->name, row->name2, row->name + row->name2};
      return {};
    case RC_Equip:
      if (const auto* row = tables.Equip.Item(id))
        return Shown{iconOf(tables.EquipResSet.Item(row->avatar_res)), row->name};
      return {};
    case RC_Block:
      return shown(tables.SkillBlock.Item(id));
    case RC_Chip:
      return shown(tables.Inchip.Item(id));
    case RC_Item:
      return shown(tables.Item.Item(id));
    case RC_Blueprint:
      return shown(tables.Code.Item(id));
    case RC_Dovin:
      return currency(2, Texts::ITEM_Dovin);
    case RC_Diamond:
      return currency(1, Texts::ITEM_Stone);
    case RC_Coin:
      return currency(3, Texts::ITEM_Coin);
    case RC_Ticket:
      return currency(4, Texts::ITEM_CardPoint);
  }
  return {};
}

void warn(const char* what, std::int32_t category, std::uint32_t key) {
  Debug::Log("There is no matching " + std::string(what) + " key!! Category = " + std::to_string(category) +
             ", Key = " + std::to_string(key));
}

}  // namespace

std::uint32_t RewardCategory::GetIconResourceId(std::int32_t category, std::uint32_t key) {
  // An unknown reward and one without an icon both end as 0, and both are warned of.
  const std::uint32_t icon = find(category, key).value_or(Shown()).icon;
  if (icon == 0) warn("Icon", category, key);
  return icon;
}

std::string RewardCategory::GetName(std::int32_t category, std::uint32_t key, std::int32_t pos) {
  const std::optional<Shown> reward = find(category, key);
  if (!reward) {
    warn("Name", category, key);
    return "";
  }
  // For other kinds pos makes no difference: they answer with name1.
  const bool two = category == RC_Character || category == RC_SpecialCard;
  return !two ? reward->name1 : pos == 0 ? reward->name1 : pos == 1 ? reward->name2 : reward->both;
}

std::string RewardCategory::GetNameAndNum(std::int32_t category, std::uint32_t key, std::uint32_t num,
                                          std::int32_t maxLen) {
  const std::string name = GetName(category, key, -1), count = std::to_string(num);
  // Outside these kinds the lookup finds nothing, so this is the empty name, without a number.
  if (category < RC_Character || category > RC_Ticket) return name;
  if (category == RC_Character || category == RC_Block) return cmnUtilities::StringCutter(name, maxLen);
  const std::string suffix =
      category == RC_Dovin ? count + "D" : gdTable::GetString(Texts::GIFTBOX_Multiply) + count;
  // The number is never cut, only the name. With maxLen 8 and the suffix "x30", 5 units are left,
  // and "Long name" becomes "Long~" where "~" is the mark of a cut.
  return cmnUtilities::StringCutter(name, maxLen - static_cast<std::int32_t>(utf16Length(suffix))) + suffix;
}

RewardCategory::Listed RewardCategory::GetListed(std::int32_t category, std::uint32_t key) {
  if (category == RC_Post) {
    const auto* post = gdTable::Instance()->GVGRole.Item(static_cast<std::uint16_t>(key));
    return post ? Listed{post->icon, post->name} : Listed();
  }
  // All blueprints share one icon here, so their own isn't looked up. Characters and cards give
  // their first name only.
  return {
      category == RC_Blueprint ? Table::resourceId("icon_i#####", 10000) : GetIconResourceId(category, key),
      GetName(category, key, 0)};
}
