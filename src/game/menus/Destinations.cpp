/*
 * Ties the buttons of a layout to the places they lead to, by way of one constant table. The
 * constructor picks the rows that have a button in the given place, finds those buttons by name
 * and keeps each with a pointer to its row. The other methods walk these pairs and take locks and
 * badges from the rows. ShowBadges looks at whether a button is enabled, so Lock has to come first
 * if locked buttons are to go without new badges. The static questions need no layout: they ask
 * the table and the game's state directly.
 */
#include "game/menus/Destinations.h"

#include <algorithm>

#include "data/gdHome.h"
#include "data/gdOutGame.h"
#include "data/gdRequest.h"
#include "data/gdUserDataGuild.h"
#include "game/Screens.h"
#include "game/missions/tree/gdOutGameNewMission.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/ids/eWebViewTable.h"

// A row without a waiting function has no badge. Mark tells only whether the number differs from
// zero, Count passes on the number itself: with 3 waiting, one shows a mark and the other a 3.
struct DestinationBadge {
  enum Look { Mark, Count };

  int (*waiting)() = nullptr;
  Look look = Mark;
  bool isShownWhileLocked = false;
};

// A row leads either to a view or to a page, and a page other than 0 wins. The names are indexed
// by Destinations::Place, and those left out at the end of a row are null.
struct Destination {
  std::array<const char*, 3> child;  // in each place; none where it has no button
  int view = 0;
  int lock = TLF_MAX;
  DestinationBadge badge;
  int page = 0;  // of WebViewTable, in place of a view
};

namespace {

using Badge = DestinationBadge;
using Page = Table::eWebViewTable;

// The counter is a template argument, so each one gets a plain function without captures, whose
// address fits into DestinationBadge and into the constant table.
template <auto count>
int polled() {
  return gdUserData::Home().*count;
}
template <bool isEvent>
int newMission() {
  return gdOutGameNewMission::CheckNewMission(isEvent);
}

// Those on the server, and those that a screen has fetched and the guild's home hasn't shown yet.
int guildNotices() {
  const gdUserDataGuild& guild = gdUserData::Guild();
  return gdUserData::Home().GVGNoticeCount + static_cast<int>(guild.Notice.size() + guild.NoticeGuild.size());
}

// Also those that have ended since the last poll.
int endedErrands() {
  // The larger of the two and not the sum, because both may count the same errands: 2 from the
  // poll and 3 reckoned here make 3, not 5.
  return std::max(gdUserData::Home().RequestCount, gdUserData::Request().CountComplete());
}

// Of these only requests shows its badge while its button is locked.
constexpr Badge guildBattles{guildNotices}, requests{endedErrands, Badge::Mark, true},
    achievements{polled<&gdUserDataHome::AchievementCount>, Badge::Count},
    gifts{polled<&gdUserDataHome::BoxCount>, Badge::Count}, news{polled<&gdUserDataHome::NewsCount>};

// clang-format off
constexpr Destination all[] = {
  // harbour        menu                 options
  {{"btn_avatar",  "btn_icon_abater"},                   View::UIAvatarView},
  {{"btn_unit",    "btn_icon_unit"},                     View::UIUnitTopView},
  {{"btn_guild",   "btn_icon_guid"},                     View::UIGuildHomeView,     TLF_GuildHome, guildBattles},
  {{"btn_mission", "btn_icon_hikousen"},                 View::UINormalMissionView, TLF_Mission,   {newMission<false>}},
  {{"btn_event",   "btn_icon_event"},                    View::UIEventMissionView,  TLF_Event,     {newMission<true>}},
  {{"btn_arena",   "btn_icon_arena"},                    View::UIArenaEntryView},
  {{"btn_zindu",   "btn_icon_zindu"},                    View::UIZinduTop},
  {{"btn_shop",    "btn_icon_shop"},                     View::UIShopTop},
  {{"btn_weapon"},                                       View::UIEquipmentMakeView, TLF_EquipMake},
  {{nullptr,       "btn_icon_kyokai"},                   View::UIRequestView,       TLF_Request,   requests},
  {{nullptr,       "btn_icon_jisseki"},                  View::UIAchievementView,   TLF_MAX,       achievements},
  {{nullptr,       "btn_icon_giftbox"},                  View::UIGiftBoxView,       TLF_MAX,       gifts},
  {{nullptr,       "btn_icon_info"},                     View::UINewsView,          TLF_MAX,       news},
  {{nullptr,       "btn_icon_etc"},                      View::UIOptionView},
  {{nullptr,       "btn_icon_item",    "item_btn"},      View::UIItemListView},
  {{nullptr,       "btn_icon_zukan",   "lib_btn"},       View::UILibraryView},
  {{nullptr,       "btn_icon_account", "status_btn"},    View::UIPlayerStatusView},
  {{nullptr,       "btn_icon_sound",   "config_btn"},    View::UIConfigView},
  {{nullptr,       nullptr,            "dl_btn"},        View::UIDownloadView},
  {.child = {nullptr, "btn_icon_help", "help_btn"},      .page = Page::MENU_HELP},
  {.child = {nullptr, nullptr,         "terms_btn"},     .page = Page::OPTION_SERVICE},
  {.child = {nullptr, nullptr,         "copylight_btn"}, .page = Page::MENU_CREDIT_COPYRIGHT},
};
// clang-format on

}  // namespace

Destinations::Destinations(Ref<SceneObject> layout, Place place, std::function<bool()> mayGo) {
  for (const Destination& to : all) {
    if (!to.child[place]) continue;
    const auto object = layout->findInChildren(to.child[place]);
    // A name that the layout lacks is logged and passed over, so the other buttons still get their
    // taps.
    if (!object) {
      Log::error(layout->name() + " has no " + to.child[place]);
      continue;
    }
    const auto button = object->getOrAdd<UINoticeNormalButton>();
    button->MaxNumber = 99;
    // The callback holds a reference into the static table and its own copy of mayGo, but nothing
    // of this object. So the buttons go on working after a Destinations that was made only to set
    // them up is gone.
    button->SetCallback([&to, mayGo] {
      if (mayGo && !mayGo()) return;
      if (to.page)
        UIDialogHolder::OpenWebViewFull(to.page);
      else
        UIBase::ViewHolder()->ChangeView(to.view);
    });
    buttons_.emplace_back(&to, button);
  }
}

// Gives an empty reference if this place has no button for the view. Rows for web pages all have
// the view 0 and can't be told apart here.
Ref<UINoticeButton> Destinations::To(int view) const {
  for (const auto& [to, button] : buttons_)
    if (to->view == view) return button;
  return {};
}

// Rows that name no lock are registered too, with TLF_MAX.
void Destinations::Lock() const {
  for (const auto& [to, button] : buttons_) gsTutorial::RegistLockButton(to->lock, button);
}

void Destinations::SetNoticeDepth(int depth) const {
  for (const auto& [to, button] : buttons_)
    if (to->badge.waiting) button->SetNoticeDepth(depth);
}

void Destinations::ShowBadges() const {
  for (const auto& [to, button] : buttons_) {
    const Badge& badge = to->badge;
    // A button passed over here isn't cleared but keeps the badge it had.
    if (!badge.waiting || !(button->isEnabled() || badge.isShownWhileLocked)) continue;
    if (badge.look == Badge::Count)
      button->SetNoticeCount(badge.waiting());
    else
      button->SetNoticeExclamationMark(badge.waiting() != 0);
  }
}

// Goes through the whole table, also through rows that have no button in the present layout. It
// asks the tutorial for the lock, not a button, and counts only after the lock has been checked.
bool Destinations::IsAnythingWaiting() {
  return std::ranges::any_of(all, [](const Destination& to) {
    return to.badge.waiting && (to.badge.isShownWhileLocked || !gsTutorial::IsLock(to.lock)) &&
           to.badge.waiting() != 0;
  });
}

bool Destinations::CheckEventInSession() {
  return gdOutGame::IsEventInSession() && !gsTutorial::IsLock(TLF_Event);
}
