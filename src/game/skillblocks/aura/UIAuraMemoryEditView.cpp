/*
 * Runs the screen where blocks are laid on an aura memory. The view holds buff, the edited copy
 * that outlasts a trip to the chips; UIAuraMemoryEdit joins the board, the list of blocks not on
 * it and the status panel. A touch on a list button, a block or the preview ends in Drag, and the
 * board reports back to DragFinish, which copies its memory into buff. Saving sends buff, and
 * leaving compares it with the stored memory to decide whether to ask.
 */
#include "game/skillblocks/aura/UIAuraMemoryEditView.h"

#include "data/gdUserDataAvatar.h"
#include "data/gdUserGeneral.h"
#include "game/Screens.h"
#include "game/skillblocks/aura/UIAuraMemoryBoard.h"
#include "game/skillblocks/aura/UIAuraMemorySelectView.h"
#include "game/skillblocks/aura/UIAuraMemorySelect_Status.h"
#include "game/skillblocks/blocks/BlockFacts.h"
#include "game/skillblocks/blocks/UISkillBlockList_Button.h"
#include "game/skillblocks/blocks/UISkillBlockList_Sort.h"
#include "game/skillblocks/blocks/UISkillBlockPopup.h"
#include "game/skillblocks/shape/UISkillBlockInchip.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/ids/eIdTutorial.h"
#include "ui/widgets/UICommonButton_CheckMark.h"

namespace {

// ---- the panel below the board: the block that has the focus, or else the whole memory

struct UIAuraMemoryEdit_Status : UIBase {
  // Reuses the display of the select view with the labels bound to the names in this panel.
  struct MemoryStatus : UIAuraMemorySelect_Status {
    MemoryStatus() {
      _powerSum.bind(this, "label_num_00");
      _valueA.bind(this, "block_a");
      _valueP.bind(this, "block_p");
    }
  };

  struct BlockStatus : UIBase {
    Get<Sprite> _icon{this, "block_00/icon_a"};
    Get<Label> _ruby{this, "block_00/label_s_00"};
    Get<Label> _name{this, "block_00/label_00"};
    Get<Label> _rarity{this, "label_num_00"};
    Get<Label> _level{this, "label_num_01"};
    Add<UISkillBlockInchip> _inchip{this, "slot_chip", ifThere};
    Add<UICommonButton> _editBtn{this, "btn01_s", ifThere};
    Ref<UISkillBlockMesh> _shape;

    void SetData(const gdSkillBlock& block) {
      // One mesh is kept and filled anew for each block shown.
      if (!_shape) _shape = UISkillBlockMesh::Create(_icon->object(), 20);
      _shape->InitBlock_Small(block);
      _shape->FillSlot({40, 40});
      const bool isPassive = BlockFacts::KindOf(block) == BlockFacts::Passive;
      _name->setText(block.name);
      _ruby->setText(block.name_kana);
      _rarity->setText(std::to_string(BlockFacts::Rarity(block)));
      _level->setText(isPassive ? gdTable::GetString(Text::SKILLBLOCK_PASSIVE_EMPTY_LEVEL)
                                : std::to_string(block.lv));
      // A panel without a chip slot is finished here; the colour and the edit button belong to the
      // one that has it.
      if (!_inchip) return;
      _icon->setColor(gdSkillBlock::CommandTypeColor(BlockFacts::CommandType(block)));
      _inchip->Init(block);
      BlockFacts::SetInchipEditButton(_editBtn, block);
      // Comes after SetInchipEditButton so that the tutorial has the last word on the button.
      if (gsTutorial::IsFirstTutorial()) _editBtn->setEnabled(false);
    }
  };

  Add<BlockStatus> _statusA{this, "data_a"};
  Add<BlockStatus> _statusP{this, "data_p"};
  Add<MemoryStatus> _statusM{this, "data_01"};

  // Whatever isn't active is shown on the passive page.
  void DispBlock(const gdSkillBlock& block) {
    Only(BlockFacts::KindOf(block) == BlockFacts::Active ? _statusA : _statusP)->SetData(block);
  }
  void DispBoard(const gdAuraMemory& memory) { Only(_statusM)->SetData(memory); }

  // Switches the page on and the two others off before it is filled, and hands it back with its
  // own type so that the matching SetData is called.
  template <class Page>
  Ref<Page> Only(Ref<Page> page) {
    for (const auto& other : {_statusA->object(), _statusP->object(), _statusM->object()})
      other->setActive(other == page->object());
    return page;
  }
};

// ---- the board and the list beside it

struct UIAuraMemoryEdit : UIAuraViewListBase<UISkillBlockList_Button> {
  using Button = UISkillBlockList_Button;

  Add<UIAuraMemoryBoard> _board{this, ""};
  Add<UIAuraMemoryEdit_Status> _status{this, "anchor_btn_bottom/subwin"};
  Add<UICommonButton> _saveBtn{this, "anchor_btn_bottom/btn00_s_00"};
  Add<UICommonButton> _autoSetBtn{this, "anchor_btn_bottom/btn00_s_01"};
  Add<UICommonButton_CheckMark> _sortBtn{this, "anchor_btn_top/btn_sort_00"};
  Ref<UIAuraMemoryEditView> _view;
  Ref<UISkillBlockMesh> _dummyMesh;  // the block that has the focus, hovering over the board

  UIAuraMemoryEdit() { grid.bind(this, "scroll/scrollview/grid"); }

  void OnAwake() override {
    // The part must be made while the edit view is the current one.
    _view = ViewHolder()->Current().as<UIAuraMemoryEditView>();
    // The board is filled before the base class wakes, because the list leaves out what lies on
    // it. The preview needs the board's panel, and BoardChanged needs the preview, which it hides.
    _board->InitBoard(
        _view->buff, [this](auto& mesh) { OnTapBlock(mesh.Id()); },
        [this](auto& mesh) {
          DispStatus(mesh.Id(), false);
          UISkillBlockPopup::Open(blockOf(mesh.Id()), &avatar());
        },
        [this](auto& mesh) {
          DispStatus(mesh.Id(), true);
          Drag(&mesh);
        });
    CreateDummyMesh();
    UIAuraViewListBase::OnAwake();
    SetPageGuide(Text::VIEWCOMMENT_AuraMemoryEdit);
    // What the board dropped while loading is thereby dropped from buff too.
    BoardChanged();

    _sortBtn->SetCallback([this] {
      UISkillBlockList_Sort::Open([this] {
        ReloadList();
        DispStatus(0, false);
      });
    });
    _autoSetBtn->SetCallback([this] { AutoSetBlock(); });
    _saveBtn->SetCallback([this] { run(ConnectSaveMemory()); });
  }

  // ---- what may go onto the board

  static const gdSkillBlock& blockOf(AuraItem id) { return *BlockFacts::Owned(id); }
  // The id must be one the player owns, as blockOf uses the result of the lookup unchecked.
  static bool isActive(AuraItem id) { return BlockFacts::KindOf(blockOf(id)) == BlockFacts::Active; }
  const gdAvatar& avatar() const { return *gdUserData::Avatar().GetAvatar(_view->buff.avatar_no); }

  // Tried at 0,0 of an empty board: a block that sticks out there sticks out everywhere. Three in
  // a row on a 2 by 2 board is too large.
  static bool IsSizeShortage(AuraItem id) {
    const rules::AuraBoard empty(gdUserData::General().AuraMemoryW(), gdUserData::General().AuraMemoryH());
    return !empty.isInner(rules::BlockShape(blockOf(id).Shape()), {});
  }
  bool IsQelShortage(AuraItem id) const { return !blockOf(id).IsEnable(avatar()); }
  // Counts the blocks of the same kind, including one that is being dragged. With one active slot
  // and one active block on the board, 1 >= 1 bars any further active one. Ask before adding the
  // block, or it counts itself.
  bool IsWakuShortage(AuraItem id) const {
    const gdUserGeneral& player = gdUserData::General();
    const auto alike =
        std::ranges::count(_board->Blocks(), isActive(id), [](auto& mesh) { return isActive(mesh->Id()); });
    return alike >= (isActive(id) ? player.ActiveSkillBlockMax() : player.PassiveSkillBlockMax());
  }
  // The first reason that applies is the one shown, so a block that is too large is called that
  // even when its slots are full as well.
  Button::WarningMode WarningOf(AuraItem id) const {
    return IsSizeShortage(id)   ? Button::Size
           : IsQelShortage(id)  ? Button::Qel
           : IsWakuShortage(id) ? Button::Waku
                                : Button::None;
  }
  // True for a block that may not be lifted from the list, whatever the reason.
  bool IsBlack(AuraItem id) const { return WarningOf(id) != Button::None; }

  // ---- the list

  std::uint32_t ResId() const override { return Resource::ui_list_06; }
  std::uint32_t FocusResId() const override {
    return IsBlack(Forcus()) ? Resource::ic_forcus_cur4 : Resource::ic_forcus_cur3;
  }

  // Those that the avatar can't use come last, and after them those that are too large.
  Items CreateDataList() override {
    _sortBtn->CheckMark(UISkillBlockList_Sort::IsFiltered());
    Items ids = UISkillBlockList_Sort::Result();
    std::erase_if(ids, [this](AuraItem id) {
      // The list holds only active and passive blocks, and none that the board already has.
      return BlockFacts::KindOf(blockOf(id)) > BlockFacts::Passive ||
             std::ranges::count(_board->Blocks(), id, [](auto& mesh) { return mesh->Id(); });
    });
    // max treats a block without a warning like one that only lacks a slot, so the list keeps its
    // order when the last slot is filled or freed. The stable sort keeps the player's chosen order
    // within each group.
    std::ranges::stable_sort(ids, {}, [this](AuraItem id) { return std::max(WarningOf(id), Button::Waku); });
    return ids;
  }

  void OnChangeButton(Button& btn, AuraItem data) override {
    UIAuraViewListBase::OnChangeButton(btn, data);
    const Button::WarningMode warning = WarningOf(data);
    btn.Warning(warning);
    if (warning == Button::Qel) btn.SetErrorColor(avatar());
  }

  // ---- what happens

  void DispStatus(AuraItem block, bool force) {
    // 0 stands for no block. What is shown goes by Forcus() after the call, which needn't be the
    // block passed in.
    SetForcus(block, force);
    if (Forcus())
      _status->DispBlock(blockOf(Forcus()));
    else
      _status->DispBoard(_board->Memory());
    // Hidden every time; a tap in the list brings it back through UpdateDummyMesh.
    _dummyMesh->object()->setActive(false);
  }

  // Has to follow each change of the board, as saving and the question on leaving look at buff and
  // not at the board.
  void BoardChanged() {
    _view->buff = _board->Memory();
    DispStatus(0, false);
  }

  // It is lifted as soon as it is touched.
  void CreateDummyMesh() {
    _dummyMesh = UISkillBlockMesh::Create(_board->panel, 5);
    _dummyMesh->object()->setName("dummyMesh");
    _dummyMesh->setColor(UIAuraMemoryBoard::Grey);
    // The long tap does the lifting, and with a threshold of 0 it comes with the first touch.
    _dummyMesh->SetButtonEvent({}, [this] { Lift(Forcus()); }, {});
    _dummyMesh->object()->get<UIButtonEx>()->LongTapThreshold = 0;
  }

  // Called after DispStatus, which has hidden the preview, so returning early leaves it hidden for
  // a block that can't go on.
  void UpdateDummyMesh() {
    if (!Forcus() || IsBlack(Forcus())) return;
    _dummyMesh->InitBlock_Large(blockOf(Forcus()));
    _dummyMesh->object()->setPosition(_dummyMesh->GridToPos({}) + Vec2{0.5f, -0.5f} * _dummyMesh->GridSize());
    _dummyMesh->object()->setActive(true);
  }

  void OnTapBlock(AuraItem id) {
    DispStatus(id, false);
    gsSound::PlaySE(SE::SE_SELECT);
  }

  void OnTapButton(Button& btn) override {
    // The order matters: OnTapBlock moves the focus and hides the preview, then the preview is
    // drawn for the new focus.
    OnTapBlock(btn._data);
    UpdateDummyMesh();
  }

  void OnLongTapButton(Button& btn) override {
    DispStatus(0, false);
    UISkillBlockPopup::Open(blockOf(btn._data), &avatar());
  }

  // False leaves the drag to the list, which scrolls with it.
  bool OnDragStartButton(Button& btn, Vec2 delta) override {
    if (!IsDragHorizontal(delta) || IsBlack(btn._data)) return false;
    Lift(btn._data);
    return true;
  }

  // The block joins the board before the list is reloaded, so its button disappears while it is
  // still at the finger. The list keeps its position.
  void Lift(AuraItem id) {
    DispStatus(id, true);
    Drag(_board->AddBlock(blockOf(id)));
    ReloadListFixedPos();
  }

  void Drag(Ref<UISkillBlockMesh> mesh) {
    _board->DragBegin(mesh, [this, mesh](bool stillOnBoard) { DragFinish(mesh, stillOnBoard); });
  }

  // When the block was taken off, mesh is empty and mustn't be used; the list is reloaded to show
  // its button again. When it stayed, the button went at the lifting.
  void DragFinish(Ref<UISkillBlockMesh> mesh, bool isSuccess) {
    BoardChanged();
    if (isSuccess) {
      mesh->Shining();
      if (gsTutorial::IsFirstTutorial()) gsTutorial::AdvNext = true;
    } else {
      gsSound::PlaySE(SE::SE_PARTS_REMOVE);
      ReloadListFixedPos();
    }
  }

  // Lays the strongest blocks of the list that fit, active ones first, unless what lay there was stronger.
  void AutoSetBlock() {
    const gdAuraMemory before = _board->Memory();
    // Empties the board first, so that the blocks that lay there are in the list again and their
    // slots are free.
    _board->Reload({before.avatar_no, before.am_no, {}});
    Items blocks = CreateDataList();
    // false sorts before true, which puts active blocks first, and the negated power puts the
    // strongest first within each kind.
    std::ranges::stable_sort(blocks, {}, [](AuraItem id) {
      return std::pair(!isActive(id), -blockOf(id).Power(gdUserData::Belongings()));
    });
    for (const AuraItem id : blocks)
      if (!IsBlack(id)) _board->AutoSet(blockOf(id));
    const auto power = [this](const gdAuraMemory& memory) {
      return avatar().getAdjusted_battle_power(&memory);
    };
    // On equal power the new filling stays.
    if (power(_board->Memory()) < power(before)) _board->Reload(before);
    ReloadList();
    BoardChanged();
  }

  Task<> ConnectSaveMemory() {
    DispStatus(0, false);
    // In the first tutorial the save goes ahead without a question.
    if (!gsTutorial::IsFirstTutorial()) {
      if (co_await UIDialogHolder::Open(Dialog::AURAMEMORY_EDIT_SAVECHECK) != UINormalDialog::Right)
        co_return;
    }
    // When the server refuses, the view stays open with the edit. When it agrees, the stored
    // memory matches buff, so going back raises no question.
    if (co_await SaveAuraMemory(_view->buff)) ViewHolder()->BackView();
  }
};
PART(UIAuraMemoryEdit);

}  // namespace

void UIAuraMemoryEditView::OnAwake() { gsTutorial::InvalidTapInFirstTutorial(); }

void UIAuraMemoryEditView::OnStart() {
  // Coming from the select view, the edit starts from the stored state of the memory chosen there.
  // After the back button buff is kept, which is what brings an edit back from the chips.
  if (const auto select = Holder()->PeekBackStackHistory<UIAuraMemorySelectView>();
      select && !IsFromTheBackButton()) {
    buff = {select->avatar_no, select->am_no, {}};
    Discard();
  }
  // Without an avatar there is nothing to edit, and the part, which uses it unchecked, mustn't be
  // shown.
  if (!gdUserData::Avatar().GetAvatar(buff.avatar_no)) return Holder()->BackViewSoon();
  gsTutorial::InvalidTapInFirstTutorial();
  Show<UIAuraMemoryEdit>(Resource::ui_aura_equip);
  gsTutorial::CheckToPlayFirstTutorialInPass(Table::eIdTutorial::eT_1STEditAuraMemory);
}

// Leaving goes ahead only through changeViewProcess: at once for the chips or an unchanged memory,
// otherwise when the right button is chosen.
void UIAuraMemoryEditView::OnChangeViewPreProcess(int nextView, bool,
                                                  std::function<void()> changeViewProcess) {
  if (nextView == View::UIInChipSelectView || !IsChange()) return changeViewProcess();
  UIDialogHolder::Open(Dialog::AURAMEMORY_EDIT_CHANGEVIEW, {.right = [this, changeViewProcess] {
                         Discard();  // the view may stay in the history
                         changeViewProcess();
                       }});
}

// The order is ignored because a block that is lifted and put back moves to the end: 101, 110 and
// 110, 101 on the same cells are no change. A memory that isn't stored counts as unchanged.
bool UIAuraMemoryEditView::IsChange() const {
  const gdAuraMemory* target = gdUserData::AuraMemory().Find(buff.avatar_no, buff.am_no);
  return target && !std::ranges::is_permutation(target->contents, buff.contents, [](auto& a, auto& b) {
           return a.skillblock_id == b.skillblock_id && a.pos_x == b.pos_x && a.pos_y == b.pos_y;
         });
}

// Leaves buff as it is when no such memory is stored.
void UIAuraMemoryEditView::Discard() {
  if (const gdAuraMemory* target = gdUserData::AuraMemory().Find(buff.avatar_no, buff.am_no)) buff = *target;
}
PART(UIAuraMemoryEditView);
