#pragma once
#include "protocol/BattlePackets.h"

// What is said to the arena's lobby and in its rounds. Commands and chat are those of guild battles, and
// entities/Deck.h reads and writes decks.
//
//   link.sendBinary(CPacket_pvp_c2s_turn{CPacket_pvp_c2s_turn::countDownStart});
namespace btl {

struct CAvatar {
  std::int32_t body = 0, face = 0, hair = 0, hair_color = 0, eyes_color = 0;
  std::int64_t equip2 = 0, equip3 = 0;
  RECORD(CAvatar, body, face, hair, hair_color, eyes_color, equip2, equip3)
};

struct CUser {
  std::int64_t id = 0;
  std::string name;
  std::int32_t win = 0, draw = 0, join = 0;
  CAvatar avatar;
  RECORD(CUser, id, name, win, draw, join, avatar)

  int lose() const { return static_cast<int>(std::int64_t{join} - win - draw); }
};

struct CDeck {
  std::string data;  // JSON
  RECORD(CDeck, data)
};

// ---- to the servers

struct CPacket_pvp_c2s_entry {
  static constexpr std::string_view type = "c2s:entry";
  std::string seq() const { return "centry"; }
  CUser user;
  RECORD(CPacket_pvp_c2s_entry, user)
};

struct CPacket_pvp_c2s_ready {
  static constexpr std::string_view type = "c2s:ready";
  std::string seq() const { return "cready"; }
  CDeck deck;
  RECORD(CPacket_pvp_c2s_ready, deck)
};

// A piece of a deck's text, for a server that takes no long packets. The last one is a
// `CPacket_pvp_c2s_ready`.
struct CPacket_pvp_c2s_readyEx {
  static constexpr std::string_view type = "c2s:readyEx";
  std::string seq() const { return "creadyEx"; }
  CDeck deck;
  RECORD(CPacket_pvp_c2s_readyEx, deck)
};

struct CPacket_pvp_c2s_turn {
  static constexpr std::string_view type = "c2s:turn";
  static constexpr std::int32_t countDownStart = -1, battleStart = -2;  // in the place of a turn
  std::string seq() const { return "cturn"; }
  std::int32_t turn = 0;
  std::int32_t check_sum = 0;  // after the turn before it; 0 until one has run
  RECORD(CPacket_pvp_c2s_turn, turn, check_sum)
};

struct CPacket_pvp_c2s_end {
  static constexpr std::string_view type = "c2s:end";
  enum EResult : std::int32_t { eWin = 1, eLose, eDraw };
  std::string seq() const { return "cend"; }
  std::int32_t result = 0;
  RECORD(CPacket_pvp_c2s_end, result)
};

// ---- from them; those that are only a header are in `PacketType`

struct CPacket_pvp_s2c_matching {
  static constexpr std::string_view type = "s2c:matching";
  std::optional<CUser> red_user, blue_user;
  std::string round_url;
  RECORD(CPacket_pvp_s2c_matching, red_user, blue_user, round_url)
};

struct CPacket_pvp_s2c_ready {
  static constexpr std::string_view type = "s2c:ready";
  CDeck red_deck, blue_deck;
  std::optional<std::int32_t> seed;  // of the match; without one it has the usual dice
  RECORD(CPacket_pvp_s2c_ready, red_deck, blue_deck, seed)
};

struct CPacket_pvp_s2c_turn {
  static constexpr std::string_view type = "s2c:turn";
  std::int32_t red_turn = 0, red_check_sum = 0, blue_turn = 0, blue_check_sum = 0;
  RECORD(CPacket_pvp_s2c_turn, red_turn, red_check_sum, blue_turn, blue_check_sum)
};

struct CPacket_pvp_s2c_end {
  static constexpr std::string_view type = "s2c:end";
  std::string pairkey;
  RECORD(CPacket_pvp_s2c_end, pairkey)
};

}  // namespace btl
