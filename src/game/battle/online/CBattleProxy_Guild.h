#pragma once
#include "game/battle/online/CBattleProxy_Net.h"

namespace btl {

// Guild battles: the server closes every turn by its own clock. Slot 0 runs it at once, and slot 2 keeps what
// was before it until the stage is ready to show it.
class CBattleProxy_Guild : public CBattleProxy_Net {
 public:
  CBattleProxy_Guild();

  void enter(int, std::span<const SBattleAvatar>) override { sendBinary(CPacket_c2s_enter{}); }
  Task<> syncBattleStart(int) override { return progressTurn(); }
  Task<> progressTurn() override;
  void sendProbe() override { sendBinary(CPacket_c2s_probe{}); }
  bool userErrorResponse() override;

  void setAutoMode(std::int64_t source, bool on) override { sendBinary(CPacket_c2s_setAutoMode{source, on}); }
  void getChatLog(int oldest_chat_no) override { sendBinary(CPacket_c2s_getChatLog{oldest_chat_no}); }
  void getBattleLog(int oldest_turn) override { sendBinary(CPacket_c2s_getBattleLog{oldest_turn}); }

  bool waitsForServer() const override { return !isDecided(); }
  int getBGM() const override;

 private:
  void listenToStart();
  void listenToFighters();
  void listenToErrors();
  void take(std::string_view message) override;
  void refused(EResult why) override { setResult(why); }  // the battle goes on

  bool binEnter(std::string_view image, int untilStart);
  bool doRecover();
  void runTurn(int turn);
  void syncAction();
  bool isDecided() const { return battleContext && battleContext->isBattleFinished(0); }

  std::string recoverData;  // the server's state, which the next turn runs on
  bool hasTurnToShow_ = false;
};

}  // namespace btl
