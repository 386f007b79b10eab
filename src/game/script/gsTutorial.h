#pragma once
#include <cstdint>
#include <functional>

#include "app/ClassWide.h"
#include "app/bsSingleton.h"
#include "engine/base/Ref.h"

class UICommonButton;

// The features that open as the player goes on.
enum gsTutorialLockFuncId : int {
  TLF_AvatarTop,
  TLF_AvatarPowerUp,
  TLF_EquipChange,
  TLF_EquipMake,
  TLF_EquipPowerUp,
  TLF_Inchip,
  TLF_UnitPowerUp,
  TLF_Mission,
  TLF_Event,
  TLF_Request,
  TLF_ChangeCard,
  TLF_GuildHome,
  TLF_GuildBattle,
  TLF_GuildOther,
  TLF_Arena,
  TLF_MAX  // stands for no lock
};

// Knows how far the player has come with the first tutorial, and what stays locked until then. Screens tell
// it where the player is:
//
//   gsTutorial::RegistLockButton(TLF_GuildHome, 0, btnGuild);
//   gsTutorial::CheckToPlayFirstTutorialInPass(42, [this] { goOn(); });
//
// It has no tutorials to play yet, so none is ever due.
class gsTutorial : public bsSingleton<gsTutorial> {
 public:
  using TutorialCallback = std::function<void()>;
  static constexpr int FirstTutorialLastStep = 30;

  // The parts of the first tutorial that are still to come, in their order. Only tests fill it so far.
  static inline auto& Coming = ClassWide::ofPlayer<std::vector<int>>();

  static bool IsFirstTutorial();
  static bool CheckStartUpFirstTutorial(int tutorialId) { return !Coming.empty() && Coming[0] == tutorialId; }
  static void UpdateFirstTutorialStep(int tutorialId) { std::erase(Coming, tutorialId); }  // it was played
  // Plays this part of the first tutorial (eIdTutorial) if it is due, and calls back at its end; else at
  // once.
  static void CheckToPlayFirstTutorialInPass(int tutorialId, TutorialCallback callback = {});
  static void CheckToPlaySceneByTutorialInPass(int /*tutorialId*/) {}  // a screen's own, once

  // What the map remembers, and tells the server: that its clouds have lifted, and that the player has
  // answered the request for a review. During the first tutorial the sky is clear.
  static bool IsClearSky();
  static void OnClearSky();
  static bool CheckRespondedReview();
  static void YesReview();
  static void NoReview();

  static bool IsLock(int funcId);
  // The button is disabled while the feature is locked. The index tells a feature's buttons apart.
  static void RegistLockButton(int funcId, int index, Ref<UICommonButton> button);
  static void DeregistLockButton(int /*funcId*/, int /*index*/) {}

  static void InvalidTapInFirstTutorial() {}  // from here on only what the tutorial points at can be touched
  static void CheckToPlaySceneByTutorialInPass_SystemBlock() {}  // explains the first one that is learnt
  static bool ForcedTransitionResult2Home() { return false; }    // a feature has opened, and home tells of it

  static void NoticeUnlockFunc() {}         // tells of the features that have opened since the last time
  static bool IsNotice() { return false; }  // it is still telling

  static void BattleWait_DecTurn() {}  // a turn begins
  static void BattleWait_SelectTarget(std::int64_t /*avatarID*/) {}
  static void BattleWait_MissionClear() {}  // the banner of a won mission has come

  // A fighter's command has come onto the stack, or has left it.
  static void BattleWait_CommandLine(std::int64_t /*avatarID*/) {}
  static void BattleWait_CommandDone(std::int64_t /*avatarID*/) {}

  void Update() {}
};
