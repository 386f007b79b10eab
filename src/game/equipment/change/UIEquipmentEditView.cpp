/*
 * Runs the screen on which an avatar's sets are changed. It switches between a first panel, with
 * the stored avatar and a button for each set, and the editing panel for one set. Choosing a set
 * fades the first panel out and hands a new EditedSet to the editing panel. Deciding, or giving up
 * the edits, hides that panel and draws the first one again from the stored data. Whether the
 * player is editing is read from the activity of the editing panel's object, so no separate flag
 * has to be kept in step.
 */
#include "data/gdUserDataAvatar.h"
#include "engine/ui/Picture.h"
#include "game/Screens.h"
#include "game/avatars/UIAvatarRender.h"
#include "game/avatars/home/UIAvatarView.h"
#include "game/avatars/status/UIAvatarTop.h"
#include "game/download/gsDownload.h"
#include "game/equipment/change/UIEquipmentEditCorrectPlus.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/ids/eIdTutorial.h"
#include "ui/widgets/UITweenManager.h"

namespace {

struct UIEquipmentEditTop : UIAvatarTop {};
PART(UIEquipmentEditTop);

// The avatar as it is stored, and a button for each of its sets.
class UIEquipmentEditLeft : public UIBase {
 public:
  // Has to be set before a button is tapped, because calling an empty std::function throws.
  std::function<void(UIAvatarUtility::eEquip set)> OnButton;

  void FadeIn(const gdAvatar* avatar) {
    SetActive(true);
    _tween->playOnce(0);
    _slot->SetAvatarData(avatar);
    run(_slot->RoutineUpdateRender());
  }
  // Plays the tween of FadeIn backwards and deactivates the panel from the callback, so that it
  // can still be seen while it fades.
  void FadeOut() {
    _tween->playOnce(
        0, [this] { SetActive(false); }, UITweenManager::Dir::Reverse);
  }

  void OnAwake() override {
    _tween->InitFromObject(_tween->object(), false);
    _slot->SetTexture(picture_);
    _buttonMain->SetCallback([this] { OnButton(UIAvatarUtility::MAIN); });
    _buttonSub->SetCallback([this] { OnButton(UIAvatarUtility::SUB); });
    _buttonFashion->SetCallback([this] { OnButton(UIAvatarUtility::FASHION); });
  }

 private:
  Add<UITweenManager> _tween{this, "equip_left"};
  Add<UIAvatarRender> _slot{this, "equip_left/avatar0"};
  Get<Picture> picture_{this, "equip_left/avatar0/pos_avatar_top00"};
  Add<UICommonButton> _buttonMain{this, "equip_left/btn_main"};
  Add<UICommonButton> _buttonSub{this, "equip_left/btn_sub"};
  Add<UICommonButton> _buttonFashion{this, "equip_left/btn_fashion"};
};
PART(UIEquipmentEditLeft);

// Changes what the avatar wears that was chosen in the avatar home.
class UIEquipmentEditView : public UIView, public UIAvatarUtility::AvatarScreen {
 public:
  int GetAvatarActiveSlot() const override { return _active_slot; }
  UIAvatarUtility::eEquip GetEquipMode() const override { return _mode; }

 private:
  Task<> Load() override {
    gsDownload::Gather gather;
    gsDownload::UtilGatherAddUserDataAvatar(gather);
    gsDownload::UtilGatherAddUserDataEquipment(gather);
    // OnStart and LoadAvatars work on the user data, so the download is awaited before either of
    // them runs.
    co_await gsDownload::CheckAndDownload(gather);
    UIAvatarUtility::LoadAvatars();
    co_await UIView::Load();
  }

  void OnStart() override {
    const auto home = Holder()->PeekBackStackHistory<UIAvatarView>();
    // The view can be opened without the avatar home behind it; avatar 1 is taken then.
    _active_slot = home ? home->GetAvatarActiveSlot() : 1;
    _ui_equipment_edit_top = Show<UIEquipmentEditTop>(Resource::ui_avatar_top);
    _ui_equipment_edit_left = Show<UIEquipmentEditLeft>(Resource::ui_equipment_edit_01);
    _ui_equipment_edit_left->OnButton = [this](auto set) { runAlone(UpdateTop2Correct(set)); };
    _ui_equipment_edit_correct =
        Loaded(Resource::ui_equipment_edit_02_new)->get<UIEquipmentEditCorrectPlus>();
    _ui_equipment_edit_correct->OnDecide = [this] { runAlone(OnDecide()); };
    showTop();
    gsTutorial::CheckToPlaySceneByTutorialInPass(Table::eIdTutorial::eT_SBEquipChange);
  }

  void showTop() {
    // Looked up anew each time, so the panel shows the new pieces after a save and the old ones
    // after edits were dropped.
    const gdAvatar* avatar = gdUserData::Avatar().GetAvatar(_active_slot);
    _ui_equipment_edit_top->UpdateInfo(avatar, true);
    _ui_equipment_edit_top->Enter(gdTable::GetString(Text::VIEWCOMMENT_EquipEdit));
    _ui_equipment_edit_left->FadeIn(avatar);
  }

  Task<> UpdateTop2Correct(UIAvatarUtility::eEquip mode) {
    _mode = mode;
    _ui_equipment_edit_top->SetGuide(gdTable::GetString(Text::VIEWCOMMENT_EquipEdit_Main + int{mode}));
    // Not awaited, so both fades run together; the editing panel appears once the top has faded.
    _ui_equipment_edit_left->FadeOut();
    co_await _ui_equipment_edit_top->FadeOut();
    _ui_equipment_edit_correct->UpdateTop2Correct(EditedSet(_active_slot, mode));
  }

  void UpdateCorrect2TopCloseCorrect() {
    _ui_equipment_edit_correct->UpdateCorrect2Top();
    showTop();
  }

  // A save that fails drops the edits.
  Task<> OnDecide() {
    // A copy, kept across both waits, so that the request holds what the player was asked about.
    // An unchanged set skips the question and the request and just closes the panel.
    if (const EditedSet set = _ui_equipment_edit_correct->edited(); set.IsChangeEquip()) {
      if (co_await UIDialogHolder::Open(Dialog::EQUIP_CHANGE_SET) != UINormalDialog::Right) co_return;
      co_await netSeqAvatarEquip::Ask(set.Request());
    }
    UpdateCorrect2TopCloseCorrect();
  }

  bool isEditing() const { return _ui_equipment_edit_correct->object()->isActive(); }

  // Calls goOn at once if there is nothing to lose, otherwise only after the player agrees. It
  // takes the function by value because it has to outlive the wait for the answer.
  Task<> giveUp(std::function<void()> goOn) {
    if (isEditing() && _ui_equipment_edit_correct->edited().IsChangeEquip())
      if (co_await UIDialogHolder::Open(Dialog::EQUIP_CHANGE_RESET) != UINormalDialog::Right) co_return;
    goOn();
  }

  // If the player refuses, changeViewProcess isn't called and the view stays, with its edits.
  void OnChangeViewPreProcess(int, bool, std::function<void()> changeViewProcess) override {
    run(giveUp(std::move(changeViewProcess)));
  }

  BackMode BackButtonMode() const override { return BackMode::Original; }
  void OnBackButtonMethod() override {
    if (isEditing())
      runAlone(giveUp([this] { UpdateCorrect2TopCloseCorrect(); }));
    else
      Holder()->BackView();
  }

  Ref<UIEquipmentEditTop> _ui_equipment_edit_top;
  Ref<UIEquipmentEditLeft> _ui_equipment_edit_left;
  Ref<UIEquipmentEditCorrectPlus> _ui_equipment_edit_correct;
  int _active_slot = 1;
  UIAvatarUtility::eEquip _mode = UIAvatarUtility::MAIN;  // the set that was opened last
};
PART(UIEquipmentEditView);

}  // namespace
