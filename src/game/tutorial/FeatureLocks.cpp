// Which features are still locked, and the notice of those that have opened.
#include "data/gdUserGeneral.h"
#include "game/Screens.h"
#include "game/missions/tree/MissionTree.h"
#include "game/tutorial/TutorialProgress.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/ids/Values.h"
#include "tables/ids/eIdTutorial.h"

namespace {

template <std::uint16_t mission_id>
bool IsMissionClear() {
  return gdOutGameMissionSet{mission_id}.IsClear();
}
bool hasFoughtForAGuild() { return gdUserData::General().PlayMain.gvg_btl_play != 0; }

// A feature that isn't listed is never locked.
struct Feature {
  int funcId;
  int noticeTutorial;            // whose flag, 32 bits further up, says that the player has been told
  bool (*isEarned)() = nullptr;  // what it takes beyond the first tutorial
  int title = 0;                 // its name in the notice
  bool leadsHome = false;        // after the mission that opens it

  // Once it has been announced it stays open for good.
  bool CheckNoticeUnlock() const {
    const auto* row = tutorial::GetAlreadyTutorial(noticeTutorial);
    return !row || tutorial::IsSceneFlag(row->already + 32);
  }
  void OnNoticeUnlock() const {
    if (const auto* row = tutorial::GetAlreadyTutorial(noticeTutorial))
      tutorial::SetSceneFlag(row->already + 32);
  }
  bool IsLock_IgnoreNotice() const { return gsTutorial::IsFirstTutorial() || (isEarned && !isEarned()); }
  bool isNews() const { return !CheckNoticeUnlock() && !IsLock_IgnoreNotice(); }
};

using Tutorial = Table::eIdTutorial;
constexpr Feature lockedFeatures[] = {
    {TLF_EquipChange, Tutorial::eT_SBEquipChange},
    {TLF_EquipMake, Tutorial::eT_SBEquipCreate, IsMissionClear<10022>, Text::UNLOCK_TITLE_EQUIPCREATE, true},
    {TLF_EquipPowerUp, Tutorial::eT_SBEquipPowerUp},
    {TLF_Inchip, Tutorial::eT_SBInchipPowerUp, IsMissionClear<10028>, Text::UNLOCK_TITLE_INCHIPPOWERUP, true},
    {TLF_UnitPowerUp, Tutorial::eT_SBUnitPowerUp},
    {TLF_Event, Tutorial::eT_SBEvent, IsMissionClear<10022>, Text::UNLOCK_TITLE_EVENT, true},
    {TLF_Request, Tutorial::eT_SBRequest, IsMissionClear<10022>, Text::UNLOCK_TITLE_REQUEST, true},
    {TLF_ChangeCard, Tutorial::eT_SBCardChange, hasFoughtForAGuild, Text::UNLOCK_TITLE_CHANGECARD},
    {TLF_GuildHome, Tutorial::eT_SBGuild, IsMissionClear<10028>, Text::UNLOCK_TITLE_GUILD, true},
    {TLF_Arena, Tutorial::eT_SBArena},
};

auto& unlockNotice = ClassWide::ofPlayer<Running>();

Task<> announceFeatures(std::string titles) {
  if (!co_await UIDialogHolder::OpenVariable({Dialog::UNLOCK_NOTICE, {titles}})) co_return;
  for (const Feature& feature : lockedFeatures)
    if (feature.isNews()) feature.OnNoticeUnlock();
  tutorial::UpdateServerTutorialFlag();
}

}  // namespace

bool gsTutorial::IsLock(int funcId) {
  const Feature* feature = std::ranges::find(lockedFeatures, funcId, &Feature::funcId);
  return feature != std::end(lockedFeatures) && !feature->CheckNoticeUnlock() &&
         feature->IsLock_IgnoreNotice();
}

void gsTutorial::RegistLockButton(int funcId, Ref<UICommonButton> button) {
  if (IsLock(funcId)) button->setEnabled(false);
}

bool gsTutorial::ForcedTransitionResult2Home() {
  return std::ranges::any_of(lockedFeatures,
                             [](const Feature& one) { return one.leadsHome && one.isNews(); });
}

void gsTutorial::NoticeUnlockFunc() {
  std::string titles;
  for (const Feature& feature : lockedFeatures)
    if (feature.title != 0 && feature.isNews()) titles += gdTable::GetString(feature.title) + "\n";
  if (!titles.empty()) unlockNotice = Tasks::get().run(announceFeatures("\n" + titles));
}

bool gsTutorial::IsNotice() { return !unlockNotice.finished(); }

void gsTutorial::DecideToFinishSceneByTutorial() {
  for (const auto& row : gdTable::Instance()->TutorialFlow)
    if (row.already_type == Table::eTutorialFlowTableAlreadyType::eAType_ScreenBy) tutorial::SetPlayed(row);
  for (const Feature& feature : lockedFeatures) feature.OnNoticeUnlock();
  tutorial::UpdateServerTutorialFlag();
}
