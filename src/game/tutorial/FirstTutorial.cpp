// The first tutorial: which part is due, the way into its battle, and where it goes on after an interruption.
#include "app/bs.h"
#include "app/bsApplication.h"
#include "data/gdOutGame.h"
#include "data/gdParty.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserGeneral.h"
#include "entities/gdSkillBlock.h"
#include "game/Screens.h"
#include "game/missions/tree/MissionTree.h"
#include "game/tutorial/TutorialProgress.h"
#include "game/tutorial/gsTutorial.h"
#include "game/units/mission/WayIntoBattle.h"
#include "tables/ids/Values.h"
#include "tables/ids/eIdTutorial.h"
#include "ui/view/bsFadeManager.h"

namespace {

using Tutorial = Table::eIdTutorial;

// The counter holds the last completed step. An unchanged value is not set again, which spares the
// server an update.
void setFirstTutorialCounter(int step) {
  if (step == gdUserData::General().TutorialInit()) return;
  gdUserData::General().SetTutorialInit(step);
  tutorial::UpdateServerTutorialFlag();
}

// ---- the battle

bool chooseTheLesson() {
  constexpr gdOutGameMissionArea area{2};
  // Each list is tested before front() is called on it, as front() needs an element. The choice is
  // written only after both tests, so a failure leaves the former one untouched.
  if (!area.Master() || area.stages().empty()) return false;
  const gdOutGameMissionStage stage = area.stages().front();
  if (stage.missions().empty()) return false;
  gdOutGameTemp& chosen = gdOutGame::Instance()->Temp;
  chosen.area = area.id;
  chosen.stage = stage.id;
  chosen.mission = stage.missions().front().id;
  chosen.difficult = EMissionDifficult::eNormal;
  return true;
}

// Nothing else leads on, so it is tried until the battle begins.
Task<> FirstTutorialBattleStart() {
  // The empty handler takes up the back key for as long as this task lives, so the player can't
  // leave while the battle is being prepared.
  const Token backKey = bs::App->PushApplicationBack([] {});
  UIDialogHolder::Instance()->SetInvalidTap(true);
  for (;;) {
    // If MissionStart comes back, or there was no lesson to choose, the retry dialog follows and
    // the loop begins again. The loop itself has no way out.
    if (chooseTheLesson())
      co_await WayIntoBattle::MissionStart(WayIntoBattle::Request(gdUserData::Party().ActivePartyId, 1));
    co_await UIDialogHolder::OpenVariableForce(Dialog::SYSTEM_DOWNLOAD_RETRY);
  }
}

// ---- after an interruption

int GetTutorialIdFromEndStep(int step) {
  // Finds the part whose recorded step equals the counter. cmp_equal compares by value even if the
  // two integers differ in sign type. No match gives 0.
  for (const auto& row : gdTable::Instance()->TutorialFlow)
    if (row.already_type == Table::eTutorialFlowTableAlreadyType::eAType_First &&
        std::cmp_equal(row.already, step))
      return row.id;
  return 0;
}

void SetReturnFirstTutorial(int tutorialId) {
  auto steps = tutorial::GetStepFromFirstTutorialId(tutorialId);
  // A 0 would become the minimum and turn the counter into -1. From steps 0, 12 and 14 the 12 is
  // taken and the counter becomes 11, so CheckStartUpFirstTutorial finds 12 as the next step and
  // the part starts anew.
  std::erase(steps, 0);
  if (!steps.empty()) setFirstTutorialCounter(std::ranges::min(steps) - 1);
}

bool hasNoAvatar(int) { return gdUserData::Avatar().Character.empty(); }
bool comesFromTheBattle(int askedView) { return askedView == View::UISingleResultView; }
bool hasNoSkillBlock(int) { return gdUserData::SkillBlock().SkillBlockList().empty(); }

// Both ends of the range are included. The ranges compare tutorial ids as numbers, so they rely on
// the order of the ids.
struct ResumeRule {
  int first, last;  // of the parts, one of which was completed last
  // Null means that the range alone decides. All conditions share this signature, though only
  // comesFromTheBattle uses the view.
  bool (*holds)(int askedView);
  int backTo, view;
};

// Both are 0 but belong to different fields: the first to backTo, the second to view.
constexpr int noRewind = 0, intoTheBattle = 0;

// The first one that fits counts.
constexpr ResumeRule resumeRules[] = {
    {Tutorial::eT_1STDokiDoki, Tutorial::eT_1STCreateAvatar, hasNoAvatar, Tutorial::eT_1STLumoSkry,
     View::UIAvatarView},
    {Tutorial::eT_1STCreateAvatarReview, Tutorial::eT_1STBattleReview, comesFromTheBattle, noRewind,
     View::UISingleResultView},
    {Tutorial::eT_1STDokiDoki, Tutorial::eT_1STBattle, nullptr, Tutorial::eT_1STBattleADV1st, intoTheBattle},
    {Tutorial::eT_1STBattleReview, Tutorial::eT_1STBattleReview, hasNoSkillBlock,
     Tutorial::eT_1STBattleADV1st, intoTheBattle},
    {Tutorial::eT_1STBattleReview, Tutorial::eT_1STEditAuraMemory, nullptr, Tutorial::eT_1STAvatarTop,
     View::UIAvatarView},
    {Tutorial::eT_1STEditAuraMemoryReview, Tutorial::eT_1STZindu, nullptr, Tutorial::eT_1STZindu,
     View::UIZinduTop},
    {Tutorial::eT_1STZinduExecution, Tutorial::eT_1STEditParty1st, nullptr, Tutorial::eT_1STEditParty1st,
     View::UIUnitTopView},
    {Tutorial::eT_1STSelectUnit, Tutorial::eT_1STEditPartyReview, nullptr, Tutorial::eT_1STAllReview,
     View::UIHomeView},
    {Tutorial::eT_1STAllReview, Tutorial::eT_1STAllReview, nullptr, noRewind, View::UITutorialDownloadView},
};

}  // namespace

bool gsTutorial::IsFirstTutorial() { return gdUserData::General().TutorialInit() < FirstTutorialLastStep; }

bool gsTutorial::CheckStartUpFirstTutorial(int tutorialId) {
  // The counter names the last completed step, so a part is due if it contains the one after it.
  // At 11 that is the part with step 12.
  return std::ranges::count(tutorial::GetStepFromFirstTutorialId(tutorialId),
                            gdUserData::General().TutorialInit() + 1);
}

void gsTutorial::ForcedUpdateFirstTutorialStep(int tutorialId) {
  // Takes the highest step of the part, so the whole part counts as completed. Nothing happens
  // once the first tutorial is over, or for a part without steps, of which there is no maximum.
  const auto steps = tutorial::GetStepFromFirstTutorialId(tutorialId);
  if (IsFirstTutorial() && !steps.empty()) setFirstTutorialCounter(std::ranges::max(steps));
}

void gsTutorial::BattleSkipFirstTutorial() { ForcedUpdateFirstTutorialStep(Tutorial::eT_1STResultAward); }

void gsTutorial::InvalidTapInFirstTutorial() {
  if (IsFirstTutorial()) UIDialogHolder::Instance()->SetInvalidTap(true);
}

// The dialogs' holder ends with the scene, and the attempts with it.
void gsTutorial::TransitionFirstTutorialBattle() {
  // Run by the holder and not awaited, so the caller goes on at once.
  UIDialogHolder::Instance()->run(FirstTutorialBattleStart());
}

void gsTutorial::DecideToFinishFirstTutorial() { setFirstTutorialCounter(FirstTutorialLastStep); }

// An empty result means that there is no view to resume at. A result of 0 means that the way into
// the battle has been started here instead.
std::optional<int> gsTutorial::Resume(int askedView) {
  if (!IsFirstTutorial()) return {};
  const gdUserGeneral& player = gdUserData::General();
  if (player.TutorialScene() !=
      0) {  // only somebody who has been beyond it can have seen a screen's tutorial
    DecideToFinishFirstTutorial();
    DecideToFinishSceneByTutorial();
    return View::UITutorialDownloadView;
  }
  // Nothing is completed yet, so there is no part to look up and the tutorial starts from its
  // first view.
  if (player.TutorialInit() == 0) return View::UIAvatarView;

  const int done = GetTutorialIdFromEndStep(player.TutorialInit());
  for (const ResumeRule& rule : resumeRules) {
    // Rules are skipped until range and condition both fit. After eT_1STBattleReview, a player
    // asking for UISingleResultView stays there with the counter unchanged; one asking for another
    // view without a skill block is sent back to eT_1STBattleADV1st and into the battle.
    if (done < rule.first || done > rule.last || (rule.holds && !rule.holds(askedView))) continue;
    // The counter is set back before the battle is started, so that what begins there finds its
    // own part due.
    if (rule.backTo != noRewind) SetReturnFirstTutorial(rule.backTo);
    if (rule.view == intoTheBattle) TransitionFirstTutorialBattle();
    return rule.view;
  }
  // No rule covers the completed part, so the tutorial is closed rather than leaving the player in
  // a state that leads nowhere.
  DecideToFinishFirstTutorial();
  return {};
}
