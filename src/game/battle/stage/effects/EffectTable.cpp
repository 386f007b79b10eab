/*
 * Lists what the stage shows and plays for each effect, as one constant array. Most rows are
 * written out; those of the statuses come from expanding `STATUS` for the entries of
 * `Statuses.inc`, so a status is added there and not here. In the written rows either the particle
 * or the GUI resource is 0, meaning that there is none. `effectTable` gives out the whole array,
 * and `effectRow` searches it by the id that a row works out from its resources and cue.
 */
#include "game/battle/stage/effects/EffectTable.h"

#include <algorithm>

#include "game/battle/stage/effects/BattleEffect.h"
#include "tables/ids/ShortNames.h"
#include "tables/ids/eBattleSETable.h"

namespace btl {
namespace {

using S = Table::eBattleSETable;
using enum BattleEffect::Id;

// Heights above the fighter's position, which is at its feet.
constexpr Vec3 chest{0, 75, 0}, head{0, 100, 0};

// clang-format off
constexpr EffectRow rows[] = {
    // particle   gui                           sound              offset        erase
    {eHit,        0,                            0,                 chest},
    {eAppear,     0,                            S::CHARA_APPEAR,   {0, 0, -10}},
    {eVanish,     0,                            S::DEAD,           {-20, 20, 0}},
    {eDown,       0,                            S::DEAD,           chest},
    {eRevive,     0,                            S::REVIVE,         {0, 75, -10}},
    {0,           Resource::critical,           S::CRITICAL,       head,         1},
    {0,           Resource::first_down,         S::FIRST_DOWN,     {0, 125, 0},  1},
    {0,           Resource::status_up,          0,                 {},           1},

    {eHP,         0,                            S::RECOVER_HP,     chest},
    {eAura,       0,                            S::RECOVER_AURA,   chest},
    {0,           Resource::hp_recovery,        0,                 chest,        1},
    {0,           Resource::aura_recovery,      0,                 chest,        1},
    {0,           Resource::aura_damage,        0,                 head,         1},

#define STATUS(name, stage, words, sound, cue, ...) \
    {stage, words, sound, chest, gvg::Cue::cue == gvg::Cue::Queued, gvg::Cue::cue},
#include "gvg/Statuses.inc"
#undef STATUS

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

// The span refers to the constant array, so it stays valid as long as the program runs.
std::span<const EffectRow> effectTable() { return rows; }

const EffectRow* effectRow(std::uint32_t id) {
  // Calls `id()` on one row after another. The first match is returned, so of two rows with the
  // same id the later one would never be found.
  const auto at = std::ranges::find(rows, id, &EffectRow::id);
  return at == std::end(rows) ? nullptr : at;
}

}  // namespace btl
