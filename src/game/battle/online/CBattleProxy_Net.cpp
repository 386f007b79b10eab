/*
 * Connects a battle to its server through a web socket. Each message goes from hear to take, which
 * looks up its type in a table that the constructors fill and calls the handler. Handlers signal
 * bad content by throwing, and hear turns that into a refusal or a failure. The first failure sets
 * a flag, closes the link and informs the player, and from then on messages are dropped. The
 * player's commands are only sent here; they take effect when the server reports them back.
 */
#include "game/battle/online/CBattleProxy_Net.h"

#include "app/bs.h"
#include "app/bsApplication.h"

namespace btl {
namespace {

// Not derived from std::exception, so hear can tell a packet that broke a rule, which a subclass
// may tolerate, from one that couldn't be handled.
struct RefusedPacket {
  CBattleProxy::EResult why;
};

}  // namespace

CBattleProxy_Net::CBattleProxy_Net() {
  on<CPacket_s2c_notifyCommand>([this](const auto& packet) {
    require(packet.battle_command.has_value(), EResult::eError_DataError_JSON);
    require(packet.battle_command->source != 0);
    onAddBattleCommand(*packet.battle_command, packet.turn);
  });
  on<CPacket_s2c_chat>([this](const auto& packet) {
    require(packet.chat_log.has_value(), EResult::eError_DataError_JSON);
    if (!battleContext) return;
    battleContext->chat(packet.chat_log->source, static_cast<int>(packet.chat_log->kind));
    onChat(withUser(*packet.chat_log));
  });
}

// ---- the link

void CBattleProxy_Net::connect(const std::string& serverURL) {
  CBattleProxy::connect(serverURL);
  m_fWaitResponse = false;
  onAppPause = bs::App->evPause.subscribe([this] { closeLink(); });
  onAppResume = bs::App->evResume.subscribe([this] { closeLink(); });
  ws = CWebSocketFactory::createWebSocket(serverURL);
  ws->onMessage.subscribe(this, [this](std::string_view message) { hear(message); });
  ws->connect();
}

void CBattleProxy_Net::disconnect() {
  onAppPause.drop(), onAppResume.drop();
  ws = nullptr;
  CBattleProxy::disconnect();
}

void CBattleProxy_Net::closeLink() {
  if (ws) ws->disconnect();
}

void CBattleProxy_Net::update() {
  if (ws) ws->update();
  CBattleProxy::update();
}

// ---- what comes

void CBattleProxy_Net::on(std::string_view type, std::function<void()> handler) {
  // The table keeps only a view of the type, so its text must outlive the proxy. A second handler
  // for the same type replaces the first.
  handlers_[type] = [handler](std::string_view) { handler(); };
}

// The detail of a link error travels in the header's seq field.
void CBattleProxy_Net::onLinkError(std::string_view type, std::function<void(const std::string&)> handler) {
  handlers_[type] = [handler](std::string_view text) { handler(read<CPacketCommonHeader>(text).seq); };
}

void CBattleProxy_Net::require(bool holds, EResult otherwise) {
  if (!holds) throw RefusedPacket{otherwise};
}

void CBattleProxy_Net::hear(std::string_view message) try {
  if (!m_isNetError) take(message);
} catch (const RefusedPacket& packet) {
  refused(packet.why);
} catch (const std::exception& error) {
  fail(EResult::eError_client_Internal, error.what());
}

void CBattleProxy_Net::take(std::string_view message) {
  const auto type = read<CPacketCommonHeader>(message).type;
  if (!type) return fail(EResult::eError_DataError_JSON);
  const auto handler = handlers_.find(*type);
  // A missing type fails the link outright, while an unknown one is only refused, so the subclass
  // decides how serious it is.
  require(handler != handlers_.end(), EResult::eError_DataError_Unknown);
  handler->second(message);
}

void CBattleProxy_Net::onAddBattleCommand(const CPacketCommand& given, int) {
  // Checked before the cast, which could otherwise turn a number into another valid command: in an
  // eight-bit type, 300 would become 44.
  if (battleContext && std::in_range<std::underlying_type_t<EBattleCommandID>>(given.command))
    battleContext->addBattleCommand(given.source, static_cast<EBattleCommandID>(given.command), given.target);
}

CChatLog CBattleProxy_Net::withUser(CChatLog line) const {
  line.user_id = getUserIDFromAvataID(line.source);
  return line;
}

// ---- errors

void CBattleProxy_Net::setResult(EResult result, const std::string& detail) {
  // Waits only if somebody listens, since otherwise no answer would come and untilAnswered would
  // never end. Set before the call, so a listener may answer at once.
  m_fWaitResponse = !onError.empty();
  onError(result, detail);
}

// The others don't wait for a player who is reading a dialog and won't be back.
void CBattleProxy_Net::fail(EResult result, const std::string& detail) {
  // Set before the link is closed, so an error that the closing itself causes isn't shown as a
  // second one.
  if (std::exchange(m_isNetError, true)) return;
  closeLink();
  setResult(result, detail);
}

bool CBattleProxy_Net::userErrorResponse() {
  m_fWaitResponse = false;
  return false;
}

// ---- wishes

bool CBattleProxy_Net::addBattleCommand(std::int64_t source, int turn, EBattleCommandID command,
                                        std::int64_t target) {
  if (!battleContext || !isOpen()) return false;
  sendBinary(CPacket_c2s_addCommand(source, turn, static_cast<int>(command), target));
  // True means sent, not accepted.
  return true;
}

void CBattleProxy_Net::changeRequest(std::int64_t source, std::int64_t target, int) {
  if (battleContext)
    addBattleCommand(source, battleContext->getTurn(1), EBattleCommandID::ePositionChange, target);
}

void CBattleProxy_Net::chat(std::int64_t source, EChatKind kind, const std::string& say) {
  sendBinary(CPacket_c2s_chat{source, kind, say});
}

}  // namespace btl
