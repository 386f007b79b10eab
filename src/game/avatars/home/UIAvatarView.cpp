/*
 * Runs the avatar home as a state machine over the windows of the top, the slots, the making and
 * the growth. enter() switches the state and holds tokens that block buttons, back or the whole
 * screen until the next state. A new avatar goes through Sliding, Quiz, Divination, Making,
 * Sending and Sliding back to Top, its draft kept in _new_avatar; growth goes through Sliding,
 * Growth and Sliding. The children report through callbacks set in wireControls, and
 * UpdateChangedSlot brings the windows in line with the slot in the middle.
 */
#include "game/avatars/home/UIAvatarView.h"

#include "app/bs.h"
#include "app/bsApplication.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserGeneral.h"
#include "engine/base/Log.h"
#include "game/Screens.h"
#include "game/avatars/growth/UIAvatarPowerup.h"
#include "game/avatars/home/AvatarControls.h"
#include "game/avatars/home/UIAvatarLeft.h"
#include "game/avatars/make/UIAvatarMake.h"
#include "game/avatars/status/UIAvatarTop.h"
#include "game/download/gsDownload.h"
#include "game/header/UIHeaderRight.h"
#include "game/header/UIHeaderTitle.h"
#include "game/story/gsAdv.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/ids/eIdTutorial.h"
#include "tables/rows/M_AvatarQelType.h"
#include "ui/view/bsFadeManager.h"

namespace {

using AvatarLesson = Table::eIdTutorial;

struct AvatarViewRestoreData : RestoreData {
  int _active_slot;
  explicit AvatarViewRestoreData(int slot) : _active_slot(slot) {}
};

bool ownsAnAvatar() { return !gdUserData::Avatar().Character.empty(); }

// The token gives the buttons back when it is dropped. It looks at the header again then, because
// the header may have gone in the meantime.
template <class Header>
Token withoutButtonsOf(Ref<Header> header) {
  if (!header) return {};
  header->SetButtonActive(false);
  return Token([header] {
    if (header) header->SetButtonActive(true);
  });
}

// The quiz covers the screen now and then, and the divination stands before the cover.
Token uncoveredAfterwards() {
  return Token([] {
    if (const auto fade = bsFadeManager::Instance()) fade->Play(true);
  });
}

}  // namespace

// ---- the states

bool UIAvatarView::isCreating() const {
  using enum State;
  return _state == Quiz || _state == Divination || _state == Making || _state == Sending;
}

// What a state takes from the player it gives back when it ends, however that comes about. The first avatar
// can't be given up.
void UIAvatarView::enter(State state) {
  using enum State;
  _state = state;
  // The old tokens go before the new ones are taken. The other way round, dropping an old one
  // would switch on header buttons that the new state has just switched off.
  _held.clear();
  const bool isMaking = state == Making || state == Sending;
  // With an avatar owned, Quiz and Divination have no way back but Making has one; with none
  // owned, Making and Sending lack it too.
  const bool hasNoWayBack = isCreating() && !(isMaking && ownsAnAvatar());
  const bool isBusy = state == Sliding || state == Sending || state == Divination;

  if (isCreating()) _held.push_back(withoutButtonsOf(UIHeaderRight::GetUIHeaderRight()));
  if (hasNoWayBack) _held.push_back(withoutButtonsOf(UIHeaderTitle::GetUIHeaderTitle(Holder())));
  if (hasNoWayBack) _held.push_back(bs::App->PushApplicationBack({}));
  if (isBusy) _held.push_back(UIDialogHolder::lockScreen());
  if (state == Quiz || state == Divination) _held.push_back(uncoveredAfterwards());
  _ui_avatar_left->SetBrowsing(state == Top);
}

// The remaining states ignore the button, so it can't break off a slide, the quiz or a request
// under way.
void UIAvatarView::OnBackButtonMethod() {
  if (_state == State::Top)
    Holder()->BackView();
  else if (_state == State::Making)
    run(OnTapMakingCancel());
  else if (_state == State::Growth)
    run(UpdatePowerup2TopClosePowerup());
}

// ---- coming and going

void UIAvatarView::OnAwake() {
  gsTutorial::InvalidTapInFirstTutorial();
  bsFadeManager::Instance()->Play(false, 0);
  bsFadeManager::Instance()->Immediately(false);
}

Task<> UIAvatarView::Load() {
  gsDownload::Gather gather;
  gsDownload::UtilGatherAddUserDataAvatar(gather);
  gsDownload::UtilGatherAddUserDataEquipment(gather);
  co_await gsDownload::CheckAndDownload(gather);
  UIAvatarUtility::LoadAvatars();
  co_await UIView::Load();
}

void UIAvatarView::OnStart() {
  _ui_avatar_top = Show<UIAvatarTop>(Resource::ui_avatar_top);
  _name_change = _ui_avatar_top->object()->add<UIAvatarTopNameChange>();
  _delete = _ui_avatar_top->object()->add<UIAvatarTopDelete>();
  _ui_avatar_left = Show<UIAvatarLeft>(Resource::ui_avatar_left);
  _ui_avatar_make = Loaded(Resource::ui_avatar_make)->get<UIAvatarMake>();
  _ui_avatar_pup = Loaded(Resource::ui_avatar_powerup)->get<UIAvatarPowerup>();
  // Needs the windows and controls above, whose callbacks it sets.
  wireControls();
  gsTutorial::CheckToPlayFirstTutorialInPass(AvatarLesson::eT_1STAvatarTop);
}

void UIAvatarView::RestoreView(const RestoreData* data) {
  // Null or foreign data fails the cast and leaves the slot as it is, which is 1 in a new view.
  if (const auto* saved = dynamic_cast<const AvatarViewRestoreData*>(data))
    _active_slot = saved->_active_slot;
  if (!ownsAnAvatar()) _active_slot = 1;
  _ui_avatar_left->FadeIn(_active_slot);
  UpdateChangedSlot(_active_slot);
  if (!ownsAnAvatar()) {
    // Runs beside the next flow, as this method can't wait for it.
    run(_ui_avatar_top->FadeOut());
    run(UpdateTop2MakeOpenAdv(_active_slot));  // the quiz uncovers the screen
    return;
  }
  enter(State::Top);
  _ui_avatar_top->FadeIn();
  bsFadeManager::Instance()->Play(true);
}

std::unique_ptr<RestoreData> UIAvatarView::GetSaveData() {
  return std::make_unique<AvatarViewRestoreData>(_active_slot);
}

// ---- the top

void UIAvatarView::wireControls() {
  _ui_avatar_left->OnSlot = [this](int slot) { UpdateChangedSlot(slot); };
  _ui_avatar_left->OnButtonEvent = [this](bool isMission) { SetMissionMode(isMission); };
  _ui_avatar_left->OnButtonNew = [this](int slot) { run(OnButtonNew(slot)); };
  _ui_avatar_left->OnButtonPowerup = [this] { run(UpdateTop2PowerupCloseTop()); };

  _name_change->OnRenamed = [this] { UpdateChangedSlot(_active_slot); };
  _delete->OnDeleted = [this](int slot) { UpdateDeleteMaking(slot); };
  _ui_avatar_make->OnChange = [this] {
    _ui_avatar_left->Slot(_new_avatar.avatar_no)->ShowMaking(_new_avatar);
  };
  _ui_avatar_make->OnMakeAvatar = [this] { run(StartMaking()); };
  _ui_avatar_pup->OnGrown = [this] { UpdatePowerup2TopPlayWin(); };
}

void UIAvatarView::UpdateChangedSlot(int slot) {
  _active_slot = slot;
  const gdAvatar* avatar = gdUserData::Avatar().GetAvatar(slot);
  _ui_avatar_top->UpdateInfo(avatar, is_mission);
  _name_change->SetVisible(avatar);
  // Shown for a filled slot while there are at least two avatars, so the last one can't be
  // deleted.
  _delete->SetVisible(avatar && gdUserData::Avatar().Character.size() > 1);
  _ui_avatar_left->UpdateChangedSlot(is_mission);
}

void UIAvatarView::UpdateDeleteMaking(int slot) {
  // The deleted slot need not be in the middle any more: it is redrawn by its own number, while
  // the window and the buttons follow _active_slot.
  _ui_avatar_left->Slot(slot)->UpdateSlot();
  UpdateChangedSlot(_active_slot);
}

void UIAvatarView::SetMissionMode(bool isMission) {
  is_mission = isMission;
  UpdateChangedSlot(_active_slot);
}

// ---- a new avatar

// It brings a weapon and an outfit along.
Task<> UIAvatarView::OnButtonNew(int slot) {
  // With room for 30, 28 pieces pass, since 30 isn't over 30, and 29 are refused.
  if (gdUserData::Equipment().Equipment.size() + 2 > gdUserData::General().EquipmentHolderMax())
    UIDialogHolder::Open(Dialog::AVATAR_TOP_MAKE_ITEM_OVER);
  else if (co_await UIDialogHolder::Open(Dialog::AVATAR_TOP_MAKE_NEW) == UINormalDialog::Right)
    co_await UpdateTop2MakeCloseTop(slot);
}

Task<> UIAvatarView::UpdateTop2MakeCloseTop(int slot) {
  // Locks the screen before the first wait, so that no second tap starts another flow during the
  // fade.
  enter(State::Sliding);
  _ui_avatar_left->SetActive(false);
  co_await _ui_avatar_top->FadeOut();
  co_await UpdateTop2MakeOpenAdv(slot);
}

Task<> UIAvatarView::UpdateTop2MakeOpenAdv(int slot) {
  enter(State::Quiz);
  // A fresh draft, so that nothing remains of an attempt given up earlier.
  _new_avatar = {.avatar_no = static_cast<std::uint8_t>(slot)};
  _ui_avatar_left->SetActive(false);
  _ui_avatar_top->SetGuide(gdTable::GetString(Text::VIEWCOMMENT_AvatarMake));
  co_await nextFrame();

  UIDialogHolder::Instance()->SetInvalidTap(false);
  gsAdv quiz;
  quiz.Initialize(Resource::dokidoki_quiz_bbq);
  co_await quiz.Play();
  // An unusable result doesn't stop the making: the draft keeps its default type and a warning is
  // logged.
  if (quiz.Result() != 0 && gdTable::Instance()->AvatarQelType.Item(quiz.Result()))
    _new_avatar.avatar_qel_type_id = static_cast<std::uint8_t>(quiz.Result());
  else
    Log::warning(formatText("the quiz has found no power type, but {0}", quiz.Result()));
  for (const auto& [quiz_id, choice] : quiz.QuizSelected())
    _new_avatar.quiz_list.push_back({quiz_id, choice});
  co_await UpdateTop2MakeOpenMake();
}

Task<> UIAvatarView::UpdateTop2MakeOpenMake() {
  enter(State::Divination);
  // Has to follow enter(), which drops the quiz's token and so starts to uncover the screen; this
  // puts the cover back for the divination.
  bsFadeManager::Instance()->Immediately(false);
  gsTutorial::UpdateFirstTutorialStep(AvatarLesson::eT_1STDokiDoki);
  _ui_avatar_make->SetActive(true);
  co_await _ui_avatar_make->UpdateTop2Make(_new_avatar.avatar_qel_type_id);
  UpdateTop2MakeOpenMakeAfter();
}

// The slots, hidden since before the quiz, come back with the draft drawn in its slot. From here
// on OnChange redraws it there.
void UIAvatarView::UpdateTop2MakeOpenMakeAfter() {
  enter(State::Making);
  _ui_avatar_left->SetActive(true);
  _ui_avatar_left->Slot(_new_avatar.avatar_no)->ShowMaking(_new_avatar);
  _ui_avatar_make->UpdateTop2MakeAfter(_new_avatar);
  gsTutorial::InvalidTapInFirstTutorial();
  gsTutorial::UpdateFirstTutorialStep(AvatarLesson::eT_1STLumoSkry);
  gsTutorial::CheckToPlayFirstTutorialInPass(AvatarLesson::eT_1STCreateAvatar);
}

Task<> UIAvatarView::StartMaking() {
  const std::string name = formatText(gdTable::GetString(Text::AVATAR_NAME), _new_avatar.avatar_no);
  if (name.empty()) {
    UIDialogHolder::Open(Dialog::AVATAR_MAKE_NONAME);
    co_return;
  }
  if (co_await UIDialogHolder::Open({Dialog::AVATAR_MAKE_CONFIRM, {name}}) != UINormalDialog::Right)
    co_return;

  // Entered after the yes, so a no leaves state and draft as they were. The screen is locked from
  // here, and the draft can't be changed or sent twice.
  enter(State::Sending);
  _ui_avatar_make->SetSending(name);
  if (co_await netSeqAvatarCreate::Ask(_new_avatar.request())) {
    gsSound::PlayAvatarVoice(_new_avatar.voice, Table::eID_UnitVoice::CreateAvatar);
    co_await UpdateMake2TopCloseMake();
  } else {
    _ui_avatar_make->SetSending("");
    // A failed request goes back to Making with the draft untouched, so that the player can send
    // it again.
    enter(State::Making);
  }
}

Task<> UIAvatarView::OnTapMakingCancel() {
  if (co_await UIDialogHolder::Open(Dialog::AVATAR_MAKE_CANCEL) == UINormalDialog::Right)
    co_await UpdateMake2TopCloseMake();
}

// Reached after a success as well as after giving up. UpdateSlot has to replace the draft either
// way, by the new avatar or by the empty slot.
Task<> UIAvatarView::UpdateMake2TopCloseMake() {
  enter(State::Sliding);
  _ui_avatar_left->Slot(_new_avatar.avatar_no)->UpdateSlot();
  co_await _ui_avatar_make->UpdateMake2Top();
  UpdateMake2TopOpenTop();
}

void UIAvatarView::UpdateMake2TopOpenTop() {
  _ui_avatar_make->SetActive(false);
  enter(State::Top);
  UpdateChangedSlot(_active_slot);
  _ui_avatar_top->ReverseIn();
  gsTutorial::CheckToPlayFirstTutorialInPass(AvatarLesson::eT_1STCreateAvatarReview, [] {
    if (gsTutorial::IsFirstTutorial()) gsTutorial::TransitionFirstTutorialBattle();
  });
}

// ---- growth

Task<> UIAvatarView::UpdateTop2PowerupCloseTop() {
  enter(State::Sliding);
  co_await _ui_avatar_top->FadeOut();
  // Back works again from here; during Sliding it was ignored.
  enter(State::Growth);
  _ui_avatar_top->SetGuide(gdTable::GetString(Text::VIEWCOMMENT_AvatarPowerUp));
  _ui_avatar_pup->SetActive(true);
  _ui_avatar_pup->UpdateTop2Powerup(_active_slot);
}

void UIAvatarView::UpdatePowerup2TopPlayWin() {
  if (const gdAvatar* avatar = gdUserData::Avatar().GetAvatar(_active_slot))
    gsSound::PlayAvatarVoice(avatar->avatar_config.voice_set, Table::eID_UnitVoice::LevelUp);
  _ui_avatar_left->Slot(_active_slot)->PlayWin();
  // If the closing has begun already, growth that is reported late mustn't start it a second time.
  if (_state == State::Growth) run(UpdatePowerup2TopClosePowerup());
}

Task<> UIAvatarView::UpdatePowerup2TopClosePowerup() {
  enter(State::Sliding);
  co_await _ui_avatar_pup->UpdatePowerup2Top();
  _ui_avatar_pup->SetActive(false);
  enter(State::Top);
  UpdateChangedSlot(_active_slot);
  _ui_avatar_top->ReverseIn();
}

Task<> UIAvatarView::UpdatePowerup2MakeCloseTop(int slot) {
  enter(State::Sliding);
  co_await _ui_avatar_pup->UpdatePowerup2Top();
  _ui_avatar_pup->SetActive(false);
  // The top has been faded out since the growth began, so just the carousel and _active_slot have
  // to move to the new slot before the quiz.
  _ui_avatar_left->FadeIn(slot);
  UpdateChangedSlot(slot);
  co_await UpdateTop2MakeOpenAdv(slot);
}

PART(UIAvatarView);
