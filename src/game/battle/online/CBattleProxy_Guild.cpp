/*
 * Plays a guild battle in three slots of battle state. Each syncAction packet runs one turn on
 * slot 0, after slot 2 has kept the state from before it, and answers the server with a hash of
 * the outcome. The stage awaits progressTurn, which moves slot 2 into slot 1 and redraws from
 * there. A state image from the server waits in recoverData until the next turn loads it into slot
 * 0. Turns and most reports about fighters are ignored until binEnter has created the battle.
 */
#include "game/battle/online/CBattleProxy_Guild.h"

#include "game/battle/core/prepare/BattlePrepare.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/stack/BattleStackManager.h"
#include "gvg/CGvG.h"
#include "gvg/formats/WorkImage.h"

namespace btl {
namespace {

// How long the work image says it is that the message begins with.
std::optional<std::uint64_t> workImageLength(std::string_view message) {
  // The packed length lies in bytes 12 to 15, so a message needs 16 bytes before it can be read.
  // It is copied out because the text needn't be aligned for an integer.
  constexpr std::size_t place = 12;
  std::uint32_t packed = 0;
  if (message.size() < place + sizeof packed || !message.starts_with(gvg::workImageMagic)) return {};
  message.copy(reinterpret_cast<char*>(&packed), sizeof packed, place);
  // Widened before the frame is added, so a huge packed length can't wrap round to a small one.
  return std::uint64_t{packed} + gvg::workImageFrame;
}

}  // namespace

CBattleProxy_Guild::CBattleProxy_Guild() {
  listenToStart();
  listenToFighters();
  listenToErrors();

  on<CPacket_s2c_syncAction>([this](const auto& packet) {
    require(packet.turn >= 0);
    if (battleContext) runTurn(packet.turn);
  });
  // Taken by value, since the lines are rewritten in place with the user id that belongs to each
  // avatar.
  on<CPacket_s2c_returnChatLog>([this](CPacket_s2c_returnChatLog packet) {
    if (!battleContext || !packet.chat_logs) return;
    for (CChatLog& line : *packet.chat_logs) line = withUser(std::move(line));
    onGetChatLog(*packet.chat_logs);
  });
  on<CPacket_s2c_returnBattleLog>([this](const auto& packet) { onGetBattleLog(packet.battle_logs); });
}

// ---- entering

void CBattleProxy_Guild::listenToStart() {
  on(PacketType::prepare, [this] { onPrepare(); });
  on<CPacket_s2c_enter>([this](const auto& packet) {
    require(packet.until_start_milli_seconds >= 0);
    if (!binEnter({}, packet.until_start_milli_seconds)) fail(EResult::eError_client_Internal, "etr");
  });
  // Only corrects the countdown; unlike the enter packet it neither creates the battle nor reports
  // an entry.
  on<CPacket_s2c_preStart>([this](const auto& packet) {
    require(packet.until_start_milli_seconds >= 0);
    until_start_milli_seconds = packet.until_start_milli_seconds;
  });
}

// Three kinds of message arrive here: plain packets, an image alone, and an image with an enter
// packet behind it. With an image length of 1000, a message of 1000 bytes is kept for the next
// turn, one of 1400 is split into 1000 bytes of image and 400 of packet, and one of 900 is
// incomplete and fails the link.
void CBattleProxy_Guild::take(std::string_view message) {
  const auto length = workImageLength(message);
  if (!length) return CBattleProxy_Net::take(message);
  if (message.size() == *length) {
    recoverData = message;
  } else if (message.size() < *length ||
             !binEnter(message.substr(0, *length),
                       read<CPacket_s2c_enter>(message.substr(*length)).until_start_milli_seconds)) {
    fail(EResult::eError_client_Internal, "etr");
  }
}

// Without an image the battle is as it was before its start. The stage is built on the first one for good.
bool CBattleProxy_Guild::binEnter(std::string_view image, int untilStart) {
  if (!battleContext) {
    const auto& fixed = BattlePrepare::I().fixedBattleContext;
    if (!fixed) return false;
    // Works on a copy, so the prepared context stays as it was even when the image can't be
    // expanded.
    const auto battle = std::make_unique<SBattleContext>(*fixed);
    if ((!image.empty() && !gvg::expandWork(bytesOf(image), *battle)) || !createBattle(*battle)) return false;
    // Slot 2 must hold a state from the start, as syncAction copies it whether or not a turn has
    // run.
    CGvG::battleCopy(2, 0);
  } else if (!image.empty()) {
    // The battle already exists, so this is a later entry: its image only replaces the state that
    // the next turn starts from.
    recoverData = image;
  }
  until_start_milli_seconds = untilStart;
  onEnter(EResult::eSuccess);
  return true;
}

// ---- what the fighters do

void CBattleProxy_Guild::listenToFighters() {
  on<CPacket_s2c_notifyOnlineStatus>([this](const auto& packet) {
    require(packet.source != 0 && packet.value >= 0);
    if (battleContext) battleContext->setAvatarAI(packet.source, packet.value);
  });
  on<CPacket_s2c_notifyChangeRequest>([this](const auto& packet) {
    require(packet.source != 0 && (packet.mode == 1 || packet.mode == 2));
    if (!battleContext) return;
    battleContext->changeRequest(packet.source, packet.target);
    onChangeRequest(packet.source, packet.target, packet.mode);
  });
  on<CPacket_s2c_notifySetAutoMode>([this](const auto& packet) {
    require(packet.source != 0 && (packet.value == 0 || packet.value == 1));
    setAutoModeHere(packet.source, packet.value);
  });
  // The rules have no numbered functions, so a call of one is only checked.
  on<CPacket_s2c_functionCall>([](const auto& packet) {
    constexpr int functions = 32;
    require(packet.source != 0 && packet.value >= 0 && packet.value < functions);
  });
}

// ---- turns

void CBattleProxy_Guild::runTurn(int turn) {
  // The server's state has to be in place before slot 2 is filled and the turn runs; otherwise
  // both would be based on the outdated one.
  if (!recoverData.empty() && !doRecover()) setResult(EResult::eError_client_Internal);
  CGvG::battleCopy(2, 0);
  std::array<char, 4096> log{};
  CGvG::battleExecuteLog(log);
  // Hashed after the turn has run, so the server gets the outcome under the number of the turn
  // that led to it.
  sendBinary(CPacket_c2s_syncAction{turn, CGvG::battleGetBattleContextHash(0)});
  hasTurnToShow_ = true;
  onSyncAction(turn);
  // The buffer starts zeroed, so an empty log has a zero in front. One that fills all 4096 bytes
  // has no terminator and can't be passed on as a string; 4095 characters still fit.
  if (log.front() && std::ranges::count(log, '\0')) onBattleLog({turn, log.data()});
}

bool CBattleProxy_Guild::doRecover() {
  // Emptied before it is tried, so an image that can't be unpacked isn't tried again on the next
  // turn.
  const std::string image = std::exchange(recoverData, {});
  if (!CGvG::getBattleContextWorkDecompressBinary_cs2(0, bytesOf(image))) return false;
  battleContext->recover();
  onRecover();
  return true;
}

// Of several turns that were closed meanwhile only the last is shown. After a failure there is none: the
// scene stands still behind the dialog.
Task<> CBattleProxy_Guild::progressTurn() {
  // A decided battle passes without a new turn, or the stage would wait for one that never comes.
  // The flag isn't a count: if turns 5, 6 and 7 have run meanwhile, slot 2 holds the state before
  // 7 and one pass shows it.
  co_await until([this] { return (hasTurnToShow_ || isDecided()) && !isNetError(); });
  hasTurnToShow_ = false;
  syncAction();
}

// Slot 1 has to be replaced and the caches cleared first, because the turn number, the stack and
// the characters are then brought up to date from it.
void CBattleProxy_Guild::syncAction() {
  CGvG::battleCopy(1, 2);
  battleContext->cacheAllClear();
  BattleData::Turn = battleContext->getTurn(1);
  InGame::StackManager->sync();
  InGame::CM->sync();
}

int CBattleProxy_Guild::getBGM() const { return CGvG::queryInfo_cs2(0, EQueryInfo::eBGM); }

// ---- errors

void CBattleProxy_Guild::listenToErrors() {
  using enum EResult;
  using namespace PacketType;
  using Errors = std::initializer_list<std::pair<std::string_view, EResult>>;

  // These need no reaction, but without an entry in the table they would be refused as unknown
  // types.
  for (const std::string_view type : {PacketType::wait, finish, wrongCommand, invalidMessage})
    on(type, [] {});
  // The code is copied into each handler, since the list is gone after the loop while the handlers
  // stay. Each of these errors ends the link.
  for (const auto& [type, result] : Errors{{userNoData, eError_userNoData},
                                           {versionMismatch, eError_versionMismatch},
                                           {periodBefore, eError_periodBefore},
                                           {periodAfter, eError_periodAfter},
                                           {initializeError, eError_initializeError},
                                           {noContext, eError_noContext},
                                           {routeError, eError_routeError},
                                           {turnError, eError_turnError},
                                           {userDuplicate, eError_userDuplicate}})
    on(type, [this, why = result] { fail(why); });
  for (const auto& [type, result] : Errors{{connectionTimeout, eError_connectionTimeout},
                                           {sendingData, eError_sendingData},
                                           {linkFailed, eError_WebSocket_unknown}})
    onLinkError(type, [this, why = result](const std::string& detail) { fail(why, detail); });

  // Once the battle is decided in slot 0, the server's end and the closing of the link are
  // expected; before that they are errors.
  on(battleEnd, [this] {
    if (!isDecided()) fail(eError_battleEnd);
  });
  onLinkError(linkClosed, [this](const std::string& detail) {
    if (!isDecided()) fail(eError_WebSocket_unknown, detail);
  });
}

// False after a packet that was merely refused, as that leaves the link up; true once the link has
// failed or when no battle was ever created.
bool CBattleProxy_Guild::userErrorResponse() {
  CBattleProxy_Net::userErrorResponse();
  return isNetError() || !battleContext;
}

}  // namespace btl
