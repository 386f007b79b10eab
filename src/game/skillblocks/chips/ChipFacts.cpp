/*
 * Looks up the player's chips, draws their icon, type and rank, and saves a changed favourite
 * mark. Functions that take a number go through owned and so cope with a chip that is gone; those
 * that take a chip expect one that the tables know. The favourite toggle is inverted throughout,
 * so reading, comparing and saving have to agree on that.
 */
#include "game/skillblocks/chips/ChipFacts.h"

#include "game/Screens.h"
#include "game/missions/rewards/RankLook.h"
#include "protocol/Inchip.h"
#include "rules/Growth.h"
#include "tables/rows/M_InchipType.h"

namespace ChipFacts {

const gdInchip* owned(std::uint64_t inchip_no) {
  const gdInchip* chip = gdUserData::Inchip().QelInchip.find(inchip_no);
  return chip && chip->Master() ? chip : nullptr;
}

gdInchip ofMaster(const Table::M_InchipRow& master) {
  return {rules::newInchip(*gdTable::Instance(), master.inchip_id)};
}

void showIcon(Ref<Picture> into, std::uint64_t inchip_no) {
  const gdInchip* chip = owned(inchip_no);
  // Picture 0 stands for no chip.
  ShowPicture(into, chip ? chip->Master()->icon : 0);
}

void showType(Ref<SceneObject> plate, const gdInchip& chip) {
  const auto* row = gdTable::Instance()->InchipType.Item(type(chip));
  // A type without a row hides the plate and leaves its old colour and text.
  plate->setActive(row);
  if (!row) return;
  plate->get<Sprite>()->setColor(cmnUtilities::ToColor(row->type_color));
  plate->find("label_01")->get<Label>()->setText(row->type_str);
}

void showRank(Ref<SceneObject> around, const gdInchip& chip) {
  const RankLook look = RankLook::of(chip.get_rank);
  around->find("icon_rank")->get<Sprite>()->setSpriteName(look.letter);
  around->find("icon_waku")->get<Sprite>()->setSpriteName(look.frame);
}

bool isFavoriteChanged(Ref<Toggle> toggle, std::uint64_t inchip_no) {
  const gdInchip* chip = owned(inchip_no);
  // Equal means changed, because the toggle shows the opposite of the mark. A favourite starts
  // with the toggle off; once it is switched on, both are true and there is something to save.
  return chip && chip->is_favorite == toggle->value();
}

Task<bool> SaveFavorite(Ref<Toggle> toggle, std::uint64_t inchip_no) {
  // Nothing to save counts as success, also when the chip is no longer owned, so the caller can
  // simply go on.
  if (!isFavoriteChanged(toggle, inchip_no)) co_return true;
  const InchiFavoriteRequestBody request{inchip_no, !toggle->value()};
  co_return bool(co_await netSeqInchiFavorite::Ask(request));
}

}  // namespace ChipFacts
