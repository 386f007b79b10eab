#include "game/skillblocks/aura/UIAuraMemorySelect_Status.h"

#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "entities/gdAvatar.h"
#include "ui/list/ValueRows.h"

const Bindings& UIAuraMemorySelect_Status::GetInitialData() const {
  using Self = UIAuraMemorySelect_Status;
  static const Bindings all{
      Bind::get("label_num_01", &Self::_powerSum),
      Bind::get("data_01/block_a", &Self::_valueA),
      Bind::get("data_01/block_ｐ", &Self::_valueP),
  };
  return all;
}

void UIAuraMemorySelect_Status::SetData(const gdAuraMemory& memory) {
  struct Value {
    std::int64_t count, limit, power;
  };
  static const ValueRows<Value> rows{
      {"label_num_00", &Value::count}, {"label_num_02", &Value::limit}, {"label_num_03", &Value::power}};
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
