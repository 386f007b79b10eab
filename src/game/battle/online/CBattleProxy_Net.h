#pragma once
#include <map>

#include "game/battle/core/proxy/CBattleProxy.h"
#include "net/link/CWebSocket.h"

namespace btl {

// A battle that a server leads. A proxy says what it does with each type of packet that it knows:
//
//   on<CPacket_s2c_syncAction>([this](const auto& packet) { require(packet.turn >= 0); … });
//   on(PacketType::userNoData, [this] { fail(EResult::eError_userNoData); });
//
// Commands and chat reach the engine only when the server tells of them, the player's own too.
class CBattleProxy_Net : public CBattleProxy {
 public:
  void connect(const std::string& serverURL) override;
  void disconnect() override;
  void update() override;
  bool userErrorResponse() override;

  bool addBattleCommand(std::int64_t source, int turn, EBattleCommandID command,
                        std::int64_t target) override;
  void changeRequest(std::int64_t source, std::int64_t target, int mode) override;
  void chat(std::int64_t source, EChatKind kind, const std::string& say) override;

  void hear(std::string_view message);  // as the link hands it over
  bool isWaitUserResponse() const { return m_fWaitResponse; }

 protected:
  CBattleProxy_Net();

  // ---- the table of packets. One that can't be read, or whose handler throws, fails the link.
  void on(std::string_view type, std::function<void()> handler);
  void onLinkError(std::string_view type, std::function<void(const std::string& detail)> handler);
  template <class Packet>
  void on(std::function<void(const Packet&)> handler) {
    handlers_[Packet::type] = [handler](std::string_view text) { handler(read<Packet>(text)); };
  }
  template <class Packet>
  static Packet read(std::string_view text) {
    auto packet = fromJson<Packet>(text);
    return packet ? *std::move(packet) : throw std::runtime_error(packet.error());
  }
  // Otherwise the handler ends here, and its packet is `refused`.
  static void require(bool holds, EResult otherwise = EResult::eError_DataError_ArgumentOutOfRangeException);

  virtual void take(std::string_view message);
  virtual void refused(EResult why) { fail(why); }
  virtual void onAddBattleCommand(const CPacketCommand& command, int turn);

  // ---- the link
  void sendBinary(const auto& packet) {
    if (ws) ws->sendBinary(packet);
  }
  bool isOpen() const { return ws && ws->isOpen(); }
  void closeLink();  // nothing opens it again

  void setResult(EResult result, const std::string& detail = {});  // tells the player
  void fail(EResult result, const std::string& detail = {});       // and ends the link; only the first counts
  auto untilAnswered() const {
    return until([this] { return !m_fWaitResponse; });
  }
  CChatLog withUser(CChatLog line) const;

 private:
  std::map<std::string_view, std::function<void(std::string_view)>> handlers_;
  std::unique_ptr<CWebSocket> ws;
  Token onAppPause, onAppResume;
  bool m_fWaitResponse = false;  // the player has yet to answer the dialog of an error
};

}  // namespace btl
