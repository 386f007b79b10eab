#pragma once
#include "engine/base/DateTime.h"
#include "engine/data/Record.h"

namespace server {

// content/server/battles.json
struct BattleContent {
  struct Waits {  // in seconds
    double ticket = 600;
    double lapse = 600;     // of a pairing or a battle that nobody enters
    double countdown = 20;  // from the first entry
    double absence = 60;    // of a side in the arena, of everybody in a guild battle
    double lobby = 5;       // for another player
    double linger = 60;     // from the end until the links are closed
    double thought = 1;     // between the computer's looks at a guild battle
    double reply = 2;       // of the townspeople in the chat
    RECORD(Waits, ticket, lapse, countdown, absence, lobby, linger, thought, reply)
  };
  struct Talk {
    std::vector<std::string> greetings, answers;  // {0} is the player's name
    std::vector<std::string> greeting_words;      // by which a greeting is known,
    std::vector<std::uint16_t> greeting_codes;    // or by these phrases and stamps
    std::vector<std::uint16_t> stamps;
    std::uint32_t turns_for_a_stamp = 0;  // on average
    std::string came, went;
    RECORD(Talk, greetings, answers, greeting_words, greeting_codes, stamps, turns_for_a_stamp, came, went)
  };
  Waits battle_waits;
  Talk battle_talk;
  RECORD(BattleContent, battle_waits, battle_talk)
};

}  // namespace server
