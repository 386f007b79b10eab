#include "game/avatars/home/AvatarControls.h"

#include "data/gdAvatar.h"
#include "game/Screens.h"
#include "protocol/Avatar.h"
#include "tables/ids/eDialogInputTable.h"

namespace {

// Whether it has run out. The dialog's button closes it before this looks, so a tap in the last frame wins.
Task<bool> RoutineAvatarDeleteCountdown(std::string name) {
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
    if (std::exchange(count, now) != now) dialog->SetText(text(count).row->text);
  }
  co_return false;
}

}  // namespace

Task<> UIAvatarTopNameChange::OnNameChange(int avatar_no, std::function<void()> renamed) {
  const gdAvatar* avatar = gdUserData::Avatar().GetAvatar(avatar_no);
  if (!avatar) co_return;
  const std::string before = avatar->avatar_config.name;
  const auto name = co_await UIDialogHolder::OpenInput(Table::eDialogInputTable::AVATARNAME);
  if (!name) co_return;
  if (name->empty() || *name == before) {
    UIDialogHolder::Open(name->empty() ? Dialog::AVATAR_MAKE_NONAME : Dialog::AVATAR_TOP_NAME_CHANGE_ERROR);
    co_return;
  }
  const AvatarNameRequestBody request{static_cast<std::uint8_t>(avatar_no), *name};
  if (!co_await netSeqAvatarName::Ask(request)) co_return;
  renamed();
  UIDialogHolder::Open({Dialog::AVATAR_TOP_NAME_CHANGE, {*name}});
}

Task<> UIAvatarTopDelete::OnAvatartDelete(int avatar_no, std::function<void()> deleted) {
  const gdAvatar* avatar = gdUserData::Avatar().GetAvatar(avatar_no);
  if (!avatar) co_return;
  const std::string name = avatar->avatar_config.name;
  if (co_await UIDialogHolder::Open({Dialog::AVATAR_TOP_DELETE, {name}}) != UINormalDialog::Right) co_return;
  if (!co_await RoutineAvatarDeleteCountdown(name)) co_return;
  if (!co_await netSeqAvatarDelete::Ask({static_cast<std::uint8_t>(avatar_no)})) co_return;
  deleted();
  UIDialogHolder::Open({Dialog::AVATAR_TOP_DELETE_SCCESS, {name}});
}
