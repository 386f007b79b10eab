// All skill blocks of the player, with a mark on those that one avatar uses.
#include "entities/gdAuraMemory.h"
#include "game/Screens.h"
#include "game/skillblocks/blocks/BlockFacts.h"
#include "game/skillblocks/blocks/UISkillBlockDetailView.h"
#include "game/skillblocks/blocks/UISkillBlockList_Button.h"
#include "game/skillblocks/blocks/UISkillBlockList_Sort.h"
#include "ui/widgets/UICommonButton_CheckMark.h"

namespace {

// Walks the avatar's memories by number from 1 and stops at the first number that Find doesn't
// know. The numbers therefore have to be without gaps, or later memories would go unsearched. An
// avatar without memories uses no block.
bool liesOnAnyMemory(int avatar_no, AuraItem block) {
  for (int am_no = 1; const gdAuraMemory* memory = gdUserData::AuraMemory().Find(avatar_no, am_no); ++am_no)
    if (std::ranges::count(memory->contents, block, &gdSkillBlockPosition::skillblock_id)) return true;
  return false;
}

// The grid of blocks with its header. What it lists and in which order comes from
// UISkillBlockList_Sort, whose values the sort dialog changes; the header's name follows the
// focus.
struct UISkillBlockList : UIAuraViewListBase<UISkillBlockList_Button> {
  Add<UICommonButton_CheckMark> _sortBtn{this, "anchor_top/btn_sort_00"};
  Get<Label> _aMax{this, "anchor_top/block_a/label_num"};
  Get<Label> _pMax{this, "anchor_top/block_p/label_num"};
  Get<Label> _sMax{this, "anchor_top/block_s/label_num"};
  Get<Label> _forcusName{this, "anchor_top/block_name/1line/label_00"};
  Get<Label> _forcusName1{this, "anchor_top/block_name/2line/label_01"};
  Get<Label> _forcusName2{this, "anchor_top/block_name/2line/label_00"};
  int _avatar = 0;

  UISkillBlockList() { grid.bind(this, "list_scroll/scrollview/grid"); }

  std::uint32_t ResId() const override { return Resource::ui_list_06; }
  std::uint32_t FocusResId() const override { return Resource::ic_forcus_cur3; }

  void OnAwake() override {
    // Set before the base class awakes, so that a button filled from there on is already compared
    // with the right avatar in OnChangeButton.
    _avatar = BlockFacts::ActiveAvatar();
    UIAuraViewListBase::OnAwake();
    SetPageGuide(Text::VIEWCOMMENT_SkillBlockList);
    const auto& blocks = gdUserData::SkillBlock().SkillBlockList();
    // Counted over everything the player owns, not over Result(), so a filter doesn't change these
    // numbers.
    for (const auto& [label, kind] :
         {std::pair{_aMax, BlockFacts::Active}, {_pMax, BlockFacts::Passive}, {_sMax, BlockFacts::System}})
      label->setText(std::to_string(std::ranges::count(blocks, kind, BlockFacts::KindOf)));
    _sortBtn->SetCallback([this] { UISkillBlockList_Sort::Open([this] { ReloadList(); }); });
    UpdateForcusName();
  }

  Items CreateDataList() override {
    // Set along with the data, so the mark also follows a filter that was changed in the dialog,
    // whose callback reloads the list.
    _sortBtn->CheckMark(UISkillBlockList_Sort::IsFiltered());
    return UISkillBlockList_Sort::Result();
  }

  void OnChangeButton(UISkillBlockList_Button& btn, AuraItem data) override {
    UIAuraViewListBase::OnChangeButton(btn, data);
    btn.IsUsed(liesOnAnyMemory(_avatar, data));
  }

  // A block without a reading uses the one-line layout, one with a reading the two-line layout.
  // Without a focused block both are hidden and the labels keep their old text.
  void UpdateForcusName() {
    const gdSkillBlock* block = BlockFacts::Owned(Forcus());
    _forcusName->object()->parent()->setActive(block && block->name_kana.empty());
    _forcusName1->object()->parent()->setActive(block && !block->name_kana.empty());
    if (!block) return;
    _forcusName->setText(block->name);
    _forcusName1->setText(block->name);
    _forcusName2->setText(block->name_kana);
  }

  void OnTapButton(UISkillBlockList_Button& btn) override {
    // The focus has to move first, as UpdateForcusName reads it back through Forcus().
    SetForcus(btn._data, false);
    UpdateForcusName();
    gsSound::PlaySE(SE::SE_SELECT);
  }

  void OnLongTapButton(UISkillBlockList_Button& btn) override {
    gsSound::PlaySE(SE::SE_OK);
    // The target must be set before the view changes, because the detail view copies it into a
    // constant member when it is constructed.
    UISkillBlockDetailView::SetTarget(static_cast<std::uint16_t>(btn._data));
    ViewHolder()->ChangeView(View::UISkillBlockDetailView);
  }
};
PART(UISkillBlockList);

class UISkillBlockListView : public UIAuraViewListViewBase {
  void OnStart() override {
    // The marks are about the active avatar, so with number 0 there is nobody to compare with and
    // no list is built.
    if (BlockFacts::ActiveAvatar() == 0) return Holder()->BackViewSoon();
    Show<UISkillBlockList>(Resource::ui_aura_block_list);
  }
};
PART(UISkillBlockListView);

}  // namespace
