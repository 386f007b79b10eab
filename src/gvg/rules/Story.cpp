/*
 * Finds the text rows for an effect's kind without a table entry for each kind. Kinds are grouped
 * in runs, and messagesOf looks up the run that holds a kind and counts on from the run's first
 * rows. This rests on the order of both tables: where rows are counted, they must follow each
 * other just as the kinds do.
 */
#include "gvg/rules/Story.h"

#include "tables/ids/Skills.h"

namespace gvg {
namespace {

// From this kind up to that of the next run. The rows count along with the kinds, unless they are `shared`.
struct Run {
  unsigned first;
  Messages messages;
  // With `Counted` both the beginning and the end move along with the kind, with `SharedEnd` only
  // the beginning, and with `Shared` neither. The row for failure is the same for a whole run.
  enum { Counted, SharedEnd, Shared } rows = Counted;
};

#define E(name) Table::eM_EffectEEffectID::eEffectID_##name
#define M(name) Message::eBtlLog_Msg_##name
// The effect, its beginning and its end are all built from one name, so this fits only where both
// tables use that name.
#define LASTING(name, miss)                                 \
  {                                                         \
    E(name), { M(name), M(miss), M(name##_Disappear_Turn) } \
  }
// Runs must stay in ascending order of their first kind, as the search is binary. A 0 stands where
// there is no row. Such an end must not be `Counted`, or the step would turn it into the number of
// some other row.
constexpr Run runs[] = {
    {E(None), {0, M(Damage_Miss), 0}, Run::Shared},
    LASTING(Buff_MaxHP_Fixed, Buff_Miss),
    LASTING(Debuff_MaxHP_Fixed, Debuff_Miss),
    LASTING(Change_Stone, Change_Miss),
    LASTING(AddStatus_DeadlyPoison, AddStatus_Miss),
    LASTING(AddStatus_Paralysis, AddStatus_Miss),
    LASTING(AddStatus_Hyposthenia, AddStatus_Miss),
    LASTING(AddStatus_ForcedVosk, AddStatus_Miss),
    LASTING(AddTolerance_DeadlyPoison, AddTolerance_Miss),
    LASTING(AddStatus_Spotlight, AddStatus_Miss),
    {E(AddCaution_Avoid_HPDamage_Stone),
     {M(AddCaution_Avoid_HPDamage_Stone), M(AddCaution_Miss), M(ExpiresEffect_Caution)},
     Run::SharedEnd},
    {E(AddCaution_Counter_HPDamage_Stone),
     {M(AddCaution_Avoid_HPDamage), M(AddCaution_Miss), M(ExpiresEffect_Caution)},
     Run::Shared},
    {E(AddStatus_Double_Attack),
     {M(AddStatus_Double_Attack), M(AddStatus_Double_Miss), M(ExpiresEffect_Double)},
     Run::SharedEnd},
    {E(CountDown_AddBomb), {M(CountDown_AddBomb), M(CountDown_Miss), 0}, Run::SharedEnd},
    {E(CountDown_HPDamage), {M(CountDown_HPDamage), M(CountDown_HPDamage_Miss), 0}, Run::Shared},
    {E(HPRecover_Qel_Percentage), {M(Buff_Recover_HP_Up), M(Buff_Miss), 0}, Run::Shared},
    {E(AuraRecover_Qel_Percentage), {M(Buff_Recover_Aura_Up), M(Buff_Miss), 0}, Run::Shared},
    {E(StatusRecover_MaxHP), {M(StatusRecover_MaxHP), M(StatusRecover_Miss), 0}, Run::SharedEnd},
    {E(StatusReset_MaxHP), {M(StatusReset_MaxHP), M(StatusReset_Miss), 0}, Run::SharedEnd},
    {E(Swap_Buff), {M(StatusReset_AllStatusChange), M(StatusReset_Miss), 0}, Run::Shared},
    {E(Command_Delay_Fixed), {Message::eBtlLog_Msg0301, Message::eBtlLog_Msg0300, 0}, Run::Shared},
    {E(Command_Accel_Fixed), {Message::eBtlLog_Msg0302, Message::eBtlLog_Msg0300, 0}, Run::Shared},
    {E(Command_Stun_Fixed), {Message::eBtlLog_Msg0303, Message::eBtlLog_Msg0300, 0}, Run::Shared},
    {E(Command_Remove), {Message::eBtlLog_Msg0304, Message::eBtlLog_Msg0300, 0}, Run::Shared},
    {E(Command_Swap), {Message::eBtlLog_Msg0305, Message::eBtlLog_Msg0300, 0}, Run::Shared},
    {E(Special_WarpTurn), {M(Special_WarpTurn), M(Special_Miss), 0}, Run::SharedEnd},
    {E(Buff_Recover_HP_Up), {M(Buff_Recover_HP_Up), M(Buff_Miss), 0}, Run::SharedEnd},
};
#undef LASTING
#undef M
#undef E

}  // namespace

Messages messagesOf(int effect) {
  // upper_bound gives the first run that begins after the kind, so the one before it holds the
  // kind. No kind may lie below the first run.
  const Run& run = *(std::ranges::upper_bound(runs, static_cast<unsigned>(effect), {}, &Run::first) - 1);
  // The third kind of a run has step 2: its beginning is `begins` + 2 unless the run is `Shared`,
  // and its end is `ends` + 2 only if it is `Counted`.
  const int step = effect - static_cast<int>(run.first);
  return {run.messages.begins + (run.rows == Run::Shared ? 0 : step), run.messages.fails,
          run.messages.ends + (run.rows == Run::Counted ? step : 0)};
}

}  // namespace gvg
