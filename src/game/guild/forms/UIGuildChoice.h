#pragma once
#include "engine/touch/PopupList.h"
#include "ui/UIBase.h"

// A pop-up of the guild's forms (layout UI/guild_choice), which deals in the values that are sent:
//
//   Add<UIGuildChoice> timeZone{this, "guild_style/style_01/btn_pull_00"};
//
//   timeZone->OfferForSearch(UIGuildChoice::TimeZone, wanted.time_grp);
//   …
//   wanted.time_grp = timeZone->Value();
class UIGuildChoice : public UIBase {
 public:
  UIGuildChoice();

  enum Kind { Class, MemberNum, Approval, TimeZone, Policy, Affiliation, PlayerRank };
  static std::string TextOf(Kind kind, int value);

  // A value that isn't offered stands for the first one. That of a search is "any".
  void Offer(Kind kind, int value) { offer(kind, false, value); }
  void OfferForSearch(Kind kind, int value) { offer(kind, true, value); }
  void Set(int value);  // unheard
  std::uint8_t Value() const;
  std::function<void()> OnChange;  // by the player

  void OnAwake() override;

 private:
  void offer(Kind kind, bool withAny, int value);

  Get<PopupList> list_;
  std::vector<std::uint8_t> values_;  // of its items
};
