/*
 * Shows what a change of equipment would do to an avatar, by setting its values after the change
 * against those before. UpdateInfo() derives the same three pages of six values from both avatars
 * and compares them row by row, and UpdateBP() does the like for the total power. Colours and
 * arrows tell better from worse.
 */
#include "game/equipment/change/UIEquipmentEditAvatarData.h"

#include "game/Screens.h"
#include "game/avatars/UIAvatarUtility.h"

namespace {

// mostShown limits the written number, not the comparison. isLessBetter is for values such as the
// turn, where a fall is a gain.
struct ComparedValue {
  std::int64_t value, mostShown;
  bool isLessBetter = false;
};
using ComparedPages = std::array<std::array<ComparedValue, 6>, 3>;

// The order is part of the layout: the page index selects the page object and the row index the
// label and arrow on it, so a value that moves here appears beside another caption.
ComparedPages comparedValuesOf(const gdAvatar& avatar) {
  const BasicStatus basic = avatar.getAdjusted();
  const QelStatus qel = avatar.getAdjusted_Qel();
  const auto large = [](std::int64_t value) { return ComparedValue{value, 999999}; };
  const auto small = [](std::int64_t value) { return ComparedValue{value, 9999}; };
  // Levels are capped before they are compared, unlike the other values: 99 and 105 count as the
  // same. A small value that rises from 10000 to 10500 still gets its arrow, though both would be
  // written as 9999.
  const auto level = [](std::int64_t value) { return ComparedValue{std::min<std::int64_t>(value, 99), 99}; };
  return {{{large(basic.HP), large(basic.MOP), large(avatar.getAdjusted_charge_mop()), large(avatar.getAtk()),
            large(avatar.getDef()), ComparedValue{avatar.getTurn(), 999999, true}},
           {small(basic.Power), small(basic.Toughness), small(basic.Speed), small(basic.Technique),
            small(basic.Sense), small(basic.Mental)},
           {level(qel.Enhance), level(qel.Transmute), level(qel.Emit), level(qel.Conjure),
            level(qel.Manipulate), level(qel.Special)}}};
}

void showComparedValue(Ref<Label> label, Ref<Sprite> arrow, ComparedValue after, ComparedValue before) {
  constexpr Color same{0.85f, 0.86f, 0.85f, 1}, better{0.04f, 0.85f, 1, 1}, worse{0.93f, 0.25f, 0.25f, 1};
  const bool isSame = after.value == before.value;
  // The inequality flips the result when less is better: a turn going from 100 to 80 gives false
  // != true, so it is better. For equal values this can be true as well, which is why isSame is
  // tested first for the colour and switches the arrow off.
  const bool isBetter = (after.value > before.value) != after.isLessBetter;
  label->setText(std::to_string(std::min(after.value, after.mostShown)));
  label->setColor(isSame ? same : isBetter ? better : worse);
  arrow->setEnabled(!isSame);
  arrow->setSpriteName(isBetter ? "equipment_arrow_up" : "equipment_arrow_down");
}

}  // namespace

UIEquipmentEditAvatarData::UIEquipmentEditAvatarData() {
  _center.bind(this, "avatar_data/scroll/scrollview/grid");
  _buttonLeft.bind(this, "avatar_data/btn_arrow_l");
  _buttonRight.bind(this, "avatar_data/btn_arrow_r");
  marks_.bind(this, "avatar_data/page");
  _senryoku_value.bind(this, "senryoku/label_num_00");
}

void UIEquipmentEditAvatarData::OnAwake() { _center->SetMarks({marks_, _buttonLeft, _buttonRight}); }

void UIEquipmentEditAvatarData::UpdateInfo(const gdAvatar& after, const gdAvatar& before) {
  UpdateBP(after.getAdjusted_battle_power(true), before.getAdjusted_battle_power(true));
  const ComparedPages now = comparedValuesOf(after), then = comparedValuesOf(before);
  for (int page = 0; page < std::ssize(now); ++page)
    for (int row = 0; row < std::ssize(now[page]); ++row) {
      const auto child = [&](const char* name) {
        // The row fills the two digits of the name: row 3 finds label_num_03 and arrow_03.
        return _center->PageObject(page)->find(formatText(name, row));
      };
      showComparedValue(child("label_num_{0:D2}")->get<Label>(), child("arrow_{0:D2}")->get<Sprite>(),
                        now[page][row], then[page][row]);
    }
}

// The look follows the two battle powers as passed in, while the label shows what
// GetAvatarParamSenryoku() makes of the later one.
void UIEquipmentEditAvatarData::UpdateBP(int after, int before) {
  struct Look {
    Color letters, outline;
  };
  constexpr Look same{{1, 1, 1, 1}, {0.47f, 0.35f, 0.04f, 1}},
      higher{{0.04f, 0.85f, 1, 1}, {0, 0.31f, 0.51f, 1}}, lower{{1, 0.33f, 0.33f, 1}, {0.45f, 0.17f, 0, 1}};
  const Look& look = after == before ? same : after > before ? higher : lower;
  _senryoku_value->setText(std::to_string(UIAvatarUtility::GetAvatarParamSenryoku(after)));
  _senryoku_value->setColor(look.letters);
  _senryoku_value->effectColor = look.outline;
  // The gradient is kept for an unchanged power. A rise or a fall is shown in its plain colour.
  _senryoku_value->gradient = after == before;
}
