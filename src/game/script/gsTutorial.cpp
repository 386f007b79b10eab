/*
 * Reads the tutorial's progress from the player's data and records there what has been done once.
 * The questions test a step or a bit, and each new mark is also sent to the server.
 */
#include "game/script/gsTutorial.h"

#include <algorithm>

#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "net/netSeq.h"
#include "protocol/Account.h"
#include "tables/ids/eIdTutorial.h"
#include "ui/widgets/UICommonButton.h"

namespace {

using Tutorial = Table::eIdTutorial;

// Each tutorial of a screen has the bit of its id.
bool isMarked(int tutorialId) { return gdUserData::General().TutorialScene() >> tutorialId & 1; }

void mark(int tutorialId) {
  gdUserGeneral& player = gdUserData::General();
  // Ids must lie between 0 and 63, the bits of the widened 1. With id 3, a mask of 1 becomes 9;
  // marking the same id again changes nothing.
  player.SetTutorialScene(player.TutorialScene() | std::uint64_t{1} << tutorialId);
  netSeqPlayerTutorial({player.TutorialInit(), player.TutorialScene(), player.TutorialStep()}, nullptr);
}

}  // namespace

// Step 29 is still within the first tutorial, step 30 is past it.
bool gsTutorial::IsFirstTutorial() { return gdUserData::General().TutorialInit() < FirstTutorialLastStep; }

void gsTutorial::CheckToPlayFirstTutorialInPass(int, TutorialCallback callback) {
  if (callback) callback();
}

bool gsTutorial::IsClearSky() { return IsFirstTutorial() || isMarked(Tutorial::eT_SBClearSky); }
void gsTutorial::OnClearSky() { mark(Tutorial::eT_SBClearSky); }

bool gsTutorial::CheckRespondedReview() {
  return isMarked(Tutorial::eT_SBReviewYes) || isMarked(Tutorial::eT_SBReviewNo);
}
void gsTutorial::YesReview() { mark(Tutorial::eT_SBReviewYes); }
void gsTutorial::NoReview() { mark(Tutorial::eT_SBReviewNo); }

bool gsTutorial::IsLock(int funcId) {
  constexpr int lockable[] = {TLF_EquipChange, TLF_EquipMake, TLF_EquipPowerUp, TLF_Inchip,
                              TLF_UnitPowerUp, TLF_Event,     TLF_Request,      TLF_ChangeCard,
                              TLF_GuildHome,   TLF_Arena};
  // Features outside the list, such as TLF_Mission, are open even during the first tutorial.
  return IsFirstTutorial() && std::ranges::count(lockable, funcId);
}

void gsTutorial::RegistLockButton(int funcId, int, Ref<UICommonButton> button) {
  // An open feature leaves the button as it is, so one that its screen disabled for another reason
  // stays disabled.
  if (IsLock(funcId)) button->setEnabled(false);
}
