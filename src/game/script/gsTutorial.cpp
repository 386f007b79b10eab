#include "game/script/gsTutorial.h"

#include <algorithm>

#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "ui/widgets/UICommonButton.h"

bool gsTutorial::IsFirstTutorial() { return gdUserData::General().TutorialInit() < FirstTutorialLastStep; }

void gsTutorial::CheckToPlayFirstTutorialInPass(int, TutorialCallback callback) {
  if (callback) callback();
}

bool gsTutorial::IsLock(int funcId) {
  constexpr int lockable[] = {TLF_EquipChange, TLF_EquipMake, TLF_EquipPowerUp, TLF_Inchip,
                              TLF_UnitPowerUp, TLF_Event,     TLF_Request,      TLF_ChangeCard,
                              TLF_GuildHome,   TLF_Arena};
  return IsFirstTutorial() && std::ranges::count(lockable, funcId);
}

void gsTutorial::RegistLockButton(int funcId, int, Ref<UICommonButton> button) {
  if (IsLock(funcId)) button->setEnabled(false);
}
