#pragma once
#include "engine/data/Json.h"

// What is said on the link of a guild battle; ArenaPackets.h has the arena's. A packet is one binary message,
// a JSON object with the header's members before its own:
//
//   link.sendBinary(CPacket_c2s_chat{source, EChatKind::eText, "こんにちは"});
//
//   const auto header = fromJson<CPacketCommonHeader>(text);
//   if (header && header->type == CPacket_s2c_chat::type) hear(fromJson<CPacket_s2c_chat>(text));
//
// The server also sends work images (gvg/formats/WorkImage.h): alone for a client that is out of step, and
// with the text of a `CPacket_s2c_enter` after it for one that enters.
namespace btl {

constexpr std::size_t longestPacket = 1 << 20;

struct CPacketCommonHeader {
  std::optional<std::string> type;
  std::string seq;
  std::optional<std::string> now;
  RECORD(CPacketCommonHeader, type, seq, now)
};

// The types of packets that are only a header.
namespace PacketType {
#define BARE(name) constexpr std::string_view name = "s2c:" #name;
BARE(prepare)
BARE(wait)
BARE(finish)
BARE(wrongCommand)
BARE(invalidMessage)
BARE(battleEnd)
BARE(userNoData)
BARE(versionMismatch)
BARE(periodBefore)
BARE(periodAfter)
BARE(initializeError)
BARE(noContext)
BARE(routeError)
BARE(turnError)
BARE(userDuplicate)
BARE(misMatching)
BARE(nobody)
BARE(escapeWin)
BARE(escapeLose)
#undef BARE
// What has happened to the link; "seq" has the details.
constexpr std::string_view connectionTimeout = "eError_connectionTimeout", sendingData = "eError_sendingData",
                           linkFailed = "eError_WebSocket_unknown", linkClosed = "eError_WebSocket_closed";
}  // namespace PacketType

enum class EChatKind : std::int32_t { eNone, eSystemInfomation, eText, eFixedPhrase, eStamp };

struct CChatLog {
  std::string say_date;  // "2026-01-01 12:00:00"
  std::int32_t chat_no = 0;
  std::int64_t source = 0, user_id = 0;  // 0 for a line of the system
  EChatKind kind{};
  std::string say;  // the text, or the id of a phrase or stamp
  RECORD(CChatLog, say_date, chat_no, source, user_id, kind, say)
};

struct CBattleLog {
  std::int32_t turn = 0;
  std::string log;  // JSON
  RECORD(CBattleLog, turn, log)
};

struct CPacketCommand {
  std::int64_t source = 0, target = 0;
  std::int32_t command = 0;  // an `EBattleCommandID`
  RECORD(CPacketCommand, source, target, command)
};

// ---- to the server

struct CPacket_c2s_enter {
  static constexpr std::string_view type = "c2s:enter";
  std::string seq() const { return "c2s:enter"; }
  RECORD(CPacket_c2s_enter)
};

struct CPacket_c2s_probe {
  static constexpr std::string_view type = "c2s:probe";
  std::string seq() const;  // tells the device's time
  RECORD(CPacket_c2s_probe)
};

struct CPacket_c2s_addCommand {
  static constexpr std::string_view type = "c2s:addCommand";
  CPacket_c2s_addCommand() = default;
  CPacket_c2s_addCommand(std::int64_t fighter, std::int32_t shown, std::int32_t command, std::int64_t target)
      : source(fighter), turn(shown), battle_command{fighter, target, command} {}
  std::string seq() const { return "caddCommand"; }
  std::int64_t source = 0;
  std::int32_t turn = 0;
  CPacketCommand battle_command;
  RECORD(CPacket_c2s_addCommand, source, turn, battle_command)
};

struct CPacket_c2s_setAutoMode {
  static constexpr std::string_view type = "c2s:setAutoMode";
  std::string seq() const { return "c"; }
  std::int64_t source = 0, value = 0;
  RECORD(CPacket_c2s_setAutoMode, source, value)
};

// A wish to change places. Our client gives it as a command.
struct CPacket_c2s_changeRequest {
  static constexpr std::string_view type = "c2s:changeRequest";
  std::string seq() const { return "c"; }
  std::int64_t source = 0, target = 0, mode = 0;  // 1 to the rear, 2 to the front
  RECORD(CPacket_c2s_changeRequest, source, target, mode)
};

struct CPacket_c2s_chat {
  static constexpr std::string_view type = "c2s:chat";
  std::string seq() const { return "cchat"; }
  std::int64_t source = 0;
  EChatKind kind{};
  std::string say;
  RECORD(CPacket_c2s_chat, source, kind, say)
};

struct CPacket_c2s_getChatLog {
  static constexpr std::string_view type = "c2s:getChatLog";
  std::string seq() const { return "cgetChatLog"; }
  std::int32_t oldest_chat_no = 0;  // the 20 lines before it; 0: the newest
  RECORD(CPacket_c2s_getChatLog, oldest_chat_no)
};

struct CPacket_c2s_getBattleLog {
  static constexpr std::string_view type = "c2s:getBattleLog";
  std::string seq() const { return "cgetBattleLog" + std::to_string(oldest_turn); }
  std::int32_t oldest_turn = 0;  // the ten turns before it; 0: the newest
  RECORD(CPacket_c2s_getBattleLog, oldest_turn)
};

struct CPacket_c2s_syncAction {
  static constexpr std::string_view type = "c2s:syncAction";
  std::string seq() const { return "c2s:syncAction:" + std::to_string(turn); }
  std::int32_t turn = 0, check_sum = 0;
  RECORD(CPacket_c2s_syncAction, turn, check_sum)
};

// ---- from the server

struct CPacket_s2c_enter {
  static constexpr std::string_view type = "s2c:enter";
  std::int32_t until_start_milli_seconds = 0;
  RECORD(CPacket_s2c_enter, until_start_milli_seconds)
};

struct CPacket_s2c_preStart {
  static constexpr std::string_view type = "s2c:preStart";
  std::int32_t until_start_milli_seconds = 0;
  RECORD(CPacket_s2c_preStart, until_start_milli_seconds)
};

struct CPacket_s2c_notifyOnlineStatus {
  static constexpr std::string_view type = "s2c:notifyOnlineStatus";
  std::int64_t source = 0;
  std::int32_t value = 0;  // 1 for one who has gone, 0 for one who has come
  RECORD(CPacket_s2c_notifyOnlineStatus, source, value)
};

struct CPacket_s2c_notifyCommand {
  static constexpr std::string_view type = "s2c:notifyCommand";
  std::int32_t turn = 0;
  std::optional<CPacketCommand> battle_command;
  RECORD(CPacket_s2c_notifyCommand, turn, battle_command)
};

struct CPacket_s2c_notifyChangeRequest {
  static constexpr std::string_view type = "s2c:notifyChangeRequest";
  std::int64_t source = 0, target = 0;
  std::int32_t mode = 0;  // 1 to the rear, 2 to the front
  RECORD(CPacket_s2c_notifyChangeRequest, source, target, mode)
};

struct CPacket_s2c_notifySetAutoMode {
  static constexpr std::string_view type = "s2c:notifySetAutoMode";
  std::int64_t source = 0;
  std::int32_t value = 0;
  RECORD(CPacket_s2c_notifySetAutoMode, source, value)
};

struct CPacket_s2c_syncAction {
  static constexpr std::string_view type = "s2c:syncAction";
  std::int32_t turn = 0;  // that slot 0 is at before it runs
  RECORD(CPacket_s2c_syncAction, turn)
};

struct CPacket_s2c_chat {
  static constexpr std::string_view type = "s2c:chat";
  std::optional<CChatLog> chat_log;
  RECORD(CPacket_s2c_chat, chat_log)
};

struct CPacket_s2c_returnChatLog {
  static constexpr std::string_view type = "s2c:returnChatLog";
  std::optional<std::vector<CChatLog>> chat_logs;
  RECORD(CPacket_s2c_returnChatLog, chat_logs)
};

struct CPacket_s2c_returnBattleLog {
  static constexpr std::string_view type = "s2c:returnBattleLog";
  std::vector<CBattleLog> battle_logs;
  RECORD(CPacket_s2c_returnBattleLog, battle_logs)
};

struct CPacket_s2c_functionCall {
  static constexpr std::string_view type = "s2c:functionCall";
  std::int64_t source = 0;
  std::int32_t value = 0, param1 = 0, param2 = 0;
  RECORD(CPacket_s2c_functionCall, source, value, param1, param2)
};

// ---- their texts

// `members` is a JSON object.
std::string packetText(std::string_view type, std::string_view seq, std::string_view members = "{}");
// A server's packets also tell its time.
std::string packetText(std::string_view type, std::string_view seq, std::string_view now,
                       std::string_view members);

template <class Packet>
std::string packetText(const Packet& fromClient) {
  return packetText(Packet::type, fromClient.seq(), toJson(fromClient));
}

}  // namespace btl
