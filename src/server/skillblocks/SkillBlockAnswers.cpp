// Skill blocks: their names, and where they lie on the aura memories.
#include "protocol/Avatar.h"
#include "rules/AuraBoard.h"
#include "server/Call.h"
#include "tables/ids/Values.h"
#include "tables/ids/eDialogInputTable.h"
#include "tables/rows/M_SkillBlock.h"

namespace server {

// Blocks that the avatar can't use are allowed, since a memory may be copied from another avatar.
ANSWER(AmEdit) {
  using Type = Table::eM_SkillBlockBlockType;
  require(sent.am_no >= 1 && sent.am_no <= 3);
  auto& positions = owned(call.player.u_avatar, sent.avatar_no).u_skillblock_position;
  std::erase_if(positions, [&](const auto& position) { return position.am_no == sent.am_no; });

  const bsNetResCommonStatus& status = call.player.u_status;
  rules::AuraBoard board(status.am_width, status.am_length);
  auto actives = status.a_skillblock_max, passives = status.p_skillblock_max;
  for (const auto& [id, x, y] : sent.position) {
    owned(call.player.u_skill_block, id);
    const int type = known(call.tables.SkillBlock, id).type;
    require(type == Type::eBlockType_Active || type == Type::eBlockType_Passive);
    spend(type == Type::eBlockType_Active ? actives : passives, 1);
    require(std::ranges::count(sent.position, id, &AmEditRequestBody::Position::skillblock_id) == 1);
    require(board.set(id, rules::BlockShape::of(call.tables, id), {x, y}).empty());
    positions.push_back({sent.am_no, id, x, y});
  }
}

ANSWER(AmSet) {
  require((sent.type == 1 || sent.type == 2) && sent.am_no >= 1 && sent.am_no <= 3);
  auto& avatar = owned(call.player.u_avatar, sent.avatar_no);
  (sent.type == 1 ? avatar.am_no_single : avatar.am_no_gvg) = sent.am_no;
}

// The reading may be empty, and the name blank.
ANSWER(SkillblockName) {
  using Input = Table::eDialogInputTable;
  auto& block = owned(call.player.u_skill_block, sent.skillblock_id);
  require(!sent.name.empty());
  checkInput(call, sent.name, Input::SKILLBLOCKNAME, eStatusCodeTable::SC_ContainedNgwordSkillblockName);
  checkInput(call, sent.name_kana, Input::SKILLBLOCKNAME_RUBY, eStatusCodeTable::SC_ContainedNgwordNameKana);
  block.name = sent.name;
  block.name_kana = sent.name_kana;
}

}  // namespace server
