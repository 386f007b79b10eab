#pragma once
#include "game/battle/online/ArenaResultDispData.h"
#include "game/battle/online/CBattleProxy_Net.h"
#include "game/battle/online/CMatchingInfo.h"
#include "protocol/ArenaPackets.h"

namespace btl {

// The arena. One of these finds the opponent in the lobby, and another plays the match, in which a turn runs
// when both sides have reported that they are ready for it.
class CBattleProxy_PvP : public CBattleProxy_Net {
 public:
  // A match counts as not held from its pairing until it has ended.
  static inline auto& result = ClassWide::ofPlayer<std::optional<ArenaResultDispData>>();

  explicit CBattleProxy_PvP(std::shared_ptr<CMatchingInfo> match);
  void connect(const std::string& serverURL) override;

  Task<> entry();  // in the lobby, until the match's status is final

  void enter(int missionID, std::span<const SBattleAvatar>) override;
  Task<> syncCountDownStart() override;
  Task<> syncBattleStart(int) override { return exchange(CPacket_pvp_c2s_turn::battleStart); }
  Task<> progressTurn() override { return exchange(battleContext->getTurn(0)); }
  Task<> syncBattleEnd(bool fExit) override;

  void setAvatarAI(std::int64_t source, bool on) override { setAvatarAIHere(source, on); }
  void setAutoMode(std::int64_t source, bool on) override { setAutoModeHere(source, on); }

  int getBGM() const override { return getBGMOfWave(); }
  SBattleInfo::ELastWaveType getLastWaveType() const override { return typeOfWave(); }
  bool isBattleFinished() const override;
  bool isTurnOver() const override { return !isCutShort() && CBattleProxy::isTurnOver(); }
  ETeamID getWinTeam() const override;

 private:
  Task<bool> waitInLobby(std::function<bool()> isDone);
  void onMatching(const CPacket_pvp_s2c_matching& packet);

  Task<> ready();
  void onReady(const CPacket_pvp_s2c_ready& packet);
  Task<> exchange(int turn);
  void onTurn(const CPacket_pvp_s2c_turn& packet);
  void onAddBattleCommand(const CPacketCommand& command, int turn) override;

  void onEscape(ETeamID winner);
  void onLinkEnd(const std::string& detail);
  void setBattleResult(ETeamID winner);
  void keepResult(int outcome) const;
  ETeamID teamOf(int entry) const { return sideOf(info->teamInfo[entry].team_id); }
  bool isCutShort() const { return escapeWinner || isNetError(); }

  const std::shared_ptr<CMatchingInfo> info;
  int mission_id = 0, chat_no = 1;
  std::optional<int> fRecieveTurn;  // the last exchange that the server has answered
  std::int32_t preHash = 0;         // of slot 0 after the last turn
  bool fNoContest = true;
  std::optional<ETeamID> escapeWinner;  // the server has ended the match, as one side has gone
  std::string pairkey;
  TaskScope tasks_;
};

}  // namespace btl
