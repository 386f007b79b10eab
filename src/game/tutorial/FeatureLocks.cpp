// Which features are still locked, and the notice of those that have opened.
#include "data/gdUserGeneral.h"
#include "game/Screens.h"
#include "game/missions/tree/MissionTree.h"
#include "game/tutorial/TutorialProgress.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/ids/Values.h"
#include "tables/ids/eIdTutorial.h"

namespace {

// A feature that isn't listed is never locked.
struct Feature {
  // What callers ask by. lockOf takes the first entry that matches, so each value may stand in the
  // table only once.
  int funcId;
  int noticeTutorial;           // whose flag, 32 bits further up, says that the player has been told
  int title = 0;                // its name in the notice
  gdOutGameMissionSet mission;  // that opens it, and leads home then

  // Once it has been announced it stays open for good.
  bool CheckNoticeUnlock() const {
    // Without a row there is no flag to keep, and the feature counts as announced and therefore
    // open. With already = 5 the scene's own flag is 5 and this one is 37.
    const auto* row = tutorial::GetAlreadyTutorial(noticeTutorial);
    return !row || tutorial::IsSceneFlag(row->already + 32);
  }
  void OnNoticeUnlock() const {
    if (const auto* row = tutorial::GetAlreadyTutorial(noticeTutorial))
      tutorial::SetSceneFlag(row->already + 32);
  }
  bool isEarned() const {
    // This one opens by a play count and not by a mission. For the others a mission id of 0 means
    // that nothing has to be cleared.
    if (funcId == TLF_ChangeCard) return gdUserData::General().PlayMain.gvg_btl_play != 0;
    return mission.id == 0 || mission.IsClear();
  }
  bool IsLock_IgnoreNotice() const { return gsTutorial::IsFirstTutorial() || !isEarned(); }
  // Earned, but not yet announced. Setting the flag ends this state, so the loops that announce
  // features find each one only until then.
  bool isNews() const { return !CheckNoticeUnlock() && !IsLock_IgnoreNotice(); }
};

using Tutorial = Table::eIdTutorial;
// The order here is the order of the names in the notice. An entry without a title is never named
// there. One without a mission, apart from TLF_ChangeCard, opens as soon as the first tutorial is
// over.
constexpr Feature lockedFeatures[] = {
    {TLF_EquipChange, Tutorial::eT_SBEquipChange},
    {TLF_EquipMake, Tutorial::eT_SBEquipCreate, Text::UNLOCK_TITLE_EQUIPCREATE, {10022}},
    {TLF_EquipPowerUp, Tutorial::eT_SBEquipPowerUp},
    {TLF_Inchip, Tutorial::eT_SBInchipPowerUp, Text::UNLOCK_TITLE_INCHIPPOWERUP, {10028}},
    {TLF_UnitPowerUp, Tutorial::eT_SBUnitPowerUp},
    {TLF_Event, Tutorial::eT_SBEvent, Text::UNLOCK_TITLE_EVENT, {10022}},
    {TLF_Request, Tutorial::eT_SBRequest, Text::UNLOCK_TITLE_REQUEST, {10022}},
    {TLF_ChangeCard, Tutorial::eT_SBCardChange, Text::UNLOCK_TITLE_CHANGECARD},
    {TLF_GuildHome, Tutorial::eT_SBGuild, Text::UNLOCK_TITLE_GUILD, {10028}},
    {TLF_Arena, Tutorial::eT_SBArena},
};

// Null when it is open.
const Feature* lockOf(int funcId) {
  const Feature* feature = std::ranges::find(lockedFeatures, funcId, &Feature::funcId);
  // The end of the table is tested first, since an unlisted feature must not be read. The flag
  // then outweighs the condition: what has been announced stays open even if isEarned() would now
  // say no.
  const bool isLocked =
      feature != std::end(lockedFeatures) && !feature->CheckNoticeUnlock() && feature->IsLock_IgnoreNotice();
  return isLocked ? feature : nullptr;
}

// Kept so that IsNotice can tell whether the announcement is still running.
auto& unlockNotice = ClassWide::ofPlayer<Running>();

Task<> announceFeatures(std::string titles) {
  // If the dialog brings no answer, no flag is set and the same features are news again at the
  // next call.
  if (!co_await UIDialogHolder::OpenVariable({Dialog::UNLOCK_NOTICE, {titles}})) co_return;
  // The entries are asked again rather than remembered from the text, so those without a title get
  // their flag here as well. The server is told once, after all flags are set.
  for (const Feature& feature : lockedFeatures)
    if (feature.isNews()) feature.OnNoticeUnlock();
  tutorial::UpdateServerTutorialFlag();
}

}  // namespace

bool gsTutorial::IsLock(int funcId) { return lockOf(funcId) != nullptr; }

void gsTutorial::RegistLockButton(int funcId, Ref<UICommonButton> button) {
  const Feature* feature = lockOf(funcId);
  if (!feature) return;
  // The button is disabled before anything else is looked up, so it is locked even if there is no
  // place to name or no sign to show.
  button->setEnabled(false);
  const auto* island = feature->mission.Parent().Parent().Master();
  const auto sign = button->object()->find("closed");
  if (!island || !sign) return;
  sign->setActive(true);
  sign->find("when")->get<Label>()->setText(formatText(gdTable::GetString(Text::UNLOCK_AFTER), island->name));
}

bool gsTutorial::ForcedTransitionResult2Home() {
  // Only features opened by a mission lead home. News of TLF_ChangeCard, or of an entry without a
  // mission, doesn't.
  return std::ranges::any_of(lockedFeatures,
                             [](const Feature& one) { return one.mission.id != 0 && one.isNews(); });
}

void gsTutorial::NoticeUnlockFunc() {
  std::string titles;
  for (const Feature& feature : lockedFeatures)
    if (feature.title != 0 && feature.isNews()) titles += gdTable::GetString(feature.title) + "\n";
  // Two names A and B give "\nA\nB\n". Without any name no dialog opens, and features without a
  // title stay unflagged for now.
  if (!titles.empty()) unlockNotice = Tasks::get().run(announceFeatures("\n" + titles));
}

bool gsTutorial::IsNotice() { return !unlockNotice.finished(); }

void gsTutorial::DecideToFinishSceneByTutorial() {
  // Marks the tutorials of all screens as played and all features as announced, so none of them is
  // locked or announced later. One update at the end covers both loops.
  for (const auto& row : gdTable::Instance()->TutorialFlow)
    if (row.already_type == Table::eTutorialFlowTableAlreadyType::eAType_ScreenBy) tutorial::SetPlayed(row);
  for (const Feature& feature : lockedFeatures) feature.OnNoticeUnlock();
  tutorial::UpdateServerTutorialFlag();
}
