#pragma once
#include <vector>

#include "engine/base/Event.h"
#include "protocol/common/PlayerRecords.h"

struct BaseDateResultProtocol;

// The player.
class gdUserGeneral {
 public:
  struct LoginInfo {
    std::uint16_t bonus_id = 0, cnt = 0;
    bool flag = false;
  };

  std::uint64_t PlayerId = 0;  // 0 before the login
  std::uint64_t PublicID = 0;  // the one that players see
  std::string TransferCode;
  const std::string& PlayerName() const { return name_; }
  void SetPlayerName(const std::string& name);  // without markup

  std::uint32_t PlayerRank() const { return status_.player_rank; }
  std::uint64_t Exp() const { return status_.player_exp; }
  std::uint8_t AuraMemoryW() const { return status_.am_width; }
  std::uint8_t AuraMemoryH() const { return status_.am_length; }
  std::uint8_t ActiveSkillBlockMax() const { return status_.a_skillblock_max; }
  std::uint8_t PassiveSkillBlockMax() const { return status_.p_skillblock_max; }
  std::uint16_t EquipmentHolderMax() const { return status_.equip_max; }
  std::uint16_t InchipHolderMax() const { return status_.inchip_max; }
  std::uint64_t SystemRelease() const { return status_.system_release; }
  std::uint32_t Dovin() const { return status_.dovin; }
  std::uint32_t RovarCoin() const { return status_.rovar_coin; }
  std::uint32_t CardTicket() const { return status_.card_ticket; }
  std::uint32_t FreeDia() const { return status_.free_dia; }
  std::uint16_t PurchaseDia() const { return status_.dia; }
  std::uint8_t TimeGroup() const { return status_.time_grp; }
  std::uint8_t AvatarRange() const { return status_.open_range; }
  void SetTimeGroup(std::uint8_t time_grp) { status_.time_grp = time_grp; }
  void SetAvatarRange(std::uint8_t open_range) { status_.open_range = open_range; }

  // Points that come back with time. `Now` has those that have come back since the last reply.
  struct Points {
    std::uint32_t now = 0, max = 0;
    double next = 0;  // seconds to the next one; 0 when there is none to come
  };
  Points StaminaNow() const;
  Points BpNow() const;
  // As they stood in the last reply.
  std::uint32_t Stamina() const { return status_.stamina; }
  std::uint32_t StaminaMax() const { return status_.max_stamina; }
  std::uint16_t StaminaOver() const { return status_.stamina_over; }  // above the maximum
  std::uint32_t StaminaRecoveryTime() const { return status_.stamina_recovery_time; }
  std::uint32_t StaminaNextRecoveryTime() const { return status_.stamina_next_recovery_time; }
  DateTime StaminaRecoveryDate() const { return status_.stamina_recovery_date; }
  std::uint32_t Bp() const { return status_.bp; }
  std::uint32_t BpMax() const { return status_.max_bp; }
  std::uint16_t BpOver() const { return status_.bp_over; }
  std::uint32_t BpNextRecoveryTime() const { return status_.bp_next_recovery_time; }
  DateTime BpRecoveryDate() const { return status_.bp_recovery_date; }
  std::uint16_t BpRecoveryStepGrpId() const { return status_.bp_recovery_step_grp_id; }

  Event<> onUserNameChanged, onRankChanged, onExpChanged, onStoneFreeChanged, onStonePurchaseChanged,
      onDovinChanged, onStaminaMaxChanged, onStaminaChanged, onStaminaNextRecoveryTimeChanged,
      onStaminaOverChanged, onEventPtMaxChanged, onEventPtChanged, onBpNextRecoveryTimeChanged,
      onEventPtOverChanged;

  LoginInfo Login;
  std::vector<LoginInfo> LoginSPLog, LoginCBLog;
  bsNetResCommonUPlayMain PlayMain;

  // How far the player has come with the tutorials. What is set here is newer than what a reply to an earlier
  // report brings, and stays.
  std::uint8_t TutorialInit() const { return init_.here; }
  std::uint64_t TutorialScene() const { return scene_.here; }  // a bit for each scene
  std::uint8_t TutorialStep() const { return step_.here; }
  void SetTutorialInit(std::uint8_t tutorial_init) { init_.set(tutorial_init); }
  void SetTutorialScene(std::uint64_t tutorial_scene) { scene_.set(tutorial_scene); }
  void SetTutorialStep(std::uint8_t tutorial_step) { step_.set(tutorial_step); }
  // The server knows it all.
  bool IsTutorialReported() const { return init_.isReported() && scene_.isReported() && step_.isReported(); }
  void UpdateTutorial(std::uint8_t tutorial_init, std::uint64_t tutorial_scene, std::uint8_t tutorial_step) {
    init_.update(tutorial_init), scene_.update(tutorial_scene), step_.update(tutorial_step);
  }
  void ResetTutorial() { init_ = {}, scene_ = {}, step_ = {}; }

  void UpdateStatus(const std::optional<bsNetResCommonStatus>& u_status);
  void UpdateLoin(const BaseDateResultProtocol& reply);

 private:
  template <class TimeOf>
  Points recover(std::uint32_t count, std::uint32_t max, double next, TimeOf timeOf) const;

  template <class T>
  struct Progress {
    T here = 0, known = 0;  // known to the server
    bool isNewer = false;   // set here since they were the same

    bool isReported() const { return here == known; }
    void set(T value) {
      isNewer |= value != here;
      here = value;
    }
    void update(T value) {
      known = value;
      isNewer &= value != here;
      if (!isNewer) here = value;
    }
  };

  std::string name_;
  bsNetResCommonStatus status_;
  DateTime updated_;  // when the status came
  Progress<std::uint8_t> init_, step_;
  Progress<std::uint64_t> scene_;
};
