/*
 * Shows one skill block in a modal window, with its name, description, rarity and shape, and for
 * others than system blocks also its values and the Qel it needs. Each Open picks a title, the
 * belongings from which the values are computed, and perhaps an avatar to compare with, and passes
 * them to SkillBlockWindow::Show. Show creates the window that suits the kind of block and fills
 * it once; later changes to the block aren't followed.
 */
#include "game/skillblocks/blocks/UISkillBlockPopup.h"

#include "entities/gdAvatar.h"
#include "game/Screens.h"
#include "game/skillblocks/blocks/BlockFacts.h"
#include "game/skillblocks/shape/UISkillBlockMesh.h"
#include "ui/list/ValueRows.h"

namespace {

// One class for two layouts. The fields marked ifThere may stay unbound, so they are used only
// after Show has ruled out a system block.
struct SkillBlockWindow : UIModalBase {
  Add<UICommonButton> _closeBtn1{this, "btn_close_anchor/btn_close"};
  Add<UICommonButton> _closeBtn2{this, "btn_00"};
  Get<Label> _title{this, "cap_header/Label_title"};
  Get<SceneObject> _blockTF{this, "icon_block/icon/block_00"};
  Get<Label> _name{this, "label_00"};
  Get<Label> _text{this, "scroll/scrollview/label_01"};
  Get<Label> _rarity{this, "label_num_00"};
  // The window of a system block has none of these.
  Get<SceneObject> _status{this, "status_00", ifThere};
  Get<Sprite> _typeColor{this, "status_00/type", ifThere};
  Get<Label> _type{this, "status_00/type/label_00", ifThere};
  Get<Label, 6> _need{this, "qel/label_num_{0:D2}", ifThere};
  Get<Label, 6> _red{this, "qel/red_{0:D2}/label_num_00", ifThere};

  void OnAwake() override {
    for (const auto& button : {_closeBtn1, _closeBtn2}) button->SetCallback([this] { Close(); });
  }

  static void Show(int title, const gdSkillBlock& block, const gdBelongings& of, const gdAvatar* avatar) {
    const bool isSystem = BlockFacts::KindOf(block) == BlockFacts::System;
    const auto window = Create<SkillBlockWindow>(isSystem ? Resource::ui_aura_block_data_s_dialog
                                                          : Resource::ui_aura_block_data_dialog);
    window->object()->setName(formatText("ui_aura_block_data{0}_dialog", isSystem ? "_s" : ""));
    window->_title->setText(gdTable::GetString(title));
    window->_name->setText(block.name);
    window->_text->setText(block.Description(of));
    window->_rarity->setText(std::to_string(BlockFacts::Rarity(block)));
    const auto mesh = UISkillBlockMesh::Create(window->_blockTF, 21);
    mesh->InitBlock_Small(block);
    mesh->FillSlot({120, 120});
    // Must stay ahead of the two calls below, which write to labels that the window of a system
    // block doesn't have.
    if (isSystem) return;
    window->SetStatus(block, of);
    window->SetQelStatus(BlockFacts::Need(block), avatar);
  }

  void SetStatus(const gdSkillBlock& block, const gdBelongings& of) {
    struct Values {
      std::string lv, lvMax, power, cost, turn, useCnt;
    };
    // Built once for all windows: it holds only label names and pointers to members, and the
    // window's own object comes in with Show.
    static const ValueRows<Values> rows{{"label_num_00", &Values::lv},    {"label_num_02", &Values::lvMax},
                                        {"label_num_03", &Values::power}, {"label_num_04", &Values::cost},
                                        {"label_num_05", &Values::turn},  {"label_num_06", &Values::useCnt}};
    using std::to_string;
    const std::string& noLevel = gdTable::GetString(Text::SKILLBLOCK_PASSIVE_EMPTY_LEVEL);
    const std::string& none = gdTable::GetString(Text::SKILLBLOCK_PASSIVE_EMPTY_PARAM);
    const std::string power = to_string(block.Power(of));
    const bool isPassive = BlockFacts::KindOf(block) == BlockFacts::Passive;
    // A passive block has just its power to show; the other five places get the texts for empty
    // values. All members are strings, so the compiler wouldn't notice two of them swapped: keep
    // to the order of Values.
    rows.Show(_status, isPassive ? Values{noLevel, noLevel, power, none, none, none}
                                 : Values{to_string(block.lv), to_string(block.lv_max), power,
                                          to_string(block.NeedMop(of)), BlockFacts::TurnText(block.Turn(of)),
                                          to_string(block.UseCnt())});
    // A passive block has no command type to show, so its plate is hidden and what the next lines
    // set on it stays unseen.
    _typeColor->object()->setActive(!isPassive);
    _typeColor->setColor(gdSkillBlock::CommandTypeColor(BlockFacts::CommandType(block)));
    _type->setText(gdSkillBlock::CommandTypeString(BlockFacts::CommandType(block)));
  }

  // Without an avatar the need is compared with itself, so nothing is spare or short and no red
  // number appears.
  void SetQelStatus(const QelStatus& need, const gdAvatar* avatar) {
    const QelStatus have = avatar ? avatar->getAdjusted_Qel() : need;
    for (std::size_t i = 0; const auto kind : BlockFacts::QelKinds) {
      // Widened before subtracting, so that the difference isn't limited to the range of the
      // level's own type. With 20 of 30 needed it is -10, and the red label shows "-10", sign
      // included.
      const std::int64_t spare = std::int64_t{have.*kind} - need.*kind;
      _need[i]->setText(std::to_string(need.*kind));
      _red[i]->setText(std::to_string(spare));
      // The index moves on only here, at its last use. The parent is switched, so the whole red
      // mark goes with its number.
      _red[i++]->object()->parent()->setActive(spare < 0);
    }
  }
};

// Everything that isn't passive, system blocks included, gets the title for active ones.
int titleOfOwnedBlock(const gdSkillBlock& block) {
  return BlockFacts::KindOf(block) == BlockFacts::Passive ? Text::SKILLBLOCK_DETAIL_PASSIVE
                                                          : Text::SKILLBLOCK_DETAIL_ACTIVE;
}

}  // namespace

// The only way in that passes an avatar on, and so the only one that can show red numbers.
void UISkillBlockPopup::Open(const gdSkillBlock& block, const gdAvatar* avatar) {
  SkillBlockWindow::Show(titleOfOwnedBlock(block), block, gdUserData::Belongings(), avatar);
}

void UISkillBlockPopup::Open(const gdSkillBlock& block, const gdBelongings& of) {
  SkillBlockWindow::Show(titleOfOwnedBlock(block), block, of, nullptr);
}

// A row of the tables has no level or chips of a player, so Fresh first makes a block of it that
// Show can treat like any other.
void UISkillBlockPopup::Open(const Table::M_SkillBlockRow& block) {
  SkillBlockWindow::Show(Text::SKILLBLOCK_DETAIL_UNIT, BlockFacts::Fresh(block), gdUserData::Belongings(),
                         nullptr);
}
