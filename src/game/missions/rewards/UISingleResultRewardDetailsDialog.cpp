/*
 * Opens a modal that tells what a reward is: its name, number, picture and description.
 * openRewardDetails creates the dialog and then fills it from the reward. SetData handles the name
 * and the number, while GetItemText finds the description in the table that belongs to the
 * category. Both compare categories as ranges, so they depend on the order of the RewardCategory
 * constants.
 */
#include "game/missions/rewards/UISingleResultRewardDetailsDialog.h"

#include "game/Screens.h"
#include "tables/rows/M_Code.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_Inchip.h"
#include "tables/rows/M_Item.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_SpCard.h"
#include "tables/rows/M_Unit.h"
#include "ui/common/RewardCategory.h"

namespace {

using namespace RewardCategory;

// A null row gives an empty text. For a pointer to a unit's row the plain overload below is
// preferred to this template, so units get their rarity and attribute instead of a description.
std::string describe(const auto* row) { return row ? std::string(row->description) : ""; }

std::string describe(const Table::M_UnitRow* unit) {
  if (!unit) return "";
  // Support units return here, before their attack attribute is looked at.
  if (unit->btl_type == Table::eM_UnitBattleType::eBT_SupportChara)
    return formatText("レアリティー：[FFFF00]★[-]{0}\nサポートタイプ", unit->rarity);
  constexpr const char* attributes[] = {"拳", "指", "掌", "無"};
  // Values above 3 share the last entry, which keeps the index within the array: 7 reads like 3.
  return formatText("レアリティー：[FFFF00]★[-]{0}\n攻撃属性：{1}", unit->rarity,
                    attributes[std::min<int>(unit->atk_attr, 3)]);
}

std::string GetItemText(int category, std::uint32_t key) {
  const gdTable& tables = *gdTable::Instance();
  switch (category) {
    case RC_Character:
      return describe(tables.Unit.Item(key));
    case RC_Block:
      return describe(tables.SkillBlock.Item(key));
    case RC_Chip:
      return describe(tables.Inchip.Item(key));
    case RC_SpecialCard:
      return describe(tables.SpCard.Item(key));
    case RC_Equip:
      return describe(tables.Equip.Item(key));
    case RC_Blueprint:
      return describe(tables.Code.Item(key));
    default:
      // The categories from RC_Item to RC_Ticket share the item table; what is left has no
      // description and gives an empty text.
      return category >= RC_Item && category <= RC_Ticket ? describe(tables.Item.Item(key)) : "";
  }
}

// The name, and how many.
struct UISingleResultDetailsInfo : UIBase {
  Get<SceneObject> name1_sw_{this, "name_1line"};
  Get<Label> name1_1_{this, "name_1line/label_00"};
  Get<SceneObject> name2_sw_{this, "name_2line"};
  Get<Label> name2_1_{this, "name_2line/label_00"};
  Get<Label> name2_2_{this, "name_2line/label_01"};
  Get<Sprite> icon_{this, "result/icon_00"};
  Get<Label> num_{this, "result/label_num_00"};
  Get<SceneObject> dovin_D_{this, "result/label_01"};

  void SetData(int category, std::uint32_t key, std::uint32_t num) {
    SetActive(true);
    const bool mayHaveTwo = category == RC_Character || category == RC_SpecialCard;
    // The last argument of GetName picks the part of the name. Without a second part the block
    // with one line is used, otherwise the one with two, and the other block is hidden.
    const std::string second = mayHaveTwo ? GetName(category, key, 1) : "";
    name1_sw_->setActive(second.empty());
    name2_sw_->setActive(!second.empty());
    (second.empty() ? name1_1_ : name2_1_)->setText(GetName(category, key, 0));
    name2_2_->setText(second);

    // These follow the order of the categories from RC_Dovin to RC_Ticket, since the index is the
    // distance from RC_Dovin, which itself gives 0. A category put between them needs its entry
    // here at the same place.
    constexpr const char* currencies[] = {"icon_header_dyovin", "icon_header_Jewel", "icon_header_coin",
                                          "icon_header_ticket"};
    const bool isCurrency = category >= RC_Dovin && category <= RC_Ticket;
    icon_->object()->setActive(isCurrency);
    if (isCurrency) icon_->setSpriteName(currencies[category - RC_Dovin]);
    dovin_D_->setActive(category == RC_Dovin);
    // The number is given in full here, without the limit of 99,999 that the icons of the result
    // list have.
    num_->setText(std::to_string(num));
  }
};

// Its layout serves the items' dialogs, too; what is theirs is hidden there.
struct UISingleResultRewardDetailsDialog : UIModalBase {
  Add<UICommonButton> closeBtn_{this, "btn_set/btn_dialog_c_close"};
  Add<UICommonButton> xBtn_{this, "btn_close_anchor/btn_close"};
  Get<Picture> icon_{this, "icon/ic"};
  Add<UISingleResultDetailsInfo> type02_{this, "item_by_type_02"};
  Get<Label> text_{this, "scroll_view/name_label"};

  void OnCreate() override {
    for (const auto& button : {closeBtn_, xBtn_}) button->SetCallback([this] { object()->destroy(); });
    tm_->InitFromObject(object());
    tm_->SetDelay(OpenAnim, 0.5f);
    Open();
  }
};

}  // namespace

void openRewardDetails(const ResultAwardInfo& reward) {
  const auto dialog = UIModalBase::Create<UISingleResultRewardDetailsDialog>(Resource::ui_item_detail_dialog);
  dialog->type02_->SetData(reward.Category, reward.Key, reward.Num);
  ShowPicture(dialog->icon_, reward.Icon);
  dialog->text_->setText(GetItemText(reward.Category, reward.Key));
}
