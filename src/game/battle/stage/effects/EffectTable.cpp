#include "game/battle/stage/effects/EffectTable.h"

#include <algorithm>

#include "game/battle/stage/effects/BattleEffect.h"
#include "tables/ids/ShortNames.h"
#include "tables/ids/eBattleSETable.h"

namespace btl {
namespace {

using S = Table::eBattleSETable;
using enum EffectRow::Cue;
using enum BattleEffect::Id;

constexpr Vec3 chest{0, 75, 0}, head{0, 100, 0};

// clang-format off
constexpr EffectRow rows[] = {
    // particle   gui                           sound              offset        erase  cue
    {eHit,        0,                            0,                 chest},
    {eAppear,     0,                            S::CHARA_APPEAR,   {0, 0, -10}},
    {eVanish,     0,                            S::DEAD,           {-20, 20, 0}},
    {eDown,       0,                            S::DEAD,           chest},
    {eRevive,     0,                            S::REVIVE,         {0, 75, -10}},
    {0,           Resource::critical,           S::CRITICAL,       head,         1},
    {0,           Resource::first_down,         S::FIRST_DOWN,     {0, 125, 0},  1},

    {eHP,         0,                            S::RECOVER_HP,     chest},
    {eAura,       0,                            S::RECOVER_AURA,   chest},
    {0,           Resource::hp_recovery,        0,                 chest,        1},
    {0,           Resource::aura_recovery,      0,                 chest,        1},
    {0,           Resource::aura_damage,        0,                 head,         1},

    {ePoison,     0,                            S::POISON,         chest},
    {eCurse,      0,                            S::CURSE,          chest},
    {eSleep,      0,                            S::SLEEP,          chest},
    {eParalysis,  0,                            S::PARALYSIS,      chest},
    {eConfuse,    0,                            S::CONFUSE,        chest},
    {eCharm,      0,                            S::CHARM,          chest},
    {eBlind,      0,                            S::BLIND,          chest},
    {eWeak,       0,                            S::WEAK,           chest},
    {eForcedVosk, 0,                            S::VOSK,           chest},
    {eBurn,       0,                            S::BURN,           chest},
    {eFocus,      0,                            S::FOCUS,          chest},
    {eWatchout,   0,                            S::WATCHOUT,       chest},
    {eDouble,     0,                            S::DOUBLE,         chest},
    {eBomb,       0,                            S::BOMB_APPEAR,    chest},
    {eCountdown,  0,                            0,                 chest},
    {eBlast,      0,                            S::BOMB_EXPLOSION, chest},

    {0,           Resource::cover,              S::COVER,          chest,        0,     OnNew},
    {7004050,     Resource::parry,              S::PARRY,          chest,        0,     OnNew},
    {7004060,     Resource::barrier,            S::BARRIER,        chest,        0,     OnNew},
    {0,           Resource::counter,            S::COUNTER,        chest,        0,     OnNew},
    {0,           Resource::miss,               S::MISS,           chest,        0,     OnNew},
    {7004030,     0,                            S::COMMAND_ACCL,   chest,        0,     Always},
    {7004040,     0,                            S::COMMAND_DELAY,  chest,        0,     Always},

    // Power, toughness, sense, mental, speed, technique, and all of them.
    {7002190,     70416,                        S::STATUS_DOWN,    chest,        1,     Queued},
    {7002200,     70417,                        S::STATUS_DOWN,    chest,        1,     Queued},
    {7002210,     70418,                        S::STATUS_DOWN,    chest,        1,     Queued},
    {7002220,     70419,                        S::STATUS_DOWN,    chest,        1,     Queued},
    {7002230,     70420,                        S::STATUS_DOWN,    chest,        1,     Queued},
    {7002240,     70421,                        S::STATUS_DOWN,    chest,        1,     Queued},
    {7002250,     0,                            S::STATUS_DOWN,    chest,        1,     Queued},
    {7003000,     70422,                        S::STATUS_UP,      chest,        1,     Queued},
    {7003010,     70423,                        S::STATUS_UP,      chest,        1,     Queued},
    {7003020,     70424,                        S::STATUS_UP,      chest,        1,     Queued},
    {7003030,     70425,                        S::STATUS_UP,      chest,        1,     Queued},
    {7003040,     70426,                        S::STATUS_UP,      chest,        1,     Queued},
    {7003050,     70427,                        S::STATUS_UP,      chest,        1,     Queued},
    {7003060,     0,                            S::STATUS_UP,      chest,        1,     Queued},
    // A cure of ailments, and the four attributes.
    {7003220,     0,                            S::RECOVER_STATUS, chest,        1,     Queued},
    {7003240,     0,                            S::ATTR_CHANGE,    chest,        1,     Queued},
    {7003241,     0,                            S::ATTR_CHANGE,    chest,        1,     Queued},
    {7003242,     0,                            S::ATTR_CHANGE,    chest,        1,     Queued},
    {7003243,     0,                            S::ATTR_CHANGE,    chest,        1,     Queued},

    {0,           Resource::battle_start},
    {0,           Resource::battle_wave,        S::WAVE},
    {0,           Resource::battle_wave_next},
    {0,           Resource::battle_wave_last},
    {0,           Resource::first_command,      S::FIRST_ATTACK,   {},           1},
    {0,           Resource::team_combo,         S::COMBO_TEAM,     {},           1.5f},
    {0,           Resource::team_aura_recovery, 0,                 {0, -100, 0}, 3},
    {0,           Resource::time_up,            S::TIMEUP},
    {0,           Resource::draw,               S::TIMEUP},
    {0,           Resource::win,                S::WIN},
    {0,           Resource::lose,               S::LOSE},
    {0,           Resource::mission_clear,      S::MISSION_CLEAR},
    {0,           Resource::mission_failed,     S::LOSE},
};
// clang-format on

}  // namespace

std::span<const EffectRow> effectTable() { return rows; }

const EffectRow* effectRow(std::uint32_t id) {
  const auto at = std::ranges::find(rows, id, &EffectRow::id);
  return at == std::end(rows) ? nullptr : at;
}

}  // namespace btl
