/*
 * Lets the player rename or delete the avatar in the middle of the avatar home. Both flows are
 * coroutines that a tap starts: they copy what they need of the active avatar, ask the player,
 * send a request and, if that succeeds, call OnRenamed or OnDeleted before they open the closing
 * dialog. A refusal on the way ends them without a call to the owner. The owner has to set these
 * callbacks before a tap can get as far as the request.
 */
#include "game/avatars/home/AvatarControls.h"

#include "game/Screens.h"
#include "game/avatars/UIAvatarUtility.h"
#include "protocol/Avatar.h"
#include "tables/ids/eDialogInputTable.h"

namespace {

// Whether it has run out. The dialog's button closes it before this looks, so a tap in the last frame wins.
Task<bool> RoutineAvatarDeleteCountdown(std::string name) {
  // 9.9, not 10, so that the number fits the opening text: just under 9.9 seconds cut to 9, plus
  // 1, give 10. From 10.0 it could give 11.
  const double deadline = Clock::get().realTime() + 9.9;
  const auto left = [deadline] { return deadline - Clock::get().realTime(); };
  const auto text = [&](int count) {
    return DialogReplaceText(Dialog::AVATAR_TOP_DELETE_COUNT, {count, name});
  };

  int count = 10;
  const auto dialog = UIDialogHolder::OpenNormal(text(count));
  for (; dialog && !dialog->IsClosing(); co_await nextFrame()) {
    if (left() <= 0) {
      dialog->Close();
      co_return true;
    }
    const int now = static_cast<int>(left()) + 1;
    // Sets the text when the number changes, not in each frame.
    if (std::exchange(count, now) != now) dialog->SetText(text(count).row->text);
  }
  co_return false;
}

}  // namespace

// ---- a new name

UIAvatarTopNameChange::UIAvatarTopNameChange() {
  _bg.bind(this, "main_window/bg");
  _name_sprite.bind(this, "main_window/bg/Sprite");
}

void UIAvatarTopNameChange::OnAwake() {
  _bg->SetButtonSe(SE::SE_OK);
  _bg->SetCallback([this] { run(OnNameChange()); });
}

void UIAvatarTopNameChange::SetVisible(bool flag) {
  _name_sprite->setActive(flag);
  _bg->setEnabled(flag);
}

Task<> UIAvatarTopNameChange::OnNameChange() {
  const gdAvatar* avatar = UIAvatarUtility::GetActiveAvatar();
  if (!avatar) co_return;
  // Copied before the first wait, since another slot may be in the middle by the time the player
  // answers.
  const auto avatar_no = static_cast<std::uint8_t>(avatar->avatar_no);
  const std::string before = avatar->avatar_config.name;

  const auto name = co_await UIDialogHolder::OpenInput(Table::eDialogInputTable::AVATARNAME);
  if (!name) co_return;
  if (name->empty() || *name == before) {
    UIDialogHolder::Open(name->empty() ? Dialog::AVATAR_MAKE_NONAME : Dialog::AVATAR_TOP_NAME_CHANGE_ERROR);
    co_return;
  }
  const AvatarNameRequestBody request{avatar_no, *name};
  if (!co_await netSeqAvatarName::Ask(request)) co_return;
  OnRenamed();
  UIDialogHolder::Open({Dialog::AVATAR_TOP_NAME_CHANGE, {*name}});
}

// ---- a farewell

UIAvatarTopDelete::UIAvatarTopDelete() { _buttonDelete.bind(this, "main_window/btn_avatar_del"); }

void UIAvatarTopDelete::OnAwake() {
  _buttonDelete->SetCallback([this] { runAlone(OnAvatartDelete()); });
}

Task<> UIAvatarTopDelete::OnAvatartDelete() {
  const gdAvatar* avatar = UIAvatarUtility::GetActiveAvatar();
  if (!avatar) co_return;
  const auto avatar_no = static_cast<std::uint8_t>(avatar->avatar_no);
  const std::string name = avatar->avatar_config.name;

  if (co_await UIDialogHolder::Open({Dialog::AVATAR_TOP_DELETE, {name}}) != UINormalDialog::Right) co_return;
  // False means that the dialog was closed in time, so nothing is sent.
  if (!co_await RoutineAvatarDeleteCountdown(name)) co_return;
  if (!co_await netSeqAvatarDelete::Ask({avatar_no})) co_return;
  OnDeleted(avatar_no);
  UIDialogHolder::Open({Dialog::AVATAR_TOP_DELETE_SCCESS, {name}});
}
