/*
 * Counts the active and the passive blocks on a memory and shows each count beside the player's
 * limit and the power of those blocks, with the sum of both powers above. SetData can be called
 * again at any time, as it works everything out anew.
 */
#include "game/skillblocks/aura/UIAuraMemorySelect_Status.h"

#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserGeneral.h"
#include "ui/list/ValueRows.h"

UIAuraMemorySelect_Status::UIAuraMemorySelect_Status() {
  _powerSum.bind(this, "label_num_01");
  _valueA.bind(this, "data_01/block_a");
  // The last letter is a full-width ｐ, which is a different character from the p on the keyboard
  // and has to match the object's name.
  _valueP.bind(this, "data_01/block_ｐ");
}

void UIAuraMemorySelect_Status::SetData(const gdAuraMemory& memory) {
  struct Value {
    std::int64_t count, limit, power;
  };
  // Both halves name their labels alike, so one set of rows serves for either.
  static const ValueRows<Value> rows{
      {"label_num_00", &Value::count}, {"label_num_02", &Value::limit}, {"label_num_03", &Value::power}};
  // The power depends on the avatar who carries the memory, not on the blocks alone.
  const gdAvatar& avatar = *gdUserData::Avatar().GetAvatar(memory.avatar_no);
  const Value active{std::ranges::count_if(memory.contents, &gdSkillBlockPosition::isActiveBlock),
                     gdUserData::General().ActiveSkillBlockMax(),
                     memory.getActiveSkillBlock_battle_power(avatar)};
  const Value passive{std::ranges::count_if(memory.contents, &gdSkillBlockPosition::isPassiveBlock),
                      gdUserData::General().PassiveSkillBlockMax(),
                      memory.getPassiveSkillBlock_battle_power(avatar)};
  rows.Show(_valueA, active);
  rows.Show(_valueP, passive);
  _powerSum->setText(std::to_string(active.power + passive.power));
}
