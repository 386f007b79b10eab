/*
 * Shows the aura memories of one avatar as pages and lets the player assign one to single or guild
 * use, or copy the blocks of one onto another. The view's OnStart settles avatar_no before it
 * shows the part, because the part reads avatar_no and am_no from the view as soon as it awakes.
 * From then on am_no follows the pager, and avatar() and memory() look the data up afresh on each
 * call, so ShowStatus shows whatever the last request has left there. The button handlers are
 * tasks that first ask for confirmation and redraw after the change.
 */
#include "game/skillblocks/aura/UIAuraMemorySelectView.h"

#include "data/gdUserDataAvatar.h"
#include "game/Screens.h"
#include "game/skillblocks/aura/UIAuraMemoryBoard.h"
#include "game/skillblocks/aura/UIAuraMemorySelect_Status.h"
#include "game/skillblocks/blocks/BlockFacts.h"
#include "game/skillblocks/blocks/UISkillBlockPopup.h"
#include "game/tutorial/gsTutorial.h"
#include "protocol/Avatar.h"
#include "tables/ids/eIdTutorial.h"
#include "ui/list/UIPager.h"

namespace {

// The memory that was copied last. It stands with the view holder, and so is forgotten with the scene.
struct AuraQuickSave : Component {
  // Stays empty until the first quick save of the scene, which is what keeps the load button
  // disabled.
  std::optional<gdAuraMemory> memory;
};

struct UIAuraMemorySelect : UIBase {
  // The values go into the request of Set as they stand, so they can't be renumbered here alone.
  enum Use : std::uint8_t { Single = 1, Guild };

  Add<UIPager> _pager{this, "scroll/scrollview/grid"};
  Add<UIAuraMemoryBoard, 3> _boards{this, "scroll/scrollview/grid/memory_{0:D2}"};
  Get<SceneObject> _marks{this, "page"};
  Add<UICommonButton> _leftBtn{this, "btn_arrow_l"};
  Add<UICommonButton> _rightBtn{this, "btn_arrow_r"};
  Add<UIAuraMemorySelect_Status> _status{this, "subwin"};
  Get<Label> _title{this, "subwin/number"};
  Add<UICommonButton> _gvgBtn{this, "subwin/btn05_m_00"};
  Add<UICommonButton> _singleBtn{this, "subwin/btn05_m_01"};
  Add<UICommonButton> _editBtn{this, "anchor_btn_bottom/btn00_s"};
  Add<UICommonButton> _saveBtn{this, "anchor_btn_bottom/btn06_m_00"};
  Add<UICommonButton> _loadBtn{this, "anchor_btn_bottom/btn06_m_01"};
  // Set first in OnAwake, since avatar(), memory() and ShowBoard all go through it.
  Ref<UIAuraMemorySelectView> _view;

  const gdAvatar& avatar() const { return *gdUserData::Avatar().GetAvatar(_view->avatar_no); }
  const gdAuraMemory& memory() const { return *avatar().AuraMemory(_view->am_no); }
  // Creates the store on first use, so a caller gets an empty optional and needs no check for the
  // component.
  static auto& quickSeve() { return ViewHolder()->object()->getOrAdd<AuraQuickSave>()->memory; }

  void OnAwake() override {
    _view = ViewHolder()->Current().as<UIAuraMemorySelectView>();
    SetPageGuide(Text::VIEWCOMMENT_AuraMemorySelect);
    for (int am_no = 1; am_no <= 3; ++am_no) ShowBoard(am_no);
    _pager->SetMarks({_marks, _leftBtn, _rightBtn});
    // Pages count from 0 and memories from 1: page 2 is memory 3, and JumpTo below takes one off
    // again.
    _pager->OnPage = [this](int page) {
      _view->am_no = page + 1;
      ShowStatus();
    };
    _pager->JumpTo(_view->am_no - 1);
    ShowStatus();

    _editBtn->SetCallback([] { ViewHolder()->ChangeView(View::UIAuraMemoryEditView); });
    _singleBtn->SetCallback([this] { run(Set(Single, memory())); });
    _gvgBtn->SetCallback([this] { run(Set(Guild, memory())); });
    _saveBtn->SetCallback([this] { run(QuickSave(memory())); });
    _loadBtn->SetCallback([this] { run(QuickLoad(memory())); });
    // The copy outlasts this part, so loading may be possible as soon as the screen opens.
    _loadBtn->setEnabled(quickSeve().has_value());
  }

  // What the board can't hold is dropped from the player's record, too.
  void ShowBoard(int am_no) {
    const auto board = _boards[static_cast<std::size_t>(am_no - 1)];
    const auto tell = [](UISkillBlockMesh& mesh) { UISkillBlockPopup::Open(*BlockFacts::Owned(mesh.Id())); };
    board->InitBoard(*avatar().AuraMemory(am_no), {}, tell, {});
    gdUserData::AuraMemory().Update(_view->avatar_no, am_no, board->Memory().contents);
  }

  void ShowStatus() {
    _title->setText(std::to_string(_view->am_no));
    _status->SetData(memory());
    UseButtonUpdate(_gvgBtn, avatar().am_no_gvg == _view->am_no);
    UseButtonUpdate(_singleBtn, avatar().am_no_single == _view->am_no);
  }

  static void UseButtonUpdate(Ref<UICommonButton> btn, bool isUse) {
    btn->button()->setSprite(ButtonState::Normal, isUse ? "aura_btn_set_pre" : "aura_btn_set_m_nor");
    btn->object()->find("use")->setActive(isUse);
    btn->object()->find("free")->setActive(!isUse);
    // The button of the use that this memory already has can't be tapped, so the same choice isn't
    // sent twice.
    btn->setEnabled(!isUse);
  }

  // Every answer but the right button counts as a refusal.
  static Task<bool> ConfirmDialog(int id) {
    co_return co_await UIDialogHolder::Open(id) == UINormalDialog::Right;
  }

  // The memory is taken by value here and in the two tasks below: they wait at a dialog, and the
  // choice made at the tap has to hold until they go on.
  Task<> Set(Use use, gdAuraMemory chosen) {
    if (!co_await ConfirmDialog(use == Single ? Dialog::AURAMEMORY_SETTING_SINGLE
                                              : Dialog::AURAMEMORY_SETTING_GUILD))
      co_return;
    co_await netSeqAmSet::Ask(
        {static_cast<std::uint8_t>(chosen.avatar_no), use, static_cast<std::uint8_t>(chosen.am_no)});
    // Reads the avatar again instead of assuming that the request went through.
    ShowStatus();
  }

  Task<> QuickSave(gdAuraMemory chosen) {
    if (!co_await ConfirmDialog(Dialog::AURAMEMORY_QUICKSAVE)) co_return;
    quickSeve() = chosen;
    _loadBtn->setEnabled(true);
  }

  Task<> QuickLoad(gdAuraMemory chosen) {
    if (!co_await ConfirmDialog(Dialog::AURAMEMORY_QUICKLOAD)) co_return;
    // Takes the blocks alone. A copy made from memory 1 and loaded on memory 3 keeps avatar_no and
    // am_no of memory 3, so it is saved there. A copy must exist, which the disabled button sees
    // to.
    chosen.contents = quickSeve()->contents;
    co_await SaveAuraMemory(chosen);
    // Draws from the player's record, so it has to come after the saving.
    ShowBoard(chosen.am_no);
    ShowStatus();
  }
};
PART(UIAuraMemorySelect);

}  // namespace

void UIAuraMemorySelectView::OnAwake() { gsTutorial::InvalidTapInFirstTutorial(); }

void UIAuraMemorySelectView::OnStart() {
  using Tutorial = Table::eIdTutorial;
  avatar_no = BlockFacts::ActiveAvatar();
  // Without an avatar the part would have nothing to look up, so the view leaves before showing
  // it.
  if (avatar_no == 0) return Holder()->BackViewSoon();
  // The lesson begins with empty boards. It may not be due yet, while the one that leads here is ending.
  if (gsTutorial::IsFirstTutorial() && !gsTutorial::CheckPlayedTutorial(Tutorial::eT_1STSelectAuraMemory))
    for (int no = 1; no <= 3; ++no) gdUserData::AuraMemory().Update(avatar_no, no, gdAuraMemory().contents);
  gsTutorial::InvalidTapInFirstTutorial();
  Show<UIAuraMemorySelect>(Resource::ui_aura_select);
  gsTutorial::CheckToPlayFirstTutorialInPass(Tutorial::eT_1STSelectAuraMemory);
  gsTutorial::CheckToPlayFirstTutorialInPass(Tutorial::eT_1STEditAuraMemoryReview);
}
PART(UIAuraMemorySelectView);
