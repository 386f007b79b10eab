/*
 * Shows one skill block in full, either as the player owns it or as its master row would be when
 * new. OnStart checks the target, picks the page by the block's kind and hands the block to
 * SetData. The pages build on each other: each SetData calls the one below it and then fills the
 * labels that it adds. Only an owned block gets working buttons for its name and chips, and a new
 * name is shown once the server has accepted it.
 */
#include "game/skillblocks/blocks/UISkillBlockDetailView.h"

#include "engine/touch/Slider.h"
#include "game/Screens.h"
#include "game/skillblocks/blocks/BlockFacts.h"
#include "game/skillblocks/shape/UISkillBlockInchip.h"
#include "game/skillblocks/shape/UISkillBlockMesh.h"
#include "game/status/UIAvatarTopQelHex.h"
#include "protocol/Avatar.h"
#include "tables/ids/eDialogInputTable.h"
#include "tables/rows/M_Rarity.h"
#include "ui/list/ValueRows.h"

namespace {

// What all three pages show.
struct UISkillBlockDetail : UIBase {
  Get<Label> _detail{this, "subwin_01/scrollview/label_00"};
  Get<SceneObject> _blockPos{this, "anchor_btn_top/pos_block"};
  // Members are initialised in the order of their declaration, so the window has to stand before
  // everything that is looked up within it.
  Get<SceneObject> _window{this, "anchor_btn_top/subwin_00"};
  Get<SceneObject> _rarity{_window, "rarity"};
  Add<UIAvatarTopQelHex> _hex{_window, "hex/GameObject/pos_hex"};
  // Optional, as the page for active blocks keeps its name and reading inside the input button and
  // binds them there.
  Get<Label> _name{_window, "Label_00", ifThere};
  Get<Label> _ruby{_window, "Label_01", ifThere};

  virtual void SetData(const gdSkillBlock& block, bool /*isOwned*/) {
    SetPageGuide(Text::VIEWCOMMENT_SkillBlockDetail);
    UISkillBlockMesh::Create(_blockPos, 5)->InitBlock_Large(block);
    _detail->setText(block.Description(gdUserData::Belongings()));
    _hex->UpdateInfoHex(BlockFacts::Need(block));
    const auto* rarity = gdTable::Instance()->Rarity.Item(BlockFacts::Rarity(block));
    // Lights the stars below the rarity's key: with key 3 the children 0, 1 and 2. Without a row
    // all stay dark.
    for (int star = 0; star < _rarity->childCount(); ++star)
      _rarity->child(star)->setActive(rarity && star < rarity->key);
    SetName(block);
  }

  // Stands apart from SetData so that a renaming can refresh the two labels alone.
  void SetName(const gdSkillBlock& block) {
    _name->setText(block.name);
    _ruby->setText(block.name_kana);
  }
};

struct UISkillBlockDetailS : UISkillBlockDetail {};
PART(UISkillBlockDetailS);

struct UISkillBlockDetailP : UISkillBlockDetail {
  void SetData(const gdSkillBlock& block, bool isOwned) override {
    // The labels 03 and 04 are Manipulate and Conjure, the reverse of their order in QelKinds, so
    // the rows can't be built from that array.
    static const ValueRows<QelStatus> needs{
        {"hex/label_hex_num_00", &QelStatus::Enhance}, {"hex/label_hex_num_01", &QelStatus::Transmute},
        {"hex/label_hex_num_02", &QelStatus::Emit},    {"hex/label_hex_num_03", &QelStatus::Manipulate},
        {"hex/label_hex_num_04", &QelStatus::Conjure}, {"hex/label_hex_num_05", &QelStatus::Special}};
    // The rows are made once, but the function in them asks for the belongings at every showing,
    // so changed chips count.
    static const ValueRows<gdSkillBlock> power{
        {"data/label_num_00", [](auto& of) { return of.Power(gdUserData::Belongings()); }}};
    UISkillBlockDetail::SetData(block, isOwned);
    needs.Show(_window, BlockFacts::Need(block));
    power.Show(_window, block);
  }
};
PART(UISkillBlockDetailP);

struct UISkillBlockDetailA : UISkillBlockDetailP {
  Get<Label> _awake{this, "anchor_btn_top/awakening/label_num"};
  Add<UICommonButton> _input{_window, "input_00"};
  Get<Sprite> _typeWin{_window, "type"};
  Get<Label> _type{_window, "type/label_00"};
  Get<Slider> _exp{_window, "exp"};
  Add<UISkillBlockInchip> _inchip{_window, "slot_chip"};
  Add<UICommonButton> _btnInchipEdit{_window, "btn01_s"};

  UISkillBlockDetailA() {
    // Replaces the two optional bindings of the base, so that SetName works here without knowing
    // the difference.
    _name.bind(_window, "input_00/Label_00");
    _ruby.bind(_window, "input_00/Label_01");
  }

  void SetData(const gdSkillBlock& block, bool isOwned) override {
    static const ValueRows<gdSkillBlock> values{
        {"label_num_00", &gdSkillBlock::lv},
        {"label_num_02", &gdSkillBlock::lv_max},
        {"data/label_num_01",
         [](auto& of) { return BlockFacts::TurnText(of.Turn(gdUserData::Belongings())); }},
        {"data/label_num_02", [](auto& of) { return of.NeedMop(gdUserData::Belongings()); }},
        {"data/label_num_03", &gdSkillBlock::UseCnt}};
    UISkillBlockDetailP::SetData(block, isOwned);
    values.Show(_window, block);
    _typeWin->setColor(gdSkillBlock::CommandTypeColor(BlockFacts::CommandType(block)));
    _type->setText(gdSkillBlock::CommandTypeString(BlockFacts::CommandType(block)));
    // A block that isn't owned has gathered no experience, so its bar stays at 0.
    _exp->setValue(isOwned ? block.ExpPercentage(0) : 0);
    _awake->setText(std::to_string(block.awake_cnt));
    _awake->object()->parent()->setActive(block.awake_cnt != 0);
    _inchip->Init(block);

    _btnInchipEdit->SetActive(isOwned);
    for (const char* sign : {"bg", "icon"}) _input->object()->find(sign)->setActive(isOwned);
    _input->setEnabled(isOwned);
    // Below here the block is looked up among the player's own, which a mere master row needn't
    // be.
    if (!isOwned) return;
    BlockFacts::SetInchipEditButton(_btnInchipEdit, block);
    // Keeps the number and looks the block up at the tap, so a second renaming starts from the
    // name that the first one left.
    _input->SetCallback([this, id = block.skillblock_id] { run(ChangeNameDialog(*BlockFacts::Owned(id))); });
  }

  // From the reading one can step back to the name. No name at all brings back the first ones.
  Task<> ChangeNameDialog(gdSkillBlock block) {
    using Input = Table::eDialogInputTable;
    // The loop runs until there is a reading. The name starts with the present one and afterwards
    // holds what was typed last, so a step back offers that again.
    std::optional<std::string> name = block.name, ruby;
    while (!ruby) {
      name = co_await UIDialogHolder::OpenInput(Input::SKILLBLOCKNAME, *name, true);
      // Giving up at the name ends it all, and nothing is sent.
      if (!name) co_return;
      if (name->empty()) {
        // Sets the reading as well, which ends the loop without asking for it.
        name = column(block.Master(), &Table::M_SkillBlockRow::name);
        ruby = column(block.Master(), &Table::M_SkillBlockRow::name_kana);
      } else {
        // Giving up here leaves the reading unset, and the loop returns to the name. An empty text
        // is a value and is sent as such.
        ruby = co_await UIDialogHolder::OpenInput(Input::SKILLBLOCKNAME_RUBY, block.name_kana, true);
      }
    }
    const SkillblockNameRequestBody request{block.skillblock_id, *name, *ruby};
    // The local copy still has the old name, so the block is looked up again after the request.
    if (co_await netSeqSkillblockName::Ask(request)) SetName(*BlockFacts::Owned(block.skillblock_id));
  }
};
PART(UISkillBlockDetailA);

}  // namespace

void UISkillBlockDetailView::OnStart() {
  const auto [id, isOwned] = shown_;
  const auto* master = gdTable::Instance()->SkillBlock.Item(id);
  // All of this has to be settled before the block is read below: no target, a number without a
  // row, or an owned block that the player doesn't have.
  if (id == 0 || !master || (isOwned && !BlockFacts::Owned(id))) return Holder()->BackViewSoon();
  const gdSkillBlock block = isOwned ? *BlockFacts::Owned(id) : BlockFacts::Fresh(*master);
  const BlockFacts::Kind kind = BlockFacts::KindOf(block);
  // Active and Unit blocks share the last page. The part is asked for by its base type, and the
  // virtual SetData reaches the one that belongs to the page.
  Show<UISkillBlockDetail>(kind == BlockFacts::Passive  ? Resource::ui_aura_block_data_p
                           : kind == BlockFacts::System ? Resource::ui_aura_block_data_s
                                                        : Resource::ui_aura_block_data_a)
      ->SetData(block, isOwned);
}
PART(UISkillBlockDetailView);
