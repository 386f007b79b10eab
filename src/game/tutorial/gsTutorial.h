#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>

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

// Plays the tutorials of TutorialFlowTable, keeps the server told how far the player has come, and knows what
// is still locked. Screens tell it where the player is, by the ids of eIdTutorial:
//
//   gsTutorial::RegistLockButton(TLF_GuildHome, btnGuild);
//   gsTutorial::CheckToPlaySceneByTutorialInPass(eT_SBGuild);
//   gsTutorial::CheckToPlayFirstTutorialInPass(eT_1STAllReview, [self = Ref(this)] { … });
//
// A tutorial may outlast the view that asked for it. One whose scene ends, or whose pages go with their
// screen, calls nobody back.
class gsTutorial : public bsSingleton<gsTutorial> {
 public:
  using TutorialCallback = std::function<void()>;
  static constexpr int FirstTutorialLastStep = 30;

  static bool IsPlay();
  static bool IsTrans();  // the server hasn't heard the latest yet
  static bool CheckPlayedTutorial(int tutorialId);

  // ---- a screen's own tutorial: once, and never during the first one
  static void CheckToPlaySceneByTutorialInPass(int tutorialId);
  static void CheckToPlaySceneByTutorialInPass_SystemBlock();  // explains the first one that is learnt
  static void SetCallback(TutorialCallback callback);          // for the end of the next of these

  // What the map remembers: that its clouds have lifted, and that the player has answered the request for a
  // review. During the first tutorial the sky is clear.
  static bool IsClearSky();
  static void OnClearSky();
  static bool CheckRespondedReview();
  static void YesReview();
  static void NoReview();

  // ---- the first tutorial: a counter of steps, which belong to its parts
  static bool IsFirstTutorial();
  static bool CheckStartUpFirstTutorial(int tutorialId);  // the next step is one of this part's
  // Plays the part if it is due and calls back at its end, else at once. Both wait while another one plays.
  static void CheckToPlayFirstTutorialInPass(int tutorialId, TutorialCallback callback = {});
  static void UpdateFirstTutorialStep(int tutorialId);  // the player has done what the part is about
  static void ForcedUpdateFirstTutorialStep(
      int tutorialId);                      // goes on behind the part, wherever the player is
  static void BattleSkipFirstTutorial();    // behind the battle and its result
  static void InvalidTapInFirstTutorial();  // from here on only what the tutorial points at can be touched
  static void TransitionFirstTutorialBattle();
  // Goes back to where an interrupted first tutorial can go on, and names the view for that in place of the
  // one that was asked for: 0 when it starts the battle, nothing when it is over.
  static std::optional<int> Resume(int askedView);
  static void DecideToFinishFirstTutorial();
  static void DecideToFinishSceneByTutorial();  // all count as seen, and every feature is open

  // A screen sets it when the player has done what a script waits for.
  static inline bool& AdvNext = ClassWide::ofPlayer(false);

  // ---- locks, by gsTutorialLockFuncId
  static bool IsLock(int funcId);
  // The button is disabled if the feature is locked now, and stays so while its screen lasts. Its sign
  // (UI/parts/closed), if it has one, says after which island it opens.
  static void RegistLockButton(int funcId, Ref<UICommonButton> button);
  static bool ForcedTransitionResult2Home();  // a feature has opened, and home is to tell of it
  static void NoticeUnlockFunc();             // tells of the features that have opened since the last time
  static bool IsNotice();                     // it is still telling

  // ---- what the lesson's scripts wait for
  static void BattleWait_DecTurn();  // a turn begins
  static void BattleWait_SelectTarget(std::int64_t avatarID);
  static void BattleWait_MissionClear();  // the banner of a won mission has come
  // A fighter's command has come onto the stack, or has left it.
  static void BattleWait_CommandLine(std::int64_t avatarID);
  static void BattleWait_CommandDone(std::int64_t avatarID);

  gsTutorial();
  ~gsTutorial();
  void Update();

 private:
  class Director;
  static Director& director();
  std::unique_ptr<Director> director_;
};
