#pragma once
#include "game/battle/core/proxy/CBattleProxy.h"
#include "net/netSequence.h"

namespace btl {

// Missions and lessons: the device decides the battle, and saves it so that it can be resumed.
class CBattleProxy_Single : public CBattleProxy {
 public:
  void connect(const std::string& serverURL) override;
  void enter(int missionID, std::span<const SBattleAvatar> avatars) override;
  Task<> syncBattleStart(int) override { return progressTurn(); }
  Task<> progressTurn() override;
  void save(ESaveFlags flags) override;

  bool addBattleCommand(std::int64_t source, int turn, EBattleCommandID command,
                        std::int64_t target) override;
  void changeRequest(std::int64_t source, std::int64_t target, int mode) override;
  void setAvatarAI(std::int64_t source, bool on) override { setAvatarAIHere(source, on); }
  void setAutoMode(std::int64_t source, bool on) override { setAutoModeHere(source, on); }
  void chat(std::int64_t source, EChatKind kind, const std::string& say) override;

  bool isLocal() const override { return true; }
  bool isSkipTurn(bool isPaused) const override { return BattleData::IsAutoMode() && !isPaused; }
  // The player can give no commands while the server is asked about a card, or its dialog is open.
  bool holdsTurn() const override { return cardRequest_ && !cardRequest_->IsFinish(); }
  bool isResumeStart() const override { return fResumeStart; }
  int getBGM() const override { return getBGMOfWave(); }
  SBattleInfo::ELastWaveType getLastWaveType() const override { return typeOfWave(); }

 private:
  bool begin(int missionID, std::span<const SBattleAvatar> avatars);
  bool resume(const SBattleContext& saved);

  bool fResumeStart = false;
  int chat_no = 1;
  std::optional<netSequence> cardRequest_;
};

}  // namespace btl
