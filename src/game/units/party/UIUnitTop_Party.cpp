/*
 * Draws one party, with four unit windows, the leader's window and the total cost, and reports
 * taps by slot number. SetData keeps a copy of the record, and avatar(), unit() and costTotal()
 * look up the player's data through it at each call. The windows are redrawn only by SetData,
 * while OnUpdate watches whether the cost has become too high. OnAwake has to come first, as it
 * makes the slots, and _cachedTex must be set before a party with a known avatar is shown.
 */
#include "game/units/party/UIUnitTop_Party.h"

#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataUnit.h"
#include "data/gdUserGeneral.h"
#include "game/Screens.h"
#include "game/tutorial/gsTutorial.h"
#include "game/units/UnitFacts.h"
#include "ui/common/AvatarFigure.h"
#include "ui/common/RedIf.h"
#include "ui/view/UICameraHolder.h"

namespace {

// Without a unit, or without a row of pictures for it, the defaults hold: scale 1000 at 0, 0.
UIUnitTop_Party::PosScale placeOf(const gdUnit* unit) {
  const auto* looks = unit ? picturesOf(*unit) : nullptr;
  return looks ? UIUnitTop_Party::PosScale{looks->scale, looks->pos_x, looks->pos_y}
               : UIUnitTop_Party::PosScale{};
}

}  // namespace

// ---- a unit

UIUnitTop_Party::Slot::Slot() {
  _btn.bind(this, "");
  _tf00.bind(this, "unit");
  _tf01.bind(this, "unit_empty");
  _add.bind(this, "unit_empty/btn01_s");
  _bgTex.bind(this, "unit/unit_tex/texture_01");
  _type.bind(this, "unit/unit_clipping/character_type");
  _rarity.bind(this, "unit/unit_clipping/label_num_00");
  _level.bind(this, "unit/unit_clipping/lebel_text");
  _cost.bind(this, "unit/unit_clipping/cost/label_basecost_point");
}

void UIUnitTop_Party::Slot::SetData(const gdUnit* unit) {
  _tf00->setActive(unit);
  _tf01->setActive(!unit);
  ShowPicture(_bgTex, unit ? illustOf(*unit) : 0);
  Debug_PosScale(placeOf(unit));
  // The picture and its place are set for an empty slot too, so that nothing of the last unit
  // stays there. The texts may remain, since their half of the window is hidden.
  if (!unit) return;
  _rarity->setText(std::to_string(column(unit->Master(), &Table::M_UnitRow::rarity)));
  _level->setText(std::to_string(unit->lv));
  _type->setSpriteName(unit->getAtkAttrSpriteName());
  _cost->setText(std::to_string(unit->getCost()));
}

void UIUnitTop_Party::Slot::Debug_PosScale(const PosScale& src) {
  _bgTex->object()->setScale(src.scale ? src.scale / 1000.f : 1);
  _bgTex->object()->setPosition(Vec2{src.pos_x / 100.f, src.pos_y / 100.f});
  // Kept in whole numbers as given, so that reading it back is exact and not rounded through the
  // floats above.
  Debug_PosScaleBuff = src;
}

// ---- the party

UIUnitTop_Party::UIUnitTop_Party() {
  _number.bind(this, "party_frame/spcard_rabel");
  _costAll.bind(this, "cost/label_basecost_point", ifThere);
  _avatarBtn.bind(this, "avatar_window");
  _avatarTF00.bind(_avatarBtn, "avatar");
  _avatarUiTex.bind(_avatarBtn, "avatar/avatar_clipping/pos_avatar_top00");
  _avatarType.bind(_avatarBtn, "avatar/marks/character_type");
  _avatarLevel.bind(_avatarBtn, "avatar/marks/level_num");
}

void UIUnitTop_Party::OnAwake() {
  // A function and not a number, so that a maximum that rises later counts at the next comparison.
  SetHaveStamina([] { return gdUserData::General().StaminaMax(); });
  for (int number = 1; auto& slot : _slots)
    slot = object()->find(formatText("unit_window_{0}", number++))->add<Slot>();
}

void UIUnitTop_Party::SetCallback(const OnSlot& tap) {
  // std::bind copies the callback into each button together with its slot, so the caller's own may
  // go.
  _avatarBtn->SetCallback(std::bind(tap, AvatarSlot));
  for (int i = 0; const auto& slot : _slots) slot->_btn->SetCallback(std::bind(tap, i++));
}

void UIUnitTop_Party::SetCallbackLong(const OnSlot& tap) {
  _avatarBtn->SetCallbackLongTap(std::bind(tap, AvatarSlot));
  // In the first tutorial a long tap works on the avatar alone, which is why its callback is set
  // before this line.
  if (gsTutorial::IsFirstTutorial()) return;
  for (int i = 0; const auto& slot : _slots) slot->_btn->SetCallbackLongTap(std::bind(tap, i++));
}

void UIUnitTop_Party::ShowAddButtons(bool show) {
  for (const auto& slot : _slots) slot->_add->setActive(show);
}

const gdAvatar* UIUnitTop_Party::avatar() const { return gdUserData::Avatar().GetAvatar(_data.avatar_no); }

const gdUnit* UIUnitTop_Party::unit(int slot) const {
  // unit_id lists pointers to the record's members: the slot picks one, and .* reads the unit's
  // number from _data. The slot must be 0 to 3.
  return gdUserData::Unit().Character.find(_data.*_data.unit_id[slot]);
}

std::uint32_t UIUnitTop_Party::costTotal() const {
  std::uint32_t total = 0;
  for (int slot = 0; slot < std::ssize(_slots); ++slot) total += unit(slot) ? unit(slot)->getCost() : 0;
  return total;
}

UIUnitTop_Party::PosScales UIUnitTop_Party::Debug_PosScaleBuff() const {
  PosScales now;
  std::ranges::transform(_slots, now.begin(), [](const auto& slot) { return slot->Debug_PosScaleBuff; });
  return now;
}

UIUnitTop_Party::PosScales UIUnitTop_Party::Debug_GetDefaultPosScale() const {
  return {placeOf(unit(0)), placeOf(unit(1)), placeOf(unit(2)), placeOf(unit(3))};
}

void UIUnitTop_Party::Debug_PosScale(const PosScales& src) {
  for (int i = 0; const auto& slot : _slots) slot->Debug_PosScale(src[i++]);
}

void UIUnitTop_Party::SetData(const bsNetResCommonUParty& data) {
  _data = data;
  _number->setText(formatText(gdTable::GetString(Text::PARTY_EDIT_SLOTNAME), int{data.party_id}));
  for (int i = 0; const auto& slot : _slots) slot->SetData(unit(i++));
  showAvatar();
  CostUpdate();
}

void UIUnitTop_Party::showAvatar() {
  const gdAvatar* shown = avatar();
  _avatarTF00->setActive(shown);
  if (!shown) return;
  _avatarLevel->setText(std::to_string(shown->lv));
  constexpr const char* types[] = {"cmn_ic_class_g", "cmn_ic_class_c", "cmn_ic_class_p", ""};
  // Clamped so that the index stays within the four names: 5 counts as 3, and -1 as 0.
  _avatarType->setSpriteName(types[std::clamp(shown->getAdjusted_AtkAttr(), 0, 3)]);

  // Shows the cached figure at once. For an avatar not drawn yet, [] adds an empty entry, which
  // also takes the previous leader off the panel.
  _avatarUiTex->setTexture((*_cachedTex)[shown->avatar_no]);
  UICameraHolder::Instance()->RequestFull(
      _avatarUiTex,
      [all = _cachedTex, no = shown->avatar_no, look = AvatarLook(*shown)]() -> Task<TexturePtr> {
        // Looked up again when the task runs, because another panel sharing the cache may have
        // drawn this avatar since the request.
        if (!(*all)[no]) {
          co_await nextFrame();
          AvatarFigure figure(look);
          co_await until([&] { return figure.isReady(); });
          (*all)[no] = figure.full();
        }
        co_return (*all)[no];
      });
}

bool UIUnitTop_Party::isTooDear() const { return costTotal() > _getHaveStamina(); }

void UIUnitTop_Party::CostUpdate() {
  _isRedCost = isTooDear();
  _costAll->setText(redIf(_isRedCost, std::to_string(costTotal())));
}

void UIUnitTop_Party::OnUpdate() {
  // The text is written again only when the colour has to change, not in each frame.
  if (_costAll && _isRedCost != isTooDear()) CostUpdate();
}
