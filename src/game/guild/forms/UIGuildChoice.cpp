/*
 * Turns a pop-up list into a choice between numeric values. offer() fills values_ and the list's
 * items in the same order, so a position means the same in both. Set() goes from value to position
 * and Value() from position to value, so both need offer() to have run first. TextOf() gives the
 * captions, for the items as well as for callers without a list.
 */
#include "game/guild/forms/UIGuildChoice.h"

#include "data/gdUserDataGuild.h"
#include "game/Screens.h"

namespace {

// In the order of the items; the first one is "any".
std::vector<std::uint8_t> valuesOfChoice(UIGuildChoice::Kind kind) {
  switch (kind) {
    case UIGuildChoice::Class:
      // Descending, so value and position differ: 5 stands at position 2.
      return {0, 6, 5, 4, 3, 2};
    case UIGuildChoice::MemberNum:
      return {0, 1, 2, 3, 4};
    case UIGuildChoice::Approval:
      return {EGuildAutoAuthFlg::eAll, EGuildAutoAuthFlg::eAuto, EGuildAutoAuthFlg::eNone};
    case UIGuildChoice::Affiliation:
      return {EGuildAffiliation::eNone, EGuildAffiliation::eAffiliation, EGuildAffiliation::eNotAffiliation};
    case UIGuildChoice::PlayerRank:
      return {0, 1, 2, 3, 4, 5};
    default:
      return {0, 1, 2, 3};
  }
}

}  // namespace

std::string UIGuildChoice::TextOf(Kind kind, int value) {
  const auto values = valuesOfChoice(kind);
  // A value that isn't listed gets the position past the end, and reads as unspecified just like
  // the first one.
  const auto position = std::ranges::find(values, value) - values.begin();
  if (position == 0 || position == std::ssize(values))
    return gdTable::GetString(Text::GUILD_Option_Unspecified);
  const gdGuildDetail anyGuild;  // not the player's, whose settings read as dashes in the corps
  switch (kind) {
    case Class:
      // Position 0 has returned above, so the first real item takes the base text: class 6 at
      // position 1 gets GUILD_Button_AClass + 0, class 5 at position 2 gets + 1.
      return gdTable::GetString(Text::GUILD_Button_AClass + static_cast<int>(position) - 1);
    case MemberNum:
      return gdTable::GetString(Text::GUILD_Option_MemberNum1 + static_cast<int>(position) - 1);
    case Approval:
      return anyGuild.GetStringIDGuildApproval(value);
    case TimeZone:
      return anyGuild.GetStringIDGuildTimeZone(value);
    case Policy:
      return anyGuild.GetStringIDGuildPlayStyle(value);
    case Affiliation:
      return gdUserDataGuild::GetStringIDGuildAffiliation(value);
    default:
      return gdUserDataGuild::GetStringIDGuildRank(value);
  }
}

UIGuildChoice::UIGuildChoice() { list_.bind(this, ""); }

void UIGuildChoice::OnAwake() {
  list_->picked.subscribe(this, [] { gsSound::PlaySE(SE::SE_OK); });
  list_->changed.subscribe(this, [this](PopupList&) {
    if (OnChange) OnChange();
  });
}

void UIGuildChoice::offer(Kind kind, bool withAny, int value) {
  values_ = valuesOfChoice(kind);
  if (!withAny) values_.erase(values_.begin());
  std::vector<std::string> items;
  for (const int one : values_) items.push_back(TextOf(kind, one));
  list_->setItems(std::move(items));
  Set(value);
}

void UIGuildChoice::Set(int value) {
  const auto at = std::ranges::find(values_, value);
  // A value that isn't on offer, such as "any" where it was left out, falls back to the first
  // item.
  list_->setSilently(list_->items()[at == values_.end() ? 0 : at - values_.begin()]);
}

std::uint8_t UIGuildChoice::Value() const { return values_[list_->position()]; }
